// Draws letters. Each is a quad that shows a white glyph from an atlas, tinted in the colour of the text.

import type { uint } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { ElementFormat } from '../../text/engine/ElementFormat';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { atlasOf, GLYPH_BORDER, renderGlyphs, requestGlyph } from './FontAtlas';
import type { FontGlyph, FontGlyphScale } from './FontGlyph';
import type { FontInstance } from './FontInstance';

/**
 * Font sizes are rounded down to multiples of this, in pixels, so that text of nearly equal sizes uses the same glyphs.
 */
const EM_STEP = 1 / 4;
/**
 * The number of different glyph sizes between one font size and its double. Only used for text that changes its scale
 * or angle.
 */
const SIZES_PER_OCTAVE = 4;
/** The largest font size in pixels at which glyphs are rasterised. Larger letters are scaled up. */
const LARGEST_EM = 400;

const roundEm = (em: number): number => Math.trunc(em / EM_STEP) * EM_STEP;
/** Returns the font size at which glyphs are rasterised for text that changes its scale or angle. */
const sharedSize = (em: number): number =>
  roundEm(Math.min(2 ** (Math.ceil(Math.log2(em) * SIZES_PER_OCTAVE) / SIZES_PER_OCTAVE), LARGEST_EM));

/**
 * Larger than the rounding error of a letter's position, in pixels. Without it, letters halfway between two pixels would
 * jump from one to the other while the text moves.
 */
const ROUNDING = 1e-6;
/** Returns the whole pixel at which a letter is drawn. Its distance from the anchor is rounded separately. */
const snap = (position: number, anchor: number): number =>
  Math.round(anchor) + Math.round(position - anchor + ROUNDING);

const region = new Rectangle();
const tint = new ColorTransform();

/**
 * Draws the letters of one font and size with a matrix. Normally, glyphs are rasterised for exactly that scale and
 * angle. While text changes its scale or angle, upright glyphs of a similar size are transformed instead, because
 * rasterising new ones in each frame would be too slow.
 */
export class GlyphView {
  /**
   * True if letters are drawn at whole pixels. False while the text changes its scale or angle, and for text at an
   * oblique angle, whose spacing would look uneven.
   */
  isPixelAligned = true;
  // the transform from font units to pixels of the rasterised glyphs
  private a = 0;
  private b = 0;
  private c = 0;
  private d = 0;
  // the transform from pixels of the rasterised glyphs to the canvas
  private toA = 1;
  private toB = 0;
  private toC = 0;
  private toD = 1;
  // The anchor is a point that moves with the text. Letters are drawn at rounded distances from it, so that their
  // spacing doesn't change during the move.
  private anchorX = 0;
  private anchorY = 0;
  /** True if letters are clipped at `leftLimit` and `rightLimit`, x positions on the canvas. */
  private isClipped = false;
  private leftLimit = 0;
  private rightLimit = 0;

