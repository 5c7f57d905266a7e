/*
 * Sends mouse events to a bare event dispatcher in place of the stage, through the listeners that
 * `openInput` adds, and reads the resulting pointer and press. No mission is started, so
 * `clickOrHover` handles no click here and just ends the frame.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';
import { EventDispatcher, MouseEvent } from '../../playerglobal/flash';
import { Cor } from '../general/Cor';
import { Key } from '../general/Key';
import { screen } from '../general/screen';
import { press, pointer as shown } from './input';
import { clickOrHover, closeInput, openInput } from './pointer';

const { root } = screen;
const stage = Object.assign(new EventDispatcher(), { stageWidth: 1480, stageHeight: 960 });
/**
 * Own properties give the event its stage position, whatever the class defines.
 */
const send = (type: string, stageX: number, stageY: number): void =>
  void stage.dispatchEvent(
    Object.defineProperties(new MouseEvent(type), { stageX: { value: stageX }, stageY: { value: stageY } }),
  );
before(() => {
  Key.initialized = true; // there is no page whose keys it could listen to
  Cor.initialize(stage as never);
  screen.root = { stage } as unknown as typeof root;
  openInput();
});
// `closeInput` finds the stage through `screen.root`, so the root is restored after it.
after(() => {
  closeInput();
  Key.initialized = false;
  screen.root = root;
});

test('the position of the pointer is converted to pixels of the game, also for a touch, which moves without an event', () => {
  // The numbers fit a scale of 2 and a left margin of 100: (110 - 100) / 2 = 5 and 20 / 2 = 10.
  send(MouseEvent.MOUSE_MOVE, 110, 20);
  assert.deepEqual([shown.x, shown.y], [5, 10]);
  send(MouseEvent.MOUSE_DOWN, 740, 480);
  assert.deepEqual([shown.x, shown.y], [320, 240]);
  // Ends the press, so that the next test starts without one.
  send(MouseEvent.MOUSE_UP, 740, 480);
  clickOrHover();
});
test('a press that is shorter than a frame lasts until the next frame has handled it', () => {
  // The first release comes before any frame, so the press lasts until `clickOrHover`. The second
  // comes after a frame and ends it at once.
  const states = [
    () => send(MouseEvent.MOUSE_DOWN, 0, 0),
    () => send(MouseEvent.MOUSE_UP, 0, 0),
    () => clickOrHover(),
    () => send(MouseEvent.MOUSE_DOWN, 0, 0),
    () => clickOrHover(),
    () => send(MouseEvent.MOUSE_UP, 0, 0),
  ].map((act) => {
    act();
    return press.isDown ? 'down' : 'up';
  });
  assert.deepEqual(states, ['down', 'down', 'up', 'down', 'down', 'up']);
});
