import type { int } from '../../../kernel/asc';
import type { InteractiveObject } from '../../display/InteractiveObject';
import type { Stage } from '../../display/Stage';
import { TouchEvent, TouchEventIntent } from '../../events/inputEvents';
import { Multitouch } from '../../ui/Multitouch';
import { MultitouchInputMode } from '../../ui/MultitouchInputMode';
import { getTimer } from '../../utils/functions';
import { hooks } from '../hooks';
import type { PagePointer, PointerInput } from './PointerInput';
import type { StagePage } from './StagePage';

type PageTouchEvent = globalThis.TouchEvent;

const TYPES: Readonly<Record<string, { touch: string; mouse: string }>> = {
  touchstart: { touch: TouchEvent.TOUCH_BEGIN, mouse: 'mousedown' },
  touchmove: { touch: TouchEvent.TOUCH_MOVE, mouse: 'mousemove' },
  touchend: { touch: TouchEvent.TOUCH_END, mouse: 'mouseup' },
  touchcancel: { touch: TouchEvent.TOUCH_END, mouse: 'mouseup' },
};
/** The radius of a touch, in pixels, for browsers that don't report it. */
const RADIUS = 12;

/** Gives a touch the properties of a mouse event. The object is reused for all touches. */
class TouchAsMouse implements PagePointer {
  type = '';
  readonly isTouch = true;
  pageX = 0;
  pageY = 0;
  private page: PageTouchEvent | null = null;
  __setTo(type: string, touch: Touch, page: PageTouchEvent | null): this {
    this.type = type;
    this.pageX = touch.pageX;
    this.pageY = touch.pageY;
    this.page = page;
    return this;
  }
  get target(): EventTarget | null {
    return this.page?.target ?? null;
  }
  get ctrlKey(): boolean {
    return this.page?.ctrlKey ?? false;
  }
  get altKey(): boolean {
    return this.page?.altKey ?? false;
  }
  get shiftKey(): boolean {
    return this.page?.shiftKey ?? false;
  }
  preventDefault(): void {
    this.page?.preventDefault();
  }
  stopPropagation(): void {
    this.page?.stopPropagation();
  }
}

/**
 * Dispatches touch events and gives each finger on the canvas the lowest free number. The first finger also acts as the
 * mouse. If there are on-screen controls, this is the first finger that doesn't press a control.
 */
export class TouchInput {
  /** The last known state of each finger. The index is the finger's number. Null: the number is free. */
  private readonly fingers: (Touch | null)[] = [];
  /** The object that each finger touched first. The index is the finger's number. */
  private readonly touchedObjects: (InteractiveObject | null)[] = [];
  private readonly mouse = new TouchAsMouse();
  /** The number of the finger that acts as the mouse; -1: none. */
  private mouseID: int = -1;
  constructor(
    private readonly stage: Stage,
    private readonly stagePage: StagePage,
    private readonly pointer: PointerInput,
  ) {}

  __onTouchEvent(page: PageTouchEvent): void {
    const { type, changedTouches } = page;
    if (type === 'touchstart') {
      this.cancelLostTouches(page);
      for (const touch of changedTouches) this.register(touch);
    }
    this.route(type, changedTouches, page);
  }
  /**
   * Ends touches whose end was never reported, because the system took over the gesture or the page was hidden.
   * Otherwise their numbers would stay in use.
   */
  private cancelLostTouches({ touches, changedTouches }: PageTouchEvent): void {
    if (!this.fingers.length) return;
    const isIn = (list: TouchList, { identifier }: Touch) => [...list].some((t) => t.identifier === identifier);
    this.cancelTouches((touch) => !isIn(touches, touch) || isIn(changedTouches, touch));
  }
  __release(): void {
    this.cancelTouches(() => true);
  }
  private cancelTouches(isGone: (touch: Touch) => boolean): void {
    const gone = this.fingers.filter((touch): touch is Touch => touch !== null && isGone(touch));
    if (gone.length) this.route('touchcancel', gone, null);
  }

