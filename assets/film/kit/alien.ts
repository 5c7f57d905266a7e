import {
  type Colour,
  curl,
  curve,
  edged,
  fuse,
  INK,
  leaf,
  limb,
  mix,
  oval,
  path,
  put,
  type Ramp,
  round,
  soft,
  solid,
  stroke,
} from './draw';
import { SAP, VENOM } from './palette';

// Aliens consist of hooks, drops and curls, without straight lines or right angles. All have violet bodies. The colour
// of their eyes and glowing parts shows their weapon.
export type Weapon = 'bolt' | 'bomb' | 'arc';
export const GLOWS: Readonly<Record<Weapon, Ramp>> = {
  bolt: SAP,
  bomb: ['#d4401c', '#ff9a2e', '#ffe9a0'],
  arc: ['#2a7be0', '#5fe6ff', '#eaffff'],
};
/** The dark violet of parts on the far side of an alien. */
export const DEEP: Ramp = [mix(VENOM[0], INK, 0.45), mix(VENOM[0], VENOM[1], 0.35), VENOM[1]];

/** Draws one eye in the glow colour `g`. Aliens have a row of eyes, from large to small. */
export const eye = (x: number, y: number, r: number, g: Ramp) => [
  path(oval(x, y, r * 1.25, r * 1.3), INK),
  path(oval(x, y, r), g[1]),
  path(oval(x + r * 0.25, y - r * 0.3, r * 0.45), g[2]),
];

/** The alien's gun, a pod with a mouth. It points to the right, and the game rotates it around 0, 0. */
export const podGun = (g: Ramp, size = 1) =>
  put(
    fuse([
      solid(limb('-5 1, 2 -2.4, 9 -1.6, 17 1', [4, 9, 8, 6]), DEEP),
      edged(leaf(9, -3, 14, 6, -158), VENOM),
      { d: oval(17.5, 1, 3.4, 4.4), fill: g[0] },
      path(oval(18, 1, 2.2, 3.1), g[2]),
      path(oval(6, -1.2, 3, 2.4), g[1]),
    ]),
    0,
    0,
    0,
    size,
  );

/**
 * The parts of the walking alien: a crescent on two hooks. It is about 52 high, and the ground is at y 20. `near` and
 * `far` are the colours of its two sides. The game also shows statues of it, which have other colours.
 */
export function stalkerParts(kind: Weapon = 'bolt', near = VENOM, far = DEEP, g = GLOWS[kind]) {
  const leg = (x: number, k: number, ramp: Ramp) =>
    edged(
      limb(
        [
          [x * 0.45, 0],
          [x + k * 3, 6],
          [x + k * 0.8, 12.4],
          [x - 0.6, 17],
          [x + 7.4, 18.8],
        ],
        [10, 8, 4.4, 4.2, 1.4],
      ),
      ramp,
      0.4,
      0.86,
    );
  return {
    legs: fuse([leg(8.4, 1, far), leg(-8, -1, near)]),
    trunk: fuse([
      solid(limb('-3 -1, -12 -1, -18.6 -5, -18.4 -12', [8, 5.4, 3.6, 0.8]), far, 0.1, 0.9),
      solid(limb('-1.4 6.4, -0.4 1, 1.6 -4, -0.6 -11, -1 -18', [5, 13, 12.6, 10, 6]), near, 0.1, 0.98),
      path(oval(-12, -1, 1.3), g[1]),
      path(oval(-16.6, -3.6, 1.1), g[1]),
    ]),
    skull: fuse([
      solid(limb('15 4.6, 12 -3.6, 4 -8.6, -6 -8.4, -15 -13, -18.5 -20.5', [2, 11, 13.6, 11, 6, 0.8]), near, 0.4, 0.72),
      path(limb('-5 -4.6, 4 -3.2, 10 0', [0.6, 2, 1]), far[0]),
      ...eye(9.4, -5.4, 3.6, g),
      ...eye(2, -8.2, 2.3, g),
      ...eye(-3.4, -9, 1.4, g),
    ]),
  };
}
/** The whole walking alien. */
export function stalker(kind: Weapon = 'bolt') {
  const p = stalkerParts(kind);
  return [put([p.legs, put(p.trunk)]), put(p.skull, -0.5, -17), put(podGun(GLOWS[kind], 0.95), 1, -6)];
}

/**
 * The parts of the flying alien: a drop with petals as wings. Its centre is at 0, 0, and it is about 40 across. The
 * wings `far` and `near` start at 0, 0 and point to the right.
 */
export function drifterParts(kind: Weapon = 'bolt') {
  const g = GLOWS[kind];
  const wing = (ramp: Colour, a: number) => [
    path(leaf(0, 0, 27, 11, 0, 0, 0.62), ramp, { a }),
    stroke(leaf(0, 0, 27, 11, 0, 0, 0.62), INK, 1.5),
  ];
  return {
    far: wing(g[0], 0.75),
    near: wing(g[2], 0.88),
    body: fuse([
      solid(limb('-8 0, -17 3, -21 10, -17 16, -11 16.6', [13, 8, 5, 3, 0.6]), VENOM, 0.3, 0.7),
      solid(soft('-14 -8, -2 -14, 12 -11, 18 -1, 12 8, -1 10, -13 6'), VENOM, 0.3, 0.66),
      ...[-12.4, -8.4, -4.4].map((x, i) =>
        path(
          limb(
            [
              [x, 7 - i * 0.2],
              [x - 1, 2.4],
            ],
            [2.4, 1],
          ),
          g[1],
        ),
      ),
      ...eye(9, -2.4, 5, g),
      ...eye(-0.4, -6, 2.4, g),
    ]),
  };
}

/**
 * The parts of the crawling alien: a curled shell on hooks, 40 x 30. The ground is at y 20. The legs `far` and `near`
 * start at 0, 0 and are 10.6 long.
 */
export function scuttlerParts(kind: Weapon = 'bolt') {
  const g = GLOWS[kind];
  const shell = curl(-4, 2, 10, 40, 1.5, 0.1);
  const leg = (ramp: Ramp) =>
    fuse([solid(limb('0 -1, -4.6 0.4, -5.6 5, -2.6 10.4', [5.4, 5, 3.8, 0.8]), ramp, 0.2, 0.8)], 1.3);
  return {
    far: leg(DEEP),
    near: leg(VENOM),
    body: fuse([
      solid(limb('12 11, 18 15, 23 12, 22 8', [7, 5, 3.4, 0.8]), DEEP),
      solid(soft('4 0, 14 -1, 22 5, 19 13, 6 14'), VENOM, 0.3, 0.7),
      { d: oval(-4, 1, 15.5, 12.5), fill: round(-4, 1, 14, VENOM) },
      stroke(curve(shell), VENOM[0], 5),
      stroke(curve(shell), g[1], 2.6),
      ...eye(15.6, 4.4, 3.6, g),
    ]),
  };
}
