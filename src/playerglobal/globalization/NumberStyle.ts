/*
 * Holds the number settings that formatters share and turns the effective ones into options for
 * `Intl`. The constructor first lets LocaleUser resolve the locale name, because the initial
 * decimal separator depends on it. Setters convert their input to the declared type, so the
 * getters return the converted value. `__getNativeOptions` reads the fields anew on each call, so
 * a changed setting applies to the next format.
 */
import { as, type int, toNumber, type uint } from '../../kernel/asc';
import type { Vector$String } from '../vec/Vector';
import { NationalDigitsType } from './enumerations';
import { LocaleUser } from './LocaleUser';
import { decimalSeparatorOf } from './numerals';

/**
 * Settings for the format of numbers and amounts of money. Only `fractionalDigits` and `useGrouping` have an effect.
 * All others are only stored, as the locale defines the rest of the format.
 */
export class NumberStyle extends LocaleUser {
  __fractionalDigits: int = 2;
  __useGrouping = true;
  __groupingPattern: string | null = '3;*';
  /**
   * EUROPEAN is 0x30, the code of the character "0".
   */
  __digitsType: uint = NationalDigitsType.EUROPEAN;
  __decimalSeparator: string | null;
  __groupingSeparator: string | null = '\xa0';
  __negativeSymbol: string | null = '-';
  __leadingZero = true;
  __trailingZeros = true;
  constructor(name: string, supported: Vector$String) {
    super(name, supported);
    // Formats 0.5 and removes digits and spaces, so "0.5" leaves "." in en-US and "0,5" leaves ","
    // in de-DE.
    this.__decimalSeparator = decimalSeparatorOf(this.__actualLocaleIDName);
  }
  get fractionalDigits(): int {
    return this.__fractionalDigits;
  }
  set fractionalDigits(value: int) {
    // Drops a fraction: 2.9 is stored as 2.
    this.__fractionalDigits = toNumber(value) | 0;
  }
  get useGrouping(): boolean {
    return this.__useGrouping;
  }
  set useGrouping(value: boolean) {
    this.__useGrouping = Boolean(value);
  }
  get groupingPattern(): string | null {
    return this.__groupingPattern;
  }
  set groupingPattern(value: string | null) {
    this.__groupingPattern = as(value, String);
  }
  get digitsType(): uint {
    return this.__digitsType;
  }
  set digitsType(value: uint) {
    this.__digitsType = toNumber(value) >>> 0;
  }
  get decimalSeparator(): string | null {
    return this.__decimalSeparator;
  }
  set decimalSeparator(value: string | null) {
    this.__decimalSeparator = as(value, String);
  }
  get groupingSeparator(): string | null {
    return this.__groupingSeparator;
  }
  set groupingSeparator(value: string | null) {
    this.__groupingSeparator = as(value, String);
  }
  get negativeSymbol(): string | null {
    return this.__negativeSymbol;
  }
  set negativeSymbol(value: string | null) {
    this.__negativeSymbol = as(value, String);
  }
  get leadingZero(): boolean {
    return this.__leadingZero;
  }
  set leadingZero(value: boolean) {
    this.__leadingZero = Boolean(value);
  }
  get trailingZeros(): boolean {
    return this.__trailingZeros;
  }
  set trailingZeros(value: boolean) {
    this.__trailingZeros = Boolean(value);
  }
  /**
   * Both limits are the same, so the text has exactly that many decimals: with 2, 1234.5 is padded
   * to 1,234.50 and 0.126 is rounded to 0.13. `Intl` throws a RangeError for a negative count.
   */
  __getNativeOptions(): Intl.NumberFormatOptions {
    const { __fractionalDigits: digits, __useGrouping: useGrouping } = this;
    return { minimumFractionDigits: digits, maximumFractionDigits: digits, useGrouping };
  }
}
