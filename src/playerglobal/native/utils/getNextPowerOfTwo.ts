import { defineFunctions, type int } from '../../../kernel/asc';

/**
 * Returns the next power of two, or the value itself if it is one. Rounding errors slightly above a power are ignored.
 */
export function getNextPowerOfTwo(value: number): int {
  if (value > 0 && (value | 0) === value && (value & (value - 1)) === 0) return value;
  let power = 1;
  while (power < value - 1e-9) power *= 2;
  return power;
}
defineFunctions('flash.__native.utils', { getNextPowerOfTwo });
