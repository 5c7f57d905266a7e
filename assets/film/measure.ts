// Measures pictures and symbols, including the width of their lines.
import { film, type Matrix, ONE, standing } from './format';
import { type Edge, edgesOf } from './kit/draw';

export type Bounds = readonly [left: number, top: number, right: number, bottom: number];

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
export const join = (a: Bounds | null, b: Bounds | null): Bounds | null =>
  a && b ? [Math.min(a[0], b[0]), Math.min(a[1], b[1]), Math.max(a[2], b[2]), Math.max(a[3], b[3])] : (a ?? b);

/** A path of a picture. Its first edge only moves to the starting point. */
export interface Path {
  matrix: Matrix;
  edges: readonly Edge[];
  /** A colour, or "url(#id)" for a gradient. */
  fill: string | null;
  opacity: number;
  line: { colour: string; width: number } | null;
}
const parsed = new Map<string, Path[]>();
/** Returns the paths of a picture, from bottom to top. */
export function pathsOf(picture: string): readonly Path[] {
  const known = parsed.get(picture);
  if (known) return known;
  const paths: Path[] = [];
  const stack: Matrix[] = [ONE];
  const current = () => stack.at(-1) ?? ONE;
  for (const [tag, group, path = ''] of picture.matchAll(/<g([^>]*)>|<path([^>]*)>|<\/g>/g)) {
    if (tag === '</g>') stack.pop();
    else if (group !== undefined) {
      const values = /matrix\(([^)]*)\)/.exec(group)?.[1]?.split(/[ ,]+/).map(Number);
      stack.push(values ? times(current(), values as unknown as Matrix) : current());
    } else {
      const attribute = (name: string) => new RegExp(` ${name}="([^"]*)"`).exec(path)?.[1];
      const fill = attribute('fill') ?? 'none';
      const colour = attribute('stroke');
      paths.push({
        matrix: current(),
        edges: edgesOf(attribute('d') ?? ''),
        fill: fill === 'none' ? null : fill,
        opacity: Number(attribute('opacity') ?? 1),
        line: colour ? { colour, width: Number(attribute('stroke-width') ?? 1) } : null,
      });
    }
  }
  parsed.set(picture, paths);
  return paths;
}

/**
 * Returns the position on a quadratic curve, from 0 (start) to 1 (end), at which it turns back along one axis. A result
 * outside of this range means that it doesn't turn.
 */
const turning = (from: number, control: number, to: number): number => (from - control) / (from - 2 * control + to);
const curveAt = (from: number, control: number, to: number, t: number): number =>
  (1 - t) ** 2 * from + 2 * t * (1 - t) * control + t * t * to;

export function pictureBox(picture: string, outer: Matrix = ONE): Bounds | null {
  let bounds: Bounds | null = null;
  for (const { matrix, edges, line } of pathsOf(picture)) {
    const m = times(outer, matrix);
    const r = ((line?.width ?? 0) / 2) * scaleOf(m);
    const see = (x: number, y: number) => {
      bounds = join(bounds, [x - r, y - r, x + r, y + r]);
    };
    let [px, py] = [0, 0];
    for (const { kind, values } of edges) {
      if (kind === 'Z') continue;
      const [x, y] = apply(m, values.at(-2) ?? 0, values.at(-1) ?? 0);
      if (kind === 'Q') {
        const [cx, cy] = apply(m, values[0] ?? 0, values[1] ?? 0);
        for (const t of [turning(px, cx, x), turning(py, cy, y)])
          if (t > 0 && t < 1) see(curveAt(px, cx, x, t), curveAt(py, cy, y, t));
      }
      see(x, y);
      [px, py] = [x, y];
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
    if (art) return join(bounds, pictureBox(film.pictures[art] ?? '', m));
    if (!text) return join(bounds, box(clip, 1, m));
    const corners = [apply(m, 0, 0), apply(m, text.w, 0), apply(m, 0, text.h), apply(m, text.w, text.h)];
    return corners.reduce<Bounds | null>((all, [x, y]) => join(all, [x, y, x, y]), bounds);
  }, null);
}
