import {
  closed,
  each,
  edged,
  fuse,
  INK,
  line,
  lit,
  move,
  oval,
  type Picture,
  path,
  poly,
  put,
  type Ramp,
  rect,
  round,
  type Shape,
  solid,
  stroke,
  tinge,
} from './draw';
import { ENAMEL, GEAR, LAGOON, LANTERN, METAL, MOSS, SIGNAL, VISOR } from './palette';
import { ARC, head, sprig } from './soldier';

// Vehicles face right and stand on y 20. The driver's helmet is always visible: it shows the scale and gives the
// vehicle a face.
interface Tank {
  accent: Ramp;
  barrel: string;
  wheels: number;
  /** The length from front to back. */
  long: number;
}
export type TankKind = 'scatter' | 'buggy' | 'heavy' | 'tesla' | 'artillery';
export const TANKS: Readonly<Record<TankKind, Tank>> = {
  scatter: { accent: SIGNAL, barrel: 'triple', wheels: 4, long: 56 },
  buggy: { accent: LAGOON, barrel: 'twin', wheels: 2, long: 54 },
  heavy: { accent: MOSS, barrel: 'single', wheels: 5, long: 68 },
  tesla: { accent: LAGOON, barrel: 'coil', wheels: 5, long: 66 },
  artillery: { accent: LANTERN, barrel: 'long', wheels: 3, long: 52 },
};

const wheel = (x: number, y: number, r: number) => [
  { d: oval(x, y, r), fill: GEAR[1] },
  path(oval(x, y, r * 0.62), INK),
  path(oval(x, y, r * 0.46), ENAMEL[1]),
];

/** Returns the position and radius of each wheel of a tank. */
export const axles = ({ wheels, long }: Tank) =>
  Array.from({ length: wheels }, (_, i): [x: number, y: number, radius: number] => [
    -long / 2 + 8.5 + ((long - 17) / (wheels - 1)) * i,
    wheels > 2 ? 12.8 : 11,
    wheels > 2 ? 5 : 9,
  ]);
/** A wheel with its centre at 0, 0. Its spokes show that it turns. */
export const roller = (r: number): Picture => [
  path(oval(0, 0, r + 0.7), GEAR[1], { line: INK, w: 1.6 }),
  path(oval(0, 0, r * 0.66), INK),
  path(oval(0, 0, r * 0.5), ENAMEL[1]),
  stroke([...line([-r * 0.5, 0], [r * 0.5, 0]), ...line([0, -r * 0.5], [0, r * 0.5])], GEAR[1], r * 0.2),
];
/** An antenna with two leaves. Its foot is at 0, 0. */
export const mast = () => fuse([stroke(line('0 0, -5 -12 -4 -25'), INK, 2), ...sprig(-3, -23, 0.9)]);

/**
 * The body of a tank with its tracks. `bare` leaves out the wheels and the antenna, for clips in which these are moving
 * parts.
 */
export function hull({ accent, wheels, long }: Tank, { bare = false } = {}) {
  const l = -long / 2;
  const r = long / 2;
  const tracks = wheels > 2;
  const gap = (long - 17) / (wheels - 1);
  const shell = poly([
    [l + 1, -1, 4],
    [l + 7, -11, 5],
    [r - 20, -11, 4],
    [r - 2, -2, 5],
    [r, 7, 3],
    [l, 7, 3],
  ]);
  const belt = poly([
    [l - 1, 5, 6],
    [r + 1, 5, 6],
    [r - 4, 20, 7],
    [l + 4, 20, 7],
  ]);
  return fuse([
    ...(bare ? [] : [stroke(line([l + 5, -8], [l - 1, -22, l + 1, -34]), INK, 2), ...sprig(l + 2, -32, 0.9)]),
    solid(shell, ENAMEL, 0.3, 0.7),
    path(
      poly([
        [l + 14, -11],
        [l + 21, -11],
        [l + 15, 7],
        [l + 8, 7],
      ]),
      accent[1],
    ),
    path(
      poly([
        [l + 24, -11],
        [l + 26.5, -11],
        [l + 20.5, 7],
        [l + 18, 7],
      ]),
      accent[1],
    ),
    { d: oval(r - 5.5, -2.6, 2.8, 2.4), fill: VISOR[2] },
    tracks && solid(belt, [INK, GEAR[0], GEAR[1]], 0.12, 0.9),
    ...(bare
      ? []
      : Array.from({ length: wheels }, (_, i) => wheel(l + 8.5 + gap * i, tracks ? 12.8 : 11, tracks ? 5 : 9)).flat()),
    solid(
      poly([
        [l - 2, 2, 2],
        [r - 1, 2, 2],
        [r + 3, 7.4, 2],
        [l - 3, 7.4, 2],
      ]),
      accent,
      0.36,
      0.75,
    ),
  ]);
}

