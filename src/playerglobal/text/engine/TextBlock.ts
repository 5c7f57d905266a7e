/*
 * Turns a content element into a chain of lines, created one at a time by the caller. Measuring is
 * done once and kept in `_lineCreationData` until the content changes; lines and boundary searches
 * both read from it. A new line starts where the previous one ends, is filled from the measured
 * data and is then linked in as the last one. Changes to the text don't rebuild lines: they mark
 * the affected ones as invalid, and the caller has to create or recreate them in order, since only
 * a valid line of this block can be followed.
 */
import { as, define, type int, strict, toNumber } from '../../../kernel/asc';
import { ErrorManager } from '../../native/errors/ErrorManager';
import { LineCreationData } from '../../native/text/engine/LineCreationData';
import { type Vector$any, vectorOf } from '../../vec/Vector';
import { ContentElement } from './ContentElement';
import { TextLineValidity } from './enumerations';
import { FontDescription } from './FontDescription';
import { TabStop } from './TabStop';
import { TextJustifier } from './TextJustifier';
import { TextLine } from './TextLine';

type TabStops = Vector$any<TabStop | null>;
const TabStopVector = vectorOf<TabStop>('flash.text.engine::TabStop');
/** Returns a list with as many new tab stops. Tab stops have no values, so nothing needs to be copied. */
const copyStops = (stops: TabStops | null): TabStops | null =>
  stops && TabStopVector.create(...stops.map((stop) => stop && new TabStop()));
/**
 * Limits the name passed to `findBoundary` to the matching methods of the measured data, so a
 * misspelled one fails at compile time.
 */
type BoundaryQuestion = Extract<keyof LineCreationData, `find${string}Boundary`>;
const INVALID = 'One of the parameters is invalid.';

/** Breaks a text into lines. Each call of `createTextLine` creates the next one. */
export class TextBlock {
  userData: unknown;
  /**
   * Changed through the setter, which also tells the old and the new element which block they
   * belong to.
   */
  private _content: ContentElement | null = null;
  /** The measured text. Null: the text has changed, so it must be measured again. */
  _lineCreationData: LineCreationData | null = null;
  /**
   * Copied when it comes in through the constructor or the `textJustifier` property, so later
   * changes to the caller's object have no effect here.
   */
  private _textJustifier: TextJustifier | null;
  private _lineRotation: string | null;
  /**
   * The lines form a doubly linked list through `_previousLine` and `_nextLine`. Walks over it end
   * at `_lastLine`, whatever that line's own next link holds.
   */
  private _firstLine: TextLine | null = null;
  private _lastLine: TextLine | null = null;
  // stored, but without effect
  private _tabStops: TabStops | null = null;
  private _baselineZero: string | null;
  private _bidiLevel: int;
  private _applyNonLinearFontScaling: boolean;
  private _baselineFontDescription: FontDescription | null;
  private _baselineFontSize: number;
  constructor(
    content: ContentElement | null = null,
    tabStops: TabStops | null = null,
    textJustifier: TextJustifier | null = null,
    lineRotation: string | null = 'rotate0',
    baselineZero: string | null = 'roman',
    bidiLevel: int = 0,
    applyNonLinearFontScaling = true,
    baselineFontDescription: FontDescription | null = null,
    baselineFontSize = 12,
  ) {
    // Uses the setter, so that the element is registered with this block.
    this.content = content;
    this.tabStops = tabStops;
    // A missing justifier is replaced by the one for English, which leaves lines unjustified. The
    // setter differs: there null stays null.
    this._textJustifier = (strict(textJustifier, TextJustifier) ?? TextJustifier.getJustifierForLocale('en')).clone();
    this._lineRotation = as(lineRotation, String);
    this._baselineZero = as(baselineZero, String) || null;
    // `| 0` cuts the number to a 32-bit integer: 1.9 becomes 1, and NaN becomes 0.
    this._bidiLevel = toNumber(bidiLevel) | 0;
    this._applyNonLinearFontScaling = Boolean(applyNonLinearFontScaling);
    this._baselineFontDescription = strict(baselineFontDescription, FontDescription);
    this._baselineFontSize = toNumber(baselineFontSize);
  }

