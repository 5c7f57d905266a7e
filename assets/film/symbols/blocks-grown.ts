// Drawings of plants and hanging things: leaf crowns, branches and bridges to walk on, creepers on blocks, and plants
// and signs behind and in front of the fight.
import {
  type Colour,
  type Contour,
  closed,
  curl,
  curve,
  type Dice,
  dice,
  type Edge,
  each,
  INK,
  ink,
  type Look,
  leaf,
  limb,
  line,
  mix,
  numbers,
  oval,
  type Picture,
  type Points,
  path,
  paths,
  poly,
  put,
  type Ramp,
  rect,
  type Spot,
  stroke,
} from '../kit/draw';
import { LAGOON, LANTERN, METAL, MOSS, PAPER, SAP, SIGNAL, SPRIG, STONE, VENOM, WOOD } from '../kit/palette';
import { radians } from '../matrix';
import { BARK, boxes, CANE, deep, LEAVES, ROCK, STRAW } from './blocks-kit';

/** A tile of a tree's crown. Open sides are rounded leaves; the others continue into the neighbouring tile. */
export function crown(open = '', seed = 1, { fruit = false } = {}) {
  // The dice are drawn in a fixed order: the open sides, then the cushions, then the highlights at
  // the top. Another draw in between shifts the later ones, so it changes how a tile looks for a
  // given seed. The same seed also gives other cushions when `open` differs.
  const rnd = dice(seed);
  /** Returns the distance of a side from the tile's centre. Leaves reach a little beyond an open side. */
  const reach = (side: string, inside: number) => (open.includes(side) ? inside : 20.4);
  // An open side lies nearer to the centre to leave room for its leaves. With `open` "L", left is
  // -15.6 and right is 20.4.
  const [left, right] = [-reach('L', 15.6), reach('R', 15.6)];
  const [top, bottom] = [-reach('T', 15.4), reach('B', 14.6)];
  // clockwise: each side with its two ends and its outward direction
  const sides = [
    ['T', [left, top], [right, top], [0, -1]],
    ['R', [right, top], [right, bottom], [1, 0]],
    ['B', [right, bottom], [left, bottom], [0, 1]],
    ['L', [left, bottom], [left, top], [-1, 0]],
  ] as const;
  // The outline of the whole tile, for the fill. An entry is a corner, or a bend point followed by
  // an end point. Where an entry starts isn't stored, because it is the end of the entry before.
  const edges: Edge[] = [[left, top]];
  // The outlines of the open sides alone. They are kept apart from `edges` so that no ink is drawn
  // along a seam between two tiles.
  const rim: Contour[] = [];
  // The order of the sides matters, because each one starts at the corner where the last one
  // ended. In another order the fill would cross itself.
  for (const [side, from, to, [outX, outY]] of sides) {
    // A closed side is one straight edge and draws no dice.
    if (!open.includes(side)) {
      edges.push(to);
      continue;
    }
    const leaves: Edge[] = [];
    let [x, y]: Spot = from;
    for (const t of [1 / 3, 2 / 3, 1]) {
      // The joints between two leaves are pulled in by up to 1.6 pixels. The last leaf has no
      // dent, because it must end exactly at the corner where the next side begins.
      const dent = t < 1 ? rnd.in(0, 1.6) : 0;
      // For example, an open top between two closed sides runs from x -20.4 to 20.4 at y -15.4.
      // Its first leaf ends at x -6.8, and a dent of 1 lowers that end to y -14.4.
      const endX = from[0] + (to[0] - from[0]) * t - outX * dent;
      const endY = from[1] + (to[1] - from[1]) * t - outY * dent;
      // How far the leaf's bend point lies outside the middle between its two ends.
      const long = rnd.in(6.4, 8.4);
      leaves.push([(x + endX) / 2 + outX * long, (y + endY) / 2 + outY * long, endX, endY]);
      // The next leaf starts at the dented end, not at the undented side, so the outline has no
      // gaps.
      [x, y] = [endX, endY];
    }
    edges.push(...leaves);
    // `from` has to be given here, since the leaves hold just their bend and end points.
    rim.push(...line(from, ...leaves));
  }
  // three cushions of leaves in each tile, each with a lit top and a dark foot
  const cushion = (x: number, y: number, w: number, h: number) =>
    closed(
      [x - w, y],
      [x - w * 1.05, y - h * 0.9, x - w * 0.42, y - h * 0.8],
      [x - w * 0.1, y - h * 1.5, x + w * 0.36, y - h * 0.86],
      [x + w * 1.05, y - h * 0.95, x + w, y],
      [x + w * 0.5, y + h * 0.36, x + w * 0.3, y - h * 0.06],
      [x, y + h * 0.42, x - w * 0.34, y - h * 0.04],
      [x - w * 0.6, y + h * 0.34, x - w, y],
    );
  // Each spot is the x, y, half width and height of a cushion. They are rolled once and kept,
  // because the dark foot, the lit body and the highlight of a cushion must use the same numbers
  // to stay aligned.
  const spots = each(
    '-8 -5 8.6 7, 8.4 3 8.4 7, -7 14 8 6.4',
    (x, y, w, h) => [x + rnd.in(-1.6, 1.6), y + rnd.in(-1.6, 1.6), w * rnd.in(0.9, 1.08), h] as const,
  );
  // From back to front. The ink comes after the cushions, so they can't hide it, and the fruit
  // lies over everything. Parts whose condition is false add nothing.
  return [
    path(closed(...edges), LEAVES[1]),
    spots.map(([x, y, w, h]) => path(cushion(x, y + 2.6, w * 1.04, h), LEAVES[0])),
    spots.map((p) => path(cushion(...p), mix(LEAVES[1], LEAVES[2], 0.36))),
    spots.map(([x, y, w, h]) => path(leaf(x - w * 0.5, y - h * 0.62, w * 1.1, 3, -4), LEAVES[2])),
    open.includes('T') && [-9, 1, 10].map((x) => path(oval(x + rnd.in(-1, 1), -14.4, 5, 2.4), LEAVES[2])),
    stroke(rim, INK, 1.8),
    fruit && [
      stroke(line('2 4, 2 9'), INK, 1.2),
      path(oval(2, 13, 4.2, 4.8), LANTERN[1], ink()),
      path(oval(1.4, 11.6, 1.8, 1.5), LANTERN[2]),
    ],
  ];
}

