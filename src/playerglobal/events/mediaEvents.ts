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

const array: Named<unknown[]> = { name: 'Array' };
const dictionaries: Named<Dictionary> = { name: 'flash.utils::Dictionary' };
const byteArrays: Named<ByteArray> = { name: 'flash.utils::ByteArray' };
const bitmaps: Named<BitmapData> = { name: 'flash.display::BitmapData' };
const numbers: Named<Vector$any<number>> = { name: '__AS3__.vec::Vector$Number' };
const promises: Named<MediaPromise> = { name: 'flash.media::MediaPromise' };
const streams: Named<NetStream> = { name: 'flash.net::NetStream' };
const any = value('Object', (v) => v);

/**
 * Describes a read-only field that holds an object. The event's constructor receives a number instead, from which
 * `make` creates the object.
 */
const made = <N extends string, T>(name: N, type: string, make: (code: unknown) => T) => {
  return readOnly({ ...value(type, make)(name, null as T), initial: () => make(0) });
};
const result = made('result', 'flash.media::AVResult', (code) => new AVResult(code as number));

export const AVHTTPStatusEvent = eventClass('flash.events::AVHTTPStatusEvent', Event, {
  constants: { AV_HTTP_RESPONSE_STATUS: 'avHttpResponseStatus' },
  values: [readOnly(integer('status', 0)), text('responseURL', null), object('responseHeaders', array)],
  prints: [...HEAD_AND_PHASE, 'status', 'responseURL', 'responseHeaders'],
});
export const AVManifestLoadEvent = eventClass('flash.events::AVManifestLoadEvent', Event, {
  constants: { AV_MANIFEST_LOAD: 'avManifestLoad' },
  type: 'avManifestLoad',
  values: [result, readOnly(integer('userData', 0)), readOnly(integer('handle', 0)), readOnly(number('duration', 0))],
  isClonedAsBase: true,
});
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
  values: [readOnly(text('notificationType', '')), result, readOnly(text('description', ''))],
  order: ['result', 'notificationType', 'description'],
  isClonedAsBase: true,
});
export const AVStreamSwitchEvent = eventClass('flash.events::AVStreamSwitchEvent', Event, {
  constants: { AV_STREAM_SWITCH: 'avStreamSwitch', ABR_SWITCH: 0, PERIOD_SWITCH: 1 },
  type: 'avStreamSwitch',
  values: [
    readOnly(number('time', 0)),
    readOnly(integer('switchType', 0)),
    readOnly(integer('bitrate', 0)),
    readOnly(text('description', '')),
    readOnly(integer('userData', 0)),
  ],
  isClonedAsBase: true,
});
export const AVDictionaryDataEvent = eventClass('flash.events::AVDictionaryDataEvent', Event, {
  constants: { AV_DICTIONARY_DATA: 'avDictionaryData' },
  type: 'avDictionaryData',
  values: [readOnly(object('dictionary', dictionaries)), readOnly(number('time', 0))],
  isClonedAsBase: true,
});
export const AVLoadInfoEvent = eventClass('flash.events::AVLoadInfoEvent', Event, {
  constants: { AV_LOAD_INFO: 'avLoadInfo' },
  type: 'avLoadInfo',
  values: [readOnly(object('loadInfo', dictionaries))],
  isClonedAsBase: true,
});
export const AVPauseAtPeriodEndEvent = eventClass('flash.events::AVPauseAtPeriodEndEvent', Event, {
  constants: { AV_PAUSE_AT_PERIOD_END: 'avPauseAtPeriodEnd' },
  type: 'avPauseAtPeriodEnd',
  values: [readOnly(integer('userData', 0))],
  isClonedAsBase: true,
});
export const AVPlayStateEvent = eventClass('flash.events::AVPlayStateEvent', Event, {
  constants: { AV_PLAY_STATE: 'avPlayState' },
  type: 'avPlayState',
  values: [made('playState', 'flash.media::AVPlayState', (state) => new AVPlayState(state as number))],
  isClonedAsBase: true,
});

