// Implements `XMLList`: a list of XML nodes, as expressions such as `x.item` return it.

import { ASError, ASTypeError, define, type int, strict, toNumber } from '../../kernel/asc';
import {
  callable,
  type Deferred,
  EMPTY_CACHE,
  isDeferred,
  isMember,
  ListTraps,
  ReadCache,
  readContent,
  readMember,
} from './access';
import {
  BARE,
  E4XNode,
  makeElement,
  makeList,
  makeText,
  type NodeKind,
  nodesOf,
  read,
  recordsOf,
  setListClass,
} from './E4XNode';
import { edits } from './edits';
import { Namespace } from './Namespace';
import { isAttributeName, isInteger, isNumeric, localPart, named } from './names';
import { QName } from './QName';
import { addTextOperations } from './textOperations';
import type { XML, XMLList } from './XML';

const isIndex = (key: string): boolean => Number.isInteger(toNumber(key));

export class E4XList {
  _children: E4XNode[] = [];
  /**
   * The node or list from which this list was read: `x` for the list `x.item`. A node that is added to this list is
   * also added there.
   */
  _targetObject: E4XNode | E4XList | null = null;
  /** The name by which this list was read: "item" for the list `x.item`. */
  _targetProperty: unknown = null;
  /**
   * "text" or "name" if this list was read as a property of that name. It could also be a call of the method: this is
   * only known when the list is used.
   */
  _targetProxyMethod: Deferred | null = null;
  __reads = EMPTY_CACHE;
  __deepReads = EMPTY_CACHE;
  readonly __proxy = new Proxy(callable, new ListTraps(this)) as unknown as XMLList;
  /** The proxy of a list is a function. Because of this member, the kernel's `bind` returns it as it is. */
  readonly BoundThis = null;

  constructor(value?: unknown) {
    if (value === BARE) return;
    const items = recordsOf(value)?.map((item) => item.__copy());
    const text = items ? '' : String(value ?? '');
    // biome-ignore lint/correctness/noConstructorReturn: other code uses the proxy instead of the object
    return text ? read(`<root>${text}</root>`).children() : makeList(items ?? []);
  }
  /** Creates a list by parsing the values as XML, one after the other. */
  static from(...values: unknown[]): XMLList {
    const given = values.filter((value) => value !== undefined);
    return new E4XList(given.map((v) => (v instanceof E4XList ? v.toXMLString() : String(v))).join('')).__proxy;
  }

  attribute(name: unknown): XMLList {
    const local = localPart(name);
    return this.__gather((item) => named(item._attributes, local), `@${local}`);
  }
  attributes(): XMLList {
    return this.__gather((item) => item._attributes);
  }
  /** If `name` is an index, returns the node at this index. Otherwise returns the children with this name. */
  child(name: unknown): XMLList {
    if (name instanceof QName || !isInteger(String(name))) {
      const local = localPart(name);
      return isAttributeName(name) ? this.attribute(name) : this.__gather((item) => named(item._children, local), name);
    }
    const item = this.__items[Number(name)];
    return item ? makeList([item], item) : makeList([]);
  }
  children(): XMLList {
    return this.__gather((item) => item._children);
  }
  comments(): XMLList {
    return this.__gather((item) => item.__ofKind('comment'));
  }
  descendants(name: unknown = '*'): XMLList {
    const found: E4XNode[] = [];
    for (const item of this.__items) item.__collect(localPart(name), isAttributeName(name), found);
    return makeList(found);
  }
  elements(name: unknown = '*'): XMLList {
    const local = localPart(name);
    return this.__gather((item) => item.__elements(local), name);
  }
  /**
   * Returns those nodes of the list itself that are processing instructions. `text`, `comments` and `elements` search
   * the children of the nodes instead.
   */
  processingInstructions(name: unknown = '*'): XMLList {
    return makeList(
      named(
        this.__items.filter((item) => item._nodeKind === 'processing-instruction'),
        String(name),
      ),
    );
  }
  text(): XMLList {
    return this.__gather((item) => item.__ofKind('text'));
  }
  copy(): XMLList {
    return makeList(this.__items.map((item) => item.__copy()));
  }

  contains(value: unknown): boolean {
    return this.__items.some((item) => item.contains(value));
  }
  hasComplexContent(): boolean {
    return this.__items.some((item) => item.hasComplexContent());
  }
  hasSimpleContent(): boolean {
    return !this.hasComplexContent();
  }
  hasOwnProperty(name: unknown): boolean {
    return this.__has(name);
  }
  __has(name: unknown): boolean {
    if (isInteger(String(name))) return Number(name) < this.__items.length;
    return this.__items.some((item) => item.__has(name));
  }
  length(): int {
    return this.__items.length;
  }
  normalize(): XMLList {
    for (const item of this.__items) item.normalize();
    return this.__proxy;
  }
  /** Returns the parent of the nodes. Returns undefined if they have different ones. */
  parent(): XML | undefined {
    const [first, ...others] = this.__items;
    return first && others.every((item) => item._parent === first._parent) ? first.parent() : undefined;
  }
  propertyIsEnumerable(name: unknown): boolean {
    const index = toNumber(name) | 0;
    return index >= 0 && index < this.__items.length;
  }
  toJSON(_key?: string): string {
    return 'XMLList';
  }
  toLocaleString(): string {
    return '[object XMLList]';
  }
  toString(): string {
    const items = this.__items;
    if (items.length > 1 && items.some((item) => item._nodeKind === 'element')) return this.toXMLString();
    return items.length === 1 ? items[0]!.toString() : items.join('');
  }
  toXMLString(): string {
    return this.__items.map((item) => item.toXMLString()).join('\n');
  }
  valueOf(): string | number {
    return this.__items.length === 1 ? this.__items[0]!.valueOf() : this.toString();
  }

