/*
 * Formats dates and times for a locale, and lists its month and weekday names. The date style and
 * time style each select a set of `Intl` options from a table, and the two sets are merged for
 * every call. Formatting in local time and in UTC share one implementation and report failures
 * through the base class. The names come from formatting sample dates with a single field enabled.
 */
import { as, define, type int, strict } from '../../kernel/asc';
import type { Vector$String } from '../vec/Vector';
import { DateTimeNameContext, DateTimeNameStyle, DateTimeStyle } from './enumerations';
import { listOf } from './GlobalizationLocales';
import { firstWeekdayOf } from './hostLocale';
import { LocaleUser, localesOf } from './LocaleUser';

type Fields = Intl.DateTimeFormatOptions;
const LONG_DATE: Fields = { weekday: 'long', month: 'long', year: 'numeric', day: 'numeric' };
const LONG_TIME: Fields = { hour: 'numeric', minute: 'numeric', second: 'numeric' };
/** The parts of a date that each style includes. Styles that aren't listed include none. */
const DATE = new Map<string, Fields>([
  [DateTimeStyle.LONG, LONG_DATE],
  [DateTimeStyle.MEDIUM, LONG_DATE],
  [DateTimeStyle.SHORT, { year: 'numeric', month: 'numeric', day: 'numeric' }],
]);
/**
 * The parts of a time for each style. A style that isn't listed adds nothing, because spreading
 * the undefined result of `get` has no effect.
 */
const TIME = new Map<string, Fields>([
  [DateTimeStyle.LONG, LONG_TIME],
  [DateTimeStyle.MEDIUM, LONG_TIME],
  [DateTimeStyle.SHORT, { hour: 'numeric', minute: 'numeric' }],
]);

export class DateTimeFormatter extends LocaleUser {
  declare static readonly sSupportedLocales: Vector$String;
  /**
   * The initial styles are kept because `setDateTimeStyles` returns to them when it's given the
   * custom style.
   */
  readonly __initialDateStyle: string;
  readonly __initialTimeStyle: string;
  __dateStyle: string;
  __timeStyle: string;
  __pattern: string | undefined;
  constructor(
    requestedLocaleIDName: string,
    dateStyle: string = DateTimeStyle.LONG,
    timeStyle: string = DateTimeStyle.LONG,
  ) {
    super(requestedLocaleIDName, DateTimeFormatter.sSupportedLocales);
    this.__dateStyle = this.__initialDateStyle = as(dateStyle, String)!;
    this.__timeStyle = this.__initialTimeStyle = as(timeStyle, String)!;
  }
  setDateTimeStyles(dateStyle: string, timeStyle: string): void {
    const date = as(dateStyle, String)!;
    const time = as(timeStyle, String)!;
    // The custom style never gets stored here: it selects the constructor's style, not the one in
    // use before the call. Date and time are handled separately, so one can be reset while the
    // other changes.
    this.__dateStyle = date === DateTimeStyle.CUSTOM ? this.__initialDateStyle : date;
    this.__timeStyle = time === DateTimeStyle.CUSTOM ? this.__initialTimeStyle : time;
  }
  getDateStyle(): string {
    return this.__dateStyle;
  }
  getTimeStyle(): string {
    return this.__timeStyle;
  }
  /** The pattern is stored, but has no effect: only the styles define the format. */
  setDateTimePattern(pattern: string): void {
    this.__pattern = as(pattern, String)!;
  }
  getDateTimePattern(): string | undefined {
    return this.__pattern;
  }
  format(dateTime: Date): string {
    return this.formatImplementation(strict(dateTime, Date)!, false);
  }
  formatUTC(dateTime: Date): string {
    return this.formatImplementation(strict(dateTime, Date)!, true);
  }
  formatImplementation(date: Date, utc: boolean): string {
    // The merge creates a new object, so setting `timeZone` below doesn't alter the shared tables.
    // The fields of the two tables don't overlap, so the order of the spreads doesn't matter.
    const options = { ...DATE.get(this.__dateStyle), ...TIME.get(this.__timeStyle) };
    if (utc) options.timeZone = 'UTC';
    return this.__report(
      // always includes the date, even if only the time was requested
      () => date.toLocaleDateString(this.__actualLocaleIDName, options),
      () => date.toLocaleDateString(),
    );
  }
  getMonthNames(
    nameStyle: string = DateTimeNameStyle.FULL,
    _context: string = DateTimeNameContext.STANDALONE,
  ): Vector$String {
    const month = this.__convertNameStyle(nameStyle);
    // The dates are created and formatted in local time, so the first of a month can't slip into
    // the month before. Index 0 is January.
    return this.__names(12, (i) => new Date(1970, i, 1), { month });
  }
  /** Returns the names of the weekdays, beginning with Sunday. */
  getWeekdayNames(
    nameStyle: string = DateTimeNameStyle.FULL,
    _context: string = DateTimeNameContext.STANDALONE,
  ): Vector$String {
    const weekday = this.__convertNameStyle(nameStyle);
    // 4 January 1970 was a Sunday, so index 0 gives Sunday and index 6 gives 10 January, a
    // Saturday.
    return this.__names(7, (i) => new Date(1970, 0, 4 + i), { weekday });
  }
  getFirstWeekday(): int {
    return firstWeekdayOf(this.__actualLocaleIDName);
  }
  __names(count: int, dateOf: (index: int) => Date, options: Intl.DateTimeFormatOptions): Vector$String {
    // One format object serves all the names. It's used outside `__report`, so listing names
    // leaves the status as it was.
    const format = new Intl.DateTimeFormat(this.__actualLocaleIDName, options);
    return listOf(Array.from({ length: count }, (_, i) => format.format(dateOf(i))));
  }
  __convertNameStyle(nameStyle: string): 'long' | 'short' {
    const style = as(nameStyle, String);
    const isShort = style === DateTimeNameStyle.LONG_ABBREVIATION || style === DateTimeNameStyle.SHORT_ABBREVIATION;
    // Anything but the two abbreviated styles gives full names, including unknown styles. Both
    // abbreviated styles give the same names.
    return isShort ? 'short' : 'long';
  }
  static getAvailableLocaleIDNames(): Vector$String {
    return listOf(DateTimeFormatter.sSupportedLocales);
  }
  static {
    define(this, 'flash.globalization::DateTimeFormatter', {
      final: true,
      statics: { sSupportedLocales: () => localesOf(Intl.DateTimeFormat) },
    });
  }
}
