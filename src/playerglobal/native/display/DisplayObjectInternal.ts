import { define, type int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import { Graphics } from '../../display/Graphics';
import { getDrawnCache } from '../../display/graphicsCache';
import type { ColorTransform } from '../../geom/ColorTransform';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import type { SWFSoundEngine } from '../format/swf/sockets';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import { current } from '../now';
import type { Context2D } from '../renderer/Context2D';
import { Where } from '../renderer/DrawnBranches';
import { BitmapCache } from './bitmapCache';
import { type ContentCache, isDrawnIntoContentCache } from './contentCache';
import { DisplayLook } from './DisplayLook';
import type { DisplayObjectStats } from './DisplayObjectStats';
import { Dirty, Drawable, Edited, Matrices, RESHAPES, Scope, Search } from './flags';
import { drawGraphicsAsMask } from './maskDrawing';
import { getMaskedObject, isCutOff } from './masks';
import { ENDLESS, reachOf } from './reach';
import { showsBitmaps } from './shownBitmaps';

/**
 * The internal object of a display object. Three operations traverse the tree of internal objects:
 * - the predraw, from the top child down, finds out what changed and what is on the canvas;
 * - the draw, from the bottom child up, draws it;
 * - the hit test finds the objects under a point.
 */
export class DisplayObjectInternal extends DisplayLook {
  _graphics: Graphics | null = null;
  _cache: BitmapCache | null = null;
  _contentCache: ContentCache | null = null;

  /** Counts frames in a row in which the matrix changed, up to 2. At 2 the object is drawn with smoothing. */
  __matrixAnim: int = 0;

  /**
   * True if the object is a large area that scrolls through the view. Its drawings are then rasterised whole, not
   * only their visible part.
   */
  __scrolls = false;

  _createdByTimeline = false;
  /** The timeline record that last placed the object. */
  __frameObject: FrameObject | null = null;
  _totalFrames: int = 1;
  _concatenatedTotalFrames: int = 1;
  _soundEngine: SWFSoundEngine | null = null;
  __unloaded = false;
  /** True after the film was unloaded. The object is never drawn again. */
  __disposed = false;

  // methods for unloading the film

  __stopAllMovieClips(unload: boolean, swfUID: int): void {
    if (unload) {
      this.__unloaded = true;
      this._soundEngine?.stopAll();
      this._soundEngine = null;
      this.__external.__removeEventListeners();
    }
    if (swfUID < 0 || swfUID !== this.__swfUID) return;
    this.__disposed = true;
    this._cache?.dispose();
    this._contentCache?.leave(this);
    this._graphics?.clear();
    this._graphics = null;
    this.__external.presetTag(null);
    this.__swfUID = -1;
    this.__swfTagUID = -1;
    this.__updateReferenceCount();
  }

  __isScrolled(): boolean {
    return this.__scrolls || (this.__renderParentInternal?.__isScrolled() ?? false);
  }

  // the predraw: finds out what changed

  override __isDrawingCache(): boolean {
    return this._cache?.isDrawing || isDrawnIntoContentCache(this);
  }
  /** Returns the `Scope` flags of this object, which are also passed to its children. `flags`: those of the parent. */
  private scopeFlags(flags: int): int {
    const isDrawingCache = this.__isDrawingCache();
    const f = isDrawingCache ? flags | Scope.CACHE_RENDERING : flags;
    if (f & Scope.CACHED) return f | Scope.INSIDE_CACHED;
    return this._cacheNeed && !isDrawingCache ? f | Scope.CACHED : f;
  }
  /** Prepares the object for drawing. Returns true if it changed visibly. */
  __predraw(ctx: Context2D, flags: int, asMask: boolean): boolean {
    const f = this.scopeFlags(flags);
    this.prepare(ctx, f, asMask);
    this.updateCache(ctx, f);
    this.__noteDrawable(Drawable.VISITED);
    if (!this._dirty) return false;
    // an object that has just left the canvas counts, too, because its old picture must disappear; so does the root,
    // which has no parent
    const isOnCanvas = this.__drawable > Drawable.VISITED || this.__isShown || !this.__renderParentInternal;
    // inside a mask or a cached ancestor, a change counts even if the object is outside the canvas
    return isOnCanvas || !current.ctx?.contextScopeEnabled || (f & Scope.INSIDE_CACHED) !== 0;
  }
  /** Prepares the content for drawing, for example by rasterising it. `flags`: the `Scope` flags of this object. */
  protected prepare(_ctx: Context2D, flags: int, asMask: boolean): void {
    if (this._graphics) this.__prepareGraphics(this._graphics, flags, asMask);
  }
  /** Makes, updates or disposes the bitmap cache, as the object now requires it. */
  private updateCache(ctx: Context2D, flags: int): void {
    const cache = this._cache;
    const isOutermost = (flags & Scope.INSIDE_CACHED) === 0;
    if (!this._cacheNeed || isDrawnIntoContentCache(this)) {
      if (isOutermost) cache?.dispose();
      return;
    }
    cache?.checkObject();
    if (isOutermost) {
      if (this.__drawable > Drawable.VISITED && !cache?.isDrawing) this.__getCache().update(ctx);
    }
    // the enclosing cache must be drawn again, with the new position of the mask
    else if (cache?.layout.withMask && cache.hasMovedAgainstMask()) this.__noteChange(Dirty.CONTENT);
  }
  __getCache(): BitmapCache {
    this._cache ??= new BitmapCache(this);
    return this._cache;
  }
  /** Runs `__predraw` for the object's mask. If the mask changed, marks all objects that it masks as changed, too. */
  __predrawItsMask(ctx: Context2D, flags: int): void {
    const mask = this.__mask;
    if (!mask?.__dirtyBelow || !mask.__predraw__mask(ctx, flags)) return;
    this.__noteChange(Dirty.CONTENT);
    for (const o of mask.__masking?.objects ?? []) o.__noteChange(Dirty.CONTENT);
  }
  /** Runs `__predraw` for this mask, and for its own mask before. Returns true if this mask changed visibly. */
  __predraw__mask(ctx: Context2D, flags: int): boolean {
    this.__predrawItsMask(ctx, flags);
    ctx.disableScope();
    const changed = this.__visit(ctx, flags, !(this._cacheNeed && getMaskedObject(this)));
    ctx.restoreScope();
    // as long as this mask's own mask keeps changing, the next frame must visit both again
    if (this.__mask?.__dirtyBelow) this.__markBranch();
    return changed;
  }
  __prepareGraphics(graphics: Graphics, flags: int, asMask: boolean): void {
    if (graphics._commandsLength || graphics._dirty) {
      if (graphics._bitmapsLength) {
        showsBitmaps(this);
        graphics.__validateBitmaps(); // `shownBitmaps.ts` doesn't check them while the object is off the stage
      }
      if (!(this.__drawable & (Drawable.VISITED | Drawable.GRAPHICS)) || graphics._dirty)
        this.__updateDrawable(Drawable.GRAPHICS);
      if (!(flags & ~Scope.CACHE_RENDERING) && this.__drawable & Drawable.GRAPHICS)
        graphics.__getCache(this, this.__getWorldTransform(), asMask);
    }
    if (graphics._dirty) this.__noteChange(Dirty.CONTENT);
  }
  /** Returns true if a bitmap that the object draws has changed since the last call. */
  __hasChangedBitmaps(): boolean {
    return this._graphics?.__validateBitmaps() ?? false;
  }
  /** Adds `bit` (`Drawable.GRAPHICS` or `CONTENT`) to `__drawable`, unless that content is off the canvas or bitmap. */
  __updateDrawable(bit: int): void {
    const { ctx } = current;
    if (!ctx || this.__disposed || (ctx.contextScopeEnabled && !this.isInside(ctx.contextScope, bit))) return;
    this.__noteDrawable(bit);
  }
  private isInside(scope: Rectangle, bit: int): boolean {
    const matrix = this.__getScopeTransform();
    const { tx, ty } = matrix;
    if (bit === Drawable.CONTENT && tx > 0 && ty > 0 && tx < scope.width && ty < scope.height) return true;
    const bounds = Rectangle.__pool.get().__identity();
    if (bit === Drawable.GRAPHICS) this._graphics?.__getBounds(bounds, matrix);
    else this.__getBounds__visible(bounds, matrix);
    const isInside = bounds.__intersects(scope) || this.filtersReachInto(scope, bounds);
    Rectangle.__pool.release(bounds);
    return isInside;
  }
  /**
   * Returns true if filters of the object or its ancestors (a glow, for example) extend content at `bounds` into
   * `scope`, the area of the canvas or bitmap.
   */
  private filtersReachInto(scope: Rectangle, bounds: Rectangle): boolean {
    if (bounds.isEmpty()) return false;
    let hasFilters = false;
    for (let o: DisplayObjectInternal | null = this; o; o = o.__renderParentInternal) {
      if (!o.__filters?.drawn.length) continue;
      for (const filter of o.__filters.drawn) filter.__boundsDraw(bounds);
      hasFilters = true;
    }
    return hasFilters && bounds.__intersects(scope);
  }

  override __moved(bits: int): void {
    this.__edited |= Edited.LOOK;
    const isMoved = this._worldTransformInvalid === Matrices.MOVED;
    if (this.__renderParentInternal?.__lastPicture?.noteMove(this)) {
      // only the matrices are invalidated; the next frame just moves the quads, which needs no `Dirty` flags
      if (!isMoved) this.__setWorldTransformInvalid();
      return;
    }
    if (isMoved && this._dirty & Dirty.MATRIX && !this.__distance) {
      this.__noteChange(bits); // the first move has marked the ancestors
      this.__endStatic(bits);
    } else this.__setDirty(Dirty.WORLD | Dirty.MATRIX | bits);
  }

  // methods that are called by the `LastPicture` of the container

  /**
   * Moves the quads of the object itself, without children, to match its matrix. Returns whether they are on the canvas
   * then.
   */
  __moveQuads(ctx: Context2D, world: Matrix, color: ColorTransform | null, smoothing: boolean): Where {
    const raster = this._graphics && getDrawnCache(this._graphics, this, world);
    return raster ? ctx.branches.move(this.__drawnBranch, raster._parts, world, color, smoothing) : Where.GONE;
  }
  /**
   * Returns true if the object is drawn even though it is outside the canvas, so that it has quads that a shift can
   * bring into view. This is done only near the canvas, and for pictures in the atlas, which are cheap to draw.
   */
  __drawsOffscreen(ctx: Context2D): boolean {
    return !this._cacheNeed && this.drawsGraphicsOffscreen(ctx);
  }
  protected drawsGraphicsOffscreen(ctx: Context2D): boolean {
    const raster = this._graphics && getDrawnCache(this._graphics, this, this.__getWorldTransform());
    return !!raster?.__isInAtlas() && this.__isNear(ctx);
  }
  __isNear({ contextScope: { width, height } }: Context2D): boolean {
    const { tx, ty } = this.__getWorldTransform();
    return tx > -width && tx < 2 * width && ty > -height && ty < 2 * height;
  }
  override __measureReach(): int {
    if (this._cacheNeed) return ENDLESS; // filters extend the content beyond its bounds, scroll rectangles shift it
    const bounds = Rectangle.__pool.get().__identity();
    this.__getBounds__visible(bounds, null);
    Rectangle.__pool.release(bounds);
    return reachOf(bounds);
  }
  /** Returns true if moving the quads was enough to show all changes, so that the object needn't be drawn again. */
  __canReuseQuads(_ctx: Context2D): boolean {
    return false;
  }
  __visit(ctx: Context2D, flags: int, asMask: boolean): boolean {
    this.startPredraw();
    return this.__predraw(ctx, flags, asMask);
  }
  /**
   * Returns the only bitmap that the object shows: itself, or the single child of an unchanged clip. Null if it shows
   * anything else.
   */
  __findSingleBitmap(): DisplayObjectInternal | null {
    return null;
  }
  /** Returns true if the object is drawn with smoothing while it moves. Bitmaps have a fixed setting instead. */
  __isSmoothedInMotion(): boolean {
    return true;
  }

  // drawing

  __getGraphics(): Graphics {
    if (!this._graphics) {
      this._graphics = new Graphics();
      this._graphics.__object = this;
    }
    return this._graphics;
  }
  override __setDirty0(): void {
    super.__setDirty0();
    if (this._graphics) this._graphics._dirty = false;
  }
  /**
   * Clears the `Dirty` flags of an object that isn't drawn. Marks its cache, and the caches of objects that it masks,
   * as stale first.
   */
  __markUndrawn(): void {
    if (this._cache && this._dirty & RESHAPES) this._cache.isStale = true;
    if (this._dirty && this.__masking)
      for (const { _cache } of this.__masking.objects) if (_cache) _cache.isStale = true;
    this.__setDirty0();
  }
  /** Draws the bitmap cache if there is one, otherwise the content. */
  __draw(ctx: Context2D, smoothing: boolean): void {
    const cache = this._cache;
    if (cache?.isDrawing) this.drawContent(ctx, smoothing);
    else {
      const isSmooth = smoothing || this.__matrixAnim > 1;
      if (cache?.bitmap) cache.draw(ctx, isSmooth);
      else this.drawContent(ctx, isSmooth);
    }
  }
  protected drawContent(ctx: Context2D, smoothing: boolean): void {
    this.__drawGraphics(ctx, smoothing);
  }
  __drawGraphics(ctx: Context2D, smoothing: boolean): void {
    const graphics = this._graphics;
    if (!graphics) return;
    const isDrawn =
      this.__drawable & Drawable.GRAPHICS || (!this._cache?.isDrawing && this.drawsGraphicsOffscreen(ctx));
    if (graphics._commandsLength) {
      if (isDrawn) {
        const world = this.__getWorldTransform();
        graphics.__getCache(this, world)?.draw(this, ctx, world, smoothing);
      } else ctx.branches.standAlone(); // an ancestor's move may bring the drawing into view: a shift isn't enough
    }
    graphics._dirty = false;
  }
  __updateContext(ctx: Context2D): void {
    ctx.setTransformFromMatrix(this.__getWorldTransform());
    this.__updateContextColor(ctx);
  }
  /** Writes to `out` the color transform with which the object is drawn, including those of its ancestors. */
  __getPictureColor(out: ColorTransform): ColorTransform {
    if (!this.__renderParentInternal) return out.__identity();
    this.__renderParentInternal.__getPictureColor(out);
    if (this.__transform) out.__concat(this.__transform._colorTransform);
    return out;
  }
  __updateContextColor(ctx: Context2D): void {
    if (this.__transform) ctx.colorTransform(this.__transform._colorTransform);
    if (this._blendMode > BlendMode.LAYER) ctx.blendMode(this._blendMode);
  }
  __updateContextTransformation(ctx: Context2D): void {
    ctx.setTransformFromMatrix(this.__getWorldTransform());
  }

  // masks and caches

  /** Draws the object as a mask. `x`, `y`: the position of the top left corner of `target` on the canvas. */
  __drawAsMask(target: BitmapData, x: number, y: number): void {
    drawGraphicsAsMask(this, target, x, y);
  }
  /** Counts what the object draws, to decide whether a content cache is worth it. */
  __stats(stats: DisplayObjectStats): void {
    if (this._graphics?._commandsLength) stats.__drawCalls++;
  }
  /** Returns true if the object is on the stage, or belongs to a mask of an object there. */
  __isObjectAtStage(): boolean {
    if (this._stage || this.__masking?.objects.some((o) => o._stage)) return true;
    return this.__renderParentInternal?.__isObjectAtStage() ?? false;
  }
  /**
   * Returns true if the canvas shows the object's own raster, not a cache of an ancestor. The frame in which a raster
   * was last drawn doesn't tell that, because the quads of unchanged objects are reused.
   */
  __isInUse(): boolean {
    if (this.__masking) return this.__masking.objects.some((o) => o.__isShown && o._stage !== null);
    const above = this.__renderParentInternal;
    if (!above) return this._stage === (this.__external as object);
    const isCached = above._cache ?? above._contentCache;
    const isShown = !this.__distance && (this.__isShown || this.__drawable === Drawable.UNKNOWN);
    return isShown && !isCached && above.__isInUse();
  }

  // bounds and hit tests

  /** Extends `rect` by the bounds of the object. `matrix` converts them to the space of `rect`; null: no conversion. */
  __getBounds(rect: Rectangle, matrix: Matrix | null): void {
    this._graphics?.__getBounds(rect, matrix);
  }
  /** Like `__getBounds`, but only for what is drawn: without hidden children, and clipped by scroll rectangles. */
  __getBounds__visible(rect: Rectangle, matrix: Matrix | null): void {
    this.__getBounds(rect, matrix);
  }
  __isInteractive(): boolean {
    return false;
  }
  /** Returns true for text fields, buttons, and sprites that have or are a hit area. */
  __isInteractiveStrict(): boolean {
    return false;
  }
  /** Hidden objects and masks are never hit. */
  __isHittable(): boolean {
    return this.__visible && !this.__masking;
  }
  __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    search: int,
    owner: DisplayObjectInternal,
  ): boolean {
    if (!owner.__isHittable() || isCutOff(this, x, y) || !this.__hitTestGraphics(x, y, shape)) return false;
    if (search === Search.DRAWN) list?.push(owner.__external);
    return true;
  }
  __hitTestGraphics(x: number, y: number, shape: boolean): boolean {
    const graphics = this._graphics;
    return !!graphics?._commandsLength && graphics.__hitTest(this.__external, x, y, shape, this.__getRenderTransform());
  }
  /** Hit test of the object as a mask: by its exact shape, even if it is hidden. */
  __hitTestMask(x: number, y: number): boolean {
    return this.__hitTestGraphics(x, y, true);
  }
  static {
    define(this, 'flash.__native.display::DisplayObjectInternal', { plain: true });
  }
}
