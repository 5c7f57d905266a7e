/*
 * Runs `Transform` on a fake display object that offers just the internals needed here and logs
 * the calls it gets. A change is checked from two sides: what it reported to the object, and what
 * the properties return afterwards. In the strings from `after`, the part before the semicolon
 * belongs to one change, while the number after it stays set once game code has edited the object.
 * Steps within a test therefore depend on their order.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { DisplayObject } from '../display/DisplayObject';
import { Placement } from '../native/display/Placement';
import { ColorTransform } from './ColorTransform';
import { Matrix } from './Matrix';
import { Matrix3D } from './Matrix3D';
import { Transform } from './Transform';

/**
 * Creates the transform of a fake display object. `after` runs a function, and returns which methods of the display
 * object were called, followed by what game code has edited.
 */
function shown(parent: { transform: Transform } | null = null) {
  const log: string[] = [];
  const object = {
    __internal: {
      __placement: new Placement(null),
      __renderParentInternal: parent,
      __setDirty: (bits: number) => log.push(`dirty ${bits}`),
      __moved: () => log.push('moved'),
      __matrixIsSet: () => {},
      __settle: () => {},
      // Differs from the transform's own matrix, so a test can tell that `concatenatedMatrix`
      // comes from here.
      __getWorldTransform: () => new Matrix(2),
    },
  };
  const transform = new Transform(object as unknown as DisplayObject);
  const after = (change: () => void) => {
    // Empties the array in place, because the fake methods above write to this same one. The edit
    // state isn't reset.
    log.length = 0;
    change();
    return `${log.join(', ')}; ${object.__internal.__placement.edited}`;
  };
  return { object: object as unknown as DisplayObject, transform, after };
}

test('setting `matrix` marks the changed properties of the display object as dirty', () => {
  const { transform, after } = shown();
  // Both offsets need correction when set: 3.14 is cut to 3.1, which is 62 twips, and NaN becomes
  // 0.
  const m = new Matrix(1, 0, 0, 1, 3.14, Number.NaN);
  assert.equal(
    after(() => (transform.matrix = m)),
    'moved; 2',
  );
  assert.equal(String(transform.matrix), String(new Matrix(1, 0, 0, 1, 3.1)));
  assert.equal(
    after(() => (transform.matrix = new Matrix(2))),
    'moved; 2',
  );
  // Null only sets a flag, so no call is logged. The 2 remains from the earlier changes.
  assert.equal(
    after(() => (transform.matrix = null)),
    '; 2',
  );
  // Both getters return null, but the matrix underneath keeps its scale of 2.
  assert.ok(transform.matrix === null && transform.concatenatedMatrix === null && transform._matrix.a === 2);
  // Setting a real matrix clears the flag, which makes `concatenatedMatrix` readable again.
  after(() => (transform.matrix = m));
  assert.equal(String(transform.concatenatedMatrix), String(new Matrix(2)));
});

test('setting `colorTransform` marks the display object as changed', () => {
  const { transform, after } = shown();
  const setAlpha = (alpha: number) => after(() => (transform.colorTransform = new ColorTransform(1, 1, 1, alpha)));
  // The first alpha equals the default, so the setter returns before it reports anything. The
  // final 1 does count, because it replaces 0.
  assert.deepEqual([1, 0.5, 0.005, 0, 1].map(setAlpha), [
    ...['; 0', 'dirty 2; 2', 'dirty 2; 2', 'dirty 2; 2', 'dirty 2; 2'],
  ]);
  // The getter returns a copy, so this write is lost.
  transform.colorTransform.redOffset = 9;
  assert.equal(transform.colorTransform.redOffset, 0);
  assert.throws(() => (transform.colorTransform = null!), { errorID: 2007 });
  assert.throws(() => new Transform(null!), { errorID: 2007 });
});

test('`concatenatedColorTransform` includes the transforms of the parents', () => {
  const parent = shown().transform;
  const child = shown({ transform: parent }).transform;
  parent._colorTransform.alphaMultiplier = 0.5;
  child._colorTransform.alphaMultiplier = 0.5;
  assert.equal(child.concatenatedColorTransform.alphaMultiplier, 0.25);
  // Both reads return one reused object. Callers that keep the result see it change with the next
  // read.
  assert.equal(child.concatenatedColorTransform, child.concatenatedColorTransform);
});

test('3D matrices and projections are stored', () => {
  const { object, transform } = shown();
  assert.equal(transform.matrix3D, null);
  transform.matrix3D = Matrix3D.create2D(5, 6);
  const copy = transform.matrix3D;
  // Each read clones the stored matrix.
  assert.ok(copy.position.x === 5 && copy !== transform.matrix3D);
  transform.matrix3D = null;
  // Null drops the 3D state, on which both getters depend, but not the stored matrix.
  assert.ok(transform.matrix3D === null && transform.getRelativeMatrix3D(object) === null);
  // Without an argument, the matrix from before the null comes back, with its x of 5.
  transform.__makeIt3D();
  // The assertion above narrowed the type of `matrix3D` to null, so the cast has to widen it
  // again.
  assert.equal((transform.matrix3D as Matrix3D | null)?.position.x, 5);
  const projection = transform.perspectiveProjection;
  projection.fieldOfView = 20;
  // Null resets the existing projection instead of replacing it, so the reference taken earlier
  // also sees 20 return to 55.
  transform.perspectiveProjection = null;
  assert.ok(projection === transform.perspectiveProjection && projection.fieldOfView === 55);
});
