/*
 * Runs whole battles frame by frame and compares the phase that `currentPhase` reports with what
 * the player should be able to do. One test counts the frames around the start of a mission. The
 * other takes a battle through a chain of actions in which each step starts from the state the
 * previous one left, so the steps can't be reordered.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { draw, openBattle, startBattles } from '../../../tools/testing/battle';
import { setFields } from '../../../tools/testing/setFields';
import { Gamepad } from '../../controls/Gamepad';
import { addTile, tiles } from '../box2dTiles/tileLists';
import { GameState } from '../campaign/GameState';
import { Options } from '../game/Options';
import { Partner } from '../general/Partner';
import { GamePanel } from '../panels/GamePanel';
import { deselectAllUnits, selectUnit_Number } from './command';
import { deployNewUnit } from './dropShip';
import { currentPhase, progress, startMission } from './phase';
import { results } from './scoring';
import { cancelAirStrike, useAirStrike } from './strikes';

before(startBattles);

test('the player can command units soon after the start button was pressed, but not before', () => {
  const battle = openBattle(draw(['....', '####'], { '#': [1, 1] }));
  // Infinity minus one is still Infinity, so without a press of the start button the countdown
  // never ends, however many frames run.
  setFields(progress, { framesToStart: Number.POSITIVE_INFINITY });
  const phases = (frames: number): string[] =>
    Array.from({ length: frames }, () => {
      battle.update();
      return currentPhase();
    });
  assert.deepEqual(phases(9), Array(9).fill('starting'));
  startMission();
  // The count starts at 5 and is read after each update: 4, 3, 2 and 1 are still `starting`, and 0
  // is `running`.
  assert.deepEqual(phases(5), ['starting', 'starting', 'starting', 'starting', 'running']);
  battle.cleanUp();
});

test('the on-screen controls are visible while a unit is selected and no panel covers the battle', () => {
  // Plain objects replace the real controls. Both begin visible, so the first expected row proves
  // that they get hidden.
  const controls = ['joystick', 'button'].map((controlType) => ({ controlType, visible: true }));
  const { getControlList } = Gamepad;
  Gamepad.getControlList = () => controls as unknown as ReturnType<typeof getControlList>;
  Partner.isMobile = true;
  GameState.resetGameState();
  setFields(GameState.campaign, { airStrikes: 1 });
  const battle = openBattle(draw(['....', '####'], { '#': [1, 1] }));
  setFields(results, { levelCivilians: 1 }); // otherwise the battle would be won, and end with the first pause
  // The update must come before the reading, because `visible` is compared as the frame leaves it.
  const after = (act: () => void): unknown[] => {
    act();
    battle.update();
    return [currentPhase(), ...controls.map(({ visible }) => visible)];
  };
  // Returns a function, so that the panel changes at its turn in the list. The absent `isLeaving`
  // counts as false.
  const setPanel = (isOpen: boolean) => () => {
    GamePanel.current = { isOpen } as GamePanel;
  };
  // The options are closed while the panel is still open, so that row stays `covered`. Adding the
  // first unit to the list again gives the button a next unit to select.
  assert.deepEqual(
    [
      after(() => deployNewUnit(GameState.campaign.currentArmy[0]!)),
      after(() => selectUnit_Number(1)),
      after(useAirStrike),
      after(cancelAirStrike),
      after(setPanel(true)),
      after(() => Options.openOptionsPanel()),
      after(() => Options.closeOptionsPanel()),
      after(setPanel(false)),
      after(() => addTile(tiles.levelUnits[0]!)),
      after(deselectAllUnits),
    ],
    [
      ['running', false, false],
      ['running', true, false], // the button selects the next unit, but there is none
      ['confirming', true, false],
      ['running', true, false],
      ['covered', false, false],
      ['covered', false, false],
      ['covered', false, false],
      ['running', true, false],
      ['running', true, true],
      ['running', false, false],
    ],
  );
  // These values are shared by the whole program rather than owned by the battle, so they are put
  // back by hand.
  Gamepad.getControlList = getControlList;
  Partner.isMobile = false;
  GamePanel.current = null;
  battle.cleanUp();
});
