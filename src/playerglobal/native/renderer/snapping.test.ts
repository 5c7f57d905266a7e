import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Matrix } from '../../geom/Matrix';
import { alignTransform, snapTransform } from './snapping';

test('translations snap to whole pixels, and corners are moved away from pixel centres', () => {
  const cases: [(m: Matrix) => void, number[], number[]][] = [
    [snapTransform, [1, 0, 0, 1, 2.5, -2.7], [1, 0, 0, 1, 3, -3]],
    [snapTransform, [1, 0, 0, 1, 2.3, -2.5], [1, 0, 0, 1, 2, -2]],
    [alignTransform, [8, 0, 0, 8, 10.5, 4], [8, 0, 0, 8, 10.4375, 4]],
    [alignTransform, [0, 8, -8, 0, 10, -4.52], [0, 8, -8, 0, 10, -4.5625]],
    [alignTransform, [1.5, 0, 0, 1, 10, 4], [1.4375, 0, 0, 1, 10, 4]],
    [alignTransform, [3, 0, 0, 2, 10.25, 4], [3, 0, 0, 2, 10.25, 4]],
  ];
  for (const [change, values, expected] of cases) {
    const m = new Matrix(...values);
    change(m);
    assert.deepEqual([m.a, m.b, m.c, m.d, m.tx, m.ty], expected, `${change.name} ${values}`);
  }
});
