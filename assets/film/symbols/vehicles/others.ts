// Units that players can't own: the warhead, the trucks of medics and mechanics, the airlift's balloon, the air strike's
// bomber and a drone. They are unit types 8 and 12 to 16.
import { art, clip, loop, sprite, wave } from '../../format';
import { closed, fuse, INK, line, move, oval, path, poly, put, rect, round, solid, stroke } from '../../kit/draw';
import { head, sprig } from '../../kit/helmet';
import { ENAMEL, GEAR, LAGOON, LANTERN, MOSS, SIGNAL, VISOR } from '../../kit/palette';
import { place } from '../../matrix';
import { brokenRotor, driver, plainVehicle, turningRotor } from './common';

/** The sign of the medics. */
export const cross = fuse(
  [
    {
      d: poly('-15 -22, -8 -22, -8 -16, -2 -16, -2 -9, -8 -9, -8 -3, -15 -3, -15 -9, -21 -9, -21 -16, -15 -16'),
      fill: SIGNAL[1],
    },
  ],
  0.8,
);
/**
 * Returns the wheel as a list of three circles, so callers spread it into `fuse`. They run from
 * large to small because later shapes cover earlier ones; in reverse order the tyre would hide the
 * rim and the hub. With `r` = 8.2 the rim has a radius of about 5.1 and the hub about 3.8.
 */
const truckWheel = (x: number, y: number, r: number) => [
  { d: oval(x, y, r), fill: GEAR[1] },
  path(oval(x, y, r * 0.62), INK),
  path(oval(x, y, r * 0.46), ENAMEL[1]),
];

/** A warhead standing on its cradle. */
const warhead = fuse([
  stroke([...line('-14 -2, -19 18'), ...line('14 -2, 19 18')], INK, 5.4),
  stroke([...line('-14 -2, -19 18'), ...line('14 -2, 19 18')], GEAR[1], 2.4),
  solid(poly('-10 4, -20 12 1, -20 19 1, 20 19 1, 20 12 1, 10 4'), SIGNAL),
  solid(poly('-15 -8 8, -14 -28 8, 0 -46 6, 14 -28 8, 15 -8 8, 10 12 3, -10 12 3'), ENAMEL, 0.36, 0.8),
  path(poly('-11.6 -31, 0 -46 6, 11.6 -31'), SIGNAL[1]),
  ...sprig(-10, -32, 1),
  path(rect(-14.8, -2, 29.6, 4), GEAR[0]),
  { d: oval(0, -15, 8), fill: GEAR[0] }, // warning sign
  ...[60, 180, 300].map((turn) => path(move(closed('0 0, -3.4 -6.4, 3.4 -6.4'), 0, -15, turn), LANTERN[1])),
  path(oval(0, -15, 1.6), GEAR[0]),
]);

/** The medics' van with an open cab. */
const medicTruck = [
  fuse([
    stroke(line('-27 -24, -27 -34'), INK, 2), // antenna
    ...sprig(-27, -32, 0.9),
    solid(rect(-31, -26, 38, 35, 4), ENAMEL, 0.16, 0.76),
    path(rect(-31, 1, 38, 4), LAGOON[1]),
    cross,
  ]),
  put(driver(LAGOON), 16, -5, 0, 0.84),
  fuse([
    solid(poly('4 -6 2, 26 -6 4, 32 0 3, 32 9 2, 4 9 1'), ENAMEL, 0.3, 0.7),
    path(rect(4, 1, 28, 4), LAGOON[1]),
    { d: oval(29.6, -0.4, 2.4), fill: VISOR[2] }, // lamp
    ...truckWheel(-20, 11.6, 8.2),
    ...truckWheel(18, 11.6, 8.2),
  ]),
];

/** The mechanic's tow truck with its crane. */
const towTruck = [
  fuse([
    stroke(line('-30 -33, -30 -18, -30 -12 -25 -13'), INK, 5), // hook
    stroke(line('-30 -33, -30 -18, -30 -12 -25 -13'), GEAR[2], 2),
    solid(poly('-33 -37 1, -28 -38 1, -2 -4, -12 -4'), LANTERN, 0.3, 0.8),
  ]),
  put(head({ accent: LANTERN, crest: 'muffs' }), 10, -5, 0, 0.88),
  fuse([
    solid(poly('-32 -4 2, -4 -4 1, 0 -7 2, 23 -7 4, 31 0 3, 31 9 2, -32 9 2'), ENAMEL, 0.3, 0.7),
    path(rect(-32, 1.4, 63, 3.6), LANTERN[1]),
    { d: oval(28, -1, 2.6), fill: VISOR[2] }, // lamp
    ...truckWheel(-19, 11, 9),
    ...truckWheel(17, 11, 9),
  ]),
];

/**
 * The order of the three groups makes the picture: ropes and envelope first, then the passenger,
 * then the basket, which hides the lower part of his figure. The ropes start at y = 7, just below
 * the basket's rim at y = 6, so the basket also covers their lower ends. The narrow light stripe
 * must follow the wide one, or it would vanish under it.
 */
