/*
 * Plays whole battles without a player and checks how they end. `fight` sets up a fresh army and
 * opens a level, then repeats two steps: a simulated soldier's decisions are written into the
 * game's input objects, and `play` advances the battle by one frame. Input, campaign and results
 * are shared module state, so fights run one after another, and each cleans up before it returns.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { aimAfter, luck, withAimError } from '../../../tools/campaign/aim';
import { Soldier } from '../../../tools/campaign/soldier';
import { openBattle, play, startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import { Battle } from '../battlefield/battleState';
import { VIEWWINDOWWIDTH } from '../battlefield/view';
import { tiles } from '../box2dTiles/tileLists';
import { ArmyUnit } from '../campaign/ArmyUnit';
import { Config } from '../general/Config';
import { chance } from '../general/chance';
import { focusOnClip } from './camera';
import { deployNewUnit } from './dropShip';
import { leftStick, mouseAim, pointer } from './input';
import { results } from './scoring';
import './ArmyUnitInPlay';
import { GameState } from '../campaign/GameState';
import { selectUnit } from './command';
import { selection } from './selection';

const [RIFLE, BAZOOKA] = [1, 2];
const SOME_FRAMES = 600;
/**
 * At 24 frames a second, this makes 14,400 frames.
 */
const TEN_MINUTES = 10 * 60 * 24;
/** Frames between two clicks. */
const CLICK = 4;

const UNKILLABLE = 1e6;
/** The largest number of captives who may die, of 142 in all missions. */
const FEW = 4;

before(startBattles);

/**
 * Plays a level with soldiers of these types, one after the other, until they have won or this many frames have passed.
 * Returns the result.
 */
function fight(level: number, seed: number, frames: number, types: readonly number[], health?: number) {
  setFields(GameState.campaign, {
    currentArmy: types.map((type) =>
      Object.assign(new ArmyUnit(type), health && { hp: health, currentHealth: health }),
    ),
  });
  // Both generators restart here, so a fight doesn't depend on how many numbers earlier fights
  // have drawn.
  chance.seed(seed);
  luck.seed(seed);
  const battle = openBattle(level, seed);
  const skill = aimAfter(level - 1);
  const soldier = new Soldier(skill.reaction);
  for (let frame = 0; frame < frames && !results.levelCompleted; frame++) {
    // If nobody with health is left, the next soldier in army order is sent. Once all have been
    // deployed, the battle runs on until the frames are used up.
    const unit = tiles.levelUnits.find(({ armyUnitStat }) => armyUnitStat.currentHealth > 0);
    if (!unit) {
      const next = GameState.campaign.currentArmy.find(({ deployed }) => !deployed);
      if (next) deployNewUnit(next);
    } else if (!unit.deploying) {
      if (selection.unit !== unit) selectUnit(unit);
      const { walk, jumps, fires, aim: target } = soldier.command(unit);
      leftStick.left = walk < 0;
      leftStick.right = walk > 0;
      leftStick.up = jumps;
      if (frame % CLICK === 0) {
        const { x, y } = withAimError(unit, target, skill);
        mouseAim.x = x;
        mouseAim.y = y;
        // Converts from map to view pixels: with the map at -300, a target at 200 gives -100,
        // which becomes 0.
        pointer.x = Math.min(Math.max(x + Battle.mapContainer.x, 0), VIEWWINDOWWIDTH);
        if (fires) unit.weapon.fire();
      }
      if (unit.clip) focusOnClip(unit.clip);
    }
    play(battle, 1);
  }
  const { levelCompleted: isWon, levelCivilianDeaths: deaths, levelScore, civsEvacuated } = results;
  // Condenses the final positions into one number, so that battles with equal scores can still
  // differ. `|| 0` keeps one NaN from spoiling the sum.
  const places = tiles.dynamicObjects.reduce((sum, { x, y }) => sum + (x + y || 0), 0);
  leftStick.left = leftStick.right = leftStick.up = false;
  battle.cleanUp();
  return { isWon, deaths, levelScore, civsEvacuated, places };
}

test('the same seed always gives the same battle, and another seed gives a different one', () => {
  const army = [RIFLE, RIFLE, BAZOOKA, RIFLE, RIFLE, BAZOOKA];
  const first = fight(7, 1, SOME_FRAMES, army);
  assert.notDeepEqual(fight(7, 2, SOME_FRAMES, army), first);
  // Runs after a fight with another seed, so it also fails if that one leaves something behind
  // that changes the outcome.
  assert.deepEqual(fight(7, 1, SOME_FRAMES, army), first);
});
test("a rifleman who can't be killed wins every mission, and hardly any captive dies", (t) => {
  const { mock } = t.mock.method(console, 'log'); // errors in frame scripts are logged there
  let deaths = 0;
  for (let level = 1; level <= Config.NUMBEROFLEVELS; level++) {
    // Seed 2 is played only if seed 1 loses. The deaths of both attempts then count.
    const isWon = [1, 2].some((seed) => {
      const end = fight(level, seed, TEN_MINUTES, [RIFLE], UNKILLABLE);
      deaths += end.deaths;
      return end.isWon;
    });
    assert.ok(isWon, `mission ${level}`);
  }
  assert.ok(deaths <= FEW, `${deaths} captives died`);
  assert.deepEqual(
    mock.calls.map(({ arguments: [first] }) => first),
    [],
  );
});
