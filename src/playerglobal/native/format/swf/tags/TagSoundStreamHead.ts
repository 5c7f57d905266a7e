/*
 * Reads, writes and prints the sound settings of a timeline: one packed byte for playback, one for
 * the stream itself, then the sample count. MP3 streams add a latency, so the content has four
 * bytes, or six for MP3. Compression is therefore read before the code can tell whether the
 * latency follows.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SoundCompression, SoundRate, SoundSize, SoundType } from '../data/consts/enumerations';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

/** The format of the sound that plays along with a timeline. */
export class TagSoundStreamHead extends Tag {
  static readonly TYPE: uint = 18;
  playbackSoundRate: uint = 0;
  playbackSoundSize: uint = 0;
  playbackSoundType: uint = 0;
  streamSoundCompression: uint = 0;
  streamSoundRate: uint = 0;
  streamSoundSize: uint = 0;
  streamSoundType: uint = 0;
  /** The average number of samples in a `TagSoundStreamBlock`, which holds the sound of one frame. */
  streamSoundSampleCount: uint = 0;
  /** The number of samples to skip at the start (MP3 only). Negative numbers are stored as unsigned 32-bit ones. */
  latencySeek: uint = 0;

  parse(data: SWFData): void {
    // Drops bits left over from an earlier read, so that the packed fields start on a whole byte.
    data.resetBitsPending();
    data.readUB(4); // reserved
    this.playbackSoundRate = data.readUB(2);
    this.playbackSoundSize = data.readUB(1);
    this.playbackSoundType = data.readUB(1);
    // The second packed byte: 4 + 2 + 1 + 1 bits, split like the first, with the compression in
    // place of the reserved bits.
    this.streamSoundCompression = data.readUB(4);
    this.streamSoundRate = data.readUB(2);
    this.streamSoundSize = data.readUB(1);
    this.streamSoundType = data.readUB(1);
    this.streamSoundSampleCount = data.readUI16();
    // `>>> 0` turns the signed number into an unsigned one: -1 becomes 4294967295. For other
    // formats nothing is read and the field stays 0.
    if (this.streamSoundCompression === SoundCompression.MP3) this.latencySeek = data.readSI16() >>> 0;
  }
  __publishBody(data: SWFData): void {
    data.writeUB(4, 0);
    data.writeUB(2, this.playbackSoundRate);
    data.writeUB(1, this.playbackSoundSize);
    data.writeUB(1, this.playbackSoundType);
    data.writeUB(4, this.streamSoundCompression);
    data.writeUB(2, this.streamSoundRate);
    data.writeUB(1, this.streamSoundSize);
    data.writeUB(1, this.streamSoundType);
    data.writeNumber(2, this.streamSoundSampleCount);
    // Must test the same condition as `parse`, or the length of the content would not fit its
    // compression. The low 16 bits of 4294967295 are 0xFFFF, the same two bytes as -1.
    if (this.streamSoundCompression === SoundCompression.MP3) data.writeSI16(this.latencySeek);
  }
  override __text(): string {
    return `${this.__sound()}, LatencySeek: ${this.latencySeek}`;
  }
  /**
   * Shared with `TagSoundStreamHead2`, which prints no latency. The format is left out when there
   * are no samples, so the result is then just `Samples: 0`.
   */
  __sound(): string {
    const { streamSoundSampleCount: samples, streamSoundCompression: compression } = this;
    const format =
      `Format: ${SoundCompression.toString(compression)}, Rate: ${SoundRate.toString(this.streamSoundRate)}, ` +
      `Size: ${SoundSize.toString(this.streamSoundSize)}, Type: ${SoundType.toString(this.streamSoundType)}, `;
    return `${samples ? format : ''}Samples: ${samples}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagSoundStreamHead', { plain: true });
    SWFTagFactory.register(this, 'SoundStreamHead', 1);
  }
}
