import { define, type int, type uint } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import { BitmapStore } from '../bitmap/BitmapStore';
import { debugFlags } from '../now';
import { WContext3DClearMask, WContext3DTriangleFace } from '../renderer3D/enumerations';
import type { PixelFetch } from '../renderer3D/PixelFetch';
import { STAGE_ATTRIBUTES } from '../renderer3D/requestGL';
import { WContext3D } from '../renderer3D/WContext3D';
import type { DynamicAtlasEntry } from './atlas/DynamicAtlasEntry';
import { BlendMode } from './BlendMode';
import { DrawingState } from './DrawingState';
import { DrawnBranches } from './DrawnBranches';
import { showAtlas } from './debugViews';
import { bindTarget } from './deviceState';
import { PictureAtlas } from './PictureAtlas';
import { areaOf, clipOf, quadOf } from './placement';
import { Lookup, Programs } from './programs';
import { QuadBatch } from './QuadBatch';
import type { PicturePlace } from './QuadStore';
import { SimpleShapes } from './SimpleShapes';
import { SingleDraw } from './SingleDraw';

const inverse = new Matrix();

/**
 * The 2D drawing context of a stage canvas. Pictures that the atlas contains wait in a batch, to be drawn with one call.
 * Others are drawn one by one.
 */
export class WebGLContext2D extends DrawingState {
  readonly batch: QuadBatch;
  readonly atlas: PictureAtlas;
  readonly single: SingleDraw;
  readonly branches: DrawnBranches;
  readonly shapes = new SimpleShapes(this);
  private readonly programs: Programs;
  /** The bitmap for frames in which something reads pixels that were drawn before. Null until it is needed. */
  backBuffer: BitmapStore | null = null;
  /** True if the screen was cleared or filled since the last `present`. */
  private isScreenFilled = false;

  /** Throws error 3710 if WebGL isn't available. */
  constructor(
    canvas: HTMLCanvasElement,
    readonly device = WContext3D.createContext(canvas, STAGE_ATTRIBUTES),
  ) {
    super(canvas);
    this.programs = new Programs(device);
    this.batch = new QuadBatch(device, this.programs);
    this.atlas = new PictureAtlas(device, this.batch);
    this.single = new SingleDraw(this, device, this.programs, this.batch);
    this.branches = new DrawnBranches(this, this.atlas, this.batch);
    device.setCulling(WContext3DTriangleFace.NONE);
  }

  // Drawing pictures
  /**
   * Draws the bitmap, or a region of it in bitmap pixels. Its top left corner is the origin of the current matrix.
   * Returns true if the picture waits in the batch.
   */
  drawImage(
    bitmap: BitmapStore,
    smoothing: boolean,
    region: Rectangle | null = null,
    place: PicturePlace | null = null, // allows `branches.move` to move the picture later
    cell: DynamicAtlasEntry | null = null, // if the bitmap is an atlas: the entry of the picture that is drawn from it
  ): boolean {
    const { atlas, batch, __target: target } = this;
    const entry = this.__isBatching && !this.__program && !this.__readsTarget() ? atlas.find(bitmap) : null;
    if (!entry || !atlas.bitmap) {
      this.single.draw(bitmap, smoothing, region);
      return false;
    }
    // `__getTexture` draws pending changes of the target. It returns null if the target is disposed.
    if (target && !target.__getTexture()) return false;
    target?.__painted();
    entry.refresh(bitmap._uid);
    const area = areaOf(bitmap, region);
    batch.open(atlas.bitmap, target, this.__getTargetBlendMode(), clipOf(this, area));
    const quad = quadOf(this, area.width, area.height);
    batch.add(quad, PictureAtlas.locate(area, entry), this.__colorTransform, smoothing, cell ?? entry, place);
    this.branches.noteQuad(place);
    return true;
  }
  /**
   * Fills an area with copies of the bitmap. `fillMatrix` maps the unit square to the area, `tileMatrix` maps it to one
   * copy.
   */
  drawRepeat(bitmap: BitmapStore, smoothing: boolean, tileMatrix: Matrix, fillMatrix: Matrix): void {
    this.fillArea(bitmap, smoothing, tileMatrix, fillMatrix, Lookup.REPEAT);
  }
  /** Like `drawRepeat`, but with one copy only. The rest of the area gets the colours of its edge pixels. */
  drawClamp(bitmap: BitmapStore, smoothing: boolean, tileMatrix: Matrix, fillMatrix: Matrix): void {
    this.fillArea(bitmap, smoothing, tileMatrix, fillMatrix, Lookup.CLAMP);
  }
  private fillArea(
    bitmap: BitmapStore,
    smoothing: boolean,
    tileMatrix: Matrix,
    fillMatrix: Matrix,
    lookup: Lookup,
  ): void {
    this.saveTransform().modelTransform(fillMatrix);
    inverse.__copyFrom(tileMatrix).invert();
    const tile = Matrix.__pool.get().__copyFrom(fillMatrix).__concat(inverse);
    this.single.draw(bitmap, smoothing, null, lookup, tile);
    Matrix.__pool.release(tile);
    this.restoreTransform();
  }

