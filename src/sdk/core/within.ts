const TICK = 50;
/** A slow page delays each tick a little. More than this is a page that was busy all the time. */
const LONGEST = 200;

/**
 * Calls `end` once `ms` have passed in which the page was free; what it returns stops it. The start of the game keeps
 * the page busy for a second: that hardly counts, or good answers that came meanwhile would be thrown away.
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

/** The promise's result or failure, or `instead` when it takes longer. */
export function unlessSilent<T>(ms: number, promise: Promise<T>, instead: T): Promise<T> {
  return new Promise((resolve, reject) => {
    const stop = countdown(ms, () => resolve(instead));
    promise.finally(stop).then(resolve, reject);
  });
}
/** The promise's result, or `instead` when it fails or takes longer. */
export const within = <T>(ms: number, promise: Promise<T>, instead: T): Promise<T> =>
  unlessSilent(ms, promise, instead).catch(() => instead);
