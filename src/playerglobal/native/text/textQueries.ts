// Finds lines and characters of a text field by index or by point. Points and boxes are in pixels of the field, with
// scrolling applied.

import type { int } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import type { TextField } from '../../text/TextField';
import { TextLineMetrics } from '../../text/textRecords';
import { ErrorManager } from '../errors/ErrorManager';
import { FontManager } from './FontManager';
import type { TextLine } from './TextLine';

const box = { x: 0, width: 0 };

export function getLine(field: TextField, index: int): TextLine {
  field.__format();
  return field._lines[index] ?? ErrorManager.rangeError('The supplied index is out of bounds.', 2006);
}
/**
 * Returns the index of the line that contains a character, or -1 if there is no such character. A line feed belongs to
 * the line that it ends.
 */
export function getLineIndexOfChar(field: TextField, index: int): int {
  if (index < 0 || index >= field._text.length) return -1;
  field.__format();
  let line = 0;
  while ((field._lines[line + 1]?._start ?? Number.POSITIVE_INFINITY) <= index) line++;
  return line;
}
export function getLineMetrics(field: TextField, index: int): TextLineMetrics {
  const { _posX, _widthWithoutSpaces, _height, _ascent, _descent, _leading } = getLine(field, index);
  return new TextLineMetrics(_posX, _widthWithoutSpaces, _height, _ascent, _descent, _leading);
}
/** Returns the start and end of a character's paragraph, or null if there is no such character. */
export function getParagraph(field: TextField, index: int): { start: int; end: int } | null {
  let first = getLineIndexOfChar(field, index);
  if (first < 0) return null;
  const { _lines: lines, _text } = field;
  let next = first + 1;
  while (!lines[first]?._paragraph) first--;
  while (next < lines.length && !lines[next]?._paragraph) next++;
  return { start: (lines[first] as TextLine)._start, end: lines[next]?._start ?? _text.length };
}
/**
 * Returns the box around a character. Returns null if it has none, because it is a line break or its font isn't loaded.
 */
export function getCharBoundaries(field: TextField, index: int): Rectangle | null {
  const line = field._lines[getLineIndexOfChar(field, index)];
  const range = line?._ranges.find(({ _start, _end }) => index >= _start && index < _end);
  if (!line || !range || !FontManager.charHBoundaries(range, field._shownText, index, box)) return null;
  const x = line._posX - field.__textFieldX() + range._posX + box.x;
  return new Rectangle(x, line._posY - line._ascent - field.__textFieldY(), box.width, line._ascent + line._descent);
}
const isInside = ({ _width, _height }: TextField, x: number, y: number): boolean =>
  x >= 0 && x <= _width && y >= 0 && y <= _height;
const holds = (line: TextLine, y: number): boolean =>
  y >= line._posY - line._ascent && y <= line._posY + line._descent + line._leading;

export function getLineIndexAtPoint(field: TextField, x: number, y: number): int {
  field.__format();
  if (!isInside(field, x, y)) return -1;
  return field._lines.findIndex((line) => holds(line, y + field.__textFieldY()));
}
export function getCharIndexAtPoint(field: TextField, x: number, y: number): int {
  field.__format();
  if (!isInside(field, x, y)) return -1;
  for (const line of field._lines) {
    if (!holds(line, y + field.__textFieldY())) continue;
    const fromLine = x + field.__textFieldX() - line._posX;
    if (fromLine < 0) return -1;
    for (const { _format, _start, _end, _posX, _width } of line._ranges)
      if (_posX + _width >= fromLine && _end > _start)
        return FontManager.charIndexAtPoint(_format, field._shownText, fromLine - _posX, _start, _end);
  }
  return -1;
}
