import { define, type int } from '../../../kernel/asc';
import type { TextFormat } from '../../text/TextFormat';

/** A stretch of text with one format, in a text field or in one of its lines. */
export class TextRange {
  /** The distance in pixels from the start of the line. It is set only for the ranges of a line, like `_width`. */
  _posX = 0;
  _width = 0;
  constructor(
    public _format: TextFormat,
    public _start: int,
    /**
     * The index after the last character. -1: the range always extends to the end of the text, even if text is added.
     */
    public _end: int,
  ) {}
  static {
    define(this, 'flash.__native.text::TextRange', { plain: true });
  }
}
