// Drawings of what lies in the earth, and of the rock in caves. blocks-large.ts uses them for pictures that are larger
// than a cell.
import {
  around,
  type Colour,
  type Contour,
  closed,
  curl,
  type Dice,
  dice,
  each,
  INK,
  leaf,
  limb,
  mix,
  move,
  numbers,
  type Outline,
  oval,
  type Picture,
  type Point,
  path,
  paths,
  poly,
  type Ramp,
  tinge,
} from '../kit/draw';
import { EARTH, GEMS, MOSS, STONE } from '../kit/palette';
import { radians } from '../matrix';
import { BARK, CAVE, FLAT_RIM, ROCK } from './blocks-kit';

const moved = (points: readonly Point[], dx: number, dy: number): Point[] =>
  points.map(([x, y, r]): Point => [x + dx, y + dy, r]);
/** Scales points about a centre. */
const scaled = (points: readonly Point[], [mx, my]: Point, kx: number, ky = kx): Point[] =>
  points.map(([x, y, r]): Point => [mx + (x - mx) * kx, my + (y - my) * ky, r]);
/** A curved, tapering shape, such as a bone, with a highlight along its upper side. */
const lightened = (points: readonly Point[], widths: readonly number[], [body, light]: readonly Colour[], lift = 1) => [
  path(limb(points, widths, 3), body),
  path(
    limb(
      moved(points, 0, -lift),
      widths.map((w) => w * 0.45),
      3,
    ),
    light,
  ),
];

// ---------- stones ----------
/** The colours of a stone. `bed` is the rim of earth around it. */
type Shades = readonly [bed: Colour, shade: Colour, body: Colour, light: Colour];
const IN_EARTH: Shades = [
  mix(EARTH[0], EARTH[1], 0.15),
  mix(EARTH[1], EARTH[2], 0.3),
  // With some of the rock's violet, because plain brown stones would be invisible at night.
  mix(mix(EARTH[1], EARTH[2], 0.7), ROCK[1], 0.24),
  mix(EARTH[2], ROCK[1], 0.85),
];
/** Colour of the earth behind a cave. */
export const WALL = mix(EARTH[1], CAVE, 0.6);
export const IN_CAVE: Shades = [
  mix(WALL, '#0d1a2c', 0.2),
  mix(WALL, '#0d1a2c', 0.08),
  mix(WALL, '#b8d8d0', 0.06),
  mix(WALL, '#b8d8d0', 0.15),
];
/** Returns the angular outline of a stone, clockwise. */
function outline(rnd: Dice, x: number, y: number, rx: number, ry: number): Point[] {
  const corners = rx > 26 ? 10 : 8;
  const turn = rnd.in(0, 0.5);
  return Array.from({ length: corners }, (_, i): Point => {
    const angle = ((i + turn + rnd.in(-0.18, 0.18)) / corners) * 2 * Math.PI;
    const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
    // a superellipse, whose shape is between an oval and a rectangle
    const distance = (Math.abs(cos) ** 2.7 + Math.abs(sin) ** 2.7) ** (-1 / 2.7) * rnd.in(0.92, 1.03);
    return [x + cos * distance * rx, y + sin * distance * ry];
  });
}
/** A stone with a light facet at its top and a dark one at its foot. */
function stone(rnd: Dice, x: number, y: number, rx: number, ry: number, [bed, shade, body, light]: Shades): Picture {
  const points = outline(rnd, x, y, rx, ry);
  const soft = Math.min(rx, ry) * 0.3;
  const lean = rnd.in(-0.2, 0.2) * rx;
  /**
   * Returns the outline of a facet: the points of the stone's outline for whose y `keep` returns true, then `edge`. The
   * points of `edge` are relative to the stone's centre, in units of its radii.
   */
  const facet = (keep: (y: number) => boolean, ...edge: Point[]) => {
    const first = points.findIndex((p, i) => keep(p[1]) && !keep(around(points, i - 1)[1]));
    const run = points.map((_, i) => around(points, (first + i) % points.length)).filter((p) => keep(p[1]));
    const inner = edge.map(([a, b]): Point => [x + a * rx + lean, y + b * ry]);
    return run.length > 1 ? poly([...run, ...inner], soft * 0.5) : [];
  };
  return [
    path(poly(moved(scaled(points, [x, y], 1.06, 1.08), 0, ry * 0.1), soft), bed),
    path(poly(points, soft), body),
    path(
      facet((at) => at > y + ry * 0.3, [-0.45, 0.52], [0, 0.34], [0.5, 0.56]),
      shade,
    ),
    path(
      facet((at) => at < y - ry * 0.18, [0.5, -0.34], [0, -0.1], [-0.5, -0.4]),
      light,
    ),
  ];
}
const stones = (seed: number, shades: Shades, list: string): Picture => {
  const rnd = dice(seed);
  return numbers<[x: number, y: number, rx: number, ry?: number]>(list).map(([x, y, rx, ry = rx * 0.8]) =>
    stone(rnd, x, y, rx, ry, shades),
  );
};
/** Stones in the earth, each given as "x y rx ry": its centre and radii. Without ry, it is nearly round. */
export const buried = (seed: number, list: string): Picture => stones(seed, IN_EARTH, list);
/** Stones in the back wall of a cave, each given as "x y rx ry": its centre and radii. */
export const hewn = (seed: number, list: string): Picture => stones(seed, IN_CAVE, list);

