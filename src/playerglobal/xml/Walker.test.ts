/*
 * Tests the order in which `Walker` calls its reviver, and what happens to values for which the
 * reviver returns undefined. The second walk changes the object that the first one left intact.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Walker } from './Walker';

test('inner values are revived before the object that contains them, and undefined deletes a value', () => {
  const visited: unknown[] = [];
  const value = { a: [1, { b: 2 }], c: 'text', d: null };
  const all = new Walker((name, v) => {
    visited.push(name);
    return v;
  });
  assert.equal(all.walk({ '': value }, ''), value);
  // Array indexes arrive as strings. The member "b" comes before "1", the element that contains
  // it, and the root with its empty name comes last.
  assert.deepEqual(visited, ['0', 'b', '1', 'a', 'c', 'd', '']);
  const holder = { '': value };
  new Walker((name, v) => (name === '' || name === 'a' ? v : undefined)).walk(holder, '');
  // Deleting elements of an array leaves holes, so its length is still 2.
  assert.deepEqual([Object.keys(value), value.a.length, 0 in value.a], [['a'], 2, false]);
});
