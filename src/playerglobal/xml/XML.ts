// The language's XML: nodes, the lists that every query answers, and access to content by name. Nodes and lists make each other, so both stand here.
//
// A node or a list is a plain record. Code outside holds its proxy, through which names read the content; methods run on the record.
import { ASError, ASTypeError, bind, define, equality__F, type int, strict, to, toNumber } from '../../kernel/asc';
import { edits } from './edits';
import { Namespace } from './Namespace';
import { parse } from './parse';
import { CDATA, DECLARATIONS, declaredPrefix, escapeAttribute, escapeElement, print } from './print';
import { QName } from './QName';
import { addTextOperations, type TextOperations } from './textOperations';

// biome-ignore lint/suspicious/noExplicitAny: content has no declared type: `x.item`, `x['@id']`, `x['..tag']`, `list[0]`
type Content = { [name: string]: any };
export type XML = E4XNode & TextOperations & Content;
export type XMLList = E4XList & TextOperations & Content;

export type NodeKind = 'element' | 'attribute' | 'text' | 'comment' | 'processing-instruction';

interface Settings {
  ignoreComments: boolean;
  ignoreProcessingInstructions: boolean;
  ignoreWhitespace: boolean;
  prettyIndent: int;
  prettyPrinting: boolean;
}

const DEFAULTS: Readonly<Settings> = {
  ignoreComments: true,
  ignoreProcessingInstructions: true,
  ignoreWhitespace: true,
  prettyIndent: 2,
  prettyPrinting: true,
};

/** Given to a constructor, it makes a bare record. */
const BARE = Symbol('bare');
const COMMENT = /^[ \u00a0\t\n\r]*<!--((?:(?!-->)[\s\S])*)-->[ \u00a0\t\n\r]*$/;

function make(kind: NodeKind, name: QName | null, value: string): E4XNode {
  const node = new E4XNode(BARE);
  node._nodeKind = kind;
  node._name = name;
  node._value = value;
  return node;
}
const makeElement = (name: QName, text: string): E4XNode => {
  const element = make('element', name, '');
  if (text) element.__add(makeText(text));
  return element;
};
function makeText(value: string): E4XNode {
  const node = make('text', null, value);
  node.__isCData = CDATA.test(value);
  return node;
}
function read(text: string): E4XNode {
  if (!text.includes('<') || CDATA.test(text)) return makeText(text);
  const comment = COMMENT.exec(text)?.[1];
  if (comment !== undefined) return E4XNode.ignoreComments ? makeText('') : make('comment', null, comment);
  return parse(text, E4XNode, make).normalize().__record;
}
/** The records of a node or a list; `null` for any other value. */
function recordsOf(value: unknown): E4XNode[] | null {
  if (value instanceof E4XNode) return [value.__record];
  return value instanceof E4XList ? value.__record.__items.slice() : null;
}
function makeNode(value: unknown): E4XNode {
  const [item, ...others] = recordsOf(value) ?? [];
  if (item && !others.length) return item.__copy();
  if (value === undefined || value === null) return makeText('');
  return read(value instanceof E4XList ? value.toXMLString() : String(value));
}
function makeList(items: E4XNode[], target: E4XNode | E4XList | null = null, property: unknown = null): XMLList {
  const list = new E4XList(BARE);
  list._children = items;
  list._targetObject = target;
  list._targetProperty = property;
  return list.__proxy;
}

const isInteger = (text: string): boolean => String(Number(text) | 0) === text;
const isNumeric = (text: string): boolean => !Number.isNaN(toNumber(text));
const isAttributeName = (name: unknown): boolean => String(name).startsWith('@');
/** The local part of a name, by which alone names are compared. */
function localPart(name: unknown): string {
  if (name instanceof QName) return name._localName;
  const text = String(name ?? '*').replace(/^@/, '');
  if (isInteger(text)) throw new ASTypeError('invalid element name');
  return text.slice(text.lastIndexOf(':') + 1);
}
const named = (nodes: E4XNode[], name: string): E4XNode[] =>
  name === '*' ? nodes.slice() : nodes.filter((node) => node._name?._localName === name);

