/*
 * Plays battles frame by frame with a scripted player and checks how they go. `begin` opens a
 * level with a queued army and records the outcome, `command` sets the input of one frame, and
 * `play` then advances the battle. Units, selection, input and results are module-level state
 * shared by the battles, so a battle is cleaned up before the next one begins. Equal seeds must
 * give equal battles, which two tests check by fighting twice and comparing.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { openBattle, play, startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import type { int } from '../../kernel/asc';
import { tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { GameState } from '../campaign/GameState';
import { Key } from '../general/Key';
import { screen } from '../general/screen';
import type { BuildingDestructorMain } from './BuildingDestructorMain';
import { forceFireOn, selectUnit_Number } from './command';
import { clearQueue, deployQueue, removeSelectedUnitFromBattle, teleportUnits, toggleInQueue } from './dropShip';
import { mouseAim, press } from './input';
import { results } from './scoring';
import { selection } from './selection';
import { confirmAirStrike, useAirStrike } from './strikes';

before(startBattles);

/**
 * Starts a level with one unit of each of these types. All of them leave the ship. `ends` records how the battle ends.
 */
function begin(level: int, types: readonly int[], seed = 1): { battle: BuildingDestructorMain; ends: string[] } {
  GameState.resetGameState();
  setFields(GameState.campaign, { currentArmy: types.map((type) => new ArmyUnit(type)) });
  const battle = openBattle(level, seed);
  const ends: string[] = [];
  // These replace the battle's own handlers, so an end is only recorded and the frames can go on.
  battle.levelComplete = () => void ends.push('won');
  battle.gameOver = () => void ends.push('lost');
  setFields(results, { levelCompleteDelay: 120 });
  // Units leave from the end of the queue, so the army is queued backwards: with types 1, 2, 3 the
  // unit of type 1 leaves first. The copy keeps `reverse` from reordering the army itself.
  for (const record of [...GameState.campaign.currentArmy].reverse()) toggleInQueue(record);
  return { battle, ends };
}
/**
 * Sets the player's input for a frame: leads a unit to the nearest enemy and fires, or to a captive if no enemy is
 * left.
 */
function command(frame: int): void {
  // Keys set for the previous frame would otherwise stay down.
  Key.keysDown.clear();
  // Units are numbered from 1, while `findIndex` counts from 0.
  if (!selection.unit) selectUnit_Number(1 + tiles.levelUnits.findIndex((unit) => unit.isAlive));
  const unit = selection.unit;
  if (!unit?.clip || unit.deploying) return;
  const near = (x: number): number => Math.abs(x - unit.x);
  // Only the horizontal distance counts. `filter` returns a new array, so sorting leaves the
  // game's list in its order.
  const [enemy] = tiles.levelBadUnits.filter(({ isAlive }) => isAlive).sort((a, b) => near(a.x) - near(b.x));
  const [captive] = tiles.civilianObjects.filter(({ isAlive, collected }) => isAlive && !collected);
  const target = enemy ?? captive;
  if (!target) return;
  mouseAim.x = target.x;
  mouseAim.y = target.y;
  // Near an enemy, the unit fires in 80 of 100 frames and walks in the other 20, so an obstacle in
  // the line of fire can't hold it in one place. At a distance of 200, it fires in frame 179 and
  // walks in frame 180.
  if (near(target.x) < 300 && enemy && frame % 100 < 80) unit.weapon.fire();
  else Key.keysDown.set(target.x > unit.x ? Key.D : Key.A, 1);
  if (frame % 50 < 10) Key.keysDown.set(Key.W, 1);
}

test('a soldier wins the first level, and with the same seed always in the same way', () => {
  const fight = (): string => {
    const { battle, ends } = begin(1, [1]);
    let frame = 0;
    // The limit ends a battle that nobody wins or loses; the check for 'won' then fails and shows
    // the recorded values.
    for (; frame < 3000 && !ends.length; frame++) {
      command(frame);
      play(battle, 1);
    }
    const unit = tiles.levelUnits[0];
    // The unit's final position also reveals differences that leave score and stars equal.
    const end = [frame, ...ends, results.levelScore, results.levelStars, unit?.x, unit?.y].join();
    battle.cleanUp();
    return end;
  };
  const first = fight();
  assert.ok(first.includes('won'), first);
  assert.equal(fight(), first);
});

