import { radians } from '../matrix';
import {
  around,
  type Colour,
  closed,
  curl,
  curve,
  type Dice,
  dice,
  type Edge,
  each,
  fade,
  glow,
  INK,
  leaf,
  limb,
  line,
  lit,
  mix,
  move,
  numbers,
  oval,
  type Picture,
  type Point,
  path,
  paths,
  poly,
  type Ramp,
  rect,
  type Spot,
  scallop,
  solid,
  spine,
  stroke,
  tinge,
} from './draw';
import { AIR, EARTH, LANTERN, MOSS, SAP, STONE } from './palette';

// Layered scenery for a stage of 640 x 480. It reaches from x -320 to 960, so that phones with an aspect ratio of up to
// 2.67 : 1 see no edge. On pages that are taller than the stage, ground of one colour continues down to BOTTOM. It
// needs no memory, because the renderer draws rectangles of one colour without a bitmap.
const LEFT = -320;
const RIGHT = 960;
const WIDE = RIGHT - LEFT;
const BOTTOM = 1600;
/** The y at which scenes end and the plain ground begins. */
export const FLOOR = 484;
/** The outline of the whole scenery with the plain ground, for layers that dim or cover a screen. */
export const EVERYWHERE = rect(LEFT - 20, -10, WIDE + 40, BOTTOM + 10);
/** The plain ground below a scene, to be used as a drawing of its own. */
export const depths = (colour: Colour = '#0d2a3e', x = LEFT, w = WIDE) =>
  path(rect(x, FLOOR, w, BOTTOM - FLOOR), colour);

/** Returns the colours of scenery at a distance `far` from 0 (near and dark) to 1 (in the haze). */
const tone = (far: number): Ramp => {
  const u = Math.min(3.999, Math.max(0, far * 4));
  const i = Math.floor(u);
  const [near, next] = [AIR.dark, AIR.near, AIR.mid, AIR.far, AIR.haze].slice(i, i + 2) as [Colour, Colour];
  const base = mix(near, next, u - i);
  return [mix(base, AIR.night, 0.3 * (1 - far)), base, mix(base, far > 0.5 ? AIR.glow : '#9fd873', 0.32)];
};

/** Returns the y below which `canopy(y, rise, …)` hides everything behind it. */
export const hidden = (y: number, rise: number): number => Math.ceil(y + 1.1 * rise) + 1;

/**
 * A moon with a ring, whose line is `w` wide. Don't use it in clips that the game stretches, because it would become an
 * oval there.
 */
export function moon(x: number, y: number, r: number, w = r * 0.1) {
  const ring = (half: number) =>
    curve(
      Array.from({ length: 13 }, (_, i): Point => {
        const a = Math.PI * (half + i / 12);
        return [x + Math.cos(a) * r * 1.75, y + Math.sin(a) * r * 0.34 + Math.cos(a) * r * -0.5];
      }),
    );
  return [
    stroke(ring(1), '#fff4cf', w, 0.35),
    path(oval(x, y, r), fade(x, y - r, x, y + r, [0, '#fff6d8', 0.8], [0.5, '#ffdca8', 0.5], [1, '#ffd08a', 0.05])),
    stroke(ring(0), '#fff4cf', w, 0.6),
  ];
}
/** Draws the sky with the sun and a moon with a ring, down to y `down`. */
export function sky({
  top = '#1f6f86',
  mid = '#7cc9ac',
  low = AIR.dawn,
  sun = [320, 285] as readonly [x: number, y: number],
  moon: [moonX, moonY, moonR] = [112, 118, 62] as readonly [x: number, y: number, radius: number],
  down = 480,
} = {}) {
  const [sx, sy] = sun;
  const shine = 430;
  const shineTop = Math.max(0, sy - shine);
  return [
    path(rect(LEFT, 0, WIDE, down), fade(0, 0, 0, 400, [0, top], [0.42, mid], [0.74, low], [1, AIR.glow])),
    path(
      rect(sx - shine, shineTop, 2 * shine, Math.min(sy + shine, down) - shineTop),
      glow(sx, sy, shine, [0, '#fffbe0', 0.95], [0.22, AIR.glow, 0.7], [1, AIR.dawn, 0]),
    ),
    moon(moonX, moonY, moonR, 5),
  ];
}
export const mist = (y: number, h: number, a: number) =>
  path(rect(LEFT, y, WIDE, h), fade(0, y, 0, y + h, [0, AIR.glow, 0], [0.6, AIR.glow, a], [1, AIR.glow, a * 0.5]));

