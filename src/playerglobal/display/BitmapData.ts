import { ArgumentError, ASTypeError, define, type int, strict, toNumber, type uint } from '../../kernel/asc';
import type { BitmapFilter } from '../filters/BitmapFilter';
import { ColorMatrixFilter } from '../filters/ColorMatrixFilter';
import { NoiseFilter } from '../filters/NoiseFilter';
import { ColorTransform } from '../geom/ColorTransform';
import { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { BitmapStore } from '../native/bitmap/BitmapStore';
import {
  applyThreshold,
  Channel,
  comparisons,
  copyChannel,
  dissolve,
  floodFill,
  merge,
  type Palette,
  paletteMap,
} from '../native/bitmap/bitmapOperations';
import { readPixel, writeColor, writePixel } from '../native/bitmap/bitmapPixels';
import {
  colorBounds,
  countValues,
  difference,
  hasAlpha,
  overlap,
  readArea,
  writeArea,
} from '../native/bitmap/bitmapQueries';
import { landing, type Region, sourceRegion } from '../native/bitmap/bitmapRegions';
import { encode } from '../native/bitmap/bitmapSources';
import { perlinNoise } from '../native/bitmap/perlinNoise';
import { applyFilter, copyRegion, copyThrough, drawBitmap, drawInto } from '../native/display/bitmapDrawing';
import { drawObject } from '../native/display/painting';
import { current } from '../native/now';
import { BlendMode } from '../native/renderer/BlendMode';
import { getContext } from '../native/renderer/stageContexts';
import { getNextPowerOfTwo } from '../native/utils/getNextPowerOfTwo';
import { ByteArray } from '../utils/ByteArray';
import { Vector$Number, Vector$uint, Vector$Vector$Number } from '../vec/Vector';
import type { Bitmap } from './Bitmap';
import type { DisplayObject } from './DisplayObject';
import { IBitmapDrawable } from './GraphicsData';

const missing = (name: string): Error => new ASTypeError(`Parameter ${name} must be non-null.`, 2007);
/** Throws an error if one of the arguments is null. */
function checkSource(source: BitmapData, rect: Rectangle, point: Point): void {
  if (!strict(source, BitmapData)) throw missing('sourceBitmapData');
  if (!strict(rect, Rectangle)) throw missing('sourceRect');
  if (!strict(point, Point)) throw missing('destPoint');
}
/** Returns a copy of the rectangle whose values are truncated to whole pixels. */
const wholePixels = ({ x, y, width, height }: Rectangle): Rectangle =>
  new Rectangle(Math.trunc(x), Math.trunc(y), Math.max(Math.trunc(width), 0), Math.max(Math.trunc(height), 0));

/** The public API of a bitmap. The base class, `BitmapStore`, manages its pixels and its texture. */
export class BitmapData extends BitmapStore implements IBitmapDrawable {
  constructor(width: int, height: int, transparent = true, fillColor: uint = 0xffffffff) {
    const w = toNumber(width) | 0;
    const h = toNumber(height) | 0;
    if (w <= 0 || h <= 0) throw new ArgumentError('Invalid BitmapData', 2015);
    // tools that run outside a browser have no WebGL
    if (!current.ctx && typeof WebGLRenderingContext !== 'undefined') getContext();
    super(w, h, Boolean(transparent));
    const color = this.__ownColor(fillColor);
    if (color) this.__fill(color);
  }
  /** Returns a bitmap that shows a picture of a film. The film's picture itself never changes. */
  static __showing(picture: BitmapStore): BitmapData {
    return new BitmapData(picture._width, picture._height, picture._transparent, 0).__share(picture);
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
  get textureRect(): Rectangle {
    return new Rectangle(0, 0, getNextPowerOfTwo(this._width), getNextPowerOfTwo(this._height));
  }
  lock(): void {}
  unlock(_changeRect: Rectangle | null = null): void {}
  clone(): BitmapData {
    return new BitmapData(this._width, this._height, this._transparent, 0).__clone(this);
  }
  override toString(): string {
    return '[object BitmapData]';
  }

  // Reading and setting single pixels. Outside of the bitmap, reading returns 0 and setting has no effect.

  getPixel(x: int, y: int): uint {
    return this.getPixel32(x, y) & 0xffffff;
  }
  getPixel32(x: int, y: int): uint {
    const at = this.__offsetOf(x, y);
    return at < 0 ? 0 : readPixel(this.__getPixels(), at);
  }
  /** Sets the colour of a pixel, but not its alpha. */
  setPixel(x: int, y: int, color: uint): void {
    const at = this.__offsetOf(x, y);
    if (at < 0) return;
    const rgb = toNumber(color) >>> 0;
    if (this.__hasStalePixels && !this._transparent && this.__paintPixel(at, this.__ownColor(rgb))) return;
    const pixels = this.__beginModifyPixels();
    writeColor(pixels, at, rgb, pixels[at + 3]!);
    this.__endModifyPixels();
  }
  setPixel32(x: int, y: int, color: uint): void {
    const at = this.__offsetOf(x, y);
    if (at < 0) return;
    this.__consumeSources();
    if (this.__hasStalePixels) {
      this.__setPixelOnGPU(at, color);
      return;
    }
    writePixel(this.__allocPixels(), at, this.__givenColor(color));
    this.__endModifyPixels();
  }
  /**
   * Sets a pixel of a picture whose latest version is on the GPU. `at`: the pixel's offset in bytes. This rare case has
   * its own method to keep `setPixel32` short and fast, because programs call that for thousands of pixels.
   */
  __setPixelOnGPU(at: int, color: uint): void {
    const argb = this.__givenColor(color);
    if (this.__paintPixel(at, argb)) return;
    writePixel(this.__beginModifyPixels(), at, argb);
    this.__endModifyPixels();
  }
  /** Returns the pixel's offset in bytes, or -1 outside the bitmap. */
  __offsetOf(x: int, y: int): int {
    const column = toNumber(x) | 0;
    const row = toNumber(y) | 0;
    const isInside = column >= 0 && column < this._width && row >= 0 && row < this._height;
    return isInside ? 4 * (row * this._width + column) : -1;
  }

  // operations that usually run on the GPU

  fillRect(rect: Rectangle, color: uint): void {
    if (!strict(rect, Rectangle)) throw missing('rect');
    const argb = this.__ownColor(color);
    if (this.__getFillColor() === argb) return;
    const area = wholePixels(rect);
    // `wholePixels` may have cut off the last column or row. If the rectangle reaches beyond an edge of the bitmap, the
    // area is extended to this edge again.
    if (rect.right > this._width) area.right = this._width;
    if (rect.bottom > this._height) area.bottom = this._height;
    if (area.__intersectInPlace(this.rect).isEmpty()) return;
    if (area.width === this._width && area.height === this._height) this.__fill(argb);
    else if (this.__shouldFillPixels()) {
      writeArea(this.__modify(), area, () => argb);
      this.__endModifyPixels();
    } else this.__paint((ctx) => ctx.fillRect(area, argb));
  }
  /**
   * Copies pixels from another bitmap. `alphaBitmapData`: its alpha is multiplied with that of the copied pixels.
   * `mergeAlpha`: true blends the copied pixels with the old ones. False replaces the old ones, but only if both this
   * bitmap and the source support transparency.
   */
  copyPixels(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    alphaBitmapData: BitmapData | null = null,
    alphaPoint: Point | null = null,
    mergeAlpha = false,
  ): void {
    checkSource(sourceBitmapData, sourceRect, destPoint);
    const whole = sourceRegion(sourceBitmapData, sourceRect, destPoint);
    const region = landing(whole, this);
    if (!whole || !region) return;
    const alpha = strict(alphaBitmapData, BitmapData);
    if (alpha && alphaPoint && (alphaPoint.x >= alpha._width || alphaPoint.y >= alpha._height)) return;
    const isBlended = mergeAlpha || (sourceBitmapData._transparent && !this._transparent);
    if (!alpha?._transparent) copyRegion(this, sourceBitmapData, region, isBlended);
    else copyThrough(this, sourceBitmapData, whole, isBlended || !sourceBitmapData._transparent, alpha, alphaPoint);
  }
  /** Moves the picture. Areas that the moved picture doesn't cover keep their old pixels. */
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
    return filter.__bounds(sourceRect.clone()).__toPixels();
  }
  colorTransform(rect: Rectangle, colorTransform: ColorTransform): void {
    if (!strict(rect, Rectangle)) throw missing('rect');
    const c = strict(colorTransform, ColorTransform);
    if (!c) throw missing('colorTransform');
    const point = new Point(rect.x, rect.y);
    const keepsAlpha = c.alphaMultiplier === 1 && c.alphaOffset === 0;
    if (keepsAlpha || (this._transparent && c.alphaOffset <= 0)) {
      // This transform can't make transparent pixels visible. So instead of using a filter as below, the area can be
      // drawn onto itself with the transform, which is faster.
      const region = sourceRegion(this, rect, point);
      if (region) copyRegion(this, this, region, false, c);
      return;
    }
    const filter = new ColorMatrixFilter([
      ...[c.redMultiplier, 0, 0, 0, c.redOffset],
      ...[0, c.greenMultiplier, 0, 0, c.greenOffset],
      ...[0, 0, c.blueMultiplier, 0, c.blueOffset],
      ...[0, 0, 0, c.alphaMultiplier, c.alphaOffset],
    ]);
    this.applyFilter(this, rect, point, filter);
  }
  noise(randomSeed: int, low: uint = 0, high: uint = 255, channelOptions: uint = 7, grayScale = false): void {
    const filter = new NoiseFilter(randomSeed, low, high, channelOptions, grayScale, this._transparent);
    this.applyFilter(this, this.rect, new Point(), filter);
  }
  /**
   * Runs on the CPU, because programs usually read the pixels right afterwards. `stitch` and `fractalNoise` have no
   * effect.
   */
  perlinNoise(
    baseX: number,
    baseY: number,
    numOctaves: uint,
    randomSeed: int,
    _stitch: boolean,
    _fractalNoise: boolean,
    channelOptions: uint = 7,
    grayScale = false,
    offsets: readonly Point[] | null = null,
  ): void {
    this.__forgetPicture();
    perlinNoise(
      { pixels: this.__allocPixels(), width: this._width, height: this._height },
      toNumber(baseX),
      toNumber(baseY),
      toNumber(numOctaves) >>> 0,
      toNumber(randomSeed) | 0,
      toNumber(channelOptions) >>> 0,
      Boolean(grayScale),
      strict(offsets, Array) as readonly Point[] | null,
    );
    this.__endModifyPixels();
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
    const drawable = strict(source, IBitmapDrawable) as BitmapData | DisplayObject | null;
    const place = strict(matrix, Matrix);
    const mode = BlendMode.AMF[`${blendMode}`] ?? BlendMode.NORMAL_1;
    const color = strict(colorTransform, ColorTransform);
    const clip = strict(clipRect, Rectangle);
    if (drawable instanceof BitmapData) drawBitmap(this, drawable, place, color, mode, clip, Boolean(smoothing));
    else if (drawable?.__internal) drawInto(this, (ctx) => drawObject(ctx, drawable, place), color, mode, clip);
  }

  // operations that run on the CPU

  copyChannel(
    sourceBitmapData: BitmapData,
    sourceRect: Rectangle,
    destPoint: Point,
    sourceChannel: uint,
    destChannel: uint,
  ): void {
    const region = this.__getSharedRegion(sourceBitmapData, sourceRect, destPoint);
    const target = toNumber(destChannel) >>> 0;
    if (!region || (target === Channel.ALPHA && !this._transparent)) return;
    copyChannel(this.__modify(), sourceBitmapData.__sizedPixels(), region, toNumber(sourceChannel) >>> 0, target);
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
    const region = this.__getSharedRegion(sourceBitmapData, sourceRect, destPoint);
    if (!region) return;
    merge(this.__modify(), sourceBitmapData.__sizedPixels(), region, [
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
    const region = this.__getSharedRegion(sourceBitmapData, sourceRect, destPoint);
    if (!region) return;
    const palettes = [redArray, greenArray, blueArray, alphaArray];
    paletteMap(this.__modify(), sourceBitmapData.__sizedPixels(), region, palettes);
    this.__endModifyPixels();
  }
  /**
   * Sets the pixels for which the comparison with `threshold` is true to `color`. The others are copied if `copySource`
   * is true. Returns the number of pixels that were written.
   */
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
    const written = applyThreshold(
      this.__modify(),
      sourceBitmapData.__sizedPixels(),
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
  /**
   * Copies randomly selected pixels. If the source is this bitmap, fills them with `fillColor` instead. Returns the
   * seed for the next call, which then selects other pixels.
   */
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
      isSelf ? null : sourceBitmapData.__sizedPixels(),
      region,
      toNumber(randomSeed) | 0,
      count || Math.trunc((wanted.width * wanted.height) / 30),
      this.__ownColor(fillColor),
    );
    this.__endModifyPixels();
    return seed;
  }
  floodFill(x: int, y: int, color: uint): void {
    const at = this.__offsetOf(x, y);
    if (at < 0) return;
    if (floodFill(this.__modify(), at / 4, this.__ownColor(color))) this.__endModifyPixels();
  }
  /**
   * Sets the pixels of the rectangle, row by row, to colours that are read from the bytes. Throws an error if there are
   * too few bytes; the pixels that were set before keep their new colours.
   */
  setPixels(rect: Rectangle, inputByteArray: ByteArray): void {
    const bytes = strict(inputByteArray, ByteArray);
    if (!bytes) throw missing('inputByteArray');
    this.__write(rect, () => bytes.readUnsignedInt());
  }
  /**
   * Sets the pixels of the rectangle, row by row. If the vector is too short, the remaining pixels become transparent,
   * or black in an opaque bitmap.
   */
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
      writeArea(this.__modify(), area, this._transparent ? next : () => this.__givenColor(next()));
    } finally {
      this.__endModifyPixels();
    }
  }

  // reading and comparing pixels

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
    for (let i = 0; i < values.length; i++) vector[i] = values[i]!;
    return vector;
  }
  __read(rect: Rectangle): Uint32Array {
    if (!strict(rect, Rectangle)) throw missing('rect');
    return readArea(this.__sizedPixels(), wholePixels(rect));
  }
  /**
   * Returns 0 if the bitmaps are equal, -3 if their widths differ, -4 if their heights differ, and else a bitmap with
   * the differences between their pixels.
   */
  compare(otherBitmapData: BitmapData): BitmapData | int {
    const other = strict(otherBitmapData, BitmapData);
    if (!other) throw missing('otherBitmapData');
    if (other === this) return 0;
    if (other._width !== this._width) return -3;
    if (other._height !== this._height) return -4;
    const result = new BitmapData(this._width, this._height, this._transparent || other._transparent, 0);
    if (!difference(this.__sizedPixels(), other.__sizedPixels(), result.__modify())) return 0;
    result.__endModifyPixels();
    return result;
  }
  getColorBoundsRect(mask: uint, color: uint, findColor = true): Rectangle {
    const solid = this._transparent ? 0 : 0xff000000;
    const maskBits = (toNumber(mask) | solid) >>> 0;
    const box = colorBounds(this.__sizedPixels(), maskBits, (toNumber(color) | solid) >>> 0, Boolean(findColor));
    return new Rectangle(box.x, box.y, box.width, box.height);
  }
  histogram(hRect: Rectangle | null = null): Vector$Vector$Number {
    const counts = countValues(this.__sizedPixels(), wholePixels(strict(hRect, Rectangle) ?? this.rect));
    return Vector$Vector$Number.from(counts.map((list) => Vector$Number.from(list))) as Vector$Vector$Number;
  }
  /**
   * Returns true if this bitmap, placed at `firstPoint`, overlaps the second object. Only pixels whose alpha reaches
   * the threshold of their bitmap count; points and rectangles have no threshold.
   */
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
    const second = (secondObject as Partial<Bitmap> | null)?.bitmapData ?? secondObject;
    if (second instanceof BitmapData) {
      const x = Math.trunc((secondBitmapDataPoint?.x ?? 0) - first.x);
      const y = Math.trunc((secondBitmapDataPoint?.y ?? 0) - first.y);
      const area = new Rectangle(x, y, second._width, second._height);
      return this.__overlaps(area, threshold, second, toNumber(secondAlphaThreshold) >>> 0);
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
    return this.__overlaps(area, threshold);
  }
  __overlaps(area: Rectangle, threshold: uint, second: BitmapData | null = null, secondThreshold: uint = 0): boolean {
    const shared = this.rect.__intersectInPlace(area);
    if (shared.isEmpty()) return false;
    const color = this.__getFillColor();
    if (color !== null && color >>> 24 < threshold) return false;
    if (!second) return color !== null || hasAlpha(this.__sizedPixels(), shared, threshold);
    return color === null
      ? overlap(this.__sizedPixels(), threshold, second.__sizedPixels(), area.x, area.y, secondThreshold)
      : hasAlpha(second.__sizedPixels(), shared.__offset(-area.x, -area.y), secondThreshold);
  }

  /**
   * Returns the pixels that are read and written if `rect` is copied from the source to `point` in this bitmap. Returns
   * null if `rect` is outside of the source, or its copy outside of this bitmap.
   */
  __getSharedRegion(source: BitmapData, rect: Rectangle, point: Point): Region | null {
    checkSource(source, rect, point);
    return landing(sourceRegion(source, rect, point), this);
  }
  /** Returns a part of the picture as an image file. The class of `compressor` selects the format. */
  encode(rect: Rectangle | null, compressor: object | null, byteArray: ByteArray | null = null): ByteArray | null {
    if (this._invalid) throw new ArgumentError('Invalid BitmapData.', 2015);
    const file = encode(this, wholePixels(strict(rect, Rectangle) ?? this.rect), compressor);
    return file && (strict(byteArray, ByteArray) ?? new ByteArray()).__fromArrayBuffer(file);
  }
  // classes that films link to their symbols may call these methods; for bitmaps, there is nothing to do
  presetTag(): void {}
  constructFromTag(): void {}
  static {
    define(this, 'flash.display::BitmapData', { plain: true, implements: [IBitmapDrawable] });
  }
}
