// Who holds rasters, which instances of a symbol share them, and which of them lie idle.

import type { ShapeTag } from '../../../contracts/film';
import { bitmaps, caches, current, films } from '../../../contracts/ports';
import type { int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Graphics } from '../../display/Graphics';
import { SET_ASIDE } from '../../display/graphicsCache';
import type { Matrix } from '../../geom/Matrix';
import { swf } from '../format/swf/registry';
import type { CacheDisplayObject } from '../renderer/cache/CacheDisplayObject';
import { addDebugMarkers } from './cacheMarkers';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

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
const drawings = new Map<ShapeTag | null, Set<Graphics>>();
/** Rasters of film shapes that fit no drawing now. */
const spares = new Map<CacheDisplayObject, ShapeTag | null>();
/** Seconds for which a raster on the stage is kept without use. */
const IDLE_TIME = 2;
const contents = new Map<int, Set<DisplayObjectInternal>>();
/** How many films had gone when we last looked. */
let filmsGone = 0;

export function addCachedObject(object: DisplayObject): void {
  if (!cachedObjects.has(object.__internal)) cachedObjects.set(object.__internal, { until: 0, isOnStage: true });
}
export function addVideoObject(video: VideoObject): void {
  videoObjects.add(video);
}

function join<Key, T>(instances: Map<Key, Set<T>>, symbol: Key, instance: T): void {
  const others = instances.get(symbol);
  if (others) others.add(instance);
  else instances.set(symbol, new Set([instance]));
}
function leave<Key, T>(instances: Map<Key, Set<T>>, symbol: Key, instance: T): void {
  const others = instances.get(symbol);
  if (others?.delete(instance) && !others.size) instances.delete(symbol);
}
const fits = (
  cache: CacheDisplayObject | null,
  ratio: number,
  world: Matrix,
  qualityScale: number,
  type: int,
): boolean =>
  cache?.getTagRatio() === ratio && cache.getType() === type && cache.isCacheValid(world, qualityScale) === 1;

// drawings of one film shape

function mapGraphicsCache(g: Graphics): void {
  join(drawings, g.__getSourceTag(), g);
}
function unmapGraphicsCache(g: Graphics): void {
  leave(drawings, g.__getSourceTag(), g);
}
/** One whose raster will do. */
function findGraphicsCache(g: Graphics, world: Matrix, qualityScale: number, type: int): Graphics | null {
  const ratio = g.__getSourceTagRatio();
  for (const other of drawings.get(g.__getSourceTag()) ?? [])
    if (fits(other._cache ?? other._suitableCache, ratio, world, qualityScale, type)) return other;
  return null;
}
function findGraphicsHeir(g: Graphics, raster: CacheDisplayObject): Graphics | null {
  for (const other of drawings.get(g.__getSourceTag()) ?? []) if (other._suitableCache === raster) return other;
  return null;
}
function keepGraphicsCache(g: Graphics, raster: CacheDisplayObject): void {
  spares.set(raster, g.__getSourceTag());
}
function takeGraphicsCache(g: Graphics, world: Matrix, qualityScale: number, type: int): CacheDisplayObject | null {
  for (const [raster, tag] of spares)
    if (tag === g.__getSourceTag() && fits(raster, g.__getSourceTagRatio(), world, qualityScale, type)) {
      spares.delete(raster);
      return raster;
    }
  return null;
}
function clearSpares(idle: int): void {
  for (const raster of spares.keys()) {
    if (current.frame - (firstBitmap(raster)?._usedInFrame ?? 0) < idle) continue;
    raster.dispose(0);
    spares.delete(raster);
  }
}

// objects that show one film symbol

export function mapDisplayObjectCache(o: DisplayObjectInternal): void {
  join(contents, o.__getSourceTag(), o);
}
export function unmapDisplayObjectCache(o: DisplayObjectInternal): void {
  leave(contents, o.__getSourceTag(), o);
}
export function findDisplayObjectCache(o: DisplayObjectInternal, world: Matrix): DisplayObjectInternal | null {
  for (const other of contents.get(o.__getSourceTag()) ?? [])
    if (fits(other._contentCache ?? other._contentCacheSuitable, o._currentFrame, world, 1, 0)) return other;
  return null;
}
/** One that borrowed the raster. */
export function findDisplayObjectHeir(
  o: DisplayObjectInternal,
  cache: CacheDisplayObject,
): DisplayObjectInternal | null {
  for (const other of contents.get(o.__getSourceTag()) ?? []) if (other._contentCacheSuitable === cache) return other;
  return null;
}

// the clean-up

/**
 * Frees rasters that weren't drawn for a whole round of the clips that hold their object, ten seconds at most; on the stage for two
 * seconds at least. Objects of films that are gone stop.
 */
function clearUnused(): void {
  if (swf.unregistered !== filmsGone) {
    filmsGone = swf.unregistered;
    for (const o of [...cachedObjects.keys(), ...[...videoObjects].map((video) => video.__internal)])
      stopIfFilmIsGone(o);
  }
  cachedObjects.forEach(lookAfter);
  if (spares.size) clearSpares(IDLE_TIME * getFrameRate());
  for (const video of videoObjects) if (!video.__netStream || video.__netStream._disposed) videoObjects.delete(video);
  films.__gcTimelineContainers();
  bitmaps.clearUnused();
}
function stopIfFilmIsGone({ __swfUID: uid, __external }: DisplayObjectInternal): void {
  if (uid >= 0 && !swf.isInstance(uid)) __external.__stopAllMovieClips(true, uid);
}
function lookAfter(lease: Lease, o: DisplayObjectInternal): void {
  const isOnStage = o._stage !== null;
  if (current.frame < lease.until && (isOnStage || !lease.isOnStage)) return;
  lease.until = clearIdle(o);
  lease.isOnStage = isOnStage;
  if (lease.until === NEVER) cachedObjects.delete(o);
}
const getFrameRate = (): number => current.stage?._frameRate ?? 24;
const firstBitmap = (cache: CacheDisplayObject | null): BitmapData | null =>
  cache?.getSize() ? cache.getPartAt(0).getCache() : null;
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
  if (content && !contentEnd) o.__disposeContentCache(0);
  if (o._cache && !cacheEnd) o.__disposeCache(0);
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

Object.assign(caches, {
  __addCachedObject: addCachedObject,
  __mapGraphicsCache: mapGraphicsCache,
  __unmapGraphicsCache: unmapGraphicsCache,
  __findGraphicsCache: findGraphicsCache,
  __findGraphicsHeir: findGraphicsHeir,
  __keepGraphicsCache: keepGraphicsCache,
  __takeGraphicsCache: takeGraphicsCache,
  __clearUnused: clearUnused,
  __addDebugMarkers: addDebugMarkers,
} satisfies typeof caches);
