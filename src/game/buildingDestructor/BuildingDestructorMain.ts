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

/** Where a shot struck: enemies turn to it. */
export interface BulletContact {
  /** In metres. */
  x: number;
  y: number;
  /** How far it flew in the frame, in pixels; below 0: to the left. */
  vx: number;
}
/** An arrow at the edge of the view. */
export interface EdgePointer {
  update(): void;
  destroy(): void;
}
type Effect = (x: number, y: number) => void;
type Command = () => void;
// what operations do until a part of the battle gives them
const nothing = (): void => {};
const none = (): null => null;
const no = (): boolean => false;
const unfilled = new Set<unknown>([nothing, none, no]);

/**
 * The battle as all its parts know it: what is in it, what it has come to, who is commanded. Places are pixels of the map and times
 * are frames, where nothing else is said; physics counts in metres.
 *
 * What a battle does stands in files of its own, above this one; `battleParts.ts` lists them. An operation that others call by this
 * class is declared here, and its file gives it to `__provide`. In the game each must be given. A battle without a screen, as tests
 * play it, imports the parts that it needs: all other operations do nothing there.
 */
export class BuildingDestructorMain extends Main {
  static readonly TILEWIDTH: int = Config.GRIDSIZE;
  static readonly TILEHEIGHT: int = Config.GRIDSIZE;
  /** What is seen of the map; the strip below it holds the counters. */
  static readonly VIEWWINDOWWIDTH: int = 640;
  static readonly VIEWWINDOWHEIGHT: int = 450;

  // layers; the others are members of the battle object
  /** Holds them all. Its place is the camera: both offsets are 0 or below. */
  static gameContainer: MovieClip | null = null;
  /** Level objects and the shots of enemies. */
  static fragileBlocksContainer: MovieClip | null = null;
  /** The player's units and their shots. */
  static unitsContainer: MovieClip | null = null;
  /** Pieces of front blocks, and gems. */
  static frontChunksContainer: MovieClip | null = null;
  static explosionContainer: MovieClip | null = null;

  // what is in the battle
  /** Blocks that never move. */
  static staticObjects: CrackableBlock[] = [];
  /** All other tiles. The lists below refer into it. */
  static dynamicObjects: Tile[] = [];
  static levelBadUnits: FragileBlock[] = [];
  static civilianObjects: FragileBlock[] = [];
  /** Dead ones, too. */
  static levelUnits: ArmyUnitInPlay[] = [];
  static movingFireballs: MovingFireBall[] = [];
  static baddiePointers: EdgePointer[] = [];
  static bulletContactPositions: BulletContact[] = [];

  // the map
  static MAPPIXELWIDTH: int = 0;
  static MAPPIXELHEIGHT: int = 0;
  /** The top of the ground at the left edge; infinite until the first ground stands. */
  static groundLevelY = Number.POSITIVE_INFINITY;

  // what the level has come to
  static levelScore = 0;
  static levelStars: int = 0;
  /** Placed with the level; later ones don't count. */
  static levelBaddies: int = 0;
  static levelBaddiesKilled: int = 0;
  static levelCivilians: int = 0;
  static levelCivilianDeaths: int = 0;
  static levelVIPs: int = 0;
  static levelVIPsKills: int = 0;
  static levelAmmoCost: int = 0;
  static civsEvacuated: int = 0;
  /** Kills since the last shot. */
  static combo: int = 0;
  /** The latest combo of more than one kill. */
  static lastCombo: int = 0;
  static levelCompleted = false;
  /** So many frames lie between the last deed of a battle and what is said of it. */
  static readonly LAST_FRAMES: int = 120;
  /** How many of them are left. */
  static levelCompleteDelay: int = BuildingDestructorMain.LAST_FRAMES;
  /** The counters are drawn anew at the end of the frame. */
  static timeToUpdateHud = false;

