// The player's units. Each type has a state clip, with a label for each state of the unit, such as `idle` and `move`.
// AllUnitsClip has a frame for each type, which contains that clip. This file draws the soldiers, the files in vehicles/
// the vehicles, and units-shots.ts the shots.

import { UNIT_STATES } from '../../../src/game/general/labels';
import { UnitConfig, type UnitType } from '../../../src/game/tables/UnitConfig';
import {
  art,
  bump,
  clip,
  ease,
  group,
  type Layers,
  loop,
  point,
  type SymbolSpec,
  sprite,
  symbol,
  symbolOrSprite,
  wave,
  zone,
} from '../format';
import { closed, fuse, leaf, oval, path, poly, rect, solid } from '../kit/draw';
import { drawGun, GUNS } from '../kit/guns';
import { head } from '../kit/helmet';
import { DARK_GLASS, LANTERN, SIGNAL } from '../kit/palette';
import { arm, farArm, jet, SOLDIERS, type SoldierKind, soldier, tube } from '../kit/soldier';
import { cells, endless, holder } from '../makers';
import { type Matrix, place } from '../matrix';
import { glint, shocked, teleport, turning, visibleStates } from './units-common';
import {
  about,
  breathing,
  falling,
  type PieceOptions,
  pieces,
  puppet,
  run,
  running,
  type Stance,
  type Stride,
  stand,
} from './units-rig';
import { jetFlame } from './vehicles/common';
import './vehicles/tanks';
import './vehicles/buggy';
import './vehicles/helicopters';
import './vehicles/rocketShip';
import './vehicles/transport';
import './vehicles/soundShip';
import './vehicles/mech';
import { OTHERS } from './vehicles/others';
import './units-shots';

/**
 * Small movements of a resting soldier, which the battle plays now and then. u goes from 0 to 1. At both ends, the
 * soldier stands as before.
 */
const ACTS = {
  /** The soldier leans back, then peers ahead. */
  look: (u: number) => about(0, 32, bump(u, 0, 0.45) * -4 + bump(u, 0.5, 1) * 5, 1, 1 - bump(u, 0.42, 0.54) * 0.04),
  /** The soldier heaves the load on his back higher. */
  hitch: (u: number) =>
    about(
      0,
      32,
      bump(u, 0.3, 0.6) * 3,
      1 + bump(u, 0, 0.3) * 0.05 + bump(u, 0.58, 0.8) * 0.05,
      1 - bump(u, 0, 0.3) * 0.08 - bump(u, 0.58, 0.8) * 0.07,
      0,
      -bump(u, 0.27, 0.6) * 7,
    ),
  /** The soldier tries his jetpack. */
  float: (u: number) =>
    about(
      0,
      32,
      Math.sin(u * 4 * Math.PI) * 3,
      1 + bump(u, 0, 0.2) * 0.05,
      1 - bump(u, 0, 0.2) * 0.08 - bump(u, 0.86, 1) * 0.06,
      0,
      -bump(u, 0.16, 0.9) * 12,
    ),
};

interface Infantry {
  /** The name of the soldier's symbol, which has a label for each of his states, such as `idle` and `move`. */
  state: string;
  /** Symbol names of the soldier's animations. They are only set where the game looks for the symbol by its name. */
  idle?: string;
  fire?: string;
  dead?: string;
  away?: string;
  frames?: number;
  fireFrames?: number;
  deadFrames?: number;
  /** The name by which the battle finds the gun. */
  gunName?: string;
  /** The name by which the battle finds the head. */
  headName?: string;
  /** The symbol of the head, if it isn't a plain picture. */
  headClip?: string;
  /** True if a tube leads from the soldier's back to his gun. */
  hasTube?: boolean;
  /** The clip of the jetpack on the soldier's back. */
  jet?: string;
  /** The clip of the jetpack that flies off when the soldier dies. */
  loose?: string;
  act?: keyof typeof ACTS;
  walk?: Stride & { frames?: number };
}
/** Moves the clip of a standing soldier as `act` says. The battle plays the result now and then, while he rests. */
const resting = (standing: string, frames: number, act: keyof typeof ACTS): SymbolSpec =>
  frames === 1
    ? { layers: [clip(standing)] }
    : { frames, layers: [clip(standing, { at: (frame) => ACTS[act]((frame - 1) / (frames - 1)) })] };
