import { type BitmapData, BitmapKind } from '../../../contracts/bitmap';
import { BlendMode, sBlendModeWithShader } from '../../../contracts/context2d';
import {
  type WContext3D,
  WContext3DClearMask,
  WContext3DMipFilter,
  WContext3DProgramType,
  WContext3DTextureFilter,
  WContext3DTextureFormat,
  WContext3DTriangleFace,
  WContext3DWrapMode,
  type WTexture,
} from '../../../contracts/device';
import { current, debugFlags, filters, statistics } from '../../../contracts/ports';
import { define, type int, logError, trace } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { atlasClock } from '../atlas/atlasClock';
import { DynamicAtlasFloatScheme } from '../atlas/DynamicAtlasFloatScheme';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import { blendFactors } from './blendFactors';
import { isColoured, multiplier } from './colour';
import { type DrawnBranch, DrawnBranches } from './DrawnBranches';
import { hidesDraw } from './debugViews';
import { Fragment, Lookup, Programs, Vertex } from './programs';
import { QuadBatch } from './QuadBatch';
import { alignTransform, snapTransform } from './snapping';
import type { WebGLContext2D } from './WebGLContext2D';

const { VERTEX, FRAGMENT } = WContext3DProgramType;
const { CLAMP } = WContext3DWrapMode;
const { NEAREST, LINEAR } = WContext3DTextureFilter;
const { MIPNONE } = WContext3DMipFilter;
/** Pixels around each picture in the atlas, filled with its edge. */
const BORDER = 3;
/** Side of the atlas by batch level, as a part of the largest texture. */
const ATLAS_PARTS = [0, 1 / 4, 1 / 2, 1, 1];
const HIGH_LEVEL = 3;
const HIGH_LEVEL_SIDE = 4096;
/** Largest picture in an atlas of 4096. */
const LARGEST_PICTURE = 768;

/** A pooled buffer is larger than what it holds. */
export const usedWidth = (bitmap: BitmapData): int => bitmap._systemWidth || bitmap._width;
export const usedHeight = (bitmap: BitmapData): int => bitmap._systemHeight || bitmap._height;

/** What a bitmap's `_versionInAtlas` says once it was drawn alone in that version: the next time it enters the atlas. */
const drawnAlone = (version: int): int => -2 - version;

/**
 * Draws what the context is asked to, with the context's state.
 * Pictures of the atlas wait in a batch until something else is drawn, cleared or read; the rest is drawn one by one.
 */
export class WGLRender2D {
  readonly __filterManager: object | null;
  __drawImageCount: int = 0; // in this frame, as the two below
  __drawBatchCount: int = 0;
  __drawSingleCount: int = 0;
  __atlas: DynamicAtlasFloatScheme | null = null;
  private readonly __programs: Programs;
  private readonly __quads: QuadBatch;
  readonly __branches: DrawnBranches;
  private __batchEnabled = false;
  private __batchLevel: int = HIGH_LEVEL;
  private __renderDebug = false;

  // what the waiting quads have in common
  private __batchTarget: BitmapData | null = null;
  private __batchBlendMode: int = BlendMode.NORMAL_1;
  private readonly __batchClip = new Rectangle();
  private __batchIsColoured = false;

  // of the draw in hand
  private readonly __matrix = new Matrix();
  private readonly __area = new Rectangle(); // the piece of the bitmap
  private readonly __position = identity();
  private readonly __source = identity();
  private readonly __tile = identity();
  private readonly __backdropUV = identity();
  private readonly __numbers = new Float32Array(4);
  /** A copy of what lies under a picture that blends by a program. */
  private __backdrop: WTexture | null = null;

  constructor(
    private readonly __ctx: WebGLContext2D,
    readonly __device: WContext3D,
  ) {
    this.__programs = new Programs(__device);
    this.__quads = new QuadBatch(__device);
    this.__branches = new DrawnBranches(this.__quads);
    this.__filterManager = filters.manager?.(__device.version) ?? null;
    __device.setCulling(WContext3DTriangleFace.NONE);
  }

