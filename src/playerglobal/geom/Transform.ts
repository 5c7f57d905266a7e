import { define, strict } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import type { DisplayObject } from '../display/DisplayObject';
import { Dirty } from '../native/display/changes';
import { Edited } from '../native/display/Placement';
import { ErrorManager } from '../native/errors/ErrorManager';
import { finite } from '../native/utils/finite';
import { ColorTransform } from './ColorTransform';
import { Matrix, type ReadonlyMatrix } from './Matrix';
import { Matrix3D } from './Matrix3D';
import { PerspectiveProjection } from './PerspectiveProjection';
import { Rectangle } from './Rectangle';
import { cutToTwips } from './twips';

const displayObjectClass: Named<DisplayObject> = { name: 'flash.display::DisplayObject' };

/** The sines of whole degrees, from -180 to 270. The cosine of a degree is 90 entries after its sine. */
const SINES = Float64Array.from({ length: 451 }, (_, i) =>
  i % 90 ? Math.sin(((i - 180) * Math.PI) / 180) : [0, -1, 0, 1, 0, -1][i / 90]!,
);

/** Returns `size` with the sign of `old`, so that mirrored objects stay mirrored. */
const signed = (size: number, old: number): number => (old < 0 ? -size : size);

interface Properties3D {
  z?: number;
  scaleZ?: number;
  rotationX?: number;
  rotationY?: number;
  rotationZ?: number;
}

/** The position, scale, rotation and colours of a display object. */
export class Transform {
  private readonly object: DisplayObject['__internal'];
  private readonly own = new Matrix();
  /**
   * The same matrix as `own`, which only this class changes: others call `__moveTo` or `__place`. Those of text fields may
   * be out of date; `__getMatrix` updates them.
   */
  readonly _matrix: ReadonlyMatrix = this.own;
  // Scale and rotation are kept beside the matrix, because a matrix with a scale of 0 doesn't contain them.
  /** True after the whole matrix was set. Scale and rotation are out of date until `decompose` computes them. */
  private isMatrixNew = false;
  private scaleX = 1;
  private scaleY = 1;
  /** In degrees. */
  private rotation = 0;
  private sine = 0;
  private cosine = 1;
  /** True if a timeline mirrored the object. The public `scaleY` then has the opposite sign of the field. */
  private isMirrored = false;
  readonly _colorTransform = new ColorTransform();
  _concatenatedColorTransform: ColorTransform | null = null;
  /** True after a program has set `matrix` to null. Reading `matrix` then returns null, too. */
  _nullMatrix = false;
  _perspective: PerspectiveProjection | null = null;
  _matrix3D: Matrix3D | null = null;
  /** The 3D properties of the object. Null: it has none. They don't change how it is drawn. */
  __in3D: Properties3D | null = null;
  constructor(displayObject: DisplayObject) {
    const given = strictNamed(displayObject, displayObjectClass);
    this.object = given?.__internal ?? ErrorManager.typeError('Parameter displayObject must be non-null.', 2007);
  }

  // after a change by game code, the timeline no longer changes the matrix and the colours
  private noteMove(): void {
    this.object.__placement?.noteEdit(Edited.LOOK);
    this.object.__moved();
  }
  private noteColor(): void {
    this.object.__placement?.noteEdit(Edited.LOOK);
    this.object.__setDirty(Dirty.COLOR);
  }

