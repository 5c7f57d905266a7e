import { define, type int, type uint } from '../../../kernel/asc';
import type { DynamicAtlasEntry } from '../renderer/atlas/DynamicAtlasEntry';
import type { FontInstance } from './FontInstance';

/** The picture of a glyph at one size and angle. */
export class FontGlyphScale {
  /** Its place in a glyph atlas, its own as long as that names it as the owner. */
  _aEntry: DynamicAtlasEntry | null = null;
  /** It waits to be drawn into an atlas. */
  __isQueued = false;
  constructor(
    readonly _font: FontInstance,
    readonly _glyphIndex: uint,
    // from font units to pixels
    readonly a: number,
    readonly b: number,
    readonly c: number,
    readonly d: number,
    // what is drawn, from the glyph's origin on the baseline
    readonly __left: int,
    readonly __top: int,
    readonly _width: int,
    readonly _height: int,
  ) {}
  static {
    define(this, 'flash.__native.text::FontGlyphScale', { plain: true });
  }
}

/** What a font has for a character. Lengths are font units. */
export class FontGlyph {
  /** Those that lost their place go when the next one is looked for. */
  readonly _scales: FontGlyphScale[] = [];
  /** By the index of the glyph that follows. */
  readonly _kerning = new Map<uint, int>();
  constructor(
    readonly _charCode: uint,
    /** False: the font lacks the character. It takes its room, and nothing is drawn. */
    readonly _found: boolean,
    readonly _glyphIndex: uint,
    /** A space has none. */
    readonly __hasOutline: boolean,
    readonly _advanceWidth: int,
    readonly _leftSideBearing: int,
  ) {}
  static {
    define(this, 'flash.__native.text::FontGlyph', { plain: true });
  }
}
