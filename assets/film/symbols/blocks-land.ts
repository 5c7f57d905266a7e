// The landscapes behind a battle. Each is a frame, selected by the level's `groundtype`. A landscape consists of two
// clips: the far one, with the sky, scrolls at a quarter of the camera's speed, and the near one at half of it. Both
// have two equal halves of 1280 pixels, which start at x -320. y 0 is the horizon in the far clip, and the foot of the
// trees in the near one.

import { art, clip, sprite, symbol } from '../format';
import {
  around,
  type Colour,
  type Contour,
  closed,
  curl,
  curve,
  type Dice,
  dice,
  type Edge,
  each,
  type Fill,
  fade,
  glow,
  leaf,
  limb,
  line,
  numbers,
  oval,
  type Picture,
  path,
  paths,
  poly,
  type Ramp,
  rect,
  type Spot,
  type Stop,
  stroke,
} from '../kit/draw';
import { LANTERN, SAP } from '../kit/palette';
import { fernStem, towerShape } from '../kit/scene';
import { place } from '../matrix';

/**
 * One repeat of a landscape. What is drawn at x 1280 meets x 0 of the next copy, so a ridge has to
 * end at the height at which it began.
 */
const W = 1280;
/**
 * Outer limits of the plain bands. Sky of one colour reaches from here down to `SKY`, and ground
 * of one colour from `HIDDEN` down to `DOWN`, so that a view beyond the detailed drawings still
 * finds a colour.
 */
const UP = -900;
const DOWN = 700;
/** The y below which hills cover everything. The sky and distant things are drawn only down to it. */
const HIDDEN = 80;
/**
 * Options of `ridge`. The defaults build on one another: `low` lies 150 below the ridge's middle
 * line, `end` equals `low`, and without `foot` the hills keep a single colour. Giving only `low`
 * therefore moves the lower edge too.
 */
interface Ridge {
  /** Width of the tree crowns in pixels; 0: a smooth ridge. */
  bump?: number;
  /** The y where the hills have the colour `foot`. Above it, their colour changes gradually. */
  low?: number;
  /** The y where the ridge ends; below it, plain ground of the same colour continues. */
  end?: number;
  /** Colour of the hills at the y `low`. */
  foot?: Colour;
  /** Colour of the lit tree crowns. */
  cap?: Colour;
  /** The ridge is the sum of two sine waves. These are their numbers of periods over the whole width. */
  swing?: readonly [number, number];
}
/** Hills that repeat every 1280 pixels. */
function ridge(
  height: number,
  at: number,
  seed: number,
  colour: string,
  { bump = 40, low = at + 150, end = low, foot, cap, swing = [2, 5] }: Ridge = {},
): Picture {
  // The seed feeds the dice and also shifts the phases of the two waves below, so another seed
  // moves the hills themselves as well as the irregular spacing.
  const rnd = dice(seed);
  // The bump width is rounded to a whole number of steps: 40 gives 32 steps of 40 pixels, 26 gives
  // 49 steps of about 26.1. A smooth ridge has no bump width and takes 80, hence 16 steps.
  const steps = Math.round(W / (bump || 80));
  const points = Array.from({ length: steps }, (_, i): Spot => {
    // The angle makes one full turn over the width. With whole numbers in `swing`, both waves are
    // back at their first value at x 1280, which lets the copies join; a fraction would leave a
    // step in the hills there.
    const angle = (i / steps) * 2 * Math.PI;
    // A point moves sideways by at most 0.22 of a step, so two neighbours stay at least 0.56 of a
    // step apart and keep their order. The first point stays at x 0, the seam. The wave shares 0.6
    // and 0.4 add up to 1, which keeps y within `height` of `at`.
    return [
      (i * W) / steps + (i ? (rnd.in(-0.22, 0.22) * W) / steps : 0),
      at + height * (Math.sin(angle * swing[0] + seed) * 0.6 + Math.sin(angle * swing[1] + seed * 3) * 0.4),
    ];
  });
  // The last point repeats the height of the first one at x 1280. It is added by hand because the
  // loop above stops one step short of the full width.
  const [, start] = around(points, 0);
  points.push([W, start]);
  const edges: Edge[] = [[0, start]];
  const caps: Contour[] = [];
  // `slice(1)` makes each entry the end of a piece, while `i` still counts from 0 and so is the
  // index in `points` of the piece's start.
  for (const [i, [toX, toY]] of points.slice(1).entries()) {
    const [x, y] = around(points, i);
    const wide = toX - x;
    const middleX = (x + toX) / 2;
    // The middle point of a piece is raised by 0.8 of its width to make a round crown, so wider
    // pieces also get higher crowns. With `bump` 0, it lies on the line between the two ends, and
    // the piece stays straight.
    const topY = (y + toY) / 2 - (bump ? wide * 0.8 : 0);
    edges.push([middleX, topY, toX, toY]);
    // One crown in three stays unlit (the pieces 1, 4, 7 and so on), which breaks up the row of
    // highlights.
    if (!cap || i % 3 === 1) continue;
    // The highlight starts and ends a fifth of the width in from the sides. Its y is that of the
    // straight line between the two ends at this place, raised by 0.2 of the width, so it follows
    // a sloping piece.
    const left: Spot = [x + wide * 0.2, y * 0.8 + toY * 0.2 - wide * 0.2];
    const right: Spot = [toX - wide * 0.2, toY * 0.8 + y * 0.2 - wide * 0.2];
    // One arc runs to the right and a lower one back to the left. Their middle points are 0.34 of
    // the width apart, which makes a crescent.
    caps.push(...closed(left, [middleX, topY + wide * 0.08, ...right], [middleX, topY + wide * 0.42, ...left]));
  }
  // The outline is closed along `end`, but the colour runs from the highest wave to `low`. A ridge
  // that ends before `low` is cut off in mid-gradient: with `at` -16 and `end` 80, the colour
  // `foot` would only be reached at y 134.
  return [
    path(closed(...edges, [W, end], [0, end]), fade(0, at - height, 0, low, [0, colour], [1, foot ?? colour])),
    cap ? path(caps, cap, { a: 0.6 }) : [],
  ];
}
/** A band of haze from `y` to `y + h`. `a` is its greatest opacity. */
const haze = (y: number, h: number, colour: string, a: number) =>
  path(rect(-320, y, 2 * W, h), fade(0, y, 0, y + h, [0, colour, 0], [0.6, colour, a], [1, colour, 0]));