/**
 * A closed row of tree crowns, lit from above. Their tops go up and down by `rise` around `y`. `far` is their distance
 * from 0 to 1. Both ends have the same height, so that several canopies can be placed side by side.
 */
export function canopy(y: number, rise: number, far: number, seed: number, { bump = 34, down = 480 } = {}) {
  const rnd = dice(seed);
  const [shade, base, light] = tone(far);
  const points: Spot[] = [];
  const turn = (2 * Math.PI) / WIDE;
  for (let x = LEFT; x < RIGHT - bump * 0.6; x += bump * rnd.in(0.6, 1.25)) {
    const swing = Math.sin(x * turn + seed) * 0.6 + Math.sin(x * turn * 4 + seed * 3) * 0.3;
    points.push([x, y + rise * (swing + rnd.in(-0.2, 0.2))]);
  }
  const [, startY] = around(points, 0);
  points.push([RIGHT, startY]);
  /** The width of each tree crown, and the point in the middle between its ends. */
  const crowns = points.slice(1).map(([toX, toY], i) => {
    const [x, y] = around(points, i);
    return { wide: toX - x, middleX: (x + toX) / 2, middleY: (y + toY) / 2, toX, toY };
  });
  const tops = crowns.map(({ wide, middleX, middleY, toX, toY }): Edge => [middleX, middleY - wide * 0.85, toX, toY]);
  const trees = path(
    closed([LEFT, startY], ...tops, [RIGHT, down], [LEFT, down]),
    fade(
      0,
      y - rise,
      0,
      y + rise + 110,
      [0, base],
      [0.5, mix(base, shade, 0.5)],
      [1, far > 0.4 ? mix(base, AIR.haze, 0.35) : shade],
    ),
  );
  // two of three tree crowns get a lighter patch on top
  const patches = crowns.flatMap(({ wide, middleX, middleY }, i) =>
    i % 3 === 2 ? [] : scallop(middleX, middleY - wide * 0.12, wide * 0.34, wide * 0.2, 6, rnd, 0.3),
  );
  return [trees, path(patches, light, { a: 0.55 })];
}

/** A tree crown shaped like an umbrella, with moss hanging below it. */
function crown(cx: number, cy: number, rx: number, ry: number, [shade, base, light]: Ramp, rnd: Dice) {
  const bumps = Math.max(4, Math.round(rx / 15));
  const tufts = Math.max(4, Math.round(rx / 9));
  /** A dome of the size `k`, moved by (dx, dy). Moss of the length `long` hangs from it. */
  const dome = (k: number, dy: number, long: number, dx = 0) => {
    const at = (i: number): Spot => {
      const angle = Math.PI * (1 + i / bumps);
      const height = i > 0 && i < bumps ? rnd.in(0.92, 1.08) : 1;
      return [cx + dx + Math.cos(angle) * rx * k, cy + dy + Math.sin(angle) * ry * k * height];
    };
    let [x, y] = at(0);
    const edges: Edge[] = [[x, y]];
    for (let i = 1; i <= bumps; i++) {
      const [toX, toY] = at(i);
      edges.push([(x + toX) / 2 + (toY - y) * 0.5, (y + toY) / 2 - (toX - x) * 0.5, toX, toY]);
      [x, y] = [toX, toY];
    }
    const wide = (2 * rx * k) / tufts;
    for (let i = tufts; i > 0; i--) {
      const right = cx + dx - rx * k + i * wide;
      edges.push([right - wide * 0.2, y + long * rnd.in(0.6, 1.7), right - wide * 0.5, y + long * 0.22]);
      edges.push([right - wide * 0.7, y + long * rnd.in(0.3, 0.9), right - wide, y]);
    }
    return closed(...edges);
  };
  return [
    path(dome(1, 0, ry * 0.62), shade),
    path(dome(0.95, -ry * 0.12, ry * 0.3), base),
    path(dome(0.62, -ry * 0.46, ry * 0.2, -rx * 0.12), light, { a: 0.85 }),
  ];
}

/**
 * A giant tree with buttress roots, a bare trunk and three crowns. `far` is its distance from 0 to 1, and `fruit` the
 * number of glowing fruits below each crown.
 */
