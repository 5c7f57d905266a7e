// The objects of a battle's map: aliens, nests, bosses, captives, gems and props. The symbol AllFragileBlocks has a
// frame for each object id. Each drawing exists once; layers move, turn and stretch it. All are drawn facing right;
// AllFragileBlocks mirrors those that face left.

import { FragileBlockConfig } from '../../../src/game/buildingDestructor/FragileBlockConfig';
import {
  art,
  clip,
  during,
  ease,
  type LayerOptions,
  type LayerSpec,
  type Layers,
  loop,
  point,
  type SymbolSpec,
  sprite,
  symbol,
  type Tint,
  text,
  zone,
} from '../format';
import { DEEP, drifterParts, GLOWS, podGun, scuttlerParts, stalkerParts, type Weapon } from '../kit/alien';
import { bonds, captiveParts } from '../kit/captive';
import {
  around,
  closed,
  curve,
  dice,
  fade,
  fuse,
  glow,
  INK,
  leaf,
  limb,
  oval,
  type Picture,
  path,
  poly,
  put,
  type Ramp,
  rect,
  scallop,
  soft,
  solid,
  stroke,
} from '../kit/draw';
import { LANTERN, SIGNAL, SPRIG, VENOM } from '../kit/palette';
import { gem } from '../kit/thing';
import { cells, message, sparks } from '../makers';
import { type Matrix, type Placing, place, radians, times } from '../matrix';
import * as A from './creatures-art';

const TAU = 2 * Math.PI;
const wave = (t: number, n = 1, by = 0) => Math.sin(t * TAU * n + by);
const clamp = (v: number) => Math.max(0, Math.min(1, v));
/** Returns 0 before frame a, 1 after frame b and an eased value between them. */
const progress = (f: number, a: number, b: number, curveOf = ease.both) => curveOf(clamp((f - a) / (b - a)));
type Motion = (t: number, frame: number) => Matrix;
/** A layer with one drawing that `move` shifts, turns and stretches during the loop. */
const piece = (picture: Picture, move: Motion, o: LayerOptions = {}) =>
  art(picture, { at: (f, i, n) => move(i / n, f), ...o });
const rig = (frames: number, layers: Layers, o: SymbolSpec = {}) => sprite({ frames, layers, ...o });

// ---------- effects that all creatures share: lightning, splashes, wreckage ----------
const ZAP = rig(6, [art(loop((t) => sparks(1 + t * 6, 14, -38, 18)))]);
const STUNNED: Tint = [0.4, 0.5, 1];
const struck = (picture: Picture, size = 1, dy = 0) =>
  rig(6, [
    art(picture, { tint: loop((t) => (t < 0.5 ? STUNNED : [1, 1, 1])), at: loop((t) => place(wave(t, 2), 0)) }),
    clip(ZAP, { at: place(0, dy, 0, size) }),
  ]);
const star = (n: number, a: number, b: number) =>
  poly(
    Array.from({ length: n * 2 }, (_, i) => [
      Math.cos((i * Math.PI) / n + 0.3) * (i % 2 ? b : a),
      Math.sin((i * Math.PI) / n + 0.3) * (i % 2 ? b : a),
    ]),
  );
const flash = (c: Ramp) => [
  path(star(8, 30, 14), c[0], { line: INK, w: 1.6 }),
  path(star(8, 24, 11), c[1]),
  path(star(8, 15, 8), c[2]),
];
const tear = (ramp: Ramp) => fuse([solid(leaf(-7, 0, 15, 7, 0, 0, 0.34), ramp)], 1.3);
const cloud = (r: number, y: number) => scallop(0, y, r * 0.92, r * 0.8, 7, dice(4), 0.33);
const puff = [
  path(cloud(8.6, 0), '#3a2450'),
  path(cloud(7.4, -0.4), '#6f4d7c'),
  path(oval(-0.6, -2.8, 4.4, 3.2), '#b394ae'),
];
const sprigLeaf = fuse([solid(leaf(-6, 0, 13, 6, 0), SPRIG)], 1.2);
/**
 * The burst of sap, smoke and leaves when an alien dies: 16 frames, the last one empty. There is one for each glow
 * colour, shared by all aliens.
 */
const splash = (g: Ramp) => {
  const out = (i: number, n: number, reach: number, drawn: Picture, grow: number, spin: boolean) =>
    art(drawn, {
      on: `${2 + (Math.floor(i) % 2)}-15`,
      at: (f) => {
        const u = clamp((f - 1) / 14);
        const a = (i / n) * TAU + (i % 3) * 0.25;
        const d = reach * (0.8 + ((i * 7) % 5) * 0.1) * (1 - (1 - u) ** 2.6);
        const x = Math.cos(a) * d;
        const y = Math.sin(a) * d * 0.85 + u * u * 22;
        if (drawn === puff)
          return place(
            x,
            Math.sin(a) * d * 0.8 - u * 16,
            i * 40,
            u < 0.3 ? grow * (0.6 + u * 1.6) : grow * 1.08 * (1 - ((u - 0.3) / 0.7) ** 1.7) + 0.03,
          );
        return place(
          x,
          y,
          spin ? i * 50 + u * 300 : Math.atan2(Math.sin(a) * (1 - u) + u * 0.9, Math.cos(a)) * (180 / Math.PI),
          grow * (1 - u ** 3) + 0.03,
        );
      },
    });
  return rig(
    16,
    [
      ...[0, 1, 2, 3, 4].map((i) => out(i, 5, 22, puff, 1.25, false)),
      ...Array.from({ length: 8 }, (_, i) => out(i, 8, 38, tear(g), 1.05, false)),
      ...[0, 1, 2].map((i) => out(i + 0.4, 3, 33, sprigLeaf, 1, true)),
      art(flash(g), { on: '1-4', at: (f) => place(0, 0, f * 8, [0.7, 1.06, 0.9, 0.45][f - 1]) }),
    ],
    { stops: [16] },
  );
};
const SPLASH = { bolt: splash(GLOWS.bolt), bomb: splash(GLOWS.bomb), arc: splash(GLOWS.arc) };
/**
 * A piece that is thrown off: its picture, start position, speed in pixels per frame, rotation in degrees per frame,
 * and the y of the ground.
 */
type Thrown = readonly [
  picture: Picture,
  x: number,
  y: number,
  speedX: number,
  speedY: number,
  spin?: number,
  floor?: number,
];
/** Returns the position and turn of a thrown piece for each frame: it falls, bounces on `floor` and comes to rest. */
const toss = ([, x, y, vx, vy, spin = 10, floor = 13]: Thrown, frames: number): Placing[] => {
  let turn = 0;
  return Array.from({ length: frames }, (_, i) => {
    if (i) {
      vy += 0.9;
      x += vx;
      y += vy;
      turn += spin;
    }
    if (y > floor) {
      y = floor;
      vy = vy > 2.4 ? vy * -0.4 : 0;
      vx *= 0.6;
      spin *= 0.4;
    }
    return [x, y, turn];
  });
};
interface Wreck {
  /** Scale of the splash of sap and smoke that hides the creature. The default is 1. */
  size?: number;
  /** The y of the splash's centre, relative to the creature's origin. The default is -8. */
  y?: number;
  frames?: number;
  extra?: LayerSpec[];
}
/**
 * The death of a creature: pieces fly off and a splash hides the rest. It plays to its end even if the parent clip
 * stops earlier.
 */
const wreck = (glowOf: Weapon, pieces: readonly Thrown[], { size = 1, y = -8, frames = 24, extra = [] }: Wreck = {}) =>
  rig(
    frames,
    [
      extra,
      pieces.map((thrown) => {
        const way = toss(thrown, frames);
        return art(thrown[0], {
          at: (f) => place(...around(way, f - 1)),
          alpha: (f) => 1 - progress(f, frames - 6, frames, ease.line),
        });
      }),
      clip(SPLASH[glowOf], { at: place(0, y, 0, size) }),
    ],
    { stops: [frames] },
  );
const dying = (name: string, frames: number, inner: string) => {
  symbol(name, { frames, layers: [clip(inner)] });
  return name;
};

