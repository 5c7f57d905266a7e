// The shots of all weapons, which are drawn flying to the right. AllAmmo has a frame for each kind of ammunition. Clips
// that are named `ammo` in it have three frames, one for each rank of the shooter: the higher the rank, the longer and
// brighter is the shot, and the more marks it has.

import { art, clip, loop, sprite, symbol, wave } from '../format';
import { GLOWS } from '../kit/alien';
import {
  around,
  type Colour,
  dice,
  fuse,
  INK,
  leaf,
  limb,
  line,
  move,
  oval,
  type Picture,
  type Point,
  path,
  poly,
  type Ramp,
  rect,
  round,
  solid,
  stroke,
} from '../kit/draw';
import { ARC, ENAMEL, GEAR, LANTERN, MOSS, SAP, SIGNAL, VENOM } from '../kit/palette';
import { place, radians, times } from '../matrix';

/** Returns the variant for a shooter's rank. Ranks count from 0. */
type ByRank<T> = (rank: number) => T;
const ranked = (name: string, draw: ByRank<Picture>, behind?: ByRank<string>) =>
  symbol(name, {
    frames: 3,
    cells: true,
    layers: [behind && [0, 1, 2].map((n) => clip(behind(n), { on: n + 1 })), art((frame) => draw(frame - 1))],
  });
/** A flickering flame that trails to the left of 0, 0. */
const lick = (len: number, wide: number) =>
  sprite({
    frames: 6,
    layers: [
      art(
        [
          path(leaf(0, 0, len, wide, 180, 0, 0.3), SIGNAL[1], { line: SIGNAL[0], w: 1.2 }),
          path(leaf(0, 0, len * 0.6, wide * 0.55, 180, 0, 0.3), LANTERN[2]),
        ],
        {
          at: (frame) => place(0, 0, [3, -4, 2, -2, 4, -3][frame - 1], [1, 0.78, 1.14, 0.88, 1.2, 0.84][frame - 1], 1),
        },
      ),
    ],
  });
interface Light {
  rim: Colour;
  body: Colour;
}
/** A bolt of light: a drop with a white core and its tip at the back. */
const bolt = (len: number, wide: number, { rim, body }: Light) => [
  path(
    poly([
      [-len, 0],
      [-len * 0.2, -wide, 2],
      [6, -wide * 0.9, 4],
      [9, 0, 1],
      [6, wide * 0.9, 4],
      [-len * 0.2, wide, 2],
    ]),
    body,
    { line: rim, w: 1.6 },
  ),
  path(
    poly([
      [-len * 0.7, 0],
      [-len * 0.1, -wide * 0.5, 1],
      [5, -wide * 0.42, 2],
      [6.6, 0],
      [5, wide * 0.42, 2],
      [-len * 0.1, wide * 0.5, 1],
    ]),
    '#ffffff',
  ),
];

/**
 * The trail of a bolt of light. The bolt flies some 55 pixels a frame and would look like separate
 * dots without it. On the first frame, at the muzzle, there is no trail.
 */
const streak = (len: number, wide: number, { body }: Light) =>
  sprite({
    frames: 3,
    stops: [3],
    layers: [
      art(
        [
          path(leaf(0, 0, len, wide * 1.5, 180, 0, 0.12), body, { a: 0.45 }),
          path(leaf(0, 0, len * 0.8, wide * 0.6, 180, 0, 0.12), '#ffffff', { a: 0.8 }),
        ],
        { at: (frame) => place(0, 0, 0, [0.02, 0.6, 1][frame - 1], 1) },
      ),
    ],
  });

// ammunition 1: a bullet
const bullet = [
  path(leaf(4, 0, 34, 6, 180, 0, 0.1), SIGNAL[1], { a: 0.5 }),
  path(leaf(4, 0, 25, 4, 180, 0, 0.1), LANTERN[2]),
  fuse([solid(poly('-6 -3.4, 2 -3.4 1.6, 8.4 0 1.4, 2 3.4 1.6, -6 3.4'), LANTERN)], 1.4),
];
// ammunition 2: a tesla grenade, an orb between two clamps, with one more ring for each rank
const crackle = (r: number) =>
  sprite({
    frames: 6,
    layers: [
      art((frame) => {
        const rnd = dice(((frame - 1) >> 1) + 3);
        const bits = [0, 1, 2].flatMap((i) => {
          const a = i * 2.1 + rnd.in(0, 2);
          return line(
            [Math.cos(a) * r, Math.sin(a) * r],
            [Math.cos(a + 0.3) * (r + 4), Math.sin(a + 0.3) * (r + 4)],
            [Math.cos(a) * (r + 8), Math.sin(a) * (r + 8)],
          );
        });
        return [stroke(bits, ARC[1], 3), stroke(bits, '#ffffff', 1.2)];
      }),
    ],
  });
