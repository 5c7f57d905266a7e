import type { int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import type { DisplayObjectContainer } from '../../display/DisplayObjectContainer';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { Transform } from '../../geom/Transform';
import { scope } from '../now';
import type { DrawnBranch } from '../renderer/DrawnBranches';
import type { DisplayObjectContainerInternal } from './DisplayObjectContainerInternal';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty, Drawable, Matrices } from './flags';
import type { LastPicture } from './LastPicture';

const IDENTITY = new Matrix();

/** `local`, then `parent`. */
export function concatenate(local: Matrix, parent: Matrix | null | undefined, out: Matrix): Matrix {
  return parent ? out.__copyFrom(local).__concat(parent) : out.__copyFrom(local);
}

/** What an object hangs on, what changed about it, and the matrices that follow from both. */
export abstract class DisplayChanges {
  __parent: DisplayObjectContainer | null = null;
  __parentInternal: DisplayObjectContainerInternal | null = null;
  /** Gives the matrices; another than the parent while the object is drawn into a bitmap. Written by `__setRenderParent`. */
  __renderParent: DisplayObject | null = null;
  /** Of the render parent, else of the parent. */
  __renderParentInternal: DisplayObjectInternal | null = null;
  /** The button or morph whose state this is. */
  __stageParent: DisplayObject | null = null;

  // Setters and the predraw of the object write the next four, and the `LastPicture` of its container goes by them.
  /** What changed: Dirty. */
  _dirty: int = 0;
  /** Something here or below changed since the predraw came by: it passes over branches without this mark. */
  __dirtyBelow = true;
  /** What of it is on the canvas: Drawable. */
  __drawable: int = 0;
  /** Matrices. Unless they are VALID, ask the getters instead of the fields. */
  _worldTransformInvalid: int = Matrices.VALID;

  // These are notes of that `LastPicture`.
  /** Where the object stood in the list when somebody looked last. */
  __index: int = -1;
  /** Its quads. Null: it has none that can be repeated. */
  __drawnBranch: DrawnBranch | null = null;
  /** Some of its quads are on the canvas, or may be. */
  __isShown = false;
  /** Above 0: it lies at least so many pixels off the canvas, and isn't asked until it comes near. */
  __distance: int = 0;
  /** The round in which its move was noted. */
  __round: int = 0;

  /** Of a container: what it drew last, and what happened to its children since. */
  readonly __lastPicture: LastPicture | null = null;

  /** 1: no game code ever changed it. */
  __static = true;
  /** 1: still exactly what its film says. */
  __staticContent = false;
  __staticBounds: Rectangle | null = null;
  __staticBoundsVisible: Rectangle | null = null;

  __transform: Transform | null = null;
  _scrollRect: Rectangle | null = null;
  /** Canvas pixels, without scroll offsets. */
  readonly _worldTransform = new Matrix();
  // These three are the world matrix itself until a scroll rectangle or a bitmap that is drawn into sets them apart.
  /** With scroll offsets: where the object is drawn and hit. */
  _renderTransform = this._worldTransform;
  /** Without its own offset while it draws its cache: what is culled. */
  _scopeTransform = this._worldTransform;
  /** Where it stands on the stage while it is drawn elsewhere. */
  _stageTransform = this._worldTransform;
  constructor(readonly __external: DisplayObject) {}

  abstract __isMasking(): boolean;
  /** Gives the matrices where there is no render parent. */
  abstract __findMaskedStage(): DisplayObjectInternal | null;
  /** Marks what is masked by this object. */
  abstract __markMasked(): void;
  /** No point that it shows lies farther from its origin, along either axis. */
  abstract __measureReach(): int;

