/*
 * Plays small battles on levels drawn as text and checks how enemies, captives, barrels, nests and
 * gems wake, take damage, fall, burn and die. A test draws a level, plays a number of frames, then
 * reads the objects or the counters in `results`. Tiles, results and the battle are shared module
 * state, so a test closes each battle with `cleanUp` before another one opens. Hits and kills only
 * lower an object's health; the death itself follows in a later update, which is why frames are
 * played between an action and its check.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { b2Vec2 } from '../../../physics/box2d';
import { draw, openBattle, play, startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import type { MovieClip } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { basicTile, cornersOf } from '../box2dTiles/basicTile';
import { blockGrid } from '../box2dTiles/blockGrid';
import { CollisionFilterDefs as Filter } from '../box2dTiles/CollisionFilterDefs';
import { addTile, tiles } from '../box2dTiles/tileLists';
import { Config } from '../general/Config';
import { make } from '../general/make';
import { SoundController } from '../sound/SoundController';
import { FragileBlockConfig as Kind, type ObjectType } from '../tables/FragileBlockConfig';
import { UnitConfig } from '../tables/UnitConfig';
import type { ArmyUnitInPlay } from './ArmyUnitInPlay';
import { CannonBall } from './CannonBall';
import { stopSeeking } from './camera';
import { explosionQueue } from './explosionQueue';
import { addObject, type FragileBlock, PICTURE } from './FragileBlock';
import type { Nest } from './objects/attacks/Nest';
import type { Hops } from './objects/Patrol';
import { results } from './scoring';

before(startBattles);

/**
 * Ids start at 1, so the first row of the list has id 1. For a row that the list repeats,
 * `indexOf` gives the id of its first copy.
 */
const idOf = (row: ObjectType): number => Kind.ALLFRAGILEBLOCKS.indexOf(row) + 1;
/**
 * Filters the live tile list anew in each call. An array kept from an earlier call still holds
 * objects that have been destroyed since.
 */
const objects = (): FragileBlock[] => tiles.dynamicObjects.filter((tile) => tile.kind === 'object');
/** The layer and the tile id of each character in the levels of these tests. */
const IDS = {
  '#': [1, 1],
  a: [2, idOf(Kind.STANDARDALIENL)],
  o: [2, idOf(Kind.OILBARREL)],
  p: [2, idOf(Kind.POPUPBADDIEL)],
  n: [2, idOf(Kind.BUGNEST1)],
  w: [2, idOf(Kind.BOSSTESLA)],
  s: [2, idOf(Kind.BOSSWORM)],
  b: [2, idOf(Kind.SCUTTLEBADDIE2L)],
  c: [2, idOf(Kind.BIGCIVILIANS)],
  W: [1, 115],
} as const;
/** Opens a battle on flat ground. The objects of `row` are in view and far enough from the ship to attack units. */
function openField(row: string) {
  // Three rows of 40 cells: air, the objects from column 16 on, and solid ground. `row` may have
  // up to 24 characters, because `padEnd` doesn't shorten a longer one.
  const battle = openBattle(draw(['.'.repeat(40), `${'.'.repeat(16)}${row}`.padEnd(40, '.'), '#'.repeat(40)], IDS));
  Battle.mapContainer.x = -450;
  // Objects work out in their update whether they are in view, so one frame must pass after the
  // map has moved.
  play(battle, 1);
  return battle;
}
/** Adds a fake unit that stands at `x` and adds up the damage that it takes. */
function addUnit(x: number, changes: Partial<ArmyUnitInPlay> = {}): { hits: number } {
  // `changes` comes after the defaults and overrides them, but `applyDamage` comes last, so the
  // damage is counted in any case.
  const unit = Object.assign(new basicTile(), {
    shapeCollisionFilterCat: Filter.FRIENDLYUNITCAT,
    shapeCollisionFilterMask: Filter.FRAGILEBLOCKSMASK,
    isAlive: true,
    canBeAttacked: true,
    type: UnitConfig.RIFLEMEN,
    movement: {},
    teleport: {},
    hits: 0,
    ...changes,
    applyDamage(this: { hits: number }, amount: number) {
      this.hits += amount;
    },
  });
  // Gives this one instance its own `kind`, and leaves the other tiles as they are.
  Object.defineProperty(unit, 'kind', { value: 'unit' });
  // The outline and the collision filters must be set before `create`, the same order that
  // `initBlock` keeps.
  unit.pointList = cornersOf([-10, -20, 10, -20, 10, 20, -10, 20]);
  unit.create();
  unit.init(x, 60, Object.assign(make('AllUnitsClip'), { x, y: 60 }));
  addTile(unit as unknown as ArmyUnitInPlay);
  return unit;
}

