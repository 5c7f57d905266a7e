import { define, type int, type uint } from '../../../kernel/asc';
import type { DynamicAtlasEntry } from '../renderer/atlas/DynamicAtlasEntry';
import type { FontAtlas } from './FontAtlas';
import type { FontInstance } from './FontInstance';

/** A glyph rasterised at one size and angle. */
export class FontGlyphScale {
  /** The atlas that contains the glyph. It may have removed the glyph by now: `atlasOf` checks that. */
  _atlas: FontAtlas | null = null;
  /** The glyph's cell in the atlas. */
  _aEntry: DynamicAtlasEntry | null = null;
  /** True while the glyph waits to be rasterised. */
  __isQueued = false;
  constructor(
    readonly _font: FontInstance,
    readonly _glyphIndex: uint,
    // the transform from font units to pixels
    readonly a: number,
    readonly b: number,
    readonly c: number,
    readonly d: number,
    // the bounding box in pixels, relative to the glyph's origin on the baseline
    readonly __left: int,
    readonly __top: int,
    readonly _width: int,
    readonly _height: int,
  ) {}
  static {
    define(this, 'flash.__native.text::FontGlyphScale', { plain: true });
  }
}

/** The glyph of a character, with lengths in font units. */
export class FontGlyph {
  /**
   * The rasterised versions of the glyph. `GlyphView.find` removes those whose cell in the atlas was given to another
   * glyph.
   */
  readonly _scales: FontGlyphScale[] = [];
  /** Cached kerning to the next glyph, in font units, by the index of that glyph. */
  readonly _kerning = new Map<uint, int>();
  constructor(
    readonly _charCode: uint,
    /** False if the font lacks the character. It still has a width, but nothing is drawn. */
    readonly _found: boolean,
    readonly _glyphIndex: uint,
    /** False for glyphs without a picture, such as a space. */
    readonly __hasOutline: boolean,
    readonly _advanceWidth: int,
    readonly _leftSideBearing: int,
  ) {}
  static {
    define(this, 'flash.__native.text::FontGlyph', { plain: true });
  }
}
