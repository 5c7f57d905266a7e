import type { uint } from '../../kernel/asc';
import { clearTimeout, setInterval, setTimeout } from '../../playerglobal/utils/functions';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import type { BaseControl } from './BaseControl';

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

/** Sends arrow keys for a control that can also send its own events. At most one key is held at a time. */
export class ArrowKey {
  /** The code of the held key. 0: none. */
  held: uint = 0;
  private readonly repeat = new KeyRepeat();
  constructor(private readonly control: BaseControl) {}
  hold(code: uint): void {
    if (code === this.held) return;
    this.release();
    const press = () => this.control.__sendKey(GamepadKeyboardEvent.KEY_DOWN, code);
    this.held = code;
    this.repeat.start(press);
    press();
  }
  release(): void {
    const code = this.held;
    if (!code) return;
    this.held = 0;
    this.repeat.stop();
    this.control.__sendKey(GamepadKeyboardEvent.KEY_UP, code);
  }
}
