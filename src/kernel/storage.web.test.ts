/*
 * Starts the two storages again and again in one page and checks which entries a later start reads
 * from `localStorage`, from the database or from both. A restart is simply another instance, so an
 * older instance can go on writing and play a second tab. Failures come from replaced built-ins
 * and from `keepBusy`, which holds the database until the function it resolves to is called. The
 * replacements are global, so each test puts them back before the steps that need the real ones.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { emptyStorage, keepBusy } from '../../tools/testing/reload';
import { EARLY, getLocalStorage, IDBStorage, JournaledStorage, RESTORED, startLocalStorage } from './storage';

/** Creates the storage, as each start of the page does. Resolves when it can be read. */
const start = (): Promise<IDBStorage> =>
  new Promise((ready) => {
    const storage = new IDBStorage(() => ready(storage));
  });
const startJournaled = (): Promise<JournaledStorage> =>
  new Promise((ready) => {
    const storage = new JournaledStorage(localStorage, () => ready(storage));
  });
const { transaction } = IDBDatabase.prototype;
/**
 * Works on the prototype, so storages that are already open are refused, too. The real method was
 * saved at load, so `refuse(false)` restores it however often `refuse(true)` was called.
 */
function refuse(isOn: boolean): void {
  IDBDatabase.prototype.transaction = isOn
    ? () => {
        throw new DOMException('refused');
      }
    : transaction;
}
/** Resolves when the app learns that the database has restored entries. */
const restored = (): Promise<void> => new Promise((done) => addEventListener(RESTORED, () => done(), { once: true }));
beforeEach(emptyStorage);

test('entries are still there at the next start', async () => {
  const storage = await start();
  // The number must come back as the text '5', as from the browser's own `localStorage`. The empty
  // key below is an ordinary key.
  storage.setItem('a', 5 as unknown as string);
  storage.setItem('', 'empty');
  storage.setItem('b', 'gone');
  storage.removeItem('b');
  // Entries can be read at once, but the next start finds them only after the database has taken
  // them, hence the wait for `latestCopy`.
  assert.ok(storage.getItem('a') === '5' && (await storage.latestCopy));
  const next = await start();
  assert.deepEqual([next.getItem('a'), next.getItem(''), next.getItem('b')], ['5', 'empty', undefined]);
  next.removeItem('');
  assert.throws(() => next.setItem(null as unknown as string, ''), /at least one argument required/);
});

test('a page that couldn’t read the database never overwrites its entries', async () => {
  const storage = await start();
  storage.setItem('save', 'old');
  await storage.latestCopy;
  refuse(true);
  const blind = await start();
  // A refused read still lets the start finish. The storage is then empty, and `written()`
  // resolves to false instead of rejecting.
  assert.ok(blind.getItem('save') === undefined && !(await blind.written()));
  blind.setItem('other', '1');
  assert.equal(await blind.written(), false);
  refuse(false);
  // The value is the same as before, but the first attempt never reached the database, so the
  // storage must not skip it as unchanged.
  blind.setItem('other', '1');
  assert.ok(await blind.written(), 'a repeated save is written once the database works again');
  blind.setItem('another', '2');
  await blind.written();
  refuse(true);
  const again = await start();
  refuse(false);
  // Listens before the write below, since that write can lead to the event and a later listener
  // would miss it.
  const replaced = restored();
  again.setItem('save', 'first run');
  await replaced;
  // 'first run' came from a storage that hadn't seen the entries, so the stored 'old' wins over
  // it.
  assert.ok((await again.written()) && again.getItem('save') === 'old');
  const next = await start();
  assert.deepEqual(
    ['save', 'other', 'another'].map((key) => next.getItem(key)),
    ['old', '1', '2'],
  );

  // Leaves the entries in the database alone, so that the journaled storage starts with nothing to
  // read.
  localStorage.clear();
  refuse(true);
  const journaled = await startJournaled();
  journaled.setItem('save', 'first run');
  refuse(false);
  const late = restored();
  journaled.setItem('other', '3');
  await late;
  // Both early writes lose: 'first run' to 'old' and '3' to '1'.
  assert.deepEqual([journaled.getItem('save'), journaled.getItem('other')], ['old', '1']);
});

test('a full `localStorage` stays in use, but one that stores nothing is replaced', () => {
  localStorage.setItem('save', 'old');
  const { setItem } = Storage.prototype;
  Storage.prototype.setItem = () => {
    throw new DOMException('full', 'QuotaExceededError');
  };
  // Writing fails in both checks. With an entry present, that means a full storage, which stays in
  // use; once emptied, it means one that can't store anything.
  assert.equal(IDBStorage.needToImplement(), false);
  localStorage.clear();
  assert.equal(IDBStorage.needToImplement(), true);
  Storage.prototype.setItem = setItem;
  assert.equal(IDBStorage.needToImplement(), false);
});

