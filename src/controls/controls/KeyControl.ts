/*
 * Turns a touch on a control into key events for the key code kept in its model. A press starts
 * the repeat timer, shows the button as down and sends KEY_DOWN. Lifting the finger or sliding
 * beyond `__reach` ends in `onMouseUp`, which stops the timer and calls `__release`. Subclasses
 * adapt this through `__reach`, `__middle` and `__release`.
 */
import { define, type int, type uint } from '../../kernel/asc';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ButtonsState, ControlType, Position } from '../constants';
import { EventsInternal, GamepadKeyboardEvent } from '../events/gamepadEvents';
import { ControlModel } from '../models/ControlModel';
import { BaseControl } from './BaseControl';
import { KeyRepeat } from './heldKeys';

/** By default, controls with a single key are on the right side. */
const buttonPosition = (position: string): string => (position === Position.AUTO ? Position.RIGHT : position);

/** A control that sends one key. */
export class KeyControl extends BaseControl {
  readonly __repeat = new KeyRepeat();
  constructor(position: string, keyCode: uint, controlID?: int) {
    super(position, controlID);
    this.setKeyCodes(keyCode);
  }
  override initModel(position: string): ControlModel {
    return new ControlModel(buttonPosition(position));
  }
  setKeyCodes(keyCode: uint): void {
    // Runs before the assignment below, because it needs the old code as well as the new one.
    this.updateKeyCodesList(this.model.keyCode, keyCode);
    this.model.keyCode = keyCode;
    this.model.__notify(EventsInternal.CONTROL_BUTTON_KEY_CHANGE);
  }
  sendButtonEvent(type: string): void {
    this.__sendKey(type, this.model.keyCode);
  }
  /**
   * How far a finger may slide from the control's middle before the key is released, as a share of the control's longer
   * side.
   */
  get __reach(): number {
    return 1;
  }
  get __middle(): { x: number; y: number; width: number; height: number } {
    return this.model.controlHitArea;
  }

  override onMouseDown(x: number, y: number, touchID: int): void {
    super.onMouseDown(x, y, touchID);
    this.__repeat.start(() => this.sendButtonEvent(GamepadKeyboardEvent.KEY_DOWN));
    // The down state is set before the key is sent: a listener may end the press during the send,
    // and the up state it leaves must not be overwritten.
    this.model.setButtonState(ButtonsState.BUTTON_DOWN);
    this.sendButtonEvent(GamepadKeyboardEvent.KEY_DOWN);
  }
  override onMouseMove(x: number, y: number, touchID: int): void {
    const area = this.__middle;
    const distance = Math.hypot(x - area.x - area.width / 2, y - area.y - area.height / 2);
    // With a 100 x 100 area and a reach of 0.5 the limit is 50 pixels. At exactly 50 the key stays
    // held; beyond that the slide ends the press like a lifted finger.
    if (distance > Math.max(area.width, area.height) * this.__reach) this.onMouseUp(x, y, touchID);
  }
  override onMouseUp(x: number, y: number, touchID: int): void {
    // Stopped here and not in `__release`, so that a check box, which skips the key up after its
    // first tap, does not go on repeating.
    this.__repeat.stop();
    super.onMouseUp(x, y, touchID);
    this.__release();
  }
  __release(): void {
    this.model.setButtonState(ButtonsState.BUTTON_UP);
    this.sendButtonEvent(GamepadKeyboardEvent.KEY_UP);
  }
  override onKeyDown(keyCode: uint): void {
    // Changes the look of the button and sends nothing, so a key event cannot trigger another one.
    if (keyCode === this.model.keyCode) this.model.setButtonState(ButtonsState.BUTTON_DOWN);
  }
  override onKeyUp(keyCode: uint): void {
    if (keyCode === this.model.keyCode) this.model.setButtonState(ButtonsState.BUTTON_UP);
  }
  static {
    define(this, 'com.velmorakit.controls.base::KeyControl');
  }
}

export class ControlButton extends KeyControl {
  override readonly controlType = ControlType.BUTTON;
  constructor(position = 'auto', keyCode: uint = Keyboard.S, controlID?: int) {
    super(position, keyCode, controlID);
  }
  override get __reach(): number {
    return 0.5;
  }
  static {
    define(this, 'com.velmorakit.controls::ControlButton');
  }
}
export class ControlShooterFire extends KeyControl {
  override readonly controlType = ControlType.SHOOTER_FIRE;
  constructor(position = 'auto', keyCode: uint = Keyboard.X, controlID?: int) {
    super(position, keyCode, controlID);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlShooterFire');
  }
}

/** A switch: the first tap presses its key, the second one releases it. */
export class ControlCheckBox extends KeyControl {
  override readonly controlType = ControlType.CHECK_BOX;
  _pressed = false;
  constructor(position = 'auto', keyCode: uint = Keyboard.S, controlID?: int) {
    super(position, keyCode, controlID);
  }
  get selected(): boolean {
    return this._pressed;
  }
  override __release(): void {
    // Flipped when the finger leaves, not when it lands. After the first tap the flag is true, and
    // both the up state and KEY_UP are skipped. The second tap sends KEY_DOWN again, then the flag
    // turns false and KEY_UP follows.
    this._pressed = !this._pressed;
    if (!this._pressed) super.__release();
  }
  static {
    define(this, 'com.velmorakit.controls::ControlCheckBox');
  }
}
