// The transport helicopter, unit type 18, with a gunner in its door. The battle turns `gun` and `head`, and never hides
// them.
import { art, clip, loop, point, sprite, symbol, wave } from '../../format';
import { each, fuse, INK, line, path, poly, put, rect, solid, stroke } from '../../kit/draw';
import { ENAMEL, GEAR, LAGOON, VISOR } from '../../kit/palette';
import { place, times } from '../../matrix';
import { brokenRotor, driver, gatling, stillRotor, turningRotor, vehicle, wreck } from './common';

/**
 * The skids and the two rotor masts come before the cabin, which covers their inner ends. The dark
 * door comes last, as the background for the gunner, who is placed at -3, 4 inside it.
 */
const hull = fuse([
  stroke([...line('-20 10, -20 18'), ...line('22 10, 22 18')], INK, 4),
  solid(rect(-28, 16.4, 16, 3.6, 1.8), GEAR), // skids
  solid(rect(14, 16.4, 16, 3.6, 1.8), GEAR),
  solid(poly('-44 -26 4, -30 -27 4, -24 -14, -40 -8'), LAGOON),
  solid(poly('14 -22 3, 26 -22 3, 30 -12, 12 -12'), LAGOON),
  solid(poly('-42 -14 6, 24 -17 8, 42 -6 9, 43 6 6, 30 12 6, -30 12 8'), ENAMEL, 0.28, 0.74),
  path(poly('-39 1, 43 1, 42 5.4, -36.6 5.4'), LAGOON[1]),
  { d: poly('27 -13 3, 34 -11 4, 41 -2 2, 28 -2 1'), fill: VISOR[1], line: INK, w: 1.2 }, // windscreen
  path(poly('31 -11, 34 -10, 32.4 -4, 29.4 -4'), VISOR[2]),
  { d: rect(-14, -11, 24, 20, 2), fill: GEAR[0], line: INK, w: 1.4 }, // door
]);
/**
 * Each point lies 5 above the middle of a mast in `hull`. The moving and the still picture both
 * read this list, so their rotors agree.
 */
const ROTORS = '-37 -31, 20 -27';
const rotor = turningRotor(27, LAGOON);
symbol('bombchoppa_1502', { layers: [art(hull)] });
symbol('headarmy1tank2_1519', { layers: [art(driver(LAGOON))] });
/**
 * The muzzle point isn't scaled with the picture: 21, 2.4 holds for the gun after its reduction to
 * 0.8.
 */
const gun = sprite({ layers: [art(put(gatling(LAGOON).picture, 0, 0, 0, 0.8)), point('shootPoint', 21, 2.4)] });

const body = (state: string) => {
  const lean = state === 'move' ? 5 : 0;
  // The rotors tilt around the ship's origin together with the hull, but they don't bob with it.
  // The gunner is missing here because he is a separate named layer in `more`.
  return [
    clip('bombchoppa_1502', { at: loop((t) => place(0, wave(t) * 0.5, lean)) }),
    each(ROTORS, (x, y) => clip(rotor, { at: times(place(0, 0, lean), place(x, y)) })),
  ];
};
// The gunner's place and scale appear twice, in `still` and in `more`, and must stay equal.
vehicle('bombChopter_states_1501', {
  body,
  still: [hull, each(ROTORS, (x, y) => put(stillRotor(27, LAGOON), x, y)), put(driver(LAGOON), -3, 4, 0, 0.72)],
  wreck: wreck(hull, { gun: brokenRotor(27, LAGOON), accent: LAGOON, tilt: 9, size: 1.4 }),
  wreckName: 'chuptagunbombdropdead_1508',
  wreckFrames: 62,
  beam: 2.4,
  more: [
    clip('headarmy1tank2_1519', { name: 'head', on: 'idle move fire aiming', at: place(-3, 4, 0, 0.72) }),
    clip(gun, { name: 'gun', on: 'idle move fire aiming', at: place(3, 5) }),
  ],
});
