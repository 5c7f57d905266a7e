/*
 * Defines the names of the two byte orders as string constants.
 */
import { constants } from '../native/utils/surface';

export const Endian = constants('flash.utils::Endian', {
  BIG_ENDIAN: 'bigEndian',
  LITTLE_ENDIAN: 'littleEndian',
});
