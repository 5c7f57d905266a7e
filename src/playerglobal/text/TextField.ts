import { as, define, type int, strict, toNumber, type uint } from '../../kernel/asc';
import type { DisplayObject } from '../display/DisplayObject';
import { requireGiven } from '../display/DisplayObject';
import { InteractiveObject } from '../display/InteractiveObject';
import { Event } from '../events/Event';
import type { MouseEvent } from '../events/inputEvents';
import { Rectangle } from '../geom/Rectangle';
import { getHTML, parseHTML, setHTML } from '../native/text/fieldHTML';
import { TextFieldInternal } from '../native/text/TextFieldInternal';
import { TextFormatManager, updateShift } from '../native/text/TextFormatManager';
import type { TextLine } from '../native/text/TextLine';
import type { TextRange } from '../native/text/TextRange';
import {
  getCharBoundaries,
  getCharIndexAtPoint,
  getLine,
  getLineIndexAtPoint,
  getLineIndexOfChar,
  getLineMetrics,
  getParagraph,
} from '../native/text/textQueries';
import { applyFormat, getCommonFormat, getFormatOfChar } from '../native/text/textRuns';
import { changeFocus, onInteractive, onMouse, replaceSelection, select, setInput } from '../native/text/typing';
import {
  addAccessor,
  type Fields,
  fieldOf,
  flag,
  integer,
  type Members,
  number,
  text,
  unsigned,
} from '../native/utils/values';
import { Font } from './Font';
import { StyleSheet } from './StyleSheet';
import { TextFormat } from './TextFormat';
import type { TextLineMetrics } from './textRecords';

// The properties of text fields. Changes of STORED properties have no immediate effect, those of DRAWN ones require a
// new drawing, and those of LAID_OUT ones a new layout. Lengths are in pixels.
const STORED = [
  flag('multiline'),
  flag('condenseWhite'),
  integer('maxChars', 0),
  flag('mouseWheelEnabled', true),
  // stored, but without effect
  text('antiAliasType', 'normal'),
  text('gridFitType', 'pixel'),
  number('sharpness', 0),
  number('thickness', 0),
  flag('alwaysShowSelection'),
  flag('useRichTextClipboard'),
] as const;
const DRAWN = [
  flag('background'),
  unsigned('backgroundColor', 0xffffff),
  flag('border'),
  unsigned('borderColor', 0),
] as const;
const LAID_OUT = [
  /**
   * "none": the size is fixed. Otherwise it follows the text; "left", "center" or "right" name the part that keeps its
   * position.
   */
  text('autoSize', 'none'),
  flag('wordWrap'),
  flag('displayAsPassword'),
] as const;
const PROPERTIES = [...STORED, ...DRAWN, ...LAID_OUT];

/**
 * The initial values of the fields, except for those that hold an object. Those for `PROPERTIES` are added below. The
 * constructor assigns them all. It runs again on the same object when a timeline reuses that object.
 */
const NEW = {
  _text: '',
  /** The HTML code that the program has assigned. Null if it has assigned plain text. */
  _htmlText: null as string | null,
  _styleSheet: null as StyleSheet | null,
  _width: 100,
  _height: 100,
  _embedFonts: false,
  /** "input" if the player can edit the text, else "dynamic". */
  _type: 'dynamic' as string | null,
  _restrict: null as string | null,
  _scrollH: 0,
  /** The number of the first visible line, beginning with 1. */
  _scrollV: 1,
  /** True while listeners of "scroll" are called. */
  _isDispatchingScroll: false,

  _selectable: true,
  _selectionBeginIndex: 0,
  _selectionEndIndex: 0,
  _caretIndex: 0,
  /** True while the field has the focus and the player can type. */
  _isTextInput: false,
  /** True while the blinking caret is visible. */
  _caretDraw: false,
  _caretInterval: 0,
  /** True while the player selects text with the pointer. */
  _isSelection: false,
  /** The unfinished word of an input method, which the field shows before the caret. Empty: there is none. */
  _composed: '',
  /** What the pointer is over. 0: nothing special, 1: text that can be selected, 2: a link. */
  _cursorType: 0,

  // results of the layout
  /** True if the lines match the current text and formats. */
  _measured: false,
  /** True if `_measured` is true and the field's size and the positions of its lines are up to date, too. */
  _formatted: false,
  /**
   * The distance by which the next layout will move the field, in pixels of its parent. A field with the `autoSize`
   * "right" or "center" moves to the left when it gets wider.
   */
  _shiftX: 0,
  _shiftY: 0,
  /**
   * By how many pixels the next layout will make the field wider, as of the last update of `_shiftX` and `_shiftY`.
   * Only further growth changes them again.
   */
  _countedGrowth: 0,
  /** The visible text. In a password field, this is a row of asterisks. */
  _shownText: '',
  _textWidth: 0,
  _textHeight: 0,
  _maxScrollH: 0,
  _maxScrollV: 1,
};
for (const property of PROPERTIES) (NEW as Fields)[fieldOf(property)] = property.initial();
type State = typeof NEW & Members<(typeof PROPERTIES)[number]>;

