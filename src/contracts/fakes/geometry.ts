// Geometry that works, until the real classes are there: plain, not fast.
import type * as C from '../geometry';

export class Pool<T> implements C.ObjectPool<T> {
  readonly free: T[] = [];
  constructor(readonly make: () => T) {}
  get(): T {
    return this.free.pop() ?? this.make();
  }
  release(o: T): void {
    this.free.push(o);
  }
}
const finite = (v: number) => (v === Number.POSITIVE_INFINITY || Number.isNaN(v) ? 0 : v);
const twips = (v: number) => ((20 * finite(v)) | 0) / 20;

export class Point implements C.Point {
  static readonly __pool = new Pool(() => new Point());
  constructor(
    public x = 0,
    public y = 0,
  ) {}
  __setTo(x: number, y: number): this {
    return Object.assign(this, { x, y });
  }
  __copyFrom(p: C.Point): this {
    return this.__setTo(p.x, p.y);
  }
  __equals(p: C.Point | null): boolean {
    return p !== null && p.x === this.x && p.y === this.y;
  }
  __offset(dx: number, dy: number): this {
    return this.__setTo(this.x + dx, this.y + dy);
  }
  __identity(): this {
    return this.__setTo(0, 0);
  }
  __validate(): this {
    return this.__setTo(twips(this.x), twips(this.y));
  }
}