/** The sun or a moon, with a halo of the radius `halo` and the opacity `a`. With `r` 0, there is only the halo. */
const disc = (x: number, y: number, r: number, colour: Colour, halo: number, a = 0.6) => [
  path(oval(x, y, halo), glow(x, y, halo, [0, colour, a], [0.35, colour, a * 0.45], [1, colour, 0])),
  r ? path(oval(x, y, r), colour) : [],
];
/**
 * Stars are small diamonds, spread over one half of the sky. They keep 10 pixels from its sides
 * and measure at most 2.2 from centre to corner, so none is cut or doubled at the seam. They lie
 * between the start of the sky's gradient and y -110, well above the horizon.
 */
const stars = (seed: number, count: number, colour = '#fff6d8') => {
  const rnd = dice(seed);
  return paths(
    Array.from({ length: count }, () => {
      const x = rnd.in(10, W - 10);
      const y = rnd.in(-420, -110);
      const size = rnd.in(0.9, 2.2);
      return poly(`${x - size} ${y}, ${x} ${y - size}, ${x + size} ${y}, ${x} ${y + size}`);
    }),
    colour,
    { a: 0.8 },
  );
};
/** Clouds, each given as "x y width". */
const clouds = (list: string, c: Colour, a = 0.7) =>
  each(list, (x, y, w) =>
    path(
      closed(
        [x - w, y],
        [x - w * 0.7, y - w * 0.16, x - w * 0.3, y - w * 0.12],
        [x, y - w * 0.3, x + w * 0.36, y - w * 0.1],
        [x + w * 0.8, y - w * 0.12, x + w, y],
      ),
      c,
      { a },
    ),
  );
/** A tree crown that is shaped like an umbrella, with moss hanging from it. */
function pad(x: number, y: number, rx: number, ry: number, [shade, base, light]: Ramp, rnd: Dice): Picture {
  // About one bump for every 34 pixels of width, but at least three, so that a small crown keeps
  // its lobed outline: `rx` 51 gives three bumps of 34 pixels, and `rx` 20 still gives three, of
  // about 13.
  const bumps = Math.max(3, Math.round(rx / 17));
  const wide = (2 * rx) / bumps;
  const left = x - rx;
  const top: Edge[] = [[left, y]];
  const moss: Edge[] = [];
  for (let i = 0; i < bumps; i++) {
    // Half a sine wave forms the dome. With three bumps, the middles reach 0.5, 1 and 0.5 of the
    // height, and the ends about 0.87, 0.87 and 0. The last end is thus back at `y`, where the
    // moss begins.
    const middle = Math.sin((Math.PI * (i + 0.5)) / bumps);
    const end = Math.sin((Math.PI * (i + 1)) / bumps);
    top.push([left + (i + 0.5) * wide, y - ry * middle - wide * 0.5, left + (i + 1) * wide, y - ry * end * 0.86]);
  }
  // The moss runs back from right to left, with two strands for a bump: a longer one, then a
  // shorter one. The last strand ends at the left corner, where `top` began, so the two lists
  // together form one closed outline.
  for (let i = bumps; i > 0; i--) {
    const right = left + i * wide;
    moss.push([right - wide * 0.25, y + ry * rnd.in(0.5, 1.1), right - wide * 0.5, y + ry * 0.2]);
    moss.push([right - wide * 0.8, y + ry * rnd.in(0.3, 0.7), right - wide, y]);
  }
  const cap = closed(
    [x - rx * 0.62, y - ry * 0.5],
    [x - rx * 0.3, y - ry * 1.15, x + rx * 0.05, y - ry * 1.05],
    [x + rx * 0.3, y - ry * 1.1, x + rx * 0.5, y - ry * 0.62],
    [x, y - ry * 0.3, x - rx * 0.62, y - ry * 0.5],
  );
  // The darkest shape goes first and includes the moss. The base colour covers the same dome but
  // closes with a shallow curve, so the strands below it remain in shade. The light patch lies on
  // top.
  return [
    path(closed(...top, ...moss), shade),
    path(closed(...top, [x, y + ry * 0.36, left, y]), base),
    path(cap, light, { a: 0.85 }),
  ];
}
/** A part of a tree's crown. All values are shares of the tree's height; `side` is the distance from the trunk. */
type Crown = readonly [height: number, side: number, size: number];
/**
 * The order matters, because later parts cover earlier ones: two side crowns first, then the large
 * one at the top. At a height of 200 and an odd seed, the first centre is 124 above the foot and
 * about 47 to the left: the trunk's bend adds 4.6, the side takes off 52.
 */
