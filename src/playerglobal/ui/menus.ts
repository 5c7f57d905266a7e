import type { InteractiveObject } from '../display/InteractiveObject';
import type { Event } from '../events/Event';

/**
 * Functions for context menus, which `ContextMenu.ts` assigns. `show` opens the menu of the object, or of its
 * nearest parent with a menu.
 */
export const menus: { isOpened: () => boolean; show: (object: InteractiveObject, event: Event) => void } = {
  isOpened: () => false,
  show: () => {},
};
