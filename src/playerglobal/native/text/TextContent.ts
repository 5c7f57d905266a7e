import type { int, uint } from '../../../kernel/asc';
import { Event } from '../../events/Event';
import type { StyleSheet } from '../../text/StyleSheet';
import { TextFormat } from '../../text/TextFormat';
import { Dirty } from '../display/changes';
import { GUTTER } from './LineBreaker';
import type { TextFieldInternal } from './TextFieldInternal';
import { TextInput } from './TextInput';
import { TextLayout } from './TextLayout';
import type { TextRange } from './TextRange';
import { applyFormat } from './textRuns';

/** Fields that are narrower than this, in pixels, don't wrap their text. */
const MIN_WRAP_WIDTH = 4;
const NO_RANGES: readonly TextRange[] = [];

/**
 * The whole state of a text field: what programs set by the properties of `TextField`, which have the same names here,
 * and the layout that follows from it. When a timeline reuses a field, the field gets a new `TextContent`.
 *
 * A change only marks the field. `getLayout` updates the layout when its results are needed: when a program reads them,
 * or else before the next frame, in which `TextFieldInternal` draws the field. The size and position of a field with
 * `autoSize` depend on the layout, too: call `fit` before reading the size, and `settle` before reading the matrix.
 */
export class TextContent {
  text = '';
  /** The HTML code that the program has assigned. Null if it has assigned plain text. */
  htmlText: string | null = null;
  readonly defaultTextFormat = new TextFormat().__validate();
  /**
   * Ranges of characters with a format of their own, in order. They stay at the same indexes when the text is edited,
   * so their formats then apply to other characters.
   */
  customRanges = NO_RANGES;
  styleSheet: StyleSheet | null = null;
  embedFonts = false;
  displayAsPassword = false;
  multiline = false;
  condenseWhite = false;

  /** "input" if the player can edit the text, else "dynamic". */
  type: string | null = 'dynamic';
  restrict: string | null = null;
  maxChars: int = 0;
  selectable = true;
  mouseWheelEnabled = true;
  readonly input = new TextInput(this);

  background = false;
  backgroundColor: uint = 0xffffff;
  border = false;
  borderColor: uint = 0;

  // lengths in pixels
  width = 100;
  height = 100;
  /**
   * "none": the size is fixed. Otherwise it follows the text; "left", "center" or "right" name the part that keeps its
   * position.
   */
  autoSize: string | null = 'none';
  wordWrap = false;
  /** The distance by which the text is scrolled to the left. */
  scrollH: int = 0;
  /** The number of the first visible line, beginning with 1. */
  scrollV: int = 1;
  /** True while listeners of "scroll" are called. */
  private isDispatchingScroll = false;

  private readonly layout = new TextLayout(this);
  /** True if the lines of the layout match the text, the formats and the width. */
  private areLinesValid = false;
  /** True if the whole layout is up to date, and with it the size, position and scrolling of the field. */
  private isLayoutValid = false;
  /** True if the field had text at its last layout. */
  private hadText = false;
  /**
   * The direction in which the next layout moves the field if its width changes: the field's x axis in its parent, as
   * of the last change of the text. A coordinate that was set since then is 0, because it must stay.
   */
  private axisX = 1;
  private axisY = 0;

  // stored, but without effect
  antiAliasType: string | null = 'normal';
  gridFitType: string | null = 'pixel';
  sharpness = 0;
  thickness = 0;
  alwaysShowSelection = false;
  useRichTextClipboard = false;

  constructor(readonly owner: TextFieldInternal) {}

  // changes

  /** Must be called after changes that affect the lines or the size of the field. */
  invalidateLayout(): void {
    this.areLinesValid = this.isLayoutValid = false;
    if (this.autoSize !== 'none') this.updateAxis();
    this.invalidateDrawing();
  }
  /** Must be called after changes that affect only how the field is drawn. */
  invalidateDrawing(): void {
    this.owner.__setDirty(Dirty.CONTENT);
  }
  /** Sets a property that affects the lines or the size of the field. */
  setLayoutProperty<K extends 'autoSize' | 'customRanges' | 'displayAsPassword' | 'height' | 'width' | 'wordWrap'>(
    key: K,
    value: this[K],
  ): void {
    if (this[key] === value) return;
    this[key] = value;
    this.invalidateLayout();
  }
  /** Sets a property that affects only how the field is drawn. */
  setDrawingProperty<K extends 'background' | 'backgroundColor' | 'border' | 'borderColor'>(
    key: K,
    value: this[K],
  ): void {
    if (this[key] === value) return;
    this[key] = value;
    this.invalidateDrawing();
  }
  /** Replaces the text and its formats. `html`: the code from which they were read, or null. */
  replace(text: string, ranges = NO_RANGES, html: string | null = null): void {
    this.text = text;
    this.customRanges = ranges;
    this.htmlText = html;
    this.input.limitTo(text.length);
    this.invalidateLayout();
  }
  /** Sets the text. All characters get the default format. */
  setText(text: string): void {
    if (text !== this.text || this.customRanges.length) this.replace(text);
  }
  /** Changes the text, but keeps the formats, unless they were read from HTML. */
  edit(text: string): void {
    if (text !== this.text) this.replace(text, this.htmlText ? NO_RANGES : this.customRanges);
  }
  /** Changes the properties of the default format that aren't null in `format`. */
  setDefaultFormat(format: TextFormat): void {
    this.defaultTextFormat.__copyFrom(format).__setEmbedFonts(this.embedFonts);
    this.invalidateLayout();
  }
  setFormat(format: TextFormat, begin: int, end: int): void {
    this.setLayoutProperty('customRanges', applyFormat(this, format, begin, end));
  }
  /** Replaces all colours, also those of single characters, but only if the default colour changes. */
  setColor(color: uint): void {
    if (color === this.defaultTextFormat.color) return;
    this.defaultTextFormat.color = color;
    for (const { _format } of this.customRanges) _format.color = color;
    this.invalidateDrawing();
  }
  setEmbedFonts(value: boolean): void {
    if (value === this.embedFonts) return;
    this.embedFonts = value;
    this.defaultTextFormat.__setEmbedFonts(value);
    this.invalidateLayout();
  }
  setType(type: string | null): void {
    if (type === this.type) return;
    this.type = type;
    this.invalidateLayout(); // the height of an empty field depends on whether the player can edit it
    const field = this.owner.__external;
    this.input.setActive(type === 'input' && field.stage?.focus === field);
  }

