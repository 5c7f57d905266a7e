import type { int } from '../../../kernel/asc';
import { current } from '../now';

/** Seconds for which unused pictures, textures and places in atlases are kept, because they may soon be needed again. */
const IDLE_TIME = 2;
/** The frame rate before there is a stage. */
const USUAL_FRAME_RATE = 24;

/** Returns the number of frames that the stage runs in `IDLE_TIME`. */
export const getIdleFrames = (): int => IDLE_TIME * (current.stage?._frameRate ?? USUAL_FRAME_RATE);
/** Returns true if something that was last used in the given frame may be released from memory. */
export const isIdle = (usedInFrame: int): boolean => current.frame - usedInFrame >= getIdleFrames();