// ---------- sand, clay, fossils and crystals ----------
export const SAND = mix(EARTH[1], EARTH[2], 0.42);
export const CLAY = mix(EARTH[1], EARTH[0], 0.42);
/** A layer of sand or clay that thins out to both sides. */
export const bed = (x: number, y: number, long: number, thick: number, colour: Colour, bend = 0): Picture =>
  path(leaf(x, y, long, thick, 0, bend, 0.5), colour);

const BONE = [mix(STONE[1], EARTH[1], 0.45), mix(STONE[2], EARTH[1], 0.35)] as const;
const BONE_BED = mix(EARTH[0], EARTH[1], 0.3);
/** A fossil shell with ribs. */
export function shell(x: number, y: number, r: number, from = 30): Picture {
  const points = curl(x, y, r, from, 2.1, 0.1);
  const ribs = points.slice(0, 15).map(([px, py], i) => {
    const angle = Math.atan2(py - y, px - x);
    const size = r * 0.36 * (1 - i / 22);
    const [inX, inY] = [px - (Math.cos(angle) * size) / 2, py - (Math.sin(angle) * size) / 2];
    return leaf(inX, inY, size, r * 0.05, (angle * 180) / Math.PI + 12);
  });
  const widths = [0.5, 0.4, 0.3, 0.2, 0.1].map((w) => w * r);
  return [
    path(oval(x, y + 2, r * 1.24, r * 1.18), BONE_BED),
    lightened(points, widths, BONE, r * 0.07),
    paths(ribs, mix(BONE[0], EARTH[1], 0.5)),
  ];
}
/** The skeleton of a former inhabitant: a hooked skull, a spine and ribs. */
export function bones(): Picture {
  const spine = numbers('46 34, 66 24, 92 21, 118 29, 138 44, 146 60');
  const ribs = [62, 74, 86, 98, 110].flatMap((x, i) => {
    const [top, bottom] = [24 + Math.abs(i - 2) * 0.8, 52 - Math.abs(i - 1.6) * 3];
    return limb(`${x} ${top}, ${x + 6} 38, ${x + 1} ${bottom}`, [4.4, 3.6, 1.4], 3);
  });
  const skull = closed('12 44, 10 26 28 23, 46 22 48 36, 48 46 38 47, 30 48 28 54, 20 58 14 66, 8 56 12 44');
  return [
    paths([limb(spine, [13, 12, 9, 7, 5], 4), move(skull, 0, 2.5), move(ribs, 0, 2)], BONE_BED),
    path(ribs, BONE[0]),
    lightened(spine, [8, 7.4, 6, 4, 2], BONE, 1.4),
    path(skull, BONE[0]),
    path(closed('14 38, 15 28 28 25.6, 40 25 44 31, 32 28 24 32, 18 34 14 38'), BONE[1]),
    paths([oval(30, 37, 5, 4.4), closed('19 50, 24 47 28 49, 22 52 17 58, 16 54 19 50')], BONE_BED),
  ];
}
/** A fossil fern leaf. */
export function fern(): Picture {
  const pinnae = [8, 13, 18, 23].flatMap((x, i) =>
    [40, -104].map((angle) => leaf(x, 28 - (x - 4) * 0.62, 12 - i, 2.4, angle)),
  );
  return paths([leaf(4, 28, 32, 3, -32), ...pinnae], mix(SAND, STONE[1], 0.25));
}
/** A stone slab that the lantern people carved, now buried. */
export function carving(x: number, y: number, r: number): Picture {
  const slab = scaled(numbers('-0.9 -0.6 5, 0.45 -1 6, 1 0.5 4, 0.3 0.62, 0.1 0.95, -0.55 0.9 6'), [0, 0], r);
  const face = slab.map(([a, b, round]): Point => [a, b - (b > 0 ? 5 : 0), round]);
  const [shade, body, light] = tinge(STONE, EARTH[1], 0.5);
  const line = curl(1, -1, r * 0.56, -70, 1.75, 0.14);
  const shapes = [
    [poly(moved(scaled(slab, [0, 0], 1.08, 1.06), 0, 3)), IN_EARTH[0]],
    [poly(slab), shade],
    [poly(face), body],
    [limb(line, [5.4, 5, 4, 3], 3), mix(shade, EARTH[0], 0.5)],
    [limb(moved(line, 0, 1.6), [1.8, 1.8, 1.4, 1], 3), light],
  ] as const;
  return shapes.map(([d, colour]) => path(move(d, x, y), colour));
}

