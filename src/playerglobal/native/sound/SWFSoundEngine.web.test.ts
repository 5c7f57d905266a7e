// Records the sounds that films start, and checks the samples.
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { peak, RATE, record, sine, wave } from '../../../../tools/testing/sound';
import { scheduler } from '../../../kernel/asc';
import { Sound } from '../../media/Sound';
import { SoundMixer } from '../../media/SoundMixer';
import { ByteArray } from '../../utils/ByteArray';
import { SWFSoundEnvelope, SWFSoundInfo } from '../format/swf/data/SWFSoundInfo';
import { TagDefineSound } from '../format/swf/tags/TagDefineSound';
import { soundFiles, soundOf } from './filmSounds';
import { SWFSoundEngine } from './SWFSoundEngine';

// `process` wraps the start of a sound in `scheduler.handler`, so the scheduler is started once
// here, before the tests run.
scheduler.start();

/** An MP3 file with 441 samples of a tone of 1000 Hz, at 22,050 samples per second. */
const CLICK =
  '//NAxAAPaIbIP0hIAgpyXbYO7u7u9oiIiIlO7i7vAcAKADAGGyduYPvlAQdLg+H8EAQdB8Hy8QAgCGXD/9Z//0+c5fznL+c5f3dKCCCAIQwQQADErsvxumwcyl7sxwqkNJSwRCxhqXD/80LEHRtZTrl1j9AAkjjPgH4UPEO9kKAVLQ0IpgzWgio8s+XVUtfCUxmM1q/edjL7RuNU1NjjVw/m/oaKU2KbWWW8cdZ65h//WtVd0twFjxWzywPEg0FP/48qxjF1CS1AAw+Vyufbgq3/80DECxS4ymgfz2ABVr7MF69e6tG9pU6hrKihCgcw+hMAEB4tbzRlEuMl1tZWrfqy7XIKcFDcQb//+ivCjoQ3oL4L+R0IKeCnf4KbFNyCuBT4ovEUTEFNRTMuMTAwqqqqqqqqqqqqqg==';

const click = Uint8Array.from(atob(CLICK), (c) => c.charCodeAt(0));

/**
 * `samples` is the scale on which in and out points are measured. Tests without such points can
 * leave it at 0, because the engine divides by at least 1.
 */
const tagOf = (file: Uint8Array<ArrayBuffer>, samples = 0): TagDefineSound =>
  Object.assign(new TagDefineSound(), {
    soundFormat: 2,
    soundSampleCount: samples,
    soundData: new ByteArray().__fromArrayBuffer(file),
  });
/**
 * Positions are in samples at 44,100 Hz, and a level of 32768 is full volume: `[22050, 16384, 0]`
 * means half volume on the left and silence on the right after 0.5 seconds.
 */
const envelope = (points: [pos44: number, leftLevel: number, rightLevel: number][]) =>
  points.map(([pos44, leftLevel, rightLevel]) =>
    Object.assign(new SWFSoundEnvelope(), { pos44, leftLevel, rightLevel }),
  );
const info = (given: Partial<SWFSoundInfo> = {}): SWFSoundInfo => Object.assign(new SWFSoundInfo(), given);
/**
 * If `soundOf` returns nothing for the tag, the callback is never registered, and a test that
 * awaits this promise hangs.
 */
const decoded = (tag: TagDefineSound) => new Promise<void>((done) => soundOf(tag)?.__whenReady(done));

let engine: SWFSoundEngine;
// A new engine has no channels and a stop count of 0. `SoundMixer` is shared by the tests,
// however, so a sound that is left playing would still be counted by `playing`.
beforeEach(() => {
  engine = new SWFSoundEngine();
});
/**
 * Counts the channels of the whole mixer, not those of one engine.
 */
const playing = () => SoundMixer.__channels.size;

test('sounds are faded in and out, and repetitions follow without a gap', async () => {
  const tag = tagOf(wave(0.2, 0.8), 0.2 * RATE);
  // The level is 20480 / 32768 = 0.625, which turns the wave's peak of 0.8 into the expected 0.5.
  // As the level is constant, a single envelope covers the three passes.
  const envelopeRecords = envelope([[0, 20480, 20480]]);
  const out = await record(0.7, {
    0: async () => {
      await decoded(tag);
      engine.process(tag, info({ hasLoops: true, loopCount: 3, hasEnvelope: true, envelopeRecords }));
    },
  });
  const samples = out.getChannelData(1);
  assert.deepEqual(
    [0.005, 0.1, 0.19, 0.39, 0.5].map((at) => peak(out, 0, at, at + 0.01)),
    [0, 0.5, 0.5, 0.5, 0.5],
  );
  const at = samples.findIndex((v, i) => i > RATE * 0.3 && v >= 0 && samples[i - 1]! < 0);
  const middle = samples.subarray(at, at + 0.35 * RATE);
  assert.equal(
    middle.findIndex((v, i) => Math.abs(v - 0.5 * sine(i)) > 0.02),
    -1,
  );
  // Three passes of 0.2 seconds end at 0.6.
  assert.equal(peak(out, 0, 0.61, 0.7), 0);
});

