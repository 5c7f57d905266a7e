import { logFailure } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import { Rectangle } from '../../geom/Rectangle';
import { current, debugFlags } from '../now';
import { BlendMode } from '../renderer/BlendMode';
import { BitmapKind, bitmaps } from '../renderer/bitmaps';
import type { Context2D } from '../renderer/Context2D';
import { CacheLayout, isInMotion } from './CacheLayout';
import { addDebugMarkers, MARKS_OF_CACHE } from './cacheMarkers';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, Drawable, Pass, RESHAPES } from './flags';
import { addCachedObject } from './idleCaches';
import { drawMask, drawRectangleAsMask } from './maskDrawing';

const fresh = new CacheLayout();

/**
 * A bitmap of an object with filters, a mask, a scroll rectangle or certain blend modes. The object is drawn into it
 * first, and then the bitmap onto the canvas.
 */
export class BitmapCache {
  /** Null until the object is first drawn into it. */
  bitmap: BitmapData | null = null;
  /** How the object was drawn into the bitmap: the size of the bitmap, the visible part and the matrices. */
  readonly layout = new CacheLayout();
  /** True if the bitmap must be drawn again before it is next shown. */
  isStale = false;
  /** True while the object is being drawn into the bitmap. Its mask may contain the object, and would draw it again. */
  private isDrawing = false;
  constructor(private readonly object: DisplayObjectInternal) {}

  /** Called in each predraw of the object. Sets `isStale` if the bitmap no longer shows the object as it is. */
  checkObject(): void {
    const { object: o, layout } = this;
    this.isStale ||=
      (o._dirty & RESHAPES) !== 0 ||
      this.hasMovedAgainstMask() ||
      !layout.worldTransform.__equals(o.__getWorldTransform(), false) || // a changed position makes no difference
      (layout.withAnim && !isInMotion(o));
  }
  hasMovedAgainstMask(): boolean {
    const mask = this.object.__mask;
    return !!mask && this.layout.__hasMovedAgainstMask(this.object, mask);
  }
  /** Draws the bitmap again if it is stale, or doesn't hold the part of the object that is now on the canvas. */
  update(ctx: Context2D, pass: Pass): void {
    if (this.isDrawing) return;
    const { object: o, layout } = this;
    if (!this.isStale && layout.__isConditionsChanged(ctx.contextScope, o.__getWorldTransform()))
      this.isStale = !layout.__equals(fresh.__layOut(o, ctx, pass));
    if (!this.bitmap || this.isStale) {
      const { __drawable } = o;
      this.redraw(ctx, pass);
      o.__drawable = __drawable; // drawing the bitmap ran another predraw, which changed it
    }
    this.bitmap?.__use();
  }
  redraw(ctx: Context2D, pass: Pass): void {
    const { object: o, layout } = this;
    layout.__layOut(o, ctx, pass);
    this.isDrawing = true;
    try {
      this.bitmap = this.takeBitmap();
      if (layout.withDraw) this.drawObject(this.bitmap, pass);
    } catch (e) {
      logFailure(e); // for example of a filter: the cache keeps what was drawn, and the frame continues
    }
    this.isStale = false;
    this.isDrawing = false;
    o.__mask?.__setDirty0();
    if (debugFlags.cacheDebug && this.bitmap) addDebugMarkers(MARKS_OF_CACHE, this.bitmap);
    o.__noteChange(Dirty.COLOR); // so that the new bitmap is drawn onto the canvas
  }
  private takeBitmap(): BitmapData {
    const { bitmap: old } = this;
    const { w, h, withDraw, withFilters } = this.layout;
    if (old && old._type !== BitmapKind.BUFFER && old.__compareTextureSize(w, h)) return old.__resize(w, h);
    if (old) old.dispose();
    else addCachedObject(this.object);
    return withDraw && withFilters ? bitmaps.popBuffer(w, h, true) : bitmaps.create(BitmapKind.DISPLAY, w, h);
  }
  private drawObject(bitmap: BitmapData, pass: Pass): void {
    const { object: o, layout } = this;
    bitmap.__drawContent(o, layout.drawMatrix, Pass.CACHE | (pass & (Pass.CONTENT_CACHE | Pass.MASK)));
    // masks of timelines are applied after the filters, masks set by game code before them
    const isFilteredFirst = o.__mask?.__masking?.isLayer;
    if (isFilteredFirst) this.applyFilters();
    if (layout.withMask || layout.withCrop) this.cutOut();
    if (!isFilteredFirst) this.applyFilters();
  }
  /** Erases everything outside the scroll rectangle and the mask. */
  private cutOut(): void {
    const { object: o } = this;
    const { w, h, px, py, toCanvas, withCrop } = this.layout;
    const world = o.__getWorldTransform();
    const x = world.tx + toCanvas.tx;
    const y = world.ty + toCanvas.ty;
    const buffer = bitmaps.popBuffer(w, h, true);
    if (withCrop && o._scrollRect) {
      const { width, height } = o._scrollRect;
      drawRectangleAsMask(new Rectangle(0, 0, width, height), world, buffer, x, y);
      this.bitmap?.__drawBitmap(buffer, null, null, BlendMode.ALPHA);
    }
    const mask = o.__mask;
    if (mask) {
      if (withCrop) buffer.__clean();
      const byAlpha = o._cacheAsBitmap && mask._cacheAsBitmap && !mask.__masking?.isLayer;
      drawMask(mask, buffer, x - px, y - py, byAlpha);
      this.bitmap?.__drawBitmap(buffer, null, null, BlendMode.ALPHA);
    }
    buffer.dispose();
  }
  private applyFilters(): void {
    const { visibleRect, toCanvas } = this.layout;
    const filters = this.object.__filters?.drawn ?? [];
    const covered = Rectangle.__pool.get().__copyFrom(visibleRect).__offset(-toCanvas.tx, -toCanvas.ty);
    const scale = current.stage?.__internal.transform._matrix ?? null;
    for (let i = 0; i < filters.length; i++) {
      const [filter, source] = [filters[i], this.bitmap];
      const ctx = source?._ctx;
      if (!filter || !ctx) continue;
      this.bitmap = filter.__apply(ctx, source, i < filters.length - 1, scale, covered);
      filter.__bounds(covered);
      source.dispose();
    }
    Rectangle.__pool.release(covered);
  }

