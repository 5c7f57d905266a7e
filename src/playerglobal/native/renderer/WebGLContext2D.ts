import { define, type int, type uint } from '../../../kernel/asc';
import { fitPage, getCanvas } from '../../../kernel/canvas';
import type { BitmapData } from '../../display/BitmapData';
import type { Graphics } from '../../display/Graphics';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { DisplayObjectInternal } from '../display/DisplayObjectInternal';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import { current } from '../now';
import type { WContext3DProgramType, WContext3DTextureFormat } from '../renderer3D/enumerations';
import type { PixelFetch } from '../renderer3D/PixelFetch';
import { STAGE_ATTRIBUTES } from '../renderer3D/requestGL';
import { WContext3D } from '../renderer3D/WContext3D';
import type { WProgram3D } from '../renderer3D/WProgram3D';
import type { WTexture } from '../renderer3D/WTexture';
import type { DynamicAtlasEntry } from './atlas/DynamicAtlasEntry';
import { BatchRender2D } from './BatchRender2D';
import { BitmapKind, bitmaps } from './bitmaps';
import { beforeFrame, context } from './Context2D';
import type { Paint } from './DrawingSheet';
import { type DrawnBranch, Where } from './DrawnBranches';
import { drawPolyline, type LinePen } from './polyline';
import { Lookup } from './programs';
import type { PicturePart, PicturePlace } from './QuadBatch';
import { CENTRE_OFFSET } from './snapping';

/** A region of a bitmap, in bitmap pixels. */
export interface BitmapDrawRegion {
  readonly _bitmapData: BitmapData;
  readonly _region: Rectangle;
}

class State {
  readonly matrix = new Matrix();
  readonly color = new ColorTransform();
  readonly clip = new Rectangle();
  blendMode: int = BlendMode.NORMAL_1;
  target: BitmapStore | null = null;
  program: WProgram3D | null = null;
  samp1BD: BitmapStore | null = null;
  samp2BD: BitmapStore | null = null;
}

const WHITE = 0xffffffff;
const WHITE_SIDE = 16;
const CIRCLE_SIDE = 32;
const CIRCLE_RADIUS = 14;
const sMatrix = new Matrix();
const sColor = new ColorTransform();
const sWorld = new Matrix();
const sHalf = new Rectangle();
/** Lines narrower than this, in pixels of the target, get round corners only at sharp turns. */
const THIN_LINE = 1.5;

/**
 * The 2D drawing context of a stage canvas. Holds the drawing state; `BatchRender2D` does the drawing.
 * Methods that return the context can be chained.
 */
export class WebGLContext2D {
  readonly contextScope = new Rectangle(); // the area of the current target; objects outside of it are culled
  contextScopeEnabled = true; // false: culling is disabled
  readonly __matrix = new Matrix();
  readonly __colorTransform = new ColorTransform();
  readonly __clipRect = new Rectangle();
  __blendMode: int = BlendMode.NORMAL_1;
  __renderToBitmapData: BitmapStore | null = null;
  __program: WProgram3D | null = null;
  __samp1BD: BitmapStore | null = null;
  __samp2BD: BitmapStore | null = null;
  private readonly device: WContext3D;
  readonly __render2D: BatchRender2D;
  readonly __states: State[] = [];
  __statesPos: int = 0;
  private readonly scopes: boolean[] = [];
  __backBufferBitmapData: BitmapData | null = null;
  __needBackBuffer = false;
  __dirty = false;
  private white: BitmapDrawRegion | null = null;
  private circle: BitmapDrawRegion | null = null;

  /** Throws error 3710 if WebGL isn't available. */
  constructor(readonly __canvas: HTMLCanvasElement) {
    this.device = WContext3D.createContext(__canvas, STAGE_ATTRIBUTES);
    this.__render2D = new BatchRender2D(this, this.device);
  }

