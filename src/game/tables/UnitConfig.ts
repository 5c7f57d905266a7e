import type { Clips } from 'film-clips';
import { define, type int } from '../../kernel/asc';
import type { SoundId } from '../general/labels';
import { defaultNames, girlNames } from './unitNames';

/** A type of ammunition. */
export interface AmmoType {
  /**
   * What a unit does with this ammunition: it fires shots, strikes enemies just ahead, paralyses the nearest enemy by
   * lightning, or blows itself up.
   */
  readonly attack: 'none' | 'shot' | 'blow' | 'lightning' | 'selfDestruct';
  /** The damage of a hit. It also sets the radius of an explosion. */
  readonly power: number;
  readonly isExplosive: boolean;
  /** The price of one attack by a unit. `results.levelAmmoCost` is their sum. All ammunition is free at present. */
  readonly cost: int;

  // only for shots
  /** The frame of the `AllAmmo` clip that shows the shot. */
  readonly frame: int;
  /** The scale of the shot's picture if an enemy fires it. */
  readonly scale: number;
  /** The sound of the shot if one of the player's units fires it. */
  readonly sound: SoundId | null;
  /** True if the shot's explosion sets fire to blocks and objects instead of damaging them. */
  readonly startsFire: boolean;
  /** True if the shot strikes everything around it by lightning when it ends. */
  readonly isZapper: boolean;
  /** The duration of the fuse in frames; 0: no fuse. */
  readonly fuseTime: int;
  /** True if the shot bounces off everything without doing damage, until its fuse ends. */
  readonly bounces: boolean;
  /** False if the shot flies straight ahead. */
  readonly hasGravity: boolean;
  /** True if the shot's picture points in the direction of its flight. */
  readonly pointsAhead: boolean;
  readonly spins: boolean;
  /** True if the shot's body is round, so that it rolls. */
  readonly isRound: boolean;
}

/** A type of the player's units. */
export interface UnitType {
  readonly name: string;
  readonly cost: number;
  /** The label or frame number of the unit's icon. */
  readonly icon: NonNullable<Clips['uniticons_2637']['currentLabel']> | int;
  /** The names from which a new unit gets its own. The last one is never chosen. */
  readonly names: readonly string[];
  /** True if the unit can be promoted. */
  readonly hasRanks: boolean;
  /** The health of a unit of the lowest rank. */
  readonly health: number;

  readonly ammo: AmmoType;
  /** The time to reload, in frames. */
  readonly reloadTime: int;
  /** True if the unit fires as long as the button is held. */
  readonly isRapidFire: boolean;
  /** True if the unit fires three shots at once. */
  readonly isTripleShot: boolean;
  /** A factor for the speed of the unit's shots. */
  readonly shotSpeed: number;
  /** True if the unit can aim and fire while it moves. */
  readonly firesOnTheMove: boolean;
  /**
   * The smallest and the largest angle at which the unit can aim, in degrees: -90 is straight up, 90 straight down. Null:
   * no limits.
   */
  readonly aimRange: readonly [number, number] | null;
  /** True if an arrow at the unit shows its aim. */
  readonly hasAimArrow: boolean;

  /** A factor for the unit's speed. */
  readonly speed: number;
  readonly flies: boolean;
  /** True if the unit flies and keeps its height, false if it falls whenever its jet pack is off. */
  readonly hovers: boolean;
  /** A factor for the speed at which the unit jumps off. Units that fly never jump. */
  readonly jumpSpeed: number;
  /** A jump gets higher for up to this many frames while the key is held. */
  readonly jumpTime: int;
  /** The size of the unit's body, where 1 is a soldier. */
  readonly bodyScale: number;
  /** Pixels from the unit's centre down to its feet or wheels. The unit finds the ground just below them. */
  readonly feetY: number;
  /** False if the unit leans with the slope of the ground. */
  readonly staysUpright: boolean;
  /** True if the unit faces the direction in which it moves, and not the pointer. */
  readonly facesAhead: boolean;
  /** True if smoke rises from the unit when it is badly damaged. */
  readonly smokes: boolean;

  /** True if the unit can carry another one. */
  readonly isTransport: boolean;
  /** True for a walking machine that fights with its fists. */
  readonly isMech: boolean;
  /** True if enemies ignore the unit until one of them spots it. */
  readonly isSpy: boolean;
}

