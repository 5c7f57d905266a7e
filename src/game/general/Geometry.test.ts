/*
 * Checks the plane geometry on the corners of a square with side 4, and the trigonometry that
 * `setupPolygon` builds on.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { b2AABB, b2Vec2 } from '../../../physics/box2d';
import { Geometry } from './Geometry';
import { Trig } from './Trig';

const at = (x: number, y: number): b2Vec2 => new b2Vec2(x, y);
const [O, A, B, C] = [at(0, 0), at(4, 0), at(0, 4), at(4, 4)];

test('segments that only touch do not intersect; a point on the edge of a triangle is inside', () => {
  assert.deepEqual(Geometry.segmentIntersection(O, C, A, B), at(2, 2));
  assert.equal(Geometry.segmentIntersection(O, A, O, B), null);
  // Parallel segments whose bounding boxes overlap. Both ends lie on the same side of the
  // diagonal, so null is returned before `lineIntersection` would divide by zero.
  assert.equal(Geometry.segmentIntersection(O, C, at(1, 0), at(5, 4)), null);
  // Swapping `a` and `b` reverses the winding, which must not matter: signs are compared with the
  // opposite corner's.
  for (const [p, isInside] of [
    [O, true],
    [at(2, 2), true],
    [at(1, 1), true],
    [at(3, 3), false],
  ] as const)
    for (const [a, b] of [
      [A, B],
      [B, A],
    ] as const)
      assert.equal(Geometry.pointInsideTriangle(O, a, b, p), isInside);
  const box = Object.assign(new b2AABB(), { lowerBound: at(1, 1), upperBound: at(2, 2) });
  assert.deepEqual(
    [Geometry.segmentTouchesRectangle(box, O, C), Geometry.segmentTouchesRectangle(box, O, A)],
    [true, false],
  );
  // The bounding boxes overlap here, so only the corner test can reject: all four corners lie on
  // one side of the line.
  assert.equal(Geometry.segmentTouchesRectangle(box, at(0, 1.5), at(1.5, 3.5)), false); // beside a corner
});

test('finds the nearest points of lines and segments', () => {
  const p = at(6, 3);
  assert.deepEqual(Geometry.nearestPointOnLine(O, A, p), at(6, 0));
  assert.deepEqual(Geometry.nearestPointOnSegment(at(0, 1), at(4, 1), p), at(4, 1));
  assert.equal(Geometry.squareDistancePointToSegment(O, A, p), 13);
  // 6 / 4 = 1.5 lies beyond the end. A segment without length gives 0, not NaN.
  assert.deepEqual([Geometry.between(O, A, p), Geometry.between(O, O, p)], [1.5, 0]);
  assert.deepEqual(Geometry.lerpVec2(O, C, 0.25), at(1, 1));
});

test('sine and cosine use whole degrees', () => {
  assert.deepEqual([Trig.getSin(90), Trig.getCos(-90), Trig.getSin(45.9)], [1, Trig.getCos(270), Trig.getSin(45)]);
  assert.deepEqual([Trig.getSin(Number.NaN), Trig.getCos(-1e-20)], [0, 1]);
  // Corners lie at 0, 90, 180 and 270 degrees, 2 away from (1, 1).
  const { vertexCount, vertices } = Geometry.setupPolygon(null, 4, 2, at(1, 1));
  assert.equal(vertexCount, 4);
  assert.deepEqual(
    vertices.slice(0, 4).map(({ x, y }) => [Math.round(x), Math.round(y)]),
    [
      [3, 1],
      [1, 3],
      [-1, 1],
      [1, -1],
    ],
  );
});
