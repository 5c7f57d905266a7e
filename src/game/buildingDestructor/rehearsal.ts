// Plays the collapse of some buildings off-screen while the player is in the menus, so that the first collapse in a
// battle doesn't stutter. Browsers run code several times slower when they run it for the first time.
import { BitmapData, XML } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from '../battlefield/view';
import type { Tile } from '../box2dTiles/Tile';
import { tiles } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { SoundController } from '../sound/SoundController';
import { LevelData } from '../tables/LevelData';
import { UnitConfig } from '../tables/UnitConfig';
import { BuildingDestructorMain } from './BuildingDestructorMain';
import { frameSteps } from './battleFrame';
import { CannonBall } from './CannonBall';
import { moveView } from './camera';
import { buildNext } from './levelBuilder';
import { closeInput } from './pointer';

/** The number of a small level with many breakable blocks. */
const LEVEL = 11;
const FRAMES = 40;
const DAMAGE = 20;
/**
 * The first frame in which a tile is damaged. The frames before it are slow enough without damage, because all their
 * code runs for the first time.
 */
const FIRST_HIT = 3;
/** One in this many frames of the rehearsal is drawn, so that the menus stay smooth. */
const DRAW_INTERVAL = 4;

/**
 * Builds a level and plays some frames in which tiles are damaged. Each step of the generator builds one block or runs
 * a part of a frame. The battle is cleaned up even if the generator is stopped early.
 */
export function* rehearseCollapse(): Generator<void> {
  const battle = new BuildingDestructorMain();
  yield;
  new XML(LevelData.getLevelData(LEVEL) ?? '<level_data/>'); // runs the XML parser for the first time
  yield;
  const picture = new BitmapData(VIEWWINDOWWIDTH, VIEWWINDOWHEIGHT, true, 0);
  battle.level = LEVEL;
  try {
    battle.initGame();
    closeInput();
    yield;
    while (!buildNext()) yield;
    const targets = tiles.dynamicObjects.filter((tile) => tile.kind === 'object' || isBreakable(tile));
    for (let frame = 0; frame < FRAMES; frame++) {
      const target = targets[Math.floor((frame / FRAMES) * targets.length)];
      const steps = target && frame >= FIRST_HIT ? [() => hit(target), ...frameSteps] : frameSteps;
      for (const step of steps) {
        runMuted(step);
        yield;
      }
      if (frame % DRAW_INTERVAL === 0) yield* drawLayers(picture);
    }
  } finally {
    battle.cleanUp();
    picture.dispose();
  }
}
function* drawLayers(picture: BitmapData): Generator<void> {
  const { mapContainer } = Battle;
  for (let i = 0; i < mapContainer.numChildren; i++) {
    picture.draw(mapContainer.getChildAt(i)!, mapContainer.transform.matrix);
    yield;
  }
}
const isBreakable = (tile: Tile): boolean => tile.kind === 'block' && !tile.indestructible;
/** Centres the view on a tile and damages the tile. */
function hit(tile: Tile): void {
  moveView(VIEWWINDOWWIDTH / 2 - tile.x, VIEWWINDOWHEIGHT / 2 - tile.y);
  if (tile.kind === 'object' || tile.kind === 'block') tile.applyDamage(DAMAGE);
  if (tile.kind !== 'block') return;
  const rocket = CannonBall.of(UnitConfig.ROCKET, Battle.layers.units);
  rocket.spareFriends();
  rocket.launch(tile.x, tile.y - Config.GRIDSIZE, 0, 20);
}
/** Runs a step without sound. The menus, which run between the steps, keep theirs. */
function runMuted(play: () => void): void {
  const { soundOn } = SoundController;
  SoundController.soundOn = false;
  try {
    play();
  } finally {
    SoundController.soundOn = soundOn;
  }
}
