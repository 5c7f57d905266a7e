// A drawing context that draws nothing. It logs its calls, and the current matrix for each call that would draw.

import type { ColorTransform } from '../../../src/playerglobal/geom/ColorTransform';
import { Rectangle } from '../../../src/playerglobal/geom/Rectangle';
import { BitmapStore } from '../../../src/playerglobal/native/bitmap/BitmapStore';
import { DrawnBranch, DrawnBranches } from '../../../src/playerglobal/native/renderer/DrawnBranches';
import { type BitmapRegion, SimpleShapes } from '../../../src/playerglobal/native/renderer/SimpleShapes';
import { WebGLContext2D } from '../../../src/playerglobal/native/renderer/WebGLContext2D';
import { NullDevice } from './device';

/** All quads of the last frame can be repeated, but not moved. */
class RecordedBranches extends DrawnBranches {
  constructor(private readonly ctx: RecordingContext2D) {
    super(ctx, ctx.atlas, ctx.batch);
  }
  override repeat(first: DrawnBranch | null, last: DrawnBranch | null): boolean {
    // Both ends must be given for a repeat to count; with either one null, nothing is logged and
    // the result is false.
    if (first && last) this.ctx.log.push('repeat');
    return first !== null && last !== null;
  }
  override move(): boolean {
    return false;
  }
  override shift(): boolean {
    return false;
  }
  override end(): DrawnBranch | null {
    return Object.assign(new DrawnBranch(), { end: 1, isEmpty: false, standsAlone: true }); // a branch that consists of one quad
  }
}
class RecordedShapes extends SimpleShapes {
  private readonly pixel = { bitmap: new BitmapStore(16, 16), region: new Rectangle(8, 8, 1, 1) };
  constructor(private readonly context: RecordingContext2D) {
    super(context);
  }
  override get white(): BitmapRegion {
    return this.pixel;
  }
  override drawLines(points: readonly number[], width: number): void {
    // The points come first and the width last, so a line from (0, 0) to (10, 0) of width 2 is
    // logged as "drawLines(0 0 10 0 2)". The color is left out.
    this.context.drawn('drawLines', ...points, width);
  }
}

/**
 * Methods that change state call the base class and then log, so the matrix and color transform
 * stay real. Methods that draw only log and never reach the base class.
 */
export class RecordingContext2D extends WebGLContext2D {
  /**
   * FakeStage empties this array in place before each frame, so keep a copy to compare frames.
   */
  readonly log: string[] = [];
  /**
   * This is created after the base constructor has run, because it reads the atlas and batch of
   * the context.
   */
  override readonly branches = new RecordedBranches(this);
  override readonly shapes: SimpleShapes = new RecordedShapes(this);
  constructor(device = new NullDevice().asDevice) {
    // A plain object takes the place of the canvas element, so no page is needed. Only its width
    // and height exist.
    super({ width: 0, height: 0 } as HTMLCanvasElement, device);
    this.atlas.level = 0;
    this.configureBackBuffer(640, 480);
  }

  private note(name: string, ...args: (number | boolean)[]): this {
    // Arguments are joined with spaces, as in "clip(0 0 10 5)"; without arguments only the name is
    // logged.
    this.log.push(args.length ? `${name}(${args.join(' ')})` : name);
    return this;
  }
  drawn(name: string, ...args: (number | boolean)[]): void {
    // The matrix goes on a second, indented line. After a move by (5, 7) from the identity it
    // reads "  at 1 0 0 1 5 7".
    const { a, b, c, d, tx, ty } = this.getTransform();
    this.note(name, ...args);
    this.log.push(`  at ${[a, b, c, d, tx, ty].join(' ')}`);
  }
  override save(): this {
    return super.save().note('save');
  }
  override restore(): this {
    return super.restore().note('restore');
  }
  override colorTransform(c: ColorTransform): this {
    // Only the alpha multiplier is logged, so other color changes do not show in the log.
    return super.colorTransform(c).note('colorTransform', c.alphaMultiplier);
  }
  override setColorTransform(c: ColorTransform): this {
    return super.setColorTransform(c).note('setColorTransform', c.alphaMultiplier);
  }
  override blendMode(mode: number): this {
    return super.blendMode(mode).note('blendMode', mode);
  }
  override clipRectSeparate(x: number, y: number, width: number, height: number): this {
    return super.clipRectSeparate(x, y, width, height).note('clip', x, y, width, height);
  }
  override setRenderToBitmapData(bitmap: BitmapStore | null): this {
    // Setting the current target again neither logs nor reaches the base class. A null target is
    // logged as -1.
    return bitmap === this.__target ? this : super.setRenderToBitmapData(bitmap).note('target', bitmap?._uid ?? -1);
  }
  override fill(argb: number): this {
    // Colors appear as decimal numbers: 0xffffffff gives "fill(4294967295)".
    return this.note('fill', argb);
  }
  override fillRectSeparate(x: number, y: number, width: number, height: number, argb: number): this {
    return this.note('fillRect', x, y, width, height, argb);
  }
  override drawImage(...[bitmap, smoothing]: Parameters<WebGLContext2D['drawImage']>): boolean {
    // The region is not logged, so draws of two parts of one bitmap differ at most in their matrix
    // and smoothing.
    this.drawn('drawImage', bitmap._uid, smoothing);
    return false;
  }
  override drawRepeat(...[bitmap]: Parameters<WebGLContext2D['drawRepeat']>): void {
    this.drawn('drawRepeat', bitmap._uid);
  }
  override configureBackBuffer(width: number, height: number): void {
    // The canvas object gets its size first, so that the base method finds the new values if it
    // reads them.
    Object.assign(this.__canvas, { width, height });
    super.configureBackBuffer(width, height);
  }
}