/** Reads content by name, through the value's cache. */
function readContent(from: E4XNode | E4XList, key: string): XMLList {
  if (from._cachedAt !== edits.count) {
    from._cache = new Map();
    from._cachedAt = edits.count;
  }
  let list = from._cache.get(key);
  if (list) return list;
  if (key.startsWith('@')) list = from.attribute(key);
  else if (key.startsWith('..')) list = from.descendants(key.slice(2));
  else list = key === '*' ? from.children() : from.elements(key);
  from._cache.set(key, list);
  return list;
}
function readMember(of: object, key: PropertyKey): unknown {
  const value = Reflect.get(of, key);
  return typeof value === 'function' && key !== 'constructor' ? bind(of, value) : value;
}
const isDeferred = (key: PropertyKey): key is 'text' | 'name' => key === 'text' || key === 'name';
/** `x.name` is a list of children until it is called. */
function deferredRead(from: E4XNode | E4XList, key: 'text' | 'name'): XMLList {
  const list = new E4XList(BARE);
  list._targetObject = from;
  list._targetProxyMethod = key;
  return list.__proxy;
}

const nodeTraps: ProxyHandler<E4XNode> = {
  get: (node, key) => node.__proxy__get(key),
  set(node, key, value) {
    node.__proxy__set(key, value);
    return true;
  },
  has: (node, key) => node.__proxy__has(key),
  // strict code throws where this answers false, and deleting what isn't there is no error
  deleteProperty(node, key) {
    node.__proxy__deleteProperty(key);
    return true;
  },
};
/** All lists share one target: it makes them callable, for `x.name()`. */
const callable = (): void => {};
class ListTraps implements ProxyHandler<typeof callable> {
  constructor(readonly list: E4XList) {}
  get(_target: unknown, key: PropertyKey): unknown {
    return this.list.__proxy__get(key);
  }
  set(_target: unknown, key: PropertyKey, value: unknown): boolean {
    this.list.__proxy__set(key, value);
    return true;
  }
  has(_target: unknown, key: PropertyKey): boolean {
    return this.list.__proxy__has(key);
  }
  deleteProperty(_target: unknown, key: PropertyKey): boolean {
    this.list.__proxy__deleteProperty(key);
    return true;
  }
  apply(_target: unknown, _self: unknown, args: unknown[]): unknown {
    return this.list.__proxy__method__apply(args);
  }
}
/** Shared by values that nobody has read from yet. */
const NO_CACHE = new Map<string, XMLList>();
const isIndex = (key: string): boolean => isNumeric(key) && Number.isInteger(toNumber(key));

function toPrimitive(value: E4XNode | E4XList): (hint: string) => string | number {
  return (hint) => (hint === 'number' ? toNumber(value.toString()) : value.toString());
}

export class E4XNode {
  static ignoreComments = true;
  static ignoreProcessingInstructions = true;
  static ignoreWhitespace = true;
  static prettyPrinting = true;
  static sPrettyIndent: int = 2;
  static sDefaultNamespace: Namespace | null = null;

  _name: QName | null = null;
  _nodeKind: NodeKind = 'text';
  _children: E4XNode[] = [];
  /** Declarations of namespaces stand among them. */
  _attributes: E4XNode[] = [];
  _parent: E4XNode | null = null;
  /** The content of any kind but elements; a CDATA section keeps its markers. */
  _value = '';
  __isCData = false;
  _cache = NO_CACHE;
  _cachedAt: int = -1;
  __view: XML | null = null;

  constructor(value?: unknown) {
    // biome-ignore lint/correctness/noConstructorReturn: code outside holds the proxy
    if (value !== BARE) return makeNode(value).__proxy;
  }

  static get prettyIndent(): int {
    return E4XNode.sPrettyIndent;
  }
  static set prettyIndent(value: unknown) {
    E4XNode.sPrettyIndent = toNumber(value) | 0;
  }
  static settings(): Settings {
    const { ignoreComments, ignoreProcessingInstructions, ignoreWhitespace, prettyIndent, prettyPrinting } = E4XNode;
    return { ignoreComments, ignoreProcessingInstructions, ignoreWhitespace, prettyIndent, prettyPrinting };
  }
  static defaultSettings(): Settings {
    return { ...DEFAULTS };
  }
  /** Settings that are left out stay as they are. */
  static setSettings(settings?: Partial<Settings> | null): void {
    for (const key of Object.keys(DEFAULTS) as (keyof Settings)[]) {
      const value = settings?.[key] ?? E4XNode[key];
      Object.assign(E4XNode, { [key]: key === 'prettyIndent' ? value : Boolean(value) });
    }
  }
  /** Kept, and used by no name: names without a prefix belong to no namespace. */
  static setDefaultNamespace(ns?: unknown): void {
    E4XNode.sDefaultNamespace = ns instanceof Namespace ? ns : typeof ns === 'string' ? new Namespace(ns) : null;
  }
  static __escapeElementValue(value: unknown): string {
    return escapeElement(value);
  }
  static __escapeAttributeValue(value: unknown): string {
    return escapeAttribute(value);
  }

