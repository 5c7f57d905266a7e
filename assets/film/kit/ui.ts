import { radians } from '../matrix';
import {
  both,
  closed,
  curl,
  each,
  fade,
  fuse,
  INK,
  leaf,
  limb,
  mix,
  move,
  type Outline,
  oval,
  type Picture,
  type Point,
  path,
  paths,
  poly,
  put,
  type Ramp,
  rect,
  soft,
  solid,
  stroke,
  tinge,
} from './draw';
import { DARK_GLASS, ENAMEL, GEAR, LAGOON, LANTERN, MOSS, SIGNAL, SPRIG } from './palette';

// All of the user interface looks like the soldiers' field gear: enamel plates with two cut corners, a thick lower edge
// and bolts.

/** The outline of a plate. `cut` is the size of its cut corners, at the top right and bottom left. */
export const plate = (x: number, y: number, w: number, h: number, cut: number) =>
  poly([
    [x, y, 3],
    [x + w - cut, y, 2],
    [x + w, y + cut, 2],
    [x + w, y + h, 3],
    [x + cut, y + h, 2],
    [x, y + h - cut, 2],
  ]);
const bolt = (x: number, y: number, r = 1.9) => [
  path(oval(x, y + 0.7, r), INK, { a: 0.5 }),
  path(oval(x, y, r), ENAMEL[2], { a: 0.9 }),
];

/**
 * Replaces GEAR on buttons below the pointer. Other colours are mixed with yellow there, which would turn GEAR grey.
 */
const WARM_GEAR: Ramp = ['#6e3350', '#b4664e', '#ffc184'];
/** Replaces LAGOON on buttons below the pointer. */
const BRIGHT_LAGOON: Ramp = ['#1b7f93', '#43c6c2', '#d4fff0'];
interface ButtonLook {
  /** "up", "over" (the pointer is over the button) or "down" (pressed). */
  state?: string;
  ramp?: Ramp;
  icon?: Icon;
}
/** Returns the colours of a button's face in a state. */
function faceOf(state: string, ramp: Ramp): Ramp {
  if (state === 'down') return [ramp[0], mix(ramp[1], ramp[0], 0.45), ramp[1]];
  if (state !== 'over') return ramp;
  return ramp === GEAR ? WARM_GEAR : ramp === LAGOON ? BRIGHT_LAGOON : tinge(ramp, '#fff2a0', 0.34);
}
/**
 * Draws a button without its word. It has the same outline in all states, so that the area that reacts to the pointer
 * never changes. The origin is the top left corner.
 */
export function button(w: number, h: number, { state = 'up', ramp = SIGNAL, icon }: ButtonLook = {}): Picture {
  const cut = Math.min(12, h * 0.28);
  const lip = Math.max(3, h * 0.1);
  const sink = state === 'down' ? lip : 0;
  const [shade, body, light] = faceOf(state, ramp);
  const upper = mix(body, light, 0.3);
  return [
    state === 'over' && stroke(plate(-3, -3, w + 6, h + 6, cut + 1), LANTERN[2], 2.4),
    fuse(
      [
        { d: plate(0, lip, w, h - lip, cut), fill: mix(ramp[0], INK, 0.35) },
        {
          d: plate(0, sink, w, h - lip, cut),
          fill: fade(
            0,
            sink,
            0,
            sink + h - lip,
            [0, light],
            [0.1, light],
            [0.12, upper],
            [0.5, upper],
            [0.52, body],
            [0.9, body],
            [0.92, shade],
            [1, shade],
          ),
        },
        h > 43 && w > 125 && [bolt(8, 8 + sink), bolt(w - 8, h - lip - 8 + sink)],
        icon && put(glyph(icon), w / 2, (h - lip) / 2 + sink, 0, Math.min(w, h) / 40),
      ],
      2,
    ),
  ];
}

const person = (x: number, y: number, k = 1) => [
  oval(x, y - 6 * k, 4 * k),
  poly([
    [x - 5 * k, y - 1 * k, 3 * k],
    [x + 5 * k, y - 1 * k, 3 * k],
    [x + 5 * k, y + 9 * k, 1],
    [x - 5 * k, y + 9 * k, 1],
  ]),
];
const arrow = (x: number, y: number, k = 1, turn = 0) =>
  move(poly('11 0 1, 1 -9 1, 1 -3.4, -10 -3.4 1, -10 3.4 1, 1 3.4, 1 9 1'), x, y, turn, k);
