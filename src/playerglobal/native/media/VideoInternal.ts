import { define } from '../../../kernel/asc';
import { Rectangle } from '../../geom/Rectangle';
import type { NetStream } from '../../net/NetStream';
import { BitmapInternal } from '../display/BitmapInternal';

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
  protected override refresh(): void {
    this._bitmapData = this.__netStream?.__getPicture() ?? null;
  }
  override __hitTestGraphics(x: number, y: number): boolean {
    return this.__netStream !== null && super.__hitTestGraphics(x, y);
  }
  override __leaveFilm(): void {
    this.__netStream?.dispose();
    this.__netStream = null;
    super.__leaveFilm();
  }
  static {
    define(this, 'flash.__native.media::VideoInternal', { plain: true });
  }
}
