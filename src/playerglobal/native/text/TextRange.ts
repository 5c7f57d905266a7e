import { define, type int } from '../../../kernel/asc';
import type { TextFormat } from '../../text/TextFormat';

/** A stretch of text with one format, in a text field or in one of its lines. */
export class TextRange {
  /** Pixels from the start of the line. Set only for ranges of a line, like `_width`. */
  _posX = 0;
  _width = 0;
  constructor(
    public _format: TextFormat,
    public _start: int,
    /** -1: the end of the text, even if the text grows. */
    public _end: int,
  ) {}
  static {
    define(this, 'flash.__native.text::TextRange', { plain: true });
  }
}
