import { ASError, define, type uint } from '../../../../../../kernel/asc';

/** Bitrates in kbit/s for MPEG versions 1 and 2, by the index in the frame header. 0: invalid. */
export const BITRATES = [
  [0, 32, 40, 48, 56, 64, 80, 96, 112, 128, 160, 192, 224, 256, 320],
  [0, 8, 16, 24, 32, 40, 48, 56, 64, 80, 96, 112, 128, 144, 160],
];
/** Sampling rates in Hz for MPEG versions 1 and 2, by the index in the frame header. */
export const SAMPLING_RATES = [
  [44100, 48000, 32000],
  [22050, 24000, 16000],
];
const CHANNEL_MODES = ['stereo', 'joint stereo', 'dual channel', 'mono'];

/** The header of an MP3 frame, set byte by byte. Only layer III of MPEG versions 1 and 2 is supported. */
export class MPEGFrame {
  static readonly MPEG_VERSION_1_0 = 0;
  static readonly MPEG_VERSION_2_0 = 1;
  static readonly CHANNEL_MODE_STEREO = 0;
  static readonly CHANNEL_MODE_JOINT_STEREO = 1;
  static readonly CHANNEL_MODE_DUAL = 2;
  static readonly CHANNEL_MODE_MONO = 3;
  version: uint = 0;
  /** True if a checksum of two bytes follows the header. */
  hasCRC = false;
  /** In kbit/s. */
  bitrate: uint = 0;
  /** In Hz. */
  samplingrate: uint = 0;
  padding = false;
  channelMode: uint = 0;

  setHeaderByteAt(index: uint, value: uint): void {
    switch (index) {
      case 0:
        if (value !== 0xff) throw new ASError('Not a MPEG header.');
        break;
      case 1:
        if ((value & 0xe0) !== 0xe0) throw new ASError('Not a MPEG header.');
        if (!(value & 0x10)) throw new ASError('Unsupported MPEG version.');
        if ((value & 0x06) !== 0x02) throw new ASError('Unsupported MPEG layer.');
        this.version = value & 0x08 ? MPEGFrame.MPEG_VERSION_1_0 : MPEGFrame.MPEG_VERSION_2_0;
        this.hasCRC = !(value & 0x01);
        break;
      case 2:
        this.bitrate = BITRATES[this.version]?.[value >> 4] ?? 0;
        if (!this.bitrate) throw new ASError('Unsupported bitrate index.');
        this.samplingrate = SAMPLING_RATES[this.version]?.[(value >> 2) & 3] ?? 0;
        if (!this.samplingrate) throw new ASError('Unsupported samplingrate index.');
        this.padding = (value & 0x02) !== 0;
        break;
      case 3:
        this.channelMode = value >> 6;
        break;
      default:
        throw new ASError('Index out of bounds.');
    }
  }
  get samples(): uint {
    return this.version === MPEGFrame.MPEG_VERSION_1_0 ? 1152 : 576;
  }
  /** The length in bytes of the frame's data, without header and checksum. */
  get size(): uint {
    const length = Math.floor((this.samples * 125 * this.bitrate) / this.samplingrate) + (this.padding ? 1 : 0);
    return length - (this.hasCRC ? 6 : 4);
  }
  toString(): string {
    const { version, bitrate, samplingrate, channelMode, size } = this;
    return `MPEG ${version + 1}.0 Layer III, ${bitrate} kbit/s, ${samplingrate} Hz, ${CHANNEL_MODES[channelMode]}, ${size} bytes`;
  }
  static {
    define(this, 'flash.__native.format.swf.data.etc::MPEGFrame', { plain: true });
  }
}
