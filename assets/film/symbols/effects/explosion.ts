// Explosions. The game shows them at twice this size.
import { art, clip, fall, sprite, symbol } from '../../format';
import { type Colour, type Dice, dice, INK, leaf, mix, type Picture, path, paths, poly, scallop } from '../../kit/draw';
import { LANTERN, SIGNAL, SPRIG, STONE, WOOD } from '../../kit/palette';
import { place } from '../../matrix';
import { clamp, ink, SMOKE, star } from './common';

const puffs = (seed: number, n: number) => {
  const rnd = dice(seed);
  return Array.from({ length: n }, (_, i) => {
    const a = i * 2.4 + rnd.in(-0.3, 0.3);
    const m = Math.sqrt((i + 0.3) / n);
    return {
      x: Math.cos(a) * m,
      y: Math.sin(a) * m * 0.85,
      r: 0.6 - m * rnd.in(0.2, 0.36),
      late: rnd() * 0.4,
      seed: i + seed,
    };
  });
};
const PUFFS = puffs(5, 9);
function burst(t: number) {
  const size = 18;
  if (t < 0.04)
    return [
      path(star(7, size * 1.15, size * 0.5, 0.3), SIGNAL[1], ink(0.9)),
      path(star(7, size * 0.9, size * 0.44, 0.3), LANTERN[1]),
      path(star(7, size * 0.62, size * 0.36, 0.3), LANTERN[2]),
    ];
  const grow = 1 - (1 - Math.min(1, t * 2)) ** 6;
  const hot = t < 0.42;
  const dying = t > 0.3;
  const layer = (k: number, dy: number, colour: Colour, keep: (puff: (typeof PUFFS)[number]) => boolean = () => true) =>
    PUFFS.filter(keep).map((p): Picture => {
      const left = clamp(1.15 - Math.max(0, t - 0.4 - p.late * 0.5) * 2.2);
      const r = size * p.r * (0.7 + grow * 0.42) * left * k;
      if (r < 0.7) return [];
      const y = size * (p.y * (0.3 + grow * 0.62) - Math.max(0, t - 0.3) * (0.8 + p.late)) + dy * r;
      return path(scallop(size * p.x * (0.3 + grow * 0.7), y, r, r * 0.94, 6, dice(p.seed), 0.27), colour);
    });
  const c: readonly [Colour, Colour, Colour, Colour] = !hot
    ? [INK, ...SMOKE]
    : dying
      ? [INK, mix(SMOKE[0], SIGNAL[0], 0.35), SIGNAL[0], SIGNAL[1]]
      : [mix(SIGNAL[0], INK, 0.55), SIGNAL[0], SIGNAL[1], LANTERN[1]];
  return [
    // the flash at the beginning
    t < 0.1 && path(star(9, size * 1.62, size * 0.8, 0.2), LANTERN[2], { a: 0.85 }),
    layer(1.15, 0, c[0]),
    layer(1, 0, c[1]),
    layer(0.84, -0.16, c[2]),
    layer(hot ? 0.58 : 0.46, -0.36, c[3], (p) => hot || p.y < 0.3),
    hot
      ? path(
          scallop(0, -size * t * 0.3, size * (0.64 - t * 0.7), size * (0.54 - t * 0.6), 7, dice(3), 0.3),
          dying ? LANTERN[1] : LANTERN[2],
        )
      : t < 0.62
        ? [
            layer(0.5, 0.3, SIGNAL[1], (p) => p.y > 0 && p.late < 0.24),
            layer(0.26, 0.6, LANTERN[1], (p) => p.y > 0 && p.late < 0.24),
          ]
        : [],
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
const flying = randomPictures((r) => {
  const l = Array.from({ length: 7 }, (_, i) => {
    const a = i * 0.9 + r.in(-0.3, 0.3);
    const m = r.in(12, 22);
    return leaf(Math.cos(a) * m, Math.sin(a) * m * 0.85 - 2, r.in(4, 6.5), r.in(2.4, 3.4), a * 57 + r.in(-70, 70));
  });
  return [paths(l.slice(0, 4), SPRIG[2], ink(0.7)), paths(l.slice(4), SPRIG[1], ink(0.7))];
});
const chips = randomPictures((r) => {
  const l = Array.from({ length: 6 }, () => {
    const a = r.in(0, 6.28);
    const m = r.in(9, 21);
    const x = Math.cos(a) * m;
    const y = Math.sin(a) * m * 0.85;
    const s = r.in(1.2, 2.6);
    return poly([
      [x - s, y + s * 0.4],
      [x - s * 0.3, y - s * 0.8],
      [x + s, y - s * 0.3],
      [x + s * 0.4, y + s * 0.8],
    ]);
  });
  return [paths(l.slice(0, 3), STONE[1], ink(0.7)), paths(l.slice(3), WOOD[1], ink(0.7))];
});
const outward = (from: number, to: number, fallBy: number) => (_f: number, i: number, n: number) => {
  const u = i / (n - 1);
  const e = 1 - (1 - u) ** 3;
  const k = from + (to - from) * e;
  return place(0, u * u * fallBy, u * 30 * (to > 1.5 ? 1 : -1), k);
};
symbol('ExplosionAnim', {
  frames: 15,
  layers: [
    clip(chips, {
      name: 'exp2',
      at: outward(0.4, 1.6, 14),
      alpha: (frame) => (frame === 1 ? 0 : clamp((15 - frame) / 4)),
    }),
    art(fall((t) => burst(t))),
    clip(flying, {
      name: 'exp1',
      at: outward(0.45, 1.45, 9),
      alpha: (frame) => (frame === 1 ? 0 : clamp((15 - frame) / 4)),
    }),
  ],
});
