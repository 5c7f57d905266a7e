import { define, type int } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import type { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { PicturePlace } from '../renderer/QuadStore';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';
import { DisplayObjectInternal } from './DisplayObjectInternal';
import { drawRectangleAsMask } from './maskDrawing';

const area = new Rectangle();
const place: PicturePlace = {
  toObject: new Matrix(),
  colorTransform: null,
  hasAlpha: true,
  isSmooth: (_world, smoothing) => smoothing,
  canBeShifted: true,
};
const places = [place];

export class BitmapInternal extends DisplayObjectInternal {
  _bitmapData: BitmapData | null = null;
  /**
   * The part of `_bitmapData` that is shown, in pixels. Its top left corner is drawn at the object's origin. Null: the
   * whole bitmap is shown.
   */
  _region: Rectangle | null = null;
  _smoothing = false;
  _pixelSnapping: string | null = null;
  /**
   * The version of the picture's pixels at the last check. Each object has its own, because several can show the same
   * picture.
   */
  private seenVersion: int = -1;

  /** Returns the picture, or null if there is none or it was disposed. */
  private getPicture(): BitmapData | null {
    const { _bitmapData } = this;
    return _bitmapData?._invalid ? null : _bitmapData;
  }
  /** Returns the area that the object covers, in its own coordinates. The next call reuses the returned rectangle. */
  __getArea(): Rectangle {
    const picture = this.getPicture();
    if (!picture) return area.__identity();
    const { _region } = this;
    return area.__setTo(0, 0, _region?.width ?? picture._width, _region?.height ?? picture._height);
  }

  override __findSingleBitmap(): DisplayObjectInternal {
    return this;
  }
  override __drawsItself(): boolean {
    return this.getPicture() !== null;
  }
  override __drawsBitmaps(): boolean {
    return this._bitmapData !== null;
  }
  protected override prepare(ctx: WebGLContext2D): void {
    ctx.atlas.prepare(this.getPicture()!);
  }
  override __hasChangedBitmaps(): boolean {
    const version = this._bitmapData?._version ?? -1;
    if (version === this.seenVersion) return false;
    this.seenVersion = version;
    return true;
  }
  protected override drawOwn(ctx: WebGLContext2D): void {
    const picture = this.getPicture();
    if (picture) ctx.drawImage(picture, this._smoothing, this._region, place);
  }
  protected override moveQuads(ctx: WebGLContext2D, world: Matrix, color: ColorTransform | null): boolean {
    return ctx.branches.move(this.__drawnBranch, places, world, color, this._smoothing);
  }
  /** Bitmaps mask with their whole rectangle, including transparent pixels. */
  override __drawAsMask(target: BitmapStore, world: Matrix): void {
    if (this.getPicture()) drawRectangleAsMask(this.__getArea(), world, target);
  }

  /** Points on the left and top edges are outside, those on the right and bottom edges are inside. */
  override __hitTestGraphics(x: number, y: number): boolean {
    const place = this.__getRenderTransform();
    if (place.__isSingular()) return false;
    const localX = place.__transformInverseX(x, y);
    const localY = place.__transformInverseY(x, y);
    const { width, height } = this.__getArea();
    return localX > 0 && localX <= width && localY > 0 && localY <= height;
  }
  override __getBounds(rect: Rectangle, matrix: Matrix | null): void {
    const box = this.__getArea();
    if (matrix && !box.isEmpty()) box.__transform(box, matrix);
    rect.__expand(box.x, box.y, box.width, box.height);
  }
  override __leaveFilm(): void {
    this._bitmapData?.dispose();
    this._bitmapData = null;
    super.__leaveFilm();
  }
  static {
    define(this, 'flash.__native.display::BitmapInternal', { plain: true });
  }
}
