/*
 * Updates a horizontal bolt frame by frame and checks its branches, bounds and visibility. One
 * helper builds the bolt, another collects its branches at every depth. Shapes depend on chance
 * seeded by the clock, so limits are tested, not exact points.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { int } from '../../kernel/asc';
import type { Rectangle } from '../../playerglobal/flash';
import { Lightning } from './Lightning';

function makeBolt(branches: int): Lightning {
  const bolt = new Lightning(0xffffff, 4);
  bolt.childrenMaxCount = branches;
  bolt.childrenProbability = 1;
  bolt.smoothPercentage = 0;
  [bolt.startX, bolt.startY, bolt.endX, bolt.endY] = [10, 20, 410, 20];
  return bolt;
}
const branchesOf = ({ childrenArray }: Lightning): Lightning[] =>
  childrenArray.flatMap(({ instance }) => [instance, ...branchesOf(instance)]);

test('branches get thinner and fainter, and their number has a limit', () => {
  // The limit is halved and truncated per generation: 5, 2, 1 gives 5 + 10 + 10 = 25 branches, and
  // 3, 1, 0 gives 3 + 3 = 6.
  for (const [most, all] of [
    [3, 6],
    [5, 25],
  ] as const) {
    const bolt = makeBolt(most);
    for (let i = 0; i < 30; i++) bolt.update();
    const branches = branchesOf(bolt);
    assert.equal(branches.length, all);
    const looks = new Set(branches.map((b) => [b.generation, b.thickness, b.alpha, b.steps].join()));
    assert.deepEqual(
      [...looks].sort(),
      ['1,3,0.75,50', '2,1.5,0.5,25', '3,0.375,0.25,12'].slice(0, most === 3 ? 2 : 3),
    );
    bolt.childrenMaxCount = 1;
    assert.equal(bolt.childrenArray.length, 1);
    bolt.kill();
    assert.equal(branchesOf(bolt).length, 0);
  }
});

test('a bolt changes its shape in each frame, but not its ends', () => {
  const bolt = makeBolt(0);
  const seen = new Set<string>();
  for (let i = 0; i < 20; i++) {
    bolt.update();
    const { x, right, y, bottom } = bolt.holder.getBounds(bolt) as Rectangle;
    seen.add(`${y} ${bottom}`);
    assert.ok(Math.abs(x - 10) < 5 && Math.abs(right - 410) < 5, `${x} to ${right}`);
    // Noise of 0.5 shifts the line by about 400 * (0.015 + 0.15) = 66 pixels, and half the stroke
    // adds 2.
    assert.ok(y > 20 - 70 && bottom < 20 + 70, `${y} to ${bottom}`);
  }
  assert.ok(seen.size > 10);
});

test('a bolt that is longer than its maximum length is invisible', () => {
  const bolt = makeBolt(3);
  // With `maxLengthVary` at 0, the excess of 300 divided by it is infinite, so no draw can make
  // the bolt visible.
  bolt.maxLength = 100;
  bolt.update();
  assert.equal(bolt.visible, false);
  assert.ok(bolt.childrenArray.every(({ instance }) => !instance.visible));
  bolt.endX = 100;
  bolt.update();
  assert.equal(bolt.visible, true);
});