test('in and out points cut a sound, and its envelope starts again with each repetition', async () => {
  const tag = tagOf(wave(0.4), 4000);
  const envelopeRecords = envelope([
    [0, 0, 32768],
    [3087, 0, 32768],
    [3528, 65535, 0],
  ]);
  // The tag declares 4000 samples for 400 ms, so the in point is at 100 ms and the out point at
  // 250 ms. Each pass thus lasts 150 ms, and the second one ends at 300 ms.
  const points = { hasInPoint: true, inPoint: 1000, hasOutPoint: true, outPoint: 2500 };
  const out = await record(0.6, {
    0: async () => {
      await decoded(tag);
      engine.process(tag, info({ ...points, hasLoops: true, loopCount: 2, hasEnvelope: true, envelopeRecords }));
    },
  });
  // Peaks of the left and right channel in tenths. The envelope moves the sound from right to left
  // between 70 ms (3087 / 44100) and 80 ms. The times 0.04 and 0.1 are on either side of that in
  // the first pass, 0.2 and 0.25 in the second, and 0.33 is after the end.
  const sides = (at: number) => [0, 1].map((side) => Math.round(peak(out, side, at, at + 0.01) * 10));
  assert.deepEqual([0.04, 0.1, 0.2, 0.25, 0.33].map(sides), [
    [0, 5],
    [5, 0],
    [0, 5],
    [5, 0],
    [0, 0],
  ]);
});

test('all levels are scheduled before a sound starts', async () => {
  const tag = tagOf(wave(0.1), 0.1 * RATE);
  // The original methods are kept so that the replacements can call them and can be undone
  // afterwards.
  const { setValueAtTime } = AudioParam.prototype;
  const { start } = AudioBufferSourceNode.prototype;
  const calls: string[] = [];
  await record(0.1, {
    0: async () => {
      await decoded(tag);
      // Replaced only after decoding, so that the log covers just what `process` does. The sound
      // must start synchronously within `process`, because the methods are restored right after
      // it.
      AudioParam.prototype.setValueAtTime = function (value, at) {
        calls.push('level');
        return setValueAtTime.call(this, value, at);
      };
      AudioBufferSourceNode.prototype.start = function (...times) {
        calls.push('start');
        start.apply(this, times);
      };
      engine.process(tag, info({ hasEnvelope: true, envelopeRecords: envelope([[0, 0, 0]]) }));
      Object.assign(AudioParam.prototype, { setValueAtTime });
      Object.assign(AudioBufferSourceNode.prototype, { start });
    },
  });
  assert.ok(calls.includes('level'));
  // The first "start" has to be the last entry, so this also fails if a level is set later or if
  // the sound starts twice.
  assert.equal(calls.indexOf('start'), calls.length - 1);
});

test('an envelope as long as the sound starts again with each repetition', async () => {
  const tag = tagOf(wave(0.57), 0.57 * RATE);
  // The last point is 20 samples, or about 0.45 ms, past the end. This is within the 2 ms that
  // `hasSingleEnvelope` tolerates, so the envelope is repeated, and the point is moved to one
  // sample before the end of the pass.
  const envelopeRecords = envelope([
    [0, 32768, 32768],
    [0.57 * RATE + 20, 0, 0], // slightly too long due to rounding, as in films
  ]);
  const out = await record(1.2, {
    0: async () => {
      await decoded(tag);
      engine.process(tag, info({ hasLoops: true, loopCount: 2, hasEnvelope: true, envelopeRecords }));
    },
  });
  // The level falls from full to zero within 0.57 seconds. At 0.575 the second pass has just
  // begun, so the peak is back at 5 tenths.
  const levels = [0.05, 0.5, 0.575, 0.65, 1.1].map((at) => Math.round(peak(out, 0, at, at + 0.01) * 10));
  assert.deepEqual(levels, [5, 1, 5, 4, 0]);
});

test('an envelope that is longer than the sound covers all repetitions', async () => {
  const tag = tagOf(wave(0.1), 0.1 * RATE);
  // The envelope lasts 400 ms and a pass 100 ms, so it is scheduled once and rises across the
  // first four passes.
  const envelopeRecords = envelope([
    [0, 0, 0],
    [0.4 * RATE, 32768, 32768],
  ]);
  const out = await record(0.5, {
    0: async () => {
      await decoded(tag);
      engine.process(tag, info({ hasLoops: true, loopCount: 5, hasEnvelope: true, envelopeRecords }));
    },
  });
  // With a wave that peaks at 0.5, the factor 8 makes each 0.1 seconds of the rise add 1. The
  // fifth pass stays at the last level, 4.
  const levels = [0.09, 0.19, 0.29, 0.39, 0.45].map((at) => Math.round(peak(out, 0, at, at + 0.01) * 8));
  assert.deepEqual(levels, [1, 2, 3, 4, 4]);
});

