// Classes that spread the characters of a line over its width ("justified" text).
import { ArgumentError, as, define, type int } from '../../../kernel/asc';
import { ErrorManager } from '../../native/errors/ErrorManager';
import { LineCluster } from '../../native/text/engine/LineCluster';
import type { LineCreationData } from '../../native/text/engine/LineCreationData';
import { addUnbacked } from '../../native/utils/surface';
import { LineJustification } from './enumerations';

/**
 * Compared with the first two characters of a locale, in lower case: 'ja-JP' matches, 'JA'
 * doesn't.
 */
const EAST_ASIAN = ['zh', 'ja', 'ko'];

/**
 * Base of the two justifiers below. It holds their common settings, and its own `__lineJustify`
 * leaves a line as it is.
 */
export class TextJustifier {
  private readonly _locale: string | null;
  private _lineJustification: string | null;
  constructor(locale: string | null, lineJustification: string | null) {
    // `new.target` is the subclass when the call comes through `super`, so this rejects just the
    // direct creation of the base class.
    if (new.target === TextJustifier) throw new ArgumentError('TextJustifier', 2012);
    this._locale = as(locale, String);
    this._lineJustification = as(lineJustification, String);
  }
  static getJustifierForLocale(locale: string | null): TextJustifier {
    // Null becomes an empty text and then fails the length check like a locale that is too short.
    const name = as(locale, String) ?? '';
    if (name.length < 2) ErrorManager.argumentError('One of the parameters is invalid.', 2004);
    return EAST_ASIAN.includes(name.slice(0, 2)) ? new EastAsianJustifier(name) : new SpaceJustifier(name);
  }
  get locale(): string | null {
    return this._locale;
  }
  get lineJustification(): string | null {
    return this._lineJustification;
  }
  set lineJustification(value: string | null) {
    this._lineJustification = as(value, String);
  }
  clone(): TextJustifier | null {
    // Subclasses must override this. `TextBlock` stores the result of `clone`, so a justifier
    // without its own version would be lost on assignment.
    return null;
  }
  toString(): string {
    return '[object TextJustifier]';
  }
  /**
   * Subclasses override this method to justify a line of `count` atoms (`LineCluster`), beginning with the index
   * `first`. Returns how many of them remain in the line.
   */
  __lineJustify(_data: LineCreationData, _first: int, count: int, _width: number): int {
    return count;
  }
  static {
    define(this, 'flash.text.engine::TextJustifier');
  }
}

/** Makes the spaces of a line wider. If the text is a single word, spreads its letters instead. */
export class SpaceJustifier extends TextJustifier {
  letterSpacing: boolean;
  minimumSpacing = 0.5;
  optimumSpacing = 1;
  maximumSpacing = 1.5;
  constructor(locale: string | null = 'en', lineJustification: string | null = 'unjustified', letterSpacing = false) {
    super(locale, lineJustification);
    this.letterSpacing = Boolean(letterSpacing);
  }
  override clone(): TextJustifier {
    const { minimumSpacing, optimumSpacing, maximumSpacing } = this;
    const copy = new SpaceJustifier(this.locale, this.lineJustification, this.letterSpacing);
    // The constructor takes no spacing values, so they are copied separately.
    return Object.assign(copy, { minimumSpacing, optimumSpacing, maximumSpacing });
  }
  override toString(): string {
    return '[object SpaceJustifier]';
  }
  override __lineJustify(data: LineCreationData, first: int, count: int, width: number): int {
    const atoms = data._textClusters;
    // True if the line reaches the end of the whole text, not just the end of a paragraph.
    const isLast = first + count === atoms.length;
    if (this.lineJustification === LineJustification.UNJUSTIFIED) return count;
    if (this.lineJustification === LineJustification.ALL_BUT_LAST && isLast) return count;
    const last = first + count - 1;
    const wordEnd = data.__prevEndOfWord(last);
    // If no word ends inside the line, its last atom counts as the end.
    const end = wordEnd < first ? last : wordEnd;
    const line = atoms.slice(first, last + 1);
    const { _x, _width } = atoms[end]!;
    const right = _x + _width;
    // The word already ends at the edge. The fraction is cut off, so 200.4 matches a width of 200.
    // The count stops at the word, without the atoms behind it.
    if (Math.trunc(right) === width) return end - first + 1;
    // Spaces behind the last word don't count. 'one two three ' has the gaps 3 and 7, but not 13,
    // so the result is 2.
    let gaps = line.filter(({ _charType }, i) => _charType === LineCluster._CHAR_SPACE && first + i <= end).length;
    const spreadsLetters = gaps === 0;
    if (spreadsLetters) {
      // Letters are spread only if the line is the entire text. Otherwise a line with a single
      // word keeps its letters and ends behind the word.
      if (first > 0 || !isLast) return end - first + 1;
      // Four letters have three gaps. A single letter has none and must return here, or the share
      // would be divided by zero.
      gaps = end - first;
      if (gaps === 0) return count;
    }
    // With the right end at 180, a width of 200 and 2 gaps, each gap grows by 10. The share is
    // negative if the word ends beyond the edge, which narrows the gaps.
    const share = (width - right) / gaps;
    // The first atom keeps its place, and the others are placed again from there, because each
    // widened atom shifts what follows. Atoms behind the last word move along without being
    // widened.
    let x = line[0]?._x ?? 0;
    line.forEach((atom, i) => {
      atom._x = x;
      if (first + i <= end && (spreadsLetters || atom._charType === LineCluster._CHAR_SPACE)) atom._width += share;
      x += atom._width + atom._kernAdvance;
    });
    return count;
  }
  static {
    define(this, 'flash.text.engine::SpaceJustifier', { final: true });
  }
}

/** Doesn't change lines, because this kind of justification isn't supported. */
export class EastAsianJustifier extends TextJustifier {
  /**
   * `declare` creates no field on the instance, which would hide the fixed value that
   * `addUnbacked` provides through the prototype.
   */
  declare justificationStyle: string | null;
  declare composeTrailingIdeographicSpaces: boolean;
  constructor(
    locale: string | null = 'ja',
    lineJustification: string | null = 'allButLast',
    _justificationStyle: string | null = 'pushInKinsoku',
  ) {
    super(locale, lineJustification);
  }
  override clone(): TextJustifier {
    return new EastAsianJustifier(this.locale, this.lineJustification);
  }
  static {
    define(this, 'flash.text.engine::EastAsianJustifier', { final: true });
    addUnbacked(this.prototype, { fixed: { justificationStyle: null, composeTrailingIdeographicSpaces: false } });
  }
}