ranked(
  'grenadeTypes_42',
  (n) =>
    fuse([
      { d: oval(0, 0, 6 + n), fill: round(0, 0, 6 + n, ARC) },
      solid(rect(-2.4, -8.4 - n, 4.8, 4, 1), n === 2 ? LANTERN : GEAR),
      solid(rect(-2.4, 4.4 + n, 4.8, 4, 1), n === 2 ? LANTERN : GEAR),
      n > 0 && path(rect(-6 - n, -1, 12 + 2 * n, 2.2), ENAMEL[2]),
    ]),
  (n) => crackle(7 + n),
);
// ammunition 4: a shell
ranked(
  'shelltypes_46',
  (n) =>
    fuse([
      solid(poly(`${-9 - n} -7 1, -5 -4, -5 4, ${-9 - n} 7 1`), GEAR),
      solid(poly(`-7 -4.6, 3 -4.6 2, ${11 + n} 0 2, 3 4.6 2, -7 4.6`), MOSS, 0.3, 0.68),
      path(rect(-3, -4.6, 2.4, 9.2), ENAMEL[1]),
      n > 0 && path(rect(1, -4.6, 2.4, 9.2), ENAMEL[1]),
      n > 1 && path(poly('6 -3.4, 13 0 2, 6 3.4'), LANTERN[1]),
    ]),
  (n) => lick(16 + 3 * n, 7 + n),
);
// ammunition 5: a time bomb, which explodes after 99 frames. Its hand turns once, its lamp blinks faster and faster,
// and at the end it swells.
{
  const box = fuse([
    solid(rect(-10, -8, 20, 18, 2.4), GEAR, 0.2, 0.8),
    solid(rect(-11, -4.6, 22, 3, 0.6), SIGNAL),
    solid(rect(-11, 5, 22, 3, 0.6), SIGNAL),
    { d: oval(0, 1.4, 6.2), fill: ENAMEL[2], line: INK, w: 1.4 },
    solid(rect(-4, -12, 8, 4.6, 1), SIGNAL),
  ]);
  const lamp = [path(oval(0, -11, 5), LANTERN[2], { a: 0.6 }), path(oval(0, -11, 2.8), '#ffffff')];
  const swell = (frame: number) => (frame < 84 ? 1 : 1 + ((frame - 84) / 16) * 0.22 + (frame % 2 ? 0.05 : 0));
  const blink = (frame: number) => {
    const u = frame / 100;
    return frame % Math.max(3, Math.round(22 * (1 - u) ** 1.3)) < (frame > 80 ? 3 : 2) ? 1 : 0;
  };
  symbol('bombtimer_50', {
    frames: 100,
    layers: [
      art(box, { at: (frame) => place(0, 0, 0, swell(frame)), tint: { 1: [1, 1, 1], 86: [1, 0.72, 0.6] } }),
      art(stroke(line('0 0, 0 -4.6'), INK, 1.8), {
        at: (frame) => times(place(0, 0, 0, swell(frame)), place(0, 1.4, frame * 3.6)),
      }),
      art(lamp, { alpha: blink, at: (frame) => place(0, 0, 0, swell(frame)) }),
    ],
  });
}
// ammunition 6: a fire bottle
const fire = lick(15, 7);
const bottle = fuse([
  solid(poly('-6 -5 2, 4 -5 3, 8 -2, 13 -2, 13 2, 8 2, 4 5 3, -6 5 2'), MOSS, 0.3, 0.74),
  path(rect(-4, -5, 4.4, 10), ENAMEL[1]),
  solid(poly('11 -2.6, 16 -3.4 1, 15 2.6 1, 11 2.6'), ENAMEL),
]);
// ammunition 7 and 8: lasers; the first is cool and quick, the second warm and heavy
const COOL: readonly Light[] = [
  { rim: '#14748c', body: '#4fe3e6' },
  { rim: '#14748c', body: '#7ff7d8' },
  { rim: '#2c62c8', body: '#8fd0ff' },
];
const WARM: readonly Light[] = [
  { rim: '#b5302e', body: '#ff7a3a' },
  { rim: '#b5302e', body: '#ffa02e' },
  { rim: '#c02a6a', body: '#ff6f9f' },
];
ranked('lasertypes1_57', (n) => {
  const light = around(COOL, n);
  return [bolt(18 + n * 5, 4 + n * 0.5, light), n === 2 && stroke(oval(-6, 0, 2, 6.4), light.body, 1.6)];
});
ranked(
  'biglasertypes_61',
  (n) => {
    const light = around(WARM, n);
    return [
      bolt(17 + n * 5, 4.2 + n * 0.6, light),
      n > 0 && stroke(oval(-4, 0, 2.2, 7), light.body, 1.8),
      n === 2 && stroke(oval(-12, 0, 1.8, 5.4), light.body, 1.6),
    ];
  },
  (n) => streak(62 + 6 * n, 6 + n, around(WARM, n)),
);
// ammunition 9: a rocket
ranked(
  'rocketammotypes_65',
  (n) =>
    fuse([
      solid(poly('-13 -8 1, -6 -4, -6 4, -13 8 1, -11 0'), SIGNAL),
      solid(poly(`-10 -4, 6 -4 2, ${14 + n * 1.4} 0 2, 6 4 2, -10 4`), ENAMEL, 0.3, 0.7),
      path(poly(`5 -4, 7 -3.6 1, ${14 + n * 1.4} 0 2, 7 3.6 1, 5 4`), n === 2 ? LANTERN[0] : SIGNAL[1]),
      path(rect(-5, -4, 2.6, 8), GEAR[1]),
      n > 0 && path(rect(-1, -4, 2.6, 8), GEAR[1]),
    ]),
  (n) => sprite({ layers: [clip(lick(23 + 5 * n, 9 + n), { at: place(-10, 0) })] }),
);
// ammunition 10: a fire bomb, a rolling ball with flames around it
const tongue = (r: number, a: number) => {
  const at = (u: number, v: number): Point => {
    const c = radians(a) + u;
    return [Math.cos(c) * r * v, Math.sin(c) * r * v];
  };
  return limb([at(0.9, 0.4), at(0.3, 0.9), at(-0.4, 1.4), at(-1.1, 2.1)], [r * 1.2, r * 1.35, r * 0.8, 0.4]);
};
const tongues = (n: number) => {
  const r = 7.5 + n * 1.1;
  const d = [0, 1, 2, 3].map((i) => tongue(r * (i % 2 ? 0.86 : 1), i * 90));
  const ball = oval(0, 0, r + 0.6);
  return sprite({
    frames: 8,
    layers: [
      art(
        [
          [ball, ...d].map((p) => path(p, SIGNAL[0], { line: SIGNAL[0], w: 2.6 })),
          [ball, ...d].map((p) => path(p, SIGNAL[1])),
          d.map((p) => path(move(p, 0, 0, 0, 0.72), SIGNAL[2])),
        ],
        { at: loop((t) => place(0, 0, t * 180, 1 + wave(t) * 0.06)) },
      ),
    ],
  });
};
ranked(
  'firebombtypes_69',
  (n) => [path(oval(0, 0, 5.6 + n), LANTERN[1]), path(oval(0, -0.6, 3.2 + n * 0.8), n === 2 ? '#ffffff' : LANTERN[2])],
  tongues,
);
// ammunition 11: an iron ball
ranked(
  'cannonballtypes_73',
  (n) =>
    fuse([
      { d: oval(0, 0, 5.4 + n * 0.9), fill: round(0, 0, 5.4 + n * 0.9, GEAR) },
      path(oval(-1.6, -2.4, 1.5), '#ffffff'),
      n > 0 && path(rect(-5 - n, 0.4, 10 + 2 * n, 2.2), n === 2 ? LANTERN[1] : SIGNAL[1]),
    ]),
  (n) => lick(13 + 3 * n, 8 + n),
);

