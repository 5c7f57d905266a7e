/*
 * Pins down the results of `sort` and `sortOn` where they differ from plain JavaScript sorting:
 * flags, null, ties and returned indexes.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { CASEINSENSITIVE, DESCENDING, NUMERIC, RETURNINDEXEDARRAY, sort, sortOn } from './arrays';

test('`sort` and `sortOn` follow ActionScript’s rules and flags', () => {
  // Compared as text, "10" comes before "9".
  assert.deepEqual(sort([10, 9, 1]), [1, 10, 9]);
  assert.deepEqual(sort([10, 9, 1], NUMERIC), [1, 9, 10]);
  // JavaScript's own sort puts undefined last without calling the compare function.
  assert.deepEqual(sort(['b', null, 'a', undefined], 0), [null, 'a', 'b', undefined]);
  assert.deepEqual(sort(['b', null, 'a'], DESCENDING), ['b', 'a', null]);
  assert.deepEqual(sort([Number.NaN, 2, 1], NUMERIC).slice(0, 2), [1, 2]);
  assert.deepEqual(sort(['b', 'B', 'a'], CASEINSENSITIVE), ['a', 'b', 'B']);
  // Ties fall back to descending text.
  assert.deepEqual(
    sort(['a', 'c', 'b'], () => 0),
    ['c', 'b', 'a'],
  );
  const list = ['b', 'a', 'b'];
  // Equal elements share the index of the first one.
  assert.deepEqual(sort(list, RETURNINDEXEDARRAY), [1, 0, 0]);
  assert.deepEqual(list, ['b', 'a', 'b']);
  const gap = [2];
  gap[2] = 1;
  // The gap is copied as undefined, so its index 1 comes last.
  assert.deepEqual(sort(gap, RETURNINDEXEDARRAY), [2, 0, 1]);
  const rows = [
    { n: 10, s: 'b' },
    { n: 9, s: 'b' },
    { n: 9, s: 'a' },
  ];
  assert.deepEqual(
    sortOn([...rows], ['n', 's'], [NUMERIC, 0]).map((r) => rows.indexOf(r as (typeof rows)[0])),
    [2, 1, 0],
  );
  // With one option for two fields, both flags become 0: rows are returned, and "10" sorts before
  // "9".
  assert.deepEqual(
    sortOn([...rows], ['n', 's'], [NUMERIC | RETURNINDEXEDARRAY]).map((r) => rows.indexOf(r as (typeof rows)[0])),
    [0, 2, 1],
    'options are ignored if there isn’t one for each field',
  );
});
