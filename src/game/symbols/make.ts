import { registered } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';

/** A symbol that code puts onto the stage itself, or never does. */
export const make = <T = MovieClip>(name: string): T => new (registered(name) as unknown as new () => T)();
