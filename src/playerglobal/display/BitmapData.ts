import type { DynamicAtlasEntry, WebGLContext2D } from '../../contracts/context2d';
import { WContext3DTextureFormat, type WTexture } from '../../contracts/device';
import type { Bitmap, BitmapFilter, DisplayObject } from '../../contracts/display';
import type { CacheDisplayObject, Graphics } from '../../contracts/graphics';
import { bitmaps, context, current, pixels as shown } from '../../contracts/ports';
import {
  ArgumentError,
  ASError,
  ASTypeError,
  define,
  type int,
  logFailure,
  strict,
  toNumber,
  type uint,
} from '../../kernel/asc';
import { ColorTransform } from '../geom/ColorTransform';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { BlendMode } from '../native/format/swf/data/consts/BlendMode';
import { CanvasRenderer } from '../native/renderer/canvas/CanvasRenderer';
import { getNextPowerOfTwo } from '../native/utils/getNextPowerOfTwo';
import { ByteArray } from '../utils/ByteArray';
import { Vector$Number, Vector$uint, Vector$Vector$Number } from '../vec/Vector';
import { applyFilter, copyRegion, copyThrough, drawInto, drawObject } from './bitmapDrawing';
import { colorFilter, noiseFilter, type PerlinNoiseFilter, perlinNoiseFilter } from './bitmapFilters';
import {
  Channel,
  comparisons,
  copyChannel,
  dissolve,
  floodFill,
  merge,
  type Palette,
  paintWhere,
  paletteMap,
} from './bitmapOperations';
import { copyRows, fillPixels, type Pixels, type Raster, readPixel, writeColor, writePixel } from './bitmapPixels';
import { colorBounds, countValues, difference, hasAlpha, overlap, readArea, writeArea } from './bitmapQueries';
import { landing, type Region, sourceRegion } from './bitmapRegions';
import { createPattern, encode, uploadCanvas, uploadElement, uploadEncoded } from './bitmapSources';
import { IBitmapDrawable } from './GraphicsData';

const missing = (name: string): Error => new ASTypeError(`Parameter ${name} must be non-null.`, 2007);
/** What all operations between two bitmaps begin with. */
function checkSource(source: BitmapData, rect: Rectangle, point: Point): void {
  if (!strict(source, BitmapData)) throw missing('sourceBitmapData');
  if (!strict(rect, Rectangle)) throw missing('sourceRect');
  if (!strict(point, Point)) throw missing('destPoint');
}
/** Cuts fractions off. */
const wholePixels = ({ x, y, width, height }: Rectangle): Rectangle =>
  new Rectangle(Math.trunc(x), Math.trunc(y), Math.max(Math.trunc(width), 0), Math.max(Math.trunc(height), 0));

/**
 * A picture in two places: pixels for the processor, a texture for the GPU. An operation changes one of them and marks the other
 * as stale; it is brought in step when somebody asks for it. Until then the picture may be no more than what it comes from:
 * one colour, a page element, an encoded file or another bitmap.
 */
export class BitmapData implements IBitmapDrawable {
  static sBitmapDataUID: int = 0;

  readonly _uid: int = BitmapData.sBitmapDataUID++;
  /** 0, or the kind of a SystemBitmapData. */
  _type: int = 0;
  /** Null after `dispose`. */
  _ctx: WebGLContext2D | null;
  _width: int;
  _height: int;
  /** Size of the texture, which has the picture in its top left corner. */
  _p2width: int;
  _p2height: int;
  /** The part of a pooled buffer that is in use, else 0. */
  _systemWidth: int = 0;
  _systemHeight: int = 0;
  _transparent: boolean;
  _invalid = false;

  _pixels: Pixels | null = null;
  _texture: WTexture | null = null;
  /** The pixels are stale. */
  _dirtyPixels = false;
  /** The texture is stale. */
  _dirtyTexture = false;
  /** What the texture lacks was written to the pixels. */
  _modifiedPixels = false;
  /** Who shows it must redraw; it clears this after drawing. */
  _dirtyDisplayObject = false;
  /** Grows with each change and each upload. */
  _version: int = 0;

  /** The colour that every pixel is known to have, as straight ARGB. */
  _fillColor: uint | null = 0;
  _element: CanvasImageSource | null = null;
  _encoded: ByteArray | null = null;
  /** One byte for each pixel, as it is or packed. */
  _encodedAlpha: ByteArray | null = null;
  /** The bitmap that this one shows until it is written to. */
  _source: BitmapData | null = null;

