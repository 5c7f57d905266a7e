// All timers of the language run here, on the stage's frames: none fires in the frame that made it, and time while the page is hidden doesn't count.
import { type int, toNumber, type uint } from './coercions';
import { logFailure } from './log';
import { clock } from './time';

type Handler = (...args: never[]) => unknown;
interface Schedule {
  readonly frame: int;
  readonly handler: Handler;
  readonly args: unknown[];
  readonly delay: int;
  /** 0 for a timeout, else the number of the next firing. */
  repeat: int;
  requestTime: number;
  scheduledTime: number;
}

let frame = 0;
let isAutomatic = true;
let isActive = true;
let pausedAt = -1;
let lastId = 0;
const schedules = new Map<uint, Schedule>();
const waitingCalls: { handler: Handler; args: unknown[] }[] = [];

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

// of the pass that runs
let passTime = 0;
let passFrame = 0;
function fireIfDue(s: Schedule, id: uint): void {
  if (s.frame === passFrame) return;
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
  /** Begins a frame; a paused scheduler goes on, and each schedule moves by the time that it lost. */
  frame(): void {
    if (!isActive && pausedAt > 0) {
      const now = clock.now();
      for (const s of schedules.values()) {
        const lost = now - Math.max(pausedAt, s.requestTime);
        s.requestTime += lost;
        s.scheduledTime += lost;
      }
      isActive = true;
    }
    frame++;
  },
  /** Runs the calls that waited, then what is due, in order of making. */
  resolve(): void {
    if (!isActive) return;
    for (let i = 0; i < waitingCalls.length; i++) {
      const { handler, args } = waitingCalls[i] as (typeof waitingCalls)[number];
      call(handler, args);
    }
    waitingCalls.length = 0;
    passTime = clock.now();
    passFrame = frame;
    schedules.forEach(fireIfDue);
  },
  pause(): void {
    if (!isActive) return;
    isActive = false;
    pausedAt = clock.now();
  },
  /** From here on the stage calls `frame` and `resolve`. */
  manual(): void {
    isAutomatic = false;
  },
  /** A routine that runs at once, or, while the scheduler is paused, in its next pass. */
  handler:
    <A extends unknown[]>(routine: (...args: A) => unknown): ((...args: A) => void) =>
    (...args) => {
      if (isActive) routine(...args);
      else waitingCalls.push({ handler: routine as Handler, args });
    },
  /** Until there is a stage, the scheduler runs on the page's frames. */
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