export class Matrix implements C.Matrix {
  static readonly __pool = new Pool(() => new Matrix());
  constructor(
    public a = 1,
    public b = 0,
    public c = 0,
    public d = 1,
    public tx = 0,
    public ty = 0,
  ) {}
  clone(): Matrix {
    return new Matrix().__copyFrom(this);
  }
  invert(): void {
    const { a, b, c, d, tx, ty } = this;
    const k = 1 / (a * d - b * c);
    if (!Number.isFinite(k)) this.__identity();
    else this.__setTo(d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k);
  }
  createGradientBox(width: number, height: number, rotation = 0, x = 0, y = 0): void {
    this.__identity().__scale(width / 1638.4, height / 1638.4);
    const { a, d } = this;
    const [cos, sin] = [Math.cos(rotation), Math.sin(rotation)];
    this.__setTo(cos * a, sin * d, -sin * a, cos * d, x + width / 2, y + height / 2);
  }
  __identity(): this {
    return this.__setTo(1, 0, 0, 1, 0, 0);
  }
  __setTo(a: number, b: number, c: number, d: number, tx: number, ty: number): this {
    return Object.assign(this, { a, b, c, d, tx, ty });
  }
  __copyFrom(m: C.Matrix, withTranslation: boolean | 0 | 1 = 1): this {
    return this.__setTo(m.a, m.b, m.c, m.d, withTranslation ? m.tx : 0, withTranslation ? m.ty : 0);
  }
  __concat(m: C.Matrix): this {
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
  __translate(dx: number, dy: number): this {
    return this.__concat(new Matrix(1, 0, 0, 1, dx, dy));
  }
  __translateTransformed(dx: number, dy: number): this {
    return this.__copyFrom(new Matrix(1, 0, 0, 1, dx, dy).__concat(this));
  }
  __scale(sx: number, sy: number): this {
    return this.__concat(new Matrix(sx, 0, 0, sy));
  }
  __rotate(angle: number): this {
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    return this.__concat(new Matrix(cos, sin, -sin, cos));
  }
  __transformPointInPlace(p: C.Point): C.Point {
    return this.__deltaTransformPointInPlace(p).__offset(this.tx, this.ty);
  }
  __deltaTransformPointInPlace(p: C.Point): C.Point {
    return p.__setTo(this.a * p.x + this.c * p.y, this.b * p.x + this.d * p.y);
  }
  __transformInversePointInPlace(p: C.Point): C.Point {
    const m = this.clone();
    if (m.a * m.d === m.b * m.c) return p.__setTo(-m.tx, -m.ty);
    m.invert();
    return m.__transformPointInPlace(p);
  }
  __transformInverseX(x: number, y: number): number {
    return this.__transformInversePointInPlace(new Point(x, y)).x;
  }
  __transformInverseY(x: number, y: number): number {
    return this.__transformInversePointInPlace(new Point(x, y)).y;
  }
  __transformRectangleInPlace(r: C.Rectangle): C.Rectangle {
    return r.__transform(r, this);
  }
  __getAbsoluteScaleX(): number {
    return Math.hypot(this.a, this.b);
  }
  __getAbsoluteScaleY(): number {
    return Math.hypot(this.c, this.d);
  }
  __hasSkew(): boolean {
    return Math.max(Math.abs(this.b), Math.abs(this.c)) >= 0.00025;
  }
  __isIdentical(): boolean {
    const { a, b, c, d, tx, ty } = this;
    return a === 1 && d === 1 && b === 0 && c === 0 && tx === 0 && ty === 0;
  }
  __equals(m: C.Matrix, withTranslation = true): boolean {
    const linear = m.a === this.a && m.b === this.b && m.c === this.c && m.d === this.d;
    return linear && (!withTranslation || (twips(m.tx) === twips(this.tx) && twips(m.ty) === twips(this.ty)));
  }
  __validate(): this {
    const { a, b, c, d, tx, ty } = this;
    return this.__setTo(finite(a), finite(b), finite(c), finite(d), twips(tx), twips(ty));
  }
}

export class Rectangle implements C.Rectangle {
  static readonly __pool = new Pool(() => new Rectangle());
  constructor(
    public x = 0,
    public y = 0,
    public width = 0,
    public height = 0,
  ) {}
  clone(): Rectangle {
    return new Rectangle().__copyFrom(this);
  }
  isEmpty(): boolean {
    return this.width <= 0 || this.height <= 0;
  }
  __identity(): this {
    return this.__setTo(0, 0, 0, 0);
  }
  __isIdentical(): boolean {
    return this.__equals(new Rectangle());
  }
  __setTo(x: number, y: number, width: number, height: number): this {
    return Object.assign(this, { x, y, width, height });
  }
  __copyFrom(r: C.Rectangle): this {
    return this.__setTo(r.x, r.y, r.width, r.height);
  }
  __offset(dx: number, dy: number): this {
    return this.__append(dx, dy, 0, 0);
  }
  __inflate(dx: number, dy: number): this {
    return this.__append(-dx, -dy, 2 * dx, 2 * dy);
  }
  __inflateCeil(dx: number, dy: number): this {
    const { x, y, width, height } = this.__inflate(dx, dy);
    return this.__setTo(Math.floor(x), Math.floor(y), Math.ceil(width), Math.ceil(height));
  }
  __pad(top: number, left: number, bottom: number, right: number): this {
    return this.__append(-left, -top, left + right, top + bottom);
  }
  __intersectInPlace(r: C.Rectangle): this {
    const [x, y] = [Math.max(this.x, r.x), Math.max(this.y, r.y)];
    const width = Math.min(this.x + this.width, r.x + r.width) - x;
    const height = Math.min(this.y + this.height, r.y + r.height) - y;
    return width > 0 && height > 0 ? this.__setTo(x, y, width, height) : this.__identity();
  }
  __unionInPlace(r: C.Rectangle): this {
    const [x, y] = [Math.min(this.x, r.x), Math.min(this.y, r.y)];
    const right = Math.max(this.x + this.width, r.x + r.width);
    return this.__setTo(x, y, right - x, Math.max(this.y + this.height, r.y + r.height) - y);
  }
  __expand(x: number, y: number, width: number, height: number): void {
    if (width === 0 || height === 0) return;
    if (this.width === 0 && this.height === 0) this.__setTo(x, y, width, height);
    else this.__unionInPlace(new Rectangle(x, y, width, height));
  }
  __intersects(r: C.Rectangle): boolean {
    return !this.clone().__intersectInPlace(r).isEmpty();
  }
  __contains(x: number, y: number): boolean {
    return x >= this.x && y >= this.y && x < this.x + this.width && y < this.y + this.height;
  }
  __containsPoint(p: C.Point): boolean {
    return this.__contains(p.x, p.y);
  }
  __containsRect(r: C.Rectangle): boolean {
    return !r.isEmpty() && this.clone().__unionInPlace(r).__equals(this);
  }
  __equals(r: C.Rectangle): boolean {
    return this.__equalsWithRange(r, 0);
  }
  __equalsWithRange(r: C.Rectangle, range: number): boolean {
    const { x, y, width, height } = r.clone().__diffrence(this);
    return Math.max(Math.abs(x), Math.abs(y), Math.abs(width), Math.abs(height)) <= range;
  }
  __transform(target: C.Rectangle, m: C.Matrix): C.Rectangle {
    const [right, bottom] = [this.x + this.width, this.y + this.height];
    const corners = [
      new Point(this.x, this.y),
      new Point(right, this.y),
      new Point(right, bottom),
      new Point(this.x, bottom),
    ];
    const xs = corners.map((p) => m.a * p.x + m.c * p.y + m.tx);
    const ys = corners.map((p) => m.b * p.x + m.d * p.y + m.ty);
    const [x, y] = [Math.min(...xs), Math.min(...ys)];
    return target.__setTo(x, y, Math.max(...xs) - x, Math.max(...ys) - y);
  }
  __diffrence(r: C.Rectangle): this {
    return this.__setTo(r.x - this.x, r.y - this.y, r.width - this.width, r.height - this.height);
  }
  __append(dx: number, dy: number, dw: number, dh: number): this {
    return this.__setTo(this.x + dx, this.y + dy, this.width + dw, this.height + dh);
  }
  __appendRect(r: C.Rectangle): this {
    return this.__append(r.x, r.y, r.width, r.height);
  }
  __validate(): this {
    return this.__setTo(twips(this.x), twips(this.y), finite(this.width), finite(this.height));
  }
}
