import { define, strict, toNumber } from '../../kernel/asc';
import { ObjectPool } from '../native/utils/ObjectPool';
import type { Matrix } from './Matrix';
import { Point } from './Point';
import { cutToTwips, orZero } from './twips';

/**
 * A rectangle contains the points on its left and top edges, but not those on its right and bottom edges. It is empty
 * if its width or height is 0 or negative.
 */
export class Rectangle {
  static readonly __pool = new ObjectPool(() => new Rectangle());
  x: number;
  y: number;
  width: number;
  height: number;
  constructor(x = 0, y = 0, width = 0, height = 0) {
    this.x = toNumber(x);
    this.y = toNumber(y);
    this.width = toNumber(width);
    this.height = toNumber(height);
  }

  get left(): number {
    return this.x;
  }
  set left(value: number) {
    const x = toNumber(value);
    this.width += this.x - x;
    this.x = x;
  }
  get right(): number {
    return this.x + this.width;
  }
  set right(value: number) {
    this.width = toNumber(value) - this.x;
  }
  get top(): number {
    return this.y;
  }
  set top(value: number) {
    const y = toNumber(value);
    this.height += this.y - y;
    this.y = y;
  }
  get bottom(): number {
    return this.y + this.height;
  }
  set bottom(value: number) {
    this.height = toNumber(value) - this.y;
  }
  get topLeft(): Point {
    return new Point(this.x, this.y);
  }
  set topLeft(value: Point) {
    const p = strict(value, Point)!;
    this.top = p.y;
    this.left = p.x;
  }
  get bottomRight(): Point {
    return new Point(this.x + this.width, this.y + this.height);
  }
  set bottomRight(value: Point) {
    const p = strict(value, Point)!;
    this.width = p.x - this.x;
    this.height = p.y - this.y;
  }
  get size(): Point {
    return new Point(this.width, this.height);
  }
  set size(value: Point) {
    const p = strict(value, Point)!;
    this.width = p.x;
    this.height = p.y;
  }

  clone(): Rectangle {
    return new Rectangle(this.x, this.y, this.width, this.height);
  }
  isEmpty(): boolean {
    return this.width <= 0 || this.height <= 0;
  }
  setEmpty(): void {
    this.__identity();
  }
  inflate(dx: number, dy: number): void {
    this.__inflate(toNumber(dx), toNumber(dy));
  }
  pad(top: number, left: number, bottom: number, right: number): void {
    this.__pad(toNumber(top), toNumber(left), toNumber(bottom), toNumber(right));
  }
  inflatePoint(p: Point): void {
    const q = strict(p, Point)!;
    this.__inflate(q.x, q.y);
  }
  offset(dx: number, dy: number): void {
    this.__offset(toNumber(dx), toNumber(dy));
  }
  offsetPoint(p: Point): void {
    this.__offsetPoint(strict(p, Point)!);
  }
  contains(x: number, y: number): boolean {
    return this.__contains(toNumber(x), toNumber(y));
  }
  containsPoint(p: Point): boolean {
    return this.__containsPoint(strict(p, Point)!);
  }
  containsRect(r: Rectangle): boolean {
    return this.__containsRect(strict(r, Rectangle)!);
  }
  intersection(r: Rectangle): Rectangle {
    return this.clone().__intersectInPlace(strict(r, Rectangle)!);
  }
  intersects(r: Rectangle): boolean {
    return this.__intersects(strict(r, Rectangle)!);
  }
  union(r: Rectangle): Rectangle {
    return this.clone().__unionInPlacePublic(strict(r, Rectangle)!);
  }
  equals(r: Rectangle): boolean {
    return this.__equals(strict(r, Rectangle)!);
  }
  toString(): string {
    return `(x=${this.x}, y=${this.y}, w=${this.width}, h=${this.height})`;
  }
  copyFrom(r: Rectangle): void {
    this.__copyFrom(strict(r, Rectangle)!);
  }
  setTo(x: number, y: number, width: number, height: number): void {
    this.__setTo(toNumber(x), toNumber(y), toNumber(width), toNumber(height));
  }

