import { define, type int, type uint } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { BlendMode } from '../format/swf/data/consts/BlendMode';
import {
  WContext3DClearMask,
  WContext3DMipFilter,
  WContext3DProgramType,
  WContext3DTextureFilter,
  WContext3DTextureFormat,
  WContext3DTriangleFace,
  WContext3DWrapMode,
} from '../renderer3D/enumerations';
import type { PixelFetch } from '../renderer3D/PixelFetch';
import { STAGE_ATTRIBUTES } from '../renderer3D/requestGL';
import { WContext3D } from '../renderer3D/WContext3D';
import type { WTexture } from '../renderer3D/WTexture';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import type { DynamicAtlas } from './atlas/DynamicAtlas';
import { bitmaps } from './bitmaps';
import { blendFactors, readsTarget } from './blending';
import { isColored, multiplier } from './color';
import { DrawingState } from './DrawingState';
import { DrawnBranches } from './DrawnBranches';
import { hidesDraw } from './debugViews';
import { Fragment, Lookup, Programs, Vertex } from './programs';
import { QuadBatch } from './QuadBatch';
import { alignTransform, snapTransform, TEXEL_OFFSET } from './snapping';

const { VERTEX, FRAGMENT } = WContext3DProgramType;
const { CLAMP } = WContext3DWrapMode;
const { NEAREST, LINEAR } = WContext3DTextureFilter;
const { MIPNONE } = WContext3DMipFilter;

/** The part of the drawing context that draws, clears and reads back immediately, without a batch. */
export abstract class WGLRender2D extends DrawingState {
  // statistics of the current frame
  __drawImageCount: int = 0;
  __drawBatchCount: int = 0;
  __drawSingleCount: int = 0;
  __atlas: DynamicAtlas | null = null;
  readonly __branches: DrawnBranches;
  protected readonly device: WContext3D;
  protected readonly programs: Programs;
  protected readonly quads: QuadBatch;
  __batchEnabled = false;
  __renderDebug = false;
  /** True if the screen was cleared or filled since the last `present`. */
  protected isScreenFilled = false;

  // Values of the current draw. These objects are reused, so that drawing allocates no memory.
  protected readonly quad = new Matrix(); // maps the unit square to pixels of the target
  private readonly area = new Rectangle(); // the part of the bitmap that is drawn, in bitmap pixels
  private readonly position = identity();
  private readonly source = identity();
  private readonly tile = identity();
  private readonly backdropUV = identity();
  private readonly numbers = new Float32Array(4);
  /** A copy of the target's pixels, for blend modes that need a GPU program. */
  private backdrop: WTexture | null = null;

  /** Throws error 3710 if WebGL isn't available. */
  constructor(canvas: HTMLCanvasElement) {
    super(canvas);
    this.device = WContext3D.createContext(canvas, STAGE_ATTRIBUTES);
    this.programs = new Programs(this.device);
    this.quads = new QuadBatch(this.device);
    this.__branches = new DrawnBranches(this.quads);
    this.device.setCulling(WContext3DTriangleFace.NONE);
  }
  /** Draws the quads that wait in the batch. Must be called before anything else is drawn, cleared or read. */
  abstract flush(): void;

