import { define, type int } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import type { TextField } from '../../text/TextField';
import type { TextFormat } from '../../text/TextFormat';
import { FontManager } from './FontManager';
import { TextLine } from './TextLine';
import { TextRange } from './TextRange';

const SPACE = 32;
const TAB = 9;
const LINE_FEED = 10;
const CARRIAGE_RETURN = 13;
const isLineBreak = (code: int): boolean => code === LINE_FEED || code === CARRIAGE_RETURN;
const isSpace = (code: int): boolean => code === SPACE || code === TAB;
/** Narrower fields don't wrap. */
const MIN_WRAP_WIDTH = 4;
/** What a line may be too long by that just fits. */
export const ROUNDING = 1e-6;

/**
 * Lays out the text of a field: breaks it into lines, measures them and puts them in their places. One field at a time; its lines are
 * used again.
 */
export class TextFormatManager {
  /** Between the edges of a field and its text. */
  static readonly _GUTTER = 2;

  /** Breaks the text into lines, and measures them. */
  static format(textField: TextField): void {
    field = textField;
    const { _text: text, _lines } = field;
    coverText();
    count = 0;
    let start = 0;
    for (let i = 0; i <= text.length; i++) {
      if (i < text.length && !isLineBreak(text.charCodeAt(i))) continue;
      if (wraps(field)) wrapParagraph(start, i);
      else closeLine(openLine(start, true), i, wordEndBefore(start, i));
      start = i + 1;
    }
    _lines.length = count;
    measureText();
  }
  /** Gives the field its size, and the lines their places in it. */
  static updateMetrics(textField: TextField): void {
    field = textField;
    noteSteps(field);
    if (field._autoSize && field._autoSize !== 'none') applyAutoSize();
    for (const line of field._lines) line._posX = alignLine(line);
    updateScrollLimits();
    field._rect.__setTo(0, 0, field._width, field._height);
    takeSteps(); // at last, as those who hear of it measure the field
  }
  /**
   * Notes how far the layout that waits will move a field as it stands now. One that has no text and had none is being set up: it may
   * yet wrap.
   */
  static noteSteps(textField: TextField): void {
    if (!textField._formatted && (textField._text || textField._textHeight)) noteSteps(textField);
  }
  static {
    define(this, 'flash.__native.text::TextFormatManager', { plain: true });
  }
}
const GUTTER = TextFormatManager._GUTTER;

const wraps = ({ _wordWrap, _width }: TextField): boolean => _wordWrap && _width >= MIN_WRAP_WIDTH;
/** Of its growth. The named edge stays where it is, or the middle. */
const shareToLeft = ({ _autoSize }: TextField): number =>
  _autoSize === 'right' ? 1 : _autoSize === 'center' ? 0.5 : 0;

// of the layout in hand
let field: TextField;
/** They cover the text, in their order. */
let runs: TextRange[] = [];
const whole: TextRange[] = [];
let count: int = 0;

/** Each character has the format of its run, or that of the field. */
function coverText(): void {
  const { _text: text, _customRanges: custom, _defaultTextFormat: plain } = field;
  runs = whole;
  if (!custom.length) {
    whole[0] ??= new TextRange(plain, 0, -1);
    whole[0]._format = plain;
    whole[0]._end = text.length;
    return;
  }
  runs = [];
  let covered = 0;
  for (const { _format, _start, _end } of custom) {
    const start = Math.max(_start, covered);
    const end = _end < 0 ? text.length : Math.min(_end, text.length);
    if (end <= start) continue;
    if (start > covered) runs.push(new TextRange(plain, covered, start));
    runs.push(new TextRange(_format, start, end));
    covered = end;
  }
  if (covered < text.length || !runs.length) runs.push(new TextRange(plain, covered, text.length));
}
/** The place of a character's run; behind the text it is that of the last one. */
function runAt(index: int): int {
  let low = 0;
  let high = runs.length - 1;
  while (low < high) {
    const middle = (low + high) >> 1;
    if (index < (runs[middle] as TextRange)._end) high = middle;
    else low = middle + 1;
  }
  return low;
}
const formatAt = (index: int): TextFormat => (runs[runAt(index)] as TextRange)._format;

