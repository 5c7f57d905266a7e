import type { uint } from '../../kernel/asc';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import type { BaseControl } from './BaseControl';
import { KeyRepeat } from './KeyRepeat';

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
