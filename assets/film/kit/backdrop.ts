// Skies, plants and other backgrounds, most of which the game stretches to the screen's width.
import { radians } from '../matrix';
import {
  type Colour,
  closed,
  dice,
  type Edge,
  each,
  fade,
  glow,
  INK,
  leaf,
  line,
  mix,
  type Outline,
  oval,
  path,
  paths,
  put,
  rect,
  stroke,
} from './draw';
import { lostHelmet } from './hud';
import { AIR, EARTH, ENAMEL, LANTERN, MOSS, PAPER } from './palette';
import { depths, FLOOR, moon } from './scene';

/** Returns the upper edge of a row of `n` round tree crowns, from (0, y) to (w, y). They are about `rise` high. */
const crowns = (w: number, y: number, rise: number, n: number, seed: number): Edge[] => {
  const rnd = dice(seed);
  const size = Array.from({ length: n }, () => rnd.in(0.55, 1.3));
  const all = size.reduce((a, b) => a + b);
  let x = 0;
  const edges = size.map((v, i): Edge => {
    const a = x;
    x = i === n - 1 ? w : a + (v / all) * w;
    return [(a + x) / 2, y - rise * v * rnd.in(1.2, 1.9), x, y];
  });
  return [[0, y], ...edges];
};
/**
 * Draws distant wooded hills from x 0 to `w`: a row of tree crowns, and a lighter row in front of it, which gives
 * depth. The colour changes from `colour` at the top to `low`. The drawing ends at y `floor`.
 */
export const hills = (
  w: number,
  y: number,
  rise: number,
  n: number,
  seed: number,
  colour: string,
  low: string,
  floor = 480,
) => [
  path(
    closed(...crowns(w, y, rise, n, seed), [w, floor], [0, floor]),
    fade(0, y - rise, 0, y + 110, [0, colour], [1, low]),
  ),
  path(
    closed(...crowns(w, y + rise * 1.1, rise * 0.8, n - 3, seed + 9), [w, y + rise * 2.4], [0, y + rise * 2.4]),
    fade(0, y, 0, y + rise * 2.4, [0, mix(colour, AIR.glow, 0.22), 0.7], [1, mix(colour, AIR.glow, 0.22), 0]),
  ),
];
/** A row of `n` pointed leaves. It is a solid area from y `from` to `to`, and the leaves reach up to `len` further. */
function curtain(w: number, from: number, to: number, len: number, n: number, seed: number, colour: Colour) {
  const rnd = dice(seed);
  const wide = w / n;
  const dir = Math.sign(to - from);
  const tips = Array.from({ length: n }, (_, i): Edge[] => {
    const x = i * wide;
    const long = len * rnd.in(0.55, 1) * dir;
    const lean = rnd.in(-0.16, 0.16) * wide;
    return [
      [x + wide * 0.04, to + long * 0.62, x + wide * 0.5 + lean, to + long],
      [x + wide * 0.96, to + long * 0.62, x + wide, to],
    ];
  });
  return path(closed([0, from], [0, to], ...tips.flat(), [w, from]), colour);
}
/**
 * Half of a curtain of leaves that closes between two screens: the leaves hang from above if `dir` is 1 and grow from
 * below if it is -1. Both halves together cover the stage.
 */
export const foliage = (dir: number) => {
  const y = (v: number) => (dir > 0 ? v : 480 - v);
  return (
    [
      [244, 80, 12, '#2f8f78'],
      [196, 90, 10, '#1f6a68'],
      [142, 100, 9, '#174a58'],
      [80, 110, 8, '#10344a'],
    ] as const
  ).map(([to, len, n, colour]) => curtain(640, y(-6), y(to), len, n, n + dir, colour));
};
/**
 * The strip below the battle, 640 wide. It consists of rectangles of one colour. The renderer needs no bitmap for them,
 * however far a phone stretches them.
 */
export const strip = () => [
  (
    [
      [447, 2, INK],
      [449, 2.2, ENAMEL[1]],
      [451.2, 1.6, ENAMEL[0]],
      [452.8, 9, '#15414f'],
      [461.8, FLOOR - 461.8, '#0f3342'],
    ] as const
  ).map(([y, h, colour]) => path(rect(0, y, 640, h), colour)),
  depths('#0b2735', 0, 640),
];
/** A soft shadow behind a page, for the whole width of a phone's screen. It fades out at the top and bottom. */
export const band = (w: number, h: number) =>
  path(
    rect(0, 0, w, h),
    fade(0, 0, 0, h, [0, '#081c2b', 0], [0.3, '#081c2b', 0.4], [0.7, '#081c2b', 0.4], [1, '#081c2b', 0]),
  );
