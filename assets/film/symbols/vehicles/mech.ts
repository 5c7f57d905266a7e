// The mech, unit type 26: an armoured machine that a soldier wears, about 70 high. It is one set of pieces, which key
// poses move: it stands, walks, jumps, strikes in three ways, stomps and dies.

import { UNIT_STATES } from '../../../../src/game/general/labels';
import { art, between, bump, clip, type Ease, ease, point, progress, sprite, symbol, wave, zone } from '../../format';
import {
  closed,
  dice,
  edged,
  fuse,
  INK,
  ink,
  leaf,
  type Outline,
  oval,
  path,
  poly,
  put,
  type Ramp,
  rect,
  scallop,
  solid,
  tinge,
} from '../../kit/draw';
import { ENAMEL, GEAR, SIGNAL, SPRIG, VISOR } from '../../kit/palette';
import { endless } from '../../makers';
import { type Placing, place, times } from '../../matrix';
import { vehicleExplosion } from '../effects/explosion';
import { glint, shocked, teleport } from '../units-common';
import { about, puppet } from '../units-rig';
import { driver, jetFlame, smoke } from './common';

// ---------- drawings ----------
// The origin of the legs is their hip, and that of the fist and the gun their shoulder.

/** The darker colours of the parts on the far side. */
const FAR = { gear: tinge(GEAR, INK, 0.35), plate: tinge(ENAMEL, GEAR[1], 0.2) };
const leg = (gear: Ramp, plate: Ramp) => [
  edged(poly('-5 0 2, 6 0 2, 7 14 2, -3 15 2'), gear), // thigh
  edged(poly('-7 11 4, 7 10 4, 8 24 2, -6 24 2'), plate, 0.3, 0.7), // shin
  edged(poly('-9 22 3, 7 22 3, 14 26 2, 14 30 1, -9 30 1'), gear), // boot
];
const farLeg = leg(FAR.gear, FAR.plate);
const nearLeg = leg(GEAR, ENAMEL);
const fist = fuse([
  solid(rect(-4.4, -3, 10, 15, 4), FAR.gear),
  solid(poly('-7 8 4, 8 8 4, 10 14 3, 9 21 4, -6 21 4'), FAR.plate, 0.3, 0.7),
  path(poly('-1 17, 1 17, 1 21, -1 21'), FAR.gear[0]), // gaps between the fingers
  path(poly('3.4 17, 5.4 17, 5.4 21, 3.4 21'), FAR.gear[0]),
  solid(oval(0, -1, 6), FAR.gear, 0.3, 0.7),
]);
const jet = fuse([
  solid(rect(-6, -12, 12, 22, 4), SIGNAL),
  path(rect(-6, -2, 12, 3), SIGNAL[0]),
  solid(poly('-5 9, 5 9, 6.4 15 1, -6.4 15 1'), GEAR),
]);
/** The part of the body behind the driver's head. */
const back = fuse([
  solid(poly('-21 -26 8, -6 -34 6, 0 -12, 0 6, -16 8 6, -22 -4 5'), ENAMEL, 0.3, 0.75),
  path(poly('-19 -18, -13 -25, -9 -10, -18 -6'), SIGNAL[1]),
]);
/** The part of the body in front of the driver's head. */
const front = fuse([
  solid(poly('-14 -12 4, 20 -13 6, 24 -4 5, 18 8 6, -12 9 6'), ENAMEL, 0.32, 0.72),
  path(poly('2 -12.6, 10 -12.8, 4 8.6, -4 8.8'), SIGNAL[1]),
  { d: oval(17, -3.4, 3), fill: VISOR[2] }, // lamp
]);
const gun = fuse([
  solid(rect(8, -4, 22, 9, 2), GEAR),
  solid(rect(27, -5.6, 6, 12, 2), SIGNAL),
  path(rect(30.4, -3.4, 2.2, 7.6), VISOR[2]),
  solid(poly('-2 -8 4, 18 -8 4, 21 0 3, 18 8 3, -2 8 4'), SIGNAL, 0.3, 0.7),
  path(rect(12, -7.6, 3, 15.4), ENAMEL[1]),
  solid(oval(0, 0, 9), ENAMEL, 0.3, 0.72), // shoulder
  path(oval(0, 0, 4.4), GEAR[0]),
  path(oval(0, -0.8, 2.2), GEAR[2]),
]);
/** The whole mech. */
const still = [
  put(jet, -21, -9),
  put(fist, 20, -6, -28),
  put(fuse(farLeg), 11, 2),
  put(fuse(nearLeg), -9, 2),
  back,
  put(driver(SIGNAL), 3, -11, 0, 0.98),
  front,
  put(gun, -9, -4),
];

// ---------- poses ----------

