import { as, define, type int, strict, toNumber, type uint } from '../../kernel/asc';
import type { DisplayObject } from '../display/DisplayObject';
import { requireGiven } from '../display/DisplayObject';
import { InteractiveObject } from '../display/InteractiveObject';
import { Event } from '../events/Event';
import type { MouseEvent } from '../events/inputEvents';
import type { Rectangle } from '../geom/Rectangle';
import { Dirty } from '../native/display/flags';
import { getHTML, parseHTML, setHTML } from '../native/text/fieldHTML';
import { GUTTER, wraps } from '../native/text/LineBreaker';
import { TextFieldInternal } from '../native/text/TextFieldInternal';
import { TextInput } from '../native/text/TextInput';
import { TextLayout } from '../native/text/TextLayout';
import type { TextRange } from '../native/text/TextRange';
import {
  getBottomLine,
  getCharBoundaries,
  getCharIndexAtPoint,
  getLine,
  getLineIndexAtPoint,
  getLineIndexOfChar,
  getLineMetrics,
  getParagraph,
} from '../native/text/textQueries';
import { applyFormat, getCommonFormat, getFormatOfChar } from '../native/text/textRuns';
import { addAccessors, flag, integer, number, text, unsigned } from '../native/utils/values';
import { Font } from './Font';
import { StyleSheet } from './StyleSheet';
import { TextFormat } from './TextFormat';
import type { TextLineMetrics } from './textRecords';

const NO_RANGES: readonly TextRange[] = [];

/**
 * Displays text that a program or the player can change. A change only marks the field, by `__needFormat`. `__format`
 * updates the layout when a program reads its results, or else before the next frame, in which `__internal` draws it.
 */
export class TextField extends InteractiveObject {
  declare readonly __internal: TextFieldInternal;
  declare multiline: boolean;
  declare condenseWhite: boolean;
  declare maxChars: int;
  declare restrict: string | null;
  declare selectable: boolean;
  declare mouseWheelEnabled: boolean;
  declare antiAliasType: string;
  declare gridFitType: string;
  declare sharpness: number;
  declare thickness: number;
  declare alwaysShowSelection: boolean;
  declare useRichTextClipboard: boolean;
  declare background: boolean;
  declare backgroundColor: uint;
  declare border: boolean;
  declare borderColor: uint;
  declare autoSize: string;
  declare wordWrap: boolean;
  declare displayAsPassword: boolean;

  // When a timeline reuses a field, its constructor runs again and resets the following.

  _text = '';
  /** The HTML code that the program has assigned. Null if it has assigned plain text. */
  _htmlText: string | null = null;
  _defaultTextFormat = new TextFormat().__validate();
  /**
   * Ranges of characters with a format of their own, in order. They stay at the same indexes when the text is edited,
   * so their formats then apply to other characters.
   */
  _customRanges = NO_RANGES;
  _styleSheet: StyleSheet | null = null;
  _embedFonts = false;
  _displayAsPassword = false;
  _multiline = false;
  _condenseWhite = false;
  /** "input" if the player can edit the text, else "dynamic". */
  _type: string | null = 'dynamic';
  _restrict: string | null = null;
  _maxChars: int = 0;
  _selectable = true;
  _mouseWheelEnabled = true;

  _background = false;
  _backgroundColor: uint = 0xffffff;
  _border = false;
  _borderColor: uint = 0;

  // lengths in pixels
  _width = 100;
  _height = 100;
  /**
   * "none": the size is fixed. Otherwise it follows the text; "left", "center" or "right" name the part that keeps its
   * position.
   */
  _autoSize: string | null = 'none';
  _wordWrap = false;
  /**
   * The direction in which the next layout moves the field if its width changes: the field's x axis in its parent, as
   * of the last change of the text. A coordinate that was set since then is 0, because it must stay.
   */
  _axisX = 1;
  _axisY = 0;
  /** True if the field had text at its last layout. */
  _hadText = false;
  /** The distance by which the text is scrolled to the left. */
  _scrollH: int = 0;
  /** The number of the first visible line, beginning with 1. */
  _scrollV: int = 1;
  /** True while listeners of "scroll" are called. */
  _isDispatchingScroll = false;

