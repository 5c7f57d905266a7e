// The state of the battle, which all of its files share. Unless noted otherwise, positions are in pixels of the map and
// times are in frames. The physics world uses metres.
import type { int } from '../../kernel/asc';
import { type Bitmap, type BitmapData, type MovieClip, Point, Rectangle } from '../../playerglobal/flash';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import type { Tile } from '../box2dTiles/Tile';
import { Config } from '../game/Config';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { ReelPointerArrow } from './edgePointers';
import type { FragileBlock } from './FragileBlock';
import type { Hint } from './hints';
import type { MovingFireBall } from './MovingFireBall';

/** A point where a shot has hit in this frame. Enemies nearby turn to where it came from. */
interface BulletContact {
  /** The position on the map, in metres. */
  x: number;
  y: number;
  /** The shot's horizontal movement in this frame, in pixels. Negative: to the left. */
  vx: number;
}
/** Value of `forceFire`: only the selected unit fires. */
const FF_OFF = 0;
/** Number of frames between the end of the fight and the result screen. */
const LAST_FRAMES = 120;

/** What a battle consists of. These initial values are restored when a battle begins, and again when it is removed. */
class Contents {
  // some of the display layers; the others are members of `BuildingDestructorMain`
  /** The parent of all layers. Its position is the camera: at x = -100, the view starts 100 pixels into the map. */
  gameContainer: MovieClip | null = null;
  /** The layer of level objects and of the enemies' shots. */
  fragileBlocksContainer: MovieClip | null = null;
  /** The layer of the player's units and their shots. */
  unitsContainer: MovieClip | null = null;
  /** The layer of gems and of pieces that break off front blocks. */
  frontChunksContainer: MovieClip | null = null;
  explosionContainer: MovieClip | null = null;

  /** Blocks that never move. */
  staticObjects: CrackableBlock[] = [];
  /** All tiles except for static blocks. Enemies, people and units are also in the lists below. */
  dynamicObjects: Tile[] = [];
  levelBadUnits: FragileBlock[] = [];
  civilianObjects: FragileBlock[] = [];
  /** Includes units that have died. */
  levelUnits: ArmyUnitInPlay[] = [];
  movingFireballs: MovingFireBall[] = [];
  baddiePointers: ReelPointerArrow[] = [];
  bulletContactPositions: BulletContact[] = [];

  selectedUnit: ArmyUnitInPlay | null = null;
  /**
   * A unit that was clicked on its way from the drop ship. It is selected when it arrives, unless another unit is
   * selected then.
   */
  pendingUnit: ArmyUnitInPlay | null = null;
  /** The animation of a unit that boards a transport, and the clip of this transport. Null if no unit is boarding. */
  boarding: { readonly clip: MovieClip; readonly transport: MovieClip } | null = null;
  dropshipGraphic: (MovieClip & { readonly clickArea?: MovieClip; readonly instructions?: MovieClip }) | null = null;
  /** True once a unit has been selected in this battle. */
  inGame = false;
}

/**
 * Everything else that belongs to one battle. These initial values are restored when the next battle begins. Until
 * then, the results can be read.
 */
class OneBattle extends Contents {
  // the size of the map, in pixels
  MAPPIXELWIDTH: int = 0;
  MAPPIXELHEIGHT: int = 0;
  /** The y of the ground's surface at the left edge of the map. Infinite until that part of the map has been built. */
  groundLevelY = Number.POSITIVE_INFINITY;
  // pixels of the loading screen's picture for each pixel of the level
  mapXRatio = 1;
  mapYRatio = 1;

