// Smoke, fireballs, sparks and rubble. The game shows every second frame, and never the last one.
import { art, clip, loop, sprite, symbol } from '../../format';
import {
  around,
  type Colour,
  curl,
  curve,
  dice,
  each,
  INK,
  ink,
  invisible,
  leaf,
  line,
  mix,
  move,
  oval,
  type Point,
  path,
  poly,
  scallop,
  star,
  stroke,
} from '../../kit/draw';
import { LANTERN, METAL, MOSS, PAPER, SIGNAL, SMOKE, SPRIG, STONE, VISOR, WOOD } from '../../kit/palette';
import { clamp, place } from '../../matrix';

/**
 * An invisible square around 0, 0. It makes the first frame of a particle the largest one. The game uses the size of
 * that frame for the pictures of all frames.
 */
const bounds = (r: number) => art(invisible(-r, -r, 2 * r, 2 * r));

const core = sprite({ layers: [art([path(oval(0, 0, 9), LANTERN[1]), path(oval(0, -1, 5.4), LANTERN[2])])] });
symbol('FireballAnim', {
  frames: 8,
  layers: [
    bounds(19),
    art((frame) => {
      const u = (frame - 1) / 7;
      const r = 17 * (1 - u * 0.55);
      const c = u < 0.5 ? [mix(SIGNAL[0], INK, 0.4), SIGNAL[1]] : [INK, SMOKE[1]];
      return [
        path(scallop(0, -u * 5, r, r, 7, dice(frame), 0.28), c[0]),
        path(scallop(0, -u * 5 - 1, r * 0.84, r * 0.82, 7, dice(frame), 0.28), c[1]),
      ];
    }),
    clip(core, { name: 'exp1', at: (frame) => place(0, -frame * 0.4, 0, Math.max(0.05, 1.2 - frame * 0.17)) }),
  ],
});
type Shades = readonly [shade: Colour, light: Colour];
const STEAM: Shades = ['#cdbfd8', '#fffaf4'];
/**
 * A puff of smoke that swells, drifts apart and thins out. Each entry of `colours` is used until the puff has reached
 * the given part of its lifetime (0 to 1). `lumps` are its parts as "x y size", relative to `size`.
 */
