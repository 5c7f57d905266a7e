import type { InteractiveObject } from '../../display/InteractiveObject';
import type { Stage } from '../../display/Stage';
import { FocusEvent } from '../../events/inputEvents';
import { hooks } from '../hooks';

function dispatch(object: InteractiveObject, type: string, related: InteractiveObject | null): void {
  const event = FocusEvent.__pool.get().__init(type);
  event.relatedObject = related;
  object.__dispatch(event);
  FocusEvent.__pool.release(event);
}

/**
 * Moves the focus and dispatches its events. If a listener moves the focus again, the remaining events are left out.
 * `byPointer`: true if the player has pressed `next`.
 */
export function moveFocus(stage: Stage, next: InteractiveObject | null, byPointer: boolean): void {
  const old = stage.__focus;
  if (next === old) return;
  if (byPointer) {
    dispatch(old ?? stage, FocusEvent.MOUSE_FOCUS_CHANGE, next);
    if (stage.__focus !== old) return;
  }
  stage.__focus = next;
  hooks.keyboard?.__updateTransform();
  if (old) {
    dispatch(old, FocusEvent.FOCUS_OUT, next);
    if (stage.__focus !== old) old.__focusChanged(false);
  }
  if (!next || stage.__focus !== next) return;
  dispatch(next, FocusEvent.FOCUS_IN, old);
  if (stage.__focus === next) next.__focusChanged(true);
}