  get content(): ContentElement | null {
    return this._content;
  }
  set content(value: ContentElement | null) {
    const content = strict(value, ContentElement);
    // Assigning the same element again keeps the lines valid and the measured text.
    if (content === this._content) return;
    this.__setLinesValidity(this._firstLine, this._lastLine, TextLineValidity.INVALID);
    // The old element is freed first. A group refuses elements that still have a text block, so
    // without this it couldn't be reused in one.
    this._content?.__setTextBlock(null);
    this._content = content;
    content?.__setTextBlock(this);
    // The measured text was built from the old element and would otherwise be used for the next
    // line.
    this.releaseLineCreationData();
  }
  get textJustifier(): TextJustifier | null {
    // Returns a copy. To change the justification of the block, the changed copy must be assigned
    // back.
    return this._textJustifier?.clone() ?? null;
  }
  set textJustifier(value: TextJustifier | null) {
    this._textJustifier = strict(value, TextJustifier)?.clone() ?? null;
  }
  getTextJustifier(): TextJustifier | null {
    // Unlike the property, this returns the block's own object, and `setTextJustifier` stores the
    // given one without copying it.
    return this._textJustifier;
  }
  setTextJustifier(value: TextJustifier | null): void {
    this._textJustifier = value;
  }
  get tabStops(): TabStops | null {
    return copyStops(this._tabStops);
  }
  set tabStops(value: TabStops | null) {
    this._tabStops = copyStops(strict(value, TabStopVector));
  }
  getTabStops(): TabStops | null {
    return this._tabStops;
  }
  setTabStops(value: TabStops | null): void {
    this._tabStops = value;
  }
  get lineRotation(): string | null {
    return this._lineRotation;
  }
  set lineRotation(value: string | null) {
    this._lineRotation = as(value, String);
  }
  get baselineZero(): string | null {
    return this._baselineZero;
  }
  set baselineZero(value: string | null) {
    this._baselineZero = as(value, String);
  }
  get bidiLevel(): int {
    return this._bidiLevel;
  }
  set bidiLevel(value: int) {
    this._bidiLevel = toNumber(value) | 0;
  }
  get applyNonLinearFontScaling(): boolean {
    return this._applyNonLinearFontScaling;
  }
  set applyNonLinearFontScaling(value: boolean) {
    this._applyNonLinearFontScaling = Boolean(value);
  }
  get baselineFontDescription(): FontDescription | null {
    return this._baselineFontDescription;
  }
  set baselineFontDescription(value: FontDescription | null) {
    this._baselineFontDescription = strict(value, FontDescription);
  }
  get baselineFontSize(): number {
    return this._baselineFontSize;
  }
  set baselineFontSize(value: number) {
    this._baselineFontSize = toNumber(value);
  }

  get firstLine(): TextLine | null {
    return this._firstLine;
  }
  get lastLine(): TextLine | null {
    return this._lastLine;
  }
  get firstInvalidLine(): TextLine | null {
    return this.findLine((line) => line.validity === TextLineValidity.INVALID);
  }
  /** Always null, because results aren't stored. */
  get textLineCreationResult(): string | null {
    return null;
  }

