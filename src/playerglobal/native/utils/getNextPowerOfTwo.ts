import { defineFunctions, type int } from '../../../kernel/asc';

/** Not below the value; a value that is above a power by rounding alone gives that power. */
export function getNextPowerOfTwo(value: number): int {
  if (value > 0 && (value | 0) === value && (value & (value - 1)) === 0) return value;
  let power = 1;
  while (power < value - 1e-9) power *= 2;
  return power;
}
defineFunctions('flash.__native.utils', { getNextPowerOfTwo });
