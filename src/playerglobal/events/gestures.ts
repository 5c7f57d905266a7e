// Events of multi-touch gestures. The runtime never dispatches them, but programs can. Their coordinates are always 0.
import { as, define, toNumber } from '../../kernel/asc';
import { current } from '../native/now';
import { addUnbacked, constants } from '../native/utils/surface';
import { addAccessors, flag, number, text } from '../native/utils/values';
import { Event } from './Event';
import { HEAD } from './eventClass';

export const GesturePhase = constants('flash.events::GesturePhase', {
  BEGIN: 'begin',
  UPDATE: 'update',
  END: 'end',
  ALL: 'all',
});

/**
 * The order in these lists is the order in which `toString` prints the fields.
 */
const KEYS = ['ctrlKey', 'altKey', 'shiftKey'] as const;
const PLACE = ['localX', 'localY', 'stageX', 'stageY'] as const;

/**
 * Holds a phase and three key flags. The coordinates have no storage, so the constructor accepts
 * them only to keep its argument positions. Subclasses must override `clone`, as this one creates
 * a plain `GestureEvent`.
 */
export class GestureEvent extends Event {
  static readonly GESTURE_TWO_FINGER_TAP: string = 'gestureTwoFingerTap';
  /**
   * `declare` matters here: a real class field could create an own property on each instance and
   * hide the accessor that the static block puts on the prototype.
   */
  declare phase: string | null;
  declare ctrlKey: boolean;
  declare altKey: boolean;
  declare shiftKey: boolean;
  declare readonly localX: number;
  declare readonly localY: number;
  declare _phase: string | null;
  declare _ctrlKey: boolean;
  declare _altKey: boolean;
  declare _shiftKey: boolean;
  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    phase: string | null = null,
    localX = 0,
    localY = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ) {
    super(type, bubbles, cancelable);
    // The arguments are still converted, but the results are dropped, since `localX` and `localY`
    // are fixed at 0.
    toNumber(localX);
    toNumber(localY);
    // `Object.assign` writes by normal assignment, so the values pass through the accessors on the
    // prototype.
    Object.assign(this, { phase: as(phase, String), ctrlKey, altKey, shiftKey });
  }
  updateAfterEvent(): void {
    current.stage?.__frames.__updateAfterEvent();
  }
  override clone(): Event {
    const { type, bubbles, cancelable, phase, ctrlKey, altKey, shiftKey } = this;
    // The two zeros fill the places of `localX` and `localY`; without them, `ctrlKey` would arrive
    // as a coordinate.
    return new GestureEvent(type, bubbles, cancelable, phase, 0, 0, ctrlKey, altKey, shiftKey);
  }
  override toString(): string {
    return this.formatToString('GestureEvent', ...HEAD, 'phase', ...PLACE, ...KEYS);
  }
  static {
    // The static block runs once, while the class is being defined, so the accessors exist before
    // the first instance is constructed.
    addAccessors(this.prototype, { phase: text(null), ctrlKey: flag(), altKey: flag(), shiftKey: flag() });
    addUnbacked(this.prototype, {
      fixed: { localX: 0, localY: 0, stageX: 0, stageY: 0 },
      idle: { getStageX: [[], 0], getStageY: [[], 0] },
    });
    define(this, 'flash.events::GestureEvent');
  }
}

/**
 * Used by both `clone` and `toString`, so a name added here is copied and printed. `velocity`
 * isn't in the list and is therefore neither.
 */
const CHANGES = ['scaleX', 'scaleY', 'rotation', 'offsetX', 'offsetY'] as const;

export class TransformGestureEvent extends GestureEvent {
  static readonly GESTURE_ZOOM = 'gestureZoom';
  static readonly GESTURE_PAN = 'gesturePan';
  static readonly GESTURE_ROTATE = 'gestureRotate';
  static readonly GESTURE_DIRECTIONAL_TAP = 'gestureDirectionalTap';
  static readonly GESTURE_SWIPE = 'gestureSwipe';
  declare scaleX: number;
  declare scaleY: number;
  declare rotation: number;
  declare offsetX: number;
  declare offsetY: number;
  /** Not copied by `clone`. */
  declare velocity: number;
  declare _scaleX: number;
  declare _scaleY: number;
  declare _rotation: number;
  declare _offsetX: number;
  declare _offsetY: number;
  declare _velocity: number;
  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    phase: string | null = null,
    localX = 0,
    localY = 0,
    scaleX = 1,
    scaleY = 1,
    rotation = 0,
    offsetX = 0,
    offsetY = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ) {
    super(type, bubbles, cancelable, phase, localX, localY, ctrlKey, altKey, shiftKey);
    // `velocity` has no constructor parameter. It starts as NaN here, although its accessor is
    // declared with 0, and so it is NaN in a clone as well.
    Object.assign(this, { scaleX, scaleY, rotation, offsetX, offsetY, velocity: Number.NaN });
  }
  override clone(): Event {
    const { type, bubbles, cancelable, phase, ctrlKey, altKey, shiftKey } = this;
    // The copy starts with default changes, which the loop then overwrites: for an event with
    // `scaleX` 2, the constructor first sets 1, then the loop assigns 2. The key flags follow in
    // the same way, which avoids passing the whole argument list by position.
    const copy = new TransformGestureEvent(type, bubbles, cancelable, phase);
    for (const key of CHANGES) copy[key] = this[key];
    return Object.assign(copy, { ctrlKey, altKey, shiftKey });
  }
  override toString(): string {
    return this.formatToString('TransformGestureEvent', ...HEAD, 'phase', ...PLACE, ...CHANGES, ...KEYS);
  }
  static {
    // One description serves all six properties, so changing it affects each of them.
    const change = number(0);
    addAccessors(this.prototype, { scaleX: change, scaleY: change, rotation: change });
    addAccessors(this.prototype, { offsetX: change, offsetY: change, velocity: change });
    define(this, 'flash.events::TransformGestureEvent');
  }
}

export class PressAndTapGestureEvent extends GestureEvent {
  static readonly GESTURE_PRESS_AND_TAP = 'gesturePressAndTap';
  constructor(
    type: string,
    bubbles = true,
    cancelable = false,
    phase: string | null = null,
    localX = 0,
    localY = 0,
    tapLocalX = 0,
    tapLocalY = 0,
    ctrlKey = false,
    altKey = false,
    shiftKey = false,
  ) {
    super(type, bubbles, cancelable, phase, localX, localY, ctrlKey, altKey, shiftKey);
    // Like the first two coordinates, these are converted and then dropped.
    toNumber(tapLocalX);
    toNumber(tapLocalY);
  }
  override clone(): Event {
    const { type, bubbles, cancelable, phase, ctrlKey, altKey, shiftKey } = this;
    // Four zeros stand for the two positions, so that `ctrlKey` arrives as the ninth argument.
    return new PressAndTapGestureEvent(type, bubbles, cancelable, phase, 0, 0, 0, 0, ctrlKey, altKey, shiftKey);
  }
  override toString(): string {
    // Unlike `PLACE`, this list has the tap position instead of the stage coordinates.
    const place = ['localX', 'localY', 'tapLocalX', 'tapLocalY'];
    return this.formatToString('PressAndTapGestureEvent', ...HEAD, 'phase', ...place, ...KEYS);
  }
  static {
    addUnbacked(this.prototype, {
      fixed: { tapLocalX: 0, tapLocalY: 0, tapStageX: 0, tapStageY: 0 },
      idle: { getTapStageX: [[], 0], getTapStageY: [[], 0] },
    });
    define(this, 'flash.events::PressAndTapGestureEvent');
  }
}
