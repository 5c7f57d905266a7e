/*
 * Defines the names of compression algorithms as one set of string constants.
 */
import { constants } from '../native/utils/surface';

export const CompressionAlgorithm = constants('flash.utils::CompressionAlgorithm', {
  DEFLATE: 'deflate',
  LZMA: 'lzma',
  ZLIB: 'zlib',
});
