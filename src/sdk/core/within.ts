/** How often `countdown` updates the remaining time, in ms. */
const TICK = 50;
/** The most that one update subtracts from the remaining time, in ms. If more time has passed, the page was busy. */
const LONGEST = 200;

/**
 * Calls `end` after `ms`, and returns a function that cancels this.
 * Time in which the page is busy hardly counts. The start of the game blocks the page for a second, and answers that
 * arrive meanwhile would otherwise count as late.
 */
export function countdown(ms: number, end: () => void): () => void {
  let left = ms;
  let last = Date.now();
  const timer = setInterval(() => {
    const now = Date.now();
    left -= Math.min(Math.max(now - last, TICK), LONGEST);
    last = now;
    if (left > 0) return;
    stop();
    end();
  }, TICK);
  const stop = (): void => clearInterval(timer);
  return stop;
}

/** Settles like the promise, or resolves with `instead` if the promise takes longer than `ms`. */
export function withTimeout<T>(ms: number, promise: Promise<T>, instead: T): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = countdown(ms, () => resolve(instead));
    promise.finally(stop).then(resolve, reject);
  });
}
/** Resolves like the promise, or with `instead` if the promise fails or takes longer than `ms`. */
export const within = <T>(ms: number, promise: Promise<T>, instead: T): Promise<T> =>
  withTimeout(ms, promise, instead).catch(() => instead);
