/*
 * Calls the event handlers of `Key` directly, so no stage is needed. The static state carries over
 * from the first test to the second, whose five releases push the earlier ones out of the buffer.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { KeyboardEvent } from '../../playerglobal/flash';
import { Key } from './Key';

const press = (keyCode: number): void => Key.keyPressed({ keyCode } as KeyboardEvent);
const release = (keyCode: number): void => Key.keyReleased({ keyCode } as KeyboardEvent);

test('the frames since the press and the release of a key are counted', () => {
  const seen = [
    () => press(Key.A),
    () => press(Key.A), // a held key repeats its event
    () => Key.endFrame(),
    () => release(Key.A),
    () => press(Key.A),
    () => release(Key.A),
    () => Key.endFrame(),
  ].map((act) => {
    act();
    return `${Key.getKeyHold(Key.A)} ${Key.isKeyPressed(Key.A)} ${Key.isKeyReleased(Key.A)}`;
  });
  const [pressed, released] = ['1 true false', '0 false true'];
  // In the fifth step, the new press hides the release of the same frame, because `isKeyReleased`
  // also requires the key to be up.
  assert.deepEqual(seen, [pressed, pressed, '2 false false', released, pressed, released, '0 false false']);
});

test('the last five releases are remembered with their age', () => {
  for (const key of 'VWXYZ') release(key.charCodeAt(0));
  Key.endFrame();
  release(Key.UP);
  assert.equal(Key.keyBuffer.map(({ code }) => Key.getKeyString(code)).join(' '), 'up Z Y X W');
  // Z moved to index 1 when `UP` was released, and one `endFrame` made its age 1, so a limit of 0
  // rejects it.
  assert.deepEqual([Key.isKeyInBuffer(Key.Z, 1, 1), Key.isKeyInBuffer(Key.Z, 1, 0)], [true, false]);
  assert.deepEqual([107, 111, 112, 192, 222, 7].map(Key.getKeyString), ['Numpad +', 'Numpad /', 'F1', '~', "'", null]);
});
