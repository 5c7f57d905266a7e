// Finds numbers in a text. They can be written with the digits and separators of a locale, or with 0 to 9 and a decimal
// point or comma.

export interface FoundNumber {
  readonly value: number;
  readonly start: number;
  /** The index of the first character after the number. */
  readonly end: number;
}
/** Matches invisible marks for the writing direction, which may stand between a sign and the digits. */
const MARKS = '[\\u200e\\u200f\\u061c]*';
/** Matches all characters that browsers use as a minus sign. */
export const MINUS = `${MARKS}[-\\u2212\\u2010-\\u2015]${MARKS}`;
const PLAIN = /\d+(?:[.,\s]\d*)?/;
const SPACES = /\s/g;
/** Escapes a separator for a regular expression. "." and "$" are the only special characters that locales use. */
const literal = (sign: string): string => sign.replace(/[.$]/, '\\$&');

/** The digits and separators of one locale. */
class Numerals {
  private readonly digits = new Map<string, string>();
  private readonly decimal: string;
  private readonly group: string;
  private readonly own: RegExp;
  constructor(locale: string, options: Intl.NumberFormatOptions) {
    const format = new Intl.NumberFormat(locale);
    // one decimal place, to find the decimal separator even for currencies that are written without decimals
    const fraction = { minimumFractionDigits: 1, maximumFractionDigits: 1 };
    const parts = new Intl.NumberFormat(locale, { ...options, ...fraction }).formatToParts(-1234567.8);
    const part = (type: string) => parts.find((p) => p.type === type)?.value ?? '';
    for (let i = 0; i < 10; i++) this.digits.set(format.format(i), String(i));
    this.decimal = part('decimal');
    this.group = part('group');
    const digit = `[${[...this.digits.keys()].join('')}]`;
    const group = literal(this.group);
    const decimal = literal(this.decimal);
    // digits in groups of three; some locales have groups of two before the last three digits
    const whole = group ? `${digit}{1,3}(?:${group}${digit}{2,3})*${group}${digit}{3}(?!${digit})` : `${digit}+`;
    this.own = new RegExp(`(${MINUS})?(${whole}|${digit}+)((?:${decimal}${digit}*)?)(?![.,\\s]?${digit})`);
  }
  /** Returns the first number in the text, or null if there is none. */
  find(text: string): FoundNumber | null {
    const plain = PLAIN.exec(text);
    const own = this.own.exec(text);
    if (own && (!plain || own.index + (own[1]?.length ?? 0) <= plain.index)) {
      const [all, sign, whole, fraction] = own as unknown as [string, string?, string?, string?];
      const value = Number(`${this.read(whole!)}.${this.read(fraction ?? '') || 0}`);
      return { value: sign ? -value : value, start: own.index, end: own.index + all.length };
    }
    if (!plain) return null;
    const [all] = plain;
    const sign = new RegExp(`${MINUS}$`).exec(text.slice(0, plain.index));
    const value = Number(all.replace(SPACES, '').replace(',', '.'));
    return {
      value: sign ? -value : value,
      start: plain.index - (sign?.[0].length ?? 0),
      end: plain.index + all.length,
    };
  }
  private read(text: string): string {
    return [...text].map((character) => this.digits.get(character) ?? '').join('');
  }
}
const known = new Map<string, Numerals>();
/**
 * Returns the first number in a text, or null. `currency`: uses the separators for amounts in this currency, which may
 * differ from those for numbers.
 */
export function findNumber(text: string, locale: string, currency: string | null = null): FoundNumber | null {
  const key = `${locale} ${currency}`;
  let numerals = known.get(key);
  if (!numerals) {
    numerals = new Numerals(locale, currency === null ? {} : { style: 'currency', currency });
    known.set(key, numerals);
  }
  return numerals.find(text);
}
export const decimalSeparatorOf = (locale: string): string => (0.5).toLocaleString(locale).replace(/[\d\s]/g, '');