/**
 * Crystals side by side that stand on `y`. Each is given as "x long lean wide", in pixels: the middle of its foot, its
 * height, how far its tip is to the right of its foot, and half its width. `k` scales them.
 */
function shards(x: number, y: number, k: number, [shade, body, light]: Ramp, list: string): Picture {
  const whole: Contour[] = [];
  const lit: Contour[] = [];
  for (const [dx, long, lean, wide] of numbers<[x: number, long: number, lean: number, wide: number]>(list)) {
    /** Returns the point at the height `up`, from 0 (foot) to 1 (tip), and `side` pixels beside the middle. */
    const to = (up: number, side: number): Point => [x + k * (dx + lean * up + side), y - k * long * up];
    whole.push(...poly([to(0, -wide), to(0.8, -wide), to(1, 0), to(0.8, wide), to(0, wide)]));
    lit.push(...poly([to(0, -wide), to(0.8, -wide), to(1, 0), to(0.74, 0), to(0, -wide * 0.1)]));
  }
  return [path(whole, mix(shade, body, 0.4)), path(lit, mix(body, light, 0.5))];
}
/** A hole in the earth with a light rim, a dark edge and a black inside. */
function hollow(wall: readonly Point[], middle: Point, soft: number): Picture {
  const grown = (k: number) => poly(scaled(wall, middle, k), soft);
  return [
    path(grown(1.18), mix(EARTH[1], EARTH[2], 0.7)),
    path(grown(1.07), mix(EARTH[0], EARTH[1], 0.5)),
    path(grown(0.97), mix(EARTH[0], INK, 0.45)),
  ];
}
/** A hole with a few crystals in it. `list` describes them as for `shards`. */
export function pocket(seed: number, x: number, y: number, list: string): Picture {
  const sill = moved(numbers('-15 6 3, -7 4 3, 2 6.5 3, 9 4 3, 15 6 3, 11 12 4, -11 12 4'), x, y);
  return [
    hollow(outline(dice(seed), x, y, 15.5, 12), [x, y], 5),
    shards(x, y + 8, 1, tinge(GEMS[4], EARTH[1], 0.12), list),
    path(poly(sill), mix(EARTH[1], EARTH[2], 0.42)),
  ];
}
/** A large hole with crystals that grow from its walls towards the middle. */
export function geode(seed: number, x: number, y: number, rx: number, ry: number): Picture {
  const [shade, body, light] = GEMS[4];
  const rnd = dice(seed);
  const dark: Outline[] = [];
  const bright: Outline[] = [];
  const wall = outline(rnd, x, y, rx, ry);
  for (let i = 0; i < 11; i++) {
    const angle = radians(200 - i * 22); // no crystals hang from the top
    const [footX, footY] = [x + Math.cos(angle) * rx * 0.86, y + Math.sin(angle) * ry * 0.86];
    const [wayX, wayY] = [x - footX + rnd.in(-4, 4), y - ry * 0.35 - footY];
    const distance = Math.hypot(wayX, wayY) || 1;
    const [dirX, dirY] = [wayX / distance, wayY / distance];
    const long = Math.min(distance * 0.8, rnd.in(ry * 0.4, ry * 0.95));
    const wide = rnd.in(2.4, 4);
    /** Returns the point that is `along` pixels from the crystal's foot, and `side` pixels beside its middle. */
    const to = (along: number, side: number): Point => [
      footX + dirX * along - dirY * side,
      footY + dirY * along + dirX * side,
    ];
    dark.push(poly([to(-2, -wide), to(long * 0.75, -wide), to(long, 0), to(long * 0.75, wide), to(-2, wide)]));
    bright.push(poly([to(0, -wide), to(long * 0.75, -wide), to(long, 0), to(long * 0.6, -wide * 0.1), to(0, 0)]));
  }
  return [
    hollow(wall, [x, y], ry * 0.3),
    path(oval(x, y + ry * 0.3, rx * 0.7, ry * 0.5), body, { a: 0.22 }),
    paths(dark, mix(shade, body, 0.35)),
    paths(bright, mix(body, light, 0.4)),
  ];
}

