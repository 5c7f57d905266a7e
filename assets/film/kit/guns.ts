// The guns of soldiers. The hands are part of the gun, so that they never come apart.
import {
  each,
  fuse,
  INK,
  type Items,
  leaf,
  limb,
  line,
  oval,
  type Picture,
  path,
  poly,
  type Ramp,
  rect,
  round,
  solid,
  stroke,
} from './draw';
import { ARC, ENAMEL, GEAR, LANTERN, METAL, MOSS, SIGNAL, VISOR } from './palette';

export type GunKind =
  'laser' | 'bazooka' | 'flamer' | 'carbine' | 'lobber' | 'machine' | 'trident' | 'umbrella' | 'bottle' | 'crate';

/** A gun. Its origin is the soldier's shoulder. */
interface Gun {
  /** The muzzle, where shots start, relative to the gun's origin. */
  tip: readonly [x: number, y: number];
  /** The point around which the gun rotates, if it isn't the shoulder. */
  hold?: readonly [x: number, y: number];
  /** True if the gun is drawn behind the helmet, which keeps the face visible at any angle. */
  under?: boolean;
  /** The positions of the hands on the gun, as "x y, x y". */
  hands: string;
  /** Returns the parts of the gun, from back to front. `held` is false if no soldier holds it. */
  parts(accent: Ramp, held: boolean): Items;
}
export const GUNS: Readonly<Record<GunKind, Gun>> = {
  laser: {
    tip: [35, 2.5],
    hands: '7.5 8, 19 6.6',
    parts: (accent) => [
      solid(rect(7, -6.6, 9, 4.4, 1.4), GEAR),
      solid(poly('-3 0 1, 6 -1, 6 6, -1 7.5 1'), GEAR),
      solid(poly('4 -2.5 1.5, 19 -2.5 3, 21 1, 21 5.5 1.5, 4 6 1.5'), ENAMEL, 0.3, 0.65),
      solid(rect(20, 0.6, 13, 4, 1), GEAR),
      solid(rect(30.6, -1.2, 4, 7.6, 1.2), accent),
      path(rect(8, 0, 8, 2.8, 1.2), VISOR[2]),
      solid(poly('6 5, 10 5, 8.5 11 1, 5 11 1'), GEAR),
    ],
  },
  bazooka: {
    hold: [-8, 9],
    tip: [31, -1],
    hands: '8 6.4, 17 4.6',
    parts: (accent) => [
      solid(poly('-16 -6 1, -12 -4.4, -12 2.4, -16 4 1'), GEAR),
      solid(rect(-13, -5, 36, 8, 1.5), accent, 0.28, 0.66),
      path(rect(-4, -5, 3.4, 8), ENAMEL[1]),
      solid(poly('21 -5.4, 30 -8.4 1.5, 30 6.4 1.5, 21 3.4'), GEAR),
      solid(rect(5, -9, 7, 4.4, 1), GEAR),
      solid(rect(6, 2, 4, 7, 1), GEAR),
    ],
  },
  flamer: {
    tip: [33, 1],
    hands: '7 8, 19.5 8',
    parts: (accent) => [
      solid(leaf(29, -7, 11, 6, -70, 1), SIGNAL),
      solid(poly('-3 -1 1, 8 -2, 8 6, -1 7 1'), GEAR),
      solid(rect(5, -4.6, 16, 10.6, 3.4), accent),
      path(rect(11, -4.6, 3, 10.6), SIGNAL[1]),
      solid(poly('19 -4.4, 29 -9 1.5, 32 -8 1, 32 9.4 1, 29 10.4 1.5, 19 5.8'), GEAR),
      path(oval(31, 0.8, 1.8, 6.4), LANTERN[2]),
      path(leaf(29.4, -8, 6, 3, -72), LANTERN[1]),
    ],
  },
  carbine: {
    tip: [24, 1],
    hands: '6.5 7.4, 14.5 6.4',
    parts: (accent) => [
      solid(poly('-2 0 1, 6 -1, 6 6, 0 7 1'), GEAR),
      solid(rect(14, -2.6, 9, 3, 1), GEAR),
      solid(rect(14, 1.8, 9, 3, 1), GEAR),
      solid(poly('4 -4 2, 14 -4 2, 17 0, 17 5.6 1.5, 4 5.6 1.5'), accent, 0.3, 0.66),
      path(rect(7, -1.4, 5, 2.6, 1), VISOR[2]),
      path(rect(21, -2.6, 2, 7.4), VISOR[2]),
    ],
  },
  lobber: {
    under: true,
    tip: [27, 0],
    hands: '5 8, 14 10',
    parts: (accent) => [
      solid(poly('-6 -1 1, 6 -2.4, 6 6, -4 7.6 1'), GEAR),
      { d: oval(22.6, 0.4, 9.4), fill: round(22.6, 0.4, 9.4, ARC) },
      solid(poly('4 -4.4 2, 12 -6 2, 12 7.6 2, 4 6.4 2'), accent),
      solid(poly('11 -7 1, 17 -9.4 1.5, 18.6 -6 1, 18.6 7 1, 17 10.4 1.5, 11 8.4 1'), ENAMEL, 0.3, 0.7),
      stroke(line('24.6 -4.6, 27.6 -1, 24.4 0.6, 27.4 5'), ARC[2], 1.6),
    ],
  },
  machine: {
    tip: [38, 0],
    hands: '3 7.4, 23 4',
    parts: (accent) => [
      solid(poly('-9 -1 1, 4 -3, 4 5, -8 7 1'), GEAR),
      solid(rect(17, -2.6, 18, 5, 1), GEAR),
      solid(rect(32, -4.2, 5, 8.2, 1), ENAMEL),
      solid(poly('2 -5.6 2, 18 -5.6 2, 21 -2, 21 4.4 1, 2 4.4 1'), accent, 0.3, 0.7),
      solid(rect(4, -9.6, 10, 2.6, 1), GEAR),
      { d: oval(13, 8.6, 7), fill: round(13, 8.6, 7, GEAR) },
      path(oval(13, 8, 3), LANTERN[1]),
    ],
  },
  trident: {
    tip: [31, 0],
    hands: '6 9, 17 10',
    parts: (accent) => [
      solid(poly('-5 -1 1, 6 -2, 6 6, -3 7 1'), GEAR),
      ...[-8, -1.8, 4.4].map((y) => solid(rect(12, y, 17, 4.4, 1), GEAR)),
      solid(rect(21, -9.4, 4, 19.6, 1), LANTERN),
      solid(poly('4 -6 2, 14 -8.6 2, 14 9.4 2, 4 7 2'), ENAMEL, 0.3, 0.7),
      path(rect(6, -1, 6, 3, 1), accent[1]),
    ],
  },
  // weapons that aren't guns: a fire bottle, a time bomb and an umbrella
  bottle: {
    under: true,
    hold: [0, 10],
    tip: [18, -6],
    hands: '15.6 2.6',
    parts: (_, held) => [
      held && solid(limb('0 0, 7 3, 14 1', [6, 6, 5]), GEAR),
      solid(leaf(17.4, -14, 15, 7, -70, 2), SIGNAL),
      solid(leaf(17.4, -14, 9, 4, -76, 1), LANTERN),
      solid(poly('12 2 2, 11.4 -6 3, 15 -9.6, 15 -15, 19.4 -15, 19.4 -9.6, 23 -6 3, 22.4 2 2'), MOSS, 0.3, 0.74),
      path(rect(13.4, -5, 7.6, 4, 0.5), ENAMEL[1]),
    ],
  },
  crate: {
    tip: [18, 4],
    hands: '2 8, 25 11',
    parts: (accent) => [
      solid(rect(9, -15, 10, 6, 1.4), accent),
      solid(rect(2, -11, 25, 25, 2.6), GEAR, 0.16, 0.82),
      path(rect(2, -6.6, 25, 3.4), accent[1]),
      path(rect(2, 7.4, 25, 3.4), accent[1]),
      { d: oval(14.6, 1.6, 7.6), fill: ENAMEL[2], line: INK, w: 1.4 },
      stroke([...line('14.6 1.6, 14.6 -3.4'), ...line('14.6 1.6, 18 4')], INK, 1.8),
    ],
  },
  umbrella: {
    tip: [26, 2],
    hands: '4 2.6',
    parts: () => [
      stroke(line('-4 2, 34 2'), INK, 4.8),
      stroke(line('-4 2, 34 2'), METAL[2], 1.8),
      solid(poly('8 -2.4 1, 28 0.4 1, 28 3.6 1, 8 7.6 1, 10.4 2.6'), SIGNAL, 0.3, 0.7),
    ],
  },
};
/** Draws a gun, with the soldier's hands on it if it is `held`. */
export const drawGun = ({ hands, parts }: Gun, accent: Ramp, held = true): Picture =>
  fuse([...parts(accent, held), ...(held ? each(hands, (x, y) => solid(oval(x, y, 3.3, 3.1), GEAR, 0.35, 0.8)) : [])]);
