// Vehicles and flying units. Their bodies are a few still pictures; wheels, rotors, masts and flames are small looping
// clips.

import {
  art,
  clip,
  ease,
  fall,
  flatten,
  type LayerSpec,
  type Layers,
  loop,
  point,
  sprite,
  swing,
  symbol,
} from '../format';
import {
  around,
  dice,
  each,
  fuse,
  INK,
  leaf,
  line,
  oval,
  type Picture,
  type Point,
  path,
  poly,
  put,
  type Ramp,
  rect,
  scallop,
  solid,
  stroke,
} from '../kit/draw';
import { ENAMEL, GEAR, LAGOON, LANTERN, MOSS, SIGNAL } from '../kit/palette';
import { ARC, head } from '../kit/soldier';
import { blast } from '../kit/thing';
import {
  axles,
  balloon,
  blade,
  buggy,
  COPTERS,
  cannon,
  coil,
  copter,
  dart,
  ferry,
  horn,
  hub,
  hull,
  mast,
  plane,
  roller,
  rotor,
  speaker,
  TANKS,
  type TankKind,
  TURRETS,
  tow,
  truck,
  warhead,
} from '../kit/vehicle';
import { endless } from '../makers';
import { type Matrix, place, times } from '../matrix';
import { extent, glint, lowest, shocked, teleport } from './units-common';
import { flash } from './units-rig';

const LABELS = { idle: 1, move: 9, fire: 19, aiming: 29, die: 39, teleport: 49, shock: 55 };
const crew = (accent: Ramp) => head({ accent, crest: 'band' });

// ---------- small looping clips ----------
const whip = sprite({ frames: 30, layers: [art(mast(), { at: loop((t) => place(0, 0, swing(t, 5))) })] });
const whipFast = sprite({ frames: 12, layers: [art(mast(), { at: loop((t) => place(0, 0, -12 + swing(t, 7))) })] });
const spin = (r: number) => sprite({ frames: 6, layers: [art(roller(r), { at: loop((t) => place(0, 0, t * 90)) })] });
const props = (r: number, accent: Ramp) =>
  sprite({
    frames: 4,
    layers: [
      art(rotor(r)),
      art(blade(r), { at: loop((t) => place(0, 0, 0, [1, 0.62, 0.34, 0.78][Math.round(t * 4) % 4], 1)) }),
      art(hub(accent), { at: place(0, 2) }),
    ],
  });
const tailProp = sprite({
  frames: 4,
  layers: [art(put(blade(8), 0, 0, 90), { at: loop((t) => place(0, 0, t * 180)) })],
});
export const jetFlame = sprite({
  frames: 6,
  layers: [
    art(
      [
        path(leaf(0, 0, 20, 8, 90, 0, 0.3), SIGNAL[1], { line: SIGNAL[0], w: 1 }),
        path(leaf(0, 0, 12, 4.6, 90, 0, 0.3), LANTERN[2]),
      ],
      { at: loop((t) => place(0, 0, swing(t, 4), 1, [1, 0.8, 1.1, 0.86, 1.16, 0.9][Math.round(t * 6) % 6])) },
    ),
  ],
});
const puff = [
  path(scallop(0, 0, 7, 6.4, 7, dice(4), 0.3), '#4c3a60'),
  path(scallop(-1, -1.6, 4.6, 4, 6, dice(5), 0.3), '#83698e'),
];
/** Smoke that rises from a wreck in a loop: three puffs of one picture. */
export const smoke = sprite({
  frames: 36,
  layers: [0, 1, 2].map((n) =>
    art(puff, {
      at: loop((t) => {
        const u = (t + n / 3) % 1;
        return place(u * -9 + Math.sin(u * 9 + n) * 2, -u * 34, n * 60, 0.35 + u * 1.1);
      }),
      alpha: loop((t) => {
        const u = (t + n / 3) % 1;
        return Math.min(1, u * 6, (1 - u) * 1.5);
      }),
    }),
  ),
});
export const boom = sprite({
  frames: 14,
  stops: [14],
  layers: [art((f) => (f > 13 ? [] : blast((f - 1) / 13, { size: 30, seed: 6 })))],
});
const zaps = [1, 2, 3].map((s) => {
  const r = dice(s + 20);
  const bolt = (a: number) => {
    const p: Point[] = [[0, 0]];
    for (let i = 1; i < 4; i++) p.push([Math.cos(a) * i * 5 + r.in(-3, 3), Math.sin(a) * i * 5 + r.in(-3, 3)]);
    return line(...p);
  };
  const d = [r.in(-3, -2), r.in(-1.6, -0.6), r.in(0, 0.8)].flatMap(bolt);
  return [stroke(d, ARC[1], 3, 0.7), stroke(d, '#ffffff', 1.2)];
});
const arcs = sprite({ frames: 18, layers: [art((f) => (f % 9 < 6 ? zaps[f % 3] : []))] });