test('the first shot wakes a sleeping enemy without hurting it', () => {
  const battle = openField('p');
  const [alien] = objects() as [FragileBlock];
  assert.deepEqual([alien.state, alien.enemy?.isMarked], ['idle', false]);
  // While the enemy is idle, `applyDamage` wakes it and returns before it takes any health, so 15
  // stays 15.
  alien.applyDamage(5, -1);
  assert.equal(alien.blockHealth, 15);
  // Long enough for the enemy to finish waking. The same hit then takes it from 15 to 10.
  play(battle, 13);
  assert.deepEqual([alien.state, alien.enemy?.isMarked], ['normal', true]);
  alien.applyDamage(5, -1);
  assert.equal(alien.blockHealth, 10);
  battle.cleanUp();
});

test('enemies wake, and the worm strikes, in step with their animations', () => {
  const battle = openField('p...s');
  const [alien, worm] = objects() as [FragileBlock, FragileBlock];
  for (const { enemy, type, clip } of [alien, worm]) {
    // An animation with n frames takes n - 1 steps from its first frame to its last, and the table
    // must have that number.
    assert.equal(type.wakingTime, (clip?.unitstate.popup?.totalFrames ?? 0) - 1);
    enemy?.wake();
  }
  let volleys = 0;
  for (let frame = 0; frame < 300; frame++) {
    // Remembers the tiles before the frame. Any tile that is new afterwards is taken for a shot,
    // and several new tiles in one frame count as one volley.
    const before = new Set(tiles.dynamicObjects);
    play(battle, 1);
    if (tiles.dynamicObjects.every((tile) => before.has(tile))) continue;
    volleys++;
    // Shots may only appear while the worm's clip shows the attack.
    assert.ok(worm.clip?.unitstate.bossAttack?.attacking);
  }
  assert.equal(volleys, 11);
  battle.cleanUp();
});

test('the clips of all objects are shown while any part of them is in view or they are active', () => {
  const battle = openField('');
  for (const [index, { activeBox }] of Kind.ALLFRAGILEBLOCKS.entries()) {
    const { clip } = addObject(index, 400, 100);
    // Measured in the clip's own coordinates, so the bounds are distances from the object's
    // position.
    const { left, right, top, bottom } = clip!.getBounds(clip);
    // `face` mirrors the clip, so the wider half can be on either side: with left -30 and right
    // 50, `side` is 50. The y axis points down, hence `-top` for the height above.
    for (const { side, above, below } of [{ side: Math.max(-left, right), above: -top, below: bottom }, activeBox]) {
      const isCovered = side <= PICTURE.side && above <= PICTURE.above && below <= PICTURE.below;
      assert.ok(isCovered, `object ${index + 1}: ${[side, above, below].join(' ')}`);
    }
  }
  battle.cleanUp();
});

test('captives who stand side by side speak one after the other', () => {
  const battle = openField('cc');
  const speakers = new Set<FragileBlock>();
  for (let frame = 0; frame < 200; frame++) {
    play(battle, 1);
    const speaking = objects().filter(({ clip }) => {
      const words = clip?.speech?.getChildAt(0) as MovieClip | undefined;
      return words?.currentLabel === 'speaks';
    });
    // Nobody may speak at the same time as the other. The set makes sure that both had a turn,
    // because silence would pass this check too.
    assert.ok(speaking.length < 2);
    for (const captive of speaking) speakers.add(captive);
  }
  assert.equal(speakers.size, 2);
  battle.cleanUp();
});

