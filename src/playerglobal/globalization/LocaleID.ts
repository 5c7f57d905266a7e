/*
 * Describes a locale by its language, script, region and writing direction, and matches lists of
 * locales against each other. The constructor resolves the requested name once, and the details
 * are derived from the resolved name, while `name` still returns the requested one. Matching
 * resolves both lists in the same way, so a short name can match a full one.
 */
import { as, define, strict } from '../../kernel/asc';
import { ErrorManager } from '../native/errors/ErrorManager';
import { Vector$String } from '../vec/Vector';
import { LastOperationStatus } from './enumerations';
import { GlobalizationLocales, listOf } from './GlobalizationLocales';
import { isRightToLeft, languageOf, regionOf, scriptOf } from './hostLocale';

/**
 * Mentions `LocaleID` before its declaration, which works because the function only runs after the
 * class exists.
 */
const resolve = (name: string | null): string =>
  GlobalizationLocales.getActualLocaleIDName(LocaleID.sSupportedLocales, name);
const requireList = (list: unknown, name: string): Vector$String =>
  (strict(list, Vector$String) as Vector$String | null) ??
  ErrorManager.typeError(`Parameter ${name} must be non-null.`, 2007);

export class LocaleID {
  static readonly DEFAULT = 'i-default';
  declare static readonly sSupportedLocales: Vector$String;
  readonly __requestedLocaleIDName: string;
  readonly __actualLocaleIDName: string;
  readonly __language: string;
  readonly __region: string;
  constructor(name: string) {
    this.__requestedLocaleIDName = as(name, String)!;
    this.__actualLocaleIDName = resolve(this.__requestedLocaleIDName);
    this.__language = languageOf(this.__actualLocaleIDName);
    this.__region = regionOf(this.__actualLocaleIDName);
  }
  get name(): string {
    return this.__requestedLocaleIDName;
  }
  getLanguage(): string {
    return this.__language;
  }
  getRegion(): string {
    return this.__region;
  }
  getScript(): string {
    return scriptOf(this.__actualLocaleIDName);
  }
  getVariant(): string {
    return '';
  }
  getKeysAndValues(): object {
    return {};
  }
  isRightToLeft(): boolean {
    return isRightToLeft(this.__actualLocaleIDName);
  }
  get lastOperationStatus(): string {
    return LastOperationStatus.NO_ERROR;
  }
  /** Returns the locales in `have` that match one in `want`, in the order of `want`. */
  static determinePreferredLocales(
    want: Vector$String,
    have: Vector$String,
    _keyword: string = 'userinterface',
  ): Vector$String {
    const wanted = requireList(want, 'want').map(resolve);
    const present = requireList(have, 'have').map(resolve);
    // Positions in `present` are also positions in `have`, so the result keeps the caller's
    // spelling. Wanting "de" with "fr" and "de-DE" present resolves to "de-DE", found at 1, which
    // returns `have[1]`. Two wanted names that resolve to the same locale return it twice.
    const found = wanted.map((name) => present.indexOf(name)).filter((at) => at >= 0);
    return listOf(found.map((at) => have[at]));
  }
  static {
    define(this, 'flash.globalization::LocaleID', {
      final: true,
      statics: { sSupportedLocales: () => GlobalizationLocales.LOCALES },
    });
  }
}