// ---------- plants ----------
/** Tufts of grass on a slope, each given as "x y long": its position and the length of its blades. */
export function tufts(list: string): Picture {
  const blades = numbers<[x: number, y: number, long: number]>(list).flatMap(([x, y, long]) =>
    numbers<[angle: number, size: number]>('-138 0.66, -112 0.9, -90 1, -66 0.84, -42 0.6').map(([angle, size], i) =>
      leaf(x + (i - 2) * 1.8, y + 5, long * size + 4, 2.6, angle, (i - 2) * 0.9),
    ),
  );
  const every = (rest: number) => blades.filter((_, i) => i % 2 === rest);
  return [paths(blades, INK, { line: INK, w: 2.4 }), paths(every(0), MOSS[0]), paths(every(1), MOSS[1])];
}
/**
 * Roots that hang from turf. Each is given as "x deep lean", in pixels: its position, its length, and how far its tip
 * is to the right of its start.
 */
export function roots(list: string): Picture {
  const back: Outline[] = [];
  const front: Outline[] = [];
  const light: Outline[] = [];
  for (const [x, deep, lean] of numbers<[x: number, deep: number, lean: number]>(list)) {
    const to = (side: number, down: number): Point => [x + lean * side, 6 + deep * down];
    const main = [to(0, 0), to(0.2, 0.3), to(0.9, 0.62), to(1, 1)];
    const branch = (from: number, way: number): Outline => {
      const start = to(from * 0.9, from);
      const thin = [deep * 0.06, deep * 0.045, 0.8];
      return limb(
        [start, ...moved([start], way * deep * 0.16, deep * 0.1), ...moved([start], way * deep * 0.26, deep * 0.3)],
        thin,
        3,
      );
    };
    const thick = 2.6 + deep * 0.06;
    back.push(limb(moved(main, 1.4, 1), [thick + 2, thick, thick * 0.7, 1.6], 4));
    front.push(limb(main, [thick, thick * 0.8, thick * 0.5, 1], 4), branch(0.34, 1), branch(0.5, -1));
    light.push(limb(moved(main, -thick * 0.16, 0), [thick * 0.4, thick * 0.3, 0.9, 0.5], 4));
  }
  return [
    paths(back, IN_EARTH[0]),
    paths(front, mix(BARK[0], BARK[1], 0.75)),
    paths(light, mix(BARK[1], BARK[2], 0.45)),
  ];
}
/**
 * Fine roots that hang from a cave's roof. `list` has the x, y and length of each, as in "67 17 15, 113 29 13". With a
 * fourth number 1, it is moss instead.
 */
