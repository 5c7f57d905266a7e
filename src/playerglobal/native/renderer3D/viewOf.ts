import type { int } from '../../../kernel/asc';
import type { ByteArray } from '../../utils/ByteArray';

/**
 * Returns `size` bytes from the index `start` on, without a copy. Throws an error if there are fewer, or if `start`
 * isn't a multiple of `valueSize`.
 */
export function viewOf(bytes: ByteArray, start: int, size: int, valueSize: int): Uint8Array {
  if (start < 0 || start % valueSize || size < 0 || start + size > bytes.length)
    throw new RangeError(`There are no ${size} bytes to upload from ${start} on.`);
  return bytes.__peek(start, start + size);
}
