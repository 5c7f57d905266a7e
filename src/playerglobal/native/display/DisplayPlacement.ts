import type { int } from '../../../kernel/asc';
import type { Stage } from '../../display/Stage';
import type { Matrix } from '../../geom/Matrix';
import { Point } from '../../geom/Point';
import { Rectangle } from '../../geom/Rectangle';
import { Transform } from '../../geom/Transform';
import { cutToTwips } from '../../geom/twips';
import { ErrorManager } from '../errors/ErrorManager';
import { finite } from '../utils/finite';
import { DisplayNode } from './DisplayNode';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty } from './flags';
import { findMaskedStage } from './masks';

/** Returns `size` with the sign of `old`, so that mirrored objects stay mirrored. */
const signed = (size: number, old: number): number => (old < 0 ? -size : size);

/** The sines of whole degrees, from -180 to 270. The cosine of a degree is 90 entries after its sine. */
const SINES = Float64Array.from({ length: 451 }, (_, i) =>
  i % 90 ? Math.sin(((i - 180) * Math.PI) / 180) : ([0, -1, 0, 1, 0, -1][i / 90] as number),
);

/**
 * Position, scale and rotation of a display object, and conversions between the coordinates of the object, the stage
 * and the canvas.
 */
export abstract class DisplayPlacement extends DisplayNode {
  declare readonly _dirty: int;
  declare readonly __dirtyBelow: boolean;
  declare readonly __drawable: int;
  declare readonly _worldTransformInvalid: int;

  /** `Edited` flags: what game code set. */
  __edited: int = 0;
  /** True after the whole matrix was set. Scale and rotation are out of date until `decompose` computes them. */
  private isMatrixNew = false;
  __scaleX = 1;
  __scaleY = 1;
  /** In degrees. */
  __rotation = 0;
  __rotationSine = 0;
  __rotationCosine = 1;
  /** True if a timeline mirrored the object. The public `scaleY` then has the opposite sign of `__scaleY`. */
  __invertScaleY = false;

  abstract __getBounds(rect: Rectangle, matrix: Matrix | null): void;

  __createTransform(): Transform {
    this.__transform = new Transform(this.__external);
    return this.__transform;
  }
  /** Creates the transform if there is none yet. Code that runs often reads `__transform` directly. */
  get transform(): Transform {
    return this.__transform ?? this.__createTransform();
  }
  /**
   * Stores the given object, not a copy. If it was created for another display object, later changes to it cause only
   * that one to be drawn again.
   */
  set transform(value: Transform | null) {
    this.__transform = value ?? ErrorManager.typeError('Parameter transform must be non-null.', 2007);
  }
  /** Called before the position is read. Text fields then update their layout, which can move them. */
  __settle(): void {}
  /** Returns the matrix of the object; null stands for the identity matrix. */
  __getMatrix(): Matrix | null {
    return this.__transform?._matrix ?? null;
  }
  /** Called after game code changed the matrix. `bits`: `Dirty.LINEAR` if scale or rotation changed, otherwise 0. */
  abstract __moved(bits: int): void;

  set x(value: number) {
    const x = cutToTwips(value);
    const { _matrix } = this.__transform ?? this.__createTransform();
    if (_matrix.tx === x) return;
    _matrix.tx = x;
    this.__moved(0);
  }
  set y(value: number) {
    const y = cutToTwips(value);
    const { _matrix } = this.__transform ?? this.__createTransform();
    if (_matrix.ty === y) return;
    _matrix.ty = y;
    this.__moved(0);
  }
  set z(value: number) {
    this.__get3D()._z = finite(value);
  }
  set scaleZ(value: number) {
    this.__get3D()._scaleZ = finite(value);
  }
  __get3D(): Transform {
    const { transform } = this;
    if (!transform._hasMatrix3D) transform.__makeIt3D();
    return transform;
  }

