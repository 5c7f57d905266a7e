import { surfaceClass } from '../native/utils/surface';

/** There is one thread: nobody has to wait, and nothing is locked. */
export const Mutex = surfaceClass('flash.concurrent::Mutex', {
  idle: { lock: [], unlock: [], tryLock: [[], false] },
  statics: { fixed: { isSupported: false } },
});