  attribute(name: unknown): XMLList {
    return makeList(named(this._attributes, localPart(name)), this, `@${localPart(name)}`);
  }
  attributes(): XMLList {
    return makeList(this._attributes.slice(), this);
  }
  child(name: unknown): XMLList | null {
    if (!(name instanceof QName) && isInteger(String(name))) return Number(name) === 0 ? makeList([this], this) : null;
    return isAttributeName(name) ? this.attribute(name) : makeList(named(this._children, localPart(name)), this, name);
  }
  children(): XMLList {
    return makeList(this._children.slice(), this);
  }
  comments(): XMLList {
    return makeList(this.__ofKind('comment'), this);
  }
  descendants(name: unknown = '*'): XMLList {
    const found: E4XNode[] = [];
    this.__collect(localPart(name || '*'), isAttributeName(name), found);
    return makeList(found);
  }
  elements(name: unknown = '*'): XMLList {
    return makeList(this.__elements(localPart(name || '*')), this, name);
  }
  processingInstructions(name: unknown = '*'): XMLList {
    return makeList(named(this.__ofKind('processing-instruction'), localPart(name)), this);
  }
  text(): XMLList {
    return makeList(this.__ofKind('text'), this);
  }

  childIndex(): int {
    return this._parent ? this._parent._children.indexOf(this) : -1;
  }
  contains(value: unknown): boolean {
    if (value instanceof E4XNode || value instanceof E4XList) return this.__equals(value);
    return equality__F(typeof value === 'number' ? toNumber(this.toString()) : this.toString(), value);
  }
  hasComplexContent(): boolean {
    return this._children.some((child) => child._nodeKind === 'element');
  }
  hasSimpleContent(): boolean {
    return this._nodeKind !== 'comment' && this._nodeKind !== 'processing-instruction' && !this.hasComplexContent();
  }
  hasOwnProperty(name: unknown): boolean {
    if (isInteger(String(name))) return Number(name) === 0;
    const local = localPart(name);
    return named(this._attributes, local).length > 0 || this.__elements(local).length > 0;
  }
  length(): int {
    return 1;
  }
  localName(): string | null {
    return this.name()?.localName ?? null;
  }
  name(): QName | null {
    return this.__isNamed ? this.__name() : null;
  }
  nodeKind(): NodeKind {
    return this._nodeKind;
  }
  parent(): XML | null {
    return this._parent?.__proxy ?? null;
  }
  propertyIsEnumerable(name: unknown): boolean {
    return (toNumber(name) | 0) === 0;
  }
  toJSON(_key?: string): string {
    return 'XML';
  }
  toLocaleString(): string {
    return '[object XML]';
  }
  /** The text of simple content, else the markup. */
  toString(): string {
    switch (this._nodeKind) {
      case 'attribute':
        return this._value;
      case 'text':
        return this.__isCData ? this._value.replace(CDATA, '$1') : this._value;
      case 'element':
        return this.hasComplexContent() ? this.toXMLString() : this._children.join('');
    }
    return '';
  }
  toXMLString(): string {
    return print(this, E4XNode.prettyPrinting ? ' '.repeat(Math.max(0, E4XNode.sPrettyIndent)) : null);
  }
  valueOf(): string | number {
    const text = this.toString();
    return isNumeric(text) ? toNumber(text) : text;
  }

  /** A single item that is no element gets an element around it, named like the last one here. */
  appendChild(value: unknown): XML {
    const items = this.__itemsOf(value);
    const last = this.__elements('*').pop();
    const [only] = items;
    if (items.length === 1 && last && (only?._nodeKind === 'text' || only?._nodeKind === 'attribute')) {
      only.__detach();
      items[0] = makeElement(last.__name().__copy(), only.toString());
    }
    return this.__insert(items, null).__joinTexts().__proxy;
  }
  prependChild(value: unknown): XML {
    return this.__insert(this.__itemsOf(value), this._children[0] ?? null).__joinTexts().__proxy;
  }
  insertChildAfter(child1: XML | null, child2: XML | null): XML {
    return this.__insertBeside(child1, child2, 1);
  }
  insertChildBefore(child1: XML | null, child2: XML | null): XML {
    return this.__insertBeside(child1, child2, 0);
  }
  setChildren(value: unknown): XML {
    const items = recordsOf(value);
    if (!items || this._nodeKind !== 'element') return this.__proxy;
    this.__removeAll(this._children);
    return this.__insert(items, null).__joinTexts().__proxy;
  }
  copy(): XML {
    return this.__copy().__proxy;
  }
  /** Joins texts that stand side by side and drops empty ones, all the way down. */
  normalize(): XML {
    this.__joinTexts();
    for (const child of this._children) if (child._children.length) child.normalize();
    return this.__proxy;
  }
  /** Of an element, puts a value in the place of the children with that name, or of the one at that index. Of any other node, the text with the first match replaced. */
  replace(propertyName: string | RegExp, value?: unknown): XML | string {
    if (this._nodeKind !== 'element') return this.toString().replace(propertyName, String(value));
    if (value === undefined) return this.__proxy;
    const name = String(propertyName);
    const old = isInteger(name) ? this._children.slice(Number(name)).slice(0, 1) : named(this._children, localPart(name));
    if (old.length) this.__exchange(old, recordsOf(value)?.map((item) => item.__copy()) ?? [makeText(String(value))]);
    return this.__proxy;
  }

