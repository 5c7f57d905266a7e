// A fake clock. Until the test has ended, the page's timers and dates only advance when it calls `pass`.
import { afterEach } from 'node:test';

interface Timer {
  at: number;
  readonly every: number;
  readonly step: () => void;
}
const { now } = Date;
const timers = { setTimeout, setInterval, clearTimeout, clearInterval };
afterEach(() => {
  Object.assign(globalThis, timers);
  Date.now = now;
  Reflect.deleteProperty(performance, 'now');
});

export class Clock {
  private now = now();
  private id = 0;
  private readonly timers = new Map<number, Timer>();

  constructor() {
    const add = (step: () => void, ms = 0, every = 0): number => {
      this.timers.set(++this.id, { at: this.now + ms, every, step });
      return this.id;
    };
    const remove = (id: number): void => void this.timers.delete(id);
    Object.assign(globalThis, {
      setTimeout: (step: () => void, ms?: number) => add(step, ms),
      setInterval: (step: () => void, ms = 0) => add(step, ms, Math.max(ms, 1)),
      clearTimeout: remove,
      clearInterval: remove,
    });
    Date.now = () => this.now;
    const start = performance.now() - this.now;
    performance.now = () => start + this.now;
  }
  /** The number of pending timers. */
  get waiting(): number {
    return this.timers.size;
  }
  /** Advances the clock, and runs all timers that are due by then in order. */
  pass(ms: number): void {
    const end = this.now + ms;
    for (;;) {
      let next: [number, Timer] | undefined;
      for (const entry of this.timers) if (entry[1].at <= end && !(next && next[1].at <= entry[1].at)) next = entry;
      if (!next) break;
      const [id, timer] = next;
      this.now = Math.max(this.now, timer.at);
      if (timer.every) timer.at += timer.every;
      else this.timers.delete(id);
      timer.step();
    }
    this.now = end;
  }
}