// ---------- guns ----------
interface Pod {
  size?: number;
  /** The factor by which the battle enlarges the gun. It is drawn smaller by the same factor. */
  by?: number;
  /** The symbol's name; without one, the gun becomes an unnamed sprite. */
  name?: string;
  point?: readonly [x: number, y: number];
  draw?: (glow: Ramp, size: number) => Picture;
}
/** Creates an alien's gun, with a label `fire` and the point where its shots start. */
function pod(kind: Weapon, { size = 0.95, by = 1, name, point: [px, py] = [20, 1], draw = podGun }: Pod = {}): string {
  const k = size / by;
  const g = GLOWS[kind];
  const o: SymbolSpec = {
    frames: 8,
    labels: { fire: 2 },
    layers: [
      art(
        [
          path(leaf(px * k, py * k, 22 * k, 11 * k, 0), g[2], { line: g[1], w: 2 * k }),
          path(leaf((px - 2) * k, py * k, 11 * k, 15 * k, 0), g[1]),
        ],
        { on: '2-4', at: (_f) => place(0, 0), alpha: (f) => 1.3 - f * 0.15 },
      ),
      art(draw(g, k), {
        at: (f) =>
          f < 2
            ? place()
            : place(
                ([-5, -4, -2.4, -1, 0, 0.6, 0][f - 2] ?? 0) * k,
                0,
                0,
                [0.84, 0.9, 1.05, 1.04, 1, 1, 1][f - 2],
                [1.16, 1.1, 0.97, 0.98, 1, 1, 1][f - 2],
              ),
      }),
      point('shootPoint', px * k, py * k),
    ],
  };
  return name ? symbol(name, o) : sprite({ ...o, stops: [1] });
}

/**
 * Creates a clip with one frame for each label, which shows the layers of that label. `gun` and `over` are further
 * layers, whose `on` can list several labels. When the clip changes from one of these labels to another, the child in
 * such a layer isn't replaced and keeps its state.
 */
function states(
  name: string,
  rows: Readonly<Record<string, string | LayerSpec | LayerSpec[]>>,
  gun?: LayerSpec,
  over?: LayerSpec,
): string {
  const labels = Object.fromEntries(Object.keys(rows).map((label, i) => [label, i + 1]));
  return symbol(name, {
    labels,
    layers: [
      Object.entries(rows).map(([label, content]) =>
        during(label, typeof content === 'string' ? clip(content) : (content as Layers | LayerSpec)),
      ),
      gun,
      over,
    ],
  });
}

// ---------- aliens on foot, object ids 17 to 22 ----------
for (const [name, kind] of [
  ['standardalien1_2042', 'bolt'],
  ['standardalien2_2049', 'bomb'],
  ['standardalien3_2056', 'arc'],
] as const) {
  const p = stalkerParts(kind);
  const still = [p.legs, p.trunk, put(p.skull, -0.5, -17)];
  const zap = kind === 'arc';
  const stand = rig(40, [
    art(p.legs),
    piece(p.trunk, (t) => place(0, wave(t) * 0.9, wave(t, 1, 1) * 1.5)),
    piece(p.skull, (t) => place(-0.5 + wave(t, 1, 0.6) * 0.6, -17 + wave(t, 1, -0.5) * 1.4, wave(t, 1, -0.9) * 3.4)),
  ]);
  states(
    name,
    {
      normal: stand,
      shock: struck(still),
      dead: wreck(kind, [
        [[p.legs, p.trunk], 0, 0, -1.5, -3.4, -10, 10],
        [podGun(GLOWS[kind], 0.95), 1, -6, 3.2, -5, 24, 15],
        [p.skull, 0, -17, -0.8, -7, -19, 10],
      ]),
      ...(zap ? { zapping: stand } : {}),
    },
    clip(pod(kind), { name: 'badgun', on: `normal shock${zap ? ' zapping' : ''}`, at: place(1, -6) }),
  );
}

// ---------- flying aliens, object ids 1 to 6 ----------
const HOVER = { bolt: '', bomb: '', arc: '' };
(
  [
    ['flyingAlien1_1827', 'bolt', 'greenfly5copy_1828', 'greenfly5_death_1865'],
    ['flyingAlien2_1878', 'bomb', 'greenfly5copyfire_1879', 'greenfly5copy2_1892'],
    ['flyingAlien3_1893', 'arc', 'greenfly5copyzap_1894', 'greenfly5copy3_1907'],
  ] as const
).forEach(([name, kind, gun, end]) => {
  const p = drifterParts(kind);
  const zap = kind === 'arc';
  const bob = (t: number) => wave(t) * 1.6;
  const beat = (t: number) => Math.cos(t * TAU * 5);
  const still = [put(p.far, 0, -8, -62, 0.93), put(p.far, -7, -8, -122), p.body, put(p.near, -3, -8, -92)];
  HOVER[kind] = rig(30, [
    piece(p.far, (t) => place(0, -8 + bob(t), -60 + beat(t) * 26, 0.93)),
    piece(p.far, (t) => place(-7, -8 + bob(t), -124 - beat(t) * 26)),
    piece(p.body, (t) => place(0, bob(t), wave(t, 1, 1) * 2)),
    piece(p.near, (t) => place(-3, -8 + bob(t), -92 + beat(t) * 36)),
  ]);
  pod(kind, { name: gun, size: 0.72, by: 1.64 });
  dying(
    end,
    5,
    wreck(
      kind,
      [
        [p.near, -3, -8, -3, -4, 31, 300],
        [p.far, 0, -8, 2.4, -4.4, -27, 300],
        [p.body, 0, 0, 0.6, -3.4, 15, 300],
      ],
      { y: 0 },
    ),
  );
  states(
    name,
    { normal: HOVER[kind], shock: struck(still, 0.8, 6), dead: end, ...(zap ? { zapping: HOVER[kind] } : {}) },
    clip(gun, { name: 'badgun', on: `normal shock${zap ? ' zapping' : ''}`, at: place(1, 11, 0, 1.64) }),
  );
});
symbol('whiterifleman_turn_1875', {
  layers: [art(drifterParts('bolt').body), clip(pod('bolt', { size: 0.72 }), { name: 'badgun', at: place(1, 11) })],
});

// ---------- snappers, object ids 7 to 10: they sleep in a closed bud and spring open ----------
(
  [
    ['popupBaddie1_1908', 'bolt', 'popupbaddie1_down_1909', 'cheepcheep_gun_1924', 'cheepcheep_dead_1927'],
    ['popupBaddie2_1929', 'bomb', 'cheepcheepflamecopy_1930', 'cheepcheep_guncopy_1941', 'cheepcheepflamecopy3_1945'],
  ] as const
).forEach(([name, kind, wake, gun, end]) => {
  const s = A.snapper(kind);
  const gunPicture = podGun(GLOWS[kind], 0.95);
  const WIDE = 34;
  const claws = (angle: (t: number, frame: number) => number) =>
    [1, -1].map((k) => piece(s.claw, (t, f) => place(k * 10, 15, k * angle(t, f), k, 1)));
  const angle = (_t: number, f: number) =>
    f === 1 ? 0 : f < 5 ? -3 - (f % 2) * 2 : ([0, 14, 34, 46, 42, 32, 31][f - 5] ?? WIDE);
  const up = (f: number) => (f < 5 ? 0 : ([0, 0.3, 0.75, 1.08, 1.12, 1.04, 0.98][f - 5] ?? 1));
  symbol(wake, {
    frames: 12,
    layers: [
      piece(s.core, (_t, f) => {
        const k = [1, 0.96, 0.9, 0.94, 1, 0.8][f - 1] ?? 0.5;
        return place(0, (1 - k) * 20, 0, 1, k);
      }),
      piece(s.gunner, (_t, f) => place(0, (1 - up(f)) * 16, 0, 0.5 + up(f) * 0.5, up(f) || 0.05), {
        on: '6-',
      }),
      claws(angle),
      art(s.lip),
      piece(gunPicture, (_t, f) => place(1, -2 + (1 - up(f)) * 14, 0, up(f)), { on: '7-' }),
    ],
  });
  pod(kind, { name: gun, size: 0.95, by: 1.26 });
  const open = rig(36, [
    piece(s.gunner, (t) => place(0, 0, wave(t) * 2, 1 - wave(t) * 0.02, 1 + wave(t) * 0.03)),
    claws((t) => WIDE + wave(t, 1, 1) * 3),
    art(s.lip),
  ]);
  const still = [s.gunner, put(s.claw, 10, 15, WIDE), put(s.claw, -10, 15, -WIDE, -1, 1), s.lip];
  dying(
    end,
    13,
    wreck(
      kind,
      [
        [s.claw, 10, 12, 2.6, -4.4, 16],
        [put(s.claw, 0, 0, 0, -1, 1), -10, 12, -2.6, -4.8, -18],
        [gunPicture, 1, -4, 1, -6.4, 27],
      ],
      { y: 0 },
    ),
  );
  states(
    name,
    { idle: clip(wake, { name: 'popup' }), normal: open, shock: struck(still, 0.8, 4), dead: end },
    clip(gun, { name: 'badgun', on: 'normal shock', at: place(1, -2, 0, 1.26) }),
  );
});

