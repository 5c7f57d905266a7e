// Events of media playback, devices and streams. The runtime never dispatches them, but programs may.
import type { Named } from '../../kernel/named';
import type { BitmapData } from '../display/BitmapData';
import { AVPlayState, AVResult } from '../media/avRecords';
import type { MediaPromise } from '../media/MediaPromise';
import { constants } from '../native/utils/surface';
import { integer, number, object, readOnly, text, value, variable } from '../native/utils/values';
import type { NetStream } from '../net/NetStream';
import type { ByteArray } from '../utils/ByteArray';
import type { Dictionary } from '../utils/Dictionary';
import type { Vector$any } from '../vec/Vector';
import { Event } from './Event';
import { eventClass, HEAD, HEAD_AND_PHASE } from './eventClass';

/**
 * Stands for the built-in array class in `object(...)` and types the headers as a list of unknown
 * items.
 */
const array: Named<unknown[]> = { name: 'Array' };
/**
 * This class and the ones below are given by name, because their modules are imported as types
 * only and such imports vanish at run time. The type in angle brackets and the string must name
 * the same class.
 */
const dictionaries: Named<Dictionary> = { name: 'flash.utils::Dictionary' };
const byteArrays: Named<ByteArray> = { name: 'flash.utils::ByteArray' };
const bitmaps: Named<BitmapData> = { name: 'flash.display::BitmapData' };
const numbers: Named<Vector$any<number>> = { name: '__AS3__.vec::Vector$Number' };
const promises: Named<MediaPromise> = { name: 'flash.media::MediaPromise' };
const streams: Named<NetStream> = { name: 'flash.net::NetStream' };
/**
 * The conversion is the identity function, so a value of any type passes through unchanged. Here
 * `any` is an ordinary constant, not the TypeScript type.
 */
const any = value('Object', (v) => v);

/**
 * Describes a read-only field that holds an object. The event's constructor receives a number instead, from which
 * `make` creates the object.
 */
const made = <T>(type: string, make: (code: unknown) => T) => {
  // `initial` comes after the spread and so replaces the one made from the null, which only
  // satisfies the signature. As a function it creates a new object for each call, so that two
  // events don't share one.
  return readOnly({ ...value(type, make)(null as T), initial: () => make(0) });
};
/**
 * One description serves both classes that list `{ result }`, and the shorthand also gives the
 * field its name. The cast to number converts nothing at run time.
 */
const result = made('flash.media::AVResult', (code) => new AVResult(code as number));

/**
 * Only `status` is read-only here; the address and the headers are declared without `readOnly`.
 */
export const AVHTTPStatusEvent = eventClass('flash.events::AVHTTPStatusEvent', Event, {
  constants: { AV_HTTP_RESPONSE_STATUS: 'avHttpResponseStatus' },
  parameters: [{ status: readOnly(integer(0)) }, { responseURL: text(null) }, { responseHeaders: object(array) }],
  head: HEAD_AND_PHASE,
});
/**
 * The event's name is written twice, as the constant and as `type`, here and in the AV classes
 * below. The two strings must stay equal.
 */
export const AVManifestLoadEvent = eventClass('flash.events::AVManifestLoadEvent', Event, {
  constants: { AV_MANIFEST_LOAD: 'avManifestLoad' },
  type: 'avManifestLoad',
  parameters: [
    { result },
    { userData: readOnly(integer(0)) },
    { handle: readOnly(integer(0)) },
    { duration: readOnly(number(0)) },
  ],
  isClonedAsBase: true,
});
/**
 * `AV_STATUS` is the type of the event, while the other constants are values for
 * `notificationType`. Their spelling can't be derived from the names: `TRICKPLAY_ENDED` is
 * 'TrickPlayEnded', with a capital P. The default '' equals none of them. `order` has the same
 * fields as `parameters` with the first two swapped, so a renamed field must be changed in both
 * lists.
 */