  // results of the level
  levelScore = 0;
  levelStars: int = 0;
  /** The number of enemies placed by the level. Enemies that hatch during the battle don't count. */
  levelBaddies: int = 0;
  levelBaddiesKilled: int = 0;
  levelCivilians: int = 0;
  levelCivilianDeaths: int = 0;
  levelVIPs: int = 0;
  levelVIPsKills: int = 0;
  levelAmmoCost: int = 0;
  civsEvacuated: int = 0;
  /** The number of enemies killed since the player last fired a weapon. */
  combo: int = 0;
  /** The latest combo of more than one kill. */
  lastCombo: int = 0;
  levelCompleted = false;
  /** Number of frames until the result screen opens. */
  levelCompleteDelay: int = LAST_FRAMES;
  /** True if the counters below the battlefield must be updated at the end of this frame. */
  timeToUpdateHud = false;

  // the selected unit and its group
  /** Which units of the group fire with the selected unit: one of the `FF_` values. */
  forceFire: int = FF_OFF;
  /** True while the units of the group walk after the selected unit. */
  follow = false;
  /** True while the key is held that changes whether the group follows the selected unit and fires with it. */
  PPressed = false;
  /** True while a jump or selection key is still held after it has taken effect, so that it acts only once. */
  keyPressed = false;
  /** True if the player has steered or selected a unit in this frame. The pointer then doesn't scroll the view. */
  steered = false;
  /** True if the selected unit has jumped in this frame. */
  leaderJumping = false;
  /** True if the next click adds a unit at the pointer. Only for testing levels. */
  positioningUnit = false;
  /** True while the player is asked to confirm an air strike. The battle is paused meanwhile. */
  confirmingAirStrike = false;
  /** True while the pointer is over a button on top of the battlefield. The battle then ignores presses. */
  overSpecialButton = false;

  // the camera
  /** True if the camera will move to the next living unit, after `focusOnNextLiveManDelay` frames. */
  focusOnNextLiveMan = false;
  focusOnNextLiveManDelay = 60;
  /** Index in `levelUnits` of the unit that the camera will move to; -1: none. */
  liveManID = -1;
  /** True if the player has scrolled the view away from the selected unit. */
  scrolledSinceLastMove = false;
  /** True while the camera moves to a newly selected unit. The pointer doesn't scroll the view meanwhile. */
  overrideScrolling = false;

  /** Moves the view with the pointer. Called once a frame while the player drags the view; null at other times. */
  drag: (() => void) | null = null;

  // the hints
  shownHint: Hint | null = null;
  /** Number of frames since `shownHint` appeared. */
  hintAge: int = 0;
  /** The hints that don't appear again in this battle. */
  doneHints = new Set<Hint>();
  /** True once one of the player's bullets has hit a block that only explosives can break. */
  hasHitToughBlock = false;

  // the pointer
  /** True if the mouse button was pressed and the battle hasn't handled this yet. */
  mousePressed = false;
  /** True while the mouse button or the finger is down. */
  mousePressed_forceFire = false;
  // position of the pointer in the view, in pixels
  mouseXGlobal = 200;
  mouseYGlobal = 200;
  // the point of the map at the pointer, in pixels; on phones, the point that the right stick aims at
  mouseXWorld = 0;
  mouseYWorld = 0;
  // the pointer's position on the map in pixels, rounded down to the corner of a cell of the level's grid
  mouseXWorldGrid = 0;
  mouseYWorldGrid = 0;

  // the on-screen sticks and the crosshair, which only phones have
  joystickLeft = false;
  joystickRight = false;
  joystickUp = false;
  joystickDown = false;
  /** Angle of the right stick when the player began to turn it. The aim turns as far as the stick has turned since. */
  startAngle = 0;
  /** True while the player turns the right stick, so that `startAngle` is valid. */
  startAngleAssignment = false;
  jDistance = 0;
  eventVelocityX: int = 0;
  eventVelocityY: int = 0;
  /** True while the camera stick is held. */
  cameraMove = false;
  /** True while the crosshair exists and the battle listens to the sticks. */
  el = false;
  crosshair: MovieClip | null = null;
  canFire = true;
  canJoysticMove = false;
  intervalBefore = 0;
  interval = 0;
  intervalStart = false;

  /** The length of the last frame relative to `idealFrameTime`, but at least 1 and at most 1.5. */
  realTimeFactor = 1;
}

