/*
 * Lists the strings that name the kinds of keyboard.
 */
import { constants } from '../native/utils/surface';

export const KeyboardType = constants('flash.ui::KeyboardType', {
  ALPHANUMERIC: 'alphanumeric',
  KEYPAD: 'keypad',
  NONE: 'none',
});