function openLine(start: int, paragraph: boolean): TextLine {
  field._lines[count] ??= new TextLine();
  const line = field._lines[count++] as TextLine;
  line._start = start;
  line._paragraph = paragraph;
  const first = formatAt(start);
  const plain = field._defaultTextFormat;
  line._indent = (paragraph && (first._indent || plain._indent)) || 0;
  line._leftMargin = first._leftMargin || plain._leftMargin || 0;
  return line;
}
function closeLine(line: TextLine, end: int, wordEnd: int): void {
  line._end = end;
  line._endWithoutSpaces = wordEnd;
  let at = 0;
  for (let i = runAt(line._start); i < runs.length; i++) {
    const { _format, _start, _end } = runs[i] as TextRange;
    if (_start >= end) break;
    setRange(line, at++, _format, Math.max(_start, line._start), Math.min(_end, end));
  }
  // a line break takes no room, but its line is as tall as its format says
  const format = formatAt(end);
  const isBroken = isLineBreak(field._text.charCodeAt(end)) && format !== line._ranges[at - 1]?._format;
  if (!at || isBroken) setRange(line, at++, format, end, end);
  line._ranges.length = at;
  line._rightMargin = rightMarginOf((line._ranges[at - 1] as TextRange)._format);
}
function setRange({ _ranges }: TextLine, at: int, format: TextFormat, start: int, end: int): void {
  const range = _ranges[at];
  if (range) {
    range._format = format;
    range._start = start;
    range._end = end;
  } else _ranges.push(new TextRange(format, start, end));
}
const rightMarginOf = (format: TextFormat): number => format._rightMargin || field._defaultTextFormat._rightMargin || 0;

function wordEndBefore(start: int, end: int): int {
  let i = end;
  while (i > start && isSpace(field._text.charCodeAt(i - 1))) i--;
  return i;
}

/** A word that doesn't fit goes to the next line, and is cut where it is too long for a line. Spaces stay where they are. */
function wrapParagraph(start: int, end: int): void {
  const { _shownText: text, _width } = field;
  let line = openLine(start, true);
  let placed = 0;
  let placedEnd = start;
  for (let at = start; ; ) {
    while (at < end && isSpace(text.charCodeAt(at))) at++;
    if (at === end) break;
    let wordEnd = at;
    while (wordEnd < end && !isSpace(text.charCodeAt(wordEnd))) wordEnd++;
    const margins = line._indent + line._leftMargin + rightMarginOf(formatAt(wordEnd));
    const room = _width - margins - 2 * GUTTER + ROUNDING;
    let seenEnd = endOfSight(at, wordEnd, room);
    let width = widthOf(placedEnd, at) + widthOf(at, seenEnd);
    while (placed + width > room) {
      if (at === line._start) {
        const cut = Math.max(indexBelow(at, seenEnd, room), at + 1);
        if (cut >= wordEnd) break;
        at = placedEnd = cut;
        seenEnd = endOfSight(at, wordEnd, room);
      }
      closeLine(line, at, placedEnd);
      line = openLine(at, false);
      placed = 0;
      width = widthOf(at, seenEnd);
    }
    placed += width;
    at = placedEnd = wordEnd;
  }
  closeLine(line, end, placedEnd);
}
/** A text without spaces is one word: only as much of it is measured as shows where its line ends. */
function endOfSight(start: int, wordEnd: int, room: number): int {
  let length = 64;
  while (start + length < wordEnd && widthOf(start, start + length) <= 2 * room) length *= 2;
  return Math.min(start + length, wordEnd);
}
function widthOf(start: int, end: int): number {
  let width = 0;
  for (let i = runAt(start); i < runs.length; i++) {
    const { _format, _start, _end } = runs[i] as TextRange;
    if (_start >= end) break;
    width += FontManager.textWidth(_format, field._shownText, Math.max(_start, start), Math.min(_end, end));
  }
  return width;
}
/** The character that lies so far from the start of a word. */
function indexBelow(start: int, end: int, x: number): int {
  let left = 0;
  for (let i = runAt(start); i < runs.length; i++) {
    const { _format, _start, _end } = runs[i] as TextRange;
    if (_start >= end) break;
    const from = Math.max(_start, start);
    const to = Math.min(_end, end);
    const width = FontManager.textWidth(_format, field._shownText, from, to);
    if (left + width > x) return FontManager.charIndexAtPoint(_format, field._shownText, x - left, from, to);
    left += width;
  }
  return end;
}

