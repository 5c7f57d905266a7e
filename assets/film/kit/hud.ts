import { ORDER_SIZE, ORDERS_ON_PHONES } from '../../../src/game/general/battleLayout';
import { radians } from '../matrix';
import {
  type Colour,
  closed,
  dice,
  each,
  fade,
  fuse,
  glow,
  INK,
  leaf,
  line,
  lit,
  numbers,
  type Outline,
  oval,
  path,
  poly,
  put,
  type Ramp,
  rect,
  soft,
  solid,
  stroke,
} from './draw';
import { HELMET } from './helmet';
import { DARK_GLASS, ENAMEL, EVENING, GEAR, LANTERN, MOSS, PAPER, SAP, SIGNAL, SPRIG, VENOM, VISOR } from './palette';
import { plate } from './ui';

/**
 * A plate for text over the battle: dark glass with a light edge. `cut` is the size of its cut corners. The origin is
 * its top left corner.
 */
export function slab(w: number, h: number, { a = 0.86, edge = ENAMEL[0] } = {}) {
  const cut = Math.min(8, h * 0.3);
  return [
    path(plate(0, 0, w, h, cut), DARK_GLASS, { a }),
    stroke(plate(0.7, 0.7, w - 1.4, h - 1.4, cut - 0.4), edge, 1.4, 0.75),
  ];
}
/** A recessed screen inside a panel. */
export const screen = (w: number, h: number) => [
  path(plate(0, 0, w, h, 9), '#08202e', { a: 0.72 }),
  stroke(plate(0, 0, w, h, 9), '#3b7f8c', 1.4, 0.7),
];

// ---------- signs in the strip below the battle, about 20 x 20 around the origin ----------
export const alienSign = () =>
  fuse(
    [
      solid(soft('-10 6, -10 -5, -2 -10, 6 -9, 15 -15, 12 -5, 10 3, 4 10, -5 10'), VENOM, 0.34, 0.76),
      path(oval(2.4, 0, 4), SAP[1]),
      path(oval(-5, 1.6, 2.3), SAP[1]),
      path(oval(3.2, 0.4, 1.7), INK),
    ],
    1.6,
  );
/** The sign for the captives: while they are held, if one has died, and if all are free. */
export const lanternSign = (state: 'held' | 'died' | 'freed') => {
  const free = state === 'freed';
  const lost = state === 'died';
  const paper = oval(0, 1, 9, 8);
  const dull: Ramp = lost ? ['#6f5468', '#9b7f88', '#b79d9c'] : PAPER;
  const eye = (x: number) =>
    free
      ? stroke(line([x - 1.9, 2.4], [x, -1.4, x + 1.9, 2.4]), INK, 1.6)
      : lost
        ? stroke([...line([x - 1.7, -0.6], [x + 1.7, 2.8]), ...line([x + 1.7, -0.6], [x - 1.7, 2.8])], INK, 1.5)
        : path(oval(x, 1.4, 1.5, 2.1), INK);
  return [
    free && path(oval(0, 1, 15), glow(0, 1, 15, [0, LANTERN[2], 0.9], [0.5, LANTERN[1], 0.5], [1, LANTERN[1], 0])),
    fuse(
      [
        solid(rect(-3.6, -9.6, 7.2, 4, 1.2), free ? SIGNAL : GEAR),
        {
          d: paper,
          fill: free
            ? glow(0, 0, 10, [0, '#ffffff'], [0.5, LANTERN[2]], [1, LANTERN[1]])
            : lit(paper, dull, 0.28, 0.76),
        },
        solid(rect(-3.2, 7.4, 6.4, 2.6, 1), free ? SIGNAL : GEAR),
        eye(-3.2),
        eye(3.2),
      ],
      1.5,
    ),
  ];
};

// ---------- marks and arrows in the battle, pictures of keys and of the mouse ----------
/** Draws a line with a dark edge on both sides. */
const lined = (d: Outline, colour: Colour, w: number) => [stroke(d, INK, w + 2.6, 0.9), stroke(d, colour, w)];
/** Returns four lines of length `l` that lead outwards from a circle with radius `r`: right, down, left and up. */
const ticks = (r: number, l: number) =>
  [0, 90, 180, 270].flatMap((a) => {
    const c = Math.cos(radians(a));
    const s = Math.sin(radians(a));
    return line([c * r, s * r], [c * (r + l), s * (r + l)]);
  });