/** A cross that is 20 wide and high. `r` is half the thickness of its arms. */
const cross = (r: number) =>
  poly([
    [-r, -10, 1],
    [r, -10, 1],
    [r, -r],
    [10, -r, 1],
    [10, r, 1],
    [r, r],
    [r, 10, 1],
    [-r, 10, 1],
    [-r, r],
    [-10, r, 1],
    [-10, -r, 1],
    [-r, -r],
  ]);
/** An icon that shows a soldier's helmet. */
export const HELMET = [
  ...poly('-11 8 2, -12 -6 8, -3 -12 8, 7 -11 7, 12 -4 3, 11 8 3'),
  ...poly('0 -5 2, 2 3 2, 12 3 1, 12.4 -4 1'),
];
/** The tray below the arrow in the signs for saving and loading. */
const TRAY = poly('-11 5 1, -7.6 5 1, -7.6 9, 7.6 9, 7.6 5 1, 11 5 1, 11 12.4 1.4, -11 12.4 1.4');
/** The sign for a quality level from 1 to 3: a row of three bars, of which the first `n` are tall. */
const bars = (n: number) =>
  [0, 1, 2].map((i) =>
    i < n ? rect(-10.5 + i * 7.5, 3 - i * 6, 6, 7 + i * 6, 1.2) : rect(-10.5 + i * 7.5, 7, 6, 3, 1),
  );
export type Icon = keyof typeof GLYPHS;
/**
 * The signs of buttons, 24 x 24 around the origin. An outline must not overlap itself, so some signs consist of
 * several.
 */