/** The gun of a tank. The game rotates it around 0, 0. */
export function cannon({ accent, barrel }: Tank) {
  const tube = (y: number, len: number, h: number) => [
    solid(rect(6, y, len, h, 1), GEAR),
    solid(rect(5 + len, y - 1, 4, h + 2, 1), accent),
  ];
  if (barrel === 'long')
    return fuse([
      solid(rect(-22, -5, 12, 11, 2), GEAR),
      solid(rect(-10, -4.4, 54, 8, 1.4), GEAR, 0.3, 0.7),
      solid(rect(-4, -6.6, 20, 12.4, 2), accent, 0.3, 0.7),
      ...[40, 46].map((x) => solid(rect(x, -6.6, 4, 12.4, 1), ENAMEL)),
      solid(poly('-12 -12 4, 2 -13 2, 6 12 2, -10 12 4'), ENAMEL, 0.3, 0.72),
      path(oval(-3, 0, 3.6), GEAR[1]),
      path(oval(-3, -0.6, 2), accent[1]),
    ]);
  return fuse([
    ...(barrel === 'single'
      ? tube(-4, 30, 7)
      : barrel === 'twin'
        ? [...tube(-6, 18, 4.4), ...tube(0.6, 18, 4.4)]
        : [...tube(-8, 17, 4.6), ...tube(3.4, 17, 4.6), ...tube(-2.6, 22, 5.4)]),
    solid(poly('-9 -8 5, 8 -8.5 3, 12 -5 2, 12 5 2, 8 8 3, -9 7 5'), ENAMEL, 0.3, 0.72),
    path(oval(0, 0, 3.6), GEAR[1]),
    path(oval(0, -0.6, 2), accent[1]),
  ]);
}

/** The tower of the tesla tank, which discharges lightning. Its foot is at 0, 0. */
export const coil = (accent: Ramp) =>
  fuse([
    solid(poly('-11 2 2, -7 -7 3, 7 -7 3, 11 2 2'), GEAR),
    solid(rect(-3, -26, 6, 20, 1), METAL),
    { d: oval(0, -30, 7.4), fill: round(0, -30, 7.4, ARC) },
    ...each('-11 8.4, -16.4 7, -21.4 5.6', (y, w) => solid(rect(-w, y, w * 2, 3.6, 1.8), accent, 0.4, 0.9)),
  ]);

