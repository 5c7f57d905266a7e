// What vehicles and flying units have in common. They face right and stand on y 20. Their bodies are a few still
// pictures; wheels, rotors, antennas and flames are small looping clips. The driver's helmet is always visible: it
// shows the scale and gives the vehicle a face.
import { UNIT_STATES } from '../../../../src/game/general/labels';
import {
  art,
  bump,
  clip,
  ease,
  flatten,
  type LayerSpec,
  type Layers,
  loop,
  point,
  progress,
  sprite,
  symbol,
  symbolOrSprite,
  wave,
} from '../../format';
import {
  dice,
  each,
  fuse,
  INK,
  ink,
  leaf,
  line,
  oval,
  type Picture,
  path,
  poly,
  put,
  type Ramp,
  rect,
  scallop,
  solid,
  stroke,
} from '../../kit/draw';
import { head, sprig } from '../../kit/helmet';
import { ENAMEL, GEAR, LANTERN, SIGNAL } from '../../kit/palette';
import { type Matrix, place, times } from '../../matrix';
import { vehicleExplosion } from '../effects/explosion';
import { ALIVE, extent, lowest, shocked, teleport, turning, visibleStates } from '../units-common';
import { flash } from '../units-rig';

/** The helmet of a driver or pilot. */
export const driver = (accent: Ramp) => head({ accent, crest: 'band' });

// ---------- wheels, antennas, rotors and flames ----------

/** A wheel with its centre at 0, 0. Its spokes show that it turns. */
export const wheel = (r: number): Picture => [
  path(oval(0, 0, r + 0.7), GEAR[1], ink(1.6)),
  path(oval(0, 0, r * 0.66), INK),
  path(oval(0, 0, r * 0.5), ENAMEL[1]),
  stroke([...line([-r * 0.5, 0], [r * 0.5, 0]), ...line([0, -r * 0.5], [0, r * 0.5])], GEAR[1], r * 0.2),
];
export const turningWheel = (r: number) =>
  sprite({ frames: 6, layers: [art(wheel(r), { at: loop((t) => place(0, 0, t * 90)) })] });

/** An antenna with two leaves. Its foot is at 0, 0. */
export const antenna = fuse([stroke(line('0 0, -5 -12 -4 -25'), INK, 2), ...sprig(-3, -23, 0.9)]);
const swaying = sprite({ frames: 30, layers: [art(antenna, { at: loop((t) => place(0, 0, wave(t) * 5)) })] });
const inWind = sprite({ frames: 12, layers: [art(antenna, { at: loop((t) => place(0, 0, -12 + wave(t) * 7)) })] });
/** The moving antenna of a vehicle in one of its states. */
export const antennaClip = (state: string) => (state === 'move' ? inWind : swaying);

/** The blurred disc of a turning rotor with the radius `r`. */
const disc = (r: number) => path(oval(0, 0, r, 3.4), ENAMEL[2], { a: 0.5 });
const blade = (r: number) => fuse([solid(rect(-r, -1.5, r * 2, 3, 1.5), GEAR)], 1.1);
const hub = (accent: Ramp) => fuse([solid(rect(-4.4, -3, 8.8, 6.4, 2), accent)]);
/** A rotor that has stopped. */
export const brokenRotor = (r: number, accent: Ramp) => [blade(r), hub(accent)];
/** A still picture of a turning rotor. */
export const stillRotor = (r: number, accent: Ramp) => [disc(r), blade(r), put(hub(accent), 0, 2)];
export const turningRotor = (r: number, accent: Ramp) =>
  sprite({
    frames: 4,
    layers: [
      art(disc(r)),
      art(blade(r), { at: loop((t) => place(0, 0, 0, [1, 0.62, 0.34, 0.78][Math.round(t * 4) % 4], 1)) }),
      art(hub(accent), { at: place(0, 2) }),
    ],
  });