  /** Returns the matrix. A text field first updates its layout, which can move it. */
  __getMatrix(): ReadonlyMatrix {
    this.object.__settle();
    return this._matrix;
  }
  get matrix(): Matrix | null {
    return this._nullMatrix ? null : this.__getMatrix().clone();
  }
  set matrix(value: Matrix | null) {
    const m = strict(value, Matrix);
    if (!m) {
      this._nullMatrix = true;
      return;
    }
    this.own.__copyFrom(m).__validate();
    this.forgetScale(false);
    this.object.__matrixIsSet();
    this.noteMove();
    this._nullMatrix = false;
  }
  __setX(value: number): void {
    const x = cutToTwips(value);
    if (this.own.tx === x) return;
    this.own.tx = x;
    this.noteMove();
  }
  __setY(value: number): void {
    const y = cutToTwips(value);
    if (this.own.ty === y) return;
    this.own.ty = y;
    this.noteMove();
  }
  /** Does the same as setting `x` and `y`, but keeps fractions of a twip. */
  __moveTo(x: number, y: number): void {
    const { own } = this;
    if (own.tx === x && own.ty === y) return;
    own.tx = x;
    own.ty = y;
    this.noteMove();
  }
  /** Sets the matrix for a timeline or the stage: the change doesn't count as one by game code. */
  __place(m: ReadonlyMatrix): void {
    if (!this.own.__equals(m, false)) this.forgetScale(true);
    this.own.__copyFrom(m);
    this.object.__moved();
  }
  __getScaleX(): number {
    if (this.isMatrixNew) this.decompose();
    return this.scaleX;
  }
  __setScaleX(value: number): void {
    const scale = finite(value);
    if (scale === this.__getScaleX()) return;
    this.scaleX = scale;
    this.own.a = this.cosine * scale;
    if (this.rotation !== 0) this.own.b = this.sine * scale;
    this.noteMove();
  }
  __getScaleY(): number {
    if (this.isMatrixNew) this.decompose();
    return this.isMirrored ? -this.scaleY : this.scaleY;
  }
  __setScaleY(value: number): void {
    if (this.isMatrixNew) this.decompose();
    const scale = this.isMirrored ? -finite(value) : finite(value);
    if (scale === this.scaleY) return;
    this.scaleY = scale;
    // without rotation, `c` is the skew of the object and stays
    if (this.rotation !== 0) this.own.c = -this.sine * scale;
    this.own.d = this.cosine * scale;
    this.noteMove();
  }
  __getRotation(): number {
    if (this.isMatrixNew) this.decompose();
    return this.rotation;
  }
  /** Angles beyond 180 degrees are reduced by one full turn only, so 600 becomes 240. */
  __setRotation(value: number): void {
    let degrees = finite(value);
    if (degrees > 180) degrees -= 360;
    else if (degrees < -180) degrees += 360;
    if (degrees === this.__getRotation()) return;
    this.turnTo(degrees);
    this.own.a = this.cosine * this.scaleX;
    this.own.b = this.sine * this.scaleX;
    this.own.c = -this.sine * this.scaleY;
    this.own.d = this.cosine * this.scaleY;
    this.noteMove();
  }
  /**
   * Sets the rotation with its sine and cosine. Looks up those of the nearest whole degree and adds the rest by a short
   * Taylor series, which is exact for such small angles and much faster than Math.sin and Math.cos.
   */
  private turnTo(degrees: number): void {
    const turn = degrees >= -180 && degrees <= 180 ? degrees : degrees - 360 * Math.round(degrees / 360);
    const whole = Math.round(turn) | 0;
    const sine = SINES[whole + 180]!;
    const cosine = SINES[whole + 270]!;
    const rest = (turn - whole) * (Math.PI / 180);
    const q = rest * rest;
    const restSine = rest - rest * q * (1 / 6 - q * (1 / 120));
    const restCosineMinus1 = q * (-1 / 2 + q * (1 / 24 - q * (1 / 720)));
    this.rotation = degrees;
    this.sine = sine + (cosine * restSine + sine * restCosineMinus1);
    this.cosine = cosine + (cosine * restCosineMinus1 - sine * restSine);
  }
  /** Resets the object to no transformation, so that a timeline can use it again. */
  __renew(): void {
    this.own.__identity();
    this.forgetScale(true);
    this._nullMatrix = false;
    this._colorTransform.__identity();
    this.__in3D = null;
  }
  /** Called after the matrix was set. Scale and rotation are computed from it when they are first read. */
  private forgetScale(byTimeline: boolean): void {
    this.isMatrixNew = true;
    this.isMirrored = byTimeline; // `decompose` resets it if the matrix isn't mirrored
  }
  /**
   * Computes scale and rotation from the matrix. A mirrored object gets a negative `scaleY`. If a timeline mirrored it,
   * `isMirrored` makes the public `scaleY` positive nevertheless.
   */
  private decompose(): void {
    const { a, b, c, d } = this.own;
    const angle = Math.atan2(b, a);
    const skew = Math.atan2(d, c) - Math.PI / 2 - angle;
    this.scaleX = Math.sqrt(a * a + b * b);
    this.scaleY = Math.sqrt(c * c + d * d) * (Math.cos(skew) > 0 ? 1 : -1);
    this.isMirrored &&= this.scaleY < 0;
    this.isMatrixNew = false;
    const degrees = (180 * angle) / Math.PI;
    if (degrees !== this.rotation) this.turnTo(degrees);
  }
  __getSize(side: 'width' | 'height'): number {
    const bounds = Rectangle.__pool.get().__identity();
    this.object.__getBounds(bounds, this.own);
    Rectangle.__pool.release(bounds);
    return cutToTwips(bounds[side]);
  }
  /**
   * Scales the object to the given width or height. This is exact only without rotation; with rotation, both scales
   * change.
   */
  __setSize(side: 'width' | 'height', value: number): void {
    if (!(value >= 0 && value < Number.POSITIVE_INFINITY)) return;
    const bounds = Rectangle.__pool.get().__identity();
    this.object.__getBounds(bounds, null);
    if (this.isMatrixNew) this.decompose();
    const cosine = Math.abs(this.cosine);
    const sine = Math.abs(this.sine);
    const width = cosine * bounds.width + sine * bounds.height;
    const height = sine * bounds.width + cosine * bounds.height;
    const { width: oldWidth, height: oldHeight } = this.own.__transformRectangleInPlace(bounds);
    Rectangle.__pool.release(bounds);
    const isTurned = sine > 0;
    if (side === 'width' && width !== 0) {
      if (isTurned && height !== 0) this.__setScaleY(signed(oldHeight / height, this.__getScaleY()));
      this.__setScaleX(signed(value / width, this.scaleX));
    } else if (side === 'height' && height !== 0) {
      this.__setScaleY(signed(value / height, this.__getScaleY()));
      if (isTurned && width !== 0) this.__setScaleX(signed(oldWidth / width, this.scaleX));
    }
  }
  get colorTransform(): ColorTransform {
    return new ColorTransform().__copyFrom(this._colorTransform);
  }
  set colorTransform(value: ColorTransform) {
    const c =
      strict(value, ColorTransform) ?? ErrorManager.typeError('Parameter colorTransform must be non-null.', 2007);
    if (this._colorTransform.__equals(c)) return;
    this._colorTransform.__copyFrom(c);
    this.noteColor();
  }
  __setAlpha(value: number): void {
    const alpha = finite(value);
    if (alpha === this._colorTransform.alphaMultiplier) return;
    this._colorTransform.alphaMultiplier = alpha;
    this.noteColor();
  }
  get concatenatedMatrix(): Matrix | null {
    return this._nullMatrix ? null : this.object.__getWorldTransform().clone();
  }
  /** Includes the transforms of all parents. The returned object is updated and returned again by the next call. */
  get concatenatedColorTransform(): ColorTransform {
    this._concatenatedColorTransform ??= new ColorTransform();
    const result = this._concatenatedColorTransform.__copyFrom(this._colorTransform);
    const parent = this.object.__renderParentInternal;
    if (parent) result.__concat(parent.transform.concatenatedColorTransform);
    return result;
  }
  get pixelBounds(): Rectangle {
    return this.object.__external.getBounds(this.object._stage);
  }

