/*
 * Runs `ScreenShaker` against plain objects in place of the battle's clips.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ScreenShaker } from './ScreenShaker';
import { screen } from './screen';

test('repeated shakes get stronger up to a limit, and the battlefield returns to its place', () => {
  const field = { x: 0, y: 0 };
  screen.root = { gameContainer: field, particleClip: {} } as never;
  ScreenShaker.shakeScreen(1, 3);
  ScreenShaker.shakeScreen(1, 3);
  assert.equal(ScreenShaker.shake.amount, 1.2);
  // Thirty more shakes would add 6 to 1.2, but the strength stops at 5.
  for (let i = 0; i < 30; i++) ScreenShaker.shakeScreen(1, 3);
  assert.equal(ScreenShaker.shake.amount, 5);
  // The first three updates count `time` down from 3 to 0 and still move the field; the fourth
  // clears the strength.
  const places = Array.from({ length: 4 }, () => {
    ScreenShaker.update();
    return field.x;
  });
  assert.deepEqual(
    places.map((x) => x !== 0 && Math.abs(x) <= 5),
    [true, true, true, false],
  );
  assert.deepEqual(field, { x: 0, y: 0 });
  screen.root = null;
});