test('hits from behind do more damage to a nest, and none to a boss', () => {
  const battle = openField('n...w');
  const [nest, boss] = objects() as [FragileBlock, FragileBlock];
  // A sleeping object would only wake at the first hit and lose nothing.
  for (const object of [nest, boss]) object.enemy?.wake();
  play(battle, 1);
  // Both objects face left, so -1 is a hit from the front and 1 one from behind. 0, the unknown
  // side, differs from `blockDir` as well and counts as behind.
  const lost = [nest, boss].map((object) =>
    [-1, 1, 0].map((side) => {
      // Read again before each hit, because the damage adds up.
      const { blockHealth } = object;
      object.applyDamage(2, side);
      return blockHealth - object.blockHealth;
    }),
  );
  // The nest takes 2 from the front and 10 * 2 = 20 otherwise. The boss is armoured, so it takes
  // nothing except from the front.
  assert.deepEqual(lost, [
    [2, 20, 20],
    [2, 0, 0],
  ]);
  battle.cleanUp();
});

test('an enemy that waits for its explosion counts as killed if it leaves the map', () => {
  const battle = openField('b.b.b');
  const bombs = objects();
  for (const bomb of bombs) bomb.applyDamage(100);
  play(battle, 1);
  // The last bomb has no health but still waits for its turn to explode. It is moved out of the
  // map, in metres, before its death has been counted.
  bombs.at(-1)?.box2dBody?.SetXForm(new b2Vec2(20, 60), 0);
  play(battle, 10);
  assert.deepEqual([results.levelBaddiesKilled, results.levelBaddies], [3, 3]);
  battle.cleanUp();
});

test('barrels explode one after the other, and the alien beside them dies with a single cry', () => {
  const battle = openField('o.o.oa');
  const heard: string[] = [];
  // Notes the name of each sound that is looked up. `void` makes the lookup return undefined, so
  // no sound is found.
  SoundController.soundsClip = { getChildByName: (name: string) => void heard.push(name) } as never;
  const barrels = objects().filter(({ type }) => type === Kind.OILBARREL);
  const alien = objects().find((object) => object.isBaddie())!;
  for (const barrel of barrels) barrel.applyDamage(1);
  // The number of dead barrels after each of five frames. A barrel without health isn't 'dead'
  // until the queue lets it explode, so the number rises by one a frame.
  const dead = [0, 0, 0, 0, 0].map(() => {
    play(battle, 1);
    return barrels.filter(({ state }) => state === 'dead').length;
  });
  assert.deepEqual(dead, [0, 1, 2, 3, 3]);
  play(battle, 2);
  assert.equal(alien.state, 'dead');
  assert.equal(heard.filter((name) => name === 'aliendeathsound').length, 1);
  // The fake is static state that would outlive this battle.
  SoundController.soundsClip = null;
  // Barrels aren't counted as enemies, so the alien is the only one.
  assert.deepEqual([results.levelBaddies, results.levelBaddiesKilled, results.levelScore], [1, 1, 50]);
  // Exploded barrels and dead enemies start with a fade of 3 and lose 0.1 a frame. They are gone
  // after about 30 frames, and only the gems are left.
  play(battle, 60);
  assert.equal(objects().length, Kind.STANDARDALIENL.gems);
  assert.ok(objects().every((object) => object.isCollectible()));
  assert.deepEqual([tiles.levelBadUnits, explosionQueue.waiting], [[], []]);
  // Gems that nobody picks up disappear too.
  play(battle, 200);
  assert.equal(objects().length, 0);
  battle.cleanUp();
});

/**
 * A row of 40 cells with `thing` from column 16 on, for levels in which things stand above each
 * other.
 */
const row = (thing: string): string => `${'.'.repeat(16)}${thing}`.padEnd(40, '.');

test('a barrel explodes when a dead alien falls on it', () => {
  const battle = openBattle(draw([row('a'), row(''), row('o'), '#'.repeat(40)], IDS));
  const [barrel] = objects().filter((object) => !object.isBaddie());
  // The alien dies in the air, so it is a dead body that lands on the barrel two rows below.
  for (const alien of tiles.levelBadUnits) alien.kill();
  play(battle, 30);
  assert.equal(barrel?.isAlive, false);
  battle.cleanUp();
});

