import { define, type int } from '../../kernel/asc';
import { type SoundId, WAKING } from '../general/labels';
import type { Box } from '../general/place';
import { type AmmoType, UnitConfig } from './UnitConfig';

/** The corners of a shape in pixels from the object's centre: x0, y0, x1, y1 … */
type Outline = readonly number[];

/** A type of level object that isn't a block. */
export interface ObjectType {
  /** A hostage is like a civilian, but needn't be rescued, and counts as a VIP if they die. No level has any. */
  readonly class: 'baddie' | 'civilian' | 'hostage' | 'explosive' | 'collectible' | 'dummy';
  /** The health at the start. */
  readonly health: number;
  /** The number of gems that the player gets for killing or rescuing the object. */
  readonly gems: int;
  /** The number of persons that the object represents. */
  readonly people: int;

  readonly shape: Outline;
  /** The shapes that are added to the body when the enemy wakes. */
  readonly extraShapes: readonly Outline[];
  /**
   * The object is active only while this box around its centre is in view. A larger box lets an enemy attack from further
   * outside of the view.
   */
  readonly activeBox: Box;
  /** The object's centre lies this many pixels below the centre of its cell. */
  readonly offsetY: number;
  /** The direction in which the object faces: 1 right, -1 left. */
  readonly direction: int;
  /** True if the object never moves or falls. */
  readonly isStatic: boolean;
  /** True if the player's shots hit the object. */
  readonly isShootable: boolean;
  /** True if the object collides with other objects. */
  readonly isSolid: boolean;
  // empty: none
  readonly soundInView: SoundId | '';
  readonly deathSound: SoundId | '';

  /** Whether the object explodes: never, whenever it dies, or only if a hit kills it. */
  readonly explodes: 'never' | 'whenDead' | 'whenHit';
  /** The damage that the explosion does to other objects. Units take five times as much. */
  readonly blastPower: number;
  /** The distance that the explosion reaches, in pixels. */
  readonly blastRadius: number;

  // only for enemies
  readonly movement: 'stands' | 'hops' | 'drives' | 'flies' | 'fixed';
  /** A factor for the enemy's speed. */
  readonly speed: number;
  /** True if the enemy leaps over others of its type that are in its place. */
  readonly leapsOver: boolean;
  /** How the enemy attacks. `ATTACKS` in `objects/Enemy.ts` has the class for each value. */
  readonly attack: 'none' | 'shoots' | 'zaps' | 'leaps' | 'selfDestructs' | 'spawns' | 'sweeps' | 'strikes';
  /** The enemy's shots. */
  readonly weapon: AmmoType;
  /** The time to reload in frames, also between two enemies that leave a nest. */
  readonly reloadTime: int;
  /** The largest distance at which the enemy attacks, in pixels. */
  readonly range: number;
  /** The distance at which a unit wakes the enemy, in pixels. Infinite: the enemy never sleeps. */
  readonly wakeDistance: number;
  /** True if a unit at any height wakes the enemy, not only one at a similar height. */
  readonly wakesAtAnyHeight: boolean;
  /** The time until the waking animation reaches its last frame, in frames. 0: there is none. */
  readonly wakingTime: int;
  /** True if the mini map and the arrows show the enemy even while it sleeps. */
  readonly isMarkedAsleep: boolean;
  /** True if the enemy turns towards shots that hit something near it. */
  readonly noticesShots: boolean;
  /** A factor for the speed of the enemy's shots. */
  readonly shotSpeed: number;
  /** True if the enemy fires three shots at once. */
  readonly isTripleShot: boolean;
  /** The scale of the gun's picture. */
  readonly gunScale: number;
  /** True if hits from behind do ten times as much damage. */
  readonly isWeakBehind: boolean;
  /** True if hits only do damage from the front, and while the enemy's weak spot is visible. */
  readonly isArmoured: boolean;

  // only for nests
  /** The type of the enemies that leave the nest. */
  readonly spawns: ObjectType | null;
  /** How much the nest trembles before an enemy leaves it. */
  readonly tremble: number;
}

/** Returns the outline of a box that stands on the floor of the object's cell. */
const box = (width: number, height: number): Outline => {
  const [right, top, bottom] = [width / 2, 20 - height, 20];
  return [-right, top, right, top, right, bottom, -right, bottom];
};

