/*
 * Tests 3D matrices with values that can be worked out by hand, and with round trips such as
 * `decompose` followed by `recompose`. Several checks depend on object identity: `invert` has to
 * keep the `rawData` vector, and a matrix may be its own operand or source. Within a test,
 * matrices and vectors are often reused, so later expectations build on earlier calls.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Vector$Number, vectorOf } from '../vec/Vector';
import { Matrix3D } from './Matrix3D';
import { Orientation3D } from './Orientation3D';
import { PerspectiveProjection } from './PerspectiveProjection';
import { Point } from './Point';
import { Utils3D } from './Utils3D';
import { Vector3D } from './Vector3D';

const vector = (...values: number[]) => Vector$Number.create(...values);
const close = (a: Iterable<number>, b: Iterable<number>, what = '') => {
  const [x, y] = [[...a], [...b]];
  assert.ok(x.length === y.length && x.every((v, i) => Math.abs(v - Number(y[i])) < 1e-9), `${what}: ${x} | ${y}`);
};
const some = () => {
  const m = new Matrix3D();
  m.appendScale(2, 3, 0.5);
  m.appendRotation(40, new Vector3D(1, 2, 3), new Vector3D(5, 6, 7));
  m.appendTranslation(7, 8, 9);
  return m;
};

test('appended transforms are applied last, prepended ones first', () => {
  const m = new Matrix3D();
  m.appendTranslation(5, 0, 0);
  assert.ok(m.transformVector(new Vector3D(1)).equals(new Vector3D(6, 0, 0, 1), true));
  m.appendScale(2, 2, 2);
  assert.equal(m.transformVector(new Vector3D(1)).x, 12);
  m.prependTranslation(1, 0, 0);
  assert.equal(m.transformVector(new Vector3D(1)).x, 14);
  const twice = m.clone();
  // `m` maps x to 2 * (x + 1 + 5), so 1 becomes 14, and a second pass gives 40. Both operands are
  // one object here, so the product must be complete before any entry is overwritten.
  twice.append(twice);
  assert.equal(twice.transformVector(new Vector3D(1)).x, 40);
});

test('`invert` keeps the object `rawData`, and changes nothing if there is no inverse', () => {
  const m = some();
  const { rawData } = m;
  assert.ok(m.invert() && m.rawData === rawData);
  // `m` is now the inverse of `some()`, so the product has to be the identity.
  m.append(some());
  close(m.rawData, new Matrix3D().rawData);
  const flat = new Matrix3D();
  // The determinant is 1e-12 as well, below the limit of 1e-11 that `invert` uses.
  flat.rawData[0] = 1e-12;
  assert.ok(!flat.invert() && flat.rawData[0] === 1e-12);
  // Comparisons with NaN are false, so a plain "too small" test in `invert` would let this matrix
  // through and overwrite its entries.
  flat.rawData[0] = Number.NaN;
  assert.ok(!flat.invert() && flat.rawData[5] === 1);
});

test('`recompose` restores the matrix from the result of `decompose`', () => {
  const { X_AXIS, Y_AXIS, Z_AXIS } = Vector3D;
  const turns: [degrees: number, axis: Vector3D][][] = [40, 170, 180, -120].flatMap((degrees) =>
    [X_AXIS, Y_AXIS, Z_AXIS, new Vector3D(1, 2, 3)].map((axis): [number, Vector3D][] => [[degrees, axis]]),
  );
  // At 90° around y the Euler angles aren't unique, and 89.9999° comes close to that case. The
  // turn around x on either side makes sure that the combined rotation is still restored.
  for (const upright of [90, -90, 89.9999])
    turns.push([
      [30, X_AXIS],
      [upright, Y_AXIS],
      [20, X_AXIS],
    ]);
  for (const style of [Orientation3D.EULER_ANGLES, Orientation3D.AXIS_ANGLE, Orientation3D.QUATERNION])
    for (const steps of turns) {
      const m = new Matrix3D();
      // A negative factor mirrors the matrix, which no rotation can express. `decompose` finds
      // this by the sign of a determinant and puts it into the z scale, whichever axis was
      // mirrored.
      m.appendScale(2, 3, -0.5);
      for (const step of steps) m.appendRotation(...step);
      m.appendTranslation(1, 2, 3);
      const parts = m.decompose(style);
      assert.ok((parts[2]?.z ?? 0) < 0);
      const again = new Matrix3D();
      assert.ok(again.recompose(parts, style));
      close(again.rawData, m.rawData, `${style} ${steps}`);
    }
  // Entry 2 is exactly 1, which selects the special case: x is atan2(0.5, √0.75) = π/6, and z
  // becomes 0.
  const upright = new Matrix3D(
    vector(0, 0, 1, 0, -0.5, Math.sqrt(0.75), 0, 0, -Math.sqrt(0.75), -0.5, 0, 0, 0, 0, 0, 1),
  );
  const angles = upright.decompose()[1]!;
  assert.ok(
    angles.nearEquals(new Vector3D(Math.PI / 6, -Math.PI / 2, 0), 1e-9),
    'with 90° around y, the other two angles have the same effect, so only x is used',
  );
  const identity = new Matrix3D().decompose(Orientation3D.QUATERNION);
  assert.ok(identity[1]?.equals(new Vector3D(0, 0, 0, 1), true));
  const vectors = vectorOf<Vector3D>('flash.geom::Vector3D');
  assert.ok(!new Matrix3D().recompose(vectors.create(new Vector3D(), new Vector3D(), new Vector3D(1, 0, 1))));
  assert.ok(!new Matrix3D().recompose(vectors.create(new Vector3D())));
});

test('copying entries, rows and columns', () => {
  // Each entry equals its index, so row 1 reads 1 5 9 13 and column 2 reads 8 9 10 11.
  const m = new Matrix3D(vector(...Array.from({ length: 16 }, (_, i) => i)));
  const v = new Vector3D();
  // All reads share `v`. An invalid index leaves it unchanged, so the previous result is returned
  // again.
  const read = (copy: 'copyRowTo' | 'copyColumnTo', index: number) => {
    m[copy](index, v);
    return [v.x, v.y, v.z, v.w].join(' ');
  };
  assert.deepEqual(
    [read('copyRowTo', 1), read('copyRowTo', -1), read('copyColumnTo', 2), read('copyColumnTo', 4)],
    [...['1 5 9 13', '1 5 9 13', '8 9 10 11', '8 9 10 11']],
  );
  // `v` still holds 8 9 10 11, so entry 4, the top of column 1, becomes 9.
  m.copyRowFrom(0, v);
  assert.equal(read('copyColumnTo', 1), '9 5 6 7');

  const turned = m.clone();
  turned.transpose();
  const own = m.clone();
  own.copyRawDataFrom(own.rawData, 0, true);
  assert.deepEqual(own.rawData, turned.rawData);

  const out = vector(99);
  // Writing starts at index 1, so `out[2]` gets entry 4 (9) and `out[5]` gets entry 1. The vector
  // grows from 1 to 17 numbers.
  m.copyRawDataTo(out, 1, true);
  assert.deepEqual([out.length, out[0], out[2], out[5]], [17, 99, 9, 1]);
  m.copyRawDataFrom(out, 1, true);
  assert.equal(read('copyColumnTo', 1), '9 5 6 7');
  m.copyRawDataFrom(vector(...Array(20).fill(3)));
  assert.equal(m.rawData.length, 16);
  assert.throws(() => m.copyRawDataTo(vector(), 1), { errorID: 1125 });
});

test('`pointAt` stores the position in the last row', () => {
  const m = new Matrix3D();
  // The view direction is (0, 0, 1) and the default up vector is (0, -1, 0), so their cross
  // product gives (-1, 0, 0) for the first row.
  m.pointAt(new Vector3D(1, 2, 3), new Vector3D(1, 2, 13));
  close(m.rawData, [-1, 0, 0, 1, 0, -1, 0, 2, 0, 0, 1, 3, 0, 0, 0, 1]);
  assert.ok(m.deltaTransformVector(new Vector3D()).equals(new Vector3D(1, 2, 3)));
});

test('perspective projection', () => {
  const projection = new PerspectiveProjection();
  assert.ok(Math.abs(projection.focalLength - 480.2455) < 1e-4);
  projection.focalLength = 250;
  assert.ok(Math.abs(projection.fieldOfView - 90) < 1e-9);
  projection.projectionCenter = new Point(10, 20);
  assert.equal(String(projection.projectionCenter), '(x=10, y=20)');
  assert.throws(() => (projection.projectionCenter = null!), { errorID: 2007 });

  const projected = vector(7);
  const uvts = vector(0, 0, 0);
  const m = new Matrix3D();
  // Makes w equal to 2 for each point, so x and y are halved and the third `uvts` value is 1 / 2.
  m.rawData[15] = 2;
  Utils3D.projectVectors(m, vector(2, 4, 6, 8), projected, uvts);
  Utils3D.projectVectors(m, vector(2, 4, 6), projected, uvts);
  assert.deepEqual([...projected, ...uvts], [7, 1, 2, 0, 0, 0.5]);
  const empty = vector();
  Utils3D.projectVectors(m, vector(2, 4, 6, 8, 6, 4), vector(), empty);
  assert.deepEqual([...empty], [0, 0, 0.5, 0, 0, 0.5]);
  const moved = vector();
  // The seventh number doesn't form a complete point, so it is dropped.
  m.transformVectors(vector(1, 2, 3, 4, 5, 6, 7), moved);
  assert.deepEqual([...moved], [1, 2, 3, 4, 5, 6]);
});
