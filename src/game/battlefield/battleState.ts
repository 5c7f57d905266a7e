// The state of the battle that files of several layers share. All other state is declared in the file that changes it.
// Unless noted otherwise, positions are in pixels of the map and times are in frames. The physics world uses metres.
import type { Clips } from 'film-clips';
import { b2AABB, type b2ContactListener, b2Vec2, b2World } from '../../../physics/box2d';
import type { int } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { Config } from '../general/Config';
import { perBattle } from '../general/perBattle';

/** The limits of the physics world in metres: left, top, right, bottom. Bodies outside of them are frozen. */
const WORLD_BOUNDS = [-150, -150, 500, 150] as const;
/** How often the physics engine corrects the contacts and joints in each step. */
const ITERATIONS = 15;

const state = perBattle(() => ({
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
  dropshipGraphic: null as Clips['DropShip'] | null,

  // the size of the map, in pixels
  MAPPIXELWIDTH: 0,
  MAPPIXELHEIGHT: 0,
  /** The y of the ground's surface at the left edge of the map. Infinite until that part of the map has been built. */
  groundLevelY: Number.POSITIVE_INFINITY,

  /** True while the pointer is over a button on top of the battlefield. The battle then ignores presses. */
  overSpecialButton: false,
}));

/** The state for all other files. Only the functions of this file change it. */
export const Battle: Readonly<typeof state> = state;

/** Creates the physics world. `listener` is notified when bodies touch. */
export function openWorld(listener: b2ContactListener): void {
  const bounds = new b2AABB();
  bounds.lowerBound.Set(WORLD_BOUNDS[0], WORLD_BOUNDS[1]);
  bounds.upperBound.Set(WORLD_BOUNDS[2], WORLD_BOUNDS[3]);
  state.world = new b2World(bounds, new b2Vec2(0, Config.GRAVITY), true);
  state.world.SetContactListener(listener);
}
/** Called once a frame, unless the battle is paused. */
export function moveBodies(): void {
  state.frame++;
  state.world?.Step(Config.TIME_STEP, ITERATIONS);
}
export function setMapSize(width: int, height: int): void {
  state.MAPPIXELWIDTH = width;
  state.MAPPIXELHEIGHT = height;
}
/** Called for each block of the ground's surface, from left to right. Only the first one counts. */
export function setGroundLevel(y: int): void {
  if (state.groundLevelY === Number.POSITIVE_INFINITY) state.groundLevelY = y;
}
export function addShipToMap(ship: Clips['DropShip']): void {
  state.dropshipGraphic = ship;
  state.layers.front.addChild(ship);
}
export function setOverSpecialButton(isOver: boolean): void {
  state.overSpecialButton = isOver;
}
