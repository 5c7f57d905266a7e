import { clock as host } from '../kernel/asc';

/** The game's clock. Tests and replays replace `now`. */
export const clock = {
  /** Returns the milliseconds since an arbitrary moment. Never decreases. */
  now: (): number => host.now(),
};
