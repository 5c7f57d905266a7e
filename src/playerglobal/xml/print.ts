// Converts nodes to XML code.
import type { E4XNode } from './E4XNode';
import type { QName } from './QName';

/** The namespace of attributes that declare namespaces, such as `xmlns="…"` and `xmlns:p="…"`. */
export const DECLARATIONS = 'http://www.w3.org/2000/xmlns/';
/** The namespace of attributes such as `xml:lang`. It is always known, so it is never declared. */
export const BUILT_IN = 'http://www.w3.org/XML/1998/namespace';
/** Matches a CDATA section at the start of a text, after optional white space. */
export const CDATA = /^[ \u00a0\t\n\r]*<!\[CDATA\[([\s\S]*?)\]\]>/;

const ELEMENT_ESCAPES: Record<string, string> = { '<': '&lt;', '>': '&gt;', '&': '&amp;' };
const ATTRIBUTE_ESCAPES: Record<string, string> = {
  '<': '&lt;',
  '&': '&amp;',
  '"': '&quot;',
  '\n': '&#xA;',
  '\r': '&#xD;',
  '\t': '&#x9;',
};
const textOf = (value: unknown): string => (value === undefined || value === null ? '' : String(value));
const escapeText = (text: string): string => text.replace(/[<>&]/g, (c) => ELEMENT_ESCAPES[c]!);
export const escapeAttribute = (value: unknown): string =>
  textOf(value).replace(/[<&"\n\r\t]/g, (c) => ATTRIBUTE_ESCAPES[c]!);
/** Escapes special characters in a text, except in a CDATA section at its start. */
export function escapeElement(value: unknown): string {
  const text = textOf(value);
  const section = CDATA.exec(text)?.[0] ?? '';
  return section + escapeText(text.slice(section.length));
}

/** Returns the prefix that an attribute declares: "p" for `xmlns:p`, and "" for `xmlns`. */
export const declaredPrefix = (name: QName): string => (name._localName === 'xmlns' ? '' : name._localName);
const declarationOf = (prefix: string): string => (prefix ? `xmlns:${prefix}` : 'xmlns');

/** The prefixes in scope, with their URIs. */
type Scope = ReadonlyMap<string, string>;

/** Converts a node to XML code. `indent`: the white space for each level, or null for code without line breaks. */
export function print(node: E4XNode, indent: string | null, level = 0, scope: Scope = new Map()): string {
  const margin = indent === null ? '' : indent.repeat(level);
  switch (node._nodeKind) {
    case 'text': {
      const text = node.__isCData ? escapeElement(node._value) : escapeText(node._value);
      return indent === null ? text : margin + text.trim();
    }
    case 'attribute':
      return margin + escapeAttribute(node._value);
    case 'comment':
      return `${margin}<!--${node._value}-->`;
    case 'processing-instruction':
      return `${margin}<?${node.__name()._localName} ${node._value}?>`;
  }
  const { tag, attributes, inner } = openingTag(node, scope);
  const children = node._children;
  if (!children.length) return `${margin}<${tag}${attributes}/>`;
  const isBlock = indent !== null && (children.length > 1 || children[0]?._nodeKind !== 'text');
  const content = children.map((child) => (isBlock ? '\n' : '') + print(child, indent, isBlock ? level + 1 : 0, inner));
  return `${margin}<${tag}${attributes}>${content.join('')}${isBlock ? `\n${margin}` : ''}</${tag}>`;
}

/**
 * Returns the name and the attributes of an element as they are written in XML. Adds declarations for all namespaces
 * that aren't in `outer`.
 */
function openingTag(element: E4XNode, outer: Scope): { tag: string; attributes: string; inner: Scope } {
  let inner = outer;
  /** Prefixes that this element already uses, so that they can't get another meaning. */
  const taken = new Set<string>();
  let declarations = '';
  const declare = (prefix: string, uri: string): void => {
    inner = new Map(inner).set(prefix, uri);
    taken.add(prefix);
  };
  const qualified = (name: QName, isAttribute: boolean): string => {
    const uri = name._uri;
    if (!uri) return name._localName;
    if (uri === BUILT_IN) return `xml:${name._localName}`;
    const serves = (prefix: string): boolean => inner.get(prefix) === uri && !(isAttribute && !prefix);
    let prefix = name._prefix ?? '';
    if (!serves(prefix)) {
      const other = [...inner.keys()].find(serves);
      if (other === undefined) {
        for (let i = 1; taken.has(prefix) || (isAttribute && !prefix); i++) prefix = `ns${i}`;
        declare(prefix, uri);
        declarations += ` ${declarationOf(prefix)}="${escapeAttribute(uri)}"`;
      } else prefix = other;
    }
    taken.add(prefix);
    return prefix ? `${prefix}:${name._localName}` : name._localName;
  };

  for (const { _name: name, _value: uri } of element._attributes)
    if (name?._uri === DECLARATIONS) declare(declaredPrefix(name), uri);
  const tag = qualified(element.__name(), false);
  let attributes = '';
  for (const attribute of element._attributes) {
    const name = attribute.__name();
    const text = name._uri === DECLARATIONS ? declarationOf(declaredPrefix(name)) : qualified(name, true);
    attributes += ` ${text}="${escapeAttribute(attribute._value)}"`;
  }
  return { tag, attributes: declarations + attributes, inner };
}
