import { define, toNumber, type uint } from '../../kernel/asc';
import { TimerEvent } from '../events/inputEvents';
import { Timer } from './Timer';

/** A timer that calls a function. Only exists for compatibility: `setInterval` and `setTimeout` don't use it. */
export class SetIntervalTimer extends Timer {
  /** All timers that were created, by id: the timer with the id 1 has the index 0. Null: the timer has ended. */
  static intervals: (SetIntervalTimer | null)[] = [];
  id: uint;
  closure: (...args: unknown[]) => unknown;
  rest: unknown[];
  constructor(closure: (...args: unknown[]) => unknown, delay: number, repeats: boolean, rest: unknown[]) {
    super(delay, repeats ? 0 : 1);
    this.closure = closure;
    this.rest = rest;
    this.addEventListener(TimerEvent.TIMER, this.onTimer);
    this.start();
    this.id = SetIntervalTimer.intervals.push(this);
  }
  onTimer(_event: TimerEvent): void {
    const { closure } = this;
    closure(...this.rest);
    if (this._repeatCount === 1) this.__leave();
  }
  __leave(): void {
    if (SetIntervalTimer.intervals[this.id - 1] === this) SetIntervalTimer.intervals[this.id - 1] = null;
  }
  static clearInterval(id: uint): void {
    const timer = SetIntervalTimer.intervals[(toNumber(id) >>> 0) - 1];
    timer?.stop();
    timer?.__leave();
  }
  static {
    define(this, 'flash.utils::SetIntervalTimer');
  }
}