const balloon = [
  fuse([
    stroke([...line('-12 7, -18 -20'), ...line('12 7, 18 -20')], INK, 2),
    ...sprig(-8, -61, 1),
    { d: oval(0, -38, 24, 23), fill: round(0, -38, 24, ENAMEL) },
    path(poly('-8 -60 6, 8 -60 6, 10 -38, 6 -16 2, -6 -16 2, -10 -38'), LAGOON[1]),
    path(poly('-3 -60 1, 3 -60 1, 3.6 -38, 2 -15.6, -2 -15.6, -3.6 -38'), LAGOON[2]),
  ]),
  put(driver(LAGOON), 0, 7, 0, 0.8),
  fuse([
    solid(poly('-14 6 1.5, 14 6 1.5, 11 20 3, -11 20 3'), GEAR, 0.24, 0.8), // basket
    path(rect(-13, 10, 26, 2.8), LAGOON[1]),
  ]),
];

/**
 * Draws one bomb around `x`, its tail fin reaching back to `x - 8` and its nose to `x + 9`. The
 * fin overlaps the body by 1, so no gap shows between them. `bomb(-15)` covers -23 to -6 and
 * `bomb(3)` covers -5 to 12, which leaves 1 unit between them. The height is fixed: the top at y =
 * 11 lies just under the wing, whose lowest point is y = 10, so a moved wing needs new numbers
 * here.
 */
const bomb = (x: number) => [
  solid(poly(`${x - 8} 11 1, ${x - 4} 13.4, ${x - 4} 17, ${x - 8} 19.6 1`), SIGNAL),
  solid(poly(`${x - 5} 11, ${x + 4} 11 2, ${x + 9} 15.2 2, ${x + 4} 19.6 2, ${x - 5} 19.6`), GEAR),
];
/** The air strike's plane with its load under the wing. */
const bomber = [
  fuse([
    solid(poly('-22 -7, -42 -24 2, -33 -24 3, -15 -10'), MOSS), // tail
    solid(poly('-24 -2, -44 -5 1, -44 0 1, -20 4'), MOSS),
  ]),
  put(head({ accent: MOSS, crest: 'muffs' }), -2, -6, 0, 0.84),
  fuse([
    solid(poly('-34 -5 4, -12 -9 3, 8 -9 3, 26 -8 7, 31 0 5, 25 7 6, -8 8 6'), ENAMEL, 0.3, 0.7),
    path(poly('21 -8, 26 -8 7, 31 0 5, 25 7 6, 21 7.4'), MOSS[1]),
    { d: poly('8 -8 1, 11 -14 2, 14 -13 2, 20 -7.6 1'), fill: VISOR[2], line: INK, w: 1.3 }, // windscreen
    solid(rect(32, -17, 3, 33, 1.5), GEAR), // propeller
    solid(poly('29 -4 1, 37 -2 2, 37 2 2, 29 4 1'), MOSS),
    ...bomb(-15),
    ...bomb(3),
    solid(poly('-16 3 1, 14 2 2, 10 9 2, -22 10 2'), MOSS, 0.3, 0.7), // wing
  ]),
];

// A drone that carries one man between two fans
const FANS = [-21, 21];
/**
 * The two arms are centred on x = -21 and x = 21, the values in `FANS`, so a change there has to
 * be made here too. The pilot comes first because the cabin is painted over his lower half. Both
 * the flying drone and the still picture in `OTHERS` use this list, neither of which gets its fans
 * from here.
 */
const pod = [
  put(driver(LAGOON), 0, -5, 0, 0.86),
  fuse([
    solid(rect(-30, -6, 18, 5, 2), LAGOON),
    solid(rect(12, -6, 18, 5, 2), LAGOON),
    solid(poly('-13 -7 3, 13 -7 3, 14 2 5, 6 14 4, -6 14 4, -14 2 5'), ENAMEL, 0.3, 0.7),
    path(rect(-3, -6.6, 6, 20), LAGOON[1]),
    solid(rect(6, 5, 14, 4, 1), GEAR), // gun
    solid(rect(18, 3.6, 3, 7, 1), LAGOON),
  ]),
];
/**
 * Both fans play this one clip. Its size and colour are repeated for `brokenRotor` in `OTHERS`,
 * and the two should agree so that the fans keep their size when they break.
 */
const fan = turningRotor(13, LAGOON);
/**
 * Only the pod bobs; the fans keep their height of -12 and are painted over it. The clip serves as
 * the `alive` form of the drone, while its still picture has broken rotors at -10 instead.
 */
const flyingDrone = sprite({
  frames: 24,
  layers: [art(pod, { at: loop((t) => place(0, wave(t) * 0.8)) }), FANS.map((x) => clip(fan, { at: place(x, -12) }))],
});

/** The clips of these units with all their states. */
export const OTHERS = {
  drone: plainVehicle([pod, FANS.map((x) => put(brokenRotor(13, LAGOON), x, -10))], { ground: 16, alive: flyingDrone }),
  warhead: plainVehicle(warhead),
  medicTruck: plainVehicle(medicTruck),
  bomber: plainVehicle(bomber),
  balloon: plainVehicle(balloon),
  towTruck: plainVehicle(towTruck),
};
