import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import type { LoaderInfo } from '../../display/LoaderInfo';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { Transform } from '../../geom/Transform';
import type { DrawnBranch } from '../renderer/DrawnBranches';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { countUse, setReferenceCountByClass, setReferenceCountByInstance, sSWFUidUsage } from './filmUse';
import { Dirty, Drawable, Matrices, RESHAPES } from './flags';
import type { LastPicture } from './LastPicture';
import { findMaskedStage, invalidateMasks, type Masking } from './masks';

const IDENTITY = new Matrix();

/** Writes to `out` the matrix that applies `local` first, then `parent`. */
export function concatenate(local: Matrix, parent: Matrix | null | undefined, out: Matrix): Matrix {
  return parent ? out.__copyFrom(local).__concat(parent) : out.__copyFrom(local);
}

/** The matrices of an object with a scroll rectangle around it, or that is being drawn into a bitmap. */
class OtherMatrices {
  /** With the offsets of scroll rectangles. Used for hit tests, for drawing masks, and to convert points. */
  readonly render = new Matrix();
  /**
   * Like `render`, but without the object's own scroll offset while its cache is drawn: the matrix for the cache
   * contains that offset already. Used to find out whether the object is on the canvas or bitmap.
   */
  readonly scope = new Matrix();
  /** Like `render`, but always for the object's place on the stage, even while it is drawn into a bitmap. */
  readonly stage = new Matrix();
}

/** The results of `__getBounds` and `__getBounds__visible` without a matrix. Null until they are needed. */
interface StaticBounds {
  all: Rectangle | null;
  visible: Rectangle | null;
}

/**
 * Dispatches an event. Each call takes its own event object from the pool, because a listener may cause another event
 * of the same type.
 */
function notify(object: DisplayObject, type: string, bubbles: boolean): void {
  const event = Event.__pool.get().__init(type, bubbles);
  object.__dispatch(event);
  Event.__pool.release(event);
}

/** The topmost superclass of `DisplayObjectInternal`: parents, stage and film, change flags, and matrices. */
export abstract class DisplayNode {
  static readonly sSWFUidUsage = sSWFUidUsage;
  static readonly __setReferenceCountByClass = setReferenceCountByClass;
  static readonly __setReferenceCountByInstance = setReferenceCountByInstance;

  __parent: DisplayObjectContainer | null = null;
  __parentInternal: DisplayObjectContainerInternal | null = null;
  /**
   * The object that this one is placed in when it is drawn. Differs from the parent for states of buttons, and while
   * drawing into a bitmap.
   */
  __renderParentInternal: DisplayObjectInternal | null = null;
  /** The button or morph shape that shows this object as its state. */
  __stageParent: DisplayObject | null = null;
  /** The former parent while the events `removed` and `removedFromStage` are dispatched, else null. */
  __disposableParent: DisplayObjectContainer | null = null;
  /** The former stage while the event `removedFromStage` is dispatched, else null. */
  __disposableStage: Stage | null = null;
  _stage: Stage | null = null;
  /** True if the object is on the stage as a state of a button or morph shape. Its public `stage` is then null. */
  __stageInternal = false;
  /** True after the object was notified of its present stage. */
  __stageNotified = false;
  _loaderInfo: LoaderInfo | null = null;
  __swfUID: int = -1;
  __swfTagUID: int = -1;
  /** The film for which `filmUse.ts` counts this object; -1: none. */
  __swfUIDUsed: int = -1;

  // Only methods of this class write the next four fields: `DisplayPlacement` makes them read-only for all other code.
  /** `Dirty` flags: what changed since the object was last drawn. */
  _dirty: int = 0;
  /** True if the object or a descendant changed since the last predraw. Further changes then mark no ancestors. */
  __dirtyBelow = true;
  /** `Drawable` flags: what the object draws on the canvas. */
  __drawable: int = 0;
  /** One of `Matrices`. Unless it is VALID, read the matrices by their getters, which compute them. */
  _worldTransformInvalid: int = Matrices.VALID;

  // The next five fields belong to the `LastPicture` of the container.
  /** The last known index in the parent's list of children. May be out of date: see `LastPicture.find`. */
  __index: int = -1;
  /** The object's quads in the vertex store. Null if it has none that can be reused. */
  __drawnBranch: DrawnBranch | null = null;
  /** True if some of the object's quads are on the canvas, or may be. */
  __isShown = false;
  /** Above 0: the object is at least this many pixels off the canvas. It isn't updated until it may come into view. */
  __distance: int = 0;
  /** The `id` of the `MovedChildren` list that contains the object. The list has another `id` once it was emptied. */
  __moveListId: int = 0;

  /** Only containers have one: it tracks the quads of the children, and which children changed. */
  readonly __lastPicture: LastPicture | null = null;

