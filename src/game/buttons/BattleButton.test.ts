/*
 * Sends pointer events to two buttons on a stage and checks after each step whether the flag they
 * share, `Battle.overSpecialButton`, is right.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { startFrames } from '../../../tools/testing/fakes/timelines';
import { MouseEvent } from '../../playerglobal/flash';
import { Battle } from '../battlefield/battleState';
import { BattleButton } from './BattleButton';

test('the battle accepts clicks again when the pointer leaves a button, or the button is removed', () => {
  const stage = startFrames();
  const [one, other] = [new BattleButton(), new BattleButton()];
  for (const button of [one, other]) {
    button.gotoAndStop = () => {};
    stage.addChild(button);
  }
  const point = (type: string, button: BattleButton): boolean => {
    button.dispatchEvent(new MouseEvent(type));
    return Battle.overSpecialButton;
  };
  assert.equal(point('mouseOver', one), true);
  assert.equal(point('mouseOut', one), false);
  assert.equal(point('mouseOver', one), true);
  // The pointer isn't over this button, so its removal must leave the flag alone. Removing `one`
  // must clear it, although no `mouseOut` is sent.
  stage.removeChild(other);
  assert.equal(Battle.overSpecialButton, true);
  stage.removeChild(one);
  assert.equal(Battle.overSpecialButton, false);
});