const CROWNS: readonly Crown[] = [
  [0.62, -0.26, 0.17],
  [0.76, 0.24, 0.2],
  [0.98, 0, 0.3],
];
/** A giant forest tree. `fruit` is the number of lanterns that hang from each part of its crown. */
function giant(
  x: number,
  y: number,
  h: number,
  ramp: Ramp,
  bark: Colour,
  seed: number,
  { fruit = 0, crowns = CROWNS } = {},
): Picture {
  // Lanterns and moss draw from the same dice, one crown after another. Changing `fruit` therefore
  // also changes the moss of the crowns.
  const rnd = dice(seed);
  const wide = h * 0.07;
  // An odd seed bends the tree to the right, an even one to the left. The side crowns are mirrored
  // with it, so a positive `side` in a crown means the side to which the trunk bends.
  const side = seed % 2 ? 1 : -1;
  /** Returns a point of the trunk, which bends to one side. `up` is its height, as a share of the tree's. */
  const trunkAt = (up: number): Spot => [x + side * h * 0.06 * up * up, y - h * up];
  // A root starts `foot` trunk widths beside the tree and 8 pixels below `y`, rises over a knee
  // and ends inside the trunk at 0.4 of the height. Because it ends in `trunkAt`, it follows the
  // trunk's bend.
  const root = (foot: number, knee: number, kneeUp: number) =>
    limb(
      [[x + foot * wide, y + 8], [x + knee * wide, y - h * kneeUp], trunkAt(0.4)],
      [wide * 0.5, wide, wide * 0.6],
      3,
    );
  const trunk = limb(
    [[x, y + 8], trunkAt(0.3), trunkAt(0.65), trunkAt(0.95)],
    [2.2, 1.3, 1, 0.7].map((k) => wide * k),
    3,
  );
  // Roots and trunk come first. For each crown, its branch and lanterns follow, and then the crown
  // itself, which hides the places where they are attached.
  const parts = [paths([root(-2.2, -0.6, 0.12), root(2.4, 0.7, 0.13), trunk], bark)];
  for (const [up, across, size] of crowns) {
    const [trunkX, cy] = trunkAt(up);
    const cx = trunkX + side * across * h;
    // A crown straight above the trunk needs no branch. Otherwise the branch leaves the trunk 0.13
    // of the height below the crown's centre and rises towards it.
    if (across) {
      const branch: Spot[] = [trunkAt(up - 0.13), [(trunkX + cx) / 2, cy + h * 0.05], [cx, cy - 2]];
      parts.push(path(limb(branch, [wide * 0.8, wide * 0.5, wide * 0.4], 3), bark));
    }
    // Lanterns hang within 0.7 of the crown's half width. In a tree of 250 with a crown of size
    // 0.3, that is up to 52.5 pixels to either side, on strings of 17.5 to 35. `fruit` counts for
    // each crown, so 2 gives six lanterns with the usual three.
    for (let i = 0; i < fruit; i++) {
      const lanternX = cx + rnd.in(-0.7, 0.7) * size * h;
      const lanternY = cy + h * rnd.in(0.07, 0.14);
      parts.push(
        stroke(line([lanternX, cy], [lanternX, lanternY]), bark, 1.2),
        path(oval(lanternX, lanternY, 8), LANTERN[1], { a: 0.28 }),
        path(oval(lanternX, lanternY, 3, 3.6), LANTERN[2]),
      );
    }
    parts.push(pad(cx, cy, size * h, size * h * 0.42, ramp, rnd));
  }
  return parts;
}
/** A fern whose tip is rolled up, to the right if `dir` is 1 and to the left if it is -1. */
const fern = (x: number, y: number, h: number, dir: number, [shade, base, light]: Ramp) => [
  paths(
    [0.16, 0.3, 0.44, 0.58].flatMap((up) => {
      // The leaves sit on the leaning stem: from 0.064 of the height beside `x` at the lowest pair
      // to 0.022 at the highest. They also get shorter upwards.
      const [stemX, stemY] = [x - dir * h * (0.08 - up * 0.1), y - h * up];
      // The angles for -1 are those for 1 mirrored at the vertical, that is 180 minus the angle:
      // at 0.3 of the height, 206 becomes -26, and -24 becomes 204. With -1, the two names have
      // therefore changed sides.
      const [left, right] = dir > 0 ? [200 + up * 20, -24] : [-20 - up * 20, 204];
      return [
        leaf(stemX, stemY, h * (0.24 - up * 0.16), h * 0.07, left),
        leaf(stemX, stemY, h * (0.2 - up * 0.14), h * 0.06, right),
      ];
    }),
    shade,
  ),
  path(limb(fernStem(x, y, h, dir), [h * 0.08, h * 0.065, h * 0.055, h * 0.045, h * 0.02], 3), base),
  stroke(
    curve(`${x - dir * h * 0.08} ${y - h * 0.1}, ${x - dir * h * 0.02} ${y - h * 0.45}, ${x} ${y - h * 0.8}`),
    light,
    h * 0.014,
    0.7,
  ),
];
/** The ancient tower in the distance. With `broken`, it ends before the curl. */
function tower(
  x: number,
  y: number,
  h: number,
  dir: number,
  [shade, base, light]: Ramp,
  { broken = false, lamp }: { broken?: boolean; lamp?: Colour } = {},
): Picture {
  // The centre and radius of the curl serve only the lamp. The points carry both the body and its
  // light side, so these two keep the same bend.
  const { pts, cx, cy, r } = towerShape(x, y, h, dir, broken);
  const widths = [0.23, 0.17, 0.14, 0.12, 0.1, 0.07, 0.05].map((share) => share * h);
  // Five lines across the stem, at fixed shares of the height. They are calculated here and not
  // taken from `pts`, so a change to the tower's shape does not move them.
  const joints = [0.1, 0.22, 0.34, 0.46, 0.58].flatMap((up) => {
    // The stem leans in two straight parts that meet at 0.32 of the height, where both formulas
    // give 0.1. At a height of 200, the lowest line lies 24 pixels off `x`, on the side away from
    // `dir`, and the highest 11.
    const middle = x - dir * h * (up < 0.32 ? 0.13 - up * 0.094 : 0.1 - (up - 0.32) * 0.171);
    const half = h * (0.076 - up * 0.05);
    return line([middle - half, y - h * up], [middle + half, y - h * up]);
  });
  // The same bend with 0.42 of the width, moved away from `dir`. A tower that curls to the right
  // is thus lit on its left.
  const lightSide = limb(
    pts.map(([px, py]): Spot => [px - dir * h * 0.03, py - h * 0.008]),
    widths.map((wide) => wide * 0.42),
    3,
  );
  return [
    path(limb(pts, widths, 3), base),
    path(lightSide, light, { a: 0.5 }),
    stroke(joints, shade, Math.max(1, h * 0.012), 0.4),
    lamp ? disc(cx, cy, r * 0.24, lamp, r * 1.1, 0.8) : [],
  ];
}
/** A table mountain: flat top, broken flanks, layers of stone. */
const mesa = (x: number, y: number, w: number, h: number, [shade, base, light]: Ramp, seed: number) => {
  // The dice set how far each flank stands out and, further down, how long the layers of stone
  // are. The flanks stay between 0.3 and 0.4 of the width, less than the 0.44 and 0.45 of the
  // outline's lower points, so the mountain narrows upwards.
  const rnd = dice(seed);
  const left = w * rnd.in(0.3, 0.38);
  const right = w * rnd.in(0.3, 0.4);
  const top = y - h;
  const outline = [
    [x - w / 2, y + 20],
    [x - w * 0.44, y - h * 0.35],
    [x - left, y - h * 0.42],
    [x - left * 0.92, top + 4],
    [x - left * 0.8, top],
    [x + right * 0.85, top],
    [x + right, top + 6],
    [x + right * 1.04, y - h * 0.5],
    [x + w * 0.45, y - h * 0.4],
    [x + w / 2, y + 20],
  ] as const;
  // The body reaches 20 below `y`, into what is drawn in front. The two layers of stone are thin
  // wedges that begin near the left flank and taper to a point at a random distance to the right.
  return [
    path(poly(outline, 4), fade(0, top, 0, y + 10, [0, base], [1, shade])),
    path(
      poly(
        [
          [x - left * 0.9, top + 1],
          [x + right * 0.95, top + 1],
          [x + right * 0.98, top + h * 0.09],
          [x - left * 0.93, top + h * 0.08],
        ],
        2,
      ),
      light,
    ),
    [0.26, 0.6].map((down) =>
      path(
        poly([
          [x - left * 0.95, top + h * down],
          [x + right * rnd.in(0.1, 0.6), top + h * down + 2],
          [x - left * 0.95, top + h * down + h * 0.035 + 2],
        ]),
        shade,
        { a: 0.7 },
      ),
    ),
  ];
};
/**
 * All measures are shares of the height, so one number scales the whole mushroom. The stem is
 * drawn first, so that the cap covers its upper end. The faint oval in the colour `spot` lies
 * between them and shows around the cap as a glow.
 */
