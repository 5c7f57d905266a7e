/*
 * Turns the properties and methods of a text field into calls on one `TextContent`, which is
 * reached through `__internal`. Setters first convert what a program passes: `as` or `strict` for
 * strings and objects, `toNumber` for numbers, `Boolean` for flags. They then store the value
 * directly or hand it to a method such as `setLayoutProperty`. Getters that depend on the lines
 * ask for the layout first, so they can be read right after a change. Selection and events go to
 * the `input` object of the content, which handles an event before listeners do.
 */
import { as, define, type int, strict, toNumber, type uint } from '../../kernel/asc';
import { type DisplayObject, requireGiven } from '../display/DisplayObject';
import { InteractiveObject } from '../display/InteractiveObject';
import type { Event } from '../events/Event';
import type { MouseEvent } from '../events/inputEvents';
import type { Rectangle } from '../geom/Rectangle';
import { getHTML, parseHTML, setHTML } from '../native/text/fieldHTML';
import type { TextContent } from '../native/text/TextContent';
import { TextFieldInternal } from '../native/text/TextFieldInternal';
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
import { getCommonFormat } from '../native/text/textRuns';
import { MouseCursor } from '../ui/MouseCursor';
import { Font } from './Font';
import { StyleSheet } from './StyleSheet';
import { TextFormat } from './TextFormat';
import type { TextLineMetrics } from './textRecords';

/** The mouse cursor for each value of `_cursorType`. */
const CURSORS = [null, MouseCursor.IBEAM, MouseCursor.BUTTON];

/**
 * Displays text that a program or the player can change. `TextContent` holds the state of the field, and updates the
 * layout when it is needed.
 */
export class TextField extends InteractiveObject {
  /**
   * `declare` narrows the type without creating a field. A real field could overwrite the object
   * that the base class has stored under this name.
   */
  declare readonly __internal: TextFieldInternal;
  override __createInternal(): TextFieldInternal {
    return new TextFieldInternal(this);
  }
  get __content(): TextContent {
    return this.__internal.__content;
  }
  /**
   * Looks among the embedded fonts, so the name of a device font alone doesn't make this true.
   */
  static isFontCompatible(fontName: string, fontStyle: string): boolean {
    return Font.__findEmbeddedFontByNameAndStyle(fontName, fontStyle) !== null;
  }

  // text and formats

