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

const startJournaled = (): Promise<JournaledStorage> =>
  new Promise((ready) => {
    const storage = new JournaledStorage(localStorage, () => ready(storage));
  });
/** What the next start reads when the page's storage has come up like this. */
async function found(page: object): Promise<unknown[]> {
  localStorage.clear();
  Object.assign(localStorage, page);
  const storage = await startJournaled();
  return ['save', 'deleted'].map((key) => storage.getItem(key));
}

test('each entry comes back as it was written last, whatever became of the page storage', async () => {
  localStorage.clear();
  const first = await startJournaled();
  first.setItem('save', 'old');
  first.setItem('deleted', 'x');
  const onDisk = { ...localStorage };
  for (const text of ['last but one', 'last']) first.setItem('save', text);
  first.removeItem('deleted');
  assert.ok(await first.journal.written());
  const whole = { ...localStorage };
  assert.deepEqual(await found(onDisk), ['last', null], 'the app was killed');
  assert.deepEqual(await found({}), ['last', null], 'all is lost');
  assert.deepEqual(await found({ ...whole, save: 'lasp' }), ['last', null], 'it was damaged');
  assert.equal(localStorage.getItem('save.kept1'), 'lasp');

  refuse(true); // the journal is behind, the page's storage is not
  first.setItem('save', 'newer');
  assert.equal(await first.journal.written(), false);
  refuse(false);
  assert.deepEqual(await found({ ...localStorage }), ['newer', null]);
});

test('a busy page waits for the database, and no page waits for ever', async () => {
  const { setInterval } = globalThis;
  globalThis.setInterval = ((act: () => void, ms: number) => setInterval(act, ms / 50)) as typeof setInterval;
  const first = await startJournaled();
  first.setItem('save', 'lost');
  await first.journal.written();
  localStorage.clear();
  const busy = startJournaled();
  for (const end = performance.now() + 500; performance.now() < end; ); // five times as long as it would wait
  assert.equal((await busy).getItem('save'), 'lost');

  localStorage.clear();
  IDBFactory.prototype.open = () => ({}) as IDBOpenDBRequest;
  const blind = await startJournaled();
  const memory = await start();
  assert.deepEqual([blind.getItem('save'), memory.isKept], [null, false]);
  refuse(false);
  blind.setItem('save', 'new');
  await blind.journal.written();
  globalThis.setInterval = setInterval;
  assert.deepEqual([(await startJournaled()).getItem('save'), localStorage.getItem('save.kept1')], ['new', 'lost']);
});
