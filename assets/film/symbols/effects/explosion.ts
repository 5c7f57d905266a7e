// Explosions. The game shows them at twice this size.
import { art, clip, fall, sprite, symbol } from '../../format';
import {
  type Colour,
  type Dice,
  dice,
  INK,
  ink,
  leaf,
  mix,
  move,
  type Picture,
  path,
  paths,
  poly,
  scallop,
  star,
} from '../../kit/draw';
import { LANTERN, SIGNAL, SMOKE, SPRIG, STONE, WOOD } from '../../kit/palette';
import { clamp, place } from '../../matrix';

/**
 * Returns the puffs of smoke of an explosion: position and radius relative to its size, and how much later each one
 * vanishes.
 */
function puffsOf(count: number, seed: number) {
  const rnd = dice(seed);
  return Array.from({ length: count }, (_, i) => {
    const angle = i * 2.4 + rnd.in(-0.3, 0.3);
    const distance = Math.sqrt((i + 0.3) / count);
    return {
      x: Math.cos(angle) * distance,
      y: Math.sin(angle) * distance * 0.85,
      r: 0.6 - distance * rnd.in(0.2, 0.36),
      late: rnd() * 0.4,
      seed: i + 5,
    };
  });
}
type Puff = ReturnType<typeof puffsOf>[number];
/** The picture of an explosion with the radius `size`. `t` goes from 0 to 1. */
function burst(t: number, size: number, all: readonly Puff[]): Picture {
  if (t < 0.04)
    return [
      path(star(7, size * 1.15, size * 0.5, 0.3), SIGNAL[1], ink(0.9)),
      path(star(7, size * 0.9, size * 0.44, 0.3), LANTERN[1]),
      path(star(7, size * 0.62, size * 0.36, 0.3), LANTERN[2]),
    ];
  const growth = 1 - (1 - Math.min(1, t * 2)) ** 6;
  const isHot = t < 0.42;
  const isCooling = t > 0.3;
  /** All puffs, or those that `keep` selects, in one colour. They are scaled, and moved down by a share of their radius. */
  const puffs = (scale: number, down: number, colour: Colour, keep: (puff: Puff) => boolean = () => true): Picture =>
    all.filter(keep).map((puff) => {
      const left = clamp(1.15 - Math.max(0, t - 0.4 - puff.late * 0.5) * 2.2);
      const r = size * puff.r * (0.7 + growth * 0.42) * left * scale;
      if (r < 0.7) return [];
      const x = size * puff.x * (0.3 + growth * 0.7);
      const y = size * (puff.y * (0.3 + growth * 0.62) - Math.max(0, t - 0.3) * (0.8 + puff.late)) + down * r;
      return path(scallop(x, y, r, r * 0.94, 6, dice(puff.seed), 0.27), colour);
    });
  const [rim, shade, body, light]: readonly [Colour, Colour, Colour, Colour] = !isHot
    ? [INK, ...SMOKE]
    : isCooling
      ? [INK, mix(SMOKE[0], SIGNAL[0], 0.35), SIGNAL[0], SIGNAL[1]]
      : [mix(SIGNAL[0], INK, 0.55), SIGNAL[0], SIGNAL[1], LANTERN[1]];
  const core = scallop(0, -size * t * 0.3, size * (0.64 - t * 0.7), size * (0.54 - t * 0.6), 7, dice(3), 0.3);
  const glowsBelow = ({ y, late }: Puff) => y > 0 && late < 0.24;
  return [
    puffs(1.15, 0, rim),
    puffs(1, 0, shade),
    puffs(0.84, -0.16, body),
    puffs(isHot ? 0.58 : 0.46, -0.36, light, ({ y }) => isHot || y < 0.3),
    isHot && path(core, isCooling ? LANTERN[1] : LANTERN[2]),
    !isHot && t < 0.62 && [puffs(0.5, 0.3, SIGNAL[1], glowsBelow), puffs(0.26, 0.6, LANTERN[1], glowsBelow)],
  ];
}
/** Creates a clip with 24 random pictures of debris. The game picks one of them for each explosion. */
const randomPictures = (draw: (rnd: Dice) => Picture) =>
  sprite({
    frames: 24,
    cells: true,
    stops: [1],
    layers: [art(Object.fromEntries(Array.from({ length: 24 }, (_, i) => [i + 1, draw(dice(i * 7 + 3))])))],
  });
const leaves = randomPictures((rnd) => {
  const all = Array.from({ length: 7 }, (_, i) => {
    const angle = i * 0.9 + rnd.in(-0.3, 0.3);
    const distance = rnd.in(12, 22);
    const [x, y] = [Math.cos(angle) * distance, Math.sin(angle) * distance * 0.85 - 2];
    return leaf(x, y, rnd.in(4, 6.5), rnd.in(2.4, 3.4), angle * 57 + rnd.in(-70, 70));
  });
  return [paths(all.slice(0, 4), SPRIG[2], ink(0.7)), paths(all.slice(4), SPRIG[1], ink(0.7))];
});
const chips = randomPictures((rnd) => {
  const all = Array.from({ length: 6 }, () => {
    const angle = rnd.in(0, 6.28);
    const distance = rnd.in(9, 21);
    const chip = poly('-1 0.4, -0.3 -0.8, 1 -0.3, 0.4 0.8');
    return move(chip, Math.cos(angle) * distance, Math.sin(angle) * distance * 0.85, 0, rnd.in(1.2, 2.6));
  });
  return [paths(all.slice(0, 3), STONE[1], ink(0.7)), paths(all.slice(3), WOOD[1], ink(0.7))];
});
/** Debris that flies outwards: its scale changes from `from` to `to`, it turns, and it falls by `drop` pixels. */
const debris = (from: number, to: number, drop: number) => ({
  at: fall((t) => place(0, t * t * drop, t * 30 * (to > 1.5 ? 1 : -1), from + (to - from) * (1 - (1 - t) ** 3))),
  alpha: (frame: number) => (frame === 1 ? 0 : clamp((15 - frame) / 4)),
});
/** The radius of an explosion. */
const SIZE = 18;
const PUFFS = puffsOf(9, 5);
const flash = path(star(9, SIZE * 1.62, SIZE * 0.8, 0.2), LANTERN[2], { a: 0.85 });
symbol('ExplosionAnim', {
  frames: 15,
  layers: [
    clip(chips, { name: 'exp2', ...debris(0.4, 1.6, 14) }),
    art(flash, { on: 2 }),
    art(fall((t) => burst(t, SIZE, PUFFS))),
    clip(leaves, { name: 'exp1', ...debris(0.45, 1.45, 9) }),
  ],
});
const VEHICLE_PUFFS = puffsOf(12, 6);
/** The explosion of a vehicle, which is larger and has no flash. */
export const vehicleExplosion = sprite({
  frames: 15,
  stops: [15],
  layers: [
    art(
      fall((t) => burst(t, 30, VEHICLE_PUFFS)),
      { on: '1-14' },
    ),
    clip(leaves, { on: '1-14', ...debris(0.7, 2, 20) }),
  ],
});