  _atlasEntry: DynamicAtlasEntry | null = null;
  _versionInAtlas: int = -1;
  _listenerDispose: ((bitmap: BitmapData) => void) | null = null;
  /** Its texture is being brought in step: what is drawn there changes nothing. */
  _isPreparing = false;
  // frame numbers
  _usedInFrame: int = 0;
  _updatedInFrame: int = 0;
  _requestedInFrame: int = 0;
  _createdInFrame: int = 0;
  _disposedInFrame: int = 0;
  /** How long its texture may lie idle beyond the usual time. */
  _idleFramesMax: int = 0;
  _perlinNoiseFilter: PerlinNoiseFilter | null = null;

  /** Sizes above the limit of textures are cut to it. Without `fill` the colour does not count. */
  constructor(width: int, height: int, transparent = true, fillColor: uint = 0xffffffff, fill = true) {
    const w = toNumber(width) | 0;
    const h = toNumber(height) | 0;
    if (w <= 0 || h <= 0) throw new ArgumentError('Invalid BitmapData', 2015);
    const ctx = current.ctx ?? context.get?.(0) ?? null;
    this._ctx = ctx;
    this._width = Math.min(w, ctx?.maxTextureWidth() ?? w);
    this._height = Math.min(h, ctx?.maxTextureHeight() ?? h);
    this._p2width = getNextPowerOfTwo(this._width);
    this._p2height = getNextPowerOfTwo(this._height);
    this._transparent = Boolean(transparent);
    const color = this.__ownColor(fillColor);
    if (fill && color) this.__fill(color);
  }

  get width(): int {
    return this._width;
  }
  get height(): int {
    return this._height;
  }
  get transparent(): boolean {
    return this._transparent;
  }
  get rect(): Rectangle {
    return new Rectangle(0, 0, this._width, this._height);
  }
  get textureRect(): Rectangle {
    return new Rectangle(0, 0, this._p2width, this._p2height);
  }
  lock(): void {}
  unlock(_changeRect: Rectangle | null = null): void {}
  clone(): BitmapData {
    return BitmapData.__clone(this, new BitmapData(this._width, this._height, this._transparent, 0, false));
  }
  dispose(): void {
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
    this.__changed();
  }
  toString(): string {
    return '[object BitmapData]';
  }

  // single pixels; outside the bitmap they read 0 and are not written

  getPixel(x: int, y: int): uint {
    return this.getPixel32(x, y) & 0xffffff;
  }
  getPixel32(x: int, y: int): uint {
    const at = this.__placeOf(x, y);
    return at < 0 ? 0 : readPixel(this.__getPixels(), at);
  }
  /** Keeps the pixel's alpha. */
  setPixel(x: int, y: int, color: uint): void {
    const at = this.__placeOf(x, y);
    if (at < 0) return;
    const pixels = this.__beginModifyPixels();
    writeColor(pixels, at, toNumber(color) >>> 0, pixels[at + 3] as int);
    this.__endModifyPixels();
  }
  setPixel32(x: int, y: int, color: uint): void {
    const at = this.__placeOf(x, y);
    if (at < 0) return;
    writePixel(this.__beginModifyPixels(), at, toNumber(color) >>> 0);
    this.__endModifyPixels();
  }
  __placeOf(x: int, y: int): int {
    const column = toNumber(x) | 0;
    const row = toNumber(y) | 0;
    const isInside = column >= 0 && column < this._width && row >= 0 && row < this._height;
    return isInside ? 4 * (row * this._width + column) : -1;
  }

  // changes made on the GPU

