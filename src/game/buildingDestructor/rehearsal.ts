// What a browser runs for the first time takes it several times as long. So the first collapse of a session takes place unseen, while
// the player is in the menus: the one that he sees doesn't halt.
import { BitmapData, type DisplayObject, MovieClip, XML } from '../../playerglobal/flash';
import type { Tile } from '../box2dTiles/Tile';
import { ParticleSystem } from '../particles/ParticleSystem';
import { SoundController } from '../sound/SoundController';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import { frameParts } from './battleFrame';
import { CannonBall } from './CannonBall';
import { LevelData } from './LevelData';
import { buildNext } from './levelBuilder';
import { UnitConfig } from './UnitConfig';

/** A small one, of which much can break. */
const LEVEL = 11;
const FRAMES = 40;
const DAMAGE = 20;
/** Frames in which nothing is hit yet: what is new doesn't come all at once. */
const PEACE = 3;
/** What it looks like is drawn in one of so many frames: the menus go on meanwhile. */
const PACE = 4;

/** A part of a frame, or a block of the level, at each step. Whoever ends it early leaves nothing behind. */
export function* rehearseCollapse(): Generator<void> {
  const battle = new Battle();
  yield;
  new XML(LevelData.getLevelData(LEVEL) ?? '<level_data/>'); // the parser is new, too
  yield;
  const picture = new BitmapData(Battle.VIEWWINDOWWIDTH, Battle.VIEWWINDOWHEIGHT, true, 0);
  battle.level = LEVEL;
  try {
    battle.initGame();
    Battle.__closeInput();
    ParticleSystem.addParticleLayer(new MovieClip());
    yield;
    while (!buildNext()) yield;
    const targets = Battle.dynamicObjects.filter((tile) => tile.kind === 'object' || isBreakable(tile));
    for (let frame = 0; frame < FRAMES; frame++) {
      const target = targets[Math.floor((frame / FRAMES) * targets.length)];
      if (target && frame >= PEACE) playUnheard(() => hit(target));
      yield;
      for (const part of frameParts) {
        playUnheard(() => part(battle));
        yield;
      }
      if (frame % PACE === 0) yield* drawLayers(picture);
    }
  } finally {
    battle.cleanUp();
    picture.dispose();
  }
}
function* drawLayers(picture: BitmapData): Generator<void> {
  const { gameContainer: camera } = Battle;
  if (!camera) return;
  for (let i = 0; i < camera.numChildren; i++) {
    picture.draw(camera.getChildAt(i) as DisplayObject, camera.transform.matrix);
    yield;
  }
}
const isBreakable = (tile: Tile): boolean => tile.kind === 'block' && !tile.indestructible;
/** In the middle of the view. */
function hit(tile: Tile): void {
  const { gameContainer: camera } = Battle;
  if (camera) {
    camera.x = Battle.VIEWWINDOWWIDTH / 2 - tile.x;
    camera.y = Battle.VIEWWINDOWHEIGHT / 2 - tile.y;
  }
  if (tile.kind === 'object') tile.applyDamage(DAMAGE);
  if (tile.kind !== 'block') return;
  tile.addCrack(DAMAGE);
  const rocket = CannonBall.__of(UnitConfig.ROCKET, Battle.unitsContainer);
  rocket.__spareFriends();
  rocket.__launch(tile.x, tile.y - Battle.TILEHEIGHT, 0, 20);
}
function playUnheard(play: () => void): void {
  const { soundOn } = SoundController;
  SoundController.soundOn = false;
  try {
    play();
  } finally {
    SoundController.soundOn = soundOn;
  }
}