  // Clearing and reading the target
  /** Makes everything inside the clip rectangle transparent. */
  clear(): this {
    return this.fill(0);
  }
  /** Replaces all pixels inside the clip rectangle. The colour isn't premultiplied. */
  fill(argb: uint): this {
    this.replacePixels(argb);
    if (!this.__target) this.isScreenFilled = true;
    return this;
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
    this.save().clipRectSeparate(x, y, width, height).replacePixels(argb);
    return this.restore();
  }
  private replacePixels(argb: uint): void {
    this.batch.interrupt();
    const { __target: target } = this;
    if (!bindTarget(this.device, target, this.__clipRect)) return;
    target?.__painted();
    const alpha = (argb >>> 24) / 255;
    const channel = (shift: int) => (((argb >>> shift) & 255) / 255) * alpha;
    this.device.clear(channel(16), channel(8), channel(0), alpha, 1, 0, WContext3DClearMask.COLOR);
  }
  /** Reads the pixels of the current target back into `bitmap`, and waits for the GPU to do so. */
  readPixels(bitmap: BitmapStore): void {
    this.batch.flush();
    if (bindTarget(this.device, this.__target, null)) this.device.readOwnTexture(bitmap);
  }
  /** Starts to read back the texture of `bitmap` in the background. Returns null if the GPU doesn't support that. */
  fetchPixels(bitmap: BitmapStore): PixelFetch | null {
    this.batch.flush();
    return bindTarget(this.device, bitmap, null) ? this.device.fetchPixels(bitmap) : null;
  }

  // Running a frame: batchStart, enter, save, clear or fill, draws, restore, batchStop and present, in this order.
  // A frame without changes calls only batchStart and batchStop.
  batchStart(): void {
    this.programs.finish();
    this.__startBatching();
    this.batch.startCounting();
  }
  __startBatching(): void {
    this.__isBatching = this.atlas.level > 0;
  }
  /**
   * Begins to draw a frame. `needBackBuffer`: true if something in the frame reads pixels that were drawn before. The
   * frame is then drawn into a bitmap first.
   */
  enter(needBackBuffer: boolean): void {
    this.batch.startFrame();
    this.branches.startFrame();
    const { width, height } = this.__canvas;
    if (needBackBuffer) this.backBuffer ??= new BitmapStore(width, height);
    this.__frameTarget = needBackBuffer ? this.backBuffer : null;
    if (this.__frameTarget) this.setRenderToBitmapData(this.__frameTarget);
  }
  batchStop(): void {
    this.batch.endFrame();
    this.__isBatching = false;
  }
  present(): void {
    const frame = this.__frameTarget;
    if (frame) {
      this.setRenderToBitmapData(null);
      this.saveAndReset().blendMode(BlendMode.DISABLED).drawImage(frame, false);
      this.restore();
    }
    if (debugFlags.renderDebug) showAtlas(this);
    this.batch.flush();
    this.isScreenFilled = false;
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
    this.device.configureBackBuffer(width, height, false);
    this.__updateDestinationSize();
  }
  static {
    define(this, 'flash.__native.renderer.webgl::WebGLContext2D', { plain: true });
  }
}
