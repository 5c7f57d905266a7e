// Draws blocks of any material and any convex shape. A block is a texture that is cut to this shape. On its open sides,
// where it has no neighbour, it gets an outline, light and shade, and on top it can get turf or moss. Textures continue
// in neighbouring blocks: their edges have fixed colours and heights, and only the inside is random.
import type { BlockType } from '../../../src/game/tables/BlockConfig';
import {
  around,
  type Colour,
  type Contour,
  closed,
  type Dice,
  dice,
  type Edge,
  endOf,
  INK,
  type Look,
  leaf,
  line,
  mix,
  move,
  numbers,
  type Outline,
  oval,
  type Picture,
  type Point,
  path,
  paths,
  pathsOf,
  poly,
  put,
  type Ramp,
  rect,
  stroke,
} from '../kit/draw';
import { EARTH, GLASS, LANTERN, METAL, MOSS, SIGNAL, STONE, WOOD } from '../kit/palette';

export const ROCK: Ramp = ['#64486e', '#966f82', '#cba29a'];
export const BARK: Ramp = ['#4a2b3c', '#80523f', '#b57f52'];
export const STRAW: Ramp = ['#a8632f', '#dfa145', '#f8d87c'];
export const CANE: Ramp = ['#5f8048', '#a5b44e', '#e2e08a'];
export const LEAVES: Ramp = ['#1f6b50', '#3f9a4a', '#8fcf52'];
type Polygon = readonly Point[];
const SQUARE: Polygon = [
  [-20, -20],
  [20, -20],
  [20, 20],
  [-20, 20],
];
/** Returns the shape that a type of block has in the battle. */
export const shapeOf = ({ outline }: BlockType): Polygon =>
  outline.flatMap((x, i): Point[] => (i % 2 ? [] : [[x, outline[i + 1]!]]));
// The left and upper edge of a cell's picture, and its size. Cells are 40 pixels wide. Their pictures overlap, so that
// no gap shows between them.
const X = -20.4;
const W = 40.8;
const deep = (c: Colour, k = 0.35) => mix(c, INK, k);
const pts = (p: Polygon) => (p.length > 2 ? poly(p) : []);
export type Box = readonly [x: number, y: number, w: number, h: number];
/** Several rectangles, each given as "x y width height". */
const boxes = (list: string | readonly Box[]): Outline =>
  (typeof list === 'string' ? numbers<Box>(list) : list).flatMap((box) => rect(...box));

// ---------- outlines ----------
/** A half-plane: a point is inside if nx * x + ny * y >= d. */
type Plane = readonly [nx: number, ny: number, d: number];
export const CELL: readonly Plane[] = [
  [1, 0, X],
  [-1, 0, X],
  [0, 1, X],
  [0, -1, X],
];
/** Returns the part of a polygon that lies inside a half-plane, at least `more` pixels from its edge. */
const cutBy = (polygon: Polygon, [nx, ny, d]: Plane, more = 0): Polygon =>
  polygon.flatMap((q, i) => {
    const r = around(polygon, i + 1);
    const s = nx * q[0] + ny * q[1] - d - more;
    const t = nx * r[0] + ny * r[1] - d - more;
    const u = s / (s - t);
    const crossing: Polygon = s >= 0 !== t >= 0 ? [[q[0] + (r[0] - q[0]) * u, q[1] + (r[1] - q[1]) * u]] : [];
    return s >= 0 ? [q, ...crossing] : crossing;
  });
/** Returns the side of the cell on which an edge lies: T, R, B, L, or '' if the edge is inside the cell. */
const side = (a: Point, b: Point): string => {
  if (a[1] === b[1] && Math.abs(a[1]) === 20) return a[1] < 0 ? 'T' : 'B';
  if (a[0] === b[0] && Math.abs(a[0]) === 20) return a[0] < 0 ? 'L' : 'R';
  return '';
};
interface Edges {
  sides: readonly Plane[];
  /** Two more half-planes for each rounded corner. They cut off its tip, so that it looks round. */
  bends: readonly Plane[];
}
/**
 * Returns the open edges of a clockwise polygon: those on the sides of the cell that `open` lists, and all edges inside
 * the cell. Corners between two open edges are rounded with the radius `corner`.
 */
