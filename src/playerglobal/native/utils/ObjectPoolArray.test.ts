/*
 * Checks that pooled arrays are cut or padded to the fixed length, that the first one comes back
 * after a full `free`, and that a stack lets go of its objects.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ObjectPoolArray } from './ObjectPoolArray';
import { ObjectStack } from './ObjectStack';

test('the arrays of a pool have the same length and are released all at once', () => {
  const pool = new ObjectPoolArray(2);
  const first = pool.get(1);
  assert.deepEqual(first, [1, undefined]);
  assert.deepEqual(pool.get(1, 2, 3), [1, 2]);
  assert.deepEqual(pool.getA([7, 8, 9, 10], 1), [8, 9]);
  // The pool has 3 arrays here, fewer than the 1024 from which a lazy `free` works.
  pool.free(true);
  assert.notEqual(pool.get(), first, 'a lazy `free` does nothing in a small pool');
  pool.free();
  assert.deepEqual(first, [undefined, undefined]);
  assert.equal(pool.get(5, 6), first);
});

test('a stack returns the last object first and keeps no reference to it', () => {
  const stack = new ObjectStack<object>();
  // One more than the first capacity of 16, so the slots grow to 16 and then to 32.
  const objects = Array.from({ length: 17 }, (_, i) => ({ i }));
  for (const o of [null, ...objects]) stack.push(o);
  assert.equal(stack.size(), 17);
  assert.equal(stack.pop(), objects[16]);
  stack.clear();
  assert.deepEqual([stack.size(), stack.pop()], [0, null]);
  assert.ok(
    stack.__stack.every((slot) => slot === null),
    'the stack keeps no references',
  );
});