// ---------- other vehicles ----------
/** The laser buggy without its wheels. `back` is drawn behind the driver, `front` in front of him. */
export const buggy = (accent: Ramp) => ({
  back: fuse([
    stroke(line('-24 -4, -17 -26, 8 -27'), INK, 5.6),
    stroke(line('-24 -4, -17 -26, 8 -27'), accent[1], 2.6),
    solid(rect(-29, -9, 12, 11, 2), GEAR),
  ]),
  front: fuse([
    stroke(line('8 -27, 19 -5'), INK, 5.6),
    stroke(line('8 -27, 19 -5'), accent[1], 2.6),
    solid(poly('-30 0 3, -12 1 2, -6 -6 3, 14 -6 3, 32 0 4, 33 8 2, -28 9 2'), ENAMEL, 0.3, 0.7),
    path(poly('0 -6, 7 -6, 2 8.4, -5 8.4'), accent[1]),
    { d: oval(28.4, 2.4, 3), fill: VISOR[2] },
    solid(rect(-31, 6, 65, 4, 1.6), accent),
  ]),
});
/** A van with an open cab. `sign` is drawn on its side, such as a cross for medics. */
export const truck = (accent: Ramp, sign?: Shape | Picture) => [
  fuse([
    stroke(line('-27 -24, -27 -34'), INK, 2),
    ...sprig(-27, -32, 0.9),
    solid(rect(-31, -26, 38, 35, 4), ENAMEL, 0.16, 0.76),
    path(rect(-31, 1, 38, 4), accent[1]),
    sign,
  ]),
  put(head({ accent, crest: 'band' }), 16, -5, 0, 0.84),
  fuse([
    solid(poly('4 -6 2, 26 -6 4, 32 0 3, 32 9 2, 4 9 1'), ENAMEL, 0.3, 0.7),
    path(rect(4, 1, 28, 4), accent[1]),
    { d: oval(29.6, -0.4, 2.4), fill: VISOR[2] },
    ...[-20, 18].flatMap((x) => wheel(x, 11.6, 8.2)),
  ]),
];
/** The mechanic's tow truck with its crane. */
export const tow = (accent: Ramp) => [
  fuse([
    stroke(line('-30 -33, -30 -18, -30 -12 -25 -13'), INK, 5),
    stroke(line('-30 -33, -30 -18, -30 -12 -25 -13'), GEAR[2], 2),
    solid(poly('-33 -37 1, -28 -38 1, -2 -4, -12 -4'), accent, 0.3, 0.8),
  ]),
  put(head({ accent, crest: 'muffs' }), 10, -5, 0, 0.88),
  fuse([
    solid(poly('-32 -4 2, -4 -4 1, 0 -7 2, 23 -7 4, 31 0 3, 31 9 2, -32 9 2'), ENAMEL, 0.3, 0.7),
    path(rect(-32, 1.4, 63, 3.6), accent[1]),
    { d: oval(28, -1, 2.6), fill: VISOR[2] },
    ...[-19, 17].flatMap((x) => wheel(x, 11, 9)),
  ]),
];
/** A warhead standing on its cradle. */
export const warhead = (accent: Ramp) =>
  fuse([
    stroke([...line('-14 -2, -19 18'), ...line('14 -2, 19 18')], INK, 5.4),
    stroke([...line('-14 -2, -19 18'), ...line('14 -2, 19 18')], GEAR[1], 2.4),
    solid(poly('-10 4, -20 12 1, -20 19 1, 20 19 1, 20 12 1, 10 4'), accent),
    solid(poly('-15 -8 8, -14 -28 8, 0 -46 6, 14 -28 8, 15 -8 8, 10 12 3, -10 12 3'), ENAMEL, 0.36, 0.8),
    path(poly('-11.6 -31, 0 -46 6, 11.6 -31'), accent[1]),
    ...sprig(-10, -32, 1),
    path(rect(-14.8, -2, 29.6, 4), GEAR[0]),
    { d: oval(0, -15, 8), fill: GEAR[0] },
    ...[0, 1, 2].map((i) => path(move(closed('0 0, -3.4 -6.4, 3.4 -6.4'), 0, -15, 60 + i * 120), LANTERN[1])),
    path(oval(0, -15, 1.6), GEAR[0]),
  ]);