const mushroom = (x: number, y: number, h: number, [shade, base, light]: Ramp, spot: Colour) => {
  const wide = h * 0.42;
  const top = y - h;
  return [
    path(
      closed(
        [x - h * 0.06, y + 6],
        [x - h * 0.02, y - h * 0.5, x - h * 0.05, top + h * 0.2],
        [x + h * 0.05, top + h * 0.2],
        [x + h * 0.03, y - h * 0.5, x + h * 0.08, y + 6],
      ),
      shade,
    ),
    path(oval(x, top + h * 0.26, wide * 1.15, h * 0.22), spot, { a: 0.16 }),
    path(
      closed(
        [x - wide, top + h * 0.26],
        [x - wide * 0.9, top - h * 0.04, x, top],
        [x + wide * 0.9, top - h * 0.04, x + wide, top + h * 0.26],
        [x, top + h * 0.16, x - wide, top + h * 0.26],
      ),
      base,
    ),
    path(
      closed(
        [x - wide * 0.7, top + h * 0.12],
        [x - wide * 0.4, top + h * 0.01, x + wide * 0.2, top + h * 0.03],
        [x - wide * 0.2, top + h * 0.08, x - wide * 0.7, top + h * 0.12],
      ),
      light,
    ),
    paths(
      [
        oval(x - wide * 0.5, top + h * 0.19, h * 0.024),
        oval(x + wide * 0.1, top + h * 0.13, h * 0.034),
        oval(x + wide * 0.55, top + h * 0.18, h * 0.022),
      ],
      spot,
    ),
  ];
};
/**
 * The stone has the same shape for every seed, scaled by `w` and `h`; the dice only reach the moss
 * of the green crown. That crown is wider than the pillar's top and drawn last, so it hides the
 * upper edge.
 */
