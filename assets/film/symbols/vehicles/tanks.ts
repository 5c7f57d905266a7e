// The scatter tank, the tesla tank and the artillery.
import { art, clip, type Layers, loop, point, sprite, symbol, wave } from '../../format';
import {
  dice,
  each,
  fuse,
  INK,
  line,
  oval,
  type Picture,
  type Point,
  path,
  poly,
  put,
  type Ramp,
  rect,
  round,
  solid,
  stroke,
} from '../../kit/draw';
import { head } from '../../kit/helmet';
import { ARC, ENAMEL, GEAR, LAGOON, LANTERN, METAL, SIGNAL, VISOR } from '../../kit/palette';
import { endless } from '../../makers';
import { place } from '../../matrix';
import { glint } from '../units-common';
import {
  antenna,
  antennaClip,
  driver,
  type Gun,
  gunWith,
  turningWheel,
  turretFlash,
  vehicle,
  wheel,
  wreck,
} from './common';

/**
 * The still and the rolling wheel share this size, because `tankClip` swaps one for the other when
 * the tank starts or stops.
 */
const WHEEL = 5;
const stillWheel = wheel(WHEEL);
const rollingWheel = turningWheel(WHEEL);

/**
 * The measurements from which `hull`, `still` and `tankClip` derive a whole tank. The middle of
 * the tank is x = 0 and its front points to positive x.
 */
interface Tank {
  accent: Ramp;
  /** The length from front to back. */
  long: number;
  /**
   * Must be at least 2: `wheelsOf` divides by `wheels - 1` to spread them evenly between the first
   * and the last one.
   */
  wheels: number;
  /** The position of the driver's head. */
  driverAt: readonly [x: number, y: number];
  /**
   * `tankClip` adds the name and the clip itself, so they are left out here. `muzzle` is measured
   * from the gun's own origin, not from the tank's, and becomes the `shootPoint` inside the gun's
   * clip.
   */
  gun?: Omit<Gun, 'name' | 'clip'> & { muzzle: readonly [x: number, y: number] };
  /** Equipment on top of the hull: a still picture, and its layers for each state. */
  equipment?: { still: Picture; layers: (state: string) => Layers };
}
/** The body of a tank with its tracks, without wheels and antenna. */
function hull({ accent, long }: Tank) {
  // A length of 56 gives -28 and 28. The outlines below are all offsets from these two ends, so a
  // longer tank grows only in its middle and keeps the shape of its nose and tail.
  const [back, front] = [-long / 2, long / 2];
  /** A slanted stripe on the side, `width` wide. */
  const stripe = (x: number, width: number) =>
    path(poly(`${x} -11, ${x + width} -11, ${x + width - 6} 7, ${x - 6} 7`), accent[1]);
  const shell = `${back + 1} -1 4, ${back + 7} -11 5, ${front - 20} -11 4, ${front - 2} -2 5, ${front} 7 3, ${back} 7 3`;
  const tracks = `${back - 1} 5 6, ${front + 1} 5 6, ${front - 4} 20 7, ${back + 4} 20 7`;
  // The tracks have to come after the shell and the stripes, since they cover their lower edges:
  // the stripes end at y = 7 and the tracks begin at y = 5. The coloured skirt from y = 2 to 7.4
  // goes last and hides that seam.
  return fuse([
    solid(poly(shell), ENAMEL, 0.3, 0.7),
    stripe(back + 14, 7),
    stripe(back + 24, 2.5),
    { d: oval(front - 5.5, -2.6, 2.8, 2.4), fill: VISOR[2] }, // lamp
    solid(poly(tracks), [INK, GEAR[0], GEAR[1]], 0.12, 0.9),
    solid(poly(`${back - 2} 2 2, ${front - 1} 2 2, ${front + 3} 7.4 2, ${back - 3} 7.4 2`), accent, 0.36, 0.75),
  ]);
}
/** Returns the position of each wheel. */
const wheelsOf = ({ wheels, long }: Tank) =>
  Array.from({ length: wheels }, (_, i) => [-long / 2 + 8.5 + ((long - 17) / (wheels - 1)) * i, 12.8] as const);
