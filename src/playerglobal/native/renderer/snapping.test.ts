/*
 * Checks that `alignTransform` changes a matrix in place, moving edges near a pixel centre to 1/16
 * pixel below it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Matrix } from '../../geom/Matrix';
import { alignTransform } from './snapping';

test('corners are moved away from pixel centres', () => {
  // In the third case the left edge stays at 10 while the right one moves from 11.5 to 11.4375, so
  // `a` shrinks to 1.4375.
  const cases: [number[], number[]][] = [
    [
      [8, 0, 0, 8, 10.5, 4],
      [8, 0, 0, 8, 10.4375, 4],
    ],
    [
      [0, 8, -8, 0, 10, -4.52],
      [0, 8, -8, 0, 10, -4.5625],
    ],
    [
      [1.5, 0, 0, 1, 10, 4],
      [1.4375, 0, 0, 1, 10, 4],
    ],
    [
      [3, 0, 0, 2, 10.25, 4],
      [3, 0, 0, 2, 10.25, 4],
    ],
  ];
  for (const [values, expected] of cases) {
    const m = new Matrix(...values);
    alignTransform(m);
    assert.deepEqual([m.a, m.b, m.c, m.d, m.tx, m.ty], expected, `${values}`);
  }
});