/** A turret's muzzle flash. When it reaches frame 5, the game sends the turret back to frame 1. */
symbol('rocketfighter_fire_872', {
  frames: 13,
  layers: [
    art(flash(1), { on: '1-4', at: (f) => place(0, 0, 0, [0.8, 1.25, 1, 0.6][f - 1], [1.1, 1, 0.8, 0.5][f - 1]) }),
  ],
});
function turret(name: string, kind: keyof typeof TURRETS, accent: Ramp): Picture {
  const t = TURRETS[kind];
  const picture = t.draw(accent);
  symbol(name, {
    frames: 2,
    labels: { fire: 2 },
    layers: [
      clip('rocketfighter_fire_872', { on: '2', at: place(...t.tip) }),
      art(picture, { at: { 1: place(0, 0), 2: place(-2.4, 0) } }),
      point('shootPoint', ...t.tip),
    ],
  });
  return picture;
}

/** The gun of a vehicle, which the battle turns. */
interface Gun {
  name: string;
  /** The point around which the gun turns. */
  at: readonly [x: number, y: number];
  /** A still picture of the gun, for those states of the vehicle that don't show `clip`, such as `teleport`. */
  art: Picture;
  /** The symbol of the gun that the battle turns. */
  clip: string;
  /** Alpha of `clip` on idle, move, fire, aiming and die. 0: the clip is hidden; null: it doesn't exist. */
  seen?: readonly (number | null)[];
  /** The angle of `art` in degrees. Negative: the gun points up. */
  rest?: number;
}
interface Craft {
  /** Returns the vehicle's layers for idle, move, fire or aiming, which play in a loop. */
  body: (state: string) => Layers;
  gun?: Gun;
  whole: Picture;
  wreck: LayerSpec[];
  dead?: string;
  deadFrames?: number;
  away?: string;
  foot?: number;
  /** Horizontal scale of the teleport beam. */
  wide?: number;
  extra?: LayerSpec[];
}
/** Creates the symbol of a vehicle. It has a label for each state of the vehicle, such as `idle` and `move`. */
function craft(name: string, craft: Craft): string {
  const { body, gun, whole, wreck, dead, deadFrames = 60, foot = 20, wide = 1.8, extra = [] } = craft;
  const keys = ['idle', 'move', 'fire', 'aiming'];
  const list = gun?.seen ?? [1, 1, 1, 1, null];
  const deadClip = dead
    ? symbol(dead, { frames: deadFrames, layers: wreck })
    : sprite({ frames: deadFrames, stops: [deadFrames], layers: wreck });
  const still = [whole, gun && put(gun.art, ...gun.at)];
  const away = teleport(craft.away, still, { wide, foot });
  return symbol(name, {
    frames: 60,
    labels: LABELS,
    layers: [
      keys.map((k, i) =>
        clip(
          sprite({
            frames: k === 'move' ? 12 : 24,
            layers: [body(k), gun && !list[i] && art(gun.art, { at: place(gun.at[0], gun.at[1], gun.rest ?? 0) })],
          }),
          { on: k },
        ),
      ),
      clip(deadClip, { on: 'die' }),
      clip(away, { on: 'teleport' }),
      clip(shocked(still, { at: times(place(0, foot - 32), place(0, 0, 0, wide, 1)) }), { on: 'shock' }),
      gun &&
        clip(gun.clip, {
          name: gun.name,
          at: place(...gun.at),
          on: `idle move fire aiming${list[4] === null ? '' : ' die'}`,
          alpha: Object.fromEntries([...keys, 'die'].flatMap((k, i) => (list[i] === null ? [] : [[k, list[i] ?? 1]]))),
        }),
      extra,
    ],
  });
}
interface Wreck {
  gun?: Picture;
  accent?: Ramp;
  drop?: number;
  tilt?: number;
  helmet?: boolean;
  size?: number;
  /** The y of the ground, on which the wreckage comes to rest. */
  low?: number;
  /** A wheel that rolls away from the wreck. */
  roll?: Picture;
}
/**
 * Returns the layers of a dying vehicle. It explodes, burns out and keeps smoking. Its gun flies off, and the driver's
 * helmet hops out and stays beside it.
 */
