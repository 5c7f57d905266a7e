import { as, className, define } from '../../kernel/asc';
import { isXMLName } from './isXMLName';
import type { QName } from './QName';

// recognises a `QName` by the registered name of its class, because importing the class would make an import cycle
const isQName = (value: unknown): value is QName =>
  typeof value === 'object' && value !== null && className(value) === 'QName';

/**
 * A namespace: a URI and its prefix. The prefix is undefined if it wasn't given, and null in copies of such a
 * namespace.
 */
export class Namespace {
  _uri: string;
  _prefix: string | null | undefined;
  /**
   * Arguments: `(uri)`, `(prefix, uri)` or another namespace. If there is only a URI and it is a valid name, it is also
   * used as the prefix.
   */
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
