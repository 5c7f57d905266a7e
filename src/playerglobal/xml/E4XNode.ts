// Implements `XML`: a node of an XML document. Programs use proxies of nodes and lists, which allow them to read
// children by name. Code in this folder uses the objects themselves.

import { ASTypeError, define, equality__F, type int, strict, to, toNumber } from '../../kernel/asc';
import { type Deferred, EMPTY_CACHE, isDeferred, isMember, nodeTraps, readContent, readMember } from './access';
import type { E4XList } from './E4XList';
import { edits } from './edits';
import { Namespace } from './Namespace';
import { isAttributeName, isInteger, isNumeric, localPart, named } from './names';
import { parse } from './parse';
import { BUILT_IN, CDATA, DECLARATIONS, declaredPrefix, escapeAttribute, escapeElement, print } from './print';
import { QName } from './QName';
import type { XML, XMLList } from './XML';

export type NodeKind = 'element' | 'attribute' | 'text' | 'comment' | 'processing-instruction';

const DEFAULTS = {
  ignoreComments: true,
  ignoreProcessingInstructions: true,
  ignoreWhitespace: true,
  prettyIndent: 2 as int,
  prettyPrinting: true,
};
type Settings = typeof DEFAULTS;

const NO_INDEX = new Map<string, E4XNode[]>();
/** Passed to constructors to get the object itself instead of its proxy. */
export const BARE = Symbol('bare');
const EMPTY_ELEMENT = /^<([A-Za-z_][\w.-]*)\s*\/>$/;
const COMMENT = /^[ \u00a0\t\n\r]*<!--((?:(?!-->)[\s\S])*)-->[ \u00a0\t\n\r]*$/;

function make(kind: NodeKind, name: QName | null, value: string): E4XNode {
  const node = new E4XNode(BARE);
  node._nodeKind = kind;
  node._name = name;
  node._value = value;
  return node;
}
export function makeText(value: string): E4XNode {
  const node = make('text', null, value);
  node.__isCData = CDATA.test(value);
  return node;
}
export function makeElement(name: QName, text: string): E4XNode {
  const element = make('element', name, '');
  if (text) element.__add(makeText(text));
  return element;
}
export function read(text: string): E4XNode {
  const emptyElement = EMPTY_ELEMENT.exec(text)?.[1];
  if (emptyElement) return makeElement(new QName(emptyElement), '');
  if (!text.includes('<') || CDATA.test(text)) return makeText(text);
  const comment = COMMENT.exec(text)?.[1];
  if (comment !== undefined) return E4XNode.ignoreComments ? makeText('') : make('comment', null, comment);
  return parse(text, E4XNode, make).normalize().__record;
}
/** The class `E4XList`. E4XList.ts sets it when it is loaded, because importing it here would form a cycle. */
let List: typeof E4XList;
export function setListClass(list: typeof E4XList): void {
  List = list;
}
/** Creates a list. The other parameters are described at the fields of `E4XList` that they set. */
export function makeList(
  items: E4XNode[],
  target: E4XNode | E4XList | null = null,
  property: unknown = null,
  method: Deferred | null = null,
): XMLList {
  const list = new List(BARE);
  list._children = items;
  list._targetObject = target;
  list._targetProperty = property;
  list._targetProxyMethod = method;
  return list.__proxy;
}
/** Returns the nodes of an XML list, or a node as an array. Returns null for any other value. */
export function recordsOf(value: unknown): E4XNode[] | null {
  if (value instanceof E4XNode) return [value.__record];
  return value instanceof List ? value.__record.__items.slice() : null;
}
/**
 * Returns the nodes that a value contains. Returns null for text nodes, attributes and values without nodes: they are
 * used as text.
 */