// ---------- scuttlers, object ids 11 to 14, and the nests that hatch them ----------
const bug = (kind: 'bolt' | 'bomb') => {
  const p = scuttlerParts(kind);
  const legs = (xs: number[], leg: Picture, by: number) =>
    xs.map((x, i) =>
      piece(leg, (t) => place(x, 9 - Math.max(0, wave(t, 1, i * 2.1 + by + 1.6)) * 2, wave(t, 1, i * 2.1 + by) * 15)),
    );
  const fuseGlow =
    kind === 'bomb'
      ? [
          art(
            path(
              oval(-4, 1, 13, 10.6),
              glow(-4, 1, 13, [0, '#fff6c8', 0.95], [0.5, GLOWS.bomb[1], 0.7], [1, GLOWS.bomb[1], 0]),
            ),
            { alpha: loop((t) => Math.max(0, wave(t, 1)) * 0.9) },
          ),
        ]
      : [];
  const walk = rig(12, [
    legs([-4, 5, 14], p.far, 3),
    piece(p.body, (t) => place(0, wave(t, 2) * 0.8, wave(t) * 1.4)),
    fuseGlow,
    legs([-9, 1, 11], p.near, 0),
  ]);
  return {
    ...p,
    walk,
    still: [[-4, 5, 14].map((x) => put(p.far, x, 9)), p.body, [-9, 1, 11].map((x) => put(p.near, x, 9))],
  };
};
const BUG = { bolt: bug('bolt'), bomb: bug('bomb') };
const leap = (kind: keyof typeof BUG) => {
  // the alien crouches, then leaps forward with its legs trailing behind
  const p = BUG[kind];
  const tilt = [12, -20, -26, -22];
  const dx = [-3, 3, 6, 4];
  const base = (f: number) =>
    place(dx[f - 1], [3, -3, -5, -4][f - 1], tilt[f - 1], [0.94, 1.12, 1.08, 1.04][f - 1], [0.9, 0.92, 0.96, 1][f - 1]);
  return [
    [-4, 5, 14].map((x) => piece(p.far, (_t, f) => times(base(f), place(x, 8, 20 + f * 9)))),
    piece(p.body, (_t, f) => base(f)),
    [-9, 1].map((x) => piece(p.near, (_t, f) => times(base(f), place(x, 8, 24 + f * 9)))),
    piece(p.near, (_t, f) => times(base(f), place(12, 8, -f * 22))),
  ].flat();
};
const bugPieces = (p: { body: Picture; near: Picture }): Thrown[] => [
  [p.body, 0, 0, 0.5, -4.6, 15],
  [p.near, -9, 9, -3.4, -4, -29],
  [p.near, 1, 9, 1, -5, 34],
  [p.near, 11, 9, 3.6, -3.6, 23],
];
symbol('scuttlebugattack_1959', { frames: 4, layers: leap('bolt') });
dying('scuttlebugdie_1960', 20, wreck('bolt', bugPieces(BUG.bolt), { y: 4, size: 0.9 }));
states('scuttlebugbaddieR_1947', {
  normal: BUG.bolt.walk,
  shock: struck(BUG.bolt.still, 0.7, 8),
  dead: 'scuttlebugdie_1960',
  attack: 'scuttlebugattack_1959',
});
states('scuttlebugbaddie2R_1963', {
  normal: clip(BUG.bomb.walk, { name: 'bug' }),
  shock: struck(BUG.bomb.still, 0.7, 8),
  dead: wreck('bomb', bugPieces(BUG.bomb), { y: 4, size: 1.2 }),
});

const shard = (ramp: Ramp) =>
  fuse([solid(poly('-15 -3 7, -4 -13 9, 9 -12 8, 16 0 3, 8 2 1, 7 10 2, -1 4 1, -9 10 2'), ramp, 0.36, 0.7)], 1.6);
const shellShard = shard(VENOM);
const paleShard = shard(A.PALE);
const darkShard = shard(DEEP);
/** A hatchling that grows out of its nest in ten frames. Then the battle creates the real alien in the same place. */
const hatching = (
  name: string,
  child: string,
  kind: string,
  [x0, y0]: readonly [number, number],
  [x1, y1]: readonly [number, number],
  flip: number,
) =>
  symbol(name, {
    frames: 10,
    layers: [
      clip(child, {
        name: kind,
        alpha: (f) => (f > 1 ? 1 : 0),
        at: (f) => {
          const u = progress(f, 1, 10, ease.out);
          const s = 0.12 + 0.88 * u;
          return place(x0 + (x1 - x0) * u, y0 + (y1 - y0) * u, 0, s * flip, s * (1 - Math.sin(u * Math.PI) * 0.14));
        },
      }),
    ],
  });
(
  [
    ['spawner1_1975', 'bolt', 'bug_spawn_1985', 'nest1_die_1987'],
    ['spawner2_2010', 'bomb', 'bug_spawncopy_2021', 'nest1red_die_2023'],
  ] as const
).forEach(([name, kind, spawn, end]) => {
  const n = A.nest(kind);
  const breath = (t: number) => place(0, -20 * wave(t) * 0.02, 0, 1 - wave(t) * 0.012, 1 + wave(t) * 0.02);
  hatching(spawn, BUG[kind].walk, 'bug', [-12, 4], [-12, 0], -1);
  dying(
    end,
    21,
    wreck(
      kind,
      [
        [paleShard, 10, -2, 3, -5, 14],
        [shellShard, 0, -10, -1, -7, -17],
        [darkShard, -10, 4, -3.6, -4.4, -12],
        [put(shellShard, 0, 0, 0, 0.7), 12, 4, 4, -3, 21, 15],
        [n.door, 0, 0, -0.6, -0.8, 2],
      ],
      { size: 1.25, y: 0 },
    ),
  );
  states(
    name,
    {
      idle: rig(60, [piece(n.hive, breath), piece(n.lid, breath)]),
      normal: rig(24, [
        piece(n.hive, breath),
        piece(n.door, (t) => {
          const k = 1 + wave(t, 2) * 0.05;
          return place(-12.6 * (1 - k), 5 * (1 - k), 0, k);
        }),
      ]),
      shock: struck([n.hive, n.door], 0.9, 4),
      dead: end,
    },
    clip(spawn, { name: 'bugspawn', on: 'idle normal' }),
  );
});

// ---------- trumpeters, object ids 23 and 24 ----------
{
  const g = GLOWS.bolt;
  const root = A.stem(g);
  const head = A.trumpet(g);
  const gun = pod('bolt', { size: 1, point: [21, 0], draw: (ramp, k) => put(A.trumpet(ramp), 0, 0, 0, k) });
  dying(
    'plantaliendie_2067',
    5,
    wreck(
      'bolt',
      [
        [head, 0, -13, 1.4, -6, 17, 9],
        [sprigLeaf, -8, 10, -3, -4, 30, 17],
      ],
      {
        extra: [
          art(root, {
            at: (f) => {
              const s = 1 - progress(f, 1, 12) * 0.86;
              return place(0, 20 * (1 - s), 0, 1 + (1 - s) * 0.2, s);
            },
            alpha: (f) => 1 - progress(f, 10, 18),
          }),
        ],
      },
    ),
  );
  states(
    'plantalien1_2063',
    {
      normal: rig(48, [piece(root, (t) => place(0, 0, 0, 1 + wave(t) * 0.03, 1))]),
      shock: struck([root, put(head, 0, -13)]),
      dead: 'plantaliendie_2067',
    },
    clip(gun, { name: 'badgun', on: 'normal shock', at: place(0, -13) }),
  );
}

// ---------- brood eggs, object ids 25 to 27: flying aliens hatch out of their window ----------
(
  [
    ['teslaegg_2077', 'bolt', 'egg1spawnanim_2079', 'egg1die_2081'],
    ['teslaeggcopy_2117', 'bomb', 'egg1spawnanimcopy_2119', 'egg2die_2121'],
    ['teslaeggcopy2_2149', 'arc', 'egg1spawnanimcopy2_2151', null],
  ] as const
).forEach(([name, kind, spawn, end]) => {
  const e = A.egg(kind);
  const still = [e.shell, e.window, put(e.embryo, 0, -68, 0, 1.5), e.shine];
  const pulse = (frames: number, k: number) =>
    rig(frames, [
      art(e.shell),
      art(e.window),
      piece(e.embryo, (t) =>
        place(wave(t) * 2.4, -66 + wave(t, 2) * 1.6 * k, wave(t, 1, 1) * 9 * k, 1.5 + wave(t, k > 1 ? 3 : 1) * 0.08),
      ),
      art(e.shine),
    ]);
  hatching(spawn, HOVER[kind], 'unitstate', [0, -66], [0, -70], 1);
  const inner = wreck(
    kind,
    [
      [put(shellShard, 0, 0, 0, 2.2), -50, -110, -3.4, -6, -9],
      [put(paleShard, 0, 0, 0, 2), -10, -120, 0.8, -7.4, 11],
      [put(shellShard, 0, 0, 0, 2.2), 30, -80, 4.6, -5, 12],
      [put(darkShard, 0, 0, 0, 2.4), -76, -40, -5, -3.4, -8],
      [put(shellShard, 0, 0, 0, 1.7), 20, -30, 4, -2.6, 15],
    ],
    {
      size: 2.7,
      y: -66,
      frames: 28,
      extra: [
        art(still, { on: '1-2', at: (f) => place(0, 0, 0, 1 + f * 0.02) }),
        art(e.claws, {
          at: (f) => place(0, 0, 0, 1 + progress(f, 1, 14) * 0.12, 1 - progress(f, 3, 18) * 0.5),
          alpha: (f) => 1 - progress(f, 18, 28),
        }),
      ],
    },
  );
  if (end) dying(end, 40, inner);
  symbol(name, {
    frames: 4,
    labels: { idle: 1, normal: 2, shock: 3, dead: 4 },
    layers: [
      clip(pulse(48, 1), { name: 'spawnerbit', on: 'idle normal' }),
      clip(struck([still, e.claws], 2.2, -50), { on: 'shock' }),
      art(e.claws, { on: 'idle normal' }),
      clip(spawn, { name: 'bugspawn', on: 'idle normal' }),
      clip(end ?? inner, { on: 'dead' }),
    ],
  });
});

