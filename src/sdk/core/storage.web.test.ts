/*
 * Checks how a player's data move between the running page, its IndexedDB database and the portal.
 * Each test loads a page with `open`, replaces parts of that page's `side.provider`, limits or
 * browser functions, and then starts the services with `initializeAsync`. The databases outlive
 * the pages, so the tests depend on their order: the text, score and launch count that one test
 * leaves under `GAME` are expected by later ones. Replacements must be made on the new page before
 * the call that uses them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { keepBusy, reload } from '../../../tools/testing/reload';
import '../main';
import { provider } from '../portals/ProviderSelector';
import * as Storage from './Storage';
import { limits, settings } from './settings';

const side = { Storage, limits, settings, provider };
// Makes the modules reachable from outside the page. After a reload, tests must use the `side` of
// the page that `open` returned, because changes to another page's modules don't affect it.
Object.assign(globalThis, { side });

const GAME = 'part.site.game';
interface Page {
  readonly side: typeof side;
  readonly Velmora: {
    initializeAsync(id: string): Promise<void>;
    readonly game: { endAsync(reason: string, score?: number, level?: number): Promise<void> };
    readonly user: { getData(): string; setData(data: string): void };
  };
}
const wait = (ms: number): Promise<void> => new Promise((done) => setTimeout(done, ms));
let last: Window | null = null;
/**
 * Loads the page anew. First hides the previous one, as phones do before they kill it, and waits until its data are
 * saved.
 */
async function open(): Promise<Page> {
  last?.dispatchEvent(new Event('pagehide'));
  // The old page's writes may still be running. Loading the new page before they end could let it
  // read an outdated record.
  for (const { name = '' } of await indexedDB.databases()) await written(name);
  const page = (await reload()) as unknown as Page & Window;
  last = page;
  return page;
}
async function written(name: string): Promise<void> {
  const request = indexedDB.open(name);
  await new Promise((done) => {
    request.onsuccess = done;
  });
  const { result } = request;
  // A database without stores has nothing to wait for, and a transaction on a missing store would
  // throw.
  const [store] = result.objectStoreNames;
  if (store)
    await new Promise((done) => {
      // IndexedDB starts a transaction only after earlier writing transactions on the same store
      // have ended, so the answer to this count proves that they are done.
      result.transaction(store).objectStore(store).count().onsuccess = done; // waits for earlier writes
    });
  result.close();
}

test('saved data, the user id and results survive a reload', async () => {
  let { side, Velmora } = await open();
  await Velmora.initializeAsync(GAME);
  assert.deepEqual([Velmora.user.getData(), side.Storage.getLaunchCount()], ['', 1]);
  const id = side.Storage.getUserId();
  // 32 hexadecimal digits in the form of a random UUID (version 4) without hyphens, followed by 13
  // decimal digits.
  assert.match(id, /^[\da-f]{12}4[\da-f]{3}[89ab][\da-f]{15}\d{13}$/);
  await wait(30);
  Velmora.user.setData('soldiers: 12');
  await Velmora.game.endAsync('', 40);
  // the level 7 is ignored: since the call without a level, the services count the levels themselves
  await Velmora.game.endAsync('', 30, 7);
  const played = side.Storage.getTotalPlayTime();

  ({ side, Velmora } = await open());
  await Velmora.initializeAsync(GAME);
  const { getUserId, getLaunchCount, getScore, getLevel } = side.Storage;
  // The score is that of the last round, 30, not the best one, 40. The level is 2 because two
  // rounds have ended.
  assert.deepEqual(
    [Velmora.user.getData(), getUserId(), getLaunchCount(), getScore(), getLevel()],
    ['soldiers: 12', id, 2, 30, 2],
  );
  assert.ok(side.Storage.getTotalPlayTime() >= played);
  await Velmora.game.endAsync('', 0, 0);
  // A score of 0 is read back as -1. The level goes on from the stored 2 to 3, and the passed 0 is
  // ignored like the 7 before.
  assert.deepEqual([getScore(), getLevel()], [-1, 3]);
});