  __setDirty(bits: int): void {
    this._dirty |= bits;
    if (bits & Dirty.WORLD && this._worldTransformInvalid !== Matrices.MOVED) this.__setWorldTransformInvalid();
    this.__markBranch(bits);
    if (scope.sPublicScope && (this.__static || bits & (Dirty.CONTENT | Dirty.LINEAR))) this.endStatic(bits);
  }
  /** Brings the next predraw here. `bits`: what changed about the object itself. */
  __markBranch(bits: int = 0): void {
    this.__dirtyBelow = true;
    this.__markMasked();
    const above = this.__renderParentInternal;
    above?.__lastPicture?.note(this, bits);
    if (above && !above.__dirtyBelow) above.__markBranch();
  }
  /** After drawing, or after it was found undrawable. */
  __setDirty0(): void {
    this._dirty &= Dirty.CACHE;
  }
  __setWorldTransformInvalid(): void {
    this._worldTransformInvalid = Matrices.MOVED;
    this.__drawable = Drawable.UNKNOWN;
    if (!this.__isMasking()) return;
    this.__dirtyBelow = true;
    this.__markMasked();
  }

  private endStatic(bits: int): void {
    this.__static = false;
    if (this.__staticContent && bits & (Dirty.CONTENT | Dirty.LINEAR)) {
      this.__staticContent = false;
      this.dropStaticBounds();
    }
    for (let above = this.__renderParentInternal; above?.__staticContent; above = above.__renderParentInternal) {
      above.__static = false;
      above.__staticContent = false;
      above.dropStaticBounds();
      if (!above.__dirtyBelow) above.__markBranch(); // it may have shown one picture of all, and left the marks below it alone
    }
  }
  private dropStaticBounds(): void {
    Rectangle.__pool.release(this.__staticBounds);
    Rectangle.__pool.release(this.__staticBoundsVisible);
    this.__staticBounds = null;
    this.__staticBoundsVisible = null;
  }

  __getWorldTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this._worldTransform;
  }
  __getRenderTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this._renderTransform;
  }
  __getScopeTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this._scopeTransform;
  }
  __getStageTransform(): Matrix {
    if (this._worldTransformInvalid) this.__updateMatrices();
    return this._stageTransform;
  }
  __updateMatrices(): void {
    const above = this.__renderParentInternal ?? this.__findMaskedStage();
    if (above?._worldTransformInvalid) above.__updateMatrices();
    const world = this._worldTransform;
    const transform = this.__transform;
    concatenate(transform?._matrix ?? IDENTITY, above?._worldTransform, world);
    const standsOn = this.__stageParent ?? this.__parent;
    if (
      this._scrollRect ||
      transform?._matrixOrig ||
      standsOn !== this.__renderParent ||
      (above && above._renderTransform !== above._worldTransform)
    )
      this.updateSeparateMatrices(above, standsOn);
    else {
      this._renderTransform = world;
      this._scopeTransform = world;
      this._stageTransform = world;
    }
    this._worldTransformInvalid = Matrices.VALID;
  }
  private updateSeparateMatrices(above: DisplayObjectInternal | null, standsOn: DisplayObject | null): void {
    if (this._renderTransform === this._worldTransform) {
      this._renderTransform = new Matrix();
      this._scopeTransform = new Matrix();
      this._stageTransform = new Matrix();
    }
    const transform = this.__transform;
    const local = transform?._matrix ?? IDENTITY;
    concatenate(local, above?._renderTransform, this._renderTransform);
    concatenate(local, above?._scopeTransform, this._scopeTransform);
    const onStage = (standsOn?.__internal ?? above)?.__getStageTransform();
    concatenate(transform?._matrixAlone ?? transform?._matrixOrig ?? local, onStage, this._stageTransform);
    const scroll = this._scrollRect;
    if (!scroll) return;
    this._renderTransform.__translateTransformed(-scroll.x, -scroll.y);
    this._stageTransform.__translateTransformed(-scroll.x, -scroll.y);
    if (!this.__isDrawingCache()) this._scopeTransform.__translateTransformed(-scroll.x, -scroll.y);
  }
  abstract __isDrawingCache(): boolean;
}
