import { define, type int, type uint } from '../../../kernel/asc';
import type { DynamicAtlasEntry } from '../renderer/atlas/DynamicAtlasEntry';
import { type FontAtlas, isKept } from './FontAtlas';
import type { FontInstance } from './FontInstance';

/** The picture of a glyph for one size and angle. `FontAtlas.ts` rasterises it when a frame shows it. */
export class FontGlyphScale {
  /** The atlas that contains the picture. It may have removed the picture by now: `atlasOf` checks that. */
  _atlas: FontAtlas | null = null;
  /** The cell of the picture in the atlas. */
  _aEntry: DynamicAtlasEntry | null = null;
  constructor(
    readonly _glyph: FontGlyph,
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
  private readonly _scales: FontGlyphScale[] = [];
  /** Cached kerning to the next glyph, in font units, by the index of that glyph. */
  readonly _kerning = new Map<uint, int>();
  constructor(
    readonly _font: FontInstance,
    readonly _charCode: uint,
    /** False if the font lacks the character. It still has a width, but nothing is drawn. */
    readonly _found: boolean,
    readonly _glyphIndex: uint,
    /** False for glyphs without a picture, such as a space. */
    readonly __hasOutline: boolean,
    readonly _advanceWidth: int,
    readonly _leftSideBearing: int,
  ) {}
  /**
   * Returns the picture for a transform from font units to pixels, or null if it has no pixels. Also forgets pictures
   * that their atlas has removed.
   */
  getScale(a: number, b: number, c: number, d: number): FontGlyphScale | null {
    if (!this.__hasOutline) return null;
    const scales = this._scales;
    for (let i = scales.length - 1; i >= 0; i--) {
      const scale = scales[i]!;
      if (scale.a === a && scale.b === b && scale.c === c && scale.d === d) return scale;
      if (!isKept(scale)) scales.splice(i, 1);
    }
    const { x1, y1, x2, y2 } = this._font._cppFont.getGlyphScaleMatrix(this._glyphIndex, a, b, c, d);
    if (x2 <= x1 || y2 <= y1) return null;
    const scale = new FontGlyphScale(this, a, b, c, d, x1, y1, x2 - x1, y2 - y1);
    scales.push(scale);
    return scale;
  }
  static {
    define(this, 'flash.__native.text::FontGlyph', { plain: true });
  }
}