function wreck(picture: Picture, options: Wreck): LayerSpec[] {
  const { gun, accent = SIGNAL, tilt = -7, helmet = true, size = 1.15, low = 20, roll } = options;
  const k = (f: number, a: number, b: number) => Math.min(1, Math.max(0, (f - a) / (b - a)));
  const cap = head({ accent, crest: 'band' }, { off: true });
  const ground = (picture: Picture, m: Matrix) => low + 1.6 - lowest(picture, m);
  const capY = ground(cap, place(0, 0, -250, 0.9));
  const gunY = gun ? ground(gun, place(0, 0, 364)) : 0;
  const lies = times(place(0, low), times(place(0, 0, tilt, 1, 0.9), place(0, -low)));
  const left = extent(picture, lies)[0];
  const drop =
    ground(picture, times(place(0, low), times(place(0, 0, tilt, 1, 0.9), place(0, -low)))) + (options.drop ?? 0);
  return flatten([
    helmet &&
      art(cap, {
        at: (f) => {
          const u = k(f, 2, 15);
          const b = Math.sin(k(f, 15, 20) * Math.PI) * 4;
          return place(-16 + (left - 6) * u, -9 + (capY + 9) * u * u - Math.sin(u * Math.PI) * 26 - b, -250 * u, 0.9);
        },
      }),
    art(picture, {
      at: (f) => {
        const u = ease.in(k(f, 2, 9));
        const b = Math.sin(k(f, 9, 13) * Math.PI) * 2;
        return times(
          place(0, low),
          times(place(0, drop * u - b - ([0, 3, 5, 3, 1][f] ?? 0), tilt * u, 1, 1 - 0.1 * u), place(0, -low)),
        );
      },
      tint: { 1: [1, 1, 1], 4: [0.42, 0.36, 0.5] },
    }),
    roll &&
      art(roll, {
        at: (f) => {
          const u = ease.out(k(f, 3, 34));
          return place(20 + 52 * u, low - 10 - Math.abs(Math.sin(u * 9)) * 7 * (1 - u), 500 * u);
        },
      }),
    gun &&
      art(gun, {
        tint: { 1: [1, 1, 1], 4: [0.5, 0.44, 0.58] },
        at: (f) => {
          const u = k(f, 2, 16);
          const b = Math.sin(k(f, 16, 21) * Math.PI) * 3;
          return place(11 + 26 * u, -10 + (gunY + 10) * u * u - Math.sin(u * Math.PI) * 34 - b, 364 * u);
        },
      }),
    clip(boom, { at: place(0, -4, 0, size) }),
    clip(smoke, { on: '12-', at: place(2, 2 + drop) }),
  ]);
}