  setLocalName(name: unknown): void {
    if (this.__isNamed) this.__name().localName = name instanceof QName ? name.localName : name;
  }
  setName(name: unknown): void {
    if (!this.__isNamed) return;
    this._name = name instanceof QName ? name : new QName(name);
    edits.count++;
  }
  setNamespace(ns: unknown): void {
    if (!this.__isNamed) return;
    const namespace = new Namespace(ns);
    this._name = new QName(namespace, this.__name());
    this._name._isAttribute = this._nodeKind === 'attribute';
    const element = this._name._isAttribute ? this._parent : this;
    element?.addNamespace(namespace);
    edits.count++;
  }
  /** The namespace of a prefix in force here, or of the node's own name. */
  namespace(prefix?: unknown): Namespace | null {
    if (prefix) return this.__inScope().find((ns) => ns.prefix === String(prefix)) ?? null;
    return this.__isNamed ? this.__name().__getNamespace(this.__inScope()) : null;
  }
  namespaceDeclarations(): Namespace[] {
    return this.inScopeNamespaces();
  }
  /** Those declared on this very element. */
  inScopeNamespaces(): Namespace[] {
    return this.__declarations().map((attribute) => {
      const ns = new Namespace('', attribute._value);
      ns.prefix = declaredPrefix(attribute.__name());
      return ns;
    });
  }
  addNamespace(ns: unknown): XML {
    const { prefix, uri } = ns instanceof Namespace ? ns : new Namespace(ns);
    const isDefaultOfNone = prefix === '' && !this.__name().uri;
    if (this._nodeKind !== 'element' || typeof prefix !== 'string' || isDefaultOfNone) return this.__proxy;
    const declared = this.__declarations().find((attribute) => declaredPrefix(attribute.__name()) === prefix);
    if (declared) declared._value = uri;
    else this.__add(make('attribute', new QName(DECLARATIONS, prefix || 'xmlns'), uri));
    for (const { _name: name } of [this, ...this._attributes])
      if (name && name.prefix === prefix && name.uri !== uri) name.prefix = null;
    edits.count++;
    return this.__proxy;
  }
  /** A namespace that the element's own name or one of its attributes uses stays. */
  removeNamespace(ns: unknown): XML {
    const { prefix, uri } = ns instanceof Namespace ? ns : new Namespace(ns);
    const isUsed = [this, ...this._attributes].some((node) => node.__name().uri === uri);
    if (this._nodeKind !== 'element' || isUsed) return this.__proxy;
    this.__removeAll(
      this.__declarations().filter(
        (a) => a._value === uri && (typeof prefix !== 'string' || declaredPrefix(a.__name()) === prefix),
      ),
    );
    for (const child of this.__elements('*')) child.removeNamespace(ns);
    return this.__proxy;
  }