  // The frame
  batchStart(): void {
    this.__batchEnabled = this.__batchLevel !== 0;
    this.__drawImageCount = this.__drawBatchCount = this.__drawSingleCount = 0;
    this.__renderDebug = debugFlags.renderDebug;
  }
  startFrame(): void {
    this.drawBatch();
    this.__branches.startFrame();
  }
  batchStop(): void {
    this.drawBatch();
    this.__branches.endFrame();
    this.__batchEnabled = false;
    statistics.draw(this.__drawImageCount, this.__drawBatchCount, this.__drawSingleCount);
  }
  batchLevel(level: int): void {
    this.__batchLevel = level;
  }
  frameNumber(frame: int): void {
    this.__device.setFrameNumber(frame);
    atlasClock.frame = frame;
  }
  frameRate(framesPerSecond: number): void {
    this.__device.setFrameRate(framesPerSecond);
    atlasClock.framesPerSecond = framesPerSecond;
  }
  /** What follows in this frame is shown, whatever the debug views hide. */
  endDebugViews(): void {
    this.__renderDebug = false;
  }
  present(): void {
    this.drawBatch();
    this.__device.present();
  }

  // The target as a whole
  clear(red: number, green: number, blue: number, alpha: number): void {
    this.drawBatch();
    this.__branches.singles++;
    if (this.__bindTarget(this.__ctx.__renderToBitmapData, this.__ctx.__clipRect))
      this.__device.clear(red, green, blue, alpha, 1, 0, WContext3DClearMask.COLOR);
  }
  updatePixelsAtBitmapData(bitmap: BitmapData): void {
    this.drawBatch();
    if (this.__bindTarget(this.__ctx.__renderToBitmapData, null)) this.__device.drawToBitmapDataPostProcessing(bitmap);
  }
  /** False: the target is disposed, so nothing may be drawn. */
  private __bindTarget(target: BitmapData | null, clip: Rectangle | null): boolean {
    const texture = target && this.__textureOf(target);
    if (target && !texture) return false;
    if (texture) this.__device.setRenderToTexture(texture);
    else this.__device.setRenderToBackBuffer();
    this.__device.setScissorRectangle(clip && !clip.isEmpty() ? clip : null);
    return true;
  }
  /** A bitmap may have to draw before its texture is up to date: that doesn't wait. */
  private __textureOf(bitmap: BitmapData): WTexture | null {
    const isEnabled = this.__batchEnabled;
    this.__batchEnabled = false;
    const texture = bitmap.__getTexture();
    this.__batchEnabled = isEnabled;
    return texture;
  }

