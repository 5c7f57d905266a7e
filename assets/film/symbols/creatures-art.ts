// Drawings of bosses, larger creatures, nests and props, in parts that creatures.ts moves.
// Unless a comment says otherwise, everything faces right and stands on y 20.

import { DEEP, eye, GLOWS, stalkerParts, type Weapon } from '../kit/alien';
import {
  curl,
  curve,
  each,
  edged,
  fuse,
  glow,
  INK,
  leaf,
  limb,
  line,
  mix,
  move,
  oval,
  type Picture,
  type Point,
  path,
  paths,
  poly,
  put,
  type Ramp,
  rect,
  round,
  soft,
  solid,
  stroke,
  tinge,
} from '../kit/draw';
import { ENAMEL, GEAR, LANTERN, MOSS, PAPER, SIGNAL, SPRIG, STONE, VENOM, WOOD } from '../kit/palette';
import { radians } from '../matrix';

/**
 * Starts one step along VENOM: its first two colours are VENOM's second and third, and only the
 * last is new. PALE parts therefore share two colours with the VENOM parts beside them, and a
 * change to VENOM shifts both. It must stay above jaw, maw, worm and the other constants, because
 * their drawings are built while the module loads.
 */
const PALE: Ramp = [VENOM[1], VENOM[2], '#ffd3e6'];
const tooth = (x: number, y: number, len: number, angle: number) => ({
  d: leaf(x, y, len, len * 0.36, angle, 0, 0.2),
  fill: '#fff0d8',
});
/** Draws closed eyelids. */
export const shut = (eyes: readonly (readonly [x: number, y: number, r: number])[], ink: number): Picture =>
  eyes.map(([x, y, r]) => [
    path(oval(x, y, r * 1.3), VENOM[1], { line: INK, w: ink }),
    stroke(
      curve([
        [x - r, y + 1],
        [x, y + r * 0.7],
        [x + r, y + 1],
      ]),
      INK,
      ink + 0.4,
    ),
  ]);
/**
 * Returns four ovals inside each other, listed from back to front, since a later shape covers an
 * earlier one. The radii are fractions of the outer oval, so the opening keeps its look at each
 * size: with 9.4 by 12, the rings are 7.52 by 9.6, 5.26 by 6.72 and 2.82 by 3.6. The innermost is
 * raised by 12% of ry, here 1.44. The list is left unfused so that the caller can spread it into a
 * fuse together with teeth.
 */
const glowing = (cx: number, cy: number, rx: number, ry: number, g: Ramp) => [
  { d: oval(cx, cy, rx, ry), fill: DEEP[0] },
  path(oval(cx, cy, rx * 0.8, ry * 0.8), g[0]),
  path(oval(cx, cy, rx * 0.56, ry * 0.56), g[1]),
  path(oval(cx, cy - ry * 0.12, rx * 0.3, ry * 0.3), g[2]),
];

// ---------- the snapper: a bud of claws in the ground, a gunner inside (40 x 40) ----------
export const snapper = (kind: Weapon) => {
  // The weapon only changes the colours, never the shapes. Of the four parts, the claw's spot, the
  // core's two leaves and the gunner's three eyes take their colours from g, while the lip is
  // identical for each kind.
  const g = GLOWS[kind];
  return {
    /** One claw of the bud with its hinge at 0, 0. The other claw is the same drawing, mirrored. */
    claw: fuse([
      solid(limb('0 0, 8.6 -9, 8.6 -21, -5 -33', [8, 15, 11, 0.8], 7), VENOM, 0.3, 0.74),
      stroke(curve('4 -1, 10 -9, 9.6 -17, 5.6 -23'), DEEP[0], 1.6),
      path(oval(10.4, -11, 1.8), g[1]),
    ]),
    /** The snapper's glowing inside, visible between its closed claws. */
    core: fuse([
      { d: oval(0, 7, 11, 13), fill: DEEP[0] },
      path(leaf(0, 17, 24, 5, -90, 0, 0.5), g[0]),
      path(leaf(0, 14, 17, 2.6, -90, 0, 0.5), g[1]),
    ]),
    gunner: fuse([
      solid(limb('0 17, -3 11, -1 2', [12, 9, 10]), DEEP, 0.2, 0.8),
      solid(soft('-13 -6, -10 -17, 2 -21, 13 -14, 13 -3, 2 4, -9 3'), VENOM, 0.34, 0.72),
      ...eye(7, -10, 4.2, g),
      ...eye(-1, -13, 2.8, g),
      ...eye(-7, -12, 1.7, g),
    ]),
    lip: fuse([solid(poly('-19 20 2, -15 12 4, 0 13.6 4, 15 12 4, 19 20 2'), DEEP, 0.3, 0.9)]),
  };
};

