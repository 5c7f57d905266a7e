import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { startBattles } from '../../../tools/testing/battle';
import { fight } from '../../../tools/testing/general';

before(startBattles);

const ARMY = [1, 1, 2, 1, 1, 2];
const SOME_FRAMES = 600;

test('a beginner wins the first level', () => {
  assert.match(fight(1, 1, ARMY, 3000), /^won/);
});
test('the same seed gives the same battle, whatever was played before; another gives another', () => {
  const first = fight(7, 1, ARMY, SOME_FRAMES);
  assert.notEqual(fight(7, 2, ARMY, SOME_FRAMES), first);
  assert.equal(fight(7, 1, ARMY, SOME_FRAMES), first);
});
test('all levels are fought without a fault', (t) => {
  const { mock } = t.mock.method(console, 'log'); // frame scripts that fail say so there
  for (let level = 1; level <= 20; level++) {
    const end = fight(level, 1, ARMY, SOME_FRAMES / 2);
    assert.doesNotMatch(end, /NaN/, `level ${level}`);
  }
  assert.deepEqual(
    mock.calls.map(({ arguments: [first] }) => first),
    [],
  );
});