test('the latest write counts, whether it is in `localStorage` or in the database', async () => {
  /** Returns what the next start reads if `localStorage` has only these entries. */
  const found = async (page: object): Promise<unknown[]> => {
    // Swaps the whole content of `localStorage` but leaves the database as it is, so each call
    // sets one against the other.
    localStorage.clear();
    Object.assign(localStorage, page);
    const storage = await startJournaled();
    return ['save', 'deleted'].map((key) => storage.getItem(key));
  };
  localStorage.setItem('save', 'of a version without the database');
  const first = await startJournaled();
  first.setItem('deleted', 'x');
  // A snapshot that includes the `__written` entry. It becomes outdated with the writes below,
  // whereas `late` is taken after them.
  const early = { ...localStorage };
  assert.deepEqual(await found(early), ['of a version without the database', 'x']);
  for (const text of ['last but one', 'last']) first.setItem('save', text);
  first.removeItem('deleted');
  const late = { ...localStorage };
  assert.deepEqual(await found(early), ['last', null], '`localStorage` has lost the latest writes');
  assert.deepEqual(await found({}), ['last', null], '`localStorage` has lost all entries');
  assert.deepEqual(await found({ ...early, __written: 'damaged' }), ['last', null]);
  // Unlike `early`, this snapshot is up to date except for 'save', so the changed value counts and
  // isn't taken for an outdated one.
  assert.deepEqual(await found({ ...late, save: 'of such a version' }), ['of such a version', null]);

  refuse(true);
  first.setItem('save', 'newer');
  // Gives the storage a turn to try its copy while the database still refuses. Without it, the
  // copy might only start after `refuse(false)` and succeed.
  await new Promise((done) => setTimeout(done));
  refuse(false);
  assert.deepEqual(await found({ ...localStorage }), ['newer', null], 'the database lacks the latest write');
  const memory = await start();
  assert.equal(memory.getItem('save'), 'last', 'without `localStorage`, entries are read from the database');
  // Waits until the clock has passed the time of 'newer'. Within the same millisecond, the next
  // write couldn't be told to be the later one.
  while (Date.now() <= Number(localStorage.getItem('__written'))) await new Promise((done) => setTimeout(done));
  memory.setItem('save', 'from memory');
  assert.deepEqual(
    await found({ ...localStorage }),
    ['from memory', null],
    'entries written without `localStorage` are copied back into it',
  );
  const { now } = Date;
  // The clock is an hour behind only during the synchronous `setItem`, so this write gets an
  // earlier time than the one before it.
  Date.now = () => now() - 3_600_000;
  memory.setItem('save', 'an hour earlier');
  Date.now = now;
  assert.deepEqual(
    await found({ ...localStorage }),
    ['an hour earlier', null],
    'the latest write counts even if the clock was set back',
  );
});

test('a slow database delays the start for a limited time; its entries replace what the app wrote meanwhile', async () => {
  const first = await startJournaled();
  const { setTimeout } = globalThis;
  const { needToImplement } = IDBStorage;
  for (const isPageStorageMissing of [false, true]) {
    for (const key of ['save', 'settings', 'deleted']) first.setItem(key, 'stored');
    first.removeItem('deleted');
    localStorage.clear();
    const release = await keepBusy('__localStoragePolyfill', 'pairs');
    // Timers run 20 times as fast, so a wait of 200 ms takes 10. The test needn't sit through the
    // full limit of the start.
    globalThis.setTimeout = ((act: () => void, ms: number) => setTimeout(act, ms / 20)) as typeof setTimeout;
    // Decides which kind of storage the start picks, so the loop covers both.
    IDBStorage.needToImplement = () => isPageStorageMissing;
    await startLocalStorage();
    IDBStorage.needToImplement = needToImplement;
    globalThis.setTimeout = setTimeout;
    const storage = getLocalStorage() as IDBStorage | JournaledStorage;
    // A missing entry is undefined in one kind of storage and null in the other; `?? null` makes
    // them comparable.
    const entries = (): unknown[] => ['save', 'settings', 'deleted', 'new'].map((key) => storage.getItem(key) ?? null);
    assert.deepEqual(entries(), [null, null, null, null]);
    for (const key of ['save', 'deleted', 'new']) storage.setItem(key, 'early');
    const replaced = restored();
    release();
    await replaced;
    // 'save' was in both places, and the stored value wins. 'settings' was only stored. 'deleted'
    // and 'new' had no stored value, so the early ones stay.
    assert.deepEqual(entries(), ['stored', 'stored', 'early', 'early']);
    assert.equal(storage.getItem(`save${EARLY}`), 'early', 'the app can still merge what it wrote');
    storage.setItem('save', 'later');
    const next = await start(); // reads the database alone
    assert.deepEqual(
      ['save', 'settings', 'deleted', 'new'].map((key) => next.getItem(key)),
      ['later', 'stored', 'early', 'early'],
    );
    // Otherwise the second pass would find entries of the first, such as 'new'.
    await emptyStorage();
  }
});

