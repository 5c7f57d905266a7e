// Checks the collapses that assets/levels/README.md describes: a single shot causes them, and nothing falls without
// one.
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { openBattle, play, startBattles } from '../../../tools/testing/battle';
import { Battle } from '../battlefield/battleState';
import { blockGrid } from '../box2dTiles/blockGrid';
import type { CrackableBlock } from '../box2dTiles/CrackableBlock';
import { tiles } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { FragileBlockConfig as Kind, type ObjectType } from '../tables/FragileBlockConfig';
import type { FragileBlock } from './FragileBlock';

before(startBattles);

/**
 * The filter makes a new array, so tiles that a test picked before the collapse can still be
 * counted afterwards, even if `tiles.dynamicObjects` has changed by then.
 */
const objects = (): FragileBlock[] => tiles.dynamicObjects.filter((tile) => tile.kind === 'object');

test('while nobody shoots, nothing falls, explodes or dies in any level', () => {
  for (let level = 1; level <= Config.NUMBEROFLEVELS; level++) {
    const battle = openBattle(level, level);
    // Both lists are taken before the battle runs, so that a block or an object that is lost on
    // the way is still checked.
    const things = objects();
    // Blocks whose phase is `fixed` are left out. The others must still be `held` at the end, so a
    // block that was already loose at the start fails the test, too.
    const blocks = tiles.dynamicObjects.filter((tile) => tile.kind === 'block' && tile.phase !== 'fixed');
    play(battle, 150);
    assert.deepEqual(
      (blocks as CrackableBlock[]).filter(({ phase }) => phase !== 'held').map(({ x, y }) => [x, y]),
      [],
      `level ${level}: blocks came loose`,
    );
    // Any loss of health counts, not only death, because health is compared with the full value of
    // the type.
    const hurt = things.filter(({ blockHealth, type }) => blockHealth < type.health);
    assert.equal(hurt.length, 0, `level ${level}: somebody was hurt`);
    battle.cleanUp();
  }
});

/** Damages a solid block in the same way as a laser. */
const shoot = (column: number, row: number): void => blockGrid.at(1, column, row)?.applyShot(5);
/** The block to shoot, and the types of objects (`victims`) of which the collapse must kill `atLeast` this many. */
const COLLAPSES: readonly (readonly [
  name: string,
  level: number,
  column: number,
  row: number,
  atLeast: number,
  ...victims: ObjectType[],
])[] = [
  ['the lookout on his tower', 1, 26, 8, 1, Kind.STANDARDALIENL],
  ['two of three guards under the loft', 2, 34, 15, 2, Kind.STANDARDALIENL],
  ['the aliens on the gallery', 4, 25, 13, 3, Kind.STANDARDALIENL],
  ['the fire bombers in their tree', 5, 35, 17, 4, Kind.STANDARDALIEN2L, Kind.STANDARDALIEN2R],
  ['crawlers and guards under the shelf', 6, 43, 17, 3, Kind.STANDARDALIENL, Kind.SCUTTLEBADDIE2L],
  ['guards in the mine', 9, 40, 21, 2, Kind.STANDARDALIENL, Kind.STANDARDALIENR],
  ['the plants of the greenhouse', 10, 28, 17, 2, Kind.PLANTALIEN1L, Kind.PLANTALIEN1R],
  ['a plant beside the sleeping mother', 11, 61, 12, 1, Kind.PLANTALIEN1L],
  ['all captives under the powder', 12, 37, 14, 3, Kind.BIGCIVILIANS],
  ['the nests in the well, under a chapel', 13, 34, 18, 3, Kind.BUGNEST1, Kind.BUGNEST1R],
  ['guards on the loose planks', 14, 28, 16, 3, Kind.STANDARDALIENL],
  ['a guard on a wall with one foot', 16, 43, 18, 1, Kind.STANDARDALIENL],
  ['guards on the gallery and below it', 20, 50, 10, 4, Kind.STANDARDALIENL, Kind.STANDARDALIEN2L],
];
// The subtests are awaited one by one, because the battles share global state such as `tiles` and
// `blockGrid`. If a level has changed and no block is at the given place, `shoot` does nothing. As
// nothing dies without a shot, the minimum of victims is then missed.
test('one shot kills or destroys', async (t) => {
  for (const [name, level, column, row, atLeast, ...victims] of COLLAPSES)
    await t.test(name, () => {
      // The minimum has to be reached with each seed, so a collapse that kills only by luck isn't
      // enough.
      for (const seed of [1, 2, 3]) {
        const battle = openBattle(level, seed);
        // The victims are picked before the shot. For the gallery of level 4, at least 3 of these
        // guards must be without health at the end.
        const those = objects().filter(({ type }) => victims.includes(type));
        shoot(column, row);
        play(battle, 250);
        const dead = those.filter(({ blockHealth }) => blockHealth <= 0).length;
        assert.ok(dead >= atLeast, `seed ${seed}: ${dead} of ${those.length} died`);
        battle.cleanUp();
      }
    });
  /**
   * Ignites a level's first barrel, and returns how many objects of a type are destroyed. `x` is the left edge of the
   * view.
   */
  const lightFirst = (level: number, x: number, row: typeof Kind.OILBARREL): number => {
    const battle = openBattle(level, 1);
    const things = objects();
    // The map moves left under the view: with `x` = 1700 the container is at -1700, which puts the
    // map's pixel 1700 at the left edge.
    Battle.mapContainer.x = -x;
    // One point of damage to the first barrel in the list starts everything, also where nests are
    // counted.
    things.find(({ type }) => type === Kind.OILBARREL)?.applyDamage(1);
    play(battle, 250);
    // `row` is the type to count. Here the `destroyed` flag decides, not the health.
    const count = things.filter(({ type, destroyed }) => type === row && destroyed).length;
    battle.cleanUp();
    return count;
  };
  await t.test('the barrels of the powder tower', () => assert.ok(lightFirst(17, 1700, Kind.OILBARREL) >= 15));
  await t.test('the nests in three houses', () => assert.equal(lightFirst(8, 1200, Kind.BUGNEST1), 3));
});
