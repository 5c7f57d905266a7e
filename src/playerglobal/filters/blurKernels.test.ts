/*
 * Compares the kernels that `kernelFor` returns with precomputed numbers: first the border and the
 * sum of weights for many radii, then single distances and weights.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { kernelFor } from './blurKernels';

const near = (a: number, b: number) => assert.ok(Math.abs(a - b) < 2e-8 * Math.max(1, Math.abs(b)), `${a} is not ${b}`);

test('the outermost samples of kernels are at the right distance, and all weights add up to 1', () => {
  // Radius 14 at quality 1 selects `box(14, 12, 5)`, whose outermost sample gives 5 / 12.
  const borders: [quality: number, to: number, border: number][] = [
    [1, 1, 1],
    [1, 3, 1.2 / 3],
    [1, 5, 2.2 / 5],
    [1, 7, 3 / 7],
    [1, 14, 5 / 12],
    [1, 50, 0.48],
    [1, 200000, 18 / 47],
    [2, 2, 0.7017543859649122],
    [2, 3, 3.11111111 / 3],
    [2, 4, 0.8615384615466667],
    [2, 6, 5.37777778 / 6],
    [2, 12, 11.40517241 / 12],
    [2, 15, 1.028125],
    [2, 16, 1.0901162790697676],
    [3, 17, 29.46992864 / 29],
    [3, 80, 0.9871561225375337],
    [3, 200000, 1.0716272373286213],
  ];
  for (const [quality, to, border] of borders) {
    const { center, pairs, ...kernel } = kernelFor(to, quality);
    near(kernel.border, border);
    // Values at odd indices are weights, counted twice because each applies to two opposite
    // samples.
    near(
      pairs.reduce((sum, value, i) => sum + (i % 2 ? 2 * value : 0), center),
      1,
    );
  }
  // Radius 4 selects order 12, so the first distance is (2 * 12 - 6) / 13 = 1.3846 pixels, divided
  // by 3.75.
  const { center, pairs } = kernelFor(4, 2);
  const wanted = [0.227027027, 1.3846153846 / 3.75, 0.3162162162, 3.2307692308 / 3.75, 0.0702702703];
  for (const [i, value] of [center, ...pairs].entries()) near(value, wanted[i]!);
  near(kernelFor(29, 2).pairs[0]!, 1.49847095 / 29);
});