// ---------- the trumpeter: a plant whose flower shoots (30 x 50) ----------
export const trumpet = (g: Ramp) => {
  // Half the height of the flower's mouth. The bell's last width is m * 2.1 = 19.74, slightly more
  // than the dark oval's full height of 18.8, which leaves a thin rim of about 0.5 above and
  // below. The two glowing ovals shrink with it, to 6.96 and 3.76. The horizontal radii 4.6, 3.2
  // and 1.7 are fixed, so a different m changes how round the opening looks.
  const m = 9.4;
  return fuse([
    solid(leaf(9, -3, 21, 9, -128), PALE),
    solid(leaf(7, -1, 20, 9, -162), VENOM, 0.2, 0.7),
    solid(leaf(9, 3, 18, 8, 140), DEEP),
    solid(limb('-9 1, -1 0, 8 0, 17 0', [8, 15, 15, m * 2.1], 6), VENOM, 0.3, 0.74),
    { d: oval(17.4, 0, 4.6, m), fill: DEEP[0] },
    path(oval(18, 0, 3.2, m * 0.74), g[1]),
    path(oval(18.6, 0, 1.7, m * 0.4), g[2]),
    ...eye(6, -3, 3.9, g),
    ...eye(-2.2, -2.6, 2.3, g),
  ]);
};
/**
 * The two ground leaves mirror each other about x 0: the angles -168 and -12 are reflections, and
 * the bend has to change its sign with them, from 3 to -3. The stalk bulges to the left and
 * returns to x 1 at its top, y -10. The foot comes last, so that it covers the roots of the leaves
 * and the lower end of the stalk. Only the two spots on the stalk depend on g.
 */
export const stem = (g: Ramp) =>
  fuse([
    solid(leaf(0, 18.6, 25, 9, -168, 3), DEEP, 0.3, 0.8),
    solid(leaf(0, 18.6, 25, 9, -12, -3), DEEP, 0.3, 0.8),
    solid(limb('1 17, -8 9, -7 -1, 1 -10', [10, 8, 6.6, 6.6]), VENOM, 0.1, 0.95),
    path(oval(-6.4, 0.6, 1.7), g[1]),
    path(oval(-6.6, 7.4, 2), g[1]),
    solid(poly('-9 20 2, -6 14 3, 6 14 3, 9 20 2'), DEEP, 0.3, 0.9),
  ]);