  get __record(): E4XNode {
    return this;
  }
  get __proxy(): XML {
    this.__view ??= new Proxy(this, nodeTraps) as XML;
    return this.__view;
  }
  get __isNamed(): boolean {
    return this._nodeKind === 'element' || this._nodeKind === 'attribute';
  }
  __name(): QName {
    this._name ??= new QName();
    return this._name;
  }
  __getValue(): string {
    return this._value;
  }
  __elements(local: string): E4XNode[] {
    return this._children.filter((c) => c._nodeKind === 'element' && (local === '*' || c._name?._localName === local));
  }
  __ofKind(kind: NodeKind): E4XNode[] {
    return this._children.filter((child) => child._nodeKind === kind);
  }
  __collect(local: string, isAttribute: boolean, found: E4XNode[]): void {
    if (isAttribute) found.push(...named(this._attributes, local));
    for (const child of this._children) {
      const isAny = local === '*' && (child._nodeKind === 'element' || child._nodeKind === 'text');
      if (!isAttribute && (isAny || (child._nodeKind === 'element' && child._name?._localName === local)))
        found.push(child);
      child.__collect(local, isAttribute, found);
    }
  }
  __declarations(): E4XNode[] {
    return this._attributes.filter((attribute) => attribute._name?._uri === DECLARATIONS);
  }
  /** The namespaces in force, the nearest first. */
  __inScope(): Namespace[] {
    const found: Namespace[] = [];
    for (let node: E4XNode | null = this; node; node = node._parent)
      for (const ns of node.inScopeNamespaces()) if (!found.some((f) => f.prefix === ns.prefix)) found.push(ns);
    return found;
  }
  __getURI(prefix: string): string {
    return this.__inScope().find((ns) => ns.prefix === prefix)?.uri ?? '';
  }
  __hasAncestor(node: E4XNode): boolean {
    for (let n = this._parent; n; n = n._parent) if (n === node) return true;
    return false;
  }
  /** The same kind, name, attributes and content. */
  __equals(value: unknown): boolean {
    if (!(value instanceof E4XNode)) return false;
    const other = value.__record;
    return (
      this._nodeKind === other._nodeKind &&
      this._name?._localName === other._name?._localName &&
      this._value === other._value &&
      this._attributes.length === other._attributes.length &&
      this._attributes.every((a) => other._attributes.some((b) => a.__equals(b))) &&
      this._children.length === other._children.length &&
      this._children.every((child, i) => child.__equals(other._children[i]))
    );
  }
  __copy(): E4XNode {
    const copy = make(this._nodeKind, this._name?.__copy() ?? null, this._value);
    copy.__isCData = this.__isCData;
    for (const part of this._attributes) copy.__add(part.__copy());
    for (const part of this._children) copy.__add(part.__copy());
    return copy;
  }

  /** Puts a new node at the end of its list. */
  __add(node: E4XNode): void {
    node._parent = this;
    (node._nodeKind === 'attribute' ? this._attributes : this._children).push(node);
  }
  __detach(): void {
    const siblings = this._nodeKind === 'attribute' ? this._parent?._attributes : this._parent?._children;
    siblings?.splice(siblings.indexOf(this), 1);
    this._parent = null;
    edits.count++;
  }
  __removeAll(nodes: readonly E4XNode[]): boolean {
    const removed = nodes.slice();
    for (const node of removed) node.__detach();
    return removed.length > 0;
  }
  /** Moves nodes here, in front of a child or to the end. */
  __insert(nodes: readonly E4XNode[], before: E4XNode | null): this {
    if (this._nodeKind !== 'element') return this;
    let at = before ? this._children.indexOf(before) : this._children.length;
    for (const node of nodes) {
      if (node === this || this.__hasAncestor(node)) throw new ASTypeError('cannot assign parent xml as child');
      if (node._parent === this && node.childIndex() >= 0 && node.childIndex() < at) at--;
      node.__detach();
    }
    const children = nodes.map((node) => (node._nodeKind === 'attribute' ? makeText(node._value) : node));
    for (const child of children) child._parent = this;
    this._children.splice(at, 0, ...children);
    edits.count++;
    return this;
  }
  /** Puts nodes in the place of the first of some children, and removes these. */
  __exchange(old: readonly E4XNode[], nodes: readonly E4XNode[]): void {
    this.__insert(nodes, old[0] ?? null);
    this.__removeAll(old.filter((child) => !nodes.includes(child)));
  }
  __itemsOf(value: unknown): E4XNode[] {
    return this._nodeKind === 'element' ? (recordsOf(value) ?? [makeNode(value)]) : [];
  }
  __insertBeside(child1: XML | null, child2: XML | null, distance: int): XML {
    const [beside] = recordsOf(strict(child1, XML)) ?? [];
    const items = recordsOf(strict(child2, XML)) ?? [];
    // without a neighbour, "after" means first and "before" means last
    const index = beside ? this._children.indexOf(beside) : distance ? -1 : this._children.length;
    if (!beside || index >= 0) this.__insert(items, this._children[index + distance] ?? null);
    return this.__proxy;
  }
  __joinTexts(): this {
    const kept: E4XNode[] = [];
    let last: E4XNode | undefined;
    for (const child of this._children) {
      if (last?._nodeKind === 'text' && child._nodeKind === 'text' && !child.__isCData) {
        last._value += child._value;
        child._parent = null;
      } else {
        last = child;
        kept.push(child);
      }
    }
    const isGone = ({ _nodeKind, _value }: E4XNode): boolean =>
      _nodeKind === 'text' && !(E4XNode.ignoreWhitespace ? _value.trim() : _value);
    this._children = kept.filter((child) => !isGone(child));
    return this;
  }
  __dispose(): void {
    this._children = [];
    this._attributes = [];
    edits.count++;
  }

