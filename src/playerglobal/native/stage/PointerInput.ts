import { clock, type int } from '../../../kernel/asc';
import type { InteractiveObject } from '../../display/InteractiveObject';
import { Sprite } from '../../display/Sprite';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { MouseEvent, type TouchEvent } from '../../events/inputEvents';
import { Point } from '../../geom/Point';
import { Capabilities } from '../../system/Capabilities';
import { Mouse } from '../../ui/Mouse';
import { findStage } from '../display/masks';
import { hooks } from '../hooks';
import { debugFlags } from '../now';
import { moveFocus } from './focus';
import { Hover } from './Hover';
import { isTextInput } from './pageInput';
import type { StagePage } from './StagePage';

/** A mouse event of the page, or a touch that acts as one. */
export interface PagePointer {
  readonly type: string;
  readonly isTouch?: boolean;
  readonly target: EventTarget | null;
  readonly pageX: number;
  readonly pageY: number;
  readonly button?: int;
  /** The buttons that are pressed now, one bit for each. */
  readonly buttons?: int;
  readonly movementX?: number;
  readonly movementY?: number;
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly shiftKey: boolean;
}

/** The release of the pressed buttons, for which the page sends no event. */
const FORCED_RELEASE: PagePointer = {
  type: 'mouseup',
  target: null,
  pageX: 0,
  pageY: 0,
  ctrlKey: false,
  altKey: false,
  shiftKey: false,
};
/** The x and y of the pointer, in canvas pixels, while "mouseOut" is dispatched because it has left the canvas. */
const OUTSIDE = -10_000;
/** The least `delta` of a wheel event in either direction. Smaller movements are raised to it. */
const MIN_WHEEL_DELTA = 3;
/** In milliseconds. A wheel event that follows the last one within this time is ignored. */
const MIN_WHEEL_INTERVAL = 1;
const WHEEL_DELTA_PER_NOTCH = 120;
/** Returns the bit that represents the event's `button` in `buttons`. */
const bitOf = ({ button = 0 }: PagePointer): int => [1, 4, 2, 8, 16][button] ?? 1;

/**
 * Returns the `delta` of the application's wheel event, which is above 0 if the wheel was turned upwards. It is the
 * number of notches if the browser reports that (`wheelDelta` or `detail`), else the length in `deltaY`.
 */
function readWheel({ deltaY, detail, wheelDelta }: WheelEvent & { wheelDelta?: number }): int {
  let delta = Math.trunc(-deltaY || 0);
  if (wheelDelta) delta = Math.trunc(wheelDelta / WHEEL_DELTA_PER_NOTCH);
  else if (detail) delta = Math.trunc(-detail);
  return delta && Math.abs(delta) < MIN_WHEEL_DELTA ? Math.sign(delta) * MIN_WHEEL_DELTA : delta;
}

/** Takes the keyboard focus from other elements of the page. Called when the element `pressed` of the stage is pressed. */
function takePageFocus(pressed: EventTarget | null): void {
  if (!document.hasFocus()) window.focus();
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement && activeElement !== document.body && !isTextInput(pressed))
    activeElement.blur();
}

/** Dispatches the page's mouse events to the objects under the pointer. The first finger acts as a mouse, too. */
export class PointerInput {
  /**
   * A press counts as part of a double or triple click if it follows the last press within this time (in milliseconds)
   * and lies within this distance of the first press (in stage pixels).
   */
  static readonly CLICK_COUNT_INTERVAL = 500;
  static readonly CLICK_COUNT_DISTANCE = 32;

  /** False while the pointer is over an element of the page outside of the stage. */
  private isOverStage = true;
  /** True while the pointer is over the canvas. */
  private isOverCanvas = false;
  /** The pressed buttons whose press began on the canvas, one bit for each. */
  private pressed: int = 0;
  /** The object that was last pressed, and when. */
  private pressedObject: InteractiveObject | null = null;
  private pressTime = 0;
  private lastWheelTime = 0;
  /** 1 for a simple press, 2 for the second one of a double click, and so on. */
  private clickCount: int = 1;
  /** The position of the press with the `clickCount` 1, in stage pixels. */
  private readonly firstPress = new Point();
  private readonly hover = new Hover(this);
  constructor(
    private readonly stage: Stage,
    private readonly stagePage: StagePage,
  ) {}

  /**
   * True if the stage reacts to the mouse: while the pointer is over the stage or holds a button that was pressed there,
   * and always on phones.
   */
  get __isActive(): boolean {
    return this.isOverStage || this.pressed !== 0 || Capabilities.CONSTS.mobile;
  }

  // finding the target of an event

