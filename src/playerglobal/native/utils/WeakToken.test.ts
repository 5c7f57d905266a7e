/*
 * Checks how collections share weak references to keys, and what happens once keys, collections or
 * the owners of bound methods are garbage-collected. The later tests drop their strong references,
 * then wait in `collect` until the effect shows.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { bind } from '../../../kernel/asc';
import { type WeakStorage, WeakToken, WeakTokenStats } from './WeakToken';

class Storage implements WeakStorage {
  readonly token = new WeakToken(this);
  readonly dropped: unknown[] = [];
  /** The number of storages that used the last dropped key. */
  holders = 0;
  __finalizeToken(token: WeakToken): void {
    // The token must be read during this call, because its key and its list are set to null once
    // all storages were notified.
    this.dropped.push(token.weakKey);
    this.holders = token.weakStorages?.length ?? 0;
  }
}
/**
 * Tries up to 50 times, as finalization callbacks run some time after a collection. `gc` exists
 * only if Node.js exposes it. On a timeout this returns normally, and the assertions after it
 * fail.
 */
const collect = async (done: () => boolean): Promise<void> => {
  for (let i = 0; i < 50 && !done(); i++) {
    await new Promise((ok) => setTimeout(ok, 2));
    gc?.();
  }
};

test('storages share one weak reference to a key, which is freed when no storage uses the key', () => {
  const [a, b] = [new Storage(), new Storage()];
  const key = {};
  assert.equal(a.token.getWeakKey(key), null);
  assert.equal(a.token.deleteWeakKey(key), null);
  const reference = a.token.createWeakKey(key);
  assert.equal(a.token.createWeakKey(key), reference);
  assert.equal(b.token.createWeakKey(key), reference);
  assert.equal(a.token.deleteWeakKey(key), reference);
  assert.equal(b.token.getWeakKey(key), reference);
  assert.equal(b.token.deleteWeakKey(key), reference);
  assert.equal(b.token.getWeakKey(key), null);
});

test('every storage is notified once when a key was garbage-collected', async () => {
  const [a, b] = [new Storage(), new Storage()];
  const before = WeakTokenStats.__count;
  // The key exists only inside this function, so that no variable of the test keeps it alive.
  const reference = (() => {
    const key = {};
    b.token.createWeakKey(key);
    return a.token.createWeakKey(key);
  })();
  await collect(() => b.dropped.length > 0);
  assert.deepEqual([a.dropped, b.dropped], [[reference], [reference]]);
  // Two storages were notified, but they share one token, so the count rises by one.
  assert.equal(WeakTokenStats.__count, before + 1);
});

test('storages that were garbage-collected are removed from the lists of their keys', async () => {
  const s = new Storage();
  let key: object | null = {};
  const meet = (o: object) => {
    const storage = new Storage();
    storage.token.createWeakKey(o);
    return new WeakRef(storage);
  };
  // Adds 320 storages in all. The list is swept whenever its length is a multiple of 64, so each
  // round starts by removing the 64 dead entries of the last one.
  for (let i = 0; i < 5; i++) {
    const met = Array.from({ length: 64 }, () => meet(key!));
    await collect(() => met.every((storage) => !storage.deref()));
  }
  s.token.createWeakKey(key);
  key = null;
  await collect(() => s.dropped.length > 0);
  assert.ok(s.holders > 0 && s.holders <= 65, `${s.holders} storages`);
});

test('a bound method that is a key lives as long as its object and the storage', async () => {
  const s = new Storage();
  let owner: object | null = { n: 1 };
  const read = () =>
    bind(owner, function (this: { n: number }) {
      return this.n;
    }) as unknown as object;
  const method = s.token.createWeakKey(read());
  // This storage is unreachable after the call. Its map of methods goes with it, and so does the
  // method, although `owner` is still alive.
  const another = (() => new Storage().token.createWeakKey(read()))();
  await collect(() => !another.deref());
  assert.equal(another.deref(), undefined);
  assert.equal((method.deref() as () => number)(), 1);
  // The map holds `owner` weakly, so the method's own reference to it doesn't keep the two alive.
  owner = null;
  await collect(() => s.dropped.length > 0);
  assert.equal(method.deref(), undefined);
  assert.deepEqual(s.dropped, [method]);
});
