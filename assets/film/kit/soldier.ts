import { radians } from '../matrix';
import {
  fuse,
  INK,
  type Items,
  leaf,
  limb,
  line,
  lit,
  mix,
  move,
  type Outline,
  oval,
  type Picture,
  path,
  poly,
  put,
  type Ramp,
  rect,
  round,
  solid,
  stroke,
  tinge,
} from './draw';
import { ENAMEL, GEAR, LAGOON, LANTERN, METAL, MOSS, SIGNAL, SPRIG, VISOR, WOOD } from './palette';

// Soldiers face right. Their soles are at y 32, and the centre of the body is at x 0. The game rotates the parts `gun`,
// `gunarm`, `backarm`, `head` and `guntube`. The hands are part of the gun, so that they never come apart.

export type SoldierKind =
  'rifle' | 'bazooka' | 'flamer' | 'jetpack' | 'grenade' | 'commando' | 'veteran' | 'spy' | 'molotov' | 'bomber';
type GunKind =
  'laser' | 'bazooka' | 'flamer' | 'carbine' | 'lobber' | 'machine' | 'trident' | 'umbrella' | 'bottle' | 'crate';
/** Anyone with a helmet, including drivers and pilots. */
interface Crew {
  accent: Ramp;
  /** The decoration of the helmet: a key of `CRESTS`, or one that `head` draws. */
  crest: string;
}
interface Soldier extends Crew {
  /** What the soldier carries on his back (see the function `pack`). */
  pack: string;
  gun: GunKind;
}
export const SOLDIERS: Readonly<Record<SoldierKind, Soldier>> = {
  rifle: { accent: SIGNAL, crest: 'band', pack: 'radio', gun: 'laser' },
  bazooka: { accent: MOSS, crest: 'ridge', pack: 'shells', gun: 'bazooka' },
  flamer: { accent: LANTERN, crest: 'hood', pack: 'tanks', gun: 'flamer' },
  jetpack: { accent: LAGOON, crest: 'fin', pack: 'jet', gun: 'carbine' },
  grenade: { accent: LAGOON, crest: 'knob', pack: 'coil', gun: 'lobber' },
  commando: { accent: MOSS, crest: 'bandana', pack: 'belt', gun: 'machine' },
  veteran: { accent: SIGNAL, crest: 'cap', pack: 'cape', gun: 'trident' },
  spy: { accent: GEAR, crest: 'hat', pack: 'coat', gun: 'umbrella' },
  molotov: { accent: WOOD, crest: 'scarf', pack: 'bottles', gun: 'bottle' },
  bomber: { accent: SIGNAL, crest: 'muffs', pack: 'radio', gun: 'crate' },
};
/** The colours of electric weapons. */
export const ARC: Ramp = ['#1f7fc4', '#4fd0ff', '#e4fbff'];

/** The two green leaves that all soldiers and vehicles wear. `sway` rotates them, in degrees. */
export function sprig(x: number, y: number, size = 1, sway = 0) {
  return [
    solid(leaf(x, y, 11 * size, 5.5 * size, -152 + sway, 0, 0.5), SPRIG),
    solid(leaf(x, y, 12 * size, 6 * size, -108 + sway, 0, 0.5), SPRIG),
  ];
}

/**
 * Decorations of the helmet, which give each soldier a silhouette of his own. The first list is drawn behind the
 * helmet's shell, the second over it.
 */
