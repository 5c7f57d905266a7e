/*
 * Draws the insignia of the ranks and the medals and hands them as lists of pictures to `strip`.
 * The ranks are put together from stacked chevrons, stars and pairs of leaves. Three symbols share
 * one list of ranks, so a change there shows in all three.
 */
import { around, fuse, leaf, limb, mix, move, oval, path, poly, type Ramp, solid, star } from '../../kit/draw';
import { ENAMEL, LANTERN, MOSS, SIGNAL, SPRIG } from '../../kit/palette';
import { strip } from '../../makers';

/**
 * `y` is the tip; the arms end 9.4 lower. The stack of three therefore runs from -12 to 12.2,
 * nearly centred on 0.
 */
export const chevron = (y: number, w = 9) =>
  solid(
    poly(`0 ${y} 1, ${w} ${y + 5} 1, ${w} ${y + 9.4} 1, 0 ${y + 4.6} 1, ${-w} ${y + 9.4} 1, ${-w} ${y + 5} 1`),
    LANTERN,
    0.3,
    0.85,
  );
/** The turn of a star whose first point is at the top. */
const UP = -Math.PI / 2;
const spark = (x: number, y: number, r: number) => solid(move(star(5, r, r * 0.46, UP), x, y), LANTERN, 0.35, 0.8);
/**
 * Each step gives a mirrored pair, since the left angle is 180 minus the right one: for `i` = 1
 * they are -48 and 228. `flat` turns the pairs into one list of 2n leaves.
 */
const wreath = (n: number) =>
  Array.from({ length: n }, (_, i) =>
    [-1, 1].map((s) =>
      solid(
        leaf(s * (3 + i * 3.2), 10 - i * 4.4 + (i > 1 ? 1 : 0), 9, 5, s > 0 ? -20 - i * 28 : 200 + i * 28, 0, 0.5),
        SPRIG,
      ),
    ),
  ).flat();
const ranks = [
  fuse(
    [
      solid(limb('0 12, -1 6, 0 1', [3.4, 2.8, 2.4]), MOSS),
      solid(leaf(0, 2, 15, 8.4, -38, -2, 0.46), SPRIG),
      solid(leaf(0, 2, 13, 7.6, -146, 2, 0.46), SPRIG),
    ],
    1.8,
  ),
  fuse([chevron(-4)], 1.8),
  fuse([chevron(-8), chevron(0)], 1.8),
  fuse([chevron(-12), chevron(-4.6), chevron(2.8)], 1.8),
  fuse([spark(0, 0, 11)], 1.8),
  fuse([...wreath(3), spark(0, -2, 9.4)], 1.8),
  fuse([...wreath(4), spark(-6, -1, 6.4), spark(6, -1, 6.4), spark(0, -8, 7.4)], 1.8),
];
for (const name of ['rankClip_3132', 'rankClipcopy3_2676', 'rankClipcopy4_3108']) strip(name, ranks);

const METALS: readonly Ramp[] = [['#7c3f2c', '#c47a48', '#f3b98a'], ['#66729a', '#b4c3d8', '#f7feff'], LANTERN];
/**
 * 0 gives an empty place, so the metals start at `n - 1`. The ribbons come first because the disc
 * must cover their lower ends.
 */
export function medal(n: number) {
  if (!n) return path(oval(0, 3, 10.6), '#061d2c', { a: 0.45, line: '#8fc3bb', w: 1.4 });
  const m = around(METALS, n - 1);
  const disc = n === 3 ? move(star(8, 13, 10.4, 0, 1.4), 0, 4) : oval(0, 4, 11);
  return fuse(
    [
      solid(poly('-9 -16 1, -1 -16 1, 3 -4, -4 -2'), SIGNAL),
      solid(poly('9 -16 1, 1 -16 1, -3 -4, 4 -2'), n === 3 ? ENAMEL : SIGNAL),
      solid(disc, m, 0.34, 0.74),
      path(oval(0, 4, 7.6), mix(m[0], m[1], 0.35)),
      n === 3
        ? path(move(star(5, 6.6, 2.8, UP), 0, 4), m[2])
        : (n === 1 ? [-90] : [-30, -90, -150]).map((a) =>
            path(leaf(0, n === 1 ? 9.8 : 7.4, n === 1 ? 11.4 : 7.6, n === 1 ? 6.4 : 4.2, a, 0, 0.5), m[2]),
          ),
    ],
    1.8,
  );
}
strip('medals_1283', [0, 1, 2, 3].map(medal));
