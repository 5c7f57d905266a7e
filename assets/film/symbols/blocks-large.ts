// Pictures larger than a cell, drawn as a whole and cut into cells: frames of the back strip that no id has. The label on the first
// one draws where the game may put such a picture; largePictures.ts in the battle's code says what its letters mean.
import {
  around,
  type Colour,
  curl,
  type Dice,
  dice,
  INK,
  leaf,
  limb,
  mix,
  move,
  oval,
  type Point,
  path,
  poly,
  put,
  type Ramp,
  rect,
  type Svg,
  tinge,
} from '../kit/draw';
import { EARTH, GEMS, MOSS, STONE } from '../kit/palette';
import { BARK, block, CAVE, cool, daylight, ROCK, trimTo, turf } from './blocks-kit';
import { BODY } from './blocks-table';

const SIDE = 40;
const HALF = SIDE / 2;
/** Over the edge, so that no light shows between two cells. */
const BLEED = 0.4;
/** How high the cells of a picture are: the underside of the earth hangs into the cells below it, and walls at the back reach behind
 *  the ground, which stands a pixel lower. */
export const heightOf = (label: string): number =>
  /^[<>U]/.test(label) ? SIDE + 16 : /^[ETPFGYZ]/.test(label) ? SIDE : SIDE + 1;

/** Rows of numbers, mostly points: "12 5, 20 15". */
const at = <T extends readonly (number | undefined)[] = Point>(text: string): T[] =>
  text.split(', ').map((row) => row.split(' ').map(Number) as unknown as T);

// ---------- stones ----------
/** Bed, shade, body and light. */
type Stone = readonly [bed: Colour, shade: Colour, body: Colour, light: Colour];
const IN_EARTH: Stone = [
  mix(EARTH[0], EARTH[1], 0.15),
  mix(EARTH[1], EARTH[2], 0.3),
  mix(mix(EARTH[1], EARTH[2], 0.7), ROCK[1], 0.24), // some of the rock's violet: at night, brown stones would be gone
  mix(EARTH[2], ROCK[1], 0.85),
];
const WALL = mix(EARTH[1], CAVE, 0.6);
const IN_CAVE: Stone = [
  mix(WALL, '#0d1a2c', 0.2),
  mix(WALL, '#0d1a2c', 0.08),
  mix(WALL, '#b8d8d0', 0.06),
  mix(WALL, '#b8d8d0', 0.15),
];
/** Angular, round its middle. */
function outline(rnd: Dice, x: number, y: number, rx: number, ry: number): Point[] {
  const n = rx > 26 ? 10 : 8;
  const turn = rnd.in(0, 0.5);
  return Array.from({ length: n }, (_, i): Point => {
    const angle = ((i + turn + rnd.in(-0.18, 0.18)) / n) * 2 * Math.PI;
    const [c, s] = [Math.cos(angle), Math.sin(angle)];
    const r = (Math.abs(c) ** 2.7 + Math.abs(s) ** 2.7) ** (-1 / 2.7) * rnd.in(0.92, 1.03);
    return [x + c * r * rx, y + s * r * ry];
  });
}
/** Light on its head, a fold below that, a dark foot. */
function stone(rnd: Dice, x: number, y: number, rx: number, ry: number, [bed, shade, body, light]: Stone): Svg {
  const points = outline(rnd, x, y, rx, ry);
  const soft = Math.min(rx, ry) * 0.3;
  const cut = (keep: (p: Point) => boolean, inner: readonly Point[]) => {
    const first = points.findIndex((p, i) => keep(p) && !keep(around(points, i - 1)));
    const run: Point[] = [];
    for (let i = 0; i < points.length && keep(around(points, first + i)); i++) run.push(around(points, first + i));
    return run.length > 1 ? poly([...run, ...inner], soft * 0.5) : '';
  };
  const lean = rnd.in(-0.2, 0.2) * rx;
  const head = cut(
    (p) => p[1] < y - ry * 0.18,
    [
      [x + rx * 0.5 + lean, y - ry * 0.34],
      [x + lean * 0.5, y - ry * 0.1],
      [x - rx * 0.5 + lean, y - ry * 0.4],
    ],
  );
  const foot = cut(
    (p) => p[1] > y + ry * 0.3,
    [
      [x - rx * 0.45 + lean, y + ry * 0.52],
      [x + lean, y + ry * 0.34],
      [x + rx * 0.5 + lean, y + ry * 0.56],
    ],
  );
  return (
    path(
      poly(
        points.map(([a, b]): Point => [x + (a - x) * 1.06, y + ry * 0.1 + (b - y) * 1.08]),
        soft,
      ),
      bed,
    ) +
    path(poly(points, soft), body) +
    path(foot, shade) +
    path(head, light)
  );
}
type Lie = readonly [x: number, y: number, rx: number, ry?: number];
const stones = (seed: number, look: Stone, list: readonly Lie[]): Svg => {
  const rnd = dice(seed);
  return list.map(([x, y, rx, ry = rx * 0.8]) => stone(rnd, x, y, rx, ry, look)).join('');
};

