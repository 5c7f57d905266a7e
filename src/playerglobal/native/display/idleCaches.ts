// Who holds rasters, and how long one stays that nobody draws.

import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import { swf } from '../format/swf/registry';
import { current } from '../now';
import { SET_ASIDE } from '../renderer/cache/CacheDisplayObject';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { bytesOf, clearSpares, firstBitmap } from './sharedRasters';
import { forgetGoneObjects } from './shownBitmaps';

/** Shows a film's video, as long as it has a stream. */
export interface VideoObject extends DisplayObject {
  readonly __netStream: { readonly _disposed: boolean } | null;
}

const NEVER = Number.POSITIVE_INFINITY;
/** Nothing has to be freed before the frame, unless the object leaves the stage. */
interface Lease {
  until: int;
  isOnStage: boolean;
}
const cachedObjects = new Map<DisplayObjectInternal, Lease>();
const videoObjects = new Set<VideoObject>();
/** Large pictures that have left the stage, in that order. */
const leavers = new Set<DisplayObjectInternal>();
const LARGE = 1 << 20;
/** They may take so many bytes: enough for the way back to the screen before. */
const LEAVERS_BYTES = 24 << 20;
/** Seconds for which a raster on the stage is kept without use. */
const IDLE_TIME = 2;
/** How many films had gone when we last looked. */
let filmsGone = 0;

export function addCachedObject(object: DisplayObjectInternal): void {
  if (!cachedObjects.has(object)) cachedObjects.set(object, { until: 0, isOnStage: true });
}
export const getCachedObjects = (): DisplayObjectInternal[] => [...cachedObjects.keys()];
export function addVideoObject(video: VideoObject): void {
  videoObjects.add(video);
}

/**
 * Frees rasters that weren't drawn for a whole round of the clips that hold their object, ten seconds at most; on the stage for two
 * seconds at least. Objects of films that are gone stop.
 */
export function clearUnusedCaches(): void {
  if (swf.unregistered !== filmsGone) {
    filmsGone = swf.unregistered;
    for (const o of [...cachedObjects.keys(), ...[...videoObjects].map((video) => video.__internal)])
      stopIfFilmIsGone(o);
  }
  forgetGoneObjects();
  limitLeavers();
  cachedObjects.forEach(lookAfter);
  clearSpares(IDLE_TIME * getFrameRate());
  for (const video of videoObjects) if (!video.__netStream || video.__netStream._disposed) videoObjects.delete(video);
}
function stopIfFilmIsGone({ __swfUID: uid, __external }: DisplayObjectInternal): void {
  if (uid >= 0 && !swf.isInstance(uid)) __external.__stopAllMovieClips(true, uid);
}
function lookAfter(lease: Lease, o: DisplayObjectInternal): void {
  const isOnStage = o._stage !== null;
  if (current.frame < lease.until && (isOnStage || !lease.isOnStage)) return;
  if (lease.isOnStage && !isOnStage && ownBytes(o) >= LARGE) leavers.add(o);
  lease.until = clearIdle(o);
  lease.isOnStage = isOnStage;
  if (lease.until === NEVER) cachedObjects.delete(o);
}
/** They stay for a frame at least: the next screen borrows from the last one. */
function limitLeavers(): void {
  let bytes = 0;
  for (const o of leavers) {
    const own = o._stage ? 0 : ownBytes(o);
    if (own) bytes += own;
    else leavers.delete(o);
  }
  for (const o of leavers) {
    if (bytes <= LEAVERS_BYTES) return;
    bytes -= ownBytes(o);
    o._graphics?.__disposeCache(0);
    o.__disposeContentCache(false);
    o.__disposeCache(false);
    leavers.delete(o);
  }
}
const ownBytes = (o: DisplayObjectInternal): number =>
  bytesOf(firstBitmap(o._graphics?._cache ?? null)) + bytesOf(firstBitmap(o._contentCache)) + bytesOf(o._cache);
const getFrameRate = (): number => current.stage?._frameRate ?? 24;
/** The first frame in which another of its rasters may lie idle; NEVER: none is left. */
function clearIdle(o: DisplayObjectInternal): int {
  const rate = getFrameRate();
  const round = Math.min(o._concatenatedTotalFrames, 10 * rate);
  const isAtStage = o.__isObjectAtStage();
  const time = isAtStage ? Math.max(round, IDLE_TIME * rate) : round;
  const graphics = o._graphics;
  const drawing = graphics && firstBitmap(graphics._cache ?? graphics._suitableCache);
  const content = firstBitmap(o._contentCache ?? o._contentCacheSuitable);
  // what lies behind another raster isn't drawn itself, and what is borrowed is for the stage
  const drawingEnd = drawing && (isAtStage || graphics._cache) ? endOf(o, drawing, time, !content && !o._cache) : 0;
  const contentEnd = content && (isAtStage || o._contentCache) ? endOf(o, content, time, !o._cache) : 0;
  const cacheEnd = o._cache ? endOf(o, o._cache, time, true) : 0;
  if (drawing && !drawingEnd) graphics.__disposeCache(SET_ASIDE);
  if (content && !contentEnd) o.__disposeContentCache(false);
  if (o._cache && !cacheEnd) o.__disposeCache(false);
  return Math.min(drawingEnd || NEVER, contentEnd || NEVER, cacheEnd || NEVER);
}
/** 0: its time is over. The walks don't tell what they passed over, so that is asked here. */
function endOf(o: DisplayObjectInternal, bitmap: BitmapData, time: int, isDrawn: boolean): int {
  if (current.frame - bitmap._usedInFrame >= time) {
    if (!isDrawn || !o.__isInUse()) return 0;
    bitmap.__use();
  }
  return bitmap._usedInFrame + time;
}
