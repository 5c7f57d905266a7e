// Animations over blocks, such as moving lava. Only blocks in view need one, so they share a few clips.
import type { MovieClip } from '../../playerglobal/flash';
import { type ClipName, make } from '../general/make';
import { perBattle } from '../general/perBattle';

const pool = perBattle(() => ({ animations: [] as { readonly symbol: ClipName; readonly clip: MovieClip }[] }));

/** Returns a clip that shows the symbol and has no parent. */
export function takeAnimation(symbol: ClipName): MovieClip {
  const idle = pool.animations.find((animation) => animation.symbol === symbol && !animation.clip.parent);
  if (idle) return idle.clip;
  const clip = make(symbol);
  pool.animations.push({ symbol, clip });
  return clip;
}