// ---------- the nest: armour in front, an open door behind (40 x 40) ----------
export const nest = (kind: Weapon) => {
  // Only the door and the lid use these colours: the door for its glowing rings, the lid for the
  // line across it. The hive looks the same for each weapon.
  const g = GLOWS[kind];
  // Places one armour plate. The outline is drawn around its own 0, 0, then scaled by s and
  // shifted to x, y. For plate(12, 3, 0.94, PALE), the points from x -9 to 13 end up at about 3.5
  // to 24.2, and those from y -13 to 16 at about -9.2 to 18. In the hive, a later plate overlaps
  // the earlier ones, so the order of the calls decides which edges show.
  const plate = (x: number, y: number, s: number, ramp: Ramp) =>
    edged(move(soft('-9 12, -8 -8, 2 -13, 13 -4, 12 13, 2 16'), x, y, 0, s), ramp, 0.36, 0.76);
  // The door and the lid use the same oval, centred on -12.6, 5 with radii 9.4 and 12, so a lid
  // put at the door's position closes it exactly. All four teeth are rooted just inside that oval,
  // the upper two pointing down and the lower two up. Change the oval in both parts together. In
  // creatures.ts, the nests' gun point at -12, 0 and their hint at -13, 5 also lie within it.
  return {
    hive: fuse([
      solid(limb('-12 13, -21 13, -26 19.4', [9, 6, 1]), DEEP),
      solid(limb('12 13, 21 13, 26 19.4', [9, 6, 1]), DEEP),
      solid(soft('-21 21, -23 2, -14 -16, 3 -22, 19 -12, 22 8, 20 20.6'), VENOM, 0.28, 0.72),
      solid(leaf(2, -16, 15, 6, -52), PALE),
      plate(3, -6, 0.92, VENOM),
      plate(12, 3, 0.94, PALE),
      plate(7, 11, 0.7, VENOM),
    ]),
    door: fuse(
      [
        ...glowing(-12.6, 5, 9.4, 12, g),
        tooth(-18, -3.4, 6, 60),
        tooth(-11, -6, 6.4, 92),
        tooth(-19, 13, 5.6, -46),
        tooth(-11, 16, 6, -88),
      ],
      1.3,
    ),
    lid: fuse(
      [solid(oval(-12.6, 5, 9.4, 12), DEEP, 0.3, 0.8), stroke(curve('-20 4, -16 7, -9 7, -5.4 4'), g[1], 1.8)],
      1.3,
    ),
  };
};

// ---------- the brood egg, 150 x 150: its window is its weak spot ----------
const EGG: Ramp = [VENOM[0], mix(VENOM[1], VENOM[0], 0.25), mix(VENOM[2], VENOM[1], 0.25)];
/**
 * The parts share one coordinate system, except the embryo, which is centred on 0, 0 and has to be
 * moved to the window's centre at 0, -68. The gun point and the hint in creatures.ts are fixed
 * numbers near that centre, so they don't follow if the window moves. Each petal uses its angle
 * twice, for its place on an ellipse of 32 by 37 and for its direction, so it points outwards. The
 * dark oval of 37 by 42 is painted afterwards and hides the petals' roots.
 */