// ---------- the great maw, the boss with object id 29 ----------
/** Pose of the boss's head: its matrix, and how far the upper and the lower jaw are open, in degrees. */
interface Bite {
  at: Matrix;
  up: number;
  low: number;
}
{
  const m = A.maw;
  const HEAD = place(-6, -80);
  const head = (pose: (t: number, frame: number) => Bite, o: LayerOptions = {}) => [
    piece(
      m.crown,
      (t, f) => {
        const p = pose(t, f);
        return times(p.at, place(0, 0, (p.up - 16) * 0.3));
      },
      o,
    ),
    piece(
      m.throat,
      (t, f) => {
        const p = pose(t, f);
        const k = clamp((p.up + p.low) / 40);
        return times(p.at, place(0, 0, (p.low - p.up) / 2, 0.86, 0.25 + k * 0.75));
      },
      o,
    ),
    piece(
      m.lower,
      (t, f) => {
        const p = pose(t, f);
        return times(p.at, place(-2, 4, p.low, 0.92, -0.84));
      },
      o,
    ),
    piece(
      m.upper,
      (t, f) => {
        const p = pose(t, f);
        return times(p.at, place(0, -4, -p.up));
      },
      o,
    ),
  ];
  const mouth = rig(
    40,
    head((t) => ({
      at: place(wave(t) * 1.4, wave(t, 1, 1)),
      up: 20 + wave(t) * 3,
      low: 32 + wave(t, 1, -0.6) * 4,
    })),
  );
  const gun = sprite({
    frames: 12,
    labels: { fire: 2 },
    stops: [1],
    layers: [
      clip(mouth, { on: '1' }),
      ...head(
        (_t, f) => {
          const k = [1, 0.9, 0.6, 0.2, -0.25, -0.35, -0.2, 0, 0.05, 0, 0][f - 2] ?? 0;
          return { at: place(-9 * k, 2 * k, -6 * k, 1 + k * 0.05), up: 16 + 15 * k, low: 26 + 20 * k };
        },
        { on: '2-' },
      ),
      art([path(star(7, 26, 12), GLOWS.bomb[1]), path(star(7, 16, 8), GLOWS.bomb[2])], {
        on: '2-4',
        at: (f) => place(60, 0, f * 20, 1.5 - f * 0.25),
      }),
      point('shootPoint', 56, 0),
      zone('vulnerableArea', -14, -46, 92, 92),
    ],
  });
  // The boss wakes up: its head hangs in front of the stem with closed jaws, then shakes, dips, shoots up and roars.
  const wake = (_t: number, f: number) => {
    const shake = f > 1 && f < 10 ? wave(f / 4) * 2 : 0;
    const dip = progress(f, 8, 13) * (1 - progress(f, 13, 16));
    const up = f < 13 ? 0 : progress(f, 13, 21, ease.back);
    const roar = progress(f, 20, 24) * (1 - progress(f, 28, 33));
    return {
      at: place(14 - 20 * up + shake, -44 - 36 * up + dip * 7, 52 - 52 * up + dip * 6 - roar * 10, 1 + roar * 0.05),
      up: 16 * clamp(up) + 16 * roar - 2 * (1 - clamp(up)),
      low: 26 * clamp(up) + 16 * roar - 2 * (1 - clamp(up)),
    };
  };
  symbol('bigplantwakeup_2192', {
    frames: 33,
    layers: [
      piece(m.trunk, (_t, f) => {
        const u = f < 13 ? 0 : progress(f, 13, 21, ease.back);
        const d = progress(f, 8, 13) * (1 - progress(f, 13, 16));
        const s = 0.86 + 0.14 * u - d * 0.06;
        return place(0, 20 * (1 - s), 0, 1 + (1 - s) * 0.3, s);
      }),
      head(wake),
      art(m.lids, { on: '1-9', at: (f) => times(wake(0, f).at, place(0, -4, 2)) }),
    ],
  });
  dying(
    'bigplant_die_2206',
    35,
    wreck(
      'bomb',
      [
        [put(m.crown), -6, -80, -3, -5, -8, -4],
        [put(m.lower, 0, 0, 0, 0.92, -0.84), -6, -76, 2.6, -3, 9, -6],
        [m.upper, -6, -84, 0.8, -7, -7, -2],
      ],
      {
        size: 2.3,
        y: -76,
        frames: 28,
        extra: [
          art(m.trunk, {
            at: (f) => {
              const u = progress(f, 3, 20, ease.in);
              return place(0, 0, -u * 62 + wave(f / 5) * (1 - u) * 2, 1, 1 - u * 0.2);
            },
            alpha: (f) => 1 - progress(f, 18, 28),
          }),
        ],
      },
    ),
  );
  states(
    'plantalien_big_2191',
    {
      idle: clip('bigplantwakeup_2192', { name: 'popup' }),
      normal: rig(40, [
        piece(m.trunk, (t) => place(0, -20 * wave(t) * 0.012, 0, 1 - wave(t) * 0.01, 1 + wave(t) * 0.012)),
      ]),
      shock: art(m.trunk, { tint: STUNNED }),
      dead: 'bigplant_die_2206',
    },
    clip(gun, { name: 'badgun', on: 'normal shock', at: HEAD, tint: { normal: [1, 1, 1], shock: STUNNED } }),
    clip(ZAP, { on: 'shock', at: place(4, -60, 0, 2.6) }),
  );
}

