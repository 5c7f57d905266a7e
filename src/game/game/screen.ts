import type { MainTimeline } from '../symbols/MainTimeline';

/** The film's root timeline, for modules that `Controller` imports itself. `Controller` sets it. */
export const screen = { root: null as MainTimeline | null };
