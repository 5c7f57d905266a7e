import { type b2Body, b2Vec2, type b2World } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import {
  type Bitmap,
  type BitmapData,
  type DisplayObject,
  type MovieClip,
  Point,
  Rectangle,
} from '../../playerglobal/flash';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import type { Tile } from '../box2dTiles/Tile';
import { clock } from '../clock';
import { Config } from '../game/Config';
import { Main } from '../game/Main';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import type { CannonBall } from './CannonBall';
import type { FragileBlock } from './FragileBlock';
import type { MovingFireBall } from './MovingFireBall';

/** A point where a shot has hit in this frame. Enemies nearby turn to where it came from. */
export interface BulletContact {
  /** The position on the map, in metres. */
  x: number;
  y: number;
  /** The shot's horizontal movement in this frame, in pixels. Negative: to the left. */
  vx: number;
}
/** An arrow at the edge of the view that points to something off-screen. */
export interface EdgePointer {
  update(): void;
  destroy(): void;
}
type Effect = (x: number, y: number) => void;
type Command = () => void;
// placeholders for operations that no file has provided yet
const nothing = (): void => {};
const none = (): null => null;
const no = (): boolean => false;
const unfilled = new Set<unknown>([nothing, none, no]);

/**
 * The shared state of the battle: its contents, the results, and the selected unit. Unless noted otherwise, positions
 * are in pixels of the map and times are in frames. The physics world uses metres. The battle's operations are
 * implemented in the files that `battleParts.ts` lists. An operation that other files call through this class is
 * declared here as a placeholder, and its file registers the implementation with `__provide`. The game needs all of
 * them. Tests without a screen import only the files that they need; the remaining operations do nothing.
 */
export class BuildingDestructorMain extends Main {
  static readonly TILEWIDTH: int = Config.GRIDSIZE;
  static readonly TILEHEIGHT: int = Config.GRIDSIZE;
  /** The size of the visible part of the map. The strip below it holds the counters. */
  static readonly VIEWWINDOWWIDTH: int = 640;
  static readonly VIEWWINDOWHEIGHT: int = 450;

  // some of the display layers; the others are instance members
  /** The parent of all layers. Its position is the camera: at x = -100, the view starts 100 pixels into the map. */
  static gameContainer: MovieClip | null = null;
  /** The layer of level objects and of the enemies' shots. */
  static fragileBlocksContainer: MovieClip | null = null;
  /** The layer of the player's units and their shots. */
  static unitsContainer: MovieClip | null = null;
  /** The layer of gems and of pieces that break off front blocks. */
  static frontChunksContainer: MovieClip | null = null;
  static explosionContainer: MovieClip | null = null;

  // the contents of the battle
  /** Blocks that never move. */
  static staticObjects: CrackableBlock[] = [];
  /** All tiles except for static blocks. Enemies, people and units are also in the lists below. */
  static dynamicObjects: Tile[] = [];
  static levelBadUnits: FragileBlock[] = [];
  static civilianObjects: FragileBlock[] = [];
  /** Includes units that have died. */
  static levelUnits: ArmyUnitInPlay[] = [];
  static movingFireballs: MovingFireBall[] = [];
  static baddiePointers: EdgePointer[] = [];
  static bulletContactPositions: BulletContact[] = [];

  // the size of the map, in pixels
  static MAPPIXELWIDTH: int = 0;
  static MAPPIXELHEIGHT: int = 0;
  /** The y of the ground's surface at the left edge of the map. Infinite until that part of the map has been built. */
  static groundLevelY = Number.POSITIVE_INFINITY;

  // results of the level
  static levelScore = 0;
  static levelStars: int = 0;
  /** The number of enemies placed by the level. Enemies that hatch during the battle don't count. */
  static levelBaddies: int = 0;
  static levelBaddiesKilled: int = 0;
  static levelCivilians: int = 0;
  static levelCivilianDeaths: int = 0;
  static levelVIPs: int = 0;
  static levelVIPsKills: int = 0;
  static levelAmmoCost: int = 0;
  static civsEvacuated: int = 0;
  /** The number of enemies killed since the player last fired a weapon. */
  static combo: int = 0;
  /** The latest combo of more than one kill. */
  static lastCombo: int = 0;
  static levelCompleted = false;
  /** The number of frames between the end of the fight and the result screen. */
  static readonly LAST_FRAMES: int = 120;
  /** Number of frames until the result screen opens. */
  static levelCompleteDelay: int = BuildingDestructorMain.LAST_FRAMES;
  /** True if the counters below the battlefield must be updated at the end of this frame. */
  static timeToUpdateHud = false;