export const fringe = (list: string): Picture =>
  each(list, (x, y, long, isMoss) => {
    if (!isMoss) {
      const line: Point[] = [
        [x, y - 3],
        [x + long * 0.14, y + long * 0.4],
        [x - long * 0.1, y + long],
      ];
      return [path(limb(line, [4.4, 3.6, 2], 3), INK), path(limb(line, [2, 1.5, 0.6], 3), BARK[1])];
    }
    const pair = (more: number, wide: number) =>
      [leaf(x - 3, y - 4, long + more, wide, 92), leaf(x + 2.6, y - 4, long * 0.7 + more, wide * 0.9, 86)] as const;
    const [left, right] = pair(2, 2.4);
    return [paths(pair(4, 3.6), INK), path(left, MOSS[1]), path(right, MOSS[0])];
  });

// ---------- the roof and the back wall of a cave ----------
/** Thickness of the outline below a cave's roof, and of the dark rim above that outline, in pixels. */
const LINE = 1.8;
const RIM = 7;
/**
 * The earth above a cave, from its lower edge up to the y `top`. `line` is the lower edge, from left to right. It has
 * an outline, and above each of its sections a dark facet. If the edge begins or ends at `top`, both thin out to
 * nothing there.
 */
export function underside(line: readonly Point[], top: number, seed: number): Picture {
  const inward = (rim: number, thin: number) =>
    line.map(([x, y], i): Point => {
      const [before, after] = [line[i - 1], line[i + 1]];
      if (!before || !after) return [x, y - (y === top ? 0 : thin)];
      const long = Math.hypot(after[0] - before[0], after[1] - before[1]) || 1;
      return [x + ((after[1] - before[1]) / long) * rim, y - ((after[0] - before[0]) / long) * rim];
    });
  const [edge, rim] = [inward(LINE, LINE), inward(LINE + RIM, LINE + FLAT_RIM)];
  const facets = line.slice(1).map((_, i) => {
    const corners = [edge[i], edge[i + 1], rim[i + 1], rim[i]] as Point[];
    return path(poly(corners), mix(EARTH[0], EARTH[1], around([0.25, 0.5, 0.38], (i + seed) % 3)));
  });
  const [left, right] = [around(line, 0)[0], around(line, -1)[0]];
  return [
    path(poly([[left, top - 2], [right, top - 2], ...[...line].reverse()]), EARTH[1]),
    facets,
    path(poly([...line, ...[...edge].reverse()]), INK),
  ];
}
/** Glowing mushrooms on a cave's wall, each given as "x y size". A circle of light around (cx, cy) covers them all. */
export function glowing(cx: number, cy: number, r: number, list: string): Picture {
  const [shade, body, light] = tinge(GEMS[0], WALL, 0.34);
  return [
    path(oval(cx, cy, r), body, { a: 0.1 }),
    path(oval(cx, cy, r * 0.62), body, { a: 0.12 }),
    each(list, (x, y, size) => {
      const stalk = limb(
        `${x} ${y}, ${x + 1} ${y + size * 0.7}, ${x - 1} ${y + size * 1.4}`,
        [0.6, 0.5, 0.7].map((k) => size * k),
      );
      const cap = [
        [closed('-1 0, -0.9 -1.1 0 -1.1, 0.9 -1.1 1 0, 0 0.5 -1 0'), body],
        [closed('-0.6 -0.5, -0.3 -1 0.3 -0.9, 0 -0.5 -0.6 -0.5'), light],
        [closed('-1 0, 0 0.5 1 0, 0 -0.2 -1 0'), shade],
      ] as const;
      return [path(stalk, mix(WALL, '#e8f4e0', 0.4)), cap.map(([d, colour]) => path(move(d, x, y, 0, size), colour))];
    }),
  ];
}
/** Crystals on a ledge in the wall of a cave. */
export function druse(x: number, y: number, k: number): Picture {
  const ramp = tinge(GEMS[0], WALL, 0.3);
  return [
    path(oval(x, y - 9 * k, 30 * k, 24 * k), ramp[1], { a: 0.1 }),
    path(oval(x, y - 8 * k, 19 * k, 15 * k), ramp[1], { a: 0.12 }),
    shards(x, y, k, ramp, '-12 17 -6 3, -4 29 -2 4, 6 22 4 3.6, 14 13 7 2.8'),
    hewn(7, `${x} ${y + 2 * k} ${21 * k} ${5 * k}`),
  ];
}
export const vein = (points: string): Picture => path(limb(points, [1, 3.4, 2.4, 3, 0.8], 4), IN_CAVE[0]);
