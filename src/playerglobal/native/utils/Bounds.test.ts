/*
 * Follows one box through a chain of calls, in which each check depends on the state left by the
 * calls before it, then tests points and other boxes against a fixed box.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Bounds, UNSET } from './Bounds';

const box = (...sides: [number, number, number, number]) => new Bounds(...sides);

test('an empty box grows with each point', () => {
  const b = new Bounds();
  assert.ok(b.isEmpty() && b.__isSentinels() && b.xMin === UNSET);
  b.extendByPoint(3, 4);
  // A single point leaves the width and height at 0, which still counts as empty.
  assert.ok(b.isEmpty());
  b.extendByPoint(1, 10);
  b.unionInPlace(null);
  b.unionInPlace(new Bounds());
  assert.equal(String(b), '{ xMin: 1, yMin: 4, xMax: 3, yMax: 10 }');
  b.unionInPlace(box(0, 5, 2, 20.5));
  assert.equal(String(b), '{ xMin: 0, yMin: 4, xMax: 3, yMax: 20.5 }');
  b.width = 4;
  assert.deepEqual([b.xMax, b.getBaseWidth(0)], [4, 4]);
  // The sine brings in the height, 20.5 - 4 = 16.5. The cosine of the rounded angle isn't exactly
  // 0, hence the tolerance.
  assert.ok(Math.abs(b.getBaseWidth(Math.PI / 2) - 16.5) < 1e-9);
});

test('points inside the box and overlapping boxes are recognised', () => {
  const b = box(0, 0, 10, 10);
  assert.ok(b.contains(0, 0) && !b.contains(10, 5) && !b.contains(5, 10) && !b.contains(-1, 5));
  // With swapped sides, 5 < 10 and 5 < 0 still differ, so the point is inside. Comparisons with
  // NaN are both false.
  assert.ok(box(10, 0, 0, 10).contains(5, 5) && !b.contains(Number.NaN, 5));
  const overlapping = {
    corner: box(5, 5, 20, 20),
    around: box(-5, -5, 15, 15),
    inside: box(2, 2, 3, 3),
    cross: box(4, -5, 6, 15),
  };
  for (const [name, other] of Object.entries(overlapping))
    assert.ok(b.intersects(other) && other.intersects(b), `${name}`);
  assert.ok(!b.intersects(box(10, 0, 20, 10)) && !b.intersects(box(0, -9, 10, -1)) && !b.intersects(new Bounds()));
});