  /**
   * Returns a view that is ready to draw. It is only valid until the next call, which returns the same object.
   * `isChanging`: true while the text changes its scale or angle. `anchorX`, `anchorY`: the position of the anchor,
   * relative to the origin of the text, in canvas pixels. `clipWidth`: letters are clipped at the x positions 0 and
   * `clipWidth` of the text's own coordinates. This only works for upright text.
   */
  static of(
    font: FontInstance,
    size: number,
    { a, b, c, d, tx, ty }: Matrix,
    isChanging: boolean,
    anchorX = 0,
    anchorY = 0,
    clipWidth = Number.POSITIVE_INFINITY,
  ): GlyphView {
    const emX = size * Math.hypot(a, b);
    const emY = size * Math.hypot(c, d);
    const isExact = !isChanging && Math.max(emX, emY) <= LARGEST_EM;
    view.isPixelAligned = isExact && ((!b && !c) || (!a && !d));
    const units = font._unitsPerEm;
    if (isExact) {
      view.a = roundEm(a * size) / units;
      view.b = roundEm(b * size) / units;
      view.c = roundEm(c * size) / units;
      view.d = roundEm(d * size) / units;
      view.toA = view.toD = 1;
      view.toB = view.toC = 0;
    } else {
      const x = sharedSize(emX) || 1;
      const y = sharedSize(emY) || 1;
      view.a = x / units;
      view.b = view.c = 0;
      view.d = y / units;
      view.toA = (a * size) / x;
      view.toB = (b * size) / x;
      view.toC = (c * size) / y;
      view.toD = (d * size) / y;
    }
    view.anchorX = anchorX + tx;
    view.anchorY = anchorY + ty;
    view.isClipped = clipWidth < Number.POSITIVE_INFINITY;
    view.leftLimit = snap(tx, view.anchorX);
    view.rightLimit = snap(tx + a * clipWidth, view.anchorX);
    return view;
  }
  /** Called for each glyph that the next frame draws, so that it is rasterised in time. Returns its picture, if any. */
  request(glyph: FontGlyph): FontGlyphScale | null {
    const scale = glyph.getScale(this.a, this.b, this.c, this.d);
    if (scale) requestGlyph(scale);
    return scale;
  }
  /** Draws a glyph with its origin at (x, y) on the canvas. */
  draw(ctx: WebGLContext2D, glyph: FontGlyph, x: number, y: number): void {
    const scale = this.request(glyph);
    if (!scale) return;
    renderGlyphs(); // does nothing for glyphs that were requested before the frame
    const atlas = atlasOf(scale);
    const cell = scale._aEntry;
    if (!atlas || !cell) return;
    const { toA, toB, toC, toD } = this;
    // also draws one pixel of the transparent border, into which smoothed edges fade out
    const margin = this.isPixelAligned ? 0 : 1;
    const left = scale.__left - margin;
    const top = scale.__top - margin;
    const startX = (this.isPixelAligned ? snap(x, this.anchorX) : x) + toA * left + toC * top;
    const startY = (this.isPixelAligned ? snap(y, this.anchorY) : y) + toB * left + toD * top;
    const width = scale._width + 2 * margin;
    const cutLeft = this.isClipped ? Math.max((this.leftLimit - startX) / toA, 0) : 0;
    const cutRight = this.isClipped ? Math.max(width - (this.rightLimit - startX) / toA, 0) : 0;
    if (cutLeft + cutRight >= width) return;
    const inset = GLYPH_BORDER - margin;
    region.__setTo(
      cell._posX + inset + cutLeft,
      cell._posY + inset,
      width - cutLeft - cutRight,
      scale._height + 2 * margin,
    );
    ctx.setTransform(toA, toB, toC, toD, startX + cutLeft * toA, startY + cutLeft * toB);
    ctx.drawImage(atlas.bitmap, !this.isPixelAligned, region, null, cell);
  }
}
const view = new GlyphView();

/** Sets the colour of the following letters, as 0xRRGGBB. */
export function setColor(ctx: WebGLContext2D, color: uint, alpha: number): void {
  tint.color = color;
  tint.alphaMultiplier = alpha;
  ctx.colorTransform(tint);
}

// The following functions are for the text engine and for static texts of films, which place each letter themselves. The
// origin of a letter is the point (x, y), transformed by the matrix.

/** Called before a frame that draws the letter with this matrix, so that its glyph is rasterised in time. */
export function predrawLetter(format: ElementFormat, charCode: uint, matrix: Matrix): void {
  const font = format.__getInstance();
  if (font) GlyphView.of(font, Math.trunc(format.fontSize), matrix, false).request(font.getGlyph(charCode));
}
export function drawLetter(
  ctx: WebGLContext2D,
  format: ElementFormat,
  charCode: uint,
  x: number,
  y: number,
  matrix: Matrix,
): void {
  const font = format.__getInstance();
  if (!font) return;
  const { a, b, c, d, tx, ty } = matrix;
  ctx.save();
  setColor(ctx, format.color, format.alpha);
  const view = GlyphView.of(font, Math.trunc(format.fontSize), matrix, false);
  view.draw(ctx, font.getGlyph(charCode), a * x + c * y + tx, b * x + d * y + ty);
  ctx.restore();
}
