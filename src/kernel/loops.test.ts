import assert from 'node:assert/strict';
import { test } from 'node:test';
import { In, of } from './loops';

test('a loop over values visits what a loop over keys does: no gaps, names behind numbers, and what the page gave to all arrays', () => {
  const list = Object.assign(['a', 'b', 'c'], { name: 'd' });
  delete list[1];
  const visited = (): unknown[][] => [of(list), In(list).map((key) => list[key as number])];
  assert.deepEqual(visited(), [
    ['a', 'c', 'd'],
    ['a', 'c', 'd'],
  ]);
  Reflect.set(Array.prototype, 'last', 'e');
  try {
    const [values, byKeys] = visited();
    assert.deepEqual(values, byKeys);
  } finally {
    Reflect.deleteProperty(Array.prototype, 'last');
  }
});