// ---------- what lies in the earth ----------
const BONE = [mix(EARTH[0], EARTH[1], 0.3), mix(STONE[1], EARTH[1], 0.45), mix(STONE[2], EARTH[1], 0.35)] as const;
/** A shell of the old sea, with ribs. */
function shell(x: number, y: number, r: number, from = 30): Svg {
  const points = curl(x, y, r, from, 2.1, 0.1);
  const ribs = points
    .slice(0, 15)
    .map(([px, py], i) => {
      const angle = (Math.atan2(py - y, px - x) * 180) / Math.PI;
      const size = r * 0.36 * (1 - i / 22);
      return leaf(
        px - (Math.cos((angle * Math.PI) / 180) * size) / 2,
        py - (Math.sin((angle * Math.PI) / 180) * size) / 2,
        size,
        r * 0.05,
        angle + 12,
      );
    })
    .join('');
  const widths = [r * 0.5, r * 0.4, r * 0.3, r * 0.2, r * 0.1];
  return (
    path(oval(x, y + 2, r * 1.24, r * 1.18), BONE[0]) +
    path(limb(points, widths, 3), BONE[1]) +
    path(
      limb(
        points.map(([a, b]): Point => [a, b - r * 0.07]),
        widths.map((w) => w * 0.5),
        3,
      ),
      BONE[2],
    ) +
    path(ribs, mix(BONE[1], EARTH[1], 0.5))
  );
}
/** One of those that lived here before: a hooked skull, a spine, ribs. */
function bones(): Svg {
  const spine: Point[] = at('46 34, 66 24, 92 21, 118 29, 138 44, 146 60');
  const ribs = [62, 74, 86, 98, 110].map((x, i) =>
    limb(
      [
        [x, 24 + Math.abs(i - 2) * 0.8],
        [x + 6, 38],
        [x + 1, 52 - Math.abs(i - 1.6) * 3],
      ],
      [4.4, 3.6, 1.4],
      3,
    ),
  );
  const skull = 'M12 44Q10 26 28 23Q46 22 48 36Q48 46 38 47Q30 48 28 54Q20 58 14 66Q8 56 12 44Z';
  return (
    path(limb(spine, [13, 12, 9, 7, 5], 4) + move(skull, 0, 2.5), BONE[0]) +
    path(ribs.map((d) => move(d, 0, 2)).join(''), BONE[0]) +
    path(ribs.join(''), BONE[1]) +
    path(limb(spine, [8, 7.4, 6, 4, 2], 4), BONE[1]) +
    path(
      limb(
        spine.map(([x, y]): Point => [x, y - 1.4]),
        [3.4, 3.4, 2.6, 1.6, 1],
        4,
      ),
      BONE[2],
    ) +
    path(skull, BONE[1]) +
    path('M14 38Q15 28 28 25.6Q40 25 44 31Q32 28 24 32Q18 34 14 38Z', BONE[2]) +
    path(`${oval(30, 37, 5, 4.4)}M19 50Q24 47 28 49Q22 52 17 58Q16 54 19 50Z`, BONE[0])
  );
}
/** Crystals grow in a hollow, from its walls to its middle. */
function hollow(seed: number, x: number, y: number, rx: number, ry: number, [shade, body, light] = GEMS[4]): Svg {
  const rnd = dice(seed);
  const wall = outline(rnd, x, y, rx, ry);
  const scaled = (k: number) =>
    poly(
      wall.map(([a, b]): Point => [x + (a - x) * k, y + (b - y) * k]),
      ry * 0.3,
    );
  let dark = '';
  let bright = '';
  const n = 11;
  for (let i = 0; i < n; i++) {
    const angle = ((200 - (i * 220) / (n - 1)) * Math.PI) / 180; // none hang from the top
    const [px, py] = [x + Math.cos(angle) * rx * 0.86, y + Math.sin(angle) * ry * 0.86];
    const [tx, ty] = [x - px + rnd.in(-4, 4), y - ry * 0.35 - py];
    const far = Math.hypot(tx, ty) || 1;
    const [ux, uy] = [tx / far, ty / far];
    const long = Math.min(far * 0.8, rnd.in(ry * 0.4, ry * 0.95));
    const wide = rnd.in(2.4, 4);
    const at = (u: number, v: number): Point => [px + ux * u - uy * v, py + uy * u + ux * v];
    dark += poly([at(-2, -wide), at(long * 0.75, -wide), at(long, 0), at(long * 0.75, wide), at(-2, wide)]);
    bright += poly([at(0, -wide), at(long * 0.75, -wide), at(long, 0), at(long * 0.6, -wide * 0.1), at(0, 0)]);
  }
  return (
    path(scaled(1.2), mix(EARTH[1], EARTH[2], 0.75)) +
    path(scaled(1.08), mix(EARTH[0], EARTH[1], 0.5)) +
    path(scaled(0.98), mix(EARTH[0], INK, 0.5)) +
    path(oval(x, y + ry * 0.3, rx * 0.7, ry * 0.5), body, { a: 0.22 }) +
    path(dark, mix(shade, body, 0.35)) +
    path(bright, mix(body, light, 0.4))
  );
}
type Shard = readonly [x: number, long: number, lean: number, wide: number];
/** Crystals side by side, standing on y. */
function shards(x: number, y: number, k: number, [shade, body, light]: Ramp, list: readonly Shard[]): Svg {
  let whole = '';
  let lit = '';
  for (const [dx, long, lean, wide] of list) {
    const to = (u: number, v: number): Point => [x + k * (dx + lean * u + v), y - k * long * u];
    whole += poly([to(0, -wide), to(0.8, -wide), to(1, 0), to(0.8, wide), to(0, wide)]);
    lit += poly([to(0, -wide), to(0.8, -wide), to(1, 0), to(0.74, 0), to(0, -wide * 0.1)]);
  }
  return path(whole, mix(shade, body, 0.4)) + path(lit, mix(body, light, 0.5));
}
/** A small hollow in which a few of them stand. */
export function pocket(seed: number, text: string): Svg {
  const wall = outline(dice(seed), 0, 0, 15.5, 12);
  const scaled = (k: number) =>
    poly(
      wall.map(([a, b]): Point => [a * k, b * k]),
      5,
    );
  const lip = poly([...at('-15 6 3, -7 4 3, 2 6.5 3, 9 4 3, 15 6 3, 11 12 4, -11 12 4')]);
  return (
    path(scaled(1.14), mix(EARTH[1], EARTH[2], 0.6)) +
    path(scaled(0.96), mix(EARTH[0], INK, 0.4)) +
    shards(0, 8, 1, tinge(GEMS[4], EARTH[1], 0.12), at<Shard>(text)) +
    path(lip, mix(EARTH[1], EARTH[2], 0.42))
  );
}
/** Carved by the lantern people, and sunk. */
function carving(x: number, y: number, r: number): Svg {
  const slab: Point[] = [
    [x - r * 0.9, y - r * 0.6, 5],
    [x + r * 0.45, y - r, 6],
    [x + r, y + r * 0.5, 4],
    [x + r * 0.3, y + r * 0.62],
    [x + r * 0.1, y + r * 0.95],
    [x - r * 0.55, y + r * 0.9, 6],
  ];
  const line = curl(x + 1, y - 1, r * 0.56, -70, 1.75, 0.14);
  const [shade, body, light] = STONE.map((colour) => mix(colour, EARTH[1], 0.5)) as [Colour, Colour, Colour];
  return (
    path(poly(slab.map(([a, b, c]): Point => [x + (a - x) * 1.08, y + 3 + (b - y) * 1.06, c])), IN_EARTH[0]) +
    path(poly(slab), shade) +
    path(poly(slab.map(([a, b, c]): Point => [a, b - (b > y ? 5 : 0), c])), body) +
    path(limb(line, [5.4, 5, 4, 3], 3), mix(shade, EARTH[0], 0.5)) +
    path(
      limb(
        line.map(([a, b]): Point => [a, b + 1.6]),
        [1.8, 1.8, 1.4, 1],
        3,
      ),
      light,
    )
  );
}
/** Beds of sand and clay that thin out to both sides. */
const bed = (x: number, y: number, long: number, thick: number, colour: Colour, bend = 0): Svg =>
  path(leaf(x, y, long, thick, 0, bend, 0.5), colour);
