// Functions for input events that the stage shares with the page around it.
import { hooks } from '../hooks';

/** Returns true if the player can type into an element of the page. */
export const isTextInput = (element: unknown): boolean =>
  element instanceof HTMLElement && (['TEXTAREA', 'INPUT'].includes(element.nodeName) || element.isContentEditable);
/**
 * Prevents the page from scrolling. While sound is suspended, it does nothing: the browser unlocks sound only for
 * gestures that it handles itself.
 */
export function preventScroll(page: Event): void {
  if (page.cancelable && !hooks.sound?.isSuspended()) page.preventDefault();
}