/** Adds what persists from one battle to the next, and the constants. */
class BattleState extends OneBattle {
  // The aim changes only when the player turns the right stick. So a new battle starts with the aim of the last one.
  /** The direction in which the selected unit aims, in degrees clockwise from straight up. */
  joystickAngle = 100;
  /** `joystickAngle` when the player began to turn the right stick. */
  lastJoystickAngle = 100;
  scale_angle = 0;

  // The clock and the speed of the machine don't depend on the battle.
  lastFrameStartTime = 0;
  /** True once the speed test has found a slow machine. It isn't repeated then. */
  benchMarked = false;

  // These objects are created once and reused by all battles.
  enterArrowClip: MovieClip | null = null;
  /** The picture of the whole level on the loading screen. */
  mapBitmapData: BitmapData | null = null;
  mapBitmap: Bitmap | null = null;

  /** True once a unit has been selected since the game was started. */
  startPlay = false;

  readonly TILEWIDTH: int = Config.GRIDSIZE;
  readonly TILEHEIGHT: int = Config.GRIDSIZE;
  /** The size of the visible part of the map. The strip below it holds the counters. */
  readonly VIEWWINDOWWIDTH: int = 640;
  readonly VIEWWINDOWHEIGHT: int = 450;
  readonly LAST_FRAMES: int = LAST_FRAMES;
  readonly FF_OFF: int = FF_OFF;
  /** Value of `forceFire`: the whole group fires with the selected unit. */
  readonly FF_ALL: int = 1;
  /** Value of `forceFire`: the group fires with the selected unit, except for units with explosives. */
  readonly FF_NOEXP: int = 2;
  /** Milliseconds per frame if the machine is fast enough. */
  readonly idealFrameTime = 1000 / 24;
  /** In metres per second squared. */
  readonly GRAVITY = 15;
  /** The simulated time per frame, in seconds. */
  readonly TIME_STEP = 1 / 18;
  readonly mPoint = new Point();
  readonly mapRect = new Rectangle(0, 0, 422, 94);
  // y of the buttons for special weapons while they are hidden and while they are shown
  readonly specialButtonOffY = -48;
  readonly specialButtonOnY = 2;

  // kinds of contacts between two tiles
  readonly IGNORECONTACT: int = 0;
  readonly BLOCKHITBLOCK: int = 1;
  readonly BLOCKHITGROUND: int = 2;
  readonly BLOCKSHOT: int = 3;
  readonly BLOCKCHUNKSHOT: int = 4;
  readonly BLOCKHITUNIT: int = 5;
  readonly BLOCKCHUNKHITUNIT: int = 6;
  readonly UNITSHOT: int = 7;
  readonly BLOCKHITBADDIE: int = 8;
  readonly BLOCKCHUNKHITBADDIE: int = 9;
  readonly BADDIESHOT: int = 10;
  readonly BLOCKHITCIVILIAN: int = 11;
  readonly BLOCKCHUNKHITCIVILIAN: int = 12;
  readonly CIVILIANSHOT: int = 13;
  readonly BLOCKHITIMPORTANTBUILDING: int = 14;
  readonly BLOCKCHUNKHITIMPORTANTBUILDING: int = 15;
  readonly IMPORTANTBUILDINGSHOT: int = 16;
  readonly FRAGILEBLOCKSHOT: int = 17;
  readonly BLOCKHITFRAGILEBLOCK: int = 18;
  readonly BLOCKCHUNKHITFRAGILEBLOCK: int = 19;
  readonly BULLETWARP: int = 20;
  readonly FRAGILEBLOCKHITFRAGILEBLOCK: int = 21;
}

export const Battle = new BattleState();
/** Restores the initial state. Called when a battle begins. */
export const resetBattle = (): void => void Object.assign(Battle, new OneBattle());
/** Releases what the battle consists of. Its results remain. */
export const releaseContents = (): void => void Object.assign(Battle, new Contents());
