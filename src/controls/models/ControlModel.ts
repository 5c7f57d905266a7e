import { define, type int, type uint } from '../../kernel/asc';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { ButtonsState, ButtonsType, Position } from '../constants';
import { type ButtonUpdate, EventsInternal } from '../events/gamepadEvents';

/** The state of a control. The control writes it, the layout places it, and its look listens to it. */
export class ControlModel extends EventDispatcher {
  /** Where it is drawn, in pixels of the stage. */
  controlBounds = new Rectangle();
  /** Where a touch takes it. */
  controlHitArea = new Rectangle();
  controlScale = 1;
  /** The touch that holds it; -1: none. */
  touchPointID: int = -1;
  buttonState: string = ButtonsState.BUTTON_UP;
  /** It is the lowest control of its side. */
  isLower = false;
  /** Of a control with one key. */
  keyCode: uint = 0;
  readonly position: string;
  _enabled = true;
  _visible = true;
  constructor(position: string = Position.AUTO) {
    super();
    this.position = position === Position.AUTO ? Position.LEFT : position;
  }
  get enabled(): boolean {
    return this._enabled;
  }
  set enabled(value: boolean) {
    this._enabled = value;
    this.__tell(EventsInternal.CONTROL_STATE_CHANGE);
  }
  get visible(): boolean {
    return this._visible;
  }
  set visible(value: boolean) {
    this._visible = value;
    this.__tell(EventsInternal.CONTROL_STATE_CHANGE);
  }
  set controlBoundsY(y: number) {
    this.controlBounds.y = this.controlHitArea.y = y;
  }
  setButtonState(state: string): void {
    this.buttonState = state;
    this.__tell(EventsInternal.CONTROL_UPDATE, { type: ButtonsType.SINGLE_BUTTON, state });
  }
  __tell(type: string, result: ButtonUpdate | null = null): void {
    this.dispatchEvent(new EventsInternal(type, result));
  }
  static {
    define(this, 'com.velmorakit.models.controls::ControlModel');
  }
}