  __setAttribute(name: unknown, value: unknown): void {
    const text = to(value ?? '', String) as string;
    const written = String(name).replace(/^@/, '');
    if (/^xmlns(:|$)/.test(written)) {
      const ns = new Namespace('', text);
      ns.prefix = written.slice(6);
      this.addNamespace(ns);
      return;
    }
    const old = this._attributes.find((attribute) => attribute._name?._localName === localPart(name));
    if (old) old._value = text;
    else this.__add(make('attribute', this.__toXMLName(name), text));
    edits.count++;
  }
  /** Replaces the element children of a name by a value: nodes are moved here, anything else becomes the text of a new element. */
  __setChild(name: string, value: unknown): void {
    if (this._nodeKind !== 'element') return;
    if (name === '*') {
      const items = recordsOf(value) ?? [makeNode(value)];
      this.__removeAll(this._children);
      this.__insert(items, null);
      return;
    }
    const items = recordsOf(value);
    const isText = !items || (items.length > 0 && items.every(({ _nodeKind: k }) => k === 'text' || k === 'attribute'));
    const nodes = isText ? [makeElement(this.__toXMLName(name), String(value))] : items;
    const old = this.__elements(localPart(name));
    this.__exchange(old, nodes);
  }
  /** A name as written, "prefix:local", in the namespace that the prefix stands for here. */
  __toXMLName(name: unknown): QName {
    if (name instanceof QName) return name.__copy();
    const [, prefix] = /^@?([^:]+):/.exec(String(name)) ?? [];
    const local = localPart(name);
    return prefix ? new QName(new Namespace(prefix, this.__getURI(prefix)), local) : new QName(local);
  }
  __replaceChildAt(index: int, value: unknown): void {
    const items = recordsOf(value);
    const old = this._children[index];
    if (!items || this._nodeKind !== 'element') return;
    this.__exchange(old ? [old] : [], items);
  }
  __concat(value: unknown): XMLList {
    return makeList([this]).__concat(value);
  }
  __plus(value: unknown): unknown {
    return makeList([this]).__plus(value);
  }
  __descendants(name?: unknown): XMLList {
    return this.descendants(name);
  }
  __filter(predicate: (item: XML) => unknown): XML {
    return predicate(this.__proxy) ? this.__proxy : new XML();
  }
  __iterator(values: boolean): unknown[] {
    return [values ? this.__proxy : 0];
  }

  __proxy__get(key: PropertyKey): unknown {
    if (key === Symbol.toPrimitive) return toPrimitive(this);
    if (isDeferred(key)) return deferredRead(this, key);
    if (typeof key === 'symbol' || key in this) return readMember(this, key);
    const name = String(key);
    if (isNumeric(name)) return toNumber(name) === 0 ? this.__proxy : undefined;
    return readContent(this, name);
  }
  __proxy__set(key: PropertyKey, value: unknown): void {
    const name = String(key);
    if (typeof key === 'symbol' || key in this) Reflect.set(this, key, value);
    else if (isNumeric(name)) throw new ASTypeError('Assignment to indexed XML is not allowed.', 1087);
    else if (name === '@*') {
      const [first, ...others] = this._attributes;
      if (first) first._value = String(value);
      this.__removeAll(others);
    } else if (name.startsWith('@')) this.__setAttribute(name, value);
    else this.__setChild(name, value);
    edits.count++;
  }
  /** Whether there was something to delete. */
  __proxy__deleteProperty(key: PropertyKey): boolean {
    const name = String(key);
    if (typeof key === 'symbol' || key in this || isNumeric(name)) return false;
    if (name.startsWith('@')) return this.__removeAll(named(this._attributes, localPart(name)));
    return this.__removeAll(name === '*' ? this._children : this.__elements(localPart(name)));
  }
  __proxy__has(key: PropertyKey): boolean {
    return key in this || (typeof key === 'string' && this.hasOwnProperty(key));
  }
  static {
    define(this, 'XML', { plain: true, dynamic: true, final: true });
  }
}

export class E4XList {
  _children: E4XNode[] = [];
  /** What the list was read from, and by which name: appending to the list changes that too. */
  _targetObject: E4XNode | E4XList | null = null;
  _targetProperty: unknown = null;
  /** Set while a read of `text` or `name` may still become a call. */
  _targetProxyMethod: 'text' | 'name' | null = null;
  _cache = NO_CACHE;
  _cachedAt: int = -1;
  readonly __proxy = new Proxy(callable, new ListTraps(this)) as unknown as XMLList;
  /** The kernel's binding takes it for a method that has its object, and leaves it alone. */
  declare readonly BoundThis: null;

