// The captives: how they wait, cower, die and are freed. Their drawings are in kit/captive.ts.
import {
  art,
  bump,
  clip,
  ease,
  type LayerOptions,
  type LayerSpec,
  loop,
  progress,
  sprite,
  symbol,
  type Tint,
  wave,
  zone,
} from '../../format';
import { DEEP } from '../../kit/alien';
import { bonds, captiveParts } from '../../kit/captive';
import { both, curve, fade, fuse, glow, limb, oval, path, poly, put, soft, solid, stroke } from '../../kit/draw';
import { LANTERN, VENOM } from '../../kit/palette';
import { clamp, type Matrix, place, times } from '../../matrix';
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

// ---------- the clips of one captive, or of two above each other ----------

/**
 * Returns the parts of a captive and their place. `who` is its number in kit/captive.ts, `y` the height at which it is
 * held. `order` is 0, or 1 for the upper one of a pair, who moves a little later than the lower one.
 */
function captive(order: number, who: number, y: number, size: number) {
  const held = captiveParts(who, 'held');
  const { halo, body, head, low } = captiveParts(who, 'cower');
  const cowering = [halo, body, put(head, 0, low)];
  // The feet of all drawings are at y 20, and stay on the ground when the drawing is smaller.
  const standing = (scale: number) => [0, y + 20 - 20 * scale, 0, scale] as const;
  const [person, plant] = [standing(held.size * size), standing(size)];
  return {
    order,
    held,
    cowering,
    fearfulHead: head,
    free: captiveParts(who, 'free'),
    at: place(...person),
    vinesAt: place(...plant),
    still: [put(cowering, ...person), put(vines, ...plant)],
  };
}
type Captive = ReturnType<typeof captive>;
const isPair = (captives: readonly Captive[]) => captives.length > 1;
/** Returns the layers of each captive, in front of the plant that holds a pair. */
const layersOf = (
  captives: readonly Captive[],
  make: (captive: Captive) => LayerSpec[],
  plantOptions: LayerOptions = {},
) => [isPair(captives) && art(perch, plantOptions), captives.map(make)];

const waiting = (captives: readonly Captive[]): string =>
  sprite({
    frames: 60,
    layers: layersOf(captives, ({ order, held, at, vinesAt }) => [
      art([held.halo, held.body], { at }),
      art(held.head, {
        at: loop((t) => times(at, place(0, 0, wave(t, 1, order * 2) * 4, 1, 1 + wave(t, 2, order) * 0.012))),
      }),
      art(vines, {
        at: loop((t) => {
          const breath = wave(t, 2, order);
          return times(vinesAt, place(0, -0.4 * breath, 0, 1 - breath * 0.025, 1 + breath * 0.02));
        }),
      }),
    ]),
  });

const trembling = (captives: readonly Captive[]): string =>
  sprite({
    frames: 8,
    layers: layersOf(captives, ({ order, cowering, at, vinesAt }) => [
      art(cowering, { at: loop((t) => times(at, place(wave(t, 2, order) * 0.9, 0))) }),
      art(vines, { at: vinesAt }),
    ]),
  });

const darkening = (frame: number): Tint => {
  const t = progress(frame, 4, 10);
  return [1 - t * 0.2, 1 - t * 0.24, 1 - t * 0.08];
};
/**
 * The figure darkens and sinks into its robe, and a last ember rises from it. The plant stays, because the upper captive
 * of a pair lies on it.
 */
