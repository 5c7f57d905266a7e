import {
  as,
  type BoundFunction,
  define,
  e2e,
  equality__F,
  type int,
  logFailure,
  scheduler,
  strict,
  toNumber,
} from '../../kernel/asc';
import { ErrorManager } from '../native/errors/ErrorManager';
import { Listener } from '../native/events/Listener';
import { hooks } from '../native/hooks';
import { WeakToken } from '../native/utils/WeakToken';
import { Event } from './Event';
import { EventPhase } from './EventPhase';
import { type EventListener, IEventDispatcher } from './IEventDispatcher';

let isReporting = false;

/**
 * Reports an error that a listener has thrown. If reporting it causes another error, that one is only logged, to avoid
 * an endless loop.
 */
function report(thrown: unknown): void {
  if (isReporting) {
    logFailure(thrown);
    return;
  }
  isReporting = true;
  try {
    hooks.reportError(e2e(thrown));
  } finally {
    isReporting = false;
  }
}

function requireListener(listener: unknown): void {
  if (!listener) ErrorManager.typeError('Parameter listener must be non-null.', 2007);
}

function call(listener: EventListener, event: Event): void {
  try {
    listener(event);
  } catch (e) {
    event._failure = true;
    report(e);
  }
}

/**
 * Stores event listeners and calls them. Display objects override `__dispatch` to send events to their ancestors, too.
 */
export class EventDispatcher implements IEventDispatcher {
  /**
   * Unused arrays. While listeners are called, such an array holds a copy of their list. All its elements must be set
   * to null before it is returned to this pool.
   */
  static readonly __pool: unknown[][] = [];
  /** The number of free arrays in `__pool`. */
  static __size: int = 0;
  /** True if the browser supports weak references to listeners. */
  static readonly __weakKeys: boolean = WeakToken.SUPPORTED;

  /** The `target` of dispatched events. Null: this object is the target. */
  declare _eventTarget: IEventDispatcher | null;
  /** The listeners by event type, sorted by priority. A list may be empty. */
  declare _eventListeners: Map<string, Listener[]> | null;
  declare __weakStorageToken: WeakToken | null;
  constructor(target: IEventDispatcher | null = null) {
    if (target) this._eventTarget = strict(target, IEventDispatcher);
  }

  /** Has no effect if the same listener was already added for this type, even with another priority. */
  addEventListener(
    type: string,
    listener: EventListener,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    requireListener(listener);
    const list = this.__makeList(as(type, String)!);
    if (EventDispatcher.__indexOfListener(list, listener) >= 0) return;
    this.__insertListener(list, listener, Boolean(useCapture), toNumber(priority) | 0, Boolean(useWeakReference));
  }
  /**
   * Adds a listener without checking whether it was already added. Despite the name, it is inserted by its priority.
   */
  addEventListenerFirst(
    type: string,
    listener: EventListener,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    this.__insertListener(this.__makeList(type), listener, useCapture, priority, useWeakReference);
  }
  removeEventListener(type: string, listener: EventListener, _useCapture = false): void {
    requireListener(listener);
    const list = this._eventListeners?.get(as(type, String)!);
    if (!list) return;
    const index = EventDispatcher.__indexOfListener(list, listener);
    if (index >= 0) this.__removeListener(list, index);
  }
  /** Removes all listeners of one type. Null: of all types. */
  removeEventListeners(type: string | null = null): void {
    const map = this._eventListeners;
    const name = as(type, String);
    for (const [key, list] of map ?? []) {
      if (name && key !== name) continue;
      while (list.length) this.__removeListener(list, list.length - 1);
      map?.delete(key);
    }
  }
  /**
   * Calls the listeners for an event. Returns false if one of them has prevented the default action or thrown an error.
   * If the event was dispatched before, the listeners receive a clone.
   */
  dispatchEvent(event: Event): boolean {
    const given = strict(event, Event);
    if (!given) return ErrorManager.typeError('Parameter event must be non-null.', 2007);
    // `target` must be read only once, because programs may override its getter and count the reads
    const sent = given.target ? given.clone() : given;
    this.__dispatch(sent);
    return !sent._failure && !sent._prevented;
  }
  /**
   * A function that dispatches an event immediately or, if the page is hidden, as soon as the page is visible again.
   */
  get dispatchEventAsync(): (event: Event) => void {
    return scheduler.handler((event: Event) => this.dispatchEvent(event));
  }
  hasEventListener(type: string): boolean {
    return this.__hasEventListener(as(type, String)!);
  }
  willTrigger(type: string): boolean {
    return this.__hasEventListener(as(type, String)!);
  }
  toString(): string {
    return '[object EventDispatcher]';
  }

