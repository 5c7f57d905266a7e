// The worm, a boss: a neck of rings and a head like a hook. It waits in the earth until soldiers come near.
import { WAKING, WORM_ATTACK } from '../../../../src/game/general/labels';
import { art, clip, ease, point, progress, sprite, symbol, wave, zone } from '../../format';
import { DEEP, eyelids, eyes, GLOWS, PALE, teeth } from '../../kit/alien';
import { each, fuse, limb, oval, path, poly, put, soft, solid } from '../../kit/draw';
import { STONE, VENOM, WOOD } from '../../kit/palette';
import { clamp, type Matrix, place, times } from '../../matrix';
import { SPLASH, states, struck } from './common';

const GLOW = GLOWS.bomb;

// ---------- drawings ----------

const ring = fuse(
  [
    solid(limb('-22 2, -32 -5, -37 -16', [13, 8, 0.8]), PALE), // thorn
    { d: oval(0, 0, 27, 19), fill: null },
    solid(oval(0, 0, 27, 19), VENOM, 0.3, 0.7),
    path(soft('8 -15, 24 -11, 26 5, 14 16, 6 12, 12 0'), DEEP[1]),
    path(oval(17, -1, 3.6, 4.4), GLOW[1]),
  ],
  2,
);
const soil = fuse(
  [
    solid(poly('-62 20 3, -46 5 7, -32 9 5, -22 -3 7, -2 4 5, 14 -4 7, 30 8 5, 46 4 7, 62 20 3'), WOOD, 0.3, 0.7),
    ...each('-38 13 6, -6 10 7, 30 14 6', (x, y, r) => {
      const [top, bottom] = [y - r * 0.7, y + r * 0.6];
      return solid(
        poly(`${x - r} ${bottom}, ${x - r * 0.4} ${top}, ${x + r * 0.7} ${y - r * 0.5}, ${x + r} ${bottom}`, 1.5),
        STONE,
      );
    }),
  ],
  2,
);
/** A piece of earth that is thrown up. */
const clod = fuse([solid(poly('-6 3 2, -3 -5 2, 4 -5 2, 6 3 2'), ['#5c2a36', '#9a4f3a', '#cf8350'])], 1.4);
const EYES = '66 -28 10, 41 -36 7, 21 -36 5, 6 -31 3.4';
/** The skull: its neck is at 0, 0, its mouth on the right. */
const skull = fuse(
  [
    solid(limb('30 -34, 0 -44, -26 -40, -50 -56, -58 -78', [40, 36, 26, 13, 0.8]), DEEP, 0.2, 0.7), // crest
    solid(limb('70 -26, 100 -24, 113 -6, 105 15', [24, 20, 11, 0.8]), PALE), // beak
    ...teeth('48 4 20 82, 66 6 22 92, 84 1 19 104'),
    solid(soft('-30 8, -34 -26, -4 -56, 42 -62, 84 -40, 100 -8, 92 8, 62 5, 34 4, 8 16'), VENOM, 0.34, 0.76),
    path(limb('18 -6, 46 -12, 76 -12', [1, 5, 1]), VENOM[0]),
    eyes(EYES, GLOW),
  ],
  2.4,
);
/** Closed eyelids, drawn on the skull while the boss sleeps. */
const lids = eyelids(EYES, 1.8);
const jaw = fuse(
  [
    ...teeth('38 -3 18 -84, 56 -5 18 -92, 72 -8 15 -104'),
    solid(limb('-12 0, 20 12, 56 9, 80 -4, 84 -22', [28, 30, 22, 13, 0.8]), [DEEP[0], DEEP[1], VENOM[1]], 0.3, 0.72),
  ],
  2.4,
);
const throat = fuse(
  [
    { d: soft('-10 -20, 30 -34, 70 -26, 80 0, 66 24, 28 32, -10 20'), fill: DEEP[0] },
    path(oval(38, 0, 31, 24), GLOW[0]),
    path(oval(42, 0, 22, 17), GLOW[1]),
    path(oval(46, -1, 12, 9), GLOW[2]),
  ],
  2,
);

// ---------- movements ----------

/** A pose of the worm. */
interface Pose {
  /** How far the head is moved and turned from its normal place. */
  x: number;
  y: number;
  turn: number;
  /** How far the jaws are open, in degrees. */
  open: number;
  /** 0: buried, 1: fully risen. */
  risen: number;
}
type Movement = (frame: number) => Pose;
/** The position and size of each ring of the neck, from the ground to the head. */
const RINGS = [
  [0, -2, 1],
  [-5, -22, 1],
  [-10, -43, 0.98],
  [-12, -64, 0.96],
  [-6, -85, 0.96],
  [8, -101, 0.98],
] as const;
/** Layers with the rings of the neck. They follow the head with a delay, which is longer for rings further down. */
const neck = (pose: Movement, delay = 1.5) =>
  RINGS.map(([x, y, size], i) =>
    art(ring, {
      at: (frame) => {
        const head = pose(frame - (5 - i) * delay);
        const share = ((i + 0.6) / 6) ** 1.5;
        return place(
          (x + head.x * share) * head.risen,
          2 + (y - 2 + head.y * share) * head.risen,
          (i - 2) * 3,
          size * (0.62 + 0.38 * head.risen),
        );
      },
    }),
  );
const headAt = ({ x, y, turn, risen }: Pose) =>
  place((26 + x) * risen - 24 * (1 - risen), -4 + (-102 + y) * risen, turn, 0.8 + 0.2 * risen);
/** Returns the place of a part that belongs to the head, on each frame. */
const inHead = (pose: Movement, part: (pose: Pose) => Matrix) => (frame: number) =>
  times(headAt(pose(frame)), part(pose(frame)));