export function tree(
  x: number,
  base: number,
  h: number,
  far: number,
  seed: number,
  { lean = 0, wide = 1, fruit = 0 } = {},
) {
  const rnd = dice(seed);
  const ramp = tone(far);
  const w = h * 0.07 * wide;
  const bark: Ramp = [mix(ramp[0], EARTH[1], 0.45), mix(ramp[1], EARTH[2], 0.5), mix(ramp[2], STONE[1], 0.35)];
  /** Returns a point in the middle of the trunk. `up` is its height, as a share of the tree's. */
  const trunkAt = (up: number): Spot => [x + lean * up * up + Math.sin(up * 5 + seed) * w * 0.5, base - h * up];
  const side = rnd() < 0.5 ? 1 : -1;
  const crowns = [
    [0.62, -0.3 * side, 0.2],
    [0.74, 0.27 * side, 0.24],
    [0.97, 0.02, 0.36],
  ] as const;
  const heights = [0, 0.2, 0.4, 0.6, 0.8, 0.95];
  const widths = [2.4, 1.5, 1.2, 1, 0.8, 0.7].map((k) => k * w);
  /**
   * A strip of the bark that follows the trunk. `from` and `to` are positions across the trunk, from -0.5 (left edge)
   * to 0.5.
   */
  const strip = (from: number, to: number) =>
    limb(
      heights.map((up, i): Spot => {
        const [middle, y] = trunkAt(up);
        return [middle + ((from + to) / 2) * (widths[i] ?? 0), up ? y : y + 8];
      }),
      widths.map((width) => width * (to - from)),
    );
  const buttresses = paths(
    [
      limb([[x - w * 2.8, base + 6], [x - w * 0.8, base - h * 0.1], trunkAt(0.34)], [w * 0.5, w, w * 0.6]),
      limb([[x + w * 3, base + 6], [x + w * 0.9, base - h * 0.12], trunkAt(0.34)], [w * 0.5, w, w * 0.6]),
    ],
    bark[0],
  );
  const trunk = [path(strip(-0.5, 0.5), bark[1]), path(strip(-0.5, -0.2), bark[2]), path(strip(0.2, 0.5), bark[0])];
  const branches: Picture[] = [];
  const leaves: Picture[] = [];
  for (const [up, across, size] of crowns) {
    const [forkX, forkY] = trunkAt(up - 0.14);
    const [trunkX, cy] = trunkAt(up);
    const cx = trunkX + across * h;
    const rx = h * size * wide;
    const ry = rx * 0.5;
    if (Math.abs(across) > 0.1) {
      const branch: Spot[] = [
        [forkX, forkY + w * 0.5],
        [forkX + across * h * 0.3, forkY - w * 0.1],
        [forkX + across * h * 0.7, cy + ry * 0.7],
        [cx, cy - ry * 0.2],
      ];
      branches.push(path(limb(branch, [w * 1.1, w * 0.62, w * 0.46, w * 0.3]), bark[0]));
    }
    for (let i = 0; i < fruit; i++) {
      const fruitX = cx + rnd.in(-0.7, 0.7) * rx;
      const fruitY = cy + ry * rnd.in(0.9, 1.5);
      const r = h * 0.014;
      leaves.push(
        stroke(line([fruitX, cy], [fruitX, fruitY]), bark[0], 1.2),
        path(oval(fruitX, fruitY, r * 4), glow(fruitX, fruitY, r * 4, [0, LANTERN[1], 0.7], [1, LANTERN[1], 0])),
        path(oval(fruitX, fruitY, r, r * 1.2), LANTERN[2]),
      );
    }
    leaves.push(crown(cx, cy, rx, ry, ramp, rnd));
  }
  return [branches, buttresses, trunk, leaves];
}
/** Single giant trees that rise above a distant canopy, each given as "x height". */
export const grove = (list: string, base: number, far: number, seed: number) =>
  numbers(list).map(([x, h], i) =>
    tree(x, base, h, far, seed + i * 7, { wide: 1.1, lean: (i % 2 ? -1 : 1) * h * 0.08 }),
  );

