import { define, type int, type uint } from '../../kernel/asc';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ButtonsType, ControlType, Position } from '../constants';
import { GamepadKeyboardEvent } from '../events/gamepadEvents';
import type { GUIModel } from '../models/GUIModel';
import { type PadButton, PedalModel } from '../models/PadModel';
import { GasTravel } from './GasTravel';
import { KeyControl } from './KeyControl';
import { PadControl } from './PadControl';

/**
 * The point at which both pedals meet, as a share of the width and height of `controlBounds`, which has the size of the
 * brake pedal only.
 */
const MEETING_POINT = 1 / 1.2;

/** A gas pedal and a brake pedal in one control. */
export class ControlPedal extends PadControl {
  declare readonly model: PedalModel;
  override readonly controlType = ControlType.PEDAL;
  readonly __travel: GasTravel;
  constructor(position = 'auto', gas: uint = Keyboard.UP, brake: uint = Keyboard.DOWN, automatic = true, id?: int) {
    super(position, id);
    const { model } = this;
    this.__travel = new GasTravel(model, automatic, () => model.setState(ButtonsType.PEDAL_GAS, model.gas.state));
    this.setKeyCodes(gas, brake);
  }
  override initModel(position: string): PedalModel {
    return new PedalModel(position);
  }
  setKeyCodes(gas: uint, brake: uint): void {
    this.__setKeyCode(this.model.gas, gas);
    this.__setKeyCode(this.model.brake, brake);
  }
  get acceleration(): number {
    return this.__travel.value;
  }
  /**
   * Sets how far the gas pedal is pressed, from 0 to 100. Has no effect in automatic mode, where only touches set it.
   */
  set acceleration(value: number) {
    this.__travel.value = value;
  }
  override set guiModel(value: GUIModel | null) {
    super.guiModel = value;
    this.__travel.rest(this.gamepadMode);
  }
  /**
   * Finds the pedal by the direction from the point at which both meet. The brake is above the gas pedal, towards the
   * middle of the stage.
   */
  override __buttonAt(x: number, y: number): PadButton | null {
    const { gas, brake, position, controlBounds: bounds } = this.model;
    const dx = x - bounds.x - bounds.width * MEETING_POINT;
    const dy = y - bounds.y - bounds.height * MEETING_POINT;
    const angle = ((Math.atan2(dy, dx) * 180) / Math.PI + 360) % 360;
    if (position === Position.RIGHT) return angle >= 135 && angle <= 315 ? brake : gas;
    return angle >= 245 || angle <= 35 ? brake : gas;
  }
  override onMouseMove(x: number, y: number, touchID: int): void {
    if (this.__isInHitArea(x, y)) super.onMouseMove(x, y, touchID);
  }
  override __sendButton(type: string, button: PadButton, keyCode?: uint): void {
    if (button === this.model.gas) this.__travel.follow(type === GamepadKeyboardEvent.KEY_DOWN);
    super.__sendButton(type, button, keyCode);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlPedal');
  }
}

/** A control with a single pedal, which stays pressed while the finger is within a pedal's length of its middle. */
class SinglePedal extends KeyControl {
  override get __middle() {
    return this.model.controlBounds;
  }
  static {
    define(this, 'com.velmorakit.controls.base::SinglePedal');
  }
}
export class ControlPedalGas extends SinglePedal {
  declare readonly model: PedalModel;
  override readonly controlType = ControlType.PEDAL_GAS;
  readonly __travel: GasTravel;
  constructor(position = 'auto', keyCode: uint = Keyboard.W, automatic = true, id?: int) {
    super(position, keyCode, id);
    const { model } = this;
    this.__travel = new GasTravel(model, automatic, () => model.setButtonState(model.buttonState));
  }
  override initModel(position: string): PedalModel {
    return new PedalModel(position);
  }
  get acceleration(): number {
    return this.__travel.value;
  }
  set acceleration(value: number) {
    this.__travel.value = value;
  }
  override set guiModel(value: GUIModel | null) {
    super.guiModel = value;
    this.__travel.rest(this.gamepadMode);
  }
  override sendButtonEvent(type: string): void {
    this.__travel.follow(type === GamepadKeyboardEvent.KEY_DOWN);
    super.sendButtonEvent(type);
  }
  override onKeyDown(keyCode: uint): void {
    if (keyCode === this.model.keyCode) this.__travel.follow(true);
    super.onKeyDown(keyCode);
  }
  override onKeyUp(keyCode: uint): void {
    if (keyCode === this.model.keyCode) this.__travel.follow(false);
    super.onKeyUp(keyCode);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlPedalGas');
  }
}
export class ControlPedalBrake extends SinglePedal {
  override readonly controlType = ControlType.PEDAL_BRAKE;
  constructor(position = 'auto', keyCode: uint = Keyboard.S, id?: int) {
    super(position, keyCode, id);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlPedalBrake');
  }
}
