// Draws masks into a bitmap. Its alpha channel is then applied to the cache of the masked object.

import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { drawInto } from './bitmapDrawing';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { type Purpose, paint } from './painting';

const matrix = new Matrix();
const alpha = new ColorTransform();

/** Writes to `out` the matrix of an object on the canvas, without the offset of its own scroll rectangle. */
function placeOf(o: DisplayObjectInternal, out: Matrix): Matrix {
  const scroll = o._scrollRect;
  out.__copyFrom(o.__getRenderTransform());
  return scroll ? out.__translateTransformed(scroll.x, scroll.y) : out;
}
/** Writes to `out` the matrix that a mask has if the masked object `o` is drawn with the matrix `world`. */
export function placeMask(mask: DisplayObjectInternal, o: DisplayObjectInternal, world: Matrix, out: Matrix): void {
  const place = placeOf(o, matrix);
  placeOf(mask, out);
  if (place.__equals(world, false)) out.__translate(world.tx - place.tx, world.ty - place.ty);
  else if (!place.__isSingular()) {
    place.invert();
    out.__concat(place).__concat(world);
  }
}
/** Draws a mask into `target`. `world` converts its coordinates to pixels of the target. */
export function drawMask(mask: DisplayObjectInternal, target: BitmapStore, world: Matrix, purpose: Purpose): void {
  if (!mask.__needsCache()) mask.__drawAsMask(target, world, purpose);
  else drawInto(target, (ctx) => paint(mask, ctx, world, false, purpose, { isWhole: true }), alphaOf(mask));
}
function alphaOf(mask: DisplayObjectInternal): ColorTransform | null {
  const color = mask.__transform?._colorTransform;
  if (!color || (color.alphaMultiplier === 1 && color.alphaOffset === 0)) return null;
  alpha.alphaMultiplier = color.alphaMultiplier;
  alpha.alphaOffset = color.alphaOffset;
  return alpha;
}

/** Draws a filled rectangle as a mask. `world` converts its coordinates to pixels of the target. */
export function drawRectangleAsMask({ x, y, width, height }: Rectangle, world: Matrix, target: BitmapStore): void {
  drawInto(target, (ctx) => ctx.setTransformFromMatrix(world).shapes.drawRect(x, y, width, height));
}
