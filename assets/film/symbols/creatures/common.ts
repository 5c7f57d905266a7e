// What all creatures have in common: how they move, get an electric shock, shoot and die.
import {
  art,
  clip,
  during,
  ease,
  type LayerSpec,
  type Layers,
  loop,
  point,
  progress,
  type SymbolSpec,
  sprite,
  symbol,
  symbolOrSprite,
  type Tint,
  wave,
} from '../../format';
import { DEEP, GLOWS, PALE, podGun, type Weapon } from '../../kit/alien';
import {
  around,
  dice,
  fuse,
  ink,
  leaf,
  oval,
  type Picture,
  path,
  poly,
  type Ramp,
  scallop,
  solid,
  star,
} from '../../kit/draw';
import { SMOKE, SPRIG, VENOM } from '../../kit/palette';
import { sparks } from '../../makers';
import { clamp, type Placing, place } from '../../matrix';

// ---------- electric shocks ----------

/** Lightning around a creature in an electric shock. */
export const ZAP = sprite({ frames: 6, layers: [art(loop((t) => sparks(1 + t * 6, 14, -38, 18)))] });
/** The colour of a creature in an electric shock. */
export const STUNNED: Tint = [0.4, 0.5, 1];
/** A creature that flickers and trembles in an electric shock. `size` and `y` place the lightning around it. */
export const struck = (picture: Picture, size = 1, y = 0) =>
  sprite({
    frames: 6,
    layers: [
      art(picture, { tint: loop((t) => (t < 0.5 ? STUNNED : [1, 1, 1])), at: loop((t) => place(wave(t, 2), 0)) }),
      clip(ZAP, { at: place(0, y, 0, size) }),
    ],
  });

// ---------- death ----------

const flash = (glow: Ramp) => [
  path(star(8, 30, 14, 0.3), glow[0], ink(1.6)),
  path(star(8, 24, 11, 0.3), glow[1]),
  path(star(8, 15, 8, 0.3), glow[2]),
];
const drop = (glow: Ramp) => fuse([solid(leaf(-7, 0, 15, 7, 0, 0, 0.34), glow)], 1.3);
const cloud = (r: number, y: number) => scallop(0, y, r * 0.92, r * 0.8, 7, dice(4), 0.33);
const smoke = [
  path(cloud(8.6, 0), SMOKE[0]),
  path(cloud(7.4, -0.4), SMOKE[1]),
  path(oval(-0.6, -2.8, 4.4, 3.2), SMOKE[2]),
];
/** A green leaf that flies off when an alien dies. */
export const sprigLeaf = fuse([solid(leaf(-6, 0, 13, 6, 0), SPRIG)], 1.2);

/** Layers with `n` copies of a picture that fly off in all directions, up to the distance `reach`. */
const burst = (
  picture: Picture,
  n: number,
  reach: number,
  move: (t: number, angle: number, distance: number, i: number) => Placing,
  start = 0,
) =>
  Array.from({ length: n }, (_, k) => {
    const i = k + start;
    const angle = (i / n) * 2 * Math.PI + (i % 3) * 0.25;
    return art(picture, {
      on: `${2 + (k % 2)}-15`,
      at: (frame) => {
        const t = clamp((frame - 1) / 14);
        return place(...move(t, angle, reach * (0.8 + ((i * 7) % 5) * 0.1) * (1 - (1 - t) ** 2.6), i));
      },
    });
  });
/**
 * The burst of sap, smoke and leaves when an alien dies: 16 frames, the last one empty. There is one for each glow
 * colour, shared by all aliens.
 */
const splash = (glow: Ramp) => {
  const falling = (t: number, angle: number, distance: number) =>
    [Math.cos(angle) * distance, Math.sin(angle) * distance * 0.85 + t * t * 22] as const;
  return sprite({
    frames: 16,
    stops: [16],
    layers: [
      burst(smoke, 5, 22, (t, angle, distance, i) => [
        Math.cos(angle) * distance,
        Math.sin(angle) * distance * 0.8 - t * 16,
        i * 40,
        t < 0.3 ? 1.25 * (0.6 + t * 1.6) : 1.25 * 1.08 * (1 - ((t - 0.3) / 0.7) ** 1.7) + 0.03,
      ]),
      burst(drop(glow), 8, 38, (t, angle, distance) => [
        ...falling(t, angle, distance),
        Math.atan2(Math.sin(angle) * (1 - t) + t * 0.9, Math.cos(angle)) * (180 / Math.PI),
        1.05 * (1 - t ** 3) + 0.03,
      ]),
      burst(
        sprigLeaf,
        3,
        33,
        (t, angle, distance, i) => [...falling(t, angle, distance), i * 50 + t * 300, 1 - t ** 3 + 0.03],
        0.4,
      ),
      art(flash(glow), { on: '1-4', at: (frame) => place(0, 0, frame * 8, [0.7, 1.06, 0.9, 0.45][frame - 1]) }),
    ],
  });
};
export const SPLASH = { bolt: splash(GLOWS.bolt), bomb: splash(GLOWS.bomb), arc: splash(GLOWS.arc) };

const shard = (ramp: Ramp) =>
  fuse([solid(poly('-15 -3 7, -4 -13 9, 9 -12 8, 16 0 3, 8 2 1, 7 10 2, -1 4 1, -9 10 2'), ramp, 0.36, 0.7)], 1.6);
/** Pieces of broken nests and eggs. */
export const SHARDS = { violet: shard(VENOM), pale: shard(PALE), dark: shard(DEEP) };