// ---------- unit types 4 (scatter tank), 5 (tesla tank) and 10 (artillery) ----------
interface Tracked {
  state: string;
  dead?: string;
  deadFrames?: number;
  away?: string;
  gun?: Pick<Gun, 'seen' | 'rest'> & Partial<Pick<Gun, 'at'>> & { tip: readonly [x: number, y: number] };
  driver?: readonly [x: number, y: number];
  /** The equipment on top of the hull: `still` is a picture, `top` returns layers for each state. */
  still?: Picture;
  top?: (state: string) => Layers;
}
function tracked(kind: TankKind, o: Tracked) {
  const k = TANKS[kind];
  const left = -k.long / 2;
  const [driverX, driverY] = o.driver ?? [-15, -9];
  const [, , radius] = around(axles(k), 0);
  const wheel = roller(radius);
  const turning = spin(radius);
  const shell = hull(k, { bare: true });
  const body = (s: string) => {
    const go = s === 'move';
    const hit = s === 'fire';
    const n = go
      ? (t: number) => -Math.abs(Math.sin(t * 2 * Math.PI)) * 1.3
      : hit
        ? () => 0
        : (t: number) => swing(t, 0.3);
    const push = (f: number) => (hit ? ([0, -3, -4, -2.6, -1.4, -0.6, 0][f - 1] ?? 0) : 0);
    return [
      clip(go ? whipFast : whip, { at: place(left + 5, -8) }),
      art(crew(k.accent), {
        at: loop((t, f) => place(driverX + push(f) * 0.6, driverY + n((t + 0.9) % 1) * 1.4, 0, 0.95)),
      }),
      o.top?.(s),
      art(shell, { at: loop((t, f) => place(push(f), n(t) * 0.7)) }),
      axles(k).map(([x, y]) => (go ? clip(turning, { at: place(x, y) }) : art(wheel, { at: place(x, y) }))),
    ];
  };
  const whole = [
    put(mast(), left + 5, -8),
    put(crew(k.accent), driverX, driverY, 0, 0.95),
    o.still ?? [],
    hull(k, { bare: true }),
    axles(k).map(([x, y]) => put(wheel, x, y)),
  ];
  const hulk = [o.still ?? [], shell, axles(k).map(([x, y]) => put(wheel, x, y))];
  const gun = o.gun && {
    name: 'bazooka',
    at: [11, -10] as const,
    art: cannon(k),
    clip: sprite({ layers: [art(cannon(k)), point('shootPoint', ...o.gun.tip)] }),
    ...o.gun,
  };
  craft(o.state, {
    body,
    gun,
    whole,
    dead: o.dead,
    deadFrames: o.deadFrames,
    away: o.away,
    wreck: wreck(hulk, { gun: gun?.art, accent: k.accent }),
  });
}
symbol('scattertank_fire_823', {
  frames: 7,
  layers: [
    art(flash(1.2), { on: '1-4', at: (f) => place(0, 0, 0, [0.8, 1.3, 1, 0.6][f - 1], [1.2, 1.1, 0.8, 0.5][f - 1]) }),
  ],
});
endless('eyesarmy12AAAAAdriver_817', 61, glint);
symbol('head_side_815', { layers: [art(crew(SIGNAL)), clip('eyesarmy12AAAAAdriver_817')] });
tracked('scatter', {
  state: 'small_tank_states_808',
  dead: 'artilDie_845',
  deadFrames: 61,
  away: 'unit1teleportanimcopy3_864',
  gun: { tip: [34, 0], seen: [0, 0, 1, 1, null], rest: -12 },
});
symbol('headarmy1tankfire2AAAAAdrivercopydead_848', {
  layers: [art(head({ accent: SIGNAL, crest: 'band' }, { off: true }))],
});
symbol('headarmy1tankfire2AAAAAdrivercopy_858', {
  layers: [art(head({ accent: SIGNAL, crest: 'band' }, { sway: 14 }))],
});
const tower = coil(LAGOON);
tracked('tesla', {
  state: 'large_tank_states_1355',
  driver: [-18, -9],
  still: put(tower, 13, -9),
  top: (s: string) => [
    art(tower, { at: place(13, -9) }),
    clip(arcs, { at: place(13, -39, 0, s === 'fire' ? 1.5 : 1) }),
  ],
});
endless('blinkanimnew_1357', 70, (t) => (t < 0.1 ? path(oval(0, 0, 4), ARC[2], { a: 1 - t * 9 }) : []));
tracked('artillery', {
  state: 'artillery_states_1420',
  dead: 'rocketdie_1430',
  driver: [-14, -9],
  gun: { tip: [51, 0], seen: [0, 0, 0, 1, 0], rest: -24, at: [6, -15] },
});
symbol('headarmy1tank2fire_1442', { layers: [art(head({ accent: LANTERN, crest: 'band' }, { sway: 14 }))] });
symbol('headarmy1tank2_1449', { layers: [art(crew(LANTERN))] });

