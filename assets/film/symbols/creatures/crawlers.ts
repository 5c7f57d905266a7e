// The crawling aliens: curled shells on hooks, 40 x 30. The ground is at y 20. Nests hatch them.
import { art, clip, loop, sprite, symbol, wave } from '../../format';
import { DEEP, eyes, GLOWS } from '../../kit/alien';
import {
  around,
  curl,
  curve,
  fuse,
  glow,
  limb,
  oval,
  type Picture,
  path,
  put,
  type Ramp,
  round,
  soft,
  solid,
  stroke,
} from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { place, times } from '../../matrix';
import { states, struck, type Thrown, wreck } from './common';

/** A leg that starts at 0, 0 and is 10.6 long. */
const leg = (ramp: Ramp) =>
  fuse([solid(limb('0 -1, -4.6 0.4, -5.6 5, -2.6 10.4', [5.4, 5, 3.8, 0.8]), ramp, 0.2, 0.8)], 1.3);
const FAR_LEG = leg(DEEP);
const NEAR_LEG = leg(VENOM);
/** The x positions of the legs. */
const FAR = [-4, 5, 14];
const NEAR = [-9, 1, 11];

/**
 * Builds what depends on the weapon's glow: `crawling` is the animated sprite, `still` the pose
 * that `struck` makes flicker, and `pieces` the parts that `wreck` throws. The legs are shared by
 * both weapons.
 */
function crawler(weapon: 'bolt' | 'bomb') {
  const colours = GLOWS[weapon];
  const spiral = curve(curl(-4, 2, 10, 40, 1.5, 0.1));
  const body = fuse([
    solid(limb('12 11, 18 15, 23 12, 22 8', [7, 5, 3.4, 0.8]), DEEP), // jaw
    solid(soft('4 0, 14 -1, 22 5, 19 13, 6 14'), VENOM, 0.3, 0.7), // head
    { d: oval(-4, 1, 15.5, 12.5), fill: round(-4, 1, 14, VENOM) }, // shell
    stroke(spiral, VENOM[0], 5),
    stroke(spiral, colours[1], 2.6),
    eyes('15.6 4.4 3.6', colours),
  ]);
  const steps = (leg: Picture, places: readonly number[], phase: number) =>
    places.map((x, i) => {
      // Neighbouring legs are 2.1 apart, about a third of 2 * PI, so the three legs of a row take
      // turns. A leg is lifted only while its wave is positive. Otherwise it hangs from y 9, which
      // puts the tip of an unturned leg at 9 + 10.4 = 19.4, close to the ground.
      const start = i * 2.1 + phase;
      return art(leg, {
        at: loop((t) => place(x, 9 - Math.max(0, wave(t, 1, start + 1.6)) * 2, wave(t, 1, start) * 15)),
      });
    });
  const ember = glow(-4, 1, 13, [0, '#fff6c8', 0.95], [0.5, GLOWS.bomb[1], 0.7], [1, GLOWS.bomb[1], 0]);
  const crawling = sprite({
    frames: 12,
    layers: [
      steps(FAR_LEG, FAR, 3),
      art(body, { at: loop((t) => place(0, wave(t, 2) * 0.8, wave(t) * 1.4)) }),
      weapon === 'bomb' && art(path(oval(-4, 1, 13, 10.6), ember), { alpha: loop((t) => Math.max(0, wave(t)) * 0.9) }),
      steps(NEAR_LEG, NEAR, 0),
    ],
  });
  const still = [FAR.map((x) => put(FAR_LEG, x, 9)), body, NEAR.map((x) => put(NEAR_LEG, x, 9))];
  // The near legs start at the positions in `NEAR`, so change both together. The body rises from y
  // 0 to -9.5 by frame 6, because `toss` adds 0.9 to its speed of -4.6 before each step. It lands
  // on the default floor in frame 13.
  const pieces: Thrown[] = [
    [body, 0, 0, 0.5, -4.6, 15],
    [NEAR_LEG, -9, 9, -3.4, -4, -29],
    [NEAR_LEG, 1, 9, 1, -5, 34],
    [NEAR_LEG, 11, 9, 3.6, -3.6, 23],
  ];
  return { body, crawling, still, pieces };
}
const bolt = crawler('bolt');
const bomb = crawler('bomb');
/** The sprites of the crawling aliens. */
export const CRAWLING = { bolt: bolt.crawling, bomb: bomb.crawling };

// The alien attacks: it crouches, then leaps forward with its legs trailing behind.
const LEAP = [
  place(-3, 3, 12, 0.94, 0.9),
  place(3, -3, -20, 1.12, 0.92),
  place(6, -5, -26, 1.08, 0.96),
  place(4, -4, -22, 1.04, 1),
];
const leap = (frame: number) => around(LEAP, frame - 1);
/**
 * The leg's own place is nested in the pose of the body, so the hip stays attached while the body
 * leaps and the leg turns around it.
 */
const leaping = (leg: Picture, x: number, turn: (frame: number) => number) =>
  art(leg, { at: (frame) => times(leap(frame), place(x, 8, turn(frame))) });
// Positive angles swing legs backwards: the far ones go from 29 to 56 degrees. The front near leg
// turns the other way, to -88 degrees in frame 4, and so reaches forward.
symbol('scuttlebugattack_1959', {
  frames: 4,
  layers: [
    FAR.map((x) => leaping(FAR_LEG, x, (frame) => 20 + frame * 9)),
    art(bolt.body, { at: leap }),
    [-9, 1].map((x) => leaping(NEAR_LEG, x, (frame) => 24 + frame * 9)),
    leaping(NEAR_LEG, 12, (frame) => -frame * 22),
  ],
});
symbol('scuttlebugdie_1960', { frames: 20, layers: [clip(wreck('bolt', bolt.pieces, { y: 4, size: 0.9 }))] });
// The order of the rows sets the frame numbers, and the clip waits on the first, so `normal` must
// stay on top.
states('scuttlebugbaddieR_1947', {
  normal: bolt.crawling,
  shock: struck(bolt.still, 0.7, 8),
  dead: 'scuttlebugdie_1960',
  attack: 'scuttlebugattack_1959',
});
states('scuttlebugbaddie2R_1963', {
  normal: clip(bomb.crawling, { name: 'bug' }),
  shock: struck(bomb.still, 0.7, 8),
  dead: wreck('bomb', bomb.pieces, { y: 4, size: 1.2 }),
});
