// A drawing that keeps its commands and knows its bounds; its raster is a plain rectangle.
import type { BitmapData } from '../bitmap';
import type { WebGLContext2D } from '../context2d';
import type { DisplayObject } from '../display';
import type { ShapeTag } from '../film';
import type * as G from '../geometry';
import {
  type BitmapPaint,
  type CacheDisplayObject,
  Command,
  type CommandArguments,
  type Gradient,
  type Graphics,
} from '../graphics';
import { Matrix, Rectangle } from './geometry';

export class FakeDrawing implements Graphics {
  /**
   * One flat list: each opcode is followed directly by its arguments, so a reader must know how
   * many entries each command takes.
   */
  readonly _commands: unknown[] = [];
  readonly _bitmapsLength = 0;
  readonly _cache = null;
  readonly _suitableCache = null;
  readonly bounds = new Rectangle();
  _dirty = false;
  tag: ShapeTag | null = null;
  ratio = 0;
  private started = false; // a point is in the bounds
  get _commandsLength(): number {
    return this._commands.length;
  }
  /** A filled rectangle: 18 entries. */
  static rect(x: number, y: number, width: number, height: number, color = 0xff0000): FakeDrawing {
    const g = new FakeDrawing();
    g.__beginFill(color, 1);
    g.__moveTo(x, y);
    for (const [i, j] of [
      [1, 0],
      [1, 1],
      [0, 1],
      [0, 0],
    ] as const)
      g.__lineTo(x + i * width, y + j * height);
    return g;
  }
  /**
   * Appends a command and, if it comes with a point, grows the bounds. The first point places them
   * afresh, and later points widen them. Commands without a point, such as fills, leave them
   * alone.
   */
  private add(opcode: number, args: unknown[], x?: number, y?: number): void {
    if (x !== undefined && y !== undefined)
      if (this.started) this.bounds.__unionInPlace(new Rectangle(x, y));
      else this.bounds.__setTo(x, y, 0, 0);
    this.started ||= x !== undefined;
    this._commands.push(opcode, ...args);
  }
  clear(): void {
    this.__clear();
  }
  __clear(): void {
    // Empties the same array, so anyone who holds _commands sees it empty too. With started reset,
    // the next point places the bounds anew instead of widening old ones.
    this._commands.length = 0;
    this.started = false;
    this.bounds.__identity();
  }
  __modified(): BitmapData[] | null {
    this._dirty = true;
    return null;
  }
  __beginFill(...a: CommandArguments['BEGIN_FILL']): void {
    this.add(Command.BEGIN_FILL, a);
  }
  __beginGradientFill(...a: Gradient): void {
    this.add(Command.BEGIN_GRADIENT_FILL, a);
  }
  __beginBitmapFill(...a: BitmapPaint): void {
    this.add(Command.BEGIN_BITMAP_FILL, a);
  }
  __endFill(): void {
    this.add(Command.END_FILL, []);
  }
  __lineStyle(...a: unknown[]): void {
    // Pads with null to 8 arguments, so that a line style takes 9 entries however it was called. A
    // single NaN is stored with seven nulls after it. More than 8 arguments throw, as an array
    // cannot have a negative length.
    this.add(Command.LINE_STYLE, [...a, ...Array(8 - a.length).fill(null)]);
  }
  __lineGradientStyle(...a: Gradient): void {
    this.add(Command.LINE_GRADIENT_STYLE, a);
  }
  __moveTo(x: number, y: number): void {
    this.add(Command.MOVE_TO, [x, y], x, y);
  }
  __lineTo(x: number, y: number): void {
    this.add(Command.LINE_TO, [x, y], x, y);
  }
  __curveTo(...a: CommandArguments['CURVE_TO']): void {
    // Only the end point of the curve counts for the bounds, not its control point.
    this.add(Command.CURVE_TO, a, a[2], a[3]);
  }
  __fromTag(tag: ShapeTag, ratio: number): this {
    Object.assign(this, { tag, ratio });
    // The bounds come from the tag itself, and no commands are recorded for it.
    tag.exportBounds(this.bounds, ratio);
    return this;
  }
  __consumePendingTag(): void {}
  __getSourceTag(): ShapeTag | null {
    return this.tag;
  }
  __getSourceTagRatio(): number {
    return this.ratio;
  }
  __getBounds(rect: G.Rectangle, matrix: G.Matrix | null = null): G.Rectangle {
    // Transforms into a new Rectangle, so the drawing's own bounds stay in local coordinates.
    // Without a matrix they are taken as they are.
    const { x, y, width, height } = this.bounds.__transform(new Rectangle(), matrix ?? new Matrix());
    // Widens the caller's rectangle rather than replacing it, so the bounds of several drawings
    // can be gathered in one.
    rect.__expand(x, y, width, height);
    return rect;
  }
  __validateBitmaps(): boolean {
    return false;
  }
  __updateBitmapVersion(bitmap: BitmapData): BitmapData {
    return bitmap;
  }
  __getCache(_object: unknown, world: G.Matrix): CacheDisplayObject {
    // Each call makes a new raster; _cache stays null.
    return new FakeRaster(this, world);
  }
  __disposeCache(): BitmapData[] | null {
    return null;
  }
  __hitTest(_object: unknown, x: number, y: number, _shape: boolean, matrix: G.Matrix): boolean {
    // Takes the point back into local coordinates and tests the whole bounding rectangle, even
    // when the exact shape is asked for. Under scale 2 and offset (100, 50), the point (110, 60)
    // is tested as (5, 5).
    return this.bounds.__contains(matrix.__transformInverseX(x, y), matrix.__transformInverseY(x, y));
  }
}

export class FakeRaster implements CacheDisplayObject {
  private ratio = 0;
  constructor(
    readonly drawing: FakeDrawing,
    readonly world: G.Matrix,
  ) {}
  createFill(): never {
    // Throws so that a test which needs real parts stops here instead of passing with nothing
    // drawn.
    throw new Error('a fake raster has no parts');
  }
  getPartAt(): { getCache(): BitmapData | null } {
    return { getCache: () => null };
  }
  getType(): number {
    return 0;
  }
  getCacheWorldTransform(): G.Matrix {
    return this.world;
  }
  getQualityScale(): number {
    return 1;
  }
  getTagRatio(): number {
    return this.ratio;
  }
  setTagRatio(value: number): void {
    this.ratio = value;
  }
  isCacheValid(world: G.Matrix): number {
    return this.world.__equals(world, false) ? 1 : 0;
  }
  draw(_object: DisplayObject, ctx: WebGLContext2D, world: G.Matrix, smoothing: boolean): void {
    const { x, y, width, height } = this.drawing.bounds;
    // Must come before drawRect, because the bounds are in local coordinates.
    ctx.setTransformFromMatrix(world);
    // Entry 1 is the first argument of the first command. That is the colour if the drawing begins
    // with a plain fill, as one made by FakeDrawing.rect does; later fills have no effect on it.
    ctx.drawRect(x, y, width, height, Number(this.drawing._commands[1]), smoothing);
  }
  hitTest(x: number, y: number, world: G.Matrix): boolean {
    return this.drawing.__hitTest(null, x, y, true, world);
  }
  dispose(): BitmapData[] | null {
    return null;
  }
  __use(): this {
    return this;
  }
}