// ---------- unit type 22, the laser buggy ----------
{
  const parts = buggy(LAGOON);
  const k = TANKS.buggy;
  const wheel = roller(10);
  const turning = spin(10);
  const pilot = crew(LAGOON);
  const xs = [-19, 21];
  const body = (s: string) => {
    const go = s === 'move';
    const n = go ? (t: number) => swing(t, 1.5) : (t: number) => swing(t, 0.35);
    const at = (x = 0, y = 0, late = 0, sc = 1) =>
      loop((t) => place(x, y + n((t + late) % 1), go ? swing(t + late, 1.6) : 0, sc));
    return [
      clip(go ? whipFast : whip, { at: place(-25, -6) }),
      art(parts.back, { at: at() }),
      art(pilot, { at: at(-5, -6, 0.85, 0.9) }),
      art(parts.front, { at: at() }),
      xs.map((x) => (go ? clip(turning, { at: place(x, 10) }) : art(wheel, { at: place(x, 10) }))),
    ];
  };
  const whole = [
    put(mast(), -25, -6),
    parts.back,
    put(pilot, -5, -6, 0, 0.9),
    parts.front,
    xs.map((x) => put(wheel, x, 10)),
  ];
  craft('jeep_states_889', {
    body,
    whole,
    dead: 'jungleunits167_909',
    deadFrames: 61,
    away: 'unit1teleportanimcopy5_918',
    wreck: wreck([parts.back, parts.front, put(wheel, -19, 10)], { gun: cannon(k), accent: LAGOON, roll: wheel }),
    gun: {
      name: 'bazooka',
      at: [0, -33],
      art: put(cannon(k), 0, 0, 0, 0.84),
      clip: sprite({ layers: [art(put(cannon(k), 0, 0, 0, 0.84)), point('shootPoint', 26, -1)] }),
      seen: [1, 1, 1, 1, null],
    },
  });
}

// ---------- flying units: types 6, 7, 8, 9 and 18 ----------
const hover = (t: number, size = 1.6) => swing(t, size);
interface Heli {
  state: string;
  /** The symbol of the helicopter's turret. It is created from `turret`, unless `picture` is given. */
  clip: string;
  turret?: keyof typeof TURRETS;
  /** The turret's picture. Set if the symbol `clip` already exists, so that it isn't created again. */
  picture?: Picture;
  dead?: string;
  away?: string;
}
function heli(kind: keyof typeof COPTERS, o: Heli) {
  const k = COPTERS[kind];
  const p = copter(k);
  const wings = props(32, k.accent);
  const pilot = crew(k.accent);
  const body = (s: string) => {
    const lean = s === 'move' ? 7 : 0;
    const at = (x = 0, y = 0, late = 0, sc = 1) =>
      loop((t) => times(place(0, hover(t + late, 0.6), lean), place(x, y, 0, sc)));
    return [
      !k.pods && clip(tailProp, { at: times(place(0, 0, lean), place(-42, -20)) }),
      art(p.back, { at: at() }),
      art(pilot, { at: at(2, -6, -0.08, 0.86) }),
      art(p.front, { at: at() }),
      clip(wings, { at: times(place(0, 0, lean), place(-8, -31)) }),
      k.pods && clip(wings, { at: times(place(0, 0, lean), place(-8, -38, 0, 0.8)) }),
    ];
  };
  const rotorArt = put([rotor(), blade(), put(hub(k.accent), 0, 2)], -8, -31);
  const whole = [p.back, put(pilot, 2, -6, 0, 0.86), p.front, rotorArt];
  const picture = o.picture ?? turret(o.clip, o.turret ?? 'gatling', k.accent);
  craft(o.state, {
    body,
    whole,
    dead: o.dead,
    away: o.away,
    wreck: wreck([p.back, p.front], { gun: put([blade(), hub(k.accent)], 0, 0), accent: k.accent, tilt: 16 }),
    gun: { name: 'choppa', at: [12, 9], art: picture, clip: o.clip, seen: [0, 1, 1, 1, 0] },
  });
}
heli('gun', { state: 'helicopter_states_1388', clip: 'choppa_1389', turret: 'gatling', dead: 'chuptagundie_1396' });
symbol('headarmy1tank2dead_1399', { layers: [art(head({ accent: MOSS, crest: 'band' }, { off: true }))] });