export const tailRotor = sprite({
  frames: 4,
  layers: [art(put(blade(8), 0, 0, 90), { at: loop((t) => place(0, 0, t * 180)) })],
});
/** The flame of a jet. It points down. */
export const jetFlame = sprite({
  frames: 6,
  layers: [
    art(
      [
        path(leaf(0, 0, 20, 8, 90, 0, 0.3), SIGNAL[1], { line: SIGNAL[0], w: 1 }),
        path(leaf(0, 0, 12, 4.6, 90, 0, 0.3), LANTERN[2]),
      ],
      { at: loop((t) => place(0, 0, wave(t) * 4, 1, [1, 0.8, 1.1, 0.86, 1.16, 0.9][Math.round(t * 6) % 6])) },
    ),
  ],
});
/**
 * Returns the position of a part of a flying vehicle, which hovers. `lean` is the vehicle's angle in degrees, and `late`
 * the delay with which the part follows, as a share of the loop.
 */
export const hovering = (lean: number, x = 0, y = 0, late = 0, size = 1) =>
  loop((t) => times(place(0, wave(t + late) * 0.6, lean), place(x, y, 0, size)));

// ---------- guns ----------

/** A gun with several barrels, each given as "y length thickness". The battle turns it around 0, 0. */
export const gunWith = (barrels: string, accent: Ramp) =>
  fuse([
    ...each(barrels, (y, length, thickness) => [
      solid(rect(6, y, length, thickness, 1), GEAR),
      solid(rect(5 + length, y - 1, 4, thickness + 2, 1), accent),
    ]).flat(),
    solid(poly('-9 -8 5, 8 -8.5 3, 12 -5 2, 12 5 2, 8 8 3, -9 7 5'), ENAMEL, 0.3, 0.72),
    path(oval(0, 0, 3.6), GEAR[1]),
    path(oval(0, -0.6, 2), accent[1]),
  ]);
/** A gun that hangs below an aircraft. */
interface Turret {
  picture: Picture;
  /** The point where shots start. */
  muzzle: readonly [x: number, y: number];
}
export const gatling = (accent: Ramp): Turret => ({
  muzzle: [26, 3],
  picture: fuse([
    ...[-1.6, 2, 5.4].map((y) => solid(rect(6, y, 18, 3, 0.8), GEAR)),
    solid(rect(18, -2.6, 3.4, 12, 1), accent),
    solid(poly('-7 -4 3, 8 -4 2, 10 8 3, -5 8 4'), ENAMEL, 0.3, 0.7),
    path(oval(0, 2, 2.4), accent[1]),
  ]),
});
export const rocketPod = (accent: Ramp): Turret => ({
  muzzle: [20, 3],
  picture: fuse([
    solid(poly('10 -3.6, 16 -3.6, 21 -1.2 1, 16 1.2, 10 1.2'), SIGNAL),
    solid(poly('10 2.4, 16 2.4, 21 4.8 1, 16 7.2, 10 7.2'), SIGNAL),
    solid(rect(-9, -5, 22, 13.6, 3), GEAR, 0.24, 0.76),
    path(rect(-5, -5, 4, 13.6), accent[1]),
    path(rect(6, -5, 2.4, 13.6), ENAMEL[1]),
  ]),
});
/** A turret's muzzle flash. When it reaches frame 5, the game sends the turret back to frame 1. */
export const turretFlash = (size: number) =>
  art(flash(size), {
    on: '1-4',
    at: (frame) => place(0, 0, 0, [0.8, 1.25, 1, 0.6][frame - 1], [1.1, 1, 0.8, 0.5][frame - 1]),
  });
symbol('rocketfighter_fire_872', { frames: 13, layers: [turretFlash(1)] });
/** Creates the clip of a turret, with a label `fire`. Without a name, it becomes a sprite. */
export function turretClip({ picture, muzzle }: Turret, name?: string): string {
  const spec = {
    frames: 2,
    labels: { fire: 2 },
    layers: [
      clip('rocketfighter_fire_872', { on: 2, at: place(...muzzle) }),
      art(picture, { at: { 1: place(0, 0), 2: place(-2.4, 0) } }),
      point('shootPoint', ...muzzle),
    ],
  };
  return symbolOrSprite(name, spec, [1]);
}

