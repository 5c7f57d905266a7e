/*
 * Connects a display object to its `VideoInternal`, which holds both the visible region and the
 * attached stream. This class checks and converts what programs pass in, stores it there and marks
 * the content as changed.
 */
import { define, type int, strict, toNumber } from '../../kernel/asc';
import { DisplayObject } from '../display/DisplayObject';
import { Dirty } from '../native/display/changes';
import { VideoInternal } from '../native/media/VideoInternal';
import { NetStream } from '../net/NetStream';
import { Camera } from './Camera';

const WIDTH = 320;
const HEIGHT = 240;

/** Shows the video frames of a `NetStream` in their original size. Parts outside of the video's area are hidden. */
export class Video extends DisplayObject {
  declare readonly __internal: VideoInternal;
  /** Stored, but without effect. */
  declare deblocking: int;
  declare smoothing: boolean;
  constructor(width: int = WIDTH, height: int = HEIGHT) {
    super();
    // `| 0` cuts off fractions, so a height of 50.7 becomes 50.
    this.__setSize(toNumber(width) | 0, toNumber(height) | 0);
  }
  override __createInternal(): VideoInternal {
    return new VideoInternal(this);
  }
  __setSize(width: int, height: int): void {
    this.__internal._region.__setTo(0, 0, width, height);
  }
  get videoWidth(): int {
    // A width of 0 is reported as 320, although the region itself stays empty.
    return this.__internal._region.width || WIDTH;
  }
  get videoHeight(): int {
    return this.__internal._region.height || HEIGHT;
  }
  attachNetStream(netStream: NetStream | null): void {
    this.__internal.__netStream = strict(netStream, NetStream);
    // Also needed for `null`, so that the last picture disappears.
    this.__setDirty(Dirty.CONTENT);
  }
  attachCamera(camera: InstanceType<typeof Camera> | null): void {
    strict(camera, Camera);
  }
  clear(): void {}
  override toString(): string {
    return '[object Video]';
  }
  static {
    define(this, 'flash.media::Video', { defaults: { deblocking: 0, smoothing: false } });
  }
}