  // Pictures
  drawImage(
    bitmap: BitmapData,
    pixelSnapping: boolean,
    smoothing: boolean,
    withProgram: boolean,
    region: Rectangle | null,
  ): void {
    const ctx = this.__ctx;
    const isPlain = !withProgram && !ctx.__samp1BD && !ctx.__samp2BD && !this.__readsTarget(withProgram);
    if (!this.__batchEnabled || !isPlain || !this.__isInAtlas(bitmap)) {
      this.drawSingleImage(bitmap, pixelSnapping, smoothing, withProgram, region, Lookup.PLAIN, null);
      return;
    }
    const entry = bitmap._atlasEntry;
    const target = ctx.__renderToBitmapData;
    if (!entry || (this.__renderDebug && hidesDraw(this, ctx))) return;
    if (target && !this.__textureOf(target)) return; // each draw asks: so the target knows that it changes
    entry.refresh(bitmap._uid);
    this.__drawImageCount++;
    const area = this.__setArea(bitmap, region);
    this.__openBatch(this.__clipOf(area));
    this.__setMatrix(area, pixelSnapping, smoothing);
    const color = ctx.__colorTransform;
    this.__batchIsColoured ||= isColoured(color);
    const u = entry._posX + BORDER + area.x;
    const v = entry._posY + BORDER + area.y;
    this.__quads.add(this.__matrix, u, v, area.width, area.height, color, smoothing, entry, bitmap._uid);
  }
  /** Makes sure that the waiting quads share target, blend mode and clip with the next one. */
  private __openBatch(clip: Rectangle): void {
    const target = this.__ctx.__renderToBitmapData;
    const mode = this.__blendModeOn(target);
    const quads = this.__quads;
    const isSame =
      this.__batchTarget === target &&
      this.__batchBlendMode === mode &&
      this.__batchClip.__equals(clip) &&
      !quads.isFull;
    if (quads.count && isSame) return;
    this.drawBatch();
    this.__batchTarget = target;
    this.__batchBlendMode = mode;
    this.__batchClip.__copyFrom(clip);
  }
  /** Takes over quads of the last frame, where the batch in hand is of the same kind. */
  repeatBranches(first: DrawnBranch, last: DrawnBranch): boolean {
    const quads = this.__quads;
    if (this.__renderDebug || !this.__batchEnabled || !this.__branches.isInPlace(first, last)) return false;
    const { blendMode, clip, isColoured } = quads.store;
    if (!quads.count) {
      this.__batchTarget = this.__ctx.__renderToBitmapData;
      this.__batchBlendMode = blendMode;
      this.__batchClip.__copyFrom(clip);
    } else if (this.__batchBlendMode !== blendMode || !this.__batchClip.__equals(clip)) return false;
    if (!quads.store.refreshPictures(quads.count, last.end)) return false;
    this.__batchIsColoured ||= isColoured;
    this.__drawImageCount += last.end - quads.count;
    quads.count = last.end;
    return true;
  }
  drawBatch(): void {
    const quads = this.__quads;
    const { count } = quads;
    if (!count) return;
    // closed before anything is bound: a target's texture may be cleared first, and that draws what waits
    const isColoured = this.__batchIsColoured;
    this.__batchIsColoured = false;
    quads.store.blendMode = this.__batchBlendMode;
    quads.store.clip.__copyFrom(this.__batchClip);
    quads.store.isColoured = isColoured;
    quads.upload();
    this.__drawBatchCount++;
    const device = this.__device;
    const atlas = this.__atlas && this.__textureOf(this.__atlas._sysBitmapData);
    if (!atlas || !this.__bindTarget(this.__batchTarget, this.__batchClip)) return;
    this.__bindBlendMode(this.__batchBlendMode);
    device.setProgram(this.__programs.forBatch(isColoured));
    this.__setPair(VERTEX, Vertex.TARGET_SCALE, 2 / device.targetWidth, 2 / device.targetHeight);
    this.__setPair(FRAGMENT, Fragment.ATLAS_SCALE, 1 / atlas.__width, 1 / atlas.__height);
    this.__bindTexture(0, atlas, true);
    quads.draw(count);
  }