const SAND = mix(EARTH[1], EARTH[2], 0.42);
const CLAY = mix(EARTH[1], EARTH[0], 0.42);

/** Blades that stand on a slope: each tuft is [x, y, long]. */
const tufts = (list: readonly (readonly [x: number, y: number, long: number])[]): Svg => {
  const blades = list.flatMap(([x, y, long]) =>
    [-138, -112, -90, -66, -42].map((angle, i) =>
      leaf(x + (i - 2) * 1.8, y + 5, long * ([0.66, 0.9, 1, 0.84, 0.6][i] as number) + 4, 2.6, angle, (i - 2) * 0.9),
    ),
  );
  const every = (rest: number) => blades.filter((_, i) => i % 2 === rest).join('');
  return path(blades.join(''), INK, { line: INK, w: 2.4 }) + path(every(0), MOSS[0]) + path(every(1), MOSS[1]);
};
/** What hangs down from turf: each of these is [x, how deep, lean]. */
function roots(list: readonly (readonly [x: number, deep: number, lean: number])[]): Svg {
  let back = '';
  let front = '';
  let light = '';
  for (const [x, deep, lean] of list) {
    const main: Point[] = [
      [x, 6],
      [x + lean * 0.2, 6 + deep * 0.3],
      [x + lean * 0.9, 6 + deep * 0.62],
      [x + lean, 6 + deep],
    ];
    const side = (t: number, k: number): string => {
      const [px, py] = [x + lean * t * 0.9, 6 + deep * t];
      return limb(
        [
          [px, py],
          [px + k * deep * 0.16, py + deep * 0.1],
          [px + k * deep * 0.26, py + deep * 0.3],
        ],
        [deep * 0.06, deep * 0.045, 0.8],
        3,
      );
    };
    const thick = 2.6 + deep * 0.06;
    front += limb(main, [thick, thick * 0.8, thick * 0.5, 1], 4) + side(0.34, 1) + side(0.5, -1);
    back += limb(
      main.map(([a, b]): Point => [a + 1.4, b + 1]),
      [thick + 2, thick, thick * 0.7, 1.6],
      4,
    );
    light += limb(
      main.map(([a, b]): Point => [a - thick * 0.16, b]),
      [thick * 0.4, thick * 0.3, 0.9, 0.5],
      4,
    );
  }
  return path(back, IN_EARTH[0]) + path(front, mix(BARK[0], BARK[1], 0.75)) + path(light, mix(BARK[1], BARK[2], 0.45));
}