/** The sign for several kills in a row: a burst with leaves, 150 x 50 around the origin. */
export const burst = () => {
  const rnd = dice(6);
  const star = (k: number) =>
    poly(
      Array.from({ length: 22 }, (_, i) => {
        const a = (i * Math.PI) / 11;
        const q = i % 2 ? 0.8 : rnd.in(0.98, 1.16);
        return [Math.cos(a) * 76 * q * k, Math.sin(a) * 27 * q * k, 1];
      }),
    );
  return [
    fuse(
      [
        ...each('-66 -18 200, 64 -20 -24, 70 16 24, -70 15 160', (x, y, a) => solid(leaf(x, y, 19, 9, a), SPRIG)),
        { d: star(1), fill: SIGNAL[1] },
      ],
      2,
    ),
    path(star(0.86), SIGNAL[0], { a: 0.55 }),
  ];
};
export const crosshair = (r: number) => [
  lined([...oval(0, 0, r), ...ticks(r - 3.4, 7.4)], LANTERN[2], 1.8),
  path(oval(0, 0, 1.9), SIGNAL[1], { line: INK, w: 1 }),
];
/** Draws marks at the corners of a rectangle that is 2 * `w` wide and 2 * `h` high. */
export const brackets = (w: number, h: number) =>
  lined(
    (
      [
        [1, 1],
        [-1, 1],
        [-1, -1],
        [1, -1],
      ] as const
    ).flatMap(([x, y]) => line([x * w, y * (h - 6)], [x * w, y * h], [x * (w - 6), y * h])),
    SPRIG[2],
    2.2,
  );
/** A thick arrow that points down to y 5. */
export const pointer = () =>
  fuse([solid(poly('-9 -16 3, 9 -16 3, 9 -8 1, 14 -8 2, 0 5 2, -14 -8 2, -9 -8 1'), LANTERN, 0.4, 0.78)], 1.8);
/** A key of a keyboard, without its letter. */
export const key = (w = 26, h = 26) =>
  fuse(
    [
      { d: plate(0, 3, w, h - 3, 5), fill: GEAR[0] },
      {
        d: plate(0, 0, w, h - 4, 5),
        fill: fade(0, 0, 0, h, [0, ENAMEL[2]], [0.14, ENAMEL[2]], [0.18, ENAMEL[1]], [1, ENAMEL[1]]),
      },
    ],
    1.6,
  );
/** A computer mouse. Its left button is coloured. */
export const mouse = () =>
  fuse(
    [
      solid(poly('-10 -14 9, 10 -14 9, 10 15 10, -10 15 10'), ENAMEL, 0.4, 0.8),
      path(poly('-0.6 -13 1, -10 -13 8, -10 -1 1, -0.6 -1 1'), SIGNAL[1]),
      stroke([...line('0 -13, 0 -1'), ...line('-9.4 -0.6, 9.4 -0.6')], INK, 1.4),
    ],
    1.8,
  );
type Place = readonly [x: number, y: number];
/** Converts the position (x, y) on a phone's stage to the coordinates of an order button whose origin is at `origin`. */
const toButton = (x: number, y: number, [originX, originY]: Place): Place => [
  (x - originX) / ORDER_SIZE,
  (y - originY) / ORDER_SIZE,
];
/**
 * The positions of the order buttons' drawings, each relative to the origin of its button, so that phones show them at
 * the top of the screen, beside RETREAT.
 */
export const ORDERS = {
  ungroup: toButton(211, 4, ORDERS_ON_PHONES.ungroup),
  group: toButton(261, 4, ORDERS_ON_PHONES.group),
  fire: toButton(311, 4, ORDERS_ON_PHONES.fire),
  teleport: toButton(361, 4, ORDERS_ON_PHONES.teleport),
  message: toButton(274, 54, ORDERS_ON_PHONES.message),
};

