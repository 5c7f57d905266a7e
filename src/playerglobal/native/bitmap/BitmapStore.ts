import { type int, logFailure, toNumber, type uint } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { ByteArray } from '../../utils/ByteArray';
import { current } from '../now';
import { AtlasCopy } from '../renderer/atlas/AtlasCopy';
import { BlendMode } from '../renderer/BlendMode';
import { CanvasRenderer } from '../renderer/canvas/CanvasRenderer';
import type { Drawing } from '../renderer/Drawing';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import type { PixelFetch } from '../renderer3D/PixelFetch';
import type { WTexture } from '../renderer3D/WTexture';
import { getNextPowerOfTwo } from '../utils/getNextPowerOfTwo';
import { copyRows, fillPixels, type Pixels, type SizedPixels } from './bitmapPixels';
import {
  createPattern,
  readEncoded,
  uploadCanvas,
  uploadElement,
  uploadEncoded,
  uploadInPieces,
} from './bitmapSources';

/**
 * The width and height of textures are rounded up to a multiple of this, in pixels. GPUs store textures in tiles of
 * about this size anyway.
 */
const TILE = 16;
/**
 * The number of single pixels that are set on the GPU before the picture is read back and changed on the CPU instead.
 * Reading it back takes about as long as setting so many pixels.
 */
const MAX_PAINTED_PIXELS = 500;
/**
 * Rounds up the width or height of a texture in coarse steps. A bitmap that changes its size can then often keep its
 * texture, or reuse one that another bitmap has released.
 */
const roomySide = (side: int): int => (side > 512 ? 128 * Math.ceil(side / 128) : getNextPowerOfTwo(side));
/**
 * `changes` is incremented whenever any bitmap changes. As long as it stays the same, objects needn't check whether the
 * bitmaps that they show have changed.
 */
export const pixels = { changes: 0 };

/** An image file. `alpha`: a separate alpha channel: one byte for each pixel, plain or compressed with zlib. */
export interface ImageFile {
  readonly kind: 'file';
  readonly bytes: ByteArray;
  readonly alpha: ByteArray | null;
}
/**
 * What the copies of a picture are made from: the colour of all pixels (ARGB that isn't premultiplied), a page element,
 * an image file, or the picture's place in the texture atlas. Null: nothing but the copies is known.
 */
type Source =
  | uint
  | { readonly kind: 'element'; readonly element: CanvasImageSource }
  | ImageFile
  | { readonly kind: 'atlas' }
  | null;
const IN_ATLAS: Source = { kind: 'atlas' };
/** Tells which copies of a picture are out of date. `BOTH`: there is only the source. */
const Stale = { NONE: 0, PIXELS: 1, TEXTURE: 2, BOTH: 3 } as const;

let lastId = 0;

/**
 * A picture with two copies: pixels for the CPU and a texture for the GPU. An operation changes one copy and marks the
 * other as stale; the stale one is updated when it is needed. A new picture may have no copy yet, only a `Source`.
 *
 * The engine uses this class for its own bitmaps, such as rasters, caches and atlases. `BitmapData` adds the public API.
 */
export class BitmapStore {
  readonly _uid: int = ++lastId;
  /** Null once the bitmap is disposed. */
  _ctx: WebGLContext2D | null;
  _width: int;
  _height: int;
  _invalid = false;

  _pixels: Pixels | null = null;
  _texture: WTexture | null = null;
  private stale: int = Stale.NONE;
  /** Incremented when the picture changes. Whoever keeps a copy of it compares this number to see if it is outdated. */
  _version: int = 0;

  /** If this is another bitmap, its pixels and texture are used until this one is changed. */
  _source: Source | BitmapStore = 0;

  readonly __atlasCopy = new AtlasCopy();
  private pixelFetch: PixelFetch | null = null;
  /** The frame in which the pixels were last found stale and updated. */
  private refreshedInFrame: int = -1;
  /** The number of pixels that were set one by one on the GPU since anything else was drawn into the texture. */
  private paintedPixels: int = 0;
  /**
   * True while the texture is being updated. Drawing into the texture then doesn't count as a change of the picture.
   */
  private isPreparing = false;
  /** The frame in which the texture was last used, or a display object was last drawn from this bitmap. */
  _usedInFrame: int = 0;
  /** The frame in which the bitmap was last a render target. */
  _updatedInFrame: int = 0;

