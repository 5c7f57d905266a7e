import { define, strict, toNumber, type uint } from '../../kernel/asc';
import { ObjectPool } from '../native/utils/ObjectPool';
import { Point } from './Point';
import type { Rectangle } from './Rectangle';
import { cutToTwips, orZero } from './twips';
import { Vector3D } from './Vector3D';

/** The side length in pixels of the square that a gradient fills before its matrix is applied. */
export const GRADIENT_SIZE = 1638.4;

/**
 * Converts the `row` or `column` of a copy method to an index. For compatibility, numbers above 3 become 0. The copy
 * methods treat 3 like 2, except `copyRowFrom`, which treats it like 0.
 */
const lineIndex = (value: uint): uint => {
  const index = toNumber(value) >>> 0;
  return index > 3 ? 0 : index;
};

/** A matrix that may only be read. */
export type ReadonlyMatrix = Readonly<
  Pick<
    Matrix,
    | ('a' | 'b' | 'c' | 'd' | 'tx' | 'ty' | 'clone' | '__equals' | '__isSingular' | '__hasSkew')
    | ('__transformPointInPlace' | '__transformRectangleInPlace')
  >
>;

/** Transforms points: x' = a·x + c·y + tx, y' = b·x + d·y + ty. */
export class Matrix {
  static readonly __pool = new ObjectPool(() => new Matrix());
  a: number;
  b: number;
  c: number;
  d: number;
  tx: number;
  ty: number;
  constructor(a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0) {
    this.a = toNumber(a);
    this.b = toNumber(b);
    this.c = toNumber(c);
    this.d = toNumber(d);
    this.tx = toNumber(tx);
    this.ty = toNumber(ty);
  }

  clone(): Matrix {
    return new Matrix(this.a, this.b, this.c, this.d, this.tx, this.ty);
  }
  concat(m: Matrix): void {
    this.__concat(strict(m, Matrix)!);
  }
  /** If the matrix has no inverse, it becomes the identity, or gets infinite entries if `b` and `c` are 0. */
  invert(): void {
    const { a, b, c, d, tx, ty } = this;
    if (b === 0 && c === 0) {
      this.__setTo(1 / a, 0, 0, 1 / d, tx * (-1 / a), ty * (-1 / d));
      return;
    }
    const determinant = a * d - b * c;
    if (determinant === 0) {
      this.__identity();
      return;
    }
    const k = 1 / determinant;
    this.__setTo(d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k);
  }
  identity(): void {
    this.__identity();
  }
  createBox(scaleX: number, scaleY: number, rotation = 0, tx = 0, ty = 0): void {
    const sx = toNumber(scaleX);
    const sy = toNumber(scaleY);
    const angle = toNumber(rotation);
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    this.__setTo(cos * sx, sin * sy, -sin * sx, cos * sy, toNumber(tx), toNumber(ty));
  }
  createGradientBox(width: number, height: number, rotation = 0, tx = 0, ty = 0): void {
    const w = toNumber(width);
    const h = toNumber(height);
    this.createBox(w / GRADIENT_SIZE, h / GRADIENT_SIZE, rotation, toNumber(tx) + w / 2, toNumber(ty) + h / 2);
  }
  rotate(angle: number): void {
    this.__rotate(toNumber(angle));
  }
  translate(dx: number, dy: number): void {
    this.__translate(toNumber(dx), toNumber(dy));
  }
  scale(sx: number, sy: number): void {
    this.__scale(toNumber(sx), toNumber(sy));
  }
  deltaTransformPoint(p: Point): Point {
    return this.__deltaTransformPointInPlace(strict(p, Point)!.clone());
  }
  transformPoint(p: Point): Point {
    return this.__transformPointInPlace(strict(p, Point)!.clone());
  }
  toString(): string {
    return `(a=${this.a}, b=${this.b}, c=${this.c}, d=${this.d}, tx=${this.tx}, ty=${this.ty})`;
  }
  copyFrom(m: Matrix): void {
    this.__copyFrom(strict(m, Matrix)!);
  }
  setTo(a: number, b: number, c: number, d: number, tx: number, ty: number): void {
    this.__setTo(toNumber(a), toNumber(b), toNumber(c), toNumber(d), toNumber(tx), toNumber(ty));
  }
  copyRowTo(row: uint, vector: Vector3D): void {
    const v = strict(vector, Vector3D)!;
    const index = lineIndex(row);
    if (index === 0) v.setTo(this.a, this.c, this.tx);
    else if (index === 1) v.setTo(this.b, this.d, this.ty);
    else v.setTo(0, 0, 1);
  }
  copyColumnTo(column: uint, vector: Vector3D): void {
    const v = strict(vector, Vector3D)!;
    const index = lineIndex(column);
    if (index === 0) v.setTo(this.a, this.b, 0);
    else if (index === 1) v.setTo(this.c, this.d, 0);
    else v.setTo(this.tx, this.ty, 1);
  }
  /**
   * Rows count from 0. Row 2 is always (0, 0, 1) and can't be changed. For compatibility, writing row 2 changes row 1,
   * and writing row 3 changes row 0.
   */
  copyRowFrom(row: uint, vector: Vector3D): void {
    const { x, y, z } = strict(vector, Vector3D)!;
    const index = lineIndex(row);
    if (index === 1 || index === 2) {
      this.b = x;
      this.d = y;
      this.ty = z;
    } else {
      this.a = x;
      this.c = y;
      this.tx = z;
    }
  }
  copyColumnFrom(column: uint, vector: Vector3D): void {
    const { x, y } = strict(vector, Vector3D)!;
    const index = lineIndex(column);
    if (index === 0) {
      this.a = x;
      this.b = y;
    } else if (index === 1) {
      this.c = x;
      this.d = y;
    } else {
      this.tx = x;
      this.ty = y;
    }
  }

