// Drawings of the on-screen controls, and small pictures of them for guides and hints.
import { radians } from '../matrix';
import {
  fuse,
  INK,
  lit,
  mix,
  move,
  type Outline,
  oval,
  type Picture,
  type Point,
  path,
  poly,
  put,
  type Ramp,
  rect,
  soft,
  solid,
  stroke,
} from './draw';
import { DARK_GLASS, ENAMEL, GEAR, LAGOON, LANTERN, MOSS, SIGNAL } from './palette';
import { glyph, type Icon } from './ui';

/** The state of a control: at rest, pressed or disabled. */
export type Mood = 'up' | 'down' | 'off';
export const MOODS: readonly Mood[] = ['up', 'down', 'off'];
/** Draws the parts of a control. There is one style for controls over the game and one for those beside it. */
export interface Style {
  /** The ending of the symbol names in this style, such as "Transparent". */
  readonly suffix: string;
  /** A button or knob in the colours of `ramp`. */
  button(d: Outline, ramp: Ramp, mood: Mood): Picture;
  /** The area around a knob, in which it moves. */
  well(d: Outline, mood: Mood): Picture;
  /** A picture on a button or knob. */
  sign(content: Picture, mood: Mood): Picture;
}

/** The opacity of the area around a glass knob: of its shadow, of its inside and of its edge. */
const WELL: Readonly<Record<Mood, readonly [shade: number, glass: number, rim: number]>> = {
  up: [0.16, 0.04, 0.5],
  down: [0.4, 0.18, 0.95],
  off: [0.1, 0.04, 0.3],
};
/** The style of controls over the game: glass knobs in an enamel ring. */
export const GLASS: Style = {
  suffix: 'Transparent',
  button: (d, ramp, mood) => {
    const line = { up: ENAMEL[1], down: LANTERN[2], off: GEAR[2] }[mood];
    const fill = mood === 'down' ? LANTERN[1] : mood === 'off' ? GEAR[0] : ramp[1];
    const a = { up: 0.62, down: 0.9, off: 0.15 }[mood];
    return [
      path(d, INK, { a: mood === 'off' ? 0.1 : 0.35, line: INK, w: 6 }),
      path(d, fill, { a }),
      edge(d, line, mood),
    ];
  },
  /** The area around the knob is nearly transparent until players touch it, so that soldiers behind it stay visible. */
  well: (d, mood) => {
    const line = { up: ENAMEL[1], down: LANTERN[1], off: GEAR[2] }[mood];
    const [shade, glass, rim] = WELL[mood];
    return [
      stroke(d, INK, 7, shade),
      path(d, DARK_GLASS, { a: glass }),
      stroke(d, line, mood === 'down' ? 4.5 : 3, rim),
    ];
  },
  sign: (content, mood) => put(content, 0, 0, 0, 1, 1, mood === 'off' ? 0.3 : 1),
};
const edge = (d: Outline, line: string, mood: Mood): Picture =>
  stroke(d, line, mood === 'down' ? 4.5 : 3, mood === 'off' ? 0.35 : 0.95);

/** The height of a plate's thick lower edge. A pressed plate moves down by as much. */
const LIP = 5;
/** The style of controls beside the game: plates with a thick lower edge. */
export const PLATE: Style = {
  suffix: '',
  button: (d, ramp, mood) => {
    const face = mood === 'down' ? move(d, 0, LIP) : d;
    const shown: Ramp = mood === 'off' ? [GEAR[1], GEAR[2], ENAMEL[0]] : mood === 'down' ? LANTERN : ramp;
    return fuse([{ d: move(d, 0, LIP), fill: mix(shown[0], INK, 0.4) }, solid(face, shown, 0.14, 0.86)], 2.4);
  },
  well: (d, mood) => {
    const rim = mood === 'down' ? LANTERN : GEAR;
    return [
      fuse([{ d, fill: lit(d, rim, 0.1, 0.9) }], 2.4),
      path(d, DARK_GLASS, { a: 0.85, line: mix(rim[0], INK, 0.4), w: 3 }),
    ];
  },
  sign: (content, mood) => put(content, 0, mood === 'down' ? LIP : 0, 0, 1, 1, mood === 'off' ? 0.6 : 1),
};

// ---------- pictures on the controls ----------

export const ARROW = poly('0 -9 2, 11 7 2, 0 3 1, -11 7 2');
/** Fills shapes with one colour and draws an ink line around all of them. */
export const inked = (shapes: readonly Outline[], fill = ENAMEL[2]): Picture =>
  fuse(
    shapes.map((d) => ({ d, fill })),
    2,
  );
