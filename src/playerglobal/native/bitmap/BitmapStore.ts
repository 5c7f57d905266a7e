import { ASError, type int, logFailure, toNumber, type uint } from '../../../kernel/asc';
import type { Graphics } from '../../display/Graphics';
import type { Matrix } from '../../geom/Matrix';
import type { ByteArray } from '../../utils/ByteArray';
import { current } from '../now';
import type { DynamicAtlasEntry } from '../renderer/atlas/DynamicAtlasEntry';
import type { Context2D } from '../renderer/Context2D';
import { context } from '../renderer/Context2D';
import { CanvasRenderer } from '../renderer/canvas/CanvasRenderer';
import { WContext3DTextureFormat } from '../renderer3D/enumerations';
import type { PixelFetch } from '../renderer3D/PixelFetch';
import type { WTexture } from '../renderer3D/WTexture';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import { copyRows, fillPixels, type Pixels, type Raster } from './bitmapPixels';
import { readEncoded, uploadCanvas, uploadElement, uploadEncoded, uploadInPieces } from './bitmapSources';

/** Sides of textures are multiples of it. A GPU stores them in tiles of about that size anyway. */
const TILE = 16;
/** Pixels. Reading a picture back takes as long as the GPU needs for so many, and for what it has to do before. */
const MOST_PAINTED = 500;
/** In coarse steps, what changes its size keeps its texture, or finds one that somebody has left. */
export const roomySide = (side: int): int => (side > 512 ? 128 * Math.ceil(side / 128) : getNextPowerOfTwo(side));
/** Grows with each change of a bitmap's pixels, so that the objects that show them look again. */
export const pixels = { changes: 0 };

/**
 * A picture in two places: pixels for the processor, a texture for the GPU. An operation changes one of them and marks the other
 * as stale; it is brought in step when somebody asks for it. Until then the picture may be no more than what it comes from:
 * one colour, a page element, an encoded file or another bitmap.
 */
export abstract class BitmapStore {
  static sBitmapDataUID: int = 0;

  readonly _uid: int = BitmapStore.sBitmapDataUID++;
  /** 0, or the kind of a SystemBitmapData. */
  _type: int = 0;
  /** Null once it is disposed of. */
  _ctx: Context2D | null;
  _width: int;
  _height: int;
  /** The part of a pooled buffer that is in use, else 0. */
  _systemWidth: int = 0;
  _systemHeight: int = 0;
  _transparent: boolean;
  /** Its size goes on changing. */
  __isRoomy = false;
  _invalid = false;

  _pixels: Pixels | null = null;
  _texture: WTexture | null = null;
  /** The pixels are stale. */
  _dirtyPixels = false;
  /** The texture is stale. */
  _dirtyTexture = false;
  /** What the texture lacks was written to the pixels. */
  _modifiedPixels = false;
  /** Grows with each change and each upload. */
  _version: int = 0;

  /** The colour that every pixel is known to have, as straight ARGB. */
  _fillColor: uint | null = 0;
  _element: CanvasImageSource | null = null;
  _encoded: ByteArray | null = null;
  /** One byte for each pixel, as it is or packed. */
  _encodedAlpha: ByteArray | null = null;
  /** The bitmap that this one shows until it is written to. */
  _source: BitmapStore | null = null;

  _atlasEntry: DynamicAtlasEntry | null = null;
  _versionInAtlas: int = -1;
  /** When it came there. */
  _atlasFrame: int = 0;
  /** The picture is nowhere else. */
  private isOnlyInAtlas = false;
  _listenerDispose: ((bitmap: BitmapStore) => void) | null = null;
  private pixelFetch: PixelFetch | null = null;
  /** When the pixels came from elsewhere last. */
  private broughtInFrame: int = -1;
  /** Single pixels that were set in the texture since anything else was drawn there. */
  private paintedPixels: int = 0;
  /** Its texture is being brought in step: what is drawn there changes nothing. */
  private isPreparing = false;
  // frame numbers
  _usedInFrame: int = 0;
  _updatedInFrame: int = 0;
  _requestedInFrame: int = 0;
  _createdInFrame: int = 0;
  _disposedInFrame: int = 0;
  /** How long its texture may lie idle beyond the usual time. */
  _idleFramesMax: int = 0;

