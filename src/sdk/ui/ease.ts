/** Of 0 to 1: slowly out of rest and into it. */
export const ease = (t: number): number => (t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t));

const TICK = 10;
/** Calls `step` until `duration` has passed by the clock, the last time with 1. Ends what it returned before. */
export function animate(duration: number, step: (progress: number) => void): () => void {
  const start = performance.now();
  const timer = setInterval(() => {
    const t = Math.min(1, (performance.now() - start) / duration);
    if (t === 1) clearInterval(timer);
    step(ease(t));
  }, TICK);
  return () => clearInterval(timer);
}