  /**
   * Creates a transparent bitmap, or a black one if it can't be transparent. A width or height above the GPU's limit for
   * textures is reduced to that limit. `isRoomy`: makes the texture larger than necessary, for bitmaps that are resized
   * often or used only for a short time. Their textures then fit more sizes, and are reused.
   */
  constructor(
    width: int,
    height: int,
    readonly _transparent = true,
    private readonly isRoomy = false,
  ) {
    const ctx = current.ctx;
    this._ctx = ctx;
    this._width = Math.min(width, ctx?.device.maxTextureWidth ?? width);
    this._height = Math.min(height, ctx?.device.maxTextureHeight ?? height);
    if (!_transparent) this.__clean();
  }
  get rect(): Rectangle {
    return new Rectangle(0, 0, this._width, this._height);
  }
  /** Releases pixels and texture. The bitmap is invalid afterwards. */
  dispose(): void {
    this.disposeTexture();
    if (this.__atlasCopy.entry) this._ctx?.atlas.free(this);
    this._width = 0;
    this._height = 0;
    this._ctx = null;
    this._pixels = null;
    this._source = null;
    this.stale = Stale.NONE;
    this._invalid = true;
    this.changed();
  }
  /** Returns the colour as this bitmap stores it: an opaque bitmap makes it opaque. */
  __ownColor(color: uint): uint {
    const argb = toNumber(color) >>> 0;
    return this._transparent ? argb : (argb | 0xff000000) >>> 0;
  }
  /**
   * Returns the colour that a pixel gets when the application sets it to `color`. It keeps its alpha, except that a
   * colour without alpha (0xRRGGBB) becomes opaque in an opaque bitmap, where it would otherwise be invisible.
   */
  __givenColor(color: uint): uint {
    const argb = toNumber(color) >>> 0;
    return argb > 0xffffff ? argb : this.__ownColor(argb);
  }

  // reading and changing the pixels