const dying = (name: string, captives: readonly Captive[]): string =>
  symbol(name, {
    frames: 25,
    layers: layersOf(captives, ({ held, fearfulHead, at, vinesAt }) => [
      art(held.body, {
        tint: darkening,
        at: (frame) => {
          const sunk = progress(frame, 4, 14, ease.in);
          return times(at, place(0, 7.2 * sunk, 0, 1 + sunk * 0.2, 1 - sunk * 0.36));
        },
      }),
      art(vines, {
        at: (frame) => {
          const sunk = progress(frame, 4, 14);
          return times(vinesAt, place(0, 10 * sunk, 0, 1 + sunk * 0.16, 1 - sunk * 0.5));
        },
        alpha: (frame) => 1 - progress(frame, 8, 18),
      }),
      art(fearfulHead, {
        tint: darkening,
        at: (frame) => {
          const sunk = progress(frame, 4, 14, ease.in);
          const y = (frame < 4 ? -3 : 0) + 13 * sunk - bump(frame, 14, 19) * 1.6;
          return times(at, place(2 * sunk, y, -8 * (1 - sunk) + 17 * sunk));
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

/** A freed captive crouches until frame 4, then hops for joy every 12 frames, until the beam lifts it away. */
const hopping = (frame: number, order: number): Matrix => {
  const hop = ((frame + order * 4 - 3) % 12) / 12;
  const air = frame < 4 ? 0 : Math.sin(clamp((hop - 0.2) / 0.8) * Math.PI);
  const crouch = frame < 4 ? 0.5 : hop < 0.2 ? Math.sin(hop * 5 * Math.PI) : 0;
  const lift = progress(frame, 26, 37, ease.in);
  const y = -air * 11 * (1 - lift) - lift * 150 + 20 * crouch * 0.16;
  return place(0, y, 0, 1 + crouch * 0.12 - air * 0.05 - lift * 0.55, 1 - crouch * 0.16 + air * 0.06 + lift * 0.5);
};
/** The vines snap, and the captive hops until the beam lifts it away. */
function freed(name: string, captives: readonly Captive[]): string {
  const alpha = (frame: number) => 1 - progress(frame, 32, 38);
  const people = layersOf(
    captives,
    ({ order, free, at, vinesAt }) => [
      art([free.halo, free.body], { at: (frame) => times(at, hopping(frame, order)), alpha }),
      art(free.head, {
        at: (frame) => times(times(at, hopping(frame - 0.8, order)), place(0, 0, Math.sin(frame * 0.52 + order) * 7)),
        alpha,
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
  );
  return symbol(name, { frames: 40, layers: [clip(BEAM), people, clip(SPARKLES)] });
}

/**
 * Creates the clip `name` with all states, and the clips `death` and `rescue`, which it contains. `collectHitArea` must
 * exist on the frames `normal` and `cower`, because the battle accesses it there without a check.
 */
function captiveClips(name: string, death: string, rescue: string, captives: readonly Captive[]): void {
  const normal = waiting(captives);
  const cower = trembling(captives);
  dying(death, captives);
  freed(rescue, captives);
  const still = [isPair(captives) && perch, captives.map((captive) => captive.still)];
  const [top, height] = isPair(captives) ? [-60, 80] : [-20, 40];
  states(
    name,
    { normal, cower, shock: struck(still, 0.8, -2), collected: rescue, dead: death },
    zone('collectHitArea', -20, top, 40, height, { on: 'normal cower shock' }),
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
  captiveClips(name, death, rescue, [captive(0, who, 0, 1)]);
for (const [lower, upper, name, death, rescue] of [
  [0, 6, 'doubleplantprison51_2395', 'doubleplantprison34_2420', 'doubleplantprison50_2425'],
  [5, 3, 'doubleplantprisons95_2432', 'doubleplantprisons64_2456', 'doubleplantprisons94_2461'],
  [4, 7, 'doubleplantprison51dfgdfcopy_2468', 'doubleplantprisonfgfgf34copy_2474', 'doubleplantprison50fgfgcopy_2479'],
  [1, 2, 'doubleplantprison51cosasapy_2484', 'doubleplantprison34csasasaopy_2490', 'doubleplantprisonasasa50copy_2495'],
] as const)
  captiveClips(name, death, rescue, [captive(0, lower, 0, 0.84), captive(1, upper, -39, 0.8)]);
