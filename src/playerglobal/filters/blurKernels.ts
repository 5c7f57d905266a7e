// Distances and weights of a blur's samples along one axis. A few kernels serve all radii: a larger radius spreads the samples.
import type { int } from '../../kernel/asc';

export interface Kernel {
  /** The largest radius for which this kernel is used. */
  readonly maxRadius: number;
  /** The distance of the outermost samples, as a fraction of the radius. */
  readonly border: number;
  /** The weight of the centre pixel. All weights add up to 1. */
  readonly center: number;
  /** Distance (as a fraction of the radius) and weight for each pair of samples, one on either side. Padded to an even number of pairs. */
  readonly pairs: readonly number[];
}

/** Reads only the centre pixel: no blur. */
const COPY: Kernel = { maxRadius: 1, border: 1, center: 1, pairs: [] };

function kernel(maxRadius: number, divisor: number, distances: readonly number[], weights: readonly number[]): Kernel {
  const total = 1 + 2 * weights.reduce((sum, weight) => sum + weight, 0);
  const pairs = distances.flatMap((distance, i) => [distance / divisor, (weights[i] as number) / total]);
  if (distances.length % 2) pairs.push(0, 0);
  return { maxRadius, border: (distances[distances.length - 1] as number) / divisor, center: 1 / total, pairs };
}
const upTo = (count: int): int[] => Array.from({ length: count }, (_, i) => i + 1);

/** Gives all samples the same weight. */
const box = (maxRadius: number, divisor: number, count: int, step = 1): Kernel =>
  kernel(
    maxRadius,
    divisor,
    upTo(count).map((i) => i * step),
    Array(count).fill(1),
  );

/**
 * Weights the samples by binomial coefficients. Each sample lies between two pixels, so that one texture read interpolates both.
 * `isStretched` halves the slope.
 */
function smooth(maxRadius: number, divisor: number, order: int, count: int, isStretched = false): Kernel {
  const middle = Math.floor(order / 2);
  const coefficients = [1]; // relative to the middle one, since absolute values exceed the range of numbers
  for (let i = 1; i <= 2 * count; i++)
    coefficients.push(((coefficients[i - 1] as number) * (order - middle - i + 1)) / (middle + i));
  const both = (i: int): number => (i ? (coefficients[i - 1] as number) + (coefficients[i] as number) : 1);
  const weightOf = (i: int): number => {
    if (!isStretched) return both(2 * i);
    return i % 2 ? (both(i - 1) + both(i + 1)) / 2 : both(i);
  };
  const distances = upTo(count).map((i) => (2 * i * order - middle) / (order + 1));
  return kernel(maxRadius, divisor, distances, upTo(count).map(weightOf));
}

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
  return kernels[kernels.length - 1] as Kernel;
}
/** The number of shader registers that hold the pairs of the largest kernel, two in each. */
export const MAX_REGISTERS = 17;
