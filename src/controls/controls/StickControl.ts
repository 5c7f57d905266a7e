import { define, type int } from '../../kernel/asc';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ButtonsState, ControlType } from '../constants';
import { GamepadEventsDispatcher } from '../events/GamepadEventsDispatcher';
import { GamepadCameraEvent, GamepadJoystickEvent, typeFor } from '../events/gamepadEvents';
import type { GUIModel } from '../models/GUIModel';
import { CameraModel, JoystickModel, type StickModel } from '../models/stickModels';
import { BaseControl } from './BaseControl';
import { ArrowKey } from './heldKeys';

const limit = (value: number): number => Math.min(Math.max(value, -1), 1);
/** Returns the direction in degrees: 0 to 360, clockwise from the right. */
const directionOf = (x: number, y: number): number => ((Math.atan2(y, x) * 180) / Math.PI + 360) % 360;
/**
 * Within this distance from its middle the stick keeps its last direction, because tiny movements would turn it around.
 * 1: the rim.
 */
const INNER_DISTANCE = 0.2;

/** A stick that moves to the finger that touches it, and returns to its place when it is released. */
export class StickControl extends BaseControl {
  declare readonly model: StickModel;
  declare readonly __events: typeof GamepadJoystickEvent | typeof GamepadCameraEvent;
  readonly __arrow = new ArrowKey(this);
  /** The distance from the middle at which the stick is fully pushed. 1: the rim. */
  readonly __fullDistance: number = 1;
  constructor(
    position = 'auto',
    id?: int,
    public verticalMove = true,
    public horizontalMove = true,
    /** True: the stick sends arrow keys instead of its own events. */
    public _arrowsMode = false,
  ) {
    super(position, id);
  }
  override set guiModel(value: GUIModel | null) {
    super.guiModel = value;
    this.model.verticalMove = this.verticalMove;
    this.model.horizontalMove = this.horizontalMove;
  }
  /** Sets whether the stick sends arrow keys. Takes effect with its next movement. */
  setArrowsMode(on: boolean): void {
    this._arrowsMode = Boolean(on);
  }

  override onMouseDown(x: number, y: number, touchID: int): void {
    super.onMouseDown(x, y, touchID);
    this.updateJoysticPosition(x, y);
    this.updateJoysticState(x, y, touchID, true);
  }
  override onMouseMove(x: number, y: number, touchID: int): void {
    this.updateJoysticState(x, y, touchID);
  }
  override onMouseUp(x: number, y: number, touchID: int): void {
    super.onMouseUp(x, y, touchID);
    const { model } = this;
    model.heldBounds = null;
    model.x = model.y = model.viewAngle = model.viewDistance = 0;
    model.setButtonState(ButtonsState.BUTTON_UP);
    this.sendButtonEvent();
  }
  /** Centres the stick on the finger, but keeps it within the hit area. */
  updateJoysticPosition(x: number, y: number): void {
    const { model } = this;
    const { controlHitArea: area } = model;
    const { width, height } = model.controlBounds;
    const left = Math.min(Math.max(x - width / 2, area.x), area.right - width);
    const top = Math.min(Math.max(y - height / 2, area.y), area.bottom - height);
    model.heldBounds = new Rectangle(left, top, width, height);
  }
  /**
   * Moves the knob to the finger. Sends the knob's position to the game, as an event or as arrow keys. The axes are
   * limited separately, so in a corner both can reach 1.
   */
  updateJoysticState(x: number, y: number, _touchID: int, start = false): void {
    const { model } = this;
    const { shownBounds: bounds } = model;
    const dx = model.horizontalMove ? (2 * (x - bounds.x)) / bounds.width - 1 : 0;
    const dy = model.verticalMove ? (2 * (y - bounds.y)) / bounds.height - 1 : 0;
    model.x = limit(dx / this.__fullDistance);
    model.y = limit(dy / this.__fullDistance);
    model.viewAngle = directionOf(dx, dy);
    model.viewDistance = Math.min(Math.hypot(dx, dy), 1);
    // 0 degrees is up for `angle`, but to the right for `viewAngle`
    if (model.viewDistance >= INNER_DISTANCE) model.angle = (model.viewAngle + 90) % 360;
    model.setButtonState(start ? ButtonsState.BUTTON_DOWN : ButtonsState.BUTTON_CANGED);
    this.sendButtonEvent();
  }
  sendButtonEvent(): void {
    const { x, y, angle, buttonState } = this.model;
    if (this._arrowsMode) {
      this.__sendArrow(x, y);
      return;
    }
    this.__arrow.release();
    const Event = this.__events;
    GamepadEventsDispatcher.sendEvent(new Event(typeFor(Event, buttonState), x, y, angle, this));
  }
  __sendArrow(x: number, y: number): void {
    if (!x && !y) this.__arrow.release();
    else if (Math.abs(x) > Math.abs(y)) this.__arrow.hold(x > 0 ? Keyboard.RIGHT : Keyboard.LEFT);
    else this.__arrow.hold(y > 0 ? Keyboard.DOWN : Keyboard.UP);
  }
  static {
    define(this, 'com.velmorakit.controls.base::StickControl');
  }
}

export class ControlJoystick extends StickControl {
  override readonly controlType = ControlType.JOYSTICK;
  override readonly __events = GamepadJoystickEvent;
  override initModel(position: string): JoystickModel {
    return new JoystickModel(position);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlJoystick');
  }
}
export class ControlCamera extends StickControl {
  override readonly controlType = ControlType.CAMERA;
  override readonly __fullDistance = 0.4; // a short push is enough, because games scroll at full speed or not at all
  override readonly __events = GamepadCameraEvent;
  override initModel(position: string): CameraModel {
    return new CameraModel(position);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlCamera');
  }
}