  /** True if the lines match the current text and formats. */
  _measured = false;
  /** True if `_measured` is true and the field's size and the positions of its lines are up to date, too. */
  _formatted = false;
  readonly __layout = new TextLayout(this);
  readonly __input = new TextInput(this);

  // stored, but without effect
  _antiAliasType = 'normal';
  _gridFitType = 'pixel';
  _sharpness = 0;
  _thickness = 0;
  _alwaysShowSelection = false;
  _useRichTextClipboard = false;

  constructor() {
    super();
    this.__needFormat();
  }
  override __createInternal(): TextFieldInternal {
    return new TextFieldInternal(this);
  }
  static isFontCompatible(fontName: string, fontStyle: string): boolean {
    return Font.__findEmbeddedFontByNameAndStyle(fontName, fontStyle) !== null;
  }

  // text and formats

  get text(): string {
    return this._text;
  }
  set text(value: string) {
    const text = requireGiven(as(value, String), 'text');
    if (text !== this._text || this._customRanges.length) this.__setContent(text, NO_RANGES, null);
  }
  get htmlText(): string {
    return getHTML(this);
  }
  set htmlText(value: string) {
    this.__setHTMLText(as(value, String));
  }
  get styleSheet(): StyleSheet | null {
    return this._styleSheet;
  }
  set styleSheet(value: StyleSheet | null) {
    this._styleSheet = strict(value, StyleSheet);
    if (this._htmlText) parseHTML(this, this._htmlText, true);
  }
  get length(): int {
    return this._text.length;
  }
  getRawText(): string {
    return this._text;
  }
  appendText(newText: string): void {
    this.replaceText(this._text.length, this._text.length, newText);
  }
  /** A negative `endIndex` counts from the end of the text. */
  replaceText(beginIndex: int, endIndex: int, newText: string): void {
    const text = requireGiven(as(newText, String), 'text');
    const begin = Math.max(toNumber(beginIndex) | 0, 0);
    this.__setText(this._text.slice(0, begin) + text + this._text.slice(toNumber(endIndex) | 0));
  }
  get defaultTextFormat(): TextFormat {
    return this._defaultTextFormat.__clone();
  }
  /** Only changes the properties that aren't null in the given format. */
  set defaultTextFormat(value: TextFormat) {
    this.__setDefaultTextFormat(requireGiven(strict(value, TextFormat), 'format'));
  }
  getTextFormat(beginIndex: int = -1, endIndex: int = -1): TextFormat {
    return getCommonFormat(this, Math.max(toNumber(beginIndex) | 0, 0), toNumber(endIndex) | 0);
  }
  setTextFormat(format: TextFormat, beginIndex: int = -1, endIndex: int = -1): void {
    const given = requireGiven(strict(format, TextFormat), 'format');
    const ranges = applyFormat(this, given, Math.max(toNumber(beginIndex) | 0, 0), toNumber(endIndex) | 0);
    if (this.__change('_customRanges', ranges)) this.__needFormat();
  }
  replaceSelectedText(value: string): void {
    this.__input.replaceSelection(requireGiven(as(value, String), 'text'));
  }
  get textColor(): uint {
    return this._defaultTextFormat.color;
  }
  set textColor(value: uint) {
    const color = toNumber(value) >>> 0;
    if (color === this.textColor) return;
    this._defaultTextFormat.color = color;
    for (const { _format } of this._customRanges) _format.color = color;
    this.__contentIsUpdated();
  }
  get embedFonts(): boolean {
    return this._embedFonts;
  }
  set embedFonts(value: boolean) {
    if (!this.__change('_embedFonts', Boolean(value))) return;
    this._defaultTextFormat.__setEmbedFonts(this._embedFonts);
    this.__needFormat();
  }

  // position and size

