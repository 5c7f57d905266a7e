// The one source of time and of animation frames. Tests replace them here.
export const clock = {
  /** Milliseconds since some moment; never goes back. */
  now: (): number => performance.now(),
  /** Milliseconds since 1970. */
  date: (): number => Date.now(),
  /** When the runtime started; the stage sets it again. */
  startTime: Date.now(),
  /** Where the page has no animation frames: how many a second. */
  requestAnimationFrameRate: 60,
  requestAnimationFrame: (callback: (time: number) => void): void => {
    if (typeof requestAnimationFrame === 'function') requestAnimationFrame(callback);
    else setTimeout(() => callback(clock.now()), 1000 / clock.requestAnimationFrameRate);
  },
};