export const egg = (kind: Weapon) => {
  // Colours the shell's three spots, the window and the embryo. The window's gradient names each
  // colour at two stops, g[2] at 0 and 0.5, g[1] at 0.53 and 0.8, g[0] at 0.83 and 1, which gives
  // flat bands with narrow transitions instead of one smooth blend. The embryo's body mixes g[0]
  // with DEEP[0], so that it stands out as a shadow but keeps the weapon's hue.
  const g = GLOWS[kind];
  // The outline's foot runs from x -86 to 48 at y 20. Its points reach from x -104 to 66, so the
  // egg's middle is near x -19 and the window at x 0 sits to the right of it. The mound of the
  // claws part is wider, from -108 to 80, and covers this foot when it is drawn in front.
  const shell = soft('48 20, 66 -30, 54 -92, 4 -132, -58 -146, -100 -110, -104 -50, -86 20');
  // Draws a dark groove down the shell. The calls pass four points each, one for each width, so a
  // seam is thin at both ends and thickest, at 6, at its third point, in the lower half of the
  // egg. The colour is also the first one of EGG, so the grooves match the shell's own ramp.
  const seam = (...p: Point[]) => path(limb(p, [1, 5, 6, 1]), VENOM[0]);
  return {
    shell: fuse(
      [
        solid(shell, EGG, 0.22, 0.78),
        path(soft('-58 -122, -82 -106, -90 -76, -78 -78, -66 -100'), '#ffc2e4'),
        seam([-36, -138], [-60, -96], [-64, -50], [-56, 6]),
        seam([20, -118], [46, -84], [52, -40], [46, 6]),
        seam([-90, -88], [-92, -50], [-84, -20], [-80, 6]),
        ...each('-75 -62 5, -74 -38 4, -71 -18 3.2', (x, y, r) => path(oval(x, y, r), g[1])),
      ],
      2.2,
    ),
    window: fuse(
      [
        ...[-150, -110, -70, -30, 20, 160].map((a) =>
          solid(leaf(Math.cos(radians(a)) * 32, -68 + Math.sin(radians(a)) * 37, 19, 11, a, 0, 0.3), PALE, 0.3, 0.8),
        ),
        { d: oval(0, -68, 37, 42), fill: DEEP[0] },
        path(
          oval(0, -68, 30, 35),
          glow(0, -62, 36, [0, g[2]], [0.5, g[2]], [0.53, g[1]], [0.8, g[1]], [0.83, g[0]], [1, g[0]]),
        ),
      ],
      2,
    ),
    /** The embryo inside the egg: a shadow on the egg's bright window, centred on 0, 0. */
    embryo: [
      paths(
        [
          limb('-2 -5, -9 2, -7 10, 1 13, 8 10, 7 5', [10, 11, 9, 7, 4.4, 1]),
          oval(2.6, -5.4, 8.6, 7.8),
          leaf(8, -3, 9, 5, 34, -1),
          leaf(-7, -1, 12, 6, 214, 2),
        ],
        mix(g[0], DEEP[0], 0.78),
      ),
      path(oval(5, -6, 3.6), g[2]),
      path(oval(6, -5.6, 1.5), DEEP[0]),
      paths([oval(-0.6, -8.6, 1.7), oval(-4.4, -7.6, 1.1)], g[2]),
    ],
    shine: path(soft('-21 -84, -8 -98, 1 -97, -9 -86, -18 -72'), '#ffffff', { a: 0.8 }),
    claws: fuse(
      [
        solid(limb('-82 8, -100 -6, -105 -34, -88 -56', [24, 19, 12, 0.8]), DEEP, 0.2, 0.8),
        solid(limb('-30 8, -44 -4, -47 -20, -36 -36', [22, 17, 10, 0.8]), VENOM, 0.25, 0.75),
        solid(limb('52 8, 72 -6, 72 -30, 54 -48', [24, 19, 12, 0.8]), VENOM, 0.25, 0.75),
        solid(limb('8 8, 22 -2, 25 -14, 16 -25', [20, 14, 8, 0.8]), VENOM, 0.25, 0.75),
        solid(poly('-108 20 4, -94 2 12, -60 8 14, -20 3 14, 20 8 14, 60 1 12, 80 20 4'), DEEP, 0.3, 0.9),
      ],
      2,
    ),
  };
};

// ---------- boss 1, the great maw: 100 wide, 140 high ----------
const G1 = GLOWS.bomb;
/** A jaw with its hinge at 0, 0 and its teeth below. The lower jaw is the same drawing, mirrored. */
const jaw = (ramp: Ramp, eyes: boolean) =>
  fuse(
    [
      ...(eyes
        ? [tooth(22, 4, 15, 84), tooth(38, 5, 17, 92), tooth(54, 0, 13, 106)]
        : [tooth(30, 4, 15, 88), tooth(47, 3, 15, 98)]),
      solid(soft('-15 4, -17 -18, 2 -36, 34 -37, 60 -18, 63 2, 46 8, 20 6'), ramp, 0.34, 0.74),
      stroke(curve('2 1, 24 2, 46 2, 58 -3'), DEEP[0], 2),
      ...(eyes
        ? [...eye(45, -16, 7, G1), ...eye(29, -22, 5, G1), ...eye(16, -22, 3.5, G1), ...eye(6, -19, 2.4, G1)]
        : []),
    ],
    2,
  );
/**
 * The jaws, the throat and the crown share the hinge at 0, 0, so they can be put at one point and
 * the jaws turned around it. The trunk stands on y 20 instead, and its stalk ends at -6, -80, the
 * same point as BIGPLANT's gun in creatures.ts. The lower jaw has the worm jaw's ramp in reverse,
 * because mirroring turns the shading upside down too. The lids repeat the centres and radii of
 * eyes in jaw, so both lists must change together; shut widens a radius of 7 to 9.1 to cover its
 * eye.
 */
