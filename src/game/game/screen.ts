import type { MainTimeline } from '../symbols/MainTimeline';

/** The film's root timeline, for all who stand below the controller, which sets it. */
export const screen = { root: null as MainTimeline | null };
