/*
 * Checks locale selection, comparison, formatting and parsing against the `Intl` data of the host.
 * Many tests feed a result back in, so that formatters and parsers must agree on digits, signs and
 * separators. Several also read `lastOperationStatus`, which describes the latest call; the order
 * of calls and assertions matters there.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { Collator } from './Collator';
import { CurrencyFormatter } from './CurrencyFormatter';
import { DateTimeFormatter } from './DateTimeFormatter';
import { GlobalizationLocales, listOf } from './GlobalizationLocales';
import { LocaleID } from './LocaleID';
import { NumberFormatter, NumberParseResult } from './NumberFormatter';
import { StringTools } from './StringTools';

// Fixes the language of the host, so that it doesn't vary between machines. Imports run before
// this line.
back(globalThis, { navigator: { language: 'en-US' } });
/**
 * Covers different digits, separators, group sizes and writing directions.
 */
const LOCALES = `en-US de-DE fr-FR fr-CH de-CH es-ES es-MX pt-BR pt-CV it-IT sv-SE nb-NO pl-PL ru-RU tr-TR ar-EG ar-AE fa-IR he-IL hi-IN bn-BD ja-JP ko-KR zh-CN th-TH`;

test('a requested name selects the first locale that begins with it', () => {
  const { LOCALES: all, getActualLocaleIDName: find } = GlobalizationLocales;
  // A partial name is enough: "de-A" gives de-AT. The empty name is the start of every name and
  // gives aa-DJ.
  const names = ['en', 'de', 'es', 'eo', 'zh', 'en-GB', 'de-A', ''].map((name) => find(all, name));
  assert.deepEqual(names, ['en-US', 'de-DE', 'es-ES', 'eo', 'zh-CN', 'en-GB', 'de-AT', 'aa-DJ']);
  assert.equal(new LocaleID('EN').getLanguage(), new LocaleID('i-default').getLanguage());
  assert.throws(() => new NumberFormatter(null!), { errorID: 2007 });
  const names1 = StringTools.getAvailableLocaleIDNames();
  // Emptying the returned list must not affect the next caller, who still gets all 653 names.
  names1.length = 0;
  assert.equal(StringTools.getAvailableLocaleIDNames().length, 653);
});

test('a locale id knows its language, region, script and writing direction', () => {
  const about = (name: string) => {
    const id = new LocaleID(name);
    return [id.getLanguage(), id.getRegion(), id.getScript(), id.isRightToLeft()];
  };
  assert.deepEqual(about('az-Latn-AZ'), ['az', 'AZ', 'Latn', false]);
  assert.deepEqual(about('ca-ES-VALENCIA'), ['ca', 'ES', 'Latn', false]);
  // A region can also be three digits.
  assert.deepEqual(about('es-419'), ['es', '419', 'Latn', false]);
  assert.deepEqual(about('ar-AE'), ['ar', 'AE', 'Arab', true]);
  // Without a region, the result is an empty text, not null.
  assert.deepEqual(about('agq'), ['agq', '', 'Latn', false]);
  const vector = (...names: string[]) => listOf(names);
  // "en" selects en-US but not en-GB, and "fr-CA" doesn't select the more general "fr".
  const have = LocaleID.determinePreferredLocales(vector('fr-CA', 'en'), vector('en-GB', 'en-US', 'fr'));
  assert.deepEqual([...have], ['en-US']);
});

test('texts are compared and converted to upper case by the rules of the locale', () => {
  const c = new Collator('en');
  assert.equal(c.ignoreCase, undefined);
  assert.ok(!c.equals('a', 'A') && !c.equals('e', 'é'));
  c.ignoreCase = true;
  assert.ok(c.equals('a', 'A') && !c.equals('e', 'é'));
  c.ignoreDiacritics = true;
  assert.ok(c.equals('E', 'é'));
  // Compared by character, "1" comes before "2"; by numeric value, 10 comes after 2.
  assert.ok(c.compare('level 10', 'level 2') < 0);
  c.numericComparison = true;
  assert.ok(c.compare('level 10', 'level 2') > 0);
  // The array is evaluated from left to right, so the status is read after the comparison that
  // failed.
  assert.deepEqual([c.compare(null!, 'a'), c.lastOperationStatus], [1, 'errorCodeUnknown']);
  // Unlike `compare`, `equals` accepts null here, treats it like the text "null" and resets the
  // status.
  assert.ok(c.equals('null', null!) && c.lastOperationStatus === 'noError');
  const tools = new StringTools('tr-TR');
  assert.deepEqual([tools.toUpperCase('i'), tools.toLowerCase(null!)], ['İ', null]);
});

test('formatters can parse the texts that they write', () => {
  for (const locale of LOCALES.split(' ')) {
    const numbers = new NumberFormatter(locale);
    const money = new CurrencyFormatter(locale);
    // No value has more than two decimals, so the default of two digits loses nothing on the way
    // back. The values cover zero, both signs, one group and several groups.
    for (const value of [0, 7, -7, 1234.5, -1234567.89, 12345678])
      for (const useGrouping of [true, false]) {
        numbers.useGrouping = money.useGrouping = useGrouping;
        const text = numbers.formatNumber(value);
        assert.equal(numbers.parseNumber(text), value, `${locale}: ${text}`);
        const amount = money.format(value);
        const read = money.parse(amount);
        assert.deepEqual([read.value, read.currencyString], [value, money.currencyISOCode], `${locale}: ${amount}`);
      }
  }
});