  // Clearing and reading the target
  /** Makes everything inside the clip rectangle transparent. */
  clear(): this {
    return this.fill(0);
  }
  /** Replaces all pixels inside the clip rectangle. The colour isn't premultiplied. */
  fill(argb: uint): this {
    this.replacePixels(argb);
    if (!this.__renderToBitmapData) this.isScreenFilled = true;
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
    this.flush();
    this.__branches.unbatchedDraws++;
    const target = this.__renderToBitmapData;
    if (!this.bindTarget(target, this.__clipRect)) return;
    target?.__painted();
    const alpha = (argb >>> 24) / 255;
    const channel = (shift: int) => (((argb >>> shift) & 255) / 255) * alpha;
    this.device.clear(channel(16), channel(8), channel(0), alpha, 1, 0, WContext3DClearMask.COLOR);
  }
  /** Reads the pixels of the current target back into `bitmap`, and waits for the GPU to do so. */
  updatePixelsAtBitmapData(bitmap: BitmapStore): void {
    this.flush();
    if (this.bindTarget(this.__renderToBitmapData, null)) this.device.drawToBitmapDataPostProcessing(bitmap);
  }
  /** Starts to read back the texture of `bitmap` in the background. Returns null if the GPU doesn't support that. */
  fetchPixels(bitmap: BitmapStore): PixelFetch | null {
    this.flush();
    return this.bindTarget(bitmap, null) ? this.device.fetchPixels(bitmap) : null;
  }
  /** Makes `target` the render target. Null: the screen. Returns false if it is disposed. */
  protected bindTarget(target: BitmapStore | null, clip: Rectangle | null): boolean {
    const texture = target && this.textureOf(target);
    if (target && !texture) return false;
    if (texture) this.device.setRenderToTexture(texture);
    else this.device.setRenderToBackBuffer();
    this.device.setScissorRectangle(clip && !clip.isEmpty() ? clip : null);
    return true;
  }
  /**
   * Returns the up-to-date texture of a bitmap, or null if the bitmap is disposed. Anything that has to be drawn into
   * the texture for that is drawn immediately, not batched.
   */
  protected textureOf(bitmap: BitmapStore): WTexture | null {
    const isEnabled = this.__batchEnabled;
    this.__batchEnabled = false;
    const texture = bitmap.__getTexture();
    this.__batchEnabled = isEnabled;
    return texture;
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
    sInverse.__copyFrom(tileMatrix).invert();
    const tile = Matrix.__pool.get().__copyFrom(fillMatrix).__concat(sInverse);
    this.__drawSingleImage(bitmap, pixelSnapping, smoothing, false, null, lookup, tile);
    Matrix.__pool.release(tile);
    this.restoreTransform();
    return bitmap;
  }
  /**
   * Draws a bitmap immediately, without the atlas and the batch. `lookup`: what fills the area around the picture. For
   * `PLAIN`, which draws only the picture, `tile` is null, and the context's matrix maps bitmap pixels to the target.
   * In the other cases, that matrix maps the unit square to the area to fill, and `tile` maps the unit square to
   * coordinates in the picture, from 0 to 1.
   */
  __drawSingleImage(
    bitmap: BitmapStore,
    pixelSnapping: boolean,
    smoothing: boolean,
    withProgram: boolean,
    region: Rectangle | null = null,
    lookup: Lookup = Lookup.PLAIN,
    tile: Matrix | null = null,
  ): void {
    this.flush();
    this.__branches.unbatchedDraws++;
    const device = this.device;
    if (!bitmap.__hasTexture()) return;
    const target = this.__renderToBitmapData;
    const texture = this.textureOf(bitmap);
    const texture1 = this.__samp1BD && this.textureOf(this.__samp1BD);
    const texture2 = this.__samp2BD && this.textureOf(this.__samp2BD);
    if (!texture || (this.__renderDebug && hidesDraw(this))) return;
    const area = this.setArea(bitmap, region);
    if (!this.bindTarget(target, this.clipOf(area))) return;
    if (texture === device.getRenderToTexture()) {
      // WebGL can't draw a texture into itself, so a copy of the area is drawn
      const { x, y, width, height } = area.clone().__toPixels();
      const piece = area.clone().__offset(-x, -y);
      const copy = bitmaps.popBuffer(width, height, bitmap._transparent);
      copy.__paint((ctx) => ctx.translate(-x, -y).drawImage(bitmap, false, false, false));
      this.__drawSingleImage(copy, pixelSnapping, smoothing, withProgram, piece, lookup, tile);
      copy.dispose();
      return;
    }
    target?.__painted();
    this.__drawImageCount++;
    this.__drawSingleCount++;

    const readsTarget = this.readsTarget(withProgram);
    const m = this.quad;
    this.setQuad(area, pixelSnapping, smoothing, tile !== null);
    if (readsTarget) this.copyBackdrop(m);
    const toX = 2 / device.targetWidth;
    const toY = -2 / device.targetHeight;
    setAffine(this.position, m.a * toX, m.b * toY, m.c * toX, m.d * toY, m.tx * toX - 1, m.ty * toY + 1);
    const { __width: width, __height: height } = texture;
    const color = this.__colorTransform;
    const isTransformed = isColored(color);
    const customProgram = withProgram ? this.__program : null;
    const isInTexels = !customProgram && !tile;
    const offset = smoothing ? 0 : TEXEL_OFFSET;
    if (isInTexels) setAffine(this.source, area.width, 0, 0, area.height, area.x + offset, area.y + offset);
    else setAffine(this.source, area.width / width, 0, 0, area.height / height, area.x / width, area.y / height);
    if (customProgram) device.setProgram(customProgram);
    else if (readsTarget) device.setProgram(this.programs.forBlend(lookup));
    else device.setProgram(this.programs.forSingle(lookup, isTransformed));
    this.bindBlendMode(readsTarget ? BlendMode.DISABLED : this.blendModeOn(target));
    this.bindTexture(0, texture, smoothing);
    if (readsTarget) this.bindTexture(1, this.backdrop, smoothing);
    else if (texture1) this.bindTexture(1, texture1, smoothing);
    if (texture2) this.bindTexture(2, texture2, smoothing);

    device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.POSITION, this.position);
    if (tile) {
      const { a, b, c, d, tx, ty } = tile;
      setAffine(this.tile, a, b, c, d, tx + offset / area.width, ty + offset / area.height);
      device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.UV, this.tile);
      device.setProgramConstantsFromFloat32Array(FRAGMENT, Fragment.SOURCE, this.source);
      this.setPair(FRAGMENT, Fragment.HALF_TEXEL, 0.5 / area.width, 0.5 / area.height);
    } else device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.UV, this.source);
    if (isInTexels) {
      // Without this limit, `TEXEL_OFFSET` could make the last row or column show pixels next to the region.
      const right = smoothing ? bitmap.__usedWidth : Math.ceil(area.x + area.width);
      const bottom = smoothing ? bitmap.__usedHeight : Math.ceil(area.y + area.height);
      this.setPair(FRAGMENT, Fragment.SOURCE, right - 0.5, bottom - 0.5);
      this.numbers[2] = smoothing ? 1 : 0;
      this.setPair(FRAGMENT, Fragment.HALF_TEXEL, 1 / width, 1 / height);
    }
    if (readsTarget) {
      device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.BACKDROP, this.backdropUV);
      if (!customProgram) this.setPair(FRAGMENT, Fragment.MODE, this.__blendMode, 0);
    }
    if (isTransformed || (readsTarget && !customProgram)) this.setColor(color);
    this.quads.drawUnitSquare();
  }
  /**
   * Returns true if the current blend mode needs a copy of the target's pixels. On the screen, such modes act like the
   * normal one. They also do so if a custom program draws the picture (`withProgram`), except for `SHADER`.
   */
  protected readsTarget(withProgram: boolean): boolean {
    const { __blendMode: mode, __renderToBitmapData: target } = this;
    if (mode <= BlendMode.LAYER || !target) return false;
    return withProgram ? mode === BlendMode.SHADER : readsTarget(mode);
  }
  /** Copies the target's pixels under a quad to `backdrop`. `m` maps the unit square to the quad. */
  private copyBackdrop(m: Matrix): void {
    const device = this.device;
    const { x, y, width, height } = sBounds.__setTo(0, 0, 1, 1).__transform(sBounds, m);
    const left = clamp(Math.floor(x) - 1, 0, device.targetWidth - 1);
    const top = clamp(Math.floor(y) - 1, 0, device.targetHeight - 1);
    const right = clamp(Math.ceil(x + width) + 1, left + 1, device.targetWidth);
    const bottom = clamp(Math.ceil(y + height) + 1, top + 1, device.targetHeight);
    let backdrop = this.backdrop;
    if (!backdrop || backdrop.__width < right - left || backdrop.__height < bottom - top) {
      const size = getNextPowerOfTwo(Math.max(right - left, bottom - top, backdrop?.__width ?? 0));
      backdrop?.dispose();
      backdrop = device.createTexture(size, size, WContext3DTextureFormat.BGRA, false);
      this.backdrop = backdrop;
    }
    backdrop.copyFromTarget(left, top, right - left, bottom - top);
    const toU = 1 / backdrop.__width;
    const toV = 1 / backdrop.__height;
    setAffine(this.backdropUV, m.a * toU, m.b * toV, m.c * toU, m.d * toV, (m.tx - left) * toU, (m.ty - top) * toV);
  }
  private setColor(c: ColorTransform): void {
    const values = this.numbers;
    values[0] = multiplier(c.redMultiplier);
    values[1] = multiplier(c.greenMultiplier);
    values[2] = multiplier(c.blueMultiplier);
    values[3] = multiplier(c.alphaMultiplier);
    this.device.setProgramConstantsFromFloat32Array(FRAGMENT, Fragment.MULTIPLIER, values);
    values[0] = c.redOffset / 255;
    values[1] = c.greenOffset / 255;
    values[2] = c.blueOffset / 255;
    values[3] = c.alphaOffset / 255;
    this.device.setProgramConstantsFromFloat32Array(FRAGMENT, Fragment.OFFSET, values);
  }
  protected setPair(type: WContext3DProgramType, register: int, x: number, y: number): void {
    const values = this.numbers;
    values[0] = x;
    values[1] = y;
    this.device.setProgramConstantsFromFloat32Array(type, register, values);
  }
  protected bindTexture(unit: int, texture: WTexture | null, smoothing: boolean): void {
    this.device.setSamplerStateAt(unit, CLAMP, smoothing ? LINEAR : NEAREST, MIPNONE);
    this.device.setTextureAt(unit, texture);
  }
  protected bindBlendMode(mode: int): void {
    const [source, destination, equation, sourceAlpha, destinationAlpha, equationAlpha] = blendFactors(mode);
    this.device.setBlendFactorsSeparate(source, destination, equation, sourceAlpha, destinationAlpha, equationAlpha);
  }
  /**
   * Returns the blend mode to use on `target`. This is the current one, except that `ALPHA` and `ERASE` are replaced on
   * opaque bitmaps: by variants that don't change the bitmap's alpha.
   */
  protected blendModeOn(target: BitmapStore | null): int {
    const mode = this.__blendMode;
    if (!target || target._transparent) return mode;
    if (mode === BlendMode.ALPHA) return BlendMode.ALPHA_RGB;
    return mode === BlendMode.ERASE ? BlendMode.ERASE_RGB : mode;
  }
  /**
   * Returns the area of the bitmap to draw, in bitmap pixels: the region, limited to the bitmap, or the whole bitmap.
   */
  protected setArea(bitmap: BitmapStore, region: Rectangle | null): Rectangle {
    const width = bitmap.__usedWidth;
    const height = bitmap.__usedHeight;
    if (!region) return this.area.__setTo(0, 0, width, height);
    const x = clamp(region.x, 0, width);
    const y = clamp(region.y, 0, height);
    const right = clamp(region.x + Math.max(region.width, 0), 0, width);
    const bottom = clamp(region.y + Math.max(region.height, 0), 0, height);
    return this.area.__setTo(x, y, right - x, bottom - y);
  }
  /**
   * Returns the clip rectangle, or `NO_CLIP` if it has no effect, so that the picture can share a batch with unclipped
   * ones.
   */
  protected clipOf(area: Rectangle): Rectangle {
    const { __clipRect: clip, __matrix: m } = this;
    if (clip.isEmpty()) return NO_CLIP;
    if (m.a !== 1 || m.b !== 0 || m.c !== 0 || m.d !== 1) return clip;
    const x = Math.max(m.tx, 0);
    const y = Math.max(m.ty, 0);
    // These edges aren't limited to the size of the target, because a picture that extends beyond it must stay clipped:
    // the target's texture may be larger, and filters would read what is drawn there.
    const right = m.tx + area.width;
    const bottom = m.ty + area.height;
    const isWhole = clip.x === x && clip.y === y && clip.width === right - x && clip.height === bottom - y;
    return isWhole ? NO_CLIP : clip;
  }
  /**
   * Sets `quad`, which maps the unit square to pixels of the target. `fillsUnitSquare`: true if the current
   * matrix maps the unit square already, false if it maps pixels of the area.
   */
  protected setQuad(area: Rectangle, pixelSnapping: boolean, smoothing: boolean, fillsUnitSquare = false): void {
    const { a, b, c, d, tx, ty } = this.__matrix;
    const width = fillsUnitSquare ? 1 : area.width;
    const height = fillsUnitSquare ? 1 : area.height;
    const m = this.quad.__setTo(a * width, b * width, c * height, d * height, tx, ty);
    if (pixelSnapping) snapTransform(m);
    else if (!smoothing) alignTransform(m);
  }

  static {
    define(this, 'flash.__native.renderer.webgl::WGLRender2D', { plain: true });
  }
}

export const NO_CLIP = new Rectangle();
const sBounds = new Rectangle();
const sInverse = new Matrix();
const clamp = (v: number, min: number, max: number): number => Math.max(min, Math.min(v, max));

/** Creates a 4 × 4 matrix in column-major order. `setAffine` copies a 2D matrix into it. */
const identity = () => new Float32Array([1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1]);
function setAffine(target: Float32Array, a: number, b: number, c: number, d: number, tx: number, ty: number): void {
  target[0] = a;
  target[1] = b;
  target[4] = c;
  target[5] = d;
  target[12] = tx;
  target[13] = ty;
}
