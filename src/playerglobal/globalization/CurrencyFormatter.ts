/*
 * Formats amounts of money for a locale and parses them back into a number and a currency. The
 * constructor derives the currency from the region of the resolved locale, and `setCurrency` can
 * replace it later. Formatting leaves the layout to the browser, using the options of the base
 * class plus the currency. Parsing finds the number first, then interprets what is left before and
 * after it as a sign and a currency code.
 */
import { as, define, toNumber, type uint } from '../../kernel/asc';
import type { Vector$String } from '../vec/Vector';
import { currencies } from './currencies';
import { listOf } from './GlobalizationLocales';
import { regionOf } from './hostLocale';
import { localesOf } from './LocaleUser';
import { NumberStyle } from './NumberStyle';
import { findNumber, MINUS } from './numerals';

/**
 * The result of parsing an amount. The default arguments, NaN and an empty text, stand for a
 * failed parse.
 */
export class CurrencyParseResult {
  readonly __value: number;
  readonly __symbol: string | null;
  constructor(value: number = Number.NaN, currencyString: string | null = '') {
    this.__value = toNumber(value);
    this.__symbol = as(currencyString, String);
  }
  get value(): number {
    return this.__value;
  }
  get currencyString(): string | null {
    return this.__symbol;
  }
  static {
    define(this, 'flash.globalization::CurrencyParseResult', { final: true });
  }
}

/**
 * Has no `g` flag on purpose of use: `test` keeps no position between calls, and `replace` removes
 * only the first match.
 */
const SIGN = new RegExp(MINUS);
/** Matches texts that the browser accepts as currency codes. */
const IS_CODE = /^[a-z]{3}$/i;
/** Matches spaces and the invisible marks for the writing direction that the browser adds to currency codes. */
const SPACES = /[\s\u200e\u200f\u061c]/g;

export class CurrencyFormatter extends NumberStyle {
  declare static readonly sSupportedLocales: Vector$String;
  declare static readonly sRegionMap: ReadonlyMap<string, string>;
  declare static readonly sCurrencyList: readonly string[];
  __currencyISOCode: string;
  __currencySymbol: string;
  __negativeCurrencyFormat: uint = 0;
  __positiveCurrencyFormat: uint = 0;
  constructor(requestedLocaleIDName: string) {
    super(requestedLocaleIDName, CurrencyFormatter.sSupportedLocales);
    this.__currencyISOCode = CurrencyFormatter.__getCurrencyISOCode(this.__actualLocaleIDName);
    const zero = (0).toLocaleString(this.__actualLocaleIDName, {
      style: 'currency',
      currency: this.__currencyISOCode,
      minimumFractionDigits: 0,
      maximumFractionDigits: 0,
    });
    // Formatting 0 without decimals leaves little besides the symbol, so removing separators,
    // spaces and digits isolates it: "$0" gives "$".
    this.__currencySymbol = zero.replace(/[.,\s\d]/g, '');
  }
  get currencyISOCode(): string {
    return this.__currencyISOCode;
  }
  get currencySymbol(): string {
    return this.__currencySymbol;
  }
  // `negativeCurrencyFormat` and `positiveCurrencyFormat` are stored, but have no effect: the locale defines the
  // format.
  get negativeCurrencyFormat(): uint {
    return this.__negativeCurrencyFormat;
  }
  set negativeCurrencyFormat(value: uint) {
    // `>>> 0` converts to an unsigned 32-bit integer: -1 becomes 4294967295, and NaN becomes 0.
    this.__negativeCurrencyFormat = toNumber(value) >>> 0;
  }
  get positiveCurrencyFormat(): uint {
    return this.__positiveCurrencyFormat;
  }
  set positiveCurrencyFormat(value: uint) {
    this.__positiveCurrencyFormat = toNumber(value) >>> 0;
  }
  /**
   * Stores the two values independently. `format` passes only the code to the browser, which
   * chooses the symbol itself, so the symbol given here doesn't appear in formatted amounts.
   */
  setCurrency(currencyISOCode: string, currencySymbol: string): void {
    this.__currencyISOCode = as(currencyISOCode, String)!;
    this.__currencySymbol = as(currencySymbol, String)!;
  }
  format(value: number, withCurrencySymbol: boolean = false): string {
    return toNumber(value).toLocaleString(this.__actualLocaleIDName, {
      ...this.__getNativeOptions(),
      currencyDisplay: withCurrencySymbol ? 'symbol' : 'code',
    });
  }
  /** Parses an amount, with or without a currency code. */
  parse(inputString: string): CurrencyParseResult {
    const text = as(inputString, String)!;
    return this.__report(
      () => {
        const code = this.__currencyISOCode;
        // `Intl` throws an error for a code that isn't three letters, so such a code is replaced
        // by USD for the search. This affects only how the number is found, not which currency is
        // returned.
        const found = findNumber(text, this.__actualLocaleIDName, IS_CODE.test(code) ? code : 'USD');
        if (!found) throw new Error('No number');
        const before = text.slice(0, found.start);
        const after = text.slice(found.end);
        // A sign outside the number counts only if the number isn't negative already, as negating
        // it twice would make it positive. If 5 is found in "-USD 5", the text before it is "-USD
        // ", so the value is -5.
        const isNegative = found.value >= 0 && (SIGN.test(before) || SIGN.test(after));
        // Takes the first part that isn't empty once the sign and spaces are gone, so the text
        // before the number wins: "-USD " gives "USD". If nothing is left, `currency` is
        // undefined, and the result has an empty currency.
        const [currency] = [before, after].map((part) => part.replace(SIGN, '').replace(SPACES, '')).filter(Boolean);
        if (currency && !CurrencyFormatter.sCurrencyList.includes(currency)) throw new Error('No currency');
        return new CurrencyParseResult(isNegative ? -found.value : found.value, currency ?? '');
      },
      () => new CurrencyParseResult(),
    );
  }
  /** Returns true if the given currency is that of this formatter. Only then is `currencySymbol` its symbol. */
  formattingWithCurrencySymbolIsSafe(requestedISOCode: string): boolean {
    return as(requestedISOCode, String) === this.__currencyISOCode;
  }
  override __getNativeOptions(): Intl.NumberFormatOptions {
    // The style and currency come last so that they override any such options of the base class.
    return { ...super.__getNativeOptions(), style: 'currency', currency: this.__currencyISOCode };
  }
  static __getCurrencyISOCode(localeName: string): string {
    // Regions that aren't in the map use USD.
    return CurrencyFormatter.sRegionMap.get(regionOf(localeName)) ?? 'USD';
  }
  static getAvailableLocaleIDNames(): Vector$String {
    return listOf(CurrencyFormatter.sSupportedLocales);
  }
  static {
    define(this, 'flash.globalization::CurrencyFormatter', {
      final: true,
      statics: {
        sRegionMap: () => currencies,
        // Codes are repeated if regions share a currency. That doesn't matter, because the list is
        // only searched with `includes`.
        sCurrencyList: () => [...currencies.values()],
        sSupportedLocales: () => localesOf(Intl.NumberFormat),
      },
    });
  }
}
