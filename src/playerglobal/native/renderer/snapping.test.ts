import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Matrix } from '../../geom/Matrix';
import { alignTransform, snapTransform } from './snapping';

test('translations snap to whole pixels, and quads keep off half ones', () => {
  const cases: [(m: Matrix) => void, number[], number, number][] = [
    [snapTransform, [1, 0, 0, 1, 2.5, -2.7], 3, -3],
    [snapTransform, [1, 0, 0, 1, 2.3, -2.5], 2, -2],
    [alignTransform, [1, 0, 0, 1, 10.5, 4], 10.457, 4],
    [alignTransform, [1, 0, 0, 1, 10, -4.5], 10, -4.543],
    [alignTransform, [1.5, 0, 0, 1, 10, 4], 9.957, 4],
    [alignTransform, [1, 0, 0.25, 1, 10.25, 4], 10.207, 4],
    [alignTransform, [3, 0, 0, 2, 10, 4], 10, 4],
  ];
  for (const [change, values, x, y] of cases) {
    const m = new Matrix(...values);
    change(m);
    assert.deepEqual([m.tx, m.ty], [x, y], `${change.name} ${values}`);
  }
});
