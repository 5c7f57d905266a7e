// Who holds rasters, which instances of a symbol share them, and which of them lie idle.
import type { BitmapData } from '../../../contracts/bitmap';
import type { ShapeTag } from '../../../contracts/film';
import type { Graphics } from '../../../contracts/graphics';
import { caches, current } from '../../../contracts/ports';
import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { Matrix } from '../../geom/Matrix';
import { swf } from '../format/swf/registry';
import type { CacheDisplayObject } from '../renderer/cache/CacheDisplayObject';
import { addDebugMarkers } from './cacheMarkers';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

/** Shows a film's video, as long as it has a stream. */
export interface VideoObject extends DisplayObject {
  readonly __netStream: { readonly _disposed: boolean } | null;
}

const cachedObjects = new Set<DisplayObject>();
const videoObjects = new Set<VideoObject>();
const drawings = new Map<ShapeTag, Set<Graphics>>();
const contents = new Map<int, Set<DisplayObjectInternal>>();

export function addCachedObject(object: DisplayObject): void {
  cachedObjects.add(object);
}
export function addVideoObject(video: VideoObject): void {
  videoObjects.add(video);
}

function join<Symbol, T>(instances: Map<Symbol, Set<T>>, symbol: Symbol | null, instance: T): void {
  if (symbol === null) return;
  const others = instances.get(symbol);
  if (others) others.add(instance);
  else instances.set(symbol, new Set([instance]));
}
function leave<Symbol, T>(instances: Map<Symbol, Set<T>>, symbol: Symbol | null, instance: T): void {
  const others = symbol === null ? undefined : instances.get(symbol);
  if (others?.delete(instance) && !others.size && symbol !== null) instances.delete(symbol);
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
  for (const other of drawings.get(g.__getSourceTag() as ShapeTag) ?? [])
    if (fits(other._cache ?? other._suitableCache, ratio, world, qualityScale, type)) return other;
  return null;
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
export function findDisplayObjectHeir(o: DisplayObjectInternal, cache: CacheDisplayObject) {
  for (const other of contents.get(o.__getSourceTag()) ?? []) if (other._contentCacheSuitable === cache) return other;
  return null;
}

// the clean-up

const firstBitmap = (cache: CacheDisplayObject | null): BitmapData | null =>
  cache?.getSize() ? cache.getPartAt(0).getCache() : null;

/**
 * Frees rasters that weren't drawn for a whole round of the clips that hold their object, ten seconds at most; on the stage for two
 * seconds at least. Objects of films that are gone stop.
 */
function clearUnused(): void {
  const rate = current.stage?._frameRate ?? 24;
  for (const object of cachedObjects) {
    stopIfFilmIsGone(object);
    if (!keepsRasters(object.__internal, rate)) cachedObjects.delete(object);
  }
  for (const video of videoObjects) {
    stopIfFilmIsGone(video);
    if (!video.__netStream || video.__netStream._disposed) videoObjects.delete(video);
  }
}
function stopIfFilmIsGone(object: DisplayObject): void {
  const uid = object.__internal.__swfUID;
  if (uid >= 0 && !swf.isInstance(uid)) object.__stopAllMovieClips(true, uid);
}
function keepsRasters(o: DisplayObjectInternal, rate: int): boolean {
  const content = o._contentCache ?? o._contentCacheSuitable;
  const graphics = o._graphics;
  const drawing = graphics && (graphics._cache ?? graphics._suitableCache);
  if (!o._cache && !content && !drawing) return false;

  const isAtStage = o.__isObjectAtStage();
  const round = Math.min(o._concatenatedTotalFrames, 10 * rate);
  const window = isAtStage ? Math.max(round, 2 * rate) : round;
  // what lies behind another cache isn't drawn itself
  const isDrawn = !o._cache && !content;
  if (drawing && ((!isAtStage && !graphics._cache) || isIdle(o, firstBitmap(drawing), window, isDrawn)))
    graphics.__disposeCache(0);
  if (content && ((!isAtStage && !o._contentCache) || isIdle(o, firstBitmap(content), window, !o._cache)))
    o.__disposeContentCache(0);
  if (o._cache && isIdle(o, o._cache, window, true)) o.__disposeCache(0);
  return !!(o._cache || o._contentCache || o._contentCacheSuitable || graphics?._cache || graphics?._suitableCache);
}
/** The walks don't tell what they passed over: that is asked when its time is over. */
function isIdle(o: DisplayObjectInternal, bitmap: BitmapData | null, window: int, isDrawn: boolean): boolean {
  if (!bitmap || current.frame - bitmap._usedInFrame < window) return false;
  if (!isDrawn || !o.__isInUse()) return true;
  bitmap.__use();
  return false;
}

Object.assign(caches, {
  __addCachedObject: addCachedObject,
  __mapGraphicsCache: mapGraphicsCache,
  __unmapGraphicsCache: unmapGraphicsCache,
  __findGraphicsCache: findGraphicsCache,
  __clearUnused: clearUnused,
  __addDebugMarkers: addDebugMarkers,
} satisfies typeof caches);
