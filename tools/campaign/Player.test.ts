/*
 * Plays a new campaign headlessly with the scripted player, who shops after each battle, and
 * checks that levels 1 and 2 are won in order, each leaving at least 500 more cash, without a
 * logged error.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { startHeadless } from './headless';
import { Player } from './Player';

test('the scripted player wins the first two levels of a new campaign', async (t) => {
  const { mock } = t.mock.method(console, 'log'); // errors in the game's scripts are only logged
  const player = new Player(await startHeadless());
  await player.begin();
  for (const level of [1, 2]) {
    const attempt = await player.playLevel();
    // The map becomes the failure message, which shows where a stuck battle ended.
    assert.deepEqual([attempt.level, attempt.end], [level, 'won'], attempt.map);
    assert.ok(attempt.cash[1] >= attempt.cash[0] + 500);
    await player.shop();
  }
  const errors = mock.calls.map(({ arguments: [first] }) => String(first)).filter((text) => /error/i.test(text));
  assert.deepEqual(errors, []);
});