export const AVStatusEvent = eventClass('flash.events::AVStatusEvent', Event, {
  constants: {
    AV_STATUS: 'avStatus',
    LOAD_COMPLETE: 'LoadComplete',
    MANIFEST_UPDATE: 'ManifestUpdate',
    INSERTION_COMPLETE: 'InsertionComplete',
    ERROR: 'Error',
    WARNING: 'Warning',
    DIMENSION_CHANGE: 'DimensionChange',
    DECODER_TYPE: 'DecoderType',
    RENDER_TYPE: 'RenderType',
    SEEK_COMPLETE: 'SeekComplete',
    STEP_COMPLETE: 'StepComplete',
    STREAM_SWITCH: 'StreamSwitch',
    PLAY_STATE: 'PlayState',
    BUFFER_STATE: 'BufferState',
    TRICKPLAY_ENDED: 'TrickPlayEnded',
  },
  type: 'avStatus',
  parameters: [{ notificationType: readOnly(text('')) }, { result }, { description: readOnly(text('')) }],
  order: ['result', 'notificationType', 'description'],
  isClonedAsBase: true,
});
/**
 * The two numeric constants are values for `switchType`. Its default 0 equals `ABR_SWITCH`, so an
 * event that is created without this argument looks like an ABR switch.
 */
export const AVStreamSwitchEvent = eventClass('flash.events::AVStreamSwitchEvent', Event, {
  constants: { AV_STREAM_SWITCH: 'avStreamSwitch', ABR_SWITCH: 0, PERIOD_SWITCH: 1 },
  type: 'avStreamSwitch',
  parameters: [
    { time: readOnly(number(0)) },
    { switchType: readOnly(integer(0)) },
    { bitrate: readOnly(integer(0)) },
    { description: readOnly(text('')) },
    { userData: readOnly(integer(0)) },
  ],
  isClonedAsBase: true,
});
/**
 * The dictionary comes before the time in the constructor, whereas `AVStreamSwitchEvent` begins
 * with the time.
 */
export const AVDictionaryDataEvent = eventClass('flash.events::AVDictionaryDataEvent', Event, {
  constants: { AV_DICTIONARY_DATA: 'avDictionaryData' },
  type: 'avDictionaryData',
  parameters: [{ dictionary: readOnly(object(dictionaries)) }, { time: readOnly(number(0)) }],
  isClonedAsBase: true,
});
export const AVLoadInfoEvent = eventClass('flash.events::AVLoadInfoEvent', Event, {
  constants: { AV_LOAD_INFO: 'avLoadInfo' },
  type: 'avLoadInfo',
  parameters: [{ loadInfo: readOnly(object(dictionaries)) }],
  isClonedAsBase: true,
});
/**
 * `userData` is an integer here, as in the manifest and stream switch events, not an arbitrary
 * object.
 */
export const AVPauseAtPeriodEndEvent = eventClass('flash.events::AVPauseAtPeriodEndEvent', Event, {
  constants: { AV_PAUSE_AT_PERIOD_END: 'avPauseAtPeriodEnd' },
  type: 'avPauseAtPeriodEnd',
  parameters: [{ userData: readOnly(integer(0)) }],
  isClonedAsBase: true,
});
/**
 * The constructor takes the numeric state, and the field holds the `AVPlayState` made from it.
 * Without an argument the state is made from 0, so listeners find an object rather than null.
 */
export const AVPlayStateEvent = eventClass('flash.events::AVPlayStateEvent', Event, {
  constants: { AV_PLAY_STATE: 'avPlayState' },
  type: 'avPlayState',
  parameters: [{ playState: made('flash.media::AVPlayState', (state) => new AVPlayState(state as number)) }],
  isClonedAsBase: true,
});

/**
 * Shared by the next two classes, so a change affects both. `RENDER_STATE` is an event type; the
 * other three are values for `status`. `as const` keeps the exact strings in the types.
 */
const renderStates = {
  RENDER_STATE: 'renderState',
  RENDER_STATUS_UNAVAILABLE: 'unavailable',
  RENDER_STATUS_SOFTWARE: 'software',
  RENDER_STATUS_ACCELERATED: 'accelerated',
} as const;
/**
 * `codecInfo` is listed under `others` because it isn't an argument of the constructor.
 */
export const VideoEvent = eventClass('flash.events::VideoEvent', Event, {
  constants: renderStates,
  parameters: [{ status: readOnly(text(null)) }],
  others: { codecInfo: readOnly(text(null)) },
  isClonedAsBase: true,
});
/**
 * Differs from `VideoEvent` by the additional argument `colorSpace`, which follows `status`.
 */
export const StageVideoEvent = eventClass('flash.events::StageVideoEvent', Event, {
  constants: renderStates,
  parameters: [{ status: readOnly(text(null)) }, { colorSpace: readOnly(text(null)) }],
  others: { codecInfo: readOnly(text(null)) },
  isClonedAsBase: true,
});
/**
 * Has the event type but none of the status constants. `codecInfo` is declared with `variable`
 * here and with `readOnly` in the two classes above, so the three can't share one description.
 */
