/*
 * Tests which keys a dictionary treats as the same, what it does with functions, and when entries
 * disappear. `Gun` supplies both a registered class and a method whose reads differ. The last test
 * depends on garbage collection, so it polls for a limited time.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { define, In, of } from '../../kernel/asc';
import { Dictionary } from './Dictionary';

class Gun {
  fire(): string {
    return 'bang';
  }
  static {
    define(this, 'test::Gun');
  }
}

test('keys that are objects are compared by identity, numbers by their text', () => {
  const d = new Dictionary();
  const [a, b] = [{}, {}];
  d.__set(1, 'one');
  d.__set(a, 'a');
  d.__set(b, 'b');
  assert.deepEqual([d.__get('1'), d.__get(a), d.__get(b)], ['one', 'a', 'b']);
  assert.deepEqual(In(d), ['1', a, b]);
  assert.deepEqual(of(d), ['one', 'a', 'b']);
  assert.ok(d.__delete(a) && !d.__delete(a) && !d.__has(a));
  // A missing entry counts as `undefined`, which becomes NaN. The increment stores NaN, too, so
  // the key exists afterwards.
  assert.ok(Number.isNaN(d.__postinc('new')) && Number.isNaN(d.__get('new')));
  d.__set('n', '4');
  // The text '4' becomes a number: `__preinc` stores and returns 5, then `__postdec` returns 5 and
  // stores 4.
  assert.deepEqual([d.__preinc('n'), d.__postdec('n'), d.__get('n')], [5, 5, 4]);
  assert.ok(new Dictionary().__has('hasOwnProperty'));
});

test('a method is found as a key, although each read of it returns a new function', () => {
  const [one, other] = [new Gun(), new Gun()];
  for (const d of [new Dictionary(), new Dictionary(true)]) {
    // `of` still works because it reads the values, not the keys.
    d.__entries.keys = () => assert.fail('searching all keys is too slow');
    d.__set__F(one.fire, 1);
    d.__set__F(one.fire, 2);
    assert.equal(d.__get__F(one.fire), 2);
    assert.equal(d.__get__F(other.fire), undefined);
    assert.equal(of(d).length, 1);
    assert.ok(d.__delete__F(one.fire) && !d.__has__F(one.fire));
    // `__methods` still holds the removed function here. It must be ignored because `__entries` no
    // longer contains it.
    const { fire } = one;
    d.__set__F(fire, 3);
    assert.equal(d.__get__F(one.fire), 3);
    assert.equal(d.__get(fire), 3, 'the removed function is no longer used as the key');
    const plain = () => 1;
    // `__set` returns the bound function, which then becomes a key itself. `plain` has no bound
    // object, so the lookup assumes the dictionary.
    d.__set__F(d.__set('value', plain), 4);
    assert.equal(d.__get__F(plain), 4, 'functions that are stored as values are bound to the dictionary');
  }
});

test('functions that are stored as values are bound to the dictionary, classes are not changed', () => {
  const d = new Dictionary();
  d.__set('f', function (this: unknown) {
    return this;
  });
  d.__set('c', Gun);
  assert.equal((d.__get('f') as () => unknown)(), d);
  assert.equal(d.__get('c'), Gun);
});

test('weak keys are garbage-collected, and a dictionary taken from the pool is empty', async () => {
  const d = new Dictionary(true);
  const kept = {};
  d.__set(kept, 1);
  // The key is created inside a function so that the test keeps no reference to it.
  (() => d.__set({}, 2))();
  assert.equal(d.__preinc(kept), 2);
  assert.equal(d.__get({}), undefined);
  // Waits for the value to go, not just the key: `In` already skips collected keys whose entries
  // still exist. `gc` is only defined if Node.js exposes it.
  for (let i = 0; i < 50 && of(d).length > 1; i++) {
    await new Promise((ok) => setTimeout(ok, 2));
    gc?.();
  }
  assert.deepEqual([In(d), of(d)], [[kept], [2]]);
  const pooled = Dictionary.__pool.get();
  pooled.__set('x', 1);
  Dictionary.__pool.release(pooled);
  assert.equal(Dictionary.__pool.get().__has('x'), false);
});
