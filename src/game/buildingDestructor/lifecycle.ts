// Sets up a battle, and cleans up after it.

import { b2AABB, b2World } from '../../../physics/box2d';
import { MovieClip } from '../../playerglobal/flash';
import { basicTile } from '../box2dTiles/basicTile';
import { blockGrid } from '../box2dTiles/blockGrid';
import { ContactDetector } from '../box2dTiles/ContactDetector';
import { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { chance } from '../chance';
import { Controller } from '../game/Controller';
import { ScreenShaker } from '../general/ScreenShaker';
import { Trig } from '../general/Trig';
import { ParticleSystem } from '../particles/ParticleSystem';
import { make } from '../symbols/make';
import type { BuildingDestructorMain } from './BuildingDestructorMain';
import { battleChance } from './battleChance';
import { Battle, releaseContents, resetBattle } from './battleState';
import { groupingOff } from './command';
import { FragileBlock } from './FragileBlock';
import { lightOf } from './landLight';
import { loadLevel } from './levelBuilder';
import { cleanUpMiniMap, createMapBitmap } from './miniMap';
import { closeInput, openInput } from './pointer';
import { forgetView } from './view';
import { Zapper } from './Zapper';

/** The limits of the physics world in metres: left, top, right, bottom. Bodies outside of them are frozen. */
const WORLD_BOUNDS = [-150, -150, 500, 150] as const;
/** Seeds of `battleChance` are below this number. */
const SEEDS = 0x100000000;
/** The display layers from bottom to top. Each is a property of `Battle` or of the `BuildingDestructorMain` object. */
const LAYERS = [
  'frontChunksContainer_bg',
  'bgTilesContainer',
  'backTilesContainerBehind2',
  'groundTilesContainer',
  'backTilesContainerBehind',
  'backAnimLayer',
  'backTilesContainer',
  'front_frontTilesContainer',
  'fragileBlocksContainer',
  'unitsContainer',
  'frontChunksContainer_back',
  'frontTilesContainer',
  'frontChunksContainer',
  'frontAnimLayer',
  'explosionContainer',
] as const;
type Layers = Partial<Record<(typeof LAYERS)[number], MovieClip | null>>;
const ownerOf = (battle: BuildingDestructorMain, layer: string): Layers => (layer in Battle ? Battle : battle);

export function initGame(battle: BuildingDestructorMain): void {
  cleanUp(battle); // a level can be restarted before its battle has ended
  const root = Controller.root?.gameContainer;
  resetBattle();
  battleChance.seed(chance.below(SEEDS));
  battle.loadingLevel = true;
  if (root) {
    root.__internal.__scrolls = true;
    makeBackground(battle, root);
  }
  const container = new MovieClip();
  container.visible = false;
  Battle.gameContainer = container;
  forgetView();
  root?.addChild(container);
  if (root) ScreenShaker.init(root);
  const particles = Controller.root?.particleClip;
  if (particles) ParticleSystem.addParticleLayer(particles);

  const bounds = new b2AABB();
  bounds.lowerBound.Set(WORLD_BOUNDS[0], WORLD_BOUNDS[1]);
  bounds.upperBound.Set(WORLD_BOUNDS[2], WORLD_BOUNDS[3]);
  const world = new b2World(bounds, battle.gravity, true);
  world.SetContactListener(new ContactDetector());
  battle.m_world = world;
  basicTile.box2dWorld = world;
  Trig.setup();
  for (const name of LAYERS) {
    const layer = new MovieClip();
    ownerOf(battle, name)[name] = layer;
    container.addChild(layer);
  }
  showMap();
  openInput();
  loadLevel(battle);
  for (const name of LAYERS) {
    const layer = ownerOf(battle, name)[name];
    const light = lightOf(battle.currentBG, name);
    if (layer && light) layer.transform.colorTransform = light;
  }
  groupingOff();
}
/** Adds an empty map to the loading screen. The level builder then draws the level into it. */
function showMap(): void {
  const holder = Controller.root?.pleaseWaitMessage?.genScreen?.miniMap?.dynamicObjects;
  if (!holder) return;
  if (!Battle.mapBitmapData) createMapBitmap();
  Battle.mapBitmapData?.fillRect(Battle.mapRect, 0);
  if (Battle.mapBitmap) holder.addChild(Battle.mapBitmap);
}
function makeBackground(battle: BuildingDestructorMain, root: MovieClip): void {
  battle.bgLayer = new MovieClip();
  battle.farBGClip = make<MovieClip>('ParallaxFG2');
  battle.nearBGClip = make<MovieClip>('ParallaxFG1');
  for (const clip of [battle.farBGClip, battle.nearBGClip]) {
    clip.visible = false; // until the first frames of the battle, because the type of land isn't known yet
    battle.bgLayer.addChild(clip);
  }
  root.addChild(battle.bgLayer);
}

/** Removes everything that belongs to the battle. Does nothing if there is no battle. */
export function cleanUp(battle: BuildingDestructorMain): void {
  const { gameContainer: container } = Battle;
  if (!container) return;
  closeInput();
  cleanUpMiniMap();
  Zapper.cleanUp();
  ParticleSystem.cleanUp();
  ParticleSystem.removeAllLayers();
  FragileBlock.baddiesDied = 0;
  FragileBlock.explosiveQueue = [];
  for (const pointer of Battle.baddiePointers) pointer.destroy();
  battle.bgLayer?.parent?.removeChild(battle.bgLayer);
  while (container.numChildren) container.removeChildAt(0);
  for (const list of [Battle.dynamicObjects, Battle.staticObjects])
    for (let i = list.length - 1; i >= 0; i--) {
      const tile = list[i];
      tile?.destroy();
      if (tile?.kind === 'block') tile.destroyChunks();
    }
  destroyWorld(battle);
  CrackableBlock.cleanUpBlockAnims();
  CrackableBlock.unStaticCue = [];
  CrackableBlock.blockBreakCue = [];
  ContactDetector.contactStack = [];
  blockGrid.clear();
  container.parent?.removeChild(container);
  for (const name of LAYERS) ownerOf(battle, name)[name] = null;
  releaseContents();
}
/** Destroys the physics world with all its bodies, including those that don't belong to a tile. */
function destroyWorld(battle: BuildingDestructorMain): void {
  battle.m_world?.Destroy();
  battle.m_world = null;
  battle.dropShipBody = null;
  basicTile.box2dWorld = null;
}