function edges(shape: Polygon, open: string, corner: number): Edges {
  const all = shape.map((a, i) => {
    const b = around(shape, i + 1);
    const l = Math.hypot(b[0] - a[0], b[1] - a[1]);
    const nx = -(b[1] - a[1]) / l;
    const ny = (b[0] - a[0]) / l;
    const s = side(a, b);
    const plane: Plane = [nx, ny, nx * a[0] + ny * a[1]];
    return { plane, isOpen: !s || open.includes(s), end: b };
  });
  const bends = all.flatMap(({ plane: p, isOpen, end }, i) => {
    const next = around(all, i + 1);
    const q = next.plane;
    const dot = p[0] * q[0] + p[1] * q[1];
    if (!corner || !isOpen || !next.isOpen || dot < -0.6) return [];
    const k = corner / (1 + dot);
    const cx = end[0] + (p[0] + q[0]) * k; // the centre of the rounded corner
    const cy = end[1] + (p[1] + q[1]) * k;
    return [0.33, 0.67].map((t): Plane => {
      const x = p[0] + (q[0] - p[0]) * t;
      const y = p[1] + (q[1] - p[1]) * t;
      const l = Math.hypot(x, y);
      return [x / l, y / l, (x * cx + y * cy) / l - corner];
    });
  });
  return { sides: all.filter(({ isOpen }) => isOpen).map(({ plane }) => plane), bends };
}
const region = ({ sides, bends }: Edges, inset = 0): Polygon =>
  [...sides, ...bends].reduce<Polygon>(
    (polygon, plane) => cutBy(polygon, plane, inset),
    [
      [X, X],
      [X + W, X],
      [X + W, X + W],
      [X, X + W],
    ],
  );

// ---------- cutting drawings ----------
/** Returns the points of a contour, with straight lines instead of curves. */
const pointsOf = (contour: Contour): Polygon =>
  contour.flatMap((edge, i): Polygon => {
    const [toX, toY] = endOf(edge);
    if (edge.length === 2) return [[toX, toY]];
    const [x, y] = endOf(around(contour, i - 1));
    const [cx, cy] = edge;
    const n = Math.hypot(toX - x, toY - y) > 5 ? 4 : 2;
    return Array.from({ length: n }, (_, k) => {
      const t = (k + 1) / n;
      const a = (1 - t) ** 2;
      const b = 2 * t * (1 - t);
      const e = t * t;
      return [a * x + b * cx + e * toX, a * y + b * cy + e * toY];
    });
  });
/**
 * Cuts all paths of a drawing to a convex region. Paths that are completely inside stay unchanged. The drawing must not
 * contain parts that `put` has moved.
 */
const trimTo = (art: Picture, planes: readonly Plane[]): Picture =>
  pathsOf(art).map((path) => {
    const holds = ([x, y]: Point) => planes.every(([nx, ny, d]) => nx * x + ny * y >= d - 0.01);
    const isInside = path.d.every((contour) =>
      contour.every((edge) => holds([edge[0], edge[1]]) && holds(endOf(edge))),
    );
    if (isInside) return path;
    if (path.fill) {
      const cut = path.d.flatMap((contour) =>
        pts(planes.reduce<Polygon>((left, plane) => cutBy(left, plane), pointsOf(contour))),
      );
      return cut.length > 0 && { ...path, d: cut };
    }
    // a stroke keeps only its points inside the region
    const runs: Edge[][] = [];
    for (const contour of path.d) {
      let run: Edge[] = [];
      for (const [x, y] of pointsOf(contour)) {
        if (!holds([x, y])) run = [];
        else if (run.push([x, y]) === 1) runs.push(run);
      }
    }
    const d = runs.flatMap((run) => line(...run));
    return d.some((run) => run.length > 1) && { ...path, d };
  });

// ---------- materials ----------
const specks = (rnd: Dice, n: number, colour: Colour) =>
  paths(
    Array.from({ length: n }, () =>
      oval(rnd.in(-15, 15), rnd.pick([-9.5, 9.5]) + rnd.in(-2.5, 2.5), rnd.in(0.84, 1.8), 0.9),
    ),
    colour,
  );
