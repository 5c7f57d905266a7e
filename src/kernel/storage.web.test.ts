import assert from 'node:assert/strict';
import { test } from 'node:test';
import { IDBStorage, JournaledStorage } from './storage';

/** What the next start of the page finds. */
const start = (): Promise<IDBStorage> =>
  new Promise((ready) => {
    const storage = new IDBStorage(() => ready(storage));
  });
const { open } = IDBFactory.prototype;
function refuse(isOn: boolean): void {
  IDBFactory.prototype.open = isOn
    ? () => {
        throw new DOMException('refused');
      }
    : open;
}

test('pairs outlive the page', async () => {
  const storage = await start();
  storage.setItem('a', 5 as unknown as string);
  storage.setItem('', 'empty');
  storage.setItem('b', 'gone');
  storage.removeItem('b');
  assert.ok(storage.getItem('a') === '5' && (await storage.written()));
  const next = await start();
  assert.deepEqual([next.getItem('a'), next.getItem(''), next.getItem('b')], ['5', 'empty', undefined]);
  next.removeItem('');
  assert.throws(() => next.setItem(null as unknown as string, ''), /at least one argument required/);
});

test('a database that comes back keeps what it held', async () => {
  const storage = await start();
  storage.setItem('save', 'old');
  await storage.written();
  refuse(true);
  const blind = await start();
  assert.ok(blind.getItem('save') === undefined && !blind.isKept);
  blind.setItem('save', 'first run');
  assert.equal(await blind.written(), false);
  refuse(false);
  blind.setItem('other', '1');
  assert.ok((await blind.written()) && blind.isKept);
  const next = await start();
  assert.deepEqual(
    ['save', 'save.kept1', 'other'].map((key) => next.getItem(key)),
    ['first run', 'old', '1'],
  );
});

test('a full local storage stays in use, a missing one is replaced', () => {
  localStorage.setItem('save', 'old');
  const { setItem } = Storage.prototype;
  Storage.prototype.setItem = () => {
    throw new DOMException('full', 'QuotaExceededError');
  };
  assert.equal(IDBStorage.needToImplement(), false);
  localStorage.clear();
  assert.equal(IDBStorage.needToImplement(), true);
  Storage.prototype.setItem = setItem;
  assert.equal(IDBStorage.needToImplement(), false);
});

test('what an app wrote right before it was killed comes back', async () => {
  const start = (): Promise<JournaledStorage> =>
    new Promise((ready) => {
      const storage = new JournaledStorage(localStorage, () => ready(storage));
    });
  localStorage.clear();
  const first = await start();
  first.setItem('save', 'old');
  first.setItem('deleted', 'x');
  const onDisk = { ...localStorage };
  first.setItem('save', 'last but one');
  first.setItem('save', 'last');
  first.removeItem('deleted');
  assert.ok(await first.journal.written());
  localStorage.clear();
  Object.assign(localStorage, onDisk);
  const next = await start();
  assert.deepEqual([next.getItem('save'), next.getItem('deleted')], ['last', null]);

  refuse(true); // the journal is behind, the page's storage is not
  next.setItem('save', 'newer');
  assert.equal(await next.journal.written(), false);
  refuse(false);
  assert.equal((await start()).getItem('save'), 'newer');

  IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest; // it never answers
  assert.equal((await start()).getItem('save'), 'newer');
  refuse(false);

  localStorage.clear();
  for (let i = 0; i < 2; i++) assert.equal((await start()).getItem('save'), null, 'it was emptied by intent');
});
