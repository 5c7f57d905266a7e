import { define } from '../../../kernel/asc';
import type { Rectangle } from '../../geom/Rectangle';

/** The value of coordinates that haven't been set yet. A box that has only such coordinates is empty. */
export const UNSET = 134217728;

/** A bounding box that grows with each point that is added. */
export class Bounds {
  constructor(
    public xMin: number = UNSET,
    public yMin: number = UNSET,
    public xMax: number = UNSET,
    public yMax: number = UNSET,
  ) {}
  __setTo(xMin: number, yMin: number, xMax: number, yMax: number): this {
    this.xMin = xMin;
    this.yMin = yMin;
    this.xMax = xMax;
    this.yMax = yMax;
    return this;
  }
  __copyFrom(other: Bounds): this {
    return this.__setTo(other.xMin, other.yMin, other.xMax, other.yMax);
  }
  copyFrom(other: Bounds): void {
    this.__copyFrom(other);
  }
  copyFromRect({ x, y, width, height }: Rectangle): void {
    this.__setTo(x, y, x + width, y + height);
  }
  clone(): Bounds {
    return new Bounds(this.xMin, this.yMin, this.xMax, this.yMax);
  }

  /**
   * Returns true if the point is in the box. Points on the left and top edges are inside, those on the right and bottom
   * edges outside. The corners of the box may be swapped.
   */
  contains(x: number, y: number): boolean {
    return x < this.xMin !== x < this.xMax && y < this.yMin !== y < this.yMax;
  }
  intersects(other: Bounds): boolean {
    return other.xMin < this.xMax && other.xMax >= this.xMin && other.yMin < this.yMax && other.yMax >= this.yMin;
  }

  /** Extends the box to an x position. Infinite values and NaN, which result from divisions by 0, are ignored. */
  extendByX(x: number): void {
    if (!Number.isFinite(x)) return;
    if (this.xMin === UNSET) this.xMin = this.xMax = x;
    else {
      this.xMin = Math.min(this.xMin, x);
      this.xMax = Math.max(this.xMax, x);
    }
  }
  extendByY(y: number): void {
    if (!Number.isFinite(y)) return;
    if (this.yMin === UNSET) this.yMin = this.yMax = y;
    else {
      this.yMin = Math.min(this.yMin, y);
      this.yMax = Math.max(this.yMax, y);
    }
  }
  /** Extends the box to all points that are at most `margin` away from `x`, `y` in any direction. */
  extendByPoint(x: number, y: number, margin = 0): void {
    this.extendByX(x - margin);
    this.extendByY(y - margin);
    if (!margin) return;
    this.extendByX(x + margin);
    this.extendByY(y + margin);
  }
  unionInPlace(other: Bounds | null): void {
    if (!other || other.isEmpty()) return;
    this.extendByPoint(other.xMin, other.yMin);
    this.extendByPoint(other.xMax, other.yMax);
  }

  isEmpty(): boolean {
    return this.xMax <= this.xMin || this.yMax <= this.yMin;
  }
  setEmpty(): void {
    this.__setTo(0, 0, 0, 0);
  }
  __isSentinels(): boolean {
    return this.xMin === UNSET && this.yMin === UNSET && this.xMax === UNSET && this.yMax === UNSET;
  }
  setToSentinels(): void {
    this.__setTo(UNSET, UNSET, UNSET, UNSET);
  }

  get width(): number {
    return this.xMax - this.xMin;
  }
  set width(value: number) {
    this.xMax = this.xMin + value;
  }
  get height(): number {
    return this.yMax - this.yMin;
  }
  set height(value: number) {
    this.yMax = this.yMin + value;
  }
  /** Returns the width of the bounding box after a rotation by `angle`, in radians. */
  getBaseWidth(angle: number): number {
    return Math.abs(Math.cos(angle)) * this.width + Math.abs(Math.sin(angle)) * this.height;
  }
  getBaseHeight(angle: number): number {
    return Math.abs(Math.sin(angle)) * this.width + Math.abs(Math.cos(angle)) * this.height;
  }

  toString(): string {
    return `{ xMin: ${this.xMin}, yMin: ${this.yMin}, xMax: ${this.xMax}, yMax: ${this.yMax} }`;
  }
  static {
    define(this, 'flash.__native.utils::Bounds', { plain: true });
  }
}
