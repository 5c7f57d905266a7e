/*
 * Holds one name and value pair of a header, with the constructor and both setters passing their
 * input through `as`, so the same rule applies to first and later values.
 */
import { as, define } from '../../kernel/asc';

export class URLRequestHeader {
  _name: string | null;
  _value: string | null;
  constructor(name: string | null = '', value: string | null = '') {
    this._name = as(name, String);
    this._value = as(value, String);
  }
  get name(): string | null {
    return this._name;
  }
  set name(value: string | null) {
    this._name = as(value, String);
  }
  get value(): string | null {
    return this._value;
  }
  set value(value: string | null) {
    this._value = as(value, String);
  }
  static {
    define(this, 'flash.net::URLRequestHeader', { final: true });
  }
}
