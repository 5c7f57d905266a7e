/*
 * Checks the arithmetic of `Matrix` with small numbers that can be followed by hand, including its
 * special cases: singular matrices, infinite entries and row or column indexes that are too large.
 * Most tests reduce a matrix to the list a, b, c, d, tx, ty with `values` and compare that.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Matrix } from './Matrix';
import { Point } from './Point';
import { Rectangle } from './Rectangle';
import { Vector3D } from './Vector3D';

const { NaN: nan, POSITIVE_INFINITY: inf, NEGATIVE_INFINITY: minusInf } = Number;
/**
 * The strict `deepEqual` tells -0 from 0, and products with negative factors often give -0.
 */
const values = (m: Matrix) => [m.a, m.b, m.c, m.d, m.tx, m.ty].map((v) => v + 0); // converts -0 to 0

test('public members convert their arguments to numbers', () => {
  // Only satisfies the type checker. The value reaches the matrix unconverted.
  const text = (v: unknown) => v as number;
  const m = new Matrix(text('2'), text(null), text(false), text('0x10'), text(true));
  assert.deepEqual(values(m), [2, 0, 0, 16, 1, 0]);
  m.translate(text('1'), text('2'));
  m.scale(text('2'), text('3'));
  // Scaling also affects the translation: tx = (1 + 1) · 2 = 4 and ty = (0 + 2) · 3 = 6.
  assert.deepEqual(values(m), [4, 0, 0, 48, 4, 6]);
  assert.equal(String(new Matrix()), '(a=1, b=0, c=0, d=1, tx=0, ty=0)');
  assert.throws(() => m.concat(new Point() as unknown as Matrix), { name: 'TypeError', errorID: 1034 });
  // The size equals `GRADIENT_SIZE`, so the scale is 1 and the translation is half the size,
  // 819.2.
  m.createGradientBox(1638.4, 1638.4);
  assert.deepEqual(values(m), [1, 0, 0, 1, 819.2, 819.2]);
});

test('inverting matrices, also those without an inverse', () => {
  const inverted = (...v: number[]) => {
    const m = new Matrix(...v);
    m.invert();
    return values(m);
  };
  assert.deepEqual(inverted(2, 0, 0, 4, 10, 20), [0.5, 0, 0, 0.25, -5, -5]);
  // The determinant 1 · 4 - 2 · 2 is 0, which gives the identity. The next matrix has b = c = 0,
  // so it is inverted without this check, and 1 / 0 is infinite.
  assert.deepEqual(inverted(1, 2, 2, 4, 5, 6), [1, 0, 0, 1, 0, 0]);
  assert.equal(inverted(0, 0, 0, 1, 3, 0)[0], inf);

  const singular = new Matrix(1, 2, 2, 4, 5, 6);
  assert.ok(singular.__isSingular() && !new Matrix().__isSingular());
  // The point (70, 80) has no influence on the result, which is (-tx, -ty). Spreading it into a
  // plain object leaves the class out of the comparison.
  assert.deepEqual({ ...singular.__transformInversePointInPlace(new Point(70, 80)) }, { x: -5, y: -6 });
});

test('a matrix may be concatenated with itself', () => {
  const m = new Matrix(1, 2, 3, 4, 5, 6);
  const twice = m.clone().__concat(m.clone());
  // This fails if `__concat` writes an entry before it has read all of them, since the argument is
  // the same object.
  assert.deepEqual(values(m.__concat(m)), values(twice));
});