  get scaleX(): number {
    if (this.isMatrixNew) this.decompose();
    return this.__scaleX;
  }
  set scaleX(value: number) {
    if (this.isMatrixNew) this.decompose();
    const scale = finite(value);
    if (scale === this.__scaleX) return;
    this.__scaleX = scale;
    const { _matrix } = this.__transform ?? this.__createTransform();
    _matrix.a = this.__rotationCosine * scale;
    if (this.__rotation !== 0) _matrix.b = this.__rotationSine * scale;
    this.__moved(Dirty.LINEAR);
  }
  get scaleY(): number {
    if (this.isMatrixNew) this.decompose();
    return this.__invertScaleY ? -this.__scaleY : this.__scaleY;
  }
  set scaleY(value: number) {
    if (this.isMatrixNew) this.decompose();
    const scale = this.__invertScaleY ? -finite(value) : finite(value);
    if (scale === this.__scaleY) return;
    this.__scaleY = scale;
    const { _matrix } = this.__transform ?? this.__createTransform();
    // without rotation, `c` is the skew of the object and stays
    if (this.__rotation !== 0) _matrix.c = -this.__rotationSine * scale;
    _matrix.d = this.__rotationCosine * scale;
    this.__moved(Dirty.LINEAR);
  }
  get rotation(): number {
    if (this.isMatrixNew) this.decompose();
    return this.__rotation;
  }
  /** Angles beyond 180 degrees are reduced by one full turn only, so 600 becomes 240. */
  set rotation(value: number) {
    if (this.isMatrixNew) this.decompose();
    let degrees = finite(value);
    if (degrees > 180) degrees -= 360;
    else if (degrees < -180) degrees += 360;
    if (degrees === this.__rotation) return;
    this.turnTo(degrees);
    const { _matrix } = this.__transform ?? this.__createTransform();
    _matrix.a = this.__rotationCosine * this.__scaleX;
    _matrix.b = this.__rotationSine * this.__scaleX;
    _matrix.c = -this.__rotationSine * this.__scaleY;
    _matrix.d = this.__rotationCosine * this.__scaleY;
    this.__moved(Dirty.LINEAR);
  }
  /**
   * Sets the rotation with its sine and cosine. Looks up those of the nearest whole degree and adds the rest by a short
   * Taylor series, which is exact for such small angles and much faster than Math.sin and Math.cos.
   */
  private turnTo(degrees: number): void {
    const turn = degrees >= -180 && degrees <= 180 ? degrees : degrees - 360 * Math.round(degrees / 360);
    const whole = Math.round(turn) | 0;
    const sine = SINES[whole + 180] as number;
    const cosine = SINES[whole + 270] as number;
    const rest = (turn - whole) * (Math.PI / 180);
    const q = rest * rest;
    const restSine = rest - rest * q * (1 / 6 - q * (1 / 120));
    const restCosineMinus1 = q * (-1 / 2 + q * (1 / 24 - q * (1 / 720)));
    this.__rotation = degrees;
    this.__rotationSine = sine + (cosine * restSine + sine * restCosineMinus1);
    this.__rotationCosine = cosine + (cosine * restCosineMinus1 - sine * restSine);
  }
  /** Called after the matrix was set. Scale and rotation are computed from it when they are first read. */
  __applyTransform(byTimeline: boolean): void {
    this.isMatrixNew = true;
    this.__invertScaleY = byTimeline; // `decompose` resets it if the matrix isn't mirrored
  }
  /**
   * Computes scale and rotation from the matrix. A mirrored object gets a negative `__scaleY`. If a timeline mirrored
   * it, `__invertScaleY` makes the public `scaleY` positive nevertheless.
   */
  private decompose(): void {
    const { _matrix, _matrixOrig } = this.transform;
    const { a, b, c, d } = _matrixOrig ?? _matrix;
    const angle = Math.atan2(b, a);
    const skew = Math.atan2(d, c) - Math.PI / 2 - angle;
    this.__scaleX = Math.sqrt(a * a + b * b);
    this.__scaleY = Math.sqrt(c * c + d * d) * (Math.cos(skew) > 0 ? 1 : -1);
    this.__invertScaleY &&= this.__scaleY < 0;
    this.isMatrixNew = false;
    const degrees = (180 * angle) / Math.PI;
    if (degrees !== this.__rotation) this.turnTo(degrees);
  }
  /** Returns true if the object is scaled to zero width or height. */
  __isFlat(): boolean {
    if (this.isMatrixNew) this.decompose();
    return this.__scaleX === 0 || this.__scaleY === 0;
  }

  get width(): number {
    return this.measure('width');
  }
  set width(value: number) {
    this.__resize(value, 'width');
  }
  get height(): number {
    return this.measure('height');
  }
  set height(value: number) {
    this.__resize(value, 'height');
  }
  private measure(side: 'width' | 'height'): number {
    const bounds = Rectangle.__pool.get().__identity();
    this.__getBounds(bounds, this.__transform?._matrix ?? null);
    Rectangle.__pool.release(bounds);
    return cutToTwips(bounds[side]);
  }
  /**
   * Scales the object to the given width or height. This is exact only without rotation; with rotation, both scales
   * change.
   */
  __resize(value: number, side: 'width' | 'height'): void {
    if (!(value >= 0 && value < Number.POSITIVE_INFINITY)) return;
    const bounds = Rectangle.__pool.get().__identity();
    this.__getBounds(bounds, null);
    if (this.isMatrixNew) this.decompose();
    const cosine = Math.abs(this.__rotationCosine);
    const sine = Math.abs(this.__rotationSine);
    const width = cosine * bounds.width + sine * bounds.height;
    const height = sine * bounds.width + cosine * bounds.height;
    if (this.__transform) this.__transform._matrix.__transformRectangleInPlace(bounds);
    const { width: oldWidth, height: oldHeight } = bounds;
    Rectangle.__pool.release(bounds);
    const isTurned = sine > 0;
    if (side === 'width' && width !== 0) {
      if (isTurned && height !== 0) this.scaleY = signed(oldHeight / height, this.scaleY);
      this.scaleX = signed(value / width, this.scaleX);
    } else if (side === 'height' && height !== 0) {
      this.scaleY = signed(value / height, this.scaleY);
      if (isTurned && width !== 0) this.scaleX = signed(oldWidth / width, this.scaleX);
    }
  }

  /** Returns the object's stage or null. Inside a mask without a parent, returns the stage of the masked object. */
  __findStage(): Stage | null {
    if (this._stage) return this._stage;
    let top: DisplayNode = this;
    while (top.__renderParentInternal) top = top.__renderParentInternal;
    return findMaskedStage(top as DisplayObjectInternal)?._stage ?? null;
  }
  /** Converts a point to stage coordinates or, off the stage, to the space in which the topmost ancestor is placed. */
  __localToGlobal(point: Point, out: Point): Point {
    this.__localToGlobal__world(point, out);
    this.__findStage()?.__transform__invert._matrix.__transformPointInPlace(out);
    return out.__validate();
  }
  /** Converts a point to pixels of the canvas. */
  __localToGlobal__world(point: Point, out: Point): Point {
    return this.__getRenderTransform().__transformPointInPlace(out.__copyFrom(point));
  }
  __globalToLocal(point: Point, out: Point): Point {
    const global = Point.__pool.get().__copyFrom(point);
    this.__findStage()?.__internal.transform._matrix.__transformPointInPlace(global);
    this.__globalToLocal__world(global, out);
    Point.__pool.release(global);
    return out.__validate();
  }
  __globalToLocal__world(point: Point, out: Point): Point {
    return this.__getRenderTransform().__transformInversePointInPlace(out.__copyFrom(point));
  }
}
