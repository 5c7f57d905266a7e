// The great maw, a boss: a plant with jaws, 100 wide and 140 high. Its throat is its weak spot.
import { WAKING } from '../../../../src/game/general/labels';
import { art, clip, during, ease, loop, point, progress, sprite, symbol, wave, zone } from '../../format';
import { DEEP, eyelids, eyes, GLOWS, PALE, teeth } from '../../kit/alien';
import {
  curl,
  curve,
  each,
  edged,
  fuse,
  leaf,
  limb,
  oval,
  path,
  poly,
  put,
  soft,
  solid,
  star,
  stroke,
} from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { clamp, type Matrix, place, times } from '../../matrix';
import { STUNNED, states, wreck, ZAP } from './common';

const GLOW = GLOWS.bomb;

// ---------- drawings ----------

// Both jaws have their hinge at 0, 0 and their teeth below. The lower one is turned over when it is placed.
const JAW = soft('-15 4, -17 -18, 2 -36, 34 -37, 60 -18, 63 2, 46 8, 20 6');
const lips = stroke(curve('2 1, 24 2, 46 2, 58 -3'), DEEP[0], 2);
const EYES = '45 -16 7, 29 -22 5, 16 -22 3.5, 6 -19 2.4';
const upperJaw = fuse(
  [...teeth('22 4 15 84, 38 5 17 92, 54 0 13 106'), solid(JAW, PALE, 0.34, 0.74), lips, eyes(EYES, GLOW)],
  2,
);
const lowerJaw = fuse(
  [...teeth('30 4 15 88, 47 3 15 98'), solid(JAW, [VENOM[1], DEEP[1], DEEP[0]], 0.34, 0.74), lips],
  2,
);
/** The scale of the lower jaw: a little smaller, and mirrored vertically, so that its teeth point up. */
const OVER = [0.92, -0.84] as const;
/** Closed eyelids, drawn on the upper jaw while the boss sleeps. */
const lids = eyelids(EYES, 1.6);
const throat = fuse(
  [
    { d: soft('-14 -14, 12 -24, 44 -18, 50 0, 44 18, 12 24, -14 14'), fill: DEEP[0] },
    path(oval(24, 0, 22, 17), GLOW[0]),
    path(oval(27, 0, 16, 12.6), GLOW[1]),
    path(oval(30, -1, 9, 7), GLOW[2]),
  ],
  2,
);
/** Petals behind the head, around the hinge of the jaws. They make the head look like a flower. */
const petals = fuse(
  [
    ...each('150 42, -72 52', (angle, length) => edged(leaf(4, 0, length, 22, angle, 0, 0.6), DEEP, 0.3, 0.8)),
    ...each('-176 50, -96 60, -150 60, -122 64', (angle, length) =>
      edged(leaf(4, 0, length, 22, angle, 0, 0.6), VENOM, 0.3, 0.8),
    ),
  ],
  2,
);
const tendril = [...curl(27, -32, 13, 120, 1.2, 0.25).reverse(), [15, -3], [-4, 6]] as const;
const trunk = fuse(
  [
    solid(leaf(-20, 15, 50, 17, -172, 4), DEEP, 0.3, 0.8),
    solid(leaf(-12, 15, 52, 17, -8, -4), DEEP, 0.3, 0.8),
    solid(limb(tendril, [2, 5, 7, 8, 9]), VENOM, 0.2, 0.8),
    solid(limb('-18 12, -22 0, -35 -18, -38 -44, -20 -68, -6 -80', [46, 42, 30, 27, 25, 24]), VENOM, 0.08, 0.96),
    ...each('-31 -2 14, -38 -25 12.6, -34 -48 11.2', (x, y, half) =>
      stroke(curve(`${x - half} ${y - 3}, ${x} ${y + 6}, ${x + half} ${y - 2}`), VENOM[0], 2.4),
    ),
    ...teeth('-47 -8 13 -158, -52 -32 13 -170, -44 -55 12 -150'), // thorns
    ...each('-24 9 4.4, -27 -12 3.8, -29 -33 3.2, -21 -54 2.7', (x, y, r) => path(oval(x, y, r), GLOW[1])),
    solid(poly('-54 20 3, -42 4 10, -18 9 10, 4 3 10, 30 20 3'), DEEP, 0.3, 0.9),
  ],
  2,
);

// ---------- movements ----------

/** A pose of the head. */
interface Pose {
  at: Matrix;
  /** How far the upper and the lower jaw are open, in degrees. */
  upper: number;
  lower: number;
}
/** Returns the pose of the head on a frame. `t` goes from 0 to 1 while the layer is shown. */
type Movement = (t: number, frame: number) => Pose;
/** Returns the place of a part that belongs to the head, on each frame. */
const inHead = (pose: Movement, part: (pose: Pose) => Matrix) =>
  loop((t, frame) => {
    const now = pose(t, frame);
    return times(now.at, part(now));
  });
