/*
 * Compares the values that `of` returns with those read through the keys of `In`, for a plain
 * array and for a subclass instance with a declared field, each with a gap and an added property.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define } from './classes';
import { In, of } from './loops';
import { classInfo } from './records';

class Team extends Array<string> {
  points = 3;
  static {
    define(this, 'test::Team');
  }
}
const points = { n: 'points', b: 'test::Team', t: 'Number' };
classInfo.set('test::Team', { n: 'test::Team', bs: ['Array'], fa: { tr: { v: [points] } } });

test('loops over values visit the same elements as loops over keys, without gaps and declared fields', () => {
  const list = Object.assign(['a', 'b', 'c'], { name: 'd' });
  const team = Object.assign(Team.of('a', 'b', 'c'), { name: 'd' });
  delete list[1];
  delete team[1];
  const visited = (): unknown[][] =>
    [list, team].flatMap((array) => [of(array), In(array).map((key) => array[key as number])]);
  for (const values of visited()) assert.deepEqual(values, ['a', 'c', 'd']);
  // An enumerable property on the prototype makes `of` leave its `Object.values` shortcut, which
  // would miss inherited values.
  Reflect.set(Array.prototype, 'last', 'e');
  try {
    for (const values of visited()) assert.deepEqual(values, ['a', 'c', 'd', 'e']);
  } finally {
    Reflect.deleteProperty(Array.prototype, 'last');
  }
});
