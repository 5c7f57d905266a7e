import { define, type int } from '../../../kernel/asc';
import type { TextRange } from './TextRange';

/** A line of a text field. Lengths and places are pixels of the field. */
export class TextLine {
  _start: int = 0;
  /** A line feed or carriage return that ends the line doesn't belong to it. */
  _end: int = 0;
  /** The end of its last word. */
  _endWithoutSpaces: int = 0;
  /** It begins a paragraph; else it goes on with the one before. */
  _paragraph = false;
  _indent = 0;
  _leftMargin = 0;
  _rightMargin = 0;
  /** They cover the line, in their order. */
  _ranges: TextRange[] = [];
  _width = 0;
  _widthWithoutSpaces = 0;
  _ascent = 0;
  _descent = 0;
  _leading = 0;
  /** With its leading. */
  _height = 0;
  _posX = 0;
  /** Of its baseline. */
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
