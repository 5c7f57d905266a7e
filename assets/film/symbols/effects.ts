// Effects and moving things of the battle: explosions, smoke, the ship, airlifts and pointers. Also the curtain between
// screens.

import {
  art,
  clip,
  ease,
  fall,
  film,
  glide,
  loop,
  point,
  type SymbolSpec,
  sprite,
  symbol,
  text,
  zone,
} from '../format';
import {
  around,
  type Colour,
  closed,
  curl,
  curve,
  type Dice,
  dice,
  fuse,
  INK,
  invisible,
  leaf,
  limb,
  line,
  mix,
  oval,
  type Picture,
  type Point,
  path,
  paths,
  poly,
  put,
  type Ramp,
  rect,
  type Shape,
  scallop,
  solid,
  stroke,
} from '../kit/draw';
import {
  ENAMEL,
  GEAR,
  LAGOON,
  LANTERN,
  METAL,
  MOSS,
  PAPER,
  SAP,
  SIGNAL,
  SPRIG,
  STONE,
  VENOM,
  VISOR,
  WOOD,
} from '../kit/palette';
import { dropship, gem } from '../kit/thing';
import { place, radians } from '../matrix';
import { PLANTS } from './blocks-grown';

const ink = (w = 1.4) => ({ line: INK, w });
const clamp = (v: number) => Math.max(0, Math.min(1, v));
const star = (n: number, a: number, b: number, turn = 0) =>
  poly(
    Array.from({ length: n * 2 }, (_, i) => {
      const r = i % 2 ? b : a;
      const t = turn + (i * Math.PI) / n;
      return [Math.cos(t) * r, Math.sin(t) * r];
    }),
  );
/**
 * An invisible square around 0, 0. It makes the first frame of a particle the largest one. The game uses the size of
 * that frame for the pictures of all frames.
 */
const bounds = (r: number) => art(invisible(-r, -r, 2 * r, 2 * r));

