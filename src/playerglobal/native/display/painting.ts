// Draws objects into bitmaps. Frames of the stage are drawn by a predraw and a draw instead, which reuse what the last
// frame has drawn. Here, each object is drawn anew, with the matrix that its caller passes. That changes nothing in the
// display tree, except for caches.

import type { DisplayObject } from '../../display/DisplayObject';
import { Matrix } from '../../geom/Matrix';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { drawInto } from './bitmapDrawing';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

/** How objects are drawn. Depends on what the picture is for. */
export interface Purpose {
  /** How many pixels of the bitmap a blur radius of 1 covers. Null: as many as on the canvas. */
  readonly filterPixels: number | null;
  /**
   * False for bitmaps of game code. The objects may have changed since the last frame, so their bitmap caches can't be
   * used or kept. What the objects have stored about their last draw for the stage must stay the same.
   */
  readonly isForStage: boolean;
  /** False inside the content cache of a film symbol. */
  readonly usesContentCaches: boolean;
}
/** For the canvas of the stage, and for the bitmap caches and masks on it. */
export const FOR_STAGE: Purpose = { filterPixels: null, isForStage: true, usesContentCaches: true };
export const FOR_CONTENT_CACHE: Purpose = { ...FOR_STAGE, usesContentCaches: false };

interface PaintOptions {
  /** The mask to apply instead of the object's own, or null for none. */
  readonly mask?: DisplayObjectInternal | null;
  /** True: the bitmap cache must also hold what isn't visible here. */
  readonly isWhole?: boolean;
}
const NO_OPTIONS: PaintOptions = {};
/** Draws an object, through a bitmap cache if it needs one. */
export function paint(
  o: DisplayObjectInternal,
  ctx: WebGLContext2D,
  world: Matrix,
  smoothing: boolean,
  purpose: Purpose,
  { mask = o.__mask, isWhole = false } = NO_OPTIONS,
): void {
  if (o.__disposed) return;
  const isSmooth = smoothing || o.__isInMotion;
  const raster = o._graphics?.__holder.raster;
  const content = o._contentCache;
  if (o.__needsCache(mask)) {
    const cache = o.__getCache(purpose);
    cache.update(ctx, world, purpose, mask, isWhole);
    cache.draw(ctx, world, isSmooth);
    if (!purpose.isForStage) cache.bitmap?.dispose();
  } else o.__paint(ctx, world, isSmooth, purpose);
  // the rasters that the canvas shows were replaced by others, for example of another scale
  const isReplaced = raster !== o._graphics?.__holder.raster || content !== o._contentCache;
  if (isReplaced && !purpose.isForStage) o.__redraw();
}

/** Draws what an object shows without its filters, mask and scroll rectangle. */
export function paintContent(o: DisplayObjectInternal, target: BitmapStore, world: Matrix, purpose: Purpose): void {
  drawInto(target, (ctx) => o.__paint(ctx, world, false, purpose));
}

/**
 * Draws an object for game code: with the given matrix instead of its own, and as if it had no parent. Ignores whether
 * a timeline masks the object. A masking layer draws nothing, unless it is a container.
 */
export function drawObject(ctx: WebGLContext2D, { __internal: o }: DisplayObject, matrix: Matrix | null): void {
  if (o.__masking?.isLayer && !o.__lastPicture) return;
  const world = new Matrix();
  if (matrix) world.__copyFrom(matrix).__validate();
  const pixels = Math.max(1, world.__getAbsoluteScaleX());
  const filterPixels = pixels < globalThis.devicePixelRatio ? pixels : null;
  const mask = o.__mask?.__masking?.isLayer ? null : o.__mask;
  paint(o, ctx, world, false, { filterPixels, isForStage: false, usesContentCaches: true }, { mask });
}
