import { type int, logFailure } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { type BitmapStore, createBuffer, reuseBitmap } from '../bitmap/BitmapStore';
import { debugFlags } from '../now';
import { BlendMode } from '../renderer/BlendMode';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { drawBitmap } from './bitmapDrawing';
import { CacheLayout } from './CacheLayout';
import { addDebugMarkers, MARKS_OF_CACHE } from './cacheMarkers';
import { Dirty, endMoment } from './changes';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { addCachedObject } from './idleCaches';
import { drawMask, drawRectangleAsMask } from './maskDrawing';
import { type Purpose, paintContent } from './painting';

const fresh = new CacheLayout();
/** The objects that are being drawn into bitmaps. The mask of an object may contain the object, and mustn't draw it. */
const open = new Set<DisplayObjectInternal>();
/** The caches of masked objects. */
const masked = new Set<BitmapCache>();

/**
 * A bitmap of an object with filters, a mask, a scroll rectangle or certain blend modes. The object is drawn into it
 * first, and then the bitmap onto the canvas.
 */
export class BitmapCache {
  /** Null until the object is first drawn into it. */
  bitmap: BitmapStore | null = null;
  /** How the object was drawn into the bitmap: the size of the bitmap, the visible part and the matrices. */
  readonly layout = new CacheLayout();
  /** The mask with which the object was drawn into the bitmap. */
  private mask: DisplayObjectInternal | null = null;
  /** The moment at which the bitmap was drawn. */
  private drawnAt: int = 0;
  /** True if the bitmap must be drawn again before it is next shown. */
  private isStale = false;
  constructor(private readonly object: DisplayObjectInternal) {}

  /** Notices if the mask has changed or has moved against the object. */
  checkMask(): void {
    const { object: o, mask, layout } = this;
    if (!mask || this.isStale) return;
    mask._cache?.checkMask(); // a mask can have a mask, too
    if (mask.__changedAt <= this.drawnAt && !layout.__hasMovedAgainstMask(o, mask)) return;
    this.isStale = true;
    o.__setDirty(Dirty.COLOR);
  }
  /**
   * Draws the bitmap again if it is stale, or doesn't hold what is visible if the object is drawn with the matrix
   * `world`. `isWhole`: it must also hold what isn't visible.
   */
  update(
    ctx: WebGLContext2D,
    world: Matrix,
    purpose: Purpose,
    mask: DisplayObjectInternal | null,
    isWhole = false,
  ): void {
    const { object: o, layout } = this;
    if (open.has(o)) return;
    // a changed position makes no difference
    const isTurned = !layout.worldTransform.__equals(world, false);
    this.isStale ||= isTurned || o.__changedAt > this.drawnAt || mask !== this.mask;
    if (!this.isStale && layout.__needsCheck(ctx.contextScope, world)) {
      layout.__noteCheck(fresh.__layOut(o, world, mask, ctx.contextScope, isWhole, purpose));
      this.isStale = !layout.__stillServes(fresh);
    }
    if (!this.bitmap || this.isStale) {
      layout.__layOut(o, world, mask, ctx.contextScope, isWhole, purpose);
      this.redraw(mask, purpose);
    }
    this.bitmap?.__use();
  }
  /** Returns true if a part of the bitmap lies on the canvas. `world`: the object's matrix there. */
  isInView({ contextScope: { width, height } }: WebGLContext2D, { tx, ty }: Matrix): boolean {
    const { w, h, toCanvas, withDraw } = this.layout;
    const x = tx + toCanvas.tx;
    const y = ty + toCanvas.ty;
    return withDraw && x < width && y < height && x + w > 0 && y + h > 0;
  }
  redraw(mask: DisplayObjectInternal | null, purpose: Purpose): void {
    open.add(this.object);
    this.drawnAt = endMoment();
    this.mask = mask;
    if (mask && purpose.isForStage) masked.add(this);
    try {
      if (!this.bitmap && purpose.isForStage) addCachedObject(this.object);
      this.bitmap = reuseBitmap(this.bitmap, this.layout.w, this.layout.h);
      if (this.layout.withDraw) this.drawObject(this.bitmap, mask, purpose);
    } catch (e) {
      logFailure(e); // for example of a filter: the cache keeps what was drawn, and the frame continues
    }
    open.delete(this.object);
    this.isStale = false;
    if (debugFlags.cacheDebug && this.bitmap) addDebugMarkers(MARKS_OF_CACHE, this.bitmap);
  }
  private drawObject(bitmap: BitmapStore, mask: DisplayObjectInternal | null, purpose: Purpose): void {
    const { object: o, layout } = this;
    paintContent(o, bitmap, layout.drawMatrix, purpose);
    // masks of timelines are applied after the filters, masks set by game code before them
    const isFilteredFirst = mask?.__masking?.isLayer;
    if (isFilteredFirst) this.applyFilters(purpose);
    if (mask || layout.withCrop) this.cutOut(mask, purpose);
    if (!isFilteredFirst) this.applyFilters(purpose);
  }
  /** Erases everything outside the scroll rectangle and the mask. */
  private cutOut(mask: DisplayObjectInternal | null, purpose: Purpose): void {
    const { object: o, bitmap } = this;
    if (!bitmap) return;
    const { w, h, worldTransform, toCanvas, maskMatrix, withCrop } = this.layout;
    const buffer = createBuffer(w, h);
    if (withCrop && o._scrollRect) {
      const { width, height } = o._scrollRect;
      const place = new Matrix().__copyFrom(worldTransform, false).__translate(-toCanvas.tx, -toCanvas.ty);
      drawRectangleAsMask(new Rectangle(0, 0, width, height), place, buffer);
      drawBitmap(bitmap, buffer, null, null, BlendMode.ALPHA);
    }
    if (mask) {
      if (withCrop) buffer.__clean();
      drawMask(mask, buffer, maskMatrix, purpose);
      drawBitmap(bitmap, buffer, null, null, BlendMode.ALPHA);
    }
    buffer.dispose();
  }
  private applyFilters({ filterPixels }: Purpose): void {
    const { visibleRect, toCanvas } = this.layout;
    const filters = this.object.__filters?.fitted(filterPixels) ?? [];
    const covered = Rectangle.__pool.get().__copyFrom(visibleRect).__offset(-toCanvas.tx, -toCanvas.ty);
    for (let i = 0; i < filters.length; i++) {
      const [filter, source] = [filters[i], this.bitmap];
      const ctx = source?._ctx;
      if (!filter || !ctx) continue;
      this.bitmap = filter.__apply(ctx, source, covered);
      filter.__bounds(covered);
      source.dispose();
    }
    Rectangle.__pool.release(covered);
  }

  /** Draws the bitmap onto the canvas or into another bitmap. `world`: the object's matrix there. */
  draw(ctx: WebGLContext2D, world: Matrix, smoothing: boolean): void {
    const { object: o, bitmap } = this;
    if (!bitmap) return;
    const { a, b, c, d, tx, ty } = this.layout.toCanvas;
    ctx.setTransform(a, b, c, d, tx + world.tx, ty + world.ty);
    if (o.__blendShader) ctx.setProgram(o.__blendShader.__blendProgram(ctx));
    ctx.drawImage(bitmap, smoothing);
  }
  dispose(): void {
    this.object._cache = null;
    masked.delete(this);
    this.bitmap?.dispose();
  }
}

/** Marks the objects whose masks have changed since the last frame. Called before each predraw. */
export function findChangedMasks(): void {
  for (const cache of masked) cache.checkMask();
}
