import { aimParts } from '../../../src/game/buildingDestructor/units/aimParts';
import { UnitConfig } from '../../../src/game/tables/UnitConfig';
import { radians } from '../matrix';
import {
  fuse,
  INK,
  type Items,
  limb,
  line,
  mix,
  move,
  type Outline,
  oval,
  type Picture,
  path,
  poly,
  put,
  type Ramp,
  rect,
  solid,
  stroke,
  tinge,
} from './draw';
import { drawGun, GUNS, type GunKind } from './guns';
import { type Crew, head } from './helmet';
import { ENAMEL, GEAR, LAGOON, LANTERN, MOSS, SIGNAL, WOOD } from './palette';

// Soldiers face right. Their soles are at y 32, and the centre of the body is at x 0. The game rotates the parts `gun`,
// `gunarm`, `backarm`, `head` and `guntube`.

export type SoldierKind =
  'rifle' | 'bazooka' | 'flamer' | 'jetpack' | 'grenade' | 'commando' | 'veteran' | 'spy' | 'molotov' | 'bomber';
interface Soldier extends Crew {
  /** What the soldier carries on his back. */
  pack: keyof typeof PACKS;
  gun: GunKind;
}
export const SOLDIERS: Readonly<Record<SoldierKind, Soldier>> = {
  rifle: { accent: SIGNAL, crest: 'band', pack: 'radio', gun: 'laser' },
  bazooka: { accent: MOSS, crest: 'ridge', pack: 'shells', gun: 'bazooka' },
  flamer: { accent: LANTERN, crest: 'hood', pack: 'tanks', gun: 'flamer' },
  jetpack: { accent: LAGOON, crest: 'fin', pack: 'jet', gun: 'carbine' },
  grenade: { accent: LAGOON, crest: 'knob', pack: 'coil', gun: 'lobber' },
  commando: { accent: MOSS, crest: 'bandana', pack: 'belt', gun: 'machine' },
  veteran: { accent: SIGNAL, crest: 'cap', pack: 'cape', gun: 'trident' },
  spy: { accent: GEAR, crest: 'hat', pack: 'coat', gun: 'umbrella' },
  molotov: { accent: WOOD, crest: 'scarf', pack: 'bottles', gun: 'bottle' },
  bomber: { accent: SIGNAL, crest: 'muffs', pack: 'radio', gun: 'crate' },
};
/** What soldiers carry on their backs. */
const PACKS = {
  radio: (accent) => [solid(rect(-15, 7, 9, 14, 2.5), GEAR), path(rect(-13.4, 10, 3, 3, 1), accent[1])],
  coil: (accent) => [
    solid(rect(-16, 6, 9, 16, 2), GEAR),
    ...[8, 12.4, 16.8].map((y) => solid(rect(-18, y, 11, 2.8, 1.2), accent)),
  ],
  belt: (accent) => [solid(rect(-16, 6, 10, 16, 2), accent), path(rect(-16, 12, 9, 3), accent[0])],
  cape: (accent) => [solid(poly('-6 5 2, 4 5 2, -4 20 2, -8 29 1, -13 26 1, -19 28 2, -12 10 4'), accent, 0.2, 0.6)],
  coat: () => [solid(poly('-8 6 2, 6 6 2, 9 20 2, 10 28 1, -14 29 2, -10 16 3'), GEAR, 0.2, 0.62)],
  bottles: () => [
    solid(rect(-15, 11, 9, 11, 2), WOOD),
    solid(poly('-14 12, -13 6 1, -11.6 6 1, -10.6 12'), MOSS),
    solid(poly('-10 12, -9 6 1, -7.6 6 1, -6.6 12'), MOSS),
  ],
  tanks: () => [
    solid(rect(-20, 3, 7.4, 20, 3.6), SIGNAL),
    path(rect(-20, 9, 7.4, 2.6), ENAMEL[1]),
    solid(rect(-13.5, 4, 7.4, 20, 3.6), SIGNAL),
    path(rect(-13.5, 10, 7.4, 2.6), ENAMEL[1]),
  ],
  shells: (accent) => [
    solid(rect(-15.5, 8, 8, 14, 2), GEAR),
    solid(poly('-15 9, -13.5 3.5 1, -12 9'), accent),
    solid(poly('-11.5 9, -10 3.5 1, -8.5 9'), accent),
  ],
  jet: (accent) => [put(jet({ accent }), -12.5, 12)],
} satisfies Record<string, (accent: Ramp) => Items>;