/** Points along the stem of a giant fern, whose tip is rolled up. */
export const fernStem = (x: number, base: number, h: number, dir: number): readonly Point[] => [
  [x - dir * h * 0.1, base],
  [x - dir * h * 0.03, base - h * 0.45],
  ...curl(x + dir * h * 0.187, base - h * 0.83, h * 0.17, dir > 0 ? 180 : 0, dir * 1.5, 0.16),
];
/** A giant fern whose tip is rolled up, to the right if `dir` is 1 and to the left if it is -1. */
export function curler(x: number, base: number, h: number, dir: number, far: number) {
  const ramp = tone(far);
  const r = h * 0.17;
  const leaves = Array.from({ length: 9 }, (_, i) => {
    const t = i / 9;
    const [stemX, stemY] = [x - dir * h * (0.09 - t * 0.09), base - h * (0.12 + t * 0.62)];
    const [left, right] = dir > 0 ? [196 + t * 20, -14 - t * 16] : [-16 - t * 20, 194 + t * 16];
    return [
      leaf(stemX, stemY, h * (0.19 - t * 0.08), h * 0.05, left, h * 0.02),
      leaf(stemX, stemY, h * (0.16 - t * 0.07), h * 0.045, right, h * 0.02),
    ];
  });
  const widths = [1.5, 1.25, 1.2, 1.1, 1, 0.8, 0.5].map((k) => k * h * 0.05);
  return [
    paths(leaves.flat(), ramp[0]),
    path(limb(fernStem(x, base, h, dir), widths, 4), lit(rect(x - r, base - h, r, h), ramp, 0.2, 0.5)),
  ];
}

/**
 * The shape of the ancient tower that many pictures show: points from its foot to the end of the curl at its top, and
 * the centre and radius of the curl. A broken tower ends before the curl.
 */
export function towerShape(x: number, base: number, h: number, dir: number, broken = false) {
  const r = h * 0.25;
  const cx = x + dir * r * 0.9;
  const cy = base - h + r;
  const pts = [
    [x - dir * h * 0.13, base + 10],
    [x - dir * h * 0.1, base - h * 0.3],
    ...curl(cx, cy, r, dir > 0 ? 180 : 0, dir * (broken ? 0.32 : 1.3), broken ? 0.85 : 0.3),
  ] as const;
  return { pts, cx, cy, r };
}
/** The ancient tower in detail, with a light in its curl. */
export function monument(x: number, base: number, h: number, dir: number, far: number) {
  const rnd = dice(3);
  const air = tone(far)[1];
  const [shade, body, light] = tinge(STONE, air, 0.1 + far * 0.5);
  const { pts, cx, cy, r } = towerShape(x, base, h, dir);
  const widths = [h * 0.24, h * 0.18, h * 0.15, h * 0.13, h * 0.11, h * 0.09, h * 0.07, h * 0.05];
  const outline = limb(pts, widths, 4);
  const middle = spine(pts, 4);
  const joints = [];
  for (let i = 2; i < middle.length - 2; i += 2) {
    const at = (i / (middle.length - 1)) * (widths.length - 1);
    const section = Math.floor(at);
    const [from, to] = widths.slice(section, section + 2) as [number, number];
    const half = ((from + (to - from) * (at - section)) / 2) * 0.96;
    const [[beforeX, beforeY], [px, py], [afterX, afterY]] = [
      around(middle, i - 1),
      around(middle, i),
      around(middle, i + 1),
    ];
    const length = Math.hypot(afterX - beforeX, afterY - beforeY) || 1;
    const acrossX = (-(afterY - beforeY) / length) * half;
    const acrossY = ((afterX - beforeX) / length) * half;
    joints.push(line([px - acrossX, py - acrossY], [px + acrossX, py + acrossY]));
  }
  const steps = [0, 1, 2].map((i) =>
    solid(
      rect(x - h * (0.36 - i * 0.07), base - h * 0.05 * (i + 1) + 4, h * (0.66 - i * 0.14), h * 0.06, 2),
      [shade, body, light],
      0.3,
      0.7,
    ),
  );
  const moss = Array.from({ length: 6 }, () => {
    const [px, py] = around(middle, Math.floor(rnd.in(2, middle.length * 0.62)));
    const w = h * rnd.in(0.03, 0.06);
    return crown(px - dir * w, py - h * 0.045, w * 1.5, w * 0.7, tone(far * 0.8), rnd);
  });
  return [
    path(outline, light),
    path(
      move(outline, x * 0.012, h * 0.012, 0, 0.988, 1),
      fade(0, base - h, 0, base, [0, body], [0.6, mix(body, shade, 0.5)], [1, shade]),
    ),
    stroke(joints.flat(), mix(shade, INK, 0.2), Math.max(1, h * 0.009), 0.8),
    path(
      oval(cx, cy, r * 0.9),
      glow(cx, cy, r * 0.9, [0, LANTERN[2], 0.95], [0.3, LANTERN[1], 0.5], [1, LANTERN[1], 0]),
    ),
    steps.map(({ d, fill }) => path(d, fill)),
    moss,
  ];
}

