/*
 * Carries the type, targets, phase and flags of one dispatch, and forwards cancellation to the
 * browser event that caused it, if there is one. Public getters read underscore fields, which
 * internal code can also change directly. An event can be used repeatedly: `__init` sets what the
 * constructor would set, `__identity` clears the targets and flags of the previous dispatch, and
 * `__clean` drops references when the event returns to the pool. None of these does the work of
 * the others, so a pooled event needs both `__init` and `__identity` before it is dispatched.
 */
import { as, define, toNumber, type uint } from '../../kernel/asc';
import { ObjectPool } from '../native/utils/ObjectPool';
import { EventPhase } from './EventPhase';

export class Event {
  static readonly ACTIVATE = 'activate';
  static readonly ADDED = 'added';
  static readonly ADDED_TO_STAGE = 'addedToStage';
  static readonly BROWSER_ZOOM_CHANGE = 'browserZoomChange';
  static readonly CANCEL = 'cancel';
  static readonly CHANGE: string = 'change'; // the type `string` allows subclasses to define other values
  static readonly CHANNEL_MESSAGE = 'channelMessage';
  static readonly CHANNEL_STATE = 'channelState';
  static readonly CLEAR = 'clear';
  static readonly CLOSE = 'close';
  static readonly CLOSING = 'closing';
  static readonly COMPLETE = 'complete';
  static readonly CONNECT = 'connect';
  static readonly CONSTRUCT = 'construct';
  static readonly CONTEXT3D_CREATE = 'context3DCreate';
  static readonly COPY = 'copy';
  static readonly CUT = 'cut';
  static readonly DEACTIVATE = 'deactivate';
  static readonly DISPLAYING = 'displaying';
  static readonly ENTER_FRAME = 'enterFrame';
  static readonly EXITING = 'exiting';
  static readonly EXIT_FRAME = 'exitFrame';
  static readonly FRAME_CONSTRUCTED = 'frameConstructed';
  static readonly FRAME_LABEL = 'frameLabel';
  static readonly FULLSCREEN = 'fullScreen';
  static readonly HTML_BOUNDS_CHANGE = 'htmlBoundsChange';
  static readonly HTML_DOM_INITIALIZE = 'htmlDOMInitialize';
  static readonly HTML_RENDER = 'htmlRender';
  static readonly ID3 = 'id3';
  static readonly INIT = 'init';
  static readonly LOCATION_CHANGE = 'locationChange';
  static readonly MOUSE_LEAVE = 'mouseLeave';
  static readonly NETWORK_CHANGE = 'networkChange';
  static readonly OPEN = 'open';
  static readonly PASTE = 'paste';
  static readonly REMOVED = 'removed';
  static readonly REMOVED_FROM_STAGE = 'removedFromStage';
  static readonly RENDER = 'render';
  static readonly RESIZE = 'resize';
  static readonly SCROLL = 'scroll';
  static readonly SELECT = 'select';
  static readonly SELECT_ALL = 'selectAll';
  static readonly SOUND_COMPLETE = 'soundComplete';
  static readonly STANDARD_ERROR_CLOSE = 'standardErrorClose';
  static readonly STANDARD_INPUT_CLOSE = 'standardInputClose';
  static readonly STANDARD_OUTPUT_CLOSE = 'standardOutputClose';
  static readonly SUSPEND = 'suspend';
  static readonly TAB_CHILDREN_CHANGE = 'tabChildrenChange';
  static readonly TAB_ENABLED_CHANGE = 'tabEnabledChange';
  static readonly TAB_INDEX_CHANGE = 'tabIndexChange';
  static readonly TEXTURE_READY = 'textureReady';
  static readonly TEXT_INTERACTION_MODE_CHANGE = 'textInteractionModeChange';
  static readonly UNLOAD = 'unload';
  static readonly USER_IDLE = 'userIdle';
  static readonly USER_PRESENT = 'userPresent';
  static readonly VIDEO_FRAME = 'videoFrame';
  static readonly WORKER_STATE = 'workerState';
  /**
   * The first function creates an event, the second cleans one that is released. A new event has
   * no useful type yet, so code that takes one from the pool must call `__init`.
   */
  static readonly __pool = new ObjectPool(
    () => new Event(''),
    (e) => e.__clean(),
  );

  _type: string;
  _bubbles: boolean;
  _cancelable: boolean;
  _eventPhase: uint = EventPhase.AT_TARGET;
  _target: object | null = null;
  _currentTarget: object | null = null;
  /** The browser event that has caused this one. */
  _base: globalThis.Event | null = null;
  _stopsPropagation = false;
  _stopsImmediatePropagation = false;
  _prevented = false;
  /** True if a listener has thrown an error during the dispatch. */
  _failure = false;
  constructor(type: string, bubbles = false, cancelable = false) {
    // Converts other values to strings, so `new Event(5)` has the type "5". The `!` doesn't check
    // for null.
    this._type = as(type, String)!;
    this._bubbles = Boolean(bubbles);
    this._cancelable = Boolean(cancelable);
  }

