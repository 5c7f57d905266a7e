// The storm spire, a boss: a tower with an eye, 40 wide and 170 high. Its eye is its weak spot. Its lightning starts at
// 0, -150.
import { art, clip, ease, loop, progress, sprite, symbol, wave } from '../../format';
import { DEEP, GLOWS, PALE, teeth } from '../../kit/alien';
import { both, curve, fuse, glow, INK, limb, oval, path, poly, put, round, soft, solid, stroke } from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { sparks } from '../../makers';
import { place } from '../../matrix';
import { SPLASH, states, struck } from './common';

/**
 * The three tones run from dark to light and colour the eye, the orb and its shine.
 */
const [DARK, BRIGHT, LIGHT] = GLOWS.arc;

// ---------- drawings ----------

const roots = fuse(
  [
    ...both('-12 8, -30 4, -44 18.8').map((root) => solid(limb(root, [20, 13, 1]), DEEP, 0.3, 0.8)),
    solid(poly('-27 20 4, -22 -6 10, 22 -6 10, 27 20 4'), VENOM, 0.3, 0.7),
  ],
  2,
);
const coil = fuse(
  [
    ...both('-25 4, -34 -2, -35.5 -13').map((horn) => solid(limb(horn, [9, 6, 0.8]), PALE)),
    solid(oval(0, 0, 25, 14), VENOM, 0.32, 0.7),
  ],
  2,
);
/**
 * The face, the eye and the lid are drawn around the same origin, so all of them are placed at 0,
 * -61.
 */
const face = fuse(
  [
    ...both('-16 -18, -32 -26, -40 -46').map((horn) => solid(limb(horn, [17, 12, 0.8]), DEEP)),
    solid(soft('-31 4, -29 -22, 0 -33, 29 -22, 31 4, 14 30, 0 36, -14 30'), VENOM, 0.3, 0.74),
    ...teeth('-12 21 12 78, 0 24 15 90, 12 21 12 102'),
  ],
  2,
);
const eye = [
  fuse([
    { d: oval(2, -2, 18, 17), fill: INK },
    path(oval(2, -2, 15, 14), DARK),
    path(oval(4, -2, 11, 11), BRIGHT),
    path(oval(7, -3, 4.4, 8), INK),
    path(oval(2, -8, 3), '#ffffff'),
  ]),
  path(poly('-22 -22 3, -16 -25 3, 4 -12 3, 24 -25 3, 27 -20 3, 8 -4 4, 0 -4 4'), DEEP[0], { line: INK, w: 1.6 }), // brow
];
/**
 * The oval equals the outer oval of the eye, so the lid covers it exactly. Resize both together.
 */
const lid = fuse([solid(oval(2, -2, 18, 17), VENOM, 0.3, 0.9), stroke(curve('-13 0, -4 6, 8 6, 17 0'), INK, 2.6)], 1.6);
/** The claws at the top, which hold the orb. */
const crown = fuse(
  [
    ...both('-6 16, -24 4, -27 -16, -12 -30').map((claw) => solid(limb(claw, [13, 12, 9, 0.8]), VENOM, 0.3, 0.8)),
    solid(oval(0, 16, 14, 9), DEEP),
  ],
  2,
);
/**
 * Stops that lie close together, such as 0.35 and 0.38, make a hard edge between two tones, and
 * equal colours from 0.38 to 0.76 make a flat band. The centre at y = -3 moves the highlight up.
 * The radius of 16 is still enough for the lower edge of the orb, 15 away.
 */
const orb = fuse(
  [
    {
      d: oval(0, 0, 12),
      fill: glow(0, -3, 16, [0, '#ffffff'], [0.35, LIGHT], [0.38, BRIGHT], [0.76, BRIGHT], [0.8, DARK], [1, DARK]),
    },
  ],
  1.8,
);
const darkOrb = fuse([{ d: oval(0, 0, 11), fill: round(0, 0, 11, ['#26305c', '#3f5f96', '#7fa6c8']) }], 1.8);
/**
 * The last stop is fully transparent at the edge of the oval, so the shine has no visible border.
 */
const shine = path(oval(0, 0, 30), glow(0, 0, 30, [0, '#ffffff', 0.8], [0.4, BRIGHT, 0.5], [1, BRIGHT, 0]));

// ---------- movements ----------

/** The height and size of each coil. */
const COILS = [
  [-15, 1],
  [-29, 0.94],
  [-92, 0.8],
  [-106, 0.68],
  [-119, 0.56],
] as const;
/** Layers with the tower without its eye. It trembles by `tremble` pixels. */
const tower = (tremble: number) => [
  art(roots),
  ...COILS.map(([y, size], i) =>
    art(coil, {
      at: loop((t) => place(wave(t, 1, i) * tremble, y + wave(t, 1, i * 0.8) * tremble * 0.8, 0, size)),
    }),
  ),
  art(face, { at: loop((t) => place(wave(t, 1, 1.4) * tremble, -61 + wave(t, 1, 2) * tremble)) }),
  art(crown, { at: loop((t) => place(wave(t, 1, 4) * tremble, -147, wave(t, 1, 4) * tremble)) }),
];
/**
 * The lid is gone on frame 10, where the sprite stops, so the eye remains open.
 */