test('short MP3 sounds are played and repeated without the silence that encoders add', async () => {
  const samples = 441;
  // The reference is a tone of 1764 samples, or 40 ms. That equals two passes of the 20 ms click,
  // or four passes from its in point, as 221 of 441 samples is rounded down to 10 ms.
  const original = new AudioBuffer({ length: 4 * samples, sampleRate: RATE });
  original.copyToChannel(
    Float32Array.from({ length: original.length }, (_, i) => 0.5 * Math.sin((2 * Math.PI * 1000 * i) / RATE)),
    0,
  );
  const hear = async (start: () => unknown) => (await record(0.1, { 0: start })).getChannelData(0);
  const expected = await hear(() => {
    const sound = new Sound();
    sound.__fromAudioBuffer(original);
    sound.play();
  });
  // a silent frame in which encoders store how much silence they have added
  const header = click.slice(0, 104).fill(0, 4);
  const text = new TextEncoder();
  // The frame count of 3 is followed by the encoder name. The added silence is a 12-bit number
  // whose upper eight bits are set next: 576 >> 4 is 36, and the lower four bits are 0.
  header.set([...text.encode('Info'), 0, 0, 0, 1, 0, 0, 0, 3, ...text.encode('LAME')], 13);
  header[46] = 576 >> 4;
  const secondHalf = { loopCount: 4, hasInPoint: true, inPoint: 221 };
  for (const [delay, frames, given] of [
    [1105, [...click], { loopCount: 2 }],
    [1105, [...click], secondHalf],
    [1681, [...header, ...click], { loopCount: 2 }], // the browser removes the silence itself
  ] as const) {
    // The number of samples to skip precedes the MP3 frames, low byte first: 1105 becomes 81, 4.
    // The file with the additional frame has to skip 576 more, hence 1681.
    const tag = tagOf(new Uint8Array([delay & 255, delay >> 8, ...frames]), samples);
    const heard = await hear(async () => {
      await decoded(tag);
      engine.process(tag, info({ hasLoops: true, ...given }));
    });
    // 441 samples at 22,050 Hz are 20 ms, so the length must not include the silence.
    assert.equal(soundOf(tag)?.length, 20);
    // MP3 compression is lossy, so the samples can only be close to those of the reference.
    assert.ok(heard.every((v, i) => Math.abs(v - expected[i]!) < 0.1));
  }
});

test('syncStop stops a sound, and syncNoMultiple starts it only if it is not playing yet', async () => {
  const [tag, other] = [tagOf(wave(0.5)), tagOf(wave(0.5))];
  const counts: number[] = [];
  // The count is taken right after `process` returns, which works because the sounds are already
  // decoded and start at once.
  const process = (given: Partial<SWFSoundInfo>, which = tag) => {
    engine.process(which, info(given));
    counts.push(playing());
  };
  await record(0.1, {
    0: async () => {
      await Promise.all([tag, other].map(decoded));
      process({ syncNoMultiple: true });
      process({ syncNoMultiple: true });
      process({}, other);
      process({});
      process({ syncStop: true });
      SoundMixer.stopAll();
      process({ syncNoMultiple: true }, other);
      engine.stopAll();
      counts.push(playing());
    },
  });
  // The second call is refused, the other sound and a plain start add one each, and `syncStop`
  // ends both channels of `tag` but not the other sound. After `SoundMixer.stopAll`, the other
  // sound can start again despite `syncNoMultiple`, because `isPlaying` asks the mixer.
  assert.deepEqual(counts, [1, 1, 2, 3, 1, 1, 0]);
});

test('a sound that is still being decoded starts afterwards, unless all sounds are stopped', async () => {
  const [tag, stopped, damaged] = [tagOf(wave(0.2)), tagOf(wave(0.2)), tagOf(new Uint8Array(50))];
  await record(0.1, {
    0: async () => {
      // The stop that follows changes the number that `process` has remembered, so this sound is
      // dropped once it is decoded.
      engine.process(stopped, info());
      SoundMixer.stopAll();
      engine.process(tag, info());
      engine.process(damaged, info());
      await Promise.all([tag, stopped, damaged].map(decoded));
      // Only `tag` plays. The damaged file also reports that it is ready, but leaves no buffer to
      // start.
      assert.equal(playing(), 1);
      engine.stopAll();
    },
  });
});

test('a sound whose file can’t be loaded is silent, and its next start loads the file again', async () => {
  const tag = tagOf(new Uint8Array());
  await record(0.1, {
    0: async () => {
      for (const [file, expected] of [
        ['/status/200', 0], // a text, such as the login page of a public network
        [click, 1],
      ] as const) {
        // Both rounds use the same tag, so the second one shows that a failed load isn't
        // remembered.
        soundFiles.set(tag, file);
        engine.process(tag, info());
        await decoded(tag);
        assert.equal(playing(), expected);
      }
      engine.stopAll();
    },
  });
});
