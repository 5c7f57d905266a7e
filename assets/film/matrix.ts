// Affine transformations of pictures and symbols.

/** An affine transformation, in the order of SVG's `matrix()`. */
export type Matrix = readonly [a: number, b: number, c: number, d: number, x: number, y: number];
export const ONE: Matrix = [1, 0, 0, 1, 0, 0];

/**
 * Rounds a number of a drawing to some decimals. If it is missing or infinite, the stack of the error shows which
 * drawing is wrong.
 */
export function rounded(value: number, decimals: number): number {
  if (!Number.isFinite(value)) throw new Error(`${value} in a drawing`);
  return +value.toFixed(decimals);
}
/** Limits a value to the range from 0 to 1. */
export const clamp = (value: number): number => Math.max(0, Math.min(1, value));
export const radians = (degrees: number): number => (degrees * Math.PI) / 180;

/** Returns the matrix that scales by `sx` and `sy`, then rotates by `turn` degrees, then moves to (x, y). */
export function place(x = 0, y = 0, turn = 0, sx = 1, sy = sx): Matrix {
  const c = Math.cos(radians(turn));
  const s = Math.sin(radians(turn));
  return [c * sx, s * sx, -s * sy, c * sy, x, y].map((value) => rounded(value, 4)) as unknown as Matrix;
}
/** The parameters of `place`. */
export type Placing = readonly [x?: number, y?: number, turn?: number, sx?: number, sy?: number];

/** Multiplies two matrices: the result applies `n` first, then `m`. */
export const times = (m: Matrix, n: Matrix): Matrix => [
  m[0] * n[0] + m[2] * n[1],
  m[1] * n[0] + m[3] * n[1],
  m[0] * n[2] + m[2] * n[3],
  m[1] * n[2] + m[3] * n[3],
  m[0] * n[4] + m[2] * n[5] + m[4],
  m[1] * n[4] + m[3] * n[5] + m[5],
];
export const apply = (m: Matrix, x: number, y: number): [x: number, y: number] => [
  m[0] * x + m[2] * y + m[4],
  m[1] * x + m[3] * y + m[5],
];
/** Returns the factor by which a matrix scales lengths. */
export const scaleOf = (m: Matrix): number => Math.sqrt(Math.abs(m[0] * m[3] - m[1] * m[2]));
