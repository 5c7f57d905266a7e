// Tests of the sound output. They record it and check its samples.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cdp } from '../../../tools/testing/driver';
import { peak, RATE, record, sine, tone, wave } from '../../../tools/testing/sound';
import { scheduler } from '../../kernel/asc';
import type { Event } from '../events/Event';
import { decoder, isSuspended, useAudioContext } from '../native/sound/audioContext';
import { WebAudioNodes } from '../native/sound/WebAudioNodes';
import { FilmSound } from '../native/symbols/FilmSound';
import { URLRequest } from '../net/URLRequest';
import { ByteArray } from '../utils/ByteArray';
import { Sound } from './Sound';
import type { SoundChannel } from './SoundChannel';
import { SoundMixer } from './SoundMixer';
import { SoundTransform } from './SoundTransform';

scheduler.start();
const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));
/**
 * Resolves with the first event of this type. Call it before the event can be dispatched, since
 * earlier events are missed.
 */
const next = (o: Sound | SoundChannel, type: string) =>
  new Promise<Event>((resolve) => o.addEventListener(type, resolve));

// The tone's peak is 0.5. Pan lowers the opposite side: 0.5 leaves the left side at 0.5 * (1 -
// 0.5) = 0.25. A volume of 2 sounds like 1, a pan of NaN like 0, and a volume of NaN is silent.
test('volume and pan set the level of both sides', async () => {
  const heard = [];
  for (const [volume, pan, channels] of [
    [1, 0, 1],
    [0.5, 0, 2],
    [1, -1, 1],
    [1, 1, 2],
    [1, 0.5, 1],
    [2, Number.NaN, 1],
    [Number.NaN, 0, 1],
  ] as const) {
    const play = () => void tone(0.1, 0.5, channels).play(0, 0, new SoundTransform(volume, pan));
    const out = await record(0.1, { 0: play });
    // Measures from 20 to 80 ms, which leaves out the start and the end of the tone.
    heard.push([0, 1].map((side) => peak(out, side, 0.02, 0.08)));
  }
  assert.deepEqual(heard, [
    [0.5, 0.5],
    [0.25, 0.25],
    [0.5, 0],
    [0, 0.5],
    [0.25, 0.5],
    [0.5, 0.5],
    [0, 0],
  ]);
});

test('muting fades over half a second, and keeps the volume that the application has set', async () => {
  const level = (volume: number) => () => {
    SoundMixer.soundTransform = new SoundTransform(volume);
  };
  const out = await record(2.2, {
    0: () => void tone(2.2).play(),
    0.2: () => SoundMixer.__setMute(true),
    // Muting again starts a new half-second fade from the level reached, about 0.25. So 0.7 s is
    // halfway, at 0.13, and silence is reached at 0.95 s.
    0.45: () => SoundMixer.__setMute(true),
    1: level(0.5),
    // The volume of 0.5 that was set during the mute becomes audible now. The level rises towards
    // 0.5 * 0.5 = 0.25, and at 1.45 s it is halfway, at 0.13.
    1.2: () => SoundMixer.__setMute(false),
    2: level(1),
  });
  const heard = [0.15, 0.44, 0.7, 0.96, 1.1, 1.45, 1.9, 2.1].map((second) => peak(out, 0, second, second + 0.02));
  assert.deepEqual(heard, [0.5, 0.27, 0.13, 0, 0, 0.13, 0.25, 0.5]);
});

