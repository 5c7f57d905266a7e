// Finds lines and characters of a text field by index or by point. Points and boxes are in pixels of the field, with
// scrolling applied.

import type { int } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import { TextLineMetrics } from '../../text/textRecords';
import { ErrorManager } from '../errors/ErrorManager';
import { GUTTER } from './LineBreaker';
import { charIndexAtPoint, penAt } from './Pen';
import type { TextContent } from './TextContent';
import type { TextLine } from './TextLine';

export function getLine(content: TextContent, index: int): TextLine {
  return content.getLayout().lines[index] ?? ErrorManager.rangeError('The supplied index is out of bounds.', 2006);
}
/**
 * Returns the index of the line that contains a character, or -1 if there is no such character. A line feed belongs to
 * the line that it ends.
 */
export function getLineIndexOfChar(content: TextContent, index: int): int {
  if (index < 0 || index >= content.text.length) return -1;
  const { lines } = content.getLayout();
  let line = 0;
  while ((lines[line + 1]?._start ?? Number.POSITIVE_INFINITY) <= index) line++;
  return line;
}
/** Returns the number of the last line that is completely visible, beginning with 1. */
export function getBottomLine(content: TextContent): int {
  const { lines, textHeight } = content.getLayout();
  let room = content.height - GUTTER;
  // Checked before the loop, which may count an empty last line as hidden: `textHeight` doesn't include that line.
  if (textHeight - content.getScrollTop() <= room) return lines.length;
  for (let i = content.scrollV - 1; i < lines.length; i++) {
    const { _height, _leading } = lines[i]!;
    room -= _height;
    if (room + _leading < 0) return i;
  }
  return lines.length;
}
export function getLineMetrics(content: TextContent, index: int): TextLineMetrics {
  const { _posX, _widthWithoutSpaces, _height, _ascent, _descent, _leading } = getLine(content, index);
  return new TextLineMetrics(_posX, _widthWithoutSpaces, _height, _ascent, _descent, _leading);
}
/** Returns the start and end of a character's paragraph, or null if there is no such character. */
export function getParagraph(content: TextContent, index: int): { start: int; end: int } | null {
  let first = getLineIndexOfChar(content, index);
  if (first < 0) return null;
  const { lines } = content.getLayout();
  let next = first + 1;
  while (!lines[first]?._paragraph) first--;
  while (next < lines.length && !lines[next]?._paragraph) next++;
  return { start: lines[first]!._start, end: lines[next]?._start ?? content.text.length };
}
/**
 * Returns the box around a character. Returns null if it has none, because it is a line break or its font isn't loaded.
 */
export function getCharBoundaries(content: TextContent, index: int): Rectangle | null {
  const { lines, shownText } = content.getLayout();
  const line = lines[getLineIndexOfChar(content, index)];
  const range = line?._ranges.find(({ _start, _end }) => index >= _start && index < _end);
  const pen = range && penAt(range, shownText, index);
  if (!line || !pen) return null;
  const x = line._posX - content.scrollH + range._posX + pen.x;
  return new Rectangle(x, line._posY - line._ascent - content.getScrollTop(), pen.width, line._ascent + line._descent);
}
const isInside = ({ width, height }: TextContent, x: number, y: number): boolean =>
  x >= 0 && x <= width && y >= 0 && y <= height;
const holds = (line: TextLine, y: number): boolean =>
  y >= line._posY - line._ascent && y <= line._posY + line._descent + line._leading;

export function getLineIndexAtPoint(content: TextContent, x: number, y: number): int {
  const { lines } = content.getLayout();
  if (!isInside(content, x, y)) return -1;
  return lines.findIndex((line) => holds(line, y + content.getScrollTop()));
}
export function getCharIndexAtPoint(content: TextContent, x: number, y: number): int {
  const { lines, shownText } = content.getLayout();
  if (!isInside(content, x, y)) return -1;
  for (const line of lines) {
    if (!holds(line, y + content.getScrollTop())) continue;
    const fromLine = x + content.scrollH - line._posX;
    if (fromLine < 0) return -1;
    for (const { _format, _start, _end, _posX, _width } of line._ranges)
      if (_posX + _width >= fromLine && _end > _start)
        return charIndexAtPoint(_format, shownText, fromLine - _posX, _start, _end);
  }
  return -1;
}
