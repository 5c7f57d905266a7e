// Events of the mouse, touches, keys, menus and timers. The engine reuses event objects: it takes one from the pool of
// its class, by `MouseEvent.__pool.get().__init(MouseEvent.CLICK)`, sets fields such as `_localX`, dispatches the event
// and returns it to the pool.

import { define, type int, strict, type uint } from '../../kernel/asc';
import type { Named } from '../../kernel/named';
import type { DisplayObject } from '../display/DisplayObject';
import type { InteractiveObject } from '../display/InteractiveObject';
import { Point } from '../geom/Point';
import { current } from '../native/now';
import { constants } from '../native/utils/surface';
import { flag, integer, number, object, readOnly, text, unsigned, variable } from '../native/utils/values';
import { ByteArray } from '../utils/ByteArray';
import { Event } from './Event';
import { eventClass, HEAD_AND_PHASE } from './eventClass';

/**
 * A name is enough here, so `InteractiveObject` is imported only as a type. `ByteArray` is
 * imported as a value as well, because `getSamples` passes the class itself to `strict`.
 */
const interactiveObject: Named<InteractiveObject> = { name: 'flash.display::InteractiveObject' };
const byteArray: Named<ByteArray> = { name: 'flash.utils::ByteArray' };

/** An event whose listeners can call `updateAfterEvent` to draw the stage immediately. */
class PromptEvent extends Event {
  updateAfterEvent(): void {
    // Without a current stage, the call does nothing.
    current.stage?.__frames.__updateAfterEvent();
  }
  static {
    define(this, 'flash.__native.events::PromptEvent');
  }
}

/**
 * A single scratch point for all events with a position, so that reading a coordinate creates no
 * object. Its content is valid only until the next coordinate is read, from whichever event.
 */
const point = new Point();

/** An event with a position in the coordinates of its target. */
class PlacedEvent extends PromptEvent {
  /**
   * Only declared here: the subclasses bring the field with their `localX` parameter. The engine
   * can also write to it directly.
   */
  declare _localX: number;
  declare _localY: number;
  /** The value of `clickCount`, which only mouse events have. */
  declare _clickCount: int;
  /**
   * Nothing is cached, so the same event gives different stage coordinates as `_target` or the
   * local position changes.
   */
  get stageX(): number {
    return this.__getStageX();
  }
  get stageY(): number {
    return this.__getStageY();
  }
  __getStageX(): number {
    // The number is read from the shared point at once, before another call can overwrite it.
    return this.__getStagePoint().x;
  }
  __getStageY(): number {
    return this.__getStagePoint().y;
  }
  /**
   * Returns the position in stage coordinates, or (0, 0) if the current target isn't a display object. The returned
   * point is reused by the next call.
   */
  __getStagePoint(): Point {
    point.__setTo(this._localX, this._localY);
    // The sum tests both coordinates in one step, because NaN plus any number is NaN: with
    // `_localX` 1 and `_localY` NaN, both results are NaN. This comes before the look at the
    // target, so an event without a position gives NaN even if it has no target.
    if (Number.isNaN(point.x + point.y)) return point.__setTo(Number.NaN, Number.NaN);
    // The cast checks nothing. The target can be any dispatcher, which is why the next line tests
    // for the method before it calls it.
    const target = this._target as DisplayObject | null;
    // The point is both source and result, so `__localToGlobal` has to work in place. For a target
    // that adds (10, 20), the local position (1, 2) becomes (11, 22).
    return target?.__localToGlobal ? target.__localToGlobal(point, point) : point.__identity();
  }
  static {
    define(this, 'flash.__native.events::PlacedEvent');
  }
}

/** An event of a finger or a pen. The special data of pens (samples and buttons) isn't supported. */
class ToolEvent extends PlacedEvent {
  /**
   * The buffer must pass the type check, but nothing is written to it, and the result of 0 reports
   * no samples.
   */
  getSamples(buffer: ByteArray, _append = false): uint {
    strict(buffer, ByteArray);
    return 0;
  }
  isToolButtonDown(_index: int): boolean {
    return false;
  }
  static {
    define(this, 'flash.__native.events::ToolEvent');
  }
}

