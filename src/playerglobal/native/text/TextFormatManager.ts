import { define } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import type { TextField } from '../../text/TextField';
import { FontManager } from './FontManager';
import { GUTTER, LineBreaker, wraps } from './LineBreaker';
import type { TextLine } from './TextLine';

/**
 * Lays out text fields. `TextField` calls `format` when its lines are needed, and `updateMetrics` when the positions of
 * the lines are needed, too.
 */
export class TextFormatManager {
  static readonly _GUTTER = GUTTER;

  /** Breaks the text into lines and measures them. */
  static format(field: TextField): void {
    new LineBreaker(field).breakText();
    measureText(field);
  }
  /** Changes the size of the field if it has `autoSize`, and positions its lines. */
  static updateMetrics(field: TextField): void {
    updateShift(field);
    if (field._autoSize && field._autoSize !== 'none') applyAutoSize(field);
    for (const line of field._lines) line._posX = alignLine(field, line);
    updateScrollLimits(field);
    field._rect.__setTo(0, 0, field._width, field._height);
    applyShift(field); // called last, because it notifies code that may measure the field
  }
  static {
    define(this, 'flash.__native.text::TextFormatManager', { plain: true });
  }
}

function measureText(field: TextField): void {
  const { _lines: lines, _type } = field;
  let width = 0;
  let height = 0;
  let bottom = 0; // the bottom of the lowest letters: with a negative leading, lines may overlap
  for (const line of lines) {
    measureLine(field, line);
    line._posY = GUTTER + height + line._ascent;
    width = Math.max(width, line._width);
    // an empty last line only counts if the player can type into the field
    if (line._width || _type === 'input') bottom = Math.max(bottom, height + line._height - line._leading);
    if (line !== lines[lines.length - 1]) height += line._height;
  }
  field._textWidth = width;
  field._textHeight = Math.max(height, bottom);
}
function measureLine({ _shownText: text, _defaultTextFormat }: TextField, line: TextLine): void {
  const { _ranges: ranges, _endWithoutSpaces: lastWordEnd } = line;
  let width = 0;
  let widthWithoutSpaces = 0;
  let ascent = 0;
  let height = 0;
  for (const range of ranges) {
    const { _format, _start, _end } = range;
    range._posX = width;
    range._width = FontManager.textWidth(_format, text, _start, _end);
    if (lastWordEnd > _start)
      widthWithoutSpaces =
        width + (lastWordEnd < _end ? FontManager.textWidth(_format, text, _start, lastWordEnd) : range._width);
    width += range._width;
    ascent = Math.max(ascent, FontManager.textAscent(_format));
    height = Math.max(height, FontManager.textHeight(_format));
  }
  line._width = width;
  line._widthWithoutSpaces = widthWithoutSpaces;
  line._ascent = ascent;
  line._descent = height - ascent;
  line._leading = ranges[0]?._format._leading || _defaultTextFormat._leading || 0;
  line._height = height + line._leading;
}

/** Returns the width that a field needs to show its longest line whole. */
export function widthWithMargins({ _lines }: TextField): number {
  let width = 0;
  for (const { _indent, _leftMargin, _width, _rightMargin } of _lines)
    width = Math.max(width, _indent + _leftMargin + _width + _rightMargin);
  return width + 2 * GUTTER;
}
function applyAutoSize(field: TextField): void {
  field._height = field._textHeight + 2 * GUTTER;
  if (!wraps(field)) field._width = widthWithMargins(field);
}
/** Returns the x of a line's first character. */
function alignLine(field: TextField, line: TextLine): number {
  const left = GUTTER + line._indent + line._leftMargin;
  if (line._width >= field._width) return left;
  const right = field._width - GUTTER - line._rightMargin;
  const align = line._ranges[0]?._format._align ?? field._defaultTextFormat._align;
  if (align === 'center') return (left + right - line._widthWithoutSpaces) / 2;
  // Right-aligned lines keep twice the gutter on their right. A line that is too wide for that starts at 0, because
  // the field would clip letters left of it.
  return align === 'right' ? Math.max(0, right - GUTTER - line._widthWithoutSpaces) : left;
}
/** Updates how far the text can be scrolled. If the text has become shorter, scrolls back to its end. */
function updateScrollLimits(field: TextField): void {
  const { _lines: lines, _width, _textHeight } = field;
  const room = field._height - GUTTER;
  let maxScrollV = 1;
  // the last line has no leading, because nothing follows it
  let height = -(lines[lines.length - 1] as TextLine)._leading;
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

/** Returns the fraction of its growth by which a field with `autoSize` extends to the left when it becomes wider. */
const shareToLeft = ({ _autoSize }: TextField): number =>
  _autoSize === 'right' ? 1 : _autoSize === 'center' ? 0.5 : 0;
/** Returns the field's own matrix, even while the field is drawn into a bitmap with another one. */
const matrixOf = ({ __internal: { transform } }: TextField): Matrix => transform._matrixOrig ?? transform._matrix;
/** Updates `_shiftX` and `_shiftY`: how far the next layout will move the field because its text has changed. */
export function updateShift(field: TextField): void {
  const share = wraps(field) ? 0 : shareToLeft(field);
  if (!share) {
    field.__clearShift();
    return;
  }
  const growth = widthWithMargins(field.__measure()) - field._width - field._countedGrowth;
  const { a, b } = matrixOf(field);
  field._countedGrowth += growth;
  field._shiftX -= share * growth * a;
  field._shiftY -= share * growth * b;
}
function applyShift(field: TextField): void {
  const { _shiftX, _shiftY } = field;
  field.__clearShift();
  if (!_shiftX && !_shiftY) return;
  const matrix = matrixOf(field);
  matrix.tx += _shiftX;
  matrix.ty += _shiftY;
  field.__internal.__moved(0);
}
