// A bitmap with real pixels and a texture that only counts uploads. What is drawn into it is written down, not painted.

import { Rectangle } from '../../playerglobal/geom/Rectangle';
import type { BitmapData } from '../bitmap';
import type { WTexture } from '../device';
import { NullTexture } from './device';

let uid = 0;
/**
 * The least power of two that is not below n: 3 gives 4, and 4 stays 4. The floor of 1 keeps a
 * size of 0 from ending up as 0.
 */
const power = (n: number) => 2 ** Math.ceil(Math.log2(Math.max(n, 1)));

export class FakeBitmap implements BitmapData {
  readonly _uid = uid++;
  readonly _type = 0;
  readonly _ctx = null;
  readonly _systemWidth = 0;
  readonly _systemHeight = 0;
  readonly _requestedInFrame = 0;
  readonly _atlasEntry = null;
  readonly _versionInAtlas = -1;
  /**
   * These initialisers read _width and _height, so the constructor's parameter properties must be
   * assigned before the fields are set up.
   */
  readonly _p2width = power(this._width);
  readonly _p2height = power(this._height);
  readonly drawn: unknown[] = [];
  readonly texture = new NullTexture(this._p2width, this._p2height);
  _usedInFrame = 0;
  _updatedInFrame = 0;
  _invalid = false;
  _dirtyDisplayObject = false;
  _version = 0;
  private pixels = new Uint8Array(4 * this._width * this._height);
  constructor(
    public _width: number,
    public _height: number,
    readonly _transparent = true,
    fillColor = 0xffffffff,
  ) {
    // Runs after the pixel buffer exists and counts as a change, so a new bitmap starts at version
    // 1 and dirty.
    this.fillRect(this.rect, fillColor);
  }
  get rect(): Rectangle {
    return new Rectangle(0, 0, this._width, this._height);
  }
  clone(): FakeBitmap {
    const b = new FakeBitmap(this._width, this._height, this._transparent);
    b.pixels.set(this.pixels);
    return b;
  }
  /**
   * Only the texture goes: __getTexture then gives null, while the pixels stay readable.
   */
  dispose(): void {
    this._invalid = true;
  }
  fillRect(r: Pick<Rectangle, 'x' | 'y' | 'width' | 'height'>, argb: number): void {
    // An opaque bitmap ignores the alpha of the colour. The unsigned shift keeps 0x80ff0000 at 128
    // and not at a negative number.
    const a = this._transparent ? argb >>> 24 : 255;
    const rgba = [16, 8, 0].map((shift) => Math.trunc((((argb >>> shift) & 255) * a) / 255)).concat(a);
    // The rectangle must lie inside the bitmap, since nothing is clipped here: an x past the right
    // edge lands in the next row. In a bitmap 3 wide, pixel (1, 1) starts at byte 4 * (1 * 3 + 1)
    // = 16.
    for (let y = r.y; y < r.y + r.height; y++)
      for (let x = r.x; x < r.x + r.width; x++) this.pixels.set(rgba, 4 * (y * this._width + x));
    this.__endModifyPixels();
  }
  hitTest(_first: unknown, threshold: number, point: object): boolean {
    const { x, y } = point as { x: number; y: number };
    // The bounds are checked first, then the alpha byte. A threshold of 0 also hits fully
    // transparent pixels.
    return this.rect.__contains(x, y) && Number(this.pixels[4 * (y * this._width + x) + 3]) >= threshold;
  }
  __use(): this {
    return this;
  }
  __update(): this {
    return this;
  }
  __hasTexture(): boolean {
    return !this._invalid;
  }
  __getTexture(): WTexture | null {
    return this._invalid ? null : (this.texture as unknown as WTexture);
  }
  __getPixels(): Uint8Array {
    return this.pixels;
  }
  __allocPixels(): Uint8Array {
    return this.pixels;
  }
  /**
   * Hands out the live buffer, not a copy. Whoever writes to it must call __endModifyPixels, or
   * the version does not show the change.
   */
  __beginModifyPixels(): Uint8Array {
    return this.pixels;
  }
  __endModifyPixels(): void {
    this._version++;
    this._dirtyDisplayObject = true;
  }
  __fromPixels(pixels: Uint8Array): void {
    this.pixels.set(pixels);
    this.__endModifyPixels();
  }
  /**
   * Copies like __fromPixels but leaves the version and the dirty flag alone.
   */
  __updatePixelsPostProcessing(pixels: Uint8Array): void {
    this.pixels.set(pixels);
  }
  __fromElement(): this {
    return this;
  }
  __fromEncoded(): this {
    return this;
  }
  __fromGraphics(..._: Parameters<BitmapData['__fromGraphics']>): this {
    return this;
  }
  __createPattern(..._: Parameters<BitmapData['__createPattern']>): CanvasPattern {
    throw new Error('a fake bitmap makes no patterns');
  }
  __clean(): void {
    // On an opaque bitmap this gives solid black, because fillRect forces alpha to 255.
    this.fillRect(this.rect, 0);
  }
  __compareTextureSize(width: number, height: number): boolean {
    // Compares rounded sizes: a bitmap of 3 by 2 matches 4 by 2 but not 5 by 2, as 5 rounds up to
    // 8.
    return power(width) === this._p2width && power(height) === this._p2height;
  }
  __resize(width: number, height: number): this {
    // The new buffer is all zero, and no old pixels carry over. Arrays handed out earlier no
    // longer belong to the bitmap.
    Object.assign(this, { _width: width, _height: height, pixels: new Uint8Array(4 * width * height) });
    return this;
  }
  __slice(r: Rectangle): FakeBitmap {
    // Takes just the size of r: the result is a blank bitmap, without the pixels under r.
    return new FakeBitmap(r.width, r.height, this._transparent, 0);
  }
  __startListeningDispose(): void {}
  __gc(): void {}
  __drawWithQuality(...args: unknown[]): void {
    this.drawn.push(args);
  }
  __drawCacheDisplayObject(...args: unknown[]): void {
    this.drawn.push(args);
  }
}
