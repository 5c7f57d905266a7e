// Events of windows, files, databases and other parts of desktop applications. The runtime dispatches few of them, but
// programs can dispatch all.
import { as, define, strict, toNumber } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import type { Clipboard } from '../desktop/Clipboard';
import type { NativeDragOptions } from '../desktop/drag';
import type { InteractiveObject } from '../display/InteractiveObject';
import { SQLError } from '../errors/errors';
import type { File } from '../filesystem/File';
import type { Rectangle } from '../geom/Rectangle';
import { flag, integer, number, object, readOnly, text, value, variable } from '../native/utils/values';
import type { ByteArray } from '../utils/ByteArray';
import { Event } from './Event';
import { eventClass, HEAD, HEAD_AND_PHASE } from './eventClass';
import { MouseEvent } from './inputEvents';
import { ErrorEvent } from './statusEvents';

/**
 * These descriptors identify classes by name. The classes themselves are imported only as types,
 * so checking a value against them does not make this module load theirs.
 */
const array: Named<unknown[]> = { name: 'Array' };
const bytes: Named<ByteArray> = { name: 'flash.utils::ByteArray' };
const clipboards: Named<Clipboard> = { name: 'flash.desktop::Clipboard' };
const dragOptions: Named<NativeDragOptions> = { name: 'flash.desktop::NativeDragOptions' };
const file: Named<File> = { name: 'flash.filesystem::File' };
const rectangle: Named<Rectangle> = { name: 'flash.geom::Rectangle' };
/**
 * Typed only as `object`, so the compiler accepts objects of other classes here, too. The name is
 * all that tells which class is meant.
 */
const socket: Named<object> = { name: 'flash.net::Socket' };
const volume: Named<object> = { name: 'flash.filesystem::StorageVolume' };
/**
 * The conversion returns its input unchanged, so a field declared with it keeps values of every
 * type as they are.
 */
const any = value('Object', (v) => v);

/**
 * Each entry of `parameters` describes one field, and the array gives them a fixed order.
 * Constructor arguments for them follow `type`, `bubbles` and `cancelable`, so moving an entry
 * would change what existing calls mean.
 */
export const NativeWindowBoundsEvent = eventClass('flash.events::NativeWindowBoundsEvent', Event, {
  constants: { MOVING: 'moving', MOVE: 'move', RESIZING: 'resizing', RESIZE: 'resize' },
  parameters: [{ beforeBounds: readOnly(object(rectangle)) }, { afterBounds: readOnly(object(rectangle)) }],
  head: HEAD,
});
/**
 * Unlike the other classes built from a table here, this one bubbles by default: `new
 * NativeWindowDisplayStateEvent('displayStateChange').bubbles` is true.
 */
export const NativeWindowDisplayStateEvent = eventClass('flash.events::NativeWindowDisplayStateEvent', Event, {
  constants: { DISPLAY_STATE_CHANGING: 'displayStateChanging', DISPLAY_STATE_CHANGE: 'displayStateChange' },
  bubbles: true,
  parameters: [{ beforeDisplayState: readOnly(text('')) }, { afterDisplayState: readOnly(text('')) }],
  head: HEAD,
});
export const LocationChangeEvent = eventClass('flash.events::LocationChangeEvent', Event, {
  constants: { LOCATION_CHANGE: 'locationChange', LOCATION_CHANGING: 'locationChanging' },
  parameters: [{ location: text(null) }],
  head: HEAD_AND_PHASE,
});

/**
 * With only a type given, `reason` is 'standard'.
 */
export const InvokeEvent = eventClass('flash.events::InvokeEvent', Event, {
  constants: { INVOKE: 'invoke' },
  parameters: [
    { currentDirectory: readOnly(object(file)) },
    { arguments: readOnly(object(array)) },
    { reason: readOnly(text('standard')) },
  ],
});
export const BrowserInvokeEvent = eventClass('flash.events::BrowserInvokeEvent', Event, {
  constants: { BROWSER_INVOKE: 'browserInvoke' },
  parameters: [
    { arguments: readOnly(object(array)) },
    { sandboxType: readOnly(text(null)) },
    { securityDomain: readOnly(text(null)) },
    { isHTTPS: readOnly(flag()) },
    { isUserEvent: readOnly(flag()) },
  ],
  needsAll: true,
});
/**
 * `isClonedAsBase` makes `clone` return a plain `Event`, so `data` and `tokenId` are missing from
 * a clone.
 */