test('repetitions follow each other without a gap, and one event is dispatched at the end', async () => {
  const events: string[] = [];
  const positions: number[] = [];
  let channel = null as SoundChannel | null;
  const note = () => void positions.push(Math.round((channel?.position ?? 0) / 10));
  const out = await record(0.9, {
    0: () => {
      // Each pass runs from 100 ms to the end at 300 ms, so three passes take 0.6 s.
      channel = tone(0.3).play(100, 3);
      channel.addEventListener('soundComplete', ({ type }) => void events.push(type));
    },
    0.05: note,
    0.25: note,
    0.3: () => {
      if (!channel) return;
      channel._startedAt -= 1; // as if all repetitions were over, but their event was late
      note();
      channel._startedAt += 1;
    },
  });
  const samples = out.getChannelData(0);
  // A sine starts at 0, so the first audible sample comes one after the true start.
  const start = samples.findIndex((v) => Math.abs(v) > 0.001) - 1;
  const passes = samples.subarray(start, start + 0.6 * RATE);
  // No sample may differ by more than 0.01 from one unbroken sine, so a gap or a shifted
  // repetition would be found. This needs whole periods both in the skipped 100 ms and in each
  // pass of 200 ms.
  assert.equal(
    passes.findIndex((v, i) => Math.abs(v - 0.5 * sine(i)) > 0.01),
    -1,
  );
  assert.equal(peak(out, 0, 0.62, 0.9), 0);
  // In units of 10 ms: 50 ms into the first and the second pass, the position is 100 + 50 = 150
  // ms. When the time is past all passes, it stays at the end, 300 ms.
  assert.deepEqual(positions, [15, 15, 30]);
  // The event can arrive after the recording has ended.
  while (!events.length) await wait(0);
  assert.deepEqual([events, channel?.position], [['soundComplete'], 0]);
});

test('stopping a sound or changing the volume causes no click', async () => {
  let channel = null as SoundChannel | null;
  const out = await record(0.4, {
    0: () => {
      channel = tone(0.4).play();
    },
    0.1012: () => {
      // Pan 1 silences the left side, and the right side falls to 0.5 * 0.2 = 0.1.
      SoundMixer.soundTransform = new SoundTransform(0.2, 1);
    },
    0.2012: () => {
      SoundMixer.soundTransform = new SoundTransform();
    },
    0.3012: () => channel?.stop(),
  });
  for (const side of [0, 1]) {
    const samples = out.getChannelData(side);
    // A click is a jump between neighbouring samples. The first sample is compared with 0, so the
    // start of the sound is checked, too.
    const steps = samples.map((v, i) => Math.abs(v - (samples[i - 1] ?? 0)));
    assert.ok(steps.every((step) => step < 0.03));
  }
  // Each window lies between two changes and starts almost 50 ms after the last one, when its fade
  // must be over.
  const levels = [0.05, 0.15, 0.25, 0.35].map((at) => [0, 1].map((side) => peak(out, side, at, at + 0.02)));
  assert.deepEqual(levels, [
    [0.5, 0.5],
    [0, 0.1],
    [0.5, 0.5],
    [0, 0],
  ]);
});

test('a volume that is set right after play applies from the first sample on', async () => {
  const out = await record(0.1, {
    0: () => {
      tone(0.1).play().soundTransform = new SoundTransform(0.2);
    },
  });
  // The window begins at 0, so even a short start at full volume would raise the peak above 0.5 *
  // 0.2 = 0.1.
  assert.equal(peak(out, 0, 0, 0.02), 0.1);
});

test('two hundred sounds in a second are not clipped, and their audio nodes are reused', async () => {
  const shot = tone(0.16, 0.9);
  // A shot starts every 5 ms and lasts 160 ms, so about 32 overlap. With a peak of 0.9 each, their
  // plain sum could go far beyond 1.
  const shots = Array.from({ length: 200 }, (_, i) => [i / 200, () => void shot.play()]);
  const out = await record(1.2, Object.fromEntries(shots));
  assert.ok(peak(out, 0, 0, 1) < 0.95);
  while (SoundMixer.__channels.size) await wait(0); // each channel leaves the set when its sound has ended
  const { __size } = WebAudioNodes.__poolGain;
  // With one new gain node or more per shot, the pool would hold at least 200.
  assert.ok(__size < 200, `${__size} gains`);
});

