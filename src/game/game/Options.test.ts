/*
 * Replaces `Gamepad.setControlsVisible` with a recorder, then opens and closes the panel twice,
 * first with the battle paused. The whole sequence of calls is compared, so an extra call fails as
 * much as a missing or misplaced one.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Gamepad } from '../../controls/Gamepad';
import { Battle } from '../buildingDestructor/battleState';
import { Partner } from '../Partner';
import { Main } from './Main';
import { Options } from './Options';

test('closing the options shows the on-screen controls again, unless the battle is paused', () => {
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