/** Where a thin platform begins and ends. */
interface Span {
  /**
   * Both x are relative to the middle of the cell. `platform` sets them to 17 pixels from it where
   * the platform ends, and to 23 where it continues, so that neighbours overlap.
   */
  left: number;
  right: number;
  /** True if the platform ends on this side, instead of continuing in the next cell. */
  endsLeft: boolean;
  endsRight: boolean;
  /**
   * Fresh dice for each drawing, so the order of draws inside one kind doesn't affect another.
   */
  rnd: Dice;
}
/** Thin platforms for units to walk on, from y -20 to -3. */
const PLATFORMS = {
  // An end tapers to 3 pixels, from y -16 to -13, while a side that continues is 11.6 high, from
  // -18.6 to -7. The dice move just the bend points of the lower edge. The heights at the sides
  // stay fixed, so branches with different seeds still meet.
  branch({ left, right, endsLeft, endsRight, rnd }: Span): Picture {
    const body = closed(
      [left, endsLeft ? -16 : -18.6],
      [-8, -19.6, 0, -18.4],
      [8, -17.8, right, endsRight ? -16 : -18.6],
      [right, endsRight ? -13 : -7],
      [8, -6 + rnd.in(-1, 1.4), 0, -7.4],
      [-8, -8 + rnd.in(-1, 2), left, endsLeft ? -13 : -7],
    );
    const sprig = (x: number, y: number, a: number, k: number) => leaf(x, y, 12 * k, 6.4 * k, a);
    // Two or three leaves hang below. A roll of 0.3 gives 2 + 0, a roll of 0.7 gives 2 + 1. The
    // roll for the number comes before those for the leaves' places, angles and sizes.
    const leaves = numbers<[x: number, y: number, turn: number]>('-9 -8 110, 3 -8 65, 12 -9 100')
      .slice(0, 2 + Math.floor(rnd() * 2))
      .map(([x, y, turn]) => sprig(x + rnd.in(-2, 2), y, turn + rnd.in(-14, 14), rnd.in(0.8, 1.05)));
    // Three leaves that cover a tapered end. The angles are for the left end; `180 - a` mirrors
    // them for the right one, so 128 (down to the left) becomes 52 (down to the right).
    const end = (x: number) =>
      [178, 128, 80].map((a) =>
        path(leaf(x * 0.56, -13.4, a === 80 ? 10 : 11, 6.4, x < 0 ? a : 180 - a), LEAVES[a === 128 ? 2 : 1], ink(1.3)),
      );
    // The hanging leaves come first, so the branch covers their feet. The leaves at the ends come
    // last, to hide the taper.
    return [
      paths(leaves, LEAVES[1], ink(1.3)),
      path(body, BARK[1], ink(1.8)),
      path(
        closed(
          `${left} -17.6, -8 -18.6 0 -17.4, 8 -16.8 ${right} -17.6, ${right} -15, 8 -14.4 0 -15, -8 -16 ${left} -15`,
        ),
        BARK[2],
      ),
      paths([leaf(-14, -10, 14, 1.6, 2), leaf(3, -10.4, 12, 1.5, -3)], BARK[0]),
      endsLeft && end(left),
      endsRight && end(right),
    ];
  },
  // Two strands that seem twisted: in the middle the lower one rises to y -14 while the upper one
  // sinks to -12 and lies over it. It uses no dice, so the seed makes no difference.
  vine: ({ left, right }: Span): Picture => [
    path(limb(`${left} -10, -10 -8, 0 -14, 10 -8, ${right} -10`, [8, 7, 8, 7, 8], 4), MOSS[0], ink(1.6)),
    path(limb(`${left} -15, -10 -15.6, 0 -12, 10 -15.6, ${right} -15`, [7, 8, 7, 8, 7], 4), MOSS[1], ink(1.6)),
    stroke([...line([left, -17], [-10, -18.6, -3, -15.6]), ...line([4, -15.6], [10, -18.6, right, -17])], MOSS[2], 2),
    paths([leaf(-4, -7, 10, 5.4, 70), leaf(9, -6, 9, 5, 110)], SPRIG[1], ink(1.2)),
  ],
  // Two canes, one above the other. The dark box behind them shows through the gap from y -12.6 to
  // -11.8 and serves as their shadow. The straw ties are drawn last and cover both.
  cane({ left, right, rnd }: Span): Picture {
    // 46 when the platform continues on both sides, 40 when it ends on one, and 34 when it ends on
    // both.
    const w = right - left;
    return [
      path(boxes(`${left} -19 ${w} 13.6`), deep(CANE[0]), ink(1.8)),
      path(boxes(`${left} -18.6 ${w} 6, ${left} -11.8 ${w} 5.8`), CANE[1]),
      path(boxes(`${left} -18.4 ${w} 2.2, ${left} -11.4 ${w} 1.8`), CANE[2]),
      path(boxes(`${-3 + rnd.in(-3, 3)} -19 1.6 6.4, ${8 + rnd.in(-3, 3)} -12 1.6 6, -14 -12 1.6 6`), CANE[0]),
      path(boxes('-11 -19.6 4 14.8, 8 -19.6 4 14.8'), STRAW[1], ink(1)),
    ];
  },
  // Just the rope follows `left` and `right`; the slats have fixed places. The rope is at y -9.6
  // on both sides, so it meets the rope of the next cell.
  rope({ left, right, rnd }: Span): Picture {
    // Five slats in steps of 8 pixels. Each is 6.8 wide, which leaves gaps of 1.2. The dice tilt
    // nothing; they shift a slat up or down by at most 0.3.
    const slats = [-19.4, -11.4, -3.4, 4.6, 12.6].map((x) => [x, -18.8 + rnd.in(-0.3, 0.3), 6.8, 6.6] as const);
    const rope = line([left, -9.6], [-10, -7.2, 0, -9.6], [10, -7.2, right, -9.6]);
    // The rope runs behind the slats. The short straw ties, one for each slat, are drawn over
    // them, so the slats look bound to it.
    return [
      stroke(rope, INK, 4.4),
      stroke(rope, STRAW[1], 2),
      path(boxes(slats), WOOD[1], ink(1.5)),
      path(boxes(slats.map(([x, y, a]) => [x + 0.4, y + 0.4, a - 0.8, 2])), WOOD[2]),
      slats.map(([x]) => path(closed([x + 2.4, -12.6], [x + 4.4, -12.6], [x + 4.4, -8.4], [x + 2.4, -8.4]), STRAW[1])),
    ];
  },
  // A board on a narrower beam, which is set in by a pixel at both ends. The two dark joints lie
  // between x -12 and -4 and between 6 and 12, so they can't meet whatever the dice give.
  plank({ left, right, rnd }: Span): Picture {
    const w = right - left;
    return [
      path(boxes(`${left + 1} -11 ${w - 2} 5`), WOOD[0], ink(1.6)),
      path(boxes(`${left} -19 ${w} 7.6`), WOOD[1], ink(1.8)),
      path(boxes(`${left} -18.4 ${w} 2.6`), WOOD[2]),
      path(boxes(`${-7 + rnd.in(-5, 3)} -18.6 1.4 7, ${9 + rnd.in(-3, 3)} -18.6 1.4 7`), deep(WOOD[0])),
      path(boxes('-15 -10.6 5 5.4, 10 -10.6 5 5.4'), METAL[1], ink(1)),
    ];
  },
};
/**
 * Taken from the object, so a drawing added to `PLATFORMS` becomes a valid name and joins
 * `PLATFORM_KINDS` without further changes.
 */