  __copyFrom(r: Rectangle): this {
    this.x = r.x;
    this.y = r.y;
    this.width = r.width;
    this.height = r.height;
    return this;
  }
  __setTo(x: number, y: number, width: number, height: number): this {
    this.x = x;
    this.y = y;
    this.width = width;
    this.height = height;
    return this;
  }
  __offset(dx: number, dy: number): this {
    this.x += dx;
    this.y += dy;
    return this;
  }
  __offsetPoint(p: Point): this {
    return this.__offset(p.x, p.y);
  }
  /** Shrinks the rectangle to the area that it shares with `r`. If they share none, all fields become 0. */
  __intersectInPlace(r: Rectangle): this {
    const left = Math.max(this.x, r.x);
    const right = Math.min(this.x + this.width, r.x + r.width);
    const top = Math.max(this.y, r.y);
    const bottom = Math.min(this.y + this.height, r.y + r.height);
    if (right <= left || bottom <= top) return this.__identity();
    return this.__setTo(left, top, right - left, bottom - top);
  }
  /** Extends the rectangle to include `r`. An empty `r` is ignored. */
  __unionInPlacePublic(r: Rectangle): this {
    if (this.isEmpty()) return this.__copyFrom(r);
    return r.isEmpty() ? this : this.__unionInPlace(r);
  }
  /**
   * Extends the rectangle to include `r`. Unlike `__unionInPlacePublic`, this also includes the position of an empty
   * `r`.
   */
  __unionInPlace(r: Rectangle): this {
    const x = Math.min(this.x, r.x);
    const y = Math.min(this.y, r.y);
    const right = Math.max(this.x + this.width, r.x + r.width);
    const bottom = Math.max(this.y + this.height, r.y + r.height);
    return this.__setTo(x, y, right - x, bottom - y);
  }
  __inflate(dx: number, dy: number): this {
    return this.__append(-dx, -dy, 2 * dx, 2 * dy);
  }
  /**
   * Inflates the rectangle, then rounds x and y down, and width and height up. Unlike with `__toPixels`, the rounding
   * may move the right and bottom edges inwards.
   */
  __inflateCeil(dx: number, dy: number): this {
    this.__inflate(dx, dy);
    return this.__setTo(Math.floor(this.x), Math.floor(this.y), Math.ceil(this.width), Math.ceil(this.height));
  }
  /** Moves each edge outwards to a whole pixel. */
  __toPixels(): this {
    const x = Math.floor(this.x);
    const y = Math.floor(this.y);
    return this.__setTo(x, y, Math.ceil(this.x + this.width) - x, Math.ceil(this.y + this.height) - y);
  }
  __pad(top: number, left: number, bottom: number, right: number): this {
    return this.__append(-left, -top, left + right, top + bottom);
  }
  __intersects(r: Rectangle): boolean {
    return (
      Math.max(this.x, r.x) < Math.min(this.x + this.width, r.x + r.width) &&
      Math.max(this.y, r.y) < Math.min(this.y + this.height, r.y + r.height)
    );
  }
  __contains(x: number, y: number): boolean {
    return x >= this.x && x < this.x + this.width && y >= this.y && y < this.y + this.height;
  }
  __containsPoint(p: Point): boolean {
    return this.__contains(p.x, p.y);
  }
  __containsRect(r: Rectangle): boolean {
    const right = r.x + r.width;
    const bottom = r.y + r.height;
    return (
      this.__contains(r.x, r.y) &&
      right > this.x &&
      right <= this.x + this.width &&
      bottom > this.y &&
      bottom <= this.y + this.height
    );
  }
  __equals(r: Rectangle): boolean {
    return r === this || (r.x === this.x && r.y === this.y && r.width === this.width && r.height === this.height);
  }
  __equalsWithRange(r: Rectangle, range: number): boolean {
    return (
      r === this ||
      (Math.abs(r.x - this.x) <= range &&
        Math.abs(r.y - this.y) <= range &&
        Math.abs(r.width - this.width) <= range &&
        Math.abs(r.height - this.height) <= range)
    );
  }
  /** Stores the bounds of the transformed rectangle in `target`, which may be this rectangle. */
  __transform(target: Rectangle, m: Matrix): Rectangle {
    // the other corners are the first one plus the transformed width, height or both
    const x = m.a * this.x + m.c * this.y + m.tx;
    const y = m.b * this.x + m.d * this.y + m.ty;
    const ax = m.a * this.width;
    const ay = m.b * this.width;
    const bx = m.c * this.height;
    const by = m.d * this.height;
    const left = Math.min(0, ax) + Math.min(0, bx);
    const top = Math.min(0, ay) + Math.min(0, by);
    return target.__setTo(x + left, y + top, Math.abs(ax) + Math.abs(bx), Math.abs(ay) + Math.abs(by));
  }
  /**
   * Extends the rectangle to include another one, which is ignored if its width or height is 0. If the width and height
   * of this rectangle are 0, it becomes equal to the other one.
   */
  __expand(x: number, y: number, width: number, height: number): void {
    if (width === 0 || height === 0) return;
    if (this.width === 0 && this.height === 0) {
      this.__setTo(x, y, width, height);
      return;
    }
    const right = this.x + this.width;
    const bottom = this.y + this.height;
    if (this.x > x) {
      this.x = x;
      this.width = right - x;
    }
    if (this.y > y) {
      this.y = y;
      this.height = bottom - y;
    }
    if (right < x + width) this.width = x + width - this.x;
    if (bottom < y + height) this.height = y + height - this.y;
  }
  /** Extends the rectangle to include the bounds that `box` has after `matrix` is applied to it. Null: no conversion. */
  __expandByBox(box: Rectangle, matrix: Matrix | null): this {
    const { x, y, width, height } = matrix ? box.__transform(placed, matrix) : box;
    this.__expand(x, y, width, height);
    return this;
  }
  /** Sets each field to its value in `r` minus its value in this rectangle. */
  __diffrence(r: Rectangle): this {
    return this.__setTo(r.x - this.x, r.y - this.y, r.width - this.width, r.height - this.height);
  }
  /** Adds a number to each field. */
  __append(dx: number, dy: number, dw: number, dh: number): this {
    return this.__setTo(this.x + dx, this.y + dy, this.width + dw, this.height + dh);
  }
  __appendRect(r: Rectangle): this {
    return this.__append(r.x, r.y, r.width, r.height);
  }
  /** Moves the top left corner to (0, 0), but not the bottom right corner. */
  __toTopLeft(): this {
    return this.__setTo(0, 0, this.width + this.x, this.height + this.y);
  }
  /** Replaces NaN and positive infinity by 0, and truncates the position to multiples of 1/20 pixel. */
  __validate(): this {
    this.width = orZero(this.width);
    this.height = orZero(this.height);
    this.x = cutToTwips(orZero(this.x));
    this.y = cutToTwips(orZero(this.y));
    return this;
  }
  __identity(): this {
    return this.__setTo(0, 0, 0, 0);
  }
  __isIdentical(): boolean {
    return this.x === 0 && this.y === 0 && this.width === 0 && this.height === 0;
  }
  static {
    define(this, 'flash.geom::Rectangle', { plain: true });
  }
}
/** Used by `__expandByBox`. */
const placed = new Rectangle();
