import { ASError, as, define, type int, strict } from '../../kernel/asc';
import { addUnbacked } from '../native/utils/surface';
import { Namespace } from '../xml/Namespace';
import { XML, XMLList } from '../xml/XML';

/** Matches parts of XML that aren't changed (comments, CDATA sections and instructions) and start tags. */
const TOKENS = /<!--.*?-->|<!\[CDATA\[.*?\]\]>|<\?.*?\?>|<[^\s<>/!?](?:[^<>"']|"[^"<]*"|'[^'<]*')*>/gs;

/**
 * Converts XML to the form for which signatures are computed: without indentation, and with an end tag for each
 * element.
 */
export class XMLCanonicalizer {
  /**
   * Would apply the other rules for canonical XML, such as the order of the attributes. This needs a native library
   * that web views don't have, so reading this member throws an error.
   */
  declare readonly c14nTransform: (text: string) => string | null;
  CanonicalizeXML(xml: XML): string {
    const value = strict(xml, XML)!;
    return withoutLayout(() => {
      const text = value.toXMLString();
      return this.c14nTransform(text) ?? fail(`error encountered while canonicalizing ${text}`);
    });
  }
  CanonicalizeXMLList(list: XMLList): string {
    const value = strict(list, XMLList)!;
    return withoutLayout(() => this.CanonicalizeString(value.toXMLString()));
  }
  CanonicalizeString(text: string): string {
    return this.expandEmptyXMLTags(text);
  }
  expandEmptyXMLTags(text: string): string {
    const given = as(text, String)!;
    return given.replace(TOKENS, (token) => (/^<[^!?].*\/>$/s.test(token) ? this.replaceEmptyTags(token) : token));
  }
  replaceEmptyTags(tag: string): string {
    const name = tag.slice(1, tag.search(/[\s/]/));
    return `${tag.slice(0, -2)}></${name}>`;
  }
  sortNameSpace(a: Namespace, b: Namespace): int {
    const [first, second] = [a, b].map((ns) => String(strict(ns, Namespace)?.prefix)) as [string, string];
    return first < second ? -1 : Number(first > second);
  }
  static {
    addUnbacked(XMLCanonicalizer.prototype, { failing: ['c14nTransform'] });
    define(this, 'flash.security::XMLCanonicalizer');
  }
}
const fail = (message: string): never => {
  throw new ASError(message);
};
function withoutLayout<T>(write: () => T): T {
  const { prettyPrinting } = XML;
  XML.prettyPrinting = false;
  try {
    return write();
  } finally {
    XML.prettyPrinting = prettyPrinting;
  }
}
