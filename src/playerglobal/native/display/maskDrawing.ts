// Draws masks into a bitmap. Its alpha channel is then applied to the cache of the masked object.

import type { BitmapData } from '../../display/BitmapData';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import { BitmapKind, bitmaps } from '../renderer/bitmaps';
import type { Context2D } from '../renderer/Context2D';
import type { BitmapCache } from './bitmapCache';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, Pass } from './flags';
import { getRaster } from './graphicsRaster';
import { getMaskedObject } from './masks';

const WHITE_SIZE = 16;
/** A white bitmap for each context, because a bitmap can only be drawn in its own context. */
const whites = new WeakMap<Context2D, BitmapData>();
const matrix = new Matrix();
const alpha = new ColorTransform();

/** Runs the predraw for the mask of an object. If the mask changed, marks all objects that it masks as changed, too. */
export function predrawMaskOf(o: DisplayObjectInternal, ctx: Context2D, pass: Pass): void {
  const mask = o.__mask;
  if (!mask?.__dirtyBelow || !predrawMask(mask, ctx, pass)) return;
  o.__noteChange(Dirty.CONTENT);
  for (const masked of mask.__masking?.objects ?? []) masked.__noteChange(Dirty.CONTENT);
}
/**
 * Runs the predraw for a mask, and for its own mask before. Returns true if the mask changed visibly. `pass`: that of
 * the masked object.
 */
export function predrawMask(mask: DisplayObjectInternal, ctx: Context2D, pass: Pass): boolean {
  predrawMaskOf(mask, ctx, pass);
  const isDrawnByCache = mask._cacheNeed && getMaskedObject(mask);
  const changed = mask.__visit(ctx, (pass & ~Pass.AS_MASK) | (isDrawnByCache ? Pass.MASK : Pass.MASK | Pass.AS_MASK));
  // as long as the mask's own mask keeps changing, the next frame must visit both again
  if (mask.__mask?.__dirtyBelow) mask.__invalidate();
  return changed;
}
/**
 * Draws a mask into `target`. `x`, `y`: the position of the target's top left corner on the canvas. `byAlpha`: half
 * transparent parts of the mask give a half transparent result.
 */
export function drawMask(
  mask: DisplayObjectInternal,
  target: BitmapData,
  x: number,
  y: number,
  byAlpha: boolean,
): void {
  if (!mask._cacheNeed && !byAlpha) {
    mask.__drawAsMask(target, x, y);
    return;
  }
  const cache = mask.__getCache();
  if (!cache.bitmap) makeBitmap(cache, target._ctx);
  const { tx, ty } = cache.layout.toCanvas;
  const scroll = mask._scrollRect;
  matrix.__copyFrom(mask.__getRenderTransform());
  if (scroll) matrix.__translateTransformed(scroll.x, scroll.y); // removes the offset, as the cache includes it
  matrix.__setTo(1, 0, 0, 1, tx + matrix.tx - x, ty + matrix.ty - y);
  if (cache.bitmap) target.__drawBitmap(cache.bitmap, matrix, alphaOf(mask));
}
/**
 * Draws the bitmap cache of a mask. Usually the predraw does that, but it skips unchanged masks, and their caches may
 * have been disposed as idle.
 */
function makeBitmap(cache: BitmapCache, ctx: Context2D | null): void {
  if (!ctx) return;
  cache.redraw(ctx, Pass.MASK);
}
function alphaOf(mask: DisplayObjectInternal): ColorTransform | null {
  const color = mask.__transform?._colorTransform;
  if (!color || (color.alphaMultiplier === 1 && color.alphaOffset === 0)) return null;
  alpha.alphaMultiplier = color.alphaMultiplier;
  alpha.alphaOffset = color.alphaOffset;
  return alpha;
}

export function drawGraphicsAsMask(o: DisplayObjectInternal, target: BitmapData, x: number, y: number): void {
  const graphics = o._graphics;
  if (!graphics?._commandsLength) return;
  const raster = getRaster(graphics, o, o.__getWorldTransform(), true);
  matrix.__copyFrom(o.__getRenderTransform()).__translate(-x, -y);
  if (raster) target.__drawRaster(o, raster, matrix);
}

/** Draws the whole content of the object as a mask. Used for texts. */
export function drawContentAsMask(o: DisplayObjectInternal, target: BitmapData, x: number, y: number): void {
  const place = new Matrix().__copyFrom(o.__getRenderTransform()).__translate(-x, -y);
  target.__drawContent(o, place);
}

/** Draws a filled rectangle as a mask. `place` converts its coordinates to canvas pixels. */
export function drawRectangleAsMask(rect: Rectangle, place: Matrix, target: BitmapData, x: number, y: number): void {
  if (!target._ctx) return;
  const white = whites.get(target._ctx) ?? makeWhite(target._ctx);
  matrix.__setTo(rect.width / WHITE_SIZE, 0, 0, rect.height / WHITE_SIZE, rect.x, rect.y);
  target.__drawBitmap(white, matrix.__concat(place).__translate(-x, -y));
}
function makeWhite(ctx: Context2D): BitmapData {
  const white = bitmaps.create(BitmapKind.DISPLAY, WHITE_SIZE, WHITE_SIZE);
  white.fillRect(white.rect, 0xffffffff);
  whites.set(ctx, white);
  return white;
}
