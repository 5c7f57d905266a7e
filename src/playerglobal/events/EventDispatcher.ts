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
import { WeakToken } from '../native/utils/WeakToken';
import { Event } from './Event';
import { EventPhase } from './EventPhase';
import { errors } from './errors';
import { type EventListener, IEventDispatcher } from './IEventDispatcher';

let isReporting = false;

/** An error thrown while another is reported (by a listener for uncaught errors) is only logged: it would report itself without end. */
function report(thrown: unknown): void {
  if (isReporting) {
    logFailure(thrown);
    return;
  }
  isReporting = true;
  try {
    errors.report(e2e(thrown));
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
 * Keeps listeners and calls them. The path that an event takes is `__dispatch`: here it reaches its target alone;
 * display objects override it with the way through their ancestors.
 */
export class EventDispatcher implements IEventDispatcher {
  /** Free arrays for whoever calls out while lists may change: take the last, write by index, give it back with every slot null. */
  static readonly __pool: unknown[][] = [];
  static __size: int = 0;
  static readonly __weakKeys: boolean = WeakToken.SUPPORTED;

  /** Who the events are said to come from; null: this object. */
  declare _eventTarget: IEventDispatcher | null;
  /** By type, each list ordered by priority; a list may be empty. */
  declare _eventListeners: Map<string, Listener[]> | null;
  declare __weakStorageToken: WeakToken | null;
  constructor(target: IEventDispatcher | null = null) {
    if (target) this._eventTarget = strict(target, IEventDispatcher);
  }

  /** A listener counts once for each type: neither phase nor priority tell two registrations apart. */
  addEventListener(
    type: string,
    listener: EventListener,
    useCapture = false,
    priority: int = 0,
    useWeakReference = false,
  ): void {
    requireListener(listener);
    const list = this.__makeList(as(type, String) as string);
    if (EventDispatcher.__indexOfListener(list, listener) >= 0) return;
    this.__insertListener(list, listener, Boolean(useCapture), toNumber(priority) | 0, Boolean(useWeakReference));
  }
  /** For the engine: tests nothing. Despite its name it puts the listener where its priority belongs. */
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
    const list = this._eventListeners?.get(as(type, String) as string);
    if (!list) return;
    const index = EventDispatcher.__indexOfListener(list, listener);
    if (index >= 0) this.__removeListener(list, index);
  }
  /** Those of one type, or all. */
  removeEventListeners(type: string | null = null): void {
    const map = this._eventListeners;
    const name = as(type, String);
    for (const [key, list] of map ?? []) {
      if (name && key !== name) continue;
      while (list.length) this.__removeListener(list, list.length - 1);
      map?.delete(key);
    }
  }
  /** False: the default was prevented, or a listener threw. An event that already has a target goes out as its clone. */
  dispatchEvent(event: Event): boolean {
    const given = strict(event, Event);
    if (!given) return ErrorManager.typeError('Parameter event must be non-null.', 2007);
    const sent = given.target ? given.clone() : given; // read once: events that name their own target count on it
    this.__dispatch(sent);
    return !sent._failure && !sent._prevented;
  }
  /** A function that dispatches at once, or, while the page is hidden, when it is back. */
  get dispatchEventAsync(): (event: Event) => void {
    return scheduler.handler((event: Event) => this.dispatchEvent(event));
  }
  hasEventListener(type: string): boolean {
    return this.__hasEventListener(as(type, String) as string);
  }
  willTrigger(type: string): boolean {
    return this.__hasEventListener(as(type, String) as string);
  }
  toString(): string {
    return '[object EventDispatcher]';
  }

  /** Sends an event along its path. False: a listener stopped it. */
  __dispatch(event: Event): boolean {
    event.__identity();
    const list = this._eventListeners?.get(event._type);
    if (!list) return true;
    const target = this._eventTarget ?? this;
    event._eventPhase = EventPhase.AT_TARGET;
    event.__setTarget(target, target);
    return !this.__dispatchEvent(list, event);
  }
  /** Calls the listeners of ONE node in the event's phase; set phase and both targets first. True: the walk stops here. */
  __dispatchEvent(list: Listener[], event: Event): boolean {
    const isCapturing = event._eventPhase === EventPhase.CAPTURING_PHASE;
    if (list.length === 1) {
      const record = list[0] as Listener;
      const listener = record.useCapture === isCapturing ? record.getListener() : null;
      if (listener) call(listener as EventListener, event);
      return event._stopsPropagation || event._failure;
    }
    // listeners may change the list: who is in it now is called
    const calls = EventDispatcher.__size ? (EventDispatcher.__pool[--EventDispatcher.__size] as unknown[]) : [];
    let count = 0;
    for (let i = 0; i < list.length; i++) {
      const record = list[i] as Listener;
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
  /** Only bound methods are held weakly: nothing else would keep a plain function alive. */
  __insertListener(
    list: Listener[],
    listener: EventListener,
    useCapture: boolean,
    priority: int,
    useWeakReference: boolean,
  ): void {
    const isWeak = useWeakReference && EventDispatcher.__weakKeys && !!(listener as BoundFunction).BoundThis;
    if (isWeak) this.__weakStorageToken ??= new WeakToken(this);
    const held = isWeak ? (this.__weakStorageToken as WeakToken).createWeakKey(listener) : listener;
    const record = Listener.__pool.get().__setTo(held, useCapture, priority, isWeak);
    list.splice(EventDispatcher.__indexOfPriority(list, priority), 0, record);
  }
  __removeListener(list: Listener[], index: int): void {
    const record = list.splice(index, 1)[0] as Listener;
    const listener = record.useWeakReference ? record.getListener() : null;
    if (listener && !this.__holds(record.listener)) this.__weakStorageToken?.deleteWeakKey(listener);
    Listener.__pool.release(record.__identity());
  }
  /** Whether a weak reference serves for another type, too. */
  __holds(weakKey: object | null): boolean {
    for (const list of this._eventListeners?.values() ?? [])
      if (list.some((record) => record.listener === weakKey)) return true;
    return false;
  }
  /** A weakly held listener is gone. */
  __finalizeToken(token: WeakToken): void {
    for (const list of this._eventListeners?.values() ?? [])
      for (let i = list.length - 1; i >= 0; i--)
        if (list[i]?.listener === token.weakKey) this.__removeListener(list, i);
  }

  /** Where a new record of this priority goes: after its equals. */
  static __indexOfPriority(list: readonly Listener[], priority: int): int {
    let index = list.length;
    while (index > 0 && (list[index - 1] as Listener).priority < priority) index--;
    return index;
  }
  static __indexOfListener(list: readonly Listener[], listener: EventListener): int {
    return list.findIndex((record) => equality__F(record.getListener(), listener));
  }
  /** Appends the names of the engine's own fields. */
  static __internalKeys(keys: string[]): string[] {
    keys.push('_eventTarget', '_eventListeners', '__weakStorageToken');
    return keys;
  }
  static {
    define(this, 'flash.events::EventDispatcher', {
      implements: [IEventDispatcher],
      defaults: { _eventTarget: null, _eventListeners: null, __weakStorageToken: null },
    });
  }
}
