const TICK = 50;

/**
 * The promise's result, or `instead` when it fails or takes longer. The start of the game keeps the page busy
 * for a second: that counts as one tick, or good answers that came meanwhile would be thrown away.
 */
export function within<T>(ms: number, promise: Promise<T>, instead: T): Promise<T> {
  return new Promise((resolve) => {
    let left = ms;
    const timer = setInterval(() => {
      left -= TICK;
      if (left <= 0) end(instead);
    }, TICK);
    const end = (value: T): void => {
      clearInterval(timer);
      resolve(value);
    };
    promise.then(end, () => end(instead));
  });
}
