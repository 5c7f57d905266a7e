/*
 * Writes numbers as text of a locale and finds numbers in text. The format methods all end in
 * `formatNumber`, which gives the browser the locale and the settings inherited from NumberStyle.
 * Parsing takes the opposite path: `findNumber` searches the text, and its answer becomes a
 * NumberParseResult. A text without a number doesn't throw to the caller; the result then holds
 * NaN, and `lastOperationStatus` tells of the failure.
 */
import { as, define, type int, toNumber, type uint } from '../../kernel/asc';
import type { Vector$String } from '../vec/Vector';
import { listOf } from './GlobalizationLocales';
import { localesOf } from './LocaleUser';
import { NumberStyle } from './NumberStyle';
import { findNumber } from './numerals';

const NO_INDEX = 2 ** 31 - 1;

export class NumberParseResult {
  readonly __value: number;
  readonly __startIndex: int;
  readonly __endIndex: int;
  constructor(value: number = Number.NaN, startIndex: int = NO_INDEX, endIndex: int = NO_INDEX) {
    this.__value = toNumber(value);
    // Indexes mean nothing without a number, so NaN overrides those passed in: (NaN, 3, 5) stores
    // 2147483647 for both.
    const isNumber = !Number.isNaN(this.__value);
    this.__startIndex = isNumber ? toNumber(startIndex) | 0 : NO_INDEX;
    this.__endIndex = isNumber ? toNumber(endIndex) | 0 : NO_INDEX;
  }
  get value(): number {
    return this.__value;
  }
  get startIndex(): int {
    return this.__startIndex;
  }
  get endIndex(): int {
    return this.__endIndex;
  }
  static {
    define(this, 'flash.globalization::NumberParseResult', { final: true });
  }
}

export class NumberFormatter extends NumberStyle {
  declare static readonly sSupportedLocales: Vector$String;
  __negativeNumberFormat: uint = 1;
  constructor(requestedLocaleIDName: string) {
    super(requestedLocaleIDName, NumberFormatter.sSupportedLocales);
  }
  /** Stored, but has no effect: the browser formats negative numbers by the rules of the locale. */
  get negativeNumberFormat(): uint {
    return this.__negativeNumberFormat;
  }
  set negativeNumberFormat(value: uint) {
    this.__negativeNumberFormat = toNumber(value) >>> 0;
  }
  /**
   * Wraps to a signed 32-bit integer first. The fraction digits still apply, so 1234 becomes
   * "1,234.00" in en-US.
   */
  formatInt(value: int): string {
    return this.formatNumber(toNumber(value) | 0);
  }
  /**
   * `>>> 0` wraps into the unsigned range: -1 is written as 4,294,967,295.00.
   */
  formatUint(value: uint): string {
    return this.formatNumber(toNumber(value) >>> 0);
  }
  formatNumber(value: number): string {
    return toNumber(value).toLocaleString(this.__actualLocaleIDName, this.__getNativeOptions());
  }
  parse(parseString: string): NumberParseResult {
    const text = as(parseString, String)!;
    return this.__report(
      () => {
        const found = findNumber(text, this.__actualLocaleIDName);
        // The error makes `__report` return the empty result below and set the status.
        if (!found) throw new Error('No number');
        return new NumberParseResult(found.value, found.start, found.end);
      },
      () => new NumberParseResult(),
    );
  }
  parseNumber(parseString: string): number {
    return this.parse(parseString).value;
  }
  static getAvailableLocaleIDNames(): Vector$String {
    return listOf(NumberFormatter.sSupportedLocales);
  }
  static {
    define(this, 'flash.globalization::NumberFormatter', {
      final: true,
      statics: { sSupportedLocales: () => localesOf(Intl.NumberFormat) },
    });
  }
}