  /** If `withTranslation` is false, `tx` and `ty` become 0. */
  __copyFrom(m: ReadonlyMatrix, withTranslation = true): this {
    this.a = m.a;
    this.b = m.b;
    this.c = m.c;
    this.d = m.d;
    this.tx = withTranslation ? m.tx : 0;
    this.ty = withTranslation ? m.ty : 0;
    return this;
  }
  __translate(dx: number, dy: number): this {
    this.tx += dx;
    this.ty += dy;
    return this;
  }
  /** Adds a translation that is applied before this matrix. `__translate` adds one that is applied after it. */
  __translateTransformed(dx: number, dy: number): this {
    this.tx += dx * this.a + dy * this.c;
    this.ty += dx * this.b + dy * this.d;
    return this;
  }
  __transformRectangleInPlace(r: Rectangle): Rectangle {
    return r.__transform(r, this);
  }
  __transformPointInPlace(p: Point): Point {
    const { x, y } = p;
    p.x = this.a * x + this.c * y + this.tx;
    p.y = this.b * x + this.d * y + this.ty;
    return p;
  }
  /**
   * Converts a point back, using the inverse matrix. If there is no inverse, every point becomes (-tx, -ty), so hit
   * tests must check `__isSingular` first.
   */
  __transformInversePointInPlace(p: Point): Point {
    const { x, y } = p;
    p.x = this.__transformInverseX(x, y);
    p.y = this.__transformInverseY(x, y);
    return p;
  }
  __transformInverseX(x: number, y: number): number {
    const determinant = this.a * this.d - this.b * this.c;
    if (determinant === 0) return -this.tx;
    return (1 / determinant) * (this.c * (this.ty - y) + this.d * (x - this.tx));
  }
  __transformInverseY(x: number, y: number): number {
    const determinant = this.a * this.d - this.b * this.c;
    if (determinant === 0) return -this.ty;
    return (1 / determinant) * (this.a * (y - this.ty) + this.b * (this.tx - x));
  }
  /** Changes this matrix so that it applies its previous transform first, then `m`. */
  __concat(m: ReadonlyMatrix): this {
    const { a, b, c, d, tx, ty } = this;
    return this.__setTo(
      a * m.a + b * m.c,
      a * m.b + b * m.d,
      c * m.a + d * m.c,
      c * m.b + d * m.d,
      tx * m.a + ty * m.c + m.tx,
      tx * m.b + ty * m.d + m.ty,
    );
  }
  __scale(sx: number, sy: number): this {
    this.a *= sx;
    this.b *= sy;
    this.c *= sx;
    this.d *= sy;
    this.tx *= sx;
    this.ty *= sy;
    return this;
  }
  __rotate(angle: number): this {
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    const { a, b, c, d, tx, ty } = this;
    this.a = cos * a - sin * b;
    this.b = sin * a + cos * b;
    this.c = cos * c - sin * d;
    this.d = sin * c + cos * d;
    this.tx = cos * tx - sin * ty;
    this.ty = sin * tx + cos * ty;
    return this;
  }
  __getAbsoluteScaleX(): number {
    return this.b === 0 ? Math.abs(this.a) : Math.sqrt(this.a * this.a + this.b * this.b);
  }
  __getAbsoluteScaleY(): number {
    return this.c === 0 ? Math.abs(this.d) : Math.sqrt(this.c * this.c + this.d * this.d);
  }
  __hasSkew(): boolean {
    return Math.abs(this.b) >= 0.00025 || Math.abs(this.c) >= 0.00025;
  }
  /** Returns true if the matrix has no inverse, because it maps every shape to a line or a point. */
  __isSingular(): boolean {
    return this.a * this.d - this.b * this.c === 0;
  }
  __setTo(a: number, b: number, c: number, d: number, tx: number, ty: number): this {
    this.a = a;
    this.b = b;
    this.c = c;
    this.d = d;
    this.tx = tx;
    this.ty = ty;
    return this;
  }
  /** Returns true if the matrices are equal. Translations may differ by less than 1/20 of a pixel (a twip). */
  __equals(m: ReadonlyMatrix, withTranslation = true): boolean {
    if (m === this) return true;
    if (m.a !== this.a || m.b !== this.b || m.c !== this.c || m.d !== this.d) return false;
    return !withTranslation || (cutToTwips(m.tx) === cutToTwips(this.tx) && cutToTwips(m.ty) === cutToTwips(this.ty));
  }
  __isIdentical(): boolean {
    return this.a === 1 && this.b === 0 && this.c === 0 && this.d === 1 && this.tx === 0 && this.ty === 0;
  }
  __deltaTransformPointInPlace(p: Point): Point {
    const { x, y } = p;
    p.x = this.a * x + this.c * y;
    p.y = this.b * x + this.d * y;
    return p;
  }
  /** Replaces NaN and positive infinity by 0, and truncates the translation to multiples of 1/20 pixel. */
  __validate(): this {
    this.a = orZero(this.a);
    this.b = orZero(this.b);
    this.c = orZero(this.c);
    this.d = orZero(this.d);
    this.tx = cutToTwips(orZero(this.tx));
    this.ty = cutToTwips(orZero(this.ty));
    return this;
  }
  __identity(): this {
    return this.__setTo(1, 0, 0, 1, 0, 0);
  }
  static {
    define(this, 'flash.geom::Matrix', { plain: true });
  }
}