  // the selected unit and its group
  static selectedUnit: ArmyUnitInPlay | null = null;
  /** Value of `forceFire`: only the selected unit fires. */
  static readonly FF_OFF: int = 0;
  /** Value of `forceFire`: the whole group fires with the selected unit. */
  static readonly FF_ALL: int = 1;
  /** Value of `forceFire`: the group fires with the selected unit, except for units with explosives. */
  static readonly FF_NOEXP: int = 2;
  /** Which units of the group fire with the selected unit: one of the `FF_` values. */
  static forceFire: int = BuildingDestructorMain.FF_OFF;
  /** True while the units of the group walk after the selected unit. */
  static follow = false;
  /** True while the key is held that changes whether the group follows the selected unit and fires with it. */
  static PPressed = false;
  /** True while a jump or selection key is still held after it has taken effect, so that it acts only once. */
  static keyPressed = false;
  /** True if the selected unit has jumped in this frame. */
  static leaderJumping = false;
  /** True if the next click adds a unit at the pointer. Only for testing levels. */
  static positioningUnit = false;
  /** True while the player is asked to confirm an air strike. The battle is paused meanwhile. */
  static confirmingAirStrike = false;
  /** True while the pointer is over a button on top of the battlefield. The battle then ignores presses. */
  static overSpecialButton = false;
  /** True if the camera will move to the next living unit, after `focusOnNextLiveManDelay` frames. */
  static focusOnNextLiveMan = false;
  static focusOnNextLiveManDelay = 60;
  /** Index in `levelUnits` of the unit that the camera will move to; -1: none. */
  static liveManID = -1;
  /** True if the player has scrolled the view away from the selected unit. */
  static scrolledSinceLastMove = false;
  /** True while the camera moves to a newly selected unit. The pointer doesn't scroll the view meanwhile. */
  static overrideScrolling = false;
  static dropshipGraphic: (MovieClip & { readonly clickArea?: MovieClip; readonly instructions?: MovieClip }) | null =
    null;
  static enterArrowClip: MovieClip | null = null;
  /** True if the mouse button was pressed and the battle hasn't handled this yet. */
  static mousePressed = false;
  /** True while the mouse button or the finger is down. */
  static mousePressed_forceFire = false;
  /** True once a unit has been selected in this battle. */
  static inGame = false;
  /** True once a unit has been selected since the game was started. */
  static startPlay = false;

  // position of the pointer in the view, in pixels
  static mouseXGlobal = 200;
  static mouseYGlobal = 200;
  // the point of the map at the pointer, in pixels; on phones, the point that the right stick aims at
  static mouseXWorld = 0;
  static mouseYWorld = 0;
  // the pointer's position on the map in pixels, rounded down to the corner of a cell of the level's grid
  static mouseXWorldGrid = 0;
  static mouseYWorldGrid = 0;
  static readonly mPoint = new Point();

  // the on-screen sticks and the crosshair, which only phones have
  static joystickLeft = false;
  static joystickRight = false;
  static joystickUp = false;
  static joystickDown = false;
  /** The direction in which the selected unit aims, in degrees clockwise from straight up. */
  static joystickAngle = 100;
  /** `joystickAngle` when the player began to turn the right stick. */
  static lastJoystickAngle = 100;
  /** Angle of the right stick when the player began to turn it. The aim turns as far as the stick has turned since. */
  static startAngle = 0;
  /** True while the player turns the right stick, so that `startAngle` is valid. */
  static startAngleAssignment = false;
  static scale_angle = 0;
  static jDistance = 0;
  static eventVelocityX: int = 0;
  static eventVelocityY: int = 0;
  /** True while the camera stick is held. */
  static cameraMove = false;
  /** True while the crosshair exists and the battle listens to the sticks. */
  static el = false;
  static crosshair: MovieClip | null = null;
  static canFire = true;
  static canJoysticMove = false;
  static intervalBefore = 0;
  static interval = 0;
  static intervalStart = false;

  /** Milliseconds per frame if the machine is fast enough. */
  static readonly idealFrameTime = 1000 / 24;
  static lastFrameStartTime = 0;
  /** The length of the last frame relative to `idealFrameTime`, but at least 1 and at most 1.5. */
  static realTimeFactor = 1;
  /** True once the speed test has found a slow machine. */
  static benchMarked = false;

  // the picture of the whole level on the loading screen
  static mapBitmapData: BitmapData | null = null;
  static mapBitmap: Bitmap | null = null;
  static readonly mapRect = new Rectangle(0, 0, 422, 94);
  // pixels of the loading screen's picture for each pixel of the level
  static mapXRatio = 1;
  static mapYRatio = 1;
  // y of the buttons for special weapons while they are hidden and while they are shown
  static readonly specialButtonOffY = -48;
  static readonly specialButtonOnY = 2;