// ---------- soldiers: the captain, the fallen, their health ----------
/** The captain who gives the briefing: head and shoulders, 100 x 104, with the bottom edge at y 0. */
export function captain() {
  /** Enlarges an outline of the small helmet. */
  const large = (points: string) => poly(numbers(points).map(([x, y, r = 0]) => [x * 2.5, y * 2.5 - 36, r * 2.5]));
  const glass = large(HELMET.glass);
  return fuse(
    [
      solid(leaf(-12.5, -76, 28, 13, -154, 0, 0.5), SPRIG),
      solid(leaf(-12.5, -76, 31, 15, -108, 0, 0.5), SPRIG),
      solid(poly('-46 0, -46 -20 10, -30 -36 8, 30 -36 8, 44 -20 10, 44 0'), ENAMEL, 0.2, 0.66),
      solid(poly('-49 0, -50 -22 8, -32 -33 8, -22 -12 6, -24 0'), SIGNAL, 0.26, 0.7),
      solid(poly('47 0, 48 -22 8, 32 -33 8, 22 -12 6, 24 0'), SIGNAL, 0.26, 0.7),
      solid(rect(-26, -44, 54, 14, 6), GEAR, 0.24, 0.7),
      solid(large(HELMET.shell), ENAMEL, 0.26, 0.8),
      path(large('-10.5 -15 2, -6 -18.6 2, 11 -15.6 1, 12 -12.6 1, -11 -11.6 1'), SIGNAL[1]),
      { d: glass, fill: lit(glass, [VISOR[0], VISOR[0], VISOR[1]], 0.2, 0.6), line: INK, w: 1.6 },
      path(large(HELMET.glint), VISOR[2]),
      path(large(HELMET.glimmer), VISOR[2], { a: 0.7 }),
      { d: oval(-12.5, -53.5, 8), fill: SIGNAL[0] },
      path(oval(-12.5, -55, 5.5), SIGNAL[1]),
      path(poly('-7 -24, 0 -20, 7 -24, 7 -16, 0 -12, -7 -16'), LANTERN[1]),
      path(poly('-7 -13, 0 -9, 7 -13, 7 -9, 0 -5, -7 -9'), LANTERN[1]),
    ],
    2,
  );
}
/** A helmet that lies in the grass, shown after a defeat. The ground is at y 0. */
export const lostHelmet = () => {
  const rnd = dice(4);
  const shell = poly('-30 0 10, -33 -28 22, -12 -47 20, 16 -46 20, 32 -28 12, 31 0 10');
  const glass = poly('0 -32 10, 37 -32 8, 37 -8 10, 4 -8 10');
  return [
    path(oval(0, 1, 62, 6), INK, { a: 0.35 }),
    put(
      fuse(
        [
          solid(leaf(-14, -40, 27, 12, -150, 0, 0.5), SPRIG),
          solid(leaf(-14, -40, 31, 14, -104, 0, 0.5), SPRIG),
          solid(shell, ENAMEL, 0.26, 0.74),
          path(poly('-29 -32 5, -16 -45 5, 28 -37 2, 31 -29 2, -30 -24 2'), SIGNAL[1]),
          { d: glass, fill: GEAR[0], line: INK, w: 1.5 },
          stroke([...line('12 -32, 17 -23, 13 -18, 20 -8'), ...line('17 -23, 27 -26')], '#9fb6c8', 1.5),
          { d: oval(-14, -16, 8), fill: SIGNAL[0] },
          path(oval(-14, -17.4, 5.6), SIGNAL[1]),
        ],
        2,
      ),
      0,
      -1,
      -16,
    ),
    fuse(
      Array.from({ length: 9 }, (_, i) =>
        solid(leaf(-54 + i * 13.4, 3, rnd.in(13, 24), 6, -90 + rnd.in(-28, 28)), MOSS),
      ),
      1.4,
    ),
  ];
};

/** A burning candle, one for each fallen soldier. Its foot is at y 0. */
export const candle = () => [
  path(oval(0, -19, 19), glow(0, -19, 19, [0, LANTERN[2], 0.75], [0.4, LANTERN[1], 0.35], [1, LANTERN[1], 0])),
  fuse(
    [
      solid(rect(-8, -3, 16, 4, 1.6), GEAR),
      solid(rect(-4.6, -13, 9.2, 11, 1.6), ENAMEL, 0.3, 0.75),
      solid(soft('0 -27, 4.4 -19, 2.6 -14, -2.6 -14, -4.4 -19'), LANTERN, 0.4, 0.85),
    ],
    1.6,
  ),
];
/** A heart, shown beside the remaining health. */
export const heart = (colour: string) =>
  path(closed('0 5.4, -7 0 -5.6 -3.6, -3 -6.4 0 -2.8, 3 -6.4 5.6 -3.6, 7 0 0 5.4'), colour);
/** A plate in the colours of dusk, for pages about fallen soldiers. */
export const evening = (w: number, h: number, cut: number, a = 1) =>
  path(plate(0, 0, w, h, cut), fade(0, 0, 0, h, [0, EVENING[2], a], [0.6, EVENING[1], a], [1, EVENING[0], a]));
