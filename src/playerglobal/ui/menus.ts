import type { InteractiveObject } from '../display/InteractiveObject';
import type { Event } from '../events/Event';

/** Filled by the context menus: shows that of the object or of the nearest one above it. */
export const menus: { isOpened: () => boolean; show: (object: InteractiveObject, event: Event) => void } = {
  isOpened: () => false,
  show: () => {},
};