// ---------- destruction ----------

const puff = [
  path(scallop(0, 0, 7, 6.4, 7, dice(4), 0.3), '#4c3a60'),
  path(scallop(-1, -1.6, 4.6, 4, 6, dice(5), 0.3), '#83698e'),
];
/** Smoke that rises from a wreck in a loop: three puffs of one picture. */
export const smoke = sprite({
  frames: 36,
  layers: [0, 1, 2].map((i) => {
    const age = (t: number) => (t + i / 3) % 1;
    return art(puff, {
      at: loop((t) => place(age(t) * -9 + Math.sin(age(t) * 9 + i) * 2, -age(t) * 34, i * 60, 0.35 + age(t) * 1.1)),
      alpha: loop((t) => Math.min(1, age(t) * 6, (1 - age(t)) * 1.5)),
    });
  }),
});

interface Wreck {
  /** A part that flies off. */
  gun?: Picture;
  accent?: Ramp;
  /** How much lower than the ground the wreckage lies, in pixels. */
  sunk?: number;
  /** The angle of the wreckage in degrees. */
  tilt?: number;
  helmet?: boolean;
  /** Scale of the explosion. */
  size?: number;
  /** The y of the ground, on which the wreckage comes to rest. */
  ground?: number;
  /** A wheel that rolls away from the wreck. */
  wheel?: Picture;
}
/**
 * Returns the layers of a dying vehicle. It explodes, burns out and keeps smoking. Its gun flies off, and the driver's
 * helmet hops out and stays beside it.
 */
export function wreck(picture: Picture, options: Wreck = {}): LayerSpec[] {
  const { gun, accent = SIGNAL, tilt = -7, helmet = true, size = 1.15, ground = 20, wheel } = options;
  /** Returns how far a picture must be moved down to lie on the ground. */
  const distance = (picture: Picture, matrix: Matrix) => ground + 1.6 - lowest(picture, matrix);
  const onGround = (matrix: Matrix) => times(place(0, ground), times(matrix, place(0, -ground)));
  const lying = onGround(place(0, 0, tilt, 1, 0.9));
  const [left] = extent(picture, lying);
  const drop = distance(picture, lying) + (options.sunk ?? 0);
  const cap = head({ accent, crest: 'band' }, { off: true });
  const capY = distance(cap, place(0, 0, -250, 0.9));
  const gunY = gun ? distance(gun, place(0, 0, 364)) : 0;
  return flatten([
    helmet &&
      art(cap, {
        at: (frame) => {
          const t = progress(frame, 2, 15, ease.line);
          const y = -9 + (capY + 9) * t * t - Math.sin(t * Math.PI) * 26 - bump(frame, 15, 20) * 4;
          return place(-16 + (left - 6) * t, y, -250 * t, 0.9);
        },
      }),
    art(picture, {
      at: (frame) => {
        const t = progress(frame, 2, 9, ease.in);
        const jolt = [0, 3, 5, 3, 1][frame] ?? 0;
        return onGround(place(0, drop * t - bump(frame, 9, 13) * 2 - jolt, tilt * t, 1, 1 - 0.1 * t));
      },
      tint: { 1: [1, 1, 1], 4: [0.42, 0.36, 0.5] },
    }),
    wheel &&
      art(wheel, {
        at: (frame) => {
          const t = progress(frame, 3, 34, ease.out);
          return place(20 + 52 * t, ground - 10 - Math.abs(Math.sin(t * 9)) * 7 * (1 - t), 500 * t);
        },
      }),
    gun &&
      art(gun, {
        tint: { 1: [1, 1, 1], 4: [0.5, 0.44, 0.58] },
        at: (frame) => {
          const t = progress(frame, 2, 16, ease.line);
          const y = -10 + (gunY + 10) * t * t - Math.sin(t * Math.PI) * 34 - bump(frame, 16, 21) * 3;
          return place(11 + 26 * t, y, 364 * t);
        },
      }),
    clip(vehicleExplosion, { at: place(0, -4, 0, size) }),
    clip(smoke, { on: '12-', at: place(2, 2 + drop) }),
  ]);
}