interface Grain {
  /** Number of a metal plate's look, from 0 to 3. By default, it is random. */
  look?: number;
}
/** The eight corners of a boulder, clockwise. */
type Boulder = readonly [Point, Point, Point, Point, Point, Point, Point, Point];
/** Draws a material over the whole cell. `open` has the letters of the sides without a neighbour: T, R, B, L. */
type Texture = (rnd: Dice, open: string, grain: Grain) => Picture;
export type BlockKind =
  'stone' | 'wood' | 'metal' | 'hull' | 'glass' | 'earth' | 'rock' | 'bamboo' | 'thatch' | 'trunk';
const MATERIAL: Readonly<Record<BlockKind, Texture>> = {
  stone(rnd) {
    const body: Box[] = [];
    const light: Box[] = [];
    const shade: Box[] = [];
    const own: Box[] = [];
    for (const [y, a] of [
      [-20, rnd.pick([-12, -8, -5])],
      [0, rnd.pick([4, 8, 11])],
    ] as const) {
      const cuts =
        rnd() < 0.42 ? [a, a + 13 * (y ? 1 : -1) * -1].sort((p, q) => p - q).filter((v) => Math.abs(v) < 16) : [a];
      const xs = [X, ...cuts, -X];
      for (let i = 0; i < xs.length - 1; i++) {
        const [from, to] = xs.slice(i, i + 2) as [number, number];
        const l = from + (i ? 0.9 : 0);
        const w = to - (i < xs.length - 2 ? 0.9 : 0) - l;
        const inner = i > 0 && i < xs.length - 2;
        (inner ? own : body).push([l, y, w, 18.3]);
        light.push([l + (i ? 1 : 0), y, w - (i ? 1 : 0) - (i < xs.length - 2 ? 1 : 0), 3]);
        shade.push([l, y + 14.6, w, 3.7]);
      }
    }
    return [
      path(rect(X, X, W, W), deep(STONE[0], 0.3)),
      path(boxes(body), STONE[1]),
      own.length ? path(boxes(own), mix(STONE[1], rnd() < 0.5 ? STONE[2] : STONE[0], 0.4)) : [],
      path(boxes(shade), STONE[0]),
      path(boxes(light), STONE[2]),
      specks(rnd, 3, STONE[0]),
    ];
  },
  wood(rnd, open) {
    const dark = deep(WOOD[0]);
    const post = /L/.test(open) && /R/.test(open) && !/T.*B|B.*T/.test(open);
    if (post) {
      // upright boards; the middle one is a little darker
      const x = rnd.in(-5, 5);
      const y = rnd.in(-10, 10);
      return [
        path(rect(X, X, W, W), dark),
        path(boxes(`${X} ${X} 13.2 ${W}, 6.6 ${X} 14 ${W}`), WOOD[1]),
        path(rect(-6, X, 11.4, W), mix(WOOD[1], WOOD[0], 0.4)),
        path(boxes(`-17 ${X} 2 ${W}, 8.4 ${X} 2 ${W}, -4.4 ${X} 1.6 ${W}`), WOOD[2], { a: 0.75 }),
        paths(
          [leaf(-12, y - 14, 22, 1.5, 90), leaf(14, y - 4, 19, 1.5, 90), leaf(x * 0.5, -y - 9, 17, 1.4, 90)],
          WOOD[0],
        ),
        paths([oval(-11, -16, 1.1), oval(14, -16, 1.1), oval(-0.5, -16, 1.1)], dark),
      ];
    }
    const rows = [
      [-20, 11.8],
      [-7, 11.8],
      [6, 12.8],
    ] as const;
    const pick = Math.floor(rnd() * 3);
    const [jy, jh] = around(rows, pick);
    const jx = rnd.in(-12, 12);
    return [
      path(rect(X, X, W, W), dark),
      path(boxes(rows.map(([y, h]) => [X, y, W, h])), WOOD[1]),
      path(boxes(rows.map(([y]) => [X, y, W, 2.4])), WOOD[2]),
      path(boxes(rows.map(([y, h]) => [X, y + h - 2.6, W, 2.6])), WOOD[0]),
      rows.map(([y], _i) =>
        path(leaf(rnd.in(-17, -8), y + 6.2, rnd.in(14, 25), 1.5, rnd.in(-2, 2)), WOOD[0], { a: 0.8 }),
      ),
      paths([rect(jx, jy, 1.5, jh), oval(jx - 3, jy + 6, 1), oval(jx + 4.6, jy + 6, 1)], dark),
    ];
  },
  metal(rnd, _open, { look = Math.floor(rnd() * 4) }) {
    const dark = deep(METAL[0], 0.3);
    const bolts = [
      [-15.5, -14.5],
      [15.5, -14.5],
      [-15.5, 14],
      [15.5, 14],
    ] as const;
    const spot = (dy: number, r: number) => bolts.flatMap(([x, y]) => oval(x, y + dy, r));
    const inset = mix(METAL[0], METAL[1], 0.3);
    const middles = [
      () => [
        path(rect(-11, -9, 22, 18, 2.5), inset),
        path(rect(-11, 7, 22, 2, 1), METAL[2]),
        [-8, -1, 6].map((x) => path(poly(`${x} -6, ${x + 4} -6, ${x + 1} 5, ${x - 3} 5`), SIGNAL[1])),
      ],
      () => [
        [-7, -2, 3].map((y) => path(rect(-10, y, 20, 3.2, 1.5), dark)),
        [-7, -2, 3].map((y) => path(rect(-9, y + 2.6, 18, 1), METAL[2], { a: 0.7 })),
      ],
      () => [
        path(rect(-11, -9, 22, 18, 2.5), inset),
        path(rect(-9.4, -7.4, 18.8, 14, 2), METAL[1]),
        path(rect(-9.4, -7.4, 18.8, 2.4, 1), METAL[2]),
      ],
      () => [path(rect(X, -8, W, 14), inset), path(rect(X, 5.4, W, 1.8), METAL[2]), path(rect(X, -9.2, W, 1.4), dark)],
    ];
    return [
      path(rect(X, X, W, W), METAL[1]),
      path(rect(X, -20, W, 3), METAL[2]),
      path(rect(X, 16.4, W, 4), METAL[0]),
      path(boxes(`${X} ${X} 1.1 ${W}, 19.3 ${X} 1.1 ${W}`), dark),
      path(spot(0.8, 1.7), dark),
      path(spot(0, 1.3), METAL[2]),
      around(middles, look)(),
    ];
  },
  hull(rnd) {
    // tough metal: each block is one thick plate with braces and bolts
    const C: Ramp = [METAL[0], mix(METAL[0], METAL[1], 0.42), mix(METAL[1], METAL[2], 0.2)];
    const dark = deep(METAL[0], 0.5);
    const cut = (a: number, b: number, k: number): Point[] => [
      [a + k, a],
      [b - k, a],
      [b, a + k],
      [b, b - k],
      [b - k, b],
      [a + k, b],
      [a, b - k],
      [a, a + k],
    ];
    const bar = (d: number, dy: number) =>
      poly(`${-d * 11} ${-14 + dy}, ${-d * 5} ${-14 + dy}, ${d * 11} ${11 + dy}, ${d * 5} ${11 + dy}`);
    const bolts = [
      [-13.6, -12.6],
      [13.6, -12.6],
      [-13.6, 12],
      [13.6, 12],
    ] as const;
    return [
      path(rect(X, X, W, W), dark),
      path(poly(cut(-18.6, 18.6, 4)), C[0]),
      path(
        poly([
          ...cut(-18.6, 18.6, 4).slice(0, 3),
          [18.6, 13],
          [14.6, 15.4],
          [-14.6, 15.4],
          [-18.6, 13],
          [-18.6, -14.6],
        ]),
        C[1],
      ),
      path(poly('-14.6 -18.6, 14.6 -18.6, 17 -16, -17 -16'), METAL[2]),
      path(bar(1, 2.4), C[0]),
      path(bar(-1, 2.4), C[0]),
      path(bar(1, 0), C[2]),
      path(bar(-1, 0), C[2]),
      bolts.map(([x, y]) => path(oval(x, y + 0.9, 2.7), dark)),
      path(
        bolts.flatMap(([x, y]) => oval(x, y, 2.2)),
        rnd() < 0.3 ? LANTERN[1] : METAL[2],
      ),
    ];
  },
  glass() {
    const ray = (a: number, b: number) =>
      [a, a - 40].flatMap((c) => {
        // the rays repeat every 40 pixels of x + y, so they continue in all neighbouring blocks
        const cut = (v: number): Point[] =>
          v <= 0
            ? [
                [-20, v + 20],
                [v + 20, -20],
              ]
            : [
                [v - 20, 20],
                [20, v - 20],
              ];
        return poly([...cut(c), ...cut(c + b - a).reverse()]);
      });
    return [
      path(rect(X, X, W, W), GLASS[1], { a: 0.58 }),
      path(ray(4, 17), GLASS[2], { a: 0.6 }),
      path(ray(22, 26), GLASS[2], { a: 0.6 }),
      path(rect(X, -1.8, W, 3.6), METAL[1]),
      path(rect(X, -1.8, W, 1.1), METAL[2]),
    ];
  },
  earth(rnd) {
    // Layers in the earth, which continue from block to block. blocks-large.ts draws the stones and fossils.
    const seam = (at: number, thick: number, colour: Colour) => {
      const swell = thick + rnd.in(1, 4);
      return path(
        closed(
          [X, at],
          [-10, at - 3, 0, at],
          [10, at + 3, -X, at],
          [-X, at + thick],
          [10, at + 3 + swell, 0, at + swell],
          [-10, at - 3 + swell, X, at + thick],
        ),
        colour,
      );
    };
    return [
      path(rect(X, X, W, W), EARTH[1]),
      seam(-12, 5, mix(EARTH[1], EARTH[0], 0.2)),
      seam(9, 2, mix(EARTH[1], EARTH[2], 0.16)),
    ];
  },
  rock(chance) {
    // Two rows of boulders, each with a lit top and a dark foot. Those of the lower row continue in the neighbouring
    // blocks.
    const one = (l: number, t: number, r: number, b: number, rnd = chance): Boulder => {
      const j = () => rnd.in(-1.2, 1.2);
      const w = r - l;
      const h = b - t;
      return [
        [l + w * 0.2 + j(), t],
        [r - w * 0.25 + j(), t + rnd.in(0, 1.4)],
        [r, t + h * 0.3 + j()],
        [r - rnd.in(0, 1.5), b - h * 0.25],
        [r - w * 0.3 + j(), b],
        [l + w * 0.22 + j(), b - rnd.in(0, 1.2)],
        [l, b - h * 0.3 + j()],
        [l + rnd.in(0, 1.4), t + h * 0.28],
      ];
    };
    const joint = chance.in(-7, 7);
    const beside = one(1, 1, 39, 19, dice(3));
    const all = [
      ...(chance() < 0.5 ? [one(-19, -19, 19, -1)] : [one(-19, -19, joint - 1, -1), one(joint + 1, -19, 19, -1)]),
      beside,
      beside.map(([x, y]): Point => [x - 40, y]) as unknown as Boulder,
    ];
    const middle = ([p0, , p2, , p4, , , p7]: Boulder) => [(p2[0] + p7[0]) / 2, (p0[1] + p4[1]) / 2] as const;
    const head = (p: Boulder) => {
      const [x] = middle(p);
      return poly([p[0], p[1], p[2], [x + 5, p[2][1] + 3], [x - 3, p[7][1] + 1], p[7]], 1);
    };
    const foot = (p: Boulder) => {
      const [x] = middle(p);
      return poly([p[3], p[4], p[5], p[6], [x - 4, p[6][1] + 1.6], [x + 4, p[3][1] - 1]], 1.4);
    };
    return [
      path(rect(X, X, W, W), deep(ROCK[0], 0.3)),
      all.map((p) => path(poly(p, 2.4), ROCK[1])),
      path(all.flatMap(foot), ROCK[0]),
      path(all.flatMap(head), ROCK[2]),
    ];
  },
  bamboo(rnd, open) {
    const dark = deep(CANE[0]);
    const lie = !/L/.test(open) || !/R/.test(open) ? /T/.test(open) && /B/.test(open) : false;
    const four = [0, 1, 2, 3].map((i) => -20 + i * 10);
    const r = four.map(() => rnd.in(-14, 14));
    const at = (u: number, v: number, a: number, b: number): Box => (lie ? [v, u, b, a] : [u, v, a, b]);
    return [
      path(rect(X, X, W, W), dark),
      path(boxes(four.map((u) => at(u + 0.4, X, 9.2, W))), CANE[1]),
      path(boxes(four.map((u) => at(u + (lie ? 1 : 3), X, 2.6, W))), CANE[2]),
      path(boxes(four.map((u) => at(u + 7, X, 2.6, W))), CANE[0]),
      path(boxes(four.map((u, i) => at(u, r[i] ?? 0, 10, 1.7))), dark),
      path(boxes(four.map((u, i) => at(u + 0.8, (r[i] ?? 0) + 1.7, 8, 1.5))), CANE[2]),
    ];
  },
  thatch(rnd) {
    // two rows of straw bundles, with eight ends in each block
    const row = (y: number, len: number) => {
      const h = y + len;
      const ends = Array.from({ length: 8 }, (_, i): Edge[] => {
        const x = 20.4 - i * 5.1;
        return [
          [x, h - 5],
          [x - 1, h + 1, x - 2.5, h + ((i * 5) % 4)],
          [x - 4, h + 1, x - 5.1, h - 5],
        ];
      });
      return closed([X, y], [-X, y], ...ends.flat());
    };
    const strands = (y: number) =>
      [0, 1, 2, 3, 4, 5, 6].flatMap((i) => leaf(-15.3 + i * 5.1, y + 4 + ((i * 3) % 4), 10, 1, 90));
    return [
      path(rect(X, X, W, W), STRAW[0]),
      [0, -20].map((y) => [
        path(row(y, 21.6), deep(STRAW[0], 0.25)),
        path(row(y, 19), STRAW[1]),
        path(strands(y), STRAW[0]),
        path(rect(X, y, W, 3), STRAW[2]),
      ]),
      paths([leaf(rnd.in(-12, 0), -16, 12, 1.4, 84), leaf(rnd.in(2, 14), 4, 12, 1.4, 96)], STRAW[2]),
    ];
  },
  trunk(rnd) {
    const w = (x: number, k: number) =>
      closed(
        [x, X],
        [x + k, -8, x, 0],
        [x - k, 8, x, -X],
        [x + 2.2, -X],
        [x + 2.2 - k, 8, x + 2.2, 0],
        [x + 2.2 + k, -8, x + 2.2, X],
      );
    return [
      path(rect(X, X, W, W), BARK[1]),
      path(rect(-8, X, 15, W), mix(BARK[1], BARK[2], 0.55)),
      path(boxes(`${X} ${X} 5 ${W}, 15.4 ${X} 5 ${W}`), BARK[0]),
      paths([w(-9.4, 1.6), w(0, -2), w(8.6, 1.4)], deep(BARK[0], 0.25)),
      paths([leaf(-14, rnd.in(-16, -4), 17, 1.7, 90), leaf(4.6, rnd.in(-16, 0), 15, 1.6, 90)], BARK[0]),
    ];
  },
};
export const isBlockKind = (word: string): word is BlockKind => Object.keys(MATERIAL).includes(word);
const RAMP: Readonly<Record<BlockKind, Ramp>> = {
  stone: STONE,
  wood: WOOD,
  metal: METAL,
  hull: METAL,
  glass: METAL,
  earth: EARTH,
  rock: ROCK,
  bamboo: CANE,
  thatch: STRAW,
  trunk: BARK,
};

