/*
 * Names the touch modes; the setter of `Multitouch.inputMode` ignores "gesture".
 */
import { constants } from '../native/utils/surface';

export const MultitouchInputMode = constants('flash.ui::MultitouchInputMode', {
  NONE: 'none',
  GESTURE: 'gesture',
  TOUCH_POINT: 'touchPoint',
});