/**
 * The position defaults to NaN, so `stageX` and `stageY` are NaN until both local coordinates are
 * set. The fields under `others` can't be passed to the constructor, aren't copied by `clone`, and
 * are reset when the event returns to the pool. `prints` is spelled out because `stageX` and
 * `stageY` are getters and not parameters; a new parameter must be added there to appear in the
 * text.
 */
export const MouseEvent = eventClass('flash.events::MouseEvent', PlacedEvent, {
  constants: {
    CLICK: 'click',
    CONTEXT_MENU: 'contextMenu',
    DOUBLE_CLICK: 'doubleClick',
    MIDDLE_CLICK: 'middleClick',
    MIDDLE_MOUSE_DOWN: 'middleMouseDown',
    MIDDLE_MOUSE_UP: 'middleMouseUp',
    MOUSE_DOWN: 'mouseDown',
    MOUSE_MOVE: 'mouseMove',
    MOUSE_OUT: 'mouseOut',
    MOUSE_OVER: 'mouseOver',
    MOUSE_UP: 'mouseUp',
    MOUSE_WHEEL: 'mouseWheel',
    RELEASE_OUTSIDE: 'releaseOutside',
    RIGHT_CLICK: 'rightClick',
    RIGHT_MOUSE_DOWN: 'rightMouseDown',
    RIGHT_MOUSE_UP: 'rightMouseUp',
    ROLL_OUT: 'rollOut',
    ROLL_OVER: 'rollOver',
  },
  bubbles: true,
  parameters: [
    { localX: number(Number.NaN) },
    { localY: number(Number.NaN) },
    { relatedObject: object(interactiveObject) },
    { ctrlKey: flag() },
    { altKey: flag() },
    { shiftKey: flag() },
    { buttonDown: flag() },
    { delta: integer(0) },
    { commandKey: flag() },
    { controlKey: flag() },
    { clickCount: readOnly(integer(0)) },
  ],
  others: { movementX: number(0), movementY: number(0), isRelatedObjectInaccessible: flag() },
  head: HEAD_AND_PHASE,
  prints: [
    ...(['localX', 'localY', 'stageX', 'stageY', 'relatedObject', 'ctrlKey', 'altKey', 'shiftKey'] as const),
    ...(['buttonDown', 'delta', 'commandKey', 'controlKey', 'clickCount'] as const),
  ],
});
/**
 * `eventClass` returns a value, which alone gives no type name. This alias lets the same name
 * serve as the constructor and as the type of its instances.
 */
export type MouseEvent = InstanceType<typeof MouseEvent>;

/**
 * The ID and the primary flag come before the position, so `localX` is the sixth argument here,
 * but the fourth of `MouseEvent`. `_samples` is a constructor parameter and thus passed on by
 * `clone`, but it is left out of `prints` and so doesn't appear in the text.
 */
export const TouchEvent = eventClass('flash.events::TouchEvent', ToolEvent, {
  constants: {
    PROXIMITY_BEGIN: 'proximityBegin',
    PROXIMITY_END: 'proximityEnd',
    PROXIMITY_MOVE: 'proximityMove',
    PROXIMITY_OUT: 'proximityOut',
    PROXIMITY_OVER: 'proximityOver',
    PROXIMITY_ROLL_OUT: 'proximityRollOut',
    PROXIMITY_ROLL_OVER: 'proximityRollOver',
    TOUCH_BEGIN: 'touchBegin',
    TOUCH_END: 'touchEnd',
    TOUCH_MOVE: 'touchMove',
    TOUCH_OUT: 'touchOut',
    TOUCH_OVER: 'touchOver',
    TOUCH_ROLL_OUT: 'touchRollOut',
    TOUCH_ROLL_OVER: 'touchRollOver',
    TOUCH_TAP: 'touchTap',
  },
  bubbles: true,
  parameters: [
    { touchPointID: integer(0) },
    { isPrimaryTouchPoint: flag() },
    { localX: number(Number.NaN) },
    { localY: number(Number.NaN) },
    { sizeX: number(Number.NaN) },
    { sizeY: number(Number.NaN) },
    { pressure: number(Number.NaN) },
    { relatedObject: variable(object(interactiveObject)) },
    { ctrlKey: flag() },
    { altKey: flag() },
    { shiftKey: flag() },
    { commandKey: flag() },
    { controlKey: flag() },
    { timestamp: number(Number.NaN) },
    { touchIntent: text(null) },
    { _samples: variable(object(byteArray)) },
    { isTouchPointCanceled: flag() },
  ],
  others: { isRelatedObjectInaccessible: flag() },
  head: HEAD_AND_PHASE,
  prints: [
    ...(['touchPointID', 'isPrimaryTouchPoint', 'localX', 'localY', 'stageX', 'stageY', 'sizeX', 'sizeY'] as const),
    ...(['pressure', 'relatedObject', 'ctrlKey', 'altKey', 'shiftKey', 'commandKey', 'controlKey'] as const),
    ...(['timestamp', 'touchIntent', 'isTouchPointCanceled'] as const),
  ],
});
export type TouchEvent = InstanceType<typeof TouchEvent>;