const NO_AMMO: AmmoType = {
  attack: 'none',
  power: 0,
  isExplosive: false,
  cost: 0,
  frame: 0,
  scale: 1,
  sound: null,
  startsFire: false,
  isZapper: false,
  fuseTime: 0,
  bounces: false,
  hasGravity: true,
  pointsAhead: false,
  spins: false,
  isRound: true,
};
type Special<Type, Required extends keyof Type> = Pick<Type, Required> & Partial<Type>;
const shot = (type: Special<AmmoType, 'frame' | 'power'>): AmmoType => ({ ...NO_AMMO, attack: 'shot', ...type });

/** A soldier without a weapon. All types of units have his properties, except for those that they state. */
const SOLDIER: UnitType = {
  name: '',
  cost: 0,
  icon: 1,
  names: defaultNames,
  hasRanks: true,
  health: 5,
  ammo: NO_AMMO,
  reloadTime: 15,
  isRapidFire: false,
  isTripleShot: false,
  shotSpeed: 1,
  firesOnTheMove: true,
  aimRange: null,
  hasAimArrow: false,
  speed: 2,
  flies: false,
  hovers: false,
  jumpSpeed: 1,
  jumpTime: 8,
  bodyScale: 1,
  feetY: 17.6,
  staysUpright: true,
  facesAhead: false,
  smokes: false,
  isTransport: false,
  isMech: false,
  isSpy: false,
};
type SpecialUnit = Special<UnitType, 'name' | 'cost' | 'ammo'>;
const soldier = (type: SpecialUnit): UnitType => ({ ...SOLDIER, ...type });
const vehicle = (type: SpecialUnit): UnitType =>
  soldier({ bodyScale: 1.3, feetY: 21.6, staysUpright: false, smokes: true, ...type });
const aircraft = (type: SpecialUnit): UnitType =>
  soldier({
    flies: true,
    hovers: true,
    speed: 1.7,
    bodyScale: 1.3,
    feetY: 21.6,
    isRapidFire: true,
    smokes: true,
    ...type,
  });
const drone = (type: SpecialUnit): UnitType =>
  soldier({ flies: true, speed: 3, health: 10, isRapidFire: true, smokes: true, ...type });
/** Returns a type that isn't a unit, but something else that players can buy, such as an air strike. */
const service = (name: string, cost: number, ammo: AmmoType): UnitType =>
  soldier({ name, cost, ammo, health: 0, speed: 0 });

/** The types of the player's units, and of all ammunition. */
export class UnitConfig {
  static readonly NONE = NO_AMMO;
  static readonly BULLETS = shot({ frame: 1, power: 1, pointsAhead: true, sound: 'genshootsound' });
  static readonly GRENADE = shot({ frame: 2, power: 5, isExplosive: true, isZapper: true });
  static readonly ROCKET = shot({ frame: 9, power: 10, isExplosive: true, pointsAhead: true, sound: 'missilesound' });
  static readonly SHELL = shot({ frame: 4, power: 8, isExplosive: true, pointsAhead: true, sound: 'genshootsound' });
  /** The rockets of a napalm strike. */
  static readonly NAPALM: AmmoType = { ...this.ROCKET, startsFire: true };
  static readonly NUKEAMMO: AmmoType = { ...NO_AMMO };
  static readonly AIRSTRIKEAMMO: AmmoType = { ...NO_AMMO };
  static readonly AIRLIFTAMMO: AmmoType = { ...NO_AMMO };
  static readonly TIMEBOMB = shot({
    frame: 5,
    power: 15,
    isExplosive: true,
    fuseTime: 99,
    bounces: true,
    spins: true,
    isRound: false,
  });
  static readonly TESLA: AmmoType = { ...NO_AMMO, attack: 'lightning', power: 1 };
  static readonly MELEE: AmmoType = { ...NO_AMMO, attack: 'blow', power: 5 };
  static readonly MOLOTOV = shot({ frame: 6, power: 10, isExplosive: true, startsFire: true, spins: true });
  static readonly LAZER = shot({ frame: 7, power: 2, hasGravity: false, pointsAhead: true, sound: 'laserfire' });
  static readonly LAZERBIG: AmmoType = { ...this.LAZER, frame: 8, power: 5 };
  static readonly FIREBOMB: AmmoType = { ...this.MOLOTOV, frame: 10, power: 5, sound: 'popsound' };
  static readonly SCATTERBALL: AmmoType = { ...this.SHELL, frame: 11, power: 5 };
  static readonly SONICBOOM: AmmoType = { ...NO_AMMO, attack: 'selfDestruct', power: 10, isExplosive: true };
  // the ammunition of enemies
  static readonly BADBULLET = shot({ frame: 12, power: 1 });
  static readonly BADBOMB = shot({ frame: 13, power: 3, isExplosive: true });
  static readonly JUMPATTACK = shot({ frame: 14, power: 1, fuseTime: 3, spins: true });
  static readonly BADSCATTERBOMB = shot({ frame: 13, power: 2, scale: 1.5, isExplosive: true });
  static readonly HOMINGBOMB = shot({ frame: 15, power: 2, isExplosive: true });

