/*
 * Tests `Sound` where there is no audio context, so nothing is decoded or heard. The clock and the
 * scheduler are moved by hand.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clock, scheduler } from '../../kernel/asc';
import { Sound } from './Sound';
import { SoundMixer } from './SoundMixer';

test('in a browser without audio, sounds load and complete at once', async () => {
  const events: string[] = [];
  const sound = new Sound();
  sound.addEventListener('complete', ({ type }) => void events.push(type));
  // Nine zero bytes aren't a sound file, but without an audio context they aren't decoded, and
  // loading completes.
  sound.__loadCompressedDataFromArrayBuffer(new Uint8Array(9));
  sound.play(0, 9999).addEventListener('soundComplete', ({ type }) => void events.push(type));
  assert.equal(SoundMixer.__channels.size, 1);
  const { now } = clock;
  clock.now = () => now() + 2;
  scheduler.frame();
  scheduler.resolve();
  clock.now = now;
  assert.deepEqual([events, SoundMixer.__channels.size], [['complete', 'soundComplete'], 0]);
});

test('the bytes that films store before MP3 data are removed before it is decoded', () => {
  const frame = [0xff, 0xfb, 0x70, 0xc4];
  // Bytes 2 and 3 decide. In the first file they are 0xff and 0xfb, so two bytes are cut off; the
  // others stay whole.
  for (const [file, given] of [
    [[0x12, 0x03, ...frame], frame],
    [frame, frame],
    [[...'RIFF'].map((c) => c.charCodeAt(0)), [0x52, 0x49, 0x46, 0x46]],
  ] as const)
    assert.deepEqual([...new Uint8Array(Sound.__getMP3ArrayBuffer(new Uint8Array(file)))], given);
});