/**
 * An event created without an intent has a `touchIntent` of null, not `UNKNOWN`.
 */
export const TouchEventIntent = constants('flash.events::TouchEventIntent', {
  ERASER: 'eraser',
  PEN: 'pen',
  UNKNOWN: 'unknown',
});

/**
 * The codes are unsigned 32-bit integers, so a `keyCode` of -1 is stored as 4294967295. Without
 * `prints`, the text lists the parameters in their order here.
 */
export const KeyboardEvent = eventClass('flash.events::KeyboardEvent', PromptEvent, {
  constants: { KEY_DOWN: 'keyDown', KEY_UP: 'keyUp' },
  bubbles: true,
  parameters: [
    { charCode: unsigned(0) },
    { keyCode: unsigned(0) },
    { keyLocation: unsigned(0) },
    { ctrlKey: flag() },
    { altKey: flag() },
    { shiftKey: flag() },
  ],
  head: HEAD_AND_PHASE,
});
export type KeyboardEvent = InstanceType<typeof KeyboardEvent>;

/**
 * Also a base for other event classes, whose own arguments follow `text`. A parameter added here
 * would shift the arguments of those classes.
 */
export const TextEvent = eventClass('flash.events::TextEvent', Event, {
  constants: { LINK: 'link', TEXT_INPUT: 'textInput' },
  parameters: [{ text: text('') }],
  head: HEAD_AND_PHASE,
});
export type TextEvent = InstanceType<typeof TextEvent>;

/**
 * `isRelatedObjectInaccessible` is under `others`, so it is neither printed nor copied by `clone`.
 */
export const FocusEvent = eventClass('flash.events::FocusEvent', Event, {
  constants: {
    FOCUS_IN: 'focusIn',
    FOCUS_OUT: 'focusOut',
    KEY_FOCUS_CHANGE: 'keyFocusChange',
    MOUSE_FOCUS_CHANGE: 'mouseFocusChange',
  },
  bubbles: true,
  parameters: [
    { relatedObject: variable(object(interactiveObject)) },
    { shiftKey: variable(flag()) },
    { keyCode: variable(unsigned(0)) },
    { direction: variable(text('none')) },
  ],
  others: { isRelatedObjectInaccessible: variable(flag()) },
  head: HEAD_AND_PHASE,
});
export type FocusEvent = InstanceType<typeof FocusEvent>;

/**
 * Adds no parameters, so its text consists of the fields in `head` alone. `updateAfterEvent` comes
 * from `PromptEvent`.
 */
export const TimerEvent = eventClass('flash.events::TimerEvent', PromptEvent, {
  constants: { TIMER: 'timer', TIMER_COMPLETE: 'timerComplete' },
  head: HEAD_AND_PHASE,
});
export type TimerEvent = InstanceType<typeof TimerEvent>;

/** Dispatched when a context menu has opened or when one of its items was selected. */
export const ContextMenuEvent = eventClass('flash.events::ContextMenuEvent', Event, {
  constants: { MENU_ITEM_SELECT: 'menuItemSelect', MENU_SELECT: 'menuSelect' },
  parameters: [
    { mouseTarget: variable(object(interactiveObject)) },
    { contextMenuOwner: variable(object(interactiveObject)) },
  ],
  others: { isMouseTargetInaccessible: variable(flag()) },
  head: HEAD_AND_PHASE,
});