  static readonly RIFLEMEN = soldier({
    name: 'Lazer',
    icon: 'standardlazer',
    cost: 2500,
    ammo: this.LAZERBIG,
    reloadTime: 8,
    shotSpeed: 2,
  });
  static readonly BAZOOKAMEN = soldier({
    name: 'Bazooka',
    icon: 'bazooka',
    cost: 5000,
    ammo: this.SHELL,
    reloadTime: 10,
    shotSpeed: 1.6,
    firesOnTheMove: false,
    aimRange: [-90, 30],
    speed: 1.5,
  });
  static readonly GRENADEMEN = soldier({
    name: 'Grenade',
    icon: 'teslaGranade',
    cost: 5000,
    ammo: this.GRENADE,
    aimRange: [-90, 90],
    hasAimArrow: true,
  });
  static readonly SMALLTANK = vehicle({
    name: 'Tank',
    icon: 'ScatterTank',
    cost: 15000,
    health: 15,
    ammo: this.SCATTERBALL,
    isTripleShot: true,
    shotSpeed: 1.8,
    aimRange: [-90, 0],
    jumpSpeed: 0.8,
    jumpTime: 5,
  });
  static readonly LARGETANK = vehicle({
    name: 'Tesla Tank',
    cost: 40000,
    health: 50,
    ammo: this.TESLA,
    reloadTime: 10,
    speed: 1.7,
  });
  static readonly HELICOPTER1 = aircraft({
    name: 'Heli-G',
    cost: 25000,
    health: 25,
    ammo: this.BULLETS,
    reloadTime: 5,
    shotSpeed: 2.2,
    aimRange: [-20, 30],
  });
  static readonly HELICOPTER2 = aircraft({
    name: 'Heli-R',
    icon: 'R-wing',
    cost: 25000,
    health: 7,
    ammo: this.ROCKET,
    reloadTime: 10,
    shotSpeed: 1.8,
    aimRange: [-15, 20],
    feetY: 20.95,
  });
  static readonly DRONE1 = drone({
    name: 'Gun Drone',
    cost: 5000,
    ammo: this.BULLETS,
    reloadTime: 5,
    shotSpeed: 2,
    feetY: 15.6,
  });
  static readonly DRONE2 = drone({
    name: 'Rocket Drone',
    cost: 10000,
    ammo: this.ROCKET,
    shotSpeed: 1.6,
    aimRange: [-45, 45],
  });
  static readonly ARTILLERY = vehicle({
    name: 'Artillery',
    cost: 30000,
    health: 15,
    ammo: this.ROCKET,
    reloadTime: 10,
    shotSpeed: 2,
    firesOnTheMove: false,
    aimRange: [-65, 0],
    speed: 1.7,
  });
  static readonly MACHINEGUNMEN = soldier({
    name: 'Commando',
    cost: 10000,
    health: 10,
    ammo: this.BULLETS,
    reloadTime: 5,
    isRapidFire: true,
    shotSpeed: 2,
    feetY: 21.2,
  });
  static readonly NUKE = service('Nuke', 50000, this.NUKEAMMO);
  static readonly MEDICTRUCK = service('Medic', 1000, this.NONE);
  static readonly AIRSTRIKE = service('Airstike', 2500, this.AIRSTRIKEAMMO);
  static readonly AIRLIFT = service('Airlift', 10000, this.AIRLIFTAMMO);
  static readonly MECHANIC = service('Mechanic', 2500, this.NONE);
  static readonly THEGENERAL = soldier({
    name: 'Veteran',
    cost: 20000,
    health: 15,
    ammo: this.BULLETS,
    reloadTime: 3,
    isRapidFire: true,
    isTripleShot: true,
    shotSpeed: 2,
  });
  static readonly HELICOPTERB = aircraft({
    name: 'Heli-T',
    cost: 60000,
    health: 25,
    ammo: this.BULLETS,
    reloadTime: 5,
    shotSpeed: 2,
    isTransport: true,
  });
  static readonly SPYGIRL = soldier({
    name: 'Spy',
    names: girlNames,
    cost: 10000,
    ammo: this.MELEE,
    jumpSpeed: 1.1,
    isSpy: true,
  });
  static readonly MOLOTOVGUY = soldier({
    name: 'Molotov',
    cost: 8000,
    ammo: this.MOLOTOV,
    aimRange: [-90, 90],
    hasAimArrow: true,
  });
  static readonly BOMBGUY = soldier({ name: 'Bomber', cost: 12000, ammo: this.TIMEBOMB, shotSpeed: 0 });
  static readonly JEEP = vehicle({
    name: 'Jeep',
    icon: 'lazerbuggy',
    cost: 7500,
    health: 10,
    ammo: this.LAZERBIG,
    reloadTime: 10,
    isRapidFire: true,
    shotSpeed: 2,
    aimRange: [-90, 10],
    speed: 3,
    jumpSpeed: 0.85,
    feetY: 21.5,
    smokes: false,
  });
  static readonly JETPACKMEN = soldier({
    name: 'Lazer',
    icon: 'jetpack',
    cost: 5000,
    ammo: this.LAZER,
    reloadTime: 5,
    isRapidFire: true,
    shotSpeed: 2,
    flies: true,
  });
  static readonly FIRECANNONGUY = soldier({ name: 'Fire Cannon', icon: 'flamer', cost: 5000, ammo: this.FIREBOMB });
  static readonly SONICBOOMER = aircraft({
    name: 'Heli-R',
    icon: 'soundblaster',
    hasRanks: false,
    cost: 1500,
    ammo: this.SONICBOOM,
    reloadTime: 720,
    isRapidFire: false,
    speed: 0.5,
    bodyScale: 1,
    feetY: 16.25,
  });
  static readonly MECHSUIT = soldier({
    name: 'Mech',
    icon: 'mech',
    cost: 30000,
    health: 20,
    ammo: this.LAZERBIG,
    reloadTime: 5,
    isRapidFire: true,
    shotSpeed: 2,
    speed: 1.2,
    flies: true,
    bodyScale: 1.1,
    feetY: 18.6,
    facesAhead: true,
    isMech: true,
  });
  static readonly NEPALMSTRIKE = service('Airstike', 5000, this.AIRSTRIKEAMMO);

  /** The types of units, indexed by type id - 1. `NEPALMSTRIKE` isn't in the list, because it has no id. */
  static readonly ALLUNITS: readonly UnitType[] = [
    this.RIFLEMEN,
    this.BAZOOKAMEN,
    this.GRENADEMEN,
    this.SMALLTANK,
    this.LARGETANK,
    this.HELICOPTER1,
    this.HELICOPTER2,
    this.DRONE1,
    this.DRONE2,
    this.ARTILLERY,
    this.MACHINEGUNMEN,
    this.NUKE,
    this.MEDICTRUCK,
    this.AIRSTRIKE,
    this.AIRLIFT,
    this.MECHANIC,
    this.THEGENERAL,
    this.HELICOPTERB,
    this.SPYGIRL,
    this.MOLOTOVGUY,
    this.BOMBGUY,
    this.JEEP,
    this.JETPACKMEN,
    this.FIRECANNONGUY,
    this.SONICBOOMER,
    this.MECHSUIT,
  ];
  static {
    define(this, 'com.brindlewick.buildingDestructor::UnitConfig');
  }
}