/** A soldier who fires: the recoil pushes him back until frame 2 and is over on frame 8. */
const recoiling = (kind: SoldierKind, frames: number, options: PieceOptions): SymbolSpec => ({
  frames,
  layers: puppet(
    pieces(kind, options),
    (_t, frame) => {
      const push = Math.max(0, 1 - Math.abs(frame - 2.2) / (frame < 2.2 ? 1.2 : 6));
      return stand({ lean: -9 * push, dip: 1.4 * push, spread: 1.8 + push * 1.4, gun: -8 * push, nod: -6 * push });
    },
    { rest: true },
  ),
});
/**
 * Creates a soldier whose gun, arms and head are clips that the battle turns. Where these are hidden, the soldier's body
 * includes the same parts.
 */
function infantry(kind: SoldierKind, names: Infantry): string {
  const { state, frames = 48, fireFrames = 10, deadFrames = 60, gunName = 'gun', headName = 'head' } = names;
  const { headClip, hasTube, jet, loose, act = 'look', walk } = names;
  const look = SOLDIERS[kind];
  const gun = GUNS[look.gun];
  const still = soldier(kind, 'idle');
  const bare = !!jet;
  const [gunOn, headOn] = [visibleStates(state, gunName), visibleStates(state, headName)];
  /** Returns the parts that the soldier's body includes in a state, because their clips are hidden. */
  const bodyOn = (state: string) => ({ withHead: !headOn.includes(state), withGun: !gunOn.includes(state), bare });

  const standing = breathing(kind, { bare });
  const aiming = breathing(kind, { withHead: false, withGun: false, bare }, { spread: 1.8 });
  const idle = symbolOrSprite(names.idle, resting(standing, frames, act), [1, frames]);
  const fire = symbolOrSprite(names.fire, recoiling(kind, fireFrames, bodyOn('fire')), [fireFrames]);
  const dead = symbolOrSprite(names.dead, { frames: deadFrames, layers: falling(kind, { loose }) }, [deadFrames]);
  const away = teleport(names.away, still);

  const barrel = sprite({ layers: [art(drawGun(gun, look.accent)), point('shootPoint', ...gun.tip)] });
  const face = clip(headClip ?? sprite({ layers: [art(head(look))] }), {
    ...turning(state, headName),
    at: place(-0.85, 9),
  });
  // Soldiers have arms that turn with the aim if their gun is called "gun".
  const turnsArms = gunName === 'gun';
  return symbol(state, {
    frames: 60,
    labels: UNIT_STATES,
    layers: [
      jet && clip(jet, { name: 'jetpack', on: 'idle move fire aiming', at: place(-12.5, 12) }),
      turnsArms && art(farArm(), { ...turning(state, 'backarm'), at: place(3, 12) }),
      clip(idle, { name: 'unit', on: 'idle' }),
      clip(running(kind, bodyOn('move'), walk), { on: 'move' }),
      clip(fire, { on: 'fire' }),
      clip(aiming, { on: 'aiming' }),
      clip(dead, { on: 'die' }),
      clip(away, { on: 'teleport' }),
      clip(shocked(still), { on: 'shock' }),
      !gun.under && face,
      hasTube && art(tube(look.accent), { name: 'guntube', on: 'aiming', at: place(-9, 8) }),
      clip(barrel, { ...turning(state, gunName), at: place(...(gun.hold ?? [-3.5, 10])) }),
      gun.under && face,
      art(arm(look.accent), {
        ...(turnsArms ? turning(state, 'gunarm') : { on: gunOn.join(' ') }),
        at: place(-6.3, 12.5),
      }),
    ],
  });
}