  /** Sizes above the limit of textures are cut to it. */
  constructor(width: int, height: int, transparent: boolean) {
    const ctx = current.ctx ?? context.get?.(0) ?? null;
    this._ctx = ctx;
    this._width = Math.min(width, ctx?.maxTextureWidth() ?? width);
    this._height = Math.min(height, ctx?.maxTextureHeight() ?? height);
    this._transparent = transparent;
  }
  /** What a pooled buffer holds may be smaller than the buffer. */
  get __usedWidth(): int {
    return this._systemWidth || this._width;
  }
  get __usedHeight(): int {
    return this._systemHeight || this._height;
  }
  /** Gives up pixels and texture for good. */
  __free(): void {
    this.__disposeTexture();
    this._listenerDispose?.(this);
    this._listenerDispose = null;
    this._width = 0;
    this._height = 0;
    this._ctx = null;
    this._pixels = null;
    this.__forgetSources();
    this._dirtyPixels = false;
    this._dirtyTexture = false;
    this._modifiedPixels = false;
    this._invalid = true;
    this.changed();
  }
  /** Opaque bitmaps take no alpha. */
  __ownColor(color: uint): uint {
    const argb = toNumber(color) >>> 0;
    return this._transparent ? argb : (argb | 0xff000000) >>> 0;
  }
  /** A colour for single pixels. It keeps its alpha, but a colour without any (0xRRGGBB) is opaque in an opaque bitmap: it would be invisible. */
  __givenColor(color: uint): uint {
    const argb = toNumber(color) >>> 0;
    return argb > 0xffffff ? argb : this.__ownColor(argb);
  }

  // the pixels

