import { surfaceClass } from '../native/utils/surface';

/** Locks nothing, because there is only one thread. */
export const Mutex = surfaceClass('flash.concurrent::Mutex', {
  idle: { lock: [], unlock: [], tryLock: [[], false] },
  statics: { fixed: { isSupported: false } },
});
