// The sounds of films, one for each tag. All who play one share its data.

import type { int } from '../../../kernel/asc';
import { Event } from '../../events/Event';
import { IOErrorEvent } from '../../events/statusEvents';
import { Sound } from '../../media/Sound';
import { SoundCompression } from '../format/swf/data/consts/enumerations';
import { media } from '../format/swf/sockets';
import type { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { current } from '../now';
import { measureMP3 } from './measureMP3';
import { setPart } from './soundPart';

const sounds = new WeakMap<TagDefineSound, Sound>();

/** Seek samples stand ahead of the frames of an MP3 sound. */
const FRAMES = 2;

/** So many samples of the decoded data lie ahead of the sound: MP3 can't do without them. 0: the film doesn't tell. */
function delayOf(data: Uint8Array): int {
  const [low = 0, high = 0, frame] = data;
  return frame === 0xff && high < 0x80 ? (high << 8) | low : 0;
}
/** What repeats would pause at either end. */
function leaveOutDelay(data: AudioBuffer, { soundData: { __bytes: bytes }, soundSampleCount }: TagDefineSound): void {
  const delay = delayOf(bytes);
  if (!delay || !soundSampleCount) return;
  const { samples, rate } = measureMP3(bytes, FRAMES);
  if (!rate) return;
  const { sampleRate } = data;
  const scale = sampleRate / rate;
  const length = Math.min(Math.round(soundSampleCount * scale), data.length);
  const missing = Math.max(Math.round(samples * scale) - data.length, 0); // some decoders drop the delay themselves
  const start = Math.min(Math.max(Math.round(delay * scale) - missing, 0), data.length - length);
  setPart(data, { start: start / sampleRate, length: length / sampleRate });
}

/** Decoded at the first call. Null: it is of a kind that can't be. */
export function soundOf(tag: TagDefineSound): Sound | null {
  if (tag.soundFormat !== SoundCompression.MP3) return null;
  let sound = sounds.get(tag);
  if (!sound) {
    sound = new Sound();
    sounds.set(tag, sound);
    sound.__loadCompressedDataFromArrayBuffer(tag.soundData.__bytes, (data) => leaveOutDelay(data, tag));
  }
  return sound;
}

/** Calls back when decoding has ended, for better or worse. */
export function whenDecoded(sound: Sound, done: () => void): void {
  if (!sound.__isDecoding) {
    done();
    return;
  }
  const end = () => {
    sound.removeEventListener(Event.COMPLETE, end);
    sound.removeEventListener(IOErrorEvent.IO_ERROR, end);
    done();
  };
  sound.addEventListener(Event.COMPLETE, end);
  sound.addEventListener(IOErrorEvent.IO_ERROR, end);
}

const waiting: TagDefineSound[] = [];
let isDecoding = false;
/** The stage enters its first frames with the first picture. Starting sound can take longer than drawing that, so it comes after. */
const FIRST_FRAMES = 3;
const LOOK_AGAIN = 100;

/** Behind the loading screen, one at a time and the short ones first, so that an explosion is heard when it is seen. */
media.sound = (tag) => {
  waiting.push(tag);
  if (isDecoding) return;
  isDecoding = true;
  Promise.resolve().then(start);
};
function start(): void {
  if (current.frame < FIRST_FRAMES) setTimeout(start, LOOK_AGAIN);
  else decodeNext();
}
function decodeNext(): void {
  waiting.sort((a, b) => b.soundData.length - a.soundData.length);
  const tag = waiting.pop();
  const sound = tag && soundOf(tag);
  isDecoding = tag !== undefined;
  if (sound) whenDecoded(sound, decodeNext);
  else if (tag) decodeNext();
}
