import { define, type int } from '../../kernel/asc';
import type { Rectangle } from '../../playerglobal/geom/Rectangle';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ButtonsState, ControlType } from '../constants';
import { GamepadEventsDispatcher } from '../events/GamepadEventsDispatcher';
import { GamepadCameraEvent, GamepadJoystickEvent, typeFor } from '../events/gamepadEvents';
import type { GUIModel } from '../models/GUIModel';
import { CameraModel, JoystickModel, type StickModel } from '../models/stickModels';
import { ArrowKey } from './ArrowKey';
import { BaseControl } from './BaseControl';

const limit = (value: number): number => Math.min(Math.max(value, -1), 1);
/** 0 to 360, clockwise from the right. */
const directionOf = (x: number, y: number): number => ((Math.atan2(y, x) * 180) / Math.PI + 360) % 360;
/** Nearer to its middle the stick keeps its direction: there a finger's least movement would be half a turn. */
const MIDDLE = 0.2;

/** A stick that jumps under the finger and goes home when it is released. */
export class StickControl extends BaseControl {
  declare readonly model: StickModel;
  declare readonly __events: typeof GamepadJoystickEvent | typeof GamepadCameraEvent;
  readonly __arrow = new ArrowKey(this);
  /** The part of the way to the rim that counts as pushed fully. */
  readonly __full: number = 1;
  /** Where it stands when nobody holds it; null: nobody does. */
  _oldControlBounds: Rectangle | null = null;
  constructor(
    position = 'auto',
    id?: int,
    public verticalMove = true,
    public horizontalMove = true,
    /** It sends arrow keys in place of its own events. */
    public _arrowsMode = false,
  ) {
    super(position, id);
  }
  override set guiModel(value: GUIModel | null) {
    super.guiModel = value;
    this.model.verticalMove = this.verticalMove;
    this.model.horizontalMove = this.horizontalMove;
  }
  /** From the next move on. */
  setArrowsMode(on: boolean): void {
    this._arrowsMode = Boolean(on);
  }
  get oldControlBounds(): Rectangle | null {
    return this._oldControlBounds;
  }
  set oldControlBounds(value: Rectangle | null) {
    this._oldControlBounds ??= value?.clone() ?? null;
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
    if (this._oldControlBounds) model.controlBounds = this._oldControlBounds;
    this._oldControlBounds = null;
    model.x = model.y = model.viewAngle = model.viewDistance = 0;
    model.setButtonState(ButtonsState.BUTTON_UP);
    this.sendButtonEvent();
  }
  /** Puts its middle under the finger, as far as the hit area lets it. */
  updateJoysticPosition(x: number, y: number): void {
    const { controlBounds: bounds, controlHitArea: area } = this.model;
    this.oldControlBounds = bounds;
    bounds.x = Math.min(Math.max(x - bounds.width / 2, area.x), area.right - bounds.width);
    bounds.y = Math.min(Math.max(y - bounds.height / 2, area.y), area.bottom - bounds.height);
  }
  /** Each axis is limited for itself: whoever pushes it fully into a corner moves fully along both. */
  updateJoysticState(x: number, y: number, _touchID: int, start = false): void {
    const { model } = this;
    const { controlBounds: bounds } = model;
    const dx = model.horizontalMove ? (2 * (x - bounds.x)) / bounds.width - 1 : 0;
    const dy = model.verticalMove ? (2 * (y - bounds.y)) / bounds.height - 1 : 0;
    model.x = limit(dx / this.__full);
    model.y = limit(dy / this.__full);
    model.viewAngle = directionOf(dx, dy);
    model.viewDistance = Math.min(Math.hypot(dx, dy), 1);
    if (model.viewDistance >= MIDDLE) model.angle = (model.viewAngle + 90) % 360; // listeners count from straight up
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
  override readonly __full = 0.4; // whoever listens to it moves the view or doesn't
  override readonly __events = GamepadCameraEvent;
  override initModel(position: string): CameraModel {
    return new CameraModel(position);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlCamera');
  }
}
