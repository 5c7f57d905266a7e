import type { int, uint } from '../../../kernel/asc';
import type { TextFormat } from '../../text/TextFormat';
import type { FontGlyph } from './FontGlyph';
import type { FontInstance } from './FontInstance';
import type { TextRange } from './TextRange';

/** Moves along the letters of a text and gives their positions, in pixels from the start of the text. */
export class Pen {
  private font!: FontInstance;
  private letterSpacing = 0;
  /** The number of pixels per font unit. */
  scale = 0;
  /** The current letter. Null: the pen is before the first one. */
  private glyph: FontGlyph | null = null;
  // the edges of the current letter in font units, without letter spacing
  private left: int = 0;
  private right: int = 0;
  /** The number of letters up to the current one. */
  private count: int = 0;

  /** Moves the pen to the start of a text. `size`: the em size in pixels. */
  start(font: FontInstance, size: number, letterSpacing: number): this {
    this.font = font;
    this.scale = font.getScale(size);
    this.letterSpacing = letterSpacing;
    this.glyph = null;
    this.left = this.right = this.count = 0;
    return this;
  }
  /** Moves to the next letter and returns its glyph. */
  next(charCode: uint): FontGlyph {
    const { font, glyph: previous } = this;
    const glyph = font.getGlyph(charCode);
    this.left = previous ? this.right + font.getKernAdvance(previous, glyph) : 0;
    this.right = this.left + glyph._advanceWidth;
    this.count++;
    this.glyph = glyph;
    return glyph;
  }
  /** Moves along the characters from `start` up to `end`. */
  pass(text: string, start: int, end: int): this {
    for (let i = start; i < end; i++) this.next(text.charCodeAt(i));
    return this;
  }

  /** The left edge of the current letter. */
  get x(): number {
    return this.left * this.scale + (this.count - 1) * this.letterSpacing;
  }
  /** The width of the current letter, without letter spacing. */
  get width(): number {
    return (this.right - this.left) * this.scale;
  }
  /** The right edge of the current letter, with letter spacing: the width of the text so far. */
  get end(): number {
    return this.right * this.scale + this.count * this.letterSpacing;
  }
}

// The following functions measure the text of text fields. Text in a font that isn't loaded has size 0.

/**
 * Returns the font size at which text fields draw letters, in whole pixels. The positions of single characters are
 * computed for this size, too, but lines are measured with the exact size.
 */
export const drawnSize = ({ _size }: TextFormat): int => Math.trunc(_size!);

const pen = new Pen();
/** Returns the pen at the start of a text, or null if the font isn't loaded. */
function penFor(format: TextFormat, size: number): Pen | null {
  const font = format.__getInstance();
  return font && pen.start(font, size, format.letterSpacing);
}
/** Returns the width of the characters from `start` up to `end`, measured with the exact font size. */
export const textWidth = (format: TextFormat, text: string, start: int, end: int): number =>
  penFor(format, format._size!)?.pass(text, start, end).end ?? 0;
/**
 * Returns a pen at a character of a range, or null if the font isn't loaded. Positions count from the start of the
 * range. The pen is only valid until the next text is measured.
 */
export const penAt = ({ _format, _start }: TextRange, text: string, index: int): Pen | null =>
  penFor(_format, drawnSize(_format))?.pass(text, _start, index + 1) ?? null;
/**
 * Returns the index of the character at `x`, a distance in pixels from the left edge of the character at `start`. In the
 * gap after a character, this is that character, also after the last one.
 */
export function charIndexAtPoint(format: TextFormat, text: string, x: number, start: int, end: int): int {
  if (!penFor(format, drawnSize(format))) return start;
  for (let i = start; i < end; i++) {
    const glyph = pen.next(text.charCodeAt(i));
    const left = pen.x + glyph._leftSideBearing * pen.scale;
    if (x < left) return Math.max(i - 1, start);
    if (x <= left + pen.width) return i;
  }
  return Math.max(end - 1, start);
}