const CRESTS: Readonly<Record<string, (accent: Ramp) => readonly [Items, Items]>> = {
  knob: (a) => [
    [
      solid(rect(3.4, -25, 2.6, 8), GEAR),
      ...[-28, -24].map((y) => solid(rect(0.6 - (y + 28) * 0.3, y, 8.2 + (y + 28) * 0.6, 2.8, 1), a)),
    ],
    [path(poly('-7.5 -18 2, 8.5 -18.6 2, 11.4 -14.6 1, -10.4 -14.6 1'), a[1])],
  ],
  bandana: () => [
    [solid(poly('-9 -16 1, -24 -17 1, -20 -12.5 1, -26 -7 1, -9 -10 1'), SIGNAL)],
    [
      path(poly('-11.2 -15.4 1, -8.4 -18 2, 11.4 -17 2, 12.6 -13 1, -11.4 -10.8 1'), SIGNAL[1]),
      path(poly('-11.4 -12.4, 12.6 -14.4, 12.6 -13, -11.4 -10.8'), SIGNAL[0]),
    ],
  ],
  cap: (a) => [
    [],
    [
      solid(poly('-11 -15 1, -15 -22 3, -5 -28 5, 9 -27.5 4, 14 -20 2, 12 -15 1'), a, 0.36, 0.9),
      path(rect(-11, -17.4, 23.4, 3.4, 1), GEAR[0]),
      solid(poly('5 -16.4 1, 14 -16.4 2, 20 -12 1.5, 8 -13 1'), GEAR),
      path(poly('4 -25.6, 7.4 -21.6, 4 -17.6, 0.6 -21.6'), LANTERN[1]),
    ],
  ],
  hat: () => [
    [],
    [
      solid(poly('-8 -15 1, -6 -26 4, 0 -24 2, 7 -26.4 4, 10 -15 1'), GEAR, 0.2, 0.8),
      path(rect(-8, -18.4, 17.6, 3, 0.5), SIGNAL[1]),
      solid(poly('-18 -13 2, -8 -16.4 3, 11 -16.4 3, 20 -11 2, 10 -12.2 2, -8 -12.2 2'), GEAR, 0.3, 0.7),
    ],
  ],
  scarf: (a) => [
    [solid(poly('-6 -4 2, -20 -8 2, -17 -3 1, -24 2 2, -8 3 2'), SIGNAL)],
    [
      solid(poly('-12 1 2, -13 -13 8, -7 -24 5, 6 -21.5 6, 9 -15.5 3, -3 -14.4 4, -4 1 2'), a),
      solid(poly('-11 -5 3, 2 -3.6 1, 14.4 -4.6 2, 12 2.4 4, -10 3 3'), SIGNAL, 0.3, 0.7),
    ],
  ],
  muffs: (a) => [
    [],
    [
      solid(poly('-11 -10 2, -9 -21 7, 3 -24 4, 12 -20 5, 14.4 -13.4 1, -3 -14 2, -5 -10 1'), GEAR, 0.26, 0.8),
      path(poly('-6 -20.6, -1.6 -22.6, -4 -14, -8.6 -13'), a[1]),
    ],
  ],
};

/** The outlines of the helmet, seen from the right. */
export const HELMET = {
  shell: '-10 0 4, -11.5 -12 9, -4 -20 8, 6 -20 8, 12.5 -13 5, 12 0 4',
  glass: '-1 -13.5 4, 14.5 -13.5 3, 14.5 -4 4, 1 -4 4',
  glint: '7 -12, 11 -12, 8.4 -6 1, 5.4 -6 1',
  glimmer: '12.4 -12, 13.4 -12, 11.2 -6.5, 10.2 -6.5',
};
/** Draws a head with its helmet. If `off` is true, the visor is dark. `sway` rotates the leaves on it, in degrees. */
export function head({ accent, crest }: Crew, { off = false, sway = 0 } = {}): Picture {
  const [under, over] = CRESTS[crest]?.(accent) ?? [[], []];
  const shell = poly(HELMET.shell);
  const glass = poly(HELMET.glass);
  return fuse([
    ...sprig(-5, -16, 0.95, sway),
    crest === 'fin' && solid(poly('-3 -19 1, -14 -24 1, -10 -12 1'), accent),
    ...under,
    solid(shell, ENAMEL, 0.26, 0.8),
    crest === 'band' && path(poly('-10.5 -15 2, -6 -18.6 2, 11 -15.6 1, 12 -12.6 1, -11 -11.6 1'), accent[1]),
    crest === 'ridge' && solid(poly('-9 -17.5 2, -3 -22.5 3, 7 -22.5 3, 13 -15 2, 15 -14 1, -10.5 -14 1'), accent),
    crest === 'hood' && solid(poly('-12 1 2, -13 -13 8, -4 -22 8, 6 -21.5 6, 3 -17 4, -4 -14 4, -4 1 2'), accent),
    crest === 'fin' && path(poly('-11 -13 3, -4 -19.6 6, -1 -19.6 1, -6 -11 3'), accent[1]),
    { d: glass, fill: off ? GEAR[0] : lit(glass, [VISOR[0], VISOR[0], VISOR[1]], 0.2, 0.6), line: INK, w: 1.2 },
    !off && path(poly(HELMET.glint), VISOR[2]),
    !off && path(poly(HELMET.glimmer), VISOR[2], { a: 0.7 }),
    { d: oval(-5, -7, 3.2), fill: accent[0] },
    path(oval(-5, -7.6, 2.2), accent[1]),
    ...over,
  ]);
}

