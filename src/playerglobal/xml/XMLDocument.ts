import { ASError, define, type int, makeTable, type Table } from '../../kernel/asc';
import { XMLNode, XMLNodeType } from './XMLNode';
import { FINISHED, UNREADABLE, XMLParser, XMLTag } from './XMLParser';

/**
 * A document of the legacy model, which is older than `XML`. It is an element without a name that contains the content.
 */
export class XMLDocument extends XMLNode {
  static readonly kNoError: int = 0;
  static readonly kEndOfDocument: int = FINISHED;
  static readonly kUnterminatedCdata: int = -2;
  static readonly kUnterminatedXmlDeclaration: int = UNREADABLE;
  static readonly kUnterminatedDoctypeDeclaration: int = -4;
  static readonly kUnterminatedComment: int = -5;
  static readonly kMalformedElement: int = -6;
  static readonly kOutOfMemory: int = -7;
  static readonly kUnterminatedAttributeValue: int = -8;
  static readonly kUnterminatedElement: int = -9;
  static readonly kElementNeverBegun: int = -10;

  /** The XML declaration. `toString` puts it and `docTypeDecl` in front of the content. Parsing doesn't set them. */
  xmlDecl: unknown = null;
  docTypeDecl: unknown = null;
  /** The elements by their attribute "id". Those of documents that were parsed earlier aren't removed. */
  idMap: Table<XMLNode> = makeTable();
  ignoreWhite = false;

  constructor(source: unknown = null) {
    super(XMLNodeType.ELEMENT_NODE, null);
    if (source !== null) this.parseXML(source);
  }
  createElement(name: string): XMLNode {
    return new XMLNode(XMLNodeType.ELEMENT_NODE, name);
  }
  createTextNode(text: string): XMLNode {
    return new XMLNode(XMLNodeType.TEXT_NODE, text);
  }
  /**
   * Parses a text and replaces the content. If the text is invalid, throws an error, and the document becomes empty.
   */
  parseXML(source: unknown): void {
    this.__clear();
    const error = this.__read(source);
    if (error === XMLDocument.kNoError) return;
    this.__clear();
    this.removeNode();
    this.nodeType = XMLNodeType.ELEMENT_NODE;
    this.nodeName = '';
    this.nodeValue = null;
    ASError.throwError(ASError, ERROR_IDS.get(error) ?? 2071);
  }
  override toString(): string {
    const content = this.firstChild ? [...this.__children()].join('') : '<>';
    return `${this.xmlDecl ?? ''}${this.docTypeDecl ?? ''}${content}`;
  }

  __clear(): void {
    while (this.lastChild) this.lastChild.removeNode();
    this._attributes = null;
    this.xmlDecl = this.docTypeDecl = null;
  }
  /** Parses a text into this document. Returns 0, or an error code. */
  __read(source: unknown): int {
    const parser = new XMLParser();
    parser.startParse(source, this.ignoreWhite);
    const tag = new XMLTag();
    let current: XMLNode = this;
    let error = XMLDocument.kNoError;
    let status = parser.getNext(tag);
    for (; status === XMLDocument.kNoError; status = parser.getNext(tag)) {
      if (tag.type !== XMLNodeType.ELEMENT_NODE) current.appendChild(this.createTextNode(tag.value!));
      else if (!tag.value?.startsWith('/')) {
        const element = this.createElement(tag.value!);
        element._attributes = tag.attrs;
        if (tag.attrs?.id !== undefined) this.idMap[tag.attrs.id] = element;
        current.appendChild(element);
        if (!tag.empty) current = element;
      } else if (tag.value.slice(1) === current.nodeName) current = current.parentNode ?? this;
      else error = XMLDocument.kElementNeverBegun;
    }
    if (status !== XMLDocument.kEndOfDocument) return status;
    return error === XMLDocument.kNoError && current !== this ? XMLDocument.kUnterminatedElement : error;
  }
  static {
    define(this, 'flash.xml::XMLDocument');
  }
}

const ERROR_IDS: ReadonlyMap<int, int> = new Map([
  [XMLDocument.kUnterminatedCdata, 1091],
  [XMLDocument.kUnterminatedXmlDeclaration, 1092],
  [XMLDocument.kUnterminatedDoctypeDeclaration, 1093],
  [XMLDocument.kUnterminatedComment, 1094],
  [XMLDocument.kMalformedElement, 1090],
  [XMLDocument.kOutOfMemory, 1000],
  [XMLDocument.kUnterminatedAttributeValue, 1095],
  [XMLDocument.kUnterminatedElement, 1096],
  [XMLDocument.kElementNeverBegun, 2070],
]);
