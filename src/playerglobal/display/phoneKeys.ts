import { KeyboardEvent } from '../events/inputEvents';
import { Keyboard } from '../ui/Keyboard';
import type { DisplayObject } from './DisplayObject';

const PHONE_KEYS: readonly number[] = [Keyboard.BACK, Keyboard.MENU, Keyboard.SEARCH];

/**
 * Sends the phone's own keys (back, menu, search) to the stage instead of the focused object. If a listener cancels the
 * event, or the object isn't on the stage, the phone's default action is prevented.
 */
export function passPhoneKey(object: DisplayObject, event: KeyboardEvent): void {
  if (!PHONE_KEYS.includes(event.keyCode)) return;
  const isFree = object.stage?.dispatchEvent(event) ?? false;
  event.stopImmediatePropagation();
  if (event.type === KeyboardEvent.KEY_DOWN && !isFree) event.preventDefault();
}