  get text(): string {
    return this.__content.text;
  }
  /**
   * The null check comes after the conversion, so it also covers a value for which `as` returns
   * null.
   */
  set text(value: string) {
    this.__content.setText(requireGiven(as(value, String), 'text'));
  }
  get htmlText(): string {
    return getHTML(this.__content);
  }
  set htmlText(value: string) {
    setHTML(this.__content, requireGiven(as(value, String), 'text'));
  }
  get styleSheet(): StyleSheet | null {
    return this.__content.styleSheet;
  }
  /**
   * The sheet must be stored before the HTML is parsed again, because the parser receives only the
   * content and reads the styles from there. Without HTML there is nothing to parse, and a plain
   * text stays as it is.
   */
  set styleSheet(value: StyleSheet | null) {
    const content = this.__content;
    content.styleSheet = strict(value, StyleSheet);
    if (content.htmlText) parseHTML(content, content.htmlText, true);
  }
  get condenseWhite(): boolean {
    return this.__content.condenseWhite;
  }
  set condenseWhite(value: boolean) {
    this.__content.condenseWhite = Boolean(value);
  }
  get multiline(): boolean {
    return this.__content.multiline;
  }
  set multiline(value: boolean) {
    this.__content.multiline = Boolean(value);
  }
  get displayAsPassword(): boolean {
    return this.__content.displayAsPassword;
  }
  /**
   * Goes through `setLayoutProperty`, unlike `multiline` or `condenseWhite`, which are plain
   * assignments: replacing the letters changes the width of the lines.
   */
  set displayAsPassword(value: boolean) {
    this.__content.setLayoutProperty('displayAsPassword', Boolean(value));
  }
  /**
   * Counts UTF-16 units, as do the indices in this class. A character outside the basic plane,
   * such as most emoji, therefore counts as 2.
   */
  get length(): int {
    return this.__content.text.length;
  }
  getRawText(): string {
    return this.__content.text;
  }
  /**
   * Begin and end are both the current length, so nothing is removed: with 'abc' the call is
   * `replaceText(3, 3, newText)`, and the part after the new text is empty.
   */
  appendText(newText: string): void {
    this.replaceText(this.length, this.length, newText);
  }
  /** A negative `endIndex` counts from the end of the text. */
  replaceText(beginIndex: int, endIndex: int, newText: string): void {
    const given = requireGiven(as(newText, String), 'text');
    // Unlike the end, a negative begin is raised to 0. Otherwise `slice(0, begin)` would count it
    // from the end of the text.
    const begin = Math.max(toNumber(beginIndex) | 0, 0);
    const { text } = this.__content;
    // With the text 'abcdef', replacing 1 to 3 by 'X' gives 'a' + 'X' + 'def'. With -1 as the end,
    // only 'f' is kept after the 'X'. An end beyond the text keeps nothing.
    this.__content.edit(text.slice(0, begin) + given + text.slice(toNumber(endIndex) | 0));
  }
  /**
   * Hands out a clone. Changing a property of the returned format has no effect on the field until
   * the format is assigned again.
   */
  get defaultTextFormat(): TextFormat {
    return this.__content.defaultTextFormat.__clone();
  }
  /** Only changes the properties that aren't null in the given format. */
  set defaultTextFormat(value: TextFormat) {
    this.__content.setDefaultFormat(requireGiven(strict(value, TextFormat), 'format'));
  }
  /**
   * The defaults are treated differently: a begin of -1 becomes 0, but an end of -1 is passed on
   * unchanged, and `getCommonFormat` has to interpret it. `setTextFormat` follows the same rule.
   */
  getTextFormat(beginIndex: int = -1, endIndex: int = -1): TextFormat {
    return getCommonFormat(this.__content, Math.max(toNumber(beginIndex) | 0, 0), toNumber(endIndex) | 0);
  }
  setTextFormat(format: TextFormat, beginIndex: int = -1, endIndex: int = -1): void {
    const given = requireGiven(strict(format, TextFormat), 'format');
    this.__content.setFormat(given, Math.max(toNumber(beginIndex) | 0, 0), toNumber(endIndex) | 0);
  }
  /**
   * Reads the colour of the default format, which can differ from that of letters that were
   * formatted with `setTextFormat`.
   */
  get textColor(): uint {
    return this.__content.defaultTextFormat.color;
  }
  /**
   * `>>> 0` makes the number unsigned: -1 becomes 0xffffffff, where `| 0` would leave it negative.
   */
  set textColor(value: uint) {
    this.__content.setColor(toNumber(value) >>> 0);
  }
  get embedFonts(): boolean {
    return this.__content.embedFonts;
  }
  set embedFonts(value: boolean) {
    this.__content.setEmbedFonts(Boolean(value));
  }

  // position and size

  override get x(): number {
    return this.__content.getX();
  }
  override set x(value: number) {
    this.__content.setX(toNumber(value));
  }
  override get y(): number {
    return this.__content.getY();
  }
  override set y(value: number) {
    this.__content.setY(toNumber(value));
  }
  /**
   * `fit()` supplies the size, so that a field with `autoSize` reports the size for its current
   * text and not one from before the last change.
   */
  override get width(): number {
    return this.__content.fit().width;
  }
  override set width(value: number) {
    this.__setSize('width', toNumber(value));
  }
  override get height(): number {
    return this.__content.fit().height;
  }
  override set height(value: number) {
    this.__setSize('height', toNumber(value));
  }
  /**
   * Ignores a size that can't be used and keeps the previous one. Negative numbers and infinity
   * fail the comparisons, and so does NaN, since every comparison with it is false. 0 is accepted.
   */
  __setSize(side: 'width' | 'height', value: number): void {
    if (value >= 0 && value < Number.POSITIVE_INFINITY) this.__content.setLayoutProperty(side, value);
  }
  get autoSize(): string | null {
    return this.__content.autoSize;
  }
  set autoSize(value: string | null) {
    this.__content.setLayoutProperty('autoSize', as(value, String));
  }
  get wordWrap(): boolean {
    return this.__content.wordWrap;
  }
  set wordWrap(value: boolean) {
    this.__content.setLayoutProperty('wordWrap', Boolean(value));
  }

  // background and border