  appendChild(value: unknown): XML {
    return this.__singleItem('appendChild').appendChild(value);
  }
  prependChild(value: unknown): XML {
    return this.__singleItem('prependChild').prependChild(value);
  }
  insertChildAfter(child1: XML | null, child2: XML | null): XML {
    return this.__singleItem('insertChildAfter').insertChildAfter(child1, child2);
  }
  insertChildBefore(child1: XML | null, child2: XML | null): XML {
    return this.__singleItem('insertChildBefore').insertChildBefore(child1, child2);
  }
  setChildren(value: unknown): XML {
    return this.__singleItem('setChildren').setChildren(value);
  }
  replace(propertyName: string | RegExp, value?: unknown): XML | string {
    return this.__singleItem('replace').replace(propertyName, value);
  }
  childIndex(): int {
    return this.__singleItem('childIndex').childIndex();
  }
  localName(): string {
    return this.__singleItem('localName').__name().localName;
  }
  name(): QName {
    return this.__singleItem('name').__name();
  }
  namespace(prefix?: unknown): Namespace | null {
    return this.__singleItem('namespace').namespace(prefix);
  }
  removeNamespace(ns: unknown): XML {
    return this.__singleItem('removeNamespace').removeNamespace(ns);
  }
  setLocalName(name: unknown): void {
    this.__singleItem('setLocalName').setLocalName(name);
  }
  setName(name: unknown): void {
    this.__singleItem('setName').setName(name);
  }
  setNamespace(ns: Namespace | null): void {
    this.__singleItem('setNamespace').setNamespace(strict(ns, Namespace));
  }
  nodeKind(): NodeKind {
    const [item, ...others] = this.__items;
    if (item && !others.length) return item.nodeKind();
    throw new ASTypeError('The nodeKind method only works on lists containing one item.', 1086);
  }
  anchor(_name?: unknown): string {
    return '';
  }

  get __record(): E4XList {
    return this;
  }
  get __items(): E4XNode[] {
    if (this._targetProxyMethod) this.__proxy__method__rollback();
    return this._children;
  }
  __singleItem(method: string): E4XNode {
    const [item, ...others] = this.__items;
    if (item && !others.length) return item;
    throw new ASTypeError(`${method} can only be called on an XMLList with one item.`);
  }
  __gather(pick: (item: E4XNode) => E4XNode[], property: unknown = null): XMLList {
    const items = this.__items;
    return makeList(items.length === 1 ? pick(items[0]!).slice() : items.flatMap(pick), this, property);
  }
  get __edits(): int {
    return edits.count;
  }
  /** Returns the element to which `__append` also adds new nodes. Null: there is none. */
  __owner(): E4XNode | null {
    const target = this._targetObject;
    return target instanceof E4XList ? (target.__items[0] ?? null) : target;
  }
  /** Returns true if the node is still part of the document from which this list was read. */
  __isInTarget(node: E4XNode): boolean {
    const target = this._targetObject;
    return (target instanceof E4XList ? target.__items : target ? [target] : []).some((t) => node.__hasAncestor(t));
  }