test('a channel waits until its sound is decoded, and stays silent if it was stopped before', async () => {
  const file = wave(0.2);
  const heard: unknown[] = [];
  const out = await record(0.2, {
    0: () => {
      const sound = new Sound();
      sound.loadCompressedDataFromByteArray(new ByteArray().__fromArrayBuffer(file), file.length);
      // Both channels are created before decoding ends, so they have to wait for the sound.
      const [played, stopped] = [sound.play(), sound.play()];
      stopped.stop();
      // `__complete` connects the waiting channels before it dispatches its event, so the source
      // of the played channel already exists here. The stopped one must not have received any.
      sound.addEventListener('complete', () => heard.push(sound.length, played._source !== null, stopped._source));
      return next(sound, 'complete');
    },
  });
  // `decodeAudioData` detaches the buffer that it gets. If that were the file's own, this element
  // would be undefined.
  assert.equal(file[0], 0x52, 'the file is unchanged, because the decoder receives a copy');
  assert.deepEqual(heard, [200, true, null]);
  assert.equal(peak(out, 0, 0.02, 0.2), 0.5);
});

test('sounds load from a URL; a failure dispatches an error and ends the waiting channels', async () => {
  const address = URL.createObjectURL(new Blob([wave(0.1)]));
  for (const type of [Sound, FilmSound]) {
    const sound = new type(new URLRequest(address));
    await next(sound, 'complete');
    assert.deepEqual([sound.length, sound.url, sound.bytesLoaded], [100, address, wave(0.1).length]);
  }
  const empty = new Sound();
  // The missing URL makes `load` throw before it marks the sound as valid, so `play` on the next
  // line still finds nothing to play.
  assert.throws(() => empty.load(new URLRequest()), { errorID: 1009 });
  assert.throws(() => empty.play(), { errorID: 2068 });

  const missing = new Sound(new URLRequest('/nothing'));
  const waiting = missing.play();
  // Both listeners are added before the wait begins. One after the other, the second event could
  // be missed.
  await Promise.all([next(missing, 'ioError'), next(waiting, 'soundComplete')]);
  const damaged = new Sound();
  damaged.__loadCompressedDataFromArrayBuffer(new Uint8Array(100));
  // `play` is allowed while decoding runs. Once that has failed with nothing else loading, the
  // sound is invalid, and the same call throws error 2068.
  await Promise.all([next(damaged, 'ioError'), next(damaged.play(), 'soundComplete')]);
  assert.throws(() => damaged.play(), { errorID: 2068 });
  assert.equal(SoundMixer.__channels.size, 0);
});

test('only the last load counts; until it completes, the previous sound is played', async () => {
  const request = new URLRequest(URL.createObjectURL(new Blob([wave(0.1)])));
  const sound = new Sound();
  const lengths: number[] = [];
  sound.addEventListener('complete', () => lengths.push(sound.length));
  sound.__loadCompressedDataFromArrayBuffer(wave(0.3));
  // Replaces the decoding begun one line above, so the lengths start with 200 and 300 isn't
  // recorded.
  sound.__loadCompressedDataFromArrayBuffer(wave(0.2));
  await next(sound, 'complete');
  sound.__loadCompressedDataFromArrayBuffer(wave(0.3));
  // `load` cancels the decoding of the 0.3 s sound but keeps the decoded 0.2 s one. That is why
  // `play` gets a source at once.
  sound.load(request);
  const channel = sound.play();
  assert.ok(channel._source);
  channel.stop();
  await next(sound, 'complete');
  // `close` has to cancel both the request and the decoding that are started here. The two other
  // sounds do the same work without being closed, and their events show that enough time has
  // passed.
  sound.load(request);
  sound.__loadCompressedDataFromArrayBuffer(wave(0.3));
  sound.close();
  const others = [new Sound(request), new Sound()];
  others[1]?.__loadCompressedDataFromArrayBuffer(wave(0.3));
  // by now, the closed load would have completed, too
  await Promise.all(others.map((other) => next(other, 'complete')));
  assert.deepEqual([lengths, sound.length], [[200, 100], 100]);
});