// ---------- unit types 1 (rifle), 23 (jetpack) and 24 (flamer) ----------
endless('new_space_units_127_705', 61, glint);
symbol('new_space_units_196_703', { layers: [art(head(SOLDIERS.rifle)), clip('new_space_units_127_705')] });
symbol('new_space_units_130_736', { layers: [art(head(SOLDIERS.rifle, { off: true }))] });
symbol('new_space_units_131_742', { layers: [art(head(SOLDIERS.rifle, { sway: 12 }))] });
symbol('emptyClip_715', {});
infantry('rifle', {
  state: 'lazerguy_states_691',
  idle: 'armymanidlerifle_695',
  fire: 'armymanfirerifle_718',
  dead: 'armymanidlerifledead_733',
  away: 'unit1teleportanim_749',
  headClip: 'new_space_units_196_703',
  hasTube: true,
});

symbol('jetpack_921', {
  frames: 2,
  labels: { off: 1, on: 2 },
  layers: [
    clip(jetFlame, { on: 'on', at: place(-5.6, 11) }),
    clip(jetFlame, { on: 'on', at: place(1.6, 12) }),
    art(jet(SOLDIERS.jetpack)),
    point('smoke1', -5.6, 17),
    point('smoke2', 1.6, 18),
  ],
});
infantry('jetpack', {
  jet: 'jetpack_921',
  loose: sprite({
    layers: [
      clip(jetFlame, { at: place(-5.6, 11) }),
      clip(jetFlame, { at: place(1.6, 12) }),
      art(jet(SOLDIERS.jetpack)),
    ],
  }),
  state: 'jetpack_lazerguy_states_920',
  idle: 'jetpackman_idleboddy_926',
  act: 'float',
  fire: 'armymanfireriflecopy2_931',
  dead: 'armymanidlerifledeadcopy_932',
  deadFrames: 61,
  away: 'unit1teleportanimcopy6_940',
});
infantry('flamer', {
  state: 'firecannonguystates_945',
  idle: 'armymanidlerifle_firecannon_946',
  act: 'hitch',
  fire: 'armymanfirecannon_963',
  dead: 'armymanidlerifledeadcopy2_987',
  deadFrames: 61,
  away: 'unit1teleportanimcopy7_997',
  hasTube: true,
});

// ---------- unit type 2 (bazooka) ----------
infantry('bazooka', {
  state: 'bazooka_man_states_758',
  idle: 'armymanidle_761',
  frames: 54,
  act: 'hitch',
  fire: 'armymanfire_765',
  fireFrames: 11,
  dead: 'armymanidledead_768',
  away: 'unit1teleportanimcopy_783',
  gunName: 'bazooka',
  hasTube: true,
  walk: { frames: 18, size: 30 },
});
symbol('headarmy12dead_771', { layers: [art(head(SOLDIERS.bazooka, { off: true }))] });
symbol('headarmy12deadexpand_776', {
  layers: [art(head(SOLDIERS.bazooka, { off: true }), { at: place(0, 0, 0, 1.1, 0.92) })],
});

// ---------- unit types 3 (tesla grenades), 11 (commando), 17 (veteran) and 20 (fire bottles) ----------
infantry('grenade', {
  state: 'grenade_man_states_785',
  idle: 'armymangranadeidle_786',
  frames: 1,
  dead: 'armymanidlegranadedead_797',
  away: 'unit1teleportanimcopy2_806',
  gunName: 'bazooka',
});
infantry('commando', {
  state: 'commando_states_1452',
  idle: 'armymanidlecomando_1453',
  frames: 49,
  dead: 'armymanidlecomandodead_1462',
});
symbol('headarmy1commando_1472', { layers: [art(head(SOLDIERS.commando))] });
infantry('veteran', {
  state: 'general_states_1477',
  idle: 'badarmymanrifletank2specialforcesidlegoodieman_1479',
  frames: 1,
  dead: 'armymanidlespecialforcesdeadgoodieman_1486',
  walk: { frames: 18, size: 28 },
});
infantry('molotov', {
  state: 'molotov_guy_1552',
  idle: 'jungleunits97_1553',
  frames: 32,
  dead: 'jungleunits101_1659',
  gunName: 'bazooka',
  headName: 'head2',
});
symbol('jungleunits86_1619', {
  frames: 41,
  layers: [
    art(
      loop((t) => [
        path(leaf(0, 0, 13 + wave(t * 5) * 2, 6, -84 + wave(t * 3) * 12), SIGNAL[1]),
        path(leaf(0, 0, 8 + wave(t * 5), 3.4, -88 + wave(t * 3) * 12), LANTERN[2]),
      ]),
    ),
  ],
});
symbol('jungleunits102_1620', { frames: 41, layers: [art(loop(glint))] });
symbol('jungleunits87_1717', { layers: [art(head(SOLDIERS.molotov))] });
infantry('rifle', { state: 'rifleMan_states_1353' });

