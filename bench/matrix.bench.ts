// Compares matrices with gl-matrix. Each measured call handles a thousand matrices, as a single operation takes less
// time than the loop around it.
import { mat2d, mat4, vec2 } from 'gl-matrix';
import { Matrix } from '../src/playerglobal/geom/Matrix';
import { Matrix3D } from '../src/playerglobal/geom/Matrix3D';
import { Point } from '../src/playerglobal/geom/Point';
import { bench } from '../tools/testing/bench';

const COUNT = 1000;
/**
 * A rotation with a translation. Its determinant is 0.8 * 0.8 + 0.6 * 0.6 = 1, so repeated
 * inversion neither grows nor shrinks it.
 */
const VALUES = [0.8, 0.6, -0.6, 0.8, 12, 7] as const;
/**
 * Its determinant is about 0.998. As it is just below 1, thousands of concatenations shrink the
 * matrices slowly instead of overflowing.
 */
const STEP = [0.999, 0.001, -0.001, 0.999, 0.1, 0.2] as const;
const ours = Array.from({ length: COUNT }, () => new Matrix(...VALUES));
const theirs = Array.from({ length: COUNT }, () => mat2d.fromValues(...VALUES));
const [step, theirStep] = [new Matrix(...STEP), mat2d.fromValues(...STEP)];
const [point, theirPoint] = [new Point(1, 2), vec2.fromValues(1, 2)];

// Changes the matrices in place, so each run continues from the previous result. gl-matrix takes
// the step as its left operand, which applies it after `m`.
bench('concatenate 1000', {
  ours: () => {
    for (const m of ours) m.__concat(step);
  },
  'gl-matrix': () => {
    for (const m of theirs) mat2d.multiply(m, theirStep, m);
  },
});
bench('invert 1000', {
  ours: () => {
    for (const m of ours) m.invert();
  },
  'gl-matrix': () => {
    for (const m of theirs) mat2d.invert(m, m);
  },
});
bench('transform 1000 points', {
  ours: () => {
    // Resets the point for each matrix; otherwise, the results would build on each other.
    for (const m of ours) m.__transformPointInPlace(point.__setTo(1, 2));
  },
  'gl-matrix': () => {
    for (const m of theirs) vec2.transformMat2d(theirPoint, vec2.set(theirPoint, 1, 2), m);
  },
});

const spaces = Array.from({ length: COUNT }, () => Matrix3D.createABCD(...VALUES));
/**
 * Clones the numbers, so that the two libraries don't write to the same arrays.
 */
const theirSpaces = spaces.map(({ rawData }) => mat4.clone(rawData as unknown as mat4));
const [turn, theirTurn] = [
  Matrix3D.createABCD(...STEP),
  mat4.clone(Matrix3D.createABCD(...STEP).rawData as unknown as mat4),
];
bench('concatenate 1000 in 3D', {
  ours: () => {
    for (const m of spaces) m.append(turn);
  },
  'gl-matrix': () => {
    for (const m of theirSpaces) mat4.multiply(m, theirTurn, m);
  },
});
bench('invert 1000 in 3D', {
  ours: () => {
    for (const m of spaces) m.invert();
  },
  'gl-matrix': () => {
    for (const m of theirSpaces) mat4.invert(m, m);
  },
});
