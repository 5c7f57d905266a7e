// Unit type 26, the mech. It is one set of pieces, which key poses move: it stands, walks, jumps, strikes in three
// ways, stomps and dies.

import { art, between, clip, type Ease, ease, point, sprite, swing, symbol, zone } from '../format';
import { closed, dice, leaf, type Outline, path, poly, scallop } from '../kit/draw';
import { ENAMEL, SIGNAL, SPRIG } from '../kit/palette';
import { mech, mechPieces } from '../kit/vehicle';
import { endless } from '../makers';
import { type Placing, place, times } from '../matrix';
import { glint, shocked, teleport } from './units-common';
import { about, puppet } from './units-rig';
import { boom, jetFlame, smoke } from './units-vehicles';

const P = mechPieces(SIGNAL);
// The pose at rest: positions of body and fist in pixels, turns in degrees, and the body's vertical scale (`squash`).
const REST = {
  x: 0,
  y: 0,
  lean: 0,
  fx: 20,
  fy: -6,
  fist: -28,
  gun: 0,
  leg: 0,
  lift: 0,
  far: 0,
  farLift: 0,
  squash: 1,
};
type Stance = typeof REST;
const joints = (stance: Partial<Stance>) => {
  const { x, y, lean, fx, fy, fist, gun, leg, lift, far, farLift, squash } = { ...REST, ...stance };
  const trunk = about(0, 14, lean, 1 / Math.sqrt(squash), squash, x, y);
  const on = (...placing: Placing) => times(trunk, place(...placing));
  return {
    jet: on(-21, -9),
    fist: on(fx, fy, fist),
    farLeg: place(11 + x * 0.3, 2 - farLift, far),
    leg: place(-9 + x * 0.3, 2 - lift, leg),
    pod: trunk,
    head: on(3, -11, -lean * 0.4, 0.98),
    front: trunk,
    gun: on(-9, -4, gun),
  };
};
type Keys = readonly (readonly [frame: number, stance: Partial<Stance>, way?: Ease])[];
/** Returns the pose of a frame, interpolated between key poses. A key's easing applies to the way towards it. */
const posesBetween =
  (list: Keys) =>
  (_t: number, frame: number): ReturnType<typeof joints> => {
    const next = list.findIndex(([at]) => at > frame);
    const [from, before] = list.at(next < 0 ? -1 : Math.max(0, next - 1)) ?? [0, REST];
    const [to, after, way = ease.both] = list[next] ?? [0, REST];
    if (next <= 0) return joints(before);
    const t = way((frame - from) / (to - from));
    const [a, b] = [
      { ...REST, ...before },
      { ...REST, ...after },
    ];
    const names = Object.keys(REST) as (keyof Stance)[];
    return joints(Object.fromEntries(names.map((name) => [name, between(a[name], b[name], t)])));
  };
const suit = (withJet = false) => ({
  jet: withJet && P.jet,
  fist: P.fist,
  farLeg: P.farLeg,
  leg: P.leg,
  pod: P.pod,
  head: P.head,
  front: P.front,
});
const gunSprite = sprite({ layers: [art(P.gun), point('shootPoint', 35, 0)] });
/**
 * Returns the layers of an animation, such as a blow. The gun is a child with a name, because the battle looks for it.
 */
const layersOf = (how: ReturnType<typeof posesBetween>) => [
  puppet(suit(true), how),
  clip(gunSprite, { name: 'gun', at: (f) => how(0, f).gun }),
];

const idle = sprite({
  frames: 40,
  layers: puppet(suit(), (t: number) =>
    joints({ y: swing(t, 0.7), fist: -28 + swing(t, 4, 0.15), squash: 1 + swing(t, 0.008) }),
  ),
});
/** A heavy stride: the body drops onto each foot and is then pushed up again. */
const walk = sprite({
  frames: 22,
  layers: puppet(suit(), (t: number) => {
    const w = 2 * Math.PI * t;
    const drop = Math.abs(Math.cos(w)) ** 3;
    return joints({
      y: drop * 2.4 - 1,
      lean: 3,
      fist: -24 + Math.sin(w) * 16,
      leg: -Math.cos(w) * 16,
      lift: Math.max(0, -Math.sin(w)) * 6,
      far: Math.cos(w) * 16,
      farLift: Math.max(0, Math.sin(w)) * 6,
      squash: 1 - drop * 0.03,
    });
  }),
});

endless('eyesarmy1mech_1045', 61, glint);
symbol('headarmy1commandomech_1115', { layers: [art(P.head), clip('eyesarmy1mech_1045')] });
symbol('jetpackcopy_1020', {
  frames: 2,
  labels: { off: 1, on: 2 },
  layers: [
    clip(jetFlame, { on: 'on', at: place(0, 13, 0, 1.3, 1.5) }),
    art(P.jet),
    point('smoke1', -4, 18),
    point('smoke2', 4, 18),
  ],
});

