import type { int, uint } from '../../../kernel/asc';
import type { FontGlyph } from './FontGlyph';
import type { FontInstance } from './FontInstance';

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
