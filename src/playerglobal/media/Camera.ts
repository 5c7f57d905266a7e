/*
 * Declares the camera classes of the `flash.media` package for a runtime that has no camera.
 * `Camera`, `CameraRoll` and `CameraRollBrowseOptions` are tables passed to `surfaceClass`, which
 * sort their members by how they respond. `CameraUI` has code of its own: `launch` checks the
 * media type and hands it to `internalLaunch`, which is in the list of failing members.
 * Separately, `handleUnavailableFeature` starts a timer, and the timer's event leads to the error
 * event.
 */
import { as, define, int, strict, toNumber } from '../../kernel/asc';
import { ArgumentError, ASError } from '../../kernel/errors';
import { BitmapData } from '../display/BitmapData';
import { EventDispatcher } from '../events/EventDispatcher';
import { TimerEvent } from '../events/inputEvents';
import { ErrorEvent } from '../events/statusEvents';
import { Rectangle } from '../geom/Rectangle';
import { addUnbacked, surfaceClass } from '../native/utils/surface';
import { text } from '../native/utils/values';
import { ByteArray } from '../utils/ByteArray';
import { Timer } from '../utils/Timer';
import { MediaType } from './mediaEnumerations';

/**
 * These converters stand in the `idle` tables below, one for each parameter in its order:
 * `copyToByteArray` takes a rectangle, then bytes.
 */
const string = text(null).convert;
const rectangle = (v: unknown) => strict(v, Rectangle);
const bitmap = (v: unknown) => strict(v, BitmapData);
const bytes = (v: unknown) => strict(v, ByteArray);

/** The runtime never accesses a camera, so `getCamera` returns `null`. */
export const Camera = surfaceClass('flash.media::Camera', {
  base: EventDispatcher,
  fixed: {
    activityLevel: 0,
    bandwidth: 0,
    currentFPS: 0,
    fps: 0,
    height: 0,
    index: 0,
    keyFrameInterval: 0,
    loopback: false,
    motionLevel: 0,
    motionTimeout: 0,
    muted: false,
    name: null,
    position: null,
    quality: 0,
    width: 0,
  },
  idle: {
    copyToByteArray: [rectangle, bytes],
    copyToVector: [rectangle],
    drawToBitmapData: [bitmap],
    setCursor: [Boolean],
    setKeyFrameInterval: [int],
    setLoopback: [Boolean],
    setMode: [int, int, toNumber, Boolean],
    setMotionLevel: [int, int],
    setQuality: [int, int],
  },
  statics: { fixed: { isSupported: false, names: null }, idle: { getCamera: [[string], null] } },
  final: true,
});

/** The phone's photo library, which isn't supported. */
export const CameraRoll = surfaceClass('flash.media::CameraRoll', {
  base: EventDispatcher,
  failing: ['addBitmapData', 'browseForImage', 'requestPermission'],
  statics: { absent: ['supportsAddBitmapData', 'supportsBrowseForImage', 'permissionStatus'] },
});
export const CameraRollBrowseOptions = surfaceClass('flash.media::CameraRollBrowseOptions', {
  absent: ['width', 'height', 'origin'],
});

const NOT_AVAILABLE_DELAY = 20;
/**
 * Typed as unknown values, so that `includes` accepts any string and not just the members of the
 * enumeration.
 */
const MEDIA_TYPES: readonly unknown[] = Object.values(MediaType);

/** The phone's camera application, which isn't supported. */
export class CameraUI extends EventDispatcher {
  static readonly kInvalidParamError = 2004;
  static readonly kFeatureNotAvailableError = 2014;
  /**
   * `declare` adds a type and no field. The static block puts the member on the prototype, where a
   * real field could hide it behind an own property that is undefined.
   */
  declare readonly internalLaunch: (requestedMediaType: string) => void;
  /**
   * Created on first use and then kept, so its listener is added once.
   */
  errorTimer: Timer | null = null;

  launch(requestedMediaType: string): void {
    const type = as(requestedMediaType, String);
    // A value that isn't one of the media types, null included, ends in error 2004 and doesn't
    // reach `internalLaunch`.
    if (type === null || !MEDIA_TYPES.includes(type)) ASError.throwError(ArgumentError, CameraUI.kInvalidParamError);
    else this.internalLaunch(type);
  }
  /** Dispatches an error event 20 ms later. Each further call before that restarts the delay. */
  handleUnavailableFeature(): void {
    if (!this.errorTimer) {
      this.errorTimer = new Timer(NOT_AVAILABLE_DELAY, 1);
      this.errorTimer.addEventListener(TimerEvent.TIMER, this.fireUnavailableError);
    }
    // `reset` stops a running delay and sets the count back to 0. Without it, the single
    // repetition might already be used up, and `start` wouldn't begin a full delay.
    this.errorTimer.reset();
    this.errorTimer.start();
  }
  fireUnavailableError(_event: TimerEvent): void {
    const id = CameraUI.kFeatureNotAvailableError;
    this.dispatchEvent(new ErrorEvent(ErrorEvent.ERROR, false, false, 'unavailable', id));
  }
  static {
    addUnbacked(this, { absent: ['isSupported', 'permissionStatus'] });
    // Instance methods go on the prototype, while the two properties above belong to the class
    // itself.
    addUnbacked(this.prototype, { failing: ['internalLaunch', 'requestPermission'] });
    define(this, 'flash.media::CameraUI');
  }
}
