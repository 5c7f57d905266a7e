// Compilers generate a class for each file that is embedded in a film. These are the base classes of such classes.
// Those for pictures and clips also provide the unscaled size.
import { define } from '../../../kernel/asc';
import { FilmBitmap } from './FilmBitmap';
import { FilmByteArray } from './FilmByteArray';
import { FilmFont } from './FilmFont';
import { FilmSprite } from './FilmSprite';

/**
 * The measured size is read from the bitmap data at each call, so it follows a replaced bitmap and
 * ignores scaling. Without bitmap data it is 0.
 */
export class BitmapAsset extends FilmBitmap {
  get measuredWidth(): number {
    return this.bitmapData?.width ?? 0;
  }
  get measuredHeight(): number {
    return this.bitmapData?.height ?? 0;
  }
  move(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }
  /**
   * Goes through the inherited size setters and leaves the bitmap data alone, so the measured size
   * stays as it was.
   */
  setActualSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }
  override toString(): string {
    return '[object BitmapAsset]';
  }
  static {
    define(this, 'flash.__native.format.swf.instance::BitmapAsset');
  }
}
export class SpriteAsset extends FilmSprite {
  /**
   * Both sizes are read once, when the fields are initialised, and must stay fields. A getter that
   * returned `this.width` would change with `setActualSize`: a clip 10 wide that is set to 20
   * still has to report 10 as its measured width.
   */
  private _measuredWidth = this.width;
  private _measuredHeight = this.height;
  get measuredWidth(): number {
    return this._measuredWidth;
  }
  get measuredHeight(): number {
    return this._measuredHeight;
  }
  move(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }
  setActualSize(width: number, height: number): void {
    this.width = width;
    this.height = height;
  }
  override toString(): string {
    return '[object SpriteAsset]';
  }
  static {
    define(this, 'flash.__native.format.swf.instance::SpriteAsset');
  }
}
export class ByteArrayAsset extends FilmByteArray {
  static {
    define(this, 'flash.__native.format.swf.instance::ByteArrayAsset', { plain: true });
  }
}
export class FontAsset extends FilmFont {
  override toString(): string {
    return '[object FontAsset]';
  }
  static {
    define(this, 'flash.__native.format.swf.instance::FontAsset');
  }
}
