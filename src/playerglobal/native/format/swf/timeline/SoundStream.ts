import { define, type uint } from '../../../../../kernel/asc';
import { ByteArray } from '../../../../utils/ByteArray';
import { SoundCompression } from '../data/consts/enumerations';
import type { TagSoundStreamHead } from '../tags/TagSoundStreamHead';

/**
 * The number of bytes in a block before its MP3 data. They hold the number of samples in the block and how many of them
 * to skip.
 */
const BLOCK_HEAD = 4;

/** The sound that plays along with a timeline. It is stored in blocks, one per frame. */
export class SoundStream {
  startFrame: uint = 0;
  numFrames: uint = 0;
  numSamples: uint = 0;
  readonly compression: uint;
  readonly rate: uint;
  readonly size: uint;
  readonly type: uint;
  private readonly blocks: ByteArray[] = [];
  private joined: ByteArray | null = null;
  constructor(head: TagSoundStreamHead) {
    this.compression = head.streamSoundCompression;
    this.rate = head.streamSoundRate;
    this.size = head.streamSoundSize;
    this.type = head.streamSoundType;
  }

  append(block: ByteArray, frameNumber: uint): void {
    if (!this.numFrames++) this.startFrame = frameNumber;
    if (this.compression !== SoundCompression.MP3 || block.length <= BLOCK_HEAD) return;
    const samples = block.__get(0)! | (block.__get(1)! << 8);
    if (!samples) return;
    this.numSamples += samples;
    this.blocks.push(block);
    this.joined = null;
  }
  get isEmpty(): boolean {
    return !this.blocks.length;
  }
  /** The MP3 frames of all blocks, joined on first access. Empty for other formats. */
  get data(): ByteArray {
    if (this.joined) return this.joined;
    this.joined = new ByteArray();
    for (const block of this.blocks) this.joined.writeBytes(block, BLOCK_HEAD);
    return this.joined;
  }
  toString(): string {
    const { startFrame, numFrames, numSamples, data } = this;
    return `[SoundStream] StartFrame: ${startFrame}, Frames: ${numFrames}, Samples: ${numSamples}, Bytes: ${data.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::SoundStream', { plain: true });
  }
}