// ammunition 12 to 15: what aliens throw. The battle doesn't turn these shots into their direction of flight, so they
// look alike from all sides.
const seed = sprite({
  frames: 12,
  layers: [
    art([path(oval(0, 0, 13), VENOM[2], { a: 0.45 }), path(oval(0, 0, 10.8), VENOM[2])], {
      at: loop((t) => place(0, 0, 0, 1 + wave(t) * 0.2)),
    }),
    art(fuse([{ d: oval(0, 0, 6.6), fill: round(0, 0, 6.6, SAP) }, path(oval(-1.2, -2, 2.4), '#ffffff')], 1.8)),
  ],
});
const pod = sprite({
  frames: 16,
  layers: [
    art(
      fuse([
        solid(limb('3 -6, 8 -9, 11 -6, 9 -3.6', [3.4, 2.6, 1.8, 0.6]), VENOM),
        { d: oval(0, 0, 7), fill: round(0, 0, 7, VENOM) },
        stroke(line('-5.6 0.4, -2 3 0 0.4, 2.4 -2 5.8 0.6'), GLOWS.bomb[1], 2.4),
        path(oval(-2.4, -3.2, 1.6), GLOWS.bomb[2]),
      ]),
      { at: loop((t) => place(0, 0, t * 360)) },
    ),
  ],
});
symbol('jumpattackflashanim_79', {
  frames: 4,
  layers: [
    art(
      (frame) =>
        frame === 4
          ? []
          : [
              path(limb('-10 11, 4 8, 10 -2, 4 -13', [0.8, 7 - frame, 8 - frame * 2, 0.8]), VENOM[2], {
                line: VENOM[0],
                w: 1.4,
              }),
              path(limb('-7 9, 4 6.4, 8 -2, 4 -9', [0.4, 2.4, 2, 0.4]), '#ffffff'),
            ],
      { at: (frame) => place(frame * 2 - 2, 0, frame * 16 - 16, 0.8 + frame * 0.16) },
    ),
  ],
});
const hatch = sprite({
  frames: 8,
  layers: [
    art(
      fuse([
        ...[-1, 1].flatMap((s) =>
          [-4, 1, 6].map((x) => stroke(line([x, s * 3], [x - 2, s * 8, x - 5, s * 8.4]), VENOM[0], 2.2)),
        ),
        { d: oval(0, 0, 8, 6), fill: round(0, 0, 8, VENOM) },
        path(oval(4.4, -1.6, 2.3), GLOWS.bomb[1]),
        path(oval(5, -2, 0.9), GLOWS.bomb[2]),
        path(oval(-0.6, -2.4, 1.5), GLOWS.bomb[1]),
      ]),
      { at: loop((t) => place(0, wave(t) * 1.2, wave(t) * 12)) },
    ),
  ],
});