  // When the layout changes the width of a field with the `autoSize` "right" or "center", it moves the field, so that
  // its right edge or its middle stays in place. But a coordinate that was set after the last change of the text stays.
  // `x` and `y` include the move in advance, so that programs read the same position before and after the layout.
  override get x(): number {
    return super.x - this.__nextGrowth() * this._axisX;
  }
  override set x(value: number) {
    this._axisX = 0;
    this.__internal.transform.__setX(toNumber(value));
  }
  override get y(): number {
    return super.y - this.__nextGrowth() * this._axisY;
  }
  override set y(value: number) {
    this._axisY = 0;
    this.__internal.transform.__setY(toNumber(value));
  }
  /** Called after a program has set the matrix. The next layout then doesn't move the field. */
  __keepPosition(): void {
    this._axisX = this._axisY = 0;
  }
  /** Called when the text changes. The next layout then keeps the edge in place, wherever the field was put before. */
  __updateAxis(): void {
    const { a, b } = this.__internal.transform._matrix;
    this._axisX = a;
    this._axisY = b;
  }
  /** Returns by how many pixels the field must extend to the left to have the size of its text. */
  __growthToLeft(): number {
    const share = this._autoSize === 'right' ? 1 : this._autoSize === 'center' ? 0.5 : 0;
    return share && !wraps(this) ? share * (this.__measure().getFullWidth() - this._width) : 0;
  }
  /**
   * Returns by how many pixels the next layout will extend the field to the left. While there is no text, this is 0:
   * the program may still set `wordWrap`, and then the field stays.
   */
  __nextGrowth(): number {
    return this._formatted || this.__isBlank() ? 0 : this.__growthToLeft();
  }
  __isBlank(): boolean {
    return !this._text && !this._hadText;
  }
  /** Updates the layout if that moves the field. Must be called before its matrix is read. */
  __settle(): void {
    if ((this._axisX || this._axisY) && this.__nextGrowth()) this.__format();
  }
  /** Updates the layout if `autoSize` is set, because the field's size then depends on it. */
  __fit(): void {
    if (this._autoSize !== 'none') this.__format();
  }
  override get width(): number {
    this.__fit();
    return this._width;
  }
  override set width(value: number) {
    this.__setSize('_width', toNumber(value));
  }
  override get height(): number {
    this.__fit();
    return this._height;
  }
  override set height(value: number) {
    this.__setSize('_height', toNumber(value));
  }
  __setSize(side: '_width' | '_height', value: number): void {
    if (value >= 0 && value < Number.POSITIVE_INFINITY && this.__change(side, value)) this.__needFormat();
  }

  // typing and selection

  get type(): string | null {
    return this._type;
  }
  set type(value: string | null) {
    this.__setType(as(value, String));
  }
  /** What the pointer is over. 0: nothing special, 1: text that can be selected, 2: a link. */
  get _cursorType(): int {
    return this.__input.isOverLink ? 2 : this._selectable ? 1 : 0;
  }
  override get tabEnabled(): boolean {
    return this.__tabEnabled ?? this._type === 'input';
  }
  get selectionBeginIndex(): int {
    return this.__input.selectionBegin;
  }
  get selectionEndIndex(): int {
    return this.__input.selectionEnd;
  }
  setSelection(beginIndex: int, endIndex: int): void {
    this.__input.select(toNumber(beginIndex) | 0, toNumber(endIndex) | 0);
  }
  get selectedText(): string {
    return this._text.slice(this.__input.selectionBegin, this.__input.selectionEnd);
  }
  get caretIndex(): int {
    return this.__input.caretIndex;
  }

  // scrolling

  get scrollH(): int {
    this.__format();
    return this._scrollH;
  }
  set scrollH(value: int) {
    this.__scrollH(toNumber(value) | 0);
  }
  get scrollV(): int {
    this.__format();
    return this._scrollV;
  }
  set scrollV(value: int) {
    this.__scrollV(toNumber(value) | 0);
  }
  get maxScrollH(): int {
    return this.__format().maxScrollH;
  }
  get maxScrollV(): int {
    return this.__format().maxScrollV;
  }
  /** The number of the last line that is completely visible, beginning with 1. */
  get bottomScrollV(): int {
    return getBottomLine(this);
  }