  fillRect(rect: Rectangle, color: uint): void {
    if (!strict(rect, Rectangle)) throw missing('rect');
    const area = wholePixels(rect).__intersectInPlace(this.rect);
    if (area.isEmpty()) return;
    const argb = this.__ownColor(color);
    if (area.width === this._width && area.height === this._height) this.__fill(argb);
    else this.__paint((ctx) => ctx.fillRect(area, argb));
  }
  /** Blends where the source can be transparent and this bitmap can't; else it replaces, unless told to blend. */
  copyPixels(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    alphaBitmapData: BitmapData | null = null,
    alphaPoint: Point | null = null,
    mergeAlpha = false,
  ): void {
    const region = this.__landing(sourceBitmapData, sourceRect, destPoint);
    if (!region) return;
    const alpha = strict(alphaBitmapData, BitmapData);
    const isBlended = mergeAlpha || (sourceBitmapData._transparent && !this._transparent);
    if (!alpha?._transparent) copyRegion(this, sourceBitmapData, region, isBlended);
    else copyThrough(this, sourceBitmapData, region, isBlended || !sourceBitmapData._transparent, alpha, alphaPoint);
  }
  /** What is uncovered keeps its old pixels. */
  scroll(x: int, y: int): void {
    const region = { x: 0, y: 0, width: this._width, height: this._height, dx: toNumber(x) | 0, dy: toNumber(y) | 0 };
    const moved = landing(region, this);
    if (moved && (region.dx || region.dy)) copyRegion(this, this, moved, false);
  }
  applyFilter(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    filter: BitmapFilter | null,
  ): void {
    checkSource(sourceBitmapData, sourceRect, destPoint);
    const region = sourceRegion(sourceBitmapData, sourceRect, destPoint);
    if (region && filter) applyFilter(this, sourceBitmapData, region, filter);
  }
  generateFilterRect(sourceRect: Rectangle, filter: BitmapFilter): Rectangle {
    if (!strict(sourceRect, Rectangle)) throw missing('sourceRect');
    if (!filter) throw missing('filter');
    filter.__init(this._ctx);
    return filter.__bounds(sourceRect.clone()).__inflateCeil(0, 0);
  }
  colorTransform(rect: Rectangle, colorTransform: ColorTransform): void {
    if (!strict(rect, Rectangle)) throw missing('rect');
    if (!strict(colorTransform, ColorTransform)) throw missing('colorTransform');
    this.applyFilter(this, rect, new Point(rect.x, rect.y), colorFilter(colorTransform));
  }
  noise(randomSeed: int, low: uint = 0, high: uint = 255, channelOptions: uint = 7, grayScale = false): void {
    const settings = {
      randomSeed: toNumber(randomSeed) | 0,
      low: toNumber(low) >>> 0,
      high: toNumber(high) >>> 0,
      channelOptions: toNumber(channelOptions) >>> 0,
      grayScale: Boolean(grayScale),
      transparent: this._transparent,
    };
    this.applyFilter(this, this.rect, new Point(), noiseFilter(settings));
  }
  perlinNoise(
    baseX: number,
    baseY: number,
    numOctaves: uint,
    randomSeed: int,
    stitch: boolean,
    fractalNoise: boolean,
    channelOptions: uint = 7,
    grayScale = false,
    offsets: Point[] | null = null,
  ): void {
    this._perlinNoiseFilter ??= perlinNoiseFilter();
    this._perlinNoiseFilter.__init(this._ctx);
    this._perlinNoiseFilter.__set(
      toNumber(baseX),
      toNumber(baseY),
      toNumber(numOctaves) >>> 0,
      toNumber(randomSeed) | 0,
      Boolean(stitch),
      Boolean(fractalNoise),
      toNumber(channelOptions) >>> 0,
      Boolean(grayScale),
      offsets,
    );
    this.applyFilter(this, this.rect, new Point(), this._perlinNoiseFilter);
  }
  draw(
    source: IBitmapDrawable,
    matrix: Matrix | null = null,
    colorTransform: ColorTransform | null = null,
    blendMode: string | null = null,
    clipRect: Rectangle | null = null,
    smoothing = false,
  ): void {
    this.drawWithQuality(source, matrix, colorTransform, blendMode, clipRect, smoothing);
  }
  drawWithQuality(
    source: IBitmapDrawable,
    matrix: Matrix | null = null,
    colorTransform: ColorTransform | null = null,
    blendMode: string | null = null,
    clipRect: Rectangle | null = null,
    smoothing = false,
    _quality: string | null = null,
  ): void {
    this.__drawWithQuality(
      strict(source, IBitmapDrawable) as BitmapData | DisplayObject,
      strict(matrix, Matrix),
      strict(colorTransform, ColorTransform),
      BlendMode.AMF[`${blendMode}`],
      strict(clipRect, Rectangle),
      Boolean(smoothing),
    );
  }

  // changes made on the processor

