import type { int } from '../../kernel/asc';

/** A direction for each corner of the grid, the same whenever it is asked for. */
function slope(x: int, y: int, seed: int, dx: number, dy: number): number {
  let hash = Math.imul(x, 374761393) + Math.imul(y, 668265263) + Math.imul(seed + 1, 974634777);
  hash = Math.imul(hash ^ (hash >>> 13), 1274126177);
  const angle = ((hash ^ (hash >>> 16)) >>> 0) / 683565275.576;
  return Math.cos(angle) * dx + Math.sin(angle) * dy;
}
const ease = (t: number): number => t * t * t * (t * (6 * t - 15) + 10);
const between = (a: number, b: number, t: number): number => a + (b - a) * t;

/** Ken Perlin's noise: smooth hills and valleys, one to each cell of a grid, from -0.5 to 0.5 or a little more. */
export function noise(x: number, y: number, seed: int): number {
  const column = Math.floor(x);
  const row = Math.floor(y);
  const dx = x - column;
  const dy = y - row;
  const top = between(slope(column, row, seed, dx, dy), slope(column + 1, row, seed, dx - 1, dy), ease(dx));
  const bottom = between(
    slope(column, row + 1, seed, dx, dy - 1),
    slope(column + 1, row + 1, seed, dx - 1, dy - 1),
    ease(dx),
  );
  return between(top, bottom, ease(dy));
}
