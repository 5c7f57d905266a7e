// Draws blocks of any material and any convex shape. A block is a texture that is cut to this shape. On its open sides,
// where it has no neighbour, it gets an outline, light and shade, and on top it can get turf or moss. Textures continue
// in neighbouring blocks: their edges have fixed colours and heights, and only the inside is random.
import type { BlockType } from '../../../src/game/tables/BlockConfig';
import {
  around,
  both,
  type Colour,
  type Contour,
  closed,
  type Dice,
  dice,
  type Edge,
  each,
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
  type Spot,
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
/**
 * Distance from a cell's centre to the edges of its picture, in pixels. Cells are 40 pixels wide, but their pictures
 * overlap, so that no gap shows between them.
 */
const EDGE = 20.4;
const SIZE = 2 * EDGE;
/** The outline of a whole cell. */
export const WHOLE = rect(-EDGE, -EDGE, SIZE, SIZE);
/** Returns a darker colour. `share` is the share of ink in it. */
export const deep = (colour: Colour, share = 0.35): Colour => mix(colour, INK, share);
const outlineOf = (polygon: Polygon): Outline => (polygon.length > 2 ? poly(polygon) : []);
export type Box = readonly [x: number, y: number, w: number, h: number];
/** Several rectangles, each given as "x y width height". */
export const boxes = (list: string | readonly Box[]): Outline =>
  (typeof list === 'string' ? numbers<Box>(list) : list).flatMap((box) => rect(...box));

// ---------- outlines ----------
/** A half-plane: a point is inside if nx * x + ny * y >= d. */
type Plane = readonly [nx: number, ny: number, d: number];
export const CELL: readonly Plane[] = [
  [1, 0, -EDGE],
  [-1, 0, -EDGE],
  [0, 1, -EDGE],
  [0, -1, -EDGE],
];
/** Returns the part of a polygon that lies inside a half-plane, at least `more` pixels from its edge. */
function cutBy(polygon: Polygon, [nx, ny, d]: Plane, more = 0): Polygon {
  /** Returns the distance of a point from the cut. It is negative for points that are cut off. */
  const distance = ([x, y]: Point) => nx * x + ny * y - d - more;
  return polygon.flatMap((from, i) => {
    const to = around(polygon, i + 1);
    const [before, after] = [distance(from), distance(to)];
    const t = before / (before - after);
    const crossing: Polygon =
      before >= 0 !== after >= 0 ? [[from[0] + (to[0] - from[0]) * t, from[1] + (to[1] - from[1]) * t]] : [];
    return before >= 0 ? [from, ...crossing] : crossing;
  });
}
/** Returns the side of the cell on which an edge lies: T, R, B, L, or '' if the edge is inside the cell. */
const sideOf = (from: Point, to: Point): string => {
  if (from[1] === to[1] && Math.abs(from[1]) === 20) return from[1] < 0 ? 'T' : 'B';
  if (from[0] === to[0] && Math.abs(from[0]) === 20) return from[0] < 0 ? 'L' : 'R';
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
  const all = shape.map((from, i) => {
    const to = around(shape, i + 1);
    const length = Math.hypot(to[0] - from[0], to[1] - from[1]);
    const nx = -(to[1] - from[1]) / length;
    const ny = (to[0] - from[0]) / length;
    const side = sideOf(from, to);
    const plane: Plane = [nx, ny, nx * from[0] + ny * from[1]];
    return { plane, isOpen: !side || open.includes(side), end: to };
  });
  const bends = all.flatMap(({ plane, isOpen, end }, i) => {
    const next = around(all, i + 1);
    const [nx, ny] = plane;
    const [nextX, nextY] = next.plane;
    const cosine = nx * nextX + ny * nextY; // of the angle by which the outline turns at this corner
    if (!corner || !isOpen || !next.isOpen || cosine < -0.6) return [];
    const centreX = end[0] + ((nx + nextX) * corner) / (1 + cosine);
    const centreY = end[1] + ((ny + nextY) * corner) / (1 + cosine);
    return [0.33, 0.67].map((t): Plane => {
      const x = nx + (nextX - nx) * t;
      const y = ny + (nextY - ny) * t;
      const length = Math.hypot(x, y);
      return [x / length, y / length, (x * centreX + y * centreY) / length - corner];
    });
  });
  return { sides: all.filter(({ isOpen }) => isOpen).map(({ plane }) => plane), bends };
}
/** Returns the area of a block. `inset` is its distance from the open edges, in pixels. */
const region = ({ sides, bends }: Edges, inset = 0): Polygon =>
  [...sides, ...bends].reduce<Polygon>(
    (polygon, plane) => cutBy(polygon, plane, inset),
    [
      [-EDGE, -EDGE],
      [EDGE, -EDGE],
      [EDGE, EDGE],
      [-EDGE, EDGE],
    ],
  );

// ---------- cutting drawings ----------
/** Returns the points of a contour, with straight lines instead of curves. */
const pointsOf = (contour: Contour): Polygon =>
  contour.flatMap((edge, i): Polygon => {
    const [toX, toY] = endOf(edge);
    if (edge.length === 2) return [[toX, toY]];
    const [x, y] = endOf(around(contour, i - 1));
    const [controlX, controlY] = edge;
    const steps = Math.hypot(toX - x, toY - y) > 5 ? 4 : 2;
    return Array.from({ length: steps }, (_, step) => {
      const t = (step + 1) / steps;
      const [start, control, end] = [(1 - t) ** 2, 2 * t * (1 - t), t * t]; // the weights of the curve's three points
      return [start * x + control * controlX + end * toX, start * y + control * controlY + end * toY];
    });
  });
/**
 * Cuts all paths of a drawing to a convex region. Paths that are completely inside stay unchanged. The drawing must not
 * contain parts that `put` has moved.
 */
export const trimTo = (art: Picture, planes: readonly Plane[]): Picture =>
  pathsOf(art).map((path) => {
    const holds = ([x, y]: Point) => planes.every(([nx, ny, d]) => nx * x + ny * y >= d - 0.01);
    const isInside = path.d.every((contour) =>
      contour.every((edge) => holds([edge[0], edge[1]]) && holds(endOf(edge))),
    );
    if (isInside) return path;
    if (path.fill) {
      const cut = path.d.flatMap((contour) =>
        outlineOf(planes.reduce<Polygon>((left, plane) => cutBy(left, plane), pointsOf(contour))),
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
/** Returns true if a block has no neighbour on any of these sides. */
const hasAll = (open: string, sides: string): boolean => [...sides].every((side) => open.includes(side));
/**
 * Draws a material over the whole cell. `open` has the letters of the sides without a neighbour: T, R, B, L. `look` is
 * the number of a metal plate's look, from 0 to 3.
 */
type Texture = (rnd: Dice, open: string, look?: number) => Picture;

const stone: Texture = (rnd) => {
  // two rows of two stones, with a gap between them
  const joints = [rnd.pick([-12, -8, -5]), rnd.pick([4, 8, 11])];
  const stones = joints.flatMap((joint, row): Box[] => {
    const y = row * 20 - 20;
    return [
      [-EDGE, y, joint - 0.9 + EDGE, 18.3],
      [joint + 0.9, y, EDGE - joint - 0.9, 18.3],
    ];
  });
  // skips two numbers, so that the specks and the moss of existing stone blocks stay in their places
  rnd();
  rnd();
  const specks = [1, 2, 3].map(() =>
    oval(rnd.in(-15, 15), rnd.pick([-9.5, 9.5]) + rnd.in(-2.5, 2.5), rnd.in(0.84, 1.8), 0.9),
  );
  return [
    path(WHOLE, deep(STONE[0], 0.3)),
    path(boxes(stones), STONE[1]),
    path(boxes(stones.map(([x, y, w]) => [x, y + 14.6, w, 3.7])), STONE[0]),
    path(boxes(stones.map(([x, y, w]) => [x === -EDGE ? x : x + 1, y, w - 1, 3])), STONE[2]),
    paths(specks, STONE[0]),
  ];
};

/** Upright boards, for posts. The middle one is a little darker. */
const uprightBoards = (rnd: Dice): Picture => {
  const dark = deep(WOOD[0]);
  const [x, y] = [rnd.in(-5, 5), rnd.in(-10, 10)];
  const grain = [leaf(-12, y - 14, 22, 1.5, 90), leaf(14, y - 4, 19, 1.5, 90), leaf(x * 0.5, -y - 9, 17, 1.4, 90)];
  return [
    path(WHOLE, dark),
    path(boxes('-20.4 -20.4 13.2 40.8, 6.6 -20.4 14 40.8'), WOOD[1]),
    path(rect(-6, -EDGE, 11.4, SIZE), mix(WOOD[1], WOOD[0], 0.4)),
    path(boxes('-17 -20.4 2 40.8, 8.4 -20.4 2 40.8, -4.4 -20.4 1.6 40.8'), WOOD[2], { a: 0.75 }),
    paths(grain, WOOD[0]),
    paths([oval(-11, -16, 1.1), oval(14, -16, 1.1), oval(-0.5, -16, 1.1)], dark),
  ];
};
const wood: Texture = (rnd, open) => {
  if (hasAll(open, 'LR') && !hasAll(open, 'TB')) return uprightBoards(rnd);
  const dark = deep(WOOD[0]);
  const boards = numbers<[y: number, h: number]>('-20 11.8, -7 11.8, 6 12.8');
  // one of the boards consists of two, with a nail on each side of the joint
  const [y, h] = rnd.pick(boards);
  const x = rnd.in(-12, 12);
  return [
    path(WHOLE, dark),
    path(boxes(boards.map(([y, h]) => [-EDGE, y, SIZE, h])), WOOD[1]),
    path(boxes(boards.map(([y]) => [-EDGE, y, SIZE, 2.4])), WOOD[2]),
    path(boxes(boards.map(([y, h]) => [-EDGE, y + h - 2.6, SIZE, 2.6])), WOOD[0]),
    boards.map(([y]) => path(leaf(rnd.in(-17, -8), y + 6.2, rnd.in(14, 25), 1.5, rnd.in(-2, 2)), WOOD[0], { a: 0.8 })),
    paths([rect(x, y, 1.5, h), oval(x - 3, y + 6, 1), oval(x + 4.6, y + 6, 1)], dark),
  ];
};

const plateInset = mix(METAL[0], METAL[1], 0.3);
const plateDark = deep(METAL[0], 0.3);
/** What is in the middle of a metal plate, by the number of its look. */
const PLATES: readonly Picture[] = [
  // warning stripes
  [
    path(rect(-11, -9, 22, 18, 2.5), plateInset),
    path(rect(-11, 7, 22, 2, 1), METAL[2]),
    [-8, -1, 6].map((x) => path(poly(`${x} -6, ${x + 4} -6, ${x + 1} 5, ${x - 3} 5`), SIGNAL[1])),
  ],
  // slots
  [
    [-7, -2, 3].map((y) => path(rect(-10, y, 20, 3.2, 1.5), plateDark)),
    [-7, -2, 3].map((y) => path(rect(-9, y + 2.6, 18, 1), METAL[2], { a: 0.7 })),
  ],
  // a lid
  [
    path(rect(-11, -9, 22, 18, 2.5), plateInset),
    path(rect(-9.4, -7.4, 18.8, 14, 2), METAL[1]),
    path(rect(-9.4, -7.4, 18.8, 2.4, 1), METAL[2]),
  ],
  // a groove, which continues in the neighbouring blocks
  [
    path(rect(-EDGE, -8, SIZE, 14), plateInset),
    path(rect(-EDGE, 5.4, SIZE, 1.8), METAL[2]),
    path(rect(-EDGE, -9.2, SIZE, 1.4), plateDark),
  ],
];
const metal: Texture = (rnd, _open, look = Math.floor(rnd() * 4)) => {
  const bolts = (dy: number, r: number) =>
    each('-15.5 -14.5, 15.5 -14.5, -15.5 14, 15.5 14', (x, y) => oval(x, y + dy, r)).flat();
  return [
    path(WHOLE, METAL[1]),
    path(rect(-EDGE, -20, SIZE, 3), METAL[2]),
    path(rect(-EDGE, 16.4, SIZE, 4), METAL[0]),
    path(boxes('-20.4 -20.4 1.1 40.8, 19.3 -20.4 1.1 40.8'), plateDark),
    path(bolts(0.8, 1.7), plateDark),
    path(bolts(0, 1.3), METAL[2]),
    around(PLATES, look),
  ];
};

/** Tough metal: each block is one thick plate with braces and bolts. */
const hull: Texture = (rnd) => {
  const dark = deep(METAL[0], 0.5);
  const braces = both('-11 -14, -5 -14, 11 11, 5 11').map((points) => poly(points));
  const bolts = numbers('-13.6 -12.6, 13.6 -12.6, -13.6 12, 13.6 12');
  return [
    path(WHOLE, dark),
    path(
      poly('-14.6 -18.6, 14.6 -18.6, 18.6 -14.6, 18.6 14.6, 14.6 18.6, -14.6 18.6, -18.6 14.6, -18.6 -14.6'),
      METAL[0],
    ),
    path(
      poly('-14.6 -18.6, 14.6 -18.6, 18.6 -14.6, 18.6 13, 14.6 15.4, -14.6 15.4, -18.6 13, -18.6 -14.6'),
      mix(METAL[0], METAL[1], 0.42),
    ),
    path(poly('-14.6 -18.6, 14.6 -18.6, 17 -16, -17 -16'), METAL[2]),
    paths(
      braces.map((brace) => move(brace, 0, 2.4)),
      METAL[0],
    ),
    paths(braces, mix(METAL[1], METAL[2], 0.2)),
    bolts.map(([x, y]) => path(oval(x, y + 0.9, 2.7), dark)),
    path(
      bolts.flatMap(([x, y]) => oval(x, y, 2.2)),
      rnd() < 0.3 ? LANTERN[1] : METAL[2],
    ),
  ];
};

const glass: Texture = () => {
  /** Returns the two points on the cell's sides where x + y is `sum`. */
  const ends = (sum: number): Point[] =>
    sum <= 0
      ? [
          [-20, sum + 20],
          [sum + 20, -20],
        ]
      : [
          [sum - 20, 20],
          [20, sum - 20],
        ];
  /** A slanting ray of light. It repeats every 40 pixels of x + y, so it continues in all neighbouring blocks. */
  const ray = (from: number, to: number) =>
    [0, 40].flatMap((shift) => poly([...ends(from - shift), ...ends(to - shift).reverse()]));
  return [
    path(WHOLE, GLASS[1], { a: 0.58 }),
    path(ray(4, 17), GLASS[2], { a: 0.6 }),
    path(ray(22, 26), GLASS[2], { a: 0.6 }),
    path(rect(-EDGE, -1.8, SIZE, 3.6), METAL[1]),
    path(rect(-EDGE, -1.8, SIZE, 1.1), METAL[2]),
  ];
};

/** Layers in the earth, which continue from block to block. blocks-large.ts draws the stones and fossils. */
const earth: Texture = (rnd) => {
  const seam = (y: number, thick: number, colour: Colour) => {
    const swell = thick + rnd.in(1, 4);
    const top: Edge[] = [
      [-EDGE, y],
      [-10, y - 3, 0, y],
      [10, y + 3, EDGE, y],
    ];
    const bottom: Edge[] = [
      [EDGE, y + thick],
      [10, y + 3 + swell, 0, y + swell],
      [-10, y - 3 + swell, -EDGE, y + thick],
    ];
    return path(closed(...top, ...bottom), colour);
  };
  return [path(WHOLE, EARTH[1]), seam(-12, 5, mix(EARTH[1], EARTH[0], 0.2)), seam(9, 2, mix(EARTH[1], EARTH[2], 0.16))];
};

/** A boulder with a lit top and a dark foot, between these edges. */
function boulder(rnd: Dice, left: number, top: number, right: number, bottom: number) {
  const shift = () => rnd.in(-1.2, 1.2);
  const [w, h] = [right - left, bottom - top];
  // the corners, clockwise
  const topLeft: Point = [left + w * 0.2 + shift(), top];
  const topRight: Point = [right - w * 0.25 + shift(), top + rnd.in(0, 1.4)];
  const upperRight: Point = [right, top + h * 0.3 + shift()];
  const lowerRight: Point = [right - rnd.in(0, 1.5), bottom - h * 0.25];
  const bottomRight: Point = [right - w * 0.3 + shift(), bottom];
  const bottomLeft: Point = [left + w * 0.22 + shift(), bottom - rnd.in(0, 1.2)];
  const lowerLeft: Point = [left, bottom - h * 0.3 + shift()];
  const upperLeft: Point = [left + rnd.in(0, 1.4), top + h * 0.28];
  const upper = [topLeft, topRight, upperRight];
  const lower = [lowerRight, bottomRight, bottomLeft, lowerLeft];
  const x = (upperRight[0] + upperLeft[0]) / 2;
  return {
    whole: poly([...upper, ...lower, upperLeft], 2.4),
    top: poly([...upper, [x + 5, upperRight[1] + 3], [x - 3, upperLeft[1] + 1], upperLeft], 1),
    foot: poly([...lower, [x - 4, lowerLeft[1] + 1.6], [x + 4, lowerRight[1] - 1]], 1.4),
  };
}
const rock: Texture = (rnd) => {
  const joint = rnd.in(-7, 7);
  const boulders = [
    ...(rnd() < 0.5
      ? [boulder(rnd, -19, -19, 19, -1)]
      : [boulder(rnd, -19, -19, joint - 1, -1), boulder(rnd, joint + 1, -19, 19, -1)]),
    // The lower row has a boulder between each two blocks. Both blocks draw the whole boulder.
    boulder(dice(3), 1, 1, 39, 19),
    boulder(dice(3), -39, 1, -1, 19),
  ];
  return [
    path(WHOLE, deep(ROCK[0], 0.3)),
    boulders.map(({ whole }) => path(whole, ROCK[1])),
    path(
      boulders.flatMap(({ foot }) => foot),
      ROCK[0],
    ),
    path(
      boulders.flatMap(({ top }) => top),
      ROCK[2],
    ),
  ];
};

const bamboo: Texture = (rnd, open) => {
  const dark = deep(CANE[0]);
  const lies = hasAll(open, 'TB') && !hasAll(open, 'LR');
  const canes = [-20, -10, 0, 10].map((side) => ({ side, knot: rnd.in(-14, 14) }));
  /** Returns a part of a cane. `side` and `thick` are measured across the cane, `start` and `long` along it. */
  const part = (side: number, start: number, thick: number, long: number): Box =>
    lies ? [start, side, long, thick] : [side, start, thick, long];
  return [
    path(WHOLE, dark),
    path(boxes(canes.map(({ side }) => part(side + 0.4, -EDGE, 9.2, SIZE))), CANE[1]),
    path(boxes(canes.map(({ side }) => part(side + (lies ? 1 : 3), -EDGE, 2.6, SIZE))), CANE[2]),
    path(boxes(canes.map(({ side }) => part(side + 7, -EDGE, 2.6, SIZE))), CANE[0]),
    path(boxes(canes.map(({ side, knot }) => part(side, knot, 10, 1.7))), dark),
    path(boxes(canes.map(({ side, knot }) => part(side + 0.8, knot + 1.7, 8, 1.5))), CANE[2]),
  ];
};

/** Two rows of straw bundles, with eight ends in each block. */
const thatch: Texture = (rnd) => {
  const bundles = (top: number, long: number) => {
    const foot = top + long;
    const ends = Array.from({ length: 8 }, (_, i): Edge[] => {
      const x = 20.4 - i * 5.1;
      return [
        [x, foot - 5],
        [x - 1, foot + 1, x - 2.5, foot + ((i * 5) % 4)],
        [x - 4, foot + 1, x - 5.1, foot - 5],
      ];
    });
    return closed([-EDGE, top], [EDGE, top], ...ends.flat());
  };
  const strands = (top: number) =>
    [0, 1, 2, 3, 4, 5, 6].flatMap((i) => leaf(-15.3 + i * 5.1, top + 4 + ((i * 3) % 4), 10, 1, 90));
  return [
    path(WHOLE, STRAW[0]),
    [0, -20].map((top) => [
      path(bundles(top, 21.6), deep(STRAW[0], 0.25)),
      path(bundles(top, 19), STRAW[1]),
      path(strands(top), STRAW[0]),
      path(rect(-EDGE, top, SIZE, 3), STRAW[2]),
    ]),
    paths([leaf(rnd.in(-12, 0), -16, 12, 1.4, 84), leaf(rnd.in(2, 14), 4, 12, 1.4, 96)], STRAW[2]),
  ];
};

const trunk: Texture = (rnd) => {
  /** A groove in the bark, which bends to both sides by `bend`. */
  const groove = (x: number, bend: number) =>
    closed(
      [x, -EDGE],
      [x + bend, -8, x, 0],
      [x - bend, 8, x, EDGE],
      [x + 2.2, EDGE],
      [x + 2.2 - bend, 8, x + 2.2, 0],
      [x + 2.2 + bend, -8, x + 2.2, -EDGE],
    );
  return [
    path(WHOLE, BARK[1]),
    path(rect(-8, -EDGE, 15, SIZE), mix(BARK[1], BARK[2], 0.55)),
    path(boxes('-20.4 -20.4 5 40.8, 15.4 -20.4 5 40.8'), BARK[0]),
    paths([groove(-9.4, 1.6), groove(0, -2), groove(8.6, 1.4)], deep(BARK[0], 0.25)),
    paths([leaf(-14, rnd.in(-16, -4), 17, 1.7, 90), leaf(4.6, rnd.in(-16, 0), 15, 1.6, 90)], BARK[0]),
  ];
};

/** The texture of each material, and the colours of its open sides. */
const MATERIAL = {
  stone: [stone, STONE],
  wood: [wood, WOOD],
  metal: [metal, METAL],
  hull: [hull, METAL],
  glass: [glass, METAL],
  earth: [earth, EARTH],
  rock: [rock, ROCK],
  bamboo: [bamboo, CANE],
  thatch: [thatch, STRAW],
  trunk: [trunk, BARK],
} satisfies Record<string, readonly [Texture, Ramp]>;
export type BlockKind = keyof typeof MATERIAL;
export const isBlockKind = (word: string): word is BlockKind => Object.keys(MATERIAL).includes(word);

// ---------- turf and moss on top of a block ----------
/**
 * Turf along the surface y = top + slope * x. It is 10 pixels thick at both edges of the cell, so that it continues on
 * any neighbouring slope. Without `rnd`, its lower edge is always the same.
 */
export function turf(top: number, slope: number, rnd: Dice | null): Picture {
  /** Returns the point at `x` that is `deep` pixels below the surface. */
  const at = (x: number, deep: number): Spot => [x, deep + top + slope * x];
  // The turf's lower edge has five pairs of lobes. These are their lengths.
  const lobes: readonly Spot[] = rnd
    ? [8, 8, 8, 8, 8].map(() => [rnd.in(3, 8), rnd.in(1, 4)])
    : numbers('6 2, 3.4 3, 7 2, 4 3, 6 2');
  const hem = lobes.flatMap(([long, short], i): Edge[] => {
    const x = 20 - i * 8;
    return [
      [...at(x - 1.6, 10 + long), ...at(x - 4, 10.6)],
      [...at(x - 6, 10 + short), ...at(x - 8, 10)],
    ];
  });
  const grass = closed(at(EDGE, 10), ...hem, at(-EDGE, 10), at(-EDGE, -1), at(EDGE, -1));
  const band = (from: number, to: number) => poly([at(-EDGE, from), at(EDGE, from), at(EDGE, to), at(-EDGE, to)]);
  return [
    path(move(grass, 0, 2), deep(EARTH[0], 0.3)),
    path(grass, MOSS[1]),
    path(band(7.4, 10), MOSS[0], { a: 0.35 }),
    path(band(0, 5), MOSS[2]),
  ];
}
/** A cushion of moss, which never reaches into the next cell. */
function moss(rnd: Dice): Picture {
  const w = rnd.in(13, 24);
  const left = rnd.in(-17, 17 - w);
  const count = Math.round(w / 6);
  const step = w / count;
  const hem = Array.from({ length: count }, (_, i): Edge[] => {
    const x = left + (count - i) * step;
    return [
      [x, -10 + rnd.in(0, 9), x - step * 0.5, -11 + rnd.in(0, 2)],
      [x - step * 0.8, -9, x - step, i < count - 1 ? -12 : -18.4],
    ];
  });
  return [
    path(closed([left, -18.4], [left + w, -18.4], ...hem.flat()), MOSS[1]),
    path(rect(left + 0.6, -18.4, w - 1.2, 3.2), MOSS[2]),
  ];
}

/**
 * Thickness of the dark rim on the underside of flat earth. The rim of a cave's roof is thicker, but has this thickness
 * at both ends.
 */
export const FLAT_RIM = 2.6;
export interface BlockOptions {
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
  on?: 'turf' | 'bare' | '';
  /** A drawing that is added in front of the block's texture. */
  over?: Picture;
  /** The look of a metal plate, from 0 to 3. By default, it is random. */
  look?: number;
  /** True for blocks behind the fight, which are pale and have no outline. */
  back?: boolean;
}
/** Colour of the haze in caves, darker than in the open. */
export const CAVE = '#3f6a7c';
export function block(kind: BlockKind, options: BlockOptions = {}): Picture {
  const { shape = SQUARE, open = '', seed = 1, over = [], look, back = false } = options;
  const { corner = kind === 'rock' ? 7 : 3.2, on = kind === 'earth' ? 'turf' : '' } = options;
  const [texture, ramp] = MATERIAL[kind];
  const rnd = dice(seed);
  const all = edges(shape, open, back ? 0 : corner);
  const planes = [...all.sides, ...all.bends];
  const outline = back ? 0 : 1.8;
  const area = region(all, outline);
  const inside = [...planes.map(([nx, ny, d]): Plane => [nx, ny, d + outline]), ...CELL];
  /** Fills the part of the block that is between `from` and `to` pixels away from a side. */
  const band = ([nx, ny, d]: Plane, from: number, to: number, fill: Colour, more?: Look) =>
    path(outlineOf(cutBy(cutBy(area, [nx, ny, d + from]), [-nx, -ny, -d - to])), fill, more);
  /** Draws the light, the shade or the turf along an open side. */
  const rim = (side: Plane): Picture => {
    const [nx, ny, d] = side;
    const isTop = ny > 0.3;
    if (kind === 'glass') {
      const light = isTop ? METAL[2] : mix(METAL[1], METAL[2], 0.5);
      return [band(side, 0, 5.6, METAL[1]), band(side, outline, outline + 1.4, light)];
    }
    if (isTop && on === 'turf') return trimTo(turf(d / ny, -nx / ny, nx ? null : rnd), inside);
    if (isTop && (kind === 'rock' || kind === 'trunk')) return band(side, 0, 4.8, ramp[2]);
    if (isTop) return [band(side, 0, 7.6, ramp[1]), band(side, 0, 4.6, ramp[2]), band(side, 7.6, 9.2, deep(ramp[0]))];
    if (ny >= -0.3) return band(side, 0, 4.4, nx > 0 ? ramp[2] : ramp[0], { a: 0.4 });
    return kind === 'earth'
      ? band(side, 0, outline + FLAT_RIM, mix(EARTH[0], EARTH[1], 0.38))
      : band(side, 0, 6.4, ramp[0], { a: 0.75 });
  };
  const parts = [trimTo(texture(rnd, open, look), inside), all.sides.map(rim)];
  const mayHaveMoss = !on && open.includes('T') && (kind === 'stone' || kind === 'rock');
  if (mayHaveMoss && rnd() < 0.55) parts.push(trimTo(moss(rnd), inside));
  if (back) return kind === 'earth' ? hazy([parts, over], 0.6, CAVE) : hazy([parts, over]);
  const whole = region(all);
  if (kind !== 'glass') return [planes.length > 0 && path(outlineOf(whole), INK), parts, over];
  // glass is transparent, so its outline isn't a larger area behind it
  return [parts, planes.map(([nx, ny, d]) => path(outlineOf(cutBy(whole, [-nx, -ny, -d - outline])), INK)), over];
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
      const [right, down] = [across ? rim : EDGE, up ? rim : EDGE];
      return [x === 'L' ? -right : right, y === 'T' ? -down : down, across && up ? 9 : 0];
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
