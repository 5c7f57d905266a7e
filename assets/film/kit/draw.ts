// Drawing functions. They return pictures as data: lists of paths. Outlines consist of lines and quadratic curves, which
// correspond directly to the edges of a film's shapes.
import { type Matrix, ONE, place, radians, rounded, times } from '../matrix';

export type Spot = readonly [x: number, y: number];
/** A straight line to (x, y), or a quadratic curve with the control point (cx, cy). */
export type Edge = Spot | readonly [cx: number, cy: number, x: number, y: number];
/** Edges that follow each other. The first one is only the starting point. */
export type Contour = readonly Edge[];
/** One or several contours. `[...a, ...b]` joins outlines. Where contours overlap, there is a hole. */
export type Outline = readonly Contour[];
/** A colour like "#1c1433". */
export type Colour = string;
/** The colours of one material, from dark to light. */
export type Ramp = readonly [shade: Colour, body: Colour, light: Colour];
/** A point. If it is the corner of a polygon, `radius` rounds the corner. */
export type Point = readonly [x: number, y: number, radius?: number];
/** A colour in a gradient. `offset` is its position, from 0 to 1. */
export type Stop = readonly [offset: number, colour: Colour, opacity?: number];
/** A linear gradient from (x1, y1) to (x2, y2), or a radial one around (cx, cy). */
export type Gradient = { stops: readonly Stop[] } & (
  | { x1: number; y1: number; x2: number; y2: number }
  | { cx: number; cy: number; r: number }
);

/** Rounds a number to two decimals. */
export const n2 = (value: number): number => rounded(value, 2);
/** Reads rows of numbers, such as points, from text like "12 5, 20 15". */
export const numbers = <T extends readonly (number | undefined)[] = Point>(text: string): T[] =>
  text.split(',').map((row) => row.trim().split(/\s+/).map(Number) as unknown as T);
/** Calls `make` with the numbers of each row of a text, as in `each('12 5, 20 15', (x, y) => ..)`. Returns its results. */
export const each = <T>(text: string, make: (...row: number[]) => T): T[] =>
  numbers<number[]>(text).map((row) => make(...row));
/** Points, either as a list or as text like "12 5, 20 15 3", which has a comma between two points. */
export type Points = string | readonly Point[];
const pointsOf = (points: Points): readonly Point[] => (typeof points === 'string' ? numbers(points) : points);
/** Returns the points, and the same points mirrored at x 0, for parts that exist on both sides. */
export const both = (points: string): [Point[], Point[]] => {
  const side = numbers(points);
  return [side, side.map(([x, y, ...radius]) => [-x, y, ...radius])];
};

export interface Dice {
  /** Returns a random number from 0 to 1. */
  (): number;
  /** Returns a random number between `from` and `to`. */
  in(from: number, to: number): number;
  /** Returns a random item of a list. */
  pick<T>(list: readonly T[]): T;
}
/**
 * Creates a generator of random numbers. The same seed always gives the same numbers, so that every build draws the
 * same pictures.
 */