export interface TextField extends State {}
/** Displays text that a program or the player can change. The layout is only computed when it is needed. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the constructor sets all of it
export class TextField extends InteractiveObject {
  declare readonly __internal: TextFieldInternal;
  declare multiline: boolean;
  declare condenseWhite: boolean;
  declare maxChars: int;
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
  declare _defaultTextFormat: TextFormat;
  /**
   * Ranges of characters with a format of their own, in order. They stay at the same indexes when the text is edited,
   * so their formats then apply to other characters.
   */
  declare _customRanges: TextRange[];
  declare _lines: TextLine[];
  declare _rect: Rectangle;
  constructor() {
    super();
    Object.assign(this, NEW);
    this._defaultTextFormat = new TextFormat().__validate();
    this._customRanges = [];
    this._lines = [];
    this._rect = new Rectangle();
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
    this.__removeRuns();
    this.__setText(text);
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
    applyFormat(this, given, Math.max(toNumber(beginIndex) | 0, 0), toNumber(endIndex) | 0);
  }
  replaceSelectedText(value: string): void {
    replaceSelection(this, requireGiven(as(value, String), 'text'));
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

  // The next layout may move the field by `_shiftX` and `_shiftY`. `x` and `y` add these distances in advance, so that
  // programs read the same position before and after the layout.
  override get x(): number {
    return super.x + this.__updateShift()._shiftX;
  }
  override set x(value: number) {
    this.__updateShift()._shiftX = 0;
    this.__internal.x = toNumber(value);
  }
  override get y(): number {
    return super.y + this.__updateShift()._shiftY;
  }
  override set y(value: number) {
    this.__updateShift()._shiftY = 0;
    this.__internal.y = toNumber(value);
  }
  override get scaleX(): number {
    return this.__internal.scaleX;
  }
  override set scaleX(value: number) {
    this.__updateShift();
    this.__internal.scaleX = toNumber(value);
  }
  override get rotation(): number {
    return this.__internal.rotation;
  }
  override set rotation(value: number) {
    this.__updateShift();
    this.__internal.rotation = toNumber(value);
  }
  override get width(): number {
    this.__fit();
    return this._width;
  }
  override set width(value: number) {
    if (this.__setSize('_width', toNumber(value))) this.__clearShift();
  }
  override get height(): number {
    this.__fit();
    return this._height;
  }
  override set height(value: number) {
    this.__setSize('_height', toNumber(value));
  }
  __setSize(side: '_width' | '_height', value: number): boolean {
    const isNew = value >= 0 && value < Number.POSITIVE_INFINITY && this.__change(side, value);
    if (isNew) this.__needFormat();
    return isNew;
  }

  // typing and selection

  get type(): string | null {
    return this._type;
  }
  set type(value: string | null) {
    this.__setType(as(value, String));
  }
  override get tabEnabled(): boolean {
    return this.__tabEnabled ?? this._type === 'input';
  }
  get restrict(): string | null {
    return this._restrict;
  }
  set restrict(value: string | null) {
    this._restrict = as(value, String);
  }
  get selectable(): boolean {
    return this._selectable;
  }
  set selectable(value: boolean) {
    if (this.__change('_selectable', Boolean(value)) && this._cursorType < 2)
      this._cursorType = this._selectable ? 1 : 0;
  }
  get selectionBeginIndex(): int {
    return this._selectionBeginIndex;
  }
  get selectionEndIndex(): int {
    return this._selectionEndIndex;
  }
  setSelection(beginIndex: int, endIndex: int): void {
    select(this, toNumber(beginIndex) | 0, toNumber(endIndex) | 0);
  }
  get selectedText(): string {
    return this._text.slice(this._selectionBeginIndex, this._selectionEndIndex);
  }
  get caretIndex(): int {
    return this._caretIndex;
  }

  // scrolling

  get scrollH(): int {
    return this.__format()._scrollH;
  }
  set scrollH(value: int) {
    this.__scrollH(toNumber(value) | 0);
  }
  get scrollV(): int {
    return this.__format()._scrollV;
  }
  set scrollV(value: int) {
    this.__scrollV(toNumber(value) | 0);
  }
  get maxScrollH(): int {
    return this.__format()._maxScrollH;
  }
  get maxScrollV(): int {
    return this.__format()._maxScrollV;
  }
  /** The number of the last line that is completely visible, beginning with 1. */
  get bottomScrollV(): int {
    this.__format();
    let room = this._height - TextFormatManager._GUTTER;
    // Checked before the loop, which may count an empty last line as hidden: `_textHeight` doesn't include that line.
    if (this._textHeight - this.__textFieldY() <= room) return this._lines.length;
    for (let i = this._scrollV - 1; i < this._lines.length; i++) {
      const { _height, _leading } = this._lines[i] as TextLine;
      room -= _height;
      if (room + _leading < 0) return i;
    }
    return this._lines.length;
  }

  // lines and characters

  get numLines(): int {
    return this.__format()._lines.length;
  }
  get textWidth(): number {
    return this.__format()._textWidth;
  }
  get textHeight(): number {
    return this.__format()._textHeight;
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
  __change<K extends keyof State>(key: K, value: State[K]): boolean {
    if (this[key] === value) return false;
    (this as State)[key] = value;
    return true;
  }
  /** Assigns plain text. If the field contained HTML before, its formats are removed. */
  __setText(text: string | null): void {
    const next = text ?? '';
    if (next === this._text) return;
    if (this._htmlText) this.__removeRuns();
    this.__takeText(next);
  }
  /** Assigns the text, and moves the caret and the selection if they are behind its end. */
  __takeText(text: string): void {
    this._text = text;
    this._caretIndex = Math.min(this._caretIndex, text.length);
    this._selectionBeginIndex = Math.min(this._selectionBeginIndex, text.length);
    this._selectionEndIndex = Math.min(this._selectionEndIndex, text.length);
    this.__needFormat();
  }
  __setHTMLText(html: string | null): void {
    setHTML(this, requireGiven(html, 'text'));
  }
  __removeRuns(): void {
    this._htmlText = null;
    if (!this._customRanges.length) return;
    this._customRanges = [];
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
    setInput(this, this.__isKeyboardRequired() && this.stage?.focus === this);
  }
  override __isKeyboardRequired(): boolean {
    return this._type === 'input';
  }
  override __focusChanged(isFocused: boolean): void {
    changeFocus(this, isFocused);
  }
  /** Lets the field handle the event first. Listeners only receive it if the field hasn't consumed it. */
  override __dispatchInteractive(event: Event): boolean {
    return !onInteractive(this, event) || super.__dispatchInteractive(event);
  }
  override __dispatchMouse(event: Event): boolean {
    onMouse(this, event as MouseEvent);
    return super.__dispatchMouse(event);
  }
  __scrollH(value: int): void {
    this.__format();
    this.__scrollTo('_scrollH', value, Math.max(0, Math.min(value, this._maxScrollH)));
  }
  __scrollV(value: int): void {
    this.__format();
    this.__scrollTo('_scrollV', value, Math.max(1, Math.min(value, this._maxScrollV)));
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
  /** The distance by which the text is scrolled to the left, in pixels. */
  __textFieldX(): number {
    return this._scrollH;
  }
  /** The distance by which the text is scrolled up, in pixels. */
  __textFieldY(): number {
    const line = this._scrollV > 1 ? this._lines[this._scrollV - 1] : undefined;
    return line ? line._posY - line._ascent - TextFormatManager._GUTTER : 0;
  }
  /** Updates the layout if `autoSize` is set, because the field's size then depends on it. */
  __fit(): void {
    if (this._autoSize !== 'none') this.__format();
  }
  /**
   * Updates `_shiftX` and `_shiftY`, unless the field was empty at the last layout and still is. Such a field may not
   * move at all: the program can still set `wordWrap` before it adds text, and then the field keeps its position.
   */
  __updateShift(): this {
    if (!this._formatted && (this._text || this._textHeight)) updateShift(this);
    return this;
  }
  __clearShift(): void {
    this._shiftX = this._shiftY = this._countedGrowth = 0;
  }
  /** Moves the field as the next layout would. Must be called before its matrix is read. */
  __settle(): void {
    this.__updateShift();
    if (this._shiftX || this._shiftY) this.__format();
  }
  /** Updates the layout and the field's size if anything has changed. */
  __format(): this {
    if (this._formatted) return this;
    this.__measure();
    this._formatted = true;
    TextFormatManager.updateMetrics(this);
    return this;
  }
  /** Updates the layout if anything has changed, but not the field's size and position. */
  __measure(): this {
    if (this._measured) return this;
    this._measured = true;
    this._shownText = this._displayAsPassword ? this._text.replace(/[^\r\n]/g, '*') : this._text;
    TextFormatManager.format(this);
    return this;
  }
  __needFormat(): void {
    this._measured = this._formatted = false;
    this.__contentIsUpdated();
  }
  __contentIsUpdated(): void {
    this.__internal.__contentIsUpdated();
  }
  static {
    const { __contentIsUpdated, __needFormat } = TextField.prototype;
    for (const v of STORED) addAccessor(this.prototype, v);
    for (const v of DRAWN) addAccessor(this.prototype, v, __contentIsUpdated);
    for (const v of LAID_OUT) addAccessor(this.prototype, v, __needFormat);
    define(this, 'flash.text::TextField', { defaults: NEW });
  }
}
