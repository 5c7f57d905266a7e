/*
 * Pins the number sequence of a fixed seed, the bounds of ranges and the rounding to powers of
 * two, also for fractions, zero and negative values.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { getNextPowerOfTwo } from './getNextPowerOfTwo';
import { Random } from './Random';

test('a seed always gives the same numbers', () => {
  Random.seed(1);
  // The first number: 1103515245 * 1 + 12345 = 1103527590, and shifted right by 16 bits this is
  // 16838.
  assert.deepEqual([Random.short(), Random.short(), Random.short()], [16838, 5758, 5087]);
  const throws = new Set(Array.from({ length: 200 }, () => Random.range(-1, 2)));
  assert.deepEqual([...throws].sort(), [-1, 0, 1, 2]);
  assert.equal(Random.value(1), 0);
});

test('getNextPowerOfTwo rounds up to a power of two', () => {
  const cases = [
    [1024, 1024],
    [1025, 2048],
    [1024.0000000001, 1024],
    [5, 8],
    [0.3, 1],
    [0, 1],
    [-8, 1],
  ] as const;
  for (const [value, power] of cases) assert.equal(getNextPowerOfTwo(value), power);
});
