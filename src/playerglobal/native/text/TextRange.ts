import { define, type int } from '../../../kernel/asc';
import type { TextFormat } from '../../text/TextFormat';

/** A stretch of text in one format: a run of a text field, or its part in a line. */
export class TextRange {
  /** In its line, from the line's start. Pixels. */
  _posX = 0;
  _width = 0;
  constructor(
    public _format: TextFormat,
    public _start: int,
    /** -1: up to the end of the text, also when that grows. */
    public _end: int,
  ) {}
  static {
    define(this, 'flash.__native.text::TextRange', { plain: true });
  }
}
