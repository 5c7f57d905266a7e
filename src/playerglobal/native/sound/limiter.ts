/** The volume from which on the output is limited, in decibels. */
const THRESHOLD = -3;
/** Above the threshold, the output rises by only one decibel when the input rises by this many. */
const RATIO = 20;
/**
 * Browsers automatically raise the output of a compressor by this fraction of its gain reduction. `createOutput`
 * reverses this.
 */
const MAKEUP_GAIN = 0.6;

/**
 * Returns the node to which all sounds are connected. It limits the volume when many sounds play at once, instead of
 * clipping them. Quieter output stays unchanged.
 */
export function createOutput(ctx: BaseAudioContext): AudioNode {
  const limiter = ctx.createDynamicsCompressor();
  limiter.threshold.value = THRESHOLD;
  limiter.knee.value = 0;
  limiter.ratio.value = RATIO;
  limiter.attack.value = 0.002;
  limiter.release.value = 0.1;
  const level = ctx.createGain();
  level.gain.value = 10 ** ((MAKEUP_GAIN * THRESHOLD * (1 - 1 / RATIO)) / 20);
  limiter.connect(level);
  level.connect(ctx.destination);
  return limiter;
}