// ---------- turf and moss on top of a block ----------
/**
 * Turf along the surface y = at + slope * x. It is 10 pixels thick at both edges of the cell, so that it continues on
 * any neighbouring slope. Without `rnd`, its lower edge is always the same.
 */
function turf(at: number, slope: number, rnd: Dice | null): Picture {
  const y = (x: number, v: number) => v + at + slope * x;
  const lobes = rnd
    ? [8, 8, 8, 8, 8].map(() => [rnd.in(3, 8), rnd.in(1, 4)] as const)
    : ([
        [6, 2],
        [3.4, 3],
        [7, 2],
        [4, 3],
        [6, 2],
      ] as const);
  const hem = lobes.flatMap(([a, b], i): Edge[] => {
    const x = 20 - i * 8;
    return [
      [x - 1.6, y(x - 1.6, 10 + a), x - 4, y(x - 4, 10.6)],
      [x - 6, y(x - 6, 10 + b), x - 8, y(x - 8, 10)],
    ];
  });
  const grass = closed([X + W, y(X + W, 10)], ...hem, [X, y(X, 10)], [X, y(X, -1)], [X + W, y(X + W, -1)]);
  const band = (a: number, b: number) =>
    poly(`${X} ${y(X, a)}, ${X + W} ${y(X + W, a)}, ${X + W} ${y(X + W, b)}, ${X} ${y(X, b)}`);
  return [
    path(move(grass, 0, 2), deep(EARTH[0], 0.3)),
    path(grass, MOSS[1]),
    path(band(7.4, 10), MOSS[0], { a: 0.35 }),
    path(band(0, 5), MOSS[2]),
  ];
}
function moss(rnd: Dice) {
  // a cushion of moss, which never reaches into the next cell
  const w = rnd.in(13, 24);
  const x = rnd.in(-17, 17 - w);
  const n = Math.round(w / 6);
  const st = w / n;
  const edges: Edge[] = [
    [x, -18.4],
    [x + w, -18.4],
  ];
  for (let i = n; i > 0; i--) {
    const v = x + i * st;
    edges.push([v, -10 + rnd.in(0, 9), v - st * 0.5, -11 + rnd.in(0, 2)]);
    edges.push([v - st * 0.8, -9, v - st, i > 1 ? -12 : -18.4]);
  }
  return [path(closed(...edges), MOSS[1]), path(rect(x + 0.6, -18.4, w - 1.2, 3.2), MOSS[2])];
}