type Platform = keyof typeof PLATFORMS;
/**
 * In the order in which the drawings are declared. The cast is needed because `Object.keys`
 * returns plain strings.
 */
export const PLATFORM_KINDS = Object.keys(PLATFORMS) as Platform[];
/** Draws a thin platform. `ends` has an L or R for each side on which it ends. */
export function platform(name: Platform, ends: string, seed: number): Picture {
  // "LR" is a platform that stands alone, and an empty string is one that continues on both sides.
  // With "L" it runs from -17 to 23.
  const [endsLeft, endsRight] = [ends.includes('L'), ends.includes('R')];
  return PLATFORMS[name]({
    left: endsLeft ? -17 : -23,
    right: endsRight ? 17 : 23,
    endsLeft,
    endsRight,
    rnd: dice(seed),
  });
}
/**
 * `x` moves the lantern sideways; its height is fixed. The wooden cap comes last, because it hides
 * where the cord meets the glass.
 */
export const hungLantern = (x = 0) => [
  stroke(line([x, -7], [x, -2]), INK, 1.6),
  path(oval(x, 4, 13), LANTERN[1], { a: 0.18 }),
  path(oval(x, 4, 5, 5.8), LANTERN[1], ink(1.5)),
  path(oval(x, 2.4, 2.6, 2), LANTERN[2]),
  path(rect(x - 3, -3, 6, 2.4, 1), WOOD[1], ink(1)),
];