  /**
   * Returns the object at the event's position that receives mouse events, else the stage. `known`: this object, if the
   * caller knows it already. Converts the event's position from canvas pixels to the coordinates of the object.
   */
  __aim(event: MouseEvent | TouchEvent, known: InteractiveObject | null): InteractiveObject {
    const found = known ? null : this.stage.__internal.__findTarget(event._localX, event._localY);
    const target = known ?? (found?.__external as InteractiveObject | undefined) ?? this.stage;
    this.convertPosition(event, target);
    return target;
  }
  /**
   * Converts the event's position from canvas pixels to the target's coordinates. If a listener has removed the target
   * from the stage, the target's matrix doesn't contain the scale of the stage, which is then applied first.
   */
  private convertPosition(event: MouseEvent | TouchEvent, target: InteractiveObject): void {
    const place = Point.__pool.get().__setTo(event._localX, event._localY);
    if (!findStage(target.__internal)) this.stage.__transform__invert._matrix.__transformPointInPlace(place);
    target.__globalToLocal__world(place, place);
    event._localX = place.x;
    event._localY = place.y;
    Point.__pool.release(place);
  }
  /** Sets the event's position to that of the pointer, in the target's coordinates. */
  __placeAtPointer(event: MouseEvent, target: InteractiveObject): void {
    event._localX = this.stage.__canvasMouse.x;
    event._localY = this.stage.__canvasMouse.y;
    this.convertPosition(event, target);
  }

  // handling events of the page

  private setPosition(x: number, y: number): void {
    const { __canvasMouse, __stageMouse, __transform__invert } = this.stage;
    __canvasMouse.__setTo(x, y);
    __transform__invert._matrix.__transformPointInPlace(__stageMouse.__setTo(x, y)).__validate();
  }
  /** Called when the pointer moves to another element of the page, and before each touch. */
  __onElementChange({ target }: { readonly target: EventTarget | null }): void {
    this.isOverStage = this.stagePage.__contains(target);
    Mouse.__applyCursorStyle();
    if (this.__isActive && document.hasFocus() && !isTextInput(document.activeElement)) window.focus();
  }
  /**
   * Dispatches an event of the page to the object under the pointer and returns that object, or null if nothing was
   * dispatched.
   */
  __onMouseEvent(page: PagePointer): InteractiveObject | null {
    if (!this.__isActive) return null;
    if (debugFlags.renderDebug && page.type !== 'contextmenu') return null;
    const place = this.stagePage.__getCanvasMouseFromEvent(page);
    const isMoved = !place.__equals(this.stage.__canvasMouse);
    this.setPosition(place.x, place.y);
    switch (page.type) {
      case 'mousedown':
        return this.press(page);
      case 'mouseup':
        return this.release(page);
      case 'mousemove':
        return this.move(page, isMoved);
      case 'mouseleave':
        return this.isOverCanvas ? this.leave(page) : null;
      case 'contextmenu':
        return this.dispatch(page, MouseEvent.CONTEXT_MENU);
      default:
        return this.turnWheel(page as WheelEvent);
    }
  }
  private press(page: PagePointer): InteractiveObject {
    takePageFocus(page.target);
    this.pressed = (this.pressed & (page.buttons ?? 0)) | bitOf(page);
    this.isOverCanvas = true;
    Mouse.__applyCursorStyle();
    // a touch begins at a new position without a "mousemove" event, so a dragged sprite has to be moved there now
    Sprite.__updateDragObject(false);
    return this.dispatch(page, page.button ? MouseEvent.RIGHT_MOUSE_DOWN : MouseEvent.MOUSE_DOWN);
  }
  private release(page: PagePointer): InteractiveObject | null {
    if (!this.pressed) return null;
    this.pressed &= (page.buttons ?? 0) & ~bitOf(page);
    Mouse.__applyCursorStyle();
    const target = this.dispatch(page, page.button ? MouseEvent.RIGHT_MOUSE_UP : MouseEvent.MOUSE_UP);
    if (!this.isOverCanvas && !this.pressed) this.dispatchOut(page, target);
    return target;
  }
  private move(page: PagePointer, hasMoved: boolean): InteractiveObject | null {
    const { x, y } = this.stage.__canvasMouse;
    const isInside = x >= 0 && y >= 0 && x <= this.stagePage.__viewportWidth && y <= this.stagePage.__viewportHeight;
    const isMoved = isInside && hasMoved;
    // before the hit test, because the dragged sprite may now be under the pointer
    if (isMoved) Sprite.__updateDragObject(false);
    let target: InteractiveObject | null = null;
    if (isInside && !this.isOverCanvas) {
      this.isOverCanvas = true;
      target = this.dispatch(page, MouseEvent.MOUSE_OVER);
    } else if (!isInside && this.isOverCanvas) target = this.leave(page);
    return isMoved ? this.dispatch(page, MouseEvent.MOUSE_MOVE, target) : target;
  }
  /**
   * Called when the pointer leaves the canvas. Dispatches "mouseOut" to the object that was under it. While a button is
   * pressed, this is postponed until the button is released.
   */
  private leave(page: PagePointer): InteractiveObject | null {
    this.isOverCanvas = false;
    this.stage.dispatchEvent(new Event(Event.MOUSE_LEAVE));
    return this.pressed ? null : this.dispatchOut(page);
  }
  private dispatchOut(page: PagePointer, target: InteractiveObject | null = null): InteractiveObject {
    const { x, y } = this.stage.__canvasMouse;
    this.setPosition(OUTSIDE, OUTSIDE);
    const found = this.dispatch(page, MouseEvent.MOUSE_OUT, target);
    this.setPosition(x, y);
    return found;
  }
  private turnWheel(page: WheelEvent): InteractiveObject | null {
    const now = clock.now();
    const delta = readWheel(page);
    if (!delta || now - this.lastWheelTime <= MIN_WHEEL_INTERVAL) return null;
    this.lastWheelTime = now;
    return this.dispatch(page, MouseEvent.MOUSE_WHEEL, null, delta);
  }
  /** Releases the pressed buttons when the page won't send a "mouseup" event for them. */
  __forceMouseUp(): void {
    this.release(FORCED_RELEASE);
  }

