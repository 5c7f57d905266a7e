/*
 * Sends events through one shared stage to `Input`, whose state is static and so carries over
 * between calls and instances.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { EventDispatcher, KeyboardEvent, MouseEvent, Point, type Sprite, type Stage } from '../../playerglobal/flash';
import { Cor } from '../Cor';
import { Gamepad } from '../Gamepad';
import { Input } from './Input';

const stage = new EventDispatcher();
const clip = { x: 5, y: 0, stage } as unknown as Sprite;
const key = (type: string, keyCode: number): void =>
  void stage.dispatchEvent(Object.assign(new KeyboardEvent(type), { keyCode }));

test('the state of a key counts the updates since its press', () => {
  new Input(clip);
  key('keyDown', 65);
  // A second press without a release, as when a held key repeats, must not raise the count.
  key('keyDown', 65);
  assert.deepEqual([Input.isKeyPressed(65), Input.getKeyHold(65), Input.getKeyString(65)], [true, 1, 'A']);
  Input.update();
  assert.deepEqual([Input.isKeyPressed(65), Input.isKeyDown(65)], [false, true]);
  key('keyUp', 65);
  assert.ok(Input.isKeyReleased(65) && Input.isKeyInBuffer(65, 0, 0));
  key('keyDown', 65);
  assert.ok(Input.isKeyPressed(65));
  // Five more releases push out that of key 65, and the newest comes first.
  for (const code of [1, 2, 3, 4, 5]) key('keyUp', code);
  assert.deepEqual(
    Input.keyBuffer.map(({ code }) => code),
    [5, 4, 3, 2, 1],
  );
});

test('only the latest instance receives events', () => {
  // If both instances listened, 7 would be entered twice. The 0 behind it also shows that earlier
  // entries are gone.
  for (let i = 0; i < 2; i++) new Input(clip);
  key('keyUp', 7);
  assert.deepEqual([Input.keyBuffer[0]?.code, Input.keyBuffer[1]?.code], [7, 0]);
});

test("the pointer's position is converted to pixels of the game", () => {
  const input = new Input(clip);
  // The scale is 2, so stage x 110 becomes (110 - 100) / 2 - 5 = 0, while `mouseX_` only subtracts
  // the clip's 5.
  Gamepad.initialize({ stageWidth: 1480, stageHeight: 960 } as Stage, new Point(640, 480));
  Cor.deltaX = 100;
  const move = (stageX: number, stageY: number, buttonDown: boolean): void =>
    input.mouseMove({ stageX, stageY, buttonDown } as MouseEvent);
  move(110, 20, false);
  assert.deepEqual([Input.mouseX, Input.mouseY, Input.mouseX_], [0, 10, 105]);
  move(120, 20, true);
  move(130, 30, true);
  // The drag runs from (0, 10), the position before the button went down, to (10, 15).
  assert.deepEqual([Input.mousePressed, Input.mouseDragX, Input.mouseDragY], [true, 10, 5]);
  // Leaving the stage counts as a release.
  input.mouseLeave(new MouseEvent('mouseLeave'));
  assert.deepEqual([Input.mouseDown, Input.mouseReleased], [false, true]);
});
