/*
 * Tests saving, loading and recovery of shared objects in a real page. The functions in `game` are
 * published on the global object, so that each test can call them inside a frame. load reloads
 * this frame and waits for its storage, which imitates a new start of the app, while the stored
 * entries remain. open and flush then work on the objects of that page, and the storage is emptied
 * before each test.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { emptyStorage, reload, withoutLocalStorage } from '../../../tools/testing/reload';
import { scheduler, settings } from '../../kernel/asc';
import { getLocalStorage, startLocalStorage } from '../../kernel/storage';
import type { NetStatusEvent } from '../events/statusEvents';
import { SharedObject } from './SharedObject';

/**
 * Functions that the tests call in a frame. Reloading the frame creates a new document with the same storage, like the
 * next start of the app.
 */
const game = {
  SharedObject,
  /**
   * Resolves when the storage is ready. Also waits for the database, because `startLocalStorage` gives up after two
   * seconds, which is too early on a busy machine.
   */
  started: startLocalStorage().then(() => getLocalStorage()?.written?.()),
  /** Saves an object. Resolves to the result of `flush` and the code of the status event that follows. */
  flush: (object: SharedObject): Promise<string> =>
    new Promise((done) => {
      // The listener can be added after the call, because flush sends its status event from a
      // timer. Listeners of earlier calls stay attached, but resolving their settled promises
      // again has no effect.
      const result = object.flush();
      object.addEventListener('netStatus', (e: NetStatusEvent) => done(`${result}, ${e.info?.code}`));
    }),
};
type Game = typeof game;
Object.assign(globalThis, { game });
scheduler.start();
// Becomes the prefix of the keys, so the object a is stored as Project-a.
settings.projectName = 'Project';

const SUCCESS = 'flushed, SharedObject.Flush.Success';
const FAILED = 'pending, SharedObject.Flush.Failed';
/**
 * The global object of the frame loaded last. The database test uses it to break the database of
 * this page only.
 */
let view: typeof globalThis;
async function load(): Promise<Game> {
  const next = await reload();
  view = next;
  const page = next.game as Game;
  await page.started;
  return page;
}
const open = (page: Game, name = 'a', path?: string) =>
  page.SharedObject.getLocal(name, path) as SharedObject & { data: Record<string, unknown> };

beforeEach(emptyStorage);

test('saved data is loaded again after the page was closed', async () => {
  const page = await load();
  const object = open(page);
  // An object without properties reports the size 0, although its encoded form takes a few bytes.
  assert.deepEqual([object.size, object.objectEncoding], [0, 3]);
  object.data.x = 1;
  assert.equal(await page.flush(object), SUCCESS);
  assert.equal(localStorage.getItem('Project-a'), 'CgsBA3gEAQE=');
  const next = await load();
  // An empty path counts as none, so this opens the same entry as before. Each call of getLocal
  // still returns separate data.
  const again = open(next, 'a', '');
  assert.ok(again.data.x === 1 && again.size === 8 && open(next).data !== again.data);
  assert.equal(open(next, 'a', 'p').__keyName, 'p-a');
  // clear removes the entry at once, without a call of flush. Only the storage's own key is left.
  again.clear();
  assert.deepEqual(Object.keys(localStorage), ['__written']);
});

test('an entry that cannot be read is copied before it is overwritten', async () => {
  // The first text has characters outside Base64. The second is one byte shorter than the valid
  // entry of the first test, and the last is one byte longer, so that data remains after the
  // object.
  const damaged = ['no Base64!', 'CgsBA3gEAQ==', 'BAU=', 'CgsBA3gEAQEB'];
  const page = await load();
  for (const text of damaged) {
    localStorage.setItem('Project-a', text);
    const object = open(page);
    assert.deepEqual(Object.keys(object.data), [], text);
    // Loading alone must not change the entry. The copy is made when flush or clear is about to
    // replace it.
    assert.equal(localStorage.getItem('Project-a'), text);
    object.data.x = 1;
    assert.equal(await page.flush(object), SUCCESS);
    assert.equal(open(page).data.x, 1);
  }
  // The lengths are 10, 12, 4 and 12. A copy is replaced only by a longer text, so the second
  // stays when the fourth has the same length.
  assert.equal(localStorage.getItem('Project-a.damaged'), damaged[1], 'only the longest unreadable entry is kept');
  localStorage.setItem('Project-a', 'damaged, and longer');
  // clear must make the copy too. This text has 19 characters and therefore replaces the copy of
  // 12.
  open(page).clear();
  assert.deepEqual(
    ['Project-a', 'Project-a.damaged'].map((key) => localStorage.getItem(key)),
    [null, 'damaged, and longer'],
  );
});

test('a failed save leaves the previous one in place', async () => {
  const page = await load();
  const object = open(page);
  object.data.x = 1;
  await page.flush(object);
  object.data.text = 'x'.repeat(4_000_000); // more than the browser allows a page to store
  assert.equal(await page.flush(object), FAILED);
  // Fills the storage to the last character. Keys count as well as values, so the names and
  // contents of all entries are subtracted from 5,242,880.
  localStorage.setItem('other', 'x'.repeat(5_242_880 - `otherProject-aCgsBA3gEAQE=__written${Date.now()}`.length));
  const full = await load();
  assert.equal(open(full).data.x, 1, 'entries can be read while the storage is full');
  const growing = open(full);
  growing.data.y = 'longer';
  assert.equal(await full.flush(growing), FAILED);
  localStorage.removeItem('other');
  // The object keeps its changes after a failed save, so the same one can be saved once there is
  // space.
  assert.equal(await full.flush(growing), SUCCESS);

  growing.objectEncoding = 0;
  growing.data.text = 'x'.repeat(70_000);
  // Encoding comes before any access to the storage, so this failure can't harm the saved entry.
  assert.equal(await full.flush(growing), FAILED, 'AMF0 cannot encode a text of this length');
  growing.data.text = 'short';
  assert.equal(await full.flush(growing), SUCCESS);
  const last = await load();
  const old = open(last);
  // The format is recognized from the first byte of the entry, not from the default, which is
  // still 3.
  assert.deepEqual([old.objectEncoding, old.data.text], [0, 'short'], 'AMF0 data can be read');
  // An object created directly has no key, so there is no place to save it.
  assert.equal(await last.flush(new last.SharedObject()), FAILED);
});

test('without local storage, data is saved in a database', async () => {
  // This entry shows that the local storage is neither read nor overwritten while the database is
  // in use.
  localStorage.setItem('Project-a', 'unreachable');
  await withoutLocalStorage(async () => {
    const page = await load();
    const object = open(page);
    object.data.x = 1;
    assert.equal(await page.flush(object), SUCCESS);
    const next = await load();
    const again = open(next);
    assert.equal(again.data.x, 1);
    assert.equal(localStorage.getItem('Project-a'), 'unreachable');
    // Makes every later database write of this page fail, but leaves the data saved before.
    Object.assign(view.IDBDatabase.prototype, { transaction: null });
    for (const x of [2, 3]) {
      again.data.x = x;
      // The two results differ: flushed means that getLocal finds the data now, and the later
      // event reports that it won't survive a restart.
      assert.equal(await next.flush(again), 'flushed, SharedObject.Flush.Failed');
      assert.equal(open(next).data.x, x, 'the page itself still finds it');
    }
    // After the restart, the last value that reached the database is back: 1, not 2 or 3.
    assert.equal(open(await load()).data.x, 1);
  });
});