// ---------- creepers, drawn over the block in the same cell ----------
/**
 * Several leaves. Each is given as "x y turn size": the point from which it grows, its angle in degrees (0: right, 90:
 * down), and optionally its size.
 */
const leavesAt = (list: string, colour: Colour, look?: Look) =>
  numbers<[x: number, y: number, turn: number, size?: number]>(list).map(([x, y, turn, size = 1]) =>
    path(leaf(x, y, 10 * size, 5.6 * size, turn), colour, look),
  );
/**
 * The ink is 2 pixels wider than the stem, which leaves an outline of 1 pixel on both sides.
 */
const stem = (p: Points, w = 2.6, c = MOSS[0]) => [stroke(curve(p), INK, w + 2), stroke(curve(p), c, w)];
/**
 * The petals are drawn twice. Neighbours overlap, so the first round leaves ink lines across them;
 * the second round, smaller and without ink, covers those lines and keeps the outer outline.
 */
const flower = (x: number, y: number, k: number, [a, b]: readonly [petals: Colour, heart: Colour]) => [
  [0, 72, 144, 216, 288].map((t) =>
    path(oval(x + Math.cos(radians(t)) * 3 * k, y + Math.sin(radians(t)) * 3 * k, 2.5 * k), a, ink(1.1)),
  ),
  [0, 72, 144, 216, 288].map((t) =>
    path(oval(x + Math.cos(radians(t)) * 3 * k, y + Math.sin(radians(t)) * 3 * k, 2 * k), a),
  ),
  path(oval(x, y, 2 * k), b),
];
const bloom = ['#ff7fa6', LANTERN[1]] as const;
const star = ['#fff6e0', SIGNAL[1]] as const;
/**
 * The stems start or end at 21 pixels from the middle where they should seem to go on in the next
 * cell. Each entry is a function that builds its picture when called, and none takes a seed, so a
 * creeper looks the same everywhere.
 */