/**
 * A piece that is thrown off: its picture, start position, speed in pixels per frame, rotation in degrees per frame,
 * and the y of the ground.
 */
export type Thrown = readonly [
  picture: Picture,
  x: number,
  y: number,
  speedX: number,
  speedY: number,
  spin?: number,
  floor?: number,
];
/** Returns the position and turn of a thrown piece for each frame: it falls, bounces on `floor` and comes to rest. */
const toss = ([, x, y, speedX, speedY, spin = 10, floor = 13]: Thrown, frames: number): Placing[] => {
  let turn = 0;
  return Array.from({ length: frames }, (_, i) => {
    if (i) {
      speedY += 0.9;
      x += speedX;
      y += speedY;
      turn += spin;
    }
    if (y > floor) {
      y = floor;
      speedY = speedY > 2.4 ? speedY * -0.4 : 0;
      speedX *= 0.6;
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
  /** Layers behind the pieces, such as a stem that withers. */
  extra?: LayerSpec[];
}
/**
 * The death of a creature: pieces fly off and a splash hides the rest. It plays to its end even if the parent clip
 * stops earlier.
 */
export const wreck = (
  weapon: Weapon,
  pieces: readonly Thrown[],
  { size = 1, y = -8, frames = 24, extra = [] }: Wreck = {},
) =>
  sprite({
    frames,
    stops: [frames],
    layers: [
      extra,
      pieces.map((thrown) => {
        const way = toss(thrown, frames);
        return art(thrown[0], {
          at: (frame) => place(...around(way, frame - 1)),
          alpha: (frame) => 1 - progress(frame, frames - 6, frames, ease.line),
        });
      }),
      clip(SPLASH[weapon], { at: place(0, y, 0, size) }),
    ],
  });

// ---------- guns ----------

interface Gun {
  size?: number;
  /** The factor by which the battle enlarges the gun. It is drawn smaller by the same factor. */
  enlarged?: number;
  /** The symbol's name; without one, the gun becomes an unnamed sprite. */
  name?: string;
  /** The point where the shots start, for a gun of size 1. */
  muzzle?: readonly [x: number, y: number];
  draw?: (glow: Ramp, size: number) => Picture;
}
/** Creates an alien's gun, with a label `fire` and the point where its shots start. */
export function alienGun(weapon: Weapon, options: Gun = {}): string {
  const { size = 0.95, enlarged = 1, name, muzzle = [20, 1], draw = podGun } = options;
  const scale = size / enlarged;
  const [x, y] = [muzzle[0] * scale, muzzle[1] * scale];
  const glow = GLOWS[weapon];
  const muzzleFlash = [
    path(leaf(x, y, 22 * scale, 11 * scale, 0), glow[2], { line: glow[1], w: 2 * scale }),
    path(leaf((muzzle[0] - 2) * scale, y, 11 * scale, 15 * scale, 0), glow[1]),
  ];
  // The gun recoils while it fires: it moves back, becomes shorter and thicker, and returns. From frame 2 on.
  const back = [-5, -4, -2.4, -1, 0, 0.6, 0];
  const length = [0.84, 0.9, 1.05, 1.04, 1, 1, 1];
  const thickness = [1.16, 1.1, 0.97, 0.98, 1, 1, 1];
  const spec: SymbolSpec = {
    frames: 8,
    labels: { fire: 2 },
    layers: [
      art(muzzleFlash, { on: '2-4', alpha: (frame) => 1.3 - frame * 0.15 }),
      art(draw(glow, scale), {
        at: (frame) =>
          frame < 2 ? place() : place((back[frame - 2] ?? 0) * scale, 0, 0, length[frame - 2], thickness[frame - 2]),
      }),
      point('shootPoint', x, y),
    ],
  };
  return symbolOrSprite(name, spec, [1]);
}

// ---------- the clip with all states ----------

/**
 * Creates a clip with one frame for each label, which shows the layers of that label. It stops on the first label
 * until the game chooses another one. `more` are further layers, whose `on` can list several labels. When the clip
 * changes from one of these labels to another, the child in such a layer isn't replaced and keeps its state.
 */
export function states(
  name: string,
  rows: Readonly<Record<string, string | LayerSpec | LayerSpec[]>>,
  ...more: Layers
): string {
  const labels = Object.fromEntries(Object.keys(rows).map((label, i) => [label, i + 1]));
  return symbol(name, {
    labels,
    stops: [1],
    layers: [
      Object.entries(rows).map(([label, content]) =>
        during(label, typeof content === 'string' ? clip(content) : (content as Layers | LayerSpec)),
      ),
      more,
    ],
  });
}

/**
 * Creates the clip of a young alien that grows out of its nest in ten frames. Then the battle creates the real alien in
 * the same place. The clip `alien` becomes the child `child`, which moves from one place to the other.
 */
export const hatching = (
  name: string,
  alien: string,
  child: string,
  [fromX, fromY]: readonly [number, number],
  [toX, toY]: readonly [number, number],
  side: 1 | -1,
) =>
  symbol(name, {
    frames: 10,
    layers: [
      clip(alien, {
        name: child,
        alpha: (frame) => (frame > 1 ? 1 : 0),
        at: (frame) => {
          const t = progress(frame, 1, 10, ease.out);
          const size = 0.12 + 0.88 * t;
          const height = size * (1 - Math.sin(t * Math.PI) * 0.14);
          return place(fromX + (toX - fromX) * t, fromY + (toY - fromY) * t, 0, size * side, height);
        },
      }),
    ],
  });
