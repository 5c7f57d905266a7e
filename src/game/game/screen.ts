import type { MainTimeline } from '../symbols/MainTimeline';

/**
 * The film's root timeline. `Controller` sets it for modules that can't import `Controller`, because it imports them.
 */
export const screen = { root: null as MainTimeline | null };