  /** In step with the texture; of a bitmap that shows another one, the other's. To read only. */
  __getPixels(): Pixels {
    if (this._source) return this._source.__getPixels();
    const pixels = this.__allocPixels();
    if (this._dirtyPixels) this.bringPixels(pixels);
    return pixels;
  }
  /** Apart, as programs ask for the pixels once for each of them. */
  private bringPixels(pixels: Pixels): void {
    if (this._modifiedPixels) throw new ASError('Conflict: texture and pixels async modified.');
    if (this._fillColor !== null) fillPixels(pixels, this._fillColor);
    else if (this.pixelFetch) this.pixelFetch.take();
    else if (this.hasPlainFile()) {
      if (!this.decodeInto(pixels)) return;
    } else this.__render((ctx) => ctx.updatePixelsAtBitmapData(this));
    this.pixelFetch = null;
    this._dirtyPixels = false;
    this.broughtInFrame = current.frame;
  }
  /** One that gives the very pixels, and isn't on the GPU yet. The way there and back takes longer than decoding it. */
  private hasPlainFile(): boolean {
    return this._encoded !== null && !this._texture && (this._encodedAlpha !== null || !this._transparent);
  }
  /** False: no memory left. The next request tries again. */
  private decodeInto(pixels: Pixels): boolean {
    try {
      readEncoded(this, pixels, (this._encoded as ByteArray).__bytes, this._encodedAlpha);
      return true;
    } catch (e) {
      logFailure(e);
      return false;
    }
  }
  /** Whether the pixels are here. If not, they come while other work goes on, for who will need them soon. */
  __fetchPixels(): boolean {
    const bitmap = this._source ?? this;
    if (!bitmap.__isOnGPU()) return true;
    if (bitmap.pixelFetch) return bitmap.pixelFetch.hasArrived;
    bitmap.__render((ctx) => {
      bitmap.pixelFetch = ctx.fetchPixels(bitmap);
    });
    if (!bitmap.pixelFetch) bitmap.__getPixels();
    return !bitmap.pixelFetch;
  }
  /** The pixels would have to be read back from there. */
  __isOnGPU(): boolean {
    return this._dirtyPixels && this.__getFillColor() === null;
  }
  /** Whoever reads pixels between changes has them changed here: each way to the GPU and back takes as long as hundreds of fills. */
  __keepsPixels(): boolean {
    return !this.__isOnGPU() && (this._modifiedPixels || this.broughtInFrame === current.frame);
  }
  /** Sets the pixel at this place of the bytes on the GPU. False: the picture isn't there alone, or should come back for so many. */
  __paintPixel(at: int, argb: uint): boolean {
    if (!this.__isOnGPU() || this.pixelFetch || !this._ctx || this.paintedPixels === MOST_PAINTED) return false;
    const place = at / 4;
    const x = place % this._width;
    const count = this.paintedPixels + 1;
    this.__paint((ctx) => ctx.fillRectSeparate(x, (place - x) / this._width, 1, 1, argb));
    this.paintedPixels = count;
    return true;
  }
  /** As they are. */
  __allocPixels(): Pixels {
    this._pixels ??= new Uint8Array(4 * this._width * this._height);
    return this._pixels;
  }
  __raster(): Raster {
    return { pixels: this.__getPixels(), width: this._width, height: this._height };
  }
  /** Between these two calls the pixels may be written to. */
  __beginModifyPixels(): Pixels {
    this.__consumeSources();
    return this.__getPixels();
  }
  __modify(): Raster {
    return { pixels: this.__beginModifyPixels(), width: this._width, height: this._height };
  }
  __endModifyPixels(): void {
    this._fillColor = null;
    this._modifiedPixels = true;
    this._dirtyTexture = true;
    this.changed();
  }
  private changed(): void {
    if (this.pixelFetch) this.dropFetch();
    this._version++;
    pixels.changes++;
  }
  private dropFetch(): void {
    this.pixelFetch?.dispose();
    this.pixelFetch = null;
  }
  /** New content, copied from the top left corner; what a larger bitmap has beyond it becomes transparent. */
  __fromPixels(pixels: Pixels, width: int, height: int, flip = false): void {
    if (!pixels || !width || !height) return;
    this.__forgetPicture();
    this.__updatePixelsPostProcessing(pixels, width, height, flip);
    this.__endModifyPixels();
  }
  /** The texture's own pixels, read back. */
  __updatePixelsPostProcessing(pixels: Pixels, width: int, height: int, flip = false): void {
    copyRows(
      { pixels: this.__allocPixels(), width: this._width, height: this._height },
      { pixels, width, height },
      flip,
    );
    this._dirtyPixels = false;
  }

  // the texture