/**
 * Thickness of the dark rim on the underside of flat earth. The rim of a cave's roof is thicker, but has this thickness
 * at both ends.
 */
export const FLAT_RIM = 2.6;
export interface BlockOptions extends Grain {
  shape?: Polygon;
  /** The sides without a neighbour: any of the letters T, R, B and L. */
  open?: string;
  seed?: number;
  /** Radius of the corners between two sides without a neighbour, in pixels. */
  corner?: number;
  /**
   * The plants on the block's top. "bare": none; "": moss at random on stone and rock, otherwise none. The default is
   * "turf" for earth and "" for other materials.
   */
  on?: 'turf' | 'moss' | 'bare' | '';
  /** A drawing that is added in front of the block's texture. */
  over?: Picture;
  /** True for blocks behind the fight, which are pale and have no outline. */
  back?: boolean;
}
/** Colour of the haze in caves, darker than in the open. */
export const CAVE = '#3f6a7c';
export function block(kind: BlockKind, options: BlockOptions = {}): Picture {
  const { shape = SQUARE, open = '', seed = 1, over = [], back = false, ...more } = options;
  const { corner = kind === 'rock' ? 7 : 3.2, on = kind === 'earth' ? 'turf' : '', ...grain } = more;
  const rnd = dice(seed);
  const all = edges(shape, open, back ? 0 : corner);
  const planes = [...all.sides, ...all.bends];
  const ink = back ? 0 : 1.8;
  const inner = [...planes.map(([x, y, d]): Plane => [x, y, d + ink]), ...CELL];
  const zone = region(all, ink);
  const ramp = RAMP[kind];
  /** Fills the part of the block that is between `a` and `b` pixels away from an edge. */
  const band = ([x, y, d]: Plane, a: number, b: number, fill: Colour, o?: Look) =>
    path(pts(cutBy(cutBy(zone, [x, y, d + a]), [-x, -y, -d - b])), fill, o);
  const frame = kind === 'glass';
  const parts = [trimTo(MATERIAL[kind](rnd, open, grain), inner)];
  for (const p of all.sides) {
    const [nx, ny, d] = p;
    const up = ny > 0.3;
    const down = ny < -0.3;
    if (frame) {
      parts.push(band(p, 0, 5.6, METAL[1]), band(p, ink, ink + 1.4, up ? METAL[2] : mix(METAL[1], METAL[2], 0.5)));
      continue;
    }
    if (up && on === 'turf') {
      parts.push(trimTo(turf(d / ny, -nx / ny, nx ? null : rnd), inner));
      continue;
    }
    if (up && kind !== 'rock' && kind !== 'trunk')
      parts.push(band(p, 0, 7.6, ramp[1]), band(p, 0, 4.6, ramp[2]), band(p, 7.6, 9.2, deep(ramp[0])));
    else if (up) parts.push(band(p, 0, 4.8, ramp[2]));
    else if (down && kind === 'earth') parts.push(band(p, 0, ink + FLAT_RIM, mix(EARTH[0], EARTH[1], 0.38)));
    else if (down) parts.push(band(p, 0, 6.4, ramp[0], { a: 0.75 }));
    else parts.push(band(p, 0, 4.4, nx > 0 ? ramp[2] : ramp[0], { a: 0.4 }));
  }
  if (on === 'moss' || (!on && /T/.test(open) && (kind === 'stone' || kind === 'rock') && rnd() < 0.55))
    parts.push(trimTo(moss(rnd), inner));
  if (back) return kind === 'earth' ? hazy([parts, over], 0.6, CAVE) : hazy([parts, over]);
  if (frame) return [parts, planes.map(([x, y, d]) => path(pts(cutBy(region(all), [-x, -y, -d - ink])), INK)), over];
  return [planes.length > 0 && path(pts(region(all)), INK), parts, over];
}
/** Makes a wall behind the fight one pixel taller, because the ground in front of it is one pixel lower. */
export const tall = (wall: Picture): Picture => put(wall, 0, 0.5, 0, 1, 41 / 40);
/**
 * The earth behind a cave, which becomes darker in four steps away from the light at its edge. `shape` returns the
 * outline of the part that is at least `depth` pixels away from this edge.
 */