/**
 * A muzzle flash inside a shot's clip. The shot flies about `step` pixels a frame, so the flash moves
 * back as far to stay at the muzzle. Frame 2 is usually the first that is visible.
 */
const muzzle = (size: number, step: number, [edge, body, heart]: Ramp) => {
  const star = (k: number) =>
    poly(
      [16, 6, 11, 5.4, 9, 5, 8, 4.6, 8, 5, 9, 5.4, 11, 6].map((r, i): Point => {
        const a = (i * Math.PI) / 7;
        return [Math.cos(a) * r * k * (i ? 1 : 1.3), Math.sin(a) * r * k];
      }),
    );
  const burst = [path(star(1), body, { line: edge, w: 2 }), path(star(0.62), heart)];
  return sprite({
    frames: 4,
    stops: [4],
    layers: [
      art(burst, {
        on: '1-3',
        at: (frame) => place(4 - (frame - 1) * step, 0, [0, 0, 40][frame - 1], size * ([1, 1.3, 0.75][frame - 1] ?? 1)),
        alpha: (frame) => (frame < 3 ? 1 : 0.6),
      }),
    ],
  });
};
const COLD: Ramp = ['#14748c', '#7ff7e8', '#ffffff'];
const still = (picture: Picture) => sprite({ layers: [art(picture)] });
symbol('AllAmmo', {
  frames: 15,
  cells: true,
  layers: [
    (
      [
        ['1 3', 1, 48, LANTERN],
        ['4 11', 1.4, 36, LANTERN],
        ['7', 1.1, 46, COLD],
        ['8', 1.2, 46, SIGNAL],
        ['10', 1.3, 32, SIGNAL],
        ['9', 1.5, 42, SIGNAL],
      ] as const
    ).map(([on, size, step, ramp]) => clip(muzzle(size, step, ramp), { on })),
    clip(still(bullet), { on: '1' }),
    clip('grenadeTypes_42', { name: 'ammo', on: '2' }),
    clip(still(bullet), { on: '3' }),
    clip('shelltypes_46', { name: 'ammo', on: '4' }),
    clip('bombtimer_50', { on: '5' }),
    clip(fire, { on: '6', at: place(15, 0, 180) }),
    art(bottle, { on: '6' }),
    clip('lasertypes1_57', { name: 'ammo', on: '7' }),
    clip('biglasertypes_61', { name: 'ammo', on: '8' }),
    clip('rocketammotypes_65', { name: 'ammo', on: '9' }),
    clip('firebombtypes_69', { name: 'ammo', on: '10' }),
    clip('cannonballtypes_73', { name: 'ammo', on: '11' }),
    clip(seed, { on: '12' }),
    clip(pod, { on: '13' }),
    clip('jumpattackflashanim_79', { on: '14' }),
    clip(hatch, { on: '15' }),
  ],
});