// ---------- the worm, the boss with object id 30 ----------
/** A pose of the worm. */
interface Rearing {
  dx: number;
  dy: number;
  turn: number;
  /** How far the jaws are open, in degrees. */
  gape: number;
  /** 0: buried, 1: fully risen. */
  up: number;
}
{
  const w = A.worm;
  const RINGS = [
    [0, -2, 1],
    [-5, -22, 1],
    [-10, -43, 0.98],
    [-12, -64, 0.96],
    [-6, -85, 0.96],
    [8, -101, 0.98],
  ] as const;
  /** The rings of the neck follow the head with a delay, which is longer for rings further down. */
  const neck = (pose: (frame: number) => Rearing, lag = 1.5) =>
    RINGS.map(([x, y, s], i) =>
      piece(w.ring, (_t, f) => {
        const p = pose(f - (5 - i) * lag);
        const k = ((i + 0.6) / 6) ** 1.5;
        const u = p.up;
        return place((x + p.dx * k) * u, 2 + (y - 2 + p.dy * k) * u, (i - 2) * 3, s * (0.62 + 0.38 * u));
      }),
    );
  const base = (p: Rearing) =>
    place((26 + p.dx) * p.up - 24 * (1 - p.up), -4 + (-102 + p.dy) * p.up, p.turn, 0.8 + 0.2 * p.up);
  const face = (pose: (frame: number) => Rearing) => [
    piece(w.throat, (_t, f) => {
      const p = pose(f);
      return times(base(p), place(0, 2, p.gape * 0.2, 1, 0.3 + clamp(p.gape / 40) * 0.7));
    }),
    piece(w.jaw, (_t, f) => {
      const p = pose(f);
      return times(base(p), place(0, 12, p.gape * 0.62 - 6, p.up, 0.4 + p.up * 0.6));
    }),
    piece(w.skull, (_t, f) => {
      const p = pose(f);
      return times(base(p), place(0, -6, -p.gape * 0.38));
    }),
  ];
  const attack = (f: number) => {
    f = ((((f - 1) % 116) + 116) % 116) + 1;
    const back = progress(f, 76, 84) * (1 - progress(f, 85, 88));
    const out = progress(f, 85, 88, ease.out) * (1 - progress(f, 107, 116));
    const calm = 1 - Math.max(progress(f, 68, 78) * (1 - progress(f, 110, 116)), 0);
    const volley = out * Math.max(0, 1 - ((f - 87 + 500) % 5) / 3);
    return {
      up: 1,
      dx: wave(f / 116, 2) * 7 * calm - back * 22 + out * 13 - volley * 6,
      dy: wave(f / 116, 4, 1) * 4 * calm - back * 10 + out * 6,
      turn: wave(f / 116, 2, 0.8) * 4 * calm - back * 13 + out * 3 - volley * 2,
      gape: 13 + wave(f / 116, 6) * 5 * calm - back * 11 + out * 30 + volley * 6,
    };
  };
  symbol('bigwormattack_2247', {
    frames: 116,
    layers: [
      neck(attack),
      art(w.soil),
      face(attack),
      { ...point('shootPoint', 0, 0), at: (f: number) => times(base(attack(f)), place(96, 2)) },
      { ...zone('vulnerableArea', 34, -56, 112, 116), at: (f: number) => times(base(attack(f)), place()) },
    ],
  });
  const rise = (f: number) => {
    const u = f < 12 ? 0 : progress(f, 12, 22, ease.back);
    const shake = f > 1 && f < 12 ? wave(f / 3) * 2.4 : 0;
    const roar = progress(f, 20, 24) * (1 - progress(f, 27, 32));
    return {
      up: Math.max(0, u),
      dx: 0,
      dy: 0,
      turn: shake * 0.6 - roar * 9 + (1 - clamp(u)) * 4,
      gape: 13 * clamp(u) + roar * 32,
    };
  };
  const lids = A.shut(
    [
      [66, -28, 10],
      [41, -36, 7],
      [21, -36, 5],
      [6, -31, 3.4],
    ],
    1.8,
  );
  const clod = fuse([solid(poly('-6 3 2, -3 -5 2, 4 -5 2, 6 3 2'), ['#5c2a36', '#9a4f3a', '#cf8350'])], 1.4);
  symbol('bigwormwaiting_2229', {
    frames: 32,
    layers: [
      neck(rise, 0),
      face(rise),
      art(lids, { on: '1-7', at: (f) => times(base(rise(f)), place(0, -6)) }),
      art(w.soil, { at: (f) => place(0, 0, 0, 1, 1 + (f > 1 && f < 22 ? Math.abs(wave(f / 5)) * 0.12 : 0)) }),
      ...[-5, -3, 2, 4, 6].map((vx, i) =>
        art(clod, {
          on: '12-30',
          at: (f) => {
            const u = f - 12;
            return place(vx * 4 + vx * u * 0.8, 2 - (7 + (i % 3)) * u * 0.9 + 0.5 * u * u, u * 20 * vx);
          },
          alpha: (f) => 1 - progress(f, 22, 29),
        }),
      ),
    ],
  });
  dying(
    'bigwormdie_2251',
    35,
    rig(
      28,
      [
        ...RINGS.map(([x, y, s], i) =>
          art(w.ring, {
            at: (f) => {
              const d = progress(f, 2 + (5 - i) * 1.4, 12 + (5 - i) * 1.4, ease.in);
              return place(x + (i - 2) * 9 * d, y + (-2 - y) * d, i * 18 * d, s * (1 - d * 0.25));
            },
            alpha: (f) => 1 - progress(f, 12 + (5 - i) * 1.5, 17 + (5 - i) * 1.5),
          }),
        ),
        art(w.soil, { alpha: (f) => 1 - progress(f, 20, 28) }),
        ...(
          [
            [w.jaw, 12, 4, 1],
            [w.skull, -6, -14, 0.6],
          ] as const
        ).map(([p, y, turn, v]) =>
          art(p, {
            at: (f) => {
              const d = progress(f, 3, 17, ease.in);
              return place(
                26 + d * 20 * v,
                -106 + y + d * (y > 0 ? 82 : 96),
                -16 * progress(f, 1, 4) * (1 - d) + turn * d,
              );
            },
            alpha: (f) => 1 - progress(f, 21, 28),
          }),
        ),
        clip(SPLASH.bomb, { at: place(84, -100, 0, 2.6) }),
        clip(SPLASH.bomb, { on: '9-', at: place(0, -40, 0, 2) }),
      ],
      { stops: [28] },
    ),
  );
  const still = [
    RINGS.map(([x, y, s], i) => put(w.ring, x, y, (i - 2) * 3, s)),
    w.soil,
    put([put(w.throat, 0, 2), put(w.jaw, 0, 12, 14), put(w.skull, 0, -6, -12)], 26, -106),
  ];
  states('bigWormBaddie_2228', {
    idle: clip('bigwormwaiting_2229', { name: 'popup' }),
    normal: clip('bigwormattack_2247', { name: 'bossAttack' }),
    shock: struck(still, 2.6, -60),
    dead: 'bigwormdie_2251',
  });
}

// ---------- the storm spire, the boss with object id 31: its lightning starts at 0, -150 ----------
{
  const s = A.spire;
  const coil = s.coil(25);
  const COILS = [
    [-15, 1],
    [-29, 0.94],
    [-92, 0.8],
    [-106, 0.68],
    [-119, 0.56],
  ] as const;
  const tower = (live: number) => [
    art(s.root),
    ...COILS.map(([y, k], i) =>
      piece(coil, (t) => place(wave(t, 1, i) * live, y + wave(t, 1, i * 0.8) * live * 0.8, 0, k)),
    ),
    piece(s.face, (t) => place(wave(t, 1, 1.4) * live, -61 + wave(t, 1, 2) * live)),
    piece(s.crown, (t) => place(wave(t, 1, 4) * live, -147, wave(t, 1, 4) * live)),
  ];
  const lid = rig(
    10,
    [
      art(s.lid, {
        on: '1-9',
        at: (f) => {
          const k = 1 - progress(f, 2, 10);
          return place(0, -17 * (1 - k), 0, 1, Math.max(0.04, k));
        },
      }),
    ],
    { stops: [10] },
  );
  const orb = (size: number, hot: boolean) =>
    rig(12, [
      art(path(oval(0, 0, 30), glow(0, 0, 30, [0, '#ffffff', 0.8], [0.4, GLOWS.arc[1], 0.5], [1, GLOWS.arc[1], 0])), {
        at: loop((t) => place(0, 0, 0, size * (1 + wave(t) * 0.12))),
      }),
      art(s.orb, { at: loop((t) => place(0, 0, 0, size * (1 + wave(t, hot ? 3 : 1) * 0.06))) }),
      art(loop((t) => put(sparks(40 + Math.floor((t * 12) / (hot ? 1 : 3)), 16, -20, 22), 0, 0, 0, hot ? 1.3 : 0.8))),
    ]);
  const awake = (hot: boolean) =>
    rig(48, [
      ...tower(hot ? 1.6 : 0.8),
      piece(s.eye, (t) => place(wave(t, 1, 1.4) * (hot ? 1.6 : 0.8), -61 + wave(t, 1, 2) * 0.8)),
      clip(orb(hot ? 1.25 : 1, hot), { at: place(0, -152) }),
    ]);
  const still = [
    s.root,
    COILS.map(([y, k]) => put(coil, 0, y, 0, k)),
    put([s.face, s.eye], 0, -61),
    put(s.crown, 0, -147),
    put(s.orb, 0, -152),
  ];
  dying(
    'teslaboss_die_2259',
    30,
    rig(
      28,
      [
        ...COILS.map(([y, k], i) =>
          art(coil, {
            at: (f) => {
              const d = progress(f, 3 + i, 13 + i, ease.in);
              return place((i % 2 ? 1 : -1) * 22 * d, y + (6 - y) * d, (i % 2 ? 50 : -50) * d, k);
            },
            alpha: (f) => 1 - progress(f, 16, 24),
          }),
        ),
        art(s.root, { alpha: (f) => 1 - progress(f, 20, 28) }),
        art([s.face, s.lid], {
          at: (f) => {
            const d = progress(f, 4, 16, ease.in);
            return place(10 * d, -61 + 62 * d, 26 * d);
          },
          alpha: (f) => 1 - progress(f, 18, 27),
        }),
        art(s.crown, {
          at: (f) => {
            const d = progress(f, 2, 17, ease.in);
            return place(-30 * d, -147 + 148 * d, -130 * d);
          },
          alpha: (f) => 1 - progress(f, 18, 27),
        }),
        clip(SPLASH.arc, { at: place(0, -150, 0, 2.6) }),
        clip(SPLASH.arc, { on: '8-', at: place(0, -60, 0, 2.4) }),
      ],
      { stops: [28] },
    ),
  );
  states('teslaboss_2256', {
    idle: rig(60, [...tower(0.4), art([s.eye, s.lid], { at: place(0, -61) }), art(s.dark, { at: place(0, -152) })]),
    normal: [clip(awake(false)), clip(lid, { at: place(0, -61) })],
    shock: struck(still, 2.8, -60),
    zapping: awake(true),
    dead: 'teslaboss_die_2259',
  });
}

