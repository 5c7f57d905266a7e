import type { MainTimeline } from '../symbols/MainTimeline';

/**
 * The film's root timeline, for modules that can't import `Controller` because it imports them. `Controller` sets it.
 */
export const screen = { root: null as MainTimeline | null };