/**
 * The pose at rest: positions of the body (`x`, `y`) and the fist (`fistX`, `fistY`) in pixels, angles in degrees, and the
 * body's vertical scale (`squash`). `leg` and `far` are the angles of the legs, which `lift` and `farLift` raise.
 */
const REST = {
  x: 0,
  y: 0,
  lean: 0,
  fistX: 20,
  fistY: -6,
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
  const { x, y, lean, fistX, fistY, fist, gun, leg, lift, far, farLift, squash } = { ...REST, ...stance };
  const trunk = about(0, 14, lean, 1 / Math.sqrt(squash), squash, x, y);
  const on = (...placing: Placing) => times(trunk, place(...placing));
  return {
    jet: on(-21, -9),
    fist: on(fistX, fistY, fist),
    farLeg: place(11 + x * 0.3, 2 - farLift, far),
    leg: place(-9 + x * 0.3, 2 - lift, leg),
    back: trunk,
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
  jet: withJet && jet,
  fist,
  farLeg,
  leg: nearLeg,
  back,
  head: driver(SIGNAL),
  front,
});
const gunSprite = sprite({ layers: [art(gun), point('shootPoint', 35, 0)] });
/**
 * Returns the layers of an animation, such as a blow. The gun is a child with a name, because the battle looks for it.
 */
const layersOf = (how: ReturnType<typeof posesBetween>) => [
  puppet(suit(true), how),
  clip(gunSprite, { name: 'gun', at: (frame) => how(0, frame).gun }),
];

