/*
 * Checks that the rehearsed collapse breaks blocks silently and leaves no battle behind, whether
 * its generator runs to the end or is stopped by `return`. The tests advance the generator by
 * hand, one `yield` at a time, and look at the world and the tile lists that battles share. The
 * levels have to be loaded first, because the rehearsal builds one of them.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import documents from 'made-levels';
import { startBattles } from '../../../tools/testing/battle';
import { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWHEIGHT, VIEWWINDOWWIDTH } from '../battlefield/view';
import { tiles } from '../box2dTiles/tileLists';
import { ParticleSystem } from '../particles/ParticleSystem';
import { SoundController } from '../sound/SoundController';
import { LevelData } from '../tables/LevelData';
import { BuildingDestructorMain } from './BuildingDestructorMain';
import { rehearseCollapse } from './rehearsal';

before(async () => {
  await startBattles();
  LevelData.ALLLEVELS = documents;
  ParticleSystem.init(new MovieClip(), VIEWWINDOWWIDTH, VIEWWINDOWHEIGHT);
});

test('the rehearsal of a collapse breaks blocks without sound, and cleans up even if it is stopped early', () => {
  const heard: string[] = [];
  SoundController.soundsClip = { getChildByName: (name: string) => void heard.push(name) } as never;
  const leftovers = () => [Battle.world, ...tiles.dynamicObjects, ...tiles.staticObjects];
  let broken = 0;
  // The highest count is kept while the generator runs, because a count taken after the loop would
  // be 0: the tiles are cleaned up by then.
  for (const _ of rehearseCollapse())
    broken = Math.max(broken, tiles.dynamicObjects.filter((tile) => tile.kind === 'pieces').length);
  assert.ok(broken > 10, `${broken} blocks broke`);
  assert.deepEqual([leftovers(), SoundController.soundOn, heard], [[null], true, []]);

  const early = rehearseCollapse();
  for (let i = 0; i < 90; i++) early.next();
  assert.ok(tiles.dynamicObjects.length > 0);
  // `return` resumes the generator at the `yield` where it waits and so runs its `finally` block,
  // which cleans up the battle.
  early.return(undefined);
  assert.deepEqual(leftovers(), [null]);
});

test('only the battle that is running can clean up, and a new battle replaces it', () => {
  const rehearsal = rehearseCollapse();
  for (let i = 0; i < 90; i++) rehearsal.next();
  const { world } = Battle;
  const next = new BuildingDestructorMain(); // the battle that the player is about to choose in the menus
  // `next` hasn't called `initGame` yet, so its `cleanUp` must leave the world of the rehearsal
  // alone.
  next.cleanUp();
  assert.ok(world && Battle.world === world);
  rehearsal.next();
  next.level = 1;
  next.initGame();
  const replacement = Battle.world;
  assert.ok(replacement && replacement !== world);
  rehearsal.return(undefined);
  assert.equal(Battle.world, replacement);
  next.cleanUp();
  assert.equal(Battle.world, null);
});