// ---------- the gem (object id 28), the barrel (32) and props (45 to 49) ----------
symbol('coinanim_2175', {
  frames: 6,
  cells: true,
  layers: [art(Object.fromEntries([0, 0, 1, 2, 3, 4].map((look, i) => [i + 1, gem(look, 0.3)])))],
});
const glint = path(poly('0 -9, 1.6 -1.6, 9 0, 1.6 1.6, 0 9, -1.6 1.6, -9 0, -1.6 -1.6'), '#ffffff');
symbol('gemshineflashanim_2177', {
  frames: 41,
  layers: [
    art(glint, {
      on: '28-40',
      at: (f) => place(5, -7, (f - 28) * 9, Math.max(0.05, Math.sin(((f - 27) / 14) * Math.PI))),
    }),
  ],
});
symbol('coinTilecopy_2174', {
  frames: 26,
  labels: { collected: 2 },
  layers: [
    art(path(oval(0, 0, 24), glow(0, 0, 24, [0, '#fffbe0', 0.9], [0.5, LANTERN[1], 0.45], [1, LANTERN[1], 0])), {
      on: '2-16',
      at: (f) => place(0, -progress(f, 2, 12, ease.out) * 26, 0, 0.5 + f * 0.05),
      alpha: (f) => 1 - f / 17,
    }),
    clip('coinanim_2175', {
      name: 'gem',
      at: (f) =>
        f === 1
          ? place()
          : place(
              0,
              f < 4 ? 3 : -progress(f, 3, 12, ease.out) * 28,
              0,
              f < 4
                ? 1.15
                : Math.max(
                    0.02,
                    (1 + 0.3 * Math.sin(clamp((f - 3) / 9) * Math.PI)) * (1 - progress(f, 12, 22, ease.in)),
                  ),
              f < 4
                ? 0.8
                : Math.max(
                    0.02,
                    (1.1 + 0.3 * Math.sin(clamp((f - 3) / 9) * Math.PI)) * (1 - progress(f, 12, 22, ease.in)),
                  ),
            ),
    }),
    clip('gemshineflashanim_2177', { on: '1' }),
    ...[0, 1, 2, 3, 4].map((i) =>
      art(glint, {
        on: '8-24',
        at: (f) => {
          const u = (f - 8) / 16;
          const a = i * 1.257 - 1.2;
          return place(Math.cos(a) * 26 * u ** 0.5, -26 + Math.sin(a) * 22 * u ** 0.5, u * 200, 0.75 * (1 - u) + 0.03);
        },
      }),
    ),
    zone('collectHitArea', -14, -14, 28, 28),
  ],
});
states('oilBarrel_outer_2275', {
  normal: art(A.barrel),
  shock: struck(A.barrel, 0.8, 4),
  dead: wreck(
    'bomb',
    [
      [A.hoop, 0, -10, -1.6, -8, 19],
      [A.hoop, 0, 10, 2.6, -6, -23],
      ...[-3.6, -1.4, 1.8, 3.8].map((v, i): Thrown => [A.stave, v * 3, 0, v, -6 + (i % 2), v * 7]),
    ],
    { size: 1.3, y: 0 },
  ),
});
const PROPS = A.props.map((p) =>
  sprite({
    frames: 3,
    labels: { normal: 1, shock: 2, dead: 3 },
    stops: [1],
    layers: [art(p, { on: 'normal shock' }), art(p, { on: 'dead', at: place(0, 13, 0, 1.1, 0.35) })],
  }),
);

// ---------- captives, object ids 33 to 44 ----------
const vines = bonds();
const beam = [
  path(
    poly('-20 20, -15 -190, 15 -190, 20 20'),
    fade(0, -190, 0, 20, [0, LANTERN[2], 0], [0.4, LANTERN[2], 0.5], [1, '#ffffff', 0.9]),
  ),
  path(oval(0, 19, 24, 5), LANTERN[2], { a: 0.9 }),
];
const perch = fuse(
  [
    solid(limb('-17 19, -22 0, -20 -26, -23 -48, -16 -60', [6, 5, 4.4, 3.4, 0.8]), DEEP, 0.2, 0.8),
    solid(limb('17 19, 22 0, 20 -26, 23 -48, 16 -60', [6, 5, 4.4, 3.4, 0.8]), DEEP, 0.2, 0.8),
    solid(soft('-24 -22, -10 -20, 10 -20, 24 -22, 14 -12, -14 -12'), VENOM, 0.3, 0.8),
  ],
  1.4,
);
const ember = path(oval(0, 0, 9), glow(0, 0, 9, [0, '#fff6c8', 1], [0.35, LANTERN[1], 0.8], [1, LANTERN[0], 0]));
const smoke = stroke(curve('0 0, -5 -7, 4 -13, -2 -21, 3 -27'), '#6f4d7c', 3, 0.8);
/**
 * The beam that lifts a freed captive, and the sparkles around it. Both have 40 frames, like the clips that contain
 * them.
 */
const BEAM = rig(
  40,
  [
    art(beam, {
      on: '6-40',
      at: (f) => place(0, 0, 0, Math.max(0.02, progress(f, 6, 11, ease.back) * (1 - progress(f, 34, 40)))),
      alpha: 0.75,
    }),
  ],
  { stops: [40] },
);
const TWINKLE = rig(
  40,
  [
    ...[-13, 9, -4, 14, -9, 3].map((x, i) =>
      art(glint, {
        on: `${8 + i * 3}-${24 + i * 3}`,
        at: (f) => {
          const u = (f - 8 - i * 3) / 16;
          return place(x, 16 - u * 80, u * 180, 0.6 * Math.sin(u * Math.PI) + 0.03);
        },
      }),
    ),
  ],
  { stops: [40] },
);
type Place = readonly [who: number, x: number, y: number, size: number];
/**
 * Creates the clips of one captive, or of two above each other. `collectHitArea` must exist on
 * the frames `normal` and `cower`, because the battle accesses it there without a check.
 */
