import type { uint } from '../../kernel/asc';
import { clearTimeout, setInterval, setTimeout } from '../../playerglobal/utils/functions';

/** Milliseconds from the press of a key to its first repetition. */
const DELAY = 530;
/** Milliseconds between two repetitions. */
const INTERVAL = 33;

/**
 * Repeats a key while it is held. Call `start` before you send the key for the first time: a listener may release the
 * key at once, and `stop` must then find the timer.
 */
export class KeyRepeat {
  private timer: uint = 0;
  start(send: () => void): void {
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      this.timer = setInterval(send, INTERVAL);
      send();
    }, DELAY);
  }
  stop(): void {
    clearTimeout(this.timer);
    this.timer = 0;
  }
}