  /** Draws the bitmap onto the canvas, or into the cache of an ancestor. */
  draw(ctx: Context2D, smoothing: boolean): void {
    const { object: o, bitmap } = this;
    if (!bitmap) return;
    const { a, b, c, d, tx, ty } = this.layout.toCanvas;
    const world = o.__getWorldTransform();
    ctx.setTransform(a, b, c, d, tx + world.tx, ty + world.ty);
    if (o.__blendShader) ctx.setProgram(o.__blendShader.__blendProgram(ctx));
    ctx.drawImage(bitmap, smoothing || isInMotion(o));
  }
  dispose(): void {
    this.object._cache = null;
    this.bitmap?.dispose();
  }
}

/** Makes, updates or disposes the bitmap cache of an object, as it now requires it. */
export function updateCache(o: DisplayObjectInternal, ctx: Context2D, pass: Pass): void {
  const cache = o._cache;
  const isOutermost = (pass & Pass.INSIDE_CACHED) === 0;
  if (!o._cacheNeed) {
    if (isOutermost) cache?.dispose();
    return;
  }
  cache?.checkObject();
  if (isOutermost) {
    if (o.__drawable > Drawable.VISITED) o.__getCache().update(ctx, pass);
  }
  // the enclosing cache must be drawn again, with the new position of the mask
  else if (cache?.layout.withMask && cache.hasMovedAgainstMask()) o.__noteChange(Dirty.CONTENT);
}
