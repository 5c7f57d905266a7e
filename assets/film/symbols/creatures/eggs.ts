// The brood eggs, 150 x 150. Flying aliens hatch out of their window, which is their weak spot.
import { art, clip, loop, progress, sprite, symbol, wave } from '../../format';
import { DEEP, GLOWS, PALE } from '../../kit/alien';
import {
  each,
  fuse,
  glow,
  leaf,
  limb,
  mix,
  oval,
  path,
  paths,
  poly,
  put,
  type Ramp,
  soft,
  solid,
} from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { place, radians } from '../../matrix';
import { hatching, SHARDS, struck, wreck } from './common';
import { FLYING } from './flyers';

const SHELL: Ramp = [VENOM[0], mix(VENOM[1], VENOM[0], 0.25), mix(VENOM[2], VENOM[1], 0.25)];
const seam = (points: string) => path(limb(points, [1, 5, 6, 1]), VENOM[0]);
const claw = (points: string, widths: readonly number[]) => solid(limb(points, widths), VENOM, 0.25, 0.75);
/** The claws in the ground that hold the egg. */
const claws = fuse(
  [
    solid(limb('-82 8, -100 -6, -105 -34, -88 -56', [24, 19, 12, 0.8]), DEEP, 0.2, 0.8),
    claw('-30 8, -44 -4, -47 -20, -36 -36', [22, 17, 10, 0.8]),
    claw('52 8, 72 -6, 72 -30, 54 -48', [24, 19, 12, 0.8]),
    claw('8 8, 22 -2, 25 -14, 16 -25', [20, 14, 8, 0.8]),
    solid(poly('-108 20 4, -94 2 12, -60 8 14, -20 3 14, 20 8 14, 60 1 12, 80 20 4'), DEEP, 0.3, 0.9),
  ],
  2,
);
/**
 * Kept apart from the shell so that it can be drawn last, over the window and the embryo.
 */
const shine = path(soft('-21 -84, -8 -98, 1 -97, -9 -86, -18 -72'), '#ffffff', { a: 0.8 });