  /** True while the content of the object, with all descendants, is exactly as its film defines it. */
  __staticContent = false;
  /** Only for containers: their bounds, known while `__staticContent` is true. */
  protected staticBounds: StaticBounds | null = null;

  __transform: Transform | null = null;
  _scrollRect: Rectangle | null = null;
  /** Converts the object's coordinates to pixels of the canvas, without the offsets of scroll rectangles. */
  readonly _worldTransform = new Matrix();
  /** Matrices that differ from `_worldTransform`. Null unless the object or an ancestor scrolls or is in a bitmap. */
  private otherMatrices: OtherMatrices | null = null;
  constructor(readonly __external: DisplayObject) {}

  abstract readonly __masking: Masking | null;
  /** Returns how far the visible content extends from the origin at most, along either axis, in units of the object. */
  abstract __measureReach(): int;
  abstract __isDrawingCache(): boolean;

  __setRenderParent(parent: DisplayObject | null): void {
    this.__renderParentInternal = parent ? parent.__internal : this.__parentInternal;
    this.__invalidate(this.__isDrawingCache() ? Dirty.WORLD : Dirty.WORLD | Dirty.CONTENT);
  }
  __setStageParent(parent: DisplayObject | null): void {
    this.__stageParent = parent;
  }
  __broadcastSetParent(parent: DisplayObjectContainer | null, silent = false): void {
    const old = this.__parent;
    this.__parent = parent;
    this.__parentInternal = parent ? parent.__internal : null;
    this.__renderParentInternal = this.__parentInternal;
    this.__stageParent = null;
    this.__markBranch(Dirty.COLOR); // the color transform of the new parent applies
    if (silent) return;
    if (parent) {
      const { _stage, __stageInternal } = parent.__internal;
      // listeners of `added` may read `stage` already; `addedToStage` is dispatched later, by `__broadcastSetStage`
      if (_stage && !this._stage) this.__setStage(_stage, __stageInternal);
      notify(this.__external, Event.ADDED, true);
    } else {
      this.__disposableParent = old;
      notify(this.__external, Event.REMOVED, true);
      this.__disposableParent = null;
    }
  }
  /**
   * Sets the stage of the object and its descendants, and notifies them, parents first. A silent call dispatches no
   * events; the next call that isn't silent makes up for them.
   */
  __broadcastSetStage(stage: Stage | null, stageInternal: boolean, silent = false): void {
    const old = this._stage;
    const mustNotify = stage
      ? stage !== old || stageInternal !== this.__stageInternal || !this.__stageNotified
      : !!old && this.__stageNotified;
    if (stage !== old || stageInternal !== this.__stageInternal) this.__setStage(stage, stageInternal);
    if (mustNotify && !silent) {
      this.__stageNotified = true;
      if (stage) {
        this.__external.__restoreTimeline();
        notify(this.__external, Event.ADDED_TO_STAGE, false);
      } else {
        this.__disposableStage = old;
        notify(this.__external, Event.REMOVED_FROM_STAGE, false);
        this.__disposableStage = null;
      }
      if (this._stage !== stage) return; // a listener has moved the object, which updated its children, too
    }
    this.__setStageChildren(stage, stageInternal, silent);
  }
  __setStage(stage: Stage | null, stageInternal: boolean): void {
    if (!stage && this._stage && this._stage.__focus === (this.__external as object)) this._stage.__focus = null;
    this._stage = stage;
    this.__stageInternal = stageInternal;
    this.__stageNotified = false;
    invalidateMasks(this as unknown as DisplayObjectInternal);
    this.__updateReferenceCount();
  }
  __setStageChildren(_stage: Stage | null, _stageInternal: boolean, _silent: boolean): void {}

  __getSourceTag(): int {
    return 65536 * this.__swfUID + this.__swfTagUID;
  }
  __updateReferenceCount(): void {
    countUse(this);
  }

  // changes