// The two parts of a leg. The hip is at 0, 0, and the sole at y 11.
const THIGH = poly('-3.4 -2, 3.4 -2, 3.2 6, -3.2 6');
const BOOT = poly('-3.8 4 1.5, 3.2 4 1.5, 6.8 7.6 2.5, 6.8 11 0.8, -3.8 11 0.8');
/** One leg of a figure from `body`. `bend` rotates it at the hip, in degrees; `lift` moves it up. */
function leg(x: number, bend: number, lift: number, ramp: Ramp) {
  const place = (d: Outline) => move(d, x, 21 - lift, bend);
  return [solid(place(THIGH), ramp), solid(place(BOOT), GEAR, 0.2, 0.75)];
}

/** The jet pack, a part of its own. The game tilts it around 0, 0. */
export const jet = ({ accent }: Pick<Soldier, 'accent'>): Picture =>
  fuse([
    solid(poly('-4 -5, -20 -15 1.5, -15 1 1.5, -3 5'), ENAMEL),
    path(poly('-13 -10.8, -9 -8.2, -8 3, -11 2'), accent[1]),
    solid(rect(-9.6, -12, 8, 20, 4), accent),
    solid(rect(-2, -11, 7, 20, 3.4), accent),
    path(rect(-9.6, -1, 14.6, 3), ENAMEL[1]),
    solid(poly('-8.4 7, -3 7, -1.6 12, -9.8 12'), GEAR),
    solid(poly('-0.6 8, 4 8, 5.4 13, -2 13'), GEAR),
  ]);

// ---------- parts of the soldier whose joints move (symbols/units-rig.ts) ----------
export const trousers = ({ accent, pack: kind }: Soldier): Ramp =>
  kind === 'coat' ? GEAR : [mix(accent[0], '#2a2648', 0.55), mix(accent[0], '#2a2648', 0.25), accent[0]];
/** A leg. The hip is at 0, 0. */
export const hip = (ramp: Ramp) => [solid(THIGH, ramp), solid(BOOT, GEAR, 0.2, 0.75)];
/** The leg on the far side, which is darker. */
export const farHip = (k: Soldier) => hip(tinge(trousers(k), INK, 0.35));
/**
 * The trunk with the pack on its back. `bare` leaves out the pack, for soldiers whose pack is a clip of its own.
 * `breath` (0 to 1) lifts the chest.
 */
export function torso({ accent, pack: kind }: Soldier, { bare = false, breath = 0 } = {}): Items {
  const coat = kind === 'coat';
  const plate = coat ? GEAR : ENAMEL;
  const y = -breath;
  return [
    ...(bare ? [] : PACKS[kind](accent)),
    solid(rect(-12, 5.5 + y, 17, 6, 3), GEAR), // the collar, which shows when the head moves back to aim high
    solid(poly(`-8.5 ${8 + y} 4, 7.5 ${8 + y} 4, 8.8 17 3, 6.6 23.5 2, -7 23.5 2, -9.2 17 3`), plate, 0.22, 0.62),
    path(rect(-8.4, 18.6, 16.2, 3), GEAR[0]),
    path(rect(0.6, 18, 4.4, 4.2, 1), coat ? SIGNAL[1] : accent[1]),
    kind === 'belt'
      ? path(poly(`-8 ${9 + y}, -4 ${8 + y}, 8 15.6, 8 18.4, 6 18.4`), LANTERN[1])
      : path(poly(`-1 ${9.5 + y}, 3 ${9.5 + y}, 6.6 17, 2.6 17`), coat ? ENAMEL[1] : accent[1]),
  ];
}

