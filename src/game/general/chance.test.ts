/*
 * Checks that `Chance` is repeatable and evenly spread, with fixed seeds so that each run sees the
 * same numbers.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Chance } from './chance';

const drawn = (seed: number, count = 10000): number[] => {
  const chance = new Chance(seed);
  return Array.from({ length: count }, () => chance.random());
};

test('the same seed gives the same numbers, the next seed gives others', () => {
  const again = new Chance(7);
  const first = [again.random(), again.random()];
  again.seed(7);
  assert.deepEqual([again.random(), again.random()], first);
  assert.deepEqual(drawn(7, 2), first);
  // A set of 2000 means that no number occurs twice, neither within one seed's 1000 numbers nor
  // across both seeds.
  assert.equal(new Set([...drawn(7, 1000), ...drawn(8, 1000)]).size, 2000);
});

test('random numbers are spread evenly over their range', () => {
  const numbers = drawn(1);
  for (const quarter of [0, 0.25, 0.5, 0.75]) {
    const { length } = numbers.filter((n) => n >= quarter && n < quarter + 0.25);
    // A quarter of 10000 draws is 2500, so counts from 2301 to 2699 pass.
    assert.ok(Math.abs(length - 2500) < 200, `${length} from ${quarter} on`);
  }
  const dice = new Chance(2);
  const faces = new Set(Array.from({ length: 200 }, () => dice.below(6)));
  assert.deepEqual([...faces].sort(), [0, 1, 2, 3, 4, 5]);
});
