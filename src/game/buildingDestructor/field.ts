// The battle as its parts share it. `BuildingDestructorMain` opens and closes it; who works on it reads and writes it here, so that
// no part needs to import another one for what both know. Places are pixels of the level, times are frames of the battle.
import type { b2Body } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import type { ArmyUnit } from './ArmyUnit';

/** Whatever has a body in the level. */
export interface Tile {
  readonly x: number;
  readonly y: number;
  readonly clip: MovieClip;
  readonly destroyed: boolean;
  readonly box2dBody: b2Body | null;
  update(): void;
  destroy(): void;
}
/** One of the player's units in the battle. */
export interface UnitInPlay extends Tile {
  readonly clip: MovieClip & { readonly clickArrow: MovieClip; readonly unitSelectArea: MovieClip };
  container: MovieClip | null;
  /** Its health and its counts are those of the campaign. */
  armyUnitStat: ArmyUnit;
  selected: boolean;
  /** It walks after the selected unit. */
  following: boolean;
  /** It has fired for this press of the button. */
  hasForceFired: boolean;
  /** It is on its way from the drop ship to its place. */
  deploying: boolean;
  deployDestX: number;
  deployDestY: number;
  /** 0: none; 1 to 7: rising; 8: ended. */
  jumpCount: int;
  readonly autoJumpDelay: int;
  /** As the last look ahead found. */
  readonly blockageJumpable: boolean;
  readonly inSwamp: boolean;
  readonly inWater: boolean;
  readonly isMechSuit: boolean;
  readonly invincibility: number;
  readonly reloadCount: number;
  readonly inTransport: boolean;
  readonly transporting: boolean;
  initUnit(record: ArmyUnit, x: number, y: number): void;
  bringToFront(): void;
  moveLeft(): void;
  moveRight(): void;
  /** Whether a jump began or went on. */
  moveUp(power?: number): boolean;
  moveDown(): void;
  /** 1: to the right, -1: to the left. */
  testForObstructionsAndHoles(direction: int, testForUnits?: boolean): boolean;
  fire(): void;
  stopFire(): void;
  loadUnit(passenger: UnitInPlay): void;
  unloadUnit(): void;
  teleportTo(x: number, y: number): void;
  removeFromBattle(): void;
}
/** An enemy, a person, or something that can be collected. */
export interface LevelObject extends Tile {
  readonly blockHealth: number;
  /** It has noticed the player. */
  readonly activated: boolean;
}

export const FF_OFF = 0;
export const FF_ALL = 1;
/** Whoever has explosives holds fire. */
export const FF_NOEXP = 2;

export const field = {
  // layers
  gameContainer: null as MovieClip | null,
  unitsContainer: null as MovieClip | null,
  frontTilesContainer: null as MovieClip | null,
  explosionContainer: null as MovieClip | null,

  // what is in the level; the lists of units, enemies and people refer into that of moving tiles
  staticObjects: [] as Tile[],
  dynamicObjects: [] as Tile[],
  levelBadUnits: [] as LevelObject[],
  civilianObjects: [] as LevelObject[],
  levelUnits: [] as UnitInPlay[],

  MAPPIXELWIDTH: 0,
  MAPPIXELHEIGHT: 0,
  /** The top of the ground. */
  groundLevelY: Number.POSITIVE_INFINITY,

  // what the level has come to
  levelScore: 0,
  levelStars: 0,
  levelBaddies: 0,
  levelBaddiesKilled: 0,
  levelCivilians: 0,
  levelCivilianDeaths: 0,
  levelVIPsKills: 0,
  levelAmmoCost: 0,
  civsEvacuated: 0,
  /** Kills since the last shot. */
  combo: 0,
  /** The last one above 1. */
  lastCombo: 0,
  timeToUpdateHud: false,

  // who is commanded, and how
  selectedUnit: null as UnitInPlay | null,
  /** The group goes with the selected unit. */
  follow: false,
  /** It fires with that, too. */
  forceFire: FF_OFF as int,
  /** The selected unit jumped in this frame. */
  leaderJumping: false,
  /** The camera looks for the next living unit, after a delay. */
  focusOnNextLiveMan: false,
  focusOnNextLiveManDelay: 60,
  /** Its index; -1: none. */
  liveManID: -1,
  dropshipGraphic: null as
    | (MovieClip & { readonly clickArea: MovieClip | null; readonly instructions: MovieClip | null })
    | null,
  positioningUnit: false,

  // pointer: in the game's own area, and in the level, where the selected unit aims
  mouseXGlobal: 200,
  mouseYGlobal: 200,
  mouseXWorld: 0,
  mouseYWorld: 0,
  /** A press waits for its frame. */
  mousePressed: false,
  /** The button is held. */
  mousePressed_forceFire: false,
  /** The pointer is on a button that lies over the battle: presses are not for the battle. */
  overSpecialButton: false,
  /** A strike waits for the player's word. */
  confirmingAirStrike: false,
  /** The player has moved the view away from the selected unit. */
  scrolledSinceLastMove: false,
  /** The view is on its way to a unit that a key selected. */
  overrideScrolling: false,
};