/** The airlift's balloon. */
export const balloon = (accent: Ramp) => [
  fuse([
    stroke([...line('-12 7, -18 -20'), ...line('12 7, 18 -20')], INK, 2),
    ...sprig(-8, -61, 1),
    { d: oval(0, -38, 24, 23), fill: round(0, -38, 24, ENAMEL) },
    path(poly('-8 -60 6, 8 -60 6, 10 -38, 6 -16 2, -6 -16 2, -10 -38'), accent[1]),
    path(poly('-3 -60 1, 3 -60 1, 3.6 -38, 2 -15.6, -2 -15.6, -3.6 -38'), accent[2]),
  ]),
  put(head({ accent, crest: 'band' }), 0, 7, 0, 0.8),
  fuse([
    solid(poly('-14 6 1.5, 14 6 1.5, 11 20 3, -11 20 3'), GEAR, 0.24, 0.8),
    path(rect(-13, 10, 26, 2.8), accent[1]),
  ]),
];
/** The air strike's bomber with its load under the wing. */
export const plane = (accent: Ramp) => [
  fuse([
    solid(poly('-22 -7, -42 -24 2, -33 -24 3, -15 -10'), accent),
    solid(poly('-24 -2, -44 -5 1, -44 0 1, -20 4'), accent),
  ]),
  put(head({ accent, crest: 'muffs' }), -2, -6, 0, 0.84),
  fuse([
    solid(poly('-34 -5 4, -12 -9 3, 8 -9 3, 26 -8 7, 31 0 5, 25 7 6, -8 8 6'), ENAMEL, 0.3, 0.7),
    path(poly('21 -8, 26 -8 7, 31 0 5, 25 7 6, 21 7.4'), accent[1]),
    {
      d: poly('8 -8 1, 11 -14 2, 14 -13 2, 20 -7.6 1'),
      fill: VISOR[2],
      line: INK,
      w: 1.3,
    },
    solid(rect(32, -17, 3, 33, 1.5), GEAR),
    solid(poly('29 -4 1, 37 -2 2, 37 2 2, 29 4 1'), accent),
    ...[-15, 3].flatMap((x) => [
      solid(
        poly([
          [x - 8, 11, 1],
          [x - 4, 13.4],
          [x - 4, 17],
          [x - 8, 19.6, 1],
        ]),
        SIGNAL,
      ),
      solid(
        poly([
          [x - 5, 11],
          [x + 4, 11, 2],
          [x + 9, 15.2, 2],
          [x + 4, 19.6, 2],
          [x - 5, 19.6],
        ]),
        GEAR,
      ),
    ]),
    solid(poly('-16 3 1, 14 2 2, 10 9 2, -22 10 2'), accent, 0.3, 0.7),
  ]),
];

// ---------- helicopters, aircraft and the flying loudspeaker ----------
interface Copter {
  accent: Ramp;
  /** True if the helicopter has rocket pods on its sides. */
  pods?: boolean;
}
export const COPTERS: Readonly<Record<'gun' | 'rocket' | 'drone', Copter>> = {
  gun: { accent: MOSS },
  rocket: { accent: SIGNAL, pods: true },
  drone: { accent: LAGOON },
};
/**
 * An open helicopter without its rotor. `back` is drawn behind the pilot's head, `front` in front of it. The skids
 * stand on y 20.
 */