// The mech's jump: it rises until frame 3, falls until 15 and lands until 27. Then the game shows `idle` again. The gun
// is a child of the mech's state clip and doesn't follow the jump, so the shoulder must stay near it.
symbol('mechsuitjump_1126', {
  frames: 27,
  labels: { jump: 1, down: 4, land: 16 },
  layers: puppet(
    suit(),
    posesBetween([
      [1, { y: 2, squash: 0.94, leg: 0, far: 0 }],
      [3, { y: -1, squash: 1.05, leg: 22, lift: 3, far: -10, farLift: 6, fist: 10 }, ease.out],
      [4, { y: -1, squash: 1.04, leg: 18, lift: 3, far: -14, farLift: 6, fist: 0 }],
      [15, { y: -1, squash: 1.04, leg: 12, lift: 0, far: -22, farLift: 2, fist: -120, fx: 20 }],
      [16, { y: 5, squash: 0.86, leg: 14, far: -14, fist: -50 }],
      [18, { y: 6, squash: 0.84, leg: 16, far: -16, fist: -20 }],
      [23, { y: -0.6, squash: 1.02, fist: -34 }],
      [27, {}],
    ]),
  ),
});

// ---------- dust and shock waves ----------
const wave = (w: number, a: number) =>
  path(
    poly([
      [-w, 32],
      [-w * 0.86, 24, 3],
      [-w * 0.6, 30],
      [-w * 0.3, 26, 3],
      [0, 31],
      [w * 0.3, 26, 3],
      [w * 0.6, 30],
      [w * 0.86, 24, 3],
      [w, 32],
    ]),
    ENAMEL[a],
  );
const cloud = [
  path(scallop(0, 0, 9, 7, 8, dice(3), 0.3), ENAMEL[0]),
  path(scallop(-1, -2, 6, 4.6, 7, dice(9), 0.3), ENAMEL[1]),
];
const dust = (from: number) =>
  [-1, 1].flatMap((s) =>
    [0, 1].map((k) =>
      art(cloud, {
        on: `${from}-${from + 14}`,
        at: (f) => {
          const u = ease.out((f - from) / 14);
          return place(
            s * (14 + u * (38 - k * 16)),
            27 - k * 3 - u * (4 + k * 9),
            s * u * 90,
            0.5 + u * (0.8 - k * 0.2),
          );
        },
        alpha: (f) => Math.min(1, 1.5 * (1 - (f - from) / 15)),
      }),
    ),
  );
const bits = (from: number) =>
  [-2, -1, 1, 2].map((k) =>
    art(path(leaf(-5, 0, 10, 5, 0), SPRIG[k % 2 ? 1 : 2], { line: '#1c1433', w: 1.1 }), {
      on: `${from}-${from + 16}`,
      at: (f) => {
        const u = (f - from) / 16;
        return place(k * (10 + u * 16), 30 - Math.sin(u * Math.PI * 0.9) * (34 - Math.abs(k) * 6), k * 160 * u);
      },
    }),
  );
// The dust and leaves of a stomp. The clip starts to play as soon as it is created, so the frames before `pounddown`
// are empty.
symbol('mechsuitgroundpound_1107', {
  frames: 34,
  labels: { pounddown: 15 },
  layers: [
    art(wave(52, 2), {
      on: '15-20',
      at: (f) => place(0, 0, 0, 0.5 + (f - 15) * 0.13, 1),
      alpha: (f) => 1 - (f - 15) / 7,
    }),
    dust(15),
    bits(15),
    point('gun', 0, 0),
  ],
});