  // lines and characters

  get numLines(): int {
    return this.__format().lines.length;
  }
  get textWidth(): number {
    return this.__format().textWidth;
  }
  get textHeight(): number {
    return this.__format().textHeight;
  }
  getLineIndexOfChar(charIndex: int): int {
    return getLineIndexOfChar(this, toNumber(charIndex) | 0);
  }
  getLineLength(lineIndex: int): int {
    return getLine(this, toNumber(lineIndex) | 0).getLength();
  }
  getLineOffset(lineIndex: int): int {
    return getLine(this, toNumber(lineIndex) | 0)._start;
  }
  getLineText(lineIndex: int): string {
    return getLine(this, toNumber(lineIndex) | 0).getText(this._text);
  }
  getLineMetrics(lineIndex: int): TextLineMetrics {
    return getLineMetrics(this, toNumber(lineIndex) | 0);
  }
  getFirstCharInParagraph(charIndex: int): int {
    return getParagraph(this, toNumber(charIndex) | 0)?.start ?? -1;
  }
  getParagraphLength(charIndex: int): int {
    const paragraph = getParagraph(this, toNumber(charIndex) | 0);
    return paragraph ? paragraph.end - paragraph.start : -1;
  }
  getCharBoundaries(charIndex: int): Rectangle | null {
    return getCharBoundaries(this, toNumber(charIndex) | 0);
  }
  getCharIndexAtPoint(x: number, y: number): int {
    return getCharIndexAtPoint(this, toNumber(x), toNumber(y));
  }
  getLineIndexAtPoint(x: number, y: number): int {
    return getLineIndexAtPoint(this, toNumber(x), toNumber(y));
  }
  getImageReference(_id: string): DisplayObject | null {
    return null;
  }

  get textInteractionMode(): string {
    return 'normal';
  }
  override toString(): string {
    return '[object TextField]';
  }

  // methods for the engine