// ---------- the clip with all states ----------

/** The gun of a vehicle, which the battle turns. */
export interface Gun {
  name: string;
  /** The point around which the gun turns. */
  at: readonly [x: number, y: number];
  /** The symbol of the gun that the battle turns. */
  clip: string;
  /** A still picture of the gun, for the states in which `clip` is invisible or doesn't exist, such as `teleport`. */
  picture: Picture;
  /** The angle of `picture` in degrees. Negative: the gun points up. */
  turn?: number;
}
interface Vehicle {
  /** Returns the vehicle's layers for idle, move, fire or aiming, which play in a loop. */
  body: (state: string) => Layers;
  gun?: Gun;
  /** A still picture of the vehicle without its gun. */
  still: Picture;
  wreck: LayerSpec[];
  wreckFrames?: number;
  /** Symbol names of the wreck and of the teleporting vehicle, if the game looks for them. */
  wreckName?: string;
  teleportName?: string;
  /** The y of the ground. */
  ground?: number;
  /** Horizontal scale of the teleport beam. */
  beam?: number;
  more?: LayerSpec[];
}
/** Creates the symbol of a vehicle. It has a label for each state of the vehicle, such as `idle` and `move`. */
export function vehicle(name: string, options: Vehicle): string {
  const { body, gun, still, wreck, wreckFrames = 60, wreckName, teleportName } = options;
  const { ground = 20, beam = 1.8, more = [] } = options;
  const dying = symbolOrSprite(wreckName, { frames: wreckFrames, layers: wreck }, [wreckFrames]);
  const visible = gun ? visibleStates(name, gun.name) : [];
  const whole = [still, gun && put(gun.picture, ...gun.at)];
  return symbol(name, {
    frames: 60,
    labels: UNIT_STATES,
    layers: [
      ALIVE.map((state) => {
        const stillGun = gun && !visible.includes(state) && art(gun.picture, { at: place(...gun.at, gun.turn) });
        return clip(sprite({ frames: state === 'move' ? 12 : 24, layers: [body(state), stillGun] }), { on: state });
      }),
      clip(dying, { on: 'die' }),
      clip(teleport(teleportName, whole, { wide: beam, foot: ground }), { on: 'teleport' }),
      clip(shocked(whole, { at: place(0, ground - 32, 0, beam, 1) }), { on: 'shock' }),
      gun && clip(gun.clip, { ...turning(name, gun.name), at: place(...gun.at) }),
      more,
    ],
  });
}

/** Creates a vehicle that players can't own. It has one picture for all states, unless `alive` is a clip for some. */
export const plainVehicle = (picture: Picture, { ground = 20, alive }: { ground?: number; alive?: string } = {}) => {
  const breathing = loop((t) =>
    times(place(0, ground), times(place(0, 0, wave(t) * 0.5, 1, 1 + wave(t + 0.2) * 0.014), place(0, -ground))),
  );
  return sprite({
    frames: 60,
    labels: UNIT_STATES,
    stops: [1],
    layers: [
      clip(alive ?? sprite({ frames: 24, layers: [art(picture, { at: breathing })] }), { on: ALIVE.join(' ') }),
      clip(sprite({ frames: 60, stops: [60], layers: wreck(picture, { helmet: false, ground }) }), { on: 'die' }),
      art(picture, { on: 'teleport' }),
      clip(shocked(picture, { at: place(0, ground - 32) }), { on: 'shock' }),
    ],
  });
};