export const VINES = {
  // ivy that hangs from the top edge
  hang: () => [
    stem('-8 -21, -11 -8, -5 2, -9 11'),
    stem('6 -21, 9 -12, 5 -3'),
    leavesAt(
      '-10 -13 150, -9 -8 20, -7 -1 160, -6 3 30, -9 10 80 1.1, 8 -13 30, 7 -8 150, 5 -4 80 1.1',
      SPRIG[1],
      ink(1.2),
    ),
  ],
  // The hem is inked as an open line. The fill is then closed along y -13.6 and covers the inner
  // half of that ink.
  drape: () => {
    // tufts that continue the turf above them, so they have no upper outline
    const hem = numbers<Edge>('-18 -10, -15 -1 -12.4 -8, -8 9 -3.6 -7, 0 1 4 -7, 9 6 12.4 -8, 15.6 -2 18 -10');
    return [
      stroke(line(...hem), INK, 2.8),
      path(closed(...hem, [16, -13.6], [-16, -13.6]), MOSS[1]),
      leavesAt('-11 -9 80 0.8, 6 -8 95 0.8', MOSS[0]),
    ];
  },
  // Climbs from the left edge to the top edge. The thinner shoot starts at (-13, -9), which is a
  // point of the main stem, so it looks like a branch.
  corner: () => [
    stem('-21 -6, -13 -9, -8 -14, -6 -21'),
    stem('-13 -9, -6 -5, 0 -9', 2),
    leavesAt('-17 -8 120, -12 -10 60, -8 -15 10, -15 -9 -110 0.9, -1 -8 -20 0.9, -6 -5 70', SPRIG[1], ink(1.2)),
  ],
  // The stem enters and leaves at y 12, so several of these in a row form one creeper. `flowers`
  // does the same at y -14.
  creep: () => [
    stem('-21 12, -8 9, 0 13, 11 8, 21 12'),
    leavesAt('-15 11 -70, -7 10 -120, -2 12 -60, 6 10 -110, 13 9 -50, 2 12 70 0.8, -11 10 80 0.8', SPRIG[1], ink(1.2)),
  ],
  wind: () => [
    stem([[-4, 21], [-9, 10], [2, 2], [8, -7], ...curl(2, -9, 7, 10, -1.3, 0.2)], 3, MOSS[1]),
    leavesAt('-7 12 170, -6 8 10, 3 1 60, 6 -4 -10, -1 4 200', SPRIG[1], ink(1.2)),
  ],
  flowers: () => [
    stem('-21 -14, -10 -11, 2 -15, 12 -10, 21 -14'),
    leavesAt('-15 -12 80, -4 -12 110, 8 -12 70, 16 -12 100 0.8', SPRIG[1], ink(1.2)),
    flower(-10, -10, 1.2, bloom),
    flower(3, -12, 1, bloom),
    flower(13, -8, 1.15, bloom),
  ],
  // The bell's top overlaps the end of the stem by 2 pixels to hide the joint.
  bell: () => [
    stem('2 -21, -2 -10, 3 -2'),
    leavesAt('0 -14 160, 0 -9 20, 1 -5 150 0.8', SPRIG[1], ink(1.2)),
    path(closed('3 -4, -5 0 -4 9, -1 7, 3 10, 7 7, 10 9, 11 0 3 -4'), VENOM[2], ink(1.4)),
    path(closed('3 -4, -1 -1 -1 4, 3 5, 5 3, 6 -1 3 -4'), '#ffc6e4'),
    path(oval(3, 11, 1.5), LANTERN[1]),
  ],
  // Each is given as "x y k": a point on the cap's flat underside, and its scale. With k 1 at x
  // -12, the cap spans -20 to -2. The pale rim below keeps its height of 2.2 at any scale.
  shelf: () =>
    each('-12 8 1, -4 0 0.8, -14 -7 0.7', (x, y, k) => [
      path(
        closed([x - 8 * k, y], [x - 7 * k, y - 8 * k, x + 2 * k, y - 7 * k], [x + 10 * k, y - 6 * k, x + 10 * k, y]),
        SIGNAL[1],
        ink(1.4),
      ),
      path(
        closed(
          [x - 6 * k, y - 2.4 * k],
          [x - 4 * k, y - 7 * k, x + 2 * k, y - 6 * k],
          [x + 5 * k, y - 6 * k, x + 6 * k, y - 4 * k],
        ),
        SIGNAL[2],
      ),
      path(rect(x - 6 * k, y, 14 * k, 2.2, 1), PAPER[2], ink(1)),
    ]),
  moss: () => [
    path(
      closed('-17 -2, -20 -12 -10 -13, -4 -20 4 -15, 13 -18 15 -9, 20 -2 12 2, 10 10 3 6, -3 12 -8 5, -16 7 -17 -2'),
      MOSS[1],
    ),
    path(closed('-14 -6, -14 -12 -8 -11, -3 -17 4 -13, 11 -15 12 -8, 4 -10 -1 -7, -8 -9 -14 -6'), MOSS[2]),
    paths([oval(-8, 0, 1.6), oval(4, 1, 1.8), oval(9, -4, 1.3)], MOSS[0]),
  ],
  // The third line is a side root: it starts at (-6, -8), the second point of the first one, and
  // is thinner. The light line on each lies 0.8 pixels left of its middle.
  root: () =>
    (
      [
        [
          [-9, -21],
          [-6, -8],
          [-12, 4],
          [-9, 21],
        ],
        [
          [4, -21],
          [2, -10],
          [8, 2],
          [6, 13],
          [10, 21],
        ],
        [
          [-6, -8],
          [0, 0],
          [2, 9],
        ],
      ] as const
    ).map((p, i) => [
      stem(p, i === 2 ? 2.4 : 4, BARK[1]),
      stroke(curve(p.map(([x, y]) => [x - 0.8, y])), BARK[2], 1.2),
    ]),
  // The curl starts at 180 degrees on a circle of radius 8 around (8, -9), which is at (0, -9).
  // The point before it, (0, -6), lies just below, so the stem runs into the curl without a kink.
  // Keep them together when you move either.
  venom: () => [
    stem([[-14, 21], [-10, 8], [-3, 3], [0, -6], ...curl(8, -9, 8, 180, 1.2, 0.3)], 3.4, VENOM[1]),
    stem('-2 3, 8 6, 13 13', 3, VENOM[1]),
    leavesAt('-12 12 -20 0.8, -7 5 -110 0.8, 8 6 -60 0.8', VENOM[2], ink(1.2)),
    path(oval(14, 14, 3), SAP[1], ink(1.2)),
  ],
  eyes: () => [
    path(closed('-16 -21, -18 -6 -10 -4, -8 4 -2 0, 4 6 8 -2, 16 -4 15 -21'), VENOM[0], ink(1.6)),
    path(closed('-13 -21, -14 -11 -8 -10, 0 -6 8 -10, 13 -12 12 -21'), VENOM[1]),
    paths([oval(-6, -8, 3.2, 2.8), oval(2, -6, 2.3, 2), oval(8, -9, 1.6, 1.4)], SAP[1], ink(1.2)),
  ],
  // Each midrib starts at the foot of its leaf and is one shade lighter than it.
  bigleaf: () => [
    path(leaf(-4, -16, 33, 15, 60, 2), SPRIG[0], ink(1.5)),
    path(leaf(4, -17, 28, 13, 115, -2), SPRIG[1], ink(1.5)),
    stroke(line('4 -17, -1 -5 -7 7'), SPRIG[2], 1.6),
    stroke(line('-4 -16, 3 -3 11 10'), SPRIG[1], 1.6),
  ],
  // The cord sags to y -12 in the middle, so the middle flag hangs from -12 and the outer two from
  // -13.4.
  paper: () => [
    stroke(line('-21 -16, 0 -8 21 -16'), INK, 2),
    (
      [
        [-13, SIGNAL],
        [-1, LANTERN],
        [11, LAGOON],
      ] as const
    ).map(([x, c], i) => [
      path(
        poly([
          [x - 4, -14 + (i === 1 ? 2 : 0.6)],
          [x + 4, -14 + (i === 1 ? 2 : 0.6)],
          [x + 4, -3],
          [x, 1],
          [x - 4, -3],
        ]),
        c[1],
        ink(1.3),
      ),
      path(rect(x - 3.3, -12.4, 6.6, 2.4), c[2]),
    ]),
  ],
};

