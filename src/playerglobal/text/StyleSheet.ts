import { as, define, makeTable } from '../../kernel/asc';
import { css } from '../../kernel/css';
import { EventDispatcher } from '../events/EventDispatcher';
import { CSSColor } from '../native/utils/CSSColor';
import { TextFormat } from './TextFormat';

type Style = Record<string, unknown>;

/** For each CSS property, a function that applies its value to a text format. Invalid values are ignored. */
const PROPERTIES: Readonly<Record<string, (format: TextFormat, value: string) => void>> = {
  textAlign: (format, value) => {
    format.align = value;
  },
  fontSize: (format, value) => {
    const size = Number.parseInt(value, 10);
    if (size > 0) format.size = size;
  },
  textDecoration: (format, value) => {
    format.underline = oneOf(value, 'none', 'underline');
  },
  marginLeft: (format, value) => {
    format.leftMargin = whole(value);
  },
  marginRight: (format, value) => {
    format.rightMargin = whole(value);
  },
  leading: (format, value) => {
    format.leading = whole(value);
  },
  kerning: (format, value) => {
    format.kerning = Number(oneOf(value, 'false', 'true') ?? whole(value));
  },
  letterSpacing: (format, value) => {
    format.letterSpacing = Number.parseFloat(value) || 0;
  },
  fontFamily: (format, value) => {
    format.font = value;
  },
  display: (format, value) => {
    format.display = value;
  },
  fontWeight: (format, value) => {
    format.bold = oneOf(value, 'normal', 'bold');
  },
  fontStyle: (format, value) => {
    format.italic = oneOf(value, 'normal', 'italic');
  },
  textIndent: (format, value) => {
    format.indent = whole(value);
  },
  color: (format, value) => {
    format.color = CSSColor.numberStringToHex(value);
  },
};
const oneOf = (value: string, no: string, yes: string): boolean | null =>
  value === yes ? true : value === no ? false : null;
const whole = (value: string): number | null => {
  const number = Number.parseInt(value, 10);
  return Number.isNaN(number) ? null : number;
};
const withHyphens = (name: string): string => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

/** Returns an object without a prototype, because names from CSS files could be those of inherited members. */
const record = (entries: object | null = null): Style => Object.assign(Object.create(null), entries);

/** Defines the formats of tags in the HTML of text fields. Upper and lower case are equivalent in names. */
export class StyleSheet extends EventDispatcher {
  _css = record() as Record<string, Style>;
  _styles = record() as Record<string, TextFormat | null>;

  /** Returns the names of all styles. Those that are whole numbers come first and are returned as numbers. */
  get styleNames(): unknown[] {
    return Object.keys(this._css).map((name) => (/^(0|[1-9]\d*)$/.test(name) ? Number(name) : name));
  }
  /**
   * Adds the styles of a CSS text. They replace existing ones of the same name. A selector with several names, such as
   * "a, b", counts as a single name.
   */
  parseCSS(text: string): void {
    for (const { selector, rules } of css.parse(text)) {
      if (!rules || selector.startsWith('@')) continue;
      const style = record();
      for (const { key, value } of rules) style[key] = value.replace(/^"|"$/g, '');
      this.setStyle(selector, style);
    }
  }
  getStyle(name: string): object | null {
    const style = this._css[keyOf(name)];
    return style ? makeTable(style) : null;
  }
  setStyle(name: string, style: object | null): void {
    this._css[keyOf(name)] = record(style);
    this.doTransform(name);
  }
  clear(): void {
    this._css = record() as Record<string, Style>;
    this._styles = record() as Record<string, TextFormat | null>;
  }
  /** Creates the text format of a style again, after the style has changed. */
  doTransform(name: string): void {
    this._styles[keyOf(name)] = this.transform(this._css[keyOf(name)] ?? null);
  }
  transform(style: object | null): TextFormat | null {
    if (!style) return null;
    const format = new TextFormat();
    for (const [name, apply] of Object.entries(PROPERTIES)) {
      const value = (style as Style)[name] || (style as Style)[withHyphens(name)];
      if (value) apply(format, String(value));
    }
    return format;
  }

  __getTextFormat(name: string): TextFormat | null {
    return this._styles[keyOf(name)] ?? null;
  }
  static {
    define(this, 'flash.text::StyleSheet');
  }
}

const keyOf = (name: string): string => String(as(name, String)).toLowerCase();