  // The state stack. `save` and `saveTransform` share it, so states must be restored in reverse order
  save(): this {
    const state = this.push();
    state.color.__copyFrom(this.__colorTransform);
    state.clip.__copyFrom(this.__clipRect);
    state.blendMode = this.__blendMode;
    state.target = this.__renderToBitmapData;
    state.program = this.__program;
    state.samp1BD = this.__samp1BD;
    state.samp2BD = this.__samp2BD;
    return this;
  }
  restore(): this {
    const state = this.pop();
    this.__colorTransform.__copyFrom(state.color);
    this.__clipRect.__copyFrom(state.clip);
    this.__blendMode = state.blendMode;
    this.__program = state.program;
    this.__samp1BD = state.samp1BD;
    this.__samp2BD = state.samp2BD;
    this.setRenderToBitmapData(state.target);
    state.target = state.samp1BD = state.samp2BD = null;
    state.program = null;
    return this;
  }
  /** Saves the state, then resets it to the defaults. The screen becomes the target. */
  saveAndReset(): this {
    return this.save().resetState();
  }
  /** Resets the state and empties the stack, which an error in the last frame may have left filled. */
  reset(): this {
    this.__statesPos = 0;
    this.scopes.length = 0;
    this.contextScopeEnabled = true;
    return this.resetState();
  }
  private resetState(): this {
    this.__matrix.__identity();
    this.__colorTransform.__identity();
    this.__clipRect.__identity();
    this.__blendMode = BlendMode.NORMAL_1;
    this.__program = this.__samp1BD = this.__samp2BD = null;
    return this.setRenderToBitmapData(null);
  }
  /** Saves only the matrix, until `restoreTransform`. */
  saveTransform(): this {
    this.push();
    return this;
  }
  restoreTransform(): this {
    this.pop();
    return this;
  }
  private push(): State {
    if (this.__statesPos === this.__states.length) this.__states.push(new State());
    const state = this.__states[this.__statesPos++] as State;
    state.matrix.__copyFrom(this.__matrix);
    return state;
  }
  private pop(): State {
    const state = this.__states[--this.__statesPos] as State;
    this.__matrix.__copyFrom(state.matrix);
    return state;
  }
  /** Disables culling until `restoreScope`, for example while a mask is drawn. */
  disableScope(): this {
    this.scopes.push(this.contextScopeEnabled);
    this.contextScopeEnabled = false;
    return this;
  }
  restoreScope(): this {
    this.contextScopeEnabled = this.scopes.pop() as boolean;
    return this;
  }

  // The matrix, which maps coordinates to pixels of the target
  /** Returns the current matrix itself, not a copy: changing it affects the next draws. */
  getTransform(): Matrix {
    return this.__matrix;
  }
  setTransform(a: number, b: number, c: number, d: number, tx: number, ty: number): this {
    this.__matrix.__setTo(a, b, c, d, tx, ty);
    return this;
  }
  setTransformFromMatrix(m: Matrix): this {
    this.__matrix.__copyFrom(m);
    return this;
  }
  resetTransform(): this {
    this.__matrix.__identity();
    return this;
  }
  /**
   * Moves what is drawn next by pixels of the target. Unlike on a 2D canvas, `translate`, `rotate`, `scale` and
   * `transform` are applied after the current matrix, not before it.
   */
  translate(dx: number, dy: number): this {
    this.__matrix.__translate(dx, dy);
    return this;
  }
  rotate(angle: number): this {
    this.__matrix.__rotate(angle);
    return this;
  }
  scale(sx: number, sy: number): this {
    this.__matrix.__scale(sx, sy);
    return this;
  }
  transform(m: Matrix): this {
    this.__matrix.__concat(m);
    return this;
  }
  /** Like `transform` of a 2D canvas: points are transformed by `m` first, then by the current matrix. */
  modelTransform(m: Matrix): this {
    this.__matrix.__copyFrom(sMatrix.__copyFrom(m).__concat(this.__matrix));
    return this;
  }

