// Events that report errors, progress and changes of state.

import { ASError, as, define, strict } from '../../kernel/asc';
import type { Named } from '../../kernel/named';
import { flag, integer, number, object, readOnly, text, value, variable } from '../native/utils/values';
import { Event } from './Event';
import { eventClass, HEAD, HEAD_AND_PHASE } from './eventClass';
import { TextEvent } from './inputEvents';

const array: Named<unknown[]> = { name: 'Array' };
const info = value('Object', (v) => v as Record<string, unknown> | null);

export const ErrorEvent = eventClass('flash.events::ErrorEvent', TextEvent, {
  constants: { ERROR: 'error' },
  values: [readOnly(integer('errorID', 0))],
  prints: [...HEAD_AND_PHASE, 'text', 'errorID'],
});
export type ErrorEvent = InstanceType<typeof ErrorEvent>;

export const IOErrorEvent = eventClass('flash.events::IOErrorEvent', ErrorEvent, {
  constants: {
    DISK_ERROR: 'diskError',
    IO_ERROR: 'ioError',
    NETWORK_ERROR: 'networkError',
    VERIFY_ERROR: 'verifyError',
  },
  prints: [...HEAD_AND_PHASE, 'text'],
});
export type IOErrorEvent = InstanceType<typeof IOErrorEvent>;

export const SecurityErrorEvent = eventClass('flash.events::SecurityErrorEvent', ErrorEvent, {
  constants: { SECURITY_ERROR: 'securityError' },
  prints: [...HEAD_AND_PHASE, 'text'],
});
export type SecurityErrorEvent = InstanceType<typeof SecurityErrorEvent>;

export class AsyncErrorEvent extends ErrorEvent {
  static readonly ASYNC_ERROR = 'asyncError';
  error: ASError | null;
  constructor(type: string, bubbles = false, cancelable = false, text = '', error: ASError | null = null) {
    super(type, bubbles, cancelable, text, error?.errorID);
    this.error = strict(error, ASError);
  }
  override clone(): Event {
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
  constructor(type: string, bubbles = true, cancelable = true, error: unknown = null) {
    const { message, text } = (error ?? {}) as { message?: unknown; text?: unknown };
    super(type, bubbles, cancelable, (as(message, String) || as(text, String)) ?? '');
    this._error = error;
  }
  get error(): unknown {
    return this._error;
  }
  static {
    define(this, 'flash.events::UncaughtErrorEvent');
  }
}

export const HTTPStatusEvent = eventClass('flash.events::HTTPStatusEvent', Event, {
  constants: { HTTP_RESPONSE_STATUS: 'httpResponseStatus', HTTP_STATUS: 'httpStatus' },
  values: [readOnly(integer('status', 0)), flag('redirected')],
  others: [text('responseURL', null), object('responseHeaders', array, () => [])],
  copies: ['responseURL', 'responseHeaders'],
  prints: [...HEAD_AND_PHASE, 'status', 'redirected', 'responseURL'],
});
export type HTTPStatusEvent = InstanceType<typeof HTTPStatusEvent>;

export const ProgressEvent = eventClass('flash.events::ProgressEvent', Event, {
  constants: { PROGRESS: 'progress', SOCKET_DATA: 'socketData' },
  values: [number('bytesLoaded', 0), number('bytesTotal', 0)],
  prints: [...HEAD_AND_PHASE, 'bytesLoaded', 'bytesTotal'],
});
export type ProgressEvent = InstanceType<typeof ProgressEvent>;

export const StatusEvent = eventClass('flash.events::StatusEvent', Event, {
  constants: { STATUS: 'status' },
  values: [variable(text('code', '')), variable(text('level', ''))],
  prints: [...HEAD_AND_PHASE, 'code', 'level'],
});
export type StatusEvent = InstanceType<typeof StatusEvent>;

export const NetStatusEvent = eventClass('flash.events::NetStatusEvent', Event, {
  constants: { NET_STATUS: 'netStatus' },
  values: [variable(info('info', null))],
  prints: [...HEAD, 'info'],
});
export type NetStatusEvent = InstanceType<typeof NetStatusEvent>;

/** An event with a text, which is in `data`. The inherited property `text` is always empty. */
export class DataEvent extends TextEvent {
  static readonly DATA = 'data';
  static readonly UPLOAD_COMPLETE_DATA = 'uploadCompleteData';
  data: string | null;
  constructor(type: string, bubbles = false, cancelable = false, data: string | null = '') {
    super(type, bubbles, cancelable);
    this.data = as(data, String);
  }
  override clone(): Event {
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
  values: [variable(object('changeList', array))],
  prints: [...HEAD_AND_PHASE, 'changeList'],
});
export type SyncEvent = InstanceType<typeof SyncEvent>;

export const ActivityEvent = eventClass('flash.events::ActivityEvent', Event, {
  constants: { ACTIVITY: 'activity' },
  values: [flag('activating')],
  prints: [...HEAD_AND_PHASE, 'activating'],
});
export type ActivityEvent = InstanceType<typeof ActivityEvent>;

export const FullScreenEvent = eventClass('flash.events::FullScreenEvent', Event, {
  constants: { FULL_SCREEN: 'fullScreen', FULL_SCREEN_INTERACTIVE_ACCEPTED: 'fullScreenInteractiveAccepted' },
  values: [readOnly(flag('fullScreen')), readOnly(flag('interactive'))],
  prints: [...HEAD_AND_PHASE, 'fullScreen', 'interactive'],
});
export type FullScreenEvent = InstanceType<typeof FullScreenEvent>;

export const StageOrientationEvent = eventClass('flash.events::StageOrientationEvent', Event, {
  constants: {
    ORIENTATION_CHANGE: 'orientationChange',
    ORIENTATION_CHANGING: 'orientationChanging',
    ORIENTATION_MISMATCH: 'orientationMismatch',
  },
  values: [readOnly(text('beforeOrientation', null)), readOnly(text('afterOrientation', null))],
  prints: [...HEAD_AND_PHASE, 'beforeOrientation', 'afterOrientation'],
});
export type StageOrientationEvent = InstanceType<typeof StageOrientationEvent>;
