/*
 * Defines the text constants for the possible states of a permission.
 */
import { constants } from '../native/utils/surface';

export const PermissionStatus = constants('flash.permissions::PermissionStatus', {
  UNKNOWN: 'unknown',
  GRANTED: 'granted',
  DENIED: 'denied',
});
