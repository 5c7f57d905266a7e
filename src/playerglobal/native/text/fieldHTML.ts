// Reads and writes the `htmlText` of a text field.

import { Font } from '../../text/Font';
import type { TextField } from '../../text/TextField';
import { HTMLParser } from './HTMLParser';
import type { TextRange } from './TextRange';

const END_OF_PARAGRAPH = /<\/p>$/i;
const ESCAPES: Readonly<Record<string, string>> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '\u00a0': '&nbsp;' };

const hasTags = (html: string): boolean => /<.*>/s.test(html) && /<\/|\/>/.test(html);

/** Wraps HTML in a paragraph with the format of the field's first characters. */
function wrap(field: TextField, html: string): string {
  const format = field._customRanges[0]?._format ?? field._defaultTextFormat;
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
export function getHTML(field: TextField): string {
  if (!field._text) return '';
  const source = field._htmlText ?? field._text.replace(/[&<>\u00a0]/g, (sign) => ESCAPES[sign] as string);
  return field._htmlText && END_OF_PARAGRAPH.test(source) ? source : wrap(field, source);
}
export function setHTML(field: TextField, html: string): void {
  const isPlain = html !== '' && !hasTags(html);
  const source = isPlain ? wrap(field, html) : html;
  if (source !== getHTML(field)) parseHTML(field, source, !isPlain);
}
/** Sets the field's text and formats from HTML. If `applyColors` is false, `color` attributes are ignored. */
export function parseHTML(field: TextField, source: string, applyColors: boolean): void {
  const { _defaultTextFormat: plain, _styleSheet, _multiline, _condenseWhite, _embedFonts } = field;
  const runs: TextRange[] = [];
  const text = HTMLParser.parse(source, _styleSheet, plain, runs, _multiline, _condenseWhite, applyColors);
  const own = plain._font instanceof Font ? plain._font : null;
  for (const { _format } of runs) {
    if (own && typeof _format._font === 'string')
      _format._font = Font.__findEmbeddedFont(_format._font, own._fontId, own._fontHash) ?? _format._font;
    _format.__validate().__setEmbedFonts(_embedFonts).__forgetFont();
  }
  // if the source is empty, text that is added later gets the default format
  field.__setContent(text.replace(/[\r\n]+$/, ''), source ? runs : [], source || null);
}