  /** In step with the pixels. Whoever draws, clears or fills asks for the target's texture first. */
  __getTexture(): WTexture | null {
    if (this._source) return this._source.__getTexture();
    const texture = this.__createTexture();
    if (!texture) return null;
    this._requestedInFrame = current.frame;
    if (this._dirtyTexture) {
      this._dirtyTexture = false; // what paints the colour asks for the texture again
      if (this._modifiedPixels)
        texture.fragmentUploadFromTypedArray(this.__allocPixels(), 0, 0, this._width, this._height);
      else
        this.__prepare((ctx) => {
          ctx.clear();
          if (this._fillColor) ctx.fillRectSeparate(0, 0, this._width, this._height, this._fillColor);
        });
      this._modifiedPixels = false;
      this._version++;
    }
    return texture;
  }
  /** With `whole`, all of it is about to be replaced. */
  __createTexture(whole = this._element !== null): WTexture | null {
    const ctx = this._ctx;
    if (this._texture || !ctx) return this._texture;
    const width = this.__textureSide(this._width);
    const height = this.__textureSide(this._height);
    const size = [width, height, WContext3DTextureFormat.BGRA, true] as const;
    const recycled = whole ? null : ctx.popTextureFromCache(...size);
    const texture = recycled ?? ctx.createTexture(...size);
    this._texture = texture;
    if (recycled) this.clearRecycled();
    else if (!whole) texture.init();
    this.__textureCreated();
    if (this._element) uploadElement(texture, this._width, this._height, this._element);
    else if (this._encoded) this.decode(texture, this._encoded);
    else if (this.isOnlyInAtlas) {
      this.isOnlyInAtlas = false;
      this.__prepare((ctx) => ctx.drawFromAtlas(this));
    }
    return texture;
  }
  private decode(texture: WTexture, encoded: ByteArray): void {
    try {
      if (this._dirtyPixels) uploadEncoded(this, texture, encoded.__bytes, this._encodedAlpha);
      else texture.fragmentUploadFromTypedArray(this.__allocPixels(), 0, 0, this._width, this._height);
    } catch (e) {
      this.__disposeTexture(); // no memory left: the next request tries again
      throw e;
    }
    this._encoded = null;
    this._encodedAlpha = null;
  }
  /** Its last owner's pixels would show at the edges. */
  private clearRecycled(): void {
    const isStale = this._dirtyTexture;
    this._dirtyTexture = false; // clearing asks for the texture again
    this.__prepare((ctx) => ctx.clear());
    this._dirtyTexture = isStale;
  }
  __textureCreated(): void {
    this._createdInFrame = current.frame;
  }
  __disposeTexture(): void {
    const texture = this._texture;
    if (!texture) return;
    if (!this._ctx?.pushTextureToCache(texture)) texture.dispose();
    this._texture = null;
    this._disposedInFrame = current.frame;
  }
  /** Whether there is something to draw. */
  __hasTexture(): boolean {
    return !this._invalid;
  }
  /** A texture that was needed again soon after it had been dropped may lie idle for longer. */
  __gc(limit: int): void {
    const gap = this._createdInFrame - this._disposedInFrame;
    this._idleFramesMax = this._disposedInFrame > 0 && gap < limit ? Math.max(this._idleFramesMax, gap) : 0;
  }
  /** Its copy there is up to date. */
  __isInAtlas(): boolean {
    return this._versionInAtlas === this._version;
  }
  __use(): this {
    this._usedInFrame = current.frame;
    return this;
  }
  /** It became a target of this frame. */
  __update(): this {
    this._updatedInFrame = current.frame;
    return this;
  }
  __startListeningDispose(listener: (bitmap: BitmapStore) => void): void {
    this._listenerDispose = listener;
  }

  /** Runs with this bitmap as the target. Errors are logged, and the context is left as it was. */
  __render(draw: (ctx: Context2D) => void): void {
    const ctx = this._ctx;
    if (!ctx) return;
    ctx.saveAndReset();
    try {
      draw(ctx.setRenderToBitmapData(this));
    } catch (e) {
      logFailure(e);
    } finally {
      ctx.restore();
    }
  }
  __prepare(draw: (ctx: Context2D) => void): void {
    this.isPreparing = true;
    this.__render(draw);
    this.isPreparing = false;
  }
  /** For what changes the picture. */
  __paint(draw: (ctx: Context2D) => void): void {
    this.__consumeSources();
    this.__render(draw);
  }
  /** Called by the context with each draw into the texture. */
  __painted(): void {
    if (this.isPreparing) return;
    this._fillColor = null;
    this._dirtyPixels = true;
    this.paintedPixels = 0;
    this.changed();
  }
  /** Gives all pixels one colour. Neither side is touched before somebody needs it. */
  __fill(argb: uint): void {
    this.__forgetPicture();
    this._fillColor = argb;
    this._dirtyPixels = true;
    this._dirtyTexture = true;
    this._modifiedPixels = false;
    this.changed();
  }
  __clean(): void {
    this.__fill(this.__ownColor(0));
  }
  __compareTextureSize(width: int, height: int): boolean {
    const isAsWide = this.__textureSide(width) === this.__textureSide(this._width);
    return isAsWide && this.__textureSide(height) === this.__textureSide(this._height);
  }
  /** The texture has the picture in its top left corner. */
  __textureSide(side: int): int {
    return this.__isRoomy ? roomySide(side) : TILE * Math.ceil(side / TILE);
  }
  /** For a size that its texture fits. Clears it. */
  __resize(width: int, height: int): this {
    if (width !== this._width || height !== this._height) this._pixels = null;
    this._width = width;
    this._height = height;
    this.__clean();
    return this;
  }

  // where the picture comes from

