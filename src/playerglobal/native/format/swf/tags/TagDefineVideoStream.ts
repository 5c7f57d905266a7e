/*
 * Reads, writes, copies and prints the header of an embedded video: its id, frame count, size,
 * filter settings and codec. `parse` and `__publishBody` mirror each other field by field, so a
 * change to one needs the same change in the other. The content has a fixed size of ten bytes,
 * which is why `parse` takes no length.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { VideoCodecID, VideoDeblockingType } from '../data/consts/enumerations';
import { copyFields } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

/** A video inside the film. Its frames are separate `TagVideoFrame` tags. */
export class TagDefineVideoStream extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 60;
  characterId: uint = 0;
  numFrames: uint = 0;
  width: uint = 0;
  height: uint = 0;
  deblocking: uint = 0;
  smoothing = false;
  codecId: uint = 0;

  parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.numFrames = data.readUI16();
    this.width = data.readUI16();
    this.height = data.readUI16();
    // These 4 + 3 + 1 bits fill exactly one byte, so the codec id starts on a whole byte. With
    // `deblocking` 2 and `smoothing` true the byte is 0000 010 1, which is 5.
    data.readUB(4); // reserved
    this.deblocking = data.readUB(3);
    this.smoothing = data.readUB(1) === 1;
    this.codecId = data.readUI8();
  }
  __publishBody(data: SWFData): void {
    // Two bytes each, in the order in which `parse` reads them.
    for (const value of [this.characterId, this.numFrames, this.width, this.height]) data.writeNumber(2, value);
    data.writeUB(4, 0);
    data.writeUB(3, this.deblocking);
    data.writeUB(1, this.smoothing ? 1 : 0);
    data.writeNumber(1, this.codecId);
  }
  clone(): TagDefineVideoStream {
    return copyFields(this, new TagDefineVideoStream());
  }
  override __text(): string {
    const { characterId, numFrames, width, height, deblocking, smoothing, codecId } = this;
    return (
      `ID: ${characterId}, Frames: ${numFrames}, Width: ${width}, Height: ${height}, ` +
      `Deblocking: ${VideoDeblockingType.toString(deblocking)}, Smoothing: ${smoothing}, ` +
      `Codec: ${VideoCodecID.toString(codecId)}`
    );
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineVideoStream', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineVideoStream', 6);
  }
}