const GLYPHS = {
  play: () => [poly('-7 -10 2, 11 0 2, -7 10 2')],
  pause: () => [rect(-8, -9, 6, 18, 1.5), rect(2, -9, 6, 18, 1.5)],
  sound: () => [poly('-10 -4, -5 -4, 1 -10 1, 1 10 1, -5 4, -10 4'), limb('5 -6, 8 0, 5 6', [2, 3.4, 2])],
  music: () => [
    oval(-5, 7, 4, 3.4),
    oval(7, 5, 4, 3.4),
    poly('-3.6 -7, 10.6 -10, 10.6 5, 8 5, 8 -4.6, -1 -2.6, -1 7, -3.6 7'),
  ],
  options: () => [
    ...[0, 60, 120].flatMap((a) => {
      const c = Math.cos(radians(a));
      const s = Math.sin(radians(a));
      const q = (x: number, y: number): Point => [x * c - y * s, x * s + y * c];
      return [poly([q(-11, -3), q(-4, -3), q(-4, 3), q(-11, 3)], 1), poly([q(4, -3), q(11, -3), q(11, 3), q(4, 3)], 1)];
    }),
    oval(0, 0, 6.6),
  ],
  retreat: () => [poly('-11 0 1, 0 -10 1, 0 -4, 10 -4 1, 10 4 1, 0 4, 0 10 1')],
  group: () => [
    oval(0, -5, 4.4),
    rect(-5, 0, 10, 9, 3),
    oval(-9, -1, 3),
    rect(-12, 3, 6, 6, 2),
    oval(9, -1, 3),
    rect(6, 3, 6, 6, 2),
  ],
  strike: () => [
    poly(
      '0 -13 2, 2.8 -5, 12 3 1, 12 6.4 1, 2.8 3.6, 2.2 8, 5.6 11 1, 5.6 13 1, 0 11.6, -5.6 13 1, -5.6 11 1, -2.2 8, -2.8 3.6, -12 6.4 1, -12 3 1, -2.8 -5',
    ),
  ],
  napalm: () => [
    [
      ...closed(
        '0 13, -10 13 -10 4, -10 -2 -6.6 -6, -6 -2 -3.4 -1.6, -4.4 -9 3 -14, 2.4 -8 5.4 -4, 6.8 -5.4 6.6 -8.4, 10.4 -3 10.4 3, 10.4 13 0 13',
      ),
      ...closed(
        '0.4 10.6, 5 10.6 5 6.4, 5 3 1.6 -0.6, 1.2 2.6 -1 3.4, -2.4 2.8 -2.6 1, -4.6 3.6 -4.6 6.4, -4.6 10.6 0.4 10.6',
      ),
    ],
  ],
  medic: () => [cross(3.4)],
  next: () => [arrow(0, 0)],
  back: () => [arrow(0, 0, 1, 180)],
  up: () => [arrow(0, 0, 1, -90)],
  help: () => [
    limb('-6 -5, -4.6 -9.6, 1 -11, 6 -8, 5 -3, 0 0, 0 4', [3.6, 4.6, 4.6, 4.6, 4.8, 4.6, 4.2], 4),
    oval(0, 9.6, 2.9),
  ],
  plus: () => [cross(3)],
  no: () => [move(cross(3), 0, 0, 45)],
  yes: () => [poly('-11 1 1, -7 -4 1, -2.6 0.6, 7.4 -9 1, 11 -5 1, -2.4 9 1')],
  helmet: () => [HELMET],
  sell: () => [[...poly('-12 -3 2, -4 -10 2, 11 -10 2, 11 9 2, -4 9 2, -12 3 2'), ...oval(-5.4, -0.4, 2.4)]],
  rename: () => [
    poly('-11 11 1, -9.6 4, -4 9.6'),
    poly('-8 2.6, 3.6 -9 1, 9.2 -3.4 1, -2.4 8.2'),
    poly('5 -10.6 1, 7 -12.4 2, 12.4 -7 2, 10.6 -5 1'),
  ],
  brief: () => [
    [
      ...poly('-9 -12 2, 4 -12 1, 9.4 -6.6 1, 9.4 12 2, -9 12 2'),
      ...rect(-5.4, -4, 11, 2.4),
      ...rect(-5.4, 0.6, 11, 2.4),
      ...rect(-5.4, 5.2, 7, 2.4),
    ],
  ],
  candle: () => [soft('0 -17, 5 -7, 3 -1, -3 -1, -5 -7'), rect(-5.4, 1, 10.8, 8, 1.4), rect(-10, 10, 20, 3, 1.4)],
  cup: () => [
    poly('-7 -11 1, 7 -11 1, 6.4 -1 4, 2 3.4 1, 2 7, 6 9 1, 6 11.6 1, -6 11.6 1, -6 9 1, -2 7, -2 3.4 1, -6.4 -1 4'),
    ...both('8 -8, 12 -7.6, 11 -3, 7.4 -1.4').map((handle) => limb(handle, [2.2, 2.4, 2.4, 2])),
  ],
  again: () => [limb(curl(0, 0.6, 8.4, -40, 0.78, 1), [4, 4, 4, 4], 2), poly('0.6 -6.4 1, 11.6 -11.4 1, 11.4 1 1')],
  save: () => [arrow(0, -3, 0.86, 90), TRAY],
  load: () => [arrow(0, -4, 0.86, -90), TRAY],
  games: () => [
    [
      ...poly('-8 -7 4, 8 -7 4, 13 7 4, 8 9 3, 4 4, -4 4, -8 9 3, -13 7 4'),
      ...rect(-7.6, -3.6, 2, 5.6),
      ...oval(5, -2.6, 1.6),
      ...oval(8, 0.6, 1.6),
    ],
  ],
  leaf: () => [leaf(-1, 11, 23, 13, -50, 0, 0.5), leaf(-2, 10, 17, 10, -130, 0, 0.5)],
  friends: () => [soft('0 13, -13 2, -12 -10, -4 -11, 0 -5, 4 -11, 12 -10, 13 2')],
  news: () => [
    [
      ...poly('-12 -10 4, 12 -10 4, 12 5 4, 1 5, -6 12 1, -5.4 5, -12 5 4'),
      ...oval(-5.4, -2.4, 1.7),
      ...oval(0, -2.4, 1.7),
      ...oval(5.4, -2.4, 1.7),
    ],
  ],
  book: () =>
    [-1, 1].map((k) =>
      poly(`${k * 0.9} -7 1, ${k * 6} -10 3, ${k * 12} -8 1, ${k * 12} 7 1, ${k * 6} 6 3, ${k * 0.9} 9.4 1`),
    ),
  mail: () => [poly('-11 -9 1.4, 11 -9 1.4, 0 1 1'), poly('-12 -6, 0 4.6 1, 12 -6, 12 9 2, -12 9 2')],
  levels: () => each('-11 -11, 1.4 -11, -11 1.4, 1.4 1.4', (x, y) => rect(x, y, 9.6, 9.6, 2)),
  home: () => [
    poly('0 -12 1.4, 13 -0.6 1, 9 1, 9 11 1.4, 2.6 11, 2.6 4, -2.6 4, -2.6 11, -9 11 1.4, -9 1, -13 -0.6 1'),
  ],
  deploy: () => [arrow(0, -3.4, 0.9, 90), rect(-11, 8.6, 22, 3.6, 1.6)],
  deployAll: () => [arrow(-6.4, -3.4, 0.74, 90), arrow(6.4, -3.4, 0.74, 90), rect(-12, 8.6, 24, 3.6, 1.6)],
  lift: () => [arrow(0, -2.4, 0.9, -90), rect(-11, 8.6, 22, 3.6, 1.6)],
  aim: () => [
    [...oval(0, 0, 8.6), ...oval(0, 0, 5.4)],
    oval(0, 0, 2.4),
    ...[0, 90, 180, 270].map((a) => move(rect(7.4, -1.5, 5.4, 3, 1), 0, 0, a)),
  ],
  ungroup: () => [...person(0, 1, 0.86), ...both('-13 1 1, -7.4 -4.6 1, -7.4 6.6 1').map((arrow) => poly(arrow))],
  teleport: () => [limb(curl(0, 0, 11.4, 100, -1.7, 0.12), [2, 4, 4.2, 4.2, 3.4, 3], 2)],
  ship: () => [
    [
      ...poly('-13 2 2, -9 -7 4, 4 -8 4, 13 1 2, 11 4.4 2, -12 5 2'),
      ...poly('3 -4.6 1, 3 -0.4 1, 8.6 -0.4 1, 5.4 -4.6 1'),
    ],
    rect(-9, 7, 3.4, 5, 1),
    rect(5, 7, 3.4, 5, 1),
  ],
  lock: () => [
    [...poly('-9 -1 2, 9 -1 2, 9 11 3, -9 11 3'), ...oval(0, 4.6, 2.2)],
    limb('-5.4 0, -5.6 -7, 0 -11.4, 5.6 -7, 5.4 0', [3, 3.2, 3.2, 3.2, 3]),
  ],
  low: () => bars(1),
  medium: () => bars(2),
  high: () => bars(3),
  sparks: () =>
    each('-3 1 1.1, 8 -8 0.5, 8.4 8 0.42', (x, y, k) =>
      move(poly('0 -10, 2.4 -2.4, 10 0, 2.4 2.4, 0 10, -2.4 2.4, -10 0, -2.4 -2.4'), x, y, 0, k),
    ),
  wrench: () => [
    limb('-8 9, 4 -3', [5, 5]),
    move(poly('-7 -7 2, -2.6 -7 1, -2.6 -1, 2.6 -1, 2.6 -7 1, 7 -7 2, 7 2 4, 0 6 3, -7 2 4'), 6, -5, 45, 0.9),
  ],
  clock: () => [
    [...oval(0, 0, 11.4), ...oval(0, 0, 8)],
    poly('-1.4 -6.4 1, 1.4 -6.4 1, 1.4 -0.6, 5.6 2 1, 4.4 4 1, -1.4 1 1'),
  ],
} satisfies Record<string, () => Outline[]>;
/** Draws a sign in one colour, with a dark edge below it. */
export const glyph = (name: Icon, colour = ENAMEL[2]) => {
  const d = GLYPHS[name]();
  return [
    put(paths(d, INK), 0, 1.8, 0, 1, 1, 0.55),
    paths(d, colour),
    name === 'options' && path(oval(0, 0, 2.6), INK, { a: 0.6 }),
  ];
};

