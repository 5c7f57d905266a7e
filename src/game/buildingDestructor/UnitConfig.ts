// biome-ignore-all format: each row of the tables is one line
import { define, type int } from '../../kernel/asc';

const [o, X, _] = [false, true, null];

/**
 * A type of ammunition: a row of the tables below. Compare types by identity, because several rows have equal values.
 * Columns of type null are unused.
 */
export type AmmoRow = readonly [
  frame: int, standardScale: number, bounces: boolean, firepower: number, fuseTime: int, rotatesToPath: boolean,
  isExplosive: boolean, displayPower: null, cost: null, startsFire: boolean, hasNoGravity: boolean, isZapper: boolean,
];

/** A type of unit: a row of the table below. Columns of type null are unused. */
export type UnitRow = readonly [
  name: string, description: null, cost: number, ammo: AmmoRow, reloadTime: int, isRapidFire: boolean, ammoScale: null,
  ammoPower: null, movementSpeed: number, hasFullMovement: boolean, health: number, maxHP: null, firepowerScale: number,
  bodyKind: int, canJump: boolean, usesAimArrow: boolean, fullRange: null, aimsAndMoves: boolean, shootsAndMoves: boolean,
  minRange: number, maxRange: number, bodyScale: number, canCarryTroops: null, isTripleShot: boolean,
  staysUpright: boolean, hasGravity: boolean, alwaysFacesForward: boolean,
];

/** The tables of the player's units and of all ammunition, and the indices of their columns. */
export class UnitConfig {
  // indices of the columns of `AmmoRow`
  static readonly AMMOFRAME = 0; // column with the frame of the `AllAmmo` clip that shows the shot, or 0 for no shot
  static readonly AMMOSTANDARDSCALE = 1; // column with the scale of the shot's picture; only for enemies
  static readonly AMMOBOUNCES = 2;
  static readonly AMMOFIREPOWER = 3;
  static readonly AMMOFUSETIME = 4; // column with the duration of the fuse in frames, or 0 for shots without a fuse
  static readonly AMMOROTATETOPATH = 5;
  static readonly AMMOEXPLOSIVE = 6;
  static readonly STARTFIRE = 9;
  static readonly NOAMMOGRAVITY = 10;
  static readonly ZAPPER = 11;

  // indices of the columns of `UnitRow`
  static readonly NAME = 0;
  static readonly COST = 2;
  static readonly UNITAMMO = 3;
  static readonly RELOADTIME = 4; // column with the time to reload, in frames
  static readonly RAPIDFIRE = 5;
  static readonly MOVEMENTSPEED = 8;
  static readonly FULLMOVEMENT = 9; // column that is true for units that fly
  static readonly HEALTH = 10;
  static readonly FIREPOWERSCALE = 12; // column with a factor for the speed of the unit's shots
  static readonly UNITFRAME = 13; // column with a code for the kind of unit, such as 4 for the small tank
  static readonly CANJUMP = 14;
  static readonly USEAIMARROW = 15;
  static readonly AIMANDMOVE = 17;
  static readonly SHOOTANDMOVE = 18;
  static readonly MINRANGE = 19; // column with the smallest angle of the barrel, in degrees; -90 is straight up
  static readonly MAXRANGE = 20; // column with the largest angle of the barrel, in degrees; 90 is straight down
  static readonly PHYSOBJSCALE = 21;
  static readonly TRIPLESHOT = 23;
  static readonly LOCKROTATE = 24;
  static readonly DOGRAVITY = 25;
  static readonly ALWAYSFACEFORWARD = 26;

  static readonly NONE:           AmmoRow = [0,  0,   o, 0,  0,  o, o, _, _, o, o, o];
  static readonly BULLETS:        AmmoRow = [1,  1,   o, 1,  0,  X, o, _, _, o, o, o];
  static readonly GRENADE:        AmmoRow = [2,  1,   o, 5,  0,  o, X, _, _, o, o, X];
  static readonly ROCKET:         AmmoRow = [9,  1,   o, 10, 0,  X, X, _, _, o, o, o];
  static readonly SHELL:          AmmoRow = [4,  1,   o, 8,  0,  X, X, _, _, o, o, o];
  static readonly NUKEAMMO:       AmmoRow = [0,  1,   o, 0,  0,  o, o, _, _, o, o, o];
  static readonly AIRSTRIKEAMMO:  AmmoRow = [0,  1,   o, 0,  0,  o, o, _, _, o, o, o];
  static readonly AIRLIFTAMMO:    AmmoRow = [0,  1,   o, 0,  0,  o, o, _, _, o, o, o];
  static readonly TIMEBOMB:       AmmoRow = [5,  1,   X, 15, 99, o, X, _, _, o, o, o];
  static readonly TESLA:          AmmoRow = [0,  1,   o, 1,  0,  o, o, _, _, o, o, o];
  static readonly MELEE:          AmmoRow = [0,  0,   o, 5,  0,  o, o, _, _, o, o, o];
  static readonly MOLOTOV:        AmmoRow = [6,  1,   o, 10, 0,  o, X, _, _, X, o, o];
  static readonly LAZER:          AmmoRow = [7,  1,   o, 2,  0,  X, o, _, _, o, X, o];
  static readonly LAZERBIG:       AmmoRow = [8,  1,   o, 5,  0,  X, o, _, _, o, X, o];
  static readonly FIREBOMB:       AmmoRow = [10, 1,   o, 5,  0,  o, X, _, _, X, o, o];
  static readonly SCATTERBALL:    AmmoRow = [11, 1,   o, 5,  0,  X, X, _, _, o, o, o];
  static readonly SONICBOOM:      AmmoRow = [11, 1,   o, 3,  0,  X, X, _, _, o, o, o];
  static readonly BADBULLET:      AmmoRow = [12, 1,   o, 1,  0,  o, o, _, _, o, o, o];
  static readonly BADBOMB:        AmmoRow = [13, 1,   o, 3,  0,  o, X, _, _, X, o, o];
  static readonly JUMPATTACK:     AmmoRow = [14, 1,   o, 1,  3,  o, o, _, _, o, X, o];
  static readonly BUGBOMB:        AmmoRow = [15, 1,   o, 5,  2,  o, X, _, _, X, o, o];
  static readonly BADSCATTERBOMB: AmmoRow = [13, 1.5, o, 2,  0,  o, X, _, _, X, o, o];

