import { registered } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';

/** Creates an instance of one of the film's symbols. */
export const make = <T = MovieClip>(name: string): T => new (registered(name) as unknown as new () => T)();
