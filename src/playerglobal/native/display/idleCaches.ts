// Tracks the objects that hold rasters, and disposes rasters that haven't been drawn for a while.

import type { BitmapStore } from '../bitmap/BitmapStore';
import { swf } from '../format/swf/registry';
import { isIdle } from '../utils/isIdle';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { clearShared } from './RasterHolder';
import { forgetGoneObjects } from './shownBitmaps';

/** A video of a film. While it has a stream, `videoObjects` holds it, to stop it when the film is unloaded. */
interface VideoObject extends DisplayObjectInternal {
  readonly __netStream: { readonly _disposed: boolean } | null;
}

/** The objects that hold rasters. */
const cachedObjects = new Set<DisplayObjectInternal>();
const videoObjects = new Set<VideoObject>();
/** How many films had been unloaded when `clearUnusedCaches` last ran. */
let unregisteredFilms = 0;

export function addCachedObject(object: DisplayObjectInternal): void {
  cachedObjects.add(object);
}
export const getCachedObjects = (): DisplayObjectInternal[] => [...cachedObjects];
export function addVideoObject(video: VideoObject): void {
  videoObjects.add(video);
}

/** Disposes rasters that nothing has shown for a while. Also stops objects whose film was unloaded. */
export function clearUnusedCaches(): void {
  if (swf.unregistered !== unregisteredFilms) {
    unregisteredFilms = swf.unregistered;
    for (const o of [...cachedObjects, ...videoObjects]) stopIfFilmIsGone(o);
  }
  forgetGoneObjects();
  cachedObjects.forEach(clearIdle);
  clearShared();
  for (const video of videoObjects) if (!video.__netStream || video.__netStream._disposed) videoObjects.delete(video);
}
function stopIfFilmIsGone(o: DisplayObjectInternal): void {
  const uid = o.__swfUID;
  if (uid >= 0 && !swf.isInstance(uid)) o.__stopAllMovieClips(true, uid);
}
/**
 * Disposes the rasters of an object that are no longer shown. Only one of them is shown: a bitmap cache replaces the
 * content cache, and both replace the vector drawing.
 */
function clearIdle(o: DisplayObjectInternal): void {
  const { _cache: cache, _contentCache: content } = o;
  const holder = o._graphics?.__holder;
  const drawing = holder?.raster?._simplified ? null : holder?.raster;
  if (cache && !isKept(o, cache.bitmap, true)) cache.dispose();
  if (content && !isKept(o, content.bitmap, !cache)) content.leave(o);
  if (drawing && !isKept(o, drawing.bitmap, !cache && !content)) holder?.release();
  if (!cache && !content && !drawing) cachedObjects.delete(o);
}
/**
 * Returns false if the raster wasn't shown for a while. Unchanged objects are on the canvas without being drawn, so
 * `isShown` is checked, too.
 */
function isKept(o: DisplayObjectInternal, bitmap: BitmapStore | null, isUncovered: boolean): boolean {
  if (!bitmap) return false;
  if (!isIdle(bitmap._usedInFrame)) return true;
  if (!isUncovered || !isShown(o)) return false;
  bitmap.__use();
  return true;
}
/** Returns true if the canvas shows the object's own raster, not a cache of an ancestor. */
function isShown(o: DisplayObjectInternal): boolean {
  if (o.__masking) return o.__masking.objects.some(isShown);
  const above = o.__renderParentInternal;
  if (!above) return o._stage === (o.__external as object);
  const isCached = above._cache ?? above._contentCache;
  return !isCached && above.__lastPicture?.isShown(o) === true && isShown(above);
}