export const maw = {
  upper: jaw(PALE, true),
  lower: jaw([VENOM[1], DEEP[1], DEEP[0]], false),
  /** The soft throat, which is the boss's weak spot. */
  throat: fuse(
    [
      {
        d: soft('-14 -14, 12 -24, 44 -18, 50 0, 44 18, 12 24, -14 14'),
        fill: DEEP[0],
      },
      path(oval(24, 0, 22, 17), G1[0]),
      path(oval(27, 0, 16, 12.6), G1[1]),
      path(oval(30, -1, 9, 7), G1[2]),
    ],
    2,
  ),
  /** Petals behind the head, around the hinge of the jaws. They make the head look like a flower. */
  crown: fuse(
    (
      [
        [150, 34, DEEP],
        [-72, 44, DEEP],
        [-176, 42, VENOM],
        [-96, 52, VENOM],
        [-150, 52, VENOM],
        [-122, 56, VENOM],
      ] as const
    ).map(([a, l, r]) => edged(leaf(4, 0, l + 8, 22, a, 0, 0.6), r, 0.3, 0.8)),
    2,
  ),
  trunk: fuse(
    [
      solid(leaf(-20, 15, 50, 17, -172, 4), DEEP, 0.3, 0.8),
      solid(leaf(-12, 15, 52, 17, -8, -4), DEEP, 0.3, 0.8),
      solid(
        limb(
          curl(27, -32, 13, 120, 1.2, 0.25)
            .reverse()
            .concat([
              [15, -3],
              [-4, 6],
            ]),
          [2, 5, 7, 8, 9],
        ),
        VENOM,
        0.2,
        0.8,
      ),
      solid(limb('-18 12, -22 0, -35 -18, -38 -44, -20 -68, -6 -80', [46, 42, 30, 27, 25, 24]), VENOM, 0.08, 0.96),
      ...each('-31 -2 1, -38 -25 0.9, -34 -48 0.8', (x, y, s) =>
        stroke(
          curve([
            [x - 14 * s, y - 3],
            [x, y + 6],
            [x + 14 * s, y - 2],
          ]),
          VENOM[0],
          2.4,
        ),
      ),
      tooth(-47, -8, 13, -158),
      tooth(-52, -32, 13, -170),
      tooth(-44, -55, 12, -150),
      ...each('-24 9 4.4, -27 -12 3.8, -29 -33 3.2, -21 -54 2.7', (x, y, r) => path(oval(x, y, r), G1[1])),
      solid(poly('-54 20 3, -42 4 10, -18 9 10, 4 3 10, 30 20 3'), DEEP, 0.3, 0.9),
    ],
    2,
  ),
  /** Closed eyelids, drawn on the closed jaws while the boss sleeps. */
  lids: shut(
    [
      [45, -16, 7],
      [29, -22, 5],
      [16, -22, 3.5],
    ],
    1.6,
  ),
};

