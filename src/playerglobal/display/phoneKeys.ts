import { KeyboardEvent } from '../events/inputEvents';
import { Keyboard } from '../ui/Keyboard';
import type { DisplayObject } from './DisplayObject';

const PHONE_KEYS: readonly number[] = [Keyboard.BACK, Keyboard.MENU, Keyboard.SEARCH];

/**
 * Dispatches a press of the phone's back, menu or search key to the stage instead of the focused object. The phone's
 * default action is prevented if a listener cancels the event, or if the object isn't on the stage.
 */
export function passPhoneKey(object: DisplayObject, event: KeyboardEvent): void {
  if (!PHONE_KEYS.includes(event.keyCode)) return;
  const isFree = object.stage?.dispatchEvent(event) ?? false;
  event.stopImmediatePropagation();
  if (event.type === KeyboardEvent.KEY_DOWN && !isFree) event.preventDefault();
}