  // layout

  /**
   * Returns the layout. If anything has changed, first updates it, and with it the size, position and scrolling of the
   * field.
   */
  getLayout(): TextLayout {
    if (!this.isLayoutValid) this.updateLayout();
    return this.layout;
  }
  private updateLayout(): void {
    this.updateLines();
    const { layout } = this;
    const growth = this.getGrowthToLeft();
    if (growth && this.isBlank()) this.updateAxis(); // without text, the edge counts, not the position that was set
    this.isLayoutValid = true;
    this.hadText = this.text !== '';
    if (this.autoSize && this.autoSize !== 'none') {
      this.height = layout.textHeight + 2 * GUTTER;
      if (!this.wrapsLines()) this.width = layout.getFullWidth();
    }
    layout.align();
    // if the text has become shorter, scrolls back to its end
    this.scrollV = Math.min(this.scrollV, layout.maxScrollV);
    this.scrollH = Math.min(this.scrollH, layout.maxScrollH);
    if (!growth || !(this.axisX || this.axisY)) return;
    const { transform } = this.owner;
    const { tx, ty } = transform._matrix;
    // last, because it notifies code that may measure the field
    transform.__moveTo(tx - growth * this.axisX, ty - growth * this.axisY);
  }
  /** Updates the lines, but not the size and position of the field. */
  private updateLines(): void {
    if (!this.areLinesValid) this.layout.measure();
    this.areLinesValid = true;
  }
  /** Returns true if lines that are longer than the field are wrapped. */
  wrapsLines(): boolean {
    return this.wordWrap && this.width >= MIN_WRAP_WIDTH;
  }
  /** Updates `width` and `height` if they follow the text, and returns this object. */
  fit(): this {
    if (this.autoSize !== 'none') this.getLayout();
    return this;
  }

  // When the layout changes the width of a field with the `autoSize` "right" or "center", it moves the field, so that
  // its right edge or its middle stays in place. But a coordinate that was set after the last change of the text stays.
  // `getX` and `getY` include the move in advance, so that programs read the same position before and after the layout.

  getX(): number {
    return (this.owner.__transform?._matrix.tx ?? 0) - this.getNextGrowth() * this.axisX;
  }
  setX(value: number): void {
    this.axisX = 0;
    this.owner.transform.__setX(value);
  }
  getY(): number {
    return (this.owner.__transform?._matrix.ty ?? 0) - this.getNextGrowth() * this.axisY;
  }
  setY(value: number): void {
    this.axisY = 0;
    this.owner.transform.__setY(value);
  }
  /** Called after a program has set the matrix. The next layout then doesn't move the field. */
  keepPosition(): void {
    this.axisX = this.axisY = 0;
  }
  /** Updates the layout if that moves the field. Must be called before its matrix is read. */
  settle(): void {
    if ((this.axisX || this.axisY) && this.getNextGrowth()) this.getLayout();
  }
  /** Called when the text changes. The next layout then keeps the edge in place, wherever the field was put before. */
  private updateAxis(): void {
    const { a, b } = this.owner.transform._matrix;
    this.axisX = a;
    this.axisY = b;
  }
  /** Returns by how many pixels the field must extend to the left to have the size of its text. */
  private getGrowthToLeft(): number {
    const share = this.autoSize === 'right' ? 1 : this.autoSize === 'center' ? 0.5 : 0;
    if (!share || this.wrapsLines()) return 0;
    this.updateLines();
    return share * (this.layout.getFullWidth() - this.width);
  }
  /**
   * Returns by how many pixels the next layout will extend the field to the left. While there is no text, this is 0:
   * the program may still set `wordWrap`, and then the field stays.
   */
  private getNextGrowth(): number {
    return this.isLayoutValid || this.isBlank() ? 0 : this.getGrowthToLeft();
  }
  private isBlank(): boolean {
    return !this.text && !this.hadText;
  }

  // scrolling

  scrollToX(value: int): void {
    this.scrollTo('scrollH', value, Math.max(0, Math.min(value, this.getLayout().maxScrollH)));
  }
  scrollToLine(value: int): void {
    this.scrollTo('scrollV', value, Math.max(1, Math.min(value, this.getLayout().maxScrollV)));
  }
  /**
   * Scrolls to `possible`, the valid position that is closest to `wanted`. Dispatches "scroll" even if the position is
   * unchanged, except when called by a listener of this event.
   */
  private scrollTo(key: 'scrollH' | 'scrollV', wanted: int, possible: int): void {
    if (wanted === this[key] || (possible === this[key] && this.isDispatchingScroll)) return;
    this[key] = possible;
    this.isDispatchingScroll = true;
    this.owner.__external.dispatchEvent(new Event(Event.SCROLL));
    this.isDispatchingScroll = false;
    this.invalidateDrawing();
  }
  /** Returns the distance by which the text is scrolled up, in pixels. */
  getScrollTop(): number {
    const line = this.scrollV > 1 ? this.layout.lines[this.scrollV - 1] : undefined;
    return line ? line._posY - line._ascent - GUTTER : 0;
  }
}
