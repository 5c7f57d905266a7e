// Operations that draw into bitmaps with the GPU: drawing display objects, copying pixels and applying filters.

import type { int } from '../../../kernel/asc';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import type { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import type { Point } from '../../geom/Point';
import { Rectangle } from '../../geom/Rectangle';
import { type BitmapStore, createBuffer } from '../bitmap/BitmapStore';
import { landing, type Region } from '../bitmap/bitmapRegions';
import { BlendMode } from '../renderer/BlendMode';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';

/**
 * Calls `draw` with a context that draws into the bitmap. The colour transform, the blend mode and the clip rectangle
 * apply to everything that `draw` draws.
 */
export function drawInto(
  target: BitmapStore,
  draw: (ctx: WebGLContext2D) => void,
  colorTransform: ColorTransform | null = null,
  blendMode: int = BlendMode.NORMAL_1,
  clipRect: Rectangle | null = null,
): void {
  const clip = target.rect;
  if (clipRect) clip.__intersectInPlace(clipRect);
  if (clip.isEmpty()) return; // the context would treat an empty clip as no clip
  target.__paint((ctx) => {
    ctx.clipRect(clip);
    if (colorTransform) ctx.colorTransform(colorTransform);
    if (blendMode > BlendMode.LAYER) ctx.blendMode(blendMode);
    draw(ctx);
  });
}

/** Draws a bitmap into another one. `matrix` converts its pixels to those of the target. The rest: see `drawInto`. */
export function drawBitmap(
  target: BitmapStore,
  source: BitmapStore,
  matrix: Matrix | null,
  colorTransform?: ColorTransform | null,
  blendMode?: int,
  clipRect?: Rectangle | null,
  smoothing = false,
): void {
  const draw = (ctx: WebGLContext2D): void => {
    if (matrix) ctx.setTransformFromMatrix(matrix);
    ctx.drawImage(source, smoothing);
  };
  drawInto(target, draw, colorTransform, blendMode, clipRect);
}

const sourceOf = ({ x, y, width, height }: Region): Rectangle => new Rectangle(x, y, width, height);

/**
 * Copies a region of the source into the target. `isBlended`: blends it with the old pixels instead of replacing them.
 */
export function copyRegion(
  target: BitmapStore,
  source: BitmapStore,
  region: Region,
  isBlended: boolean,
  colorTransform: ColorTransform | null = null,
): void {
  target.__paint((ctx) => {
    ctx.setTransform(1, 0, 0, 1, region.x + region.dx, region.y + region.dy);
    if (colorTransform) ctx.colorTransform(colorTransform);
    if (!isBlended) ctx.blendMode(BlendMode.DISABLED);
    ctx.drawImage(source, false, sourceOf(region));
  });
}

/**
 * Copies a region and multiplies its alpha by that of the bitmap `alpha`. `alphaPoint`: the pixel of `alpha` that
 * belongs to the region's top left corner.
 */
export function copyThrough(
  target: BitmapStore,
  source: BitmapStore,
  region: Region,
  isBlended: boolean,
  alpha: BitmapStore,
  alphaPoint: Point | null,
): void {
  const { x, y, width, height, dx, dy } = region;
  const alphaX = Math.trunc(alphaPoint?.x ?? 0);
  const alphaY = Math.trunc(alphaPoint?.y ?? 0);
  const wholeAlpha = { x: 0, y: 0, width: alpha._width, height: alpha._height, dx: -alphaX, dy: -alphaY };
  const covering = landing(wholeAlpha, region);
  if (!covering) return;
  const buffer = createBuffer(width, height);
  copyRegion(buffer, source, { ...region, dx: -x, dy: -y }, false);
  // the part of the region that the alpha bitmap covers, in the coordinates of `buffer`, a copy of the region
  const covered = { ...covering, x: covering.x - alphaX, y: covering.y - alphaY };
  buffer.__paint((ctx) => {
    ctx.setTransform(1, 0, 0, 1, covered.x, covered.y).blendMode(BlendMode.ALPHA);
    ctx.drawImage(alpha, false, sourceOf(covering));
  });
  copyRegion(target, buffer, { ...covered, dx: x + dx, dy: y + dy }, isBlended);
  buffer.dispose();
}

/**
 * Applies a filter to a region and draws the result into the target. The region is first copied into a larger bitmap,
 * so that blurs and shadows have enough space.
 */
export function applyFilter(target: BitmapStore, source: BitmapStore, region: Region, filter: BitmapFilter): void {
  const { x, y, width, height, dx, dy } = region;
  const bounds = filter.__boundsDraw(new Rectangle(0, 0, width, height)).__toPixels();
  const buffer = createBuffer(bounds.width, bounds.height);
  copyRegion(buffer, source, { ...region, dx: -x - bounds.x, dy: -y - bounds.y }, false);
  const covered = filter.__bounds(new Rectangle(0, 0, width, height)).__toPixels();
  covered.__offset(x + dx, y + dy);
  bounds.__offset(x + dx, y + dy);
  const draw = (ctx: WebGLContext2D): void => {
    const result = filter.__apply(ctx, buffer);
    ctx.fill(target.__ownColor(0)).setTransform(1, 0, 0, 1, bounds.x, bounds.y);
    ctx.drawImage(result, false);
    result.dispose();
  };
  drawInto(target, draw, null, BlendMode.NORMAL_1, covered);
  buffer.dispose();
}
