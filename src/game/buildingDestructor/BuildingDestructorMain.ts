import { define } from '../../kernel/asc';
import { markScrolling } from '../../playerglobal/extensions';
import { battleChance } from '../battlefield/battleChance';
import { Battle, openWorld } from '../battlefield/battleState';
import { ContactDetector } from '../box2dTiles/ContactDetector';
import { destroyTiles } from '../box2dTiles/tileLists';
import { Main } from '../game/Main';
import { chance } from '../general/chance';
import { perBattle, resetBattle } from '../general/perBattle';
import { screen } from '../general/screen';
import { ParticleSystem } from '../particles/ParticleSystem';
import { addBackground, removeBackground } from './background';
import { runFrame } from './battleFrame';
import { groupingOff } from './command';
import { removeBaddiePointers } from './edgePointers';
import { write } from './hud';
import { loadLevel } from './levelBuilder';
import { cleanUpMiniMap } from './miniMap';
import { closeInput, openInput } from './pointer';

/** Seeds of `battleChance` are below this number. */
const SEEDS = 0x100000000;

/**
 * `battle` is the object that started the running battle. Only this object may clean up: while `rehearsal.ts` plays a
 * battle behind the menus, the object for the player's next battle exists already. Null between battles.
 */
const owner = perBattle(() => ({ battle: null as BuildingDestructorMain | null }));

/** Runs the battles, one after the other. */
export class BuildingDestructorMain extends Main {
  override initGame(): void {
    owner.battle?.cleanUp(); // a level can be restarted before its battle has ended
    resetBattle();
    battleChance.seed(chance.below(SEEDS));
    const { gameContainer, particleClip, mission } = screen.battleScreen;
    markScrolling(gameContainer);
    addBackground(gameContainer);
    const { mapContainer } = Battle;
    mapContainer.visible = false;
    for (const layer of Object.values(Battle.layers)) mapContainer.addChild(layer);
    gameContainer.addChild(mapContainer);
    if (ParticleSystem.inited) ParticleSystem.addParticleLayer(particleClip);

    write(mission, this.level);
    openWorld(new ContactDetector());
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
