import { type b2Body, b2Vec2, type b2World } from '../../../physics/box2d';
import { define, type int } from '../../kernel/asc';
import type { MovieClip } from '../../playerglobal/flash';
import { clock } from '../clock';
import { Main } from '../game/Main';
import { update } from './battleFrame';
import { Battle } from './battleState';
import * as camera from './camera';
import * as command from './command';
import * as dropShip from './dropShip';
import * as edgePointers from './edgePointers';
import * as effects from './effects';
import * as explosions from './explosions';
import { createGems } from './FragileBlock';
import * as hud from './hud';
import { cleanUp, initGame } from './lifecycle';
import * as miniMap from './miniMap';
import * as pointQueries from './pointQueries';
import * as scoring from './scoring';
import * as strikes from './strikes';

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
    initGame(this);
  }
  override update(): void {
    update(this);
  }
  override cleanUp(): void {
    super.cleanUp();
    cleanUp(this);
  }
  /** Called by the options panel when the quality changes. Does nothing, because the battle has no glow effects. */
  applyGlows(): void {}
  static {
    define(this, 'com.brindlewick.buildingDestructor::BuildingDestructorMain', { plain: true });
  }
}

// Code that looks up the class by its name finds the state and the functions of the battle there. The game itself
// imports them from the files that define them.
const functions = {
  ...camera,
  ...command,
  ...dropShip,
  ...edgePointers,
  ...effects,
  ...explosions,
  ...hud,
  ...miniMap,
};
Object.assign(BuildingDestructorMain, functions, pointQueries, scoring, strikes, { createGems, getTime: clock.now });
for (const name of Object.keys(Battle) as (keyof typeof Battle)[])
  Object.defineProperty(BuildingDestructorMain, name, {
    get: () => Battle[name],
    set: (value) => Object.assign(Battle, { [name]: value }),
  });
