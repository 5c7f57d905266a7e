// Letters on the canvas: each is a quad with its picture from a glyph atlas, in the colour of its text.

import type { uint } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { Context2D } from '../renderer/Context2D';
import { atlasOf, GLYPH_BORDER, renderGlyphs, requestGlyph } from './FontAtlas';
import { type FontGlyph, FontGlyphScale } from './FontGlyph';
import type { FontInstance } from './FontInstance';

/** Em sizes are cut to this part of a pixel, so that nearly equal ones share their pictures. */
const STEP = 1 / 4;
/** While a text grows or turns, its pictures come in so many sizes from one to its double. */
const SIZES_PER_OCTAVE = 4;
/** Larger letters are drawn from pictures of this em size. */
const LARGEST_EM = 400;

const cut = (em: number): number => Math.trunc(em / STEP) * STEP;
const nextSize = (em: number): number =>
  cut(Math.min(2 ** (Math.ceil(Math.log2(em) * SIZES_PER_OCTAVE) / SIZES_PER_OCTAVE), LARGEST_EM));

const region = new Rectangle();
const tint = new ColorTransform();

/**
 * How the letters of one font and size are drawn under a matrix. At rest each has a picture for just that scale and angle. While a text
 * grows or turns they are drawn from upright pictures of about their size: new ones in each frame would cost too much.
 */
export class GlyphView {
  private font!: FontInstance;
  private isExact = true;
  /** Its letters fill whole pixels; those of a turned text would stand unevenly then. */
  isOnPixels = true;
  // from font units to the pixels of the pictures
  private a = 0;
  private b = 0;
  private c = 0;
  private d = 0;
  // from there to the canvas
  private toA = 1;
  private toB = 0;
  private toC = 0;
  private toD = 1;
  // letters keep their distances in whole pixels from this place, wherever that is
  private anchorX = 0;
  private anchorY = 0;
  /** Upright letters end at these two places of the canvas. */
  isCut = false;
  private leftLimit = 0;
  private rightLimit = 0;

  set(font: FontInstance, size: number, { a, b, c, d }: Matrix, isChanging: boolean): this {
    this.font = font;
    const emX = size * Math.hypot(a, b);
    const emY = size * Math.hypot(c, d);
    this.isExact = !isChanging && Math.max(emX, emY) <= LARGEST_EM;
    this.isOnPixels = this.isExact && ((!b && !c) || (!a && !d));
    const units = font._unitsPerEm;
    if (this.isExact) {
      this.a = cut(a * size) / units;
      this.b = cut(b * size) / units;
      this.c = cut(c * size) / units;
      this.d = cut(d * size) / units;
      this.toA = this.toD = 1;
      this.toB = this.toC = 0;
    } else {
      const x = nextSize(emX) || 1;
      const y = nextSize(emY) || 1;
      this.a = x / units;
      this.b = this.c = 0;
      this.d = y / units;
      this.toA = (a * size) / x;
      this.toB = (b * size) / x;
      this.toC = (c * size) / y;
      this.toD = (d * size) / y;
    }
    return this;
  }
  setAnchor(x: number, y: number): void {
    this.anchorX = x;
    this.anchorY = y;
  }
  cutAt(left: number, right: number): void {
    this.isCut = true;
    this.leftLimit = this.snapX(left);
    this.rightLimit = this.snapX(right);
  }
  private snapX(x: number): number {
    return Math.round(this.anchorX) + Math.round(x - this.anchorX);
  }
  private snapY(y: number): number {
    return Math.round(this.anchorY) + Math.round(y - this.anchorY);
  }
  /** Null: there is nothing to draw of it. */
  find(glyph: FontGlyph): FontGlyphScale | null {
    if (!glyph.__hasOutline) return null;
    const { a, b, c, d } = this;
    const scales = glyph._scales;
    for (let i = scales.length - 1; i >= 0; i--) {
      const scale = scales[i] as FontGlyphScale;
      if (scale.a === a && scale.b === b && scale.c === c && scale.d === d) return scale;
      if (!scale.__isQueued && !atlasOf(scale)) scales.splice(i, 1);
    }
    const { x1, y1, x2, y2 } = this.font._cppFont.getGlyphScaleMatrix(glyph._glyphIndex, a, b, c, d);
    if (x2 <= x1 || y2 <= y1) return null;
    const scale = new FontGlyphScale(this.font, glyph._glyphIndex, a, b, c, d, x1, y1, x2 - x1, y2 - y1);
    scales.push(scale);
    return scale;
  }
  /** It will be drawn in this frame. */
  request(glyph: FontGlyph): void {
    const scale = this.find(glyph);
    if (scale) requestGlyph(scale);
  }
  /** Draws it with its origin at this place of the canvas. */
  draw(ctx: Context2D, glyph: FontGlyph, x: number, y: number): void {
    const scale = this.find(glyph);
    if (!scale) return;
    requestGlyph(scale);
    renderGlyphs();
    const atlas = atlasOf(scale);
    const cell = scale._aEntry;
    if (!atlas || !cell) return;
    const { toA, toB, toC, toD } = this;
    const margin = this.isOnPixels ? 0 : 1; // what is smoothed fades out there
    const left = scale.__left - margin;
    const top = scale.__top - margin;
    const startX = (this.isOnPixels ? this.snapX(x) : x) + toA * left + toC * top;
    const startY = (this.isOnPixels ? this.snapY(y) : y) + toB * left + toD * top;
    const width = scale._width + 2 * margin;
    const cutLeft = this.isCut ? Math.max((this.leftLimit - startX) / toA, 0) : 0;
    const cutRight = this.isCut ? Math.max(width - (this.rightLimit - startX) / toA, 0) : 0;
    if (cutLeft + cutRight >= width) return;
    const inset = GLYPH_BORDER - margin;
    region.__setTo(
      cell._posX + inset + cutLeft,
      cell._posY + inset,
      width - cutLeft - cutRight,
      scale._height + 2 * margin,
    );
    ctx.setTransform(toA, toB, toC, toD, startX + cutLeft * toA, startY + cutLeft * toB);
    ctx.drawImage(atlas.bitmap, false, !this.isOnPixels, false, region, null, cell);
  }
}
const view = new GlyphView();

/** What follows is painted in 0xRRGGBB. */
export function setColor(ctx: Context2D, color: uint, alpha: number): void {
  tint.color = color;
  tint.alphaMultiplier = alpha;
  ctx.colorTransform(tint);
}

// for texts that place each letter by themselves; (x, y) is its origin in the space that the matrix leads from

export function predrawLetter(font: FontInstance, size: number, charCode: uint, matrix: Matrix): void {
  view.set(font, size, matrix, false).request(font.getGlyph(charCode));
}
export function drawLetter(
  ctx: Context2D,
  font: FontInstance,
  size: number,
  charCode: uint,
  x: number,
  y: number,
  matrix: Matrix,
): void {
  const { a, b, c, d, tx, ty } = matrix;
  view.set(font, size, matrix, false);
  view.setAnchor(tx, ty);
  view.draw(ctx, font.getGlyph(charCode), a * x + c * y + tx, b * x + d * y + ty);
}
