// Moving parts of tiles: bubbles, steam, flames, torches, and the surfaces of pools. The surfaces are drawn in front of
// the figures, whose feet seem to sink in.

import { art, clip, loop, sprite, symbol } from '../format';
import {
  closed,
  curve,
  dice,
  type Edge,
  fade,
  INK,
  leaf,
  line,
  mix,
  n2,
  oval,
  path,
  paths,
  poly,
  type Ramp,
  rect,
  stroke,
} from '../kit/draw';
import { LANTERN, METAL, MOSS, SIGNAL, SPRIG, WOOD } from '../kit/palette';
import { place } from '../matrix';
import { levelOf, POOL } from './blocks-pool-colours';

/**
 * One tongue of a flame: how often it rises during a loop, where in the loop it starts (0 to 1), and its share of the
 * flame's height.
 */
type Beat = readonly [times: number, start: number, size: number];
/**
 * A flame with tongues; t goes from 0 to 1 and repeats. Each tongue has its own rhythm, so the shape never stands
 * still.
 */
function flame(t: number, w: number, h: number, beats: readonly Beat[], sway = 2) {
  const wide = (w * 2) / beats.length;
  const edges = beats.flatMap(([times, start, size], i): Edge[] => {
    const beat = 2 * Math.PI * (t * times + start);
    const middle = -w + (i + 0.5) * wide;
    const top = -h * size * (0.86 + 0.14 * Math.sin(beat));
    const valley = i < beats.length - 1 ? -h * 0.26 : 0;
    return [
      [middle - wide * 0.62, top * 0.45, middle + Math.cos(beat) * sway, top],
      [middle + wide * 0.5, top * 0.5, -w + (i + 1) * wide, valley],
    ];
  });
  return closed([-w, 0], ...edges, [w * 0.8, h * 0.14, 0, h * 0.16], [-w * 0.8, h * 0.14, -w, 0]);
}
const FIRE: readonly Beat[] = [
  [1, 0, 0.62],
  [2, 0.3, 1],
  [1, 0.55, 0.78],
  [2, 0.8, 0.52],
];
const fire = (t: number, w: number, h: number) => [
  path(flame(t, w, h, FIRE, w * 0.14), SIGNAL[0], { line: mix(SIGNAL[0], INK, 0.6), w: 1.4 }),
  path(flame((t + 0.08) % 1, w * 0.82, h * 0.8, FIRE, w * 0.12), SIGNAL[1]),
  path(flame((t + 0.16) % 1, w * 0.56, h * 0.58, FIRE.slice(1), w * 0.1), LANTERN[1]),
  path(flame((t + 0.2) % 1, w * 0.3, h * 0.32, FIRE.slice(1, 3), 1), LANTERN[2]),
];
const sparks = sprite({
  frames: 20,
  layers: [0, 1, 2].map((i) =>
    art(path(poly('-1.6 0, 0 -1.8, 1.6 0, 0 1.8'), i % 2 ? LANTERN[1] : SIGNAL[2]), {
      at: loop((t) => {
        const u = (t + i * 0.34) % 1;
        return place(-10 + i * 10 + Math.sin(u * 6 + i) * 4, -4 - u * 32, u * 200, 1.1 - u * 0.8);
      }),
    }),
  ),
});
/** The flames of a burning block, whose centre is at 0, 0. */
symbol('FireAnim', {
  frames: 14,
  layers: [
    art(
      loop((t) => fire(t, 18, 40)),
      { at: place(0, 17) },
    ),
    clip(sparks, { at: place(0, -4) }),
  ],
});