{
  // unit type 7: the rocket ship
  const p = dart(SIGNAL);
  const pilot = crew(SIGNAL);
  const picture = turret('choppa_rockets_870', 'rockets', LANTERN);
  const small = put(picture, 0, 0, 0, 0.9);
  const body = (s: string) => {
    const go = s === 'move';
    const lean = go ? 5 : 0;
    const at = (x = 0, y = 0, late = 0, sc = 1) =>
      loop((t) => times(place(0, hover(t + late, 0.6), lean), place(x, y, 0, sc)));
    return [
      clip(jetFlame, { at: times(place(0, 0, lean), place(-33, 0, 90, go ? 1.3 : 0.8, go ? 1.5 : 0.7)) }),
      art(p.back, { at: at() }),
      art(pilot, { at: at(-4, -5, -0.08, 0.86) }),
      art(p.front, { at: at() }),
    ];
  };
  craft('rocketFighter_states_865', {
    body,
    whole: [p.back, put(pilot, -4, -5, 0, 0.86), p.front],
    dead: 'chuptarocketdie_880',
    deadFrames: 55,
    away: 'unit1teleportanimcopy4_888',
    wide: 2.2,
    wreck: wreck([p.back, p.front], { gun: picture, accent: SIGNAL, tilt: 13 }),
    gun: { name: 'choppa', at: [14, 9], art: picture, clip: 'choppa_rockets_870', seen: [0, 1, 1, 1, null] },
  });
  symbol('rocketship_rockets_879', { layers: [art(small), point('shootPoint', 18, 3)] });
}

{
  // unit type 9: the rocket helicopter
  const picture = TURRETS.rockets.draw(SIGNAL);
  heli('rocket', {
    state: 'rocket_choppa_states_1418',
    clip: sprite({
      frames: 2,
      labels: { fire: 2 },
      stops: [1],
      layers: [
        clip('rocketfighter_fire_872', { on: '2', at: place(20, 3) }),
        art(picture, { at: { 1: place(0, 0), 2: place(-2.4, 0) } }),
        point('shootPoint', 20, 3),
      ],
    }),
    picture,
  });
}
{
  // unit type 18: the transport, with a gunner in its door. The battle turns `gun` and `head`, and never hides them.
  const hullArt = ferry(LAGOON);
  const a = props(27, LAGOON);
  const gunner = crew(LAGOON);
  const gat = TURRETS.gatling.draw(LAGOON);
  symbol('bombchoppa_1502', { layers: [art(hullArt)] });
  symbol('headarmy1tank2_1519', { layers: [art(gunner)] });
  const rotors = (lean: number) =>
    each('-37 -31, 20 -27', (x, y) => clip(a, { at: times(place(0, 0, lean), place(x, y)) }));
  const body = (s: string) => {
    const lean = s === 'move' ? 5 : 0;
    return [clip('bombchoppa_1502', { at: loop((t) => place(0, hover(t, 0.5), lean)) }), rotors(lean)];
  };
  const top = each('-37 -31, 20 -27', (x, y) => put([rotor(27), blade(27), put(hub(LAGOON), 0, 2)], x, y));
  craft('bombChopter_states_1501', {
    body,
    whole: [hullArt, top, put(gunner, -3, 4, 0, 0.72)],
    dead: 'chuptagunbombdropdead_1508',
    deadFrames: 62,
    wide: 2.4,
    wreck: wreck(hullArt, { gun: put([blade(27), hub(LAGOON)]), accent: LAGOON, tilt: 9, size: 1.4 }),
    extra: [
      clip('headarmy1tank2_1519', { name: 'head', on: 'idle move fire aiming', at: place(-3, 4, 0, 0.72) }),
      clip(sprite({ layers: [art(put(gat, 0, 0, 0, 0.8)), point('shootPoint', 21, 2.4)] }), {
        name: 'gun',
        on: 'idle move fire aiming',
        at: place(3, 5),
      }),
    ],
  });
}