  // who is commanded, and how
  static selectedUnit: ArmyUnitInPlay | null = null;
  static readonly FF_OFF: int = 0;
  static readonly FF_ALL: int = 1;
  /** Whoever has explosives holds fire. */
  static readonly FF_NOEXP: int = 2;
  /** Whether the group fires with the selected unit. */
  static forceFire: int = BuildingDestructorMain.FF_OFF;
  /** The group goes with the selected unit. */
  static follow = false;
  /** The key of the grouping is held. */
  static PPressed = false;
  /** The key of a jump or of a selection is held. */
  static keyPressed = false;
  /** The selected unit jumped in this frame. */
  static leaderJumping = false;
  static positioningUnit = false;
  /** A strike waits for the player's word. */
  static confirmingAirStrike = false;
  /** The pointer is on a button that lies over the battle: presses are not for the battle. */
  static overSpecialButton = false;
  /** The camera looks for the next living unit, after a delay. */
  static focusOnNextLiveMan = false;
  static focusOnNextLiveManDelay = 60;
  /** Its index in `levelUnits`; -1: none. */
  static liveManID = -1;
  /** The player has moved the view away from the selected unit. */
  static scrolledSinceLastMove = false;
  /** The view is on its way to a unit that a key selected. */
  static overrideScrolling = false;
  static dropshipGraphic: (MovieClip & { readonly clickArea?: MovieClip; readonly instructions?: MovieClip }) | null =
    null;
  static enterArrowClip: MovieClip | null = null;
  /** A press waits for its frame. */
  static mousePressed = false;
  /** The button is held. */
  static mousePressed_forceFire = false;
  // the choice of units on phones
  static inGame = false;
  static startPlay = false;

  // the pointer: in the game's area, and on the map, where the selected unit aims
  static mouseXGlobal = 200;
  static mouseYGlobal = 200;
  static mouseXWorld = 0;
  static mouseYWorld = 0;
  // on the map, by its cells
  static mouseXWorldGrid = 0;
  static mouseYWorldGrid = 0;
  static readonly mPoint = new Point();

  // sticks and crosshair of phones
  static joystickLeft = false;
  static joystickRight = false;
  static joystickUp = false;
  static joystickDown = false;
  /** Where the selected unit aims, in degrees clockwise from above. */
  static joystickAngle = 100;
  static lastJoystickAngle = 100;
  static startAngle = 0;
  static startAngleAssignment = false;
  static scale_angle = 0;
  static jDistance = 0;
  static eventVelocityX: int = 0;
  static eventVelocityY: int = 0;
  /** The camera's stick is held. */
  static cameraMove = false;
  /** Sticks and crosshair are in use. */
  static el = false;
  static crosshair: MovieClip | null = null;
  static canFire = true;
  static canJoysticMove = false;
  static intervalBefore = 0;
  static interval = 0;
  static intervalStart = false;

  // time
  static readonly idealFrameTime = 1000 / 24;
  static lastFrameStartTime = 0;
  /** How long the last frame was, in ideal ones: 1 to 1.5. */
  static realTimeFactor = 1;
  /** The speed test has found a slow machine. */
  static benchMarked = false;

  // pictures of the level: on the waiting screen, then in the corner
  static mapBitmapData: BitmapData | null = null;
  static mapBitmap: Bitmap | null = null;
  static readonly mapRect = new Rectangle(0, 0, 422, 94);
  static mapXRatio = 1;
  static mapYRatio = 1;
  // heights of the buttons for special weapons
  static readonly specialButtonOffY = -48;
  static readonly specialButtonOnY = 2;

  // kinds of contacts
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

  /** In milliseconds. */
  static getTime(): number {
    return clock.now();
  }

  // camera: a direction of 1 moves the view left, or up
  static focusOnClip: (clip: DisplayObject) => void = nothing;
  static scrollH: (direction: int) => void = nothing;
  static scrollV: (direction: int) => void = nothing;

  // what stands at a point, in metres
  static testForBlock: (point: b2Vec2) => CrackableBlock | null = none;
  static testForBlock_layer: (point: b2Vec2, layer: int) => CrackableBlock | null = none;
  /** By the block's cell, whatever its shape. */
  static testForBlock_layer_grid: (point: b2Vec2, layer: int) => CrackableBlock | null = none;
  static testForBaddie: (point: b2Vec2, except?: FragileBlock | null) => FragileBlock | null = none;
  static testForUnit: (point: b2Vec2) => ArmyUnitInPlay | null = none;
  static testForUnit_mouse: () => ArmyUnitInPlay | null = none;