  copyChannel(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    sourceChannel: uint,
    destChannel: uint,
  ): void {
    const region = this.__landing(sourceBitmapData, sourceRect, destPoint);
    const target = toNumber(destChannel) >>> 0;
    if (!region || (target === Channel.ALPHA && !this._transparent)) return;
    copyChannel(this.__modify(), sourceBitmapData.__raster(), region, toNumber(sourceChannel) >>> 0, target);
    this.__endModifyPixels();
  }
  merge(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    redMultiplier: uint,
    greenMultiplier: uint,
    blueMultiplier: uint,
    alphaMultiplier: uint,
  ): void {
    const region = this.__landing(sourceBitmapData, sourceRect, destPoint);
    if (!region) return;
    merge(this.__modify(), sourceBitmapData.__raster(), region, [
      toNumber(redMultiplier) >>> 0,
      toNumber(greenMultiplier) >>> 0,
      toNumber(blueMultiplier) >>> 0,
      toNumber(alphaMultiplier) >>> 0,
    ]);
    this.__endModifyPixels();
  }
  paletteMap(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    redArray: Palette = null,
    greenArray: Palette = null,
    blueArray: Palette = null,
    alphaArray: Palette = null,
  ): void {
    const region = this.__landing(sourceBitmapData, sourceRect, destPoint);
    if (!region) return;
    const palettes = [redArray, greenArray, blueArray, alphaArray];
    paletteMap(this.__modify(), sourceBitmapData.__raster(), region, palettes);
    this.__endModifyPixels();
  }
  /** Answers how many pixels it wrote. */
  threshold(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    operation: string,
    threshold: uint,
    color: uint = 0,
    mask: uint = 0xffffffff,
    copySource = false,
  ): uint {
    checkSource(sourceBitmapData, sourceRect, destPoint);
    const wanted = sourceRegion(sourceBitmapData, sourceRect, destPoint);
    if (!wanted) return 0;
    const passes = comparisons.get(operation);
    if (!passes) throw new ArgumentError('Parameter 0 is of the incorrect type. Should be type Operation', 2005);
    const region = landing(wanted, this);
    if (!region) return 0;
    const written = paintWhere(
      this.__modify(),
      sourceBitmapData.__raster(),
      region,
      passes,
      toNumber(threshold) >>> 0,
      toNumber(color) >>> 0,
      toNumber(mask) >>> 0,
      Boolean(copySource),
    );
    if (written) this.__endModifyPixels();
    return written;
  }
  /** Answers the seed that goes on with the same pattern. From itself it dissolves into the colour. */
  pixelDissolve(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    randomSeed: int = 0,
    numPixels: int = 0,
    fillColor: uint = 0,
  ): int {
    checkSource(sourceBitmapData, sourceRect, destPoint);
    const count = toNumber(numPixels) | 0;
    if (count < 0) throw new ASTypeError('Parameter numPixels must be a non-negative number.', 2027);
    const wanted = sourceRegion(sourceBitmapData, sourceRect, destPoint);
    if (!wanted) return 0;
    const isSelf = sourceBitmapData === this;
    const region = isSelf ? { ...wanted, dx: 0, dy: 0 } : landing(wanted, this);
    if (!region) return 0;
    const seed = dissolve(
      this.__modify(),
      isSelf ? null : sourceBitmapData.__raster(),
      region,
      toNumber(randomSeed) | 0,
      count || Math.trunc((wanted.width * wanted.height) / 30),
      this.__ownColor(fillColor),
    );
    this.__endModifyPixels();
    return seed;
  }
  floodFill(x: int, y: int, color: uint): void {
    const at = this.__placeOf(x, y);
    if (at < 0) return;
    if (floodFill(this.__modify(), at / 4, this.__ownColor(color))) this.__endModifyPixels();
  }
  /** One value for each pixel of the rectangle, row by row. It stops with an error where the bytes end. */
  setPixels(rect: Rectangle, inputByteArray: ByteArray): void {
    const bytes = strict(inputByteArray, ByteArray);
    if (!bytes) throw missing('inputByteArray');
    this.__write(rect, () => bytes.readUnsignedInt());
  }
  /** Where the vector ends, pixels become transparent. */
  setVector(rect: Rectangle, inputVector: Vector$uint): void {
    const vector = strict(inputVector, Vector$uint);
    if (!vector) throw missing('inputVector');
    let i = 0;
    this.__write(rect, () => vector[i++] ?? 0);
  }
  __write(rect: Rectangle, next: () => uint): void {
    if (!strict(rect, Rectangle)) throw missing('rect');
    const area = wholePixels(rect);
    if (area.isEmpty()) return;
    try {
      writeArea(this.__modify(), area, next);
    } finally {
      this.__endModifyPixels();
    }
  }