export const RemoteNotificationEvent = eventClass('flash.events::RemoteNotificationEvent', Event, {
  constants: { NOTIFICATION: 'notification', TOKEN: 'token' },
  parameters: [{ data: readOnly(any(null)) }, { tokenId: readOnly(text(null)) }],
  isClonedAsBase: true,
  final: true,
});
/**
 * Without an explicit status, the event reports 'denied', so a granted permission must be passed
 * in.
 */
export const PermissionEvent = eventClass('flash.events::PermissionEvent', Event, {
  constants: { PERMISSION_STATUS: 'permissionStatus' },
  parameters: [{ status: readOnly(text('denied')) }],
  head: HEAD,
  final: true,
});

/**
 * A clone is a plain `Event` without `files`. This also matters when a listener dispatches the
 * received event again: `dispatchEvent` sends a clone if the event already has a target, so the
 * next listeners get no file list.
 */
export const FileListEvent = eventClass('flash.events::FileListEvent', Event, {
  constants: { DIRECTORY_LISTING: 'directoryListing', SELECT_MULTIPLE: 'selectMultiple' },
  parameters: [{ files: variable(object(array)) }],
  isClonedAsBase: true,
});
export const StorageVolumeChangeEvent = eventClass('flash.events::StorageVolumeChangeEvent', Event, {
  constants: { STORAGE_VOLUME_MOUNT: 'storageVolumeMount', STORAGE_VOLUME_UNMOUNT: 'storageVolumeUnmount' },
  parameters: [{ rootDirectory: readOnly(object(file)) }, { storageVolume: readOnly(object(volume)) }],
  head: HEAD,
});
export const OutputProgressEvent = eventClass('flash.events::OutputProgressEvent', Event, {
  constants: { OUTPUT_PROGRESS: 'outputProgress' },
  parameters: [{ bytesPending: number(0) }, { bytesTotal: number(0) }],
  head: HEAD_AND_PHASE,
});

/**
 * Has no fields of its own; listeners can tell the operations apart only by the event type.
 */
export const SQLEvent = eventClass('flash.events::SQLEvent', Event, {
  constants: {
    ANALYZE: 'analyze',
    ATTACH: 'attach',
    BEGIN: 'begin',
    CANCEL: 'cancel',
    COMPACT: 'compact',
    CLOSE: 'close',
    COMMIT: 'commit',
    DEANALYZE: 'deanalyze',
    DETACH: 'detach',
    OPEN: 'open',
    REENCRYPT: 'reencrypt',
    ROLLBACK: 'rollback',
    RESULT: 'result',
    RELEASE_SAVEPOINT: 'releaseSavepoint',
    ROLLBACK_TO_SAVEPOINT: 'rollbackToSavepoint',
    SCHEMA: 'schema',
    SET_SAVEPOINT: 'setSavepoint',
  },
});
/**
 * `rowID` is a JavaScript number, so whole values are exact only up to 2^53.
 */
export const SQLUpdateEvent = eventClass('flash.events::SQLUpdateEvent', Event, {
  constants: { UPDATE: 'update', INSERT: 'insert', DELETE: 'delete' },
  parameters: [{ table: readOnly(text(null)) }, { rowID: readOnly(number(0)) }],
});
/**
 * The default NaN keeps a missing exit code distinct from 0, which is a real one. Test for it with
 * `Number.isNaN`, because NaN is not equal to itself.
 */
export const NativeProcessExitEvent = eventClass('flash.events::NativeProcessExitEvent', Event, {
  constants: { EXIT: 'exit' },
  parameters: [{ exitCode: number(Number.NaN) }],
  head: HEAD,
});

export const DatagramSocketDataEvent = eventClass('flash.events::DatagramSocketDataEvent', Event, {
  constants: { DATA: 'data' },
  parameters: [
    { srcAddress: text('') },
    { srcPort: integer(0) },
    { dstAddress: text('') },
    { dstPort: integer(0) },
    { data: object(bytes) },
  ],
  head: HEAD,
});
export const DNSResolverEvent = eventClass('flash.events::DNSResolverEvent', Event, {
  constants: { LOOKUP: 'lookup' },
  parameters: [{ host: text('') }, { resourceRecords: object(array) }],
  head: HEAD,
});
export const ServerSocketConnectEvent = eventClass('flash.events::ServerSocketConnectEvent', Event, {
  constants: { CONNECT: 'connect' },
  parameters: [{ socket: object(socket) }],
  head: HEAD,
});

