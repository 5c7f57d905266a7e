import { as, define } from '../../kernel/asc';
import { edits } from './edits';
import { Namespace } from './Namespace';

/** A name with a namespace. Changing the name object of a node also renames the node. */
export class QName {
  /** The URI of the namespace. Null: any namespace. */
  _uri: string | null = '';
  _localName = '';
  _prefix: string | null | undefined;
  _isAttribute = false;
  /** Arguments: `(name)` or `(namespace, name)`. */
  constructor(namespace?: unknown, name?: unknown) {
    const own = name === undefined ? namespace : name;
    if (own !== undefined) this._localName = own instanceof QName ? own._localName : String(own);
    if (name === undefined) return;
    if (namespace instanceof QName || namespace instanceof Namespace) {
      this._uri = namespace._uri ?? namespace.toString();
      this._prefix = as(namespace._prefix, String);
    } else if (namespace !== undefined) this._uri = typeof namespace === 'string' ? namespace : null;
  }
  get uri(): string | null {
    return this._uri;
  }
  set uri(value: unknown) {
    this._uri = String(value);
    edits.count++;
    edits.names++;
  }
  get localName(): string {
    return this._localName;
  }
  set localName(value: unknown) {
    this._localName = String(value);
    edits.count++;
    edits.names++;
  }
  get prefix(): string | null | undefined {
    return this._prefix;
  }
  set prefix(value: string | null | undefined) {
    this._prefix = value;
  }
  toString(): string {
    return this._uri === '' ? this._localName : `${this._uri ?? '*'}::${this._localName}`;
  }
  valueOf(): this {
    return this;
  }

  __copy(): QName {
    const copy = new QName(this);
    copy._uri = this._uri;
    copy._prefix = this._prefix;
    copy._isAttribute = this._isAttribute;
    return copy;
  }
  /**
   * Returns the namespace of this name from a list, if possible the one with the same prefix. If there is none, creates
   * a new namespace.
   */
  __getNamespace(list: readonly Namespace[] = []): Namespace {
    const same = list.filter((ns) => ns._uri === this._uri);
    const found = same.find((ns) => ns._prefix === this._prefix) ?? same[same.length - 1];
    return found ?? (this._prefix ? new Namespace(this._prefix, this._uri) : new Namespace(this._uri));
  }
  __matches(other: QName, ignoreNamespace: boolean): boolean {
    const isAny = this._localName === '*' || other._localName === '*';
    if (this._uri === '*' || other._uri === '*' || ignoreNamespace)
      return isAny || this._localName === other._localName;
    return this._uri === other._uri && (isAny || this._localName === other._localName);
  }
  __equals(other: QName, ignoreNamespace: boolean): boolean {
    if (this._localName !== other._localName) return false;
    return ignoreNamespace || (this._uri === other._uri && this._prefix === other._prefix);
  }
  static {
    define(this, 'QName', { final: true });
  }
}
