import { as, define, toNumber, type uint } from '../../kernel/asc';
import type { FontInstance } from '../native/text/FontInstance';
import { Capabilities } from '../system/Capabilities';
import { Font } from './Font';

/** The values of a format that replace missing ones before text is laid out. */
const DEFAULTS = {
  _font: null as string | Font | null, // null: the font of the system
  _size: 12,
  _color: 0xff000000,
  _bold: false,
  _italic: false,
  _underline: false,
  _url: '',
  _target: '',
  _align: 'left',
  _leftMargin: 0,
  _rightMargin: 0,
  _indent: 0,
  _leading: 0,
  _letterSpacing: 0,
};
type Field = keyof typeof DEFAULTS;
type Fields = Record<Field, unknown>;
const FIELDS = Object.keys(DEFAULTS) as Field[];

/**
 * The format of characters and paragraphs. Lengths are in pixels. Where a property is null, the text to which the
 * format is applied keeps its own value.
 */
export class TextFormat {
  static readonly _FIELDS: readonly Field[] = FIELDS;
  // fields that are copied when this format is applied to another one
  _font: string | Font | null;
  _size: number | null;
  /** The colour as 0xAARRGGBB. Only colours from films can have an alpha below 255. */
  _color: uint | null;
  _bold: boolean | null;
  _italic: boolean | null;
  _underline: boolean | null;
  _url: string | null;
  _target: string | null;
  _align: string | null;
  _leftMargin: number | null;
  _rightMargin: number | null;
  _indent: number | null;
  _leading: number | null;
  _letterSpacing: number | null = 0;
  // fields that are never copied, and don't change how text looks
  _blockIndent: number | null = null;
  _bullet: boolean | null = null;
  _kerning: number | null = null;
  _tabStops: number[] | null = null;
  _display: string | null = null;

  /** True if the font is one from a film instead of one from the system. */
  _embedFonts = false;
  /** The cached result of `__findFont`. Undefined: the font wasn't searched for yet. */
  __foundFont: Font | null | undefined = undefined;

  constructor(
    font: string | null = null,
    size: number | null = null,
    color: uint | null = null,
    bold: boolean | null = null,
    italic: boolean | null = null,
    underline: boolean | null = null,
    url: string | null = null,
    target: string | null = null,
    align: string | null = null,
    leftMargin: number | null = null,
    rightMargin: number | null = null,
    indent: number | null = null,
    leading: number | null = null,
  ) {
    this._font = as(font, String);
    this._size = size;
    this._color = color === null ? null : opaque(color);
    this._bold = bold;
    this._italic = italic;
    this._underline = underline;
    this._url = as(url, String);
    this._target = as(target, String);
    this._align = as(align, String);
    this._leftMargin = leftMargin;
    this._rightMargin = rightMargin;
    this._indent = indent;
    this._leading = leading;
  }