  constructor(value?: unknown) {
    if (value === BARE) return;
    const root = makeElement(new QName('root'), '');
    const items = recordsOf(value);
    const text = value === undefined || value === null ? '' : String(value);
    if (items) for (const item of items) root.__add(item.__copy());
    else if (text) for (const child of read(`<root>${text}</root>`)._children) root.__add(child);
    // biome-ignore lint/correctness/noConstructorReturn: code outside holds the proxy
    return root.children();
  }
  /** The list that the texts of all values make. */
  static from(...values: unknown[]): XMLList {
    const given = values.filter((value) => value !== undefined);
    return new XMLList(given.map((v) => (v instanceof E4XList ? v.toXMLString() : String(v))).join(''));
  }

  attribute(name: unknown): XMLList {
    const local = localPart(name);
    return this.__gather((item) => named(item._attributes, local), `@${local}`);
  }
  attributes(): XMLList {
    return this.__gather((item) => item._attributes);
  }
  /** Of an index, the item there. */
  child(name: unknown): XMLList {
    if (name instanceof QName || !isInteger(String(name))) {
      const local = localPart(name);
      return isAttributeName(name)
        ? this.attribute(name)
        : this.__gather((item) => named(item._children, local), name);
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
    for (const item of this.__items) item.__collect(localPart(name || '*'), isAttributeName(name), found);
    return makeList(found);
  }
  elements(name: unknown = '*'): XMLList {
    const local = localPart(name || '*');
    return this.__gather((item) => item.__elements(local), name);
  }
  /** Those among the items themselves. */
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
    if (isInteger(String(name))) return Number(name) < this.__items.length;
    return this.__items.some((item) => item.hasOwnProperty(name));
  }
  length(): int {
    return this.__items.length;
  }
  normalize(): XMLList {
    for (const item of this.__items) item.normalize();
    return this.__proxy;
  }
  /** The parent that all items share. */
  parent(): XML | null {
    const [first, ...others] = this.__items;
    return first && others.every((item) => item._parent === first._parent) ? first.parent() : null;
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
    return items.length === 1 ? (items[0] as E4XNode).toString() : items.join('');
  }
  toXMLString(): string {
    return this.__items.map((item) => item.toXMLString()).join('\n');
  }
  valueOf(): string | number {
    return this.__items.length === 1 ? (this.__items[0] as E4XNode).valueOf() : this.toString();
  }

