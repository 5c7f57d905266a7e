/*
 * Numbers the places of keys; 0 to 3 match the DOM's `KeyboardEvent.location`.
 */
import { constants } from '../native/utils/surface';

export const KeyLocation = constants('flash.ui::KeyLocation', {
  STANDARD: 0,
  LEFT: 1,
  RIGHT: 2,
  NUM_PAD: 3,
  D_PAD: 4,
});
