import { define, trace } from '../../../kernel/asc';
import { Capabilities } from '../../system/Capabilities';
import type { StyleSheet } from '../../text/StyleSheet';
import { TextFormat } from '../../text/TextFormat';
import { TextRange } from './TextRange';

/** Attributes by their names in small letters. */
type Attributes = ReadonlyMap<string, string>;
interface Options {
  readonly styleSheet: StyleSheet | null;
  /** Only then do paragraphs and list items stand on lines of their own. */
  readonly multiline: boolean;
  /** Line breaks of the source are left out. */
  readonly condenseWhite: boolean;
  /** Colours that the text gives itself count. */
  readonly applyColors: boolean;
}

const TAG_OR_BREAK = /(<[^<>]+>|[\r\n])/;
const TAG = /^<(\/?)([^\s/>]*)([^>]*?)(\/?)>$/;
const BREAK = /^s?br$/i;
/** Stands for a line break of the source. */
const LINE = '_p_';
/** Any other tag that has a style is a paragraph. */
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
const decode = (text: string): string =>
  text.replace(/&(quot|apos|nbsp|lt|gt|amp);/g, (entity) => ENTITIES[entity] as string);

/** In quotes always. The first of a name counts. */
function readAttributes(text: string): Attributes {
  const found = [...text.matchAll(/([a-z]+)\s*=\s*(["'])(.+?)\2/gis)];
  return new Map(found.reverse().map(([, name = '', , value = '']) => [name.toLowerCase(), decode(value)]));
}

/** What tags do to the format of the text in them. */
const FORMATS: Readonly<Record<string, (format: TextFormat, attributes: Attributes, options: Options) => void>> = {
  __proto__: null as never, // names come from the text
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

/** Reads the small HTML of text fields. It takes every text: tags that it doesn't know only hold others. */
export class HTMLParser {
  private text = '';
  /** A paragraph or list item just ended with a line break. */
  private isAfterBreak = false;
  private readonly open: { readonly name: string; readonly format: TextFormat }[] = [];
  private constructor(
    private readonly base: TextFormat,
    private readonly ranges: TextRange[],
    private readonly options: Options,
  ) {}

  /** Gives the plain text, and fills `ranges` with its formats. */
  static parse(
    html: string,
    styleSheet: StyleSheet | null,
    baseFormat: TextFormat,
    ranges: TextRange[],
    multiline: boolean,
    condenseWhite: boolean,
    applyColors: boolean,
  ): string {
    ranges.length = 0;
    const options = { styleSheet, multiline, condenseWhite, applyColors };
    return new HTMLParser(baseFormat, ranges, options).read(html);
  }
  private read(html: string): string {
    // every other piece is a tag or a line break
    html.split(TAG_OR_BREAK).forEach((piece, i) => {
      if (i % 2 === 0) this.addText(decode(piece), this.format);
      else if (piece !== '\r' && piece !== '\n') this.readTag(piece);
      else if (!this.options.condenseWhite) this.addLine();
    });
    if (!this.ranges.length) this.ranges.push(new TextRange(this.base.__clone(), 0, 0));
    return this.text;
  }
  /** The format of the text that follows. */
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
    this.addText('\n', element.format); // in the plain format it could make the line higher than its text
    this.isAfterBreak = true;
  }
  static {
    define(this, 'flash.__native.format.html::HTMLParser', { plain: true });
  }
}