export function nodesOf(value: unknown): E4XNode[] | null {
  const items = recordsOf(value);
  const isText = items?.length && items.every(({ _nodeKind: kind }) => kind === 'text' || kind === 'attribute');
  return isText ? null : items;
}
/** Creates a node from any value: copies a single node, and parses everything else. */
function makeNode(value: unknown): E4XNode {
  const items = recordsOf(value);
  if (items?.length === 1) return items[0]!.__copy();
  return read(items ? items.map((item) => item.toXMLString()).join('\n') : String(value ?? ''));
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
  /** The attributes, including namespace declarations. */
  _attributes: E4XNode[] = [];
  _parent: E4XNode | null = null;
  /** The text of a text, comment, attribute or instruction. For a CDATA section, this includes the markers. */
  _value = '';
  __isCData = false;
  __reads = EMPTY_CACHE;
  __deepReads = EMPTY_CACHE;
  /** The number of times that children or attributes were added or removed. */
  __listEdits: int = 0;
  /** True if there may be empty texts, or texts next to each other. `__joinTexts` then has to clean them up. */
  __hasLooseTexts = true;
  /**
   * True if there may be texts that only consist of white space, because `ignoreWhitespace` was off when they were last
   * cleaned up.
   */
  __hasWhiteTexts = false;
  _index = NO_INDEX;
  __indexedAt: int = -1;
  __view: XML | null = null;

  constructor(value?: unknown) {
    // biome-ignore lint/correctness/noConstructorReturn: other code uses the proxy instead of the object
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
  /** Changes the settings that the argument contains. All others stay as they are. */
  static setSettings(settings?: Partial<Settings> | null): void {
    for (const key of Object.keys(DEFAULTS) as (keyof Settings)[]) {
      const value = settings?.[key] ?? E4XNode[key];
      Object.assign(E4XNode, { [key]: key === 'prettyIndent' ? value : Boolean(value) });
    }
  }
  /** Stores the default namespace. This has no effect: names without a prefix never have a namespace. */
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
    this.__collect(localPart(name), isAttributeName(name), found);
    return makeList(found);
  }
  elements(name: unknown = '*'): XMLList {
    return makeList(this.__elements(localPart(name)), this, name);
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
    if (recordsOf(value)) return this.__equals(value);
    return equality__F(typeof value === 'number' ? toNumber(this.toString()) : this.toString(), value);
  }
  hasComplexContent(): boolean {
    return this._children.some((child) => child._nodeKind === 'element');
  }
  hasSimpleContent(): boolean {
    return this._nodeKind !== 'comment' && this._nodeKind !== 'processing-instruction' && !this.hasComplexContent();
  }
  hasOwnProperty(name: unknown): boolean {
    return this.__has(name);
  }
  __has(name: unknown): boolean {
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
  parent(): XML | undefined {
    return this._parent?.__proxy;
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
  /** Returns the text of the node. If it contains elements, returns its XML code instead. */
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

  /**
   * Adds a node at the end. A text or attribute is first put into a new element, which has the name of the last child
   * element.
   */
  appendChild(value: unknown): XML {
    const items = this.__itemsOf(value);
    const last = this.__lastElement();
    const [only] = items;
    if (items.length === 1 && last && (only?._nodeKind === 'text' || only?._nodeKind === 'attribute'))
      items[0] = makeElement(last.__name().__copy(), only.toString());
    return this.__insert(items, null).__joinTexts().__proxy;
  }
  prependChild(value: unknown): XML {
    return this.__insert(this.__itemsOf(value), this._children[0] ?? null).__joinTexts().__proxy;
  }
  /** Adds `child2` after `child1`, or at the start if `child1` is null. */
  insertChildAfter(child1: XML | null, child2: XML | null): XML {
    const [beside] = recordsOf(strict(child1, E4XNode)) ?? [];
    const before = this._children[beside ? beside.childIndex() + 1 : 0];
    return this.__insertBeside(beside, child2, before);
  }
  /** Adds `child2` in front of `child1`, or at the end if `child1` is null. */
  insertChildBefore(child1: XML | null, child2: XML | null): XML {
    const [beside] = recordsOf(strict(child1, E4XNode)) ?? [];
    return this.__insertBeside(beside, child2, beside);
  }
  setChildren(value: unknown): XML {
    const items = recordsOf(value);
    if (!items || this._nodeKind !== 'element') return this.__proxy;
    this.__replaceNodes(this._children.slice(), items);
    return this.__joinTexts().__proxy;
  }
  copy(): XML {
    return this.__copy().__proxy;
  }
  /** Cleans up the texts of this node and its descendants: joins neighbours and removes empty ones. */
  normalize(): XML {
    this.__joinTexts();
    for (const child of this._children) if (child._children.length) child.normalize();
    return this.__proxy;
  }
  /**
   * Replaces the children with a name or index by a value. If this node isn't an element, returns its text with the
   * first match replaced.
   */
  replace(propertyName: string | RegExp, value?: unknown): XML | string {
    if (this._nodeKind !== 'element') return this.toString().replace(propertyName, String(value));
    if (value === undefined) return this.__proxy;
    const name = String(propertyName);
    const old = isInteger(name)
      ? this._children.slice(Number(name), Number(name) + 1)
      : named(this._children, localPart(name));
    if (old.length)
      this.__replaceNodes(old, recordsOf(value)?.map((item) => item.__copy()) ?? [makeText(String(value))]);
    return this.__proxy;
  }

  setLocalName(name: unknown): void {
    if (this.__isNamed) this.__name().localName = name instanceof QName ? name.localName : name;
  }
  setName(name: unknown): void {
    if (!this.__isNamed) return;
    this._name = name instanceof QName ? name : new QName(name);
    edits.count++;
    edits.names++;
  }
  setNamespace(ns: unknown): void {
    if (!this.__isNamed) return;
    const namespace = new Namespace(ns);
    this._name = new QName(namespace, this.__name());
    this._name._isAttribute = this._nodeKind === 'attribute';
    const element = this._name._isAttribute ? this._parent : this;
    element?.addNamespace(namespace);
    edits.count++;
    edits.names++;
  }
  /** Returns the namespace for a prefix. Without a prefix, returns the namespace of this node's name. */
  namespace(prefix?: unknown): Namespace | null {
    if (prefix) return this.__inScope().find((ns) => ns.prefix === String(prefix)) ?? null;
    return this.__isNamed ? this.__name().__getNamespace(this.__inScope()) : null;
  }
  namespaceDeclarations(): Namespace[] {
    return this.inScopeNamespaces();
  }
  /** Returns the namespaces that this element declares, but not those of its ancestors. */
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
    if (this._nodeKind === 'element' && typeof prefix === 'string' && !isDefaultOfNone) this.__declare(prefix, uri);
    return this.__proxy;
  }
  /** Removes a namespace declaration. Has no effect if the name of the element or of an attribute uses it. */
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
  /** A number that changes when lists which were read from this node may be out of date. */
  get __edits(): int {
    return this.__listEdits + edits.names;
  }
  __getValue(): string {
    return this._value;
  }
  __elements(local: string): E4XNode[] {
    const isReadOften = this.__reads.at === this.__edits && this.__reads.lists.size > 8;
    if (isReadOften && local !== '*') return this.__index().get(local)?.slice() ?? [];
    return this._children.filter((c) => c._nodeKind === 'element' && (local === '*' || c._name?._localName === local));
  }
  __lastElement(): E4XNode | undefined {
    let at = this._children.length - 1;
    while (at >= 0 && this._children[at]?._nodeKind !== 'element') at--;
    return this._children[at];
  }
  /** Returns the child elements by their names. Only created for nodes from which many names are read. */
  __index(): Map<string, E4XNode[]> {
    if (this.__indexedAt === this.__edits) return this._index;
    this._index = new Map();
    this.__indexedAt = this.__edits;
    for (const child of this._children) {
      if (child._nodeKind !== 'element') continue;
      const name = child.__name()._localName;
      const same = this._index.get(name);
      if (same) same.push(child);
      else this._index.set(name, [child]);
    }
    return this._index;
  }
  /** Returns true if `node` is an element with this name and isn't a child yet. */
  __isNewElement(node: E4XNode, local: string): boolean {
    return node._nodeKind === 'element' && node._parent !== this && node._name?._localName === local;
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
  __declare(prefix: string, uri: string): void {
    const declared = this.__declarations().find((attribute) => declaredPrefix(attribute.__name()) === prefix);
    if (declared) declared._value = uri;
    else this.__add(make('attribute', new QName(DECLARATIONS, prefix || 'xmlns'), uri));
    for (const { _name: name } of [this, ...this._attributes])
      if (name && name.prefix === prefix && name.uri !== uri) name.prefix = null;
    edits.count++;
  }
  /** Returns the namespaces in scope, the innermost first. */
  __inScope(): Namespace[] {
    const found: Namespace[] = [];
    for (let node: E4XNode | null = this; node; node = node._parent)
      for (const ns of node.inScopeNamespaces()) if (!found.some((f) => f.prefix === ns.prefix)) found.push(ns);
    return found;
  }
  __getURI(prefix: string): string {
    if (prefix === 'xml') return BUILT_IN;
    return this.__inScope().find((ns) => ns.prefix === prefix)?.uri ?? '';
  }
  __hasAncestor(node: E4XNode): boolean {
    for (let n = this._parent; n; n = n._parent) if (n === node) return true;
    return false;
  }
  /** Returns true if both nodes have the same type, name, attributes and content. */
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

  /** Adds a new node to the attributes or children. */
  __add(node: E4XNode): void {
    node._parent = this;
    (node._nodeKind === 'attribute' ? this._attributes : this._children).push(node);
    this.__listEdits++;
    this.__hasLooseTexts = true;
  }
  __detach(): void {
    const siblings = this._nodeKind === 'attribute' ? this._parent?._attributes : this._parent?._children;
    siblings?.splice(siblings.lastIndexOf(this), 1);
    if (this._parent) {
      this._parent.__listEdits++;
      this._parent.__hasLooseTexts = true; // the texts before and after this node may be neighbours now
    }
    this._parent = null;
    edits.count++;
  }
  /** Removes several nodes. Begins with the last one, because `__detach` searches for each node from the end. */
  __removeAll(nodes: readonly E4XNode[]): boolean {
    const removed = nodes.slice().reverse();
    for (const node of removed) node.__detach();
    return removed.length > 0;
  }
  /** Moves nodes into this element, in front of `before`, or to the end if that is null. */
  __insert(nodes: readonly E4XNode[], before: E4XNode | null): this {
    if (this._nodeKind !== 'element') return this;
    if (nodes.some((node) => node === this || this.__hasAncestor(node)))
      throw new ASTypeError('cannot assign parent xml as child');
    const moved = new Set<E4XNode>();
    for (const node of nodes) {
      const child = node._nodeKind === 'attribute' ? makeText(node._value) : node;
      moved.delete(child); // if a node occurs twice, only its last position is used
      moved.add(child);
    }
    let at = before ? this._children.indexOf(before) : this._children.length;
    while (moved.has(this._children[at]!)) at++;
    const next = this._children[at];
    this.__removeAll([...moved]);
    for (const child of moved) {
      child._parent = this;
      this.__hasLooseTexts ||= child._nodeKind === 'text';
    }
    this._children.splice(next ? this._children.indexOf(next) : this._children.length, 0, ...moved);
    this.__listEdits++;
    edits.count++;
    return this;
  }
  /** Replaces the children in `old` by `nodes`. Children that are in both lists aren't removed. */
  __replaceNodes(old: readonly E4XNode[], nodes: readonly E4XNode[]): void {
    const kept = new Set(nodes);
    this.__insert(nodes, old[0] ?? null); // must be first, because it may throw an error
    this.__removeAll(old.filter((child) => !kept.has(child)));
  }
  __itemsOf(value: unknown): E4XNode[] {
    return this._nodeKind === 'element' ? (recordsOf(value) ?? [makeNode(value)]) : [];
  }
  __insertBeside(beside: E4XNode | undefined, child: XML | null, before: E4XNode | undefined): XML {
    const items = recordsOf(strict(child, E4XNode)) ?? [];
    if (!beside || this._children.includes(beside)) this.__insert(items, before ?? null);
    return this.__proxy;
  }
  __joinTexts(): this {
    const { ignoreWhitespace } = E4XNode;
    if (!this.__hasLooseTexts && !(ignoreWhitespace && this.__hasWhiteTexts)) return this;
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
    this._children = kept;
    this.__removeAll(this.__ofKind('text').filter(({ _value: text }) => !(ignoreWhitespace ? text.trim() : text)));
    this.__listEdits++;
    this.__hasLooseTexts = false;
    this.__hasWhiteTexts = !ignoreWhitespace;
    return this;
  }
  __dispose(): void {
    this.__removeAll(this._children);
    this.__removeAll(this._attributes);
  }

  __setAttribute(name: unknown, value: unknown): void {
    const text = to(value ?? '', String) as string;
    const [isDeclaration, prefix = ''] = /^@?xmlns(?::(.*))?$/.exec(String(name)) ?? [];
    if (isDeclaration) {
      this.__declare(prefix, text);
      return;
    }
    const old = this._attributes.find((attribute) => attribute._name?._localName === localPart(name));
    if (old) old._value = text;
    else this.__add(make('attribute', this.__toXMLName(name), text));
    edits.count++;
  }
  /** Replaces all child elements of this name. If the value contains no nodes, it becomes the text of a new element. */
  __setChild(name: string, value: unknown): void {
    if (this._nodeKind !== 'element') return;
    if (name === '*') {
      this.__replaceNodes(this._children.slice(), recordsOf(value) ?? [makeNode(value)]);
      return;
    }
    const nodes = nodesOf(value) ?? [makeElement(this.__toXMLName(name), String(value))];
    this.__replaceNodes(this.__elements(localPart(name)), nodes);
  }
  /** Converts a name such as "prefix:local" to a `QName`, using the namespaces in scope. */
  __toXMLName(name: unknown): QName {
    if (name instanceof QName) return name.__copy();
    const [, prefix] = /^@?([^:]+):/.exec(String(name)) ?? [];
    const local = localPart(name);
    return prefix ? new QName(new Namespace(prefix, this.__getURI(prefix)), local) : new QName(local);
  }
  /** Replaces the content of an element by a text. For other nodes, replaces their text. */
  __setText(text: string): void {
    if (this._nodeKind === 'element') this.__replaceNodes(this._children.slice(), text ? [makeText(text)] : []);
    else {
      this._value = text;
      this.__isCData = false;
      if (this._parent) this._parent.__hasLooseTexts = true; // if the text is empty now, `__joinTexts` removes it
    }
    edits.count++;
  }
  __replaceChildAt(index: int, value: unknown): void {
    const items = recordsOf(value);
    const old = this._children[index];
    if (!items || this._nodeKind !== 'element') return;
    this.__replaceNodes(old ? [old] : [], items);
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
    return predicate(this.__proxy) ? this.__proxy : makeText('').__proxy;
  }
  __iterator(values: boolean): unknown[] {
    return [values ? this.__proxy : 0];
  }

  __proxy__get(key: PropertyKey): unknown {
    if (isDeferred(key)) return makeList([], this, null, key);
    if (isMember(this, key)) return readMember(this, key);
    const name = String(key);
    if (isNumeric(name)) return toNumber(name) === 0 ? this.__proxy : undefined;
    return readContent(this, name);
  }
  __proxy__set(key: PropertyKey, value: unknown): void {
    const name = String(key);
    if (isMember(this, key)) Reflect.set(this, key, value);
    else if (isNumeric(name)) throw new ASTypeError('Assignment to indexed XML is not allowed.', 1087);
    else if (name === '@*') {
      const [first, ...others] = this._attributes;
      if (first) first._value = String(value);
      this.__removeAll(others);
    } else if (isAttributeName(name)) this.__setAttribute(name, value);
    else this.__setChild(name, value);
    edits.count++;
  }
  /** Deletes the child elements or attributes with a name. Returns true if there were any. */
  __proxy__deleteProperty(key: PropertyKey): boolean {
    const name = String(key);
    if (isMember(this, key) || isNumeric(name)) return false;
    if (isAttributeName(name)) return this.__removeAll(named(this._attributes, localPart(name)));
    return this.__removeAll(name === '*' ? this._children : this.__elements(localPart(name)));
  }
  __proxy__has(key: PropertyKey): boolean {
    return key in this || this.__has(String(key));
  }
  static {
    define(this, 'XML', { plain: true, dynamic: true, final: true });
  }
}
