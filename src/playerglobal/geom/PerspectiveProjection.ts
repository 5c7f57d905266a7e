/*
 * Keeps an angle of view in degrees and a projection centre, and derives the focal length and a
 * projection matrix from them. The focal length isn't stored: each read computes it from the angle
 * and the centre's x, so moving the centre sideways changes the focal length but not the angle.
 * `__copyFrom` and `__identity` change the instance in place, which lets `Transform` keep handing
 * out the same object.
 */
import { define, strict, toNumber } from '../../kernel/asc';
import { ErrorManager } from '../native/errors/ErrorManager';
import { current } from '../native/now';
import { Matrix3D } from './Matrix3D';
import { Point } from './Point';

const DEGREE = Math.PI / 180;
/** The width and height of the stage in pixels that are assumed before it exists. */
const STAGE_SIZE = 500;

export class PerspectiveProjection {
  static readonly DEFAULT_FOV = 55;
  /** The angle of view in degrees. */
  __fieldOfView = PerspectiveProjection.DEFAULT_FOV;
  __centerX = 0;
  __centerY = 0;
  constructor() {
    this.__identity();
  }

  get fieldOfView(): number {
    return this.__fieldOfView;
  }
  set fieldOfView(value: number) {
    this.__fieldOfView = toNumber(value);
  }
  get focalLength(): number {
    // Half the angle spans the distance from the left edge to the centre: with a centre x of 250
    // and 90 degrees, 250 / tan(45°) gives 250.
    return this.__centerX / Math.tan((this.__fieldOfView * DEGREE) / 2);
  }
  set focalLength(value: number) {
    // Inverts the getter and stores only the angle: a value of 250 with a centre x of 250 gives 2
    // * atan(1), which is 90 degrees.
    this.__fieldOfView = (2 * Math.atan(this.__centerX / toNumber(value))) / DEGREE;
  }
  get projectionCenter(): Point {
    return new Point(this.__centerX, this.__centerY);
  }
  set projectionCenter(value: Point) {
    const p = strict(value, Point);
    if (!p) ErrorManager.typeError('Parameter point must be non-null.', 2007);
    this.__centerX = p.x;
    this.__centerY = p.y;
  }
  toMatrix3D(): Matrix3D {
    const matrix = new Matrix3D();
    // Only the focal length enters the matrix, as the same scale for both axes. The centre isn't
    // included.
    matrix.rawData[0] = this.focalLength;
    matrix.rawData[5] = this.focalLength;
    matrix.rawData[11] = 1;
    matrix.rawData[15] = 0;
    return matrix;
  }
  toString(): string {
    return '[object PerspectiveProjection]';
  }

  /** Resets the angle of view to its default, and the centre to that of the stage. */
  __identity(): this {
    this.__fieldOfView = PerspectiveProjection.DEFAULT_FOV;
    // The stage size is read once, so the centre doesn't follow a later resize. Without a stage it
    // is (250, 250).
    this.__centerX = (current.stage?.stageWidth ?? STAGE_SIZE) / 2;
    this.__centerY = (current.stage?.stageHeight ?? STAGE_SIZE) / 2;
    return this;
  }
  __copyFrom(p: PerspectiveProjection): this {
    this.__fieldOfView = p.__fieldOfView;
    this.__centerX = p.__centerX;
    this.__centerY = p.__centerY;
    return this;
  }
  static {
    define(this, 'flash.geom::PerspectiveProjection');
  }
}
