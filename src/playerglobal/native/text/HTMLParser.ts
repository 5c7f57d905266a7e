import { define, trace } from '../../../kernel/asc';
import { Capabilities } from '../../system/Capabilities';
import type { StyleSheet } from '../../text/StyleSheet';
import { TextFormat } from '../../text/TextFormat';
import { TextRange } from './TextRange';

/** Attribute values by lower-case name. */
type Attributes = ReadonlyMap<string, string>;
interface Options {
  readonly styleSheet: StyleSheet | null;
  /** True if paragraphs, list items and `<br>` create line breaks. */
  readonly multiline: boolean;
  /** True if line breaks in the source are ignored. */
  readonly condenseWhite: boolean;
  /** True if `color` attributes are applied. */
  readonly applyColors: boolean;
}

const TAG_OR_BREAK = /(<[^<>]+>|[\r\n])/;
const TAG = /^<(\/?)([^\s/>]*)([^>]*?)(\/?)>$/;
const BREAK = /^s?br$/i;
/** The name of the internal element that represents a single line break. */
const LINE = '_p_';
/**
 * If a style sheet has a style for a tag, the tag ends with a line break, like a paragraph. These tags are exceptions:
 * `p` and `li` always end with one in fields with several lines, the others never do.
 */
const NO_BLOCK = /\b(a|b|br|font|img|i|li|p|span|textformat)\b/i;
const BULLET = `${' '.repeat(6)}\u2022${' '.repeat(5)}`;
const ENTITIES: Readonly<Record<string, string>> = {
  '&quot;': '"',
  '&apos;': "'",
  '&nbsp;': '\u00a0',
  '&lt;': '<',
  '&gt;': '>',
  '&amp;': '&',
};
const decode = (text: string): string => text.replace(/&(quot|apos|nbsp|lt|gt|amp);/g, (entity) => ENTITIES[entity]!);