const puff = (
  name: string,
  frames: number,
  size: number,
  seed: number,
  lumps: string,
  colours: readonly (readonly [until: number, Shades])[] = [[1, STEAM]],
) => {
  const one = ([shade, light]: Shades) => {
    const rnd = dice(seed);
    return [
      each(lumps, (x, y, k) => path(scallop(x * size, y * size, k * size, k * size * 0.92, 7, rnd, 0.27), shade)),
      each(lumps, (x, y, k) =>
        path(
          scallop(x * size - size * 0.04, y * size - k * size * 0.16, k * size * 0.76, k * size * 0.66, 6, rnd, 0.27),
          light,
        ),
      ),
    ];
  };
  const age = (frame: number) => (frame - 1) / (frames - 1);
  const looks = colours.map(([until, shades]) => [until, one(shades)] as const);
  symbol(name, {
    frames,
    layers: [
      bounds(size),
      art((frame) => looks.find(([until]) => age(frame) <= until)?.[1], {
        at: (frame) => {
          const u = age(frame);
          return place(
            0,
            0,
            (seed % 2 ? 1 : -1) * u * 40,
            (colours.length > 1 ? 0.42 + 0.34 * Math.max(0, 1 - u * 7) : 0.42) +
              0.5 * Math.sin((Math.min(1, u * 1.3) * Math.PI) / 2) -
              Math.max(0, u - 0.6) * 0.9,
          );
        },
      }),
    ],
  });
};
puff('SteamParticle1', 28, 13, 3, '0 0 0.74');
puff('SteamParticle2', 28, 14, 4, '-0.3 0.12 0.5, 0.3 -0.1 0.56');
puff('SteamParticle3', 28, 12, 7, '-0.34 0.2 0.4, 0.32 0.24 0.42, 0 -0.24 0.52');
// Burning debris of an explosion, which leaves smoke behind.
puff('MistParticle', 38, 20, 9, '-0.3 0.06 0.52, 0.34 0.1 0.48, 0.02 -0.2 0.56', [
  [0.06, [SIGNAL[1], LANTERN[2]]],
  [0.14, [SIGNAL[0], LANTERN[1]]],
  [0.25, [SMOKE[0], SIGNAL[1]]],
  [0.4, [SMOKE[0], SMOKE[1]]],
  [0.6, [SMOKE[1], SMOKE[2]]],
  [1, [SMOKE[2], STEAM[0]]],
]);
// Chips of broken blocks. The game shows them at three times this size.
symbol('RubbleParticles', {
  frames: 11,
  cells: true,
  layers: [
    bounds(3.4),
    art((frame) => {
      if (frame === 11) return [];
      const rnd = dice(frame * 5);
      const size = rnd.in(1.3, 2.3);
      const colours = around([STONE, STONE, WOOD, METAL, STONE, SPRIG, WOOD, STONE, MOSS, PAPER], frame - 1);
      return frame === 6 || frame === 9
        ? path(leaf(-2, 0.6, 4.6, 2.4, rnd.in(-50, 50)), colours[1], ink(0.45))
        : [
            path(move(poly('-1 0.5, -0.5 -0.8, 0.7 -0.7, 1 0.3, 0.1 0.9'), 0, 0, 0, size), colours[1], ink(0.5)),
            path(move(poly('-0.5 -0.6, 0.6 -0.5, 0.2 -0.1, -0.6 0'), 0, 0, 0, size), colours[2]),
          ];
    }),
  ],
});
symbol('StarParticles', {
  frames: 12,
  layers: [
    bounds(9),
    art(path(star(4, 8, 2.2), '#ffffff'), { at: (frame) => place(0, 0, frame * 11, 1 - (frame - 1) / 13) }),
  ],
});
symbol('HurricaneParticle', {
  frames: 14,
  layers: [
    bounds(12),
    art(
      [stroke(curve(curl(0, 0, 10, 0, 0.7, 0.5)), '#f4fff0', 1.6), path(leaf(6, -5, 7, 3.6, 120), SPRIG[1], ink(0.6))],
      { at: loop((t) => place(0, 0, t * 360, 1, 0.5)) },
    ),
  ],
});
symbol('AntiGravParticle', {
  frames: 11,
  layers: [0, 1, 2].map((i) =>
    art(stroke(oval(0, 0, 14, 4.6), i === 1 ? '#c9fff2' : VISOR[2], 2.4), {
      at: (frame) => {
        const u = clamp((frame - 1 - i * 1.6) / 7);
        return place(0, 12 - u * 34, 0, 0.5 + u * 0.6);
      },
      alpha: (frame) => {
        const u = (frame - 1 - i * 1.6) / 7;
        return u < 0 || u > 1 ? 0 : Math.sin(u * Math.PI);
      },
    }),
  ),
});
/** Cracks in a window pane around (x, y). */
const crack = (x: number, y: number, seed: number) => {
  const rnd = dice(seed);
  const ends = [0, 1, 2, 3, 4, 5, 6].map((i): Point => {
    const angle = i * 0.9 + rnd.in(-0.2, 0.2);
    const length = rnd.in(9, 17);
    return [x + Math.cos(angle) * length, y + Math.sin(angle) * length];
  });
  /** Connects some cracks at a share of their length. */
  const across = (from: number, to: number, share: number) =>
    line(...ends.slice(from, to).map(([endX, endY]): Point => [x + (endX - x) * share, y + (endY - y) * share]));
  return stroke(
    [...ends.flatMap((end) => line([x, y], end)), ...across(0, 3, 0.55), ...across(3, 6, 0.4)],
    '#ffffff',
    1.3,
  );
};
// The glass of a window block. Frame 1 has no cracks, and each further frame has more.
symbol('glassBreakWeb', {
  frames: 4,
  cells: true,
  stops: [1],
  layers: [
    art(invisible(-20, -20, 40, 40), { on: 1 }),
    art(crack(-4, -3, 4), { on: '2-' }),
    art(crack(8, 7, 5), { on: '3-' }),
    art(crack(-9, 11, 6), { on: 4 }),
  ],
});
