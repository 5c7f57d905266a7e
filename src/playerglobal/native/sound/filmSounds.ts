// The sounds of films (SWF files). Each `TagDefineSound` has one `Sound`, so that its data is decoded only once.

import { type int, logFailure } from '../../../kernel/asc';
import { requestFile } from '../../../kernel/files';
import { Sound } from '../../media/Sound';
import { SoundCompression } from '../format/swf/data/consts/enumerations';
import type { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { current } from '../now';
import { measureMP3 } from './measureMP3';
import { setPart } from './soundPart';

const sounds = new WeakMap<TagDefineSound, Sound>();
/**
 * The MP3 files of sounds whose data isn't part of their film: the bytes, or an address for `requestFile`. They are
 * loaded once the film is shown.
 */
export const soundFiles = new WeakMap<TagDefineSound, Uint8Array | string>();

/**
 * The offset of the first MP3 frame in the data of a film's sound. The two bytes before it give the number of silent
 * samples that the MP3 encoder has added at the start.
 */
const FIRST_FRAME = 2;

/**
 * Returns the number of silent samples that the MP3 encoder has added at the start, or 0 if the film doesn't give it.
 */
function delayOf(data: Uint8Array): int {
  const [low = 0, high = 0, frame] = data;
  return frame === 0xff && high < 0x80 ? (high << 8) | low : 0;
}
/** Skips the silence that MP3 encoders add at both ends. It would be heard as a gap between repetitions. */
function skipDelay(data: AudioBuffer, { soundData: { __bytes: bytes }, soundSampleCount }: TagDefineSound): void {
  const delay = delayOf(bytes);
  if (!delay || !soundSampleCount) return;
  const { samples, rate } = measureMP3(bytes, FIRST_FRAME);
  if (!rate) return;
  const { sampleRate } = data;
  const scale = sampleRate / rate;
  const length = Math.min(Math.round(soundSampleCount * scale), data.length);
  // the number of silent samples at the start that the decoder has already removed, as some decoders do
  const removed = Math.max(Math.round(samples * scale) - data.length, 0);
  const start = Math.min(Math.max(Math.round(delay * scale) - removed, 0), data.length - length);
  setPart(data, { start: start / sampleRate, length: length / sampleRate });
}

/**
 * Loads and decodes a sound that has a file of its own. If that fails, the sound is silent, and the next call of
 * `soundOf` loads the file again.
 */
function load(sound: Sound, tag: TagDefineSound, file: Uint8Array | string): void {
  const data = requestFile(file, checkMP3);
  data.catch((reason) => {
    logFailure(reason);
    sounds.delete(tag);
  });
  sound.__loadFile(data);
}
async function checkMP3(bytes: Uint8Array): Promise<Uint8Array> {
  if (bytes[0] !== 0xff) throw new Error('This is no MP3 file');
  return bytes;
}

/** Returns the sound of a tag. The first call starts decoding it. Returns null for formats other than MP3. */
export function soundOf(tag: TagDefineSound): Sound | null {
  if (tag.soundFormat !== SoundCompression.MP3) return null;
  let sound = sounds.get(tag);
  if (!sound) {
    sound = new Sound();
    sounds.set(tag, sound);
    const file = soundFiles.get(tag);
    if (file) load(sound, tag, file);
    else sound.__loadCompressedDataFromArrayBuffer(tag.soundData.__bytes, (data) => skipDelay(data, tag));
  }
  return sound;
}

const waiting: TagDefineSound[] = [];
let isDecoding = false;
/** The first frame of the stage in which sounds are decoded. Decoding them earlier would delay the first picture. */
const FIRST_DECODING_FRAME = 3;
const RETRY_DELAY = 100;

/**
 * Decodes sounds in advance, during the loading screen. They are decoded one at a time, the shortest first, so that
 * short effects are ready when they are needed. Sounds with files of their own follow in the order of the film.
 */
export function decodeInAdvance(tag: TagDefineSound): void {
  waiting.push(tag);
  if (isDecoding) return;
  isDecoding = true;
  Promise.resolve().then(start);
}
function start(): void {
  if (current.frame < FIRST_DECODING_FRAME) setTimeout(start, RETRY_DELAY);
  else decodeNext();
}
/** Returns the number of bytes to decode. Sounds with files of their own count as the longest. */
const sizeOf = (tag: TagDefineSound): number => (soundFiles.has(tag) ? Number.MAX_VALUE : tag.soundData.length);
function decodeNext(): void {
  waiting.sort((a, b) => sizeOf(a) - sizeOf(b));
  const tag = waiting.shift();
  const sound = tag && soundOf(tag);
  isDecoding = tag !== undefined;
  if (sound) sound.__whenReady(decodeNext);
  else if (tag) decodeNext();
}
