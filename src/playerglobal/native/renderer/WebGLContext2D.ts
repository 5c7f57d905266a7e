import { define, type int, type uint } from '../../../kernel/asc';
import { fitPage, getCanvas } from '../../../kernel/canvas';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { current } from '../now';
import type { WContext3DProgramType, WContext3DTextureFormat } from '../renderer3D/enumerations';
import type { WContext3D } from '../renderer3D/WContext3D';
import type { WTexture } from '../renderer3D/WTexture';
import { BatchRender2D } from './BatchRender2D';
import { BitmapKind, bitmaps } from './bitmaps';
import { beforeFrame, context } from './Context2D';
import { drawPolyline, type LinePen } from './polyline';
import { CENTRE_OFFSET } from './snapping';

/** A region of a bitmap, in bitmap pixels. */
export interface BitmapDrawRegion {
  readonly _bitmapData: BitmapStore;
  readonly _region: Rectangle;
}

const WHITE = 0xffffffff;
const WHITE_SIDE = 16;
const CIRCLE_SIDE = 32;
const CIRCLE_RADIUS = 14;
const sColor = new ColorTransform();
const sWorld = new Matrix();
const sHalf = new Rectangle();
/** Lines narrower than this, in pixels of the target, get round corners only at sharp turns. */
const THIN_LINE = 1.5;

/**
 * The 2D drawing context of a stage canvas. Its base classes hold the state (`DrawingState`), draw single pictures
 * (`WGLRender2D`) and batches of them (`BatchRender2D`). This class draws simple shapes and runs the frame.
 */
export class WebGLContext2D extends BatchRender2D {
  /** The bitmap for frames in which something reads pixels that were drawn before. */
  private backBuffer: BitmapStore | null = null;
  private white: BitmapDrawRegion | null = null;
  private circle: BitmapDrawRegion | null = null;

