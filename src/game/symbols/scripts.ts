// The types of frame scripts, and the scripts that many symbols share.
import type { Clips, Pages } from 'film-clips';
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { chance } from '../general/chance';
import type { SoundId } from '../general/labels';
import type { ClipName } from '../general/make';
import { SoundController } from '../sound/SoundController';

/** A function that a clip calls when it reaches a certain frame. Its parameter can have a more specific type. */
export type Script<Clip = MovieClip> = { run(clip: Clip): void }['run'];
/** Scripts by the names of their symbols, and then by frame: a label, a number that counts from 1, or "end". */
export type Scripts = {
  readonly [Name in ClipName]?: {
    readonly [Frame in int | 'end' | keyof Pages[Name]]?: Script<
      Frame extends keyof Pages[Name] ? Pages[Name][Frame] : Clips[Name]
    >;
  };
};

/**
 * Returns a script that continues at a random frame, one of `count` from `first` on. So neighbouring clips don't move
 * in step.
 */
export const playFromAny =
  (count: int, first: int = 1): Script =>
  (clip) =>
    clip.gotoAndPlay(chance.below(count) + first);
/** Returns a script that stops the clip at a random frame, one of `count` from `first` on. */
export const stopOnAny =
  (count: int, first: int = 1): Script =>
  (clip) =>
    clip.gotoAndStop(chance.below(count) + first);
/** Returns a script that stops the parent clip at a frame. */
export const sendParent =
  (frame: int | string): Script =>
  ({ parent }) =>
    (parent as MovieClip | null)?.gotoAndStop(frame);
export const sound =
  (id: SoundId): Script =>
  () =>
    SoundController.playSound(id);
export const hide: Script = (clip) => {
  clip.visible = false;
};
export const removeSelf: Script = (clip) => clip.parent?.removeChild(clip);
