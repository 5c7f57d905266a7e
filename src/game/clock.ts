import { clock as host } from '../kernel/asc';

/** The game's one clock. Whoever plays something again, or tests it, replaces it here. */
export const clock = {
  /** Milliseconds since some moment; never goes back. */
  now: (): number => host.now(),
};
