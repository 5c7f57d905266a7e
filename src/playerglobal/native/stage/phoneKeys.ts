import type { DisplayObject } from '../../display/DisplayObject';
import { KeyboardEvent } from '../../events/inputEvents';
import { Keyboard } from '../../ui/Keyboard';

const PHONE_KEYS: readonly number[] = [Keyboard.BACK, Keyboard.MENU, Keyboard.SEARCH];

/**
 * Called when a key event reaches an object. If the key is the phone's back, menu or search key, passes the event on to
 * the stage instead. Prevents the phone's own action if a listener cancels the event, or if the object isn't on the
 * stage.
 */
export function passPhoneKey(object: DisplayObject, event: KeyboardEvent): void {
  if (!PHONE_KEYS.includes(event.keyCode)) return;
  const isFree = object.stage?.dispatchEvent(event) ?? false;
  event.stopImmediatePropagation();
  if (event.type === KeyboardEvent.KEY_DOWN && !isFree) event.preventDefault();
}