test('a nest that has released all its enemies releases another one when one of them dies', () => {
  const battle = openField('n');
  const [object] = objects() as [FragileBlock];
  object.enemy?.wake();
  play(battle, 1);
  const nest = object.enemy?.attack as Nest;
  // Leaves the nest a single enemy, so that the first release uses up its supply.
  Object.assign(nest, { left: 1 });
  // Disturbs the nest, then counts the living enemies that came out of it. The nest itself has no
  // `spawnedFrom` and isn't counted.
  const countAfter = (frames: number): number => {
    nest.disturb(2);
    play(battle, frames);
    return objects().filter(({ enemy, isAlive }) => enemy?.spawnedFrom && isAlive).length;
  };
  assert.equal(countAfter(60), 1);
  // Kills just the released enemy, because the nest has to live to replace it.
  for (const object of objects()) if (object.enemy?.spawnedFrom) object.kill();
  assert.equal(countAfter(60), 1);
  battle.cleanUp();
});

test("a battle isn't won while an enemy from a nest is alive", () => {
  const battle = openField('n');
  const [nest] = objects() as [FragileBlock];
  nest.enemy?.wake();
  play(battle, 1);
  const attack = nest.enemy?.attack as Nest;
  attack.release();
  nest.kill();
  play(battle, 5);
  // The released enemy isn't part of `levelBaddies`. The counters therefore already agree at 1 of
  // 1, and the battle still has to go on.
  assert.deepEqual([results.levelBaddiesKilled, results.levelBaddies, results.levelCompleted], [1, 1, false]);
  for (const object of objects()) object.kill();
  play(battle, 5);
  assert.equal(results.levelCompleted, true);
  battle.cleanUp();
});

test('a burning block sets fire to the barrel on it', () => {
  const battle = openBattle(draw(['.'.repeat(40), row('o'), row('W'), '#'.repeat(40)], IDS));
  Battle.mapContainer.x = -450;
  // Gives the barrel time to settle on the block, since fire spreads between tiles that touch.
  play(battle, 20);
  const [barrel] = objects();
  assert.equal(barrel?.isBurning, false);
  // Layer 1, column 16, row 2: the `W` under the barrel.
  blockGrid.at(1, 16, 2)!.setOnFire();
  play(battle, 5);
  assert.equal(barrel?.isBurning, true);
  battle.cleanUp();
});

test('an alien survives a short fall, but not a long one', () => {
  const fall = (height: number): number => {
    // Height 0 puts the alien in row 6, right above the ground, and height 3 puts it in row 3. The
    // ground then replaces row 7.
    const rows = Array.from({ length: 8 }, (_, i) => (i === 6 - height ? `${'.'.repeat(16)}a...` : '.'.repeat(20)));
    const battle = openBattle(draw([...rows.slice(0, 7), '#'.repeat(20)], IDS));
    play(battle, 60);
    // An alien that died has faded out by now and isn't found, which gives 0.
    const health = objects().find((object) => object.isBaddie())?.blockHealth ?? 0;
    battle.cleanUp();
    return health;
  };
  // The limit `DEADLY_FALL` must lie between a fall of two rows and one of three.
  assert.deepEqual([0, 2, 3].map(fall), [5, 5, 0]);
});

test('enemies and captives that leave the map count as dead', () => {
  const battle = openField('a.c');
  // Far below the ground, in metres.
  for (const { box2dBody } of objects()) box2dBody?.SetXForm({ x: 20, y: 900 / 35 } as never, 0);
  play(battle, 2);
  assert.deepEqual(objects(), []);
  const { levelBaddiesKilled, levelCivilians, levelCivilianDeaths, levelScore } = results;
  // The one captive object stands for two people, so both civilian counters are 2.
  assert.deepEqual([levelBaddiesKilled, levelCivilians, levelCivilianDeaths, levelScore], [1, 2, 2, 0]);
  battle.cleanUp();
});

