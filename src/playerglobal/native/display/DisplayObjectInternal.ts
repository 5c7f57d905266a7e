import { define, type int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { Graphics } from '../../display/Graphics';
import type { LoaderInfo } from '../../display/LoaderInfo';
import type { Shader } from '../../display/Shader';
import type { Stage } from '../../display/Stage';
import type { BitmapFilter } from '../../filters/BitmapFilter';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { Transform } from '../../geom/Transform';
import type { SWFSoundInfo } from '../format/swf/data/SWFSoundInfo';
import type { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import type { TagPlaceObject } from '../format/swf/tags/TagPlaceObject';
import type { FrameObject } from '../format/swf/timeline/FrameObject';
import { BlendMode } from '../renderer/BlendMode';
import { type DrawnBranch, Where } from '../renderer/DrawnBranches';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { BitmapCache, updateCache } from './bitmapCache';
import { concatenate } from './concatenate';
import type { ContentCache } from './contentCache';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import { Edited, forgetEdits, noteEdit } from './edits';
import { setFilm } from './filmUse';
import { Dirty, Drawable, MOVES, RESHAPES, Via } from './flags';
import { getDrawnRaster, getRaster } from './graphicsRaster';
import { isInBitmap, isInView } from './inView';
import type { LastPicture } from './LastPicture';
import { findMaskedStage, getMaskedObject, isCutOff, type Masking, setMask } from './masks';
import { ObjectFilters } from './ObjectFilters';
import { FOR_CACHE, type Painting } from './painting';
import { showsBitmaps } from './shownBitmaps';

/** The results of `__getBounds` and `__getBounds__visible` without a matrix. Null until they are needed. */
interface StaticBounds {
  all: Rectangle | null;
  visible: Rectangle | null;
}
const pictureColor = new ColorTransform();
/** Objects with this alpha or less aren't drawn. */
const INVISIBLE_ALPHA = 0.01;
/** The part of `SWFSoundEngine` that display objects know. */
interface FilmSounds {
  process(tag: TagDefineSound, info: SWFSoundInfo): void;
  stopAll(): void;
}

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
  /** The button or morph shape that shows this object as its state. */
  __stageParent: DisplayObject | null = null;

  // `tree.ts` sets the next seven fields.
  /** The object that this one is placed in when it is drawn. Differs from the parent for states of buttons. */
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

  // The film that defines the object, and its timeline.
  _loaderInfo: LoaderInfo | null = null;
  /** The `uid` of the film that defines the object, or -1. `filmUse.ts` sets this field and the next two. */
  readonly __swfUID: int = -1;
  /** The number of the object's symbol in the film, or -1. */
  readonly __swfTagUID: int = -1;
  /** The film for which this object is counted; -1: none. */
  readonly __swfUIDUsed: int = -1;
  _createdByTimeline = false;
  /** The timeline record that last placed the object. `renderFrame.ts` sets this field. */
  readonly __frameObject: FrameObject | null = null;
  _totalFrames: int = 1;
  _concatenatedTotalFrames: int = 1;
  /** Plays the sounds of a film. Only its root object has one. */
  _soundEngine: FilmSounds | null = null;
  __unloaded = false;
  /** True after the film was unloaded. The object is never drawn again. */
  __disposed = false;
  /** What game code has set, so that the timeline no longer changes it. `edits.ts` sets this field and the next one. */
  readonly __edited: Edited = Edited.NONE;
  /** The film's tag that last set `__visible`. */
  readonly __visibleTag: TagPlaceObject | null = null;
  /** True while the content of the object, with all descendants, is exactly as its film defines it. */
  __staticContent = false;
  /** Only for containers: their bounds, known while `__staticContent` is true. */
  protected staticBounds: StaticBounds | null = null;

  // The next four fields tell what changed. Only methods of this class and its subclasses set them.
  /** What changed since the object was last drawn. */
  _dirty = Dirty.NONE;
  /** True if the object or a descendant changed since the last predraw. Further changes then mark no ancestors. */
  __dirtyBelow = true;
  /** What the object draws on the canvas. */
  __drawable = Drawable.NONE;
  /** True if the matrices of the object and all descendants are outdated. Read them by their getters, which compute them. */
  _worldTransformInvalid = false;

  // Only the `LastPicture` of the container writes the next five fields.
  /** The last known index in the parent's list of children. May be out of date: see `LastPicture.indexOf`. */
  readonly __index: int = -1;
  /** The object's quads in the vertex store. Null if it has none that can be reused. */
  readonly __drawnBranch: DrawnBranch | null = null;
  /** True if some of the object's quads are on the canvas, or may be. Inside a cache or mask: true unless it is hidden. */
  readonly __isShown: boolean = false;
  /** The `id` of the `MovedPictures` list that the object was last added to. 0: none since the object was last updated. */
  readonly __moveListId: int = 0;
  /** Counts frames in a row in which the matrix changed, up to 2. At 2 the object is drawn with smoothing. */
  readonly __matrixAnim: int = 0;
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
  /** True if the object is drawn through a bitmap cache. */
  _cacheNeed = false;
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
    this.__setNeedCache();
    this.__transform?.__renew();
    this.__visible = true;
    this.__scrolls = false;
    forgetEdits(this);
    this.__unloaded = false;
    setFilm(this, -1, -1); // allows the constructor to link the object to its tag again
    this.__setDirty(Dirty.COLOR | Dirty.WORLD | Dirty.MATRIX | Dirty.CONTENT);
  }

  // changes

  /** Must be called after each change of the object, except those of its matrix by game code. */
  __setDirty(bits: Dirty): void {
    this.__invalidate(bits);
    this.endStatic(bits);
  }
  /**
   * Must be called after game code changed the matrix. `bits`: `Dirty.LINEAR` if scale or rotation changed, otherwise
   * NONE.
   */
  __moved(bits: Dirty): void {
    noteEdit(this, Edited.LOOK);
    const isMoved = this._worldTransformInvalid;
    if (this.__renderParentInternal?.__lastPicture?.noteMove(this)) {
      // only the matrices are invalidated; the next frame just moves the quads, which needs no `Dirty` flags
      if (!isMoved) this.__setWorldTransformInvalid();
      return;
    }
    if (isMoved && this._dirty & Dirty.MATRIX) {
      this.__noteChange(bits); // the first move has marked the ancestors
      this.endStatic(bits);
    } else this.__setDirty(Dirty.WORLD | Dirty.MATRIX | bits);
  }
  /** Must be called after game code changed the alpha or the colours. */
  __recolored(): void {
    noteEdit(this, Edited.LOOK);
    this.__setDirty(Dirty.COLOR);
  }
  /**
   * Does the same as `__setDirty` if the object is only drawn otherwise, but still is as its film defines it. Without
   * `bits`, the next predraw only visits the object, because a descendant or a mask changed.
   */
  __invalidate(bits: Dirty = Dirty.NONE): void {
    if (bits & Dirty.WORLD && !this._worldTransformInvalid) this.__setWorldTransformInvalid();
    this._dirty |= bits;
    this.__dirtyBelow = true;
    if (this.__masking) this.markMasked(this.__masking);
    const above = this.__renderParentInternal;
    above?.__lastPicture?.note(this);
    if (above && !above.__dirtyBelow) above.__invalidate();
  }
  private markMasked({ objects }: Masking): void {
    for (const o of objects) if (!o.__dirtyBelow) o.__invalidate();
  }
  /** Records in `__staticContent` that the object has changed. `bits`: the `Dirty` flags that were set. */
  private endStatic(bits: Dirty): void {
    if (bits & RESHAPES) {
      this.__staticContent = false;
      this.staticBounds = null;
    }
    const above = this.__renderParentInternal;
    if (!above?.__staticContent) return;
    // While `above` is drawn from a content cache, the predraw doesn't reset `__dirtyBelow` of its descendants. So
    // `__invalidate` may have stopped at one of them, and never have reached `above`.
    if (!above.__dirtyBelow) above.__invalidate();
    above.endStatic(Dirty.CONTENT);
  }
  /** Adds flags for a change that the predraw itself finds or makes. It has marked the ancestors already. */
  __noteChange(bits: Dirty): void {
    this._dirty |= bits;
  }
  /**
   * Returns whether the object's own matrix changed since the last call. An object off the canvas keeps its other flags
   * until it shows again.
   */
  __takeMove(): boolean {
    const hasMoved = (this._dirty & Dirty.MATRIX) !== 0;
    this._dirty &= ~Dirty.MATRIX;
    return hasMoved;
  }
  /** Called after the object was drawn. */
  __setDirty0(): void {
    this._dirty = Dirty.NONE;
    if (this._graphics) this._graphics._dirty = false;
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
  /** Called before the position is read. Text fields then update their layout, which can move them. */
  __settle(): void {}
  /** Called after game code has set the whole matrix. */
  __matrixIsSet(): void {}
  __setWorldTransformInvalid(): void {
    this._worldTransformInvalid = true;
    this.__drawable = Drawable.UNKNOWN;
    if (!this.__masking) return;
    this.__dirtyBelow = true;
    this.markMasked(this.__masking);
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
    this.__setNeedCache();
    this.__setDirty(Dirty.CONTENT);
  }
  __setFilters(list: readonly BitmapFilter[]): void {
    if (this.__filters?.equals(list) ?? !list.length) return;
    this.__filters = list.length ? new ObjectFilters(list) : null;
    this.__setNeedCache();
    this.__setDirty(Dirty.WORLD | Dirty.CONTENT); // WORLD, because a glow may bring an off-screen object into view
  }
  /**
   * Updates `_cacheNeed` after a change of anything that it depends on. `cacheAsBitmap` counts in one case only: if a
   * mask and the object that it masks both have it, the mask works by its alpha, which is read from the mask's cache.
   */
  __setNeedCache(): void {
    this._cacheNeed = this.__needsCache(this.__mask);
  }
  /** Returns whether the object must be drawn through a bitmap cache if its mask is `mask`. */
  __needsCache(mask: DisplayObjectInternal | null): boolean {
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

  /** Runs the predraw for a child of a container, or for a mask. Returns true if it changed visibly. */
  __visit(ctx: WebGLContext2D, via: Via): boolean {
    this.__dirtyBelow = false; // cleared before, so that the next predraw notices changes made during this one
    if (this._worldTransformInvalid) this.updateMatrices();
    // containers keep their flags, because the predraw only visits the children that changed
    const isNew = this._dirty & Dirty.CONTENT && !this.__lastPicture;
    if (isNew || !(this.__drawable & Drawable.VISITED)) this.__drawable = Drawable.NONE;
    return this.__predraw(ctx, via);
  }
  /** Prepares the object for drawing. Returns true if it changed visibly. `via`: that of the parent. */
  __predraw(ctx: WebGLContext2D, via: Via): boolean {
    let own = via;
    if (via & Via.CACHE) own |= Via.OUTER_CACHE;
    else if (this._cacheNeed) own |= Via.CACHE;
    this.prepare(ctx, own);
    updateCache(this, ctx, own);
    this.__noteDrawable(Drawable.VISITED);
    if (!this._dirty) return false;
    // an object that has just left the canvas counts, too, because its old picture must disappear; so does the root,
    // which has no parent
    const isOnCanvas = this.__drawable > Drawable.VISITED || this.__isShown || !this.__renderParentInternal;
    // inside a mask or a cached ancestor, a change counts even if the object is outside the canvas
    return isOnCanvas || (own & (Via.MASK | Via.OUTER_CACHE)) !== 0;
  }
  /** Prepares the content for drawing, for example by rasterising it. `via`: that of this object. */
  protected prepare(ctx: WebGLContext2D, via: Via): void {
    const graphics = this._graphics;
    if (!graphics) return;
    if (graphics.__hasCommands || graphics._dirty) {
      if (graphics.__drawing.hasBitmaps) {
        showsBitmaps(this);
        graphics.__validateBitmaps(); // `shownBitmaps.ts` doesn't check them while the object is off the stage
      }
      this.updateDrawable(ctx, via, Drawable.GRAPHICS, graphics._dirty);
      if (!via && this.__drawable & Drawable.GRAPHICS)
        getRaster(graphics, this, this.__getWorldTransform(), ctx.contextScope, false);
    }
    if (graphics._dirty) this.__noteChange(Dirty.CONTENT);
  }
  /** Returns the bitmap cache of the object, or a new one if `painting` keeps no caches. */
  __getCache(painting = FOR_CACHE): BitmapCache {
    if (!painting.keepsCaches) return new BitmapCache(this);
    this._cache ??= new BitmapCache(this);
    return this._cache;
  }
  /** Returns true if a bitmap that the object draws has changed since the last call. */
  __hasChangedBitmaps(): boolean {
    return this._graphics?.__validateBitmaps() ?? false;
  }
  /**
   * Adds `bit` (GRAPHICS or CONTENT) to `__drawable`, unless that content is off the canvas. Does nothing if
   * that is known already. `isNew`: the content changed since then.
   */
  protected updateDrawable(ctx: WebGLContext2D, via: Via, bit: Drawable, isNew = false): void {
    if (this.__drawable & (Drawable.VISITED | bit) && !isNew) return;
    if (!this.__disposed && (via & Via.MASK || isInView(this, bit, ctx.contextScope))) this.__noteDrawable(bit);
  }
  /** Adds flags that the predraw has found out. */
  __noteDrawable(bits: Drawable): void {
    this.__drawable |= bits;
  }
  /** Called when the object has a bitmap cache that lies off the canvas. */
  __noteOffCanvas(): void {
    this.__drawable = Drawable.VISITED;
  }
  /** Returns whether the object or an ancestor `__scrolls`. */
  __isScrolled(): boolean {
    return this.__scrolls || (this.__renderParentInternal?.__isScrolled() ?? false);
  }

  // methods that are called by the `LastPicture` of the container

  /**
   * Moves the quads of the object itself, without children, to match its matrix. Returns whether they are on the canvas
   * then.
   */
  __moveQuads(ctx: WebGLContext2D, world: Matrix, color: ColorTransform | null, smoothing: boolean): Where {
    const raster = this._graphics && getDrawnRaster(this._graphics, this, world, ctx.contextScope);
    return raster ? ctx.branches.move(this.__drawnBranch, raster._parts, world, color, smoothing) : Where.GONE;
  }
  /**
   * The short form of `__visit` for an object without children of which only the place or the colours have changed:
   * updates its quads in the vertex store. Returns false if the object needs `__visit`.
   */
  __visitQuads(ctx: WebGLContext2D): boolean {
    if (this._dirty & ~(MOVES | Dirty.COLOR) || !this.__drawnBranch || this._cacheNeed || this.__lastPicture)
      return false;
    const newColor = this._dirty & Dirty.COLOR ? this.__getPictureColor(pictureColor) : null;
    const where = this.__moveQuads(ctx, this.__getWorldTransform(), newColor, this.__isInMotion());
    if (where === Where.GONE) return false;
    this.__dirtyBelow = false;
    this._dirty = Dirty.NONE;
    // NONE: not known, because the filter of an ancestor may still bring a part of the object onto the canvas
    this.__drawable = where === Where.SEEN ? Drawable.VISITED | Drawable.UNKNOWN : Drawable.NONE;
    return true;
  }
  /**
   * Called after `__visit`. Returns true if it was enough to move quads of the object and its children, so that they
   * needn't be drawn again.
   */
  __reuseQuads(_ctx: WebGLContext2D): boolean {
    return false;
  }
  /** Returns true if the object or an ancestor is moving, so that the object is drawn with smoothing. */
  __isInMotion(): boolean {
    // parents are updated before their children, so the parent's `isSmooth` is already that of this frame
    return this.__matrixAnim > 1 || (this.__renderParentInternal?.__lastPicture?.isSmooth ?? false);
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
  /** Writes to `out` the color transform with which the object is drawn, including those of its ancestors. */
  __getPictureColor(out: ColorTransform): ColorTransform {
    if (!this.__renderParentInternal) return out.__identity();
    this.__renderParentInternal.__getPictureColor(out);
    if (this.__transform) out.__concat(this.__transform._colorTransform);
    return out;
  }

  // the draw

  /** Sets the matrix, the colours and the blend mode with which the object is drawn. */
  __updateContext(ctx: WebGLContext2D): void {
    ctx.setTransformFromMatrix(this.__getWorldTransform());
    this.__updateContextColor(ctx);
  }
  __updateContextColor(ctx: WebGLContext2D): void {
    if (this.__transform) ctx.colorTransform(this.__transform._colorTransform);
    if (this._blendMode > BlendMode.LAYER) ctx.blendMode(this._blendMode);
  }
  /** Draws the bitmap cache if there is one, otherwise the content. */
  __draw(ctx: WebGLContext2D, smoothing: boolean): void {
    const cache = this._cache;
    const isSmooth = smoothing || this.__matrixAnim > 1;
    const world = this.__getWorldTransform();
    if (cache?.bitmap) cache.draw(ctx, world, isSmooth);
    else this.drawContent(ctx, world, isSmooth);
  }
  protected drawContent(ctx: WebGLContext2D, world: Matrix, smoothing: boolean): void {
    const graphics = this._graphics;
    if (graphics?.__hasCommands)
      getRaster(graphics, this, world, ctx.contextScope, false)?.draw(this, ctx, world, smoothing);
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
  __paint(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, _painting: Painting): void {
    if (!isInBitmap(this, world, ctx.contextScope)) return;
    this._graphics?.__validateBitmaps();
    ctx.setTransformFromMatrix(world);
    this.drawContent(ctx, world, smoothing);
  }
  /** Draws the object as a mask. `world` converts its coordinates to pixels of `target`. */
  __drawAsMask(target: BitmapData, world: Matrix, _painting: Painting): void {
    const graphics = this._graphics;
    const raster = graphics?.__hasCommands ? getRaster(graphics, this, world, null, true) : null;
    if (raster) target.__drawRaster(this, raster, world);
  }
  /** Returns how many drawings and children the object draws, to decide whether a content cache is worth it. */
  __countDrawn(): int {
    return this._graphics?.__hasCommands ? 1 : 0;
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
   * `filterPixels`: see `Painting`.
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