const pillar = (x: number, y: number, w: number, h: number, [shade, base, light]: Ramp, seed: number, green: Ramp) => {
  const rnd = dice(seed);
  const top = y - h;
  return [
    path(
      poly(
        [
          [x - w * 0.62, y + 20],
          [x - w * 0.46, y - h * 0.4],
          [x - w * 0.5, y - h * 0.75],
          [x - w * 0.36, top + 4],
          [x + w * 0.3, top],
          [x + w * 0.5, y - h * 0.8],
          [x + w * 0.42, y - h * 0.45],
          [x + w * 0.66, y + 20],
        ],
        8,
      ),
      fade(0, top, 0, y + 10, [0, base], [1, shade]),
    ),
    path(
      poly(
        [
          [x - w * 0.34, top + h * 0.12],
          [x - w * 0.12, top + h * 0.1],
          [x - w * 0.18, y - h * 0.3],
          [x - w * 0.36, y - h * 0.36],
        ],
        3,
      ),
      light,
      { a: 0.5 },
    ),
    pad(x - w * 0.02, top + 7, w * 0.56, w * 0.24, green, rnd),
  ];
};
/** A dead tree. */
const snag = (x: number, y: number, h: number, colour: Colour, seed: number) => {
  // Only whether the seed is odd or even counts here, as no dice are thrown: 3 and 5 give the same
  // tree, and 4 its mirror image.
  const side = seed % 2 ? 1 : -1;
  return paths(
    [
      limb(
        [
          [x, y + 6],
          [x + side * h * 0.05, y - h * 0.4],
          [x - side * h * 0.02, y - h * 0.7],
          ...curl(x + side * h * 0.1, y - h * 0.84, h * 0.12, side > 0 ? 180 : 0, side * 1.1, 0.3),
        ],
        [h * 0.11, h * 0.07, h * 0.05, h * 0.035, h * 0.014],
        3,
      ),
      limb(
        [
          [x + side * h * 0.03, y - h * 0.42],
          [x - side * h * 0.14, y - h * 0.56],
          [x - side * h * 0.15, y - h * 0.7],
        ],
        [h * 0.05, h * 0.03, 1],
        3,
      ),
    ],
    colour,
  );
};
/** A tower that aliens have grown: it curls to one side and has glowing windows. */
const horn = (x: number, y: number, h: number, side: number, colour: Colour, glow: Colour) => [
  path(
    limb(
      [
        [x - side * h * 0.2, y],
        [x, -h * 0.4],
        [x + side * h * 0.06, -h * 0.78],
        ...curl(x + side * h * 0.22, -h * 0.9, h * 0.15, side > 0 ? 190 : -10, side * 0.8, 0.35),
      ],
      [0.4, 0.2, 0.15, 0.1, 0.03].map((wide) => wide * h),
      3,
    ),
    colour,
  ),
  [0.1, 0.28, 0.46].map((u, i) => path(oval(x + side * h * (i * 0.03 - 0.02), -h * u, h * 0.05, h * 0.036), glow)),
];
/** A stream of lava down a mountain: a glowing edge and a bright core. */
const lava = (line: string, widths: readonly number[]) => [
  path(limb(line, widths, 4), '#f08a4c'),
  path(
    limb(
      line,
      widths.map((w) => w * 0.5),
      4,
    ),
    '#ffc878',
  ),
];
/** The y where the sky's gradient begins; above it, the sky has its first colour. */
const SKY = -420;
/**
 * The gradient runs over 540 pixels, from y -420 to 120. A stop at 0.5 lies at y -150, and one at
 * 0.78 almost exactly at the horizon. The band that uses it ends at `HIDDEN`, about 0.93 of the
 * way, so the last colour is not quite reached.
 */
const sky = (stops: readonly Stop[]) => fade(0, SKY, 0, 120, ...stops);
/**
 * One landscape. Its place in `LANDS`, counted from 1, is its frame in both clips. `sky` needs at
 * least one stop, because the colour of the first one also fills the band above the gradient.
 */
interface Land {
  name: string;
  sky: readonly [Stop, ...Stop[]];
  /**
   * Takes no `foot`, unlike the other two: the haze and the hills are drawn over its lower part,
   * so it need not blend into the ground.
   */
  far: () => Picture;
  /** The haze between distant things and the hills. */
  haze: Parameters<typeof haze>;
  /**
   * `foot` is the first colour of `ground`. The ridge at the front has to end in it, or an edge
   * would show where the plain ground takes over.
   */
  hills: (foot: Colour) => Picture;
  /**
   * `foot` is the second colour of `ground`. The ridges end at y 90, ten pixels below the start of
   * the plain ground, so the two overlap.
   */
  near: (foot: Colour) => Picture;
  /** Colours of the plain ground that continues below the drawings `hills` and `near`. */
  ground: readonly [hills: Colour, near: Colour];
}