function pack(kind: string, accent: Ramp) {
  if (kind === 'coil')
    return [
      solid(rect(-16, 6, 9, 16, 2), GEAR),
      ...[8, 12.4, 16.8].map((y) => solid(rect(-18, y, 11, 2.8, 1.2), accent)),
    ];
  if (kind === 'belt') return [solid(rect(-16, 6, 10, 16, 2), accent), path(rect(-16, 12, 9, 3), accent[0])];
  if (kind === 'cape')
    return [solid(poly('-6 5 2, 4 5 2, -4 20 2, -8 29 1, -13 26 1, -19 28 2, -12 10 4'), accent, 0.2, 0.6)];
  if (kind === 'coat') return [solid(poly('-8 6 2, 6 6 2, 9 20 2, 10 28 1, -14 29 2, -10 16 3'), GEAR, 0.2, 0.62)];
  if (kind === 'bottles')
    return [
      solid(rect(-15, 11, 9, 11, 2), WOOD),
      ...[-14, -10].map((x) =>
        solid(
          poly([
            [x, 12],
            [x + 1, 6, 1],
            [x + 2.4, 6, 1],
            [x + 3.4, 12],
          ]),
          MOSS,
        ),
      ),
    ];
  if (kind === 'tanks')
    return [rect(-20, 3, 7.4, 20, 3.6), rect(-13.5, 4, 7.4, 20, 3.6)].flatMap((d, i) => [
      solid(d, SIGNAL),
      path(rect(-20 + i * 6.5, 9 + i, 7.4, 2.6), ENAMEL[1]),
    ]);
  if (kind === 'shells')
    return [
      solid(rect(-15.5, 8, 8, 14, 2), GEAR),
      ...[-15, -11.5].map((x) =>
        solid(
          poly([
            [x, 9],
            [x + 1.5, 3.5, 1],
            [x + 3, 9],
          ]),
          accent,
        ),
      ),
    ];
  if (kind === 'jet') return [put(jet({ accent }), -12.5, 12)];
  return [solid(rect(-15, 7, 9, 14, 2.5), GEAR), path(rect(-13.4, 10, 3, 3, 1), accent[1])];
}

// The two parts of a leg. The hip is at 0, 0, and the sole at y 11.
const THIGH = poly('-3.4 -2, 3.4 -2, 3.2 6, -3.2 6');
const BOOT = poly('-3.8 4 1.5, 3.2 4 1.5, 6.8 7.6 2.5, 6.8 11 0.8, -3.8 11 0.8');
/** One leg of a figure from `body`. `bend` rotates it at the hip, in degrees; `lift` moves it up. */
function leg(x: number, bend: number, lift: number, ramp: Ramp) {
  const place = (d: Outline) => move(d, x, 21 - lift, bend);
  return [solid(place(THIGH), ramp), solid(place(BOOT), GEAR, 0.2, 0.75)];
}