export const copter = ({ accent, pods }: Copter) => ({
  back: fuse([
    ...(pods
      ? [
          solid(poly('-20 -10, -34 -29 2, -26 -30 2, -12 -12'), accent),
          solid(poly('-12 -14 3, -30 -14 3, -33 -2 3, -10 8 3'), ENAMEL, 0.3, 0.66),
          solid(rect(-37, -11, 6, 8, 1.6), GEAR),
        ]
      : [
          solid(poly('-8 -12 3, -38 -12 1, -45 -22 2, -38 -23 2, -32 -15 3, -6 -15'), accent),
          solid(poly('-10 -14 3, -36 -11 1, -38 -6 2, -8 4 3'), ENAMEL, 0.3, 0.66),
        ]),
    solid(poly('-14 -26 2, -4 -27 2, -2 -8, -16 -8'), GEAR),
    stroke([...line('-10 9, -14 18'), ...line('10 9, 14 18')], INK, 4),
    solid(rect(-22, 16.4, 46, 3.6, 1.8), GEAR),
  ]),
  front: fuse([
    solid(poly('-17 -8 5, 4 -9 3, 9 -4 2, 25 -4 8, 29 4 5, 18 11 6, -12 11 7'), ENAMEL, 0.3, 0.72),
    path(poly('-8 -8.6, -1 -8.8, -6 10.6, -13 9.6'), accent[1]),
    {
      d: poly('10 -5 1, 15 -13 3, 18 -12 2, 24 -3.6 1'),
      fill: VISOR[2],
      line: INK,
      w: 1.4,
    },
    path(rect(20, 3, 7, 2.6, 1), accent[1]),
    pods && solid(rect(-10, 3, 20, 9, 3), accent),
    pods && path(rect(6, 4.4, 3, 6), GEAR[0]),
  ]),
});
/** The transport helicopter without its two rotors. It has a door in its long belly. */
export const ferry = (accent: Ramp) =>
  fuse([
    stroke([...line('-20 10, -20 18'), ...line('22 10, 22 18')], INK, 4),
    solid(rect(-28, 16.4, 16, 3.6, 1.8), GEAR),
    solid(rect(14, 16.4, 16, 3.6, 1.8), GEAR),
    solid(poly('-44 -26 4, -30 -27 4, -24 -14, -40 -8'), accent),
    solid(poly('14 -22 3, 26 -22 3, 30 -12, 12 -12'), accent),
    solid(poly('-42 -14 6, 24 -17 8, 42 -6 9, 43 6 6, 30 12 6, -30 12 8'), ENAMEL, 0.28, 0.74),
    path(poly('-39 1, 43 1, 42 5.4, -36.6 5.4'), accent[1]),
    {
      d: poly('27 -13 3, 34 -11 4, 41 -2 2, 28 -2 1'),
      fill: VISOR[1],
      line: INK,
      w: 1.2,
    },
    path(poly('31 -11, 34 -10, 32.4 -4, 29.4 -4'), VISOR[2]),
    { d: rect(-14, -11, 24, 20, 2), fill: GEAR[0], line: INK, w: 1.4 },
  ]);
