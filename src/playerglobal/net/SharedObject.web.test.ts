import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { cdp } from '../../../tools/testing/driver';
import { emptyStorage, reload } from '../../../tools/testing/reload';
import { scheduler, settings } from '../../kernel/asc';
import { getLocalStorage, IDBStorage, startLocalStorage } from '../../kernel/storage';
import type { NetStatusEvent } from '../events/statusEvents';
import { SharedObject } from './SharedObject';

/** What a page of the game has. Each test runs it in a frame, which it can reload: a new document with the same storage. */
const game = {
  SharedObject,
  /** The start of the app waits only two seconds for the database. On a busy machine, that can be too short for the test. */
  started: startLocalStorage().then(() => {
    const storage = getLocalStorage();
    return storage instanceof IDBStorage ? storage.written() : true;
  }),
  /** What it answers and the status event that follows. */
  flush: (object: SharedObject): Promise<string> =>
    new Promise((done) => {
      const result = object.flush();
      object.addEventListener('netStatus', (e: NetStatusEvent) => done(`${result}, ${e.info?.code}`));
    }),
};
type Game = typeof game;
Object.assign(globalThis, { game });
scheduler.start();
settings.projectName = 'Project';

const SUCCESS = 'flushed, SharedObject.Flush.Success';
const FAILED = 'pending, SharedObject.Flush.Failed';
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

test('data outlives the page', async () => {
  const page = await load();
  const object = open(page);
  assert.deepEqual([object.size, object.objectEncoding], [0, 3]);
  object.data.x = 1;
  assert.equal(await page.flush(object), SUCCESS);
  assert.equal(localStorage.getItem('Project-a'), 'CgsBA3gEAQE=');
  const next = await load();
  const again = open(next, 'a', '');
  assert.ok(again.data.x === 1 && again.size === 8 && open(next).data !== again.data);
  assert.equal(open(next, 'a', 'p').__keyName, 'p-a');
  again.clear();
  assert.deepEqual(Object.keys(localStorage), ['__written']);
});

test('an entry that cannot be read is kept beside the new one', async () => {
  const damaged = ['no Base64!', 'CgsBA3gEAQ==', 'BAU=', 'CgsBA3gEAQEB'];
  const page = await load();
  for (const text of damaged) {
    localStorage.setItem('Project-a', text);
    const object = open(page);
    assert.deepEqual(Object.keys(object.data), [], text);
    assert.equal(localStorage.getItem('Project-a'), text);
    object.data.x = 1;
    assert.equal(await page.flush(object), SUCCESS);
    assert.equal(open(page).data.x, 1);
  }
  assert.equal(localStorage.getItem('Project-a.damaged'), damaged[1], 'one copy, the longest');
  localStorage.setItem('Project-a', 'damaged, and longer');
  open(page).clear();
  assert.deepEqual(
    ['Project-a', 'Project-a.damaged'].map((key) => localStorage.getItem(key)),
    [null, 'damaged, and longer'],
  );
});

test('what cannot be stored leaves the last save in place', async () => {
  const page = await load();
  const object = open(page);
  object.data.x = 1;
  await page.flush(object);
  object.data.text = 'x'.repeat(4_000_000); // more than the page may keep
  assert.equal(await page.flush(object), FAILED);
  localStorage.setItem('other', 'x'.repeat(5_242_880 - `otherProject-aCgsBA3gEAQE=__written${Date.now()}`.length));
  const full = await load();
  assert.equal(open(full).data.x, 1, 'a full storage is still read');
  const growing = open(full);
  growing.data.y = 'longer';
  assert.equal(await full.flush(growing), FAILED);
  localStorage.removeItem('other');
  assert.equal(await full.flush(growing), SUCCESS);

  growing.objectEncoding = 0;
  growing.data.text = 'x'.repeat(70_000);
  assert.equal(await full.flush(growing), FAILED, 'no form for it');
  growing.data.text = 'short';
  assert.equal(await full.flush(growing), SUCCESS);
  const last = await load();
  const old = open(last);
  assert.deepEqual([old.objectEncoding, old.data.text], [0, 'short'], 'the older form is read back');
  assert.equal(await last.flush(new last.SharedObject()), FAILED);
});

test('without local storage data outlives the page too', async () => {
  localStorage.setItem('Project-a', 'unreachable');
  const source = `Object.defineProperty(window, 'localStorage', { get() { throw new DOMException('Access is denied', 'SecurityError') } })`;
  await cdp('Page.enable');
  const { identifier } = (await cdp('Page.addScriptToEvaluateOnNewDocument', { source })) as { identifier: string };
  try {
    const page = await load();
    const object = open(page);
    object.data.x = 1;
    assert.equal(await page.flush(object), SUCCESS);
    const next = await load();
    const again = open(next);
    assert.equal(again.data.x, 1);
    assert.equal(localStorage.getItem('Project-a'), 'unreachable');
    // a database that refuses tells so only after `flush`; the next one knows
    Object.assign(view.IDBDatabase.prototype, { transaction: null });
    again.data.x = 2;
    assert.equal(await next.flush(again), 'flushed, SharedObject.Flush.Failed');
    again.data.x = 3;
    assert.equal(await next.flush(again), FAILED);
    assert.equal(open(await load()).data.x, 1);
  } finally {
    await cdp('Page.removeScriptToEvaluateOnNewDocument', { identifier });
  }
});