  /**
   * Creates the line after `previousLine`, or the first one. Returns null if there is no more text, or if nothing fits
   * into the width. Lines that follow become invalid.
   */
  createTextLine(
    previousLine: TextLine | null = null,
    width: number = TextLine.MAX_LINE_WIDTH,
    lineOffset = 0,
    fitSomething = false,
  ): TextLine | null {
    // Comes before the checks, so an empty block returns null even for invalid parameters.
    if (!this._content) return null;
    // The end of an invalid line may no longer match the text, so nothing can be placed behind it.
    // NaN is rejected as a width, too, because both comparisons with it are false.
    if (!this.canFollow(previousLine) || !isWidth(width, fitSomething)) ErrorManager.argumentError(INVALID, 2004);
    // Returns before `__createTextLine`, so the existing lines stay valid.
    if (width === 0 && !fitSomething) return null;
    return this.__createTextLine(previousLine, null, width, lineOffset, fitSomething);
  }
  /** Like `createTextLine`, but changes an existing line instead of creating a new one. */
  recreateTextLine(
    textLine: TextLine,
    previousLine: TextLine | null = null,
    width: number = TextLine.MAX_LINE_WIDTH,
    lineOffset = 0,
    fitSomething = false,
  ): TextLine | null {
    if (!this._content) return null;
    if (!textLine) ErrorManager.argumentError('textLine', 2004);
    // A line can't follow itself: it would begin at its own old end and be linked to itself.
    if (!this.canFollow(previousLine) || previousLine === textLine) ErrorManager.argumentError('previousLine', 2004);
    if (!isWidth(width, fitSomething)) ErrorManager.argumentError('width', 2004);
    return this.__createTextLine(previousLine, textLine, width, lineOffset, fitSomething);
  }
  /** Removes the lines from `firstLine` to `lastLine` from the block. The two can be given in either order. */
  releaseLines(firstLine: TextLine, lastLine: TextLine): void {
    if (!firstLine) ErrorManager.typeError('Parameter firstLine must be non-null.', 2007);
    if (!lastLine) ErrorManager.typeError('Parameter lastLine must be non-null.', 2007);
    const isInOrder = firstLine.textBlockBeginIndex < lastLine.textBlockBeginIndex;
    const [first, last] = isInOrder ? [firstLine, lastLine] : [lastLine, firstLine];
    // Copied before the links change, because the generator follows them while it runs.
    const lines = [...this.lines()];
    const begin = lines.indexOf(first);
    const end = lines.indexOf(last);
    // A line that isn't in the block has the index -1. For `first` the first condition catches it,
    // for `last` the second.
    if (begin < 0 || end < begin) ErrorManager.argumentError(INVALID, 2004);
    // With the lines a, b, c, d and a release of b to c, this joins a and d. Missing neighbours
    // become null, so releasing the whole chain clears both ends.
    this.link(lines[begin - 1] ?? null, lines[end + 1] ?? null);
    for (const line of lines.slice(begin, end + 1)) line.__release();
    // These lines stay linked, but the text in front of them now has a gap, so they must be
    // recreated.
    for (const line of lines.slice(end + 1)) line.validity = TextLineValidity.INVALID;
  }
  getTextLineAtCharIndex(charIndex: int): TextLine | null {
    // Lines are in text order, so the first one that ends behind the index is the right one. Ends
    // at 2, 4 and 6 give the third line for index 4. An index behind the last line gives null.
    return this.findLine((line) => charIndex < endOf(line));
  }
  releaseLineCreationData(): void {
    this._lineCreationData = null;
  }

  findNextAtomBoundary(afterCharIndex: int): int {
    return this.findBoundary('findNextAtomBoundary', afterCharIndex, 0);
  }
  findPreviousAtomBoundary(beforeCharIndex: int): int {
    return this.findBoundary('findPreviousAtomBoundary', beforeCharIndex, 1);
  }
  findNextWordBoundary(afterCharIndex: int): int {
    return this.findBoundary('findNextWordBoundary', afterCharIndex, 0);
  }
  findPreviousWordBoundary(beforeCharIndex: int): int {
    return this.findBoundary('findPreviousWordBoundary', beforeCharIndex, 1);
  }

  dump(): string {
    const lines = [...this.lines()].map((line) => line.__dump() ?? '').join('');
    return `<?xml version='1.0' encoding='UTF-8'?>\n<block>\n${lines}</block>`;
  }
  toString(): string {
    return '[object TextBlock]';
  }