function prisoners(people: readonly Place[], state: string, gone: string, saved: string): void {
  const isPair = people.length > 1;
  const all = people.map(([who, x, y, k], i) => {
    const held = captiveParts(who, 'held');
    const cower = captiveParts(who, 'cower');
    const free = captiveParts(who, 'free');
    const s = held.size * k;
    const root = place(x, y + 20 - 20 * s, 0, s);
    const bonds = place(x, y + 20 - 20 * k, 0, k);
    return { held, cower, free, s, k, i, x, y, root, bonds };
  });
  type Captive = (typeof all)[number];
  const behind = isPair ? [art(perch)] : [];
  const each = (make: (p: Captive) => LayerSpec[]) => all.flatMap(make);
  const held = rig(60, [
    ...behind,
    ...each((p) => [
      art([p.held.halo, p.held.body], { at: p.root }),
      piece(p.held.head, (t) => times(p.root, place(0, 0, wave(t, 1, p.i * 2) * 4, 1, 1 + wave(t, 2, p.i) * 0.012))),
      piece(vines, (t) =>
        times(
          p.bonds,
          place(0, -20 * wave(t, 2, p.i) * 0.02, 0, 1 - wave(t, 2, p.i) * 0.025, 1 + wave(t, 2, p.i) * 0.02),
        ),
      ),
    ]),
  ]);
  const fear = (p: Captive) => [p.cower.halo, p.cower.body, put(p.cower.head, 0, p.cower.low)];
  const cower = rig(8, [
    ...behind,
    ...each((p) => [
      piece(fear(p), (t) => times(p.root, place(wave(t, 2, p.i) * 0.9, 0))),
      art(vines, { at: p.bonds }),
    ]),
  ]);
  // A captive dies: the figure darkens and sinks into its robe, and a last ember rises from it.
  const dusk = (f: number): Tint => {
    const d = progress(f, 4, 10);
    return [1 - d * 0.2, 1 - d * 0.24, 1 - d * 0.08];
  };
  symbol(gone, {
    frames: 25,
    layers: [
      ...behind.map((b) => ({ ...b, alpha: (f: number) => 1 - progress(f, 12, 25) })),
      ...each((p) => [
        art(p.held.body, {
          tint: dusk,
          at: (f) => {
            const d = progress(f, 4, 14, ease.in);
            return times(p.root, place(0, 20 * 0.36 * d, 0, 1 + d * 0.2, 1 - d * 0.36));
          },
        }),
        art(vines, {
          at: (f) => {
            const d = progress(f, 4, 14);
            return times(p.bonds, place(0, 20 * d * 0.5, 0, 1 + d * 0.16, 1 - d * 0.5));
          },
          alpha: (f) => 1 - progress(f, 8, 18),
        }),
        art(p.cower.head, {
          tint: dusk,
          at: (f) => {
            const d = progress(f, 4, 14, ease.in);
            const b = f > 14 ? Math.sin(clamp((f - 14) / 5) * Math.PI) * 1.6 : 0;
            return times(p.root, place(2 * d, (f < 4 ? -3 : 0) + 13 * d - b, (f < 4 ? -8 : -8 * (1 - d)) + 17 * d));
          },
        }),
        art(smoke, {
          on: '10-25',
          at: (f) => times(p.root, place(6, 2 - (f - 10) * 1.2, 0, 0.5 + f * 0.02, 0.4 + progress(f, 10, 18) * 0.7)),
          alpha: (f) => 1 - progress(f, 15, 25),
        }),
        art(ember, {
          on: '4-24',
          at: (f) => times(p.root, place(Math.sin(f / 3) * 3, -4 - (f - 4) * 2.4, 0, 1.3 - f * 0.04)),
          alpha: (f) => 1 - progress(f, 16, 24),
        }),
      ]),
    ],
  });
  // A captive is freed: the vines snap, the captive hops for joy twice, then the beam lifts it away.
  const joy = (f: number, i: number) => {
    const u = ((((f + i * 4 - 3) % 12) + 12) % 12) / 12;
    const air = f < 4 ? 0 : Math.sin(clamp((u - 0.2) / 0.8) * Math.PI);
    const crouch = f < 4 ? 0.5 : u < 0.2 ? Math.sin(u * 5 * Math.PI) : 0;
    const lift = progress(f, 26, 37, ease.in);
    return place(
      0,
      -air * 11 * (1 - lift) - lift * 150 + 20 * (crouch * 0.16 - lift * 0),
      0,
      1 + crouch * 0.12 - air * 0.05 - lift * 0.55,
      1 - crouch * 0.16 + air * 0.06 + lift * 0.5,
    );
  };
  symbol(saved, {
    frames: 40,
    layers: [
      clip(BEAM),
      ...behind.map((b) => ({
        ...b,
        on: '1-10',
        alpha: (f: number) => 1 - progress(f, 2, 10),
        at: (f: number) => place(0, 0, 0, 1 + f * 0.03, 1 - f * 0.04),
      })),
      ...each((p) => [
        art([p.free.halo, p.free.body], {
          at: (f) => times(p.root, joy(f, p.i)),
          alpha: (f) => 1 - progress(f, 32, 38),
        }),
        art(p.free.head, {
          at: (f) => times(times(p.root, joy(f - 0.8, p.i)), place(0, 0, Math.sin(f * 0.52 + p.i) * 7)),
          alpha: (f) => 1 - progress(f, 32, 38),
        }),
        art(vines, {
          on: '1-7',
          at: (f) => times(p.bonds, place(0, f * 1.4, 0, 0.9 + f * 0.13, 1.04 - f * 0.08)),
          alpha: (f) => 1 - progress(f, 2, 8),
        }),
      ]),
      clip(TWINKLE),
    ],
  });
  states(
    state,
    {
      normal: held,
      cower,
      shock: struck(
        [
          isPair && perch,
          all.map((p) => [
            put(fear(p), p.x, p.y + 20 - 20 * p.s, 0, p.s),
            put(vines, p.x, p.y + 20 - 20 * p.k, 0, p.k),
          ]),
        ],
        0.8,
        -2,
      ),
      collected: saved,
      dead: gone,
    },
    zone('collectHitArea', -20, isPair ? -60 : -20, 40, isPair ? 80 : 40, { on: 'normal cower shock' }),
  );
}
prisoners([[0, 0, 0, 1]], 'peepal1_2278', 'headsuckervinedie_2292', 'headsuckervinesaved_2299');
prisoners([[1, 0, 0, 1]], 'peepal2_2325', 'headsuckervinediecopy_2329', 'headsuckervinesavedcopy_2332');
prisoners([[2, 0, 0, 1]], 'peepal3_2335', 'headsuckervinediecopy12_2339', 'headsuckervinesavedcopy12_2342');
prisoners([[3, 0, 0, 1]], 'peepal4_2375', 'headsuckervinediecopytyht_2379', 'headsuckervinesavedcopytyhthty_2382');
prisoners([[4, 0, 0, 1]], 'peepal5_2355', 'headsuckervinediefvfvcopy_2359', 'headsuckervinesavedfvfvfcopy_2362');
prisoners(
  [[5, 0, 0, 1]],
  'peepal6_2365',
  'headsuckervinediefvfvcopdfycopy_2369',
  'headsuckervinesavedfvfvfcopydf2_2372',
);
prisoners(
  [[6, 0, 0, 1]],
  'peepal7_2345',
  'headsuckervinediefvfvcopdfycopyrty2_2349',
  'headsuckervinesavedfvfvfrtyrcopy_2352',
);
prisoners(
  [[7, 0, 0, 1]],
  'peepal8_2385',
  'headsuckervinediefvfvcopdfycopioiy2_2389',
  'headsuckervinesavedfvfvfcopioiy_2392',
);
const pair = (low: number, high: number): readonly Place[] => [
  [low, 0, 0, 0.84],
  [high, 0, -39, 0.8],
];
prisoners(pair(0, 6), 'doubleplantprison51_2395', 'doubleplantprison34_2420', 'doubleplantprison50_2425');
prisoners(pair(5, 3), 'doubleplantprisons95_2432', 'doubleplantprisons64_2456', 'doubleplantprisons94_2461');
prisoners(
  pair(4, 7),
  'doubleplantprison51dfgdfcopy_2468',
  'doubleplantprisonfgfgf34copy_2474',
  'doubleplantprison50fgfgcopy_2479',
);
prisoners(
  pair(1, 2),
  'doubleplantprison51cosasapy_2484',
  'doubleplantprison34csasasaopy_2490',
  'doubleplantprisonasasa50copy_2495',
);

// ---------- marks, hints, speech ----------
message(
  'exclaim_fade_1876',
  [
    art(
      fuse(
        [
          {
            d: poly('-4.6 -25 2, 4.6 -25 2, 2.6 -8 1.6, -2.6 -8 1.6'),
            fill: SIGNAL[2],
          },
          { d: oval(0, -2, 3.2), fill: SIGNAL[2] },
        ],
        2.4,
      ),
    ),
  ],
  { frames: 26 },
);
// A hint that appears after ten shots without effect: a ring closes on the alien's weak spot, and an arrow points at
// it. It contains no text, so it can be mirrored.
const aim = fuse([solid(poly('-36 -4 1.6, -22 -4 1, -22 -10 2, -9 0 2, -22 10 2, -22 4 1, -36 4 1.6'), SIGNAL)], 2);
const ring = [stroke(oval(0, 0, 17), INK, 6), stroke(oval(0, 0, 17), LANTERN[1], 3)];
const hint = (name: string, turn: number) =>
  symbol(name, {
    frames: 60,
    layers: [
      art(ring, {
        on: '2-',
        at: (f) => place(0, 0, 0, 2.2 - 1.2 * progress(f, 2, 10, ease.out) + Math.sin(f / 2.4) * 0.06),
        alpha: (f) => Math.min(1, (f - 1) / 5, (60 - f) / 8),
      }),
      art(aim, {
        on: '2-',
        at: (f) => {
          const d = 14 + Math.abs(Math.sin(f / 4.2)) * 12;
          const a = radians(turn);
          return place(-Math.cos(a) * d, -Math.sin(a) * d, turn);
        },
        alpha: (f) => Math.min(1, (f - 1) / 5, (60 - f) / 8),
      }),
    ],
  });
hint('nestTip_2008', 0);
hint('nestTip2copy_2115', 130);
hint('nestTip2_2226', 140);

/** The colours of the captives' speech bubbles, by what they express. */
const BUBBLES = {
  danger: { fill: SIGNAL[1], ink: '#fffbf0' },
  waiting: { fill: '#fffbf0', ink: INK },
  thanks: { fill: LANTERN[1], ink: INK },
};
/**
 * A speech bubble that pops in, is shown for `stay` frames and disappears. Then it waits on frame 1 until the battle
 * plays it again, so that neighbours speak in turns. Bubbles of thanks play at once. They appear above the soldiers'
 * names, so their tail is longer.
 */