/** A palm frond: `n` leaflets on both sides of a rib, which bends by `droop` degrees. */
function frond(x: number, y: number, len: number, angle: number, droop: number, [shade, base, light]: Ramp, n = 11) {
  const rib: Spot[] = [];
  const upper = [];
  const lower = [];
  let [ribX, ribY] = [x, y];
  let turn = angle;
  for (let i = 0; i <= n; i++) {
    rib.push([ribX, ribY]);
    const t = i / n;
    const long = len * 0.34 * Math.sin(Math.PI * (0.16 + t * 0.8));
    const side = Math.cos(radians(turn)) >= 0 ? 1 : -1;
    if (i) {
      upper.push(leaf(ribX, ribY, long, long * 0.3, turn - side * (56 - t * 38), 0, 0.4));
      lower.push(leaf(ribX, ribY, long, long * 0.3, turn + side * (60 - t * 42), 0, 0.4));
    }
    ribX += (Math.cos(radians(turn)) * len) / n;
    ribY += (Math.sin(radians(turn)) * len) / n;
    turn += droop / n;
  }
  return [paths(lower, shade), paths(upper, base), path(limb(rib, [len * 0.035, len * 0.02, 1], 1), light)];
}
/** A broad leaf with one lighter half. */
function blade(x: number, y: number, len: number, wide: number, angle: number, [shade, base, light]: Ramp, bend = 0) {
  const d = leaf(x, y, len, wide, angle, bend, 0.46);
  const c = Math.cos(radians(angle));
  const s = Math.sin(radians(angle));
  const at = (u: number, v: number) => [x + u * c - v * s, y + u * s + v * c] as const;
  const side = c >= 0 ? -1 : 1;
  const veins = [0.25, 0.4, 0.55, 0.7].flatMap((u) =>
    line(at(len * u, bend * 0.5), at(len * (u + 0.13), bend * 0.5 + side * wide * 0.36 * Math.sin(Math.PI * u))),
  );
  return [
    path(d, shade),
    path(closed([x, y], [...at(len * 0.46, bend + side * wide), ...at(len, 0)], [...at(len * 0.46, bend), x, y]), base),
    stroke(line([x, y], [...at(len * 0.46, bend), ...at(len * 0.97, 0)]), light, Math.max(1.2, len * 0.014)),
    stroke(veins, shade, 1.4, 0.8),
  ];
}

/** Dark plants in the foreground: large leaves to the left and right of the stage, and grass along its bottom. */
export function frame(seed = 2, { floor = 452 } = {}) {
  const rnd = dice(seed);
  const dark: Ramp = [AIR.night, '#123f4c', '#2f7f6a'];
  const deep: Ramp = ['#0a1730', '#0d2a3e', '#1c5a5a'];
  const ground = Array.from({ length: 32 }, (_, i): Edge => {
    const x = LEFT + i * 40;
    return [x + 20, floor - rnd.in(12, 26), x + 40, floor + rnd.in(-4, 8)];
  });
  const grass: Picture[] = [path(closed([LEFT, FLOOR], [LEFT, floor - 6], ...ground, [RIGHT, FLOOR]), deep[1])];
  for (let x = LEFT; x < RIGHT; x += rnd.in(26, 58)) {
    const angle = rnd.in(-112, -68);
    const long = rnd.in(22, 44);
    grass.push(
      rnd() < 0.16
        ? path(
            limb(
              [[x, floor + 10], [x + 2, floor - 14], ...curl(x + 9, floor - 20, 7, 180, 1.3, 0.2)],
              [5, 4, 3.4, 2.6, 1.2],
              4,
            ),
            deep[2],
          )
        : [
            blade(x, floor + 8, long, long * 0.34, angle, deep),
            blade(x + 4, floor + 8, long * 0.8, long * 0.3, angle + 38, dark),
          ],
    );
  }
  /** Large leaves that point to the right if `dir` is 1 and to the left if it is -1. Large clumps have a palm frond. */
  const clump = (x: number, y: number, dir: number, size: number): Picture =>
    each('-86 1.05, -58 1.2, -30 1.1, -8 0.8', (angle, long) => {
      const turn = dir > 0 ? angle : 180 - angle;
      return size > 0.9 && angle === -58
        ? frond(x, y, 150 * long * size, turn, dir * 46, deep, 12)
        : blade(x, y, 128 * long * size, 34 * size, turn, angle < -40 ? deep : dark, dir * 8);
    });
  return [
    grass,
    clump(-250, 492, 1, 1.35),
    clump(915, 492, -1, 1.35),
    clump(-70, 500, -1, 1),
    clump(716, 500, 1, 1),
    clump(-62, 506, 1, 0.72),
    clump(706, 506, -1, 0.72),
  ];
}
/** A creeper that hangs down from the top edge and ends in a curl. */
export function hanging(x: number, len: number, bend: number) {
  const ramp: Ramp = ['#0d2a3e', '#15505a', '#3c9468'];
  const dir = bend < 0 ? -1 : 1;
  const pts = [
    [x, -8],
    [x + bend * 0.7, len * 0.4],
    [x + bend * 0.2, len * 0.75],
    ...curl(x + bend * 0.2 + dir * 8, len, 8, dir > 0 ? 180 : 0, -dir * 1.2, 0.25),
  ] as const;
  return [
    [0.16, 0.34, 0.5, 0.66].map((down, i) =>
      blade(x + bend * Math.sin(down * 3) * 0.8, len * down, 36 - i * 4, 15 - i, i % 2 ? 50 : 130, ramp),
    ),
    path(limb(pts, [6, 5, 4, 3.4, 2.6, 1.4], 4), ramp[1]),
  ];
}
/** Parallel shafts of light, each given as "x width opacity". */
export const rays = (list: string) =>
  each(list, (x, w, a) =>
    path(
      poly(`${x} -10, ${x + w} -10, ${x + w * 1.7 - 190} 440, ${x - 210} 440`),
      fade(0, 0, 0, 440, [0, '#fffbe0', a], [0.5, '#fffbe0', a * 0.7], [1, '#fffbe0', 0]),
    ),
  );

