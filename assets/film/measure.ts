// Measures pictures and symbols, including the width of their lines.
import { film, standing } from './format';
import { endOf, type Path } from './kit/draw';
import { apply, type Matrix, ONE, scaleOf, times } from './matrix';

export type Bounds = readonly [left: number, top: number, right: number, bottom: number];

export const join = (a: Bounds | null, b: Bounds | null): Bounds | null =>
  a && b ? [Math.min(a[0], b[0]), Math.min(a[1], b[1]), Math.max(a[2], b[2]), Math.max(a[3], b[3])] : (a ?? b);

/**
 * Returns the position on a quadratic curve, from 0 (start) to 1 (end), at which it turns back along one axis. A result
 * outside of this range means that it doesn't turn.
 */
const turning = (from: number, control: number, to: number): number => (from - control) / (from - 2 * control + to);
const curveAt = (from: number, control: number, to: number, t: number): number =>
  (1 - t) ** 2 * from + 2 * t * (1 - t) * control + t * t * to;

export function pictureBox(paths: readonly Path[], outer: Matrix = ONE): Bounds | null {
  let bounds: Bounds | null = null;
  for (const { matrix, d, line, w = 0 } of paths) {
    const m = times(outer, matrix);
    const r = line ? (w / 2) * scaleOf(m) : 0;
    const see = (x: number, y: number) => {
      bounds = join(bounds, [x - r, y - r, x + r, y + r]);
    };
    for (const contour of d) {
      let [px, py] = [0, 0];
      for (const edge of contour) {
        const [x, y] = apply(m, ...endOf(edge));
        if (edge.length === 4) {
          const [cx, cy] = apply(m, edge[0], edge[1]);
          for (const t of [turning(px, cx, x), turning(py, cy, y)])
            if (t > 0 && t < 1) see(curveAt(px, cx, x, t), curveAt(py, cy, y, t));
        }
        see(x, y);
        [px, py] = [x, y];
      }
    }
  }
  return bounds;
}

/** Returns the bounds of a symbol on a frame, with all of its children on their frame 1. */
export function box(name: string, frame = 1, matrix: Matrix = ONE): Bounds | null {
  const symbol = film.symbols[name];
  if (!symbol) return null;
  return standing(symbol, frame).reduce<Bounds | null>((bounds, { at, text, art, clip = '' }) => {
    const m = times(matrix, at);
    if (art) return join(bounds, pictureBox(film.pictures[art] ?? [], m));
    if (!text) return join(bounds, box(clip, 1, m));
    const corners = [apply(m, 0, 0), apply(m, text.w, 0), apply(m, 0, text.h), apply(m, text.w, text.h)];
    return corners.reduce<Bounds | null>((all, [x, y]) => join(all, [x, y, x, y]), bounds);
  }, null);
}