const renderStates = {
  RENDER_STATE: 'renderState',
  RENDER_STATUS_UNAVAILABLE: 'unavailable',
  RENDER_STATUS_SOFTWARE: 'software',
  RENDER_STATUS_ACCELERATED: 'accelerated',
} as const;
export const VideoEvent = eventClass('flash.events::VideoEvent', Event, {
  constants: renderStates,
  values: [readOnly(text('status', null))],
  others: [readOnly(text('codecInfo', null))],
  isClonedAsBase: true,
});
export const StageVideoEvent = eventClass('flash.events::StageVideoEvent', Event, {
  constants: renderStates,
  values: [readOnly(text('status', null)), readOnly(text('colorSpace', null))],
  others: [readOnly(text('codecInfo', null))],
  isClonedAsBase: true,
});
export const VideoTextureEvent = eventClass('flash.events::VideoTextureEvent', Event, {
  constants: { RENDER_STATE: 'renderState' },
  values: [readOnly(text('status', null)), readOnly(text('colorSpace', null))],
  others: [variable(text('codecInfo', null))],
  isClonedAsBase: true,
});
export const StageVideoAvailabilityEvent = eventClass('flash.events::StageVideoAvailabilityEvent', Event, {
  constants: { STAGE_VIDEO_AVAILABILITY: 'stageVideoAvailability' },
  values: [readOnly(text('availability', null))],
  others: [readOnly(text('reason', null))],
  isClonedAsBase: true,
});

export const SampleDataEvent = eventClass('flash.events::SampleDataEvent', Event, {
  constants: { SAMPLE_DATA: 'sampleData' },
  values: [variable(number('position', 0)), variable(object('data', byteArrays))],
  prints: [...HEAD_AND_PHASE, 'position', 'data'],
});
export const AudioOutputChangeEvent = eventClass('flash.events::AudioOutputChangeEvent', Event, {
  constants: { AUDIO_OUTPUT_CHANGE: 'audioOutputChange' },
  values: [readOnly(text('reason', null))],
  isClonedAsBase: true,
});
export const ShaderEvent = eventClass('flash.events::ShaderEvent', Event, {
  constants: { COMPLETE: 'complete' },
  values: [object('bitmapData', bitmaps), object('byteArray', byteArrays), object('vector', numbers)],
  prints: [...HEAD_AND_PHASE, 'bitmapData', 'byteArray', 'vector'],
});

export const ThrottleEvent = eventClass('flash.events::ThrottleEvent', Event, {
  constants: { THROTTLE: 'throttle' },
  values: [readOnly(text('state', null)), readOnly(number('targetFrameRate', 0))],
  order: ['targetFrameRate', 'state'],
  prints: [...HEAD_AND_PHASE, 'state', 'targetFrameRate'],
});
export const ThrottleType = constants('flash.events::ThrottleType', {
  THROTTLE: 'throttle',
  PAUSE: 'pause',
  RESUME: 'resume',
});

export const MediaEvent = eventClass('flash.events::MediaEvent', Event, {
  constants: { COMPLETE: 'complete', SELECT: 'select' },
  values: [readOnly(object('data', promises))],
  prints: [...HEAD, 'data'],
});
export const NetDataEvent = eventClass('flash.events::NetDataEvent', Event, {
  constants: { MEDIA_TYPE_DATA: 'mediaTypeData' },
  values: [readOnly(number('timestamp', 0)), readOnly(any('info', null))],
  prints: [...HEAD_AND_PHASE, 'timestamp'],
});
export const NetFilterEvent = eventClass('flash.events::NetFilterEvent', Event, {
  values: [variable(object('header', byteArrays)), variable(object('data', byteArrays))],
  prints: [...HEAD_AND_PHASE, 'header', 'data'],
});
export const NetMonitorEvent = eventClass('flash.events::NetMonitorEvent', Event, {
  constants: { NET_STREAM_CREATE: 'netStreamCreate' },
  values: [readOnly(object('netStream', streams))],
  prints: [...HEAD_AND_PHASE, 'netStream'],
});