/** A ledge of rock from `x0` to `x1`, covered with turf, on which figures stand. */
export function shelf(x0: number, x1: number, y: number, seed = 4) {
  const rnd = dice(seed);
  const hem: Edge[] = [];
  for (let x = x1; x > x0; x -= 22) {
    hem.push([x - 6, y + rnd.in(18, 34), x - 11, y + 10]);
    hem.push([x - 16, y + rnd.in(12, 22), x - 22, y + 9]);
  }
  const rock = poly([
    [x0, y + 4],
    [x1, y + 4, 8],
    [x1 - 8, y + 40, 10],
    [x1 - 34, y + 80, 14],
    [x1 - 40, y + 200],
    [x0, y + 200],
  ]);
  const cliff = path(rock, fade(0, y, 0, y + 110, [0, EARTH[2]], [0.35, EARTH[1]], [1, EARTH[0]]), {
    line: INK,
    w: 2.4,
  });
  const stones = Array.from({ length: Math.ceil((x1 - x0) / 34) }, () => {
    const x = rnd.in(x0 + 10, x1 - 60);
    const v = y + rnd.in(36, 74);
    const w = rnd.in(9, 20);
    return path(
      poly([
        [x - w, v, 4],
        [x - w * 0.3, v - w * 0.5, 4],
        [x + w, v - w * 0.2, 4],
        [x + w * 0.6, v + w * 0.4, 4],
        [x - w * 0.6, v + w * 0.4, 4],
      ]),
      rnd() < 0.5 ? EARTH[2] : EARTH[0],
      { a: 0.8 },
    );
  });
  const corner = [x1 + 3, y + 8] as const;
  return [
    cliff,
    stones,
    path(closed(corner, ...hem, [x0 - 12, y - 3], [x1 - 4, y - 3], [x1 + 5, y - 2, ...corner]), MOSS[1], {
      line: INK,
      w: 2.4,
    }),
    path(poly(`${x0 - 8} ${y - 2.2}, ${x1 - 4} ${y - 2.2} 2, ${x1 + 1} ${y + 4} 2, ${x0 - 8} ${y + 4}`), MOSS[2]),
  ];
}

/** The glowing eyes of aliens in the dark, given as "x y size". Each alien has three, from large to small. */
export const watchers = (list: string, g = SAP) =>
  each(list, (x, y, r) => [
    path(oval(x, y, r * 3.4), glow(x, y, r * 3.4, [0, g[1], 0.4], [1, g[1], 0])),
    path(oval(x, y, r, r * 0.8), g[1]),
    path(oval(x + r * 1.9, y - r * 0.5, r * 0.66, r * 0.54), g[1]),
    path(oval(x + r * 3.2, y - r * 0.7, r * 0.42, r * 0.36), g[1]),
  ]);