// ---------- explosion: the game shows it at twice this size ----------
const SMOKE: Ramp = ['#3a2450', '#6f4d7c', '#b394ae'];
const puffs = (seed: number, n: number) => {
  const r = dice(seed);
  return Array.from({ length: n }, (_, i) => {
    const a = i * 2.4 + r.in(-0.3, 0.3);
    const m = Math.sqrt((i + 0.3) / n);
    return {
      x: Math.cos(a) * m,
      y: Math.sin(a) * m * 0.85,
      r: 0.6 - m * r.in(0.2, 0.36),
      late: r() * 0.4,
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
    clip(chips, { name: 'exp2', at: outward(0.4, 1.6, 14), alpha: (f) => (f === 1 ? 0 : clamp((15 - f) / 4)) }),
    art(fall((t) => burst(t))),
    clip(flying, { name: 'exp1', at: outward(0.45, 1.45, 9), alpha: (f) => (f === 1 ? 0 : clamp((15 - f) / 4)) }),
  ],
});

// ---------- particles: the game shows every second frame, and never the last one ----------
const core = sprite({ layers: [art([path(oval(0, 0, 9), LANTERN[1]), path(oval(0, -1, 5.4), LANTERN[2])])] });
symbol('FireballAnim', {
  frames: 8,
  layers: [
    bounds(19),
    art((f) => {
      const u = (f - 1) / 7;
      const r = 17 * (1 - u * 0.55);
      const c = u < 0.5 ? [mix(SIGNAL[0], INK, 0.4), SIGNAL[1]] : [INK, SMOKE[1]];
      return [
        path(scallop(0, -u * 5, r, r, 7, dice(f), 0.28), c[0]),
        path(scallop(0, -u * 5 - 1, r * 0.84, r * 0.82, 7, dice(f), 0.28), c[1]),
      ];
    }),
    clip(core, { name: 'exp1', at: (f) => place(0, -f * 0.4, 0, Math.max(0.05, 1.2 - f * 0.17)) }),
  ],
});
type Shades = readonly [shade: Colour, light: Colour];
const STEAM: Shades = ['#cdbfd8', '#fffaf4'];
/**
 * A puff of smoke that swells, drifts apart and thins out. Each entry of `colours` is used until the puff has reached
 * the given part of its lifetime (0 to 1).
 */
const puff = (
  name: string,
  frames: number,
  size: number,
  seed: number,
  lumps: readonly (readonly [x: number, y: number, size: number])[],
  colours: readonly (readonly [until: number, Shades])[] = [[1, STEAM]],
) => {
  const one = ([shade, light]: Shades) => {
    const r = dice(seed);
    return [
      lumps.map(([x, y, k]) => path(scallop(x * size, y * size, k * size, k * size * 0.92, 7, r, 0.27), shade)),
      lumps.map(([x, y, k]) =>
        path(
          scallop(x * size - size * 0.04, y * size - k * size * 0.16, k * size * 0.76, k * size * 0.66, 6, r, 0.27),
          light,
        ),
      ),
    ];
  };
  const age = (f: number) => (f - 1) / (frames - 1);
  const looks = colours.map(([until, shades]) => [until, one(shades)] as const);
  symbol(name, {
    frames,
    layers: [
      bounds(size),
      art((f) => looks.find(([until]) => age(f) <= until)?.[1], {
        at: (f) => {
          const u = age(f);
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
puff('SteamParticle1', 28, 13, 3, [[0, 0, 0.74]]);
puff('SteamParticle2', 28, 14, 4, [
  [-0.3, 0.12, 0.5],
  [0.3, -0.1, 0.56],
]);
puff('SteamParticle3', 28, 12, 7, [
  [-0.34, 0.2, 0.4],
  [0.32, 0.24, 0.42],
  [0, -0.24, 0.52],
]);
// Burning debris of an explosion, which leaves smoke behind.
puff(
  'MistParticle',
  38,
  20,
  9,
  [
    [-0.3, 0.06, 0.52],
    [0.34, 0.1, 0.48],
    [0.02, -0.2, 0.56],
  ],
  [
    [0.06, [SIGNAL[1], LANTERN[2]]],
    [0.14, [SIGNAL[0], LANTERN[1]]],
    [0.25, [SMOKE[0], SIGNAL[1]]],
    [0.4, [SMOKE[0], SMOKE[1]]],
    [0.6, [SMOKE[1], SMOKE[2]]],
    [1, [SMOKE[2], STEAM[0]]],
  ],
);
// Chips of broken blocks. The game shows them at three times this size.
symbol('RubbleParticles', {
  frames: 11,
  cells: true,
  layers: [
    bounds(3.4),
    art((f) => {
      if (f === 11) return [];
      const r = dice(f * 5);
      const s = r.in(1.3, 2.3);
      const c = around([STONE, STONE, WOOD, METAL, STONE, SPRIG, WOOD, STONE, MOSS, PAPER], f - 1);
      return f === 6 || f === 9
        ? path(leaf(-2, 0.6, 4.6, 2.4, r.in(-50, 50)), c[1], ink(0.45))
        : [
            path(
              poly([
                [-s, s * 0.5],
                [-s * 0.5, -s * 0.8],
                [s * 0.7, -s * 0.7],
                [s, s * 0.3],
                [s * 0.1, s * 0.9],
              ]),
              c[1],
              ink(0.5),
            ),
            path(
              poly([
                [-s * 0.5, -s * 0.6],
                [s * 0.6, -s * 0.5],
                [s * 0.2, -s * 0.1],
                [-s * 0.6, 0],
              ]),
              c[2],
            ),
          ];
    }),
  ],
});
symbol('StarParticles', {
  frames: 12,
  layers: [bounds(9), art(path(star(4, 8, 2.2), '#ffffff'), { at: (f) => place(0, 0, f * 11, 1 - (f - 1) / 13) })],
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
      at: (f) => {
        const u = clamp((f - 1 - i * 1.6) / 7);
        return place(0, 12 - u * 34, 0, 0.5 + u * 0.6);
      },
      alpha: (f) => {
        const u = (f - 1 - i * 1.6) / 7;
        return u < 0 || u > 1 ? 0 : Math.sin(u * Math.PI);
      },
    }),
  ),
});
// Cracks in a window pane. Frame 1 has none, and each further frame has one more. required.json demands this symbol,
// but the game doesn't use it.
symbol('glassBreakWeb', {
  frames: 4,
  cells: true,
  stops: [1],
  layers: [
    art(
      Object.fromEntries(
        [1, 2, 3, 4].map((f) => [
          f,
          f === 1
            ? invisible(-20, -20, 40, 40)
            : (
                [
                  [-4, -3],
                  [8, 7],
                  [-9, 11],
                ] as const
              )
                .slice(0, f - 1)
                .map(([x, y], k) => {
                  const r = dice(k + 4);
                  const s = [0, 1, 2, 3, 4, 5, 6].map((i): Point => {
                    const a = i * 0.9 + r.in(-0.2, 0.2);
                    const m = r.in(9, 17);
                    return [x + Math.cos(a) * m, y + Math.sin(a) * m];
                  });
                  return stroke(
                    [
                      ...s.flatMap((p) => line([x, y], p)),
                      ...line(...s.slice(0, 3).map(([a, b]): Point => [x + (a - x) * 0.55, y + (b - y) * 0.55])),
                      ...line(...s.slice(3, 6).map(([a, b]): Point => [x + (a - x) * 0.4, y + (b - y) * 0.4])),
                    ],
                    '#ffffff',
                    1.3,
                  );
                }),
        ]),
      ),
    ),
  ],
});

// ---------- the ship that brings the units ----------
/** The drop ship's pilot. Only his helmet is visible. */
const pilot = [
  path(closed('79 -64.4, 77 -79 87 -79.4, 97 -79 97 -64.4'), ENAMEL[1], ink(1.5)),
  path(closed('80.4 -73, 82 -78.6 87 -78.6, 93 -78.6 95.4 -73'), SIGNAL[1]),
  path(rect(87, -73, 11, 6.4, 2.4), VISOR[0], ink(1)),
  path(rect(91.6, -72, 2.4, 4.4, 0.8), VISOR[2]),
];
const hull = sprite({ layers: [art([dropship({ legs: false, jets: false }), pilot])] });
const jet = sprite({
  frames: 6,
  layers: [
    art(
      loop((t) => [
        path(leaf(0, 0, 44 + 8 * Math.sin(t * 6.28), 15, 90, 0, 0.28), SIGNAL[1], { a: 0.92 }),
        path(leaf(0, 0, 28 + 5 * Math.cos(t * 6.28), 9, 90, 0, 0.28), LANTERN[2]),
      ]),
    ),
  ],
});
const base = sprite({
  layers: [
    art(
      fuse(
        [
          solid(poly('-16 -44, 82 -44, 82 0, -16 0', 2), GEAR, 0.1, 0.74),
          path(poly('-12 -27, 80 -27, 80 -21, -12 -21'), SIGNAL[1]),
          [10, 30, 50].map((x) =>
            path(
              poly(
                [
                  [x, -17],
                  [x + 12, -17],
                  [x + 10, -5],
                  [x - 2, -5],
                ],
                1,
              ),
              mix(GEAR[0], INK, 0.5),
            ),
          ),
          [10, 30, 50].map((x) => path(rect(x + 1, -16, 9, 2), GEAR[2])),
        ],
        2,
      ),
    ),
  ],
});
const ramp = sprite({
  layers: [
    art(
      fuse(
        [
          {
            d: poly('0 4, 78 40, 0 40'),
            fill: mix(GEAR[0], INK, 0.3),
          },
          paths(
            [
              poly('6 40, 6 10, 11 12, 11 40'),
              poly('34 40, 34 23, 39 25, 39 40'),
              poly('11 36, 34 25, 34 30, 15 40, 11 40'),
            ],
            GEAR[1],
          ),
          {
            d: poly('-2 0, 80 38, 80 41, 68 41, -2 8', 1),
            fill: GEAR[2],
          },
          [6, 22, 38, 54].map((x) =>
            path(
              poly([
                [x, 3.4 + x * 0.464],
                [x + 7, 6.6 + x * 0.464],
                [x + 4, 9.2 + x * 0.464],
                [x - 3, 6 + x * 0.464],
              ]),
              LANTERN[1],
            ),
          ),
        ],
        1.8,
      ),
    ),
  ],
});
const folded = sprite({
  layers: [
    art(
      fuse(
        [solid(rect(-4, -58, 7, 60, 2), GEAR), [-52, -38, -20].map((y) => path(rect(-2.6, y, 4.2, 8, 1), LANTERN[1]))],
        1.8,
      ),
    ),
  ],
});
const shipHeight = (f: number) => {
  // the ship starts far above and gets slower; it lands on frame 40 and bounces a little on its legs
  if (f <= 2) return -520;
  const u = clamp((f - 2) / 38);
  const y = -520 * (1 - u) ** 2.2;
  return f < 40 ? y : 4.5 * Math.sin((f - 40) * 0.75) * Math.exp(-(f - 40) / 4);
};
/** Scale and x of the hull. With them, the whole hull is inside the map, and soldiers come out in front of its nose. */
const HULL_SIZE = 0.86;
const HULL_X = 42;
const hullPlace = (f: number): readonly [x: number, y: number, turn: number] => [
  HULL_X - (f < 40 ? 26 * (1 - clamp((f - 2) / 34)) ** 2 : 0),
  -9 + shipHeight(f),
  f < 40 ? -7 * (1 - clamp((f - 8) / 28)) : 0,
];
// The ship stands on y 0. In the physics, its deck is 40 pixels high and lies between x 0 and 80, and its ramp between
// x 80 and 160.
symbol('DropShip', {
  frames: 70,
  layers: [
    clip(ramp, { on: '55-', at: (f) => place(80, -40, 0, clamp(0.25 + (f - 54) / 7), 1) }),
    clip(folded, { on: '42-56', at: glide([82, -2, 0, 1], [86, -8, 58, 1], ease.in) }),
    clip(base, { on: '26-', at: (f) => place(0, f < 40 ? shipHeight(f) - 30 * (1 - clamp((f - 27) / 11)) : 0) }),
    [-30 * HULL_SIZE, 112 * HULL_SIZE].map((x) =>
      clip(jet, {
        on: '2-46',
        at: (f) => {
          const [hx, hy, turn] = hullPlace(f);
          const c = Math.cos(radians(turn));
          const n = Math.sin(radians(turn));
          return place(
            hx + x * c + 34 * n,
            hy + x * n - 34 * c,
            turn,
            f > 40 ? 1 - (f - 40) / 7 : 1,
            f > 36 ? Math.max(0.1, 1 - (f - 36) / 11) : 1,
          );
        },
      }),
    ),
    clip(hull, { at: (f) => place(...hullPlace(f), HULL_SIZE) }),
    zone('clickArea', 0, -126, 156, 126, { on: '58-' }),
    point('steam1', 8, -10),
    point('steam2', 96, -10),
    clip('INSTRUCTIONS_1808', { name: 'instructions', on: '58-', at: place(78, -128) }),
  ],
});

// ---------- a helicopter lifts a unit out of the battle; a unit boards a transport ----------
const hook = art([
  stroke(line('0 18, 0 58'), INK, 3),
  stroke(line('0 18, 0 58'), LANTERN[1], 1.2),
  path(rect(-4, 56, 8, 5, 2), SIGNAL[1], ink()),
]);
const chopper = sprite({
  frames: 2,
  labels: { on: 1, off: 2 },
  stops: [1],
  layers: [{ ...hook, on: 'on' }, clip('redCross_chopper_3491', { on: 'on' })],
});
const rise = (f: number): readonly [x: number, y: number] => {
  const u = clamp((f - 30) / 36);
  return [u * u * 190, -u * u * 470];
};
symbol('AirliftAnim', {
  frames: 67,
  layers: [
    clip('airlift_unit_2601', {
      name: 'unit',
      at: (f) => {
        const [x, y] = rise(f);
        const hop = f > 22 && f < 30 ? Math.sin(((f - 22) / 8) * Math.PI) * -9 : 0;
        return place(x, y + hop, f > 30 ? Math.sin((f - 30) / 6) * 7 : 0, 1, f > 19 && f < 23 ? 0.9 : 1);
      },
    }),
    clip(chopper, {
      name: 'chopper',
      at: (f) => {
        const u = clamp((f - 1) / 21);
        const e = 1 - (1 - u) ** 2;
        const [x, y] = rise(f);
        return place(
          -150 * (1 - e) + x,
          -90 - 250 * (1 - e) + y + (f > 18 && f <= 30 ? Math.sin(f / 2) * 1.5 : 0),
          f < 22 ? 10 * (1 - e) : clamp((f - 30) / 14) * 8,
        );
      },
    }),
  ],
});
symbol('LoadUpAnim', {
  frames: 10,
  layers: [
    clip('airlift_unit_2601', {
      name: 'unit',
      at: (f) => {
        const u = (f - 1) / 9;
        return place(
          0,
          -26 * Math.sin(u * Math.PI),
          u * 25,
          f === 1 ? 1.06 : 1 - u * 0.62,
          f === 1 ? 0.9 : 1 - u * 0.62,
        );
      },
      alpha: (f) => (f > 8 ? 0.5 : 1),
    }),
  ],
});

// ---------- pointers and marks ----------
/**
 * An arrow that contains a sign. Its origin is its tip, so the sign stays visible when the tip is at the screen's edge.
 */
const wedge = (c: Ramp, sign: Shape | Picture) =>
  fuse(
    [
      solid(poly('-37 -13 6, -15 -13 3, -1 0 2, -15 13 3, -37 13 6'), c),
      path(oval(-23, 0, 9.4), mix(c[0], INK, 0.55)),
      sign,
    ],
    1.8,
  );
symbol('ReelPointer', {
  frames: 2,
  cells: true,
  stops: [1],
  layers: [
    art({
      1: wedge(VENOM, paths([oval(-27, 0, 3.4), oval(-21, 0, 2.5), oval(-16.6, 0, 1.6)], SAP[1])),
      2: wedge(LANTERN, [path(oval(-23, 0, 5.6), LANTERN[2]), path(oval(-23, 0, 2.4), SIGNAL[1])]),
    }),
  ],
});
const chevron = art(path(poly('-12 -7, 0 1, 12 -7, 12 0, 0 9, -12 0', 1.4), SPRIG[2], ink(2)));
symbol('EnterArrows', {
  frames: 18,
  layers: [0, 1, 2].map((i) => ({
    ...chevron,
    at: loop((t) => place(0, -66 + i * 13 + 4 * Math.sin((t - i * 0.16) * 2 * Math.PI), 0, 0.86 + i * 0.1)),
    alpha: loop((t) => 0.55 + 0.45 * Math.sin((t - i * 0.16) * 2 * Math.PI)),
  })),
});
const mark = (c: Ramp) => [
  art([path(oval(0, 0, 8), c[1], { a: 0.35 }), path(oval(0, 0, 4.4), c[1], ink(1.4)), path(oval(-0.6, -1, 1.7), c[2])]),
];
symbol('GreenMapHilight', { layers: mark(SPRIG) });
symbol('RedMapHilight', { layers: mark(['#9c1f3a', '#ff4a4a', '#ffc0a0']) });
// The number of points that the player has just earned. It pops up, stays and drifts away. Four dark copies of the
// number lie behind the gold one and form its outline. The battle sets the text of all five.
const digits = (name: string, first: string, x: number, y: number, colour: Colour) =>
  text(first, { name, font: 'title', size: 24, align: 'center', w: 90, colour, at: place(x - 45, y - 17) });
const sum = sprite({
  layers: [
    [
      [-1.8, 0],
      [1.8, 0],
      [0, -1.6],
      [0, 2.6],
    ].map(([x = 0, y = 0], i) => digits(`edge${i + 1}`, '', x, y, INK)),
    digits('pointValue', '10', 0, 0, '#ffd84a'),
  ],
});
symbol('PointsFloater', {
  frames: 31,
  layers: [
    clip(sum, {
      name: 'points',
      at: (f) =>
        place(
          0,
          -14 - 44 * (1 - (1 - (f - 1) / 30) ** 2),
          0,
          f < 8 ? 0.5 + 0.6 * ease.back((f - 1) / 7) : 1.1 - (f > 10 ? 0.1 : (f - 7) * 0.03),
        ),
      alpha: (f) => clamp((31 - f) / 8),
    }),
  ],
});

// ---------- the curtain of leaves that covers the screen while another one opens ----------
/** Height of the curtain, in pixels: 8 leaves below each other, 86 pixels apart. */
const HIGH = 8 * 86;
/** Length of a leaf of the curtain, in pixels. */
const LONG = 206;
/**
 * The leaf of each row of the curtain, and its colour. The first row is the one whose tips meet in the middle of the
 * screen. All leaves of a row share one drawing, because the curtain must appear without delay.
 */
const LEAF_ROWS = (
  [
    ['#2f8a5e', '#8fd668'],
    ['#1f6f62', '#4fae78'],
    ['#175460', '#2f8a78'],
    ['#123f50', '#1f6a6c'],
    ['#0f3046', '#185060'],
    ['#0d263c', '#133f52'],
  ] as const
).map(([body, rib]) => ({
  body,
  leaf: [
    path(leaf(0, 0, LONG, LONG * 0.42, 0, 0, 0.4), body, ink(2.8)),
    stroke(line([20, 0], [LONG * 0.86, 0]), rib, 3),
  ],
}));
const CURL = [
  path(
    limb([[-190, 84], [-90, 42], [-24, 30], ...curl(8, 0, 30, 90, -1.3, 0.2)], [24, 19, 16, 14, 10, 5], 4),
    SPRIG[1],
    ink(2.8),
  ),
  stroke(curve('-80 34, -24 24, 20 22, 34 -4'), SPRIG[2], 3.4),
];
/**
 * Half of the curtain: the left one (`dir` 1) or the right one (-1). Its rows of leaves overlap like roof tiles. x 0 is
 * its inner edge; the tips of the first row reach a little further.
 */
const side = (dir: number, seed: number) => {
  const r = dice(seed);
  const piece = (drawing: Picture, x: number, y: number, turn = 0, size = 1) => ({
    drawing,
    at: [dir * x, y, dir * turn, dir * size, size] as const,
  });
  const [front = [], ...others] = LEAF_ROWS.map(({ leaf }, row) => {
    const all = Array.from({ length: 8 }, (_, i) =>
      piece(leaf, -120 - row * 112 + r.in(-12, 12), -20 + i * 86 + (row % 2) * 43, r.in(-13, 13), 1 + r.in(-0.07, 0.1)),
    );
    return [...all.filter((_, i) => i % 2 === 0), ...all.filter((_, i) => i % 2)];
  });
  const pieces = [
    piece(path(rect(-720, -30, 700, HIGH + 30), LEAF_ROWS[5]?.body), 0, 0),
    ...front,
    ...[0, 1, 2].map((i) => piece(CURL, 0, 66 + i * 170)),
    ...others.flat(),
  ];
  const whole = pieces.map(({ drawing, at }) => put(drawing, ...at));
  return sprite({
    frames: 2, // with one frame, the renderer could cache the clip as a single picture, as large as the screen
    stops: [1],
    layers: [
      // two more copies below the stage, for screens that are taller than the stage
      ...[2, 1].map((i) => art(whole, { at: place(0, i * HIGH) })),
      ...pieces.map(({ drawing, at }) => art(drawing, { at: place(...at) })),
    ],
  });
};
/**
 * Returns how far the curtain is closed on frame f, from 0 to 1. It closes on frames 8 to 20, and opens on frames 21 to
 * 30 and 1 to 6. On frame 7, it is open.
 */
const closedPart = (f: number) =>
  f >= 8 && f <= 20
    ? ease.out((f - 7) / 12)
    : f > 20
      ? 1 - ease.in((f - 20) / 17)
      : f < 7
        ? 1 - ease.in((f + 10) / 17)
        : 0;
/** The two halves of the curtain between screens. */
export const LEAVES = [side(1, 4), side(-1, 9)] as const;
symbol('transitioner', {
  frames: 30,
  layers: LEAVES.map((leaves, i) => [leaves, 1 - 2 * i] as const).map(([leaves, dir]) =>
    clip(leaves, { on: '1-6 8-30', fresh: true, at: (f) => place(320 + dir * (-860 + 880 * closedPart(f)), 0) }),
  ),
});

// ---------- symbols that must exist but are hardly ever visible ----------
/** Creates a symbol, unless another file has already created it. */
const createIfMissing = (name: string, spec: SymbolSpec) => film.symbols[name] || symbol(name, spec);
createIfMissing('Cor', {});
createIfMissing('AllSigns', { layers: [art(PLANTS.arrow())] });
createIfMissing('CoinTile', { layers: [art(gem(2)), zone('coinHotSpot', -14, -14, 28, 28)] });
createIfMissing('memProf', { layers: [text('0', { name: 'memUsage', font: 'digits', size: 12, w: 140 })] });

// A dark panel, for the messages above the menu's version number and for the form of the newsletter.
const note = (w: number, h: number) =>
  path(
    poly(
      [
        [0, 0],
        [w - 7, 0],
        [w, 7],
        [w, h],
        [7, h],
        [0, h - 7],
      ],
      2,
    ),
    '#0e3040',
    { a: 0.92, line: ENAMEL[0], w: 2 },
  );
const asks = {
  checkPrompt: 'Look for a newer version?',
  checking: 'Looking ..',
  noNewVersion: 'This is the newest version.',
  newVersionFound: 'There is a newer version:',
};
createIfMissing('VersionControlClip', {
  frames: 26,
  labels: { checkPrompt: 5, checking: 10, noNewVersion: 15, oldButChecked: 20, newVersionFound: 26 },
  layers: [
    art({
      1: [],
      checkPrompt: put(note(236, 78), 0, -88),
      checking: put(note(236, 32), 0, -42),
      noNewVersion: put(note(236, 32), 0, -42),
      oldButChecked: [],
      newVersionFound: put(note(236, 78), 0, -88),
    }),
    Object.entries(asks).map(([l, t]) =>
      text(t, { on: l, size: 15, w: 220, at: place(8, /ing|no/.test(l) ? -37 : -83) }),
    ),
    clip('checkVNow_button', { on: 'checkPrompt', at: place(10, -54) }),
    clip('playLatestVersion_button', { on: 'newVersionFound', at: place(10, -54) }),
    clip('getLatestSWF_button', { on: 'newVersionFound', at: place(122, -54) }),
    text('v 2', { name: 'v_num_new', on: 'newVersionFound', size: 15, colour: LANTERN[1], w: 60, at: place(170, -83) }),
    text('v 1', { name: 'v_num', size: 13, colour: '#cfe6d8', w: 90, alpha: 0.8 }),
  ],
});
const box = (y: number) => path(rect(16, y, 228, 26, 4), '#08202e', { line: LAGOON[1], w: 1.6 });
createIfMissing('newsLetterClip', {
  frames: 3,
  labels: { off: 1, form: 2, thanks: 3 },
  layers: [
    clip('tamselNewsButton', { on: 'off' }),
    art({ off: [], form: [note(260, 190), box(56), box(104)], thanks: note(260, 80) }),
    text('News by letter', { on: 'form', font: 'title', size: 20, w: 190, at: place(14, 8) }),
    text('Name', { on: 'form', size: 14, w: 100, at: place(14, 36) }),
    text('E-mail', { on: 'form', size: 14, w: 100, at: place(14, 84) }),
    text('', { name: 'nameBox', input: true, on: 'form', size: 16, w: 220, at: place(19, 56) }),
    text('', { name: 'emailBox', input: true, on: 'form', size: 16, w: 220, at: place(19, 104) }),
    clip('signmeupButton', { on: 'form', at: place(64, 138) }),
    text('Thank you. We will write.', { on: 'thanks', size: 17, w: 200, at: place(14, 26) }),
    clip('closeButton', { on: 'form thanks', at: place(212, 6) }),
  ],
});
