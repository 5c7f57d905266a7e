// Events that report errors, progress and changes of state.

import { ASError, as, define, strict } from '../../kernel/asc';
import type { Named } from '../../kernel/named';
import { flag, integer, number, object, readOnly, text, value, variable } from '../native/utils/values';
import { Event } from './Event';
import { eventClass, HEAD, HEAD_AND_PHASE } from './eventClass';
import { TextEvent } from './inputEvents';

const array: Named<unknown[]> = { name: 'Array' };
/**
 * Only the static type changes here; at run time the value passes through as it is.
 */
const info = value('Object', (v) => v as Record<string, unknown> | null);

/**
 * `errorID` follows the inherited argument `text`, so the constructor takes type, bubbles,
 * cancelable, text, errorID. `AsyncErrorEvent` relies on this order when it calls `super`.
 */
export const ErrorEvent = eventClass('flash.events::ErrorEvent', TextEvent, {
  constants: { ERROR: 'error' },
  parameters: [{ errorID: readOnly(integer(0)) }],
  head: HEAD_AND_PHASE,
});
/**
 * `eventClass` returns a value, which can't be used as a type. This alias of the same name allows
 * `ErrorEvent` in annotations; the aliases below do the same for their classes.
 */
export type ErrorEvent = InstanceType<typeof ErrorEvent>;

/**
 * Adds no parameters, so the constructor's arguments are those of `ErrorEvent`. Only the text is
 * printed, not the error's number.
 */
export const IOErrorEvent = eventClass('flash.events::IOErrorEvent', ErrorEvent, {
  constants: {
    DISK_ERROR: 'diskError',
    IO_ERROR: 'ioError',
    NETWORK_ERROR: 'networkError',
    VERIFY_ERROR: 'verifyError',
  },
  head: HEAD_AND_PHASE,
  prints: ['text'],
});
export type IOErrorEvent = InstanceType<typeof IOErrorEvent>;

export const SecurityErrorEvent = eventClass('flash.events::SecurityErrorEvent', ErrorEvent, {
  constants: { SECURITY_ERROR: 'securityError' },
  head: HEAD_AND_PHASE,
  prints: ['text'],
});
export type SecurityErrorEvent = InstanceType<typeof SecurityErrorEvent>;

/**
 * Takes the error itself in place of a number: `errorID` is derived from it and can't be passed
 * separately.
 */
export class AsyncErrorEvent extends ErrorEvent {
  static readonly ASYNC_ERROR = 'asyncError';
  error: ASError | null;
  constructor(type: string, bubbles = false, cancelable = false, text = '', error: ASError | null = null) {
    // An error with the ID 2044 gives `errorID` 2044; without an error the field is 0. The class
    // of `error` is checked only afterwards, because `this` can't be used before `super` returns.
    super(type, bubbles, cancelable, text, error?.errorID);
    this.error = strict(error, ASError);
  }
  override clone(): Event {
    // Passing the error on is enough to keep `errorID`, since the constructor derives it again.
    return new AsyncErrorEvent(this.type, this.bubbles, this.cancelable, this.text, this.error);
  }
  override toString(): string {
    return this.formatToString('AsyncErrorEvent', ...HEAD, 'text', 'error');
  }
  static {
    define(this, 'flash.events::AsyncErrorEvent');
  }
}

/**
 * Dispatched for errors that no code has caught. `clone` returns an `ErrorEvent`, which has the text but not the error.
 */
export class UncaughtErrorEvent extends ErrorEvent {
  static readonly UNCAUGHT_ERROR = 'uncaughtError';
  readonly _error: unknown;
  /**
   * Bubbles and can be cancelled by default, contrary to the other events here. `error` can be
   * anything, because a program can throw any value.
   */
  constructor(type: string, bubbles = true, cancelable = true, error: unknown = null) {
    // Null and undefined can't be destructured, hence the empty object. A thrown string or number
    // can, but has neither property, so its text becomes ''.
    const { message, text } = (error ?? {}) as { message?: unknown; text?: unknown };
    // An error has a `message`, an error event a `text`. With `||` an empty message also falls
    // through: { message: '', text: 'late' } gives 'late'. The final `??` turns null into ''.
    super(type, bubbles, cancelable, (as(message, String) || as(text, String)) ?? '');
    this._error = error;
  }
  /**
   * Returns the thrown value itself, not the text derived from it.
   */
  get error(): unknown {
    return this._error;
  }
  static {
    define(this, 'flash.events::UncaughtErrorEvent');
  }
}

