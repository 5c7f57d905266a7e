/*
 * Reads, writes and creates a tag that holds an encoded sound and a description of its format.
 * `parse` and `__publishBody` treat the sound as raw bytes. `createWithMP3` is the path that looks
 * into them: it lets `walkMP3` find the audio and count its samples, takes rate and channels from
 * the first frame and passes these to `create`.
 */
import { ASError, define, type uint } from '../../../../../kernel/asc';
import { ByteArray } from '../../../../utils/ByteArray';
import { SoundCompression, SoundRate, SoundSize, SoundType } from '../data/consts/enumerations';
import { MPEGFrame } from '../data/etc/MPEGFrame';
import { copyFields } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

/** An encoded sound, which frames (by `TagStartSound`) and buttons start. */
export class TagDefineSound extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 14;
  characterId: uint = 0;
  soundFormat: uint = 0;
  soundRate: uint = 0;
  soundSize: uint = 0;
  soundType: uint = 0;
  soundSampleCount: uint = 0;
  /** The encoded sound. For MP3, the first two bytes tell how many samples to skip at the start. */
  soundData: ByteArray = new ByteArray();

  static create(
    characterId: uint,
    format: uint = SoundCompression.MP3,
    rate: uint = SoundRate.KHZ_44,
    size: uint = SoundSize.BIT_16,
    type: uint = SoundType.STEREO,
    sampleCount: uint = 0,
    data: ByteArray | null = null,
  ): TagDefineSound {
    const tag = new TagDefineSound();
    tag.characterId = characterId;
    tag.soundFormat = format;
    tag.soundRate = rate;
    tag.soundSize = size;
    tag.soundType = type;
    tag.soundSampleCount = sampleCount;
    // The bytes are copied into the tag's own array. Null or empty data leaves that array empty.
    if (data?.length) tag.soundData.writeBytes(data);
    return tag;
  }
  /** Creates a tag from the content of an MP3 file. */
  static createWithMP3(characterId: uint, mp3: ByteArray): TagDefineSound {
    if (!mp3?.length) throw new ASError('No MP3 data.');
    const { start, end, samples, first } = walkMP3(mp3.__bytes);
    // Without any frame, `first` is null and the rate 0, which is not in `RATES`, so such a file
    // ends in the error below. So does a file of 48000 Hz.
    const rate = RATES.get(first?.samplingrate ?? 0);
    if (rate === undefined) throw new ASError(`Unsupported sampling rate: ${first?.samplingrate ?? 0} Hz`);
    // Each channel mode other than mono counts as stereo.
    const type = first?.channelMode === MPEGFrame.CHANNEL_MODE_MONO ? SoundType.MONO : SoundType.STEREO;
    const tag = TagDefineSound.create(characterId, SoundCompression.MP3, rate, SoundSize.BIT_16, type, samples);
    tag.soundData.writeShort(0); // number of samples to skip
    // Copies the part between the tags that `walkMP3` left out at the start and the end.
    tag.soundData.writeBytes(mp3, start, end - start);
    return tag;
  }

  parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    // The next four fields share one byte: 4 + 2 + 1 + 1 = 8 bits. Their order must match
    // `__publishBody`.
    this.soundFormat = data.readUB(4);
    this.soundRate = data.readUB(2);
    this.soundSize = data.readUB(1);
    this.soundType = data.readUB(1);
    this.soundSampleCount = data.readUI32();
    // The sound fills the rest of the tag; the lower limit of 0 covers a length that ends before
    // this point.
    this.soundData = data.readView(Math.max(end - data.position, 0));
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.characterId);
    data.writeUB(4, this.soundFormat);
    data.writeUB(2, this.soundRate);
    data.writeUB(1, this.soundSize);
    data.writeUB(1, this.soundType);
    data.writeUI32(this.soundSampleCount);
    data.writeBytes(this.soundData);
  }
  clone(): TagDefineSound {
    return copyFields(this, new TagDefineSound());
  }
  override __text(): string {
    const { characterId, soundFormat, soundRate, soundSize, soundType, soundSampleCount } = this;
    return (
      `SoundID: ${characterId}, Format: ${SoundCompression.toString(soundFormat)}, ` +
      `Rate: ${SoundRate.toString(soundRate)}, Size: ${SoundSize.toString(soundSize)}, ` +
      `Type: ${SoundType.toString(soundType)}, Samples: ${soundSampleCount}`
    );
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineSound', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineSound', 1);
  }
}

/**
 * Maps samples per second to the codes stored in the tag. A rate that is missing here is rejected
 * by `createWithMP3`.
 */
const RATES = new Map<number, uint>([
  [44100, SoundRate.KHZ_44],
  [22050, SoundRate.KHZ_22],
  [11025, SoundRate.KHZ_11],
]);

/** Finds the audio frames of an MP3 file. Skips an ID3 tag at the start or the end. */
function walkMP3(bytes: Uint8Array): { start: uint; end: uint; samples: uint; first: MPEGFrame | null } {
  // Gives 0 beyond the end, so a header that is cut off can still be read.
  const byte = (at: uint): uint => bytes[at] ?? 0;
  const isText = (at: uint, text: string): boolean => [...text].every((c, i) => byte(at + i) === c.charCodeAt(0));
  let start = 0;
  // The size has 7 bits per byte and doesn't include the 10 bytes of the header. Bytes 0, 0, 2, 1
  // give (2 << 7) | 1 = 257, so the audio starts at 267.
  if (isText(0, 'ID3')) start = 10 + ((byte(6) << 21) | (byte(7) << 14) | (byte(8) << 7) | byte(9));
  let end = bytes.length;
  let samples = 0;
  let first: MPEGFrame | null = null;
  // The limit covers an ID3 size that points past the end of the file; no frame is found then.
  for (let at = Math.min(start, end); at < end; ) {
    // Moving `end` both stops the loop and keeps the closing tag out of the copied sound.
    if (isText(at, 'TAG')) end = at;
    else if (byte(at) !== 0xff || byte(at + 1) < 0xe0) at++;
    else {
      // Reached at 0xFF followed by at least 0xE0, which is the run of 11 set bits that opens a
      // frame. Other bytes are passed one by one.
      const frame = new MPEGFrame();
      for (let i = 0; i < 4; i++) frame.setHeaderByteAt(i, byte(at + i));
      first ??= frame;
      samples += frame.samples;
      // `size` includes neither the 4 bytes of the header nor the 2 of the checksum. A frame with
      // a checksum and a size of 400 moves on by 4 + 2 + 400 = 406.
      at += 4 + (frame.hasCRC ? 2 : 0) + frame.size;
    }
  }
  return { start, end, samples, first };
}