// ---------- unit types 19 (spy) and 21 (bomber), who have no parts that the battle turns ----------
symbol('jungleunits8_1533', { layers: [art(head(SOLDIERS.spy))] });
symbol('jungleunits134_1758', { layers: [art(head(SOLDIERS.bomber))] });
symbol('spottedBar_1528', {
  frames: 74,
  labels: { off: 1, on: 2 },
  layers: [
    art(fuse([solid(poly('-3.4 -60 2, 3.4 -60 2, 2 -44 1, -2 -44 1'), SIGNAL), solid(oval(0, -39.6, 2.8), SIGNAL)]), {
      on: 'on',
      at: (frame) => place(0, frame < 8 ? -Math.sin(((frame - 2) / 6) * Math.PI) * 6 : 0),
    }),
  ],
});
interface Agent {
  state: string;
  idle: string;
  dead: string;
  deadFrames: number;
  strike?: string;
  strikeLayers: Layers;
  hold?: Stance;
  walk: Stride & { frames: number };
  bar?: boolean;
}
function agent(kind: SoldierKind, { state, idle, dead, deadFrames, strike, strikeLayers, hold, walk, bar }: Agent) {
  const still = soldier(kind, 'idle');
  symbol(idle, { layers: [clip(breathing(kind, {}, hold))] });
  const blow = symbolOrSprite(strike, { frames: 10, layers: strikeLayers }, [10]);
  symbol(dead, { frames: deadFrames, layers: falling(kind) });
  const away = teleport(undefined, still);
  symbol(state, {
    frames: 66,
    labels: { ...UNIT_STATES, jump: 61 },
    layers: [
      clip(idle, { name: 'unit', on: 'idle aiming' }),
      clip(running(kind, {}, walk), { on: 'move' }),
      clip(blow, { on: 'fire' }),
      clip(dead, { on: 'die' }),
      clip(away, { on: 'teleport' }),
      clip(shocked(still), { on: 'shock' }),
      clip(
        sprite({
          frames: 12,
          layers: puppet(pieces(kind), (t) => ({ ...run(0.06 + wave(t) * 0.02, { size: 46, lean: 12 }) })),
        }),
        { on: 'jump' },
      ),
      bar && clip('spottedBar_1528', { name: 'spottedBar' }),
    ],
  });
}
/** Returns a value on a frame of a blow: it starts at `a`, draws back to `b`, strikes at `c` and returns to `a`. */
const hit = (frame: number, a: number, b: number, c: number) =>
  frame < 4
    ? a + (b - a) * ease.out((frame - 1) / 3)
    : frame < 6
      ? b + ((c - b) * (frame - 3)) / 2
      : c + (a - c) * ease.both((frame - 5) / 5);