const head = (pose: Movement) => [
  art(throat, { at: inHead(pose, ({ open }) => place(0, 2, open * 0.2, 1, 0.3 + clamp(open / 40) * 0.7)) }),
  art(jaw, { at: inHead(pose, ({ open, risen }) => place(0, 12, open * 0.62 - 6, risen, 0.4 + risen * 0.6)) }),
  art(skull, { at: inHead(pose, ({ open }) => place(0, -6, -open * 0.38)) }),
];

const { shoots, end } = WORM_ATTACK;
/** The worm sways, moves back, strikes and fires a volley. */
const attacking = (anyFrame: number): Pose => {
  const frame = ((((anyFrame - 1) % end) + end) % end) + 1; // rings further down are on an earlier frame
  const t = frame / end;
  const back = progress(frame, 76, 84) * (1 - progress(frame, 85, 88));
  const strike = progress(frame, 85, 88, ease.out) * (1 - progress(frame, 107, end));
  const calm = 1 - progress(frame, 68, 78) * (1 - progress(frame, 110, end));
  const shot = strike * Math.max(0, 1 - ((frame - shoots + 500) % 5) / 3);
  return {
    risen: 1,
    x: wave(t, 2) * 7 * calm - back * 22 + strike * 13 - shot * 6,
    y: wave(t, 4, 1) * 4 * calm - back * 10 + strike * 6,
    turn: wave(t, 2, 0.8) * 4 * calm - back * 13 + strike * 3 - shot * 2,
    open: 13 + wave(t, 6) * 5 * calm - back * 11 + strike * 30 + shot * 6,
  };
};
symbol('bigwormattack_2247', {
  frames: end,
  layers: [
    neck(attacking),
    art(soil),
    head(attacking),
    { ...point('shootPoint', 0, 0), at: inHead(attacking, () => place(96, 2)) },
    zone('vulnerableArea', 34, -56, 112, 116, { at: inHead(attacking, () => place()) }),
  ],
});

/** The earth shakes, then the worm rises out of it and roars. */
const rising = (frame: number): Pose => {
  const up = frame < 12 ? 0 : progress(frame, 12, 22, ease.back);
  const shake = frame > 1 && frame < 12 ? wave(frame / 3) * 2.4 : 0;
  const roar = progress(frame, 20, 24) * (1 - progress(frame, 27, 32));
  return {
    risen: Math.max(0, up),
    x: 0,
    y: 0,
    turn: shake * 0.6 - roar * 9 + (1 - clamp(up)) * 4,
    open: 13 * clamp(up) + roar * 32,
  };
};
symbol('bigwormwaiting_2229', {
  frames: WAKING.worm,
  layers: [
    neck(rising, 0),
    head(rising),
    art(lids, { on: '1-7', at: inHead(rising, () => place(0, -6)) }),
    art(soil, {
      at: (frame) => place(0, 0, 0, 1, 1 + (frame > 1 && frame < 22 ? Math.abs(wave(frame / 5)) * 0.12 : 0)),
    }),
    [-5, -3, 2, 4, 6].map((speed, i) =>
      art(clod, {
        on: '12-30',
        at: (frame) => {
          const time = frame - 12;
          const y = 2 - (7 + (i % 3)) * time * 0.9 + 0.5 * time * time;
          return place(speed * 4 + speed * time * 0.8, y, time * 20 * speed);
        },
        alpha: (frame) => 1 - progress(frame, 22, 29),
      }),
    ),
  ],
});

/** A part of the head that falls to the ground at `ground`. It starts at `y`, relative to the head. */
const falling = (part: typeof jaw, y: number, ground: number, turn: number, sideways: number) =>
  art(part, {
    at: (frame) => {
      const t = progress(frame, 3, 17, ease.in);
      return place(26 + t * sideways, -106 + y + t * ground, -16 * progress(frame, 1, 4) * (1 - t) + turn * t);
    },
    alpha: (frame) => 1 - progress(frame, 21, 28),
  });
const dying = sprite({
  frames: 28,
  stops: [28],
  layers: [
    RINGS.map(([x, y, size], i) => {
      const delay = 5 - i;
      return art(ring, {
        at: (frame) => {
          const t = progress(frame, 2 + delay * 1.4, 12 + delay * 1.4, ease.in);
          return place(x + (i - 2) * 9 * t, y + (-2 - y) * t, i * 18 * t, size * (1 - t * 0.25));
        },
        alpha: (frame) => 1 - progress(frame, 12 + delay * 1.5, 17 + delay * 1.5),
      });
    }),
    art(soil, { alpha: (frame) => 1 - progress(frame, 20, 28) }),
    falling(jaw, 12, 82, 4, 20),
    falling(skull, -6, 96, -14, 12),
    clip(SPLASH.bomb, { at: place(84, -100, 0, 2.6) }),
    clip(SPLASH.bomb, { on: '9-', at: place(0, -40, 0, 2) }),
  ],
});
symbol('bigwormdie_2251', { frames: 35, layers: [clip(dying)] });
const still = [
  RINGS.map(([x, y, size], i) => put(ring, x, y, (i - 2) * 3, size)),
  soil,
  put([put(throat, 0, 2), put(jaw, 0, 12, 14), put(skull, 0, -6, -12)], 26, -106),
];
states('bigWormBaddie_2228', {
  idle: clip('bigwormwaiting_2229', { name: 'popup' }),
  normal: clip('bigwormattack_2247', { name: 'bossAttack' }),
  shock: struck(still, 2.6, -60),
  dead: 'bigwormdie_2251',
});