/**
 * A soldier without head, arms and gun. `step` is the position of the legs during a stride, from -1 to 1. `breath` (0
 * to 1) lifts the chest. `spread` moves the feet apart.
 */
export function body(soldier: Soldier, { step = 0, breath = 0, spread = 1.2 } = {}): Picture {
  const ramp = trousers(soldier);
  return fuse([
    ...PACKS[soldier.pack](soldier.accent),
    ...leg(4.6 + spread, -step * 30, Math.max(0, step) * 1.6, tinge(ramp, INK, 0.35)),
    ...leg(-5 - spread, step * 30, Math.max(0, -step) * 1.6, ramp),
    ...torso(soldier, { bare: true, breath }),
  ]);
}

/** The near arm with its shoulder plate, but without the hand, which is part of the gun. */
export const arm = (accent: Ramp) =>
  fuse([
    solid(limb('0 0, 4 3.4, 9 4.4', [6, 6, 5]), GEAR),
    solid(oval(-0.4, -0.6, 5, 4.8), ENAMEL, 0.35, 0.7),
    path(rect(-4, -1.4, 7.4, 2.4, 1), accent[1]),
  ]);
/** The arm on the far side. */
export const farArm = () => fuse([solid(limb('0 0, 5 4, 11 4', [6, 6, 5]), [GEAR[0], GEAR[0], GEAR[1]])]);
/** The tube from the pack of a soldier to his gun. */
export const tube = (accent: Ramp) => [
  stroke(line('0 0, -3 12 6 12, 12 12 14 6'), INK, 4.4),
  stroke(line('0 0, -3 12 6 12, 12 12 14 6'), accent[1], 2),
];

const at = (x = 0, y = 0, rotation = 0) => ({ x, y, rotation });
type Place = ReturnType<typeof at>;
/** The position and rotation of each part that the game rotates. */
interface Stance {
  gun?: Place;
  gunarm: Place;
  head: Place;
  backarm?: Place;
}
/** Returns the stance of a soldier who aims at `angle` degrees (-90: up, 90: down). */
function aimed(angle: number): Stance {
  const stance = { gun: at(), gunarm: at(), head: at(0, 9), backarm: at(3, 12) };
  aimParts(stance, radians(angle), UnitConfig.RIFLEMEN);
  return stance;
}

/**
 * Draws a whole soldier as a single picture. The poses "idle" and "move" are loops, in which `t` goes from 0 to 1. In
 * the pose "aim", the gun points at `angle` degrees (-90: up, 90: down).
 */
export function soldier(kind: SoldierKind, pose = 'idle', t = 0, angle = 0) {
  const k = SOLDIERS[kind];
  const gun = GUNS[k.gun];
  const wave = Math.sin(t * 2 * Math.PI);
  const hold = (part: Picture, { x, y, rotation }: Place) => put(part, x, y, rotation);
  const build = (p: Stance, b?: { step?: number; breath?: number; spread?: number }, h = {}) => [
    p.backarm && hold(farArm(), p.backarm),
    put(body(k, b)),
    !gun.under && hold(head(k, h), p.head),
    p.gun && hold(drawGun(gun, k.accent), p.gun),
    gun.under && hold(head(k, h), p.head),
    hold(arm(k.accent), p.gunarm),
  ];
  if (pose === 'aim') return build(aimed(angle), { spread: 1.8 });
  if (pose === 'move')
    return build(
      { gun: at(-4, 11 + Math.abs(wave), 14), gunarm: at(-6, 13, 8), head: at(-0.85, 9 + Math.abs(wave), 2) },
      { step: wave },
    );
  // An idle soldier holds his gun high, because the soles must be the lowest point of the picture. The game places the
  // lowest point on the ground.
  return build(
    {
      gun: at(-4.5, 11 - wave * 0.5, 13),
      gunarm: at(-6.3, 13 - wave * 0.5, 6),
      head: at(-0.85, 9 - wave * 0.8, wave * 1.5),
    },
    { breath: (wave + 1) * 0.4 },
    { sway: wave * 6 },
  );
}
