// Runs the timeouts and intervals of programs on the stage's frames. A timer never fires in the frame that created it,
// and the time while the page is hidden doesn't count.
import { type int, toNumber, type uint } from './coercions';
import { logFailure } from './log';
import { clock } from './time';

type Handler = (...args: never[]) => unknown;
interface Schedule {
  readonly frame: int;
  readonly handler: Handler;
  readonly args: unknown[];
  readonly delay: int;
  /** 0: a timeout. Otherwise the number of the interval's next call, counted from 1. */
  repeat: int;
  requestTime: number;
  scheduledTime: number;
}

let frame = 0;
let isAutomatic = true;
/** When the scheduler was paused. Null while it runs. */
let pausedAt: number | null = null;
let lastId = 0;
const schedules = new Map<uint, Schedule>();
const deferredCalls: { handler: Handler; args: unknown[] }[] = [];

function call(handler: unknown, args: unknown[]): void {
  if (typeof handler !== 'function') return;
  try {
    handler(...args);
  } catch (e) {
    logFailure(e);
  }
}

function schedule(handler: Handler, delay: number, args: unknown[], repeat: int): uint {
  const wholeDelay = Math.max(toNumber(delay) | 0, 0);
  const requestTime = clock.now();
  const scheduledTime = requestTime + wholeDelay;
  schedules.set(++lastId, { frame, handler, args, delay: wholeDelay, repeat, requestTime, scheduledTime });
  return lastId;
}

/** The time at which the current call of `resolve` has begun. */
let passTime = 0;
function fireIfDue(s: Schedule, id: uint): void {
  if (s.frame === frame) return;
  // A timer may fire up to a millisecond early. Otherwise, one that fits the interval of the frames could miss a frame.
  const due = s.scheduledTime < passTime ? Math.ceil(s.scheduledTime) : Math.floor(s.scheduledTime);
  if (passTime < due) return;
  call(s.handler, s.args);
  if (!s.repeat) schedules.delete(id);
  else s.scheduledTime = s.requestTime + s.delay * ++s.repeat;
}

export const scheduler = {
  setTimeout: (handler: Handler, delay: number, ...args: unknown[]): uint => schedule(handler, delay, args, 0),
  setInterval: (handler: Handler, delay: number, ...args: unknown[]): uint => schedule(handler, delay, args, 1),
  clearTimeout: (id: uint): void => void schedules.delete(id),
  clearInterval: (id: uint): void => void schedules.delete(id),
  hasTimers: (): boolean => schedules.size > 0,
  /** Starts a frame. Resumes a paused scheduler, and delays each timer by the time that it was paused. */
  frame(): void {
    if (pausedAt !== null) {
      const now = clock.now();
      for (const s of schedules.values()) {
        const lost = now - Math.max(pausedAt, s.requestTime);
        s.requestTime += lost;
        s.scheduledTime += lost;
      }
      pausedAt = null;
    }
    frame++;
  },
  /** Runs the calls that were deferred during a pause, then all timers that are due, in the order of their creation. */
  resolve(): void {
    if (pausedAt !== null) return;
    for (let i = 0; i < deferredCalls.length; i++) {
      const { handler, args } = deferredCalls[i]!;
      call(handler, args);
    }
    deferredCalls.length = 0;
    passTime = clock.now();
    schedules.forEach(fireIfDue);
  },
  pause(): void {
    pausedAt ??= clock.now();
  },
  /** Ends the automatic frames of `start`: from now on the stage calls `frame` and `resolve`. */
  manual(): void {
    isAutomatic = false;
  },
  /** Wraps a function. Calls are made at once, or deferred to the next `resolve` while the scheduler is paused. */
  handler:
    <A extends unknown[]>(routine: (...args: A) => unknown): ((...args: A) => void) =>
    (...args) => {
      if (pausedAt === null) routine(...args);
      else deferredCalls.push({ handler: routine as Handler, args });
    },
  /** Runs the scheduler on the page's animation frames until a stage calls `manual`. */
  start(): void {
    const turn = (): void => {
      if (!isAutomatic) return;
      clock.requestAnimationFrame(turn);
      scheduler.frame();
      scheduler.resolve();
    };
    clock.requestAnimationFrame(turn);
  },
};