test('the record of a slow database is merged with the changes that were made meanwhile', async () => {
  const { side, Velmora } = await open();
  // Blocks the store until `release` is called, so that reading the record takes longer than the
  // 50 ms set below and the services start without it.
  const release = await keepBusy(`VelmoraSDK/other/${GAME}`, 'users');
  side.limits.database = 50;
  const kept: string[] = [];
  Object.assign(side.provider, { saveUserData: (json: string) => kept.push(json) });
  await Velmora.initializeAsync(GAME);
  assert.equal(Velmora.user.getData(), '');
  side.Storage.setScore(99);
  // Takes out what has been saved so far. It is compared only after `release`, so a failed
  // assertion can't leave the database blocked.
  const tooEarly = kept.splice(0);
  release();
  assert.deepEqual(tooEarly, [], 'nothing is saved to the portal before the database has been read');
  while (!Velmora.user.getData()) await wait(5);
  assert.equal(Velmora.user.getData(), 'soldiers: 12');
  const { getLaunchCount, getScore, getLevel } = side.Storage;
  // Merged from both sides: two stored launches plus this one give 3, the new score 99 replaces
  // the stored one, and the level 3 comes from the record.
  assert.deepEqual([getLaunchCount(), getScore(), getLevel()], [3, 99, 3]);
  await wait(0);
  assert.equal(JSON.parse(kept.at(-1) ?? '').user.data, 'soldiers: 12');

  const next = await open();
  await next.Velmora.initializeAsync(GAME);
  assert.deepEqual([next.side.Storage.getLaunchCount(), next.side.Storage.getScore()], [4, 99]);
});

test('damaged data from the portal are ignored, and data that couldn’t be loaded aren’t overwritten', async () => {
  const fail = (): Promise<never> => Promise.reject(new Error('no connection'));
  // Columns: the game, the portal's answer, the data expected afterwards, and whether anything is
  // saved to the portal. For `GAME`, the database still supplies the data if the answer is
  // unusable. In the row "new here" neither source has a record, so saving could replace one that
  // the portal failed to deliver. In the last row, the wrong type of `stats` doesn't spoil the
  // valid `user`.
  for (const [game, answer, data, isSaved] of [
    [GAME, async () => '{"user":{"data":"sold', 'soldiers: 12', true],
    [GAME, async () => '{}', 'soldiers: 12', true],
    [GAME, async () => 'null', 'soldiers: 12', true],
    [GAME, fail, 'soldiers: 12', true],
    ['new here', fail, '', false],
    ['a value for a branch', async () => '{"stats":1,"user":{"data":"soldiers: 3"}}', 'soldiers: 3', true],
  ] as const) {
    const { side, Velmora } = await open();
    const kept: string[] = [];
    Object.assign(side.provider, {
      loadUserDataAsync: answer,
      saveUserData: (json: string) => kept.push(json),
    });
    await Velmora.initializeAsync(game);
    assert.deepEqual([Velmora.user.getData(), kept.length > 0], [data, isSaved]);
  }
});

test('data that a full disk has refused are written by the next save', async () => {
  const page = (await open()) as Page & typeof globalThis;
  await page.Velmora.initializeAsync('full');
  const now = page.Date.now();
  page.Date.now = () => now; // with a fixed time, the next record equals the refused one
  const { prototype } = page.IDBTransaction;
  const { commit } = prototype;
  const refused = new Promise((done) => {
    // a full disk makes the transaction fail at its end
    prototype.commit = function () {
      // A transaction that a script aborts has no error. This property makes it look like one that
      // the browser ended for lack of space.
      Object.defineProperty(this, 'error', { value: new DOMException('', 'QuotaExceededError') });
      this.abort();
      this.addEventListener('abort', done);
    };
  });
  page.Velmora.user.setData('much');
  page.dispatchEvent(new Event('pagehide'));
  await refused;
  await wait(0); // the page's own listener is called after this test's
  prototype.commit = commit;
  // The next `open` sends `pagehide` to this page again. The save which that triggers has to
  // manage with the connection that is already open.
  page.IDBFactory.prototype.open = () => {
    throw new Error('a page that is being closed has no time to open the database');
  };
  const next = await open();
  await next.Velmora.initializeAsync('full');
  assert.equal(next.Velmora.user.getData(), 'much');
});

test('data are saved to the portal even if the browser forbids databases', async () => {
  const page = await open();
  (page as unknown as typeof globalThis).IDBFactory.prototype.open = () => {
    throw new DOMException('', 'SecurityError');
  };
  const kept: string[] = [];
  Object.assign(page.side.provider, { saveUserData: (json: string) => kept.push(json) });
  await page.Velmora.initializeAsync(GAME);
  page.Velmora.user.setData('medals: 3');
  (page as unknown as Window).dispatchEvent(new Event('pagehide'));
  assert.equal(JSON.parse(kept.at(-1) ?? '').user.data, 'medals: 3');
});

test('objects are restored as they were saved, and values that can’t be saved throw an error', async () => {
  const page = await open();
  await page.Velmora.initializeAsync('object');
  const loop: Record<string, unknown> = {};
  loop.loop = loop;
  assert.throws(() => page.side.Storage.setValue('user.data', loop));
  page.side.Storage.setValue('user.data', { soldiers: [12] });
  // The path leads into the stored object and adds a member to it, so the array set before must
  // survive.
  page.side.Storage.setValue('user.data.medals', 3);
  const next = await open();
  await next.Velmora.initializeAsync('object');
  assert.equal(JSON.stringify(next.Velmora.user.getData()), '{"soldiers":[12],"medals":3}');
});