// ---------- boss 2, the worm: a neck of rings, a head like a hook ----------
export const worm = {
  ring: fuse(
    [
      solid(limb('-22 2, -32 -5, -37 -16', [13, 8, 0.8]), PALE),
      { d: oval(0, 0, 27, 19), fill: null },
      solid(oval(0, 0, 27, 19), VENOM, 0.3, 0.7),
      path(soft('8 -15, 24 -11, 26 5, 14 16, 6 12, 12 0'), DEEP[1]),
      path(oval(17, -1, 3.6, 4.4), G1[1]),
    ],
    2,
  ),
  soil: fuse(
    [
      solid(poly('-62 20 3, -46 5 7, -32 9 5, -22 -3 7, -2 4 5, 14 -4 7, 30 8 5, 46 4 7, 62 20 3'), WOOD, 0.3, 0.7),
      ...each('-38 13 6, -6 10 7, 30 14 6', (x, y, r) =>
        solid(
          poly(
            [
              [x - r, y + r * 0.6],
              [x - r * 0.4, y - r * 0.7],
              [x + r * 0.7, y - r * 0.5],
              [x + r, y + r * 0.6],
            ],
            1.5,
          ),
          STONE,
        ),
      ),
    ],
    2,
  ),
  /** The skull: its neck is at 0, 0, its mouth on the right. */
  skull: fuse(
    [
      solid(limb('30 -34, 0 -44, -26 -40, -50 -56, -58 -78', [40, 36, 26, 13, 0.8]), DEEP, 0.2, 0.7),
      solid(limb('70 -26, 100 -24, 113 -6, 105 15', [24, 20, 11, 0.8]), PALE),
      tooth(48, 4, 20, 82),
      tooth(66, 6, 22, 92),
      tooth(84, 1, 19, 104),
      solid(soft('-30 8, -34 -26, -4 -56, 42 -62, 84 -40, 100 -8, 92 8, 62 5, 34 4, 8 16'), VENOM, 0.34, 0.76),
      path(limb('18 -6, 46 -12, 76 -12', [1, 5, 1]), VENOM[0]),
      ...eye(66, -28, 10, G1),
      ...eye(41, -36, 7, G1),
      ...eye(21, -36, 5, G1),
      ...eye(6, -31, 3.4, G1),
    ],
    2.4,
  ),
  jaw: fuse(
    [
      tooth(38, -3, 18, -84),
      tooth(56, -5, 18, -92),
      tooth(72, -8, 15, -104),
      solid(limb('-12 0, 20 12, 56 9, 80 -4, 84 -22', [28, 30, 22, 13, 0.8]), [DEEP[0], DEEP[1], VENOM[1]], 0.3, 0.72),
    ],
    2.4,
  ),
  throat: fuse(
    [
      {
        d: soft('-10 -20, 30 -34, 70 -26, 80 0, 66 24, 28 32, -10 20'),
        fill: DEEP[0],
      },
      path(oval(38, 0, 31, 24), G1[0]),
      path(oval(42, 0, 22, 17), G1[1]),
      path(oval(46, -1, 12, 9), G1[2]),
    ],
    2,
  ),
};

// ---------- boss 3, the storm spire: 40 wide, 170 high, lightning starts at 0, -150 ----------
const G3 = GLOWS.arc;
/**
 * Each part has its own origin, and only the root stands on y 20, so the clip that uses the parts
 * has to stack them. Some are made to replace or cover each other at the same position: the lid
 * has the same oval as the eye's outer edge, 18 by 17 around 2, -2, and the orb and its dark form
 * are both centred on 0, 0, with radii 12 and 11. The eye is a list of two drawings, because the
 * brow has an ink line of its own and stays outside the fuse.
 */