// ---------- above and behind a cave ----------
/** The underside of the earth along a line from left to right: ink, a dark facet to each step, and earth up to `top`. */
function underside(line: readonly Point[], top: number, seed: number): Svg {
  const inward = (by: number) =>
    line.map((p, i): Point => {
      const [a, b] = [line[Math.max(0, i - 1)] as Point, line[Math.min(line.length - 1, i + 1)] as Point];
      const long = Math.hypot(b[0] - a[0], b[1] - a[1]) || 1;
      const [nx, ny] = [(b[1] - a[1]) / long, -(b[0] - a[0]) / long];
      const isEnd = i === 0 || i === line.length - 1;
      return isEnd ? [p[0], p[1] - by * (top === p[1] ? 0 : 1)] : [p[0] + nx * by, p[1] + ny * by];
    });
  const [edge, rim] = [inward(1.8), inward(1.8 + 7)];
  const [first, last] = [line[0] as Point, line[line.length - 1] as Point];
  const facets = line.slice(1).map((_, i) => {
    const [a, b, c, d] = [edge[i], edge[i + 1], rim[i + 1], rim[i]] as [Point, Point, Point, Point];
    return path(poly([a, b, c, d]), mix(EARTH[0], EARTH[1], [0.25, 0.5, 0.38][(i + seed) % 3] as number));
  });
  return (
    path(poly([[first[0], top - 2], [last[0], top - 2], ...[...line].reverse()]), EARTH[1]) +
    facets.join('') +
    path(poly([...line, ...[...edge].reverse()]), INK)
  );
}
/** Fine roots and hanging moss, from points of the underside. */
const fringe = (list: readonly (readonly [x: number, y: number, long: number, isMoss?: number])[]): Svg =>
  list
    .map(([x, y, long, isMoss]) => {
      const line: Point[] = [
        [x, y - 3],
        [x + long * 0.14, y + long * 0.4],
        [x - long * 0.1, y + long],
      ];
      return isMoss
        ? path(leaf(x - 3, y - 4, long + 4, 3.6, 92) + leaf(x + 2.6, y - 4, long * 0.7 + 4, 3.2, 86), INK) +
            path(leaf(x - 3, y - 4, long + 2, 2.4, 92), MOSS[1]) +
            path(leaf(x + 2.6, y - 4, long * 0.7 + 2, 2, 86), MOSS[0])
        : path(limb(line, [4.4, 3.6, 2], 3), INK) + path(limb(line, [2, 1.5, 0.6], 3), BARK[1]);
    })
    .join('');