  // kinds of contacts between two tiles
  static readonly IGNORECONTACT: int = 0;
  static readonly BLOCKHITBLOCK: int = 1;
  static readonly BLOCKHITGROUND: int = 2;
  static readonly BLOCKSHOT: int = 3;
  static readonly BLOCKCHUNKSHOT: int = 4;
  static readonly BLOCKHITUNIT: int = 5;
  static readonly BLOCKCHUNKHITUNIT: int = 6;
  static readonly UNITSHOT: int = 7;
  static readonly BLOCKHITBADDIE: int = 8;
  static readonly BLOCKCHUNKHITBADDIE: int = 9;
  static readonly BADDIESHOT: int = 10;
  static readonly BLOCKHITCIVILIAN: int = 11;
  static readonly BLOCKCHUNKHITCIVILIAN: int = 12;
  static readonly CIVILIANSHOT: int = 13;
  static readonly BLOCKHITIMPORTANTBUILDING: int = 14;
  static readonly BLOCKCHUNKHITIMPORTANTBUILDING: int = 15;
  static readonly IMPORTANTBUILDINGSHOT: int = 16;
  static readonly FRAGILEBLOCKSHOT: int = 17;
  static readonly BLOCKHITFRAGILEBLOCK: int = 18;
  static readonly BLOCKCHUNKHITFRAGILEBLOCK: int = 19;
  static readonly BULLETWARP: int = 20;
  static readonly FRAGILEBLOCKHITFRAGILEBLOCK: int = 21;

  /** Returns the milliseconds since an arbitrary moment. Use it to measure durations. */
  static getTime(): number {
    return clock.now();
  }

  // operations that move the camera; direction 1 scrolls to the left or up, -1 to the right or down
  static focusOnClip: (clip: DisplayObject) => void = nothing;
  static scrollH: (direction: int) => void = nothing;
  static scrollV: (direction: int) => void = nothing;

  // operations that return the tile at a point of the map, in metres
  static testForBlock: (point: b2Vec2) => CrackableBlock | null = none;
  static testForBlock_layer: (point: b2Vec2, layer: int) => CrackableBlock | null = none;
  /** Like `testForBlock_layer`, but each block covers its whole cell of the grid, whatever its shape is. */
  static testForBlock_layer_grid: (point: b2Vec2, layer: int) => CrackableBlock | null = none;
  static testForBaddie: (point: b2Vec2, except?: FragileBlock | null) => FragileBlock | null = none;
  static testForUnit: (point: b2Vec2) => ArmyUnitInPlay | null = none;
  static testForUnit_mouse: () => ArmyUnitInPlay | null = none;

  // operations for explosions; the first two only show an explosion, the other two apply its force and damage
  static addExplosion: (x: number, y: number, scale?: number) => void = nothing;
  static addMovingFireball: Effect = nothing;
  static addExplosiveForce: (ball: CannonBall) => void = nothing;
  static addExplosiveForce_block: (source: Tile, power: number) => void = nothing;

  // operations that add smoke, fire, gems and other effects at a point of the map, in pixels
  static addSteam: Effect = nothing;
  static addSmoke: Effect = nothing;
  static addSmokeUp: Effect = nothing;
  static addSmokeUpShort: Effect = nothing;
  static addMist: Effect = nothing;
  static addFireBall: Effect = nothing;
  static addFireBall2: Effect = nothing;
  static addSmoke2: Effect = nothing;
  static addSmoke2_small: Effect = nothing;
  static addSmoke2_front: Effect = nothing;
  static addHurricaneParticle: Effect = nothing;
  static addRubbleParticles: Effect = nothing;
  static addAntiGravParticle: Effect = nothing;
  static addPointsFloater: (x: number, y: number, points: number, prefix?: string) => void = nothing;
  static addAirliftClip: (unitClip: MovieClip) => void = nothing;
  static createGems: (count: int, x: number, y: number) => void = nothing;

  // operations that control the player's units
  static changeGrouping: Command = nothing;
  static groupingOn: Command = nothing;
  static groupingOff: Command = nothing;
  static forceFireOn: Command = nothing;
  static deselectAllUnits: Command = nothing;
  static gotoNextLiveMan: Command = nothing;
  static addDropShip: (battle: BuildingDestructorMain) => void = nothing;
  /** Sends a unit out of the drop ship. `index` is its place in `GameState.currentArmy`. */
  static deployNewUnit: (index: int) => void = nothing;
  /** Returns true if no unit of the battle is alive and none can be sent out any more. */
  static __isArmyLost: () => boolean = no;
  static teleportUnits: Command = nothing;
  static removeSelectedUnitFromBattle: Command = nothing;