test('the data of the player in the page’s address are requested with cookies, which prove who it is', async () => {
  const page = (await open()) as Page & typeof globalThis;
  const { settings, provider, Storage } = page.side;
  Object.assign(provider, { name: 'velmora', owner: 'publisher' });
  settings.cloudUserData = '/cloud';
  // The id is "a&b". It has to stay encoded in the request's body, where a bare "&" would begin
  // another parameter.
  page.history.replaceState(null, '', '?user_id=a%26b');
  const asked: unknown[] = [];
  const { open: openRequest, send } = page.XMLHttpRequest.prototype;
  const answer = 'data:application/json,{"result":"ok","user_data":{"user":{"data":"far"}}}';
  page.XMLHttpRequest.prototype.open = function (_method: string, url: string | URL): void {
    asked.push(url);
    // Loads a fixed answer from a data address instead of the server, so no server has to know
    // `/cloud`. The method becomes GET and the body is dropped, after both address and body have
    // been recorded.
    openRequest.call(this, 'GET', answer, true);
  };
  page.XMLHttpRequest.prototype.send = function (body): void {
    asked.push(body, this.withCredentials);
    send.call(this);
  };
  await page.Velmora.initializeAsync(GAME);
  assert.deepEqual([asked, Storage.getUserData()], [['/cloud/get/', 'user_id=a%26b', true], 'far']);
});

test('a change soon after a save is saved after a pause, or at once when the page is hidden', async () => {
  const page = (await open()) as Page & typeof globalThis;
  let endPause = (): void => {};
  const { setTimeout } = page;
  page.setTimeout = ((act: () => void, ms: number) => {
    // Only the pause of 3000 ms between saves is held back, and the test ends it by calling
    // `endPause`. Other timers run as usual.
    if (ms !== 3000) return setTimeout(act, ms);
    endPause = act;
    return 0;
  }) as typeof setTimeout;
  const kept: string[] = [];
  Object.assign(page.side.provider, { saveUserData: (json: string) => kept.push(json) });
  await page.Velmora.initializeAsync(GAME);
  while (!kept.length) await wait(5);
  for (let i = 0; i < 2; i++) endPause(); // that of the start
  const { setScore } = page.side.Storage;
  const savedScore = (): number => JSON.parse(kept.at(-1) ?? '').stats.install.score;
  for (const score of [1, 2]) setScore(score);
  // The score 1 was saved at once and began a pause, so 2 has to wait for its end.
  assert.equal(savedScore(), 1);
  endPause();
  assert.equal(savedScore(), 2);
  setScore(3);
  assert.equal(savedScore(), 2);
  page.document.dispatchEvent(new page.Event('visibilitychange'));
  assert.equal(savedScore(), 3);
});

test('the record of the portal isn’t replaced by an old one that a slow database returns later', async () => {
  for (const [data, isInTime] of [
    ['soldiers: 20', true],
    ['soldiers: 21', false],
  ] as const) {
    const { side, Velmora } = await open();
    const release = await keepBusy(`VelmoraSDK/other/${GAME}`, 'users');
    Object.assign(side.limits, { database: 50, portal: 50 });
    const record = JSON.stringify({ user: { data } });
    let answerLate = (_record: string): void => {};
    const kept: string[] = [];
    Object.assign(side.provider, {
      // In the second round, the promise stays open until `answerLate` is called, which exceeds
      // the portal's limit of 50 ms. In the first round, `answerLate` does nothing.
      loadUserDataAsync: async () => (isInTime ? record : new Promise((done) => (answerLate = done))),
      saveUserData: (json: string) => kept.push(json),
    });
    await Velmora.initializeAsync(GAME);
    assert.equal(Velmora.user.getData(), isInTime ? data : '');
    answerLate(record);
    while (!Velmora.user.getData()) await wait(5);
    release();
    // Nothing is saved to the portal before the database has been read, so the first save shows
    // that the old record has arrived.
    while (!kept.length) await wait(5); // the database has been read
    // The launch count is 1, not a continuation of the database's count, because the portal's
    // record contains no statistics and replaces the old record as a whole.
    assert.deepEqual([Velmora.user.getData(), side.Storage.getLaunchCount()], [data, 1]);
    const next = await open();
    await next.Velmora.initializeAsync(GAME);
    // This page's provider isn't replaced, so the data come from the database, which must have
    // received the portal's record.
    assert.equal(next.Velmora.user.getData(), data);
  }
});