/** Grows on the wall of a cave and gives it some light. */
function glowing(x: number, y: number, r: number, caps: readonly (readonly [x: number, y: number, r: number])[]): Svg {
  const [shade, body, light] = GEMS[0].map((colour) => mix(colour, WALL, 0.34)) as [Colour, Colour, Colour];
  return (
    path(oval(x, y, r), body, { a: 0.1 }) +
    path(oval(x, y, r * 0.62), body, { a: 0.12 }) +
    caps
      .map(([a, b, c]) => {
        const cap = `M${a - c} ${b}Q${a - c * 0.9} ${b - c * 1.1} ${a} ${b - c * 1.1}Q${a + c * 0.9} ${b - c * 1.1} ${a + c} ${b}Q${a} ${b + c * 0.5} ${a - c} ${b}Z`;
        return (
          path(
            limb(
              [
                [a, b],
                [a + 1, b + c * 0.7],
                [a - 1, b + c * 1.4],
              ],
              [c * 0.6, c * 0.5, c * 0.7],
              3,
            ),
            mix(WALL, '#e8f4e0', 0.4),
          ) +
          path(cap, body) +
          path(
            `M${a - c * 0.6} ${b - c * 0.5}Q${a - c * 0.3} ${b - c} ${a + c * 0.3} ${b - c * 0.9}Q${a} ${b - c * 0.5} ${a - c * 0.6} ${b - c * 0.5}Z`,
            light,
          ) +
          path(`M${a - c} ${b}Q${a} ${b + c * 0.5} ${a + c} ${b}Q${a} ${b - c * 0.2} ${a - c} ${b}Z`, shade)
        );
      })
      .join('')
  );
}
/** Crystals on a ledge of that wall. */
export function druse(x: number, y: number, k: number): Svg {
  const ramp = tinge(GEMS[0], WALL, 0.3);
  return (
    path(oval(x, y - 9 * k, 30 * k, 24 * k), ramp[1], { a: 0.1 }) +
    path(oval(x, y - 8 * k, 19 * k, 15 * k), ramp[1], { a: 0.12 }) +
    shards(x, y, k, ramp, at<Shard>('-12 17 -6 3, -4 29 -2 4, 6 22 4 3.6, 14 13 7 2.8')) +
    stones(7, IN_CAVE, [[x, y + 2 * k, 21 * k, 5 * k]])
  );
}
export const vein = (points: readonly Point[], colour = IN_CAVE[0]): Svg =>
  path(limb(points, [1, 3.4, 2.4, 3, 0.8], 4), colour);

// ---------- a wall that has an end ----------
/** What is left of a wall's courses: from x to x in the upper and in the lower one. Nothing is null. */
type Course = readonly [from: number, to: number] | null;
const ruin = (seed: number, courses: readonly [upper: Course, lower: Course]): Svg =>
  courses
    .map((course, i) => {
      if (!course) return '';
      const [from, to] = course;
      const [top, bottom] = [i ? 0 : -HALF - BLEED, i ? HALF + 1 + BLEED : 0];
      const wall = block('stone', { seed, back: true, on: 'bare' });
      const [dark, light] = [cool(mix(STONE[0], INK, 0.3)), cool(STONE[2])];
      return (
        trimTo(wall, [
          [1, 0, from],
          [-1, 0, -to],
          [0, 1, top],
          [0, -1, -bottom],
        ]) +
        (from > -HALF ? path(rect(from - 0.4, top, 2.4, 18.4), dark) : '') +
        (to < HALF ? path(rect(to - 2, top, 2.4, 18.4), dark) : '') +
        (i && !courses[0] ? path(rect(from, top, to - from, 3), light) : '')
      );
    })
    .join('');
const [L, R] = [-HALF - BLEED, HALF + BLEED];

// ---------- the list ----------
interface Large {
  /** Rows of letters, and a name. */
  label: string;
  /** By cell. */
  pictures: Svg[];
}
const shifted = (art: Svg, x: number, y: number): Svg =>
  art.replace(/ d="([^"]*)"/g, (_, d: string) => ` d="${move(d, x, y)}"`);
