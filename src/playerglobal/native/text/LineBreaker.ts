import type { int } from '../../../kernel/asc';
import type { TextFormat } from '../../text/TextFormat';
import { charIndexAtPoint, textWidth } from './Pen';
import type { TextContent } from './TextContent';
import type { TextLayout } from './TextLayout';
import { TextLine } from './TextLine';
import { TextRange } from './TextRange';
import { runsOf } from './textRuns';

/** Pixels between each edge of a field and its text. */
export const GUTTER = 2;
/** The largest rounding error of measured widths, in pixels. A text still fits if it is too wide by less than this. */
export const ROUNDING = 1e-6;
/** The number of characters of a long word that are measured first. If they fit, twice as many are measured. */
const FIRST_MEASURED = 64;

const SPACE = 32;
const TAB = 9;
const LINE_FEED = 10;
const CARRIAGE_RETURN = 13;
const isLineBreak = (code: int): boolean => code === LINE_FEED || code === CARRIAGE_RETURN;
const isSpace = (code: int): boolean => code === SPACE || code === TAB;
const isInWord = (code: int): boolean => !isSpace(code);

/** Breaks the text of a field into lines. Each call of `measure` makes a new breaker, which reuses the line objects. */
export class LineBreaker {
  private readonly runs: readonly TextRange[];
  private lineCount = 0;
  constructor(
    private readonly content: TextContent,
    private readonly layout: TextLayout,
  ) {
    this.runs = runsOf(content);
  }

  breakText(): void {
    const { content } = this;
    const { text } = content;
    let start = 0;
    for (let i = 0; i <= text.length; i++) {
      if (i < text.length && !isLineBreak(text.charCodeAt(i))) continue;
      if (content.wrapsLines()) this.wrapParagraph(start, i);
      else this.closeLine(this.openLine(start, true), i, this.trimSpaces(start, i));
      start = i + 1;
    }
    this.layout.lines.length = this.lineCount;
  }

  /**
   * Places the words of a paragraph one after the other. A word that doesn't fit starts a new line. If it is longer
   * than a whole line, it is cut, but each line gets at least one character. Spaces stay on the line of the word before
   * them.
   */
  private wrapParagraph(start: int, end: int): void {
    let line = this.openLine(start, true);
    let lineWidth = 0; // the width up to `lineEnd`, which is the end of the last word on the line
    let lineEnd = start;
    let wordEnd = start;
    for (;;) {
      const at = this.skip(isSpace, lineEnd, end);
      if (at === end) break;
      // if `at` is before `wordEnd`, the previous line has cut this word, whose end is already known
      if (at >= wordEnd) wordEnd = this.skip(isInWord, at, end);
      const room = this.roomOn(line, wordEnd);
      const measuredEnd = this.measuredEndOf(at, wordEnd, room);
      const width = this.widthOf(lineEnd, at) + this.widthOf(at, measuredEnd);
      if (lineWidth + width > room) {
        const isFirst = at === line._start;
        const next = isFirst ? Math.max(this.indexAt(room, at, measuredEnd), at + 1) : at;
        if (next < wordEnd) {
          this.closeLine(line, next, isFirst ? next : lineEnd);
          line = this.openLine(next, false);
          lineWidth = 0;
          lineEnd = next;
          continue;
        }
      }
      lineWidth += width;
      lineEnd = wordEnd;
    }
    this.closeLine(line, end, lineEnd);
  }
  /** Returns the index of the first character that isn't of the given kind, or `end`. */
  private skip(isKind: (code: int) => boolean, start: int, end: int): int {
    const { shownText: text } = this.layout;
    let i = start;
    while (i < end && isKind(text.charCodeAt(i))) i++;
    return i;
  }
  /** Returns the width that is available for text on a line. The format at `end` determines the right margin. */
  private roomOn(line: TextLine, end: int): number {
    const margins = line._indent + line._leftMargin + this.rightMarginOf(this.formatAt(end));
    return this.content.width - margins - 2 * GUTTER + ROUNDING;
  }
  /**
   * Returns the index up to which a word must be measured to find out whether it fits, and where to cut it. Measuring a
   * long text without spaces completely for each of its lines would take quadratic time.
   */
  private measuredEndOf(start: int, wordEnd: int, room: number): int {
    let length = FIRST_MEASURED;
    while (start + length < wordEnd && this.widthOf(start, start + length) <= 2 * room) length *= 2;
    return Math.min(start + length, wordEnd);
  }