test('if the app is closed before a slow database has answered, the next start restores its entries', async () => {
  const first = await startJournaled();
  first.setItem('save', 'stored');
  localStorage.clear();
  const release = await keepBusy('__localStoragePolyfill', 'pairs');
  // Isn't awaited through its callback, because the write has to happen before the database
  // answers.
  new JournaledStorage(localStorage, () => {}).setItem('save', 'early');
  const page = { ...localStorage }; // all that the closed app leaves
  release();
  await startJournaled();
  // The abandoned storage still lives in this page and may have changed `localStorage` after the
  // release. This puts back what the closed app left.
  localStorage.clear();
  Object.assign(localStorage, page);
  const next = await startJournaled();
  assert.deepEqual([next.getItem('save'), next.getItem(`save${EARLY}`)], ['stored', 'early']);
});

test('what another tab writes during a slow start stays', async () => {
  const first = await startJournaled();
  first.setItem('save', 'old');
  const release = await keepBusy('__localStoragePolyfill', 'pairs');
  // Isn't awaited yet: the start must be under way when the other tab writes 'new'.
  const second = startJournaled();
  first.setItem('save', 'new');
  release();
  assert.equal((await second).getItem('save'), 'new');
  first.setItem('save', 'newer');
  assert.equal((await startJournaled()).getItem('save'), 'newer');
});

test('what two tabs write before a slow database answers is kept', async () => {
  const first = await startJournaled();
  for (const key of ['save', 'settings']) first.setItem(key, 'stored');
  localStorage.clear();
  const release = await keepBusy('__localStoragePolyfill', 'pairs');
  const tabs = [0, 1].map(() => new JournaledStorage(localStorage, () => {}));
  tabs[0]?.setItem('save', 'early');
  tabs[1]?.setItem('new', 'early');
  // An early removal loses to a stored value as an early write does, so 'settings' is 'stored'
  // again below.
  tabs[1]?.removeItem('settings');
  release();
  for (const tab of tabs) assert.ok(await tab.latestCopy);
  // One start combines both places and the other reads the database alone; they must agree.
  for (const storage of [await startJournaled(), await start()])
    assert.deepEqual(
      ['save', 'settings', 'new'].map((key) => storage.getItem(key)),
      ['stored', 'stored', 'early'],
    );
  assert.equal(localStorage.getItem(`save${EARLY}`), 'early');
});

test('what the database has refused is written again with the next entry', async () => {
  for (const open of [start, startJournaled]) {
    const storage = await open();
    storage.setItem('save', 'old');
    assert.ok(await storage.latestCopy);
    refuse(true);
    storage.setItem('save', 'new');
    assert.equal(await storage.latestCopy, false);
    refuse(false);
    // Writing another key must carry the refused 'save' along. The start below reads only the
    // database, which proves that it arrived.
    storage.setItem('other', '1');
    assert.ok(await storage.latestCopy);
    assert.equal((await start()).getItem('save'), 'new');
    await emptyStorage();
  }
});

test('without `localStorage`, setting the same value again doesn’t overwrite what another tab has written', async () => {
  const [one, other] = [await start(), await start()];
  // In the third pass, `one` sets the value it already holds. That counts as no change, so the
  // other tab's later value survives.
  for (const storage of [one, other, one]) {
    storage.setItem('save', storage === one ? 'of one tab' : 'of the other');
    await storage.latestCopy;
  }
  assert.equal((await start()).getItem('save'), 'of the other');
});

test('without `localStorage`, entries of the first versions, which stored no time, are read', async () => {
  await start(); // creates the database
  const request = indexedDB.open('__localStoragePolyfill');
  await new Promise((done) => {
    request.onsuccess = done;
  });
  const { result } = request;
  const stored = result.transaction('pairs', 'readwrite');
  // Writes the record by hand with just a key and a value, and so without a time.
  stored.objectStore('pairs').put({ n: 'save', v: 'old' });
  await new Promise((done) => {
    stored.oncomplete = done;
  });
  // An open connection would block a later deletion or upgrade of the database.
  result.close();
  const storage = await start();
  assert.equal(storage.getItem('save'), 'old');
  storage.setItem('save', 'new');
  await storage.latestCopy;
  assert.equal((await start()).getItem('save'), 'new');
});
