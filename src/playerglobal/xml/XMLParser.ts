// Splits an XML text into tags, for `XMLDocument`.
import { ASTypeError, as, define, type int, makeTable, strict, type Table, type uint } from '../../kernel/asc';
import type { E4XNode } from './E4XNode';
import { XML } from './XML';
import { XMLNodeType } from './XMLNode';

export class XMLTag {
  type: uint;
  /** True if the element is closed by the same tag, as in `<a/>`. */
  empty: boolean;
  /** The name of an element, or a text. For closing tags, the name starts with "/". */
  value: string | null;
  attrs: Table<string> | null;
  constructor(type: uint = 0, empty = false, value: string | null = null, attrs: Table<string> | null = null) {
    this.type = type;
    this.empty = empty;
    this.value = value;
    this.attrs = attrs;
  }
  __copyFrom({ type, empty, value, attrs }: XMLTag): this {
    return Object.assign(this, { type, empty, value, attrs });
  }
  static {
    define(this, 'flash.xml::XMLTag', { final: true });
  }
}

export const FINISHED: int = -1;
/** The status for an invalid text, whatever its error is. */
export const UNREADABLE: int = -3;

export class XMLParser {
  __tags: XMLTag[] = [];
  /** The index in `__tags` of the tag that `getNext` reads next. */
  __pos: int = 0;
  __status: int = 0;

  startParse(source: unknown, ignoreWhite: boolean): void {
    const { ignoreWhitespace } = XML;
    XML.ignoreWhitespace = Boolean(ignoreWhite);
    this.__tags = [];
    this.__pos = 0;
    this.__status = 0;
    try {
      this.__flatten(new XML(as(source, String)).__record);
    } catch (failure) {
      if (!(failure instanceof ASTypeError)) throw failure;
      this.__status = UNREADABLE;
    } finally {
      XML.ignoreWhitespace = ignoreWhitespace;
    }
  }
  /**
   * Stores the next tag in `tag` and returns 0. Returns `FINISHED` at the end, or `UNREADABLE` if the text is invalid.
   */
  getNext(tag: XMLTag): int {
    const next = this.__tags[this.__pos];
    const target = strict(tag, XMLTag);
    if (this.__status < 0) return this.__status;
    if (next) {
      this.__pos++;
      target?.__copyFrom(next);
    } else this.__status = FINISHED;
    return this.__status;
  }
  __flatten(node: E4XNode): void {
    if (node._nodeKind !== 'element') {
      this.__tags.push(new XMLTag(XMLNodeType.TEXT_NODE, false, node.toString()));
      return;
    }
    const name = node.__name().toString();
    const attributes = node._attributes.length ? makeTable<string>() : null;
    if (attributes) for (const a of node._attributes) attributes[a.__name().toString()] = a._value;
    const isEmpty = !node._children.length;
    this.__tags.push(new XMLTag(XMLNodeType.ELEMENT_NODE, isEmpty, name, attributes));
    for (const child of node._children) this.__flatten(child);
    if (!isEmpty) this.__tags.push(new XMLTag(XMLNodeType.ELEMENT_NODE, false, `/${name}`));
  }
  static {
    define(this, 'flash.xml::XMLParser', { final: true });
  }
}