/** The jet pack, a part of its own. The game tilts it around 0, 0. */
export const jet = ({ accent }: Pick<Soldier, 'accent'>): Picture =>
  fuse([
    solid(poly('-4 -5, -20 -15 1.5, -15 1 1.5, -3 5'), ENAMEL),
    path(poly('-13 -10.8, -9 -8.2, -8 3, -11 2'), accent[1]),
    solid(rect(-9.6, -12, 8, 20, 4), accent),
    solid(rect(-2, -11, 7, 20, 3.4), accent),
    path(rect(-9.6, -1, 14.6, 3), ENAMEL[1]),
    solid(poly('-8.4 7, -3 7, -1.6 12, -9.8 12'), GEAR),
    solid(poly('-0.6 8, 4 8, 5.4 13, -2 13'), GEAR),
  ]);

// ---------- parts of the soldier whose joints move (symbols/units-rig.ts) ----------
export const trousers = ({ accent, pack: kind }: Soldier): Ramp =>
  kind === 'coat' ? GEAR : [mix(accent[0], '#2a2648', 0.55), mix(accent[0], '#2a2648', 0.25), accent[0]];
/** A leg. The hip is at 0, 0. */
export const hip = (ramp: Ramp) => [solid(THIGH, ramp), solid(BOOT, GEAR, 0.2, 0.75)];
/** The leg on the far side, which is darker. */
export const farHip = (k: Soldier) => hip(tinge(trousers(k), INK, 0.35));
/**
 * The trunk with the pack on its back. `bare` leaves out the pack, for soldiers whose pack is a clip of its own.
 * `breath` (0 to 1) lifts the chest.
 */
export function torso({ accent, pack: kind }: Soldier, { bare = false, breath = 0 } = {}): Items {
  const coat = kind === 'coat';
  const plate = coat ? GEAR : ENAMEL;
  const y = -breath;
  return [
    ...(bare ? [] : pack(kind, accent)),
    solid(rect(-12, 5.5 + y, 17, 6, 3), GEAR), // the collar, which shows when the head moves back to aim high
    solid(
      poly([
        [-8.5, 8 + y, 4],
        [7.5, 8 + y, 4],
        [8.8, 17, 3],
        [6.6, 23.5, 2],
        [-7, 23.5, 2],
        [-9.2, 17, 3],
      ]),
      plate,
      0.22,
      0.62,
    ),
    path(rect(-8.4, 18.6, 16.2, 3), GEAR[0]),
    path(rect(0.6, 18, 4.4, 4.2, 1), coat ? SIGNAL[1] : accent[1]),
    kind === 'belt'
      ? path(
          poly([
            [-8, 9 + y],
            [-4, 8 + y],
            [8, 15.6],
            [8, 18.4],
            [6, 18.4],
          ]),
          LANTERN[1],
        )
      : path(
          poly([
            [-1, 9.5 + y],
            [3, 9.5 + y],
            [6.6, 17],
            [2.6, 17],
          ]),
          coat ? ENAMEL[1] : accent[1],
        ),
  ];
}

/**
 * A soldier without head, arms and gun. `step` is the position of the legs during a stride, from -1 to 1. `breath` (0
 * to 1) lifts the chest. `spread` moves the feet apart.
 */
export function body(soldier: Soldier, { step = 0, breath = 0, spread = 1.2 } = {}): Picture {
  const ramp = trousers(soldier);
  return fuse([
    ...pack(soldier.pack, soldier.accent),
    ...leg(4.6 + spread, -step * 30, Math.max(0, step) * 1.6, tinge(ramp, INK, 0.35)),
    ...leg(-5 - spread, step * 30, Math.max(0, -step) * 1.6, ramp),
    ...torso(soldier, { bare: true, breath }),
  ]);
}

const glove = (x: number, y: number) => [solid(oval(x, y, 3.3, 3.1), GEAR, 0.35, 0.8)];

