// The laser buggy, unit type 22.
import { art, clip, loop, point, sprite, wave } from '../../format';
import { fuse, INK, line, oval, path, poly, put, rect, solid, stroke } from '../../kit/draw';
import { ENAMEL, GEAR, LAGOON, VISOR } from '../../kit/palette';
import { place } from '../../matrix';
import { antenna, antennaClip, driver, gunWith, turningWheel, vehicle, wheel, wreck } from './common';

/** The parts behind the driver: half of the frame, and the engine. */
const back = fuse([
  stroke(line('-24 -4, -17 -26, 8 -27'), INK, 5.6),
  stroke(line('-24 -4, -17 -26, 8 -27'), LAGOON[1], 2.6),
  solid(rect(-29, -9, 12, 11, 2), GEAR),
]);
/** The parts in front of the driver. */
const front = fuse([
  stroke(line('8 -27, 19 -5'), INK, 5.6),
  stroke(line('8 -27, 19 -5'), LAGOON[1], 2.6),
  solid(poly('-30 0 3, -12 1 2, -6 -6 3, 14 -6 3, 32 0 4, 33 8 2, -28 9 2'), ENAMEL, 0.3, 0.7),
  path(poly('0 -6, 7 -6, 2 8.4, -5 8.4'), LAGOON[1]),
  { d: oval(28.4, 2.4, 3), fill: VISOR[2] },
  solid(rect(-31, 6, 65, 4, 1.6), LAGOON),
]);
const gun = gunWith('-6 18 4.4, 0.6 18 4.4', LAGOON);
/**
 * At 0.84 the barrel tips end at about x 22.7 instead of 27, so `shootPoint` at x 26 lies just in
 * front of them. The wreck throws off the unscaled `gun`.
 */
const laser = put(gun, 0, 0, 0, 0.84);
const stillWheel = wheel(10);
/**
 * The four spokes look the same after a quarter turn, so this loop of 90 degrees repeats without a
 * jump.
 */
const rollingWheel = turningWheel(10);
const WHEELS = [-19, 21];

const body = (state: string) => {
  const isMoving = state === 'move';
  /** The position of a part that bounces with the buggy. It follows with the delay `late`. */
  const bouncing = (x = 0, y = 0, late = 0, size = 1) =>
    loop((t) =>
      place(x, y + wave((t + late) % 1) * (isMoving ? 1.5 : 0.35), isMoving ? wave(t + late) * 1.6 : 0, size),
    );
  // The driver trails the frame by 0.15 of the loop: at t 0.15 his phase is (0.15 + 0.85) % 1 = 0.
  // The wheels don't bounce, so they stay on the ground.
  return [
    clip(antennaClip(state), { at: place(-25, -6) }),
    art(back, { at: bouncing() }),
    art(driver(LAGOON), { at: bouncing(-5, -6, 0.85, 0.9) }),
    art(front, { at: bouncing() }),
    WHEELS.map((x) => (isMoving ? clip(rollingWheel, { at: place(x, 10) }) : art(stillWheel, { at: place(x, 10) }))),
  ];
};
// Positions in `still` must match those in `body`, or parts would jump when the state changes. The
// wreck keeps just the rear wheel, because `wreck` rolls the other away from x 20, y 10, about
// where the front one was.
vehicle('jeep_states_889', {
  body,
  still: [
    put(antenna, -25, -6),
    back,
    put(driver(LAGOON), -5, -6, 0, 0.9),
    front,
    WHEELS.map((x) => put(stillWheel, x, 10)),
  ],
  wreck: wreck([back, front, put(stillWheel, -19, 10)], {
    gun,
    accent: LAGOON,
    wheel: stillWheel,
  }),
  wreckName: 'jungleunits167_909',
  wreckFrames: 61,
  teleportName: 'unit1teleportanimcopy5_918',
  gun: {
    name: 'bazooka',
    at: [0, -33],
    picture: laser,
    clip: sprite({ layers: [art(laser), point('shootPoint', 26, -1)] }),
  },
});