/**
 * The address and the headers aren't constructor arguments, so a clone gets them through
 * `copiesOthers`. The function that returns [] gives each event its own array; a shared one would
 * mix up the headers of different events.
 */
export const HTTPStatusEvent = eventClass('flash.events::HTTPStatusEvent', Event, {
  constants: { HTTP_RESPONSE_STATUS: 'httpResponseStatus', HTTP_STATUS: 'httpStatus' },
  parameters: [{ status: readOnly(integer(0)) }, { redirected: flag() }],
  others: { responseURL: text(null), responseHeaders: object(array, () => []) },
  copiesOthers: true,
  head: HEAD_AND_PHASE,
  prints: ['status', 'redirected', 'responseURL'],
});
export type HTTPStatusEvent = InstanceType<typeof HTTPStatusEvent>;

/**
 * The sizes are of type `number`, which holds whole bytes exactly up to 2 to the power of 53.
 */
export const ProgressEvent = eventClass('flash.events::ProgressEvent', Event, {
  constants: { PROGRESS: 'progress', SOCKET_DATA: 'socketData' },
  parameters: [{ bytesLoaded: number(0) }, { bytesTotal: number(0) }],
  head: HEAD_AND_PHASE,
});
export type ProgressEvent = InstanceType<typeof ProgressEvent>;

export const StatusEvent = eventClass('flash.events::StatusEvent', Event, {
  constants: { STATUS: 'status' },
  parameters: [{ code: variable(text('')) }, { level: variable(text('')) }],
  head: HEAD_AND_PHASE,
});
export type StatusEvent = InstanceType<typeof StatusEvent>;

/**
 * `info` isn't converted, so listeners get the very object that was passed in.
 */
export const NetStatusEvent = eventClass('flash.events::NetStatusEvent', Event, {
  constants: { NET_STATUS: 'netStatus' },
  parameters: [{ info: variable(info(null)) }],
  head: HEAD,
});
export type NetStatusEvent = InstanceType<typeof NetStatusEvent>;

/** An event with a text, which is in `data`. The inherited property `text` is always empty. */
export class DataEvent extends TextEvent {
  static readonly DATA = 'data';
  static readonly UPLOAD_COMPLETE_DATA = 'uploadCompleteData';
  data: string | null;
  constructor(type: string, bubbles = false, cancelable = false, data: string | null = '') {
    // Nothing is passed for `text`, so it keeps its default.
    super(type, bubbles, cancelable);
    // A value that isn't a string becomes null. Null differs from the default '', which applies
    // only if the argument is omitted.
    this.data = as(data, String);
  }
  override clone(): Event {
    // A null in `data` survives, because null doesn't trigger the default of the parameter.
    return new DataEvent(this.type, this.bubbles, this.cancelable, this.data);
  }
  override toString(): string {
    return this.formatToString('DataEvent', ...HEAD_AND_PHASE, 'data');
  }
  static {
    define(this, 'flash.events::DataEvent');
  }
}

export const SyncEvent = eventClass('flash.events::SyncEvent', Event, {
  constants: { SYNC: 'sync' },
  parameters: [{ changeList: variable(object(array)) }],
  head: HEAD_AND_PHASE,
});
export type SyncEvent = InstanceType<typeof SyncEvent>;

export const ActivityEvent = eventClass('flash.events::ActivityEvent', Event, {
  constants: { ACTIVITY: 'activity' },
  parameters: [{ activating: flag() }],
  head: HEAD_AND_PHASE,
});
export type ActivityEvent = InstanceType<typeof ActivityEvent>;

export const FullScreenEvent = eventClass('flash.events::FullScreenEvent', Event, {
  constants: { FULL_SCREEN: 'fullScreen', FULL_SCREEN_INTERACTIVE_ACCEPTED: 'fullScreenInteractiveAccepted' },
  parameters: [{ fullScreen: readOnly(flag()) }, { interactive: readOnly(flag()) }],
  head: HEAD_AND_PHASE,
});
export type FullScreenEvent = InstanceType<typeof FullScreenEvent>;

/**
 * Both orientations are null unless the creator of the event passes them.
 */
export const StageOrientationEvent = eventClass('flash.events::StageOrientationEvent', Event, {
  constants: {
    ORIENTATION_CHANGE: 'orientationChange',
    ORIENTATION_CHANGING: 'orientationChanging',
    ORIENTATION_MISMATCH: 'orientationMismatch',
  },
  parameters: [{ beforeOrientation: readOnly(text(null)) }, { afterOrientation: readOnly(text(null)) }],
  head: HEAD_AND_PHASE,
});
export type StageOrientationEvent = InstanceType<typeof StageOrientationEvent>;