  // Colour, blend mode and clip rectangle
  /** Combines `c` with the current colour transform. `c` is applied first. */
  colorTransform(c: ColorTransform): this {
    this.__colorTransform.__concat(c);
    return this;
  }
  setColorTransform(c: ColorTransform): this {
    this.__colorTransform.__copyFrom(c);
    return this;
  }
  blendMode(mode: int): this {
    this.__blendMode = mode || BlendMode.NORMAL_1;
    return this;
  }
  /** Replaces the clip rectangle, in pixels of the target. An empty rectangle means no clipping at all. */
  clipRect(r: Rectangle): this {
    this.__clipRect.__copyFrom(r);
    return this;
  }
  clipRectSeparate(x: number, y: number, width: number, height: number): this {
    this.__clipRect.__setTo(x, y, width, height);
    return this;
  }

  // The target: the bitmap or screen that is drawn into
  /** Sets the bitmap that is drawn into. Null: the screen. */
  setRenderToBitmapData(bitmap: BitmapStore | null): this {
    if (bitmap === this.__renderToBitmapData) return this;
    this.__render2D.flushTarget(this.__renderToBitmapData);
    this.__renderToBitmapData = bitmap;
    this.__updateDestinationSize();
    bitmap?.__update();
    return this;
  }
  __updateDestinationSize(): void {
    const bitmap = this.__renderToBitmapData;
    this.contextScope.width = bitmap ? bitmap.__usedWidth : this.__canvas.width;
    this.contextScope.height = bitmap ? bitmap.__usedHeight : this.__canvas.height;
  }
  /** Makes everything inside the clip rectangle transparent. */
  clear(): this {
    return this.fill(0);
  }
  /** Replaces all pixels inside the clip rectangle. The colour isn't premultiplied. */
  fill(argb: uint): this {
    this.__clear(argb);
    if (!this.__renderToBitmapData) this.__dirty = true;
    return this;
  }
  __clear(argb: uint): void {
    const alpha = (argb >>> 24) / 255;
    const channel = (shift: int) => (((argb >>> shift) & 255) / 255) * alpha;
    this.__render2D.clear(channel(16), channel(8), channel(0), alpha);
  }
  clearRect(r: Rectangle): this {
    return this.fillRect(r, 0);
  }
  clearRectSeparate(x: number, y: number, width: number, height: number): this {
    return this.fillRectSeparate(x, y, width, height, 0);
  }
  fillRect(r: Rectangle, argb: uint): this {
    return this.fillRectSeparate(r.x, r.y, r.width, r.height, argb);
  }
  fillRectSeparate(x: number, y: number, width: number, height: number, argb: uint): this {
    // an empty clip rectangle means no clipping and would fill the whole target
    if (width <= 0 || height <= 0) return this;
    this.save().clipRectSeparate(x, y, width, height).__clear(argb);
    return this.restore();
  }
  /** Reads the pixels of the current target back into `bitmap`, and waits for the GPU to do so. */
  updatePixelsAtBitmapData(bitmap: BitmapStore): void {
    this.__render2D.updatePixelsAtBitmapData(bitmap);
  }
  /** Starts to read back the texture of `bitmap` in the background. Returns null if the GPU doesn't support that. */
  fetchPixels(bitmap: BitmapStore): PixelFetch | null {
    return this.__render2D.fetchPixels(bitmap);
  }