  /**
   * Draws by itself: with a program of one's own, repeated or clamped, blended by a program, or what the atlas can't take.
   * Where it repeats or clamps, the context's matrix takes the unit square to the area to fill, and `tile` to the picture.
   */
  drawSingleImage(
    bitmap: BitmapData,
    pixelSnapping: boolean,
    smoothing: boolean,
    withProgram: boolean,
    region: Rectangle | null,
    lookup: Lookup,
    tile: Matrix | null,
  ): void {
    this.drawBatch();
    this.__branches.singles++;
    const ctx = this.__ctx;
    const device = this.__device;
    if (!bitmap.__hasTexture()) return;
    const target = ctx.__renderToBitmapData;
    const texture = this.__textureOf(bitmap);
    const texture1 = ctx.__samp1BD && this.__textureOf(ctx.__samp1BD);
    const texture2 = ctx.__samp2BD && this.__textureOf(ctx.__samp2BD);
    if (!texture || (this.__renderDebug && hidesDraw(this, ctx))) return;
    const area = this.__setArea(bitmap, region);
    if (!this.__bindTarget(target, this.__clipOf(area))) return;
    if (texture === device.getRenderToTexture()) {
      logError('srcBitmapData0 == destBitmapData'); // the GL refuses to read what it writes
      return;
    }
    this.__drawImageCount++;
    this.__drawSingleCount++;

    const readsTarget = this.__readsTarget(withProgram);
    const m = this.__matrix;
    this.__setMatrix(area, pixelSnapping, smoothing, tile !== null);
    if (readsTarget) this.__copyBackdrop(m);
    const toX = 2 / device.targetWidth;
    const toY = -2 / device.targetHeight;
    setAffine(this.__position, m.a * toX, m.b * toY, m.c * toX, m.d * toY, m.tx * toX - 1, m.ty * toY + 1);
    const { __width: width, __height: height } = texture;
    setAffine(this.__source, area.width / width, 0, 0, area.height / height, area.x / width, area.y / height);

    const color = ctx.__colorTransform;
    const isTransformed = isColoured(color);
    const own = withProgram ? ctx.__program : null;
    if (own) device.setProgram(own);
    else if (readsTarget) device.setProgram(this.__programs.forBlend(lookup));
    else device.setProgram(this.__programs.forSingle(lookup, isTransformed));
    this.__bindBlendMode(readsTarget ? BlendMode.DISABLED : this.__blendModeOn(target));
    this.__bindTexture(0, texture, smoothing);
    if (readsTarget) this.__bindTexture(1, this.__backdrop, smoothing);
    else if (texture1) this.__bindTexture(1, texture1, smoothing);
    if (texture2) this.__bindTexture(2, texture2, smoothing);

    device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.POSITION, this.__position);
    if (tile) {
      setAffine(this.__tile, tile.a, tile.b, tile.c, tile.d, tile.tx, tile.ty);
      device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.UV, this.__tile);
      device.setProgramConstantsFromFloat32Array(FRAGMENT, Fragment.SOURCE, this.__source);
      this.__setPair(FRAGMENT, Fragment.HALF_TEXEL, 0.5 / area.width, 0.5 / area.height);
    } else device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.UV, this.__source);
    if (readsTarget) {
      device.setProgramConstantsFromFloat32Array(VERTEX, Vertex.BACKDROP, this.__backdropUV);
      if (!own) this.__setPair(FRAGMENT, Fragment.MODE, ctx.__blendMode, 0);
    }
    if (isTransformed || (readsTarget && !own)) this.__setColor(color);
    this.__quads.drawUnitSquare();
  }
  /** These write the finished pixel, so they need what is there. On the screen itself they blend as the normal mode does. */
  private __readsTarget(withProgram: boolean): boolean {
    const { __blendMode: mode, __renderToBitmapData: target } = this.__ctx;
    if (mode <= BlendMode.LAYER || !target) return false;
    return mode === BlendMode.SHADER || (!withProgram && sBlendModeWithShader.includes(mode));
  }
  /** Copies what lies under the unit square, and sets where the square finds it. */
  private __copyBackdrop(m: Matrix): void {
    const device = this.__device;
    const { x, y, width, height } = sBounds.__setTo(0, 0, 1, 1).__transform(sBounds, m);
    const left = clamp(Math.floor(x) - 1, 0, device.targetWidth - 1);
    const top = clamp(Math.floor(y) - 1, 0, device.targetHeight - 1);
    const right = clamp(Math.ceil(x + width) + 1, left + 1, device.targetWidth);
    const bottom = clamp(Math.ceil(y + height) + 1, top + 1, device.targetHeight);
    let backdrop = this.__backdrop;
    if (!backdrop || backdrop.__width < right - left || backdrop.__height < bottom - top) {
      const size = getNextPowerOfTwo(Math.max(right - left, bottom - top, backdrop?.__width ?? 0));
      backdrop?.dispose();
      backdrop = device.createTexture(size, size, WContext3DTextureFormat.BGRA, false);
      this.__backdrop = backdrop;
    }
    backdrop.copyFromTarget(left, top, right - left, bottom - top);
    const toU = 1 / backdrop.__width;
    const toV = 1 / backdrop.__height;
    setAffine(this.__backdropUV, m.a * toU, m.b * toV, m.c * toU, m.d * toV, (m.tx - left) * toU, (m.ty - top) * toV);
  }
  private __setColor(c: ColorTransform): void {
    const values = this.__numbers;
    values[0] = multiplier(c.redMultiplier);
    values[1] = multiplier(c.greenMultiplier);
    values[2] = multiplier(c.blueMultiplier);
    values[3] = multiplier(c.alphaMultiplier);
    this.__device.setProgramConstantsFromFloat32Array(FRAGMENT, Fragment.MULTIPLIER, values);
    values[0] = c.redOffset / 255;
    values[1] = c.greenOffset / 255;
    values[2] = c.blueOffset / 255;
    values[3] = c.alphaOffset / 255;
    this.__device.setProgramConstantsFromFloat32Array(FRAGMENT, Fragment.OFFSET, values);
  }
  private __setPair(type: WContext3DProgramType, register: int, x: number, y: number): void {
    const values = this.__numbers;
    values[0] = x;
    values[1] = y;
    this.__device.setProgramConstantsFromFloat32Array(type, register, values);
  }
  private __bindTexture(unit: int, texture: WTexture | null, smoothing: boolean): void {
    this.__device.setSamplerStateAt(unit, CLAMP, smoothing ? LINEAR : NEAREST, MIPNONE);
    this.__device.setTextureAt(unit, texture);
  }
  private __bindBlendMode(mode: int): void {
    const [source, destination, equation, sourceAlpha, destinationAlpha, equationAlpha] = blendFactors(mode);
    this.__device.setBlendFactorsSeparate(source, destination, equation, sourceAlpha, destinationAlpha, equationAlpha);
  }
  /** Erasing leaves an opaque target opaque. */
  private __blendModeOn(target: BitmapData | null): int {
    const mode = this.__ctx.__blendMode;
    if (!target || target._transparent) return mode;
    if (mode === BlendMode.ALPHA) return BlendMode.ALPHA_RGB;
    return mode === BlendMode.ERASE ? BlendMode.ERASE_RGB : mode;
  }
  /** The bitmap, or the part of the region that lies on it, in bitmap pixels. */
  private __setArea(bitmap: BitmapData, region: Rectangle | null): Rectangle {
    const width = usedWidth(bitmap);
    const height = usedHeight(bitmap);
    if (!region) return this.__area.__setTo(0, 0, width, height);
    const x = clamp(region.x, 0, width);
    const y = clamp(region.y, 0, height);
    const right = clamp(region.x + Math.max(region.width, 0), 0, width);
    const bottom = clamp(region.y + Math.max(region.height, 0), 0, height);
    return this.__area.__setTo(x, y, right - x, bottom - y);
  }
  /** The context's clip, but none where it cuts off nothing: so an unclipped neighbour can share the batch. */
  private __clipOf(area: Rectangle): Rectangle {
    const { __clipRect: clip, __matrix: m, __renderToBitmapData: target } = this.__ctx;
    if (clip.isEmpty()) return NO_CLIP;
    if (m.a !== 1 || m.b !== 0 || m.c !== 0 || m.d !== 1) return clip;
    const x = Math.max(m.tx, 0);
    const y = Math.max(m.ty, 0);
    const right = Math.min(m.tx + area.width, target ? usedWidth(target) : Number.POSITIVE_INFINITY);
    const bottom = Math.min(m.ty + area.height, target ? usedHeight(target) : Number.POSITIVE_INFINITY);
    const isWhole = clip.x === x && clip.y === y && clip.width === right - x && clip.height === bottom - y;
    return isWhole ? NO_CLIP : clip;
  }
  /** From the unit square to target pixels: the area at its size, or whatever the context's matrix fills. */
  private __setMatrix(area: Rectangle, pixelSnapping: boolean, smoothing: boolean, fillsUnitSquare = false): void {
    const { a, b, c, d, tx, ty } = this.__ctx.__matrix;
    const width = fillsUnitSquare ? 1 : area.width;
    const height = fillsUnitSquare ? 1 : area.height;
    const m = this.__matrix.__setTo(a * width, b * width, c * height, d * height, tx, ty);
    if (pixelSnapping) snapTransform(m);
    else if (!smoothing) alignTransform(m);
  }

  // The atlas
  /** A bitmap that is drawn a second time unchanged is worth its place. */
  private __isInAtlas(bitmap: BitmapData): boolean {
    if (bitmap._updatedInFrame === current.frame || bitmap._type === BitmapKind.BUFFER) return false;
    if (bitmap._atlasEntry && !bitmap._atlasEntry.verify(bitmap._uid)) {
      bitmap._atlasEntry = null;
      bitmap._versionInAtlas = -1;
    }
    if (bitmap._versionInAtlas === bitmap._version) return true;
    if (bitmap._versionInAtlas === drawnAlone(bitmap._version)) return this.addImageToAtlas(bitmap, false);
    if (this.__textureOf(bitmap)) bitmap._versionInAtlas = drawnAlone(bitmap._version);
    return false;
  }
  /** Copies it there. False: there is no room. */
  addImageToAtlas(bitmap: BitmapData, undeletable: boolean): boolean {
    this.__atlas ??= this.__createAtlas();
    const atlas = this.__atlas;
    if (!atlas || !this.__textureOf(bitmap)) return false;
    const width = usedWidth(bitmap);
    const height = usedHeight(bitmap);
    const entry = atlas.selectPos(width + 2 * BORDER, height + 2 * BORDER, bitmap._uid, bitmap._atlasEntry);
    if (!entry) return false;
    entry._undel = undeletable;
    bitmap._atlasEntry = entry;
    bitmap._versionInAtlas = bitmap._version;
    bitmap.__startListeningDispose((b) => atlas.freePos(b._uid, b._atlasEntry));
    const ctx = this.__ctx;
    ctx.saveAndReset().setRenderToBitmapData(atlas._sysBitmapData).blendMode(BlendMode.DISABLED);
    ctx.translate(entry._posX, entry._posY);
    sTile.__setTo(width, 0, 0, height, BORDER, BORDER);
    sFill.__setTo(width + 2 * BORDER, 0, 0, height + 2 * BORDER, 0, 0);
    ctx.drawClamp(bitmap, false, false, sTile, sFill);
    ctx.restore();
    entry._dirty = true;
    return true;
  }
  private __createAtlas(): DynamicAtlasFloatScheme | null {
    const level = this.__batchLevel;
    const largest = this.__device.maxTextureWidth;
    let side = largest * (ATLAS_PARTS[level] ?? 1);
    if (level === HIGH_LEVEL) side = Math.min(side, HIGH_LEVEL_SIDE);
    if (!side) return null;
    const largestPicture = (side / HIGH_LEVEL_SIDE) * LARGEST_PICTURE;
    trace(`[Render] maxWH: ${largest}, atlasWH: ${side}, fragmetMaxWH: ${largestPicture}, level: ${level}`);
    return new DynamicAtlasFloatScheme(0, side, largestPicture);
  }
  static {
    define(this, 'flash.__native.renderer.webgl::WGLRender2D', { plain: true });
  }
}

const NO_CLIP = new Rectangle();
const sBounds = new Rectangle();
const sTile = new Matrix();
const sFill = new Matrix();
const clamp = (v: number, min: number, max: number): number => Math.max(min, Math.min(v, max));

/** A 4 × 4 matrix, by columns, that holds a 2D one. */
const identity = () => new Float32Array([1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1]);
function setAffine(target: Float32Array, a: number, b: number, c: number, d: number, tx: number, ty: number): void {
  target[0] = a;
  target[1] = b;
  target[4] = c;
  target[5] = d;
  target[12] = tx;
  target[13] = ty;
}