// In all landscapes, distant things are pale, and the brightest place is behind the fight.
const LANDS: readonly Land[] = [
  {
    name: 'morning jungle',
    sky: [
      [0, '#1f6f86'],
      [0.5, '#74c3ae'],
      [0.78, '#ffdf9c'],
      [1, '#fff3c4'],
    ],
    // Drawn from back to front. The first disc has no radius and is only the bright glow behind
    // the fight. The curved stroke crosses the pale disc at x 1010 and sticks out on both sides,
    // as a ring.
    far: () => [
      disc(700, -30, 0, '#fffbe0', 330, 0.95),
      disc(1010, -236, 40, '#ffeec4', 60, 0.2),
      stroke(line('936 -212, 980 -214 1020 -234, 1060 -256 1086 -262'), '#fff4cf', 4, 0.6),
      clouds('240 -170 90, 520 -240 60, 860 -130 70', '#fff6d6', 0.4),
      ridge(14, -16, 2, '#a8d6b4', { bump: 26, end: HIDDEN, foot: '#c8e4bc' }),
      tower(420, 6, 170, 1, ['#7fae9a', '#b4c9a4', '#e8dcb4'], { lamp: '#fff2b0' }),
      ridge(12, 14, 5, '#86c4ac', { bump: 32, end: HIDDEN, foot: '#b6dcb6', cap: '#b4dcae' }),
      giant(150, 40, 170, ['#5fa999', '#7cbfa4', '#aad6a4'], '#7aa894', 3),
      giant(820, 40, 150, ['#5fa999', '#7cbfa4', '#aad6a4'], '#7aa894', 4),
      giant(1130, 40, 190, ['#5fa999', '#7cbfa4', '#aad6a4'], '#7aa894', 5),
    ],
    haze: [-30, 110, '#fff3c4', 0.5],
    hills: (foot) => ridge(12, 48, 9, '#6bb39f', { bump: 40, foot, cap: '#96cfa0' }),
    near: (foot) => [
      giant(250, 20, 250, ['#37857f', '#4c9d8c', '#84c494'], '#5b8f82', 7, { fruit: 1 }),
      fern(560, 16, 120, 1, ['#3f8f86', '#52a48e', '#9ad29a']),
      giant(930, 20, 230, ['#37857f', '#4c9d8c', '#84c494'], '#5b8f82', 8, { fruit: 1 }),
      fern(1120, 16, 95, -1, ['#3f8f86', '#52a48e', '#9ad29a']),
      ridge(8, 6, 13, '#4a9a8c', { bump: 42, foot, cap: '#78bf94', low: 90 }),
    ],
    ground: ['#9ad0b0', '#2f7b7c'],
  },
  {
    name: 'evening terraces',
    sky: [
      [0, '#3d2f6e'],
      [0.42, '#a4537e'],
      [0.72, '#f58d62'],
      [1, '#ffd68a'],
    ],
    // The sun stands in the gap between the first two table mountains, whose feet leave x 375 to
    // 555 free. The mountains come after the clouds and cover them.
    far: () => [
      disc(430, -34, 58, '#fff0b4', 300, 0.8),
      clouds('180 -220 120, 760 -180 150, 1100 -262 90, 560 -120 90, 960 -96 110', '#ffb07c', 0.5),
      mesa(250, 20, 250, 120, ['#e0916c', '#c2748a', '#ffc48e'], 2),
      mesa(720, 20, 330, 170, ['#e0916c', '#bb6c88', '#ffc48e'], 5),
      mesa(1110, 20, 230, 100, ['#e0916c', '#c2748a', '#ffc48e'], 7),
    ],
    haze: [-40, 110, '#ffd68a', 0.6],
    // The bent limb is a stone arch: its widths mirror each other, from 40 at the feet to 16 at
    // the top. The tree has a single crown in place of the usual three, 0.42 of its height to
    // either side.
    hills: (foot) => [
      ridge(10, 26, 3, '#c87a70', { bump: 0, end: HIDDEN, foot: '#e7a176' }),
      path(limb([[452, 44], ...curl(520, 14, 62, 180, 0.5, 1), [588, 44]], [40, 24, 18, 16, 18, 24, 40], 3), '#b86a78'),
      giant(960, 44, 110, ['#9a5a72', '#b46a74', '#e89a7a'], '#8f5468', 3, { crowns: [[0.94, 0, 0.42]] }),
      ridge(12, 50, 8, '#b3676e', { bump: 0, foot }),
    ],
    // The larger arch has a second, thin limb along its upper edge as a light. The ridge comes
    // last, so that it covers the feet of everything standing here.
    near: (foot) => [
      mesa(180, 20, 300, 130, ['#b06a68', '#a45e66', '#e39c7a'], 9),
      giant(560, 18, 190, ['#8f5058', '#a86260', '#de906e'], '#8a4e58', 5, {
        crowns: [
          [0.72, 0.24, 0.22],
          [0.96, 0, 0.36],
        ],
      }),
      path(limb([[728, 40], ...curl(830, 4, 92, 180, 0.5, 1), [932, 40]], [60, 34, 26, 22, 26, 34, 60], 3), '#9c5864'),
      path(limb(curl(830, 2, 100, 205, 0.36, 1), [3, 7, 3], 3), '#de906e', { a: 0.8 }),
      fern(1060, 16, 110, -1, ['#8f5058', '#a86260', '#de906e']),
      fern(1110, 16, 70, 1, ['#8f5058', '#a86260', '#de906e']),
      ridge(10, 8, 4, '#95525f', { bump: 0, foot, low: 90 }),
    ],
    ground: ['#d08a70', '#6e3c58'],
  },
  {
    name: 'night mire',
    sky: [
      [0, '#0d1436'],
      [0.45, '#1c3a66'],
      [0.78, '#2f7a8c'],
      [1, '#6cc0a8'],
    ],
    // The stars come first, so that both moons cover them. The three ovals are spots on the larger
    // moon; moving that moon means moving them too, as they have their own coordinates.
    far: () => [
      stars(4, 70),
      disc(880, -210, 62, '#dff3e0', 170, 0.5),
      paths([oval(862, -222, 12), oval(900, -190, 17), oval(868, -180, 7)], '#b9dcd0'),
      disc(240, -276, 17, '#ffc9a0', 50, 0.4),
      ridge(14, -12, 6, '#3d8c94', { bump: 24, end: HIDDEN, foot: '#64b3a4' }),
      mushroom(330, 24, 150, ['#2c6a80', '#3a7f90', '#7cc8b0'], '#b8ffd8'),
      mushroom(410, 24, 90, ['#2c6a80', '#3a7f90', '#7cc8b0'], '#b8ffd8'),
      mushroom(1060, 24, 170, ['#2c6a80', '#3a7f90', '#7cc8b0'], '#b8ffd8'),
      giant(690, 34, 140, ['#245a74', '#2f6e84', '#5aa69c'], '#2a5f74', 5, { fruit: 2 }),
    ],
    haze: [-20, 100, '#a8f0cc', 0.4],
    hills: (foot) => ridge(10, 44, 9, '#2f7484', { bump: 36, foot, cap: '#4c9a98' }),
    // The small dots come after the trees and the ridge, so they float in front of both.
    near: (foot) => [
      mushroom(210, 16, 210, ['#2a5a74', '#37748c', '#63b8b4'], '#c8ffe0'),
      mushroom(300, 16, 110, ['#2a5a74', '#3a62a0', '#92b8ea'], '#e6f4ff'),
      giant(640, 18, 230, ['#24546e', '#2f6a84', '#3f8a90'], '#2a5c74', 6, { fruit: 2 }),
      mushroom(960, 16, 160, ['#2a5a74', '#3a62a0', '#92b8ea'], '#e6f4ff'),
      mushroom(1040, 16, 90, ['#2a5a74', '#37748c', '#63b8b4'], '#c8ffe0'),
      fern(1160, 16, 100, -1, ['#2a5a74', '#37748c', '#5aa8a8']),
      ridge(8, 8, 3, '#2a6076', { bump: 38, foot, cap: '#3d8490', low: 90 }),
      each('110 -30, 420 -70, 540 -20, 780 -60, 880 -24, 1120 -90', (x, y) => path(oval(x, y, 2.4), SAP[1])),
    ],
    ground: ['#54a39a', '#183c58'],
  },
  {
    name: 'burning quake land',
    sky: [
      [0, '#2a1a3a'],
      [0.4, '#6a2f4a'],
      [0.74, '#c8553f'],
      [1, '#ffb45c'],
    ],
    // The order builds the volcano: glow, mountain, two streams of lava, then the crater, which
    // covers their upper ends, and smoke above it. The second stream thins out to a width of 1 and
    // ends halfway down the slope.
    far: () => [
      clouds('200 -250 170, 560 -210 210, 980 -260 190, 1090 -170 130, 330 -150 130', '#4a2744', 0.75),
      disc(640, -130, 0, '#ffd27a', 220, 0.7),
      path(
        poly('340 30, 470 -50, 575 -150, 606 -142, 646 -152, 700 -144, 800 -44, 950 30', 8),
        fade(0, -150, 0, 20, [0, '#7c3a4c'], [1, '#c26a50']),
      ),
      lava('640 -144, 628 -108, 652 -70, 634 -32, 644 22', [30, 18, 20, 12, 14]),
      lava('668 -143, 686 -112, 712 -78, 718 -40', [14, 9, 8, 1]),
      path(closed('586 -147, 616 -156 646 -152, 676 -152 696 -144, 640 -128 586 -147'), '#ffc878'),
      clouds('640 -168 70, 676 -196 100, 730 -230 130', '#7a4054', 0.9),
      tower(180, 30, 150, 1, ['#7c3c4c', '#96505a', '#d88a64'], { broken: true }),
      tower(1080, 30, 120, -1, ['#7c3c4c', '#96505a', '#d88a64'], { broken: true }),
    ],
    haze: [-30, 110, '#ffb45c', 0.5],
    // A ridge without bumps has 16 points, so a wave of 8 periods puts neighbouring points by
    // turns above and below. With seed 7, this adds about 4.7 pixels up or down and makes the
    // ground jagged.
    hills: (foot) => ridge(14, 36, 7, '#a04c4c', { bump: 0, foot, swing: [3, 8] }),
    // The two glowing cracks follow the ridge in the list, because they lie on its surface. The
    // dead trees have an odd and an even seed and so lean to opposite sides.
    near: (foot) => [
      tower(250, 20, 230, 1, ['#7c3f4a', '#924c50', '#cc7a58'], { broken: true }),
      snag(480, 16, 170, '#86454c', 3),
      path(poly('690 26, 716 -70, 760 -104, 790 -88, 838 26', 4), '#8c484e'),
      path(poly('722 -64, 760 -100, 786 -85, 772 -74, 752 -84', 2), '#cc7a58'),
      snag(930, 16, 130, '#86454c', 4),
      tower(1110, 20, 170, -1, ['#7c3f4a', '#924c50', '#cc7a58'], { broken: true }),
      ridge(12, 8, 5, '#7e3d48', { bump: 0, foot, swing: [4, 9], low: 90 }),
      paths(
        [
          closed('380 14, 420 22, 410 30, 470 44, 462 52, 400 38, 408 28'),
          closed('860 16, 896 26, 884 36, 930 52, 916 54, 868 38'),
        ],
        '#ff9a4a',
      ),
    ],
    ground: ['#d07a50', '#4c2440'],
  },
  {
    name: 'white noon pillars',
    sky: [
      [0, '#5fb4c8'],
      [0.5, '#a9e0d4'],
      [0.8, '#e4f6dc'],
      [1, '#fbffe6'],
    ],
    // Each group of three numbers is the x, width and height of a pillar; all stand at y 30. The
    // position in the list gives the seed, so the moss differs from one pillar to the next.
    far: () => [
      disc(520, -300, 26, '#ffffff', 170, 0.7),
      clouds('260 -200 120, 700 -240 90, 1050 -190 130', '#ffffff', 0.7),
      numbers<[x: number, w: number, h: number]>(
        '130 60 190, 330 46 130, 610 70 220, 780 44 120, 1010 64 200, 1160 42 110',
      ).map(([x, w, h], i) =>
        pillar(x, 30, w, h, ['#c8e8d8', '#a6cfc8', '#dff0dc'], i + 2, ['#8cc4ac', '#a2d2b0', '#cfe8b8']),
      ),
    ],
    haze: [-70, 130, '#fbffe6', 0.8],
    hills: (foot) => ridge(12, 40, 4, '#a6d8c0', { bump: 34, foot, cap: '#c8e8b8' }),
    near: (foot) => [
      pillar(200, 20, 110, 250, ['#8cc4b8', '#7db0b0', '#c0dcc4'], 3, ['#56a08c', '#6fb692', '#b0d896']),
      giant(520, 18, 170, ['#56a08c', '#6fb692', '#b0d896'], '#7ba89c', 4),
      pillar(860, 20, 86, 200, ['#8cc4b8', '#7db0b0', '#c0dcc4'], 8, ['#56a08c', '#6fb692', '#b0d896']),
      fern(1040, 16, 110, 1, ['#56a08c', '#6fb692', '#b0d896']),
      ridge(8, 8, 11, '#68b096', { bump: 40, foot, cap: '#9ad09c', low: 90 }),
    ],
    ground: ['#cbeacb', '#46948a'],
  },
  {
    name: 'the hive',
    sky: [
      [0, '#0f2a3c'],
      [0.42, '#1f5458'],
      [0.75, '#6fa36a'],
      [1, '#e6ee9c'],
    ],
    // `horn` measures its height from y 0, and its `y` moves only the foot. With a height of 160,
    // the curl is centred at y -144, whatever the foot. The third number is the side to which it
    // curls.
    far: () => [
      stars(9, 30, '#e0ffd0'),
      disc(300, -60, 0, '#eaffa0', 260, 0.7),
      disc(960, -230, 34, '#c6f53e', 110, 0.45),
      clouds('640 -220 130, 180 -250 90', '#2b5f5c', 0.7),
      each('180 160 1, 470 110 -1, 760 200 1, 1120 150 -1', (x, h, side) => horn(x, 40, h, side, '#7f9a8e', '#dcf58a')),
    ],
    haze: [-30, 110, '#e4f09c', 0.5],
    hills: (foot) => ridge(14, 36, 7, '#5c8f78', { bump: 30, foot, cap: '#86b488' }),
    // The feet stand at y 24 and the ridge is drawn last, across them. These horns are darker than
    // the distant ones, which sets the two rows apart.
    near: (foot) => [
      each('230 250 1, 640 170 -1, 980 230 -1', (x, h, side) => horn(x, 24, h, side, '#4a6670', '#c6f53e')),
      snag(450, 16, 110, '#3f5a66', 5),
      fern(1180, 16, 90, -1, ['#355662', '#4a6670', '#7fae94']),
      ridge(8, 8, 12, '#3a6468', { bump: 36, foot, cap: '#5a8c7c', low: 90 }),
    ],
    ground: ['#a9c48c', '#1f4350'],
  },
];

