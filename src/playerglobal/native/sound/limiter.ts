const THRESHOLD = -3;
const RATIO = 20;
/** Browsers make up for what a compressor takes from full level, by this share of it. */
const MAKE_UP = 0.6;

/** What leads to the page's output. Many sounds at once get softer there instead of being cut off; up to the threshold nothing changes. */
export function createOutput(ctx: BaseAudioContext): AudioNode {
  const limiter = ctx.createDynamicsCompressor();
  limiter.threshold.value = THRESHOLD;
  limiter.knee.value = 0;
  limiter.ratio.value = RATIO;
  limiter.attack.value = 0.002;
  limiter.release.value = 0.1;
  const level = ctx.createGain();
  level.gain.value = 10 ** ((MAKE_UP * THRESHOLD * (1 - 1 / RATIO)) / 20);
  limiter.connect(level);
  level.connect(ctx.destination);
  return limiter;
}