/** A prop that has no function. All types of objects have its properties, except for those that they state. */
const PROP: ObjectType = {
  class: 'dummy',
  health: 1,
  gems: 0,
  people: 0,
  shape: box(38, 40),
  extraShapes: [],
  activeBox: { side: 23, above: 38, below: 23 },
  offsetY: 0,
  direction: 1,
  isStatic: false,
  isShootable: false,
  isSolid: true,
  soundInView: '',
  deathSound: '',
  explodes: 'never',
  blastPower: 0,
  blastRadius: 0,
  movement: 'stands',
  speed: 1,
  leapsOver: false,
  attack: 'none',
  weapon: UnitConfig.NONE,
  reloadTime: 0,
  range: 0,
  wakeDistance: Number.POSITIVE_INFINITY,
  wakesAtAnyHeight: false,
  wakingTime: 0,
  isMarkedAsleep: false,
  noticesShots: false,
  shotSpeed: 1,
  isTripleShot: false,
  gunScale: 1,
  isWeakBehind: false,
  isArmoured: false,
  spawns: null,
  tremble: 1,
};
type Special<Required extends keyof ObjectType> = Pick<ObjectType, Required> & Partial<ObjectType>;
/** Returns a type of enemy that faces left. */
const enemy = (type: Special<'health' | 'gems' | 'range'>): ObjectType => ({
  ...PROP,
  class: 'baddie',
  direction: -1,
  isShootable: true,
  deathSound: 'aliendeathsound',
  noticesShots: true,
  ...type,
});
const shooter = (type: Special<'health' | 'gems' | 'range' | 'weapon' | 'reloadTime'>): ObjectType =>
  enemy({ attack: 'shoots', ...type });
const nest = (type: Special<'health' | 'gems' | 'range' | 'spawns'>): ObjectType =>
  enemy({
    attack: 'spawns',
    movement: 'fixed',
    isSolid: false,
    deathSound: 'blockbreaksound',
    isMarkedAsleep: true,
    noticesShots: false,
    ...type,
  });