// ---------- unit type 25, the sound ship: a flying loudspeaker that blows itself up ----------
{
  const pot = speaker(SIGNAL);
  const shut = horn(SIGNAL);
  const open = horn(SIGNAL, 1);
  const hot = horn(SIGNAL, 1, 1);
  const ring = (r: number, a: number) => stroke(oval(0, 0, r, r * 1.5), LANTERN[1], 2.4, a);
  const wave = ring(9, 1);
  const grow = [0, 0.25, 0.55, 0.85, 1.08, 1.12, 1.04, 1, 1, 1].map((o) => horn(SIGNAL, o, o > 0.9 ? 1 : 0));
  symbol('soundblasternowcharged_1001', {
    frames: 10,
    layers: [
      art((f) => grow[f - 1]),
      art(wave, { on: '5-9', at: fall((t) => place(20 + t * 12, 0, 0, 0.6 + t * 0.9)), alpha: fall((t) => 1 - t) }),
    ],
  });
  symbol('soundblasterfiring_1006', {
    frames: 35,
    layers: [
      art(hot, { at: (f) => place(f < 30 ? (f % 2 ? -1 : 1) : 0, 0, 0, f < 5 ? 1 - f * 0.03 : f < 30 ? 1.14 : 1) }),
      [0, 6, 12, 18].map((d) =>
        art(wave, {
          on: `${3 + d}-${14 + d}`,
          at: fall((t) => place(20 + t * 46, 0, 0, 0.7 + t * 3)),
          alpha: fall((t) => 1 - t),
        }),
      ),
    ],
  });
  symbol('sonicblaster_1000', {
    frames: 3,
    labels: { open: 2, fire: 3 },
    layers: [
      art(shut, { on: '1' }),
      clip('soundblasternowcharged_1001', { on: 'open' }),
      clip('soundblasterfiring_1006', { on: 'fire' }),
    ],
  });
  const body = (s: string) => {
    const lean = s === 'move' ? 8 : 0;
    return [
      [-11, 5].map((x) =>
        clip(jetFlame, {
          at: loop((t) => times(place(0, 0, lean), place(x, 17 + hover(t, 0.8), 0, 0.75, s === 'move' ? 0.9 : 0.5))),
        }),
      ),
      art(pot, { at: loop((t) => place(0, hover(t, 0.8), lean)) }),
    ];
  };
  // The sound ship's death: three rings of sound, then its body and its horn break apart.
  symbol('fullsoundblasterdie_1009', {
    frames: 95,
    layers: [
      [0, 4, 8].map((d) =>
        art(wave, {
          on: `${1 + d}-${16 + d}`,
          at: fall((t) => place(0, 0, 0, 1 + t * 7, 0.7 + t * 4.6)),
          alpha: fall((t) => 1 - t),
        }),
      ),
      wreck(pot, { gun: open, helmet: false, tilt: -38, drop: 1, size: 1.5, low: 16, accent: SIGNAL }),
    ],
  });
  craft('sonicbommer_states_999', {
    body,
    whole: pot,
    foot: 32 - 16,
    dead: undefined,
    away: 'unit1teleportanimcopy8_1017',
    wide: 1.2,
    wreck: [clip('fullsoundblasterdie_1009')],
    deadFrames: 1,
    gun: { name: 'sonicboomer', at: [5, -1], art: shut, clip: 'sonicblaster_1000', seen: [1, 1, 1, 1, null] },
  });
}

// ---------- unit types 8 and 12 to 16, which players can't own: one picture for all states ----------
const plain = (figure: Picture, { foot = 20, loopArt }: { foot?: number; loopArt?: string } = {}) =>
  sprite({
    frames: 60,
    labels: LABELS,
    stops: [1],
    layers: [
      clip(
        loopArt ??
          sprite({
            frames: 24,
            layers: [
              art(figure, {
                at: loop((t) =>
                  times(
                    place(0, foot),
                    times(place(0, 0, swing(t, 0.5), 1, 1 + swing(t, 0.014, 0.2)), place(0, -foot)),
                  ),
                ),
              }),
            ],
          }),
        { on: 'idle move fire aiming' },
      ),
      clip(sprite({ frames: 60, stops: [60], layers: wreck(figure, { helmet: false, low: foot }) }), { on: 'die' }),
      art(figure, { on: 'teleport' }),
      clip(shocked(figure, { at: place(0, foot - 32) }), { on: 'shock' }),
    ],
  });