/** A panel of dark glass in an enamel frame, with a coloured tab for the heading and vines on two corners. */
export function panel(w: number, h: number, { tab = 0.5, ramp = SIGNAL, vines = true } = {}) {
  const t = w * tab;
  return [
    fuse(
      [
        {
          d: plate(0, 0, w, h, 16),
          fill: fade(0, 0, 0, h, [0, ENAMEL[2]], [0.5, ENAMEL[1]], [1, ENAMEL[0]]),
        },
        path(plate(6, 6, w - 12, h - 12, 13), DARK_GLASS, { line: mix(ENAMEL[0], INK, 0.45), w: 1.6 }),
        path(
          plate(6, 6, w - 12, h - 12, 13),
          fade(0, 0, 0, h, [0, '#2a7f86', 0.55], [0.45, '#1a5564', 0.25], [1, DARK_GLASS, 0]),
        ),
        bolt(11, 11, 2.4),
        bolt(w - 11, h - 11, 2.4),
      ],
      2.2,
    ),
    tab ? put(fuse([solid(plate(0, 0, t, 30, 9), ramp, 0.11, 0.83)], 2), (w - t) / 2, -13) : [],
    vines && [put(vine(w * 0.2), w + 1, 20, 0, -1, 1), put(vine(w * 0.13), 2, h - 18, 0, 1, -1)],
  ];
}
/** A creeper that hangs on a corner of a panel or a sign. */
export function vine(len: number) {
  const n = Math.max(3, Math.round(len / 13));
  return fuse(
    [
      solid(limb(`-4 14, -2 -8, ${len * 0.4} -15, ${len} -18`, [4, 3.4, 2.6, 1]), MOSS),
      ...Array.from({ length: n }, (_, i) => {
        const u = (i + 0.5) / n;
        return solid(leaf(u * len, -10 - 8 * u, 13 - u * 4, 8, i % 2 ? 62 : -70), SPRIG);
      }),
    ],
    1.5,
  );
}