/** A gun. Its origin is the soldier's shoulder. */
interface Gun {
  /** The muzzle, where shots start, relative to the gun's origin. */
  tip: readonly [x: number, y: number];
  /** The point around which the gun rotates, if it isn't the shoulder. */
  hold?: readonly [x: number, y: number];
  /** True if the gun is drawn behind the helmet, which keeps the face visible at any angle. */
  under?: boolean;
  /** Draws the gun. The hands on it are left out if `held` is false. */
  draw(accent: Ramp, held?: boolean): Picture;
}
export const GUNS: Readonly<Record<GunKind, Gun>> = {
  laser: {
    tip: [35, 2.5],
    draw: (a, held = true) =>
      fuse([
        solid(rect(7, -6.6, 9, 4.4, 1.4), GEAR),
        solid(poly('-3 0 1, 6 -1, 6 6, -1 7.5 1'), GEAR),
        solid(poly('4 -2.5 1.5, 19 -2.5 3, 21 1, 21 5.5 1.5, 4 6 1.5'), ENAMEL, 0.3, 0.65),
        solid(rect(20, 0.6, 13, 4, 1), GEAR),
        solid(rect(30.6, -1.2, 4, 7.6, 1.2), a),
        path(rect(8, 0, 8, 2.8, 1.2), VISOR[2]),
        solid(poly('6 5, 10 5, 8.5 11 1, 5 11 1'), GEAR),
        ...(held ? [...glove(7.5, 8), ...glove(19, 6.6)] : []),
      ]),
  },
  bazooka: {
    hold: [-8, 9],
    tip: [31, -1],
    draw: (a, held = true) =>
      fuse([
        solid(poly('-16 -6 1, -12 -4.4, -12 2.4, -16 4 1'), GEAR),
        solid(rect(-13, -5, 36, 8, 1.5), a, 0.28, 0.66),
        path(rect(-4, -5, 3.4, 8), ENAMEL[1]),
        solid(poly('21 -5.4, 30 -8.4 1.5, 30 6.4 1.5, 21 3.4'), GEAR),
        solid(rect(5, -9, 7, 4.4, 1), GEAR),
        solid(rect(6, 2, 4, 7, 1), GEAR),
        ...(held ? [...glove(8, 6.4), ...glove(17, 4.6)] : []),
      ]),
  },
  flamer: {
    tip: [33, 1],
    draw: (a, held = true) =>
      fuse([
        solid(leaf(29, -7, 11, 6, -70, 1), SIGNAL),
        solid(poly('-3 -1 1, 8 -2, 8 6, -1 7 1'), GEAR),
        solid(rect(5, -4.6, 16, 10.6, 3.4), a),
        path(rect(11, -4.6, 3, 10.6), SIGNAL[1]),
        solid(poly('19 -4.4, 29 -9 1.5, 32 -8 1, 32 9.4 1, 29 10.4 1.5, 19 5.8'), GEAR),
        path(oval(31, 0.8, 1.8, 6.4), LANTERN[2]),
        path(leaf(29.4, -8, 6, 3, -72), LANTERN[1]),
        ...(held ? [...glove(7, 8), ...glove(19.5, 8)] : []),
      ]),
  },
  carbine: {
    tip: [24, 1],
    draw: (a, held = true) =>
      fuse([
        solid(poly('-2 0 1, 6 -1, 6 6, 0 7 1'), GEAR),
        solid(rect(14, -2.6, 9, 3, 1), GEAR),
        solid(rect(14, 1.8, 9, 3, 1), GEAR),
        solid(poly('4 -4 2, 14 -4 2, 17 0, 17 5.6 1.5, 4 5.6 1.5'), a, 0.3, 0.66),
        path(rect(7, -1.4, 5, 2.6, 1), VISOR[2]),
        path(rect(21, -2.6, 2, 7.4), VISOR[2]),
        ...(held ? [...glove(6.5, 7.4), ...glove(14.5, 6.4)] : []),
      ]),
  },
  lobber: {
    under: true,
    tip: [27, 0],
    draw: (a, held = true) =>
      fuse([
        solid(poly('-6 -1 1, 6 -2.4, 6 6, -4 7.6 1'), GEAR),
        { d: oval(22.6, 0.4, 9.4), fill: round(22.6, 0.4, 9.4, ARC) },
        solid(poly('4 -4.4 2, 12 -6 2, 12 7.6 2, 4 6.4 2'), a),
        solid(poly('11 -7 1, 17 -9.4 1.5, 18.6 -6 1, 18.6 7 1, 17 10.4 1.5, 11 8.4 1'), ENAMEL, 0.3, 0.7),
        stroke(line('24.6 -4.6, 27.6 -1, 24.4 0.6, 27.4 5'), ARC[2], 1.6),
        ...(held ? [...glove(5, 8), ...glove(14, 10)] : []),
      ]),
  },
  machine: {
    tip: [38, 0],
    draw: (a, held = true) =>
      fuse([
        solid(poly('-9 -1 1, 4 -3, 4 5, -8 7 1'), GEAR),
        solid(rect(17, -2.6, 18, 5, 1), GEAR),
        solid(rect(32, -4.2, 5, 8.2, 1), ENAMEL),
        solid(poly('2 -5.6 2, 18 -5.6 2, 21 -2, 21 4.4 1, 2 4.4 1'), a, 0.3, 0.7),
        solid(rect(4, -9.6, 10, 2.6, 1), GEAR),
        { d: oval(13, 8.6, 7), fill: round(13, 8.6, 7, GEAR) },
        path(oval(13, 8, 3), LANTERN[1]),
        ...(held ? [...glove(3, 7.4), ...glove(23, 4)] : []),
      ]),
  },
  trident: {
    tip: [31, 0],
    draw: (a, held = true) =>
      fuse([
        solid(poly('-5 -1 1, 6 -2, 6 6, -3 7 1'), GEAR),
        ...[-8, -1.8, 4.4].map((y) => solid(rect(12, y, 17, 4.4, 1), GEAR)),
        solid(rect(21, -9.4, 4, 19.6, 1), LANTERN),
        solid(poly('4 -6 2, 14 -8.6 2, 14 9.4 2, 4 7 2'), ENAMEL, 0.3, 0.7),
        path(rect(6, -1, 6, 3, 1), a[1]),
        ...(held ? [...glove(6, 9), ...glove(17, 10)] : []),
      ]),
  },
  // weapons that aren't guns: a fire bottle, a time bomb and an umbrella
  bottle: {
    under: true,
    hold: [0, 10],
    tip: [18, -6],
    draw: (_a, held = true) =>
      fuse([
        held && solid(limb('0 0, 7 3, 14 1', [6, 6, 5]), GEAR),
        solid(leaf(17.4, -14, 15, 7, -70, 2), SIGNAL),
        solid(leaf(17.4, -14, 9, 4, -76, 1), LANTERN),
        solid(poly('12 2 2, 11.4 -6 3, 15 -9.6, 15 -15, 19.4 -15, 19.4 -9.6, 23 -6 3, 22.4 2 2'), MOSS, 0.3, 0.74),
        path(rect(13.4, -5, 7.6, 4, 0.5), ENAMEL[1]),
        ...(held ? glove(15.6, 2.6) : []),
      ]),
  },
  crate: {
    tip: [18, 4],
    draw: (a, held = true) =>
      fuse([
        solid(rect(9, -15, 10, 6, 1.4), a),
        solid(rect(2, -11, 25, 25, 2.6), GEAR, 0.16, 0.82),
        path(rect(2, -6.6, 25, 3.4), a[1]),
        path(rect(2, 7.4, 25, 3.4), a[1]),
        { d: oval(14.6, 1.6, 7.6), fill: ENAMEL[2], line: INK, w: 1.4 },
        stroke([...line('14.6 1.6, 14.6 -3.4'), ...line('14.6 1.6, 18 4')], INK, 1.8),
        ...(held ? [...glove(2, 8), ...glove(25, 11)] : []),
      ]),
  },
  umbrella: {
    tip: [26, 2],
    draw: (_a, held = true) =>
      fuse([
        stroke(line('-4 2, 34 2'), INK, 4.8),
        stroke(line('-4 2, 34 2'), METAL[2], 1.8),
        solid(poly('8 -2.4 1, 28 0.4 1, 28 3.6 1, 8 7.6 1, 10.4 2.6'), SIGNAL, 0.3, 0.7),
        ...(held ? glove(4, 2.6) : []),
      ]),
  },
};

