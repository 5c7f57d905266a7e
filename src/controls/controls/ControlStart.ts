import { define, type int, type uint } from '../../kernel/asc';
import { ASCPanel } from '../../playerglobal/native/overlays/ASCPanel';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ControlType } from '../constants';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import { Utils } from '../utils/Utils';
import { KeyControl } from './KeyControl';

/**
 * An invisible control that sends its key when the player opens the panel with the runtime's settings, such as the
 * sound.
 */
export class ControlStart extends KeyControl {
  override readonly controlType = ControlType.START_BUTTON;
  /** The panel with the runtime's settings. Null: the page had none when the control was created. */
  readonly __panel = ASCPanel.instance;
  constructor(position = 'auto', keyCode: uint = Keyboard.ENTER, controlID?: int) {
    super(position, keyCode, controlID);
    this.__panel?.on('click', this.bHandler);
  }
  override hitTest(): boolean {
    return false;
  }
  bHandler(): void {
    if (!this.enabled || !this.visible || !Utils.isMobile() || !this.__panel?.showed) return;
    this.sendButtonEvent(GamepadKeyboardEvent.KEY_DOWN);
    this.sendButtonEvent(GamepadKeyboardEvent.KEY_UP);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlStart');
  }
}
