// The nests that hatch crawling aliens, 40 x 40: armour in front, an open door behind. While they sleep, the door is closed.
import { art, clip, loop, sprite, symbol, wave } from '../../format';
import { DEEP, GLOWS, PALE, teeth } from '../../kit/alien';
import {
  both,
  curve,
  edged,
  fuse,
  leaf,
  limb,
  move,
  oval,
  path,
  put,
  type Ramp,
  soft,
  solid,
  stroke,
} from '../../kit/draw';
import { VENOM } from '../../kit/palette';
import { place } from '../../matrix';
import { hatching, SHARDS, states, struck, wreck } from './common';
import { CRAWLING } from './crawlers';

const plate = (x: number, y: number, size: number, ramp: Ramp) =>
  edged(move(soft('-9 12, -8 -8, 2 -13, 13 -4, 12 13, 2 16'), x, y, 0, size), ramp, 0.36, 0.76);
/**
 * Painted from back to front: the roots, the body, a pale leaf, then three plates. The plates sit
 * to the right, so that they leave room for the door around -12.6, 5.
 */
const hive = fuse([
  ...both('-12 13, -21 13, -26 19.4').map((root) => solid(limb(root, [9, 6, 1]), DEEP)),
  solid(soft('-21 21, -23 2, -14 -16, 3 -22, 19 -12, 22 8, 20 20.6'), VENOM, 0.28, 0.72),
  solid(leaf(2, -16, 15, 6, -52), PALE),
  plate(3, -6, 0.92, VENOM),
  plate(12, 3, 0.94, PALE),
  plate(7, 11, 0.7, VENOM),
]);

for (const [weapon, name, hatchling, death] of [
  ['bolt', 'spawner1_1975', 'bug_spawn_1985', 'nest1_die_1987'],
  ['bomb', 'spawner2_2010', 'bug_spawncopy_2021', 'nest1red_die_2023'],
] as const) {
  const glow = GLOWS[weapon];
  // The door and the lid share this outline, so the closed lid covers the whole dark opening. The
  // glowing rings of the door are the same oval at 0.8, 0.56 and 0.3 of its size, written out as
  // numbers, so they have to be changed along with it.
  const frame = oval(-12.6, 5, 9.4, 12);
  const door = fuse(
    [
      { d: frame, fill: DEEP[0] },
      path(oval(-12.6, 5, 7.52, 9.6), glow[0]),
      path(oval(-12.6, 5, 5.264, 6.72), glow[1]),
      path(oval(-12.6, 3.56, 2.82, 3.6), glow[2]),
      ...teeth('-18 -3.4 6 60, -11 -6 6.4 92, -19 13 5.6 -46, -11 16 6 -88'),
    ],
    1.3,
  );
  const lid = fuse([solid(frame, DEEP, 0.3, 0.8), stroke(curve('-20 4, -16 7, -9 7, -5.4 4'), glow[1], 1.8)], 1.3);
  // Stretches the hive without lifting it off the ground: when the wave is 1, a point at y = 20
  // goes to 20 * 1.02 - 0.4 = 20.
  const breath = loop((t) => place(0, -0.4 * wave(t), 0, 1 - wave(t) * 0.012, 1 + wave(t) * 0.02));
  // Pulses around the centre of the door instead of 0, 0. With a size of 1.05 the centre goes to
  // -12.6 * 1.05 + 0.63 = -12.6, so it stays in place.
  const glowing = loop((t) => {
    const size = 1 + wave(t, 2) * 0.05;
    return place(-12.6 * (1 - size), 5 * (1 - size), 0, size);
  });
  hatching(hatchling, CRAWLING[weapon], 'bug', [-12, 4], [-12, 0], -1);
  const pieces = [
    [SHARDS.pale, 10, -2, 3, -5, 14],
    [SHARDS.violet, 0, -10, -1, -7, -17],
    [SHARDS.dark, -10, 4, -3.6, -4.4, -12],
    [put(SHARDS.violet, 0, 0, 0, 0.7), 12, 4, 4, -3, 21, 15],
    [door, 0, 0, -0.6, -0.8, 2],
  ] as const;
  symbol(death, { frames: 21, layers: [clip(wreck(weapon, pieces, { size: 1.25, y: 0 }))] });
  // The clip of the hatchling is limited to idle and normal, so a nest that is struck or destroyed
  // does not show it.
  states(
    name,
    {
      idle: sprite({ frames: 60, layers: [art(hive, { at: breath }), art(lid, { at: breath })] }),
      normal: sprite({ frames: 24, layers: [art(hive, { at: breath }), art(door, { at: glowing })] }),
      shock: struck([hive, door], 0.9, 4),
      dead: death,
    },
    clip(hatchling, { name: 'bugspawn', on: 'idle normal' }),
  );
}