/** The blurred disc of a turning rotor with the radius `r`. */
export const rotor = (r = 32) => path(oval(0, 0, r, 3.4), ENAMEL[2], { a: 0.5 });
export const blade = (r = 32) => fuse([solid(rect(-r, -1.5, r * 2, 3, 1.5), GEAR)], 1.1);
/** The part in the middle of a rotor that holds its blades. */
export const hub = (accent: Ramp) => fuse([solid(rect(-4.4, -3, 8.8, 6.4, 2), accent)]);
/** The R-wing: a slim aircraft with swept wings. `back` is drawn behind the pilot's head, `front` in front of it. */
export const dart = (accent: Ramp) => ({
  back: fuse([
    solid(poly('-8 -6, -30 -27 2, -38 -27 2, -27 -2'), accent),
    solid(rect(-34, -7, 10, 13, 2.4), GEAR),
    solid(poly('-26 -9 4, 4 -12 4, 6 4, -26 8 3'), ENAMEL, 0.3, 0.7),
  ]),
  front: fuse([
    solid(poly('-27 -4 4, 0 -5 2, 6 -8 3, 24 -6 8, 46 4 2, 22 9 6, -24 8 4'), ENAMEL, 0.3, 0.68),
    path(poly('28 -3.4, 46 4, 28 8'), accent[1]),
    {
      d: poly('5 -7 1, 9 -14 3, 12 -13 2, 20 -6 1'),
      fill: VISOR[2],
      line: INK,
      w: 1.4,
    },
    solid(poly('8 2 1, -8 4, -31 18.6 1, -41 19.4 1, -27 0 2'), accent, 0.3, 0.7),
    path(poly('-20 3, -15 3, -32 17.6, -36 18'), ENAMEL[1]),
  ]),
});
/** A gun that hangs below a helicopter. The game rotates it around 0, 0. */
interface Turret {
  /** The point where shots start. */
  tip: readonly [x: number, y: number];
  draw(accent: Ramp): Picture;
}
export const TURRETS: Readonly<Record<'gatling' | 'rockets', Turret>> = {
  gatling: {
    tip: [26, 3],
    draw: (a: Ramp) =>
      fuse([
        ...[-1.6, 2, 5.4].map((y) => solid(rect(6, y, 18, 3, 0.8), GEAR)),
        solid(rect(18, -2.6, 3.4, 12, 1), a),
        solid(poly('-7 -4 3, 8 -4 2, 10 8 3, -5 8 4'), ENAMEL, 0.3, 0.7),
        path(oval(0, 2, 2.4), a[1]),
      ]),
  },
  rockets: {
    tip: [20, 3],
    draw: (a: Ramp) =>
      fuse([
        ...[-1.6, 4.4].map((y) =>
          solid(
            poly([
              [10, y - 2],
              [16, y - 2],
              [21, y + 0.4, 1],
              [16, y + 2.8],
              [10, y + 2.8],
            ]),
            SIGNAL,
          ),
        ),
        solid(rect(-9, -5, 22, 13.6, 3), GEAR, 0.24, 0.76),
        path(rect(-5, -5, 4, 13.6), a[1]),
        path(rect(6, -5, 2.4, 13.6), ENAMEL[1]),
      ]),
  },
};
/** The flying loudspeaker without its horn: a round body on two jets, with a dark visor and a sprig of green leaves. */
export const speaker = (accent: Ramp) =>
  fuse([
    ...sprig(-9, -21, 1),
    solid(poly('-17 10 2, -7 10 2, -9 18 1, -15 18 1'), GEAR),
    solid(poly('1 10 2, 11 10 2, 9 18 1, 3 18 1'), GEAR),
    solid(rect(-24, -11, 9, 15, 3), accent),
    solid(poly('-18 -13 8, -8 -23 8, 8 -22 7, 13 -10 4, 13 5 4, 2 13 8, -14 12 8'), ENAMEL, 0.26, 0.72),
    {
      d: poly('-6 -18 3, 9 -18 3, 11 -11 2, -5 -11 3'),
      fill: lit(rect(-6, -18, 17, 7), [VISOR[0], VISOR[0], VISOR[1]]),
      line: INK,
      w: 1.2,
    },
    path(poly('3 -17, 6 -17, 4 -12, 1 -12'), VISOR[2]),
  ]);
/**
 * The horn of the flying loudspeaker. `open` (0 to 1) makes it wider and uncovers the cone inside. If `heat` isn't 0,
 * the middle of the cone is white.
 */
export const horn = (accent: Ramp, open = 0, heat = 0) => {
  const w = 11 + open * 8;
  const x = 11 + open * 8;
  return fuse([
    solid(
      poly([
        [-4, -7, 2],
        [4, -7, 1],
        [x, -w, 2],
        [x + 4, -w, 1.5],
        [x + 4, w, 1.5],
        [x, w, 2],
        [4, 7, 1],
        [-4, 7, 2],
      ]),
      accent,
      0.3,
      0.7,
    ),
    { d: oval(x + 4, 0, 2.6 + open * 2.4, w * 0.94), fill: ENAMEL[1], line: INK, w: 1.3 },
    path(oval(x + 4.4, 0, 1.9 + open * 2, w * 0.72), open > 0.5 ? LANTERN[0] : GEAR[0]),
    path(oval(x + 5, 0, 1.3 + open * 1.6, w * 0.34), heat ? '#ffffff' : LANTERN[1]),
  ]);
};