  // questions

  getPixels(rect: Rectangle): ByteArray {
    const bytes = new ByteArray();
    const values = this.__read(rect);
    bytes.length = 4 * values.length;
    for (const value of values) bytes.writeUnsignedInt(value);
    return bytes;
  }
  copyPixelsToByteArray(rect: Rectangle, data: ByteArray): void {
    const bytes = strict(data, ByteArray);
    if (!bytes) throw missing('data');
    for (const value of this.__read(rect)) bytes.writeUnsignedInt(value);
  }
  getVector(rect: Rectangle): Vector$uint {
    const values = this.__read(rect);
    const vector = new Vector$uint(values.length);
    for (let i = 0; i < values.length; i++) vector[i] = values[i] as uint;
    return vector;
  }
  __read(rect: Rectangle): Uint32Array {
    if (!strict(rect, Rectangle)) throw missing('rect');
    return readArea(this.__raster(), wholePixels(rect));
  }
  /** 0: equal; -3 or -4: another width or height; else a bitmap with the differences. */
  compare(otherBitmapData: BitmapData): BitmapData | int {
    const other = strict(otherBitmapData, BitmapData);
    if (!other) throw missing('otherBitmapData');
    if (other === this) return 0;
    if (other._width !== this._width) return -3;
    if (other._height !== this._height) return -4;
    const result = new BitmapData(this._width, this._height, this._transparent || other._transparent, 0);
    if (!difference(this.__raster(), other.__raster(), result.__modify())) return 0;
    result.__endModifyPixels();
    return result;
  }
  getColorBoundsRect(mask: uint, color: uint, findColor = true): Rectangle {
    const solid = this._transparent ? 0 : 0xff000000;
    const maskBits = (toNumber(mask) | solid) >>> 0;
    const box = colorBounds(this.__raster(), maskBits, (toNumber(color) | solid) >>> 0, Boolean(findColor));
    return new Rectangle(box.x, box.y, box.width, box.height);
  }
  histogram(hRect: Rectangle | null = null): Vector$Vector$Number {
    const counts = countValues(this.__raster(), wholePixels(strict(hRect, Rectangle) ?? this.rect));
    return Vector$Vector$Number.from(counts.map((list) => Vector$Number.from(list))) as Vector$Vector$Number;
  }
  /** Whether the bitmap, placed at the first point, and the second object meet where both are opaque enough. */
  hitTest(
    firstPoint: Point,
    firstAlphaThreshold: uint,
    secondObject: object,
    secondBitmapDataPoint: Point | null = null,
    secondAlphaThreshold: uint = 1,
  ): boolean {
    const first = strict(firstPoint, Point);
    if (!first) throw new ASTypeError('Parameter firstPoint must be non-null', 2007);
    const threshold = toNumber(firstAlphaThreshold) >>> 0;
    const second = (secondObject as Partial<Bitmap> | null)?._bitmapData ?? secondObject;
    if (second instanceof BitmapData) {
      const x = Math.trunc((secondBitmapDataPoint?.x ?? 0) - first.x);
      const y = Math.trunc((secondBitmapDataPoint?.y ?? 0) - first.y);
      const area = new Rectangle(x, y, second._width, second._height);
      return this.__meets(area, threshold, second, toNumber(secondAlphaThreshold) >>> 0);
    }
    const area = new Rectangle(0, 0, 1, 1);
    if (second instanceof Rectangle) area.__copyFrom(second);
    else if (!(second instanceof Point))
      throw new ArgumentError(
        'Parameter 0 is of the incorrect type. Should be type one of the types: Point, Rectangle, Bitmap, BitmapData',
        2005,
      );
    area.x = Math.trunc(second.x - first.x);
    area.y = Math.trunc(second.y - first.y);
    return this.__meets(area, threshold);
  }
  __meets(area: Rectangle, threshold: uint, second: BitmapData | null = null, secondThreshold: uint = 0): boolean {
    const shared = this.rect.__intersectInPlace(area);
    if (shared.isEmpty()) return false;
    const color = this.__getFillColor();
    if (color !== null && color >>> 24 < threshold) return false;
    if (!second) return color !== null || hasAlpha(this.__raster(), shared, threshold);
    return color === null
      ? overlap(this.__raster(), threshold, second.__raster(), area.x, area.y, secondThreshold)
      : hasAlpha(second.__raster(), shared.__offset(-area.x, -area.y), secondThreshold);
  }

