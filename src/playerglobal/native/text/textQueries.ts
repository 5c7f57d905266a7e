// Finds lines and characters of a text field by index or by point. Points and boxes are in pixels of the field, with
// scrolling applied.

import type { int } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import type { TextField } from '../../text/TextField';
import { TextLineMetrics } from '../../text/textRecords';
import { ErrorManager } from '../errors/ErrorManager';
import { FontManager } from './FontManager';
import { GUTTER } from './LineBreaker';
import type { TextLine } from './TextLine';

const box = { x: 0, width: 0 };

export function getLine(field: TextField, index: int): TextLine {
  return field.__format().lines[index] ?? ErrorManager.rangeError('The supplied index is out of bounds.', 2006);
}
/**
 * Returns the index of the line that contains a character, or -1 if there is no such character. A line feed belongs to
 * the line that it ends.
 */
export function getLineIndexOfChar(field: TextField, index: int): int {
  if (index < 0 || index >= field._text.length) return -1;
  const { lines } = field.__format();
  let line = 0;
  while ((lines[line + 1]?._start ?? Number.POSITIVE_INFINITY) <= index) line++;
  return line;
}
/** Returns the number of the last line that is completely visible, beginning with 1. */
export function getBottomLine(field: TextField): int {
  const { lines, textHeight } = field.__format();
  let room = field._height - GUTTER;
  // Checked before the loop, which may count an empty last line as hidden: `textHeight` doesn't include that line.
  if (textHeight - field.__textFieldY() <= room) return lines.length;
  for (let i = field._scrollV - 1; i < lines.length; i++) {
    const { _height, _leading } = lines[i] as TextLine;
    room -= _height;
    if (room + _leading < 0) return i;
  }
  return lines.length;
}
export function getLineMetrics(field: TextField, index: int): TextLineMetrics {
  const { _posX, _widthWithoutSpaces, _height, _ascent, _descent, _leading } = getLine(field, index);
  return new TextLineMetrics(_posX, _widthWithoutSpaces, _height, _ascent, _descent, _leading);
}
/** Returns the start and end of a character's paragraph, or null if there is no such character. */
export function getParagraph(field: TextField, index: int): { start: int; end: int } | null {
  let first = getLineIndexOfChar(field, index);
  if (first < 0) return null;
  const { lines } = field.__format();
  let next = first + 1;
  while (!lines[first]?._paragraph) first--;
  while (next < lines.length && !lines[next]?._paragraph) next++;
  return { start: (lines[first] as TextLine)._start, end: lines[next]?._start ?? field._text.length };
}
/**
 * Returns the box around a character. Returns null if it has none, because it is a line break or its font isn't loaded.
 */
export function getCharBoundaries(field: TextField, index: int): Rectangle | null {
  const { lines, shownText } = field.__format();
  const line = lines[getLineIndexOfChar(field, index)];
  const range = line?._ranges.find(({ _start, _end }) => index >= _start && index < _end);
  if (!line || !range || !FontManager.charHBoundaries(range, shownText, index, box)) return null;
  const x = line._posX - field._scrollH + range._posX + box.x;
  return new Rectangle(x, line._posY - line._ascent - field.__textFieldY(), box.width, line._ascent + line._descent);
}
const isInside = ({ _width, _height }: TextField, x: number, y: number): boolean =>
  x >= 0 && x <= _width && y >= 0 && y <= _height;
const holds = (line: TextLine, y: number): boolean =>
  y >= line._posY - line._ascent && y <= line._posY + line._descent + line._leading;

export function getLineIndexAtPoint(field: TextField, x: number, y: number): int {
  const { lines } = field.__format();
  if (!isInside(field, x, y)) return -1;
  return lines.findIndex((line) => holds(line, y + field.__textFieldY()));
}
export function getCharIndexAtPoint(field: TextField, x: number, y: number): int {
  const { lines, shownText } = field.__format();
  if (!isInside(field, x, y)) return -1;
  for (const line of lines) {
    if (!holds(line, y + field.__textFieldY())) continue;
    const fromLine = x + field._scrollH - line._posX;
    if (fromLine < 0) return -1;
    for (const { _format, _start, _end, _posX, _width } of line._ranges)
      if (_posX + _width >= fromLine && _end > _start)
        return FontManager.charIndexAtPoint(_format, shownText, fromLine - _posX, _start, _end);
  }
  return -1;
}
