/*
 * Checks `fitGame` for areas of different shapes and origins.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { fitGame } from './fitGame';

test('the game fits into its area', () => {
  // In the first case, the height limits the scale to 2.25. The game is then 1440 wide, and half
  // of the remaining 480 is x.
  const cases: [width: number, height: number, x: number, scale: number][] = [
    [1920, 1080, 240, 2.25],
    [1080, 1920, 0, 1.6875],
    [640, 480, 0, 1],
  ];
  for (const [width, height, x, scale] of cases)
    assert.deepEqual(fitGame({ x: 0, y: 0, width, height }), { x, y: 0, scale });
  assert.deepEqual(fitGame({ x: 10, y: 20, width: 660, height: 480 }), { x: 20, y: 20, scale: 1 });
});