  get font(): string | null {
    return this._font instanceof Font ? this._font.fontName : this._font;
  }
  set font(value: string | null) {
    this._font = as(value, String);
    this.__forgetFont();
  }
  get size(): number | null {
    return this._size;
  }
  set size(value: number | null) {
    this._size = value;
  }
  get color(): uint {
    return (this._color ?? 0) & 0xffffff;
  }
  set color(value: uint | null) {
    this._color = opaque(value);
  }
  get bold(): boolean | null {
    return this._bold;
  }
  set bold(value: boolean | null) {
    if (value !== this._bold) this.__forgetFont();
    this._bold = value;
  }
  get italic(): boolean | null {
    return this._italic;
  }
  set italic(value: boolean | null) {
    if (value !== this._italic) this.__forgetFont();
    this._italic = value;
  }
  get underline(): boolean | null {
    return this._underline;
  }
  set underline(value: boolean | null) {
    this._underline = value;
  }
  get url(): string | null {
    return this._url;
  }
  set url(value: string | null) {
    this._url = as(value, String);
  }
  get target(): string | null {
    return this._target;
  }
  set target(value: string | null) {
    this._target = as(value, String);
  }
  get align(): string | null {
    return this._align;
  }
  set align(value: string | null) {
    this._align = as(value, String);
  }
  get leftMargin(): number {
    return this._leftMargin ?? 0;
  }
  set leftMargin(value: number | null) {
    this._leftMargin = value;
  }
  get rightMargin(): number {
    return this._rightMargin ?? 0;
  }
  set rightMargin(value: number | null) {
    this._rightMargin = value;
  }
  get indent(): number | null {
    return this._indent;
  }
  set indent(value: number | null) {
    this._indent = value;
  }
  get leading(): number | null {
    return this._leading;
  }
  set leading(value: number | null) {
    this._leading = value;
  }
  get letterSpacing(): number {
    return this._letterSpacing ?? 0;
  }
  set letterSpacing(value: number | null) {
    this._letterSpacing = value;
  }
  get blockIndent(): number | null {
    return this._blockIndent;
  }
  set blockIndent(value: number | null) {
    this._blockIndent = value;
  }
  get bullet(): boolean | null {
    return this._bullet;
  }
  set bullet(value: boolean | null) {
    this._bullet = value;
  }
  get tabStops(): number[] | null {
    return this._tabStops;
  }
  set tabStops(value: number[] | null) {
    this._tabStops = value;
  }
  get display(): string | null {
    return this._display;
  }
  set display(value: string | null) {
    this._display = as(value, String);
  }
  get kerning(): number {
    return this._kerning ?? 0;
  }
  set kerning(value: number | null) {
    this._kerning = value;
  }

  // methods that combine formats

  /**
   * Replaces missing values by the defaults. Converts sizes, margins and other numeric values to numbers, because
   * programs may have assigned strings or XML attributes. Must be called before text is laid out with this format.
   */
  __validate(): this {
    if (isUnset(this._font)) {
      this._font = Capabilities.systemFontFamily;
      this.__forgetFont();
    }
    for (const field of FIELDS) {
      const value = this[field];
      if (isUnset(value)) (this as Fields)[field] = DEFAULTS[field];
      else if (typeof DEFAULTS[field] === 'number') (this as Fields)[field] = toNumber(value) || 0;
    }
    this._size = Math.max(this._size!, 1) || 1;
    return this;
  }
  /** Copies all values that aren't null in `source`. If `source` is null, resets this format. */
  __copyFrom(source: TextFormat | null): this {
    if (source) TextFormat.__assign(this, source);
    else for (const field of FIELDS) (this as Fields)[field] = null;
    this.__forgetFont();
    return this.__validate();
  }
  __clone(): TextFormat {
    const copy = new TextFormat();
    TextFormat.__assign(copy, this);
    return copy;
  }
  static __assign(target: TextFormat, source: TextFormat): void {
    for (const field of FIELDS) if (!isUnset(source[field])) (target as Fields)[field] = source[field];
    target.__forgetFont();
  }
  /** Sets all values of `target` to null that are different in `other`. */
  static __intersect(target: TextFormat, other: TextFormat): void {
    for (const field of FIELDS)
      if (!isUnset(target[field]) && !isUnset(other[field]) && target[field] !== other[field])
        (target as Fields)[field] = null;
    target.__forgetFont();
  }

  // methods that find the font file for this format

  __setEmbedFonts(value: boolean): this {
    if (value !== this._embedFonts) {
      this._embedFonts = value;
      this.__forgetFont();
    }
    return this;
  }
  __forgetFont(): void {
    this.__foundFont = undefined;
  }
  __findFont(): Font | null {
    const { _font } = this;
    if (this._embedFonts) return _font instanceof Font ? _font : Font.__findEmbeddedFont(_font);
    const style = `${this._bold ? ' Bold' : ''}${this._italic ? ' Italic' : ''}` || ' Regular';
    return Font.__findSystemFont(this.font, style);
  }
  /** Returns the loaded font file, or null if there is none. */
  __getInstance(): FontInstance | null {
    if (this.__foundFont === undefined) this.__foundFont = this.__findFont();
    return this.__foundFont?.__instance ?? null;
  }
  static {
    define(this, 'flash.text::TextFormat');
  }
}

const isUnset = (value: unknown): boolean => value === null || value === undefined;
const opaque = (color: uint | null): uint => (toNumber(color) | 0xff000000) >>> 0;
