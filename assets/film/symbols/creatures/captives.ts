// The captives: how they wait, cower, die and are freed. Their drawings are in kit/captive.ts.
import { art, clip, ease, type LayerSpec, loop, progress, sprite, symbol, type Tint, wave, zone } from '../../format';
import { DEEP } from '../../kit/alien';
import { bonds, captiveParts } from '../../kit/captive';
import { both, curve, fade, fuse, glow, limb, oval, path, poly, put, soft, solid, stroke } from '../../kit/draw';
import { LANTERN, VENOM } from '../../kit/palette';
import { clamp, place, times } from '../../matrix';
import { states, struck } from './common';
import { glint } from './gem';

const vines = bonds();
/** The plant that holds a second captive above the first one. */
const perch = fuse(
  [
    ...both('-17 19, -22 0, -20 -26, -23 -48, -16 -60').map((stem) =>
      solid(limb(stem, [6, 5, 4.4, 3.4, 0.8]), DEEP, 0.2, 0.8),
    ),
    solid(soft('-24 -22, -10 -20, 10 -20, 24 -22, 14 -12, -14 -12'), VENOM, 0.3, 0.8),
  ],
  1.4,
);
const ember = path(oval(0, 0, 9), glow(0, 0, 9, [0, '#fff6c8', 1], [0.35, LANTERN[1], 0.8], [1, LANTERN[0], 0]));
const smoke = stroke(curve('0 0, -5 -7, 4 -13, -2 -21, 3 -27'), '#6f4d7c', 3, 0.8);
const light = [
  path(
    poly('-20 20, -15 -190, 15 -190, 20 20'),
    fade(0, -190, 0, 20, [0, LANTERN[2], 0], [0.4, LANTERN[2], 0.5], [1, '#ffffff', 0.9]),
  ),
  path(oval(0, 19, 24, 5), LANTERN[2], { a: 0.9 }),
];
/** The beam that lifts a freed captive. It has 40 frames, like the clip that contains it. */
const BEAM = sprite({
  frames: 40,
  stops: [40],
  layers: [
    art(light, {
      on: '6-40',
      at: (frame) => {
        const size = progress(frame, 6, 11, ease.back) * (1 - progress(frame, 34, 40));
        return place(0, 0, 0, Math.max(0.02, size));
      },
      alpha: 0.75,
    }),
  ],
});
/** The sparkles in the beam. */
const SPARKLES = sprite({
  frames: 40,
  stops: [40],
  layers: [-13, 9, -4, 14, -9, 3].map((x, i) => {
    const start = 8 + i * 3;
    return art(glint, {
      on: `${start}-${start + 16}`,
      at: (frame) => {
        const t = (frame - start) / 16;
        return place(x, 16 - t * 80, t * 180, 0.6 * Math.sin(t * Math.PI) + 0.03);
      },
    });
  }),
});

/** Returns the colour of a dying captive, who becomes darker. */
const dusk = (frame: number): Tint => {
  const t = progress(frame, 4, 10);
  return [1 - t * 0.2, 1 - t * 0.24, 1 - t * 0.08];
};
/** A freed captive hops for joy twice, then the beam lifts it away. The person `i` of a pair hops a little later. */
const hopping = (frame: number, i: number) => {
  const t = ((((frame + i * 4 - 3) % 12) + 12) % 12) / 12;
  const air = frame < 4 ? 0 : Math.sin(clamp((t - 0.2) / 0.8) * Math.PI);
  const crouch = frame < 4 ? 0.5 : t < 0.2 ? Math.sin(t * 5 * Math.PI) : 0;
  const lift = progress(frame, 26, 37, ease.in);
  return place(
    0,
    -air * 11 * (1 - lift) - lift * 150 + 20 * crouch * 0.16,
    0,
    1 + crouch * 0.12 - air * 0.05 - lift * 0.55,
    1 - crouch * 0.16 + air * 0.06 + lift * 0.5,
  );
};