  /**
   * Adds nodes to the list. Also adds them to the element from which the list was read, after its last child of the
   * same name.
   */
  __append(value: unknown): void {
    const owner = this.__owner();
    const name = this._targetProperty;
    if (owner && isAttributeName(name)) {
      owner.__setAttribute(name, value);
      this._children = named(owner._attributes, localPart(name));
      return;
    }
    const hasName = owner && name !== null && name !== '*';
    const text = String(value);
    const items = recordsOf(value) ?? [hasName ? makeElement(owner.__toXMLName(name), text) : makeText(text)];
    const isCached = hasName && this.__isCached(owner);
    const last = isCached
      ? this._children[this._children.length - 1]
      : hasName
        ? named(owner._children, localPart(name)).pop()
        : undefined;
    const isOneMore = isCached && items.length === 1 && owner.__isNewElement(items[0]!, localPart(name));
    owner?.__insert(items, (last && owner._children[owner._children.lastIndexOf(last) + 1]) ?? null);
    this._children.push(...items);
    edits.count++;
    if (isOneMore) this.__keepCached(owner);
  }
  /** Returns true if reading the same property of `owner` again would return this list from the cache. */
  __isCached(owner: E4XNode): boolean {
    const { at, lists } = owner.__reads;
    return at === owner.__edits && lists.get(String(this._targetProperty)) === this.__proxy;
  }
  /**
   * Stores this list in the cache again. Adding or removing a node has made the cache invalid, but this list is up to
   * date.
   */
  __keepCached(owner: E4XNode): void {
    owner.__reads = new ReadCache(owner.__edits);
    owner.__reads.lists.set(String(this._targetProperty), this.__proxy);
  }
  __concat(value: unknown): XMLList {
    const items = recordsOf(value);
    if (!items) throw new ASTypeError('invalid type');
    for (const item of items) this.__append(item);
    return this.__proxy;
  }
  /** Implements the operator `+`: joins two lists, or adds the list's text to a text or number. */
  __plus(value: unknown): unknown {
    const items = recordsOf(value);
    if (items) return makeList([...this.__items, ...items]);
    const text = this.toString();
    if (typeof value === 'number' && Number.isNaN(value)) return value;
    return typeof value === 'string' || !isNumeric(text) || !isNumeric(String(value))
      ? text + value
      : toNumber(text) + toNumber(value);
  }
  __removeChildAt(index: int): boolean {
    const item = this.__items[index];
    if (!item) return false;
    const owner = this.__owner();
    const isCached = owner && this.__isCached(owner);
    this._children.splice(index, 1);
    if (this.__isInTarget(item)) item.__detach();
    edits.count++;
    if (isCached) this.__keepCached(owner);
    return true;
  }
  /** Replaces a node by other nodes. If the value contains no nodes, only replaces the node's text. */
  __replaceChildAt(index: int, value: unknown): void {
    const items = nodesOf(value);
    const old = this.__items[index];
    if (!items) old?.__setText(String(value));
    if (!items || !old) return;
    if (this.__isInTarget(old)) old._parent?.__replaceChildAt(old.childIndex(), value);
    this._children.splice(index, 1, ...items);
    edits.count++;
  }
  __setAttribute(name: unknown, value: unknown): void {
    for (const item of this.__items) item.__setAttribute(name, value);
  }
  __descendants(name?: unknown): XMLList {
    return this.descendants(name);
  }
  /**
   * Implements filters such as `x.item.(@id == 1)`, which are written as `x.item.__filter((item) => item['@id'] == 1)`.
   */
  __filter(predicate: (item: XML) => unknown): XMLList {
    const items = this.__items.filter((item) => predicate(item.__proxy));
    return makeList(items, this._targetObject, this._targetProperty);
  }
  __iterator(values: boolean): unknown[] {
    return this.__items.map((item, i) => (values ? item.__proxy : i));
  }

  __proxy__get(key: PropertyKey): unknown {
    if (isDeferred(key)) return makeList([], this, null, key);
    if (isMember(this, key)) return readMember(this, key);
    const name = String(key);
    return isIndex(name) ? this.__items[toNumber(name)]?.__proxy : readContent(this, name);
  }
  __proxy__set(key: PropertyKey, value: unknown): void {
    const name = String(key);
    const items = this.__items;
    if (isMember(this, key)) Reflect.set(this, key, value);
    else if (isIndex(name)) {
      const index = toNumber(name);
      if (index >= items.length) this.__append(value);
      else this.__replaceChildAt(Math.max(0, index), value);
    } else if (items.length > 1)
      throw new ASTypeError('Assignment to lists with more than one item is not supported.', 1089);
    else if (!(items[0]?._nodeKind === 'attribute' && isAttributeName(name))) items[0]?.__proxy__set(key, value);
  }
  /** Deletes the node at an index, or all children or attributes with a name. Returns true if there were any. */
  __proxy__deleteProperty(key: PropertyKey): boolean {
    const name = String(key);
    if (isMember(this, key)) return false;
    if (isIndex(name)) return this.__removeChildAt(toNumber(name));
    return this.__items.filter((item) => item.__proxy__deleteProperty(key)).length > 0;
  }
  __proxy__has(key: PropertyKey): boolean {
    return key in this || this.__has(String(key));
  }
  __proxy__method__apply(args: unknown[]): unknown {
    const method = this._targetProxyMethod;
    if (!method) throw new ASError('XMLList is not a function');
    this._targetProxyMethod = null;
    return Reflect.apply((this._targetObject as E4XNode)[method], this._targetObject, args);
  }
  /**
   * Called if `text` or `name` was read but not called as a method. The list then contains the child elements with this
   * name.
   */
  __proxy__method__rollback(): void {
    const method = this._targetProxyMethod;
    this._targetProxyMethod = null;
    const children = this._targetObject!.elements(method).__record!;
    this._children = children._children;
    this._targetProperty = method;
  }
  static {
    define(this, 'XMLList', { plain: true, dynamic: true, final: true });
  }
}

Object.setPrototypeOf(callable, E4XList.prototype);
addTextOperations(E4XNode.prototype, E4XList.prototype);
setListClass(E4XList);