function measureText(): void {
  const { _lines: lines, _type } = field;
  let width = 0;
  let height = 0;
  let bottom = 0; // of the lowest letters: lines may stand closer than they are tall
  for (const line of lines) {
    measureLine(line);
    line._posY = GUTTER + height + line._ascent;
    width = Math.max(width, line._width);
    // an empty last line has room only where the player can write
    if (line._width || _type === 'input') bottom = Math.max(bottom, height + line._height - line._leading);
    if (line !== lines[lines.length - 1]) height += line._height;
  }
  field._textWidth = width;
  field._textHeight = Math.max(height, bottom);
}
function measureLine(line: TextLine): void {
  const { _ranges: ranges, _endWithoutSpaces: wordEnd } = line;
  let width = 0;
  let widthWithoutSpaces = 0;
  let ascent = 0;
  let height = 0;
  for (const range of ranges) {
    const { _format, _start, _end } = range;
    range._posX = width;
    range._width = FontManager.textWidth(_format, field._shownText, _start, _end);
    if (wordEnd > _start)
      widthWithoutSpaces =
        width + (wordEnd < _end ? FontManager.textWidth(_format, field._shownText, _start, wordEnd) : range._width);
    width += range._width;
    ascent = Math.max(ascent, FontManager.textAscent(_format));
    height = Math.max(height, FontManager.textHeight(_format));
  }
  line._width = width;
  line._widthWithoutSpaces = widthWithoutSpaces;
  line._ascent = ascent;
  line._descent = height - ascent;
  line._leading = ranges[0]?._format._leading || field._defaultTextFormat._leading || 0;
  line._height = height + line._leading;
}

/** That a field needs to show its longest line whole. */
export function widthWithMargins({ _lines }: TextField): number {
  let width = 0;
  for (const { _indent, _leftMargin, _width, _rightMargin } of _lines)
    width = Math.max(width, _indent + _leftMargin + _width + _rightMargin);
  return width + 2 * GUTTER;
}
/** The field takes the size of its text. */
function applyAutoSize(): void {
  field._height = field._textHeight + 2 * GUTTER;
  if (!wraps(field)) field._width = widthWithMargins(field);
}
/** Its own place, also while it is drawn into a bitmap under another one. */
const placeOf = ({ __internal: { transform } }: TextField): Matrix => transform._matrixOrig ?? transform._matrix;
function noteSteps(textField: TextField): void {
  const share = wraps(textField) ? 0 : shareToLeft(textField);
  if (!share) {
    textField.__dropSteps();
    return;
  }
  const growth = widthWithMargins(textField.__measure()) - textField._width - textField._placedGrowth;
  const { a, b } = placeOf(textField);
  textField._placedGrowth += growth;
  textField._stepX -= share * growth * a;
  textField._stepY -= share * growth * b;
}
function takeSteps(): void {
  const { _stepX, _stepY } = field;
  field.__dropSteps();
  if (!_stepX && !_stepY) return;
  const place = placeOf(field);
  place.tx += _stepX;
  place.ty += _stepY;
  field.__internal.__moved(0);
}
function alignLine(line: TextLine): number {
  const left = GUTTER + line._indent + line._leftMargin;
  if (line._width >= field._width) return left;
  const right = field._width - GUTTER - line._rightMargin;
  const align = line._ranges[0]?._format._align ?? field._defaultTextFormat._align;
  if (align === 'center') return (left + right - line._widthWithoutSpaces) / 2;
  return align === 'right' ? Math.max(0, right - GUTTER - line._widthWithoutSpaces) : left; // a line that just fits is not cut
}
/** A text that became shorter is not left scrolled past its end. */
function updateScrollLimits(): void {
  const { _lines: lines, _width, _textHeight } = field;
  const room = field._height - GUTTER;
  let maxScrollV = 1;
  let height = -(lines[lines.length - 1] as TextLine)._leading; // nothing follows the last line
  for (let i = lines.length - 1; i >= 0 && lines.length > 1 && _textHeight > room; i--) {
    height += (lines[i] as TextLine)._height;
    if (height <= room) continue;
    maxScrollV = Math.min(i + 2, lines.length);
    break;
  }
  const slack = _width / 4;
  const hidden = widthWithMargins(field) - _width + slack;
  field._maxScrollV = maxScrollV;
  field._maxScrollH = hidden > 0 ? Math.trunc(hidden) : 0;
  field._scrollV = Math.min(field._scrollV, field._maxScrollV);
  field._scrollH = Math.min(field._scrollH, field._maxScrollH);
}
