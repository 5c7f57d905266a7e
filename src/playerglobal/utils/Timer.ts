import { define, type int, toNumber } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { TimerEvent } from '../events/inputEvents';
import { ErrorManager } from '../native/errors/ErrorManager';
import { clearInterval, setInterval } from './functions';

/** Converts a delay to a number. Throws an error if it is negative or not finite. */
function toDelay(value: number): number {
  const delay = toNumber(value);
  if (delay < 0 || !Number.isFinite(delay)) ErrorManager.rangeError('The Timer delay specified is out of range.', 2066);
  return delay;
}

/**
 * Dispatches "timer" every `delay` milliseconds. After `repeatCount` times, it stops and dispatches "timerComplete". If
 * `repeatCount` is 0, it never stops.
 */
export class Timer extends EventDispatcher {
  _delay: number;
  _repeatCount: int;
  _iteration: int = 0;
  /** The id that `setInterval` has returned. 0: the timer is stopped. */
  _intervalID: int = 0;
  constructor(delay: number, repeatCount: int = 0) {
    super();
    this._delay = toDelay(delay);
    this._repeatCount = toNumber(repeatCount) | 0;
  }

  get delay(): number {
    return this._delay;
  }
  /** If the timer is running, the next tick follows after the new delay, counted from now. */
  set delay(value: number) {
    this._delay = toDelay(value);
    if (!this.running) return;
    this.stop();
    this.start();
  }
  get repeatCount(): int {
    return this._repeatCount;
  }
  set repeatCount(value: int) {
    this._repeatCount = toNumber(value) | 0;
    if (this.__isComplete()) this.stop();
  }
  get currentCount(): int {
    return this._iteration;
  }
  get running(): boolean {
    return this._intervalID > 0;
  }

  start(): void {
    if (!this.running) this._intervalID = setInterval(() => this.__tick(), this._delay);
  }
  stop(): void {
    clearInterval(this._intervalID);
    this._intervalID = 0;
  }
  reset(): void {
    this.stop();
    this._iteration = 0;
  }

  __isComplete(): boolean {
    return this._repeatCount !== 0 && this._iteration >= this._repeatCount;
  }
  __tick(): void {
    const event = TimerEvent.__pool.get();
    try {
      this._iteration++;
      this.__dispatch(event.__init(TimerEvent.TIMER));
      if (!this.__isComplete()) return;
      this.stop();
      this.__dispatch(event.__init(TimerEvent.TIMER_COMPLETE));
    } finally {
      TimerEvent.__pool.release(event);
    }
  }
  static {
    define(this, 'flash.utils::Timer');
  }
}