/** A tank without its antenna, driver and gun. */
const hulk = (tank: Tank) => [tank.equipment?.still, hull(tank), wheelsOf(tank).map(([x, y]) => put(stillWheel, x, y))];
/** A still picture of a tank without its gun. */
const still = (tank: Tank) => [
  put(antenna, -tank.long / 2 + 5, -8),
  put(driver(tank.accent), ...tank.driverAt, 0, 0.95),
  hulk(tank),
];

interface Names {
  wreckName?: string;
  wreckFrames?: number;
  teleportName?: string;
}
/**
 * Registers one tank under `name`. The hull is built once and reused by the states, while `body`
 * decides how it moves in each of them. A tank without a gun passes `undefined` on to `vehicle`
 * and `wreck`.
 */
function tankClip(name: string, tank: Tank, names: Names = {}) {
  const { accent, long, driverAt, equipment } = tank;
  const [driverX, driverY] = driverAt;
  const antennaX = -long / 2 + 5;
  const shell = hull(tank);
  const body = (state: string) => {
    const [isMoving, isFiring] = [state === 'move', state === 'fire'];
    /** How far the body is moved up or down while the tank drives or waits. */
    const height = (t: number) =>
      isMoving ? -Math.abs(Math.sin(t * 2 * Math.PI)) * 1.3 : isFiring ? 0 : wave(t) * 0.3;
    // Frames count from 1, so frame 1 gives 0, frame 2 gives -3 and frame 3 the furthest kick, -4.
    // From frame 7 on the tank is back in place, because the list ends and the fallback is 0.
    const recoil = (frame: number) => (isFiring ? ([0, -3, -4, -2.6, -1.4, -0.6, 0][frame - 1] ?? 0) : 0);
    // Painted from back to front, so the hull covers the foot of the antenna, the driver's lower
    // part and the base of the equipment. Wheels, antenna and equipment take no part in the recoil
    // or the rocking. The driver follows the hull a tenth of a loop later and twice as far: at the
    // peak of -1.3 the hull rises 0.91, he 1.82.
    return [
      clip(antennaClip(state), { at: place(antennaX, -8) }),
      art(driver(accent), {
        at: loop((t, frame) => place(driverX + recoil(frame) * 0.6, driverY + height((t + 0.9) % 1) * 1.4, 0, 0.95)),
      }),
      equipment?.layers(state),
      art(shell, { at: loop((t, frame) => place(recoil(frame), height(t) * 0.7)) }),
      wheelsOf(tank).map(([x, y]) =>
        isMoving ? clip(rollingWheel, { at: place(x, y) }) : art(stillWheel, { at: place(x, y) }),
      ),
    ];
  };
  const { gun } = tank;
  vehicle(name, {
    ...names,
    body,
    gun: gun && {
      ...gun,
      name: 'bazooka',
      clip: sprite({ layers: [art(gun.picture), point('shootPoint', ...gun.muzzle)] }),
    },
    still: still(tank),
    wreck: wreck(hulk(tank), { gun: gun?.picture, accent }),
  });
}

// ---------- the scatter tank, unit type 4 ----------

const scatterGun = gunWith('-8 17 4.6, 3.4 17 4.6, -2.6 22 5.4', SIGNAL);
const SCATTER: Tank = {
  accent: SIGNAL,
  long: 56,
  wheels: 4,
  driverAt: [-15, -9],
  gun: { picture: scatterGun, muzzle: [34, 0], at: [11, -10], turn: -12 },
};
/** A still picture of the scatter tank. Its gun points up. */
export const scatterTank = [still(SCATTER), put(scatterGun, 11, -10, -16)];
symbol('scattertank_fire_823', { frames: 7, layers: [turretFlash(1.2)] });
endless('eyesarmy12AAAAAdriver_817', 61, glint);
symbol('head_side_815', { layers: [art(driver(SIGNAL)), clip('eyesarmy12AAAAAdriver_817')] });
tankClip('small_tank_states_808', SCATTER, {
  wreckName: 'artilDie_845',
  wreckFrames: 61,
  teleportName: 'unit1teleportanimcopy3_864',
});
symbol('headarmy1tankfire2AAAAAdrivercopydead_848', {
  layers: [art(head({ accent: SIGNAL, crest: 'band' }, { off: true }))],
});
symbol('headarmy1tankfire2AAAAAdrivercopy_858', {
  layers: [art(head({ accent: SIGNAL, crest: 'band' }, { sway: 14 }))],
});

