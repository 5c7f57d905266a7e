// The kernels of blurs: the positions and weights of the pixels that are read for each blurred pixel. A kernel is used
// for several radii, by scaling its positions.
import type { int } from '../../kernel/asc';

export interface Kernel {
  /** The largest radius for which this kernel is used. */
  readonly maxRadius: number;
  /** The distance of the outermost samples from the centre, as a fraction of the radius. */
  readonly border: number;
  /** The weight of the centre pixel. All weights add up to 1. */
  readonly center: number;
  /**
   * Two numbers for each pair of samples at opposite sides of the centre: their distance from it as a fraction of the
   * radius, and the weight of each sample. The number of pairs is even, because a shader register holds two of them.
   */
  readonly pairs: readonly number[];
}

/** Reads only the centre pixel, so nothing is blurred. */
const COPY: Kernel = { maxRadius: 1, border: 1, center: 1, pairs: [] };

/**
 * Creates a kernel from the distances and weights of the samples on one side. Weights are relative to the centre's
 * weight. `baseRadius`: the radius at which the distances are in pixels; for other radii, they are scaled.
 */
function kernel(
  maxRadius: number,
  baseRadius: number,
  distances: readonly number[],
  weights: readonly number[],
): Kernel {
  const total = 1 + 2 * weights.reduce((sum, weight) => sum + weight, 0);
  const pairs = distances.flatMap((distance, i) => [distance / baseRadius, weights[i]! / total]);
  if (distances.length % 2) pairs.push(0, 0);
  return { maxRadius, border: distances[distances.length - 1]! / baseRadius, center: 1 / total, pairs };
}
const upTo = (count: int): int[] => Array.from({ length: count }, (_, i) => i + 1);

/**
 * Creates a kernel for radii up to `maxRadius`, with `count` samples on each side, which all have the same weight. At
 * the radius `baseRadius`, they are `step` pixels apart.
 */
const box = (maxRadius: number, baseRadius: number, count: int, step = 1): Kernel =>
  kernel(
    maxRadius,
    baseRadius,
    upTo(count).map((i) => i * step),
    Array(count).fill(1),
  );

/**
 * Creates a kernel for radii up to `maxRadius`, with `count` samples on each side. Their weights decrease smoothly from
 * the centre: they are the binomial coefficients of (1 + x)^order, so a higher order spreads the blur more widely.
 * `isStretched` doubles the width of this curve. At the radius `baseRadius`, each sample lies between two pixels, so
 * that the GPU interpolates both in a single read.
 */
function smooth(maxRadius: number, baseRadius: number, order: int, count: int, isStretched = false): Kernel {
  const middle = Math.floor(order / 2);
  const coefficients = [1]; // the binomial coefficients from the middle one on, as fractions of it
  for (let i = 1; i <= 2 * count; i++)
    coefficients.push((coefficients[i - 1]! * (order - middle - i + 1)) / (middle + i));
  const both = (i: int): number => (i ? coefficients[i - 1]! + coefficients[i]! : 1);
  const weightOf = (i: int): number => {
    if (!isStretched) return both(2 * i);
    return i % 2 ? (both(i - 1) + both(i + 1)) / 2 : both(i);
  };
  const distances = upTo(count).map((i) => (2 * i * order - middle) / (order + 1));
  return kernel(maxRadius, baseRadius, distances, upTo(count).map(weightOf));
}

/** The kernels for low quality, sorted by radius. */
const LOW = [
  COPY,
  box(3, 3, 1, 1.2),
  box(5, 5, 2, 1.1),
  box(7, 7, 3),
  box(10, 9, 4),
  box(14, 12, 5),
  box(18, 15, 7),
  box(23, 19, 9),
  box(40, 23, 11),
  box(50, 25, 12),
  box(70, 29, 13),
  box(100000, 47, 18),
];
/** The kernels for medium and high quality, sorted by radius. */
const MEDIUM_AND_HIGH = [
  COPY,
  smooth(2, 1.9, 8, 1),
  smooth(3, 3, 8, 2),
  smooth(4, 3.75, 12, 2),
  smooth(5, 5, 25, 3),
  smooth(6, 6, 44, 3),
  smooth(7, 7, 41, 4),
  smooth(8, 8, 49, 4),
  smooth(9, 9, 100, 4),
  smooth(10, 10, 100, 5),
  smooth(11, 11, 100, 5),
  smooth(12, 12, 115, 6),
  smooth(13, 13, 135, 7),
  smooth(14, 14, 159, 8),
  smooth(15, 15, 191, 8),
  smooth(16, 16, 300, 9),
  smooth(29, 29, 980, 15),
  smooth(80, 46, 500, 23, true),
  smooth(100000, 61, 500, 33, true),
];

export function kernelFor(radius: number, quality: int): Kernel {
  const kernels = quality < 2 ? LOW : MEDIUM_AND_HIGH;
  for (const kernel of kernels) if (radius <= kernel.maxRadius) return kernel;
  return kernels[kernels.length - 1]!;
}
/** The number of shader registers that the largest kernel needs. Each register holds two pairs of samples. */
export const MAX_REGISTERS = 17;
