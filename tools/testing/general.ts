// Plays battles as a beginner would: goes to whoever is next, shoots at enemies, jumps where it is stuck.
import '../../src/game/buildingDestructor/ArmyUnitInPlay';
import { ArmyUnit } from '../../src/game/buildingDestructor/ArmyUnit';
import { BuildingDestructorMain as Battle } from '../../src/game/buildingDestructor/BuildingDestructorMain';
import '../../src/game/buildingDestructor/camera';
import { selectUnit } from '../../src/game/buildingDestructor/command';
import '../../src/game/buildingDestructor/dropShip';
import type { FragileBlock } from '../../src/game/buildingDestructor/FragileBlock';
import { GameState } from '../../src/game/buildingDestructor/GameState';
import '../../src/game/buildingDestructor/steering';
import '../../src/game/symbols/unitActions';
import { openBattle, play } from './battle';

/** In pixels. */
const SHOOTING_DISTANCE = 220;
/** Frames of a jump. */
const JUMP = 12;

/** Frames for one goal: then it tries another. */
const PATIENCE = 250;

/**
 * Compares only horizontal distances, so height doesn't count. Of two objects equally far away,
 * the earlier in the list wins. The result is null if each object is destroyed or collected.
 */
function nearest(objects: readonly FragileBlock[], x: number): FragileBlock | null {
  let found: FragileBlock | null = null;
  for (const object of objects)
    if (object.blockHealth > 0 && !object.collected)
      if (!found || Math.abs(object.x - x) < Math.abs(found.x - x)) found = object;
  return found;
}

/** Sends one soldier after the other. Ends when the battle is won or lost, or after so many frames; tells how it went. */
export function fight(level: number, seed: number, types: readonly number[], frames: number): string {
  GameState.currentArmy = types.map((type) => {
    const record = new ArmyUnit();
    record.initArmyUnit(type);
    return record;
  });
  const battle = openBattle(level, seed);
  let frame = 0;
  let goal: FragileBlock | null = null;
  const given: FragileBlock[] = [];
  let spent = 0;
  let lastX = 0;
  /** Frames since a jump began. */
  let jump = 0;
  for (; frame < frames && !Battle.levelCompleted && !Battle.__isArmyLost(); frame++) {
    // This finds the first soldier still alive, so the next one is deployed only when nobody on
    // the field has health left.
    const unit = Battle.levelUnits.find(({ armyUnitStat }) => armyUnitStat.currentHealth > 0);
    if (!unit) Battle.deployNewUnit(GameState.currentArmy.findIndex(({ deployed }) => !deployed));
    else if (!unit.deploying) {
      if (Battle.selectedUnit !== unit) selectUnit(unit);
      const enemy = nearest(Battle.levelBadUnits, unit.x);
      // `spent` rises only while the goal is still valid. A goal chosen with `spent` at 0 is kept
      // for 250 further turns, and the 251st replaces it.
      if (!goal || goal.blockHealth <= 0 || goal.collected || ++spent > PATIENCE) {
        // Dropped goals are excluded from the next search. Otherwise, the nearest unreachable
        // object would be chosen again at once.
        if (goal) given.push(goal);
        const all = [...Battle.levelBadUnits, ...Battle.civilianObjects];
        goal = nearest(
          all.filter((object) => !given.includes(object)),
          unit.x,
        );
        // Nothing is left to try, so all objects become eligible again on the next turn. Until
        // then, `way` leads towards x = 0.
        if (!goal) given.length = 0;
        spent = 0;
      }
      const way = (goal?.x ?? 0) - unit.x;
      const isNear = Math.abs(way) < (goal?.isBaddie() ? SHOOTING_DISTANCE : 5);
      if (enemy) {
        Battle.mouseXWorld = enemy.x;
        Battle.mouseYWorld = enemy.y;
        // Fires only in odd frames, after the aim was set above.
        if (frame % 2) unit.fire();
      }
      Battle.joystickRight = !isNear && way > 0;
      Battle.joystickLeft = !isNear && way < 0;
      // Being stuck means moving less than 1 pixel since the last turn. A new jump begins at least
      // 25 turns after the previous one: the key is held while `jump` is 0 to 11, then released.
      if (!isNear && Math.abs(unit.x - lastX) < 1 && jump > 2 * JUMP) jump = 0;
      Battle.joystickUp = jump++ < JUMP;
      lastX = unit.x;
      if (unit.clip) Battle.focusOnClip(unit.clip);
    }
    play(battle, 1);
  }
  const end = Battle.levelCompleted ? 'won' : Battle.__isArmyLost() ? 'lost' : 'open';
  const { levelScore, levelBaddiesKilled, civsEvacuated, levelCivilianDeaths } = Battle;
  // A sum of all positions, in which runs that ended differently are likely to differ. `|| 0`
  // keeps one NaN position from spoiling it.
  const places = Battle.dynamicObjects.reduce((sum, { x, y }) => sum + (x + y || 0), 0);
  // These fields belong to `Battle` itself, so a held key would otherwise carry over into the next
  // fight.
  Battle.joystickRight = Battle.joystickLeft = Battle.joystickUp = false;
  battle.cleanUp();
  return [end, frame, levelScore, levelBaddiesKilled, civsEvacuated, levelCivilianDeaths, places].join(' ');
}