  // dispatching events to the application

  /**
   * Dispatches an event at the pointer's position. `knownTarget`: the target of the previous event, if the same event of
   * the page caused both.
   */
  private dispatch(
    page: PagePointer,
    type: string,
    knownTarget: InteractiveObject | null = null,
    delta: int = 0,
  ): InteractiveObject {
    const event = MouseEvent.__pool.get().__init(type);
    event._localX = this.stage.__canvasMouse.x;
    event._localY = this.stage.__canvasMouse.y;
    event.ctrlKey = page.ctrlKey;
    event.altKey = page.altKey;
    event.shiftKey = page.shiftKey;
    event.buttonDown = (this.pressed & 1) !== 0;
    event.delta = delta;
    event.movementX = page.movementX ?? 0;
    event.movementY = page.movementY ?? 0;
    event._base = page as unknown as globalThis.Event;
    const target = this.__aim(event, knownTarget);
    this.processMouseEvent(target, event, page.isTouch ?? false);
    MouseEvent.__pool.release(event);
    return target;
  }
  private processMouseEvent(target: InteractiveObject, event: MouseEvent, isTouch: boolean): void {
    const type = event._type;
    const isPress = type === MouseEvent.MOUSE_DOWN;
    const isRelease = type === MouseEvent.MOUSE_UP && this.isOverCanvas;
    // done even if the pointer hasn't moved, because another object may have moved under it
    if (isPress || isRelease || type === MouseEvent.MOUSE_MOVE || type === MouseEvent.MOUSE_OUT)
      this.hover.__processMouseHovering(target, event);
    if (isPress) {
      this.countClick(target);
      moveFocus(this.stage, target === this.stage ? null : target, true);
    }
    if (type.endsWith('Down') || type.endsWith('Up')) event._clickCount = this.clickCount;
    target.__dispatchMouse(event);
    if (type === MouseEvent.MOUSE_UP) {
      this.click(target, event);
      if (isTouch) this.hover.__processMouseHovering(null, event);
    } else if (type === MouseEvent.CONTEXT_MENU) {
      this.dispatchDerived(this.stage, MouseEvent.RIGHT_CLICK, event);
      hooks.menus?.show(target, event);
    }
  }
  private countClick(target: InteractiveObject): void {
    const now = clock.now();
    const isNext =
      target === this.pressedObject &&
      now - this.pressTime < PointerInput.CLICK_COUNT_INTERVAL &&
      Point.distance(this.stage.__stageMouse, this.firstPress) < PointerInput.CLICK_COUNT_DISTANCE;
    this.clickCount = isNext ? this.clickCount + 1 : 1;
    this.pressedObject = target;
    this.pressTime = now;
    if (!isNext) this.firstPress.__copyFrom(this.stage.__stageMouse);
  }
  private click(target: InteractiveObject, event: MouseEvent): void {
    const pressed = this.pressedObject;
    if (target !== pressed) {
      if (pressed) this.dispatchDerived(pressed, MouseEvent.RELEASE_OUTSIDE, event);
      return;
    }
    this.dispatchDerived(target, MouseEvent.CLICK, event);
    if (target._doubleClickEnabled && this.clickCount % 2 === 0)
      this.dispatchDerived(target, MouseEvent.DOUBLE_CLICK, event);
  }
  private dispatchDerived(target: InteractiveObject, type: string, from: MouseEvent): void {
    const event = MouseEvent.__pool.get().__init(type);
    this.__placeAtPointer(event, target);
    event.ctrlKey = from.ctrlKey;
    event.altKey = from.altKey;
    event.shiftKey = from.shiftKey;
    target.__dispatchMouse(event);
    MouseEvent.__pool.release(event);
  }
}