// ---------- plants and things that stand on the ground (y 20) ----------
const dark: Ramp = ['#0d2a3e', '#15475a', '#2d7f72'];
/**
 * A fan of `n` blades with their feet between x -15 and 15. `n` must be at least 2, because the
 * spacing divides by n - 1. The seed is given by the caller, so a plant looks the same each time.
 */
const tuft = (seed: number, n: number, h: number, c: readonly [back: Colour, front: Colour], o?: Look) => {
  const rnd = dice(seed);
  // Blades lean outwards by 9 degrees per step from the middle. With n 7, the first stands at x
  // -15 with an angle of -117, the last at 15 with -63; then the dice shift them a little.
  const b = Array.from({ length: n }, (_, i) =>
    leaf(
      -15 + (i * 30) / (n - 1) + rnd.in(-2, 2),
      21.4,
      h * rnd.in(0.7, 1.1),
      4.6,
      -90 + (i - (n - 1) / 2) * 9 + rnd.in(-12, 12),
    ),
  );
  // Every other blade goes to the back. With n 7, three are behind and four in front.
  return [
    paths(
      b.filter((_, i) => i % 2),
      c[0],
      o,
    ),
    paths(
      b.filter((_, i) => !(i % 2)),
      c[1],
      o,
    ),
  ];
};
/**
 * `art` is drawn last, so a sign covers the top of its post.
 */
const post = (art: Picture): Picture => [
  path(rect(-2.6, -2, 5.2, 24, 1), WOOD[1], ink(1.6)),
  path(rect(-1.8, 0, 1.6, 20), WOOD[2]),
  art,
];
/**
 * `k` scales about the ground at y 20, but the foot stays at 21, so even a small mushroom is sunk
 * by a pixel. The stalk ends `k` pixels above the cap's lower edge, where the cap hides it.
 */
