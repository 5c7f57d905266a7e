// Bitmap caches: objects with filters, masks, certain blend modes or scroll rectangles are first drawn into a bitmap,
// and then onto the canvas.

import { logFailure } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import { Point } from '../../geom/Point';
import { Rectangle } from '../../geom/Rectangle';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { current, debugFlags } from '../now';
import { BitmapKind, bitmaps } from '../renderer/bitmaps';
import type { Context2D } from '../renderer/Context2D';
import { CacheDisplayObjectDetails } from './CacheDisplayObjectDetails';
import { addDebugMarkers, MARKS_OF_CACHE } from './cacheMarkers';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty } from './flags';
import { addCachedObject } from './idleCaches';
import { drawMask, drawRectangleAsMask } from './maskDrawing';

const fresh = new CacheDisplayObjectDetails();

/** Returns the cache layout for the present state of the object. The next call reuses the returned record. */
export function updateCacheDetails(o: DisplayObjectInternal, ctx: Context2D): CacheDisplayObjectDetails {
  return fresh.__layOut(o, ctx);
}

export function updateCache(o: DisplayObjectInternal, ctx: Context2D, details: CacheDisplayObjectDetails | null): void {
  o._cacheDetails ??= CacheDisplayObjectDetails.__pool.get();
  // copied, because drawing this cache may draw those of descendants, for which `updateCacheDetails` reuses its result
  const layout = o._cacheDetails.__copyFrom(details ?? updateCacheDetails(o, ctx));
  o._cacheCreating = true;
  try {
    o._cache = takeBitmap(o, layout);
    if (layout.withDraw) draw(o, o._cache, layout);
  } catch (e) {
    logFailure(e); // for example of a filter: the cache keeps what was drawn, and the frame continues
  }
  o._cacheCreating = false;
  const mask = o.__mask?.__internal;
  if (mask) {
    const [place, maskPlace] = [o.__getStageTransform(), mask.__getStageTransform()];
    o._cacheWorldMaskRelativePosition ??= Point.__pool.get();
    o._cacheWorldMaskRelativePosition.__setTo(place.tx - maskPlace.tx, place.ty - maskPlace.ty);
    mask.__setDirty0();
  }
  if (debugFlags.cacheDebug && o._cache) addDebugMarkers(MARKS_OF_CACHE, o._cache);
  o._dirty = (o._dirty | Dirty.COLOR) & ~Dirty.CACHE;
}

function takeBitmap(o: DisplayObjectInternal, { w, h, withDraw, withFilters }: CacheDisplayObjectDetails): BitmapData {
  const old = o._cache;
  if (old && old._type !== BitmapKind.BUFFER && old.__compareTextureSize(w, h)) return old.__resize(w, h);
  if (old) old.dispose();
  else addCachedObject(o);
  return withDraw && withFilters ? bitmaps.popBuffer(w, h, true) : bitmaps.create(BitmapKind.DISPLAY, w, h);
}

function draw(o: DisplayObjectInternal, bitmap: BitmapData, layout: CacheDisplayObjectDetails): void {
  bitmap.__drawWithQuality(o.__external, layout.drawMatrix, null, BlendMode.NORMAL_1, null, false, null, false);
  // masks of timelines are applied after the filters, masks set by game code before them
  const isFilteredFirst = o.__mask?.__internal.__maskingLayer;
  if (isFilteredFirst) applyFilters(o, layout);
  if (layout.withMask || layout.withCrop) cutOut(o, layout);
  if (!isFilteredFirst) applyFilters(o, layout);
}

/** Erases everything outside the scroll rectangle and the mask. */
function cutOut(o: DisplayObjectInternal, { w, h, px, py, cacheTransform, withCrop }: CacheDisplayObjectDetails): void {
  const world = o.__getWorldTransform();
  const x = world.tx + cacheTransform.tx;
  const y = world.ty + cacheTransform.ty;
  const buffer = bitmaps.popBuffer(w, h, true);
  if (withCrop && o._scrollRect) {
    const { width, height } = o._scrollRect;
    drawRectangleAsMask(new Rectangle(0, 0, width, height), world, buffer, x, y);
    o._cache?.__drawWithQuality(buffer, null, null, BlendMode.ALPHA);
  }
  const mask = o.__mask?.__internal;
  if (mask) {
    if (withCrop) buffer.__clean();
    const byAlpha = o._cacheAsBitmap && mask._cacheAsBitmap && !mask.__maskingLayer;
    drawMask(mask, buffer, x - px, y - py, byAlpha);
    o._cache?.__drawWithQuality(buffer, null, null, BlendMode.ALPHA);
  }
  buffer.dispose();
}

function applyFilters(o: DisplayObjectInternal, { visibleRect, cacheTransform }: CacheDisplayObjectDetails): void {
  const filters = o.__filtersPure ?? [];
  const covered = Rectangle.__pool.get().__copyFrom(visibleRect).__offset(-cacheTransform.tx, -cacheTransform.ty);
  const scale = current.stage?.__internal.transform._matrix ?? null;
  for (let i = 0; i < filters.length; i++) {
    const [filter, source] = [filters[i], o._cache];
    const ctx = source?._ctx;
    if (!filter || !ctx) continue;
    o._cache = filter.__apply(ctx, source, i < filters.length - 1, scale, covered);
    filter.__bounds(covered);
    source.dispose();
  }
  Rectangle.__pool.release(covered);
}

/** Removes the cache. Returns its bitmap for reuse if `keep` is true, otherwise disposes it. */
export function disposeCache(o: DisplayObjectInternal, keep: boolean): BitmapData | null {
  const bitmap = o._cache;
  CacheDisplayObjectDetails.__pool.release(o._cacheDetails);
  Point.__pool.release(o._cacheWorldMaskRelativePosition);
  o._cache = null;
  o._cacheDetails = null;
  o._cacheWorldMaskRelativePosition = null;
  if (keep) return bitmap;
  bitmap?.dispose();
  return null;
}