  formatToString(className: string, ...names: string[]): string {
    const items = names.map((name) => {
      // Looks the name up as an ordinary property, so getters of subclasses work too. An unknown
      // name gives `undefined` and is printed as such instead of throwing.
      const value = (this as unknown as Record<string, unknown>)[name];
      // Strings are put in quotes, which tells the string "null" from the value null: `a="null"`
      // against `a=null`.
      return `${name}=${typeof value === 'string' ? `"${value}"` : String(value)}`;
    });
    return `[${className} ${items.join(' ')}]`;
  }
  /** Returns an `Event`, even for objects of subclasses, unless these override the method. */
  clone(): Event {
    // Reads the getters, so values overridden by a subclass are copied. Targets, phase, stop and
    // prevention flags and the browser event aren't copied: the clone starts as a fresh event.
    return new Event(this.type, this.bubbles, this.cancelable);
  }
  toString(): string {
    return this.formatToString('Event', 'type', 'bubbles', 'cancelable', 'eventPhase');
  }

  get type(): string {
    return this._type;
  }
  get bubbles(): boolean {
    return this._bubbles;
  }
  get cancelable(): boolean {
    return this._cancelable;
  }
  get target(): object | null {
    return this._target;
  }
  set target(value: object | null) {
    this._target = value;
  }
  get currentTarget(): object | null {
    return this._currentTarget;
  }
  set currentTarget(value: object | null) {
    this._currentTarget = value;
  }
  get eventPhase(): uint {
    return this._eventPhase;
  }
  /** Ignores all values but `AT_TARGET` and `BUBBLING_PHASE`. */
  set eventPhase(value: uint) {
    // Conversion to an unsigned integer comes before the comparison: 3.7 becomes 3 and is
    // accepted, while -1 becomes 4294967295 and `NaN` becomes 0, which are both ignored without an
    // error.
    const phase = toNumber(value) >>> 0;
    if (phase === EventPhase.AT_TARGET || phase === EventPhase.BUBBLING_PHASE) this._eventPhase = phase;
  }

  stopPropagation(): void {
    // The first `?.` covers events without a browser event, the second a base object that lacks
    // the method. There is no guard against repetition, so each call is forwarded.
    this._base?.stopPropagation?.();
    this._stopsPropagation = true;
  }
  stopImmediatePropagation(): void {
    // Sets both flags, so code that checks just `stopsPropagation` also sees an immediate stop.
    // `_base` isn't involved here.
    this._stopsPropagation = true;
    this._stopsImmediatePropagation = true;
  }
  /** Works even if `cancelable` is false. */
  preventDefault(): void {
    // Forwards to the browser event once at most, until `__identity` clears the flag.
    if (this._prevented) return;
    this._base?.preventDefault?.();
    this._prevented = true;
  }
  isDefaultPrevented(): boolean {
    return this._prevented;
  }
  get stopsPropagation(): boolean {
    return this._stopsPropagation;
  }
  get stopsImmediatePropagation(): boolean {
    return this._stopsImmediatePropagation;
  }

  /** Changes the type, so that the same object can be dispatched again as another event. */
  __setType(type: string): this {
    // Stores the string as it is, without the conversion of the constructor. Targets and flags
    // keep their values, so `__identity` is still needed before the next dispatch.
    this._type = type;
    return this;
  }
  __setTarget(target: object | null, currentTarget: object | null): this {
    // Sets both targets together and returns the event, so that calls can be chained.
    this._target = target;
    this._currentTarget = currentTarget;
    return this;
  }
  /** Resets the targets and flags. Must be called before each dispatch. */
  __identity(): this {
    // A remaining target would make `dispatchEvent` clone the event, and remaining flags would
    // affect the next dispatch. The type, the phase and `_base` are kept.
    this._target = null;
    this._currentTarget = null;
    this._failure = false;
    this._prevented = false;
    this._stopsPropagation = false;
    this._stopsImmediatePropagation = false;
    return this;
  }
  /** Initialises an event from a pool, as the constructor does. Subclasses also reset their own fields. */
  __init(type: string, bubbles = false, cancelable = false): this {
    this._type = type;
    this._bubbles = bubbles;
    this._cancelable = cancelable;
    // The phase has to be reset here, because `__identity` leaves it alone and an earlier dispatch
    // may have set the bubbling phase.
    this._eventPhase = EventPhase.AT_TARGET;
    return this;
  }
  /** Removes all references to other objects, so that these can be garbage-collected while the event is in a pool. */
  __clean(): void {
    // Primitive fields can stay as they are, since they keep nothing alive and are set again
    // before the next use.
    this._base = null;
    this._target = null;
    this._currentTarget = null;
  }
  static {
    define(this, 'flash.events::Event');
  }
}