const mushroom = (x: number, k: number, c: Ramp) => [
  path(
    closed([x - 2.4 * k, 21], [x - 1.8 * k, 20 - 9 * k], [x + 1.8 * k, 20 - 9 * k], [x + 2.4 * k, 21]),
    PAPER[2],
    ink(1.3),
  ),
  path(
    closed(
      [x - 7.6 * k, 20 - 8 * k],
      [x - 7 * k, 20 - 17 * k, x, 20 - 17 * k],
      [x + 7 * k, 20 - 17 * k, x + 7.6 * k, 20 - 8 * k],
    ),
    c[1],
    ink(1.5),
  ),
  path(
    closed([x - 5 * k, 20 - 11 * k], [x - 4 * k, 20 - 16 * k, x + 2 * k, 20 - 15.4 * k], [x + k, 20 - 12.6 * k]),
    c[2],
  ),
];
/**
 * `x` and `y` are the middle of the flat foot, and `r` is half the width. The top is 1.1 `r` above
 * the foot.
 */
const pebble = (x: number, y: number, r: number) => [
  path(
    poly(
      [
        [x - r, y],
        [x - r * 0.7, y - r * 0.8],
        [x + r * 0.1, y - r * 1.1],
        [x + r * 0.9, y - r * 0.6],
        [x + r, y],
      ],
      1.6,
    ),
    ROCK[1],
    ink(1.5),
  ),
  path(
    poly(
      [
        [x - r * 0.6, y - r * 0.6],
        [x, y - r * 0.95],
        [x + r * 0.6, y - r * 0.5],
        [x, y - r * 0.42],
      ],
      1,
    ),
    ROCK[2],
  ),
];
/**
 * Feet lie a little below y 20, so that plants seem to grow out of the ground and not to stand on
 * it.
 */