agent('spy', {
  state: 'spy_states_1526',
  idle: 'armymanspyidle_1527',
  dead: 'armymanidlecomandodeadspy_1538',
  deadFrames: 60,
  strike: 'jungleunits12_1530',
  bar: true,
  walk: { frames: 12, size: 42, lean: 11 },
  strikeLayers: [
    puppet(pieces('spy'), (_t, frame) =>
      stand({ lean: hit(frame, 0, -9, 12), gun: hit(frame, 13, -130, 6), spread: hit(frame, 1.2, 1.6, 4) }),
    ),
    art(path(closed('14 -24, 44 -16 40 18, 36 -6 12 -16'), '#ffffff', { a: 0.8 }), { on: '5-6' }),
  ],
});
agent('bomber', {
  state: 'bomber_states_1720',
  idle: 'jungleunits147_1721',
  dead: 'jungleunits154_1745',
  deadFrames: 57,
  hold: { gun: 2, low: 5, lean: -3 },
  walk: { frames: 18, size: 26, lean: -4, gun: -4, low: 5 },
  strikeLayers: [
    puppet(pieces('bomber'), (_t, frame) =>
      stand({
        lean: hit(frame, -3, -14, 13),
        gun: hit(frame, 2, -24, 16),
        low: hit(frame, 5, -2, 6),
        spread: hit(frame, 1.2, 1.6, 3),
      }),
    ),
  ],
});
// ---------- AllUnitsClip: a frame for each unit type ----------