const bubble = (words: string, look: keyof typeof BUBBLES, stay: number, frames: number) => {
  const w = words.length * 7.5 + 15;
  const isThanks = look === 'thanks';
  const { fill, ink } = BUBBLES[look];
  const shape =
    look === 'danger'
      ? poly([
          [-5, -25, 2],
          [w * 0.3, -23],
          [w * 0.6, -27, 1],
          [w - 3, -24, 2],
          [w - 1, -6, 2],
          [w * 0.55, -7],
          [9, -5],
          [-1, 4, 1],
          [1, -6],
          [-6, -7, 2],
        ])
      : poly([
          [-6, -25, 8],
          [w - 2, -25, 8],
          [w - 2, -6, 8],
          [9, -6, 1],
          [-1, isThanks ? 40 : 4, 1],
          [1, -6, 1],
          [-6, -6, 6],
        ]);
  const said = sprite({
    layers: [
      art(fuse([{ d: shape, fill }], 1.8)),
      text(words, { font: 'title', size: 13, colour: ink, align: 'center', w: w + 8, at: place(-8, -26.4) }),
    ],
  });
  const layer = clip(said, {
    on: `2-${stay + 2}`,
    at: (f) => {
      const u = f - 2;
      const s = ease.back(clamp((u + 1) / 6)) * (1 - progress(u, stay - 4, stay, ease.in));
      return place(look === 'danger' && u < stay ? Math.sin(u * 1.6) * 0.8 : 0, 0, 0, Math.max(0.01, s));
    },
  });
  return rig(frames, [layer], isThanks ? {} : { labels: { speaks: 2, rests: stay + 3 }, stops: [1] });
};
const LINES = [
  ['HELP!', 'danger'],
  ['EEK!', 'danger'],
  ['THEY ARE HERE!', 'danger'],
  ['SAVE US!', 'danger'],
  ['OVER HERE!', 'waiting'],
  ['HELLO?', 'waiting'],
  ['LET ME OUT!', 'waiting'],
  ['PSST!', 'waiting'],
  ['THANK YOU!', 'thanks'],
  ['HOORAY!', 'thanks'],
  ['FREE!', 'thanks'],
  ['YOU CAME!', 'thanks'],
] as const;
symbol('helpBubbles_2302', {
  frames: 13,
  cells: true,
  layers: LINES.map(([words, look], i) =>
    clip(
      look === 'danger'
        ? bubble(words, look, 44, 96)
        : look === 'waiting'
          ? bubble(words, look, 56, 200)
          : bubble(words, look, 60, 200),
      { on: i + 2 },
    ),
  ),
});

// ---------- AllFragileBlocks: a frame for each object id ----------
/**
 * A health bar. It is drawn upright, because the battle changes the height of `fill`. AllFragileBlocks turns it by 90
 * degrees, so that it lies above the creature's head.
 */
const health = sprite({
  layers: [
    art([path(rect(-3.6, -35, 7.2, 36, 2.4), INK), path(rect(-1.8, -33, 3.6, 32, 1), '#4a3a5e')]),
    art(
      [
        path(closed('-1.8 0, 1.8 0, 1.8 -32, -1.8 -32'), '#7fe04f'),
        path(closed('-1.8 0, -0.6 0, -0.6 -32, -1.8 -32'), '#d4ff9a'),
      ],
      {
        name: 'fill',
        at: place(0, -1),
      },
    ),
  ],
});
type Zone = readonly [x: number, y: number, width: number, height: number];
/** How a type of object looks if it faces right. Positions are relative to the object's origin. */
interface ObjectLook {
  /** The clip with the object's states. If there are several, each object id of the type has its own. */
  states: string | readonly string[];
  /** The distance between the health bar and the origin. */
  height?: number;
  /** Large creatures have a large health bar. */
  isLarge?: boolean;
  /** The x of the health bar's centre. */
  barX?: number;
  /** The point from which the enemy aims. */
  gun?: readonly [x: number, y: number];
  /** The area where hits do damage, if the clip with the states has none. */
  weakSpot?: Zone;
  /** The hint that shows players where to hit the enemy: its symbol and position. */
  tip?: readonly [symbol: string, x: number, y: number];
  /** The position of a captive's speech bubble. */
  speech?: Matrix;
}
const flyer = { height: 46, gun: [1, 11] } as const;
// Snappers only aim upwards, so their point is low. From a higher one, they would never fire at soldiers close by.
const snapper = { height: 34, gun: [1, 5] } as const;
const crawler = { height: 22, gun: [0, 4] } as const;
const nest = { height: 34, gun: [-12, 0], tip: ['nestTip_2008', -13, 5] } as const;
const stalker = { height: 48, gun: [1, -6] } as const;
const EGG: Zone = [-92, -130, 118, 104];
const COIL: Zone = [-56, -116, 112, 100];
const egg = { height: 158, isLarge: true, gun: [0, -70], weakSpot: EGG, tip: ['nestTip2copy_2115', 0, -68] } as const;
/**
 * The look of each type of object, by the type's name in the battle's `FragileBlockConfig`. Types that only differ in
 * the direction share an entry, whose name lacks their last letter, L or R.
 */
const OBJECTS: Readonly<Record<string, ObjectLook>> = {
  FLYINGBUG1: { states: 'flyingAlien1_1827', ...flyer },
  FLYINGBUG2: { states: 'flyingAlien2_1878', ...flyer },
  FLYINGBUG3: { states: 'flyingAlien3_1893', ...flyer },
  POPUPBADDIE: { states: 'popupBaddie1_1908', ...snapper },
  POPUPBADDIE2: { states: 'popupBaddie2_1929', ...snapper },
  SCUTTLEBADDIE1: { states: 'scuttlebugbaddieR_1947', ...crawler },
  SCUTTLEBADDIE2: { states: 'scuttlebugbaddie2R_1963', ...crawler },
  BUGNEST1: { states: 'spawner1_1975', ...nest },
  BUGNEST2: { states: 'spawner2_2010', ...nest },
  STANDARDALIEN: { states: 'standardalien1_2042', ...stalker },
  STANDARDALIEN2: { states: 'standardalien2_2049', ...stalker },
  STANDARDALIEN3: { states: 'standardalien3_2056', ...stalker },
  PLANTALIEN1: { states: 'plantalien1_2063', height: 42, gun: [0, -13] },
  EGGNEST1: { states: 'teslaegg_2077', ...egg },
  EGGNEST2: { states: 'teslaeggcopy_2117', ...egg },
  EGGNEST3: { states: 'teslaeggcopy2_2149', ...egg },
  BIGPLANT: {
    states: 'plantalien_big_2191',
    height: 148,
    isLarge: true,
    gun: [-6, -80],
    tip: ['nestTip2_2226', 30, -82],
  },
  BOSSWORM: {
    states: 'bigWormBaddie_2228',
    height: 196,
    isLarge: true,
    barX: -60,
    tip: ['nestTip2_2226', 84, -106],
  },
  BOSSTESLA: {
    states: 'teslaboss_2256',
    height: 196,
    isLarge: true,
    weakSpot: COIL,
    tip: ['nestTip2_2226', 0, -62],
  },
  STAR: { states: 'coinTilecopy_2174' },
  OILBARREL: { states: 'oilBarrel_outer_2275' },
  CIVILIANS: {
    states: [
      'peepal1_2278',
      'peepal2_2325',
      'peepal3_2335',
      'peepal7_2345',
      'peepal5_2355',
      'peepal6_2365',
      'peepal4_2375',
      'peepal8_2385',
    ],
    speech: place(13, -24),
  },
  BIGCIVILIANS: {
    states: [
      'doubleplantprison51_2395',
      'doubleplantprisons95_2432',
      'doubleplantprison51dfgdfcopy_2468',
      'doubleplantprison51cosasapy_2484',
    ],
    speech: place(14, -62),
  },
  DUMMYBADDIE: { states: PROPS },
};
/** The looks of the objects by id, as the frames show them. `side` is -1 if the picture must be mirrored. */
const objects = FragileBlockConfig.ALLFRAGILEBLOCKS.map((type, i, all) => {
  const [name = ''] = Object.entries(FragileBlockConfig).find(([, value]) => value === type) ?? [];
  const look = OBJECTS[name] ?? OBJECTS[name.slice(0, -1)];
  if (!look) throw new Error(`The object type ${name} has no entry in OBJECTS`);
  const clips = [look.states].flat();
  const states = clips[i - all.indexOf(type)] ?? clips[0] ?? '';
  return { ...look, states, type, side: type.direction };
});
symbol('AllFragileBlocks', {
  frames: objects.length,
  cells: true,
  layers: [
    objects.map(({ states, side }, i) => clip(states, { name: 'unitstate', on: i + 1, at: place(0, 0, 0, side, 1) })),
    { ...point('aimPoint', 0, 0), ...cells(objects, ({ gun, side }) => gun && place(gun[0] * side, gun[1])) },
    [EGG, COIL].map((area) =>
      zone('vulnerableArea', ...area, {
        on: cells(objects, ({ weakSpot }) => (weakSpot === area ? place(0, 0) : undefined)).on,
      }),
    ),
    clip(health, {
      name: 'healthbar',
      ...cells(objects, ({ height, isLarge, barX = 0 }) => {
        const scale = isLarge ? 2 : 1;
        return height ? place(-17 * scale + barX, -height, 90, scale) : undefined;
      }),
    }),
    clip('exclaim_fade_1876', {
      name: 'exclaimMark',
      ...cells(objects, ({ height = 0, type }) =>
        type.attack === 'none' || type.attack === 'spawns' || type.isBoss ? undefined : place(0, -height - 4),
      ),
    }),
    ['nestTip_2008', 'nestTip2copy_2115', 'nestTip2_2226'].map((hint) =>
      clip(hint, {
        name: 'tip',
        ...cells(objects, ({ tip: [symbol, x, y] = ['', 0, 0], side }) =>
          symbol === hint ? place(x * side, y, 0, side, 1) : undefined,
        ),
      }),
    ),
    clip('helpBubbles_2302', { name: 'speech', ...cells(objects, ({ speech }) => speech) }),
  ],
});