  get matrix3D(): Matrix3D | null {
    return this.__in3D && this._matrix3D ? this._matrix3D.clone() : null;
  }
  set matrix3D(value: Matrix3D | null) {
    const m = strict(value, Matrix3D);
    if (m) this.__makeIt3D(m);
    else this.__in3D = null;
  }
  getRelativeMatrix3D(relativeTo: DisplayObject): Matrix3D | null {
    strictNamed(relativeTo, displayObjectClass);
    return this.__in3D && new Matrix3D();
  }
  /** Returns the projection itself, not a copy. */
  get perspectiveProjection(): PerspectiveProjection {
    this._perspective ??= new PerspectiveProjection();
    return this._perspective;
  }
  set perspectiveProjection(value: PerspectiveProjection | null) {
    const p = strict(value, PerspectiveProjection);
    if (p) this.perspectiveProjection.__copyFrom(p);
    else this.perspectiveProjection.__identity();
  }

  /** Marks the object as 3D. `m`: its 3D matrix. Null: the last one that it had, or the identity. */
  __makeIt3D(m: Matrix3D | null = null): Properties3D {
    this._matrix3D ??= new Matrix3D();
    if (m) this._matrix3D.copyFrom(m);
    this.__in3D ??= {};
    return this.__in3D;
  }
  static {
    define(this, 'flash.geom::Transform', { plain: true });
  }
}