test('translations are compared and truncated in steps of 1/20 pixel', () => {
  const at = (tx: number) => new Matrix(1, 0, 0, 1, tx, 0);
  // In twips, 10.01 and 10.04 both become 200, but 10.06 becomes 201.
  assert.ok(at(10.01).__equals(at(10.04)) && !at(10.01).__equals(at(10.06)) && at(1).__equals(at(2), false));
  // Negative infinity stays in a, b, c and d, but becomes 0 in a translation, as the check after
  // this one shows. 3.14 is 62.8 twips, cut to 62, which is 3.1.
  assert.deepEqual(values(new Matrix(nan, inf, minusInf, 1, 3.14, -3.14).__validate()), [
    ...[0, 0, minusInf, 1, 3.1, -3.1],
  ]);
  assert.deepEqual(values(at(minusInf).__validate()), [1, 0, 0, 1, 0, 0]);
  assert.ok(!new Matrix(1, 0.0002).__hasSkew() && new Matrix(1, 0.00025).__hasSkew());
  assert.deepEqual([new Matrix(-2).__getAbsoluteScaleX(), new Matrix(3, 4).__getAbsoluteScaleX()], [2, 5]);
});

test('copying rows and columns, also with indexes that are too large', () => {
  const m = new Matrix(1, 2, 3, 4, 5, 6);
  const read = (copy: 'copyRowTo' | 'copyColumnTo', index: number) => {
    // The copy methods must leave `w` alone, so the 9 has to survive in each result.
    const v = new Vector3D(9, 9, 9, 9);
    m[copy](index, v);
    return [v.x, v.y, v.z, v.w];
  };
  // Index 3 acts like 2, and 7 is too large and acts like 0.
  const rows = [0, 1, 2, 3, 7].map((i) => read('copyRowTo', i));
  assert.deepEqual(rows, [
    ...[
      [1, 3, 5, 9],
      [2, 4, 6, 9],
      [0, 0, 1, 9],
    ],
    ...[
      [0, 0, 1, 9],
      [1, 3, 5, 9],
    ],
  ]);
  const columns = [0, 1, 2, 3, 7].map((i) => read('copyColumnTo', i));
  assert.deepEqual(columns, [
    ...[
      [1, 2, 0, 9],
      [3, 4, 0, 9],
      [5, 6, 1, 9],
    ],
    ...[
      [5, 6, 1, 9],
      [1, 2, 0, 9],
    ],
  ]);
  const written = (copy: 'copyRowFrom' | 'copyColumnFrom', index: number) => {
    const w = new Matrix(0, 0, 0, 0);
    w[copy](index, new Vector3D(7, 8, 9));
    return values(w).join(' ');
  };
  // Row 0 consists of a, c and tx, so 7, 8 and 9 land at every second place of the list.
  assert.deepEqual(
    [0, 1, 2, 3, 4].map((i) => written('copyRowFrom', i)),
    ['7 0 8 0 9 0', '0 7 0 8 0 9', '0 7 0 8 0 9', '7 0 8 0 9 0', '7 0 8 0 9 0'],
  );
  assert.deepEqual(
    [0, 1, 2, 3, 4].map((i) => written('copyColumnFrom', i)),
    ['7 8 0 0 0 0', '0 0 7 8 0 0', '0 0 0 0 7 8', '0 0 0 0 7 8', '7 8 0 0 0 0'],
  );
});

test('the bounds of a rotated or mirrored rectangle', () => {
  // The rotation maps (x, y) to (-y, x), so the rectangle covers x from -4 to 0 and y from 0 to
  // 10. The translation then moves it to (16, 5).
  const m = new Matrix().__rotate(Math.PI / 2).__translate(20, 5);
  const box = m.__transformRectangleInPlace(new Rectangle(0, 0, 10, 4));
  // The cosine of π/2 is not exactly 0 in floating point, hence the tolerance.
  assert.ok(box.__equalsWithRange(new Rectangle(16, 5, 4, 10), 1e-9), String(box));
  // The negative size describes the same area, starting from the opposite corner. The rectangle is
  // also its own target, so its values must be read before they are overwritten.
  const mirrored = new Rectangle(10, 4, -10, -4);
  assert.ok(mirrored.__transform(mirrored, m).__equalsWithRange(box, 1e-9));
});
