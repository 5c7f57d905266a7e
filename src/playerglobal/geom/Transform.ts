import { define, strict } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import type { DisplayObject } from '../display/DisplayObject';
import { Dirty, Edited } from '../native/display/flags';
import { ErrorManager } from '../native/errors/ErrorManager';
import { ColorTransform } from './ColorTransform';
import { Matrix } from './Matrix';
import { Matrix3D } from './Matrix3D';
import { PerspectiveProjection } from './PerspectiveProjection';
import type { Rectangle } from './Rectangle';

const displayObjectClass: Named<DisplayObject> = { name: 'flash.display::DisplayObject' };

/**
 * The position and colours of a display object. After a program has set `matrix` or `colorTransform`, timelines no
 * longer change that property.
 */
export class Transform {
  readonly _displayObject: DisplayObject;
  readonly _matrix = new Matrix();
  /** Only set while the object is drawn into a bitmap with another matrix: the object's real matrix. */
  _matrixOrig: Matrix | null = null;
  /**
   * Only set while the object is drawn into a bitmap without its parents: the matrix with which it is drawn. It is then
   * used to compute the stage coordinates of the object, its children and its masks.
   */
  _matrixAlone: Matrix | null = null;
  readonly _colorTransform = new ColorTransform();
  _concatenatedColorTransform: ColorTransform | null = null;
  /** True after a program has set `matrix` to null. Reading `matrix` then returns null, too. */
  _nullMatrix = false;
  _perspective: PerspectiveProjection | null = null;
  _matrix3D: Matrix3D | null = null;
  /** True if the object has 3D properties. They don't change how it is drawn. */
  _hasMatrix3D = false;
  _z: number | undefined = undefined;
  _scaleZ: number | undefined = undefined;
  _rotationX: number | undefined = undefined;
  _rotationY: number | undefined = undefined;
  _rotationZ: number | undefined = undefined;
  constructor(displayObject: DisplayObject) {
    const given = strictNamed(displayObject, displayObjectClass);
    this._displayObject = given ?? ErrorManager.typeError('Parameter displayObject must be non-null.', 2007);
  }

  get matrix(): Matrix | null {
    this._displayObject.__internal.__settle();
    return this._nullMatrix ? null : this._matrix.clone();
  }
  set matrix(value: Matrix | null) {
    const m = strict(value, Matrix);
    if (!m) {
      this._nullMatrix = true;
      return;
    }
    const isOnlyMoved = this._matrix.__equals(m, false);
    this._matrix.__copyFrom(m).__validate();
    const { __internal } = this._displayObject;
    __internal.__applyTransform(false);
    __internal.__edited |= Edited.LOOK;
    this._displayObject.__setDirty(Dirty.WORLD | Dirty.MATRIX | (isOnlyMoved ? 0 : Dirty.LINEAR));
    this._nullMatrix = false;
  }
  get colorTransform(): ColorTransform {
    return new ColorTransform().__copyFrom(this._colorTransform);
  }
  set colorTransform(value: ColorTransform) {
    const c =
      strict(value, ColorTransform) ?? ErrorManager.typeError('Parameter colorTransform must be non-null.', 2007);
    if (this._colorTransform.__equals(c)) return;
    this._colorTransform.__copyFrom(c);
    this._displayObject.__internal.__edited |= Edited.LOOK;
    this._displayObject.__setDirty(Dirty.COLOR);
  }
  get concatenatedMatrix(): Matrix | null {
    this._displayObject.__internal.__settle();
    return this._nullMatrix ? null : this._displayObject.__internal.__getWorldTransform().clone();
  }
  /** Includes the transforms of all parents. The returned object is updated and returned again by the next call. */
  get concatenatedColorTransform(): ColorTransform {
    this._concatenatedColorTransform ??= new ColorTransform();
    const result = this._concatenatedColorTransform.__copyFrom(this._colorTransform);
    const parent = this._displayObject.__internal.__renderParentInternal;
    if (parent) result.__concat(parent.transform.concatenatedColorTransform);
    return result;
  }
  get pixelBounds(): Rectangle {
    return this._displayObject.getBounds(this._displayObject.__internal._stage);
  }

  get matrix3D(): Matrix3D | null {
    return this._hasMatrix3D && this._matrix3D ? this._matrix3D.clone() : null;
  }
  set matrix3D(value: Matrix3D | null) {
    const m = strict(value, Matrix3D);
    if (m) this.__makeIt3D(m);
    else if (this._hasMatrix3D) this.__makeIt2D();
  }
  getRelativeMatrix3D(relativeTo: DisplayObject): Matrix3D | null {
    strictNamed(relativeTo, displayObjectClass);
    return this._hasMatrix3D ? new Matrix3D() : null;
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
  __makeIt3D(m: Matrix3D | null = null): void {
    this._matrix3D ??= new Matrix3D();
    if (m) this._matrix3D.copyFrom(m);
    this._hasMatrix3D = true;
  }
  /** Resets all 3D properties except the matrix, which `__makeIt3D` can use again. */
  __makeIt2D(): void {
    this._z = undefined;
    this._scaleZ = undefined;
    this._rotationX = undefined;
    this._rotationY = undefined;
    this._rotationZ = undefined;
    this._hasMatrix3D = false;
  }
  static {
    define(this, 'flash.geom::Transform');
  }
}