const idle = sprite({
  frames: 40,
  layers: puppet(suit(), (t: number) =>
    joints({ y: wave(t) * 0.7, fist: -28 + wave(t + 0.15) * 4, squash: 1 + wave(t) * 0.008 }),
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
symbol('headarmy1commandomech_1115', { layers: [art(driver(SIGNAL)), clip('eyesarmy1mech_1045')] });
symbol('jetpackcopy_1020', {
  frames: 2,
  labels: { off: 1, on: 2 },
  layers: [
    clip(jetFlame, { on: 'on', at: place(0, 13, 0, 1.3, 1.5) }),
    art(jet),
    point('smoke1', -4, 18),
    point('smoke2', 4, 18),
  ],
});

// The mech's jump: it rises until frame 3, falls until 15 and lands until 27. The gun is a child of the mech's state
// clip and doesn't follow the jump, so the shoulder must stay near it.
symbol('mechsuitjump_1126', {
  frames: 27,
  labels: { jump: 1, down: 4, land: 16 },
  stops: [3, 15, 27],
  layers: puppet(
    suit(),
    posesBetween([
      [1, { y: 2, squash: 0.94, leg: 0, far: 0 }],
      [3, { y: -1, squash: 1.05, leg: 22, lift: 3, far: -10, farLift: 6, fist: 10 }, ease.out],
      [4, { y: -1, squash: 1.04, leg: 18, lift: 3, far: -14, farLift: 6, fist: 0 }],
      [15, { y: -1, squash: 1.04, leg: 12, lift: 0, far: -22, farLift: 2, fist: -120, fistX: 20 }],
      [16, { y: 5, squash: 0.86, leg: 14, far: -14, fist: -50 }],
      [18, { y: 6, squash: 0.84, leg: 16, far: -16, fist: -20 }],
      [23, { y: -0.6, squash: 1.02, fist: -34 }],
      [27, {}],
    ]),
  ),
});

// ---------- dust and shock waves ----------

const ripple = path(
  poly('-52 32, -44.72 24 3, -31.2 30, -15.6 26 3, 0 31, 15.6 26 3, 31.2 30, 44.72 24 3, 52 32'),
  ENAMEL[2],
);
/** A shock wave along the ground around `x`. It begins on the frame `start`. */
const shockWave = (start: number, x: number) =>
  art(ripple, {
    on: `${start}-${start + 5}`,
    at: (frame) => place(x, 0, 0, 0.5 + (frame - start) * 0.13, 1),
    alpha: (frame) => 1 - (frame - start) / 7,
  });
const cloud = [
  path(scallop(0, 0, 9, 7, 8, dice(3), 0.3), ENAMEL[0]),
  path(scallop(-1, -2, 6, 4.6, 7, dice(9), 0.3), ENAMEL[1]),
];
/** Clouds of dust that spread to both sides. */
const dust = (start: number) =>
  [-1, 1].flatMap((side) =>
    [0, 1].map((i) =>
      art(cloud, {
        on: `${start}-${start + 14}`,
        at: (frame) => {
          const t = ease.out((frame - start) / 14);
          const [x, y] = [side * (14 + t * (38 - i * 16)), 27 - i * 3 - t * (4 + i * 9)];
          return place(x, y, side * t * 90, 0.5 + t * (0.8 - i * 0.2));
        },
        alpha: (frame) => Math.min(1, 1.5 * (1 - (frame - start) / 15)),
      }),
    ),
  );
/** Leaves that are thrown up. */
const leaves = (start: number) =>
  [-2, -1, 1, 2].map((i) =>
    art(path(leaf(-5, 0, 10, 5, 0), SPRIG[i % 2 ? 1 : 2], ink(1.1)), {
      on: `${start}-${start + 16}`,
      at: (frame) => {
        const t = (frame - start) / 16;
        return place(i * (10 + t * 16), 30 - Math.sin(t * Math.PI * 0.9) * (34 - Math.abs(i) * 6), i * 160 * t);
      },
    }),
  );
// The dust and leaves of a stomp. The clip starts to play as soon as it is created, so the frames before `pounddown`
// are empty.
symbol('mechsuitgroundpound_1107', {
  frames: 34,
  labels: { pounddown: 15 },
  stops: [14],
  layers: [shockWave(15, 0), dust(15), leaves(15), point('gun', 0, 0)],
});

const swoosh = (d: Outline) => path(d, '#ffffff', { a: 0.75 });
// The blows and the stomp. The game decides how long each lasts: `MOVES` in its `units/MechSuit.ts`.
symbol('mechsuitstandfight_1058', {
  frames: 177,
  labels: { attack1: 1, attack2: 33, attack3: 52, stompattack: 141, pounddown: 155 },
  stops: [32, 51, 140, 154, 177],
  layers: [
    ...layersOf(
      posesBetween([
        // first blow: a jab
        [1, {}],
        [6, { x: -5, lean: -9, fistX: 6, fistY: -8, fist: 20, leg: 6, far: -6, squash: 0.97 }, ease.out],
        [9, { x: 9, lean: 12, fistX: 27, fistY: -10, fist: -98, leg: 16, far: -16, gun: 20 }, ease.in],
        [15, { x: 10, lean: 13, fistX: 28, fistY: -10, fist: -100, leg: 16, far: -16, gun: 24 }],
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
        [76, { x: 13, y: 8, lean: 20, fist: -62, fistX: 26, gun: 34, leg: 20, far: -20, squash: 0.8 }, ease.in],
        [86, { x: 13, y: 8, lean: 18, fist: -58, fistX: 26, gun: 32, leg: 20, far: -20, squash: 0.86 }],
        [104, { x: 2, squash: 1.02 }],
        [112, { fist: -150, fistX: 22, lean: -4 }, ease.back],
        [118, { fist: -135, fistX: 22, lean: -4 }],
        [124, { fist: -155, fistX: 22, lean: -4 }],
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
    shockWave(76, 18),
    dust(76),
    leaves(76),
    // a punch hits everything that overlaps this area
    zone('hitzone', 18, -34, 52, 60, { on: '8-14 38-43 75-82 155-160' }),
    clip('mechsuitgroundpound_1107', { name: 'poundanim', on: '141-' }),
  ],
});

// The mech's death: it staggers, falls over backwards and lies there smoking.
const staggering = posesBetween([
  [1, { x: 3, lean: 6 }],
  [3, { x: -6, lean: -12, gun: -50, fist: -90, leg: 8, far: -12 }, ease.out],
  [12, { lean: -10, gun: -76, fist: -130, leg: -14, far: -26 }],
  [17, { lean: -4, gun: -46, fist: -60, leg: -10, far: -20 }],
  [60, { lean: -4, gun: -46, fist: -60, leg: -10, far: -20 }],
]);
const fallen = (t: number, frame: number) => {
  const fall = progress(frame, 3, 12, ease.in);
  const bounce = bump(frame, 12, 17) * 3;
  return { ...staggering(t, frame), all: about(-14, 30, -84 * fall, 1, 1, 6 * fall, -5 * fall - bounce) };
};
const burnt = { 1: [1, 1, 1], 13: [0.5, 0.44, 0.58] } as const;
symbol('mechsuitdie_1110', {
  frames: 60,
  layers: [
    puppet(suit(true), fallen).map((layer) => ({ ...layer, tint: burnt })),
    clip(gunSprite, {
      name: 'gun',
      at: (frame) => times(fallen(0, frame).all, fallen(0, frame).gun),
      tint: burnt,
    }),
    clip(vehicleExplosion, { on: '11-', at: place(-20, 8, 0, 1.5) }),
    clip(smoke, { on: '16-', at: place(-22, 10, 0, 1.2) }),
  ],
});

teleport('unit1teleportanimcopy9_1127', still, { wide: 1.8 });
symbol('mechsuit_states_1019', {
  frames: 66,
  labels: { ...UNIT_STATES, jump: 61 },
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