const swoosh = (d: Outline) => path(d, '#ffffff', { a: 0.75 });
symbol('mechsuitstandfight_1058', {
  frames: 177,
  labels: { attack1: 1, attack2: 33, attack3: 52, stompattack: 141, pounddown: 155 },
  layers: [
    ...layersOf(
      posesBetween([
        // first blow: a jab
        [1, {}],
        [6, { x: -5, lean: -9, fx: 6, fy: -8, fist: 20, leg: 6, far: -6, squash: 0.97 }, ease.out],
        [9, { x: 9, lean: 12, fx: 27, fy: -10, fist: -98, leg: 16, far: -16, gun: 20 }, ease.in],
        [15, { x: 10, lean: 13, fx: 28, fy: -10, fist: -100, leg: 16, far: -16, gun: 24 }],
        [24, { x: 1, lean: 2 }],
        [32, {}],
        // second blow: the mech swings its gun from below like a club
        [33, {}],
        [37, { x: -3, lean: 9, gun: 62, leg: -8, far: 8, squash: 0.95 }, ease.out],
        [40, { x: 7, lean: -9, gun: -78, leg: 14, far: -14, squash: 1.04 }, ease.in],
        [44, { x: 7, lean: -8, gun: -84, leg: 12, far: -12 }],
        [51, {}],
        // third blow: a leap with both arms
        [52, {}],
        [60, { y: 7, lean: 8, squash: 0.84, fist: 40, gun: 50, leg: 14, far: -14 }, ease.out],
        [
          68,
          { x: 5, y: -30, lean: -12, fist: -170, gun: -120, leg: 30, lift: 26, far: -20, farLift: 30, squash: 1.07 },
          ease.out,
        ],
        [72, { x: 8, y: -32, lean: -14, fist: -178, gun: -128, leg: 30, lift: 28, far: -24, farLift: 32 }],
        [76, { x: 13, y: 8, lean: 20, fist: -62, fx: 26, gun: 34, leg: 20, far: -20, squash: 0.8 }, ease.in],
        [86, { x: 13, y: 8, lean: 18, fist: -58, fx: 26, gun: 32, leg: 20, far: -20, squash: 0.86 }],
        [104, { x: 2, squash: 1.02 }],
        [112, { fist: -150, fx: 22, lean: -4 }, ease.back],
        [118, { fist: -135, fx: 22, lean: -4 }],
        [124, { fist: -155, fx: 22, lean: -4 }],
        [140, {}],
        // the stomp, with one boot first
        [141, { y: -3, squash: 1.04, leg: 20, lift: 4, far: -10, farLift: 10 }],
        [146, { y: -5, lean: -6, leg: -14, lift: 0, far: 30, farLift: 14, fist: -150, gun: -60, squash: 1.06 }],
        [154, { y: -5, lean: -7, leg: -16, lift: -1, far: 34, farLift: 14, fist: -160, gun: -64, squash: 1.07 }],
        [155, { y: 9, lean: 6, leg: 16, far: -16, fist: -40, gun: 20, squash: 0.78 }],
        [160, { y: 8, lean: 6, leg: 16, far: -16, fist: -36, gun: 22, squash: 0.82 }],
        [169, { y: -1, squash: 1.03 }],
        [177, {}],
      ]),
    ),
    art(swoosh(closed('30 -34, 58 -30 66 -12, 54 -22 30 -22')), { on: '8-10' }),
    art(swoosh(closed('20 34, 62 20 46 -38, 50 10 16 26')), { on: '39-41' }),
    art(swoosh(closed('10 -76, 66 -64 60 14, 48 -44 8 -62')), { on: '74-76' }),
    art(wave(52, 2), {
      on: '76-81',
      at: (f) => place(18, 0, 0, 0.5 + (f - 76) * 0.13, 1),
      alpha: (f) => 1 - (f - 76) / 7,
    }),
    dust(76),
    bits(76),
    zone('hitzone', 18, -34, 52, 60, { on: '8-14 38-43 75-82 155-160' }),
    clip('mechsuitgroundpound_1107', { name: 'poundanim', on: '141-' }),
  ],
});

// The mech's death: it staggers, falls over backwards and lies there smoking; the pilot's helmet rolls out.
{
  const how = posesBetween([
    [1, { x: 3, lean: 6 }],
    [3, { x: -6, lean: -12, gun: -50, fist: -90, leg: 8, far: -12 }, ease.out],
    [12, { lean: -10, gun: -76, fist: -130, leg: -14, far: -26 }],
    [17, { lean: -4, gun: -46, fist: -60, leg: -10, far: -20 }],
    [60, { lean: -4, gun: -46, fist: -60, leg: -10, far: -20 }],
  ]);
  const fallen = (t: number, f: number) => {
    const u = ease.in(Math.min(1, Math.max(0, (f - 3) / 9)));
    const b = Math.sin(Math.min(1, Math.max(0, (f - 12) / 5)) * Math.PI) * 3;
    const j = how(t, f);
    return { ...j, all: about(-14, 30, -84 * u, 1, 1, 6 * u, -5 * u - b) };
  };
  symbol('mechsuitdie_1110', {
    frames: 60,
    layers: [
      puppet(suit(true), fallen).map((l) => ({ ...l, tint: { 1: [1, 1, 1], 13: [0.5, 0.44, 0.58] } })),
      clip(gunSprite, {
        name: 'gun',
        at: (f) => {
          const j = fallen(0, f);
          return times(j.all, j.gun);
        },
        tint: { 1: [1, 1, 1], 13: [0.5, 0.44, 0.58] },
      }),
      clip(boom, { on: '11-', at: place(-20, 8, 0, 1.5) }),
      clip(smoke, { on: '16-', at: place(-22, 10, 0, 1.2) }),
    ],
  });
}

const still = mech(SIGNAL);
teleport('unit1teleportanimcopy9_1127', still, { wide: 1.8 });
symbol('mechsuit_states_1019', {
  frames: 66,
  labels: { idle: 1, move: 9, fire: 19, aiming: 29, die: 39, teleport: 49, shock: 55, jump: 61 },
  layers: [
    clip('jetpackcopy_1020', { name: 'jetpack', on: 'idle move aiming jump', at: place(-21, -9) }),
    clip(idle, { on: 'idle' }),
    clip(walk, { on: 'move' }),
    clip(idle, { on: 'aiming' }),
    clip('mechsuitstandfight_1058', { name: 'mechsuitfire', on: 'fire' }),
    clip('mechsuitjump_1126', { name: 'mechsuitjump', on: 'jump' }),
    clip(gunSprite, { name: 'gun', on: 'idle move aiming jump', at: place(-9, -4) }),
    clip('mechsuitdie_1110', { on: 'die' }),
    clip('unit1teleportanimcopy9_1127', { on: 'teleport' }),
    clip(shocked(still, { at: place(0, 0, 0, 1.6, 1) }), { on: 'shock' }),
  ],
});
