import type { InteractiveObject } from '../../display/InteractiveObject';
import { MouseEvent } from '../../events/inputEvents';
import { Mouse } from '../../ui/Mouse';
import type { PointerInput } from './PointerInput';

/** Dispatches "mouseOver", "mouseOut", "rollOver" and "rollOut", and sets the mouse cursor. */
export class Hover {
  private target: InteractiveObject | null = null;
  /** `target`, followed by its parent and all further ancestors. */
  private path: InteractiveObject[] = [];
  /** Empty arrays that are reused as `path`. */
  private readonly lists: InteractiveObject[][] = [];
  constructor(private readonly pointer: PointerInput) {}

  /**
   * Called when the pointer may be over another object. `target`: the object under the pointer. `cause`: the event that
   * moved the pointer.
   */
  __processMouseHovering(target: InteractiveObject | null, cause: MouseEvent): void {
    const old = this.target;
    if (old !== target) this.move(old, target, cause);
    let cursor: string | null = null;
    for (let o = target; o && !cursor; o = o.parent) cursor = o.__getCursor();
    if (cursor !== Mouse.sSystemCursor) Mouse.systemCursor = cursor;
  }
  private move(old: InteractiveObject | null, target: InteractiveObject | null, cause: MouseEvent): void {
    const left = this.path;
    const entered = this.lists.pop() ?? [];
    for (let o = target; o; o = o.parent) entered.push(o);
    this.target = target;
    this.path = entered;
    if (old) {
      this.dispatch(old, MouseEvent.MOUSE_OUT, true, target, cause);
      for (const o of left) if (!entered.includes(o)) this.dispatch(o, MouseEvent.ROLL_OUT, false, target, cause);
    }
    if (target) {
      this.dispatch(target, MouseEvent.MOUSE_OVER, true, old, cause);
      for (const o of entered) if (!left.includes(o)) this.dispatch(o, MouseEvent.ROLL_OVER, false, old, cause);
    }
    left.length = 0;
    this.lists.push(left);
  }
  private dispatch(
    object: InteractiveObject,
    type: string,
    bubbles: boolean,
    related: InteractiveObject | null,
    cause: MouseEvent,
  ): void {
    const event = MouseEvent.__pool.get().__init(type, bubbles);
    this.pointer.__placeAtPointer(event, object);
    event.relatedObject = related;
    event.ctrlKey = cause.ctrlKey;
    event.altKey = cause.altKey;
    event.shiftKey = cause.shiftKey;
    event.buttonDown = cause.buttonDown;
    object.__dispatchMouse(event);
    MouseEvent.__pool.release(event);
  }
}
