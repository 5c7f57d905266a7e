// Reads and writes the `htmlText` of a text field.

import { Font } from '../../text/Font';
import { HTMLParser } from './HTMLParser';
import type { TextContent } from './TextContent';

const END_OF_PARAGRAPH = /<\/p>$/i;
const ESCAPES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '\u00a0': '&nbsp;' };

const hasTags = (html: string): boolean => /<.*>/s.test(html) && /<\/|\/>/.test(html);

/** Wraps HTML in a paragraph with the format of the field's first characters. */
function wrap(content: TextContent, html: string): string {
  const format = content.customRanges[0]?._format ?? content.defaultTextFormat;
  const attributes = {
    FACE: format.font,
    SIZE: format.size,
    COLOR: `#${format.color.toString(16)}`,
    LETTERSPACING: format.letterSpacing,
    KERNING: format.kerning,
  };
  const font = Object.entries(attributes).map(([name, value]) => ` ${name}="${value}"`);
  return `<P ALIGN="${format.align}"><FONT${font.join('')}>${html}</FONT></P>`;
}
export function getHTML(content: TextContent): string {
  if (!content.text) return '';
  const source = content.htmlText ?? content.text.replace(/[&<>\u00a0]/g, (sign) => ESCAPES[sign]!);
  return content.htmlText && END_OF_PARAGRAPH.test(source) ? source : wrap(content, source);
}
export function setHTML(content: TextContent, html: string): void {
  const isPlain = html !== '' && !hasTags(html);
  const source = isPlain ? wrap(content, html) : html;
  if (source !== getHTML(content)) parseHTML(content, source, !isPlain);
}
/** Sets the field's text and formats from HTML. If `applyColors` is false, `color` attributes are ignored. */
export function parseHTML(content: TextContent, source: string, applyColors: boolean): void {
  const { defaultTextFormat: plain, styleSheet, multiline, condenseWhite, embedFonts } = content;
  const options = { styleSheet, multiline, condenseWhite, applyColors };
  const { text, ranges } = HTMLParser.parse(source, plain, options);
  const own = plain._font instanceof Font ? plain._font : null;
  for (const { _format } of ranges) {
    if (own && typeof _format._font === 'string')
      _format._font = Font.__findEmbeddedFont(_format._font, own._fontId, own._fontHash) ?? _format._font;
    _format.__validate().__setEmbedFonts(embedFonts).__forgetFont();
  }
  // if the source is empty, text that is added later gets the default format
  content.replace(text.replace(/[\r\n]+$/, ''), source ? ranges : [], source || null);
}