  get background(): boolean {
    return this.__content.background;
  }
  /**
   * The background and the border go through `setDrawingProperty`, while properties that can move
   * lines, such as `wordWrap`, go through `setLayoutProperty`. A new property has to use the one
   * that matches its effect.
   */
  set background(value: boolean) {
    this.__content.setDrawingProperty('background', Boolean(value));
  }
  get backgroundColor(): uint {
    return this.__content.backgroundColor;
  }
  set backgroundColor(value: uint) {
    this.__content.setDrawingProperty('backgroundColor', toNumber(value) >>> 0);
  }
  get border(): boolean {
    return this.__content.border;
  }
  set border(value: boolean) {
    this.__content.setDrawingProperty('border', Boolean(value));
  }
  get borderColor(): uint {
    return this.__content.borderColor;
  }
  set borderColor(value: uint) {
    this.__content.setDrawingProperty('borderColor', toNumber(value) >>> 0);
  }

  // typing and selection

  get type(): string | null {
    return this.__content.type;
  }
  set type(value: string | null) {
    this.__content.setType(as(value, String));
  }
  get restrict(): string | null {
    return this.__content.restrict;
  }
  set restrict(value: string | null) {
    this.__content.restrict = as(value, String);
  }
  get maxChars(): int {
    return this.__content.maxChars;
  }
  /**
   * `| 0` cuts off the fraction and turns NaN into 0, so 2.9 becomes 2. Negative numbers pass
   * through.
   */
  set maxChars(value: int) {
    this.__content.maxChars = toNumber(value) | 0;
  }
  get selectable(): boolean {
    return this.__content.selectable;
  }
  set selectable(value: boolean) {
    this.__content.selectable = Boolean(value);
  }
  /** What the pointer is over. 0: nothing special, 1: text that can be selected, 2: a link. */
  get _cursorType(): int {
    const { input, selectable } = this.__content;
    // The link is tested first, so a link inside a selectable text gives 2. The result is also an
    // index into `CURSORS`, so both have to change together.
    return input.isOverLink ? 2 : selectable ? 1 : 0;
  }
  /**
   * A value that was set explicitly wins, even if it is false, because `??` falls through only for
   * null and undefined. Otherwise just input fields can be reached with the tab key.
   */
  override get tabEnabled(): boolean {
    return this.__tabEnabled ?? this.type === 'input';
  }
  get selectionBeginIndex(): int {
    return this.__content.input.selectionBegin;
  }
  get selectionEndIndex(): int {
    return this.__content.input.selectionEnd;
  }
  setSelection(beginIndex: int, endIndex: int): void {
    this.__content.input.select(toNumber(beginIndex) | 0, toNumber(endIndex) | 0);
  }
  get selectedText(): string {
    return this.__content.input.selectedText;
  }
  replaceSelectedText(value: string): void {
    this.__content.input.replaceSelection(requireGiven(as(value, String), 'text'));
  }
  get caretIndex(): int {
    return this.__content.input.caretIndex;
  }

  // scrolling

  get scrollH(): int {
    // Called for its effect, not its result: it brings the layout up to date. Without it the
    // position could still belong to the text before the last change. `scrollV` needs the same
    // order.
    this.__content.getLayout();
    return this.__content.scrollH;
  }
  set scrollH(value: int) {
    this.__content.scrollToX(toNumber(value) | 0);
  }
  get scrollV(): int {
    this.__content.getLayout();
    return this.__content.scrollV;
  }
  set scrollV(value: int) {
    this.__content.scrollToLine(toNumber(value) | 0);
  }
  get mouseWheelEnabled(): boolean {
    return this.__content.mouseWheelEnabled;
  }
  set mouseWheelEnabled(value: boolean) {
    this.__content.mouseWheelEnabled = Boolean(value);
  }
  get maxScrollH(): int {
    return this.__content.getLayout().maxScrollH;
  }
  get maxScrollV(): int {
    return this.__content.getLayout().maxScrollV;
  }
  /** The number of the last line that is completely visible, beginning with 1. */
  get bottomScrollV(): int {
    return getBottomLine(this.__content);
  }

  // lines and characters