// ---------- the tesla tank, unit type 5 ----------

/** The tower that discharges lightning. Its foot is at 0, 0. */
const tower = fuse([
  solid(poly('-11 2 2, -7 -7 3, 7 -7 3, 11 2 2'), GEAR),
  solid(rect(-3, -26, 6, 20, 1), METAL),
  { d: oval(0, -30, 7.4), fill: round(0, -30, 7.4, ARC) },
  ...each('-11 8.4, -16.4 7, -21.4 5.6', (y, half) => solid(rect(-half, y, half * 2, 3.6, 1.8), LAGOON, 0.4, 0.9)),
]);
/**
 * Three drawings of lightning, each with its own seed. Every drawing has three branches that start
 * at 0, 0.
 */
const bolts = [1, 2, 3].map((seed) => {
  const rnd = dice(seed + 20);
  const bolt = (angle: number) => {
    const points: Point[] = [[0, 0]];
    for (let i = 1; i < 4; i++)
      points.push([Math.cos(angle) * i * 5 + rnd.in(-3, 3), Math.sin(angle) * i * 5 + rnd.in(-3, 3)]);
    return line(...points);
  };
  // The angles are in radians and y grows downwards, so negative ones point up. The three ranges
  // don't overlap, which sends one branch to the left, one upwards and one to the right.
  const all = [rnd.in(-3, -2), rnd.in(-1.6, -0.6), rnd.in(0, 0.8)].flatMap(bolt);
  return [stroke(all, ARC[1], 3, 0.7), stroke(all, '#ffffff', 1.2)];
});
/**
 * Flashes for six frames and pauses for three: frames 6 to 8 and 15 to 17 are empty. Frame 18
 * already shows a bolt, so the flash runs on into frame 1 when the clip repeats.
 */
const lightning = sprite({ frames: 18, layers: [art((frame) => (frame % 9 < 6 ? bolts[frame % 3] : []))] });
tankClip('large_tank_states_1355', {
  accent: LAGOON,
  long: 66,
  wheels: 5,
  driverAt: [-18, -9],
  equipment: {
    still: put(tower, 13, -9),
    // The lightning sits at y = -39 because the tower stands at -9 and the centre of its ball is
    // 30 above its foot. Moving the tower means moving both.
    layers: (state) => [
      art(tower, { at: place(13, -9) }),
      clip(lightning, { at: place(13, -39, 0, state === 'fire' ? 1.5 : 1) }),
    ],
  },
});
// Visible only in the first tenth of the loop, where it fades from 1 to about 0.1; after that the
// layer is empty.
endless('blinkanimnew_1357', 70, (t) => (t < 0.1 ? path(oval(0, 0, 4), ARC[2], { a: 1 - t * 9 }) : []));

// ---------- the artillery, unit type 10 ----------

const howitzer = fuse([
  solid(rect(-22, -5, 12, 11, 2), GEAR),
  solid(rect(-10, -4.4, 54, 8, 1.4), GEAR, 0.3, 0.7),
  solid(rect(-4, -6.6, 20, 12.4, 2), LANTERN, 0.3, 0.7),
  ...[40, 46].map((x) => solid(rect(x, -6.6, 4, 12.4, 1), ENAMEL)),
  solid(poly('-12 -12 4, 2 -13 2, 6 12 2, -10 12 4'), ENAMEL, 0.3, 0.72),
  path(oval(-3, 0, 3.6), GEAR[1]),
  path(oval(-3, -0.6, 2), LANTERN[1]),
]);
tankClip(
  'artillery_states_1420',
  {
    accent: LANTERN,
    long: 52,
    wheels: 3,
    driverAt: [-14, -9],
    gun: { picture: howitzer, muzzle: [51, 0], at: [6, -15], turn: -24 },
  },
  { wreckName: 'rocketdie_1430' },
);
symbol('headarmy1tank2fire_1442', { layers: [art(head({ accent: LANTERN, crest: 'band' }, { sway: 14 }))] });
symbol('headarmy1tank2_1449', { layers: [art(driver(LANTERN))] });
