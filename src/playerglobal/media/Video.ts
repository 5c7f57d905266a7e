import { define, type int, strict, toNumber } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import { DisplayObject } from '../display/DisplayObject';
import { Rectangle } from '../geom/Rectangle';
import { Dirty } from '../native/display/flags';
import { VideoInternal } from '../native/media/VideoInternal';
import { NetStream } from '../net/NetStream';
import { Camera } from './Camera';

const WIDTH = 320;
const HEIGHT = 240;

/** Shows the video frames of a `NetStream` in their original size. Parts outside of the video's area are hidden. */
export class Video extends DisplayObject {
  declare readonly __internal: VideoInternal;
  declare __netStream: NetStream | null;
  declare _bitmapData: BitmapData | null;
  declare _region: Rectangle;
  declare readonly _smoothing: boolean;
  /** Stored, but without effect. */
  declare deblocking: int;
  declare smoothing: boolean;
  constructor(width: int = WIDTH, height: int = HEIGHT) {
    super();
    this.__setSize(toNumber(width) | 0, toNumber(height) | 0);
  }
  override __createInternal(): VideoInternal {
    return new VideoInternal(this);
  }
  __setSize(width: int, height: int): void {
    this._region = new Rectangle(0, 0, width, height);
  }
  get videoWidth(): int {
    return this._region.width || WIDTH;
  }
  get videoHeight(): int {
    return this._region.height || HEIGHT;
  }
  attachNetStream(netStream: NetStream | null): void {
    this.__netStream = strict(netStream, NetStream);
    this.__setDirty(Dirty.CONTENT);
  }
  attachCamera(camera: InstanceType<typeof Camera> | null): void {
    strict(camera, Camera);
  }
  clear(): void {}
  /** If the film that contains the video is unloaded, also releases the video's data. */
  override __stopAllMovieClips(unload: boolean, swfUID: int): void {
    if (swfUID > -1 && swfUID === this.__internal.__swfUID) {
      this.__netStream?.dispose();
      this.__netStream = null;
    }
    super.__stopAllMovieClips(unload, swfUID);
  }
  override toString(): string {
    return '[object Video]';
  }
  static {
    define(this, 'flash.media::Video', {
      defaults: {
        __netStream: null,
        _bitmapData: null,
        _region: new Rectangle(),
        _smoothing: false,
        deblocking: 0,
        smoothing: false,
      },
    });
  }
}