  // Drawing pictures
  /** Draws the bitmap, or a region of it in bitmap pixels. Its top left corner is the origin of the current matrix. */
  drawImage(
    bitmap: BitmapStore,
    pixelSnapping: boolean, // rounds the position to whole pixels
    smoothing: boolean,
    withProgram: boolean, // draws with the custom program, which may read more bitmaps: see `setProgram`
    region: Rectangle | null = null,
    place: PicturePlace | null = null, // allows `movePictures` to move the picture later
    cell: DynamicAtlasEntry | null = null, // if the bitmap is an atlas: the entry of the picture that is drawn from it
  ): void {
    this.__render2D.drawImage(bitmap, pixelSnapping, smoothing, withProgram, region, place, cell);
  }
  /**
   * Fills an area with copies of the bitmap. `fillMatrix` maps the unit square to the area, `tileMatrix` maps it to one
   * copy.
   */
  drawRepeat(
    bitmap: BitmapStore,
    pixelSnapping: boolean,
    smoothing: boolean,
    tileMatrix: Matrix,
    fillMatrix: Matrix,
  ): BitmapStore {
    return this.fillArea(bitmap, pixelSnapping, smoothing, tileMatrix, fillMatrix, Lookup.REPEAT);
  }
  /** Like `drawRepeat`, but with one copy only. The rest of the area gets the colours of its edge pixels. */
  drawClamp(
    bitmap: BitmapStore,
    pixelSnapping: boolean,
    smoothing: boolean,
    tileMatrix: Matrix,
    fillMatrix: Matrix,
  ): BitmapStore {
    return this.fillArea(bitmap, pixelSnapping, smoothing, tileMatrix, fillMatrix, Lookup.CLAMP);
  }
  private fillArea(
    bitmap: BitmapStore,
    pixelSnapping: boolean,
    smoothing: boolean,
    tileMatrix: Matrix,
    fillMatrix: Matrix,
    lookup: Lookup,
  ): BitmapStore {
    this.saveTransform().modelTransform(fillMatrix);
    const tile = Matrix.__pool.get().__copyFrom(tileMatrix);
    tile.invert();
    sMatrix.__copyFrom(fillMatrix).__concat(tile);
    tile.__copyFrom(sMatrix);
    this.__render2D.drawSingleImage(bitmap, pixelSnapping, smoothing, false, null, lookup, tile);
    Matrix.__pool.release(tile);
    this.restoreTransform();
    return bitmap;
  }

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
    const wasBatching = this.__render2D.setBatching(true); // only batched quads can have any shape
    const { canDrawFreeQuads } = this.__render2D;
    const isThin = canDrawFreeQuads && width * sWorld.__getAbsoluteScaleX() < THIN_LINE;
    const mayOverlap = this.__colorTransform.alphaMultiplier === 1 || !canDrawFreeQuads;
    drawPolyline(points, width, isThin, mayOverlap, this.pen);
    this.__render2D.setBatching(wasBatching);
    this.restore();
  }
  /** Draws the quads and caps of a line. `sWorld` maps their coordinates to pixels of the target. */
  private readonly pen: LinePen = {
    quad: (ax, ay, bx, by, cx, cy, dx, dy) => {
      const { a, b, c, d, tx, ty } = sWorld;
      this.__matrix.__setTo(bx - ax, by - ay, dx - ax, dy - ay, ax, ay).__concat(sWorld);
      const { _bitmapData, _region } = this.simpleWhiteBitmapDrawRegion();
      this.__render2D.drawFreeQuad(_bitmapData, _region, a * cx + c * cy + tx, b * cx + d * cy + ty);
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
  /** Draws the vector drawing of an object with the object's world matrix. */
  drawGraphics(object: DisplayObjectInternal, graphics: Graphics, smoothing: boolean): void {
    const world = object.__getWorldTransform();
    graphics.__getCache(object, world)?.draw(object.__external, this, world, smoothing);
  }

  // Reusing quads of the last frame, for whole branches of the display tree: objects with all of their descendants
  /**
   * Draws neighbouring branches, from `first` to `last`, by reusing their quads of the last frame. Returns false if
   * that isn't possible: then the caller has to draw the objects.
   */
  repeatBranches(first: DrawnBranch | null, last: DrawnBranch | null): boolean {
    return first !== null && last !== null && this.__isFrame() && this.__render2D.repeatBranches(first, last);
  }
  /**
   * Called before a frame: moves the quads that an object itself (without children) drew in the last frame. `parts`:
   * everything that the object drew, in the same order. `color`: its new colour transform, or null if that is
   * unchanged. Returns where the quads are then.
   */
  movePictures(
    branch: DrawnBranch | null,
    parts: readonly PicturePart[],
    world: Matrix,
    color: ColorTransform | null,
    smoothing: boolean,
  ): Where {
    if (!branch || !this.canMovePictures()) return Where.GONE;
    return this.__render2D.movePictures(branch, parts, world, color, smoothing);
  }
  /** Returns false while drawing into a bitmap. The quads of the last frame mustn't be changed then. */
  canMovePictures(): boolean {
    return !this.__renderToBitmapData;
  }
  /**
   * Called before a frame: shifts the quads that neighbouring branches, from `first` to `last`, drew in the last frame,
   * by pixels of the target. Returns whether any of them is on the canvas then.
   */
  shiftBranches(first: DrawnBranch | null, last: DrawnBranch | null, dx: number, dy: number): Where {
    if (!first || !last || !this.canMovePictures()) return Where.GONE;
    return this.__render2D.shiftBranches(first, last, dx, dy);
  }
  /**
   * Called while an object is drawn for which `shiftBranches` isn't enough when an ancestor moves. Sets `standsAlone`
   * for it and for all ancestors.
   */
  standAlone(): void {
    this.__render2D.__branches.unshiftable++;
  }
  /**
   * Begins a branch: an object with its descendants, which are drawn next. Call this before `save`. `mustRedraw`: true
   * if none of their quads of the last frame may be reused, because the object was hidden or had other colours.
   */
  startBranch(mustRedraw: boolean): void {
    this.__render2D.__branches.start(mustRedraw || !this.__isFrame());
  }
  /**
   * Closes the branch. Call this after `restore`. `old`: what this method returned for the branch in the last frame.
   * Returns null if the quads of the branch can't be reused.
   */
  endBranch(old: DrawnBranch | null): DrawnBranch | null {
    return this.__render2D.__branches.end(old, this.__isFrame());
  }
  /** Returns true while drawing the frame itself, false while drawing into other bitmaps. */
  __isFrame(): boolean {
    return this.__renderToBitmapData === this.__frameTarget();
  }
  /** Returns a region of one white pixel, for rectangles of a single colour. */
  simpleWhiteBitmapDrawRegion(): BitmapDrawRegion {
    this.white ??= this.makeWhite();
    return this.white;
  }
  private makeWhite(): BitmapDrawRegion {
    const bitmap = bitmaps.create(BitmapKind.DISPLAY, WHITE_SIDE, WHITE_SIDE);
    bitmap.fillRect(bitmap.rect, WHITE);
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

  // Custom GPU programs
  setProgram(program: WProgram3D | null): void {
    this.__program = program;
  }
  /** Sets the bitmap that custom programs read as sampler `fs1`. */
  setSampler1BitmapData(bitmap: BitmapStore | null): void {
    this.__samp1BD = bitmap;
  }
  /** Sets the bitmap that custom programs read as sampler `fs2`. */
  setSampler2BitmapData(bitmap: BitmapStore | null): void {
    this.__samp2BD = bitmap;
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

  // A frame calls batchStart, enter, save, clear or fill, draws, restore, batchStop and present, in this order.
  // A frame without changes calls only batchStart and batchStop.
  batchStart(): void {
    this.__render2D.batchStart();
  }
  batchStop(): void {
    this.__render2D.batchStop();
  }
  /**
   * Sets the size of the atlas: 1 (a quarter of the largest texture width) to 4 (all of it). 0: no atlas, no batches.
   */
  batchLevel(level: int): void {
    this.__render2D.batchLevel(level);
  }
  /**
   * Begins to draw a frame. `needBackBuffer`: true if something in the frame reads pixels that were drawn before. The
   * frame is then drawn into a bitmap first.
   */
  enter(needBackBuffer: boolean): void {
    for (const prepare of beforeFrame) prepare();
    this.__needBackBuffer = needBackBuffer;
    this.__render2D.startFrame();
    if (!needBackBuffer) return;
    const { width, height } = this.__canvas;
    this.__backBufferBitmapData ??= bitmaps.create(BitmapKind.DISPLAY, width, height);
    this.setRenderToBitmapData(this.__backBufferBitmapData);
  }
  /** Returns the bitmap that the frame is drawn into, or null for the screen. */
  __frameTarget(): BitmapStore | null {
    return this.__needBackBuffer ? this.__backBufferBitmapData : null;
  }
  present(): void {
    this.__dirty = false;
    const frame = this.__frameTarget();
    if (frame) {
      this.__render2D.endDebugViews();
      this.setRenderToBitmapData(null);
      this.saveAndReset().blendMode(BlendMode.DISABLED).drawImage(frame, false, false, false);
      this.restore();
    }
    this.__render2D.present();
  }
  /** Returns true if the screen was cleared or filled since the last `present`. */
  dirty(): boolean {
    return this.__dirty;
  }
  /** Sets the size of the canvas in device pixels. */
  configureBackBuffer(width: int, height: int): void {
    const { backBufferWidth, backBufferHeight } = this.device;
    if (backBufferWidth === width && backBufferHeight === height) return;
    this.__backBufferBitmapData?.dispose();
    this.__backBufferBitmapData = null;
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
  /** Draws the quads that wait in the batch. */
  flush(): void {
    this.__render2D.drawBatch();
  }
  finish(): void {
    this.flush();
    this.device.finish();
  }

  // The GPU's textures and the atlas
  context(): WContext3D {
    return this.device;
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
  /** Copies the bitmap into the atlas. Returns false if there is no room. `undeletable`: stays there even if unused. */
  addImageToAtlas(bitmap: BitmapStore, undeletable: boolean): boolean {
    return this.__render2D.addImageToAtlas(bitmap, undeletable);
  }
  /**
   * Draws a picture directly into the atlas, so that `bitmap` needs no texture of its own. `paint` renders it on a 2D
   * canvas that it shares with other pictures, which are uploaded together. Returns false if the atlas has no room.
   */
  drawInAtlas(bitmap: BitmapStore, paint: Paint): boolean {
    return this.__render2D.drawInAtlas(bitmap, paint);
  }
  /**
   * Draws a picture that `drawInAtlas` has rendered, with its top left corner at the origin of the current matrix. From
   * now on, the atlas may give the picture's place to others.
   */
  drawFromAtlas(bitmap: BitmapStore): void {
    this.__render2D.drawFromAtlas(bitmap);
  }
  /**
   * Called before a frame that draws the bitmap. Copies it into the atlas in advance, because doing this during the
   * frame would interrupt a batch.
   */
  prepareImage(bitmap: BitmapStore): void {
    this.__render2D.prepareImage(bitmap);
  }
  /** Copies a changed piece of the bitmap, in bitmap pixels, to its place in the atlas. */
  updateImageInAtlas(bitmap: BitmapStore, piece: Rectangle): void {
    this.__render2D.updateImageInAtlas(bitmap, piece);
  }
  /** Returns the bitmaps that the context uses internally. They are null until they are needed. */
  ownBitmaps(): { readonly backBuffer: BitmapData | null; readonly atlas: BitmapData | null } {
    return { backBuffer: this.__backBufferBitmapData, atlas: this.__render2D.__atlas?._sysBitmapData ?? null };
  }
  /** Returns the greatest width and height, in pixels, that a picture may have to fit into the atlas. */
  largestInAtlas(): int {
    return this.__render2D.largestInAtlas();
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
