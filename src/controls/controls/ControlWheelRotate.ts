import { define, type int } from '../../kernel/asc';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { Keyboard } from '../../playerglobal/ui/Keyboard';
import { ButtonsState, ControlType, Position } from '../constants';
import { GamepadEventsDispatcher } from '../events/GamepadEventsDispatcher';
import { GamepadRotateEvent, typeFor } from '../events/gamepadEvents';
import { WheelRotateModel } from '../models/stickModels';
import { BaseControl } from './BaseControl';
import { Easing } from './Easing';
import { ArrowKey } from './heldKeys';

/** How far the wheel can turn to each side, in degrees. */
const MAX_ANGLE = 90;
/** While the wheel is turned by at most this angle, in degrees, it holds no arrow key. */
const DEAD_ZONE = 35;
const limit = (angle: number): number => Math.min(Math.max(angle, -MAX_ANGLE), MAX_ANGLE);
/** Returns the equivalent angle between -180 and 180 degrees. */
const nearest = (degrees: number): number => degrees - 360 * Math.round(degrees / 360);

/** A steering wheel. It moves to the finger that touches it, and that finger then turns it about its centre. */
export class ControlWheelRotate extends BaseControl {
  declare readonly model: WheelRotateModel;
  override readonly controlType = ControlType.WHEEL_ROTATE;
  readonly __arrow = new ArrowKey(this);
  readonly __easing: Easing;
  /** The direction from the wheel's centre to the finger, in degrees clockwise from the right. */
  __direction = 0;
  /** How far the finger has turned the wheel, in degrees. May exceed the wheel's limits. */
  __turned = 0;
  /** True while the player turns this wheel of the on-screen gamepad with a finger. */
  _fromGamepad = false;
  constructor(
    position = 'auto',
    /** True: the wheel turns back to the middle when it is released. */
    readonly _reset = true,
    /** True: the wheel sends arrow keys instead of `GamepadRotateEvent`. */
    readonly _arrowsMode = false,
    id?: int,
  ) {
    super(position, id);
    const { model } = this;
    this.__easing = new Easing(
      () => ({ shown: model.viewAngle, real: model.angle }),
      (angle) => {
        model.viewAngle = angle;
        model.setButtonState(ButtonsState.BUTTON_CANGED);
        if (_arrowsMode) this.__sendArrow();
      },
    );
  }
  override initModel(position: string): WheelRotateModel {
    return new WheelRotateModel(position);
  }
  get angle(): int {
    return this._fromGamepad ? this.model.angle | 0 : 0;
  }
  /** Turns the wheel to an angle in degrees. Has no effect while it is touched, or if it turns back by itself. */
  set angle(value: int) {
    if (!this._reset && !this._fromGamepad) this.__turn(limit(value | 0));
  }
  __turn(angle: number): void {
    this.model.angle = angle;
    this.__easing.start();
  }
  /** Does nothing: a touch that turns the wheel continues when the wheel is hidden or disabled. */
  override __onDisabled(): void {}

  override onMouseDown(x: number, y: number, touchID: int): void {
    super.onMouseDown(x, y, touchID);
    this.updateWheelPosition(x, y);
    this.__direction = this.__directionOf(x, y);
    this.__turned = this.model.viewAngle;
    this.model.setButtonState(ButtonsState.BUTTON_DOWN);
    this.sendButtonEvent();
    this._fromGamepad = true;
  }
  override onMouseMove(x: number, y: number, _touchID: int): void {
    const direction = this.__directionOf(x, y);
    this.__turned += nearest(direction - this.__direction);
    this.__direction = direction;
    this.__turn(limit(this.__turned));
    this.model.setButtonState(ButtonsState.BUTTON_CANGED);
    this.sendButtonEvent();
  }
  override onMouseUp(x: number, y: number, touchID: int): void {
    super.onMouseUp(x, y, touchID);
    const { model } = this;
    model.heldBounds = null;
    if (this._reset) model.angle = model.viewAngle = 0;
    this._fromGamepad = false;
    model.setButtonState(ButtonsState.BUTTON_UP);
    this.sendButtonEvent();
  }
  /**
   * Moves the wheel so that the finger is on its upper part. Horizontally, the wheel is kept within the hit area. If it
   * turns back when it is released (`_reset`), up to a third of it may extend beyond that area.
   */
  updateWheelPosition(x: number, y: number): void {
    const { model } = this;
    const { controlHitArea: area } = model;
    const { width, height } = model.controlBounds;
    let left = x - width / 2;
    if (this._reset) {
      left = Math.max(left, area.x - (model.position === Position.LEFT ? 0 : width / 4));
      left = Math.min(left, area.right - width / 1.5);
    } else {
      if (left - width / 2 < area.x) left = area.x;
      left = Math.min(left, area.right - width);
    }
    model.heldBounds = new Rectangle(left, y - height * (this._reset ? 0.25 : 0.33), width, height);
  }
  __directionOf(x: number, y: number): number {
    const { shownBounds: bounds } = this.model;
    return (Math.atan2(y - bounds.y - bounds.height / 2, x - bounds.x - bounds.width / 2) * 180) / Math.PI;
  }
  sendButtonEvent(): void {
    const { angle, buttonState } = this.model;
    if (this._arrowsMode) {
      this.__sendArrow();
      return;
    }
    const type = typeFor(GamepadRotateEvent, buttonState);
    GamepadEventsDispatcher.sendEvent(new GamepadRotateEvent(type, this._fromGamepad ? angle : 0, this));
  }
  /** Presses and releases arrow keys to match the angle that is shown. */
  __sendArrow(): void {
    const { viewAngle } = this.model;
    if (!this._fromGamepad || Math.abs(viewAngle) <= DEAD_ZONE) this.__arrow.release();
    else this.__arrow.hold(viewAngle > 0 ? Keyboard.RIGHT : Keyboard.LEFT);
  }
  static {
    define(this, 'com.velmorakit.controls::ControlWheelRotate');
  }
}