/** Reads attributes, which must be in quotes. If a name is repeated, its first value counts. */
function readAttributes(text: string): Attributes {
  const found = [...text.matchAll(/([a-z]+)\s*=\s*(["'])(.+?)\2/gis)];
  return new Map(found.reverse().map(([, name = '', , value = '']) => [name.toLowerCase(), decode(value)]));
}

/** For each tag name: a function that applies the tag and its attributes to the format of the text inside. */
const FORMATS: Readonly<Record<string, (format: TextFormat, attributes: Attributes, options: Options) => void>> = {
  __proto__: null!, // so that a tag like <constructor> finds nothing
  a: (format, attributes) => {
    format.url = attributes.get('href') ?? format.url;
  },
  p: (format, attributes) => {
    format.align = attributes.get('align')?.toLowerCase() ?? format.align;
  },
  font: (format, attributes, { applyColors }) => {
    const isChange = /^[+-]/.test(attributes.get('size') ?? '');
    const enclosing = isChange ? (format.size ?? 0) : 0;
    const color = /^#([\da-f]+)/i.exec(attributes.get('color') ?? '')?.[1];
    format.font = attributes.get('face') ?? format.font;
    setNumber(format, 'size', attributes, enclosing);
    setNumber(format, 'letterSpacing', attributes);
    if (color && applyColors) format.color = Number.parseInt(color, 16);
  },
  b: (format) => {
    format.bold = true;
  },
  u: (format) => {
    format.underline = true;
  },
  i: (format) => {
    format.italic = true;
  },
  em: (format) => {
    format.italic = true;
  },
  textformat: (format, attributes) => {
    for (const name of ['blockIndent', 'indent', 'leading', 'leftMargin', 'rightMargin', 'letterSpacing'] as const)
      setNumber(format, name, attributes);
    format.tabStops = attributes.get('tabstops')?.split(' ').map(Number) ?? format.tabStops;
  },
};
type Length = 'size' | 'blockIndent' | 'indent' | 'leading' | 'leftMargin' | 'rightMargin' | 'letterSpacing';
function setNumber(format: TextFormat, name: Length, attributes: Attributes, offset = 0): void {
  const value = Number.parseFloat(attributes.get(name.toLowerCase()) ?? '');
  if (!Number.isNaN(value)) format[name] = value + offset;
}

/** Parses the HTML subset of text fields. Accepts any input: unknown tags have no effect on their content. */
export class HTMLParser {
  private text = '';
  /** True if the text ends with a line break. */
  private isAfterBreak = false;
  /** The open elements, innermost last. */
  private readonly open: { readonly name: string; readonly format: TextFormat }[] = [];
  private readonly ranges: TextRange[] = [];
  private constructor(
    private readonly base: TextFormat,
    private readonly options: Options,
  ) {}

  /** Returns the plain text and the formats of its parts. `base`: the format of text outside of tags. */
  static parse(html: string, base: TextFormat, options: Options): { text: string; ranges: TextRange[] } {
    return new HTMLParser(base, options).read(html);
  }
  private read(html: string): { text: string; ranges: TextRange[] } {
    // `split` returns text at even indexes, and tags or line breaks at odd ones
    html.split(TAG_OR_BREAK).forEach((piece, i) => {
      if (i % 2 === 0) this.addText(decode(piece), this.format);
      else if (piece !== '\r' && piece !== '\n') this.readTag(piece);
      else if (!this.options.condenseWhite) this.addLine();
    });
    const { text, ranges } = this;
    if (!ranges.length) ranges.push(new TextRange(this.base.__clone(), 0, 0));
    return { text, ranges };
  }
  /** The format of text at the current position. */
  private get format(): TextFormat {
    return this.open[this.open.length - 1]?.format ?? this.base;
  }
  private addText(text: string, format: TextFormat): void {
    if (!text) return;
    const start = this.text.length;
    this.text += text;
    this.ranges.push(new TextRange(format.__clone(), start, this.text.length));
    this.isAfterBreak = false;
  }
  private addLine(): void {
    this.openTag(LINE, '');
    this.closeTag(LINE);
  }

  private readTag(tag: string): void {
    const [, isClosing, name = '', attributes = '', isEmpty] = TAG.exec(tag) ?? [];
    if (BREAK.test(name)) {
      if (this.options.multiline) this.addLine();
    } else if (isClosing) this.closeTag(name.toLowerCase());
    else if (name) {
      this.openTag(name.toLowerCase(), attributes);
      if (isEmpty) this.closeTag(name.toLowerCase());
    } else this.addText(decode(tag), this.format);
  }
  private openTag(name: string, attributes: string): void {
    const { styleSheet, multiline } = this.options;
    const format = this.format.__clone();
    FORMATS[name]?.(format, readAttributes(attributes), this.options);
    if (name === 'li' && multiline) this.addBullet(format);
    const style = styleSheet?.__getTextFormat(name === LINE ? 'p' : name);
    if (style) TextFormat.__assign(format, style);
    this.open.push({ name, format });
  }
  private addBullet(format: TextFormat): void {
    const ownFormat = format.__clone();
    ownFormat.font = Capabilities.systemFontFamily;
    this.addText(this.ranges.length && !this.isAfterBreak ? `\n${BULLET}` : BULLET, ownFormat);
  }
  private closeTag(name: string): void {
    const { styleSheet, multiline } = this.options;
    const element = this.open[this.open.length - 1];
    if (element?.name !== name) {
      trace(`Invalid HTML, unexpected closing tag ignored: ${name}`);
      return;
    }
    this.open.pop();
    const isLine = name === LINE || (multiline && (name === 'li' || (name === 'p' && this.ranges.length > 0)));
    if (!isLine && (NO_BLOCK.test(name) || !styleSheet?.__getTextFormat(name))) return;
    // uses the format of the element, because the surrounding one could make the line taller than its text
    this.addText('\n', element.format);
    this.isAfterBreak = true;
  }
  static {
    define(this, 'flash.__native.format.html::HTMLParser', { plain: true });
  }
}