/** The near arm with its shoulder plate, but without the hand, which is part of the gun. */
export const arm = (accent: Ramp) =>
  fuse([
    solid(limb('0 0, 4 3.4, 9 4.4', [6, 6, 5]), GEAR),
    solid(oval(-0.4, -0.6, 5, 4.8), ENAMEL, 0.35, 0.7),
    path(rect(-4, -1.4, 7.4, 2.4, 1), accent[1]),
  ]);
/** The arm on the far side. */
export const farArm = () => fuse([solid(limb('0 0, 5 4, 11 4', [6, 6, 5]), [GEAR[0], GEAR[0], GEAR[1]])]);
/** The tube from the pack of a soldier to his gun. */
export const tube = (accent: Ramp) => [
  stroke(line('0 0, -3 12 6 12, 12 12 14 6'), INK, 4.4),
  stroke(line('0 0, -3 12 6 12, 12 12 14 6'), accent[1], 2),
];

type Place = readonly [x: number, y: number, turn: number];
/** The position and rotation of each part that the game rotates. */
interface Stance {
  gun?: Place;
  gunarm: Place;
  head: Place;
  backarm?: Place;
}
/** Returns the stance of a soldier who aims at `d` degrees (-90: up, 90: down). The battle uses the same formulas. */
function aimed(d: number): Stance {
  const s = Math.abs(Math.sin(radians(d)));
  const up = d < 0;
  return {
    gun: [10 * s - 3.5, up ? 10 - 10 * s : 10, d],
    gunarm: up ? [15 * s - 6.3, 12.5 - 10 * s, 1.5 * d] : [5 * s - 6.3, 12.5, -d / 2],
    head: up ? [-0.85 - 12 * s, 9, Math.max(d / 2, -90)] : [-0.85 - 5 * s, 9, Math.min(d / 4, 90)],
    backarm: [3, 12, 2 * d],
  };
}