export const VideoTextureEvent = eventClass('flash.events::VideoTextureEvent', Event, {
  constants: { RENDER_STATE: 'renderState' },
  parameters: [{ status: readOnly(text(null)) }, { colorSpace: readOnly(text(null)) }],
  others: { codecInfo: variable(text(null)) },
  isClonedAsBase: true,
});
/**
 * Only `availability` can be passed to the constructor; `reason` is one of the `others`.
 */
export const StageVideoAvailabilityEvent = eventClass('flash.events::StageVideoAvailabilityEvent', Event, {
  constants: { STAGE_VIDEO_AVAILABILITY: 'stageVideoAvailability' },
  parameters: [{ availability: readOnly(text(null)) }],
  others: { reason: readOnly(text(null)) },
  isClonedAsBase: true,
});

/**
 * Both fields are declared with `variable`, not `readOnly`, since a listener supplies sound by
 * writing samples to `data`.
 */
export const SampleDataEvent = eventClass('flash.events::SampleDataEvent', Event, {
  constants: { SAMPLE_DATA: 'sampleData' },
  parameters: [{ position: variable(number(0)) }, { data: variable(object(byteArrays)) }],
  head: HEAD_AND_PHASE,
});
/**
 * Unlike in `StageVideoAvailabilityEvent`, `reason` is an argument of the constructor here.
 */
export const AudioOutputChangeEvent = eventClass('flash.events::AudioOutputChangeEvent', Event, {
  constants: { AUDIO_OUTPUT_CHANGE: 'audioOutputChange' },
  parameters: [{ reason: readOnly(text(null)) }],
  isClonedAsBase: true,
});
/**
 * Each kind of result has its own argument. `vector` is the sixth, after type, bubbles,
 * cancelable, `bitmapData` and `byteArray`.
 */
export const ShaderEvent = eventClass('flash.events::ShaderEvent', Event, {
  constants: { COMPLETE: 'complete' },
  parameters: [{ bitmapData: object(bitmaps) }, { byteArray: object(byteArrays) }, { vector: object(numbers) }],
  head: HEAD_AND_PHASE,
});

/**
 * The constructor takes `state` before `targetFrameRate`, while `order` has them the other way
 * round. Don't sort one list to match the other.
 */
export const ThrottleEvent = eventClass('flash.events::ThrottleEvent', Event, {
  constants: { THROTTLE: 'throttle' },
  parameters: [{ state: readOnly(text(null)) }, { targetFrameRate: readOnly(number(0)) }],
  order: ['targetFrameRate', 'state'],
  head: HEAD_AND_PHASE,
});
/**
 * Values for `state` of a `ThrottleEvent`. 'throttle' is also that event's type, so the type alone
 * doesn't tell a pause from a resumption.
 */
export const ThrottleType = constants('flash.events::ThrottleType', {
  THROTTLE: 'throttle',
  PAUSE: 'pause',
  RESUME: 'resume',
});

/**
 * Uses `HEAD` where most classes here use `HEAD_AND_PHASE` or neither, so its printed form leaves
 * out the phase.
 */
export const MediaEvent = eventClass('flash.events::MediaEvent', Event, {
  constants: { COMPLETE: 'complete', SELECT: 'select' },
  parameters: [{ data: readOnly(object(promises)) }],
  head: HEAD,
});
/**
 * `prints` names only the timestamp, which keeps `info`, a value of any type, out of the printed
 * form.
 */
export const NetDataEvent = eventClass('flash.events::NetDataEvent', Event, {
  constants: { MEDIA_TYPE_DATA: 'mediaTypeData' },
  parameters: [{ timestamp: readOnly(number(0)) }, { info: readOnly(any(null)) }],
  head: HEAD_AND_PHASE,
  prints: ['timestamp'],
});
/**
 * Defines neither constants nor a `type`, so the creator of the event has to supply the type.
 */
export const NetFilterEvent = eventClass('flash.events::NetFilterEvent', Event, {
  parameters: [{ header: variable(object(byteArrays)) }, { data: variable(object(byteArrays)) }],
  head: HEAD_AND_PHASE,
});
export const NetMonitorEvent = eventClass('flash.events::NetMonitorEvent', Event, {
  constants: { NET_STREAM_CREATE: 'netStreamCreate' },
  parameters: [{ netStream: readOnly(object(streams)) }],
  head: HEAD_AND_PHASE,
});