/** How AllUnitsClip shows a type of unit. */
interface UnitLook {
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
const figure = (states: string, look: Partial<UnitLook> = {}): UnitLook => ({ states, y: -16, ...look });
const vehicle = (states: string, look: Partial<UnitLook> = {}): UnitLook => ({
  states,
  y: 0,
  area: place(2, 2, 0, 1.8, 1.1),
  ...look,
});
/** The look of each type of unit, by the type's name in the battle's `UnitConfig`. */
const TYPES: Partial<Record<keyof typeof UnitConfig, UnitLook>> = {
  RIFLEMEN: figure('lazerguy_states_691', { aim: place(3, -5) }),
  BAZOOKAMEN: figure('bazooka_man_states_758', { aim: place(-8, -8) }),
  GRENADEMEN: figure('grenade_man_states_785', { aim: place(-3.5, -6), top: -48 }),
  SMALLTANK: vehicle('small_tank_states_808', { aim: place(11, -10) }),
  LARGETANK: vehicle('large_tank_states_1355', { top: -60 }),
  HELICOPTER1: vehicle('helicopter_states_1388', { aim: place(12, 12), top: -46 }),
  HELICOPTER2: vehicle('rocketFighter_states_865', { aim: place(14, 12) }),
  ARTILLERY: vehicle('artillery_states_1420', { aim: place(6, -15), top: -50 }),
  MACHINEGUNMEN: figure('commando_states_1452', { aim: place(3, -8) }),
  THEGENERAL: figure('general_states_1477', { aim: place(3, -8), top: -48 }),
  HELICOPTERB: vehicle('bombChopter_states_1501', { aim: place(3, 8), top: -46 }),
  SPYGIRL: figure('spy_states_1526'),
  MOLOTOVGUY: figure('molotov_guy_1552', { aim: place(0, -14) }),
  BOMBGUY: figure('bomber_states_1720'),
  JEEP: vehicle('jeep_states_889', { aim: place(-0.5, -34), top: -56 }),
  JETPACKMEN: figure('jetpack_lazerguy_states_920', { aim: place(3, -7), fuelBar: place(-33, 8) }),
  FIRECANNONGUY: figure('firecannonguystates_945', { aim: place(3, -7) }),
  SONICBOOMER: { states: 'sonicbommer_states_999', y: -11 },
  MECHSUIT: figure('mechsuit_states_1019', {
    y: -15,
    area: place(0, 0, 0, 1.7, 1.3),
    aim: place(-9, -19),
    top: -62,
    fuelBar: place(-42, 8),
  }),
  DRONE1: { states: OTHERS.drone, y: 0 },
  DRONE2: { states: 'rocket_choppa_states_1418', y: -4, aim: place(12, 9), top: -56 },
  NUKE: { states: OTHERS.warhead, y: -4, top: -68 },
  MEDICTRUCK: { states: OTHERS.medicTruck, y: -4, top: -58 },
  AIRSTRIKE: { states: OTHERS.bomber, y: -4, top: -48 },
  AIRLIFT: { states: OTHERS.balloon, y: -4, top: -88 },
  MECHANIC: { states: OTHERS.towTruck, y: -4, top: -60 },
};
/** The looks of all types, in the order of the frames that show them. */
const looks = UnitConfig.ALLUNITS.map((type) => {
  const name = Object.keys(UnitConfig).find((key) => UnitConfig[key as keyof typeof UnitConfig] === type);
  const look = TYPES[name as keyof typeof UnitConfig];
  if (!look) throw new Error(`The unit type ${name} has no entry in TYPES`);
  return look;
});
const states = () => looks.map((look, i) => clip(look.states, { name: 'unitState', on: i + 1, at: place(0, look.y) }));

// The arrow for aim and power. The battle turns it by the aim + 90 degrees, so it is drawn pointing up. Its filling
// grows upwards from its own origin.
const shaft = poly('-4.4 -26 1, -4.4 -62 1, -11 -62 1, 0 -80 1.5, 11 -62 1, 4.4 -62 1, 4.4 -26 1');
const inner = poly('-4.4 0 1, -4.4 -36 1, -11 -36 1, 0 -54 1.5, 11 -36 1, 4.4 -36 1, 4.4 0 1');
holder('TargetArrowClip', [
  art(path(shaft, DARK_GLASS, { a: 0.55, line: '#1c1433', w: 3 })),
  group([art([path(inner, LANTERN[1]), path(poly('0 -54 1.5, 11 -36 1, 4.4 -36, 4.4 0, 0 0'), LANTERN[0])])], {
    name: 'arrowPowerFill',
    at: place(0, -26),
  }),
]);
/** The arrow above a unit, which shows that players can click it. */
const pointer = fuse([solid(poly('-5 -16 1, 5 -16 1, 5 -7, 11 -7 1, 0 5 1.5, -11 -7 1, -5 -7'), LANTERN)]);
const bouncing = sprite({
  frames: 20,
  layers: [
    art(pointer, {
      at: loop((t) => {
        const height = Math.abs(wave(t / 2));
        return place(0, -height * 7, 0, 1 + Math.max(0, 0.12 - height * 0.3), 1);
      }),
    }),
  ],
});
holder('clickArrowContainer_754', clip(bouncing), { first: 'on' });
// The fuel bar of the two units that can fly for a while. Code scales the filling upwards from its foot.
const fuel = sprite({
  layers: [
    art(fuse([{ d: rect(-3, -27, 6, 28, 2), fill: DARK_GLASS }], 1.2)),
    art(path(rect(-1.8, -25.4, 3.6, 25), SIGNAL[2]), { name: 'fill' }),
  ],
});
symbol('AllUnitsClip', {
  frames: looks.length,
  cells: true,
  layers: [
    states(),
    clip(fuel, { name: 'fuelbar', ...cells(looks, ({ fuelBar }) => fuelBar) }),
    { ...zone('unitSelectArea', -20, -34, 40, 48), ...cells(looks, ({ area = place(0, 0) }) => area) },
    { ...point('aimPoint', 0, 0), ...cells(looks, ({ aim }) => aim) },
    clip('TargetArrowClip', { name: 'aimArrow' }),
    clip('clickArrowContainer_754', { name: 'clickArrow', ...cells(looks, ({ top = -44 }) => place(0, top)) }),
  ],
});
const frameOf = (type: UnitType): string => String(UnitConfig.ALLUNITS.indexOf(type) + 1);
// The unit in an airlift, or while it boards a transport. As in AllUnitsClip, the frame is the unit type.
symbol('airlift_unit_2601', { frames: looks.length, cells: true, layers: [states()] });
symbol('allUnitscopy_1352', {
  frames: looks.length,
  cells: true,
  layers: [
    states(),
    clip('jetpack_921', { name: 'jetpack', on: frameOf(UnitConfig.JETPACKMEN), at: place(-12.5, -4), alpha: 0 }),
    clip('sonicblaster_1000', { name: 'sonicboomer', on: frameOf(UnitConfig.SONICBOOMER), alpha: 0 }),
    clip('TargetArrowClip', { name: 'aimArrow' }),
  ],
});
