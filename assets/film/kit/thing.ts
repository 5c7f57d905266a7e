import { clamp } from '../matrix';
import {
  around,
  type Colour,
  dice,
  fuse,
  INK,
  leaf,
  line,
  mix,
  type Picture,
  path,
  poly,
  rect,
  scallop,
  solid,
  star,
  stroke,
} from './draw';
import { ENAMEL, GEAR, GEMS, LANTERN, SIGNAL, SMOKE, SPRIG, VISOR } from './palette';

/**
 * A cut gem, which players can collect: 20 x 20 without its outline. `look` selects its colours. `glint` (0 to 1) moves
 * a sparkle across it.
 */
export function gem(look = 0, glint = 0.3) {
  const g = around(GEMS, look);
  const x = -6 + glint * 12;
  const k = Math.sin(glint * Math.PI) * 4.6;
  return fuse(
    [
      {
        d: poly('-6 -9, 6 -9, 10.5 -2.5, 0 10.5, -10.5 -2.5'),
        fill: g[1],
      },
      path(poly('-6 -9, 6 -9, 4 -2.5, -4 -2.5'), g[2]),
      path(poly('-10.5 -2.5, -4 -2.5, 0 10.5'), mix(g[0], g[1], 0.35)),
      path(poly('10.5 -2.5, 4 -2.5, 0 10.5'), g[0]),
      path(poly('6 -9, 10.5 -2.5, 4 -2.5'), mix(g[0], g[1], 0.5)),
      path(
        poly([
          [x, -5 - k],
          [x + k * 0.24, -5 - k * 0.24],
          [x + k, -5],
          [x + k * 0.24, -5 + k * 0.24],
          [x, -5 + k],
          [x - k * 0.24, -5 + k * 0.24],
          [x - k, -5],
          [x - k * 0.24, -5 - k * 0.24],
        ]),
        '#ffffff',
      ),
    ],
    1.8,
  );
}

/** The colours of an explosion, from the rim to the core. */
type Heat = readonly [Colour, Colour, Colour, Colour];
const HOT: Heat = [SIGNAL[0], SIGNAL[1], LANTERN[1], '#fffbe2'];
/** A cloud of fire and smoke in an explosion. Its position and radius are relative to the explosion's size. */
interface Puff {
  x: number;
  y: number;
  r: number;
  /** Makes the cloud last longer and rise faster, from 0 (not at all) to 0.35. */
  late: number;
  seed: number;
}
/** Draws a moment `t` of an explosion, from 0 (start) to 1 (end): a flash, fire, then smoke and flying leaves. */
export function blast(t: number, { size = 34, seed = 5 } = {}) {
  const rnd = dice(seed);
  const grow = 1 - (1 - Math.min(1, t * 1.8)) ** 3;
  const puffs = Array.from({ length: 12 }, (_, i): Puff => {
    const a = i * 2.4 + rnd.in(-0.3, 0.3);
    const m = Math.sqrt((i + 0.4) / 12);
    return {
      x: Math.cos(a) * m,
      y: Math.sin(a) * m * 0.8,
      r: 0.56 - m * rnd.in(0.18, 0.34),
      late: rnd() * 0.35,
      seed: i + seed,
    };
  });
  const leaves = Array.from({ length: 8 }, (_, i) => ({ a: i * 0.8 + rnd(), v: rnd.in(0.9, 1.35), s: rnd.in(8, 12) }));
  if (t < 0.14)
    return [
      path(star(8, size * 1.1, size * 0.5, 0.3), HOT[1]),
      path(star(8, size * 0.9, size * 0.42, 0.3), HOT[2]),
      path(star(8, size * 0.6, size * 0.36, 0.3), HOT[3]),
    ];
  const layer = (k: number, dy: number, colour: Colour, keep: (puff: Puff) => boolean = () => true) =>
    puffs.filter(keep).map((p): Picture => {
      const left = clamp(1.12 - Math.max(0, t - 0.42 - p.late * 0.5) * 2.1);
      const r = size * p.r * (0.75 + grow * 0.35) * left * k;
      if (r < 1) return [];
      const y = size * (p.y * (0.35 + grow * 0.55) - Math.max(0, t - 0.35) * (0.7 + p.late)) + dy * r;
      return path(scallop(size * p.x * (0.35 + grow * 0.62), y, r, r * 0.94, 7, dice(p.seed), 0.26), colour);
    });
  const fire = t < 0.46;
  const c: Heat = fire ? [mix(HOT[0], INK, 0.5), HOT[0], HOT[1], HOT[2]] : [INK, ...SMOKE];
  const clouds: Picture[] = [
    layer(1.14, 0, c[0]),
    layer(1, 0, c[1]),
    layer(0.86, -0.14, c[2]),
    layer(fire ? 0.62 : 0.5, -0.34, c[3], (p) => fire || p.y < 0.3),
  ];
  if (fire)
    clouds.push(
      path(
        scallop(0, -size * t * 0.2, size * (0.62 - t * 0.5), size * (0.52 - t * 0.45), 8, dice(seed + 3), 0.3),
        HOT[3],
      ),
    );
  else if (t < 0.66)
    clouds.push(
      layer(0.5, 0.3, HOT[1], (p) => p.y > 0 && p.late < 0.25),
      layer(0.28, 0.6, HOT[2], (p) => p.y > 0 && p.late < 0.25),
    );
  const flying = leaves.map((l) => {
    const d = size * (0.55 + l.v * grow * 0.75);
    return path(
      leaf(
        Math.cos(l.a) * d,
        Math.sin(l.a) * d * 0.8 + t * t * size * 0.7,
        l.s * (1.1 - t * 0.6),
        l.s * 0.5,
        l.a * 57 + t * 400,
      ),
      SPRIG[l.s > 10 ? 2 : 1],
      { line: INK, w: 1.1 },
    );
  });
  return [clouds, flying];
}