  appendChild(value: unknown): XML {
    return this.__only('appendChild').appendChild(value);
  }
  prependChild(value: unknown): XML {
    return this.__only('prependChild').prependChild(value);
  }
  insertChildAfter(child1: XML | null, child2: XML | null): XML {
    return this.__only('insertChildAfter').insertChildAfter(child1, child2);
  }
  insertChildBefore(child1: XML | null, child2: XML | null): XML {
    return this.__only('insertChildBefore').insertChildBefore(child1, child2);
  }
  setChildren(value: unknown): XML {
    return this.__only('setChildren').setChildren(value);
  }
  replace(propertyName: string | RegExp, value?: unknown): XML | string {
    return this.__only('replace').replace(propertyName, value);
  }
  childIndex(): int {
    return this.__only('childIndex').childIndex();
  }
  localName(): string {
    return this.__only('localName').__name().localName;
  }
  name(): QName {
    return this.__only('name').__name();
  }
  namespace(prefix?: unknown): Namespace | null {
    return this.__only('namespace').namespace(prefix);
  }
  removeNamespace(ns: unknown): XML {
    return this.__only('removeNamespace').removeNamespace(ns);
  }
  setLocalName(name: unknown): void {
    this.__only('setLocalName').setLocalName(String(name));
  }
  setName(name: unknown): void {
    this.__only('setName').setName(String(name));
  }
  setNamespace(ns: Namespace | null): void {
    this.__only('setNamespace').setNamespace(strict(ns, Namespace));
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
  __only(method: string): E4XNode {
    const [item, ...others] = this.__items;
    if (item && !others.length) return item;
    throw new ASTypeError(`${method} can only be called on an XMLList with one item.`);
  }
  __gather(pick: (item: E4XNode) => E4XNode[], property: unknown = null): XMLList {
    const items = this.__items;
    return makeList(items.length === 1 ? pick(items[0] as E4XNode).slice() : items.flatMap(pick), this, property);
  }
  /** The element that new items go to. */
  __owner(): E4XNode | null {
    const target = this._targetObject;
    return target instanceof E4XList ? (target.__items[0] ?? null) : target;
  }
  /** Whether a node still stands in what the list was read from. */
  __isInTarget(node: E4XNode): boolean {
    const target = this._targetObject;
    return (target instanceof E4XList ? target.__items : target ? [target] : []).some((t) => node.__hasAncestor(t));
  }

  /** Adds an item, and puts it into the tree behind the last child of the list's name. */
  __append(value: unknown): void {
    const owner = this.__owner();
    const name = this._targetProperty;
    if (!recordsOf(value) && owner && isAttributeName(name)) return owner.__setAttribute(name, value);
    const items = recordsOf(value) ?? [
      name === null || name === '*' ? makeText(String(value)) : makeElement(new QName(name), String(value)),
    ];
    if (owner) {
      const last = name === null ? undefined : named(owner._children, localPart(name)).pop();
      owner.__insert(items, (last && owner._children[last.childIndex() + 1]) ?? null);
    }
    this._children.push(...items);
  }
  __concat(value: unknown): XMLList {
    const items = recordsOf(value);
    if (!items) throw new ASTypeError('invalid type');
    for (const item of items) this.__append(item);
    return this.__proxy;
  }
  /** The language's `+`, with this list on the left. */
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
    this._children.splice(index, 1);
    if (this.__isInTarget(item)) item.__detach();
    edits.count++;
    return true;
  }
  __replaceChildAt(index: int, value: unknown): void {
    const items = recordsOf(value);
    const old = this.__items[index];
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
  /** The language's filter: `x.item.(@id == 1)` is `x.item.__filter((item) => item['@id'] == 1)`. */
  __filter(predicate: (item: XML) => unknown): XMLList {
    const items = this.__items.filter((item) => predicate(item.__proxy));
    return makeList(items, this._targetObject, this._targetProperty);
  }
  __iterator(values: boolean): unknown[] {
    return this.__items.map((item, i) => (values ? item.__proxy : i));
  }

  __proxy__get(key: PropertyKey): unknown {
    if (key === Symbol.toPrimitive) return toPrimitive(this);
    if (isDeferred(key)) return deferredRead(this, key);
    if (typeof key === 'symbol' || key in this) return readMember(this, key);
    const name = String(key);
    return isIndex(name) ? this.__items[toNumber(name)]?.__proxy : readContent(this, name);
  }
  __proxy__set(key: PropertyKey, value: unknown): void {
    const name = String(key);
    const items = this.__items;
    if (typeof key === 'symbol' || key in this) Reflect.set(this, key, value);
    else if (isIndex(name)) {
      const index = toNumber(name);
      if (index >= items.length) this.__append(value);
      else this.__replaceChildAt(Math.max(0, index), value);
    } else if (items.length > 1)
      throw new ASTypeError('Assignment to lists with more than one item is not supported.', 1089);
    else if (!(items[0]?._nodeKind === 'attribute' && name.startsWith('@'))) items[0]?.__proxy__set(key, value);
  }
  /** Whether there was something to delete. */
  __proxy__deleteProperty(key: PropertyKey): boolean {
    if (typeof key === 'symbol' || key in this) return false;
    const name = String(key);
    if (isIndex(name)) return this.__removeChildAt(toNumber(name));
    return this.__items.filter((item) => item.__proxy__deleteProperty(key)).length > 0;
  }
  __proxy__has(key: PropertyKey): boolean {
    return key in this || (typeof key === 'string' && this.hasOwnProperty(key));
  }
  __proxy__method__apply(args: unknown[]): unknown {
    const method = this._targetProxyMethod;
    if (!method) throw new ASError('XMLList is not a function');
    this._targetProxyMethod = null;
    return Reflect.apply((this._targetObject as E4XNode)[method], this._targetObject, args);
  }
  /** The read was none of a method: the list gets the children of that name. */
  __proxy__method__rollback(): void {
    const method = this._targetProxyMethod;
    this._targetProxyMethod = null;
    const children = this._targetObject?.elements(method).__record as E4XList;
    this._children = children._children;
    this._targetProperty = method;
  }
  static {
    define(this, 'XMLList', { plain: true, dynamic: true, final: true, defaults: { BoundThis: null } });
  }
}

type Constructor<C, T> = Omit<C, 'prototype'> & { new (value?: unknown): T; readonly prototype: T };
export const XML = E4XNode as unknown as Constructor<typeof E4XNode, XML>;
export const XMLList = E4XList as unknown as Constructor<typeof E4XList, XMLList>;
Object.setPrototypeOf(callable, E4XList.prototype);
addTextOperations(E4XNode.prototype, E4XList.prototype);