  /** Calls the listeners for an event. Returns false if one has stopped the propagation or thrown an error. */
  __dispatch(event: Event): boolean {
    event.__identity();
    const list = this._eventListeners?.get(event._type);
    if (!list) return true;
    const target = this._eventTarget ?? this;
    event._eventPhase = EventPhase.AT_TARGET;
    event.__setTarget(target, target);
    return !this.__dispatchEvent(list, event);
  }
  /**
   * Calls this object's listeners for the event's current phase. Returns true if no other object may receive the event,
   * because a listener has stopped it or thrown an error.
   */
  __dispatchEvent(list: Listener[], event: Event): boolean {
    const isCapturing = event._eventPhase === EventPhase.CAPTURING_PHASE;
    if (list.length === 1) {
      const record = list[0]!;
      const listener = record.useCapture === isCapturing ? record.getListener() : null;
      if (listener) call(listener as EventListener, event);
      return event._stopsPropagation || event._failure;
    }
    // listeners may add or remove others, so a copy of the list is used
    const calls = EventDispatcher.__size ? EventDispatcher.__pool[--EventDispatcher.__size]! : [];
    let count = 0;
    for (let i = 0; i < list.length; i++) {
      const record = list[i]!;
      const listener = record.useCapture === isCapturing ? record.getListener() : null;
      if (listener) calls[count++] = listener;
    }
    const { _target: target, _currentTarget: currentTarget } = event;
    for (let i = 0; i < count; i++) {
      const listener = calls[i] as EventListener;
      calls[i] = null;
      if (!event._stopsImmediatePropagation) call(listener, event.__setTarget(target, currentTarget));
    }
    EventDispatcher.__pool[EventDispatcher.__size++] = calls;
    return event._stopsPropagation || event._failure;
  }
  __hasEventListener(type: string): boolean {
    return !!this._eventListeners?.get(type)?.length;
  }
  __makeList(type: string): Listener[] {
    this._eventListeners ??= new Map();
    let list = this._eventListeners.get(type);
    if (!list) {
      list = [];
      this._eventListeners.set(type, list);
    }
    return list;
  }
  /**
   * Adds a listener to a list. `useWeakReference` only has an effect for methods of objects: a plain function may have
   * no other reference and would be garbage-collected.
   */
  __insertListener(
    list: Listener[],
    listener: EventListener,
    useCapture: boolean,
    priority: int,
    useWeakReference: boolean,
  ): void {
    const isWeak = useWeakReference && EventDispatcher.__weakKeys && !!(listener as BoundFunction).BoundThis;
    if (isWeak) this.__weakStorageToken ??= new WeakToken(this);
    const held = isWeak ? this.__weakStorageToken!.createWeakKey(listener) : listener;
    const record = Listener.__pool.get().__setTo(held, useCapture, priority, isWeak);
    list.splice(EventDispatcher.__indexOfPriority(list, priority), 0, record);
  }
  __removeListener(list: Listener[], index: int): void {
    const record = list.splice(index, 1)[0]!;
    const listener = record.useWeakReference ? record.getListener() : null;
    if (listener && !this.__holds(record.listener)) this.__weakStorageToken?.deleteWeakKey(listener);
    Listener.__pool.release(record.__identity());
  }
  /** Returns true if a listener for any event type still uses this weak reference. */
  __holds(weakKey: object | null): boolean {
    for (const list of this._eventListeners?.values() ?? [])
      if (list.some((record) => record.listener === weakKey)) return true;
    return false;
  }
  /** Called when a weakly referenced listener was garbage-collected. Removes it from all lists. */
  __finalizeToken(token: WeakToken): void {
    for (const list of this._eventListeners?.values() ?? [])
      for (let i = list.length - 1; i >= 0; i--)
        if (list[i]?.listener === token.weakKey) this.__removeListener(list, i);
  }

  /** Returns the index at which a listener of this priority is inserted, after all others with the same priority. */
  static __indexOfPriority(list: readonly Listener[], priority: int): int {
    let index = list.length;
    while (index > 0 && list[index - 1]!.priority < priority) index--;
    return index;
  }
  static __indexOfListener(list: readonly Listener[], listener: EventListener): int {
    return list.findIndex((record) => equality__F(record.getListener(), listener));
  }
  static {
    define(this, 'flash.events::EventDispatcher', {
      implements: [IEventDispatcher],
      defaults: { _eventTarget: null, _eventListeners: null, __weakStorageToken: null },
    });
  }
}