  static readonly RIFLEMEN:      UnitRow = ['Lazer',        _, 2500,  UnitConfig.LAZERBIG,      8,   o, _, _, 2,   o, 5,  _, 2,   1,  X, o, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly BAZOOKAMEN:    UnitRow = ['Bazooka',      _, 5000,  UnitConfig.SHELL,         10,  o, _, _, 1.5, o, 5,  _, 1.6, 2,  X, o, _, o, o, -90, 30, 1,   _, o, X, X, o];
  static readonly GRENADEMEN:    UnitRow = ['Grenade',      _, 5000,  UnitConfig.GRENADE,       15,  o, _, _, 2,   o, 5,  _, 1,   3,  X, X, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly SMALLTANK:     UnitRow = ['Tank',         _, 15000, UnitConfig.SCATTERBALL,   15,  o, _, _, 2,   o, 15, _, 1.8, 4,  X, o, _, X, X, -90, 0,  1.3, _, X, o, X, o];
  static readonly LARGETANK:     UnitRow = ['Tesla Tank',   _, 40000, UnitConfig.TESLA,         10,  o, _, _, 1.7, o, 50, _, 1.8, 5,  X, o, _, X, X, -90, 0,  1.3, _, o, o, X, o];
  static readonly HELICOPTER1:   UnitRow = ['Heli-G',       _, 25000, UnitConfig.BULLETS,       5,   X, _, _, 1.7, X, 25, _, 2.2, 6,  o, o, _, X, X, -20, 30, 1.3, _, o, X, o, o];
  static readonly HELICOPTER2:   UnitRow = ['Heli-R',       _, 25000, UnitConfig.ROCKET,        10,  X, _, _, 1.7, X, 7,  _, 1.8, 7,  o, o, _, X, X, -15, 20, 1.3, _, o, X, o, o];
  static readonly DRONE1:        UnitRow = ['Gun Drone',    _, 5000,  UnitConfig.BULLETS,       5,   X, _, _, 3,   X, 10, _, 2,   8,  o, o, _, X, X, -45, 45, 1,   _, o, X, X, o];
  static readonly DRONE2:        UnitRow = ['Rocket Drone', _, 10000, UnitConfig.ROCKET,        15,  X, _, _, 3,   X, 10, _, 1.6, 9,  o, o, _, X, X, -45, 45, 1,   _, o, X, X, o];
  static readonly ARTILLERY:     UnitRow = ['Artillery',    _, 30000, UnitConfig.ROCKET,        10,  o, _, _, 1.7, o, 15, _, 2,   11, X, o, _, o, o, -65, 0,  1.3, _, o, o, X, o];
  static readonly MACHINEGUNMEN: UnitRow = ['Commando',     _, 10000, UnitConfig.BULLETS,       5,   X, _, _, 2,   o, 10, _, 2,   12, X, o, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly NUKE:          UnitRow = ['Nuke',         _, 50000, UnitConfig.NUKEAMMO,      0,   o, _, _, 0,   o, 0,  _, 0,   0,  o, o, _, o, o, 0,   0,  1,   _, o, X, X, o];
  static readonly MEDICTRUCK:    UnitRow = ['Medic',        _, 1000,  UnitConfig.NONE,          0,   o, _, _, 1.5, o, 10, _, 1,   10, o, o, _, o, o, 0,   0,  1,   _, o, X, X, o];
  static readonly AIRSTRIKE:     UnitRow = ['Airstike',     _, 2500,  UnitConfig.AIRSTRIKEAMMO, 0,   o, _, _, 0,   o, 0,  _, 0,   0,  o, o, _, o, o, 0,   0,  1,   _, o, X, X, o];
  static readonly AIRLIFT:       UnitRow = ['Airlift',      _, 10000, UnitConfig.AIRLIFTAMMO,   0,   o, _, _, 0,   o, 0,  _, 0,   0,  o, o, _, o, o, 0,   0,  1,   _, o, X, X, o];
  static readonly MECHANIC:      UnitRow = ['Mechanic',     _, 2500,  UnitConfig.NONE,          0,   o, _, _, 1.5, o, 10, _, 1,   10, o, o, _, o, o, 0,   0,  1,   _, o, X, X, o];
  static readonly THEGENERAL:    UnitRow = ['Veteran',      _, 20000, UnitConfig.BULLETS,       3,   X, _, _, 2,   o, 15, _, 2,   17, X, o, _, X, X, -90, 90, 1,   _, X, X, X, o];
  static readonly HELICOPTERB:   UnitRow = ['Heli-T',       _, 60000, UnitConfig.BULLETS,       5,   X, _, _, 1.7, X, 25, _, 2,   18, o, o, _, X, X, -60, 60, 1.3, _, o, X, o, o];
  static readonly SPYGIRL:       UnitRow = ['Spy',          _, 10000, UnitConfig.MELEE,         15,  o, _, _, 2,   o, 5,  _, 0,   19, X, o, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly MOLOTOVGUY:    UnitRow = ['Molotov',      _, 8000,  UnitConfig.MOLOTOV,       15,  o, _, _, 2,   o, 5,  _, 1,   20, X, X, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly BOMBGUY:       UnitRow = ['Bomber',       _, 12000, UnitConfig.TIMEBOMB,      15,  o, _, _, 2,   o, 5,  _, 0,   21, X, o, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly JEEP:          UnitRow = ['Jeep',         _, 7500,  UnitConfig.LAZERBIG,      10,  X, _, _, 3,   o, 10, _, 2,   22, X, o, _, X, X, -90, 10, 1.3, _, o, o, X, o];
  static readonly JETPACKMEN:    UnitRow = ['Lazer',        _, 5000,  UnitConfig.LAZER,         5,   X, _, _, 2,   X, 5,  _, 2,   1,  X, o, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly FIRECANNONGUY: UnitRow = ['Fire Cannon',  _, 5000,  UnitConfig.FIREBOMB,      15,  o, _, _, 2,   o, 5,  _, 1,   20, X, o, _, X, X, -90, 90, 1,   _, o, X, X, o];
  static readonly SONICBOOMER:   UnitRow = ['Heli-R',       _, 1500,  UnitConfig.SONICBOOM,     720, o, _, _, 0.5, X, 5,  _, 1.8, 7,  o, o, _, X, X, -15, 20, 1,   _, o, X, o, o];
  static readonly MECHSUIT:      UnitRow = ['Mech',         _, 30000, UnitConfig.LAZERBIG,      5,   X, _, _, 1.2, X, 20, _, 2,   19, X, o, _, X, X, -90, 90, 1.1, _, o, X, X, X];
  static readonly NEPALMSTRIKE:  UnitRow = ['Airstike',     _, 5000,  UnitConfig.AIRSTRIKEAMMO, 0,   o, _, _, 0,   o, 0,  _, 0,   0,  o, o, _, o, o, 0,   0,  1,   _, o, X, X, o];

  /** The types of units, indexed by type id - 1. `NEPALMSTRIKE` isn't in the list, because it has no id. */
  static readonly ALLUNITS: readonly UnitRow[] = [
    UnitConfig.RIFLEMEN, UnitConfig.BAZOOKAMEN, UnitConfig.GRENADEMEN, UnitConfig.SMALLTANK, UnitConfig.LARGETANK,
    UnitConfig.HELICOPTER1, UnitConfig.HELICOPTER2, UnitConfig.DRONE1, UnitConfig.DRONE2, UnitConfig.ARTILLERY,
    UnitConfig.MACHINEGUNMEN, UnitConfig.NUKE, UnitConfig.MEDICTRUCK, UnitConfig.AIRSTRIKE, UnitConfig.AIRLIFT,
    UnitConfig.MECHANIC, UnitConfig.THEGENERAL, UnitConfig.HELICOPTERB, UnitConfig.SPYGIRL, UnitConfig.MOLOTOVGUY,
    UnitConfig.BOMBGUY, UnitConfig.JEEP, UnitConfig.JETPACKMEN, UnitConfig.FIRECANNONGUY, UnitConfig.SONICBOOMER,
    UnitConfig.MECHSUIT,
  ];
  /** The icon's label for each type, indexed by type id - 1. '' stands for the icon's first frame. */
  static readonly UNITLABELS: readonly string[] = [
    'standardlazer', 'bazooka', 'teslaGranade', 'ScatterTank', '', '', 'R-wing', '', '', '', '', '', '',
    '', '', '', '', '', '', '', '', 'lazerbuggy', 'jetpack', 'flamer', 'soundblaster', 'mech',
  ];
  static {
    define(this, 'com.brindlewick.buildingDestructor::UnitConfig');
  }
}