  /** What an operation between two bitmaps changes here; null: nothing. */
  __landing(source: BitmapData, rect: Rectangle, point: Point): Region | null {
    checkSource(source, rect, point);
    return landing(sourceRegion(source, rect, point), this);
  }
  /** Opaque bitmaps take no alpha. */
  __ownColor(color: uint): uint {
    const argb = toNumber(color) >>> 0;
    return this._transparent ? argb : (argb | 0xff000000) >>> 0;
  }

  // the pixels

  /** In step with the texture; of a bitmap that shows another one, the other's. To read only. */
  __getPixels(): Pixels {
    if (this._source) return this._source.__getPixels();
    const pixels = this.__allocPixels();
    if (!this._dirtyPixels) return pixels;
    if (this._modifiedPixels) throw new ASError('Conflict: texture and pixels async modified.');
    if (this._fillColor !== null) fillPixels(pixels, this._fillColor);
    else this.__render((ctx) => ctx.updatePixelsAtBitmapData(this));
    this._dirtyPixels = false;
    return pixels;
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
    this.__changed();
  }
  __changed(): void {
    this._dirtyDisplayObject = true;
    this._version++;
    shown.changes++;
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
      else this.__prepare((ctx) => ctx.clear().fillRect(this.rect, this._fillColor ?? 0));
      this._modifiedPixels = false;
      this._version++;
    }
    return texture;
  }
  /** With `whole`, all of it is about to be replaced. */
  __createTexture(whole = this._element !== null): WTexture | null {
    const ctx = this._ctx;
    if (this._texture || !ctx) return this._texture;
    const size = [this._p2width, this._p2height, WContext3DTextureFormat.BGRA, true] as const;
    const recycled = whole ? null : ctx.popTextureFromCache(...size);
    const texture = recycled ?? ctx.createTexture(...size);
    this._texture = texture;
    if (recycled) this.__clearRecycled();
    else if (!whole) texture.init();
    this.__textureCreated();
    if (this._element) uploadElement(texture, this._element);
    else if (this._encoded) this.__decode(texture, this._encoded);
    return texture;
  }
  __decode(texture: WTexture, encoded: ByteArray): void {
    try {
      uploadEncoded(this, texture, encoded, this._encodedAlpha);
    } catch (e) {
      this.__disposeTexture(); // no memory left: the next request tries again
      throw e;
    }
    this._encoded = null;
    this._encodedAlpha = null;
  }
  /** Its last owner's pixels would show at the edges. */
  __clearRecycled(): void {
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
  __use(): this {
    this._usedInFrame = current.frame;
    return this;
  }
  /** It became a target of this frame. */
  __update(): this {
    this._updatedInFrame = current.frame;
    return this;
  }
  __startListeningDispose(listener: (bitmap: BitmapData) => void): void {
    this._listenerDispose = listener;
  }

  /** Runs with this bitmap as the target. Errors are logged, and the context is left as it was. */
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
    this._isPreparing = true;
    this.__render(draw);
    this._isPreparing = false;
  }
  /** For what changes the picture. */
  __paint(draw: (ctx: WebGLContext2D) => void): void {
    this.__consumeSources();
    this.__render(draw);
  }
  /** Called by the context with each draw into the texture. */
  __painted(): void {
    if (this._isPreparing) return;
    this._fillColor = null;
    this._dirtyPixels = true;
    this.__changed();
  }
  /** Gives all pixels one colour. Neither side is touched before somebody needs it. */
  __fill(argb: uint): void {
    this.__forgetPicture();
    this._fillColor = argb;
    this._dirtyPixels = true;
    this._dirtyTexture = true;
    this._modifiedPixels = false;
    this.__changed();
  }
  __clean(): void {
    this.__fill(this.__ownColor(0));
  }
  __compareTextureSize(width: int, height: int): boolean {
    return getNextPowerOfTwo(width) === this._p2width && getNextPowerOfTwo(height) === this._p2height;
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
    const source = this._source;
    if (source) {
      this._source = null;
      BitmapData.__clone(source, this);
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
  __fromGraphics(graphics: Graphics, matrix: Matrix, maskMode: int, pixelGluing: boolean): this {
    this.__forgetPicture();
    const texture = this.__createTexture(true);
    if (texture)
      uploadCanvas(texture, (canvas) => CanvasRenderer.renderGraphics(canvas, graphics, matrix, maskMode, pixelGluing));
    return this.__replaced();
  }
  __replaced(): this {
    this._dirtyTexture = false;
    this._dirtyPixels = true;
    this.__changed();
    return this;
  }
  /** The target is new and has the same size and transparency. */
  static __clone(source: BitmapData, target: BitmapData): BitmapData {
    const from = source._source ?? source;
    const { _fillColor: color, _element: element, _encoded: encoded } = from;
    if (color) target.__fill(color);
    else if (color === 0) return target;
    else if (element) target.__fromElement(element);
    else if (encoded) target.__fromEncoded(encoded, from._encodedAlpha);
    else if (!from._dirtyTexture)
      target.__drawWithQuality(from, null, null, BlendMode.NORMAL_1, null, false, null, false);
    else if (from._dirtyPixels) throw new ASError('Texture and pixels are both stale.');
    else target.__fromPixels(from.__allocPixels(), from._width, from._height);
    return target;
  }
  /** The target shows the source's pixels until it is written to. */
  static __clone__lazy(source: BitmapData, target: BitmapData): BitmapData {
    target._source = source;
    return target;
  }
  __createPattern(canvas: CanvasRenderingContext2D, repeat: boolean): CanvasPattern {
    return createPattern(this, canvas, repeat);
  }
  /** The part of the picture in the rectangle as a file; the options' class selects the format. */
  encode(rect: Rectangle | null, compressor: object | null, byteArray: ByteArray | null = null): ByteArray | null {
    if (this._invalid) throw new ArgumentError('Invalid BitmapData.', 2015);
    const file = encode(this, wholePixels(strict(rect, Rectangle) ?? this.rect), compressor);
    return file && (strict(byteArray, ByteArray) ?? new ByteArray()).__fromArrayBuffer(file);
  }
  /** A cut-out with a margin. A pooled one goes back with `dispose`; unless cleaned, it keeps old pixels where nothing is drawn. */
  __slice(rect: Rectangle, pad: Point | null = null, pooled = false, clean = true, draw = true): BitmapData {
    const area = rect.clone();
    if (pad) area.__inflateCeil(pad.x, pad.y);
    const target = pooled
      ? bitmaps.popBuffer(area.width, area.height, this._transparent, clean)
      : new BitmapData(area.width, area.height, this._transparent, 0, clean);
    if (draw) {
      const matrix = new Matrix(1, 0, 0, 1, -area.x, -area.y);
      target.__drawWithQuality(this, matrix, null, BlendMode.NORMAL_1, null, false, null, false);
    }
    return target;
  }
  __drawWithQuality(
    source: BitmapData | DisplayObject | null,
    matrix: Matrix | null,
    colorTransform: ColorTransform | null,
    blendMode: int = BlendMode.NORMAL_1,
    clipRect: Rectangle | null = null,
    smoothing = false,
    _quality: string | null = null,
    detach = true,
  ): void {
    if (source instanceof BitmapData) {
      const isOwn = (source._source ?? source) === this;
      const picture = isOwn ? this.__slice(this.rect, null, true) : source;
      drawInto(this, colorTransform, blendMode, clipRect, (ctx) => {
        if (matrix) ctx.setTransformFromMatrix(matrix);
        ctx.drawImage(picture, false, smoothing, false);
      });
      if (isOwn) picture.dispose();
    } else if (source?.__internal)
      drawInto(this, colorTransform, blendMode, clipRect, (ctx) => drawObject(ctx, source, matrix, detach));
  }
  __drawCacheDisplayObject(
    object: DisplayObject,
    cache: CacheDisplayObject,
    matrix: Matrix,
    colorTransform: ColorTransform | null = null,
    blendMode: int = BlendMode.NORMAL_1,
    clipRect: Rectangle | null = null,
    smoothing = false,
  ): void {
    drawInto(this, colorTransform, blendMode, clipRect, (ctx) => cache.draw(object, ctx, matrix, smoothing));
  }

  /** For classes of bitmaps that a film embeds. */
  presetTag(): void {}
  constructFromTag(): void {}
  static {
    define(this, 'flash.display::BitmapData', { plain: true, implements: [IBitmapDrawable] });
  }
}