// ---------- small things on the surface of pools ----------
const bubble = (c: Ramp) => [
  // a bubble swells, bursts and throws two drops
  art(
    [
      path(closed('-6 0, -6 -8 0 -8, 6 -8 6 0'), c[1], { line: mix(c[0], INK, 0.3), w: 1 }),
      path(closed('-3.6 -3, -3 -6 0.6 -6, -1.4 -4.6 -1.6 -2.6'), c[2]),
    ],
    {
      on: '2-46',
      at: (_f, i, n) => {
        const u = i / (n - 1);
        return place(0, 1, 0, 0.15 + u * 0.85, (0.1 + u * 0.9) * (u > 0.85 ? 1.12 : 1));
      },
    },
  ),
  art(stroke(line('-7 -1, 0 -4 7 -1'), c[2], 1.8), {
    on: '47-54',
    at: (_f, i) => place(0, 0, 0, 1 + i * 0.12, 1 - i * 0.1),
    alpha: (_f, i) => 1 - i / 8,
  }),
  [-1, 1].map((s) =>
    art(path(oval(0, 0, 1.8, 2.2), c[1]), {
      on: '47-60',
      at: (_f, i) => place(s * (3 + i * 0.8), -6 - i * 2.2 + i * i * 0.24),
      alpha: (_f, i) => (i > 10 ? (14 - i) / 4 : 1),
    }),
  ),
];
symbol('bubble1lavaanim_2592', { frames: 81, layers: bubble(['#a82a26', '#ff8a34', LANTERN[2]]) });
symbol('bubble1lavaanimcopy3_2598', { frames: 81, layers: bubble(POOL.slime) });
// A leaf that floats on a pool. It lies in another place on each frame. The game stops each copy on a random frame, so
// that neighbouring cells look different.
symbol('bubble1lavaanimcopy2_2597', {
  frames: 61,
  layers: [
    art(
      [
        path(closed('-7 0, -7 -3 0 -3, 7 -3 7 0, 5 2.4 1 2.4, 0 0.4, -2 2.4, -6 2.2 -7 0'), MOSS[1], {
          line: mix(MOSS[0], INK, 0.5),
          w: 1,
        }),
        stroke(line('-4.6 -1, 0 -2.4 4 -1.2'), MOSS[2], 1),
      ],
      {
        at: (frame) => {
          const rnd = dice(frame);
          return place(rnd.in(-9, 9), rnd.in(-0.5, 1.5), 0, (rnd() < 0.5 ? -1 : 1) * rnd.in(0.7, 1.1), rnd.in(0.8, 1));
        },
      },
    ),
  ],
});
symbol('steamanimcopy2_2599', {
  frames: 31,
  layers: [0, 0.5].map((o, k) =>
    art(stroke(curve('0 0, -4 -5, 3 -10, -1 -16, 2 -20'), '#f7f0dc', 3), {
      at: (frame) => {
        const u = ((frame - 1) / 31 + o) % 1;
        return place(k * 10 - 5 + Math.sin(u * 6.28) * 2, 2 - u * 18, 0, 0.8 + u * 0.5, 0.5 + u * 0.7);
      },
      alpha: (frame) => {
        const u = ((frame - 1) / 31 + o) % 1;
        return Math.sin(u * Math.PI) * 0.42;
      },
    }),
  ),
});
// The flame of a torch. The game jumps between its frames at random, so each must look right after any other.
symbol('jungleunits107_2752', {
  frames: 16,
  layers: [
    art(loop((t) => [path(oval(0, -6, 13 + 1.5 * Math.sin(t * 25)), LANTERN[1], { a: 0.2 }), fire(t, 6.4, 19)])),
  ],
});
symbol('TorchAnim', {
  frames: 2,
  layers: [
    art([
      path(poly('-3 0, 3 0, 2 20, -2 20', 1), WOOD[1], { line: INK, w: 1.6 }),
      path(rect(-5, -3, 10, 5, 1.4), METAL[1], { line: INK, w: 1.5 }),
    ]),
    clip('jungleunits107_2752', { at: place(0, -4) }),
  ],
});
// A lantern fruit that swings on its vine.
symbol('tretileset40_2906', {
  frames: 30,
  layers: [
    art(
      [
        stroke(line('0 0, 0 13'), INK, 1.8),
        path(oval(0, 18, 13), LANTERN[1], { a: 0.2 }),
        path(oval(0, 18, 5, 5.8), LANTERN[1], { line: INK, w: 1.4 }),
        path(oval(-0.6, 16.2, 2.4, 2), LANTERN[2]),
        paths([leaf(0, 12.6, 8, 4.4, 20), leaf(0, 12.6, 8, 4.4, 160)], SPRIG[1], { line: INK, w: 1 }),
      ],
      { at: loop((t) => place(0, 0, Math.sin(t * 2 * Math.PI) * 9)) },
    ),
  ],
});

// ---------- surfaces of pools ----------
interface Surface {
  frames?: number;
  /** Height of the waves in pixels. */
  high?: number;
  /** Opacity of the liquid, which covers the feet of the figures. */
  cover?: number;
  /** Clips that float on the surface. */
  more?: readonly (readonly [clip: string, x: number, y: number, size?: number])[];
}
/**
 * Creates the moving surface of a pool. It doesn't move at the edges of its cell, so that it joins the neighbouring
 * cells.
 */
function surface(name: string, what: keyof typeof POOL, options: Surface = {}) {
  const { frames = 24, high = 1.8, cover = 0.86, more = [] } = options;
  const top = levelOf(what);
  const c = POOL[what];
  const y0 = top - 3.4;
  const side = 20.1; // a little over the edge, so that neither a gap nor a double line shows between two cells
  const xs = [-side, -14, -7, 0, 7, 14, side];
  symbol(name, {
    frames,
    layers: [
      art(
        path(
          rect(-side, y0 + 4, 2 * side, 16 - y0),
          fade(0, y0 + 4, 0, 20, [0, c[1], cover], [0.35, c[1], cover * 0.92], [1, c[0], cover * 0.8]),
        ),
      ),
      art(
        loop((t) => {
          const y = (x: number) =>
            y0 +
            high *
              (Math.sin(2 * Math.PI * t) * Math.sin(((x + 20) * Math.PI) / 20) +
                Math.cos(2 * Math.PI * t) * 0.5 * Math.sin(((x + 20) * Math.PI) / 10));
          const surface = curve(xs.map((x) => [x, n2(y(x))]));
          const water = closed(...surface.flat(), [side, y0 + 4.2], [-side, y0 + 4.2]);
          return [path(water, c[1]), stroke(surface, c[2], 2.4)];
        }),
      ),
      more.map(([n, x, y, k = 1]) => clip(n, { at: place(x, y0 + y, 0, k) })),
    ],
  });
}
surface('LavaAnim', 'lava', {
  frames: 32,
  high: 1.6,
  cover: 0.9,
  more: [
    ['bubble1lavaanim_2592', -8, 3, 0.9],
    ['bubble1lavaanim_2592', 9, 3, 0.6],
  ],
});
surface('SwampAnim', 'slime', { more: [['bubble1lavaanimcopy3_2598', 7, 2.4, 0.75]] });
surface('SwampAnim2', 'goo', { high: 2.2 });
surface('SwampAnim3', 'mire', { cover: 0.74, more: [['bubble1lavaanimcopy2_2597', 0, 1.6]] });
surface('SwampAnim4', 'mud', { high: 1, more: [['steamanimcopy2_2599', 0, -1]] });
surface('WaterAnim', 'water', { high: 2.4, cover: 0.56 });
