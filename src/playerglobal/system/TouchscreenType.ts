/*
 * Names the kinds of touchscreen; `Capabilities.touchscreenType` returns `FINGER` or `NONE`.
 */
import { constants } from '../native/utils/surface';

export const TouchscreenType = constants('flash.system::TouchscreenType', {
  FINGER: 'finger',
  STYLUS: 'stylus',
  NONE: 'none',
});