  // Drawing simple shapes
  drawRect(x: number, y: number, width: number, height: number, color: uint = 0, smoothing: boolean = false): void {
    const m = Matrix.__pool.get().__setTo(width, 0, 0, height, x, y);
    this.drawColored(this.simpleWhiteBitmapDrawRegion(), m, color, smoothing);
  }
  drawFrame(
    x: number,
    y: number,
    width: number,
    height: number,
    color: uint = 0,
    verticalEdgeWidth: number = 1,
    horizontalEdgeHeight: number = 1,
    smoothing: boolean = false,
  ): void {
    this.drawRect(x, y, width, horizontalEdgeHeight, color, smoothing);
    this.drawRect(x + width - verticalEdgeWidth, y, verticalEdgeWidth, height, color, smoothing);
    this.drawRect(x, y + height - horizontalEdgeHeight, width, horizontalEdgeHeight, color, smoothing);
    this.drawRect(x, y, verticalEdgeWidth, height, color, smoothing);
  }
  /** Draws a straight line. A `thickness` below 1 counts as 1. `startCap` and `endCap` add round ends. */
  drawLine(
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    thickness: number,
    color: uint = 0,
    startCap: boolean = false,
    endCap: boolean = false,
  ): void {
    const width = Math.max(thickness, 1);
    const m = Matrix.__pool.get().__setTo(Math.hypot(x2 - x1, y2 - y1), 0, 0, width, 0, -width / 2);
    m.__rotate(Math.atan2(y2 - y1, x2 - x1)).__translate(x1, y1);
    this.drawColored(this.simpleWhiteBitmapDrawRegion(), m, color, true);
    if (startCap) this.drawCircle(x1, y1, width / 2, color);
    if (endCap) this.drawCircle(x2, y2, width / 2, color);
  }
  drawCircle(x: number, y: number, radius: number, color: uint = 0): void {
    const scale = radius / CIRCLE_RADIUS;
    const m = Matrix.__pool.get().__setTo(scale, 0, 0, scale, x - radius, y - radius);
    this.drawColored(this.simpleCircleBitmapDrawRegion(), m, color, true);
  }
  /**
   * Draws lines from point to point, with round ends and corners. `points`: x, y, x, y and so on.
   *
   * The edges of a line that is one pixel wide often lie exactly on pixel centres. Therefore all lines are shifted a
   * little to the right and down: a thin line along y = 0 then fills the first row of pixels, not the one above.
   */
  drawLines(points: readonly number[], width: number, color: uint = 0): void {
    sColor.color = color;
    this.save().colorTransform(sColor);
    sWorld.__copyFrom(this.__matrix).__translate(CENTRE_OFFSET, CENTRE_OFFSET);
    const wasBatching = this.setBatching(true); // only batched quads can have any shape
    const { canDrawFreeQuads } = this;
    const isThin = canDrawFreeQuads && width * sWorld.__getAbsoluteScaleX() < THIN_LINE;
    const mayOverlap = this.__colorTransform.alphaMultiplier === 1 || !canDrawFreeQuads;
    drawPolyline(points, width, isThin, mayOverlap, this.pen);
    this.setBatching(wasBatching);
    this.restore();
  }
  /** Draws the quads and caps of a line. `sWorld` maps their coordinates to pixels of the target. */
  private readonly pen: LinePen = {
    quad: (ax, ay, bx, by, cx, cy, dx, dy) => {
      const { a, b, c, d, tx, ty } = sWorld;
      this.__matrix.__setTo(bx - ax, by - ay, dx - ax, dy - ay, ax, ay).__concat(sWorld);
      const { _bitmapData, _region } = this.simpleWhiteBitmapDrawRegion();
      this.drawFreeQuad(_bitmapData, _region, a * cx + c * cy + tx, b * cx + d * cy + ty);
    },
    cap: (x, y, dx, dy, radius) => {
      const { _bitmapData, _region } = this.simpleCircleBitmapDrawRegion();
      const scale = radius / CIRCLE_RADIUS;
      this.__matrix.__setTo(dx * scale, dy * scale, -dy * scale, dx * scale, x + dy * radius, y - dx * radius);
      this.__matrix.__concat(sWorld);
      sHalf.__setTo(_region.x + CIRCLE_RADIUS, _region.y, CIRCLE_RADIUS, 2 * CIRCLE_RADIUS);
      this.drawImage(_bitmapData, false, true, false, sHalf);
    },
  };
  /** Draws a white region in the given colour, placed by `m`. Releases `m` to its pool. */
  private drawColored(region: BitmapDrawRegion, m: Matrix, color: uint, smoothing: boolean): void {
    sColor.color = color;
    this.save().modelTransform(m).colorTransform(sColor);
    this.drawImage(region._bitmapData, false, smoothing, false, region._region);
    this.restore();
    Matrix.__pool.release(m);
  }
  /** Returns a region of one white pixel, for rectangles of a single colour. */
  simpleWhiteBitmapDrawRegion(): BitmapDrawRegion {
    this.white ??= this.makeWhite();
    return this.white;
  }
  private makeWhite(): BitmapDrawRegion {
    const bitmap = bitmaps.create(BitmapKind.DISPLAY, WHITE_SIDE, WHITE_SIDE);
    bitmap.__fill(WHITE);
    this.addImageToAtlas(bitmap, true);
    return { _bitmapData: bitmap, _region: new Rectangle(WHITE_SIDE / 2, WHITE_SIDE / 2, 1, 1) };
  }
  /** Returns a region with a white disc, for the round ends of lines. */
  simpleCircleBitmapDrawRegion(): BitmapDrawRegion {
    this.circle ??= this.makeCircle();
    return this.circle;
  }
  private makeCircle(): BitmapDrawRegion {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = CIRCLE_SIDE;
    const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
    pen.fillStyle = 'white';
    pen.arc(CIRCLE_SIDE / 2, CIRCLE_SIDE / 2, CIRCLE_RADIUS, 0, 2 * Math.PI);
    pen.fill();
    const bitmap = bitmaps.create(BitmapKind.DISPLAY, CIRCLE_SIDE, CIRCLE_SIDE).__fromElement(canvas);
    this.addImageToAtlas(bitmap, true);
    const edge = CIRCLE_SIDE / 2 - CIRCLE_RADIUS;
    return { _bitmapData: bitmap, _region: new Rectangle(edge, edge, 2 * CIRCLE_RADIUS, 2 * CIRCLE_RADIUS) };
  }