/** The types of level objects that aren't blocks: enemies, people, barrels, props and the gem. */
export class FragileBlockConfig {
  static readonly FLYINGBUG1L = shooter({
    health: 15,
    gems: 3,
    activeBox: { side: 35, above: 50, below: 20 },
    movement: 'flies',
    weapon: UnitConfig.BADBULLET,
    reloadTime: 20,
    range: 250,
    gunScale: 1.64,
  });
  static readonly FLYINGBUG1R: ObjectType = { ...this.FLYINGBUG1L, direction: 1 };
  static readonly FLYINGBUG2L: ObjectType = { ...this.FLYINGBUG1L, weapon: UnitConfig.BADBOMB, range: 300 };
  static readonly FLYINGBUG2R: ObjectType = { ...this.FLYINGBUG2L, direction: 1 };
  static readonly FLYINGBUG3L: ObjectType = {
    ...this.FLYINGBUG1L,
    soundInView: 'teslaWarmUp',
    attack: 'zaps',
    weapon: UnitConfig.NONE,
    reloadTime: 35,
    range: 350,
  };
  static readonly FLYINGBUG3R: ObjectType = { ...this.FLYINGBUG3L, direction: 1 };
  static readonly POPUPBADDIEL = shooter({
    health: 15,
    gems: 3,
    activeBox: { side: 29, above: 38, below: 22 },
    isStatic: true,
    isSolid: false,
    movement: 'fixed',
    weapon: UnitConfig.BADBULLET,
    reloadTime: 25,
    range: 500,
    wakeDistance: 150,
    wakingTime: WAKING.bud - 1,
    shotSpeed: 0.75,
    gunScale: 1.26,
  });
  static readonly POPUPBADDIER: ObjectType = { ...this.POPUPBADDIEL, direction: 1 };
  static readonly POPUPBADDIE2L: ObjectType = { ...this.POPUPBADDIEL, weapon: UnitConfig.BADBOMB, reloadTime: 30 };
  static readonly POPUPBADDIE2R: ObjectType = { ...this.POPUPBADDIE2L, direction: 1 };
  static readonly SCUTTLEBADDIE1L = enemy({
    health: 10,
    gems: 2,
    shape: box(40, 30),
    activeBox: { side: 27, above: 26, below: 23 },
    isSolid: false,
    movement: 'drives',
    speed: 1.5,
    leapsOver: true,
    attack: 'leaps',
    weapon: UnitConfig.JUMPATTACK,
    reloadTime: 3,
    range: 120,
    shotSpeed: 0.1,
  });
  static readonly SCUTTLEBADDIE1R: ObjectType = { ...this.SCUTTLEBADDIE1L, direction: 1 };
  static readonly SCUTTLEBADDIE2L = enemy({
    health: 2,
    gems: 3,
    shape: box(40, 30),
    activeBox: { side: 27, above: 26, below: 23 },
    isSolid: false,
    explodes: 'whenDead',
    blastPower: 5,
    blastRadius: 40,
    movement: 'drives',
    speed: 1.5,
    attack: 'selfDestructs',
    reloadTime: 30,
    range: 150,
  });
  static readonly SCUTTLEBADDIE2R: ObjectType = { ...this.SCUTTLEBADDIE2L, direction: 1 };
  static readonly BUGNEST1 = nest({
    health: 75,
    gems: 5,
    activeBox: { side: 28, above: 38, below: 24 },
    isStatic: true,
    spawns: this.SCUTTLEBADDIE1R,
    range: 300,
    wakeDistance: 500,
    isWeakBehind: true,
  });
  static readonly BUGNEST1R: ObjectType = { ...this.BUGNEST1, direction: 1, spawns: this.SCUTTLEBADDIE1L };
  static readonly BUGNEST2: ObjectType = { ...this.BUGNEST1, spawns: this.SCUTTLEBADDIE2R };
  static readonly BUGNEST2R: ObjectType = {
    ...this.BUGNEST1R,
    spawns: this.SCUTTLEBADDIE2L,
    explodes: 'whenHit',
    blastPower: 5,
    blastRadius: 50,
  };
  static readonly STANDARDALIENL = shooter({
    health: 5,
    gems: 2,
    shape: box(18, 50),
    activeBox: { side: 23, above: 52, below: 22 },
    weapon: UnitConfig.BADBULLET,
    reloadTime: 25,
    range: 400,
  });
  static readonly STANDARDALIENR: ObjectType = { ...this.STANDARDALIENL, direction: 1 };
  static readonly STANDARDALIEN2L: ObjectType = { ...this.STANDARDALIENL, weapon: UnitConfig.BADBOMB };
  static readonly STANDARDALIEN2R: ObjectType = { ...this.STANDARDALIEN2L, direction: 1 };
  static readonly STANDARDALIEN3L: ObjectType = {
    ...this.STANDARDALIENL,
    soundInView: 'teslaWarmUp',
    attack: 'zaps',
    weapon: UnitConfig.NONE,
    reloadTime: 35,
  };
  static readonly STANDARDALIEN3R: ObjectType = { ...this.STANDARDALIEN3L, direction: 1 };
  static readonly PLANTALIEN1L = shooter({
    health: 20,
    gems: 4,
    shape: box(30, 50),
    activeBox: { side: 27, above: 46, below: 23 },
    weapon: UnitConfig.BADBULLET,
    reloadTime: 20,
    range: 400,
    shotSpeed: 0.75,
  });
  static readonly PLANTALIEN1R: ObjectType = { ...this.PLANTALIEN1L, direction: 1 };
  static readonly EGGNEST1 = nest({
    health: 200,
    gems: 5,
    shape: [-60, -85, 100, -140, 85, 20, -50, 20],
    activeBox: { side: 115, above: 166, below: 23 },
    spawns: this.FLYINGBUG1L,
    reloadTime: 10,
    range: 450,
    wakeDistance: 550,
    tremble: 0.25,
  });
  static readonly EGGNEST2: ObjectType = { ...this.EGGNEST1, spawns: this.FLYINGBUG2L };
  static readonly EGGNEST3: ObjectType = { ...this.EGGNEST1, spawns: this.FLYINGBUG3L };
  static readonly BIGPLANT = shooter({
    health: 300,
    gems: 5,
    shape: [-38, -120, 62, -120, 62, 20, -38, 20],
    activeBox: { side: 86, above: 156, below: 23 },
    isSolid: false,
    weapon: UnitConfig.BADSCATTERBOMB,
    isTripleShot: true,
    reloadTime: 50,
    range: 600,
    wakeDistance: 150,
    wakingTime: WAKING.maw - 1,
    shotSpeed: 0.75,
  });
  static readonly BOSSWORM = shooter({
    health: 500,
    gems: 10,
    extraShapes: [box(40, 160), [-132, -144, -91, -178, 20, -140, 20, -90, -144, -60]],
    activeBox: { side: 97, above: 204, below: 23 },
    isStatic: true,
    isSolid: false,
    attack: 'strikes',
    weapon: UnitConfig.HOMINGBOMB,
    isTripleShot: true,
    reloadTime: 4,
    range: 500,
    wakeDistance: 150,
    wakingTime: WAKING.worm - 1,
    shotSpeed: 0.75,
    wakesAtAnyHeight: true,
    noticesShots: false,
    isArmoured: true,
  });
  static readonly BOSSTESLA = enemy({
    health: 350,
    gems: 10,
    shape: box(40, 170),
    activeBox: { side: 57, above: 204, below: 23 },
    isStatic: true,
    isSolid: false,
    movement: 'fixed',
    soundInView: 'teslaWarmUp',
    attack: 'sweeps',
    range: 640,
    wakeDistance: 350,
    wakesAtAnyHeight: true,
    noticesShots: false,
    isArmoured: true,
  });