test('hostages count as VIPs when they die, and not as civilians', () => {
  const battle = openField('c');
  const [hostage] = objects() as [FragileBlock];
  // Copies the type first, because the row of the table is shared by all objects of that type.
  hostage.type = { ...hostage.type, class: 'hostage' };
  hostage.applyDamage(1e6);
  play(battle, 2);
  assert.deepEqual([results.levelVIPsKills, results.levelCivilianDeaths, hostage.state], [1, 0, 'dead']);
  battle.cleanUp();
});

test('an enemy that gets into solid ground counts as dead, because nothing can reach it there', () => {
  const rows = ['.'.repeat(20), `${'.'.repeat(16)}a`.padEnd(20, '.'), ...Array(4).fill('#'.repeat(20))];
  const battle = openBattle(draw(rows, IDS));
  play(battle, 5);
  assert.equal(objects().length, 1);
  // The middle of column 16 and the border between rows 3 and 4, converted from pixels to metres.
  // The ground fills rows 2 to 5, so the alien is enclosed on all sides.
  const place = { x: (16.5 * Config.GRIDSIZE) / Config.m_physScale, y: (4 * Config.GRIDSIZE) / Config.m_physScale };
  objects()[0]?.box2dBody?.SetXForm(place as never, 0);
  play(battle, 2);
  assert.deepEqual([objects().length, results.levelBaddiesKilled], [0, 1]);
  battle.cleanUp();
});

test('an enemy in view shoots at a unit unless that is a hidden spy or a block is between them', () => {
  const attackOf = (row: string, isHidden = false, viewLeft = 450): { shoots: boolean; hits: boolean } => {
    const battle = openField(row);
    stopSeeking();
    Battle.mapContainer.x = -viewLeft;
    play(battle, 1);
    const unit = addUnit(600, { isHidden });
    let shoots = false;
    for (let frame = 0; frame < 100; frame++) {
      play(battle, 1);
      // Remembers any shot, because a ball can be gone again before the last frame.
      shoots ||= tiles.dynamicObjects.some(({ kind }) => kind === 'ball');
    }
    battle.cleanUp();
    return { shoots, hits: unit.hits > 0 };
  };
  assert.deepEqual(attackOf('..a'), { shoots: true, hits: true });
  assert.deepEqual(attackOf('p'), { shoots: true, hits: true }, 'an enemy also hits a unit right in front of it');
  assert.deepEqual(attackOf('#.a'), { shoots: false, hits: false });
  assert.deepEqual(attackOf('..a', true), { shoots: false, hits: false });
  // With the view at the left end of the map, the enemy is within the larger box that decides
  // about its clip, but outside its `activeBox`.
  assert.deepEqual(attackOf('..a', false, 0), { shoots: false, hits: false }, 'the enemy is shown, but not active');
});

test('an enemy turns towards a shot that comes from behind and hits something nearby', () => {
  const battle = openField('a..#');
  const [alien] = objects() as [FragileBlock];
  play(battle, 5);
  assert.equal(alien.blockDir, -1);
  const shot = CannonBall.of(UnitConfig.ROCKET, Battle.layers.units);
  shot.spareFriends();
  // Starts right of the alien and flies left, towards the block behind its back.
  shot.launch(900, 60, -20, 0);
  play(battle, 10);
  assert.equal(alien.blockDir, 1);
  battle.cleanUp();
});

test('a hopping enemy hops ahead, and backwards once it sees a unit', (t) => {
  const type = Kind.STANDARDALIENL;
  const { movement } = type;
  setFields(type, { movement: 'hops' });
  // The row is shared with the other tests, so its movement is restored even if an assertion
  // fails.
  t.after(() => setFields(type, { movement }));
  const wayOf = (frames: number, ...units: number[]): number => {
    const battle = openField('....a');
    const [alien] = objects() as [FragileBlock];
    for (const x of units) addUnit(x);
    const { x } = alien;
    // Both runs start with the same delay and play more than 30 frames, so there is time for a
    // hop.
    Object.assign(alien.enemy?.hops as Hops, { delay: 30 });
    play(battle, frames);
    battle.cleanUp();
    // Negative if the alien moved left, the way it faces at first, and positive if it moved
    // backwards.
    return alien.x - x;
  };
  assert.ok(wayOf(40) < 0);
  assert.ok(wayOf(60, 700) > 0);
});
