// What frames of many symbols do.
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { chance } from '../chance';
import { SoundController } from '../sound/SoundController';
import type { Script } from './symbols';

/** Plays on from any of so many frames, so that clips side by side don't move in step. */
export const playFromAny =
  (count: int, first: int = 1): Script =>
  (clip) =>
    clip.gotoAndPlay(chance.below(count) + first);
/** Rests on any of so many frames. */
export const stopOnAny =
  (count: int, first: int = 1): Script =>
  (clip) =>
    clip.gotoAndStop(chance.below(count) + first);
/** Moves the clip that holds this one. */
export const sendParent =
  (frame: int | string): Script =>
  ({ parent }) =>
    (parent as MovieClip | null)?.gotoAndStop(frame);
export const sound =
  (id: string): Script =>
  () =>
    SoundController.playSound(id);
export const hide: Script = (clip) => {
  clip.visible = false;
};
export const goAway: Script = (clip) => clip.parent?.removeChild(clip);
