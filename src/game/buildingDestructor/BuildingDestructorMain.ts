import { b2AABB, type b2Body, b2Vec2, b2World } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import { MovieClip } from '../../playerglobal/flash';
import { basicTile } from '../box2dTiles/basicTile';
import { blockGrid } from '../box2dTiles/blockGrid';
import { ContactDetector } from '../box2dTiles/ContactDetector';
import { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { chance } from '../chance';
import { Controller } from '../game/Controller';
import { Main } from '../game/Main';
import { ScreenShaker } from '../general/ScreenShaker';
import { Trig } from '../general/Trig';
import { ParticleSystem } from '../particles/ParticleSystem';
import { make } from '../symbols/make';
import { battleChance } from './battleChance';
import { update } from './battleFrame';
import { Battle, releaseContents, resetBattle } from './battleState';
import * as command from './command';
import { FragileBlock } from './FragileBlock';
import { lightOf } from './landLight';
import { loadLevel } from './levelBuilder';
import * as miniMap from './miniMap';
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

/** Runs the battles, one after the other. Most of their state is in `Battle`. */
export class BuildingDestructorMain extends Main {
  m_world: b2World | null = null;
  readonly gravity = new b2Vec2(0, Battle.GRAVITY);
  readonly m_timeStep = Battle.TIME_STEP;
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
    this.cleanUp(); // a level can be restarted before its battle has ended
    const root = Controller.root?.gameContainer;
    resetBattle();
    battleChance.seed(chance.below(SEEDS));
    this.loadingLevel = true;
    if (root) {
      root.__internal.__scrolls = true;
      this.__makeBackground(root);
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
    const world = new b2World(bounds, this.gravity, true);
    world.SetContactListener(new ContactDetector());
    this.m_world = world;
    basicTile.box2dWorld = world;
    Trig.setup();
    for (const name of LAYERS) {
      const layer = new MovieClip();
      ownerOf(this, name)[name] = layer;
      container.addChild(layer);
    }
    showMap();
    openInput();
    loadLevel(this);
    for (const name of LAYERS) {
      const layer = ownerOf(this, name)[name];
      const light = lightOf(this.currentBG, name);
      if (layer && light) layer.transform.colorTransform = light;
    }
    command.groupingOff();
  }
  __makeBackground(root: MovieClip): void {
    this.bgLayer = new MovieClip();
    this.farBGClip = make<MovieClip>('ParallaxFG2');
    this.nearBGClip = make<MovieClip>('ParallaxFG1');
    for (const clip of [this.farBGClip, this.nearBGClip]) {
      clip.visible = false; // until the first frames of the battle, because the type of land isn't known yet
      this.bgLayer.addChild(clip);
    }
    root.addChild(this.bgLayer);
  }
  override update(): void {
    update(this);
  }
  /** Removes everything that belongs to the battle. Does nothing if there is no battle. */
  override cleanUp(): void {
    super.cleanUp();
    const { gameContainer: container } = Battle;
    if (!container) return;
    closeInput();
    miniMap.cleanUpMiniMap();
    Zapper.cleanUp();
    ParticleSystem.cleanUp();
    ParticleSystem.removeAllLayers();
    FragileBlock.baddiesDied = 0;
    FragileBlock.explosiveQueue = [];
    for (const pointer of Battle.baddiePointers) pointer.destroy();
    this.bgLayer?.parent?.removeChild(this.bgLayer);
    while (container.numChildren) container.removeChildAt(0);
    for (const list of [Battle.dynamicObjects, Battle.staticObjects])
      for (let i = list.length - 1; i >= 0; i--) {
        const tile = list[i];
        tile?.destroy();
        if (tile?.kind === 'block') tile.destroyChunks();
      }
    this.m_world?.Destroy(); // also destroys the bodies that don't belong to a tile
    this.m_world = null;
    this.dropShipBody = null;
    basicTile.box2dWorld = null;
    CrackableBlock.cleanUpBlockAnims();
    CrackableBlock.unStaticCue = [];
    CrackableBlock.blockBreakCue = [];
    ContactDetector.contactStack = [];
    blockGrid.clear();
    container.parent?.removeChild(container);
    for (const name of LAYERS) ownerOf(this, name)[name] = null;
    releaseContents();
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::BuildingDestructorMain', { plain: true });
  }
}

/** Adds an empty map to the loading screen. The level builder then draws the level into it. */
function showMap(): void {
  const holder = Controller.root?.pleaseWaitMessage?.genScreen?.miniMap?.dynamicObjects;
  if (!holder) return;
  if (!Battle.mapBitmapData) miniMap.createMapBitmap();
  Battle.mapBitmapData?.fillRect(Battle.mapRect, 0);
  if (Battle.mapBitmap) holder.addChild(Battle.mapBitmap);
}
