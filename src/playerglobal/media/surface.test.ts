// Tests of media classes that have no function in a web view.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { EventDispatcher } from '../events/EventDispatcher';
import { AVManifestLoadEvent, AVStatusEvent, MediaEvent, NetDataEvent, StageVideoEvent } from '../events/mediaEvents';
import { ProgressEvent } from '../events/statusEvents';
import { NetStreamPlayOptions } from '../net/netStreamOptions';
import { URLRequest } from '../net/URLRequest';
import { AVURLLoader } from './avLoading';
import { AVABRParameters, AVCaptionStyle, AVInsertionResult, AVNetworkingParams, AVResult } from './avRecords';
import { AVSegmentedSource, AVStream } from './avStreams';
import { Camera, CameraUI } from './Camera';
import { MediaPromise } from './MediaPromise';
import { AudioDeviceManager, Microphone, MicrophoneEnhancedOptions } from './Microphone';
import { SoundTransform } from './SoundTransform';
import { H264VideoStreamSettings } from './videoSettings';

/**
 * Pins down what scripts get from media classes with little or no function: empty results, default
 * values, converted arguments and the errors that are thrown. The tests share no instances, so
 * they don't depend on their order. Members that the static types don't offer are reached through
 * Loose, a cast that has no effect at run time. The comparisons come from the strict variant of
 * assert, so null, undefined and false are told apart.
 */
type Loose = Record<string, unknown> & Record<string, (...values: unknown[]) => unknown>;
const loose = (o: object) => o as Loose;

test('cameras and microphones are reported as unsupported', () => {
  // If getCamera didn't exist, the optional call would give undefined, which isn't equal to null
  // here.
  assert.deepEqual([loose(Camera).isSupported, loose(Camera).getCamera?.('x')], [false, null]);
  assert.deepEqual([loose(Microphone).isSupported, loose(Microphone).getMicrophone?.()], [false, null]);
  // Reading the property is enough to throw; getInstance isn't called.
  assert.throws(() => loose(AudioDeviceManager).getInstance, TypeError);
  assert.throws(() => new CameraUI().launch('audio'), { errorID: 2004 });
  // 'image' is a value of MediaType and 'audio' isn't, so the two calls fail with different
  // errors.
  assert.throws(() => new CameraUI().launch('image'), TypeError);
});

test('media settings ignore or reject invalid values', () => {
  const settings = new H264VideoStreamSettings();
  assert.deepEqual([settings.codec, settings.profile, settings.level], ['H264Avc', 'baseline', '2.1']);
  settings.setProfileLevel('MAIN', '1B');
  // 'main' is a valid profile, so this error comes from the level. Below, 'high' already fails as
  // a profile, before '9' is looked at.
  assert.throws(() => settings.setProfileLevel('main', '1.0'), { errorID: 2008 });
  assert.throws(() => settings.setProfileLevel('high', '9'), { errorID: 2008 });
  // The failed calls stored nothing, and the upper case of the successful one is kept.
  assert.deepEqual([settings.profile, settings.level], ['MAIN', '1B']);
  const options = new MicrophoneEnhancedOptions();
  Object.assign(options, { mode: 'shout', echoPath: 200, isVoiceDetected: 2.5 });
  assert.deepEqual([options.mode, options.echoPath, options.isVoiceDetected], ['fullDuplex', 128, 2]);
  // The string '0.5' is converted to a number, and the level that wasn't assigned stays at 1.
  const levels = Object.assign(new SoundTransform(), { leftToRight: '0.5' });
  assert.deepEqual([levels.leftToLeft, levels.leftToRight], [1, 0.5]);
});

test('media records store their values, and methods of media streams return empty values', () => {
  const { result, periodIndex, insertedBeforeReadHead } = new AVInsertionResult(5, 2, true);
  assert.deepEqual([result, periodIndex, insertedBeforeReadHead], [5, 2, true]);
  // As a signed 32-bit integer, 4294967295 (2 to the power of 32, minus 1) wraps around to -1.
  assert.equal(new AVABRParameters('fast', 4294967295).startBitsPerSecond, -1);
  assert.deepEqual([new AVCaptionStyle().font, new AVNetworkingParams().readSetCookieHeader], ['', true]);
  assert.deepEqual([AVResult.SUCCESS, AVResult.CRYPTO_ERROR_UNKNOWN, AVStream.SOFTWARE], [0, 307, 'sofware']);
  const source = loose(new AVSegmentedSource());
  assert.deepEqual([source.load?.('x'), source.getTrackCount?.(0, ''), source.cookieHeader], [null, 0, undefined]);
  // Object.assign throws if a property can't be assigned, so this also checks that volume accepts
  // a value, which it then ignores.
  const stream = Object.assign(loose(new AVStream()), { volume: 1 });
  assert.deepEqual([stream.resume?.(), stream.volume], [false, 0]);
  // The source is an event dispatcher too. If it were passed on to the constructor of
  // EventDispatcher, it would become the target of the event below.
  const sourced = new (AVStream as new (source?: unknown) => EventDispatcher)(source);
  let target: unknown;
  sourced.addEventListener('progress', (event) => {
    target = event.target;
  });
  sourced.dispatchEvent(new ProgressEvent('progress'));
  assert.equal(target, sourced, 'the target is the stream, not its source');
  // The load method of AVURLStream only checks the type of the request, so no data arrives.
  assert.equal(new AVURLLoader(new URLRequest('x')).data, null);
  const { start, len, streamName } = new NetStreamPlayOptions();
  assert.deepEqual([start, len, streamName], [-2, -1, null]);
});

test('a media promise forwards the events of its stream until the stream closes', () => {
  const promise = new MediaPromise();
  const told: string[] = [];
  const source = Object.assign(new CameraUI(), { close: () => {} });
  promise._stream = source;
  promise.registerEventHandlers();
  for (const type of ['progress', 'close']) promise.addEventListener(type, (event) => told.push(event.type));
  // The events are dispatched on the source but heard on the promise. The second 'progress'
  // follows 'close' and must not be forwarded, so only two of the three events are recorded.
  for (const type of ['progress', 'close', 'progress']) source.dispatchEvent(new ProgressEvent(type));
  assert.deepEqual(told, ['progress', 'close']);
  assert.throws(() => promise.file, TypeError);
});

test('media events have default values, and convert themselves to text', () => {
  const manifest = new AVManifestLoadEvent();
  assert.deepEqual([manifest.type, manifest.result.result, manifest.duration], ['avManifestLoad', 0, 0]);
  // This compares identity: with a shared default object, a change to the result of one event
  // would show in the other.
  assert.notEqual(manifest.result, new AVManifestLoadEvent().result);
  // The cast lets the number 7 stand where the parameter has another type; it is read back from a
  // result object.
  const status = new AVStatusEvent('avStatus', false, false, 'Error', 7 as never, 'broken');
  assert.deepEqual([status.result.result, status.description], [7, 'broken']);
  // The text names Event and not AVStatusEvent, whereas MediaEvent below names its own class.
  assert.match(String(status), /^\[Event type="avStatus"/);
  assert.equal(status.clone() instanceof AVStatusEvent, false);
  assert.equal(new StageVideoEvent('renderState', false, false, 'software').codecInfo, null);
  assert.equal(String(new MediaEvent('select')), '[MediaEvent type="select" bubbles=false cancelable=false data=null]');
  assert.equal(new NetDataEvent('x', false, false, 3, 'any').clone().toString().includes('timestamp=3'), true);
});
