import type { int } from '../../../kernel/asc';
import { GUTTER, LineBreaker } from './LineBreaker';
import { textWidth } from './Pen';
import type { TextContent } from './TextContent';
import type { TextLine } from './TextLine';

/** The lines of a text field, and the sizes that follow from them. `TextContent.getLayout` updates them when needed. */
export class TextLayout {
  readonly lines: TextLine[] = [];
  /** The visible text. In a password field, this is a row of asterisks. */
  shownText = '';
  textWidth = 0;
  textHeight = 0;
  maxScrollH: int = 0;
  maxScrollV: int = 1;
  constructor(private readonly content: TextContent) {}

  /** Breaks the text into lines and measures them. */
  measure(): void {
    const { text, displayAsPassword, type } = this.content;
    this.shownText = displayAsPassword ? text.replace(/[^\r\n]/g, '*') : text;
    const { lines } = this;
    new LineBreaker(this.content, this).breakText();
    let width = 0;
    let height = 0;
    let bottom = 0; // the bottom of the lowest letters: with a negative leading, lines may overlap
    for (const line of lines) {
      this.measureLine(line);
      line._posY = GUTTER + height + line._ascent;
      width = Math.max(width, line._width);
      // an empty last line only counts if the player can type into the field
      if (line._width || type === 'input') bottom = Math.max(bottom, height + line._height - line._leading);
      if (line !== lines[lines.length - 1]) height += line._height;
    }
    this.textWidth = width;
    this.textHeight = Math.max(height, bottom);
  }
  private measureLine(line: TextLine): void {
    const { shownText: text } = this;
    const { _ranges: ranges, _endWithoutSpaces: lastWordEnd } = line;
    let width = 0;
    let widthWithoutSpaces = 0;
    let ascent = 0;
    let height = 0;
    for (const range of ranges) {
      const { _format, _start, _end } = range;
      range._posX = width;
      range._width = textWidth(_format, text, _start, _end);
      if (lastWordEnd > _start)
        widthWithoutSpaces =
          width + (lastWordEnd < _end ? textWidth(_format, text, _start, lastWordEnd) : range._width);
      width += range._width;
      const font = _format.__getInstance();
      ascent = Math.max(ascent, font?.textAscent(_format._size!) ?? 0);
      height = Math.max(height, font?.textHeight(_format._size!) ?? 0);
    }
    line._width = width;
    line._widthWithoutSpaces = widthWithoutSpaces;
    line._ascent = ascent;
    line._descent = height - ascent;
    line._leading = ranges[0]?._format._leading || this.content.defaultTextFormat._leading || 0;
    line._height = height + line._leading;
  }
  /** Returns the width that a field needs to show its longest line whole. */
  getFullWidth(): number {
    let width = 0;
    for (const { _indent, _leftMargin, _width, _rightMargin } of this.lines)
      width = Math.max(width, _indent + _leftMargin + _width + _rightMargin);
    return width + 2 * GUTTER;
  }

  /** Aligns the lines within the field, and updates how far they can be scrolled. Called when its size is known. */
  align(): void {
    for (const line of this.lines) line._posX = this.startOf(line);
    const { width, height } = this.content;
    const slack = width / 4;
    this.maxScrollH = Math.max(0, Math.trunc(this.getFullWidth() - width + slack));
    this.maxScrollV = this.findLastTop(height - GUTTER);
  }
  /** Returns the x of a line's first character. */
  private startOf(line: TextLine): number {
    const { width, defaultTextFormat } = this.content;
    const left = GUTTER + line._indent + line._leftMargin;
    if (line._width >= width) return left;
    const right = width - GUTTER - line._rightMargin;
    const align = line._ranges[0]?._format._align ?? defaultTextFormat._align;
    if (align === 'center') return (left + right - line._widthWithoutSpaces) / 2;
    // Right-aligned lines keep twice the gutter on their right. A line that is too wide for that starts at 0, because
    // the field would clip letters left of it.
    return align === 'right' ? Math.max(0, right - GUTTER - line._widthWithoutSpaces) : left;
  }
  /** Returns the number of the first line from which the rest of the text fits into `room` pixels. */
  private findLastTop(room: number): int {
    const { lines } = this;
    if (this.textHeight <= room) return 1;
    // the last line has no leading, because nothing follows it
    let height = -lines[lines.length - 1]!._leading;
    for (let i = lines.length - 1; i >= 0; i--) {
      height += lines[i]!._height;
      if (height > room) return Math.min(i + 2, lines.length);
    }
    return 1;
  }
}
