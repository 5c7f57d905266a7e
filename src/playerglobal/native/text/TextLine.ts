import { define, type int } from '../../../kernel/asc';
import type { TextRange } from './TextRange';

/** A line of a text field. Lengths and positions are in pixels of the field. */
export class TextLine {
  _start: int = 0;
  /** The index after the last character of the line. A line feed or carriage return at its end isn't included. */
  _end: int = 0;
  /** The index after the last word of the line. */
  _endWithoutSpaces: int = 0;
  /** True for the first line of a paragraph. */
  _paragraph = false;
  _indent = 0;
  _leftMargin = 0;
  _rightMargin = 0;
  /** Parts of the line with the same format, in order. Together they cover the line. */
  _ranges: TextRange[] = [];
  _width = 0;
  _widthWithoutSpaces = 0;
  _ascent = 0;
  _descent = 0;
  _leading = 0;
  /** The sum of ascent, descent and leading. */
  _height = 0;
  _posX = 0;
  /** The distance from the top of the unscrolled field to the baseline, in pixels. */
  _posY = 0;

  getLength(): int {
    return this._end - this._start;
  }
  getText(text: string): string {
    return text.substring(this._start, this._end);
  }
  static {
    define(this, 'flash.__native.text::TextLine', { plain: true });
  }
}
