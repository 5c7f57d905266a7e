// The clips of level objects. Their children have their names in assets/film/symbols/creatures.ts.
import type { Clips } from 'film-clips';
import type { DisplayObject, MovieClip } from '../../../playerglobal/flash';

/** A level object as drawn in battle. Its frame number is the index of its type in `ALLFRAGILEBLOCKS`, plus 1. */
export type ObjectClip = Clips['AllFragileBlocks'] & {
  readonly unitstate: {
    /** A head that turns half as far as the gun. No enemy has one yet. */
    readonly badhead?: MovieClip | null;
    /** `attacking` is true while the drawn worm strikes. Only a test reads it, to compare it with `WormStrikes`. */
    readonly bossAttack: { readonly attacking: boolean } | null;
  };
};
/** Labels of a level object's state clip. */
export type State = 'idle' | 'normal' | 'attack' | 'zapping' | 'cower' | 'shock' | 'dead' | 'collected';

/** Scales a clip without changing the direction in which it looks. */
export function scale(clip: DisplayObject, size: number): void {
  if (clip.scaleY === size) return;
  clip.scaleX = Math.sign(clip.scaleX) * size;
  clip.scaleY = size;
}
