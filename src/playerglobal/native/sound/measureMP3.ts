import type { uint } from '../../../kernel/asc';
import { BITRATES, SAMPLING_RATES } from '../format/swf/data/etc/MPEGFrame';

const VERSION_1 = 3;
const VERSION_2_5 = 0;

/**
 * Counts the samples in the MP3 frames after `start`, and finds their rate in Hz. Also reads sounds of 11 kHz, whose
 * MPEG version `MPEGFrame` rejects.
 */
export function measureMP3(bytes: Uint8Array, start: uint): { samples: uint; rate: uint } {
  let samples = 0;
  let rate = 0;
  for (let at = start; ; ) {
    const kind = bytes[at + 1]!;
    const detail = bytes[at + 2]!;
    const version = (kind >> 3) & 3;
    const row = version === VERSION_1 ? 0 : 1;
    const bitrate = BITRATES[row]?.[detail >> 4];
    const hertz = SAMPLING_RATES[row]?.[(detail >> 2) & 3];
    if (bytes[at] !== 0xff || (kind & 0xe6) !== 0xe2 || !bitrate || !hertz) break;
    rate = version === VERSION_2_5 ? hertz / 2 : hertz;
    const held = version === VERSION_1 ? 1152 : 576;
    at += Math.floor((held * 125 * bitrate) / rate) + ((detail >> 1) & 1);
    if (at > bytes.length) break;
    samples += held;
  }
  return { samples, rate };
}
