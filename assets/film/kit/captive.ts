import {
  around,
  type Colour,
  closed,
  fuse,
  glow,
  INK,
  leaf,
  limb,
  line,
  lit,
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
import { ENAMEL, GEMS, LAGOON, LANTERN, METAL, MOSS, PAPER, SIGNAL, SPRIG, VENOM, WOOD } from './palette';

// The captives have heads like paper lanterns, which are dull while they are held and shine once they are free.
interface Person {
  cloth: Ramp;
  /** The colour of the stripe on the robe. */
  trim: Colour;
  /** Half of the head's width. */
  w: number;
  /** Half of the head's height. */
  h: number;
  /** The scale of the whole person. */
  size: number;
  beard?: boolean;
  hat?: boolean;
  buns?: boolean;
  sprout?: boolean;
}
const PEOPLE: readonly Person[] = [
  { cloth: LAGOON, trim: LANTERN[1], w: 12.5, h: 10.5, size: 1 },
  { cloth: SIGNAL, trim: ENAMEL[1], w: 10.6, h: 12, size: 1 },
  { cloth: GEMS[4], trim: LANTERN[1], w: 14, h: 9, size: 0.92 },
  { cloth: MOSS, trim: ENAMEL[1], w: 12, h: 10.5, size: 0.78 },
  { cloth: METAL, trim: SIGNAL[1], w: 11, h: 12.4, size: 0.97, beard: true },
  { cloth: [WOOD[0], '#c9863f', '#f0c070'], trim: MOSS[1], w: 12.6, h: 9.8, size: 1, hat: true },
  { cloth: GEMS[1], trim: ENAMEL[1], w: 12, h: 11, size: 0.94, buns: true },
  { cloth: LANTERN, trim: SIGNAL[1], w: 11.4, h: 11, size: 0.7, sprout: true },
];
/** Returns the buns of hair that some captives have. They are drawn behind the head. */
const behindHead = (p: Person, y: number) =>
  !p.buns ? [] : [-1, 1].flatMap((s) => [solid(oval(s * 12.6, y - 6.6, 5), p.cloth)]);
/** Returns the beard, hat or sprout that some captives have. They are drawn in front of the head. */
const beforeHead = (p: Person, y: number) => [
  ...(p.beard
    ? [
        solid(
          soft([
            [-9, y + 4],
            [-3, y + 4.6],
            [0, y + 5],
            [3, y + 4.6],
            [9, y + 4],
            [6, y + 13],
            [0, y + 19],
            [-6, y + 13],
          ]),
          ENAMEL,
          0.3,
          0.8,
        ),
      ]
    : []),
  ...(p.hat
    ? [
        solid(
          poly(`-19 ${y - 4.4} 2, -5 ${y - 14} 4, 5 ${y - 14} 4, 19 ${y - 4.4} 2`),
          [WOOD[1], '#e0ac5c', '#ffe0a0'],
          0.34,
          0.8,
        ),
      ]
    : []),
  ...(p.sprout ? [solid(leaf(0, y - 13, 11, 6, -140), SPRIG), solid(leaf(0, y - 13, 11, 6, -40), SPRIG)] : []),
];

/**
 * Draws the head, a paper lantern with a face. It shines if `free` is true. If `cowers` is true, the eyes are narrow.
 */
function lantern(p: Person, free: boolean, cowers: boolean) {
  const { w, h, cloth } = p;
  const y = 4 - h;
  const paper = oval(0, y, w, h);
  const rib = (k: number) => {
    const [x, at] = [w * Math.sqrt(1 - k * k), y + h * k];
    return stroke(line([-x, at], [0, at + h * 0.26, x, at]), free ? LANTERN[0] : PAPER[0], 1.1, 0.75);
  };
  const fill = free
    ? glow(0, y, w * 1.1, [0, '#ffffff'], [0.45, LANTERN[2]], [1, LANTERN[1]])
    : lit(paper, PAPER, 0.26, 0.74);
  const eyes = [-4, 4.6].map((x) =>
    free
      ? stroke(line([x - 2, y + 2], [x, y - 2.4, x + 2, y + 2]), INK, 1.8)
      : [
          path(oval(x, y + 1.6, 2, cowers ? 1 : 3), INK),
          path(oval(x + 0.6, y + 0.5, 0.8, cowers ? 0.1 : 1), '#ffffff'),
          stroke(line([x - 2.6 * Math.sign(x), y - 3.6], [x + 2 * Math.sign(x), y - 2.2]), INK, 1.3),
        ],
  );
  return fuse([
    ...behindHead(p, y),
    solid(rect(-1.4, y - h - 5, 2.8, 4, 1), cloth),
    solid(rect(-5, y - h - 2, 10, 4, 1.4), cloth),
    { d: paper, fill },
    !free &&
      path(
        oval(0, y + h * 0.4, w * 0.86, h * 0.52),
        glow(0, y + h * 0.4, w * 0.86, [0, LANTERN[1], 0.75], [1, LANTERN[1], 0]),
      ),
    rib(-0.62),
    rib(-0.2),
    rib(0.24),
    rib(0.66),
    solid(rect(-4.6, y + h - 1.6, 9.2, 3, 1.2), cloth),
    ...beforeHead(p, y),
    ...eyes,
    free
      ? path(closed([-2, y + 4], [0.3, y + 8.4, 2.8, y + 4]), '#a0342e')
      : stroke(line([-1.2, y + 6.4], [0.4, y + 5, 2, y + 6.4]), INK, 1.2),
  ]);
}
/**
 * The glow around a captive, with the radius `r` and the opacity `a`. Those who are still held glow faintly, so that
 * players don't overlook them in dark cells.
 */
const halo = (r: number, a: number) =>
  path(oval(0, -7, r), glow(0, -7, r, [0, LANTERN[2], a], [0.4, LANTERN[1], a * 0.58], [1, LANTERN[1], 0]));

/**
 * Returns the parts of a captive, `size` (the scale at which the caller must draw them) and `low` (how far the head
 * must be moved down). `who` selects one of eight people. `state` is "held", "cower" or "free". The ground is at y 20.
 */
export function captiveParts(who = 0, state = 'held') {
  const p = around(PEOPLE, who);
  const free = state === 'free';
  const low = state === 'cower' ? 4 : 0;
  const sleeve = (s: number) => [
    solid(
      limb(
        free
          ? [
              [5 * s, 6],
              [12 * s, 3],
              [15 * s, -6],
            ]
          : low
            ? [
                [5 * s, 9],
                [13 * s, 9],
                [12.4 * s, 0],
              ]
            : [
                [5 * s, 6],
                [10 * s, 9],
                [8 * s, 13],
              ],
        [5.4, 5, 6.4],
      ),
      p.cloth,
    ),
    solid(free ? oval(15.4 * s, -8, 2.5) : low ? oval(11.4 * s, -2, 2.5) : oval(7 * s, 14, 2.3), PAPER),
  ];
  const robe = poly(`-5.6 ${2 + low} 3, 5.6 ${2 + low} 3, 11 17.6 3, -11 17.6 3`);
  return {
    size: p.size,
    low,
    halo: halo(p.w * 2.2, free ? 0.95 : 0.4),
    head: [
      lantern(p, free, low > 0),
      low ? fuse([-1, 1].map((s) => solid(oval(s * p.w * 0.82, 1 - p.h * 0.5, 3), PAPER))) : [],
    ],
    body: fuse([
      solid(rect(-6, 15, 5, 5, 1.4), PAPER),
      solid(rect(1, 15, 5, 5, 1.4), PAPER),
      ...sleeve(-1),
      ...sleeve(1),
      solid(robe, p.cloth, 0.3, 0.8),
      path(poly('-9.6 12.6, 9.6 12.6, 10.6 15.6, -10.6 15.6'), p.trim),
    ]),
  };
}
/** Draws a whole captive. */
export function captive(who = 0, state = 'held') {
  const p = captiveParts(who, state);
  return [
    put([p.halo, p.body, put(p.head, 0, p.low)], 0, 20 * (1 - p.size), 0, p.size),
    state === 'free' ? [] : put(bonds()),
  ];
}

/** The alien vines that hold a captive. They are thin enough to leave the face and the robe visible. */
export function bonds() {
  const vine = (points: string, widths: readonly number[]) => solid(limb(points, widths), VENOM, 0.3, 0.75);
  const thorn = (x: number, y: number, a: number) => solid(leaf(x, y, 5, 3, a), VENOM);
  return fuse(
    [
      thorn(-15.4, 8, -160),
      thorn(14.6, 9, -30),
      thorn(2, 9, -80),
      vine('17.6 20, 15.6 12, 17.6 4, 14.6 -3, 17 -7', [5, 4, 3.4, 2.6, 0.8]),
      vine('-18 20, -15.6 13, -8 9.6, 4 10.6, 13 8.6', [5, 4.4, 3.6, 3.2, 1]),
      vine('-16 14, -17.6 6, -15 0, -17 -4', [4, 3.4, 2.4, 0.8]),
    ],
    1.4,
  );
}