const throatIn = ({ upper, lower }: Pose) =>
  place(0, 0, (lower - upper) / 2, 0.86, 0.25 + clamp((upper + lower) / 40) * 0.75);
const head = (pose: Movement) => [
  art(petals, { at: inHead(pose, ({ upper }) => place(0, 0, (upper - 16) * 0.3)) }),
  art(throat, { at: inHead(pose, throatIn) }),
  art(lowerJaw, { at: inHead(pose, ({ lower }) => place(-2, 4, lower, ...OVER)) }),
  art(upperJaw, { at: inHead(pose, ({ upper }) => place(0, -4, -upper)) }),
];
const resting = sprite({
  frames: 40,
  layers: head((t) => ({
    at: place(wave(t) * 1.4, wave(t, 1, 1)),
    upper: 20 + wave(t) * 3,
    lower: 32 + wave(t, 1, -0.6) * 4,
  })),
});
/** How far the head recoils on the frames of a shot, from frame 2 on. */
const RECOIL = [1, 0.9, 0.6, 0.2, -0.25, -0.35, -0.2, 0, 0.05];
const shooting = (_: number, frame: number): Pose => {
  const back = RECOIL[frame - 2] ?? 0;
  return { at: place(-9 * back, 2 * back, -6 * back, 1 + back * 0.05), upper: 16 + 15 * back, lower: 26 + 20 * back };
};
const gun = sprite({
  frames: 12,
  labels: { fire: 2 },
  stops: [1],
  layers: [
    clip(resting, { on: 1 }),
    during('2-', head(shooting)),
    art([path(star(7, 26, 12, 0.3), GLOW[1]), path(star(7, 16, 8, 0.3), GLOW[2])], {
      on: '2-4',
      at: (frame) => place(60, 0, frame * 20, 1.5 - frame * 0.25),
    }),
    point('shootPoint', 56, 0),
    zone('vulnerableArea', -14, -46, 92, 92),
  ],
});

// The boss wakes up: its head hangs in front of the stem with closed jaws, then shakes, dips, shoots up and roars.
const rise = (frame: number) => (frame < 13 ? 0 : progress(frame, 13, 21, ease.back));
const dip = (frame: number) => progress(frame, 8, 13) * (1 - progress(frame, 13, 16));
const waking = (_: number, frame: number): Pose => {
  const shake = frame > 1 && frame < 10 ? wave(frame / 4) * 2 : 0;
  const up = rise(frame);
  const down = dip(frame);
  const roar = progress(frame, 20, 24) * (1 - progress(frame, 28, 33));
  const open = clamp(up);
  return {
    at: place(14 - 20 * up + shake, -44 - 36 * up + down * 7, 52 - 52 * up + down * 6 - roar * 10, 1 + roar * 0.05),
    upper: 16 * open + 16 * roar - 2 * (1 - open),
    lower: 26 * open + 16 * roar - 2 * (1 - open),
  };
};
symbol('bigplantwakeup_2192', {
  frames: WAKING.maw,
  layers: [
    art(trunk, {
      at: (frame) => {
        const height = 0.86 + 0.14 * rise(frame) - dip(frame) * 0.06;
        return place(0, 20 * (1 - height), 0, 1 + (1 - height) * 0.3, height);
      },
    }),
    head(waking),
    art(lids, { on: '1-9', at: inHead(waking, () => place(0, -4, 2)) }),
  ],
});

const fallingTrunk = art(trunk, {
  at: (frame) => {
    const t = progress(frame, 3, 20, ease.in);
    return place(0, 0, -t * 62 + wave(frame / 5) * (1 - t) * 2, 1, 1 - t * 0.2);
  },
  alpha: (frame) => 1 - progress(frame, 18, 28),
});
const pieces = [
  [petals, -6, -80, -3, -5, -8, -4],
  [put(lowerJaw, 0, 0, 0, ...OVER), -6, -76, 2.6, -3, 9, -6],
  [upperJaw, -6, -84, 0.8, -7, -7, -2],
] as const;
symbol('bigplant_die_2206', {
  frames: 35,
  layers: [clip(wreck('bomb', pieces, { size: 2.3, y: -76, frames: 28, extra: [fallingTrunk] }))],
});
states(
  'plantalien_big_2191',
  {
    idle: clip('bigplantwakeup_2192', { name: 'popup' }),
    normal: sprite({
      frames: 40,
      layers: [art(trunk, { at: loop((t) => place(0, -0.24 * wave(t), 0, 1 - wave(t) * 0.01, 1 + wave(t) * 0.012)) })],
    }),
    shock: art(trunk, { tint: STUNNED }),
    dead: 'bigplant_die_2206',
  },
  clip(gun, { name: 'badgun', on: 'normal shock', at: place(-6, -80), tint: { normal: [1, 1, 1], shock: STUNNED } }),
  clip(ZAP, { on: 'shock', at: place(4, -60, 0, 2.6) }),
);