  get numLines(): int {
    return this.__content.getLayout().lines.length;
  }
  get textWidth(): number {
    return this.__content.getLayout().textWidth;
  }
  get textHeight(): number {
    return this.__content.getLayout().textHeight;
  }
  getLineIndexOfChar(charIndex: int): int {
    return getLineIndexOfChar(this.__content, toNumber(charIndex) | 0);
  }
  getLineLength(lineIndex: int): int {
    return getLine(this.__content, toNumber(lineIndex) | 0).getLength();
  }
  getLineOffset(lineIndex: int): int {
    return getLine(this.__content, toNumber(lineIndex) | 0)._start;
  }
  /**
   * A line knows its range but not its letters, so it needs the whole text to cut its part from.
   */
  getLineText(lineIndex: int): string {
    return getLine(this.__content, toNumber(lineIndex) | 0).getText(this.__content.text);
  }
  getLineMetrics(lineIndex: int): TextLineMetrics {
    return getLineMetrics(this.__content, toNumber(lineIndex) | 0);
  }
  /**
   * `??` matters here: the first paragraph starts at 0, and `||` would turn that into -1, which
   * stands for a missing paragraph.
   */
  getFirstCharInParagraph(charIndex: int): int {
    return getParagraph(this.__content, toNumber(charIndex) | 0)?.start ?? -1;
  }
  /**
   * The object is tested and not the length, so an empty paragraph gives 0 and a missing one -1. A
   * paragraph from 6 to 10 has the length 4.
   */
  getParagraphLength(charIndex: int): int {
    const paragraph = getParagraph(this.__content, toNumber(charIndex) | 0);
    return paragraph ? paragraph.end - paragraph.start : -1;
  }
  getCharBoundaries(charIndex: int): Rectangle | null {
    return getCharBoundaries(this.__content, toNumber(charIndex) | 0);
  }
  getCharIndexAtPoint(x: number, y: number): int {
    return getCharIndexAtPoint(this.__content, toNumber(x), toNumber(y));
  }
  getLineIndexAtPoint(x: number, y: number): int {
    return getLineIndexAtPoint(this.__content, toNumber(x), toNumber(y));
  }
  /**
   * The lookup isn't implemented: the result is null for every id.
   */
  getImageReference(_id: string): DisplayObject | null {
    return null;
  }

  // properties that are stored, but have no effect

  get alwaysShowSelection(): boolean {
    return this.__content.alwaysShowSelection;
  }
  set alwaysShowSelection(value: boolean) {
    this.__content.alwaysShowSelection = Boolean(value);
  }
  get antiAliasType(): string | null {
    return this.__content.antiAliasType;
  }
  set antiAliasType(value: string | null) {
    this.__content.antiAliasType = as(value, String);
  }
  get gridFitType(): string | null {
    return this.__content.gridFitType;
  }
  set gridFitType(value: string | null) {
    this.__content.gridFitType = as(value, String);
  }
  get sharpness(): number {
    return this.__content.sharpness;
  }
  set sharpness(value: number) {
    this.__content.sharpness = toNumber(value);
  }
  get thickness(): number {
    return this.__content.thickness;
  }
  set thickness(value: number) {
    this.__content.thickness = toNumber(value);
  }
  get useRichTextClipboard(): boolean {
    return this.__content.useRichTextClipboard;
  }
  set useRichTextClipboard(value: boolean) {
    this.__content.useRichTextClipboard = Boolean(value);
  }
  get textInteractionMode(): string {
    return 'normal';
  }
  override toString(): string {
    return '[object TextField]';
  }

  // methods for the engine

  override __isKeyboardRequired(): boolean {
    return this.__isTextInput();
  }
  /**
   * Compares the type exactly, so null or any other string means that the field takes no typing.
   * `__isKeyboardRequired` gives the same answer.
   */
  override __isTextInput(): boolean {
    return this.type === 'input';
  }
  override __getCursor(): string | null {
    // Index 0 already yields null. The `?? null` only guards against an index without an entry,
    // which would give undefined.
    return CURSORS[this._cursorType] ?? null;
  }
  override __focusChanged(isFocused: boolean): void {
    this.__content.input.onFocus(isFocused);
  }
  /** Lets the field handle the event first. Listeners only receive it if the field hasn't consumed it. */
  override __dispatchInteractive(event: Event): boolean {
    // If `onInteractive` returns false, the event is consumed: the left side is true, and `super`
    // isn't called. If it returns true, the result is that of the normal dispatch.
    return !this.__content.input.onInteractive(event) || super.__dispatchInteractive(event);
  }
  /**
   * Unlike in `__dispatchInteractive`, the result of the input handler isn't used, so listeners
   * receive the mouse event in either case. They run after the handler and see the selection it
   * has left.
   */
  override __dispatchMouse(event: Event): boolean {
    this.__content.input.onMouse(event as MouseEvent);
    return super.__dispatchMouse(event);
  }
  /**
   * Runs once, when the class is evaluated, and links it to its qualified ActionScript name.
   */
  static {
    define(this, 'flash.text::TextField');
  }
}