export function dice(seed: number): Dice {
  let s = (seed * 2654435761) >>> 0 || 1;
  const next = (): number => {
    s = (s + 0x6d2b79f5) >>> 0;
    let t = Math.imul(s ^ (s >>> 15), 1 | s);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
  return Object.assign(next, {
    in: (from: number, to: number) => from + (to - from) * next(),
    pick: <T>(list: readonly T[]) => list[Math.floor(next() * list.length)] as T,
  });
}

// ---------- outlines ----------

/** Returns the item at `i`. An index just beyond one end of the list continues at the other. */
export const around = <T>(list: readonly T[], i: number): T => list[(i + list.length) % list.length] as T;
const middle = (a: Point, b: Point): Spot => [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
const distance = (a: Point, b: Point): number => Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;

const roundEdge = (edge: Edge | Point): Edge =>
  edge.length === 4 ? [n2(edge[0]), n2(edge[1]), n2(edge[2]), n2(edge[3])] : [n2(edge[0]), n2(edge[1])];
/** Returns the point to which an edge leads. */
export const endOf = (edge: Edge): Spot => (edge.length === 4 ? [edge[2], edge[3]] : edge);
/** An open outline through these edges. `line('0 0, 5 -9 10 0')` is the same as `line([0, 0], [5, -9, 10, 0])`. */
export const line = (...edges: readonly (string | Edge | Point)[]): Outline => [
  edges.flatMap((edge) => (typeof edge === 'string' ? numbers<Edge>(edge) : [edge])).map(roundEdge),
];
/** Like `line`, but leads back to the starting point. */
export function closed(...edges: readonly (string | Edge | Point)[]): Outline {
  const [contour = []] = line(...edges);
  const [x, y] = endOf(around(contour, 0));
  const [endX, endY] = endOf(around(contour, -1));
  return [x === endX && y === endY ? contour : [...contour, [x, y]]];
}
/** A polygon with rounded corners. `r` is their radius, unless a point has its own. */
export const poly = (points: Points, r = 0): Outline =>
  closed(
    ...pointsOf(points).flatMap((p, i, all): Edge[] => {
      const [x, y, radius = r] = p;
      if (!radius) return [[x, y]];
      const towards = (q: Point): Spot => {
        const length = distance(p, q);
        const k = Math.min(radius, length / 2) / length;
        return [x + (q[0] - x) * k, y + (q[1] - y) * k];
      };
      return [towards(around(all, i - 1)), [x, y, ...towards(around(all, i + 1))]];
    }),
  );
export const rect = (x: number, y: number, w: number, h: number, r = 0): Outline =>
  poly(
    [
      [x, y],
      [x + w, y],
      [x + w, y + h],
      [x, y + h],
    ],
    r,
  );

/** A closed shape without corners, for everything organic. It bends towards the points, but doesn't reach them. */
export function soft(points: Points): Outline {
  const all = pointsOf(points);
  const after = (i: number) => middle(around(all, i), around(all, i + 1));
  return closed(after(-1), ...all.map(([x, y], i): Edge => [x, y, ...after(i)]));
}

/** An oval of eight curves. */
export function oval(cx: number, cy: number, rx: number, ry = rx): Outline {
  const control = 1 / Math.cos(Math.PI / 8); // the distance of the control points, where 1 is the oval's edge
  const at = (eighths: number, distance: number) => {
    const angle = (eighths * Math.PI) / 4;
    return [cx + rx * distance * Math.cos(angle), cy + ry * distance * Math.sin(angle)] as const;
  };
  return closed(at(0, 1), ...Array.from({ length: 8 }, (_, i): Edge => [...at(i + 0.5, control), ...at(i + 1, 1)]));
}

/**
 * A star with `n` points around (0, 0). `turn` rotates it, in radians. `corners` is the radius of its rounded corners.
 */
export const star = (n: number, outer: number, inner: number, turn = 0, corners = 0): Outline =>
  poly(
    Array.from({ length: n * 2 }, (_, i) => {
      const r = i % 2 ? inner : outer;
      const angle = turn + (i * Math.PI) / n;
      return [Math.cos(angle) * r, Math.sin(angle) * r];
    }),
    corners,
  );

/** Returns points on a smooth line through the given ones. Two given points are connected in `steps` steps. */
export function spine(points: readonly Point[], steps = 6): Point[] {
  const out: Point[] = [];
  const last = points.length - 1;
  const get = (i: number) => points[Math.max(0, Math.min(last, i))]!;
  for (let i = 0; i < last; i++)
    for (let step = 0; step < steps; step++) {
      const t = step / steps;
      const [before, from, to, after] = [get(i - 1), get(i), get(i + 1), get(i + 2)];
      /** Returns the x (0) or y (1) on a Catmull-Rom spline. */
      const at = (axis: 0 | 1) => {
        const [a, b, c, d] = [before[axis], from[axis], to[axis], after[axis]];
        return 0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
      };
      out.push([at(0), at(1)]);
    }
  const [x, y] = get(last);
  out.push([x, y]);
  return out;
}

/** An open, smooth line for strokes. It passes through the first and last point, and near the others. */
export function curve(points: Points): Outline {
  const [[x, y], ...rest] = pointsOf(points) as [Point, ...Point[]];
  const edges = rest.slice(1).map((next, i): Edge => {
    const p = rest[i]!;
    const [toX, toY] = i === rest.length - 2 ? next : middle(p, next);
    return [p[0], p[1], toX, toY];
  });
  return line([x, y], ...edges);
}

/**
 * A line of varying thickness through the points, for limbs, vines and horns. The thickness changes from the first to
 * the last of `widths`, which apply at equal distances along the line.
 */
export function limb(points: Points, widths: readonly number[], steps = 5): Outline {
  const middle = spine(pointsOf(points), steps);
  const last = middle.length - 1;
  const left: Point[] = [];
  const right: Point[] = [];
  for (const [i, [x, y]] of middle.entries()) {
    const before = middle[Math.max(0, i - 1)]!;
    const after = middle[Math.min(last, i + 1)]!;
    const length = distance(before, after);
    const at = (i / last) * (widths.length - 1);
    const section = Math.min(widths.length - 2, Math.floor(at));
    const [from, to] = widths.slice(section, section + 2) as [number, number];
    const half = (from + (to - from) * (at - section)) / 2;
    const acrossX = (-(after[1] - before[1]) / length) * half;
    const acrossY = ((after[0] - before[0]) / length) * half;
    left.push([x + acrossX, y + acrossY]);
    right.unshift([x - acrossX, y - acrossY]);
  }
  return soft([...left, ...right]);
}

/**
 * Returns the points of a spiral that winds inwards. It starts at `from` degrees, at a distance of `r` from the centre,
 * and ends at `r * end`. A negative number of `turns` makes it run counterclockwise.
 */
export function curl(cx: number, cy: number, r: number, from: number, turns: number, end = 0.2): Point[] {
  const steps = Math.max(6, Math.round(Math.abs(turns) * 10));
  return Array.from({ length: steps + 1 }, (_, i) => {
    const angle = radians(from + (turns * 360 * i) / steps);
    const distance = r * (1 - ((1 - end) * i) / steps);
    return [cx + Math.cos(angle) * distance, cy + Math.sin(angle) * distance];
  });
}

/**
 * A pointed leaf that starts at (x, y) and points in the direction `angle`, in degrees (0: right, 90: down). `bend`
 * curves it. `fat` is the position of its widest part, from 0 (base) to 1 (tip).
 */
export function leaf(x: number, y: number, len: number, wide: number, angle: number, bend = 0, fat = 0.4): Outline {
  const [cos, sin] = [Math.cos(radians(angle)), Math.sin(radians(angle))];
  /** Returns the point that is `along` pixels from the leaf's start, and `beside` pixels from its middle line. */
  const at = (along: number, beside: number) =>
    [x + along * cos - beside * sin, y + along * sin + beside * cos] as const;
  const tip = at(len, 0);
  return closed([x, y], [...at(len * fat, bend - wide), ...tip], [...at(len * fat, bend + wide), x, y]);
}

/**
 * A cloud or a tree crown: bumps along an oval, with sharp valleys between them. `puff` is the height of a bump as a
 * share of its width.
 */
export function scallop(
  cx: number,
  cy: number,
  rx: number,
  ry: number,
  bumps: number,
  rnd: Dice,
  puff = 0.34,
): Outline {
  const start = rnd() * 6.28;
  const valleys = Array.from({ length: bumps }, (_, i): Point => {
    const angle = start + ((i + rnd.in(-0.25, 0.25)) * 2 * Math.PI) / bumps;
    const distance = rnd.in(0.9, 1.06);
    return [cx + Math.cos(angle) * rx * distance, cy + Math.sin(angle) * ry * distance];
  });
  const bump = (a: Point, b: Point): Edge => {
    const [x, y] = middle(a, b);
    return [x + (b[1] - a[1]) * puff * 2, y - (b[0] - a[0]) * puff * 2, b[0], b[1]];
  };
  const [x, y] = around(valleys, 0);
  return closed([x, y], ...valleys.map((a, i) => bump(a, around(valleys, i + 1))));
}

/** Returns the outline with `change` applied to all of its points. */
export const reshape = (d: Outline, change: (x: number, y: number) => Spot): Outline =>
  d.map((contour) =>
    contour.map((edge) =>
      roundEdge(edge.length === 4 ? [...change(edge[0], edge[1]), ...change(edge[2], edge[3])] : change(...edge)),
    ),
  );
/** Returns the outline scaled, then rotated by `turn` degrees, then moved by (x, y). */
export function move(d: Outline, x = 0, y = 0, turn = 0, sx = 1, sy = sx): Outline {
  const c = Math.cos(radians(turn));
  const s = Math.sin(radians(turn));
  return reshape(d, (a, b) => [x + a * sx * c - b * sy * s, y + a * sx * s + b * sy * c]);
}
/** Returns the left (x), top (y), right (r) and bottom (b) edge of an outline, including its control points. */
export function box(d: Outline): { x: number; y: number; r: number; b: number } {
  const values = d.flat(2);
  const xs = values.filter((_, i) => i % 2 === 0);
  const ys = values.filter((_, i) => i % 2);
  return { x: Math.min(...xs), y: Math.min(...ys), r: Math.max(...xs), b: Math.max(...ys) };
}

// ---------- colours, gradients and drawing ----------

/** Mixes two colours. `t` is the share of `b`, from 0 to 1. */
export function mix(a: Colour, b: Colour, t: number): Colour {
  const channel = (colour: Colour, i: number) => Number.parseInt(colour.slice(1 + i * 2, 3 + i * 2), 16);
  const mixed = [0, 1, 2].map((i) => Math.round(channel(a, i) + (channel(b, i) - channel(a, i)) * t));
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
}
/** Mixes another colour into a ramp. `t` is the share of this colour, from 0 to 1. */
export const tinge = ([shade, body, light]: Ramp, colour: Colour, t: number): Ramp => [
  mix(shade, colour, t),
  mix(body, colour, t),
  mix(light, colour, t),
];

/** Rounds the numbers of a gradient's stops. Offsets must ascend and end at 1. */
function ascending(stops: readonly Stop[]): Stop[] {
  if (stops.length > 15) throw new Error('a gradient can have at most 15 stops');
  let last = 0;
  return stops.map(([offset, colour, opacity = 1]) => {
    last = Math.max(last, Math.min(1, offset));
    return [n2(last), colour, n2(opacity)];
  });
}
/** Returns a linear gradient from (x1, y1) to (x2, y2), to be used like a colour. */
export const fade = (x1: number, y1: number, x2: number, y2: number, ...stops: readonly Stop[]): Gradient => ({
  x1: n2(x1),
  y1: n2(y1),
  x2: n2(x2),
  y2: n2(y2),
  stops: ascending(stops),
});
/** Returns a radial gradient around (cx, cy), to be used like a colour. */
export const glow = (cx: number, cy: number, r: number, ...stops: readonly Stop[]): Gradient => ({
  cx: n2(cx),
  cy: n2(cy),
  r: n2(r),
  stops: ascending(stops),
});

/**
 * Returns a gradient that lights a shape from above: light down to `from`, then the body colour, and shade below `to`.
 * Both positions are between 0 (top of the shape) and 1 (bottom).
 */
export function lit(d: Outline, [shade, base, light]: Ramp, from = 0.3, to = 0.72): Gradient {
  const { y, b } = box(d);
  const e = 0.6 / Math.max(4, b - y); // half the width of the soft edge between two colours
  return fade(0, y, 0, b, [0, light], [from - e, light], [from + e, base], [to - e, base], [to + e, shade], [1, shade]);
}
/** Returns a gradient that lights a round shape from above. Its centre is (cx, cy) and its radius is `r`. */
export function round(cx: number, cy: number, r: number, [shade, base, light]: Ramp): Gradient {
  return glow(
    cx,
    cy - r * 0.45,
    r * 1.55,
    [0, light],
    [0.34, light],
    [0.38, base],
    [0.74, base],
    [0.78, shade],
    [1, shade],
  );
}

export type Fill = Colour | Gradient;
/** `a` is the opacity, `line` the colour of the outline and `w` its width. */
export interface Look {
  a?: number;
  line?: Colour;
  w?: number;
}
/** A part of a figure. `fuse` draws one ink outline around all parts together. */
export interface Shape extends Look {
  d: Outline;
  /** Null: only the line is drawn. */
  fill: Fill | null;
}
/** An area or line of a picture. `matrix` transforms its outline, its gradient and the width of its line. */
export interface Path extends Shape {
  a: number;
  matrix: Matrix;
}
/** Paths from bottom to top. A picture can contain others, so `[a, b]` shows `b` in front of `a`. */
export type Picture = readonly (Path | Picture | false | null | undefined)[];
/** Returns all paths of a picture and of those that it contains. */
export const pathsOf = (picture: Picture): Path[] =>
  picture.flatMap((item) => (!item ? [] : 'd' in item ? item : pathsOf(item)));

export const path = (d: Outline, fill?: Fill | null, { a = 1, line, w = 1 }: Look = {}): Picture => [
  { d, fill: fill ?? null, ...(line && { line, w: n2(w) }), a: n2(a), matrix: ONE },
];
/** Draws several outlines. They may overlap; the contours of a single path would leave a hole there. */
export const paths = (outlines: readonly Outline[], fill?: Fill | null, look?: Look): Picture =>
  outlines.map((d) => path(d, fill, look));
export const stroke = (d: Outline, colour: Colour, w: number, a = 1): Picture => path(d, null, { a, line: colour, w });

/** The colour of outlines. */
export const INK: Colour = '#1c1433';
/** The look of a path with an ink outline of the width `w`. */
export const ink = (w = 1.4) => ({ line: INK, w });
/** A transparent rectangle, which enlarges the bounds of a symbol and receives touches. */
export const invisible = (x: number, y: number, w: number, h: number): Picture => path(rect(x, y, w, h), INK, { a: 0 });
/** The parts (`Shape`) and details (`Picture`) of a figure, in drawing order. Only the parts get an ink outline. */
export type Items = readonly (Shape | Picture | false | null | undefined)[];
/** Returns true for a part that `fuse` surrounds with an ink outline. Finished paths have a matrix. */
export const isPart = (item: Items[number]): item is Shape => Boolean(item && 'd' in item && !('matrix' in item));

/** Draws only the ink outline around all items of the type `Shape`. Details are ignored. */
export const inked = (items: Items, w = 1.6): Picture =>
  items.map((item) => isPart(item) && path(item.d, INK, { line: INK, w: w * 2 }));
/** Draws the parts and details without the ink outline. */
export const painted = (items: Items): Picture =>
  items.map((item) => (isPart(item) ? path(item.d, item.fill, item) : item));
/** Draws one ink outline around all parts together, then the parts and details in their order. */
export const fuse = (items: Items, w = 1.6): Picture => [inked(items, w), painted(items)];
/**
 * Returns a part of a figure that is lit from above. It is light above `from` and shaded below `to`. Both are between 0
 * (top of the part) and 1 (bottom).
 */
export const solid = (d: Outline, ramp: Ramp, from?: number, to?: number): Shape => ({
  d,
  fill: lit(d, ramp, from, to),
});
/** Like `solid`, but with a thin dark edge, so that the part is visible in front of others of the same colour. */
export const edged = (d: Outline, ramp: Ramp, from?: number, to?: number): Shape => ({
  ...solid(d, ramp, from, to),
  line: mix(ramp[0], INK, 0.45),
  w: 1.1,
});

/** Returns a picture scaled, then rotated by `turn` degrees, then moved by (x, y). `a` is its opacity. */
export function put(content: Picture, x = 0, y = 0, turn = 0, sx = 1, sy = sx, a = 1): Picture {
  const matrix = place(x, y, turn, sx, sy);
  return pathsOf(content).map((path) => ({ ...path, a: rounded(path.a * a, 3), matrix: times(matrix, path.matrix) }));
}