test('a battle is lost when its last unit is killed, falls off the map or is lifted out, but not before', () => {
  const leave: Readonly<Record<string, () => void>> = {
    'is killed': () => selection.unit?.applyDamage(99),
    'falls off the map': () => selection.unit?.box2dBody?.SetXForm({ x: 20, y: 20 } as never, 0),
    'is lifted out': () => removeSelectedUnitFromBattle(),
  };
  for (const [way, act] of Object.entries(leave))
    for (const army of [[1], [1, 1]]) {
      const { battle, ends } = begin(1, army);
      // `begin` has queued the whole army, so toggling this record again takes it out.
      if (army.length > 1) toggleInQueue(GameState.campaign.currentArmy[0]!); // this one stays in the ship
      play(battle, 80);
      selectUnit_Number(1);
      act();
      play(battle, 130);
      // The set merges repeated reports of the same end. With a second unit still in the ship, no
      // end may be reported at all.
      assert.deepEqual([...new Set(ends)], army.length > 1 ? [] : ['lost'], `one of ${army.length} ${way}`);
      battle.cleanUp();
    }
});

test('units leave the ship one after the other, from the end of the queue, and dead ones are skipped', () => {
  const { battle } = begin(1, [1, 2, 3, 4]);
  const gone = (): int[] =>
    tiles.levelUnits.map(({ armyUnitStat }) => GameState.campaign.currentArmy.indexOf(armyUnitStat) + 1);
  GameState.campaign.currentArmy[2]!.die();
  // Without this, the toggles below would remove the units that `begin` has queued.
  clearQueue();
  // Read from the end, the queue is 3, 4, 2, 1. Number 3 is dead, so 4 leaves first, then 2 and 1.
  for (const number of [1, 2, 4, 3]) toggleInQueue(GameState.campaign.currentArmy[number - 1]!);
  play(battle, 10);
  assert.deepEqual(gone(), [4]);
  tiles.levelUnits[0]?.applyDamage(99); // the unit dies on its way from the ship
  play(battle, 10);
  assert.deepEqual(gone(), [4, 2]);
  play(battle, 80);
  assert.deepEqual([gone(), deployQueue()], [[4, 2, 1], []]);
  battle.cleanUp();
});

test('every rocket of an air strike explodes, even the one that falls on the ship', () => {
  const { battle } = begin(1, [1]);
  setFields(GameState.campaign, { airStrikes: 1 });
  useAirStrike();
  confirmAirStrike();
  const countRockets = (): int => tiles.dynamicObjects.filter(({ kind }) => kind === 'ball').length;
  // The rockets exist as soon as the strike is confirmed, before a frame is played.
  assert.equal(countRockets(), 7);
  play(battle, 100);
  assert.equal(countRockets(), 0);
  battle.cleanUp();
});

test('units take many orders without errors, and the same seed gives the same result at any place on the screen', () => {
  const fight = (scale: number): number[] => {
    // Shifts and scales the battlefield on the screen. The aim is set in map coordinates, so this
    // must not affect the fight.
    Object.assign(screen.battleScreen.gameContainer, { x: 5 * scale, scaleX: scale, scaleY: scale });
    const { battle } = begin(17, [1, 2, 3, 4, 7, 22, 23, 24, 25, 26, 5, 18]);
    const sums: number[] = [];
    for (let frame = 0; frame < 500; frame++) {
      command(frame);
      if (frame === 150) forceFireOn();
      if (frame === 350) teleportUnits();
      setFields(press, { firesGroup: frame % 20 < 10 });
      play(battle, 1);
      // One sum per frame exposes a deviation even if the battles end alike.
      sums.push(tiles.dynamicObjects.reduce((sum, { x, y }) => sum + x + y, 0));
    }
    // Health reveals differences in damage that don't show in positions.
    sums.push(...tiles.levelUnits.map(({ armyUnitStat }) => armyUnitStat.currentHealth));
    battle.cleanUp();
    return sums;
  };
  // The sums are compared exactly, without a tolerance for rounding.
  assert.deepEqual(fight(1), fight(0.77));
});
