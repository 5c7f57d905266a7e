import type { MainTimeline } from '../symbols/MainTimeline';

/** The film's root timeline, which shows the current screen. Null until the menu opens for the first time. */
export const screen = { root: null as MainTimeline | null };