export const spire = {
  // Draws a ring of radius r with a thorn on each side. Only horizontal positions and the ring's
  // height grow with r; the thorns keep their widths and their rise from y 4 to -13. For r = 20,
  // the ring is 20 by 11.2 and the right thorn runs from x 20 over 27.2 to 28.4. The ring is
  // painted last and so overlaps the thorns' roots.
  coil: (r: number) =>
    fuse(
      [
        solid(
          limb(
            [
              [-r, 4],
              [-r * 1.36, -2],
              [-r * 1.42, -13],
            ],
            [9, 6, 0.8],
          ),
          PALE,
        ),
        solid(
          limb(
            [
              [r, 4],
              [r * 1.36, -2],
              [r * 1.42, -13],
            ],
            [9, 6, 0.8],
          ),
          PALE,
        ),
        solid(oval(0, 0, r, r * 0.56), VENOM, 0.32, 0.7),
      ],
      2,
    ),
  root: fuse(
    [
      solid(limb('-12 8, -30 4, -44 18.8', [20, 13, 1]), DEEP, 0.3, 0.8),
      solid(limb('12 8, 30 4, 44 18.8', [20, 13, 1]), DEEP, 0.3, 0.8),
      solid(poly('-27 20 4, -22 -6 10, 22 -6 10, 27 20 4'), VENOM, 0.3, 0.7),
    ],
    2,
  ),
  /** The face; its eye is the boss's weak spot. */
  face: fuse(
    [
      solid(limb('-16 -18, -32 -26, -40 -46', [17, 12, 0.8]), DEEP),
      solid(limb('16 -18, 32 -26, 40 -46', [17, 12, 0.8]), DEEP),
      solid(soft('-31 4, -29 -22, 0 -33, 29 -22, 31 4, 14 30, 0 36, -14 30'), VENOM, 0.3, 0.74),
      tooth(-12, 21, 12, 78),
      tooth(0, 24, 15, 90),
      tooth(12, 21, 12, 102),
    ],
    2,
  ),
  eye: [
    fuse([
      { d: oval(2, -2, 18, 17), fill: INK },
      path(oval(2, -2, 15, 14), G3[0]),
      path(oval(4, -2, 11, 11), G3[1]),
      path(oval(7, -3, 4.4, 8), INK),
      path(oval(2, -8, 3), '#ffffff'),
    ]),
    path(poly('-22 -22 3, -16 -25 3, 4 -12 3, 24 -25 3, 27 -20 3, 8 -4 4, 0 -4 4'), DEEP[0], { line: INK, w: 1.6 }),
  ],
  lid: fuse([solid(oval(2, -2, 18, 17), VENOM, 0.3, 0.9), stroke(curve('-13 0, -4 6, 8 6, 17 0'), INK, 2.6)], 1.6),
  crown: fuse(
    [
      solid(limb('-6 16, -24 4, -27 -16, -12 -30', [13, 12, 9, 0.8]), VENOM, 0.3, 0.8),
      solid(limb('6 16, 24 4, 27 -16, 12 -30', [13, 12, 9, 0.8]), VENOM, 0.3, 0.8),
      solid(oval(0, 16, 14, 9), DEEP),
    ],
    2,
  ),
  orb: fuse(
    [
      {
        d: oval(0, 0, 12),
        fill: glow(0, -3, 16, [0, '#ffffff'], [0.35, G3[2]], [0.38, G3[1]], [0.76, G3[1]], [0.8, G3[0]], [1, G3[0]]),
      },
    ],
    1.8,
  ),
  dark: fuse([{ d: oval(0, 0, 11), fill: round(0, 0, 11, ['#26305c', '#3f5f96', '#7fa6c8']) }], 1.8),
};

// ---------- the barrel and props ----------
export const barrel = fuse([
  solid(poly('-12 -19 3, 12 -19 3, 15 -8 5, 15 9 5, 12 20 3, -12 20 3, -15 9 5, -15 -8 5'), SIGNAL, 0.2, 0.78),
  solid(rect(-14.6, -12, 29.2, 4, 1.6), GEAR),
  solid(rect(-14.6, 9.6, 29.2, 4, 1.6), GEAR),
  path(soft('0 -9, 7 0, 6 9, 0 9.6, -6 9, -7 0'), INK),
  path(soft('0.4 -4, 4.4 2, 3.6 7, -3.6 7, -4.4 2'), LANTERN[1]),
  solid(rect(-5, -21.6, 8, 4, 1.4), GEAR),
]);
/**
 * Centred on 0, 0, unlike the barrel, which stands on y 20, so it turns around its own middle. It
 * has the same GEAR ramp as the barrel's bands and almost their width, 28 against 29.2.
 */
export const hoop = fuse([solid(rect(-14, -3, 28, 6, 2), GEAR)]);
/**
 * Also drawn around 0, 0, from y -10 to 10, so that it can tumble in place. Its ramp has to stay
 * the same as that of the barrel's body, SIGNAL, for the two to match.
 */
export const stave = fuse([solid(poly('-6 -10 2, 6 -8 2, 5 10 2, -5 9 2'), SIGNAL)]);