  // explosions: what one looks like and what it does are two things
  static addExplosion: (x: number, y: number, scale?: number) => void = nothing;
  static addMovingFireball: Effect = nothing;
  static addExplosiveForce: (ball: CannonBall) => void = nothing;
  static addExplosiveForce_block: (source: Tile, power: number) => void = nothing;

  // effects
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

  // the army
  static changeGrouping: Command = nothing;
  static groupingOn: Command = nothing;
  static groupingOff: Command = nothing;
  static forceFireOn: Command = nothing;
  static deselectAllUnits: Command = nothing;
  static gotoNextLiveMan: Command = nothing;
  static addDropShip: (battle: BuildingDestructorMain) => void = nothing;
  /** By its index in the army. */
  static deployNewUnit: (index: int) => void = nothing;
  /** Nobody lives in the battle, and nobody can still come. */
  static __isArmyLost: () => boolean = no;
  static teleportUnits: Command = nothing;
  static removeSelectedUnitFromBattle: Command = nothing;

  // score, counters and special weapons
  static scorePoints: (points: number) => void = nothing;
  static baddieKilled: Command = nothing;
  static vipKilled: Command = nothing;
  static civilianDied: (count: int) => void = nothing;
  static starCollected: Command = nothing;
  static addAmmoCost: (cost: number) => void = nothing;
  static refreshHUD: Command = nothing;
  /** Once a frame, between the last deed of a battle and its end. */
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

  // the player's hand: steps of the frame, in this order
  static __openInput: Command = nothing;
  static __closeInput: Command = nothing;
  static __moveCameraByStick: Command = nothing;
  static __showPointer: Command = nothing;
  /** Where the pointer is, and who boards a transport. */
  static __followPointer: Command = nothing;
  /** Keys and sticks move the selected unit and its group, and send units out of the ship; afterwards `steered` is set or not. */
  static __commandArmy: Command = nothing;
  /** The player has steered or chosen a unit in this frame: the edges of the view don't scroll. */
  static steered = false;
  static __seekNextUnit: Command = nothing;
  static __clickOrHover: Command = nothing;
  /** Where his soldiers are, if he has lost them. */
  static __showWayBack: Command = nothing;
  /** What the player is told of all this. */
  static __tellHint: Command = nothing;
  /** A shot has hit a block. */
  static __noteHit: (ball: CannonBall, block: CrackableBlock) => void = nothing;

  // the course of a battle
  static __initGame: (battle: BuildingDestructorMain) => void = nothing;
  static __update: (battle: BuildingDestructorMain) => void = nothing;
  static __cleanUp: (battle: BuildingDestructorMain) => void = nothing;

  static __provide(operations: Partial<Omit<typeof BuildingDestructorMain, 'prototype'>>): void {
    Object.assign(BuildingDestructorMain, operations);
  }
  /** Throws if an operation has been forgotten: it would do nothing, and nobody would know why. */
  static __requireAll(): void {
    const missing = Object.entries(BuildingDestructorMain).filter(([, operation]) => unfilled.has(operation));
    if (missing.length) throw new Error(`No part of the battle provides ${missing.map(([name]) => name).join(', ')}`);
  }

  // physics
  m_world: b2World | null = null;
  /** In metres a second, each second. */
  static readonly GRAVITY = 15;
  readonly gravity = new b2Vec2(0, BuildingDestructorMain.GRAVITY);
  /** Seconds of a frame. */
  static readonly TIME_STEP = 1 / 18;
  readonly m_timeStep = BuildingDestructorMain.TIME_STEP;
  readonly m_iterations: int = 15;
  dropShipBody: b2Body | null = null;

  // layers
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

  /** The frame of the background: the kind of the level's ground. */
  currentBG: int = 0;
  // heights of the near and of the far background
  parallax1Y = 0;
  parallax2Y = 0;

  /** The level isn't read yet. */
  loadingLevel = true;
  /** It isn't built yet. */
  generatingLevel = true;
  /** No frame has run since it was built. */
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
  /** The options call it when the quality changes: the battle has nothing that glows. */
  applyGlows(): void {}
  static {
    define(this, 'com.brindlewick.buildingDestructor::BuildingDestructorMain', { plain: true });
  }
}
