/** Maps linear progress from 0 to 1 to progress that starts and ends slowly. */
export const ease = (t: number): number => (t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t));

/** The time between two steps of an animation, in ms. */
const TICK = 10;
/**
 * Calls `step` with the eased progress until `duration` ms have passed, the last time with 1. Returns a function that
 * stops the animation.
 */
export function animate(duration: number, step: (progress: number) => void): () => void {
  const start = performance.now();
  const timer = setInterval(() => {
    const t = Math.min(1, (performance.now() - start) / duration);
    if (t === 1) clearInterval(timer);
    step(ease(t));
  }, TICK);
  return () => clearInterval(timer);
}