  /** Before a change: the picture becomes this bitmap's own. */
  __consumeSources(): void {
    if (this._source || this._element || this._encoded) this.takePicture();
  }
  private takePicture(): void {
    const source = this._source;
    if (source) {
      this._source = null;
      BitmapStore.__clone(source, this);
    }
    if (!this._element && !this._encoded) return;
    this.__createTexture();
    this.__forgetSources();
  }
  /** Before all of it is replaced: what still waits to be drawn into the old picture must not land on the new one. */
  __forgetPicture(): void {
    if (this._texture) this._ctx?.flush();
    this.__forgetSources();
  }
  __forgetSources(): void {
    this._element = null;
    this._encoded = null;
    this._encodedAlpha = null;
    this._source = null;
    this._fillColor = null;
    this.isOnlyInAtlas = false;
  }
  __getFillColor(): uint | null {
    return this._source ? this._source.__getFillColor() : this._fillColor;
  }
  /** Drawn when somebody needs it. */
  __fromElement(element: CanvasImageSource): this {
    this.__forgetPicture();
    this.__disposeTexture();
    this._element = element;
    return this.__replaced();
  }
  /** Decoded when somebody needs it. */
  __fromEncoded(bytes: ByteArray, alphaBytes: ByteArray | null): this {
    this.__forgetPicture();
    this.__disposeTexture();
    this._encoded = bytes;
    this._encodedAlpha = alphaBytes;
    return this.__replaced();
  }
  __fromGraphics(graphics: Graphics, matrix: Matrix, asMask: boolean, pixelGluing: boolean): this {
    this.__forgetPicture();
    const texture = this.__createTexture(true);
    if (texture)
      uploadCanvas(texture, this._width, this._height, (canvas) =>
        CanvasRenderer.renderGraphics(canvas, graphics, matrix, asMask, pixelGluing),
      );
    return this.__replaced();
  }
  /** The same a few rows at each step: a drawing as large as the screen would take too long for one frame. */
  *__fromGraphicsInPieces(graphics: Graphics, matrix: Matrix): Generator<void> {
    this.__forgetPicture();
    const texture = this.__createTexture(true);
    if (texture)
      yield* uploadInPieces(texture, this._width, this._height, (canvas) =>
        CanvasRenderer.beginPieces(canvas, graphics, matrix),
      );
    this.__replaced();
  }
  /** The same on the shortest way to the screen, for drawings without bitmaps that keep clear of the edges. False: there is no room. */
  __fromGraphicsInAtlas(graphics: Graphics, matrix: Matrix, asMask: boolean): boolean {
    this.__forgetPicture();
    const isDrawn = this._ctx?.drawInAtlas(this, (pen, x, y) =>
      CanvasRenderer.renderGraphicsAt(pen, graphics, matrix, asMask, x, y, this._width, this._height),
    );
    if (!isDrawn) return false;
    this.__disposeTexture();
    this.__replaced();
    this._versionInAtlas = this._version;
    this.isOnlyInAtlas = true;
    return true;
  }
  __replaced(): this {
    this._dirtyTexture = false;
    this._dirtyPixels = true;
    this.changed();
    return this;
  }
  /** The target is new and has the same size and transparency. */
  static __clone<T extends BitmapStore>(source: BitmapStore, target: T): T {
    const from = source._source ?? source;
    const { _fillColor: color, _element: element, _encoded: encoded } = from;
    if (color) target.__fill(color);
    else if (color === 0) return target;
    else if (element) target.__fromElement(element);
    else if (encoded) target.__fromEncoded(encoded, from._encodedAlpha);
    else if (!from._dirtyTexture) target.__paint((ctx) => ctx.drawImage(from, false, false, false));
    else if (from._dirtyPixels) throw new ASError('Texture and pixels are both stale.');
    else target.__fromPixels(from.__allocPixels(), from._width, from._height);
    return target;
  }
  /** The target shows the source's pixels until it is written to. */
  static __clone__lazy<T extends BitmapStore>(source: BitmapStore, target: T): T {
    target._source = source;
    return target;
  }
}