const GROUND: Readonly<Record<string, (seed: number) => Svg>> = {
  E: (seed) => block('earth', { seed, look: 0.9 }),
  U: (seed) => block('earth', { seed, look: 0.9 }),
  P: (seed) => block('earth', { seed, look: 0.9 }),
  F: (seed) => block('earth', { seed, look: 0.9 }),
  G: (seed) => block('earth', { seed, look: 0.9 }),
  T: (seed) => block('earth', { seed, look: 0.9, open: 'T' }),
  Y: (seed) => block('earth', { shape: BODY.BLTR45GROUNDBLOCK, seed, corner: 0, look: 0.9 }),
  Z: (seed) => block('earth', { shape: BODY.TLBR45GROUNDBLOCK, seed, corner: 0, look: 0.9 }),
  W: (seed) => put(block('stone', { seed, back: true, on: 'bare' }), 0, 0.5, 0, 1, 41 / 40),
  C: (seed) => put(block('earth', { seed, look: 0.9, back: true, on: 'bare' }), 0, 0.5, 0, 1, 41 / 40),
  X: (seed) => put(block('earth', { seed, look: 0.9, back: true, on: 'bare' }), 0, 0.5, 0, 1, 41 / 40),
};
let seed = 500;
/** `art` has its origin in the upper left corner. */
function large(label: string, art: Svg): Large {
  const rows = (label.split(' ')[0] ?? '').split('/');
  const pictures = rows.flatMap((row, y) =>
    [...row].map((letter, x) => {
      seed += 7;
      const edge = -HALF - 1.4; // the mask of the strip cuts it
      const part = trimTo(shifted(art, -SIDE * x - HALF, -SIDE * y - HALF), [
        [1, 0, edge],
        [-1, 0, edge],
        [0, 1, edge],
        [0, -1, edge - heightOf(label) + SIDE],
      ]);
      const sod =
        letter === 'T'
          ? trimTo(turf(-HALF, 0, dice(seed)), [
              [1, 0, L],
              [-1, 0, L],
              [0, 1, 1.8 - HALF],
            ])
          : '';
      const ground = GROUND[letter]?.(seed) ?? '';
      return 'YZ'.includes(letter) ? part + ground : ground + part + sod;
    }),
  );
  return { label, pictures };
}
/** A tooth of the roof: its line goes down to the middle and up again. */
const tooth = (name: string, line: readonly Point[], more: Svg = ''): Large =>
  large(`>< ${name}`, more + underside([[0, 0], ...line, [80, 0]], 0, name.length));
const roof = (letters: string, name: string, line: readonly Point[], more: Svg = ''): Large => {
  const [y, top] = letters[0] === 'U' ? [SIDE, HALF] : [0, 0];
  return large(`${letters} ${name}`, more + underside([[0, y], ...line, [SIDE * letters.length, y]], top, name.length));
};
const broken = (label: string, ...courses: [Course, Course]): Large => ({
  label,
  pictures: [ruin(label.charCodeAt(label.length - 1) * 7, courses)],
});

/** A wall that stands on the rock of a cave: its lowest stones are hewn from it. */
const footing = (name: string, list: readonly (readonly [from: number, to: number, deep: number])[]): Large => {
  const [shade, body, light] = STONE.map((colour) => cool(colour)) as [Colour, Colour, Colour];
  const width = name.split('/')[0]?.length ?? 1;
  const art =
    path(rect(-1, SIDE - 1, SIDE * width + 2, 5), IN_CAVE[0]) +
    list
      .map(
        ([from, to, deep]) =>
          path(rect(from + 0.8, SIDE - 1, to - from - 1.6, deep + 3, 3), IN_CAVE[0]) +
          path(rect(from + 0.8, SIDE - 1, to - from - 1.6, deep + 0.6, 3), mix(shade, WALL, 0.3)) +
          path(rect(from + 0.8, SIDE - 1, to - from - 1.6, deep - 3, 2), mix(body, WALL, 0.25)) +
          path(rect(from + 0.8, SIDE - 0.4, to - from - 1.6, 2.6), mix(light, WALL, 0.2)),
      )
      .join('');
  return large(name, art);
};

/** Where the rim of a cave turns inwards: the cell behind that corner has a bite taken out of it. */
const nook = (label: string, x: number, y: number): Large => {
  const shape = (rim: number) =>
    poly([
      [-x * (HALF + BLEED), -y * (HALF + 1)],
      [-x * (HALF + BLEED), y * (HALF + 1)],
      [x * rim, y * (HALF + 1)],
      [x * (rim + 3), y * (rim + 4), 5],
      [x * (HALF + BLEED), y * rim],
      [x * (HALF + BLEED), -y * (HALF + 1)],
    ]);
  return {
    label,
    pictures: [
      cool(
        daylight((depth) => shape(8 - depth)),
        0.6,
        CAVE,
      ),
    ],
  };
};

