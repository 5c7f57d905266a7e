import type { InteractiveObject } from '../display/InteractiveObject';
import type { Event } from '../events/Event';

/** Set by `ContextMenu`. `show` opens the menu of an object, or of the nearest parent that has one. */
export const menus: { isOpened: () => boolean; show: (object: InteractiveObject, event: Event) => void } = {
  isOpened: () => false,
  show: () => {},
};
