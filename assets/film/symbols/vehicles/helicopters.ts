// The helicopters with a gatling gun (unit type 6) and with rockets (type 9), and the one that lifts units out of the
// battle.
import { art, clip, symbol } from '../../format';
import { fuse, INK, line, oval, path, poly, put, type Ramp, rect, solid, stroke } from '../../kit/draw';
import { head } from '../../kit/helmet';
import { ENAMEL, GEAR, MOSS, SIGNAL, VISOR } from '../../kit/palette';
import { place, times } from '../../matrix';
import {
  brokenRotor,
  driver,
  gatling,
  hovering,
  rocketPod,
  stillRotor,
  tailRotor,
  turningRotor,
  turretClip,
  vehicle,
  wreck,
} from './common';
import { cross } from './others';

/**
 * An open helicopter without its rotor. `back` is drawn behind the pilot's head, `front` in front of it. The skids
 * stand on y 20. `hasRockets` gives it rocket pods on its sides.
 */
const helicopter = (accent: Ramp, hasRockets: boolean) => ({
  back: fuse([
    ...(hasRockets
      ? [
          solid(poly('-20 -10, -34 -29 2, -26 -30 2, -12 -12'), accent),
          solid(poly('-12 -14 3, -30 -14 3, -33 -2 3, -10 8 3'), ENAMEL, 0.3, 0.66),
          solid(rect(-37, -11, 6, 8, 1.6), GEAR),
        ]
      : [
          solid(poly('-8 -12 3, -38 -12 1, -45 -22 2, -38 -23 2, -32 -15 3, -6 -15'), accent),
          solid(poly('-10 -14 3, -36 -11 1, -38 -6 2, -8 4 3'), ENAMEL, 0.3, 0.66),
        ]),
    solid(poly('-14 -26 2, -4 -27 2, -2 -8, -16 -8'), GEAR),
    stroke([...line('-10 9, -14 18'), ...line('10 9, 14 18')], INK, 4),
    solid(rect(-22, 16.4, 46, 3.6, 1.8), GEAR), // skid
  ]),
  front: fuse([
    solid(poly('-17 -8 5, 4 -9 3, 9 -4 2, 25 -4 8, 29 4 5, 18 11 6, -12 11 7'), ENAMEL, 0.3, 0.72),
    path(poly('-8 -8.6, -1 -8.8, -6 10.6, -13 9.6'), accent[1]),
    { d: poly('10 -5 1, 15 -13 3, 18 -12 2, 24 -3.6 1'), fill: VISOR[2], line: INK, w: 1.4 }, // windscreen
    path(rect(20, 3, 7, 2.6, 1), accent[1]),
    hasRockets && solid(rect(-10, 3, 20, 9, 3), accent),
    hasRockets && path(rect(6, 4.4, 3, 6), GEAR[0]),
  ]),
});
interface Names {
  /**
   * The symbol that `turretClip` returns. Its turret must be of the kind that `hasRockets` selects
   * for the still picture.
   */
  gun: string;
  /**
   * Without it, `vehicle` makes the wreck an unnamed sprite.
   */
  wreckName?: string;
}
/**
 * Builds one of the two armed helicopters and registers it through `vehicle`, which calls `body`
 * once for each living state. When it moves, everything in `body` leans 7 degrees, nose down.
 * Rotors are placed with `onBody`, which turns their offset with the lean but leaves out the
 * hovering: the tail rotor goes from -42, -20 to about -39, -25. With rockets, a second, smaller
 * main rotor replaces the tail rotor.
 */
function helicopterClip(name: string, accent: Ramp, hasRockets: boolean, { gun, wreckName }: Names) {
  const { back, front } = helicopter(accent, hasRockets);
  const rotor = turningRotor(32, accent);
  const body = (state: string) => {
    const lean = state === 'move' ? 7 : 0;
    const onBody = (x: number, y: number, size = 1) => times(place(0, 0, lean), place(x, y, 0, size));
    return [
      !hasRockets && clip(tailRotor, { at: onBody(-42, -20) }),
      art(back, { at: hovering(lean) }),
      art(driver(accent), { at: hovering(lean, 2, -6, -0.08, 0.86) }),
      art(front, { at: hovering(lean) }),
      clip(rotor, { at: onBody(-8, -31) }),
      hasRockets && clip(rotor, { at: onBody(-8, -38, 0.8) }),
    ];
  };
  // The still rotor is part of `still`, but the turret isn't, because `vehicle` adds it from
  // `gun.picture`. For the wreck, the broken rotor is passed as `gun`, so it is the part that
  // flies off. The pilot is left out there, since `wreck` adds a helmet that hops out.
  vehicle(name, {
    body,
    still: [back, put(driver(accent), 2, -6, 0, 0.86), front, put(stillRotor(32, accent), -8, -31)],
    wreckName,
    wreck: wreck([back, front], { gun: brokenRotor(32, accent), accent, tilt: 16 }),
    gun: {
      name: 'choppa',
      at: [12, 9],
      picture: (hasRockets ? rocketPod : gatling)(accent).picture,
      clip: gun,
    },
  });
}
// The turret gets a symbol name here because the rescue helicopter below places the same clip by
// that name.
helicopterClip('helicopter_states_1388', MOSS, false, {
  gun: turretClip(gatling(MOSS), 'choppa_1389'),
  wreckName: 'chuptagundie_1396',
});
// The same drawing as the helmet that `wreck` throws out of the green helicopter above.
symbol('headarmy1tank2dead_1399', { layers: [art(head({ accent: MOSS, crest: 'band' }, { off: true }))] });
// Neither the turret nor the wreck has a symbol name here, so both become sprites.
helicopterClip('rocket_choppa_states_1418', SIGNAL, true, { gun: turretClip(rocketPod(SIGNAL)) });

// The helicopter that lifts units out of the battle. The game hides its turret.
const { back, front } = helicopter(SIGNAL, false);
// This one bypasses `vehicle`: it has no state labels, doesn't hover and has no wreck. Its offsets
// repeat those in `helicopterClip`, so a change to the shared drawing must be matched in both
// places.
symbol('redCross_chopper_3491', {
  layers: [
    clip(tailRotor, { at: place(-42, -20) }),
    art(back),
    art(put(driver(SIGNAL), 2, -6, 0, 0.86)),
    art([front, path(oval(-3, 4, 7.8), ENAMEL[2], { line: INK, w: 1.4 }), put(cross, 2.75, 10.25, 0, 0.5)]),
    clip(turningRotor(32, SIGNAL), { at: place(-8, -31) }),
    clip('choppa_1389', { name: 'choppa', at: place(12, 9) }),
  ],
});