  get __hasStalePixels(): boolean {
    return (this.stale & Stale.PIXELS) !== 0;
  }
  private get hasStaleTexture(): boolean {
    return (this.stale & Stale.TEXTURE) !== 0;
  }
  /**
   * Returns the up-to-date pixels, for reading only. A bitmap that shares the picture of another one returns the pixels
   * of the other one.
   */
  __getPixels(): Pixels {
    return this._pixels && !this.__hasStalePixels ? this._pixels : this.refreshPixels();
  }
  /** Updates stale pixels. Kept out of `__getPixels`, which must be short: programs call it for each single pixel. */
  private refreshPixels(): Pixels {
    const { _source: source } = this;
    if (source instanceof BitmapStore) return source.__getPixels();
    const pixels = this.__allocPixels();
    if (!this.__hasStalePixels) return pixels; // a new bitmap is transparent
    if (typeof source === 'number') fillPixels(pixels, source);
    else if (this.pixelFetch) this.pixelFetch.take();
    else if (source?.kind === 'file' && !this._texture && (source.alpha || !this._transparent)) {
      // faster than reading the texture back, but only right if the colours in the file are premultiplied or opaque
      if (!this.decodeInto(pixels, source)) return pixels;
    } else this.__render((ctx) => ctx.readPixels(this));
    this.pixelFetch = null;
    this.stale &= ~Stale.PIXELS;
    this.refreshedInFrame = current.frame;
    return pixels;
  }
  /** Decodes the image file into `pixels`. Returns false if there isn't enough memory. The next call tries again. */
  private decodeInto(pixels: Pixels, { bytes, alpha }: ImageFile): boolean {
    try {
      readEncoded(this, pixels, bytes.__bytes, alpha);
      return true;
    } catch (e) {
      logFailure(e);
      return false;
    }
  }
  /**
   * Called when the pixels will be needed soon. Returns true if they are up to date. If not, starts to read them back
   * from the GPU in the background.
   */
  __fetchPixels(): boolean {
    if (this._source instanceof BitmapStore) return this._source.__fetchPixels();
    if (!this.__isOnGPU()) return true;
    if (this.pixelFetch) return this.pixelFetch.hasArrived;
    this.__render((ctx) => {
      this.pixelFetch = ctx.fetchPixels(this);
    });
    if (!this.pixelFetch) this.__getPixels();
    return !this.pixelFetch;
  }
  /** Returns true if the pixels are stale and would have to be read back from the GPU. */
  __isOnGPU(): boolean {
    return this.__hasStalePixels && this.__getFillColor() === null;
  }
  /**
   * Returns true if a rectangle should be filled in the pixels instead of the texture, because the program also reads
   * pixels in this frame. Each transfer to the GPU and back takes as long as hundreds of fills.
   */
  __shouldFillPixels(): boolean {
    const isUploadDue = this.hasStaleTexture && typeof this._source !== 'number';
    return !this.__isOnGPU() && (isUploadDue || this.refreshedInFrame === current.frame);
  }
  /**
   * Sets a pixel on the GPU. `at`: its offset in the pixel data, in bytes. Returns false without setting it if the
   * pixels are up to date on the CPU, or if so many were set that reading the picture back is faster.
   */
  __paintPixel(at: int, argb: uint): boolean {
    if (!this.__isOnGPU() || this.pixelFetch || !this._ctx || this.paintedPixels === MAX_PAINTED_PIXELS) return false;
    const place = at / 4;
    const x = place % this._width;
    const count = this.paintedPixels + 1;
    this.__paint((ctx) => ctx.fillRectSeparate(x, (place - x) / this._width, 1, 1, argb));
    this.paintedPixels = count;
    return true;
  }
  /** Returns the pixels, which may be stale. Allocates them if necessary. */
  __allocPixels(): Pixels {
    this._pixels ??= new Uint8Array(4 * this._width * this._height);
    return this._pixels;
  }
  __sizedPixels(): SizedPixels {
    return { pixels: this.__getPixels(), width: this._width, height: this._height };
  }
  /** Returns the up-to-date pixels for writing. Call `__endModifyPixels` after the last change. */
  __beginModifyPixels(): Pixels {
    this.__consumeSources();
    return this.__getPixels();
  }
  __modify(): SizedPixels {
    return { pixels: this.__beginModifyPixels(), width: this._width, height: this._height };
  }
  __endModifyPixels(): void {
    this._source = null;
    this.stale = Stale.TEXTURE;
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
  /**
   * Replaces the picture. New pixels that are smaller than the bitmap fill its top left corner; the rest becomes
   * transparent. `flip`: turns them upside down.
   */
  __fromPixels(pixels: Pixels, width: int, height: int, flip = false): this {
    if (!pixels || !width || !height) return this;
    this.__forgetPicture();
    this.__storePixels(pixels, width, height, flip);
    this.__endModifyPixels();
    return this;
  }
  /** Stores a copy of up-to-date pixels, such as those read back from the texture. */
  __storePixels(pixels: Pixels, width: int, height: int, flip = false): void {
    copyRows(
      { pixels: this.__allocPixels(), width: this._width, height: this._height },
      { pixels, width, height },
      flip,
    );
    this.stale &= ~Stale.PIXELS;
  }

  /** Returns a pattern that shows the picture, surrounded by `border` transparent pixels on each side. */
  __createPattern(canvas: CanvasRenderingContext2D, repeat: boolean, border: int = 0): CanvasPattern {
    return createPattern(this, canvas, repeat, border);
  }

  // creating, updating and drawing into the texture

  /** Returns the up-to-date texture. `WebGLContext2D` also calls this before it draws into the bitmap. */
  __getTexture(): WTexture | null {
    if (!this._texture || this.hasStaleTexture) return this.refreshTexture();
    this._usedInFrame = current.frame;
    return this._texture;
  }
  private refreshTexture(): WTexture | null {
    const { _source: source, stale } = this;
    if (source instanceof BitmapStore) return source.__getTexture();
    if (!this._ctx) return null;
    this._usedInFrame = current.frame;
    this.stale &= ~Stale.TEXTURE; // reset first, because drawing into the texture calls `__getTexture` again
    try {
      const isElement = typeof source === 'object' && source?.kind === 'element';
      const texture = this.__createTexture(isElement)!;
      if (stale & Stale.TEXTURE) this.updateTexture(texture, source);
      return texture;
    } catch (e) {
      this.disposeTexture(); // there isn't enough memory; the next call tries again
      this.stale = stale;
      throw e;
    }
  }
  private updateTexture(texture: WTexture, source: Source): void {
    const { _width: width, _height: height } = this;
    if (typeof source === 'number') {
      this.__prepare((ctx) => {
        ctx.clear();
        if (source) ctx.fillRectSeparate(0, 0, width, height, source);
      });
    } else if (!this.__hasStalePixels) texture.fragmentUploadFromTypedArray(this.__allocPixels(), 0, 0, width, height);
    else if (source?.kind === 'element') uploadElement(texture, width, height, source.element);
    else if (source?.kind === 'atlas') this.__prepare((ctx) => ctx.atlas.drawRasterised(ctx, this));
    else if (source) uploadEncoded(this, texture, source.bytes.__bytes, source.alpha);
  }
  /**
   * Returns the texture, which is created if necessary. Returns null if the bitmap is disposed. `whole`: true if the
   * caller will replace the whole picture, so that a new texture needn't be cleared.
   */
  __createTexture(whole = false): WTexture | null {
    const ctx = this._ctx;
    if (this._texture || !ctx) return this._texture;
    const width = this.__textureSide(this._width);
    const height = this.__textureSide(this._height);
    const recycled = whole ? null : ctx.device.__textureCache.popTexture(width, height);
    this._texture = recycled ?? ctx.device.createTexture(width, height);
    // a texture that another bitmap has released is cleared, or its old pixels would show at the edges of the picture
    if (recycled) this.__prepare((ctx) => ctx.clear());
    else if (!whole) this._texture.init();
    return this._texture;
  }
  private disposeTexture(): void {
    if (this._texture) this._ctx?.device.__textureCache.pushTexture(this._texture);
    this._texture = null;
  }
  /** Disposes the bitmap and its texture. `dispose` would keep the texture for other bitmaps of the same size. */
  __disposeWithTexture(): void {
    this._texture?.dispose();
    this._texture = null;
    this.dispose();
  }
  /** Copies pixels from the memory of the codec module into a part of the texture. */
  __upload(pixels: int, size: int, x: int, y: int, width: int, height: int): void {
    this.__getTexture()?.fragmentUploadFromCPPMemory(pixels, size, x, y, width, height);
    this.__painted();
  }
  /** Releases the texture. It is made again from the source or the pixels when it is needed. */
  __releaseTexture(): void {
    this.disposeTexture();
    this.stale |= Stale.TEXTURE;
  }
  /** Returns true if the texture atlas has an up-to-date copy of the picture. */
  __isInAtlas(): boolean {
    return this.__atlasCopy.version === this._version;
  }
  __use(): void {
    this._usedInFrame = current.frame;
  }
  /** Records that the bitmap became the render target in this frame. */
  __update(): void {
    this._updatedInFrame = current.frame;
  }

  /**
   * Calls `draw` with this bitmap as the render target. Errors are logged, and the state of the context is restored.
   */
  __render(draw: (ctx: WebGLContext2D) => void): void {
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
  __prepare(draw: (ctx: WebGLContext2D) => void): void {
    this.isPreparing = true;
    this.__render(draw);
    this.isPreparing = false;
  }
  /**
   * Like `__render`, but for drawing that changes the picture. If it is shared with another bitmap, it is copied first.
   */
  __paint(draw: (ctx: WebGLContext2D) => void): void {
    this.__consumeSources();
    this.__render(draw);
  }
  /**
   * Called by `WebGLContext2D` each time something is drawn into the texture. Marks the pixels as stale, unless the
   * drawing only brings the texture up to date.
   */
  __painted(): void {
    if (this.isPreparing) return;
    this._source = null;
    this.stale = Stale.PIXELS;
    this.paintedPixels = 0;
    this.changed();
  }
  /** Gives all pixels one colour. Pixels and texture are filled only when they are needed. */
  __fill(argb: uint): this {
    return this.replaceBy(argb);
  }
  __clean(): void {
    this.__fill(this.__ownColor(0));
  }
  __compareTextureSize(width: int, height: int): boolean {
    const isAsWide = this.__textureSide(width) === this.__textureSide(this._width);
    return isAsWide && this.__textureSide(height) === this.__textureSide(this._height);
  }
  /**
   * Converts the width or height of the picture to that of its texture. The picture lies in the top left corner of the
   * texture.
   */
  __textureSide(side: int): int {
    return this.isRoomy ? roomySide(side) : TILE * Math.ceil(side / TILE);
  }
  /**
   * Changes the size and clears the picture. Only for sizes that fit the existing texture: see `__compareTextureSize`.
   */
  __resize(width: int, height: int): this {
    if (width !== this._width || height !== this._height) this._pixels = null;
    this._width = width;
    this._height = height;
    this.__clean();
    return this;
  }

  // setting and loading the source of the picture

  /** Called before each change: a bitmap that shares the picture of another one gets its own copy. */
  __consumeSources(): void {
    const { _source: source } = this;
    if (!(source instanceof BitmapStore)) return;
    this._source = 0; // it has no copies yet, like a new bitmap
    this.copy(source);
  }
  /**
   * Called before the whole picture is replaced. Pending draw calls are run first, or they would draw into the new
   * picture.
   */
  __forgetPicture(): void {
    if (this._texture) this._ctx?.batch.flush();
    this._source = null;
  }
  /** Replaces the picture. The new one is made from `source` when it is needed. */
  private replaceBy(source: Source): this {
    this.__forgetPicture();
    this._source = source;
    this.stale = Stale.BOTH;
    this.changed();
    return this;
  }
  /** Returns what the picture can be made from, also if it is the picture of another bitmap. */
  __getSource(): Source {
    return this._source instanceof BitmapStore ? this._source.__getSource() : this._source;
  }
  /** Returns the colour that all pixels have, or null if they differ or their colours aren't known. */
  __getFillColor(): uint | null {
    const source = this.__getSource();
    return typeof source === 'number' ? source : null;
  }
  /** Shows a page element, such as an image or a canvas. It is uploaded to the texture at first use. */
  __fromElement(element: CanvasImageSource): this {
    this.replaceBy({ kind: 'element', element }).disposeTexture();
    return this;
  }
  /** Shows an image file, which is decoded at first use. `alpha`: see `ImageFile`. */
  __fromEncoded(bytes: ByteArray, alpha: ByteArray | null): this {
    this.replaceBy({ kind: 'file', bytes, alpha }).disposeTexture();
    return this;
  }
  /**
   * Replaces the picture with a vector drawing, which is rasterised at once. `pixelGluing`: see
   * `CanvasRenderer.renderGraphics`.
   */
  __fromGraphics(drawing: Drawing, matrix: Matrix, asMask: boolean, pixelGluing: boolean): this {
    this.__forgetPicture();
    const texture = this.__createTexture(true);
    if (texture)
      uploadCanvas(texture, this._width, this._height, (canvas) =>
        CanvasRenderer.renderGraphics(canvas, drawing, matrix, asMask, pixelGluing),
      );
    return this.__replaced();
  }
  /**
   * Like `__fromGraphics`, but draws a few rows in each step: a drawing as large as the screen would take too long for
   * one frame.
   */
  *__fromGraphicsInPieces(drawing: Drawing, matrix: Matrix): Generator<void> {
    this.__forgetPicture();
    const texture = this.__createTexture(true);
    if (texture)
      yield* uploadInPieces(texture, this._width, this._height, (canvas) =>
        CanvasRenderer.beginPieces(canvas, drawing, matrix),
      );
    this.__replaced();
  }
  /**
   * Like `__fromGraphics`, but draws directly into the texture atlas. Only for drawings that contain no bitmaps and
   * don't touch the edges of this bitmap. Returns false if the atlas has no room.
   */
  __fromGraphicsInAtlas(drawing: Drawing, matrix: Matrix, asMask: boolean): boolean {
    this.__forgetPicture();
    this.__replaced();
    const isDrawn = this._ctx?.atlas.rasterise(this, (pen, x, y) =>
      CanvasRenderer.renderGraphicsAt(pen, drawing, matrix, asMask, x, y, this._width, this._height),
    );
    if (!isDrawn) return false;
    this.disposeTexture();
    this._source = IN_ATLAS;
    this.stale = Stale.BOTH;
    return true;
  }
  __replaced(): this {
    this.stale = Stale.PIXELS;
    this.changed();
    return this;
  }
  /** Replaces the picture with that of `source`, a bitmap of the same size. */
  private copy(source: BitmapStore): void {
    const from = source.__getSource();
    if (typeof from === 'number' || (source.stale === Stale.BOTH && from !== IN_ATLAS)) this.replaceBy(from);
    else if (source.stale === Stale.TEXTURE) this.__fromPixels(source.__allocPixels(), source._width, source._height);
    else this.__paint((ctx) => ctx.blendMode(BlendMode.DISABLED).drawImage(source, false));
  }
  /** Copies the picture of `source` into this new bitmap of the same size. */
  __clone(source: BitmapStore): this {
    if (source._source instanceof BitmapStore) return this.__share(source._source);
    this.copy(source);
    return this;
  }
  /** Makes a new bitmap show the picture of `source`, including its later changes, until the new bitmap is changed. */
  __share(source: BitmapStore): this {
    this._source = source;
    this.stale = Stale.NONE;
    return this;
  }
}

/** Returns a transparent or black bitmap that is only needed for a short time. The next one may reuse its texture. */
export const createBuffer = (width: int, height: int, transparent = true): BitmapStore =>
  new BitmapStore(width, height, transparent, true);
/** Returns `old`, resized and cleared, if its texture fits. Otherwise disposes of it and returns a new bitmap. */
export function reuseBitmap(old: BitmapStore | null, width: int, height: int): BitmapStore {
  if (old?.__compareTextureSize(width, height)) return old.__resize(width, height);
  old?.dispose();
  return new BitmapStore(width, height, true, old !== null);
}
