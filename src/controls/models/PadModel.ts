import { define, type int, type uint } from '../../kernel/asc';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ButtonsState, ButtonsType } from '../constants';
import { EventsInternal } from '../events/gamepadEvents';
import { ControlModel } from './ControlModel';

/** A button of a control that has several buttons. */
export class PadButton {
  state: string = ButtonsState.BUTTON_UP;
  /** The id of the touch that holds the button. -1: none. */
  pointID: int = -1;
  enabled = true;
  visible = true;
  constructor(
    /** One of `ButtonsType`. */
    readonly type: string,
    public code: uint,
  ) {}
  get isUsable(): boolean {
    return this.enabled && this.visible;
  }
}

/** The state of a control with several buttons. */
export class PadModel extends ControlModel {
  declare readonly buttons: readonly PadButton[];
  getButton(type: string): PadButton | null {
    return this.buttons.find((button) => button.type === type) ?? null;
  }
  setState(type: string, state: string): void {
    const button = this.getButton(type);
    if (button) button.state = state;
    this.__notify(EventsInternal.CONTROL_UPDATE, { type, state });
  }
  static {
    define(this, 'com.velmorakit.models.controls::PadModel');
  }
}

export class ArrowsModel extends PadModel {
  readonly up = new PadButton(ButtonsType.AROWS_UP, Keyboard.UP);
  readonly left = new PadButton(ButtonsType.AROWS_LEFT, Keyboard.LEFT);
  readonly right = new PadButton(ButtonsType.AROWS_RIGHT, Keyboard.RIGHT);
  readonly down = new PadButton(ButtonsType.AROWS_DOWN, Keyboard.DOWN);
  override readonly buttons = [this.up, this.left, this.right, this.down];
  static {
    define(this, 'com.velmorakit.models.controls::ArrowsModel');
  }
}

/**
 * The state of the pedals. `acceleration` is how far the gas pedal is pressed, from 0 to 100. A needle shows it:
 * `angle` is the needle's angle, from -90 (not pressed) to 90 degrees (fully pressed).
 */
export class PedalModel extends PadModel {
  readonly gas = new PadButton(ButtonsType.PEDAL_GAS, Keyboard.UP);
  readonly brake = new PadButton(ButtonsType.PEDAL_BRAKE, Keyboard.DOWN);
  override readonly buttons = [this.gas, this.brake];
  angle: int = 0;
  /** The angle that is shown, which is animated towards `angle`. */
  viewAngle: int = 0;
  _acceleration = 0;
  _viewAcceleration = 0;
  get acceleration(): number {
    return this._acceleration;
  }
  set acceleration(value: number) {
    this.angle = this.speedToAngle(value);
    this._acceleration = value;
  }
  get viewAcceleration(): number {
    return this._viewAcceleration;
  }
  set viewAcceleration(value: number) {
    this.viewAngle = this.speedToAngle(value);
    this._viewAcceleration = value;
  }
  speedToAngle(speed: number): int {
    return (1.8 * speed - 90) | 0;
  }
  angleToSpeed(angle: int): number {
    return ((angle | 0) + 90) / 1.8;
  }
  static {
    define(this, 'com.velmorakit.models.controls::PedalModel');
  }
}
