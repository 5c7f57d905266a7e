/*
 * Holds two coordinates and calculates with them as a point or a vector. Public methods pass their
 * arguments through `toNumber` or `strict` first; the methods with leading underscores take them
 * as they are, and those that change the point return it for chaining. `add`, `subtract`, `clone`
 * and the static constructors give a new point, while `offset`, `normalize`, `copyFrom` and
 * `setTo` change this one.
 */
import { define, registered, strict, toNumber } from '../../kernel/asc';
import { ObjectPool } from '../native/utils/ObjectPool';
import { cutToTwips, orZero } from './twips';
import type { Vector3D } from './Vector3D';

export class Point {
  static readonly __pool = new ObjectPool(() => new Point());
  x: number;
  y: number;
  constructor(x = 0, y = 0) {
    this.x = toNumber(x);
    this.y = toNumber(y);
  }

  /** Returns a point between `p1` and `p2`. `f`: 0 returns `p2`, 1 returns `p1`. */
  static interpolate(p1: Point, p2: Point, f: number): Point {
    // `f` is the weight of `p1`: 0.25 between (8, 4) and (0, 0) gives (2, 1). It isn't clamped, so
    // values outside 0 to 1 give points on the line beyond the two.
    const a = strict(p1, Point)!;
    const b = strict(p2, Point)!;
    const share = toNumber(f);
    return new Point(a.x * share + b.x * (1 - share), a.y * share + b.y * (1 - share));
  }
  static distance(p1: Point, p2: Point): number {
    const a = strict(p1, Point)!;
    const b = strict(p2, Point)!;
    const dx = b.x - a.x;
    const dy = b.y - a.y;
    return Math.sqrt(dx * dx + dy * dy);
  }
  static polar(length: number, angle: number): Point {
    const radius = toNumber(length);
    const radians = toNumber(angle);
    // The angle is in radians from the positive x axis. A length of 2 at π/2 gives y = 2 and an x
    // that is only nearly 0, because of rounding.
    return new Point(radius * Math.cos(radians), radius * Math.sin(radians));
  }

  get length(): number {
    return Math.sqrt(this.x * this.x + this.y * this.y);
  }
  clone(): Point {
    return new Point(this.x, this.y);
  }
  offset(dx: number, dy: number): void {
    this.__offset(toNumber(dx), toNumber(dy));
  }
  equals(p: Point | null): boolean {
    // Null is a valid argument here and equals no point, unlike in `add` or `subtract`, which read
    // its fields.
    return this.__equals(strict(p, Point));
  }
  subtract(p: Point): Point {
    const q = strict(p, Point)!;
    return new Point(this.x - q.x, this.y - q.y);
  }
  add(p: Point): Point {
    const q = strict(p, Point)!;
    return new Point(q.x + this.x, q.y + this.y);
  }
  normalize(thickness: number): void {
    // A zero vector has no direction. Dividing by its length would make both coordinates NaN.
    if (this.x === 0 && this.y === 0) return;
    // The ratio of the new length to the old one: (3, 4) with a thickness of 2 gives 0.4, and so
    // (1.2, 1.6). A negative thickness reverses the direction.
    const k = toNumber(thickness) / this.length;
    this.x *= k;
    this.y *= k;
  }
  toString(): string {
    return `(x=${this.x}, y=${this.y})`;
  }
  copyFrom(p: Point): void {
    this.__copyFrom(strict(p, Point)!);
  }
  setTo(x: number, y: number): void {
    this.__setTo(toNumber(x), toNumber(y));
  }

  __setTo(x: number, y: number): this {
    this.x = x;
    this.y = y;
    return this;
  }
  __equals(p: Point | null): boolean {
    // The comparison is exact, and a point with a NaN coordinate doesn't even equal itself.
    return !!p && p.x === this.x && p.y === this.y;
  }
  __copyFrom(p: Point): this {
    this.x = p.x;
    this.y = p.y;
    return this;
  }
  __offset(dx: number, dy: number): this {
    this.x += dx;
    this.y += dy;
    return this;
  }
  __toVector3D(): Vector3D {
    // importing the class would make an import cycle, so it is looked up by its name
    const type = registered('flash.geom::Vector3D') as unknown as typeof Vector3D;
    return new type(this.x, this.y);
  }
  /** Replaces NaN and infinite values by 0, and truncates the coordinates to multiples of 1/20 pixel. */
  __validate(): this {
    // `orZero` runs first, so that the truncation gets a finite number: 1.26 becomes 1.25, and NaN
    // becomes 0.
    this.x = cutToTwips(orZero(this.x));
    this.y = cutToTwips(orZero(this.y));
    return this;
  }
  __identity(): this {
    this.x = 0;
    this.y = 0;
    return this;
  }
  static {
    define(this, 'flash.geom::Point', { plain: true });
  }
}
