// A node of the legacy document model, which is older than `XML`. All links between nodes are public properties, which
// programs may change.
import { ASError, as, define, makeTable, strict, type Table, toNumber, type uint } from '../../kernel/asc';
import { constants } from '../native/utils/surface';
import { BUILT_IN, DECLARATIONS, escapeAttribute, escapeElement } from './print';

export const XMLNodeType = constants('flash.xml::XMLNodeType', {
  ELEMENT_NODE: 1,
  TEXT_NODE: 3,
  CDATA_NODE: 4,
  PROCESSING_INSTRUCTION_NODE: 7,
  COMMENT_NODE: 8,
  DOCUMENT_TYPE_NODE: 10,
  XML_DECLARATION: 13,
});

/**
 * Splits a name into namespace and local name. Names from parsed texts start with the URI of their namespace
 * ("urn::a"). Names that programs set are written as in XML ("p:a").
 */
function splitName(name: string): [uri: string, local: string] {
  const at = name.lastIndexOf('::');
  return at < 0 ? ['', name] : [name.slice(0, at), name.slice(at + 2)];
}
/**
 * Returns the prefix for which an attribute declares a namespace. "": the default namespace. Null: the attribute
 * declares none.
 */
function declaredPrefix(name: string): string | null {
  const [uri, local] = splitName(name);
  if (uri === DECLARATIONS) return local === 'xmlns' ? '' : local;
  if (!name.startsWith('xmlns')) return null;
  return name[5] === ':' ? name.slice(6) : '';
}

export class XMLNode {
  nodeType: uint = 0;
  /** The name of an element. Null for all other nodes, which have a `nodeValue`. */
  nodeName: string | null = null;
  nodeValue: string | null = null;
  parentNode: XMLNode | null = null;
  firstChild: XMLNode | null = null;
  lastChild: XMLNode | null = null;
  previousSibling: XMLNode | null = null;
  nextSibling: XMLNode | null = null;
  _attributes: Table<unknown> | null = null;
  /** An array of the children. Null until it is first read. */
  _childNodes: XMLNode[] | null = null;

  constructor(type: uint, value: string | null) {
    this.init(type, value);
  }
  init(type: uint, value: string | null): void {
    this.nodeType = toNumber(type) >>> 0;
    if (this.nodeType === XMLNodeType.ELEMENT_NODE) this.nodeName = as(value, String);
    else this.nodeValue = as(value, String);
  }

  get attributes(): Table<unknown> {
    this._attributes ??= makeTable();
    return this._attributes;
  }
  set attributes(value: Table<unknown> | null) {
    this._attributes = value;
  }
  get childNodes(): XMLNode[] {
    this._childNodes ??= [...this.__children()];
    return this._childNodes;
  }
  hasChildNodes(): boolean {
    return this.firstChild !== null;
  }

  get localName(): string | null {
    return this.nodeName?.slice(this.nodeName.indexOf(':') + 1) ?? null;
  }
  get prefix(): string | null {
    return this.nodeName?.slice(0, Math.max(0, this.nodeName.indexOf(':'))) ?? null;
  }
  get namespaceURI(): string | null {
    return this.prefix === null ? null : this.getNamespaceForPrefix(this.prefix);
  }
  getNamespaceForPrefix(prefix: string): string | null {
    for (const name in this._attributes) if (declaredPrefix(name) === prefix) return as(this._attributes[name], String);
    return this.parentNode?.getNamespaceForPrefix(prefix) ?? null;
  }
  getPrefixForNamespace(uri: string): string | null {
    for (const name in this._attributes) {
      const prefix = declaredPrefix(name);
      if (prefix !== null && this._attributes[name] === uri) return prefix;
    }
    return this.parentNode?.getPrefixForNamespace(uri) ?? null;
  }

  cloneNode(deep: boolean): XMLNode {
    const clone = new XMLNode(this.nodeType, this.__isElement ? this.nodeName : this.nodeValue);
    if (this._attributes) clone._attributes = makeTable(this._attributes);
    if (deep) for (const child of this.__children()) clone.__insert(child.cloneNode(true), null);
    return clone;
  }
  removeNode(): void {
    const { parentNode: parent, previousSibling: previous, nextSibling: next } = this;
    if (!parent) return;
    if (previous) previous.nextSibling = next;
    else parent.firstChild = next;
    if (next) next.previousSibling = previous;
    else parent.lastChild = previous;
    const at = parent._childNodes?.indexOf(this) ?? -1;
    if (at >= 0) parent._childNodes?.splice(at, 1);
    this.parentNode = this.previousSibling = this.nextSibling = null;
  }
  /** Adds a node at the end. Has no effect if the node is already a child. */
  appendChild(node: XMLNode | null): void {
    const child = strict(node, XMLNode);
    if (child && child.parentNode !== this) this.__insert(child, null);
  }
  /** Adds `node` in front of `before`, or at the end if `before` is null. */
  insertBefore(node: XMLNode | null, before: XMLNode | null): void {
    const child = strict(node, XMLNode);
    const next = strict(before, XMLNode);
    if (!next || !child) {
      this.appendChild(child);
      return;
    }
    const isHere = next.parentNode === this && (!this._childNodes || this._childNodes.includes(next));
    if (!isHere || child.parentNode === this) ASError.throwError(ASError, 2102);
    this.__insert(child, next);
  }

  toString(): string {
    if (!this.__isElement) return escapeElement(this.nodeValue);
    const tag = this.nodeName === null ? null : this.__markupOf(this.nodeName);
    let text = tag === null ? '' : `<${tag}`;
    for (const name in this._attributes)
      text += ` ${this.__markupOf(name)}="${escapeAttribute(String(this._attributes[name]))}"`;
    const content = [...this.__children()].join('');
    if (tag === null) return text + content;
    return this.firstChild ? `${text}>${content}</${tag}>` : `${text} />`;
  }
  /** Returns a name as it is written in XML: with a prefix instead of the namespace's URI. */
  __markupOf(name: string): string {
    const [uri, local] = splitName(name);
    if (!uri) return name;
    if (uri === DECLARATIONS) return local === 'xmlns' ? local : `xmlns:${local}`;
    const prefix = uri === BUILT_IN ? 'xml' : this.getPrefixForNamespace(uri);
    return prefix ? `${prefix}:${local}` : local;
  }

  get __isElement(): boolean {
    return this.nodeType === XMLNodeType.ELEMENT_NODE;
  }
  *__children(): IterableIterator<XMLNode> {
    for (let child = this.firstChild; child; child = child.nextSibling) yield child;
  }
  /** Moves a node into this one, in front of `before`, or to the end if that is null. */
  __insert(node: XMLNode, before: XMLNode | null): void {
    for (let above: XMLNode | null = this; above; above = above.parentNode)
      if (above === node) ASError.throwError(ASError, 2103);
    node.removeNode();
    const previous = before ? before.previousSibling : this.lastChild;
    node.parentNode = this;
    node.previousSibling = previous;
    node.nextSibling = before;
    if (previous) previous.nextSibling = node;
    else this.firstChild = node;
    if (before) before.previousSibling = node;
    else this.lastChild = node;
    const list = this._childNodes;
    list?.splice(before ? list.indexOf(before) : list.length, 0, node);
  }
  static {
    define(this, 'flash.xml::XMLNode');
  }
}