  // Running a frame
  /**
   * Begins to draw a frame. `needBackBuffer`: true if something in the frame reads pixels that were drawn before. The
   * frame is then drawn into a bitmap first.
   */
  enter(needBackBuffer: boolean): void {
    for (const prepare of beforeFrame) prepare();
    this.flush();
    this.__branches.startFrame();
    const { width, height } = this.__canvas;
    if (needBackBuffer) this.backBuffer ??= bitmaps.create(BitmapKind.DISPLAY, width, height);
    this.__frameTarget = needBackBuffer ? this.backBuffer : null;
    if (this.__frameTarget) this.setRenderToBitmapData(this.__frameTarget);
  }
  present(): void {
    this.isScreenFilled = false;
    const frame = this.__frameTarget;
    if (frame) {
      this.__renderDebug = false; // debug views (see `hidesDraw`) mustn't hide the copy to the screen
      this.setRenderToBitmapData(null);
      this.saveAndReset().blendMode(BlendMode.DISABLED).drawImage(frame, false, false, false);
      this.restore();
    }
    this.flush();
  }
  /** Returns true if the screen was cleared or filled since the last `present`. */
  dirty(): boolean {
    return this.isScreenFilled;
  }
  /** Sets the size of the canvas in device pixels. */
  configureBackBuffer(width: int, height: int): void {
    const { backBufferWidth, backBufferHeight } = this.device;
    if (backBufferWidth === width && backBufferHeight === height) return;
    this.backBuffer?.dispose();
    this.backBuffer = this.__frameTarget = null;
    this.device.configureBackBuffer(width, height, 0, false);
    this.__updateDestinationSize();
  }
  /**
   * Passes the number of the current frame to the texture cache, which uses it to find out how long textures have been
   * unused.
   */
  frameNumber(n: int): void {
    this.device.setFrameNumber(n);
  }
  frameRate(framesPerSecond: number): void {
    this.device.setFrameRate(framesPerSecond);
  }
  finish(): void {
    this.flush();
    this.device.finish();
  }

  // The GPU
  context(): WContext3D {
    return this.device;
  }
  setProgramConstantsFromVector(
    programType: WContext3DProgramType,
    firstRegister: int,
    data: ArrayLike<number>,
    numRegisters?: int,
  ): void {
    this.device.setProgramConstantsFromVector(programType, firstRegister, data, numRegisters);
  }
  setProgramConstantsFromMatrix(
    programType: WContext3DProgramType,
    firstRegister: int,
    matrix3D: { readonly rawData: ArrayLike<number> },
    transposed?: boolean,
  ): void {
    this.device.setProgramConstantsFromMatrix(programType, firstRegister, matrix3D, transposed);
  }
  maxTextureWidth(): int {
    return this.device.maxTextureWidth;
  }
  maxTextureHeight(): int {
    return this.device.maxTextureHeight;
  }
  createTexture(
    width: int,
    height: int,
    format: WContext3DTextureFormat,
    renderTarget: boolean,
    streamingLevels?: int,
  ): WTexture {
    return this.device.createTexture(width, height, format, renderTarget, streamingLevels);
  }
  popTextureFromCache(
    width: int,
    height: int,
    format: WContext3DTextureFormat,
    renderTarget: boolean,
    streamingLevels?: int,
  ): WTexture | null {
    return this.device.popTextureFromCache(width, height, format, renderTarget, streamingLevels);
  }
  /**
   * Gives an unused texture to the cache. Returns false if the cache doesn't accept it: then the caller has to dispose
   * of it.
   */
  pushTextureToCache(texture: WTexture): boolean {
    return this.device.pushTextureToCache(texture);
  }
  /** Returns the bitmaps that the context uses internally. They are null until they are needed. */
  ownBitmaps(): { readonly backBuffer: BitmapStore | null; readonly atlas: BitmapStore | null } {
    return { backBuffer: this.backBuffer, atlas: this.__atlas?._sysBitmapData ?? null };
  }
  static {
    define(this, 'flash.__native.renderer.webgl::WebGLContext2D', { plain: true });
    context.get = getCtx;
  }
}

const contexts = new Map<int, WebGLContext2D>();
/** Returns the context of a stage's canvas. A new canvas is as large as the page until the stage resizes it. */
function getCtx(index: int): WebGLContext2D {
  let ctx = contexts.get(index);
  if (!ctx) {
    const canvas = fitPage(getCanvas(index));
    ctx = new WebGLContext2D(canvas);
    contexts.set(index, ctx);
    ctx.configureBackBuffer(canvas.width, canvas.height);
  }
  current.ctx = ctx;
  return ctx;
}