/** Grass with earth below it. */
export const turf = (w: number) => [
  path(rect(0, 4, w, 116), fade(0, 4, 0, 120, [0, EARTH[2]], [0.3, EARTH[1]], [1, EARTH[0]])),
  curtain(w, 0, 8, 9, 22, 3, MOSS[0]),
  curtain(w, 0, 6, 7, 18, 5, MOSS[1]),
  path(rect(0, 0, w, 3), MOSS[2]),
];
/** Large dark leaves at both sides of a screen, and grass along its bottom. It reaches from x -330 to 970. */
export const thicket = () => {
  const grass = (y: number, high: number, count: number, colour: Colour, seed: number) => {
    const rnd = dice(seed);
    const wide = 1300 / count;
    const blades = Array.from({ length: count }, (_, i): Edge[] => {
      const x = -330 + i * wide;
      const h = high * rnd.in(0.5, 1.1);
      const lean = rnd.in(-0.3, 0.3) * wide;
      return [
        [x + wide * 0.34, y - h * 0.4, x + wide * 0.5 + lean, y - h],
        [x + wide * 0.72, y - h * 0.3, x + wide, y],
      ];
    });
    return path(closed([-330, FLOOR], [-330, y], ...blades.flat(), [970, FLOOR]), colour);
  };
  const rnd = dice(12);
  const clump = (x: number, scale: number, list: readonly (readonly [angle: number, size: number])[]) => {
    const leaves: Outline[] = [];
    const lightHalves: Outline[] = [];
    const ribs: Outline[] = [];
    for (const [angle, size] of list) {
      const long = 150 * size * scale * rnd.in(0.94, 1.06);
      const wide = 27 * scale;
      const [cos, sin] = [Math.cos(radians(angle)), Math.sin(radians(angle))];
      const foot = [x + cos * 34 * scale, 494] as const;
      const tip = [foot[0] + cos * long, 494 + sin * long + Math.abs(cos) * long * 0.42] as const;
      /** Returns a point beside the middle of the leaf. */
      const beside = (distance: number) =>
        [foot[0] + cos * long * 0.5 - sin * distance, 494 + sin * long * 0.62 + cos * distance] as const;
      const [upper, lower] = cos < 0 ? [0, wide] : [-wide, 0];
      leaves.push(closed(foot, [...beside(-wide), ...tip], [...beside(wide), ...foot]));
      lightHalves.push(closed(foot, [...beside(upper), ...tip], [...beside(lower), ...foot]));
      ribs.push(line(foot, [...beside(0), ...tip]));
    }
    return [paths(leaves, '#0a1a33'), paths(lightHalves, '#11384a'), stroke(ribs.flat(), '#2b7a70', 1.6)];
  };
  const fan = [
    [-82, 1.05],
    [-112, 1.2],
    [-58, 1.25],
    [-142, 1.2],
    [-34, 1.15],
    [-166, 0.9],
    [-12, 0.85],
  ] as const;
  return [
    grass(444, 30, 46, '#15495a', 5),
    clump(-196, 1.35, fan),
    clump(836, 1.35, fan),
    clump(-58, 0.8, fan),
    clump(698, 0.8, fan),
    grass(454, 26, 38, '#0d2a3e', 8),
    grass(466, 20, 52, '#0a1a33', 3),
  ];
};
/** The sky of a battle, 640 x 480 around its centre. The game stretches it to the size of the screen. */
export const battleSky = () => [
  path(
    rect(-320, -240, 640, 480),
    fade(0, -240, 0, 200, [0, '#2c8391'], [0.5, '#86c9ae'], [0.8, '#d8e6b4'], [1, AIR.glow]),
  ),
  path(rect(-320, -240, 640, 480), glow(-20, 30, 300, [0, '#fffbe0', 0.85], [0.25, AIR.glow, 0.6], [1, AIR.glow, 0])),
  each('-290 -118 190 9, -240 -106 230 7, 60 -160 210 9, 20 -149 170 6, 120 -84 150 6', (x, y, l, h) =>
    path(leaf(x, y, l, h, 0, 0, 0.6), '#eef8de', { a: 0.28 }),
  ),
  // hills that are only visible at low quality, when the game leaves out the scrolling scenery in front of them
  put([hills(640, 306, 16, 21, 4, '#a9d3b0', '#cfe6b6'), hills(640, 348, 18, 15, 7, '#86bfa4', '#a8d0a8')], -320, -240),
];
/** The picture that is shown after a defeat, 252 x 230: hills at night, lanterns, and a helmet in front. */
export const lostNight = () => {
  const lantern = (x: number, y: number, k: number) => [
    stroke(line([x, 0], [x, y]), '#2b2149', 2),
    put(
      [
        path(oval(0, 0, 22), glow(0, 0, 22, [0, LANTERN[1], 0.6], [1, LANTERN[1], 0])),
        path(oval(0, 0, 7, 6.4), mix(PAPER[1], LANTERN[1], 0.5)),
        path(rect(-3, -8.6, 6, 3, 1), '#2b2149'),
      ],
      x,
      y,
      0,
      k,
    ),
  ];
  return [
    path(rect(0, 0, 252, 230), fade(0, 0, 0, 200, [0, '#1b2458'], [0.55, '#5a4a86'], [1, '#c9837e'])),
    moon(196, 46, 17),
    hills(252, 150, 12, 8, 3, '#5b5a92', '#7d6a92', 230),
    hills(252, 178, 13, 6, 5, '#33457a', '#27335f', 230),
    lantern(34, 74, 1.1),
    lantern(72, 44, 0.8),
    lantern(136, 62, 0.9),
    path(rect(0, 196, 252, 34), fade(0, 196, 0, 230, [0, '#1d3a55'], [1, '#10233c'])),
    put(lostHelmet(), 126, 214, 0, 1.5),
    stroke(rect(0, 0, 252, 230), ENAMEL[1], 3),
  ];
};
/** The evening sky while a mission loads, 780 x 480. Hills are in `duskyHills`, because the game stretches the sky. */
export const dusk = () =>
  path(rect(0, 0, 780, 480), fade(0, 0, 0, 430, [0, '#122c58'], [0.45, '#256a86'], [0.8, '#d9a884'], [1, '#f4cf9a']));
/** The hills in front of the evening sky while a mission loads, from x 0 to `w`. */
export const duskyHills = (w: number) => [
  hills(w, 300, 18, Math.round(w / 46), 3, '#4d8f92', '#7fae9c'),
  hills(w, 344, 22, Math.round(w / 60), 8, '#2d6f7c', '#3f8580'),
  hills(w, 396, 20, Math.round(w / 71), 5, '#174a5d', '#0d2a3e'),
];