/** Neighbours that begin with the same letter share their places. Who stands first chooses first. */
export const LARGE: readonly Large[] = [
  roof(
    '><><',
    'long-short',
    at(
      '9 6, 16 14, 24 17, 29 30, 35 32, 40 44, 46 33, 52 27, 58 20, 67 17, 76 10, 84 8, 92 15, 101 17, 108 27, 118 31, 125 26, 131 17, 143 13, 152 5',
    ),
    fringe(at('67 17 15, 113 29 13 1')),
  ),
  roof(
    '><><',
    'short-long',
    at(
      '12 5, 20 15, 30 19, 38 28, 47 26, 52 18, 62 15, 70 9, 78 11, 88 9, 97 18, 104 22, 110 34, 117 38, 121 47, 126 36, 131 31, 136 20, 146 15, 153 6',
    ),
    fringe(at('34 23 16, 96 17 17, 104 22 12')),
  ),
  roof(
    '><><><',
    'shelf',
    at(
      '10 8, 18 13, 27 27, 34 30, 41 41, 48 31, 60 25, 72 20, 88 21, 98 26, 110 27, 116 35, 126 36, 132 25, 141 20, 152 12, 164 9, 172 13, 183 17, 190 28, 197 31, 202 42, 208 29, 214 25, 220 14, 231 10',
    ),
    fringe(at('80 20 18, 88 21 13, 153 12 15 1, 104 26 11')),
  ),
  roof(
    'UUU',
    'hangs',
    at('14 40, 20 45, 31 46, 37 41, 58 40, 66 47, 72 46, 78 41, 104 40'),
    fringe(at('26 46 9, 92 40 13')),
  ),
  roof('UU', 'rooted', at('16 40, 24 44, 33 43, 40 40, 64 40'), fringe(at('12 40 11, 29 44 11, 57 40 14, 62 40 9'))),
  roof('UU', 'mossy', at('30 40, 36 46, 44 52, 50 45, 57 40'), fringe(at('18 40 13 1'))),
  tooth('spike', at('8 5, 15 13, 23 15, 29 27, 35 30, 40 44, 45 32, 52 28, 56 17, 66 14, 72 6')),
  tooth(
    'lump',
    at('7 9, 18 13, 24 23, 33 27, 38 36, 47 35, 50 25, 59 22, 64 12, 74 9'),
    fringe(at('43 36 15, 22 20 13 1')),
  ),
  tooth(
    'rooted',
    at('9 8, 16 12, 25 22, 31 25, 40 38, 46 34, 54 24, 60 22, 67 11, 74 7'),
    fringe(at('31 25 19, 40 37 17, 58 22 16, 66 12 12 1')),
  ),
  large('< slope', underside(at('-2 42, 9 33, 16 21, 26 16, 32 5, 42 -2'), 0, 1)),
  large('< slope-2', underside(at('-2 42, 6 32, 14 28, 22 15, 30 12, 42 -2'), 0, 2)),
  large('> slope', underside(at('-2 -2, 8 5, 15 16, 24 21, 31 33, 42 42'), 0, 1)),
  large('> slope-2', underside(at('-2 -2, 10 12, 18 15, 26 28, 34 32, 42 42'), 0, 2)),

  nook('a./Db', 1, -1),
  nook('.e/fD', -1, -1),
  nook('Dd/c.', 1, 1),
  nook('hD/.g', -1, 1),
  footing('WWW/CCC a', at('0 30 11, 30 52 19, 52 86 13, 86 120 9')),
  footing('WW/CC b', at('0 24 17, 24 60 10, 60 80 15')),
  footing('W/C c', at('0 26 12, 26 40 17')),
  broken('.W a', [-9, R], [-15, R]),
  broken('.W b', [-16, R], [-4, R]),
  broken('.W c', [3, R], [-12, R]),
  broken('W. a', [L, 7], [L, 14]),
  broken('W. b', [L, 15], [L, 2]),
  broken('W. c', [L, -4], [L, 11]),
  broken('V a', null, [L, R]),
  broken('V b', [L, 3], [L, R]),
  broken('V c', [-5, R], [L, R]),
  broken('K a', null, [-6, R]),
  broken('K b', [8, R], [-11, R]),
  broken('M a', null, [L, 5]),
  broken('M b', [L, -8], [L, 12]),

  large('YZ grass', tufts(at('16 24 12, 64 24 13'))),
  large('YZ grass-2', tufts(at('18 22 13, 57 17 9'))),
  large('Y grass', tufts(at('18 22 12'))),
  large('Z grass', tufts(at('23 23 12'))),
  large('TTT/EEE stones', stones(21, IN_EARTH, at('42 38 26 18, 84 52 17 13, 104 28 7')) + roots(at('76 26 6'))),
  large('TT/EE roots', roots(at('24 54 14, 52 36 -9'))),
  large('TTT/EEE roots', roots(at('20 38 -7, 56 62 18, 92 44 12'))),
  large('TT/EE stone', stones(22, IN_EARTH, at('44 46 20 16, 16 34 7')) + roots(at('14 22 -3, 66 40 7'))),
  large('T/E root', roots(at('20 50 6'))),
  large('TT bulbs', stones(23, IN_EARTH, at('22 29 8 6, 58 30 6 5'))),

  large('EEE/EEE boulders', stones(11, IN_EARTH, at('40 34 29 23, 88 46 22 19, 58 67 11 8, 101 19 8, 12 62 6'))),
  large('EEEE/EEEE bones rare', bones()),
  large('EE/EE boulder', stones(12, IN_EARTH, at('38 40 28 22, 69 62 8, 14 69 5, 66 14 6'))),
  large(
    'EEEEE/EEEEE beds',
    bed(4, 24, 190, 15, SAND, 5) + bed(30, 30, 120, 6, mix(SAND, EARTH[2], 0.4), 3) + bed(14, 56, 150, 13, CLAY, -4),
  ),
  large('EEE/EEE slabs', stones(13, IN_EARTH, at('46 26 36 13, 76 52 32 12, 26 58 14 9, 104 24 9'))),
  large('EE/EE shell rare', shell(40, 40, 25)),
  large(
    'EEEE riverbed',
    bed(6, 26, 150, 10, CLAY, 2) +
      stones(15, IN_EARTH, at('24 22 8, 43 25 10 7, 62 21 7, 80 24 11 8, 101 22 8, 119 25 9 6, 136 22 6')),
  ),
  large('EE/EE carving rare', carving(40, 39, 29)),
  large(
    'EEEE/EEEE clay',
    bed(6, 34, 146, 24, CLAY, 6) + bed(34, 22, 90, 7, SAND, 2) + stones(17, IN_EARTH, at('112 42 12 9')),
  ),
  large('EEE/EEE hollow rare', hollow(3, 60, 40, 42, 25) + stones(16, IN_EARTH, at('11 20 6, 108 68 7'))),
  large('EEE/EEE loose', stones(51, IN_EARTH, at('28 22 13 10, 92 30 18 14, 56 56 21 14, 20 62 7, 106 66 8'))),
  large('EE/EE/EE column', stones(52, IN_EARTH, at('42 28 26 20, 34 74 22 17, 60 100 10 8'))),
  large('EE pair', stones(14, IN_EARTH, at('27 20 17 13, 58 22 12 10'))),
  large('EEE sand', bed(5, 20, 110, 13, SAND, 3) + stones(18, IN_EARTH, at('78 21 6'))),
  large('P a', stones(41, IN_EARTH, at('15 16 8 6, 28 27 4.6'))),
  large('P b', stones(42, IN_EARTH, at('26 22 9 7'))),
  large('P c', stones(43, IN_EARTH, at('12 28 5, 20 12 4, 29 23 6.4'))),
  large('F a', shell(20, 20, 10.5, 200)),
  large(
    'F b',
    path(
      leaf(4, 28, 32, 3, -32) +
        [8, 13, 18, 23]
          .map(
            (x, i) => leaf(x, 28 - (x - 4) * 0.62, 12 - i, 2.4, 40) + leaf(x, 28 - (x - 4) * 0.62, 12 - i, 2.4, -104),
          )
          .join(''),
      mix(SAND, STONE[1], 0.25),
    ),
  ),
  large('G a', shifted(pocket(61, '-7 12 -3 2.4, -1 17 0 3, 6 11 3 2.4'), HALF, HALF)),
  large('G b', shifted(pocket(62, '-8 9 -4 2.2, -3 14 -2 2.6, 3 16 2 2.8, 8 8 4 2'), HALF, HALF)),
  large('G c', shifted(pocket(63, '-4 15 -3 3, 4 12 3 2.6'), HALF, HALF)),

  large('CCCC/CCCC boulders', stones(32, IN_CAVE, at('44 42 41 37, 113 26 30 23, 120 64 36 14'))),
  large('CCC/CCC boulders', stones(31, IN_CAVE, at('44 30 42 27, 101 46 18 32, 44 69 36 10'))),
  large(
    'CCC/CCC mushrooms',
    stones(38, IN_CAVE, at('58 60 44 14, 98 25 20 17')) + glowing(46, 38, 34, at('34 40 9, 52 34 12, 65 44 7')),
  ),
  large('CC/CC boulder', stones(33, IN_CAVE, at('40 40 38 36'))),
  large('CCCC/CCCC slabs', stones(35, IN_CAVE, at('54 21 52 18, 134 28 24 25, 40 60 38 17, 110 66 30 12'))),
  large('CC/CC/CC tall', stones(36, IN_CAVE, at('38 42 36 39, 48 100 31 17, 9 102 7 14'))),
  large('CC/CC crystals', stones(37, IN_CAVE, at('46 22 30 16')) + druse(40, 62, 1)),
  large('CCC ledge', stones(34, IN_CAVE, at('42 20 40 18, 101 21 17 15'))),
  large(
    'CCC/CC vein',
    vein(at('6 12, 30 26, 52 22, 74 50, 76 76')) +
      vein(at('52 22, 76 14, 92 20, 108 12, 116 18')) +
      stones(39, IN_CAVE, at('24 56 18 15')),
  ),
  large('CC stone', stones(40, IN_CAVE, at('36 20 34 18'))),
  large('X vein', vein(at('4 8, 15 15, 24 23, 35 26'))),
  large('X stone', stones(45, IN_CAVE, [[20, 21, 14, 9]])),
  large('X vein-2', vein(at('35 6, 27 17, 14 19, 6 31'))),
];