test('if one of several loads fails, waiting channels play the sound of the other', async () => {
  const [good, bad] = [wave(0.1), new Uint8Array(100)];
  const here = new URLRequest(URL.createObjectURL(new Blob([good])));
  const load = (sound: Sound, bytes: Uint8Array) => sound.__loadCompressedDataFromArrayBuffer(bytes);
  const refused = (sound: Sound) => sound.loadPCMFromByteArray(new ByteArray(), 1);
  // Each case has an address for the constructor, a function that starts more loads, and sometimes
  // a listener that loads a good sound after the error. In the first two cases the good load is
  // already running when the bad one fails.
  for (const [address, begin, onError] of [
    [here, (sound) => load(sound, bad)],
    [null, (sound) => [load(sound, good), refused(sound)]],
    [null, (sound) => load(sound, bad), (sound) => load(sound, good)],
    [new URLRequest('/nothing'), () => {}, (sound) => sound.load(here)],
  ] as [URLRequest | null, (sound: Sound) => void, ((sound: Sound) => void)?][])
    for (const isPicky of onError ? [false] : [false, true]) {
      decoder.isPicky = isPicky; // true on Apple's systems: undecodable sounds are played as silence
      const sound = new Sound(address);
      const heard: SoundChannel[] = [];
      sound.addEventListener('ioError', () => {
        onError?.(sound);
        heard.push(sound.play());
      });
      begin(sound);
      heard.push(sound.play());
      // With a picky decoder, the undecodable sound also dispatches a complete event, but its
      // length is 0. The loop then waits for the good one.
      while (!sound.length) await next(sound, 'complete');
      // A picky decoder causes no error event in these cases, so the listener's `play` isn't
      // called and there is one channel instead of two.
      assert.deepEqual(
        heard.map((channel) => channel._source !== null),
        isPicky ? [true] : [true, true],
      );
    }
  // The decoder's settings are shared by all sounds, so the changed value must not reach later
  // tests.
  decoder.isPicky = false;
  SoundMixer.stopAll();
});

test('the first touch starts waiting sounds, except those that would be over by then', async () => {
  const ctx = new AudioContext();
  let isTouched = false; // phones only play sound after a touch
  // Replaces the method on this one context. Before a touch it rejects, and afterwards it calls
  // the real method.
  ctx.resume = () => (isTouched ? AudioContext.prototype.resume.call(ctx) : Promise.reject(new Error('No touch yet')));
  addEventListener('touchstart', () => {
    isTouched = true;
  });
  await ctx.suspend();
  useAudioContext(ctx);
  const analyser = new AnalyserNode(ctx);
  SoundMixer.__mutingNodes?._gainMaster?.connect(analyser);
  const [shot, tune] = [tone(0.05, 0.9).play(), tone(1, 0.2).play(0, 9999)];
  // The short sound ends on time although the context is suspended, so it must not be heard after
  // the touch.
  await next(shot, 'soundComplete');
  assert.deepEqual([isSuspended(), tune.position], [true, 0]);
  const tap = { type: 'touchStart', touchPoints: [{ x: 5, y: 5 }] };
  await cdp('Input.dispatchTouchEvent', tap);
  await cdp('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  const samples = new Float32Array(analyser.fftSize);
  const loudest = (): number => {
    analyser.getFloatTimeDomainData(samples);
    return Math.round(Math.max(...samples) * 10);
  };
  // `loudest` gives tenths, so the tune with its peak of 0.2 counts as 2. If the shot were played
  // late, its peak of 0.9 would raise the value above that.
  while (isSuspended() || loudest() < 2) await wait(10);
  assert.equal(loudest(), 2);
  // Kept to show that the tune moves on after the second suspension, which ends without another
  // touch.
  const { position } = tune;
  await ctx.suspend(); // as during a phone call; the runtime resumes sound as soon as the browser allows it
  while (isSuspended() || tune.position <= position) await wait(10);
  // The tune is still playing, and the shot's channel has left the set.
  assert.equal(SoundMixer.__channels.size, 1);
  SoundMixer.stopAll();
  assert.equal(tune.position, 0);
  await ctx.close();
});