/**
 * Reuses the foot soldier's drawing with paper and stone colours; the last ramp repeats PAPER[2],
 * so its upper two steps don't differ. Below, the scale of -0.9 by 0.9 mirrors the figure, which
 * therefore faces the other way. The same step moves a point at y 20 to 20 * 0.9 - 2.6 = 15.4,
 * just below the top of the plinth at y 14, so the feet don't float above it.
 */
const wax = stalkerParts('bolt', PAPER, tinge(PAPER, STONE[0], 0.4), [STONE[0], PAPER[2], PAPER[2]]);
/** Props of the lantern people's villages, 40 x 40 each, in the order of their object ids. */
export const props = [
  // object id 45: a wax figure of an enemy foot soldier
  [
    fuse([solid(rect(-17, 14, 34, 6, 1.6), STONE)]),
    put([wax.legs, wax.trunk, put(wax.skull, -0.5, -17)], 0, -2.6, 0, -0.9, 0.9),
  ],
  // object id 46: oil jars
  fuse([
    solid(soft('4 20, 2 4, 8 -2, 17 -2, 22 6, 19 20'), [STONE[0], '#b8694e', '#e8a070'], 0.3, 0.72),
    solid(rect(7, -6, 11, 4.4, 1.6), WOOD),
    solid(soft('-17 20, -22 0, -14 -14, 2 -14, 9 0, 5 20'), [STONE[0], '#c97b52', '#f2b47c'], 0.3, 0.72),
    solid(rect(-14, -19, 16, 5.4, 2), WOOD),
    stroke(curve(curl(-6, 2, 6.6, 20, 1.3, 0.2)), ENAMEL[1], 2.2),
  ]),
  // object id 47: a basket of fruit
  fuse([
    ...(
      [
        [-10, -2],
        [0, -6],
        [10, -2],
      ] as const
    ).map(([x, y], i) => ({ d: oval(x, y, 7.4), fill: round(x, y, 7.4, i === 1 ? SIGNAL : LANTERN) })),
    solid(leaf(0, -12, 11, 5, -40), SPRIG),
    solid(poly('-18 1 3, 18 1 3, 14 20 3, -14 20 3'), [WOOD[0], '#b8794a', '#e6b074'], 0.26, 0.8),
    stroke([...line('-15 8, 0 11 15 8'), ...line('-14 14, 0 17 14 14')], WOOD[0], 1.8),
    solid(rect(-19, -1, 38, 5, 2.2), [WOOD[0], '#b8794a', '#e6b074']),
  ]),
  // object id 48: a stone lantern that still burns
  fuse([
    solid(rect(-10, 15, 20, 5, 1.6), STONE),
    solid(poly('-4 2 1, 4 2 1, 6 16 1, -6 16 1'), STONE),
    solid(rect(-9, -12, 18, 15, 3), STONE, 0.1, 0.8),
    { d: rect(-5, -9, 10, 9, 3), fill: LANTERN[1] },
    path(oval(0, -4, 3), LANTERN[2]),
    solid(poly('-17 -10 2, -8 -19 3, 8 -19 3, 17 -10 2'), STONE, 0.34, 0.8),
    { d: oval(0, -21, 3), fill: STONE[1] },
    path(poly('-14 -13, -8 -19, 0 -19, -5 -13', 1), MOSS[1]),
  ]),
  // object id 49: an ancient stone with a spiral carved into it
  fuse([
    solid(poly('-13 20 2, -15 -4 8, -8 -20 8, 9 -20 8, 15 -4 8, 13 20 2'), STONE, 0.22, 0.8),
    stroke(curve(curl(0, -5, 9, 90, 1.6, 0.12)), STONE[0], 3),
    stroke(line('-7 11, 7 11'), STONE[0], 2.6),
    solid(soft('-17 21, -15 13, -5 16, 4 13, 15 16, 17 21'), MOSS, 0.4, 0.9),
  ]),
];
/**
 * Shares the ramp with the modules that animate these parts, so that what they add can match. The
 * other local ramps, EGG, G1 and G3, stay private to this module.
 */
export { PALE };
