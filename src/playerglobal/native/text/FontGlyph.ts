import { define, type int, type uint } from '../../../kernel/asc';
import type { DynamicAtlasEntry } from '../renderer/atlas/DynamicAtlasEntry';

/** The picture of a glyph at one size and angle. Its place in a glyph atlas is its own as long as `_aEntry` names it as the owner. */
export class FontGlyphScale {
  _aEntry: DynamicAtlasEntry | null = null;
  /** It waits to be drawn into an atlas. */
  _isQueued = false;
  constructor(
    // from font units to device pixels
    readonly a: number,
    readonly b: number,
    readonly c: number,
    readonly d: number,
    // the box of what is drawn, from the glyph's origin on the baseline
    readonly left: int,
    readonly top: int,
    readonly width: int,
    readonly height: int,
  ) {}
  static {
    define(this, 'flash.__native.text::FontGlyphScale', { plain: true });
  }
}

/** What a font has for a character. Lengths are font units. */
export class FontGlyph {
  /** Those that have a place in an atlas or wait for one; the others go when the next one is looked for. */
  readonly _scales: FontGlyphScale[] = [];
  /** By the index of the glyph that follows. */
  readonly _kerning = new Map<uint, int>();
  constructor(
    readonly _charCode: uint,
    /** False: the font lacks the character. It takes its room, and nothing is drawn. */
    readonly _found: boolean,
    readonly _glyphIndex: uint,
    readonly _advanceWidth: int,
    readonly _leftSideBearing: int,
  ) {}
  static {
    define(this, 'flash.__native.text::FontGlyph', { plain: true });
  }
}
