/*
 * Compares texts by the rules of a locale, using `Intl.Collator`. The base class resolves the
 * locale name, and the settings are collected until the first comparison, which creates the
 * browser's object. That object is kept for later comparisons until a setter that affects it
 * discards it. Comparisons run inside `__report`, so they also update the status of the last
 * operation.
 */
import { as, define, type int } from '../../kernel/asc';
import type { Vector$String } from '../vec/Vector';
import { CollatorMode } from './enumerations';
import { listOf } from './GlobalizationLocales';
import { LocaleUser, localesOf } from './LocaleUser';

export class Collator extends LocaleUser {
  declare static readonly sSupportedLocales: Vector$String;
  /**
   * Read whenever the browser's object is created. It's readonly, so unlike the settings it never
   * requires that object to be discarded.
   */
  readonly __initialMode: string;
  // Settings. Each is undefined until a program sets it.
  __ignoreCase: boolean | undefined;
  __ignoreDiacritics: boolean | undefined;
  __ignoreKanaType: boolean | undefined;
  __ignoreSymbols: boolean | undefined;
  __ignoreCharacterWidth: boolean | undefined;
  __numericComparison: boolean | undefined;
  /** The browser's object for comparing texts. Null if a setting has changed since it was created. */
  private service: Intl.Collator | null = null;
  constructor(requestedLocaleIDName: string, initialMode: string = CollatorMode.SORTING) {
    super(requestedLocaleIDName, Collator.sSupportedLocales);
    this.__initialMode = as(initialMode, String)!;
  }
  get ignoreCase(): boolean | undefined {
    return this.__ignoreCase;
  }
  set ignoreCase(value: boolean) {
    this.__ignoreCase = Boolean(value);
    // An `Intl.Collator` can't be changed after its creation, so without this the next comparison
    // would still use the old setting.
    this.service = null;
  }
  get ignoreDiacritics(): boolean | undefined {
    return this.__ignoreDiacritics;
  }
  set ignoreDiacritics(value: boolean) {
    this.__ignoreDiacritics = Boolean(value);
    this.service = null;
  }
  get ignoreSymbols(): boolean | undefined {
    return this.__ignoreSymbols;
  }
  set ignoreSymbols(value: boolean) {
    this.__ignoreSymbols = Boolean(value);
    this.service = null;
  }
  get numericComparison(): boolean | undefined {
    return this.__numericComparison;
  }
  set numericComparison(value: boolean) {
    this.__numericComparison = Boolean(value);
    this.service = null;
  }
  // `ignoreKanaType` and `ignoreCharacterWidth` are stored, but have no effect: browsers have no such settings.
  get ignoreKanaType(): boolean | undefined {
    return this.__ignoreKanaType;
  }
  set ignoreKanaType(value: boolean) {
    this.__ignoreKanaType = Boolean(value);
  }
  get ignoreCharacterWidth(): boolean | undefined {
    return this.__ignoreCharacterWidth;
  }
  set ignoreCharacterWidth(value: boolean) {
    this.__ignoreCharacterWidth = Boolean(value);
  }

  compare(string1: string, string2: string): int {
    const first = as(string1, String);
    const second = as(string2, String);
    return this.__report(
      () => {
        // Sends a null first text to the fallback below, which also sets the error status. The
        // fallback can only tell equal from different: two nulls give 0, and null with a text
        // gives 1.
        if (first === null) throw new TypeError('Nothing to compare');
        this.service ??= new Intl.Collator(this.__actualLocaleIDName, this.__getNativeOptions());
        return this.service.compare(first, String(second));
      },
      () => (first === second ? 0 : 1),
    );
  }
  /**
   * Goes through `compare`, so it follows the same settings and also changes the status.
   */
  equals(string1: string, string2: string): boolean {
    return this.compare(string1, string2) === 0;
  }
  __getNativeOptions(): Intl.CollatorOptions {
    // Picks the pair of sensitivities by diacritics first, then one of the two by case. With only
    // `ignoreCase` set, the result is "accent": "a" equals "A" but not "á". With only
    // `ignoreDiacritics` set, it's "case": "a" equals "á" but not "A".
    const [withCase, withoutCase] = this.__ignoreDiacritics
      ? (['case', 'base'] as const)
      : (['variant', 'accent'] as const);
    return {
      usage: this.__initialMode === CollatorMode.SORTING ? 'sort' : 'search',
      sensitivity: this.__ignoreCase ? withoutCase : withCase,
      numeric: this.__numericComparison,
      ignorePunctuation: this.__ignoreSymbols,
    };
  }
  static getAvailableLocaleIDNames(): Vector$String {
    // Returns a new list, so a program that changes it doesn't affect the list that the
    // constructor searches.
    return listOf(Collator.sSupportedLocales);
  }
  static {
    define(this, 'flash.globalization::Collator', {
      final: true,
      statics: { sSupportedLocales: () => localesOf(Intl.Collator) },
    });
  }
}
