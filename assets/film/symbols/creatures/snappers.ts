// The snappers: buds of claws in the ground, 40 x 40. They are closed while they sleep. When they open, a gunner appears.
import { WAKING } from '../../../../src/game/general/labels';
import { art, clip, loop, sprite, symbol, wave } from '../../format';
import { DEEP, eyes, GLOWS, podGun } from '../../kit/alien';
import { curve, fuse, leaf, limb, oval, path, poly, put, soft, solid, stroke } from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { place } from '../../matrix';
import { alienGun, states, struck, wreck } from './common';

/** The angle of the open claws, in degrees. */
const OPEN = 34;
// The movement of the snapper that wakes up, frame by frame. Then the last value remains.
const CORE_HEIGHT = [1, 0.96, 0.9, 0.94, 1, 0.8, 0.5];
/**
 * The claws first press together, down to -5 on frame 3, then swing past their goal to 46 on frame
 * 8 and settle. The list ends with OPEN because the last value is held, and the normal state sways
 * around that same angle.
 */
const CLAW_ANGLE = [0, -3, -5, -3, 0, 14, 34, 46, 42, 32, 31, OPEN];
/**
 * The zeros keep the list in step with the frames, since the gunner is first drawn on frame 6. It
 * overshoots to 1.12 on frame 9 and has to end with 1, its full height.
 */
const GUNNER_HEIGHT = [0, 0, 0, 0, 0, 0.3, 0.75, 1.08, 1.12, 1.04, 0.98, 1];
/**
 * Frames count from 1. Past the end the last value is held: frame 20 of CORE_HEIGHT reads index 6,
 * which is 0.5. Frame 0 or an empty list gives 0.
 */
const on = (values: readonly number[], frame: number) => values[Math.min(frame, values.length) - 1] ?? 0;

for (const [weapon, name, waking, gun, death] of [
  ['bolt', 'popupBaddie1_1908', 'popupbaddie1_down_1909', 'cheepcheep_gun_1924', 'cheepcheep_dead_1927'],
  ['bomb', 'popupBaddie2_1929', 'cheepcheepflamecopy_1930', 'cheepcheep_guncopy_1941', 'cheepcheepflamecopy3_1945'],
] as const) {
  const glow = GLOWS[weapon];
  /** The right claw with its hinge at 0, 0. */
  const claw = fuse([
    solid(limb('0 0, 8.6 -9, 8.6 -21, -5 -33', [8, 15, 11, 0.8], 7), VENOM, 0.3, 0.74),
    stroke(curve('4 -1, 10 -9, 9.6 -17, 5.6 -23'), DEEP[0], 1.6),
    path(oval(10.4, -11, 1.8), glow[1]),
  ]);
  const leftClaw = put(claw, 0, 0, 0, -1, 1);
  /** The glowing inside, visible between the closed claws. */
  const core = fuse([
    { d: oval(0, 7, 11, 13), fill: DEEP[0] },
    path(leaf(0, 17, 24, 5, -90, 0, 0.5), glow[0]),
    path(leaf(0, 14, 17, 2.6, -90, 0, 0.5), glow[1]),
  ]);
  const gunner = fuse([
    solid(limb('0 17, -3 11, -1 2', [12, 9, 10]), DEEP, 0.2, 0.8), // neck
    solid(soft('-13 -6, -10 -17, 2 -21, 13 -14, 13 -3, 2 4, -9 3'), VENOM, 0.34, 0.72),
    eyes('7 -10 4.2, -1 -13 2.8, -7 -12 1.7', glow),
  ]);
  const ground = fuse([solid(poly('-19 20 2, -15 12 4, 0 13.6 4, 15 12 4, 19 20 2'), DEEP, 0.3, 0.9)]);
  const gunPicture = podGun(glow, 0.95);
  // One side is the mirror image of the other: side flips the position, the angle and the drawing.
  // An angle of 34 puts the right claw at x = 10, turned by 34, and the left one at x = -10,
  // turned by -34. The callback gets both t and the frame, because waking reads a list by frame
  // and the open state sways with t.
  const claws = (angle: (t: number, frame: number) => number) =>
    [1, -1].map((side) => art(claw, { at: loop((t, frame) => place(side * 10, 15, side * angle(t, frame), side, 1)) }));

  symbol(waking, {
    frames: WAKING.bud,
    layers: [
      art(core, {
        // Shrinks the core towards the ground: at a height of 0.5, y = 20 goes to 10 + 10 = 20.
        at: (frame) => {
          const height = on(CORE_HEIGHT, frame);
          return place(0, (1 - height) * 20, 0, 1, height);
        },
      }),
      art(gunner, {
        on: '6-',
        // The gunner grows out of y = 16, which stays fixed even when the height exceeds 1. It is
        // also narrower while it is low: a height of 0.75 gives a width of 0.875.
        at: (frame) => {
          const height = on(GUNNER_HEIGHT, frame);
          return place(0, (1 - height) * 16, 0, 0.5 + height * 0.5, height);
        },
      }),
      claws((_, frame) => on(CLAW_ANGLE, frame)),
      art(ground),
      art(gunPicture, {
        on: '7-',
        // The gun grows while it rises, from y = 1.5 on frame 7 to -2 on frame 12. That is where
        // the clip 'badgun' sits once the snapper is awake.
        at: (frame) => place(1, -2 + (1 - on(GUNNER_HEIGHT, frame)) * 14, 0, on(GUNNER_HEIGHT, frame)),
      }),
    ],
  });
  alienGun(weapon, { name: gun, enlarged: 1.26 });
  const open = sprite({
    frames: 36,
    layers: [
      art(gunner, { at: loop((t) => place(0, 0, wave(t) * 2, 1 - wave(t) * 0.02, 1 + wave(t) * 0.03)) }),
      claws((t) => OPEN + wave(t, 1, 1) * 3),
      art(ground),
    ],
  });
  const pieces = [
    [claw, 10, 12, 2.6, -4.4, 16],
    [leftClaw, -10, 12, -2.6, -4.8, -18],
    [gunPicture, 1, -4, 1, -6.4, 27],
  ] as const;
  symbol(death, { frames: 13, layers: [clip(wreck(weapon, pieces, { y: 0 }))] });
  // A motionless copy of the open snapper for the shock state. Its hinges at 10, 15 and -10, 15
  // and its angle must match the layers from claws, or the claws jump when it is hit. The gun is
  // left out because its own clip stays visible during a shock.
  const still = [gunner, put(claw, 10, 15, OPEN), put(leftClaw, -10, 15, -OPEN), ground];
  states(
    name,
    { idle: clip(waking, { name: 'popup' }), normal: open, shock: struck(still, 0.8, 4), dead: death },
    clip(gun, { name: 'badgun', on: 'normal shock', at: place(1, -2, 0, 1.26) }),
  );
}