/**
 * Draws a whole soldier as a single picture. The poses "idle" and "move" are loops, in which `t` goes from 0 to 1. In
 * the pose "aim", the gun points at `angle` degrees (-90: up, 90: down).
 */
export function soldier(kind: SoldierKind, pose = 'idle', t = 0, angle = 0) {
  const k = SOLDIERS[kind];
  const gun = GUNS[k.gun];
  const wave = Math.sin(t * 2 * Math.PI);
  const build = (p: Stance, b?: { step?: number; breath?: number; spread?: number }, h = {}) => [
    p.backarm && put(farArm(), ...p.backarm),
    put(body(k, b)),
    !gun.under && put(head(k, h), ...p.head),
    p.gun && put(gun.draw(k.accent), ...p.gun),
    gun.under && put(head(k, h), ...p.head),
    put(arm(k.accent), ...p.gunarm),
  ];
  if (pose === 'aim') return build(aimed(angle), { spread: 1.8 });
  if (pose === 'move')
    return build(
      { gun: [-4, 11 + Math.abs(wave), 14], gunarm: [-6, 13, 8], head: [-0.85, 9 + Math.abs(wave), 2] },
      { step: wave },
    );
  // An idle soldier holds his gun high, because the soles must be the lowest point of the picture. The game places the
  // lowest point on the ground.
  return build(
    {
      gun: [-4.5, 11 - wave * 0.5, 13],
      gunarm: [-6.3, 13 - wave * 0.5, 6],
      head: [-0.85, 9 - wave * 0.8, wave * 1.5],
    },
    { breath: (wave + 1) * 0.4 },
    { sway: wave * 6 },
  );
}
