// Operations that draw into bitmaps with the GPU: drawing display objects, copying pixels and applying filters.

import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import type { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import type { Point } from '../../geom/Point';
import { Rectangle } from '../../geom/Rectangle';
import { landing, type Region } from '../bitmap/bitmapRegions';
import { BlendMode } from '../renderer/BlendMode';
import { bitmaps } from '../renderer/bitmaps';
import type { Context2D } from '../renderer/Context2D';
import { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, Drawable, Pass } from './flags';
import { fitFilters } from './look';
import { predrawMask } from './maskDrawing';
import { maskByLayer } from './masks';
import type { BitmapPlace } from './OtherMatrices';

/**
 * Calls `draw` with a context that draws into the bitmap. The colour transform, the blend mode and the clip rectangle
 * apply to everything that `draw` draws.
 */
export function drawInto(
  target: BitmapData,
  colorTransform: ColorTransform | null,
  blendMode: int,
  clipRect: Rectangle | null,
  draw: (ctx: Context2D) => void,
): void {
  const clip = new Rectangle(0, 0, target.__usedWidth, target.__usedHeight);
  if (clipRect) clip.__intersectInPlace(clipRect);
  if (clip.isEmpty()) return; // the context would treat an empty clip as no clip
  target.__paint((ctx) => {
    ctx.clipRect(clip);
    if (colorTransform) ctx.colorTransform(colorTransform);
    if (blendMode > BlendMode.LAYER) ctx.blendMode(blendMode);
    draw(ctx);
  });
}

/** Returns true if a timeline uses this object as a mask for others. */
const isMaskingLayer = (o: DisplayObjectInternal | null): boolean => o?.__masking?.isLayer === true;

/**
 * Places an object in a bitmap for drawing. `changes`: what that changes, as `Dirty` flags. Returns a function that puts
 * the object back.
 */
function placeInBitmap(o: DisplayObjectInternal, place: BitmapPlace, changes: Dirty): () => void {
  const { __renderParentInternal: above, __bitmapPlace: old } = o;
  const move = (parent: DisplayObjectInternal | null, to: BitmapPlace | null) => {
    o.__renderParentInternal = parent;
    o.__bitmapPlace = to;
    o.__invalidate(changes);
  };
  move(null, place);
  return () => move(above, old);
}
const MOVED_AND_CHANGED = Dirty.WORLD | Dirty.CONTENT;
const detached = (matrix: Matrix): BitmapPlace => ({ matrix, stage: matrix, hasScroll: false });

/**
 * Returns the matrix that converts the object's coordinates to those of the stage, ignoring the offset of its scroll
 * rectangle.
 */
function stageMatrixOf(internal: DisplayObjectInternal): Matrix {
  internal.__settle();
  const matrix = internal.__getStageTransform().clone();
  const scroll = internal._scrollRect;
  return scroll ? matrix.__translateTransformed(scroll.x, scroll.y) : matrix;
}
/** Returns true if the mask is a part of the drawn object, or if `placeInBitmap` was already called for it. */
function isInBitmap(mask: DisplayObjectInternal): boolean {
  let top = mask;
  while (top.__renderParentInternal) top = top.__renderParentInternal;
  return top.__bitmapPlace !== null;
}
/**
 * Calls `placeInBitmap` for the masks of an object and its descendants, so that they hide the same parts as on the
 * stage. Adds the functions that restore the masks to `restore`.
 */
function moveMasks(internal: DisplayObjectInternal, stageToBitmap: Matrix, restore: (() => void)[]): void {
  const mask = internal.__mask;
  if (mask && !isInBitmap(mask)) {
    restore.push(placeInBitmap(mask, detached(stageMatrixOf(mask).__concat(stageToBitmap)), MOVED_AND_CHANGED));
    moveMasks(mask, stageToBitmap, restore);
  }
  if (internal instanceof DisplayObjectContainerInternal)
    for (const child of internal._children) moveMasks(child, stageToBitmap, restore);
}

/**
 * Adapts the filters of an object and its descendants to the resolution of the bitmap. `pixels`: how many pixels of the
 * bitmap a blur radius of 1 covers. On the canvas, that is `devicePixelRatio`. Adds the functions that restore the
 * filters to `restore`.
 */
function fitAllFilters(internal: DisplayObjectInternal, pixels: number, restore: (() => void)[]): void {
  if (internal.__filters?.drawn.length) {
    fitFilters(internal, pixels);
    restore.push(() => fitFilters(internal, globalThis.devicePixelRatio));
  }
  if (internal instanceof DisplayObjectContainerInternal)
    for (const child of internal._children) fitAllFilters(child, pixels, restore);
}

/**
 * Draws an object for game code: with the given matrix instead of its own, and as if it had no parent. Restores the
 * state of the object afterwards, even after an error.
 */
export function drawObject(ctx: Context2D, { __internal: internal }: DisplayObject, matrix: Matrix | null): void {
  if (isMaskingLayer(internal) && !('_children' in internal)) return;
  const { __mask } = internal;
  const place = new Matrix();
  if (matrix) place.__copyFrom(matrix).__validate();
  const restore: (() => void)[] = [];
  try {
    if (isMaskingLayer(__mask)) maskByLayer(internal, null);
    const stageToBitmap = stageMatrixOf(internal);
    restore.push(placeInBitmap(internal, detached(place), MOVED_AND_CHANGED));
    if (!stageToBitmap.__isSingular()) {
      stageToBitmap.invert();
      moveMasks(internal, stageToBitmap.__concat(place), restore);
    }
    const pixels = Math.max(1, place.__getAbsoluteScaleX());
    if (pixels < globalThis.devicePixelRatio) fitAllFilters(internal, pixels, restore);
    if (internal.__mask) predrawMask(internal.__mask, ctx, Pass.BITMAP);
    internal.__predraw(ctx, Pass.BITMAP);
    ctx.setTransformFromMatrix(internal.__getWorldTransform());
    internal.__draw(ctx, false);
    internal.__setDirty0();
  } finally {
    for (const step of restore) step();
    if (internal.__mask !== __mask) maskByLayer(internal, __mask);
  }
}

/**
 * Draws the content of an object of the stage, without its filters, mask and scroll rectangle. `matrix` converts that
 * content to the bitmap. `pass`: further flags for the predraw.
 */
export function drawContent(ctx: Context2D, o: DisplayObjectInternal, matrix: Matrix, pass: Pass): void {
  const stage = o.__getStageTransform().clone();
  const restore = placeInBitmap(o, { matrix: matrix.clone().__validate(), stage, hasScroll: true }, Dirty.WORLD);
  try {
    if (o.__mask) predrawMask(o.__mask, ctx, Pass.BITMAP);
    o.__prepare(ctx, Pass.BITMAP | pass);
    o.__noteDrawable(Drawable.VISITED);
    ctx.setTransformFromMatrix(o.__getWorldTransform());
    o.__drawContent(ctx, !o._cacheNeed && o.__matrixAnim > 1);
    o.__setDirty0();
  } finally {
    restore();
  }
}

const sourceOf = ({ x, y, width, height }: Region): Rectangle => new Rectangle(x, y, width, height);

/**
 * Copies a region of the source into the target. `isBlended`: blends it with the old pixels instead of replacing them.
 */
export function copyRegion(
  target: BitmapData,
  source: BitmapData,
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
  target: BitmapData,
  source: BitmapData,
  region: Region,
  isBlended: boolean,
  alpha: BitmapData,
  alphaPoint: Point | null,
): void {
  const { x, y, width, height, dx, dy } = region;
  const alphaX = Math.trunc(alphaPoint?.x ?? 0);
  const alphaY = Math.trunc(alphaPoint?.y ?? 0);
  const wholeAlpha = { x: 0, y: 0, width: alpha._width, height: alpha._height, dx: -alphaX, dy: -alphaY };
  const covering = landing(wholeAlpha, region);
  if (!covering) return;
  const buffer = bitmaps.popBuffer(width, height, true, false);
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
export function applyFilter(target: BitmapData, source: BitmapData, region: Region, filter: BitmapFilter): void {
  const { x, y, width, height, dx, dy } = region;
  const bounds = filter.__boundsDraw(new Rectangle(0, 0, width, height)).__toPixels();
  const buffer = bitmaps.popBuffer(bounds.width, bounds.height, true);
  copyRegion(buffer, source, { ...region, dx: -x - bounds.x, dy: -y - bounds.y }, false);
  const covered = filter.__bounds(new Rectangle(0, 0, width, height)).__toPixels();
  covered.__offset(x + dx, y + dy);
  bounds.__offset(x + dx, y + dy);
  drawInto(target, null, BlendMode.NORMAL_1, covered, (ctx) => {
    const result = filter.__apply(ctx, buffer, true);
    ctx.fill(target.__ownColor(0)).setTransform(1, 0, 0, 1, bounds.x, bounds.y);
    ctx.drawImage(result, false);
    result.dispose();
  });
  buffer.dispose();
}