  // operations for the score, the counters, the maps and the special weapons
  static scorePoints: (points: number) => void = nothing;
  static baddieKilled: Command = nothing;
  static vipKilled: Command = nothing;
  static civilianDied: (count: int) => void = nothing;
  static starCollected: Command = nothing;
  static addAmmoCost: (cost: number) => void = nothing;
  static refreshHUD: Command = nothing;
  /** Shows the next frame of the victory animation. Called once a frame between the victory and the result screen. */
  static __cheer: Command = nothing;
  static createMapBitmap: Command = nothing;
  static initMiniMap: Command = nothing;
  static updateMiniMap: Command = nothing;
  static cleanUpMiniMap: Command = nothing;
  static updateBaddiePointers: Command = nothing;
  static updateSpecialWeaponButtons: Command = nothing;
  static useAirStrike: Command = nothing;
  static useNepalmStrike: Command = nothing;
  static confirmAirStrike: (napalm?: boolean) => void = nothing;
  static cancelAirStrike: Command = nothing;
  static useMedic: Command = nothing;

  /** Starts to listen to the player's input when a battle begins. */
  static __openInput: Command = nothing;
  /** Stops listening when the battle ends. */
  static __closeInput: Command = nothing;

  // operations that handle the player's input; they are called once a frame, in this order
  static __moveCameraByStick: Command = nothing;
  static __showPointer: Command = nothing;
  /**
   * Updates the pointer's position on the map. If a unit is boarding a transport, also moves its animation towards the
   * door.
   */
  static __followPointer: Command = nothing;
  /** Applies keys and sticks to the selected unit and its group, and sends waiting units out of the drop ship. */
  static __commandArmy: Command = nothing;
  /** True if the player has steered or selected a unit in this frame. The pointer then doesn't scroll the view. */
  static steered = false;
  static __seekNextUnit: Command = nothing;
  static __clickOrHover: Command = nothing;
  /** Shows a sign that leads back to the units or the ship when they are off screen. */
  static __showWayBack: Command = nothing;
  /** Shows the hint that helps the player now, or none. */
  static __updateHint: Command = nothing;
  /** Called when a shot has hit a block. If bullets can't break the block, the player gets a hint. */
  static __noteHit: (ball: CannonBall, block: CrackableBlock) => void = nothing;

  // the start, a frame and the end of a battle
  static __initGame: (battle: BuildingDestructorMain) => void = nothing;
  static __update: (battle: BuildingDestructorMain) => void = nothing;
  static __cleanUp: (battle: BuildingDestructorMain) => void = nothing;

  static __provide(operations: Partial<Omit<typeof BuildingDestructorMain, 'prototype'>>): void {
    Object.assign(BuildingDestructorMain, operations);
  }
  /** Throws an error if an operation is missing. Otherwise its placeholder would silently do nothing. */
  static __requireAll(): void {
    const missing = Object.entries(BuildingDestructorMain).filter(([, operation]) => unfilled.has(operation));
    if (missing.length) throw new Error(`No part of the battle provides ${missing.map(([name]) => name).join(', ')}`);
  }

  m_world: b2World | null = null;
  /** In metres per second squared. */
  static readonly GRAVITY = 15;
  readonly gravity = new b2Vec2(0, BuildingDestructorMain.GRAVITY);
  /** The simulated time per frame, in seconds. */
  static readonly TIME_STEP = 1 / 18;
  readonly m_timeStep = BuildingDestructorMain.TIME_STEP;
  readonly m_iterations: int = 15;
  dropShipBody: b2Body | null = null;

  // display layers, from back to front
  bgLayer: MovieClip | null = null;
  farBGClip: MovieClip | null = null;
  nearBGClip: MovieClip | null = null;
  frontChunksContainer_bg: MovieClip | null = null;
  bgTilesContainer: MovieClip | null = null;
  backTilesContainerBehind2: MovieClip | null = null;
  groundTilesContainer: MovieClip | null = null;
  backTilesContainerBehind: MovieClip | null = null;
  backAnimLayer: MovieClip | null = null;
  backTilesContainer: MovieClip | null = null;
  front_frontTilesContainer: MovieClip | null = null;
  frontChunksContainer_back: MovieClip | null = null;
  frontTilesContainer: MovieClip | null = null;
  frontAnimLayer: MovieClip | null = null;

  /** The level's type of land. It is also the frame number of the backgrounds. */
  currentBG: int = 0;
  // vertical offsets of the near and the far background, in pixels
  parallax1Y = 0;
  parallax2Y = 0;

  /** True until the level's document has been read. */
  loadingLevel = true;
  /** True until the level has been built. */
  generatingLevel = true;
  /** True until the level has been built and its first frame has been played. */
  firstFrame = true;

  override initGame(): void {
    BuildingDestructorMain.__initGame(this);
  }
  override update(): void {
    BuildingDestructorMain.__update(this);
  }
  override cleanUp(): void {
    super.cleanUp();
    BuildingDestructorMain.__cleanUp(this);
  }
  /** Called by the options panel when the quality changes. Does nothing, because the battle has no glow effects. */
  applyGlows(): void {}
  static {
    define(this, 'com.brindlewick.buildingDestructor::BuildingDestructorMain', { plain: true });
  }
}
