import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BuildingDestructorMain as Battle } from '../buildingDestructor/BuildingDestructorMain';
import { Gamepad } from '../Gamepad';
import { Partner } from '../Partner';
import { Main } from './Main';
import { Options } from './Options';

test('options that close bring the sticks back, but not over a pause', () => {
  const visible: boolean[] = [];
  Gamepad.setControlsVisible = (isVisible) => void visible.push(isVisible);
  Partner.isMobile = true;
  Object.assign(Battle, { inGame: true, selectedUnit: {} });
  for (const isPaused of [true, false]) {
    Main.gamePaused = isPaused;
    Options.openOptionsPanel();
    Options.closeOptionsPanel();
  }
  assert.deepEqual(visible, [false, false, true]);
});