  static readonly STAR: ObjectType = {
    ...PROP,
    class: 'collectible',
    shape: [-10, -10, 10, -10, 10, 10, -10, 10],
    activeBox: { side: 50, above: 50, below: 50 }, // lets units at the view's edge get gems
  };
  static readonly OILBARREL: ObjectType = {
    ...PROP,
    class: 'explosive',
    health: 0.2,
    shape: box(30, 40),
    activeBox: { side: 17, above: 24, below: 22 },
    offsetY: 7,
    isShootable: true,
    explodes: 'whenDead',
    blastPower: 10,
    blastRadius: 60,
    isWeakBehind: true,
  };
  static readonly CIVILIANS: ObjectType = {
    ...PROP,
    class: 'civilian',
    people: 1,
    gems: 1,
    deathSound: 'hurtsound',
    activeBox: { side: 88, above: 42, below: 24 },
    isStatic: true,
  };
  static readonly BIGCIVILIANS: ObjectType = {
    ...this.CIVILIANS,
    people: 2,
    gems: 2,
    shape: box(38, 80),
    activeBox: { side: 89, above: 80, below: 22 },
  };
  static readonly DUMMYBADDIE: ObjectType = { ...PROP, isStatic: true, isSolid: false };

  /** The type of each level object, indexed by object id - 1. */
  static readonly ALLFRAGILEBLOCKS: readonly ObjectType[] = [
    this.FLYINGBUG1L,
    this.FLYINGBUG1R,
    this.FLYINGBUG2L,
    this.FLYINGBUG2R,
    this.FLYINGBUG3L,
    this.FLYINGBUG3R,
    this.POPUPBADDIER,
    this.POPUPBADDIEL,
    this.POPUPBADDIE2R,
    this.POPUPBADDIE2L,
    this.SCUTTLEBADDIE1R,
    this.SCUTTLEBADDIE1L,
    this.SCUTTLEBADDIE2R,
    this.SCUTTLEBADDIE2L,
    this.BUGNEST1,
    this.BUGNEST2,
    this.STANDARDALIENR,
    this.STANDARDALIENL,
    this.STANDARDALIEN2R,
    this.STANDARDALIEN2L,
    this.STANDARDALIEN3R,
    this.STANDARDALIEN3L,
    this.PLANTALIEN1R,
    this.PLANTALIEN1L,
    this.EGGNEST1,
    this.EGGNEST2,
    this.EGGNEST3,
    this.STAR,
    this.BIGPLANT,
    this.BOSSWORM,
    this.BOSSTESLA,
    this.OILBARREL,
    ...Array<ObjectType>(8).fill(this.CIVILIANS),
    ...Array<ObjectType>(4).fill(this.BIGCIVILIANS),
    ...Array<ObjectType>(5).fill(this.DUMMYBADDIE),
    this.BUGNEST1R,
    this.BUGNEST2R,
  ];
  static {
    define(this, 'com.brindlewick.buildingDestructor::FragileBlockConfig', { plain: true });
  }
}
