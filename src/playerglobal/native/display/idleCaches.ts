// Tracks the objects that hold rasters, and disposes rasters that haven't been drawn for a while.

import type { int } from '../../../kernel/asc';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { swf } from '../format/swf/registry';
import { current } from '../now';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { isAtStage } from './masks';
import { bytesOf, clearSpares } from './RasterHolder';
import { forgetGoneObjects } from './shownBitmaps';

/** A video of a film. While it has a stream, `videoObjects` holds it, to stop it when the film is unloaded. */
interface VideoObject extends DisplayObjectInternal {
  readonly __netStream: { readonly _disposed: boolean } | null;
}

const NEVER = Number.POSITIVE_INFINITY;
/** Until the frame `until`, none of the object's rasters can expire, unless the object leaves the stage. */
interface Lease {
  until: int;
  isOnStage: boolean;
}
const cachedObjects = new Map<DisplayObjectInternal, Lease>();
const videoObjects = new Set<VideoObject>();
/** Objects with large rasters that have left the stage, oldest first. */
const removedObjects = new Set<DisplayObjectInternal>();
const LARGE_BYTES = 1 << 20;
/**
 * The most bytes that rasters of `removedObjects` may take. This is enough to return to the previous screen without
 * drawing it again.
 */
const REMOVED_BYTES = 24 << 20;
/** Seconds for which a raster on the stage is kept if it isn't drawn. */
const IDLE_TIME = 2;
/** How many films had been unloaded when `clearUnusedCaches` last ran. */
let unregisteredFilms = 0;

export function addCachedObject(object: DisplayObjectInternal): void {
  if (!cachedObjects.has(object)) cachedObjects.set(object, { until: 0, isOnStage: true });
}
export const getCachedObjects = (): DisplayObjectInternal[] => [...cachedObjects.keys()];
export function addVideoObject(video: VideoObject): void {
  videoObjects.add(video);
}

/**
 * Disposes rasters that weren't drawn for one loop of the clips around their object, or for ten seconds if the loop
 * is longer. Rasters on the stage are kept for at least two seconds. Also stops objects whose film was unloaded.
 */
export function clearUnusedCaches(): void {
  if (swf.unregistered !== unregisteredFilms) {
    unregisteredFilms = swf.unregistered;
    for (const o of [...cachedObjects.keys(), ...videoObjects]) stopIfFilmIsGone(o);
  }
  forgetGoneObjects();
  limitRemoved();
  cachedObjects.forEach(checkLease);
  clearSpares(IDLE_TIME * getFrameRate());
  for (const video of videoObjects) if (!video.__netStream || video.__netStream._disposed) videoObjects.delete(video);
}
function stopIfFilmIsGone({ __swfUID: uid, __external }: DisplayObjectInternal): void {
  if (uid >= 0 && !swf.isInstance(uid)) __external.__stopAllMovieClips(true, uid);
}
function checkLease(lease: Lease, o: DisplayObjectInternal): void {
  const isOnStage = o._stage !== null;
  if (current.frame < lease.until && (isOnStage || !lease.isOnStage)) return;
  if (lease.isOnStage && !isOnStage && ownBytes(o) >= LARGE_BYTES) removedObjects.add(o);
  lease.until = clearIdle(o);
  lease.isOnStage = isOnStage;
  if (lease.until === NEVER) cachedObjects.delete(o);
}
/**
 * Disposes the oldest rasters of `removedObjects` if they take too many bytes. Objects that have just left the stage
 * are added after this call. So their rasters stay until the next one, and the new screen has time to take them over.
 */
function limitRemoved(): void {
  let bytes = 0;
  for (const o of removedObjects) {
    const own = o._stage ? 0 : ownBytes(o);
    if (own) bytes += own;
    else removedObjects.delete(o);
  }
  for (const o of removedObjects) {
    if (bytes <= REMOVED_BYTES) return;
    bytes -= ownBytes(o);
    o._graphics?.__holder.release();
    o._contentCache?.leave(o);
    o._cache?.dispose();
    removedObjects.delete(o);
  }
}
const ownBytes = (o: DisplayObjectInternal): number =>
  bytesOf(o._graphics?.__holder.owned?.bitmap) +
  (o._contentCache?.isOwnedBy(o) ? bytesOf(o._contentCache.bitmap) : 0) +
  bytesOf(o._cache?.bitmap);
const getFrameRate = (): number => current.stage?._frameRate ?? 24;
/** Disposes expired rasters of the object. Returns the frame in which the next one can expire; NEVER: none is left. */
function clearIdle(o: DisplayObjectInternal): int {
  const rate = getFrameRate();
  const loop = Math.min(o._concatenatedTotalFrames, 10 * rate);
  const isStaged = isAtStage(o);
  const time = isStaged ? Math.max(loop, IDLE_TIME * rate) : loop;
  const holder = o._graphics?.__holder;
  const drawing = holder?.raster?.bitmap;
  const content = o._contentCache?.bitmap;
  const cache = o._cache?.bitmap;
  // Off the stage, an object gives up rasters that belong to other instances at once. A raster also expires while
  // another one is drawn instead of it: a content cache replaces the vector drawing, a bitmap cache replaces both.
  const drawingEnd = drawing && (isStaged || holder.owned) ? getLeaseEnd(o, drawing, time, !content && !cache) : 0;
  const contentEnd = content && (isStaged || o._contentCache?.isOwnedBy(o)) ? getLeaseEnd(o, content, time, !cache) : 0;
  const cacheEnd = cache ? getLeaseEnd(o, cache, time, true) : 0;
  if (drawing && !drawingEnd) holder.setAside();
  if (!contentEnd) o._contentCache?.leave(o);
  if (!cacheEnd) o._cache?.dispose();
  return Math.min(drawingEnd || NEVER, contentEnd || NEVER, cacheEnd || NEVER);
}
/**
 * Returns true if the canvas shows the object's own raster, not a cache of an ancestor. The frame in which a raster was
 * last drawn doesn't tell that, because the quads of unchanged objects are reused.
 */
function isInUse(o: DisplayObjectInternal): boolean {
  if (o.__masking) return o.__masking.objects.some(isInUse);
  const above = o.__renderParentInternal;
  if (!above) return o._stage === (o.__external as object);
  const isCached = above._cache ?? above._contentCache;
  return !isCached && above.__lastPicture?.isShown(o) === true && isInUse(above);
}
/**
 * Returns the frame in which the raster expires, or 0 if it has. Unchanged objects are on the canvas without being
 * drawn, so `isInUse` is checked, too.
 */
function getLeaseEnd(o: DisplayObjectInternal, bitmap: BitmapStore, time: int, isUncovered: boolean): int {
  if (current.frame - bitmap._usedInFrame >= time) {
    if (!isUncovered || !isInUse(o)) return 0;
    bitmap.__use();
  }
  return bitmap._usedInFrame + time;
}