test('a number is found inside other text', () => {
  const f = new NumberFormatter('en-US');
  assert.deepEqual([f.formatInt(1234), f.formatUint(-1)], ['1,234.00', '4,294,967,295.00']);
  // The end is exclusive. In en-US a comma separates groups, but "12,5" has no group of three
  // digits, so the comma is read as a decimal sign. "1 000 000" ends at 5, because the fallback
  // pattern takes only one separator.
  const cases: [text: string, value: number, start: number, end: number][] = [
    ['abc 12,5 kg', 12.5, 4, 8],
    ['1 000 000', 1000, 0, 5],
    ['1,234.5', 1234.5, 0, 7],
    ['-7', -7, 0, 2],
    ['3.', 3, 0, 2],
    ['1.2.3', 1.2, 0, 3],
    ['none', Number.NaN, 2147483647, 2147483647],
  ];
  for (const [text, value, start, end] of cases) {
    const result = f.parse(text);
    assert.deepEqual([result.value, result.startIndex, result.endIndex], [value, start, end], text);
  }
  // Refers to the text "none", which therefore has to stay the last case.
  assert.equal(f.lastOperationStatus, 'errorCodeUnknown');
  assert.equal(new NumberParseResult(Number.NaN, 3, 5).endIndex, 2147483647);
});

test('amounts are formatted and parsed with their currency', () => {
  // The regions 419 and 001 have no entry in the currency table; both give USD.
  const codes = ['en-GB', 'de-AT', 'es-419', 'az-Latn-AZ', 'ko-KP', 'en-001'].map(
    (name) => new CurrencyFormatter(name).currencyISOCode,
  );
  assert.deepEqual(codes, ['GBP', 'EUR', 'USD', 'AZN', 'KPW', 'USD']);
  const f = new CurrencyFormatter('en-US');
  assert.deepEqual([f.currencySymbol, f.format(1234.5, true)], ['$', '$1,234.50']);
  // Only codes in capitals count as a currency, and the first one wins. A lower-case code or a
  // symbol makes the whole parse fail, while a bare number passes with an empty currency.
  const cases: [text: string, value: number, currency: string][] = [
    ['USD 12.50', 12.5, 'USD'],
    ['12,50 EUR', 12.5, 'EUR'],
    ['12.50', 12.5, ''],
    ['USD 12 EUR', 12, 'USD'],
    ['usd 12', Number.NaN, ''],
    ['$12', Number.NaN, ''],
  ];
  for (const [text, value, currency] of cases) {
    const result = f.parse(text);
    assert.deepEqual([result.value, result.currencyString], [value, currency], text);
  }
  assert.ok(f.formattingWithCurrencySymbolIsSafe('USD') && !f.formattingWithCurrencySymbolIsSafe(''));
  f.setCurrency('EUR', 'E');
  // The symbol passed to `setCurrency` is returned by the getter, but the formatted text has the
  // symbol of the locale.
  assert.deepEqual([f.format(1, true), f.currencySymbol], ['€1.00', 'E']);
  for (const [locale, currency] of [
    ['en-CH', 'EUR'], // groups the digits differently than for francs
    ['ar-EG', 'JPY'], // yen have no decimals
  ] as const) {
    const other = new CurrencyFormatter(locale);
    other.setCurrency(currency, '');
    assert.equal(other.parse(other.format(1234567.5)).value, 1234567.5, locale);
  }
});

test('dates are formatted by style and locale', () => {
  const f = new DateTimeFormatter('en-US');
  // UTC keeps the result independent of the time zone. `\s` also matches the narrow no-break space
  // that some `Intl` data puts before AM.
  assert.match(f.formatUTC(new Date(0)), /^Thursday, January 1, 1970.*12:00:00\sAM$/);
  f.setDateTimeStyles('none', 'short');
  assert.match(f.formatUTC(new Date(0)), /^1\/1\/1970, 12:00\sAM$/);
  f.setDateTimeStyles('custom', 'toString');
  assert.equal(f.formatUTC(new Date(0)), 'Thursday, January 1, 1970');
  // An invalid date counts as a success, whereas null throws.
  assert.deepEqual([f.format(new Date(Number.NaN)), f.lastOperationStatus], ['Invalid Date', 'noError']);
  assert.throws(() => f.format(null!), TypeError);
  const german = new DateTimeFormatter('de-DE');
  assert.deepEqual([german.getMonthNames()[2], german.getWeekdayNames('shortAbbreviation')[0]], ['März', 'So']);
  // Days count from 0 for Sunday, so Monday is 1.
  assert.deepEqual([german.getFirstWeekday(), f.getFirstWeekday()], [1, 0]);
});
