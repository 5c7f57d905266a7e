import {
  curve,
  each,
  edged,
  fuse,
  INK,
  leaf,
  limb,
  mix,
  oval,
  type Picture,
  path,
  put,
  type Ramp,
  type Shape,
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

/** The light violet of parts that stand out from an alien's body. */
export const PALE: Ramp = [VENOM[1], VENOM[2], '#ffd3e6'];

/** Draws eyes in the colours `glow`, given as "x y radius". Aliens have a row of eyes, from large to small. */
export const eyes = (list: string, glow: Ramp): Picture =>
  each(list, (x, y, r) => [
    path(oval(x, y, r * 1.25, r * 1.3), INK),
    path(oval(x, y, r), glow[1]),
    path(oval(x + r * 0.25, y - r * 0.3, r * 0.45), glow[2]),
  ]);
/** Draws closed eyelids over the eyes in `list`. `ink` is the width of their lines. */
export const eyelids = (list: string, ink: number): Picture =>
  each(list, (x, y, r) => [
    path(oval(x, y, r * 1.3), VENOM[1], { line: INK, w: ink }),
    stroke(curve(`${x - r} ${y + 1}, ${x} ${y + r * 0.7}, ${x + r} ${y + 1}`), INK, ink + 0.4),
  ]);
/** Returns teeth, given as "x y length angle". */
export const teeth = (list: string): Shape[] =>
  each(list, (x, y, length, angle) => ({ d: leaf(x, y, length, length * 0.36, angle, 0, 0.2), fill: '#fff0d8' }));

/** The alien's gun, a pod with a mouth. It points to the right, and the game rotates it around 0, 0. */
export const podGun = (glow: Ramp, size = 1) =>
  put(
    fuse([
      solid(limb('-5 1, 2 -2.4, 9 -1.6, 17 1', [4, 9, 8, 6]), DEEP),
      edged(leaf(9, -3, 14, 6, -158), VENOM),
      { d: oval(17.5, 1, 3.4, 4.4), fill: glow[0] },
      path(oval(18, 1, 2.2, 3.1), glow[2]),
      path(oval(6, -1.2, 3, 2.4), glow[1]),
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
export function walkerParts(glow: Ramp, near = VENOM, far = DEEP) {
  const leg = (points: string, ramp: Ramp) => edged(limb(points, [10, 8, 4.4, 4.2, 1.4]), ramp, 0.4, 0.86);
  const legs = fuse([
    leg('3.78 0, 11.4 6, 9.2 12.4, 7.8 17, 15.8 18.8', far),
    leg('-3.6 0, -11 6, -8.8 12.4, -8.6 17, -0.6 18.8', near),
  ]);
  const trunk = fuse([
    solid(limb('-3 -1, -12 -1, -18.6 -5, -18.4 -12', [8, 5.4, 3.6, 0.8]), far, 0.1, 0.9), // tail
    solid(limb('-1.4 6.4, -0.4 1, 1.6 -4, -0.6 -11, -1 -18', [5, 13, 12.6, 10, 6]), near, 0.1, 0.98),
    path(oval(-12, -1, 1.3), glow[1]),
    path(oval(-16.6, -3.6, 1.1), glow[1]),
  ]);
  const head = fuse([
    solid(limb('15 4.6, 12 -3.6, 4 -8.6, -6 -8.4, -15 -13, -18.5 -20.5', [2, 11, 13.6, 11, 6, 0.8]), near, 0.4, 0.72),
    path(limb('-5 -4.6, 4 -3.2, 10 0', [0.6, 2, 1]), far[0]),
    eyes('9.4 -5.4 3.6, 2 -8.2 2.3, -3.4 -9 1.4', glow),
  ]);
  return { legs, trunk, head, whole: [legs, trunk, put(head, -0.5, -17)] };
}
/** The whole walking alien with its gun. */
export const walker = (weapon: Weapon = 'bolt') => [
  walkerParts(GLOWS[weapon]).whole,
  put(podGun(GLOWS[weapon], 0.95), 1, -6),
];