  /** Dispatches the events for changed touches. The mouse event of the first finger comes before all touch events. */
  private route(type: string, changed: ArrayLike<Touch>, page: PageTouchEvent | null): void {
    const { touch: touchType, mouse: mouseType } = TYPES[type]!;
    let primary: Touch | null = null;
    for (let i = 0; i < changed.length; i++) {
      const id = this.numberOf(changed[i]!);
      if (id >= 0 && id === this.mouseID && Multitouch.__mapTouchToMouse) primary = changed[i]!;
    }
    let mouseTarget: InteractiveObject | null = null;
    if (primary) mouseTarget = this.pointer.__onMouseEvent(this.mouse.__setTo(mouseType, primary, page));
    if (Multitouch.__inputMode === MultitouchInputMode.TOUCH_POINT) {
      for (let i = 0; i < changed.length; i++) {
        const touch = changed[i]!;
        this.dispatch(touchType, touch, touch === primary, type === 'touchcancel', page, mouseTarget);
      }
    }
    const isOver = touchType === TouchEvent.TOUCH_END;
    for (let i = 0; i < changed.length; i++) this.updateTouch(changed[i]!, isOver);
  }
  private dispatch(
    type: string,
    touch: Touch,
    isPrimary: boolean,
    isCanceled: boolean,
    page: PageTouchEvent | null,
    mouseTarget: InteractiveObject | null,
  ): void {
    const id = this.numberOf(touch);
    const { x, y } = this.stagePage.__getCanvasMouseFromEvent(touch);
    const event = fill(type, id, touch, isCanceled, page);
    event._localX = x;
    event._localY = y;
    event._base = page;
    event.isPrimaryTouchPoint = isPrimary;
    const target = this.pointer.__aim(event, isPrimary ? mouseTarget : null);
    if (type === TouchEvent.TOUCH_BEGIN) this.touchedObjects[id] = target;
    target.__dispatchMouse(event);
    if (type === TouchEvent.TOUCH_END && id >= 0) {
      if (this.touchedObjects[id] === target) {
        const tap = fill(TouchEvent.TOUCH_TAP, id, touch, isCanceled, page);
        tap._localX = event._localX;
        tap._localY = event._localY;
        tap.isPrimaryTouchPoint = isPrimary;
        target.__dispatchMouse(tap);
        TouchEvent.__pool.release(tap);
      }
      this.touchedObjects[id] = null;
    }
    TouchEvent.__pool.release(event);
  }

  /** Returns the number of a finger, or -1 if it touched down outside the canvas. */
  private numberOf({ identifier }: Touch): int {
    const touches = this.fingers;
    for (let id = 0; id < touches.length; id++) if (touches[id]?.identifier === identifier) return id;
    return -1;
  }
  private register(touch: Touch): void {
    const free = this.fingers.indexOf(null);
    const id = free < 0 ? this.fingers.length : free;
    this.fingers[id] = touch;
    if (this.mouseID < 0 && !this.pressesControl(touch, id)) this.mouseID = id;
  }
  private pressesControl(touch: Touch, id: int): boolean {
    if (!hooks.takeTouch) return false;
    const place = this.stagePage.__getCanvasMouseFromEvent(touch);
    this.stage.__transform__invert._matrix.__transformPointInPlace(place);
    return hooks.takeTouch(place.x, place.y, id);
  }
  private updateTouch(touch: Touch, isOver: boolean): void {
    const touches = this.fingers;
    const id = this.numberOf(touch);
    if (id < 0) return;
    touches[id] = isOver ? null : touch;
    if (isOver && id === this.mouseID) this.mouseID = -1;
    while (touches.length && !touches[touches.length - 1]) touches.pop();
  }
}

function fill(
  type: string,
  id: int,
  { radiusX, radiusY }: Touch,
  isCanceled: boolean,
  page: PageTouchEvent | null,
): TouchEvent {
  const event = TouchEvent.__pool.get().__init(type);
  event.touchPointID = id;
  event.sizeX = radiusX || RADIUS;
  event.sizeY = radiusY || RADIUS;
  event.pressure = 1;
  event.ctrlKey = page?.ctrlKey ?? false;
  event.altKey = page?.altKey ?? false;
  event.shiftKey = page?.shiftKey ?? false;
  event.timestamp = Math.trunc(page?.timeStamp ?? 0) || getTimer();
  event.touchIntent = TouchEventIntent.UNKNOWN;
  event.isTouchPointCanceled = isCanceled;
  return event;
}