/** A captive: its number in kit/captive.ts, the height at which it is held, and its size. */
type Person = readonly [who: number, y: number, size: number];
/**
 * Creates the clips of one captive, or of two above each other: `name` with all states, `death` and `rescue`.
 * `collectHitArea` must exist on the frames `normal` and `cower`, because the battle accesses it there without a check.
 */
function captives(people: readonly Person[], name: string, death: string, rescue: string): void {
  const isPair = people.length > 1;
  const all = people.map(([who, y, size], i) => {
    const held = captiveParts(who, 'held');
    const cowering = captiveParts(who, 'cower');
    const free = captiveParts(who, 'free');
    /** The place of a drawing that stands on y 20, so that it keeps its ground when it is smaller. */
    const standing = (scale: number) => [0, y + 20 - 20 * scale, 0, scale] as const;
    const [person, plant] = [standing(held.size * size), standing(size)];
    const fear = [cowering.halo, cowering.body, put(cowering.head, 0, cowering.low)];
    return {
      i,
      held,
      free,
      cowering,
      fear,
      at: place(...person),
      vinesAt: place(...plant),
      still: [put(fear, ...person), put(vines, ...plant)],
    };
  });
  /** Returns layers for each captive, in front of the plant that holds a pair. */
  const layers = (make: (captive: (typeof all)[number]) => LayerSpec[], behind: Omit<LayerSpec, 'art'> = {}) => [
    isPair && art(perch, behind),
    all.map(make),
  ];

  const waiting = sprite({
    frames: 60,
    layers: layers(({ i, held, at, vinesAt }) => [
      art([held.halo, held.body], { at }),
      art(held.head, {
        at: loop((t) => times(at, place(0, 0, wave(t, 1, i * 2) * 4, 1, 1 + wave(t, 2, i) * 0.012))),
      }),
      art(vines, {
        at: loop((t) => {
          const breath = wave(t, 2, i);
          return times(vinesAt, place(0, -0.4 * breath, 0, 1 - breath * 0.025, 1 + breath * 0.02));
        }),
      }),
    ]),
  });
  const cowering = sprite({
    frames: 8,
    layers: layers(({ i, fear, at, vinesAt }) => [
      art(fear, { at: loop((t) => times(at, place(wave(t, 2, i) * 0.9, 0))) }),
      art(vines, { at: vinesAt }),
    ]),
  });

  // A captive dies: the figure darkens and sinks into its robe, and a last ember rises from it. The plant stays, because
  // the upper captive of a pair lies on it.
  symbol(death, {
    frames: 25,
    layers: layers(({ held, cowering, at, vinesAt }) => [
      art(held.body, {
        tint: dusk,
        at: (frame) => {
          const t = progress(frame, 4, 14, ease.in);
          return times(at, place(0, 7.2 * t, 0, 1 + t * 0.2, 1 - t * 0.36));
        },
      }),
      art(vines, {
        at: (frame) => {
          const t = progress(frame, 4, 14);
          return times(vinesAt, place(0, 10 * t, 0, 1 + t * 0.16, 1 - t * 0.5));
        },
        alpha: (frame) => 1 - progress(frame, 8, 18),
      }),
      art(cowering.head, {
        tint: dusk,
        at: (frame) => {
          const t = progress(frame, 4, 14, ease.in);
          const bounce = frame > 14 ? Math.sin(progress(frame, 14, 19, ease.line) * Math.PI) * 1.6 : 0;
          return times(at, place(2 * t, (frame < 4 ? -3 : 0) + 13 * t - bounce, -8 * (1 - t) + 17 * t));
        },
      }),
      art(smoke, {
        on: '10-25',
        at: (frame) =>
          times(at, place(6, 2 - (frame - 10) * 1.2, 0, 0.5 + frame * 0.02, 0.4 + progress(frame, 10, 18) * 0.7)),
        alpha: (frame) => 1 - progress(frame, 15, 25),
      }),
      art(ember, {
        on: '4-24',
        at: (frame) => times(at, place(Math.sin(frame / 3) * 3, -4 - (frame - 4) * 2.4, 0, 1.3 - frame * 0.04)),
        alpha: (frame) => 1 - progress(frame, 16, 24),
      }),
    ]),
  });

  // A captive is freed: the vines snap, and the captive hops until the beam lifts it away.
  const fading = (frame: number) => 1 - progress(frame, 32, 38);
  symbol(rescue, {
    frames: 40,
    layers: [
      clip(BEAM),
      layers(
        ({ i, free, at, vinesAt }) => [
          art([free.halo, free.body], { at: (frame) => times(at, hopping(frame, i)), alpha: fading }),
          art(free.head, {
            at: (frame) => times(times(at, hopping(frame - 0.8, i)), place(0, 0, Math.sin(frame * 0.52 + i) * 7)),
            alpha: fading,
          }),
          art(vines, {
            on: '1-7',
            at: (frame) => times(vinesAt, place(0, frame * 1.4, 0, 0.9 + frame * 0.13, 1.04 - frame * 0.08)),
            alpha: (frame) => 1 - progress(frame, 2, 8),
          }),
        ],
        {
          on: '1-10',
          alpha: (frame) => 1 - progress(frame, 2, 10),
          at: (frame) => place(0, 0, 0, 1 + frame * 0.03, 1 - frame * 0.04),
        },
      ),
      clip(SPARKLES),
    ],
  });

  const still = [isPair && perch, all.map(({ still }) => still)];
  states(
    name,
    { normal: waiting, cower: cowering, shock: struck(still, 0.8, -2), collected: rescue, dead: death },
    zone('collectHitArea', -20, isPair ? -60 : -20, 40, isPair ? 80 : 40, { on: 'normal cower shock' }),
  );
}
for (const [who, name, death, rescue] of [
  [0, 'peepal1_2278', 'headsuckervinedie_2292', 'headsuckervinesaved_2299'],
  [1, 'peepal2_2325', 'headsuckervinediecopy_2329', 'headsuckervinesavedcopy_2332'],
  [2, 'peepal3_2335', 'headsuckervinediecopy12_2339', 'headsuckervinesavedcopy12_2342'],
  [3, 'peepal4_2375', 'headsuckervinediecopytyht_2379', 'headsuckervinesavedcopytyhthty_2382'],
  [4, 'peepal5_2355', 'headsuckervinediefvfvcopy_2359', 'headsuckervinesavedfvfvfcopy_2362'],
  [5, 'peepal6_2365', 'headsuckervinediefvfvcopdfycopy_2369', 'headsuckervinesavedfvfvfcopydf2_2372'],
  [6, 'peepal7_2345', 'headsuckervinediefvfvcopdfycopyrty2_2349', 'headsuckervinesavedfvfvfrtyrcopy_2352'],
  [7, 'peepal8_2385', 'headsuckervinediefvfvcopdfycopioiy2_2389', 'headsuckervinesavedfvfvfcopioiy_2392'],
] as const)
  captives([[who, 0, 1]], name, death, rescue);
for (const [lower, upper, name, death, rescue] of [
  [0, 6, 'doubleplantprison51_2395', 'doubleplantprison34_2420', 'doubleplantprison50_2425'],
  [5, 3, 'doubleplantprisons95_2432', 'doubleplantprisons64_2456', 'doubleplantprisons94_2461'],
  [4, 7, 'doubleplantprison51dfgdfcopy_2468', 'doubleplantprisonfgfgf34copy_2474', 'doubleplantprison50fgfgcopy_2479'],
  [1, 2, 'doubleplantprison51cosasapy_2484', 'doubleplantprison34csasasaopy_2490', 'doubleplantprisonasasa50copy_2495'],
] as const)
  captives(
    [
      [lower, 0, 0.84],
      [upper, -39, 0.8],
    ],
    name,
    death,
    rescue,
  );
