import { define, type int, type uint } from '../../../kernel/asc';
import { Video } from '../../media/Video';
import { NetStream } from '../../net/NetStream';
import { addVideoObject } from '../display/idleCaches';
import type { SWF } from '../format/swf/SWF';
import type { IDefinitionTag } from '../format/swf/tags/ITag';
import type { TagVideoFrame } from '../format/swf/tags/media';
import { TagDefineVideoStream } from '../format/swf/tags/TagDefineVideoStream';
import { bindTag } from './bindTag';
import { showByDefault } from './linkage';

/** A video that is embedded in a film (SWF file). The film's timeline determines which frame of the video is shown. */
export class FilmVideo extends Video {
  declare __tag: TagDefineVideoStream | null;
  constructor(width?: int, height?: int) {
    super(width, height);
    this.constructFromTag();
  }
  override presetTag(tag: IDefinitionTag | SWF | null): void {
    super.presetTag(tag);
    if (tag instanceof TagDefineVideoStream) this.__initNetStream(tag);
  }
  override constructFromTag(...tags: unknown[]): void {
    const tag = bindTag(this, tags, TagDefineVideoStream);
    if (!tag) return;
    this.__setSize(tag.width, tag.height);
    this.deblocking = tag.deblocking;
    this.smoothing = tag.smoothing;
    this.__initNetStream(tag);
  }
  /** Creates a stream for the film's video, unless another stream is attached. */
  __initNetStream({ characterId, codecId }: TagDefineVideoStream): void {
    const o = this.__internal;
    if (o.__netStream && !o.__netStream._disposed) return;
    const stream = new NetStream();
    stream.__setCharacterID(characterId);
    stream.__setCodecID(codecId);
    o.__netStream = stream;
    addVideoObject(o);
  }
  /** Shows a frame of the video. Returns true if the picture has changed. */
  __setFrameWithTag(frames: readonly TagVideoFrame[], frame: uint): boolean {
    return this.__internal.__netStream?.__setFrameWithTag(frames, frame) ?? false;
  }
  static {
    define(this, 'flash.__native.format.swf.instance::Video');
    showByDefault(this, TagDefineVideoStream);
  }
}
