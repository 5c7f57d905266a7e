import type { Clips } from 'film-clips';
import { registered } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';

/** The name of one of the film's clips, without its package. */
export type ClipName = keyof Clips;
/** Creates an instance of one of the film's symbols. */
export const make = <Name extends ClipName>(name: Name | `${string}::${Name}`): Clips[Name] =>
  new (registered(name) as new () => Clips[Name])();
/** Removes a clip for good. Also stops it, because otherwise it would continue to play off-screen. */
export function discard(clip: MovieClip | null): void {
  clip?.parent?.removeChild(clip);
  clip?.stopAllMovieClips();
}
