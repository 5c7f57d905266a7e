import type { int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { type BitmapStore, reuseBitmap } from '../bitmap/BitmapStore';
import { debugFlags } from '../now';
import { isSeen, Raster } from '../renderer/raster/Raster';
import { getStretch } from '../renderer/raster/SlicedBitmapPart';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { addTo, removeFrom } from '../utils/setsByKey';
import { addDebugMarkers, MARKS_OF_CACHE } from './cacheMarkers';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal, Writable } from './DisplayObjectInternal';
import { addCachedObject } from './idleCaches';
import { FOR_CONTENT_CACHE, paintContent } from './painting';

/** Symbols with fewer direct children get no content cache. The symbol's own drawing counts as one more child. */
const MIN_DRAWN = 10;
/** Returns true if a container has too few direct children for a content cache, even if it also has its own drawing. */
export const areTooFew = (children: int): boolean => children + 1 < MIN_DRAWN;
/** Returns how many pictures a container shows: its own drawing, and its children. */
const countDrawn = (o: DisplayObjectContainerInternal): int =>
  (o.__drawsItself() ? 1 : 0) + o._children.filter((child) => o.__shows(child)).length;

/** The content caches in use, by the number of their film symbol (`symbolOf`). */
const caches = new Map<int, Set<ContentCache>>();
const symbolOf = ({ __swfUID, __swfTagUID }: DisplayObjectInternal): int => 65536 * __swfUID + __swfTagUID;

// used while a cache is made
const matrix = new Matrix();
const area = new Rectangle();
const margins = new Rectangle();

/**
 * The whole content of a film symbol without animation as one raster, which the instances of the symbol share. The
 * raster stays valid when an instance moves, turns, or slightly changes its scale.
 */
export class ContentCache extends Raster {
  private readonly symbol: int;
  constructor(o: DisplayObjectInternal, world: Matrix) {
    super(world, 1);
    this.symbol = symbolOf(o);
  }
  private join(o: Writable<'_contentCache'>): this {
    o._contentCache = this;
    this.users++;
    addTo(caches, this.symbol, this);
    addCachedObject(o);
    return this.__use();
  }
  /**
   * Called when the object is no longer drawn from the raster. Its last user disposes the raster. With `keep`, the
   * bitmap is returned for reuse instead.
   */
  leave(o: Writable<'_contentCache'>, keep = false): BitmapStore | null {
    o._contentCache = null;
    if (--this.users) return null;
    removeFrom(caches, this.symbol, this);
    return this.dispose(keep);
  }

  /**
   * Returns a cache with which the object can be drawn with the matrix `world`, if necessary a new one. Null if it should
   * be drawn child by child.
   */
  static update(o: DisplayObjectContainerInternal, ctx: WebGLContext2D, world: Matrix): ContentCache | null {
    if (getStretch(o)) return null; // its parts are scaled differently, which a single raster can't show
    if (o._contentCache?.suits(world, 1)) return o._contentCache.__use();
    for (const cache of caches.get(symbolOf(o)) ?? []) {
      if (!cache.suits(world, 1)) continue;
      o._contentCache?.leave(o);
      return cache.join(o);
    }
    return countDrawn(o) >= MIN_DRAWN ? ContentCache.make(o, ctx, world) : null;
  }
  private static make(o: DisplayObjectInternal, ctx: WebGLContext2D, world: Matrix): ContentCache | null {
    matrix.__copyFrom(world, false);
    o.__getBounds__visible(area.__identity(), matrix);
    const withDraw = isSeen(area);
    o.__addInnerMargins(margins.__identity(), null);
    if (!margins.__isIdentical()) area.__appendRect(margins).__inflateCeil(1, 1);
    area.__inflateCeil(1, 1);
    if (area.width > ctx.device.maxTextureWidth || area.height > ctx.device.maxTextureHeight) return null;

    const old = o._contentCache?.leave(o, true) ?? null;
    const bitmap = reuseBitmap(old, area.width, area.height);
    const cache = new ContentCache(o, world);
    const fill = cache.addBitmap(bitmap, matrix.__translate(-area.x, -area.y));
    fill.toRaster.__translate(area.x, area.y);
    if (withDraw) paintContent(o, bitmap, matrix, FOR_CONTENT_CACHE);
    if (debugFlags.cacheDebug) addDebugMarkers(MARKS_OF_CACHE, bitmap);
    return cache.join(o);
  }
}
