import { b2AABB, b2Vec2, b2World } from '../../../physics/box2d';
import { define } from '../../kernel/asc';
import { markScrolling } from '../../playerglobal/extensions';
import { battleChance } from '../battlefield/battleChance';
import { Battle } from '../battlefield/battleState';
import { ContactDetector } from '../box2dTiles/ContactDetector';
import { destroyTiles } from '../box2dTiles/tileLists';
import { Main } from '../game/Main';
import { Config } from '../general/Config';
import { chance } from '../general/chance';
import { perBattle, resetBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { ParticleSystem } from '../particles/ParticleSystem';
import { addBackground, removeBackground } from './background';
import { runFrame } from './battleFrame';
import { groupingOff } from './command';
import { removeBaddiePointers } from './edgePointers';
import { loadLevel } from './levelBuilder';
import { cleanUpMiniMap } from './miniMap';
import { closeInput, openInput } from './pointer';

/** The limits of the physics world in metres: left, top, right, bottom. Bodies outside of them are frozen. */
const WORLD_BOUNDS = [-150, -150, 500, 150] as const;
/** Seeds of `battleChance` are below this number. */
const SEEDS = 0x100000000;

/**
 * `battle` is the object that started the running battle. Only this object may clean up: while `rehearsal.ts` plays a
 * battle behind the menus, the object for the player's next battle exists already. Null between battles.
 */
const owner = perBattle(() => ({ battle: null as BuildingDestructorMain | null }));

/** Runs the battles, one after the other. Most of their state is in `Battle`. */
export class BuildingDestructorMain extends Main {
  override initGame(): void {
    owner.battle?.cleanUp(); // a level can be restarted before its battle has ended
    resetBattle();
    battleChance.seed(chance.below(SEEDS));
    const { gameContainer, particleClip } = screen.battleScreen;
    markScrolling(gameContainer);
    addBackground(gameContainer);
    const { mapContainer } = Battle;
    mapContainer.visible = false;
    for (const layer of Object.values(Battle.layers)) mapContainer.addChild(layer);
    gameContainer.addChild(mapContainer);
    if (ParticleSystem.inited) ParticleSystem.addParticleLayer(particleClip);

    const bounds = new b2AABB();
    bounds.lowerBound.Set(WORLD_BOUNDS[0], WORLD_BOUNDS[1]);
    bounds.upperBound.Set(WORLD_BOUNDS[2], WORLD_BOUNDS[3]);
    const world = new b2World(bounds, new b2Vec2(0, Config.GRAVITY), true);
    world.SetContactListener(new ContactDetector());
    Battle.world = world;
    owner.battle = this;
    openInput();
    loadLevel(Math.trunc(this.level));
    groupingOff();
  }
  override update(): void {
    const end = runFrame();
    if (end === 'won') this.levelComplete();
    else if (end === 'lost') this.gameOver();
  }
  /** Removes everything that belongs to the battle. Does nothing unless this object has started the running battle. */
  override cleanUp(): void {
    if (owner.battle !== this) return;
    const { mapContainer, world } = Battle;
    closeInput();
    cleanUpMiniMap();
    ParticleSystem.cleanUp();
    ParticleSystem.removeAllLayers();
    removeBaddiePointers();
    removeBackground();
    while (mapContainer.numChildren) mapContainer.removeChildAt(0);
    destroyTiles();
    world?.Destroy(); // also destroys the bodies that don't belong to a tile
    mapContainer.parent?.removeChild(mapContainer);
    resetBattle();
  }
  static {
    define(this, 'com.brindlewick.buildingDestructor::BuildingDestructorMain', { plain: true });
  }
}