// Places a drawing of 1280 pixels twice, side by side. The first copy is one pixel wider, so that no gap shows between
// them.
const twice = (half: string, on: number) => [
  clip(half, { on, at: place(960, 0) }),
  clip(half, { on, at: place(-320, 0, 0, 1281 / 1280, 1) }),
];
/** A plain band across the whole width of the clip, on frame `on`. `from` and `to` are its upper and lower y. */
const band = (from: number, to: number, colour: Fill, on: number) =>
  art(path(rect(-320, from, 2 * W, to - from), colour), { on });
// Each landscape is a frame, counted from 1, with its layers from back to front. The upper band
// reaches one pixel into the gradient, so that no gap shows. The haze is one piece across both
// halves, between the distant things and the hills that cover its lower part.
symbol('ParallaxFG2', {
  frames: LANDS.length,
  cells: true,
  layers: LANDS.map((l, i) => [
    band(UP, SKY + 1, l.sky[0][1], i + 1),
    band(HIDDEN, DOWN, l.ground[0], i + 1),
    band(SKY, HIDDEN, sky(l.sky), i + 1),
    twice(sprite({ layers: [art(l.far())] }), i + 1),
    art(haze(...l.haze), { on: i + 1 }),
    twice(sprite({ layers: [art(l.hills(l.ground[0]))] }), i + 1),
  ]),
});
// Built from the same list as the far clip, so the frame numbers of the two agree. There is no sky
// here: above the trees and ground, the far clip remains visible. The plain ground comes first,
// and the ridge overlaps its upper edge in the same colour.
symbol('ParallaxFG1', {
  frames: LANDS.length,
  cells: true,
  layers: LANDS.map((l, i) => [
    band(HIDDEN, DOWN, l.ground[1], i + 1),
    twice(sprite({ layers: [art(l.near(l.ground[1]))] }), i + 1),
  ]),
});
