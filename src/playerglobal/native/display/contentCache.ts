// Content caches: the whole content of a film symbol without animation as one raster, which its instances share. The
// raster stays valid when an instance moves, turns, or slightly changes its scale.

import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { debugFlags } from '../now';
import { BitmapKind, reuseBitmap } from '../renderer/bitmaps';
import type { Context2D } from '../renderer/Context2D';
import { CacheDisplayObject, isSeen } from '../renderer/cache/CacheDisplayObject';
import { gridOwner, ownMatrix } from '../renderer/cache/CacheDisplayObjectPartFill9Grid';
import { addDebugMarkers, MARKS_OF_CACHE } from './cacheMarkers';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { DisplayObjectStats } from './DisplayObjectStats';
import { Dirty } from './flags';
import { addCachedObject } from './idleCaches';
import {
  findDisplayObjectCache,
  findDisplayObjectHeir,
  mapDisplayObjectCache,
  unmapDisplayObjectCache,
} from './sharedRasters';

/** Symbols with fewer direct children get no content cache. The symbol's own drawing counts as one more child. */
const MIN_DRAWN = 10;
/** Returns true if a container has too few direct children for a content cache, even if it also has its own drawing. */
export const areTooFew = (children: int): boolean => children + 1 < MIN_DRAWN;

// shared by all calls, because only one cache is made at a time
const matrix = new Matrix();
const area = new Rectangle();
const margins = new Rectangle();
let isMaking = false;
export const isMakingContentCache = (): boolean => isMaking;

/** Returns a valid content cache, if necessary a new one. Null if the object should be drawn child by child. */
export function updateContentCache(o: DisplayObjectInternal, ctx: Context2D): CacheDisplayObject | null {
  const world = o.__getWorldTransform();
  if (isNineSliced(o)) return null;
  const held = o._contentCache ?? o._contentCacheSuitable;
  if (held?.getTagRatio() === o._currentFrame && held.isCacheValid(world, 1)) return held.__use();

  const other = findDisplayObjectCache(o, world);
  const shared = other && (other._contentCache ?? other._contentCacheSuitable);
  if (shared) {
    disposeContentCache(o, false);
    o._contentCacheSuitable = shared;
    register(o);
    return shared.__use();
  }
  return isWorthIt(o) ? make(o, ctx, world) : null;
}

/**
 * Returns true if a 9-slice grid applies to the object. Its parts are then scaled differently, which a single raster
 * can't show.
 */
function isNineSliced(o: DisplayObjectInternal): boolean {
  const owner = gridOwner(o);
  return owner !== null && !ownMatrix(owner).__hasSkew();
}
function register(o: DisplayObjectInternal): void {
  mapDisplayObjectCache(o);
  addCachedObject(o);
}
function isWorthIt(o: DisplayObjectInternal): boolean {
  const stats = DisplayObjectStats.__pool.get();
  o.__stats(stats);
  const drawn = stats.__children + stats.__drawCalls;
  DisplayObjectStats.__pool.release(stats);
  return drawn >= MIN_DRAWN;
}

function make(o: DisplayObjectInternal, ctx: Context2D, world: Matrix): CacheDisplayObject | null {
  matrix.__copyFrom(world, false);
  o.__getBounds__visible(area.__identity(), matrix);
  const withDraw = isSeen(area);
  o.__unionFilterBounds(margins.__identity(), 2);
  if (!margins.__isIdentical()) area.__appendRect(margins).__inflateCeil(1, 1);
  area.__inflateCeil(1, 1);
  if (area.width > ctx.maxTextureWidth() || area.height > ctx.maxTextureHeight()) return null;

  const bitmap = reuseBitmap(disposeContentCache(o, true), BitmapKind.DISPLAY, area.width, area.height);
  const cache = new CacheDisplayObject(world, 1);
  const fill = cache.createFill();
  fill.setCache(bitmap, matrix.__translate(-area.x, -area.y));
  fill.getCacheTransform().__translate(area.x, area.y);
  cache.setTagRatio(o._currentFrame);
  if (withDraw) draw(o, bitmap as BitmapData);
  if (debugFlags.cacheDebug) addDebugMarkers(MARKS_OF_CACHE, bitmap);
  o._contentCache = cache.__use();
  register(o);
  o._dirty = (o._dirty | Dirty.COLOR) & ~Dirty.CACHE;
  return cache;
}
function draw(o: DisplayObjectInternal, bitmap: BitmapData): void {
  isMaking = true;
  o._contentCacheCreating = true;
  bitmap.__drawWithQuality(o.__external, matrix, null, BlendMode.NORMAL_1, null, false, null, false);
  o._contentCacheCreating = false;
  isMaking = false;
}

/**
 * Removes the object's content cache. If other instances borrow it, one of them becomes its owner. Otherwise it is
 * disposed, and with `keep` its bitmap is returned for reuse.
 */
export function disposeContentCache(o: DisplayObjectInternal, keep: boolean): BitmapStore | null {
  const cache = o._contentCache;
  if (!cache && !o._contentCacheSuitable) return null;
  unmapDisplayObjectCache(o);
  o._contentCache = null;
  o._contentCacheSuitable = null;
  if (!cache) return null;
  const heir = findDisplayObjectHeir(o, cache);
  if (!heir) return cache.dispose(keep);
  heir._contentCache = cache;
  heir._contentCacheSuitable = null;
  return null;
}
