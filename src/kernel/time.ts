// Time and animation frames for the runtime and the game. Tests replace these functions.
export const clock = {
  /** Milliseconds since the page was opened. Never decreases. */
  now: (): number => performance.now(),
  /** Milliseconds since 1970. */
  date: (): number => Date.now(),
  /** When the runtime started, in milliseconds since 1970. Each new stage resets it. */
  startTime: Date.now(),
  /** Frames per second where the host has no `requestAnimationFrame`. */
  requestAnimationFrameRate: 60,
  requestAnimationFrame: (callback: (time: number) => void): void => {
    if (typeof requestAnimationFrame === 'function') requestAnimationFrame(callback);
    else setTimeout(() => callback(clock.now()), 1000 / clock.requestAnimationFrameRate);
  },
};
