import { define, type int, type uint } from '../../kernel/asc';
import { EventDispatcher } from '../../playerglobal/events/EventDispatcher';
import { Rectangle } from '../../playerglobal/geom/Rectangle';
import { ButtonsState, ButtonsType, Position } from '../constants';
import { type ButtonUpdate, EventsInternal } from '../events/gamepadEvents';

/**
 * The state of a control. The control and the layout change it, and the component that draws the control listens to it.
 */
export class ControlModel extends EventDispatcher {
  /** Where the layout has placed the control, in pixels of the stage. */
  controlBounds = new Rectangle();
  /** Where a stick or wheel is shown while a finger holds it, in pixels of the stage. Null: at `controlBounds`. */
  heldBounds: Rectangle | null = null;
  /** The hit area for touches, in pixels of the stage. */
  controlHitArea = new Rectangle();
  controlScale = 1;
  /** The id of the touch that holds the control. -1: none. */
  touchPointID: int = -1;
  buttonState: string = ButtonsState.BUTTON_UP;
  /** True for the lowest control of its side. */
  isLower = false;
  /** The code of the control's key, if it sends only one. */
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
    this.__notify(EventsInternal.CONTROL_STATE_CHANGE);
  }
  get visible(): boolean {
    return this._visible;
  }
  set visible(value: boolean) {
    this._visible = value;
    this.__notify(EventsInternal.CONTROL_STATE_CHANGE);
  }
  get shownBounds(): Rectangle {
    return this.heldBounds ?? this.controlBounds;
  }
  set controlBoundsY(y: number) {
    this.controlBounds.y = this.controlHitArea.y = y;
  }
  setButtonState(state: string): void {
    this.buttonState = state;
    this.__notify(EventsInternal.CONTROL_UPDATE, { type: ButtonsType.SINGLE_BUTTON, state });
  }
  __notify(type: string, result: ButtonUpdate | null = null): void {
    this.dispatchEvent(new EventsInternal(type, result));
  }
  static {
    define(this, 'com.velmorakit.models.controls::ControlModel');
  }
}
