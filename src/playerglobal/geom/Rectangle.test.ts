/*
 * Checks rectangles, points and 3D vectors by worked examples with literal results. The rectangle
 * tests mostly compare all four fields at once, so a method that moves one edge properly but
 * disturbs another still fails. They concentrate on the cases where similar methods differ: empty
 * rectangles, touching edges, negative sizes and rounding. Inexact results are compared within
 * 1e-12 instead of exactly.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Point } from './Point';
import { Rectangle } from './Rectangle';
import { Vector3D } from './Vector3D';

const rect = (...v: number[]) => new Rectangle(...v);
const values = (r: Rectangle) => [r.x, r.y, r.width, r.height];

test('the three methods that unite rectangles treat empty ones differently', () => {
  const box = rect(5, 5, 10, 10);
  assert.deepEqual(values(rect().union(box)), [5, 5, 10, 10]);
  // Here the empty rectangle counts as the point (0, 0), so the result reaches from there to 15.
  assert.deepEqual(values(rect().__unionInPlace(box)), [0, 0, 15, 15]);
  assert.deepEqual(values(box.union(rect(20, 20, 0, 3))), [5, 5, 10, 10]);
  // Both are empty. The receiver is tested first and takes over the argument, even though that is
  // empty too.
  assert.deepEqual(values(rect(1, 1, 0, 1).union(rect(2, 2, 0, 3))), [2, 2, 0, 3]);
  const expanded = (r: Rectangle, x: number, y: number, width: number, height: number) => {
    r.__expand(x, y, width, height);
    return values(r);
  };
  assert.deepEqual(expanded(rect(), 3, 4, 5, 6), [3, 4, 5, 6]);
  // The left edge moves to -5 and the right one stays at 10, hence the width of 15. Vertically, 2
  // to 5 already lies inside.
  assert.deepEqual(expanded(rect(0, 0, 10, 10), -5, 2, 3, 3), [-5, 0, 15, 10]);
  // Two edges move on the y axis: the top to -2 and the bottom to 28, which makes the height 30.
  assert.deepEqual(expanded(rect(0, 0, 10, 10), 5, -2, 20, 30), [0, -2, 25, 30]);
  // A width of 0 discards the whole argument, including its height of 30.
  assert.deepEqual(expanded(rect(0, 0, 10, 10), -5, -5, 0, 30), [0, 0, 10, 10]);
});

test('the left and top edges belong to a rectangle, the right and bottom edges do not', () => {
  const r = rect(0, 0, 10, 10);
  assert.ok(r.contains(0, 0) && !r.contains(10, 0) && !r.contains(0, 10) && !rect().contains(0, 0));
  // An inner rectangle may share the right and bottom edges, so `r` contains itself. The last one
  // ends at x = 11, beyond 10.
  assert.ok(r.containsRect(r) && !r.containsRect(rect()) && !r.containsRect(rect(5, 5, 6, 1)));
  // Rectangles that merely touch at x = 10 share no area.
  assert.ok(!r.intersects(rect(10, 0, 5, 5)) && r.intersects(rect(9, 9, 5, 5)));
  assert.deepEqual(values(r.intersection(rect(10, 0, 5, 5))), [0, 0, 0, 0]);
  assert.deepEqual(values(r.intersection(rect(8, -2, 5, 5))), [8, 0, 2, 3]);
  // Comparisons with NaN are false, so a NaN width doesn't count as empty.
  assert.ok(!rect(0, 0, Number.NaN, 1).isEmpty() && rect(0, 0, 1, -1).isEmpty());
});

test('setting an edge or corner does not move the opposite one', () => {
  const after = (change: (r: Rectangle) => void) => {
    const r = rect(10, 20, 30, 40);
    change(r);
    return values(r).join(' ');
  };
  const p = new Point(5, 6);
  // Every row starts with the edges left 10, top 20, right 40 and bottom 60. Setting `right` to 5
  // gives a width of 5 - 10 = -5: negative sizes are kept, and the edges aren't swapped.
  const table: [change: (r: Rectangle) => unknown, result: string][] = [
    [(r) => (r.left = 5), '5 20 35 40'],
    [(r) => (r.right = 5), '10 20 -5 40'],
    [(r) => (r.top = 5), '10 5 30 55'],
    [(r) => (r.bottom = 50), '10 20 30 30'],
    [(r) => (r.topLeft = p), '5 6 35 54'],
    [(r) => (r.bottomRight = p), '10 20 -5 -14'],
    [(r) => (r.size = p), '10 20 5 6'],
    [(r) => r.pad(1, 2, 3, 4), '8 19 36 44'],
    [(r) => r.inflatePoint(p), '5 14 40 52'],
    [(r) => r.__toTopLeft(), '0 0 40 60'],
    [(r) => r.__diffrence(rect(11, 12, 13, 14)), '1 -8 -17 -26'],
    [(r) => r.__appendRect(rect(1, 2, 3, 4)), '11 22 33 44'],
  ];
  // The message is the source text of the function, which tells which row failed.
  for (const [change, result] of table) assert.equal(after(change), result, String(change));
});

test('rounding, and comparing with a tolerance', () => {
  // Position and size are rounded separately: the right edge goes from 1.7 to 2, and the bottom
  // edge from 0.7 to 1.
  assert.deepEqual(values(rect(0.5, -0.5, 1.2, 1.2).__inflateCeil(0, 0)), [0, -1, 2, 2]);
  // Only the position is truncated to twips: x becomes 1.25, while the width stays 1.26.
  assert.deepEqual(values(rect(1.26, Number.NaN, 1.26, Number.POSITIVE_INFINITY).__validate()), [1.25, 0, 1.26, 0]);
  // A difference equal to the tolerance still passes.
  assert.ok(rect(0, 0, 10, 10).__equalsWithRange(rect(0.5, 0, 10, 9.5), 0.5));
  assert.ok(!rect(0, 0, 10, 10).__equalsWithRange(rect(0.6, 0, 10, 10), 0.5));
});

test('calculating with points', () => {
  const [p, q] = [new Point(0, 0), new Point(3, 4)];
  assert.equal(Point.distance(p, q), 5);
  assert.equal(String(Point.interpolate(new Point(8, 4), p, 0.25)), '(x=2, y=1)');
  assert.equal(String(q.subtract(new Point(1, 1)).add(q)), '(x=5, y=7)');
  // `p` is (0, 0) and must stay so, while `q` shrinks from length 5 to 2.
  p.normalize(2);
  q.normalize(2);
  assert.ok(p.x === 0 && Math.abs(q.x - 1.2) < 1e-12 && Math.abs(q.length - 2) < 1e-12);
  assert.ok(!p.equals(null) && p.equals(new Point()));
  const v = new Point(1, 2).__toVector3D();
  assert.ok(v instanceof Vector3D && v.equals(new Vector3D(1, 2, 0, 0), true));
});

test('calculating with 3D vectors', () => {
  const v = new Vector3D(1, 2, 2, 4);
  // The sum would be 8 if `add` included the w of 4.
  assert.equal(v.add(v).w + v.subtract(v).w, 0);
  assert.ok(Vector3D.X_AXIS.crossProduct(Vector3D.Y_AXIS).equals(new Vector3D(0, 0, 1, 1), true));
  // The zero vector has no direction, and the usual formula would divide 0 by 0.
  assert.equal(Vector3D.angleBetween(new Vector3D(), Vector3D.X_AXIS), Math.PI / 2);
  // Rounding makes the cosine of these equal vectors slightly more than 1, for which `Math.acos`
  // alone returns NaN.
  assert.equal(Vector3D.angleBetween(new Vector3D(1, 1, 1), new Vector3D(1, 1, 1)), 0);
  assert.equal(Vector3D.distance(v, new Vector3D(1, 2, 7)), 5);
  // A difference equal to the tolerance fails here, unlike in `__equalsWithRange`: even `v` itself
  // isn't within 0.
  assert.ok(!v.nearEquals(v, 0) && v.nearEquals(new Vector3D(1, 2, 2.1), 0.2) && !v.nearEquals(Vector3D.X_AXIS, 1));
  v.project();
  assert.ok(v.equals(new Vector3D(0.25, 0.5, 0.5, 4), true));
  // The returned number is the length before normalizing: the root of 0.0625 + 0.25 + 0.25.
  // Afterwards x is 1/3, which the next step raises to 4/3.
  assert.equal(v.normalize(), 0.75);
  v.incrementBy(new Vector3D(1, 1, 1, 1));
  assert.ok(Math.abs(v.x - 4 / 3) < 1e-12 && v.w === 4);
});
