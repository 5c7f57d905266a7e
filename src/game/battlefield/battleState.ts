// The state of the battle that many of its files share. State that only a few files need is declared in one of them.
// The objects in this file are created by `perBattle`, so each battle begins with their initial values. Each value is
// changed by one file only, and all others just read it. Unless noted otherwise, positions are in pixels of the map and
// times are in frames. The physics world uses metres.
import type { Clips } from 'film-clips';
import type { b2World } from '../../../physics/box2d';
import { MovieClip } from '../../playerglobal/flash';
import type { Rewards } from '../campaign/missionEnd';
import { perBattle } from '../general/perBattle';

/** A point where a shot has hit in this frame. Enemies nearby turn to where it came from. */
interface BulletContact {
  /** The position on the map, in metres. */
  x: number;
  y: number;
  /** The shot's horizontal movement in this frame, in pixels. Negative: to the left. */
  vx: number;
}

export const Battle = perBattle(() => ({
  /** The display layers of the map from bottom to top. `blockLayers.ts` chooses those of the blocks. */
  layers: {
    backWallPieces: new MovieClip(),
    scenery: new MovieClip(), // plants and unbreakable walls behind the units
    earth: new MovieClip(), // the inside of the ground
    ground: new MovieClip(), // its surface
    bedrock: new MovieClip(),
    backWalls: new MovieClip(), // breakable walls behind the units
    buildings: new MovieClip(),
    plantsBehindUnits: new MovieClip(),
    objects: new MovieClip(), // enemies and their shots, people and things
    units: new MovieClip(), // the player's units and their shots
    buildingPieces: new MovieClip(),
    front: new MovieClip(), // plants and walls in front of the units, and the drop ship
    foreground: new MovieClip(), // creepers, the nearest plants, gems, and the pieces of front blocks
    animations: new MovieClip(), // moving pictures over blocks, such as lava
    explosions: new MovieClip(),
  },
  /** The parent of all layers. Its position is the camera: at x = -100, the view starts 100 pixels into the map. */
  mapContainer: new MovieClip(),
  /** Null between battles. */
  world: null as b2World | null,
  /** The number of frames that the battle has run, without pauses. */
  frame: 0,
  /** True until the level has been built. */
  generatingLevel: true,
  /** Number of frames until the player can command units. Infinite until the player presses the start button. */
  framesToStart: Number.POSITIVE_INFINITY,

  bulletContactPositions: [] as BulletContact[],
  dropshipGraphic: null as Clips['DropShip'] | null,

  // the size of the map, in pixels
  MAPPIXELWIDTH: 0,
  MAPPIXELHEIGHT: 0,
  /** The y of the ground's surface at the left edge of the map. Infinite until that part of the map has been built. */
  groundLevelY: Number.POSITIVE_INFINITY,

  /** True if the player has steered or selected a unit in this frame. The pointer then doesn't scroll the view. */
  steered: false,
  /** True while the player is asked to confirm an air strike. The battle is paused meanwhile. */
  confirmingAirStrike: false,
  /** True while the pointer is over a button on top of the battlefield. The battle then ignores presses. */
  overSpecialButton: false,
}));

/** Returns true once the player has pressed the start button. */
export const isStarted = (): boolean => Battle.framesToStart < Number.POSITIVE_INFINITY;

/** Number of frames between the end of the fight and the result screen. */
export const LAST_FRAMES = 120;
/** What the player has achieved in this battle. */
export const results = perBattle(() => ({
  // what there is in the level; only levelBuilder.ts changes these values
  /** Enemies that hatch during the battle don't count. */
  levelBaddies: 0,
  levelCivilians: 0,
  /** The number of hostages. */
  levelVIPs: 0,

  // what the player has done; only scoring.ts changes these values
  levelScore: 0,
  levelStars: 0,
  levelBaddiesKilled: 0,
  levelCivilianDeaths: 0,
  civsEvacuated: 0,
  levelVIPsKills: 0,
  /** What the ammunition of the player's shots has cost. */
  levelAmmoCost: 0,
  /** The number of enemies killed since the player last fired a weapon. */
  combo: 0,
  /** The latest combo of more than one kill. */
  lastCombo: 0,

  // the end of the battle
  levelCompleted: false,
  /** Number of frames until the result screen opens. */
  levelCompleteDelay: LAST_FRAMES,
  /** Number of frames for which the victory animation has been running. */
  cheerFrame: 0,
  /** What the player has earned. Null until the mission has ended with a victory. */
  rewards: null as Rewards | null,
}));
