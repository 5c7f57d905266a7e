// Players for media that a server offers as many short files. They aren't supported, so all methods return empty
// values.
import { int, strict, toNumber } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { surfaceClass } from '../native/utils/surface';
import { text } from '../native/utils/values';
import { AVABRParameters } from './avRecords';

/**
 * Builds three classes from tables: surfaceClass gets constants, properties and methods as data,
 * so there are no method bodies here. In an idle entry with a nested list, that list holds one
 * converter for each argument, and the value after it is the result; a flat list holds converters
 * only. AVSegmentedSource extends AVSource, and the constructor of AVStream takes either of them.
 */
const string = text(null).convert;
/**
 * Wraps strict, which needs the class as its second argument, so that it fits as a converter of a
 * single value.
 */
const array = (v: unknown) => strict(v, Array);

/**
 * Must stay above AVSegmentedSource, which reads it as its base while the module loads.
 */
export const AVSource = surfaceClass('flash.media::AVSource', { base: EventDispatcher, idle: { dispose: [] } });

/**
 * getTrackCount(0, '') converts its arguments with int and string and returns 0, the value after
 * the list. The test calls load with one argument instead of three and still gets null.
 * cookieHeader, listed under absent, reads as undefined there.
 */
export const AVSegmentedSource = surfaceClass('flash.media::AVSegmentedSource', {
  base: AVSource,
  constants: {
    HLS: 'HLS',
    DASH: 'DASH',
    AUDIO: 'audio',
    AUDIO_PID: 'audiopid',
    AUDIO_DESCRIPTION: 'audiodescription',
    AUDIO_LANGUAGE: 'audiolanguage',
    VIDEO: 'video',
    VIDEO_DESCRIPTION: 'videodescription',
    DATA: 'data',
    DATA_DESCRIPTION: 'datadescription',
  },
  fixed: { networkingParams: null },
  absent: ['useRedirectedUrl', 'cookieHeader', 'masterUpdateInterval'],
  idle: {
    load: [[string, string, int], null],
    loadManifest: [[string, int, string], null],
    releaseManifest: [[int], null],
    setHoldAt: [[toNumber], null],
    insertByVirtualTime: [[toNumber, int, int, toNumber], null],
    insertByLocalTime: [[int, toNumber, int, int, toNumber], null],
    removeByVirtualTime: [[toNumber, toNumber], null],
    removeByLocalTime: [[int, toNumber, toNumber, Boolean], null],
    getTimeline: [[], null],
    selectTrack: [[int, string, int], null],
    selectTrackString: [[int, string, string], null],
    getPeriodInfo: [[int], null],
    getTrackCount: [[int, string], 0],
    getTrackInfo: [[int, string, int], null],
    setABRParameters: [[(v) => strict(v, AVABRParameters)], null],
    getABRProfileCount: [[int], 0],
    getABRProfileInfoAtIndex: [[int, int], null],
    getCuePoint: [[int, int], null],
    setCuePointTags: [[array], null],
    setSubscribedTags: [[array], null],
    getSubscribedTag: [[int, int], null],
    setBandwidth: [[int], null],
    setPauseAtPeriodEnd: [[int, int], null],
    clearPauseAtPeriodEnd: [[int], null],
  },
});

/**
 * The source given to the constructor is checked and then dropped: the stream itself stays the
 * target of its events. Assigning 1 to volume throws nothing and leaves it at 0. Both entries of
 * setPlaySpeed are converters, whereas those of resume are an empty argument list and the result
 * false.
 */
export const AVStream = surfaceClass('flash.media::AVStream', {
  base: EventDispatcher,
  dropped: [(v) => strict(v, AVSource)],
  constants: { UNDEFINED: 'undefined', HARDWARE: 'hardware', SOFTWARE: 'sofware' },
  fixed: {
    backBufferLength: 0,
    bufferLength: 0,
    captionsEnabled: false,
    clientLivePoint: 0,
    currentFPS: 0,
    decoderType: null,
    droppedFrames: 0,
    frameTime: 0,
    playState: null,
    renderType: null,
    time: 0,
    useHardwareDecoder: false,
    volume: 0,
  },
  absent: ['bufferTime', 'initialBufferTime', 'backBufferTime', 'captionStyle'],
  idle: {
    dispose: [],
    fastForward: [[toNumber], null],
    pause: [[], null],
    play: [[], null],
    resume: [[], false],
    rewind: [[toNumber], null],
    seek: [[toNumber, Boolean], null],
    seekToKeyFrame: [[toNumber, Boolean], null],
    seekToLivePoint: [[], null],
    seekToLocalTime: [[int, toNumber], null],
    setPlaySpeed: [toNumber, toNumber],
    step: [[int], null],
  },
});
