import { KeyboardEvent } from '../events/inputEvents';
import { Keyboard } from '../ui/Keyboard';
import type { DisplayObject } from './DisplayObject';

const PHONE_KEYS: readonly number[] = [Keyboard.BACK, Keyboard.MENU, Keyboard.SEARCH];

/** The keys of the phone itself belong to the stage, whoever has the focus. Where the stage prevents what they do, or there is none, nothing follows. */
export function passPhoneKey(object: DisplayObject, event: KeyboardEvent): void {
  if (!PHONE_KEYS.includes(event.keyCode)) return;
  const isFree = object.stage?.dispatchEvent(event) ?? false;
  event.stopImmediatePropagation();
  if (event.type === KeyboardEvent.KEY_DOWN && !isFree) event.preventDefault();
}