/** Takes `text` and `errorID` from the error that is passed to the constructor. */
export class SQLErrorEvent extends ErrorEvent {
  static override readonly ERROR = 'error';
  readonly _error: SQLError | null;
  constructor(type: string, bubbles = false, cancelable = false, error: SQLError | null = null) {
    // A null error gives the text '' and the ID 0. These values are read before the class of the
    // error is checked, because `super` must run before `this` is used. A plain `Error` therefore
    // gets through this line and is rejected by `strict` on the next.
    super(type, bubbles, cancelable, error?.message ?? '', error?.errorID ?? 0);
    this._error = strict(error, SQLError);
  }
  get error(): SQLError | null {
    return this._error;
  }
  override clone(): Event {
    // Passes the error itself, from which the constructor takes the text and ID again. For an
    // error with the message 'broken' and the ID 7, the clone has both, too.
    return new SQLErrorEvent(this.type, this.bubbles, this.cancelable, this._error);
  }
  override toString(): string {
    return this.formatToString('SQLErrorEvent', ...HEAD, 'error');
  }
  static {
    define(this, 'flash.events::SQLErrorEvent');
  }
}

/** Sent when a script of an HTML page has thrown an error that nothing caught. */
export class HTMLUncaughtScriptExceptionEvent extends Event {
  static readonly UNCAUGHT_SCRIPT_EXCEPTION = 'uncaughtScriptException';
  exceptionValue: unknown;
  /**
   * Null until the first read of `stackTrace` or an assignment to it. Stays null if the exception
   * brought no stack trace.
   */
  m_stackTrace: unknown[] | null = null;
  /**
   * The original stack trace. At the first read of `stackTrace`, it is copied to `m_stackTrace`, and this becomes null.
   */
  m_stackTraceToCopy: unknown[] | null = null;
  constructor(exceptionValue: unknown) {
    super(HTMLUncaughtScriptExceptionEvent.UNCAUGHT_SCRIPT_EXCEPTION, false, true);
    this.exceptionValue = exceptionValue;
    // The `in` operator throws a TypeError for primitive values such as a thrown string, so these
    // are excluded first. Null needs its own check, because its `typeof` is 'object', too.
    const hasStack = typeof exceptionValue === 'object' && exceptionValue !== null && 'stackTrace' in exceptionValue;
    // Keeps a reference, not a copy: changes that the owner makes to the array before the first
    // read are still visible in the event. The type is checked now, so a wrong value fails in the
    // constructor and not at a later read.
    if (hasStack) this.m_stackTraceToCopy = strict(exceptionValue.stackTrace, Array) as unknown[] | null;
  }
  get stackTrace(): unknown[] | null {
    // Assigning through the setter stores the copy and also clears `m_stackTraceToCopy`. Later
    // reads therefore skip this line and return the same array. The copy is shallow, so its
    // elements are shared with the original.
    if (this.m_stackTraceToCopy) this.stackTrace = this.m_stackTraceToCopy.slice();
    return this.m_stackTrace;
  }
  set stackTrace(stack: unknown[] | null) {
    // `strict` runs before both assignments, so a rejected value leaves the event unchanged.
    this.m_stackTrace = strict(stack, Array) as unknown[] | null;
    // Without this, the next read would replace the assigned value with a copy of the original
    // trace. Assigning null before the first read thus discards the trace.
    this.m_stackTraceToCopy = null;
  }
  override clone(): Event {
    // Starts again from `exceptionValue`, so the clone makes its own copy of the trace when it is
    // first read. A trace that was assigned to this event is not carried over.
    return new HTMLUncaughtScriptExceptionEvent(this.exceptionValue);
  }
  static {
    define(this, 'flash.events::HTMLUncaughtScriptExceptionEvent');
  }
}

/** Sent for clicks on the application's icon in the system's tray or dock. */
export class ScreenMouseEvent extends MouseEvent {
  readonly m_screenX: number;
  readonly m_screenY: number;
  constructor(
    type: string,
    bubbles = false,
    cancelable = false,
    screenX: number = Number.NaN,
    screenY: number = Number.NaN,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
    buttonDown = false,
    commandKey = false,
    controlKey = false,
  ) {
    // The local coordinates are fixed at 0 and the related object is null; only the screen
    // coordinates describe the place. Without arguments, `localX` is therefore 0 while `screenX`
    // is NaN.
    super(type, bubbles, cancelable, 0, 0, null, ctrlKey, altKey, shiftKey, buttonDown, 0, commandKey, controlKey, 0);
    this.m_screenX = toNumber(screenX);
    this.m_screenY = toNumber(screenY);
  }
  get screenX(): number {
    return this.m_screenX;
  }
  get screenY(): number {
    return this.m_screenY;
  }
  override clone(): Event {
    const { type, bubbles, cancelable, screenX, screenY, ctrlKey, altKey, shiftKey, buttonDown } = this;
    // Must keep the order of the constructor's last six parameters. All are booleans, so the
    // compiler would not notice if two were swapped.
    const keys = [ctrlKey, altKey, shiftKey, buttonDown, this.commandKey, this.controlKey] as const;
    return new ScreenMouseEvent(type, bubbles, cancelable, screenX, screenY, ...keys);
  }
  override toString(): string {
    const keys = ['ctrlKey', 'altKey', 'shiftKey', 'buttonDown', 'commandKey', 'controlKey'];
    return this.formatToString('ScreenMouseEvent', ...HEAD, 'screenX', 'screenY', ...keys);
  }
  static {
    define(this, 'flash.events::ScreenMouseEvent');
  }
}

