/*
 * Holds three coordinates and a fourth number, `w`, and does the vector arithmetic. Operations
 * that return a vector create a new one, while `normalize` and those that return nothing change
 * the vector in place through `setTo`. As `setTo` takes only three coordinates, `w` survives
 * in-place changes and is set only by the constructor or from outside.
 */
import { define, strict, toNumber } from '../../kernel/asc';
import { Point } from './Point';

export class Vector3D {
  /**
   * The axes are shared objects whose fields stay writable, so clone one before changing it in
   * place.
   */
  static readonly X_AXIS = new Vector3D(1, 0, 0);
  static readonly Y_AXIS = new Vector3D(0, 1, 0);
  static readonly Z_AXIS = new Vector3D(0, 0, 1);
  x: number;
  y: number;
  z: number;
  w: number;
  constructor(x = 0, y = 0, z = 0, w = 0) {
    this.x = toNumber(x);
    this.y = toNumber(y);
    this.z = toNumber(z);
    this.w = toNumber(w);
  }

  /** Returns the angle between two vectors in radians. */
  static angleBetween(a: Vector3D, b: Vector3D): number {
    const v = strict(a, Vector3D)!;
    const w = strict(b, Vector3D)!;
    // `|| 1` avoids dividing 0 by 0: a vector of length 0 gives a cosine of 0, so an angle of pi /
    // 2 instead of NaN.
    const cosine = v.dotProduct(w) / (v.length || 1) / (w.length || 1);
    return Math.acos(Math.min(Math.max(cosine, -1), 1)); // rounding errors can lead to less than -1 or more than 1
  }
  static distance(a: Vector3D, b: Vector3D): number {
    return strict(b, Vector3D)!.subtract(a).length;
  }

  get length(): number {
    return Math.sqrt(this.lengthSquared);
  }
  get lengthSquared(): number {
    return this.x * this.x + this.y * this.y + this.z * this.z;
  }
  clone(): Vector3D {
    return new Vector3D(this.x, this.y, this.z, this.w);
  }
  dotProduct(v: Vector3D): number {
    const o = strict(v, Vector3D)!;
    return this.x * o.x + this.y * o.y + this.z * o.z;
  }
  crossProduct(v: Vector3D): Vector3D {
    const { x, y, z } = strict(v, Vector3D)!;
    // The result has a `w` of 1, unlike that of `add` and `subtract`, which is 0. X_AXIS by Y_AXIS
    // gives (0, 0, 1).
    return new Vector3D(this.y * z - this.z * y, this.z * x - this.x * z, this.x * y - this.y * x, 1);
  }
  /** Changes the length to 1, and returns the previous length. */
  normalize(): number {
    const length = this.length;
    // A zero vector stays as it is. (3, 0, 4) becomes (0.6, 0, 0.8), and 5 is returned.
    if (length !== 0) this.setTo(this.x / length, this.y / length, this.z / length);
    return length;
  }
  scaleBy(s: number): void {
    const k = toNumber(s);
    this.setTo(this.x * k, this.y * k, this.z * k);
  }
  incrementBy(v: Vector3D): void {
    this.copyFrom(this.add(v));
  }
  decrementBy(v: Vector3D): void {
    this.copyFrom(this.subtract(v));
  }
  add(v: Vector3D): Vector3D {
    const o = strict(v, Vector3D)!;
    return new Vector3D(this.x + o.x, this.y + o.y, this.z + o.z);
  }
  subtract(v: Vector3D): Vector3D {
    const o = strict(v, Vector3D)!;
    return new Vector3D(this.x - o.x, this.y - o.y, this.z - o.z);
  }
  negate(): void {
    this.scaleBy(-1);
  }
  equals(v: Vector3D, allFour = false): boolean {
    const o = strict(v, Vector3D)!;
    return this.x === o.x && this.y === o.y && this.z === o.z && (!allFour || this.w === o.w);
  }
  nearEquals(v: Vector3D, tolerance: number, allFour = false): boolean {
    const o = strict(v, Vector3D)!;
    const limit = toNumber(tolerance);
    // The limit itself is excluded, so with a tolerance of 0 even equal vectors aren't near.
    const isNear = (a: number, b: number): boolean => Math.abs(a - b) < limit;
    return isNear(this.x, o.x) && isNear(this.y, o.y) && isNear(this.z, o.z) && (!allFour || isNear(this.w, o.w));
  }
  /**
   * Keeps `w`, so a second call divides again: (8, 4, 2) with a `w` of 2 becomes (4, 2, 1), then
   * (2, 1, 0.5).
   */
  project(): void {
    this.setTo(this.x / this.w, this.y / this.w, this.z / this.w);
  }
  toString(): string {
    return `Vector3D(${this.x}, ${this.y}, ${this.z})`;
  }
  copyFrom(v: Vector3D): void {
    const o = strict(v, Vector3D)!;
    this.setTo(o.x, o.y, o.z);
  }
  /** Leaves `w` unchanged. */
  setTo(x: number, y: number, z: number): void {
    this.x = toNumber(x);
    this.y = toNumber(y);
    this.z = toNumber(z);
  }
  __toPoint(): Point {
    return new Point(this.x, this.y);
  }
  static {
    define(this, 'flash.geom::Vector3D', { plain: true });
  }
}