export const PLANTS = {
  arrow: () =>
    post([
      path(poly('-17 -17, 8 -17, 18 -8, 8 1, -17 1', 1.4), WOOD[2], ink(1.8)),
      path(poly('-17 -3, 10 -3, 8 1, -17 1'), WOOD[1]),
      path(poly('-11 -10, 1 -10, 1 -13.4, 9 -8, 1 -2.6, 1 -6, -11 -6'), INK),
    ]),
  beware: () =>
    post([
      path(poly('0 -20, 17 3, -17 3', 3), LANTERN[1], ink(2)),
      path(poly('-17 3, -14 -1, 14 -1, 17 3', 2), LANTERN[0]),
      paths([oval(-4, -4.6, 3.2, 3), oval(3.6, -5.4, 2.3), oval(8, -4, 1.3)], VENOM[0]),
    ]),
  // The glow is drawn over the post and tints its upper part. The globe and the collar below it
  // then hide the post's end.
  lamp: () => [
    path(rect(-2, -6, 4, 28, 1), WOOD[1], ink(1.6)),
    path(oval(0, -10, 17), LANTERN[1], { a: 0.16 }),
    path(oval(0, -9, 7.6, 8.4), LANTERN[1], ink(1.7)),
    path(oval(0, -5, 6, 3.4), LANTERN[0]),
    path(oval(-1, -12, 3.6, 2.8), LANTERN[2]),
    path(rect(-4, -19.4, 8, 3, 1), WOOD[1], ink(1.3)),
    path(rect(-3, -1.6, 6, 2.6, 1), WOOD[1], ink(1.2)),
  ],
  // The leaves come first, so the stalk covers their feet. As in `venom`, the curl has to start
  // near the point before it: here at (-3, -8), after (-2, -4).
  curler: () => [
    leavesAt('-6 14 205 1.1, -5 8 210, -3 2 215 0.9, -5 13 -30 1.1, -3 7 -35, -1 1 -35 0.9', SPRIG[0], ink(1.3)),
    path(
      limb([[-7, 22], [-4, 8], [-2, -4], ...curl(6, -8, 9, 180, 1.5, 0.16)], [6, 5, 4.6, 4.4, 4, 3, 1.6], 4),
      SPRIG[1],
      ink(1.6),
    ),
    stroke(curve('-6 16, -3.6 4, -1.8 -5, 1 -13'), SPRIG[2], 1.3),
  ],
  bush: () => [
    path(closed('-18 21, -22 10 -14 8, -14 -2 -5 0, 0 -8 7 -2, 16 -3 15 7, 22 11 18 21'), LEAVES[1], ink(1.7)),
    path(closed('-13 8, -12 1 -5 3, 0 -4 7 1, 12 0 13 6, 5 4 0 7, -7 4 -13 8'), LEAVES[2]),
    leavesAt('-9 17 -120 0.8, -8 17 -60 0.8, 6 16 -120 0.8, 7 16 -60 0.8', LEAVES[0]),
    paths([oval(-2, 12, 2), oval(11, 12, 1.7)], SIGNAL[1], ink(1)),
  ],
  boulder: () => [
    pebble(4, 21, 13),
    pebble(-11, 21, 7),
    path(closed('-4 11, 0 5 7 7, 12 8 13 12, 8 11 6 14, 2 10 -4 11'), MOSS[1]),
  ],
  grass: () => tuft(3, 7, 13, [MOSS[0], MOSS[1]], ink(1.1)),
  tall: () => [tuft(8, 7, 20, [MOSS[0], MOSS[1]], ink(1.1)), path(leaf(2, 21, 21, 4, -84), MOSS[2], ink(1.1))],
  // Pairs of leaves mirrored about the vertical, from the lowest at the back to the upright one in
  // front, each layer a shade lighter.
  broad: () => [
    leavesAt('0 21 190 1.5, 0 21 -10 1.5', SPRIG[0], ink(1.4)),
    leavesAt('-1 21 225 1.7, 1 21 -45 1.7', SPRIG[1], ink(1.4)),
    path(leaf(0, 21, 18, 8, -90), SPRIG[2], ink(1.4)),
  ],
  mushrooms: () => [mushroom(8, 0.62, LAGOON), mushroom(-5, 0.95, SIGNAL)],
  // The smallest comes last, because it overlaps both others and should lie in front.
  pebbles: () => [pebble(-10, 21, 6), pebble(8, 21, 8), pebble(-1, 21, 3.6)],
  // The cut face is centred on the trunk's right edge, x 13, and its height of 12.6 equals the
  // trunk's. Change them together.
  log: () => [
    path(rect(-18, 9, 31, 12.6, 4), BARK[1], ink(1.7)),
    path(rect(-16, 10.4, 26, 2.6, 1), BARK[2]),
    path(oval(13, 15.3, 4.4, 6.3), STONE[2], ink(1.7)),
    stroke(curve(curl(13, 15.3, 2.8, 0, 1.3, 0.2)), BARK[1], 1.2),
    path(closed('-14 10, -12 5 -6 7, -2 5 1 10, -3 13 -7 11, -11 14 -14 10'), MOSS[1], ink(1)),
  ],
  // Both stalks are inked before either is coloured. The flowers then cover their tips.
  bloom: () => [
    tuft(5, 5, 11, [MOSS[0], MOSS[1]], ink(1.1)),
    stroke([...line('-7 20, -8 10'), ...line('6 20, 7 7')], INK, 3),
    stroke([...line('-7 20, -8 10'), ...line('6 20, 7 7')], MOSS[1], 1.4),
    flower(-8, 9, 1.2, star),
    flower(7, 6, 1.4, bloom),
  ],
  reeds: () => [
    leavesAt('-8 21 -100 2, 0 21 -86 2.2, 8 21 -78 1.8', MOSS[1], ink(1.1)),
    stroke([...line('-3 20, -5 -2'), ...line('5 20, 7 3')], INK, 3.2),
    stroke([...line('-3 20, -5 -2'), ...line('5 20, 7 3')], MOSS[2], 1.4),
    paths([rect(-7, -9, 4, 10, 2), rect(5, -4, 4, 9, 2)], BARK[1], ink(1.3)),
  ],
  // plants in front of everything: dark, without an outline
  near1: () => [
    paths([leaf(-20, 23, 44, 10, -58, 3), leaf(-20, 23, 40, 9, -84, -2)], dark[0]),
    paths([leaf(-20, 23, 40, 10, -30, 4), leaf(-6, 23, 22, 7, -100)], dark[1]),
    stroke(line('-20 23, -2 12 12 4'), dark[2], 1.2, 0.7),
  ],
  // `near1` mirrored. Reading `PLANTS` here works because the function runs after the object has
  // been built.
  near2: () => put(PLANTS.near1(), 0, 0, 0, -1, 1),
  // Without a look, `tuft` draws no outline.
  near3: () => tuft(11, 8, 25, [dark[0], dark[1]]),
  near4: () => [
    path(
      limb([[-4, 24], [-2, 8], [-1, -2], ...curl(7, -5, 8.4, 180, 1.5, 0.16)], [6, 5, 4.6, 4.4, 4, 3, 1.6], 4),
      dark[1],
    ),
    tuft(4, 6, 15, [dark[0], dark[0]]),
  ],
  // Hangs from the top of the cell, as `near6` does, whereas the first four grow from the ground.
  near5: () =>
    path(closed('-21 -21, 21 -21, 21 -12, 16 2 12 -9, 8 10 3 -7, -2 3 -6 -9, -11 14 -15 -8, -18 -2 -21 -12'), dark[0]),
  near6: () => [
    paths([leaf(-14, -22, 38, 10, 62, 3), leaf(14, -22, 36, 10, 116, -3)], dark[0]),
    paths([leaf(-2, -22, 34, 9, 88, 2), leaf(-16, -22, 22, 7, 96)], dark[1]),
    stroke(line('-2 -22, 0 -6 -1 8'), dark[2], 1.2, 0.7),
  ],
};