/**
 * The transport ship, with an open belly and a ramp on the right. The ground is at y 0, and the deck covers x 0 to 80.
 */
export function dropship({ legs = true, jets = true } = {}) {
  const flame = (x: number) =>
    jets
      ? [
          path(leaf(x, -34, 34, 12, 90, 0, 0.3), SIGNAL[1], { a: 0.9 }),
          path(leaf(x, -34, 22, 7, 90, 0, 0.3), LANTERN[2]),
        ]
      : [];
  return [
    flame(-30),
    flame(112),
    fuse(
      [
        stroke(line('-8 -96, -16 -112 -10 -124'), INK, 2.4),
        solid(leaf(-10, -121, 15, 7, -150), SPRIG),
        solid(leaf(-10, -121, 16, 8, -100), SPRIG),
        legs && solid(poly('-4 -30, 6 -30, 0 0, -8 0'), GEAR),
        legs && solid(poly('76 -30, 86 -30, 90 0, 82 0'), GEAR),
        solid(poly('-44 -66 5, -16 -66 5, -18 -34 4, -40 -34 4'), GEAR, 0.2, 0.7),
        solid(poly('98 -66 5, 126 -66 5, 122 -34 4, 102 -34 4'), GEAR, 0.2, 0.7),
        solid(
          poly('-22 -84 16, 4 -100 14, 66 -100 18, 112 -74 12, 108 -46 8, 88 -32 8, -8 -32 10, -26 -50 8'),
          ENAMEL,
          0.3,
          0.68,
        ),
        path(poly('8 -100, 26 -100, 12 -32, -6 -32'), SIGNAL[1]),
        path(poly('31 -100, 36 -100, 22 -32, 17 -32'), SIGNAL[1]),
        {
          d: poly('66 -92 6, 88 -82 8, 104 -70 6, 100 -62 5, 66 -66 5'),
          fill: VISOR[1],
        },
        path(poly('74 -87, 82 -83, 78 -67, 70 -67'), VISOR[2]),
        solid(poly('-46 -62 3, -14 -62 3, -14 -54 3, -46 -54 3'), SIGNAL),
        solid(poly('96 -62 3, 128 -62 3, 128 -54 3, 96 -54 3'), SIGNAL),
        solid(rect(6, -44, 76, 8, 3), GEAR),
        path(rect(12, -41.4, 64, 2.4, 1), LANTERN[1]),
      ],
      2.2,
    ),
  ];
}