  /** Called when the text has changed from this character on. Marks the affected lines as invalid. */
  __contentUpdatedFromCharIndex(charIndex: int): void {
    // If no line reaches the character, nothing is marked, and just the measured text is dropped.
    this.__setLinesValidity(this.getTextLineAtCharIndex(charIndex), this._lastLine, TextLineValidity.INVALID);
    this.releaseLineCreationData();
  }
  __setLinesValidity(first: TextLine | null, last: TextLine | null, validity: string): void {
    // Includes `last`. Nothing happens if `first` is null, as in a block without lines.
    for (let line = first; line; line = line === last ? null : line.nextLine) line.validity = validity;
  }
  __createTextLine(
    previous: TextLine | null,
    old: TextLine | null,
    width: number,
    lineOffset: number,
    fitSomething: boolean,
  ): TextLine | null {
    const data = this.__formatContent();
    // Done before the new line exists, so the old ones stay invalid even if this method returns
    // null. It also has to precede the step that marks a recreated line as valid, as that line may
    // be among them.
    this.__setLinesValidity(previous ? previous.nextLine : this._firstLine, this._lastLine, TextLineValidity.INVALID);
    // Counted in characters, whereas `start` below counts atoms. The two differ as soon as an atom
    // has several characters, such as a letter with a combining accent.
    const begin = endOf(previous);
    const line = old ?? new TextLine(this, begin, width, lineOffset, fitSomething);
    if (old) old.__begin(this, begin, width, lineOffset, fitSomething);
    line.validity = TextLineValidity.VALID;
    const start = previous ? previous.__textBlockAtomBeginIndex + previous.atomCount : 0;
    // If nothing was placed, the line isn't linked, and the block keeps its first and last line.
    if (!data.createLine(start, line) || !line.atomCount) return null;
    this.link(previous, line);
    // Needed because `link` doesn't move the end when it gets two lines. Former lines behind this
    // one drop out of the chain.
    this._lastLine = line;
    return line;
  }
  __formatContent(): LineCreationData {
    // Needs content. `createTextLine` and `recreateTextLine` check it, and `findBoundary` has
    // rejected the index by then, because the text is empty.
    this._lineCreationData ??= new LineCreationData(this, this._content!);
    return this._lineCreationData;
  }

  private *lines(): Generator<TextLine> {
    for (let line = this._firstLine; line; line = line === this._lastLine ? null : line.nextLine) yield line;
  }
  private findLine(test: (line: TextLine) => boolean): TextLine | null {
    for (const line of this.lines()) if (test(line)) return line;
    return null;
  }
  /** Makes two lines neighbours. Null means that the other one becomes the first or the last line. */
  private link(before: TextLine | null, after: TextLine | null): void {
    // Two nulls empty the chain, since each missing side updates the opposite end.
    if (before) before._nextLine = after;
    else this._firstLine = after;
    if (after) after._previousLine = before;
    else this._lastLine = before;
  }
  private canFollow(line: TextLine | null): boolean {
    // Null is accepted, because it stands for the beginning of the text.
    return !line || (line.validity === TextLineValidity.VALID && line.textBlock === this);
  }
  /**
   * Finds a boundary between characters or words. `least`: the smallest valid index, which is 1 if the search goes
   * backwards.
   */
  private findBoundary(question: BoundaryQuestion, charIndex: int, least: 0 | 1): int {
    const index = toNumber(charIndex) | 0;
    const length = this._content?.rawText?.length ?? 0;
    // For 9 characters the valid range is 0 to 7 forwards and 1 to 8 backwards. For an empty text
    // or a single character no index passes.
    if (index < least || index >= length - 1 + least)
      ErrorManager.rangeError('The supplied index is out of bounds.', 2006);
    return this.__formatContent()[question](index);
  }
  static {
    define(this, 'flash.text.engine::TextBlock', { final: true });
  }
}

/**
 * The index of the character behind the line, which is where the next one begins. Without a line
 * this is 0, the start of the text.
 */
const endOf = (line: TextLine | null): int => (line ? line.textBlockBeginIndex + line.rawTextLength : 0);
/**
 * With `fitSomething` a negative width is allowed as well, but the upper limit still applies.
 */
const isWidth = (width: number, fitSomething: boolean): boolean =>
  (width >= 0 || fitSomething) && width <= TextLine.MAX_LINE_WIDTH;
