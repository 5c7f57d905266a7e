// The whole content of a film's still symbol as one raster, which its instances share. It outlives moves, turns and small changes of scale.

import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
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

/** A symbol with fewer children and drawings is drawn as it is. */
const MIN_DRAWN = 10;
/** Without a look at them: so few children can't be enough. */
export const areTooFew = (children: int): boolean => children + 1 < MIN_DRAWN;

// one is made at a time
const matrix = new Matrix();
const area = new Rectangle();
const margins = new Rectangle();
let isMaking = false;
export const isMakingContentCache = (): boolean => isMaking;

/** Null: the object is better drawn child by child. */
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

/** The parts of such an object are stretched each on its own. */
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
  if (withDraw) draw(o, bitmap);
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

/** What others borrowed goes to one of them. With `keep` its bitmap is handed out, if nobody has it. */
export function disposeContentCache(o: DisplayObjectInternal, keep: boolean): BitmapData | null {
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
