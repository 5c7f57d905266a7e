import type { int, uint } from '../../../kernel/asc';
import { Capabilities } from '../../system/Capabilities';

/** Line height as a multiple of the font size. */
const LINE_HEIGHT = 1.185;
const MOUSE_EVENTS = ['mousedown', 'mousemove', 'mouseup', 'wheel'] as const;

/** Returns the width of the browser's scroll bars in CSS pixels. */
function measureScrollBar(): number {
  const outer = document.createElement('div');
  Object.assign(outer.style, { position: 'absolute', visibility: 'hidden', width: '100px', overflow: 'scroll' });
  const inner = outer.appendChild(document.createElement('div'));
  document.body.appendChild(outer);
  const width = 100 - inner.offsetWidth;
  outer.remove();
  return width;
}

/**
 * Text in an HTML element above the stage. Lengths are in device pixels, but the horizontal scroll position is in CSS
 * pixels.
 */
export class NativeText {
  /** The parent of the text element. It clips the scroll bars. */
  readonly body = document.createElement('div');
  readonly SCROLL_SHIFT = measureScrollBar();
  private width = 0;
  private height = 0;
  private matrix: readonly number[] = [];
  private lineHeight = 0;
  private isWheelOn = true;
  private isWrapped = true;
  private isMultiline = false;
  private onMouse: ((event: MouseEvent) => void) | null = null;

  constructor(protected readonly element: HTMLElement = document.createElement('div')) {
    const shift = `${this.SCROLL_SHIFT}px`;
    Object.assign(this.body.style, {
      position: 'absolute',
      left: '0',
      top: '0',
      overflow: 'hidden',
      transformOrigin: '0 0',
    });
    Object.assign(element.style, {
      position: 'absolute',
      left: shift,
      top: shift,
      margin: '0',
      padding: '0',
      overflow: 'auto',
    });
    this.body.appendChild(element);
    this.body.addEventListener('scroll', () => this.body.scrollTo(0, 0));
    for (const type of MOUSE_EVENTS) element.addEventListener(type, (event) => this.forwardMouseEvent(event));
    this.setTextFormat('Times', 12, 0, false, false, false, 'left', 0, 0, 0, 0);
    this.setSize(100, 100);
    this.setTransform(1, 0, 0, 1, 0, 0);
    this.setSelectable(true);
    this.updateLines();
  }
  private forwardMouseEvent(event: MouseEvent): void {
    if (event.type === 'wheel' && !this.isWheelOn) event.preventDefault();
    else this.onMouse?.(event);
  }

  setIndex(z: int): void {
    this.body.style.zIndex = String(z);
  }
  setMouseHandler(handler: ((event: MouseEvent) => void) | null): void {
    this.onMouse = handler;
  }
  setText(text: string): void {
    // biome-ignore lint/performance/useDomNodeTextContent: `innerText` also converts line feeds to line breaks
    this.element.innerText = text;
  }
  /**
   * Sets the font, colour and alignment. The indent is ignored: all lines of a paragraph start at the same position.
   */
  setTextFormat(
    font: string,
    size: number,
    color: uint,
    bold: boolean,
    italic: boolean,
    underline: boolean,
    align: string,
    leftMargin: number,
    rightMargin: number,
    _indent: number,
    leading: number,
  ): void {
    this.lineHeight = Math.ceil(LINE_HEIGHT * Math.trunc(size)) + leading;
    Object.assign(this.element.style, {
      fontFamily: font,
      fontSize: toCSSPixels(size),
      lineHeight: toCSSPixels(this.lineHeight),
      fontWeight: bold ? 'bold' : 'normal',
      fontStyle: italic ? 'italic' : 'normal',
      textDecoration: underline ? 'underline' : 'none',
      color: `#${(color & 0xffffff).toString(16).padStart(6, '0')}`,
      textAlign: align,
      paddingLeft: toCSSPixels(leftMargin),
      paddingRight: toCSSPixels(rightMargin),
      boxSizing: 'border-box',
    });
  }
  setSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
    for (const { style } of [this.body, this.element]) {
      style.width = `calc(${toCSSPixels(this.width)} + ${this.SCROLL_SHIFT}px)`;
      style.height = `calc(${toCSSPixels(this.height)} + ${this.SCROLL_SHIFT}px)`;
    }
  }
  setTransform(a: number, b: number, c: number, d: number, tx: number, ty: number): void {
    const matrix = [a, b, c, d, tx, ty];
    if (matrix.every((value, i) => value === this.matrix[i])) return;
    this.matrix = matrix;
    const ratio = Capabilities.__getPixelAspectRatio();
    // the element begins with space that is reserved for scroll bars, so it is moved up and to the left by that space
    const x = tx / ratio - (a + c) * this.SCROLL_SHIFT;
    const y = ty / ratio - (b + d) * this.SCROLL_SHIFT;
    this.body.style.transform = `matrix(${a}, ${b}, ${c}, ${d}, ${x}, ${y})`;
  }
  setVisible(isVisible: boolean): void {
    this.body.style.visibility = isVisible ? 'visible' : 'hidden';
  }
  setAlpha(alpha: number): void {
    this.body.style.opacity = String(alpha);
  }
  setMouseWheel(isOn: boolean): void {
    this.isWheelOn = isOn;
  }
  setWordWrap(isWrapped: boolean): void {
    this.isWrapped = isWrapped;
    this.updateLines();
  }
  setMultiline(isMultiline: boolean): void {
    this.isMultiline = isMultiline;
    this.updateLines();
  }
  private updateLines(): void {
    const ofParagraphs = this.isWrapped ? 'pre-line' : 'pre';
    this.element.style.whiteSpace = this.isMultiline ? ofParagraphs : 'nowrap';
  }

  getScrollH(): number {
    return this.element.scrollLeft;
  }
  setScrollH(x: number): void {
    this.element.scrollLeft = x;
  }
  getMaxScrollH(): number {
    return this.element.scrollWidth - this.element.clientWidth;
  }
  /** Returns the first visible line, counted from 1. */
  getScrollV(): int {
    return Math.trunc(Math.round(this.element.scrollTop) / this.pageLineHeight) + 1;
  }
  setScrollV(line: int): void {
    this.element.scrollTop = (line - 1) * this.pageLineHeight;
  }
  getMaxScrollV(): int {
    return 1 + Math.ceil((this.element.scrollHeight - this.element.clientHeight) / this.pageLineHeight);
  }
  private get pageLineHeight(): number {
    return this.lineHeight / Capabilities.__getPixelAspectRatio();
  }

  setSelectable(isSelectable: boolean): void {
    const value = isSelectable ? 'text' : 'none';
    Object.assign(this.element.style, { userSelect: value, webkitUserSelect: value });
  }
  // The next five methods have no effect here. `NativeInput`, which is for editable text, overrides them.
  setMaxChars(_count: int): void {}
  setRestrict(_text: string | null): void {}
  setSelection(_begin: int, _end: int): void {}
  getSelectionBegin(): int {
    return 0;
  }
  getSelectionEnd(): int {
    return 0;
  }
  isFocused(): boolean {
    return document.activeElement === this.element;
  }
  setFocus(isFocused: boolean): void {
    if (isFocused) this.element.focus({ preventScroll: true });
    else this.element.blur();
  }
}

const toCSSPixels = (length: number): string => `${length / Capabilities.__getPixelAspectRatio()}px`;
