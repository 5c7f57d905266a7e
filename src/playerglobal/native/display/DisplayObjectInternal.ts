import { define, type int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { Graphics } from '../../display/Graphics';
import type { Shader } from '../../display/Shader';
import type { Stage } from '../../display/Stage';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { Transform } from '../../geom/Transform';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { BlendMode } from '../renderer/BlendMode';
import type { DrawnBranch } from '../renderer/DrawnBranches';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { BitmapCache } from './bitmapCache';
import { drawInto } from './bitmapDrawing';
import { Dirty, moment } from './changes';
import { concatenate } from './concatenate';
import type { ContentCache } from './contentCache';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import { setFilm } from './filmUse';
import { getDrawnRaster, getRaster } from './graphicsRaster';
import { isInView } from './inView';
import { type LastPicture, Mark } from './LastPicture';
import { findMaskedStage, getMaskedObject, isCutOff, type Masking, setMask } from './masks';
import { noteMotion } from './motion';
import { ObjectFilters } from './ObjectFilters';
import type { Placement } from './Placement';
import { FOR_STAGE, type Purpose } from './painting';
import { watchBitmaps } from './shownBitmaps';

const pictureColor = new ColorTransform();
/** Objects with this alpha or less aren't drawn. */
const INVISIBLE_ALPHA = 0.01;

/**
 * A display object for the one file that writes its fields `K`. They are `readonly` in `DisplayObjectInternal`, so that
 * all other files can only read them.
 */
export type Writable<K extends keyof DisplayObjectInternal> = DisplayObjectInternal & {
  -readonly [F in K]: DisplayObjectInternal[F];
};

/**
 * The internal object of a display object. Three operations traverse the tree of internal objects:
 * - the predraw, from the top child down, finds out what changed and what is on the canvas;
 * - the draw, from the bottom child up, draws it;
 * - the hit test finds the objects under a point.
 */
export class DisplayObjectInternal {
  // `tree.ts` sets the next seven fields.
  /**
   * The object that this one is placed in when it is drawn: its parent, or the button or morph shape that shows it as
   * its state.
   */
  readonly __renderParentInternal: DisplayObjectInternal | null = null;
  readonly __parentInternal: DisplayObjectContainerInternal | null = null;
  /** The former parent while the events `removed` and `removedFromStage` are dispatched, else null. */
  readonly __disposableParent: DisplayObjectContainer | null = null;
  /** The former stage while the event `removedFromStage` is dispatched, else null. */
  readonly __disposableStage: Stage | null = null;
  readonly _stage: Stage | null = null;
  /** True if the object is on the stage as a state of a button or morph shape. Its public `stage` is then null. */
  readonly __stageInternal: boolean = false;
  /** True after the object was notified of its present stage. */
  readonly __stageNotified: boolean = false;

  /**
   * The `uid` of the film that contains `__external.__tag`. -1: none, or the constructor hasn't run yet. `filmUse.ts` sets
   * this field and the next one.
   */
  readonly __swfUID: int = -1;
  /** The character id of `__external.__tag`: 0 for the film itself. -1: none. */
  readonly __swfTagUID: int = -1;
  /** True after the film was unloaded. The object then never plays again, and is no longer drawn into bitmaps. */
  __disposed = false;
  /**
   * True while the content of the object, with all descendants, is exactly as its film defines it. Only set for shapes and
   * for clips that contain nothing else. Texts are excluded because a content cache is also shown at slightly different
   * scales, which would blur the letters.
   */
  __staticContent = false;
  /** How a film has placed the object. Null: game code has created it. */
  __placement: Placement | null = null;

  // What has changed: `changes.ts` explains these fields.
  /** What has changed since the object was last drawn. Reset by the `LastPicture` of the container, or `drawStage`. */
  _dirty = Dirty.NONE;
  /** The moment at which the object last changed, inside or itself. Its place and its own colours don't count. */
  __changedAt: int = 0;
  /** True if the matrices of the object and all descendants are outdated. Read them by their getters, which compute them. */
  _worldTransformInvalid = false;
  /**
   * True while the object moves in each frame, so that it is drawn with smoothing. `motion.ts` sets this and the next
   * field.
   */
  readonly __isInMotion: boolean = false;
  /** The number of the frame before which the object last moved. */
  readonly __movedBefore: int = 0;

  // Only the `LastPicture` of the container writes the next three fields.
  /** The last known index in the parent's list of children. May be out of date: see `LastPicture.indexOf`. */
  readonly __index: int = -1;
  /** The object's quads in the vertex store. Null if it has none that can be reused. */
  readonly __drawnBranch: DrawnBranch | null = null;
  /** The `id` of the `MovedPictures` list that the object was last added to. 0: none yet. */
  readonly __moveListId: int = 0;
  /** Only containers have one: it tracks the quads of the children, and which children changed. */
  readonly __lastPicture: LastPicture | null = null;

  // Place and look. Position, scale, rotation and colours are in the transform.
  __transform: Transform | null = null;
  /** Converts the object's coordinates to pixels of the canvas, without the offsets of scroll rectangles. */
  readonly _worldTransform = new Matrix();
  /** Like `_worldTransform`, but with the offsets of scroll rectangles. Null if neither the object nor an ancestor has one. */
  private scrolledTransform: Matrix | null = null;
  __visible = true;
  /** One of `BlendMode`. */
  _blendMode: int = BlendMode.NORMAL_1;
  __blendShader: Shader | null = null;
  __filters: ObjectFilters | null = null;
  _scrollRect: Rectangle | null = null;
  _scale9Grid: Rectangle | null = null;
  /** The mask of this object. `masks.ts` sets this field and the next one. */
  readonly __mask: DisplayObjectInternal | null = null;
  /** What this object masks. Null: it is no mask. */
  readonly __masking: Masking | null = null;
  _cacheAsBitmap = false;
  /** The bitmap through which the object is drawn. Null: it is drawn directly. */
  _cache: BitmapCache | null = null;
  /** Only `contentCache.ts` sets this field. */
  readonly _contentCache: ContentCache | null = null;
  _graphics: Graphics | null = null;
  /**
   * True if the object is a large area that scrolls through the view. Its drawings are then rasterised whole, not
   * only their visible part.
   */
  __scrolls = false;
  constructor(readonly __external: DisplayObject) {}

  get __parent(): DisplayObjectContainer | null {
    return (this.__parentInternal?.__external ?? null) as DisplayObjectContainer | null;
  }
  /** Lets a clip that was suspended off the stage continue, at the frame that it would have reached by now. */
  __resume(): void {}
  __setStageChildren(_stage: Stage | null, _stageInternal: boolean, _silent: boolean): void {}
  /**
   * Resets what game code or a film has set, so that a timeline can use the object again. Each class does this for its
   * own fields.
   */
  __renew(): void {
    setMask(this, null);
    if (this._blendMode !== BlendMode.NORMAL_1) this.__setBlendMode(BlendMode.NORMAL_1);
    this.__blendShader = null;
    this.__filters = null;
    this._cacheAsBitmap = false;
    this._scrollRect = null;
    this._scale9Grid = null;
    this.__transform?.__renew();
    this.__visible = true;
    this.__scrolls = false;
    this.__placement?.renew();
    setFilm(this, -1, -1); // allows the constructor to link the object to its tag again
    this.__setDirty(Dirty.MATRIX | Dirty.COLOR | Dirty.CONTENT);
  }

  /**
   * Stops the clips in the object. `unload`: the object is no longer used, so its sounds and listeners end, too. `swfUID`:
   * the film that is being unloaded, or -1.
   */
  __stopAllMovieClips(unload: boolean, swfUID: int): void {
    this.__halt(unload);
    for (const part of this.__getParts()) part.__stopAllMovieClips(unload, swfUID);
    if (unload) {
      if (this.__placement) this.__placement.isUnloaded = true;
      this.__external.__removeEventListeners();
    }
    if (swfUID > -1 && swfUID === this.__swfUID) this.__leaveFilm();
  }
  /** Stops the object itself, without its parts. `unload`: it is no longer used. */
  __halt(_unload: boolean): void {}
  /** Returns the objects inside this one that stop with it. */
  __getParts(): readonly DisplayObjectInternal[] {
    return [];
  }
  /** Called when the film that defines the object is unloaded. Releases everything that belongs to the film. */
  __leaveFilm(): void {
    this.__disposed = true;
    this._cache?.dispose();
    this._contentCache?.leave(this);
    this._graphics?.clear();
    this._graphics = null;
    this.__external.presetTag(null);
    setFilm(this, -1, -1);
  }

  // changes

  /** Must be called after each change of the object, except of its matrix. */
  __setDirty(bits: Dirty): void {
    this._dirty |= bits;
    if (bits & Dirty.MATRIX && !this._worldTransformInvalid) this.__setWorldTransformInvalid();
    if (bits & Dirty.CONTENT || this.__masking) this.noteChange();
    this.notifyParent((bits & Dirty.COLOR) !== 0);
  }
  /** Must be called after the object's own matrix has changed. */
  __moved(): void {
    if (this.__renderParentInternal?.__lastPicture?.noteMove(this)) {
      // the next frame just moves the quads
      if (!this._worldTransformInvalid) this.__setWorldTransformInvalid();
      return;
    }
    noteMotion(this);
    this.__setDirty(Dirty.MATRIX);
  }
  /** Called when a descendant has changed visibly. */
  __noteChangeInside(): void {
    if (this.__changedAt === moment && !this.__staticContent) return; // the ancestors know already
    this.noteChange();
    this.notifyParent(false);
  }
  protected noteChange(): void {
    this.__changedAt = moment;
    this.__staticContent = false;
  }
  /** Changes of a hidden object don't change the picture of its parent, unless the object has just been hidden. */
  private notifyParent(isMaybeHidden: boolean): void {
    const above = this.__renderParentInternal;
    above?.__lastPicture?.note(this);
    if (isMaybeHidden || above?.__staticContent || this.__isDrawn()) above?.__noteChangeInside();
  }
  /** Makes the next frame draw the object anew, although it hasn't changed. */
  __redraw(): void {
    this._dirty |= Dirty.CONTENT;
    for (let o: DisplayObjectInternal | null = this; o; o = o.__renderParentInternal) {
      o.__changedAt = moment;
      o.__renderParentInternal?.__lastPicture?.note(o);
    }
  }
  /** Called during the predraw if the last frame didn't draw the object, or drew it through a bitmap. */
  __loseQuads(): void {
    this._dirty |= Dirty.QUADS;
  }

  // matrices

  /** Creates the transform if there is none yet. Code that runs often reads `__transform` directly. */
  get transform(): Transform {
    return this.__transform ?? this.__createTransform();
  }
  __createTransform(): Transform {
    this.__transform = new Transform(this.__external);
    return this.__transform;
  }
  /** Called before the matrix is read. Text fields then update their layout, which can move them. */
  __settle(): void {}
  /** Called after game code has set the whole matrix. */
  __matrixIsSet(): void {}
  __setWorldTransformInvalid(): void {
    this._worldTransformInvalid = true;
  }
  __getWorldTransform(): Matrix {
    if (this._worldTransformInvalid) this.updateMatrices();
    return this._worldTransform;
  }
  /**
   * Returns the matrix with the offsets of scroll rectangles. It is used for hit tests, for masks, to convert points, and
   * to find out whether the object is on the canvas.
   */
  __getRenderTransform(): Matrix {
    if (this._worldTransformInvalid) this.updateMatrices();
    return this.scrolledTransform ?? this._worldTransform;
  }
  private updateMatrices(): void {
    const above = this.__renderParentInternal ?? findMaskedStage(this);
    if (above?._worldTransformInvalid) above.updateMatrices();
    const own = this.__transform?._matrix;
    const scroll = this._scrollRect;
    concatenate(own, above?._worldTransform, this._worldTransform);
    if (scroll || above?.scrolledTransform) {
      this.scrolledTransform = concatenate(own, above?.__getRenderTransform(), this.scrolledTransform ?? new Matrix());
      if (scroll) this.scrolledTransform.__translateTransformed(-scroll.x, -scroll.y);
    } else this.scrolledTransform = null;
    this._worldTransformInvalid = false;
  }

  // look

  /** Returns false for masks, and for objects that are hidden or almost transparent. */
  __isDrawn(): boolean {
    if (!this.__visible || this.__masking) return false;
    return !this.__transform || this.__transform._colorTransform.alphaMultiplier > INVISIBLE_ALPHA;
  }
  __setBlendMode(mode: int): void {
    this._blendMode = mode;
    this.__setDirty(Dirty.CONTENT);
  }
  __setFilters(list: readonly BitmapFilter[]): void {
    if (this.__filters?.equals(list) ?? !list.length) return;
    this.__filters = list.length ? new ObjectFilters(list) : null;
    this.__setDirty(Dirty.CONTENT);
  }
  /**
   * Returns whether the object must be drawn through a bitmap cache if its mask is `mask`. `cacheAsBitmap` counts in one
   * case only: if a mask and the object that it masks both have it, the mask works by its alpha, which is read from the
   * mask's cache.
   */
  __needsCache(mask = this.__mask): boolean {
    return (
      mask !== null ||
      this._scrollRect !== null ||
      this._blendMode > BlendMode.LAYER ||
      (this.__filters?.hasEffect ?? false) ||
      (this._cacheAsBitmap && !!getMaskedObject(this)?._cacheAsBitmap) ||
      this.__isLayerNeeded()
    );
  }
  /** Returns true if the object has the blend mode "layer", and the blend mode of a child only works in a layer. */
  __isLayerNeeded(): boolean {
    return false;
  }

  // the predraw: finds out what changed

  /** Updates what the object shows: the state of a button, the layout of a text, the picture of a video. */
  protected refresh(): void {}
  /**
   * Prepares the object for the next frame. Returns `Mark.SHOWN` if it is on the canvas, with `Mark.DRAW` if it must be
   * drawn because its quads can't be reused. Returns `Mark.ALONE` if it is outside of the canvas, and NONE if there is
   * nothing to draw. `smoothing`: whether an ancestor is in motion.
   */
  __predraw(ctx: WebGLContext2D, smoothing: boolean): Mark {
    this.refresh();
    if (this._dirty & Dirty.CONTENT) watchBitmaps(this);
    if (this.__needsCache()) return this.predrawCache(ctx);
    if (this._cache) {
      this._cache.dispose();
      this.__loseQuads();
    }
    return this.predrawContent(ctx, smoothing || this.__isInMotion);
  }
  private predrawCache(ctx: WebGLContext2D): Mark {
    const world = this.__getWorldTransform();
    if (!isInView(this, this.__getRenderTransform(), ctx.contextScope)) return Mark.ALONE;
    const cache = this.__getCache();
    cache.update(ctx, world, FOR_STAGE, this.__mask);
    return cache.isInView(ctx, world) ? Mark.SHOWN | Mark.DRAW : Mark.ALONE;
  }
  /** Does the same as `__predraw` for an object that is drawn directly onto the canvas. */
  protected predrawContent(ctx: WebGLContext2D, smoothing: boolean): Mark {
    if (!this.__drawsItself()) return Mark.NONE;
    const world = this.__getWorldTransform();
    if (this.__drawnBranch && !(this._dirty & (Dirty.CONTENT | Dirty.QUADS))) {
      const color = this._dirty & Dirty.COLOR ? this.__getPictureColor(pictureColor) : null;
      if (this.moveQuads(ctx, world, color, smoothing)) return this.__drawnBranch.isEmpty ? Mark.NONE : Mark.SHOWN;
    }
    if (!isInView(this, world, ctx.contextScope)) return Mark.ALONE;
    this.prepare(ctx, world, smoothing, FOR_STAGE);
    return Mark.SHOWN | Mark.DRAW;
  }
  /** Returns false if the object draws nothing at present, except its children. */
  __drawsItself(): boolean {
    return this._graphics?.__hasCommands ?? false;
  }
  /**
   * Moves the quads of the object itself, without children, to match its matrix. `color`: its new colours, or null if
   * they are unchanged. Returns false if the object must be drawn instead.
   */
  protected moveQuads(ctx: WebGLContext2D, world: Matrix, color: ColorTransform | null, smoothing: boolean): boolean {
    const raster = this._graphics && getDrawnRaster(this._graphics, this, world, ctx.contextScope);
    return raster !== null && ctx.branches.move(this.__drawnBranch, raster._parts, world, color, smoothing);
  }
  /** Makes the pictures that `drawOwn` needs, because that would interrupt the draw. */
  protected prepare(ctx: WebGLContext2D, world: Matrix, _smoothing: boolean, _purpose: Purpose): void {
    if (this._graphics) getRaster(this._graphics, this, world, ctx.contextScope, false);
  }
  /** Returns the bitmap cache of the object, or a new one for a bitmap of game code. */
  __getCache(purpose = FOR_STAGE): BitmapCache {
    if (!purpose.isForStage) return new BitmapCache(this);
    this._cache ??= new BitmapCache(this);
    return this._cache;
  }
  /** Returns true if the object draws bitmaps, whose pixels can change. */
  __drawsBitmaps(): boolean {
    return this._graphics?.__drawing.hasBitmaps ?? false;
  }
  /** Returns true if a bitmap that the object draws has changed since the last call. */
  __hasChangedBitmaps(): boolean {
    return this._graphics?.__validateBitmaps() ?? false;
  }
  /** Returns whether the object or an ancestor `__scrolls`. */
  __isScrolled(): boolean {
    return this.__scrolls || (this.__renderParentInternal?.__isScrolled() ?? false);
  }
  /**
   * Returns the only bitmap that the object shows: itself, or the single child of an unchanged clip. Null if it shows
   * anything else.
   */
  __findSingleBitmap(): DisplayObjectInternal | null {
    return null;
  }
  /** Writes to `out` the color transform with which the object is drawn, including those of its ancestors. */
  __getPictureColor(out: ColorTransform): ColorTransform {
    if (!this.__renderParentInternal) return out.__identity();
    this.__renderParentInternal.__getPictureColor(out);
    if (this.__transform) out.__concat(this.__transform._colorTransform);
    return out;
  }

  // the draw

  __updateContextColor(ctx: WebGLContext2D): void {
    if (this.__transform) ctx.colorTransform(this.__transform._colorTransform);
    if (this._blendMode > BlendMode.LAYER) ctx.blendMode(this._blendMode);
  }
  /** Draws the object onto the canvas. `smoothing`: whether an ancestor is in motion. */
  __draw(ctx: WebGLContext2D, smoothing: boolean): void {
    const world = this.__getWorldTransform();
    const isSmooth = smoothing || this.__isInMotion;
    if (this._cache?.bitmap) {
      this._cache.draw(ctx, world, isSmooth);
      return;
    }
    ctx.setTransformFromMatrix(world);
    this.drawOwn(ctx, world, isSmooth, FOR_STAGE);
    if (!this._contentCache) this.__lastPicture?.draw(ctx, isSmooth);
  }
  /** Draws what the object itself shows, without children. `world` is also the matrix of the context. */
  protected drawOwn(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, _purpose: Purpose): void {
    if (this._graphics?.__hasCommands)
      getRaster(this._graphics, this, world, ctx.contextScope, false)?.draw(this, ctx, world, smoothing);
  }
  __getGraphics(): Graphics {
    if (!this._graphics) {
      this._graphics = new Graphics();
      this._graphics.__object = this;
    }
    return this._graphics;
  }

  // drawing into bitmaps

  /**
   * Draws the content into a bitmap, without filters, mask and scroll rectangle of the object. `world` converts its
   * coordinates to pixels of the bitmap.
   */
  __paint(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, purpose: Purpose): void {
    this.refresh();
    watchBitmaps(this);
    if (!this.__drawsItself() || !isInView(this, world, ctx.contextScope)) return;
    this.prepare(ctx, world, smoothing, purpose);
    ctx.setTransformFromMatrix(world);
    this.drawOwn(ctx, world, smoothing, purpose);
  }
  /** Draws the object as a mask. `world` converts its coordinates to pixels of `target`. */
  __drawAsMask(target: BitmapStore, world: Matrix, _purpose: Purpose): void {
    const graphics = this._graphics;
    const raster = graphics?.__hasCommands ? getRaster(graphics, this, world, null, true) : null;
    if (raster) drawInto(target, (ctx) => raster.draw(this, ctx, world, false));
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
  /**
   * Extends the margins in `rect` by the space that the filters of the object and its descendants need around it.
   * `filterPixels`: see `Purpose`.
   */
  __addMargins(rect: Rectangle, filterPixels: number | null): void {
    const own = Rectangle.__pool.get().__identity();
    this.__addInnerMargins(own, filterPixels);
    this.__filters?.extend(own, filterPixels); // applied to what the filters of the children have drawn
    rect.__unionInPlace(own);
    Rectangle.__pool.release(own);
  }
  __addInnerMargins(_rect: Rectangle, _filterPixels: number | null): void {}
  __isInteractive(): boolean {
    return false;
  }
  /** Returns true for text fields, buttons, and sprites that have or are a hit area. */
  __isInteractiveStrict(): boolean {
    return false;
  }
  __acceptsMouse(): boolean {
    return false;
  }
  /**
   * Returns false for hidden objects and masks. The methods below don't check this for the object itself, only for its
   * descendants. They take a point in canvas pixels.
   */
  __isHittable(): boolean {
    return this.__visible && !this.__masking;
  }
  /**
   * Returns whether the object or a descendant covers the point. `shape`: whether exact shapes count, not their bounds.
   * `forMouse`: text fields that don't accept the mouse aren't hit.
   */
  __isHit(x: number, y: number, shape: boolean, forMouse: boolean): boolean {
    return this.__isHitItself(x, y, shape, forMouse);
  }
  /** Does the same as `__isHit`, but without the children. */
  __isHitItself(x: number, y: number, shape: boolean, _forMouse: boolean): boolean {
    return !isCutOff(this, x, y) && this.__hitTestGraphics(x, y, shape);
  }
  /**
   * Returns the object that receives mouse events at the point. If the object is hit, but nothing there accepts the
   * mouse, returns the object itself; its parent then receives the events. Null: the object isn't hit.
   */
  __findTarget(x: number, y: number): DisplayObjectInternal | null {
    return this.__isHit(x, y, true, true) ? this : null;
  }
  /**
   * Adds to `found` all objects whose bounds contain the point, from top to bottom. `listedAs`: the object that is added
   * for this one.
   */
  __collectDrawn(x: number, y: number, found: DisplayObject[], listedAs: DisplayObject): void {
    if (this.__isHitItself(x, y, false, false)) found.push(listedAs);
  }
  __hitTestGraphics(x: number, y: number, shape: boolean): boolean {
    const graphics = this._graphics;
    return !!graphics?.__hasCommands && graphics.__hitTest(this.__external, x, y, shape, this.__getRenderTransform());
  }
  /** Hit test of the object as a mask: by its exact shape, even if it is hidden. */
  __hitTestMask(x: number, y: number): boolean {
    return this.__hitTestGraphics(x, y, true);
  }
  static {
    define(this, 'flash.__native.display::DisplayObjectInternal', { plain: true });
  }
}
