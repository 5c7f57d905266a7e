// The rocket ship, unit type 7: a slim aircraft with swept wings.
import { art, clip, point, symbol } from '../../format';
import { fuse, INK, path, poly, put, rect, solid } from '../../kit/draw';
import { ENAMEL, GEAR, LANTERN, SIGNAL, VISOR } from '../../kit/palette';
import { place, times } from '../../matrix';
import { driver, hovering, jetFlame, rocketPod, turretClip, vehicle, wreck } from './common';

/** The parts behind the pilot's head. */
const back = fuse([
  solid(poly('-8 -6, -30 -27 2, -38 -27 2, -27 -2'), SIGNAL), // far wing
  solid(rect(-34, -7, 10, 13, 2.4), GEAR), // jet
  solid(poly('-26 -9 4, 4 -12 4, 6 4, -26 8 3'), ENAMEL, 0.3, 0.7),
]);
/** The parts in front of the pilot's head. */
const front = fuse([
  solid(poly('-27 -4 4, 0 -5 2, 6 -8 3, 24 -6 8, 46 4 2, 22 9 6, -24 8 4'), ENAMEL, 0.3, 0.68),
  path(poly('28 -3.4, 46 4, 28 8'), SIGNAL[1]), // nose
  { d: poly('5 -7 1, 9 -14 3, 12 -13 2, 20 -6 1'), fill: VISOR[2], line: INK, w: 1.4 }, // windscreen
  solid(poly('8 2 1, -8 4, -31 18.6 1, -41 19.4 1, -27 0 2'), SIGNAL, 0.3, 0.7), // near wing
  path(poly('-20 3, -15 3, -32 17.6, -36 18'), ENAMEL[1]),
]);
const rockets = rocketPod(LANTERN);
/**
 * Builds the layers for one state from back to front: flame, rear parts, pilot, front parts. All
 * of them get the same `lean`, otherwise the ship would come apart when it tilts. The pilot's
 * offset -4, -5 and scale 0.86 are repeated in `still` below and have to change together.
 */
const body = (state: string) => {
  const isMoving = state === 'move';
  const lean = isMoving ? 5 : 0;
  // Puts the flame at the rear end of the jet, turned by 90 degrees, and stretches it while the
  // ship moves. The lean is multiplied in front of this placing, so the flame swings around the
  // ship's origin and not around its own.
  const flame = place(-33, 0, 90, isMoving ? 1.3 : 0.8, isMoving ? 1.5 : 0.7);
  return [
    clip(jetFlame, { at: times(place(0, 0, lean), flame) }),
    art(back, { at: hovering(lean) }),
    art(driver(SIGNAL), { at: hovering(lean, -4, -5, -0.08, 0.86) }),
    art(front, { at: hovering(lean) }),
  ];
};
vehicle('rocketFighter_states_865', {
  body,
  still: [back, put(driver(SIGNAL), -4, -5, 0, 0.86), front],
  wreck: wreck([back, front], { gun: rockets.picture, accent: SIGNAL, tilt: 13 }),
  wreckName: 'chuptarocketdie_880',
  wreckFrames: 55,
  teleportName: 'unit1teleportanimcopy4_888',
  beam: 2.2,
  gun: {
    name: 'choppa',
    at: [14, 9],
    picture: rockets.picture,
    clip: turretClip(rockets, 'choppa_rockets_870'),
  },
});
// The factor 0.9 applies to the picture alone. `shootPoint` is a layer of its own, so 18, 3 is
// already in the final scale.
symbol('rocketship_rockets_879', { layers: [art(put(rockets.picture, 0, 0, 0, 0.9)), point('shootPoint', 18, 3)] });
