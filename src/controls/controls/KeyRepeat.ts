import type { uint } from '../../kernel/asc';
import { clearTimeout, setInterval, setTimeout } from '../../playerglobal/utils/functions';

// in milliseconds
const DELAY = 530;
const INTERVAL = 33;

/**
 * Repeats a key as long as it is held. Whoever hears the key may release it at once: so start this before the key is sent, and each
 * timer stands before its key goes out.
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