export const daylight = (shape: (depth: number) => Outline): Picture =>
  [0, 3.4, 9, 15].map((depth, i) => path(shape(depth), mix(EARTH[2], EARTH[1], [0, 0.55, 0.78, 1][i]!)));
/** A cell of a cave's back wall. On the sides in `open` (letters T, R, B, L), the wall ends with an uneven, lit rim. */
export function cave(open: string, seed: number): Picture {
  const RIM = 8; // pixels from the cell's centre to the wall's rim; equal in all cells, so that the rim continues
  const swell = seed % 2 ? 10 : -9;
  const shape = (rim: number) => {
    const rnd = dice(seed);
    const corner = (x: 'L' | 'R', y: 'T' | 'B'): Point => {
      const [across, up] = [open.includes(x), open.includes(y)];
      return [(across ? rim : -X) * (x === 'L' ? -1 : 1), (up ? rim : -X) * (y === 'T' ? -1 : 1), across && up ? 9 : 0];
    };
    const corners = [corner('L', 'T'), corner('R', 'T'), corner('R', 'B'), corner('L', 'B')];
    return poly(
      corners.flatMap((from, i) => {
        if (!open.includes('TRBL'[i]!)) return [from];
        const [to, turn] = [around(corners, i + 1), ((i - 1) * Math.PI) / 2];
        const bulge = (t: number): Point => {
          const out = swell * Math.sin(t * Math.PI) + rnd.in(-3, 3);
          return [
            from[0] + (to[0] - from[0]) * t + Math.cos(turn) * out,
            from[1] + (to[1] - from[1]) * t + Math.sin(turn) * out,
            7,
          ];
        };
        return [from, bulge(0.3), bulge(0.7)];
      }),
    );
  };
  return hazy(
    daylight((depth) => shape(RIM - depth)),
    0.6,
    CAVE,
  );
}
/** Mixes a colour with haze, for things behind the fight. */
export const cool = (colour: Colour, k = 0.7, haze = '#40848a'): Colour => mix(colour, haze, k);
/** Mixes every colour of a drawing with haze, except those of gradients. */
export const hazy = (art: Picture, k?: number, haze?: Colour): Picture =>
  pathsOf(art).map(({ fill, line, ...path }) => ({
    ...path,
    fill: typeof fill === 'string' ? cool(fill, k, haze) : fill,
    ...(line && { line: cool(line, k, haze) }),
  }));
/** Draws cracks like those that the battle draws on damaged blocks. `count` is the number of cracks, up to three. */
export function cracks(count: number, seed = 1) {
  const rnd = dice(seed + 77);
  const cx = rnd.in(-3, 3);
  const cy = rnd.in(-3, 3);
  const at = () => Math.floor(rnd() * 3) * 10 - 10;
  const q = (v: number) => +v.toFixed(1);
  return [
    [at(), -19],
    [19, at()],
    [-19, at()],
  ]
    .slice(0, count)
    .map(([x = 0, y = 0]) => [
      stroke(line([q(cx + 1), q(cy + 1)], [x + 1, y + 1]), '#888888', 2, 0.5),
      stroke(line([q(cx), q(cy)], [x, y]), '#000000', 2, 0.75),
    ]);
}
export { boxes, deep, edges, region, trimTo, turf };