const cross = fuse(
  [
    {
      d: poly('-15 -22, -8 -22, -8 -16, -2 -16, -2 -9, -8 -9, -8 -3, -15 -3, -15 -9, -21 -9, -21 -16, -15 -16'),
      fill: SIGNAL[1],
    },
  ],
  0.8,
);
let gunDrone = '';
{
  // unit type 8: a drone that carries one man between two fans
  const pilot = crew(LAGOON);
  const fan = props(13, LAGOON);
  const pod = fuse([
    solid(rect(-30, -6, 18, 5, 2), LAGOON),
    solid(rect(12, -6, 18, 5, 2), LAGOON),
    solid(poly('-13 -7 3, 13 -7 3, 14 2 5, 6 14 4, -6 14 4, -14 2 5'), ENAMEL, 0.3, 0.7),
    path(rect(-3, -6.6, 6, 20), LAGOON[1]),
    solid(rect(6, 5, 14, 4, 1), GEAR),
    solid(rect(18, 3.6, 3, 7, 1), LAGOON),
  ]);
  const still = [put(pilot, 0, -5, 0, 0.86), pod, [-21, 21].map((x) => put([blade(13), hub(LAGOON)], x, -10))];
  gunDrone = plain(still, {
    foot: 16,
    loopArt: sprite({
      frames: 24,
      layers: [
        art([put(pilot, 0, -5, 0, 0.86), pod], { at: loop((t) => place(0, hover(t, 0.8))) }),
        [-21, 21].map((x) => clip(fan, { at: place(x, -12) })),
      ],
    }),
  });
}
/** How AllUnitsClip shows a type of unit. */
export interface UnitLook {
  /** The clip with a label for each state of the unit, such as `idle` and `move`. */
  states: string;
  /** The y of this clip. */
  y: number;
  /** The position and the size of the area where a click selects the unit. */
  area?: Matrix;
  /**
   * The point from which the battle measures the angle to the mouse pointer. It is close to the line of the barrel at
   * every angle, so shots pass close to the pointer.
   */
  aim?: Matrix;
  /** The y of the arrow above the unit, which shows that players can click it. */
  top?: number;
  /** Only for units whose jet pack can run out of fuel. */
  fuelBar?: Matrix;
}
/** The looks of some types of units, for the list of all types in units.ts. */
export const OTHERS = {
  DRONE1: { states: gunDrone, y: 0 },
  DRONE2: { states: 'rocket_choppa_states_1418', y: -4, aim: place(12, 9), top: -46 },
  NUKE: { states: plain(warhead(SIGNAL)), y: -4, top: -68 },
  MEDICTRUCK: { states: plain(truck(LAGOON, cross)), y: -4, top: -58 },
  AIRSTRIKE: { states: plain(plane(MOSS)), y: -4, top: -48 },
  AIRLIFT: { states: plain(balloon(LAGOON)), y: -4, top: -88 },
  MECHANIC: { states: plain(tow(LANTERN)), y: -4, top: -60 },
} satisfies Record<string, UnitLook>;

// The helicopter that lifts units out of the battle. The game hides its turret.
{
  const k = { accent: SIGNAL };
  const p = copter(k);
  symbol('redCross_chopper_3491', {
    layers: [
      clip(tailProp, { at: place(-42, -20) }),
      art(p.back),
      art(put(crew(SIGNAL), 2, -6, 0, 0.86)),
      art([p.front, path(oval(-3, 4, 7.8), ENAMEL[2], { line: INK, w: 1.4 }), put(cross, 2.75, 10.25, 0, 0.5)]),
      clip(props(32, SIGNAL), { at: place(-8, -31) }),
      clip('choppa_1389', { name: 'choppa', at: place(12, 9) }),
    ],
  });
}