  /** Sets a field of this object. Returns false if it had this value already. */
  __change<K extends '_type' | '_embedFonts' | '_customRanges' | '_width' | '_height'>(
    key: K,
    value: this[K],
  ): boolean {
    if (this[key] === value) return false;
    this[key] = value;
    return true;
  }
  /** Assigns plain text. If the field contained HTML before, its formats are removed. */
  __setText(text: string | null): void {
    const next = text ?? '';
    if (next !== this._text) this.__setContent(next, this._htmlText ? NO_RANGES : this._customRanges, null);
  }
  __setHTMLText(html: string | null): void {
    setHTML(this, requireGiven(html, 'text'));
  }
  /** Replaces the text and its formats. `html`: the code from which they were read, or null. */
  __setContent(text: string, ranges: readonly TextRange[], html: string | null): void {
    this._text = text;
    this._customRanges = ranges;
    this._htmlText = html;
    this.__input.limitTo(text.length);
    this.__needFormat();
  }
  __setDefaultTextFormat(format: TextFormat): void {
    this._defaultTextFormat.__copyFrom(format).__setEmbedFonts(this._embedFonts);
    this.__needFormat();
  }
  __getTextFormatOfChar(index: int): TextFormat {
    return getFormatOfChar(this, index);
  }
  __setType(type: string | null): void {
    if (!this.__change('_type', type)) return;
    this.__needFormat(); // the height of an empty field depends on whether the player can edit it
    this.__input.setActive(this.__isKeyboardRequired() && this.stage?.focus === this);
  }
  override __isKeyboardRequired(): boolean {
    return this._type === 'input';
  }
  override __focusChanged(isFocused: boolean): void {
    this.__input.onFocus(isFocused);
  }
  /** Lets the field handle the event first. Listeners only receive it if the field hasn't consumed it. */
  override __dispatchInteractive(event: Event): boolean {
    return !this.__input.onInteractive(event) || super.__dispatchInteractive(event);
  }
  override __dispatchMouse(event: Event): boolean {
    this.__input.onMouse(event as MouseEvent);
    return super.__dispatchMouse(event);
  }
  __scrollH(value: int): void {
    this.__scrollTo('_scrollH', value, Math.max(0, Math.min(value, this.__format().maxScrollH)));
  }
  __scrollV(value: int): void {
    this.__scrollTo('_scrollV', value, Math.max(1, Math.min(value, this.__format().maxScrollV)));
  }
  /**
   * Scrolls to `possible`, the valid position that is closest to `wanted`. Dispatches "scroll" even if the position is
   * unchanged, except when called by a listener of this event.
   */
  __scrollTo(key: '_scrollH' | '_scrollV', wanted: int, possible: int): void {
    if (wanted === this[key] || (possible === this[key] && this._isDispatchingScroll)) return;
    this[key] = possible;
    this._isDispatchingScroll = true;
    this.dispatchEvent(new Event(Event.SCROLL));
    this._isDispatchingScroll = false;
    this.__contentIsUpdated();
  }
  /** The distance by which the text is scrolled up, in pixels. */
  __textFieldY(): number {
    const line = this._scrollV > 1 ? this.__layout.lines[this._scrollV - 1] : undefined;
    return line ? line._posY - line._ascent - GUTTER : 0;
  }
  /** Called after changes that affect the lines or the size of the field. */
  __needFormat(): void {
    this._measured = this._formatted = false;
    if (this._autoSize !== 'none') this.__updateAxis();
    this.__contentIsUpdated();
  }
  /**
   * Returns the layout. If anything has changed, first updates it, and with it the size, position and scrolling of the
   * field.
   */
  __format(): TextLayout {
    if (this._formatted) return this.__layout;
    const layout = this.__measure();
    const growth = this.__growthToLeft();
    if (growth && this.__isBlank()) this.__updateAxis(); // without text, the edge counts, not the position that was set
    this._formatted = true;
    this._hadText = this._text !== '';
    if (this._autoSize && this._autoSize !== 'none') {
      this._height = layout.textHeight + 2 * GUTTER;
      if (!wraps(this)) this._width = layout.getFullWidth();
    }
    layout.align();
    // if the text has become shorter, scrolls back to its end
    this._scrollV = Math.min(this._scrollV, layout.maxScrollV);
    this._scrollH = Math.min(this._scrollH, layout.maxScrollH);
    // called last, because it notifies code that may measure the field
    if (growth) this.__internal.__moveBy(-growth * this._axisX, -growth * this._axisY);
    return layout;
  }
  /** Returns the layout with the current lines, but doesn't update the size and position of the field. */
  __measure(): TextLayout {
    if (!this._measured) this.__layout.measure();
    this._measured = true;
    return this.__layout;
  }
  __contentIsUpdated(): void {
    this.__setDirty(Dirty.CONTENT);
  }
  static {
    const { __contentIsUpdated, __needFormat } = TextField.prototype;
    addAccessors(this.prototype, {
      multiline: flag(),
      condenseWhite: flag(),
      restrict: text(null),
      maxChars: integer(0),
    });
    addAccessors(this.prototype, { selectable: flag(), mouseWheelEnabled: flag(), alwaysShowSelection: flag() });
    addAccessors(this.prototype, { useRichTextClipboard: flag(), antiAliasType: text(null), gridFitType: text(null) });
    addAccessors(this.prototype, { sharpness: number(0), thickness: number(0) });
    addAccessors(
      this.prototype,
      { background: flag(), border: flag(), backgroundColor: unsigned(0), borderColor: unsigned(0) },
      __contentIsUpdated,
    );
    addAccessors(this.prototype, { autoSize: text(null), wordWrap: flag(), displayAsPassword: flag() }, __needFormat);
    define(this, 'flash.text::TextField');
  }
}