/** The events that are sent after the mouse button was released. */
const DROPS = ['nativeDragDrop', 'nativeDragComplete'];
/**
 * A mouse event that also carries the dragged data, the allowed actions and the chosen action. The
 * state of the mouse button follows from the event type, not from an argument.
 */
export class NativeDragEvent extends MouseEvent {
  static readonly NATIVE_DRAG_ENTER = 'nativeDragEnter';
  static readonly NATIVE_DRAG_OVER = 'nativeDragOver';
  static readonly NATIVE_DRAG_DROP = 'nativeDragDrop';
  static readonly NATIVE_DRAG_EXIT = 'nativeDragExit';
  static readonly NATIVE_DRAG_START = 'nativeDragStart';
  static readonly NATIVE_DRAG_UPDATE = 'nativeDragUpdate';
  static readonly NATIVE_DRAG_COMPLETE = 'nativeDragComplete';
  clipboard: Clipboard | null;
  allowedActions: NativeDragOptions | null;
  dropAction: string | null;
  /**
   * Differs from `ScreenMouseEvent` in its defaults and order: events are cancelable, the local
   * coordinates are NaN, and the keys start with `controlKey`. `ctrlKey` is not a parameter; the
   * base class gets false for it.
   */
  constructor(
    type: string,
    bubbles = false,
    cancelable = true,
    localX: number = Number.NaN,
    localY: number = Number.NaN,
    relatedObject: InteractiveObject | null = null,
    clipboard: Clipboard | null = null,
    allowedActions: NativeDragOptions | null = null,
    dropAction: string | null = null,
    controlKey = false,
    altKey = false,
    shiftKey = false,
    commandKey = false,
  ) {
    // True for every type not listed in `DROPS`, including unknown ones: 'nativeDragStart' gives
    // true, 'nativeDragDrop' gives false.
    const isButtonDown = !DROPS.includes(type);
    super(
      type,
      bubbles,
      cancelable,
      localX,
      localY,
      relatedObject,
      false,
      altKey,
      shiftKey,
      isButtonDown,
      0,
      commandKey,
      controlKey,
    );
    // Null is accepted, but an object of another class throws an error. Passing a
    // `NativeDragOptions` as the clipboard fails here, after the base constructor has run.
    this.clipboard = strictNamed(clipboard, clipboards);
    this.allowedActions = strictNamed(allowedActions, dragOptions);
    this.dropAction = as(dropAction, String);
  }
  /**
   * The copy shares the clipboard, options and related object with this event. `buttonDown` is not
   * copied but derived from the type again, so a changed value is lost: a 'nativeDragStart' event
   * set to false has a clone with true.
   */
  override clone(): Event {
    const { type, bubbles, cancelable, localX, localY, relatedObject, clipboard, allowedActions, dropAction } = this;
    // The order is that of this constructor, with `commandKey` last, and differs from the one in
    // `ScreenMouseEvent`.
    const keys = [this.controlKey, this.altKey, this.shiftKey, this.commandKey] as const;
    const place = [localX, localY, relatedObject] as const;
    return new NativeDragEvent(type, bubbles, cancelable, ...place, clipboard, allowedActions, dropAction, ...keys);
  }
  override toString(): string {
    const place = ['localX', 'localY', 'stageX', 'stageY', 'relatedObject'];
    // Lists the constructor's own key parameters; `ctrlKey` and the derived `buttonDown` do not
    // appear in the text.
    const drag = ['clipboard', 'allowedActions', 'dropAction', 'controlKey', 'altKey', 'shiftKey', 'commandKey'];
    return this.formatToString('NativeDragEvent', ...HEAD, ...place, ...drag);
  }
  static {
    define(this, 'flash.events::NativeDragEvent');
  }
}