  /** Must be called after each change of the object. `bits`: `Dirty` flags. */
  __setDirty(bits: int): void {
    this.__invalidate(bits);
    this.__endStatic(bits);
  }
  /** Does the same as `__setDirty` if the object is only drawn otherwise, but still is as its film defines it. */
  __invalidate(bits: int): void {
    if (bits & Dirty.WORLD && this._worldTransformInvalid !== Matrices.MOVED) this.__setWorldTransformInvalid();
    this.__markBranch(bits);
  }
  /**
   * Marks the object and its ancestors, so that the next predraw visits it. `bits`: the `Dirty` flags of the object
   * itself; 0 if only a descendant or a mask changed.
   */
  __markBranch(bits: int = 0): void {
    this._dirty |= bits;
    this.__dirtyBelow = true;
    if (this.__masking) this.markMasked(this.__masking);
    const above = this.__renderParentInternal;
    above?.__lastPicture?.note(this, bits);
    if (above && !above.__dirtyBelow) above.__markBranch();
  }
  /** Adds `Dirty` flags only to the object, because its ancestors are marked already or are just being predrawn. */
  __noteChange(bits: int): void {
    this._dirty |= bits;
  }
  /** Called after the object was drawn, or found to be invisible. */
  __setDirty0(): void {
    this._dirty = 0;
  }
  /** Called if the object needn't be drawn, because its quads and those of its descendants are up to date. */
  __noteReuse(isShown: boolean): void {
    this._dirty = 0;
    this.__isShown = isShown;
  }
  /** Called if an object without children needs neither predraw nor draw, because its quads were moved or tinted. */
  __noteQuadsMoved(isShown: boolean): void {
    this.__noteReuse(isShown);
    // 0: not known, because the filter of an ancestor may still bring a part of the object onto the canvas
    this.__drawable = isShown ? Drawable.VISITED | Drawable.CONTENT | Drawable.GRAPHICS : 0;
    this._worldTransformInvalid = Matrices.SELF;
    this.__dirtyBelow = false;
  }
  /** Called before the predraw. Clears `__dirtyBelow`, so that the next predraw notices changes made during this one. */
  protected startPredraw(): void {
    this.__dirtyBelow = false;
    if (this._worldTransformInvalid) this.__updateMatrices();
    if (!(this.__drawable & Drawable.VISITED)) this.__drawable = 0;
  }
  /** Adds `Drawable` flags that the predraw has found out. */
  __noteDrawable(bits: int): void {
    this.__drawable |= bits;
  }
  /** Replaces the `Drawable` flags. Without `bits`, the next predraw finds them out again. */
  __resetDrawable(bits: int = 0): void {
    this.__drawable = bits;
  }
  __setWorldTransformInvalid(): void {
    this._worldTransformInvalid = Matrices.MOVED;
    this.__drawable = Drawable.UNKNOWN;
    if (!this.__masking) return;
    this.__dirtyBelow = true;
    this.markMasked(this.__masking);
  }
  private markMasked({ objects }: Masking): void {
    for (const o of objects) if (!o.__dirtyBelow) o.__markBranch();
  }

  /** Records in `__staticContent` that the object has changed. `bits`: the `Dirty` flags that were set. */
  __endStatic(bits: int): void {
    if (bits & RESHAPES) {
      this.__staticContent = false;
      this.staticBounds = null;
    }
    for (let above = this.__renderParentInternal; above?.__staticContent; above = above.__renderParentInternal) {
      above.__staticContent = false;
      above.staticBounds = null;
      // While `above` is drawn from a content cache, the predraw doesn't reset `__dirtyBelow` of its descendants. So
      // `__markBranch` may have stopped at one of them, and never have reached `above`.
      if (!above.__dirtyBelow) above.__markBranch();
    }
  }

  // matrices

  __getWorldTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this._worldTransform;
  }
  __getRenderTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this.otherMatrices?.render ?? this._worldTransform;
  }
  __getScopeTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this.otherMatrices?.scope ?? this._worldTransform;
  }
  __getStageTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this.otherMatrices?.stage ?? this._worldTransform;
  }
  __updateMatrices(): void {
    const above = this.__renderParentInternal ?? findMaskedStage(this as unknown as DisplayObjectInternal);
    if (above?._worldTransformInvalid) above.__updateMatrices();
    const world = this._worldTransform;
    const transform = this.__transform;
    concatenate(transform?._matrix ?? IDENTITY, above?._worldTransform, world);
    const actualParent = (this.__stageParent ?? this.__parent)?.__internal ?? null;
    if (
      this._scrollRect ||
      transform?._matrixOrig ||
      actualParent !== this.__renderParentInternal ||
      above?.otherMatrices
    )
      this.updateOtherMatrices(above, actualParent);
    else this.otherMatrices = null;
    this._worldTransformInvalid = Matrices.VALID;
  }
  private updateOtherMatrices(above: DisplayObjectInternal | null, actualParent: DisplayObjectInternal | null): void {
    this.otherMatrices ??= new OtherMatrices();
    const { render, scope, stage } = this.otherMatrices;
    const transform = this.__transform;
    const local = transform?._matrix ?? IDENTITY;
    concatenate(local, above?.__getRenderTransform(), render);
    concatenate(local, above?.__getScopeTransform(), scope);
    const onStage = (actualParent ?? above)?.__getStageTransform();
    concatenate(transform?._matrixAlone ?? transform?._matrixOrig ?? local, onStage, stage);
    const scroll = this._scrollRect;
    if (!scroll) return;
    render.__translateTransformed(-scroll.x, -scroll.y);
    stage.__translateTransformed(-scroll.x, -scroll.y);
    if (!this.__isDrawingCache()) scope.__translateTransformed(-scroll.x, -scroll.y);
  }
}
