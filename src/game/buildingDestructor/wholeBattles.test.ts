import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { Soldier } from '../../../tools/campaign/soldier';
import { openBattle, play, startBattles } from '../../../tools/testing/battle';
import { Config } from '../game/Config';
import { ArmyUnit } from './ArmyUnit';
import './ArmyUnitInPlay';
import { BuildingDestructorMain as Battle } from './BuildingDestructorMain';
import './camera';
import { selectUnit } from './command';
import './dropShip';
import { GameState } from './GameState';
import './steering';
import '../symbols/unitActions';

const ARMY = [1, 1, 2, 1, 1, 2];
const SOME_FRAMES = 600;

before(startBattles);

/** One soldier after the other fights for so many frames. Tells how it stands then. */
function fight(level: number, seed: number, frames: number): string {
  GameState.currentArmy = ARMY.map((type) => {
    const record = new ArmyUnit();
    record.initArmyUnit(type);
    return record;
  });
  const battle = openBattle(level, seed);
  const soldier = new Soldier();
  for (let frame = 0; frame < frames; frame++) {
    const unit = Battle.levelUnits.find(({ armyUnitStat }) => armyUnitStat.currentHealth > 0);
    if (!unit) Battle.deployNewUnit(GameState.currentArmy.findIndex(({ deployed }) => !deployed));
    else if (!unit.deploying) {
      if (Battle.selectedUnit !== unit) selectUnit(unit);
      const { walk, jumps, fires, aim } = soldier.command(unit);
      Battle.joystickLeft = walk < 0;
      Battle.joystickRight = walk > 0;
      Battle.joystickUp = jumps;
      Battle.mouseXWorld = aim.x;
      Battle.mouseYWorld = aim.y;
      if (fires && frame % 2) unit.fire();
      if (unit.clip) Battle.focusOnClip(unit.clip);
    }
    play(battle, 1);
  }
  const { levelScore, levelBaddiesKilled, civsEvacuated, levelCivilianDeaths } = Battle;
  const places = Battle.dynamicObjects.reduce((sum, { x, y }) => sum + (x + y || 0), 0);
  Battle.joystickLeft = Battle.joystickRight = Battle.joystickUp = false;
  battle.cleanUp();
  return [levelScore, levelBaddiesKilled, civsEvacuated, levelCivilianDeaths, places].join(' ');
}

test('the same seed gives the same battle, whatever was played before; another gives another', () => {
  const first = fight(7, 1, SOME_FRAMES);
  assert.notEqual(fight(7, 2, SOME_FRAMES), first);
  assert.equal(fight(7, 1, SOME_FRAMES), first);
});
test('all levels are fought without a fault', (t) => {
  const { mock } = t.mock.method(console, 'log'); // frame scripts that fail say so there
  for (let level = 1; level <= Config.NUMBEROFLEVELS; level++) {
    const end = fight(level, 1, SOME_FRAMES / 2);
    assert.doesNotMatch(end, /NaN/, `level ${level}`);
  }
  assert.deepEqual(
    mock.calls.map(({ arguments: [first] }) => first),
    [],
  );
});
