// The events that the gamepad sends to the game, and those between its own parts.
import { define, type uint } from '../../kernel/asc';
import { Event } from '../../playerglobal/events/Event';
import { KeyboardEvent } from '../../playerglobal/events/inputEvents';
import type { Rectangle } from '../../playerglobal/geom/Rectangle';
import { ButtonsState } from '../constants';
import type { BaseControl } from '../controls/BaseControl';

/** A key that a control sends. Games receive it like a real key, because it has the same event types. */
export class GamepadKeyboardEvent extends KeyboardEvent {
  constructor(
    type: string,
    keyCode: uint,
    readonly control: BaseControl | null = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable, 0, keyCode);
  }
  override clone(): GamepadKeyboardEvent {
    return new GamepadKeyboardEvent(this.type, this.keyCode, this.control, this.bubbles, this.cancelable);
  }
  static {
    define(this, 'com.velmorakit.events::GamepadKeyboardEvent');
  }
}

/** Returns the event type for a control's new state, which is one of `ButtonsState`. */
export function typeFor(
  { START, CHANGE, END }: { readonly START: string; readonly CHANGE: string; readonly END: string },
  buttonState: string,
): string {
  if (buttonState === ButtonsState.BUTTON_DOWN) return START;
  return buttonState === ButtonsState.BUTTON_UP ? END : CHANGE;
}

/** Sent when a stick is touched, moved or released. */
export class GamepadStickEvent extends Event {
  constructor(
    type: string,
    /** The stick's horizontal position, from -1 (left) to 1 (right). */
    readonly velocityX = Number.NaN,
    /** The stick's vertical position, from -1 (up) to 1 (down). */
    readonly velocityY = Number.NaN,
    /** The stick's direction in degrees, clockwise from straight up. */
    readonly angle = Number.NaN,
    readonly control: BaseControl | null = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }
  override clone(): GamepadStickEvent {
    const { type, velocityX, velocityY, angle, control, bubbles, cancelable } = this;
    const Same = this.constructor as typeof GamepadStickEvent;
    return new Same(type, velocityX, velocityY, angle, control, bubbles, cancelable);
  }
  static {
    define(this, 'com.velmorakit.events::GamepadStickEvent');
  }
}
export class GamepadJoystickEvent extends GamepadStickEvent {
  static readonly START = 'joystickStart';
  static override readonly CHANGE: string = 'joystickChange';
  static readonly END = 'joystickEnd';
  static {
    define(this, 'com.velmorakit.events::GamepadJoystickEvent');
  }
}
export class GamepadCameraEvent extends GamepadStickEvent {
  static readonly START = 'cameraStart';
  static override readonly CHANGE: string = 'cameraChange';
  static readonly END = 'cameraEnd';
  static {
    define(this, 'com.velmorakit.events::GamepadCameraEvent');
  }
}

export class GamepadRotateEvent extends Event {
  static readonly START = 'rotateStart';
  static override readonly CHANGE: string = 'rotateChange';
  static readonly END = 'rotateEnd';
  constructor(
    type: string,
    /** The wheel's angle in degrees, clockwise from its middle position. */
    readonly angle = Number.NaN,
    readonly control: BaseControl | null = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }
  override clone(): GamepadRotateEvent {
    return new GamepadRotateEvent(this.type, this.angle, this.control, this.bubbles, this.cancelable);
  }
  static {
    define(this, 'com.velmorakit.events::GamepadRotateEvent');
  }
}

export class GamepadEvent extends Event {
  static readonly VIEWPORT = 'viewport';
  constructor(
    type: string,
    /** The part of the stage that shows the game. */
    public data: Rectangle | null = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }
  override clone(): GamepadEvent {
    return new GamepadEvent(this.type, this.data, this.bubbles, this.cancelable);
  }
  static {
    define(this, 'com.velmorakit.events::GamepadEvent');
  }
}

/** Events between the gamepad's own parts, such as from a model to its component. The game doesn't receive them. */
export class EventsInternal extends Event {
  static readonly CONTROL_UPDATE = 'control_update';
  static readonly CONTROL_STATE_CHANGE = 'control_state_change';
  static readonly CONTROL_BUTTON_KEY_CHANGE = 'control_button_key_change';
  constructor(
    type: string,
    public result: unknown = null,
    bubbles = false,
    cancelable = false,
  ) {
    super(type, bubbles, cancelable);
  }
  override clone(): EventsInternal {
    return new EventsInternal(this.type, this.result, this.bubbles, this.cancelable);
  }
  static {
    define(this, 'com.velmorakit.base.events::EventsInternal');
  }
}
/** The `result` of `CONTROL_UPDATE` events. */
export interface ButtonUpdate {
  /** One of `ButtonsType`. */
  readonly type: string;
  /** One of `ButtonsState`. */
  readonly state: string;
}