const openingLid = sprite({
  frames: 10,
  stops: [10],
  layers: [
    art(lid, {
      on: '1-9',
      // Folds the lid upwards. Its upper edge stays almost still, going from -19 to -17, while the
      // lower edge rises: at a closed value of 0.5 the lid reaches from -18 to -1. Math.max keeps
      // the height from becoming 0.
      at: (frame) => {
        const closed = 1 - progress(frame, 2, 10);
        return place(0, -17 * (1 - closed), 0, 1, Math.max(0.04, closed));
      },
    }),
  ],
});
/** The tower while it is awake. If `zaps` is true, it is about to discharge its lightning. */
const awake = (zaps: boolean) => {
  const tremble = zaps ? 1.6 : 0.8;
  const size = zaps ? 1.25 : 1;
  // Rounding down holds one pattern of sparks for a while. Over one loop the first argument takes
  // 12 values, from 40 on, before a discharge, but only 4 otherwise, so the sparks flicker three
  // times as fast.
  const sparkle = (t: number) => sparks(40 + Math.floor((t * 12) / (zaps ? 1 : 3)), 16, -20, 22);
  const glowingOrb = sprite({
    frames: 12,
    layers: [
      art(shine, { at: loop((t) => place(0, 0, 0, size * (1 + wave(t) * 0.12))) }),
      art(orb, { at: loop((t) => place(0, 0, 0, size * (1 + wave(t, zaps ? 3 : 1) * 0.06))) }),
      art(loop((t) => put(sparkle(t), 0, 0, 0, zaps ? 1.3 : 0.8))),
    ],
  });
  // 48 is a multiple of the 12 frames of the orb, so the orb completes four rounds in one loop of
  // the tower.
  return sprite({
    frames: 48,
    layers: [
      tower(tremble),
      art(eye, { at: loop((t) => place(wave(t, 1, 1.4) * tremble, -61 + wave(t, 1, 2) * 0.8)) }),
      clip(glowingOrb, { at: place(0, -152) }),
    ],
  });
};
/** A part of the tower that falls from the height `y` to 0, 1 or a little beside it. */
const falling = (part: typeof face, y: number, x: number, turn: number, start: number, end: number) =>
  art(part, {
    at: (frame) => {
      const t = progress(frame, start, end, ease.in);
      // Moves from the height y to 1 as t goes from 0 to 1. For the face, which starts at -61,
      // half of the way is -61 + 62 * 0.5 = -30.
      return place(x * t, y + (1 - y) * t, turn * t);
    },
    // The fading starts on frame 18, after the face has landed on 16 and the crown on 17. A part
    // with a later end would start to vanish in the air.
    alpha: (frame) => 1 - progress(frame, 18, 27),
  });
const dying = sprite({
  frames: 28,
  stops: [28],
  layers: [
    COILS.map(([y, size], i) => {
      // Neighbouring coils fall to opposite sides, the lowest one to the left.
      const side = i % 2 ? 1 : -1;
      return art(coil, {
        at: (frame) => {
          // Each coil starts one frame after the one below it, so the tower collapses from the
          // bottom: the lowest falls on frames 3 to 13, the highest on 7 to 17.
          const t = progress(frame, 3 + i, 13 + i, ease.in);
          return place(side * 22 * t, y + (6 - y) * t, side * 50 * t, size);
        },
        alpha: (frame) => 1 - progress(frame, 16, 24),
      });
    }),
    art(roots, { alpha: (frame) => 1 - progress(frame, 20, 28) }),
    falling([face, lid], -61, 10, 26, 4, 16),
    falling(crown, -147, -30, -130, 2, 17),
    clip(SPLASH.arc, { at: place(0, -150, 0, 2.6) }),
    clip(SPLASH.arc, { on: '8-', at: place(0, -60, 0, 2.4) }),
  ],
});
// The inner sprite stops on its frame 28, when all parts of the tower have faded out, so the two
// extra frames do not bring it back.
symbol('teslaboss_die_2259', { frames: 30, layers: [clip(dying)] });
/**
 * A motionless tower for the shock state. The heights repeat those in tower and awake and have to
 * change with them.
 */
const still = [
  roots,
  COILS.map(([y, size]) => put(coil, 0, y, 0, size)),
  put([face, eye], 0, -61),
  put(crown, 0, -147),
  put(orb, 0, -152),
];
// Only normal plays the opening lid. While zapping the eye is open from the first frame, and the
// whole tower trembles twice as much.
states('teslaboss_2256', {
  idle: sprite({
    frames: 60,
    layers: [tower(0.4), art([eye, lid], { at: place(0, -61) }), art(darkOrb, { at: place(0, -152) })],
  }),
  normal: [clip(awake(false)), clip(openingLid, { at: place(0, -61) })],
  shock: struck(still, 2.8, -60),
  zapping: awake(true),
  dead: 'teslaboss_die_2259',
});
