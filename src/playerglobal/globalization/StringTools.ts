/*
 * Converts text to lower or upper case by the rules of a locale. Both conversions run inside
 * `__report`, with the unchanged text as the answer if they fail.
 */
import { as, define } from '../../kernel/asc';
import type { Vector$String } from '../vec/Vector';
import { GlobalizationLocales, listOf } from './GlobalizationLocales';
import { LocaleUser } from './LocaleUser';

export class StringTools extends LocaleUser {
  declare static readonly sSupportedLocales: Vector$String;
  constructor(requestedLocaleIDName: string) {
    super(requestedLocaleIDName, StringTools.sSupportedLocales);
  }
  toLowerCase(s: string): string {
    const text = as(s, String)!;
    return this.__report(
      () => text.toLocaleLowerCase(this.__actualLocaleIDName),
      () => text,
    );
  }
  toUpperCase(s: string): string {
    // Null passes through: calling a method on it fails inside `__report`, which then returns the
    // null itself. For tr-TR, "i" becomes "İ".
    const text = as(s, String)!;
    return this.__report(
      () => text.toLocaleUpperCase(this.__actualLocaleIDName),
      () => text,
    );
  }
  static getAvailableLocaleIDNames(): Vector$String {
    return listOf(StringTools.sSupportedLocales);
  }
  static {
    define(this, 'flash.globalization::StringTools', {
      final: true,
      statics: { sSupportedLocales: () => GlobalizationLocales.LOCALES },
    });
  }
}