/** Returns the point of a circle at an angle. 0 degrees is up, and angles increase clockwise. */
const around = (r: number, degrees: number): Point => {
  const angle = radians(degrees - 90);
  return [Math.cos(angle) * r, Math.sin(angle) * r];
};
/** An arrow that points outwards, on a ring with radius `r`. */
export const pointer = (r: number, turn: number, size = 1): Picture =>
  put(inked([ARROW]), ...around(r, turn), turn, size);
/** A bent arrow with a head at both ends. It follows a ring with radius `r` between two angles in degrees. */
function bent(r: number, from: number, to: number, size = 1): Outline {
  const steps = Array.from({ length: 9 }, (_, i) => from + ((to - from) * i) / 8);
  const edge = (side: number): Point[] => steps.map((degrees) => around(r + side * 2.6 * size, degrees));
  const head = (end: number, way: number): Point[] => [
    around(r + way * 9 * size, end),
    around(r, end + way * 13),
    around(r - way * 9 * size, end),
  ];
  return poly([...edge(1), ...head(to, 1), ...edge(-1).reverse(), ...head(from, -1)]);
}
/** The marks of the aiming stick. They show that the thumb turns the aim by moving around the ring. */
export const dial = (r: number): Picture => {
  const size = r / 90;
  return [
    inked([bent(r * 0.79, 38, 142, size), bent(r * 0.79, 218, 322, size)]),
    put(sign('aim', 0.95 * size), 0, -r * 0.79),
  ];
};
const BOOT = poly('-9 -13 2, 3 -13 2, 3 -1 2, 13 3 4, 13 11 2, -9 11 2');
const EYE = [soft('-17 0, 0 -13, 17 0, 0 13')] as const;
export const eye = (): Picture => [
  inked(EYE),
  path(oval(0, 0, 6.4), LAGOON[0]),
  path(oval(0, 0, 3), INK),
  path(oval(-2, -2.4, 1.7), ENAMEL[2]),
];
export const boot = (): Picture => [inked([BOOT]), path(rect(-9, 6.5, 22, 4.5, 1.5), SIGNAL[1])];
export const sign = (icon: Icon, size: number): Picture => put(glyph(icon), 0, 0, 0, size);
/** The sign for firing: a muzzle flash. */
export const burst = (): Picture => {
  const star = (r: number, inner: number): Outline =>
    poly(
      Array.from({ length: 16 }, (_, i): Point => {
        const angle = (i * Math.PI) / 8;
        const reach = i % 2 ? inner : r * (i % 4 ? 0.78 : 1);
        return [Math.cos(angle) * reach, Math.sin(angle) * reach, 1];
      }),
    );
  return [inked([star(38, 17)], LANTERN[1]), path(star(22, 10), ENAMEL[2])];
};
/** The sign for switching to the next soldier: a helmet and an arrow. */
export const nextSoldier = (): Picture => [sign('helmet', 1.7), put(inked([move(ARROW, 0, 0, 90)]), 25, 15, 0, 0.85)];

// ---------- small pictures of the controls for guides and hints, around the origin ----------

const SIDES = [0, 90, 180, 270];
/**
 * The sticks by their purpose: radius on the screen, colours of the knob, and the picture on it. `turns` is true if
 * players move the knob around its ring instead of pushing it to a side.
 */
const KINDS = {
  walk: { r: 90, ramp: GEAR, picture: () => put(boot(), 0, 0, 0, 1.15), turns: false },
  aim: { r: 90, ramp: GEAR, picture: () => put(burst(), 0, 0, 0, 0.62), turns: true },
  look: { r: 70, ramp: LAGOON, picture: eye, turns: false },
} as const;
/**
 * Draws a stick with the radius `r` as it appears in a battle, but on a dark background. The last parameter is the
 * position of its knob, where 1 is the edge of the stick.
 */
export function likeness(kind: keyof typeof KINDS, r: number, [dx, dy]: Point = [0, 0]): Picture {
  const { r: size, ramp, picture, turns } = KINDS[kind];
  const marks = turns ? dial(size) : SIDES.map((side) => pointer(size * 0.79, side, size / 90));
  const knob = [GLASS.button(oval(0, 0, size * 0.42 - 3), ramp, 'up'), put(picture(), 0, 0, 0, size / 82)];
  return put(
    [
      path(oval(0, 0, size - 4), DARK_GLASS, { a: 0.5, line: INK, w: 7 }),
      stroke(oval(0, 0, size - 4), ENAMEL[1], 3.4),
      marks,
      put(knob, dx * size, dy * size),
    ],
    0,
    0,
    0,
    r / size,
  );
}
/** Draws the button that switches to the next soldier, with the radius `r`. */
export const switchLikeness = (r: number): Picture =>
  put([GLASS.button(oval(0, 0, 41), MOSS, 'up'), put(nextSoldier(), -7, -2)], 0, 0, 0, r / 45);