  private openLine(start: int, paragraph: boolean): TextLine {
    const { lines } = this.layout;
    const { defaultTextFormat: plain } = this.content;
    lines[this.lineCount] ??= new TextLine();
    const line = lines[this.lineCount++]!;
    const format = this.formatAt(start);
    line._start = start;
    line._paragraph = paragraph;
    line._indent = (paragraph && (format._indent || plain._indent)) || 0;
    line._leftMargin = format._leftMargin || plain._leftMargin || 0;
    return line;
  }
  private closeLine(line: TextLine, end: int, endWithoutSpaces: int): void {
    line._end = end;
    line._endWithoutSpaces = endWithoutSpaces;
    let count = 0;
    for (let i = this.runAt(line._start); i < this.runs.length; i++) {
      const { _format, _start, _end } = this.runs[i]!;
      if (_start >= end) break;
      setRange(line, count++, _format, Math.max(_start, line._start), Math.min(_end, end));
    }
    // A line break has no width, but its format contributes to the height of the line that it ends.
    const format = this.formatAt(end);
    const endsInOtherFormat =
      isLineBreak(this.content.text.charCodeAt(end)) && format !== line._ranges[count - 1]?._format;
    if (!count || endsInOtherFormat) setRange(line, count++, format, end, end);
    line._ranges.length = count;
    line._rightMargin = this.rightMarginOf(line._ranges[count - 1]!._format);
  }
  private rightMarginOf(format: TextFormat): number {
    return format._rightMargin || this.content.defaultTextFormat._rightMargin || 0;
  }
  /** Returns the end of a stretch of text without the spaces at its end. */
  private trimSpaces(start: int, end: int): int {
    let i = end;
    while (i > start && isSpace(this.content.text.charCodeAt(i - 1))) i--;
    return i;
  }

  /** Returns the index of the run that holds a character. The end of the text belongs to the last run. */
  private runAt(index: int): int {
    let low = 0;
    let high = this.runs.length - 1;
    while (low < high) {
      const middle = (low + high) >> 1;
      if (index < this.runs[middle]!._end) high = middle;
      else low = middle + 1;
    }
    return low;
  }
  private formatAt(index: int): TextFormat {
    return this.runs[this.runAt(index)]!._format;
  }
  private widthOf(start: int, end: int): number {
    let width = 0;
    for (let i = this.runAt(start); i < this.runs.length; i++) {
      const { _format, _start, _end } = this.runs[i]!;
      if (_start >= end) break;
      width += textWidth(_format, this.layout.shownText, Math.max(_start, start), Math.min(_end, end));
    }
    return width;
  }
  /** Returns the index of the character at a distance of `x` pixels from `start`, or `end` if the text is shorter. */
  private indexAt(x: number, start: int, end: int): int {
    const { shownText: text } = this.layout;
    let left = 0;
    for (let i = this.runAt(start); i < this.runs.length; i++) {
      const { _format, _start, _end } = this.runs[i]!;
      if (_start >= end) break;
      const from = Math.max(_start, start);
      const to = Math.min(_end, end);
      const width = textWidth(_format, text, from, to);
      if (left + width > x) return charIndexAtPoint(_format, text, x - left, from, to);
      left += width;
    }
    return end;
  }
}

function setRange({ _ranges }: TextLine, at: int, format: TextFormat, start: int, end: int): void {
  const range = _ranges[at];
  if (range) {
    range._format = format;
    range._start = start;
    range._end = end;
  } else _ranges.push(new TextRange(format, start, end));
}