// Each pass registers the clips of one egg. The third has no name for a death clip, so its
// breaking sprite goes straight into the `dead` frame.
for (const [weapon, name, hatchling, death] of [
  ['bolt', 'teslaegg_2077', 'egg1spawnanim_2079', 'egg1die_2081'],
  ['bomb', 'teslaeggcopy_2117', 'egg1spawnanimcopy_2119', 'egg2die_2121'],
  ['arc', 'teslaeggcopy2_2149', 'egg1spawnanimcopy2_2151', null],
] as const) {
  const [dark, bright, light] = GLOWS[weapon];
  const shell = fuse(
    [
      solid(soft('48 20, 66 -30, 54 -92, 4 -132, -58 -146, -100 -110, -104 -50, -86 20'), SHELL, 0.22, 0.78),
      path(soft('-58 -122, -82 -106, -90 -76, -78 -78, -66 -100'), '#ffc2e4'),
      seam('-36 -138, -60 -96, -64 -50, -56 6'),
      seam('20 -118, 46 -84, 52 -40, 46 6'),
      seam('-90 -88, -92 -50, -84 -20, -80 6'),
      ...each('-75 -62 5, -74 -38 4, -71 -18 3.2', (x, y, r) => path(oval(x, y, r), bright)),
    ],
    2.2,
  );
  const window = fuse(
    [
      ...[-150, -110, -70, -30, 20, 160].map((angle) => {
        // The petals start on an ellipse around 0, -68 that is 5 smaller than the dark oval drawn
        // after them, which therefore covers their bases. For -110 degrees the base is at about
        // -11, -103. No angle lies between 20 and 160, which leaves the lower side of the window
        // bare.
        const [x, y] = [Math.cos(radians(angle)) * 32, -68 + Math.sin(radians(angle)) * 37];
        return solid(leaf(x, y, 19, 11, angle, 0, 0.3), PALE, 0.3, 0.8);
      }),
      { d: oval(0, -68, 37, 42), fill: DEEP[0] },
      path(
        oval(0, -68, 30, 35),
        glow(0, -62, 36, [0, light], [0.5, light], [0.53, bright], [0.8, bright], [0.83, dark], [1, dark]),
      ),
    ],
    2,
  );
  /** A shadow on the bright window, centred on 0, 0. */
  const embryo = [
    paths(
      [
        limb('-2 -5, -9 2, -7 10, 1 13, 8 10, 7 5', [10, 11, 9, 7, 4.4, 1]),
        oval(2.6, -5.4, 8.6, 7.8),
        leaf(8, -3, 9, 5, 34, -1),
        leaf(-7, -1, 12, 6, 214, 2),
      ],
      mix(dark, DEEP[0], 0.78),
    ),
    path(oval(5, -6, 3.6), light),
    path(oval(6, -5.6, 1.5), DEEP[0]),
    paths([oval(-0.6, -8.6, 1.7), oval(-4.4, -7.6, 1.1)], light),
  ];
  // The embryo sways sideways once and up and down twice in 48 frames, so it drifts in a figure of
  // eight. It is a layer of its own because the shell and window stand still.
  const alive = sprite({
    frames: 48,
    layers: [
      art(shell),
      art(window),
      art(embryo, {
        at: loop((t) => place(wave(t) * 2.4, -66 + wave(t, 2) * 1.6, wave(t, 1, 1) * 9, 1.5 + wave(t) * 0.08)),
      }),
      art(shine),
    ],
  });
  // This must come before the egg's own symbol uses the name `hatchling`. The young alien rises
  // only from y -66 to -70 while it grows to full size. It is invisible in its first frame, so at
  // that point it doesn't cover the window.
  hatching(hatchling, FLYING[weapon], 'unitstate', [0, -66], [0, -70], 1);
  // The claws are left out here: the shock adds them to this list, while the death moves them
  // separately from the egg.
  const still = [shell, window, put(embryo, 0, -68, 0, 1.5), shine];
  // The whole egg is visible for two frames only, swelling to 1.02 and 1.04, and then the shards
  // and the splash take over. The shards start at places on the shell and use the default floor of
  // `toss`, close to the bottom of the egg.
  const breaking = wreck(
    weapon,
    [
      [put(SHARDS.violet, 0, 0, 0, 2.2), -50, -110, -3.4, -6, -9],
      [put(SHARDS.pale, 0, 0, 0, 2), -10, -120, 0.8, -7.4, 11],
      [put(SHARDS.violet, 0, 0, 0, 2.2), 30, -80, 4.6, -5, 12],
      [put(SHARDS.dark, 0, 0, 0, 2.4), -76, -40, -5, -3.4, -8],
      [put(SHARDS.violet, 0, 0, 0, 1.7), 20, -30, 4, -2.6, 15],
    ],
    {
      size: 2.7,
      y: -66,
      frames: 28,
      extra: [
        art(still, { on: '1-2', at: (frame) => place(0, 0, 0, 1 + frame * 0.02) }),
        art(claws, {
          // The claws are scaled around y 0, near the ground, so they sink instead of floating: at
          // half height, a tip at y -56 comes down to -28. They are flat by frame 18, when they
          // begin to fade, and gone in frame 28, where the wreck stops.
          at: (frame) => place(0, 0, 0, 1 + progress(frame, 1, 14) * 0.12, 1 - progress(frame, 3, 18) * 0.5),
          alpha: (frame) => 1 - progress(frame, 18, 28),
        }),
      ],
    },
  );
  // `idle` and `normal` share their layers, so a change between them doesn't restart the embryo or
  // the hatchling. A named death clip has 40 frames and the wreck inside it 28, so its last frames
  // show nothing.
  symbol(name, {
    labels: { idle: 1, normal: 2, shock: 3, dead: 4 },
    layers: [
      clip(alive, { name: 'spawnerbit', on: 'idle normal' }),
      clip(struck([still, claws], 2.2, -50), { on: 'shock' }),
      art(claws, { on: 'idle normal' }),
      clip(hatchling, { name: 'bugspawn', on: 'idle normal' }),
      clip(death ? symbol(death, { frames: 40, layers: [clip(breaking)] }) : breaking, { on: 'dead' }),
    ],
  });
}
