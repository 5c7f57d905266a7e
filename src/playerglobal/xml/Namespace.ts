import { as, className, define } from '../../kernel/asc';
import { isXMLName } from './isXMLName';
import type { QName } from './QName';

// importing `QName` would make an import cycle, so it is recognised by its registered name
const isQName = (value: unknown): value is QName =>
  typeof value === 'object' && value !== null && className(value) === 'QName';

/** A prefix with its URI. The prefix is `undefined` if none was given, and `null` in a copy of such a namespace. */
export class Namespace {
  _uri: string;
  _prefix: string | null | undefined;
  /** Called as `Namespace(uri)`, `Namespace(prefix, uri)`, or with a namespace to copy. A single text that is a valid name is also the prefix. */
  constructor(prefix: unknown = '', uri: unknown = prefix) {
    if (prefix instanceof Namespace && uri === prefix) {
      this._uri = prefix._uri;
      this._prefix = as(prefix._prefix, String);
      return;
    }
    this._prefix = prefix === '' || isXMLName(prefix) ? String(prefix) : undefined;
    this._uri = (isQName(uri) && uri._uri) || String(uri);
  }
  get prefix(): string | null | undefined {
    return this._prefix;
  }
  set prefix(value: unknown) {
    this._prefix = as(value, String);
  }
  get uri(): string {
    return this._uri;
  }
  set uri(value: unknown) {
    this._uri = String(value);
  }
  toString(): string {
    return this._uri;
  }
  valueOf(): this {
    return this;
  }
  static {
    define(this, 'Namespace', { final: true });
  }
}
