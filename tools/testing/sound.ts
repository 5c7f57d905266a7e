// Sounds for page tests, and recordings of what the page plays. They are rendered faster than real time.
import { Sound } from '../../src/playerglobal/media/Sound';
import { useAudioContext } from '../../src/playerglobal/native/sound/audioContext';

export const RATE = 44100;
/** The frequency of test tones. Each tenth of a second contains a whole number of waves. */
const HZ = 200;
export const sine = (i: number): number => Math.sin((2 * Math.PI * HZ * i) / RATE);

/**
 * Returns a WAV file with a sine tone in one channel. It has the sample rate of `record`, so decoding it doesn't change
 * the number of samples. `level`: the loudest sample, where 1 is the largest possible value.
 */
export function wave(seconds: number, level = 0.5): Uint8Array<ArrayBuffer> {
  const samples = Int16Array.from({ length: seconds * RATE }, (_, i) => level * 32767 * sine(i));
  const file = new Uint8Array(44 + samples.byteLength);
  const head = new DataView(file.buffer);
  const text = (at: number, value: string) => file.set(new TextEncoder().encode(value), at);
  text(0, 'RIFF');
  head.setUint32(4, 36 + samples.byteLength, true);
  text(8, 'WAVEfmt ');
  head.setUint32(16, 16, true);
  head.setUint16(20, 1, true); // uncompressed samples
  head.setUint16(22, 1, true); // channels
  head.setUint32(24, RATE, true);
  head.setUint32(28, 2 * RATE, true); // bytes per second
  head.setUint16(32, 2, true); // bytes per sample
  head.setUint16(34, 16, true);
  text(36, 'data');
  head.setUint32(40, samples.byteLength, true);
  file.set(new Uint8Array(samples.buffer), 44);
  return file;
}
export function tone(seconds: number, level = 0.5, channels = 1): Sound {
  const buffer = new AudioBuffer({ length: seconds * RATE, numberOfChannels: channels, sampleRate: RATE });
  const samples = Float32Array.from({ length: buffer.length }, (_, i) => level * sine(i));
  for (let c = 0; c < channels; c++) buffer.copyToChannel(samples, c);
  const sound = new Sound();
  sound.__fromAudioBuffer(buffer);
  return sound;
}

/** The time that the runtime's limiter needs before it works, in seconds. Recordings start that much earlier. */
const LEAD = 0.2;
/** Actions by the second at which they take place. The recording is paused until each has ended. */
type Score = { readonly [second: number]: () => unknown };
/** Records what the page plays. */
export async function record(seconds: number, score: Score): Promise<AudioBuffer> {
  const ctx = new OfflineAudioContext(2, (LEAD + seconds) * RATE, RATE);
  const goOn = ctx.resume.bind(ctx);
  // The recording is suspended during each action of the score. The runtime would end this pause at once, because it
  // resumes each context that is suspended.
  ctx.resume = async () => {};
  useAudioContext(ctx);
  for (const [second, act] of Object.entries(score))
    ctx.suspend(LEAD + Number(second)).then(async () => {
      await act();
      goOn();
    });
  return ctx.startRendering();
}
/** Returns the loudest sample of one channel between two times, rounded to two decimals. */
export function peak(buffer: AudioBuffer, side: number, from: number, to: number): number {
  const samples = buffer.getChannelData(side).subarray((LEAD + from) * RATE, (LEAD + to) * RATE);
  return Math.round(samples.reduce((most, v) => Math.max(most, Math.abs(v)), 0) * 100) / 100;
}
