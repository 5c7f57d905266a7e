/*
 * Compares the 2D and 3D matrix classes with the platform's `DOMMatrix` on pseudorandom input.
 * Each round builds the same transform both ways and compares the entries within a tolerance. Both
 * tests draw from one seeded generator, so an extra draw shifts all later values.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Matrix } from './Matrix';
import { Matrix3D } from './Matrix3D';
import { Point } from './Point';
import { Vector3D } from './Vector3D';

const TOLERANCE = 1e-4; // `DOMMatrix` partly calculates in single precision

/**
 * Must never become 0, or `random` would return -10 from then on. Starting at 1 rules that out,
 * because the modulus is prime.
 */
let seed = 1;
const random = () => {
  seed = (seed * 48271) % 2147483647;
  return (seed / 2147483647) * 20 - 10;
};
const close = (m: Matrix, dom: DOMMatrix, what: string) => {
  for (const key of ['a', 'b', 'c', 'd'] as const)
    assert.ok(Math.abs(m[key] - dom[key]) < TOLERANCE, `${what}: ${key}`);
  assert.ok(Math.abs(m.tx - dom.e) < TOLERANCE && Math.abs(m.ty - dom.f) < TOLERANCE, `${what}: translation`);
};

test('`Matrix` calculates like `DOMMatrix`', () => {
  for (let i = 0; i < 200; i++) {
    const v = Array.from({ length: 6 }, random);
    const w = Array.from({ length: 6 }, random);
    const [x, y] = [random(), random()];
    const m = () => new Matrix(...v);
    const dom = new DOMMatrix(v);
    close(m().__concat(new Matrix(...w)), new DOMMatrix(w).multiply(dom), 'concat');
    close(m().__translate(x, y), new DOMMatrix().translate(x, y).multiply(dom), 'translate');
    close(m().__translateTransformed(x, y), dom.translate(x, y), 'translateTransformed');
    close(m().__scale(x, y), new DOMMatrix().scale(x, y).multiply(dom), 'scale');
    close(m().__rotate(x), new DOMMatrix().rotate((x * 180) / Math.PI).multiply(dom), 'rotate');
    // Dividing by a tiny determinant would magnify rounding errors beyond the tolerance. The point
    // checks below are skipped too.
    if (Math.abs(dom.a * dom.d - dom.b * dom.c) < 0.1) continue;
    const inverse = m();
    inverse.invert();
    close(inverse, dom.inverse(), 'invert');
    const p = m().__transformPointInPlace(new Point(x, y));
    const q = dom.transformPoint({ x, y });
    assert.ok(Math.hypot(p.x - q.x, p.y - q.y) < 1e-9);
    m().__transformInversePointInPlace(p);
    assert.ok(Math.hypot(p.x - x, p.y - y) < 1e-9);
  }
});

test('`Matrix3D` calculates like `DOMMatrix`', () => {
  for (let i = 0; i < 50; i++) {
    const [degrees, x, y, z] = [random() * 20, random(), random(), random()];
    const m = new Matrix3D();
    m.appendScale(x, y, z);
    m.appendRotation(degrees, new Vector3D(x, y, z));
    m.appendTranslation(z, x, y);
    // `DOMMatrix` methods put a new step before the existing ones, so the order is reversed: scale
    // is written last but applied first, as in `m`.
    const dom = new DOMMatrix().translate(z, x, y).rotateAxisAngle(x, y, z, degrees).scale(x, y, z);
    const check = (what: string, expected: DOMMatrix) => {
      for (const [k, v] of expected.toFloat64Array().entries())
        assert.ok(Math.abs(v - Number(m.rawData[k])) < TOLERANCE, `${what}: ${k}`);
    };
    check('steps', dom);
    // Rotation and translation have determinant 1, which leaves the product of the scale factors.
    assert.ok(Math.abs(m.determinant - x * y * z) < TOLERANCE);
    if (Math.abs(x * y * z) < 0.1) continue;
    m.invert();
    check('invert', dom.inverse());
  }
});