/** Draws a whole tank with its driver. `aim` rotates its gun, in degrees. */
export function tank(kind: TankKind, aim = 0) {
  const k = TANKS[kind];
  const crew = { accent: k.accent, crest: 'band' };
  return [put(head(crew), -15, -9, 0, 0.95), put(hull(k)), put(cannon(k), 11, -10, aim)];
}

/**
 * The parts of the mech, an armoured machine that a soldier wears. symbols/units-mech.ts moves them. The origin of the
 * legs is their hip, and that of the fist and the gun their shoulder.
 */
export function mechPieces(accent = SIGNAL) {
  const far = tinge(GEAR, INK, 0.35);
  const dull = tinge(ENAMEL, GEAR[1], 0.2);
  const leg = (gear: Ramp, plate: Ramp) => [
    edged(poly('-5 0 2, 6 0 2, 7 14 2, -3 15 2'), gear),
    edged(poly('-7 11 4, 7 10 4, 8 24 2, -6 24 2'), plate, 0.3, 0.7),
    edged(poly('-9 22 3, 7 22 3, 14 26 2, 14 30 1, -9 30 1'), gear),
  ];
  const fist = (ramp: Ramp, plate: Ramp) =>
    fuse([
      solid(rect(-4.4, -3, 10, 15, 4), ramp),
      solid(poly('-7 8 4, 8 8 4, 10 14 3, 9 21 4, -6 21 4'), plate, 0.3, 0.7),
      path(poly('-1 17, 1 17, 1 21, -1 21'), ramp[0]),
      path(poly('3.4 17, 5.4 17, 5.4 21, 3.4 21'), ramp[0]),
      solid(oval(0, -1, 6), ramp, 0.3, 0.7),
    ]);
  return {
    jet: fuse([
      solid(rect(-6, -12, 12, 22, 4), accent),
      path(rect(-6, -2, 12, 3), accent[0]),
      solid(poly('-5 9, 5 9, 6.4 15 1, -6.4 15 1'), GEAR),
    ]),
    fist: fist(far, dull),
    farLeg: leg(far, dull),
    leg: leg(GEAR, ENAMEL),
    pod: fuse([
      solid(poly('-21 -26 8, -6 -34 6, 0 -12, 0 6, -16 8 6, -22 -4 5'), ENAMEL, 0.3, 0.75),
      path(poly('-19 -18, -13 -25, -9 -10, -18 -6'), accent[1]),
    ]),
    head: head({ accent, crest: 'band' }),
    front: fuse([
      solid(poly('-14 -12 4, 20 -13 6, 24 -4 5, 18 8 6, -12 9 6'), ENAMEL, 0.32, 0.72),
      path(poly('2 -12.6, 10 -12.8, 4 8.6, -4 8.8'), accent[1]),
      { d: oval(17, -3.4, 3), fill: VISOR[2] },
    ]),
    gun: fuse([
      solid(rect(8, -4, 22, 9, 2), GEAR),
      solid(rect(27, -5.6, 6, 12, 2), accent),
      path(rect(30.4, -3.4, 2.2, 7.6), VISOR[2]),
      solid(poly('-2 -8 4, 18 -8 4, 21 0 3, 18 8 3, -2 8 4'), accent, 0.3, 0.7),
      path(rect(12, -7.6, 3, 15.4), ENAMEL[1]),
      solid(oval(0, 0, 9), ENAMEL, 0.3, 0.72),
      path(oval(0, 0, 4.4), GEAR[0]),
      path(oval(0, -0.8, 2.2), GEAR[2]),
    ]),
  };
}

/** Draws the whole mech, an armoured machine that a soldier wears. Its soles are at y 32, and it is about 70 high. */
export function mech(accent: Ramp) {
  const p = mechPieces(accent);
  return [
    put(p.jet, -21, -9),
    put(p.fist, 20, -6, -28),
    put(fuse(p.farLeg), 11, 2),
    put(fuse(p.leg), -9, 2),
    p.pod,
    put(p.head, 3, -11, 0, 0.98),
    p.front,
    put(p.gun, -9, -4),
  ];
}
