import { define } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { NetStream } from '../../net/NetStream';
import { BitmapInternal } from '../display/BitmapInternal';
import { Drawable, type Via } from '../display/flags';
import type { Painting } from '../display/painting';
import type { WebGLContext2D } from '../renderer/WebGLContext2D';

/**
 * Shows a video as a bitmap, which is updated from the stream before each drawing. Its bounds are valid even before the
 * first picture arrives.
 */
export class VideoInternal extends BitmapInternal {
  __netStream: NetStream | null = null;
  /** The area of the video. Parts of its pictures outside of this area are hidden. */
  override readonly _region = new Rectangle();

  override __getArea(): Rectangle {
    return super.__getArea().__copyFrom(this._region);
  }
  private updatePicture(): void {
    const picture = this.__netStream?.__getPicture() ?? null;
    if (picture !== this._bitmapData) this.__drawable = Drawable.UNKNOWN;
    this._bitmapData = picture;
  }
  protected override prepare(ctx: WebGLContext2D, via: Via): void {
    this.updatePicture();
    super.prepare(ctx, via);
  }
  override __paint(ctx: WebGLContext2D, world: Matrix, smoothing: boolean, painting: Painting): void {
    this.updatePicture();
    super.__paint(ctx, world, smoothing, painting);
  }
  override __hitTestGraphics(x: number, y: number): boolean {
    return this.__netStream !== null && super.__hitTestGraphics(x, y);
  }
  static {
    define(this, 'flash.__native.media::VideoInternal', { plain: true });
  }
}
