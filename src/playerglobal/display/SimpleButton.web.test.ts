/*
 * Drives a button with real browser input and recognises its state by its colour. Each step sends
 * one mouse event, waits a frame and reads the pixel at (50, 20), inside the 100 by 50 rectangle
 * that all states share, while x = 300 lies outside it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cdp, colorAt } from '../../../tools/testing/driver';
import { showStage, stageFrames } from '../../../tools/testing/stage';
import { MouseEvent } from '../events/inputEvents';
import { Shape } from './Shape';
import { SimpleButton } from './SimpleButton';

const stage = await showStage();
stage.scaleMode = 'noScale';
stage.align = 'TL';
const state = (color: number): Shape => {
  const shape = new Shape();
  shape.graphics.beginFill(color);
  shape.graphics.drawRect(0, 0, 100, 50);
  return shape;
};

test('a button changes its state when the real mouse enters, presses, leaves, returns and releases', async () => {
  const button = new SimpleButton(state(0xff0000), state(0x00ff00), state(0x0000ff), state(0));
  stage.addChild(button);
  let clicks = 0;
  button.addEventListener(MouseEvent.CLICK, () => clicks++);
  const names: Record<string, string> = { '255,0,0': 'up', '0,255,0': 'over', '0,0,255': 'down' };
  const after = async (type: string, x: number, isHeld: boolean) => {
    const buttons = isHeld ? 1 : 0;
    await cdp('Input.dispatchMouseEvent', { type, x, y: 20, button: 'left', buttons, clickCount: 1 });
    await stageFrames(1);
    return names[String(await colorAt(50, 20))];
  };
  // The fifth step stays "up" because the pointer comes back with the mouse button held, which
  // makes the button ignore the "over" state. Releasing clears that, so the sixth step shows
  // "over".
  assert.deepEqual(
    [
      await after('mouseMoved', 300, false),
      await after('mouseMoved', 50, false),
      await after('mousePressed', 50, true),
      await after('mouseMoved', 300, true),
      await after('mouseMoved', 50, true),
      await after('mouseReleased', 50, false),
      await after('mouseMoved', 300, false),
    ],
    ['up', 'over', 'down', 'up', 'up', 'over', 'up'],
  );
  // Leaving and returning between press and release still gives one click.
  assert.equal(clicks, 1);
});
