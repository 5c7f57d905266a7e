import { clock as host } from '../../kernel/asc';

/** The game's own clock. Replace `now` to change the time for the game alone. */
export const clock = {
  /** Returns the milliseconds since an arbitrary moment. Never decreases. */
  now: (): number => host.now(),
};
