import type { uint } from '../../kernel/asc';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import type { BaseControl } from './BaseControl';
import { KeyRepeat } from './KeyRepeat';

/** Lets a control hold arrow keys in place of its own events, one at a time. */
export class ArrowKey {
  /** Its code; 0: none is held. */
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
