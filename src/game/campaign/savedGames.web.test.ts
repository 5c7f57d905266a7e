/*
 * Tests saving, restoring, merging and importing campaigns with the real storage of a browser.
 * `load` starts the game in an iframe, puts recording objects in place of its popup and save
 * notice, and plays campaign 0. A typical test changes `GameState`, saves, loads again and
 * compares the cash of the three campaigns. `view` and `shown` belong to the page that was loaded
 * last, so the helpers that use them work for that page. Where a second tab is needed, the test's
 * own page plays it, because it shares its storage with the iframe.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { emptyStorage, keepBusy, reload, withoutLocalStorage } from '../../../tools/testing/reload';
import { setFields } from '../../../tools/testing/setFields';
import { scheduler, settings } from '../../kernel/asc';
import { RESTORED, startLocalStorage } from '../../kernel/storage';
import { ByteArray } from '../../playerglobal/flash';
import { startCodec } from '../../playerglobal/native/codec/startCodec';
import { exportSaveFile, importSaveFile } from '../buttons/exportedSave';
import { showSaveNotice, warnOfLaterSave } from '../game/saveNotice';
import { Config } from '../general/Config';
import { screen } from '../general/screen';
import { SoundController } from '../sound/SoundController';
import { campaignIn, playSlot, resetSlot, saveCampaign, takeRestored, warnOfOtherTabs } from './campaigns';
import { GameState } from './GameState';
import { currentRecord, loadRecord, reportSavesTo, type SavedRecord, saveChange, unlockLevel } from './savedRecord';
import { type Portal, portal, submitAchievement } from './statistics';

/**
 * The parts of the game that the tests use. Each test loads them in an iframe, like a page with the game. Reloading it
 * gives a new document with the same storage.
 */
const game = {
  ByteArray,
  SoundController,
  GameState,
  loadRecord,
  reportSavesTo,
  showSaveNotice,
  warnOfLaterSave,
  // A function, because `currentRecord` is assigned anew at each refresh. A plain member would
  // keep the value from when this object was built.
  record: () => currentRecord!,
  saveChange,
  playSlot,
  resetSlot,
  saveCampaign,
  campaignIn,
  takeRestored,
  warnOfOtherTabs,
  exportSaveFile,
  importSaveFile,
  submitAchievement,
  unlockLevel,
  portal,
  screen,
  started: startLocalStorage(),
  startCodec,
};
type Game = typeof game;
// `load` finds the parts as `game` on the iframe's window, so they have to be global.
Object.assign(globalThis, { game });
scheduler.start();
settings.projectName = 'Project';

/**
 * The key of the record in `localStorage`. Tests use it to compare the raw entry or to replace it
 * with a damaged one.
 */
const KEY = 'Project-SkarnholdData';
/**
 * The window of the page that was loaded last. Prototypes must be patched and events heard here,
 * because the iframe has its own classes, separate from those of the test's page.
 */
let view: typeof globalThis;
/**
 * The frames of the popup and of the save notice that were shown since the page was loaded, and the notice's messages.
 */
let shown: string[] = [];
/** Starts the game. `waits`: only once the storage has read its database or has given up. */
async function load(waits = true): Promise<Game> {
  const next = await reload();
  view = next;
  const page = next.game as Game;
  if (waits) await page.started;
  // Emptied before `loadRecord` runs, so `shown` includes what loading itself reports, such as a
  // damaged record.
  shown = [];
  // `gotoAndStop` writes to `this`, so each copy made by spreading has a `currentLabel` of its
  // own, while all of them add to the same `shown`.
  const clip = {
    currentLabel: '',
    gotoAndStop(place: string | number) {
      this.currentLabel = String(place);
      shown.push(this.currentLabel);
    },
  };
  // Has a setter but no getter, so it is passed on as it is: spreading it would lose the setter,
  // and no message would be recorded.
  const reason = {
    set text(value: string) {
      shown.push(value);
    },
  };
  const gameSavedMessage = { ...clip, unsaved: { reason } };
  page.screen.root = { popup: { ...clip }, gameSavedMessage } as unknown as Game['screen']['root'];
  // The listener has to be set before `loadRecord`, which may already report a damaged record.
  page.reportSavesTo(page.showSaveNotice);
  page.loadRecord();
  page.playSlot(0);
  return page;
}
const record = (page: Game): SavedRecord => page.record();
/**
 * Reads the storage again through `campaignIn`, so it includes what another tab has saved. Cash
 * that was changed in `GameState` but not saved doesn't show up here.
 */
const cashOf = (page: Game): number[] => [0, 1, 2].map((slot) => page.campaignIn(slot).cash);
/** Copies an object to the page in the iframe, which can only store objects of its own. */
const inPage = (value: object): object => Reflect.get(view, 'JSON').parse(JSON.stringify(value));
/**
 * Tells messages from frame labels by their spaces: 'unsaved' is a label, 'A damaged game was set
 * aside.' is a message.
 */
const failures = (): string[] => shown.filter((text) => text.includes(' '));
/** Saves the campaign. Returns what the save notice then shows. */
async function save(page: Game): Promise<string[]> {
  // Emptied first, so that an earlier notice doesn't end the wait. The result of a save arrives
  // later, as an event, hence the polling. Without any notice this would wait forever.
  shown = [];
  page.saveCampaign();
  while (!shown.length) await new Promise((done) => setTimeout(done, 5));
  return shown;
}
// Each test starts as on a new device, where every campaign has 1000 cash.
beforeEach(emptyStorage);

test('each campaign continues from its last save', async () => {
  const page = await load();
  assert.deepEqual([cashOf(page), page.GameState.campaign.currentArmy.length, shown], [[1000, 1000, 1000], 1, []]);
  page.playSlot(1);
  setFields(page.GameState.campaign, { cash: 7000 });
  // The unit costs 5000, so 7000 becomes 2000. The next page must show this 2000, and not the 0
  // that is set after the save.
  page.GameState.buyUnit(1);
  assert.deepEqual(await save(page), ['saved']);
  setFields(page.GameState.campaign, { cash: 0 }); // not saved

  const next = await load();
  assert.deepEqual(cashOf(next), [1000, 2000, 1000]);
  next.playSlot(1);
  assert.equal(next.GameState.campaign.currentArmy[1]?.unitType, 2);
  // Resetting campaigns 2 and 0 must leave the running `GameState` alone, since campaign 1 is
  // being played. It keeps its 2000 until campaign 1 itself is reset.
  next.resetSlot(2);
  next.resetSlot(0);
  assert.deepEqual([next.GameState.campaign.cash, cashOf(next)], [2000, [1000, 2000, 1000]]);
  next.resetSlot(1); // the one that is being played
  assert.deepEqual([next.GameState.campaign.cash, cashOf(await load())], [1000, [1000, 1000, 1000]]);
});

test('a save only contains what this tab has changed, so it keeps what another tab has saved', async () => {
  const page = await load();
  await game.started;
  loadRecord(); // the test's own page acts as another tab
  playSlot(1);
  setFields(GameState.campaign, { cash: 9000 });
  saveCampaign();
  setFields(page.GameState.campaign, { cash: 5 }); // not saved
  page.SoundController.toggleMusic();
  // One level more than this game has, as a newer version might store. The longer list has to
  // survive both this page's save and the one by the other tab.
  page.unlockLevel(Config.NUMBEROFLEVELS + 1);
  page.portal.api = { stats: { submit() {} } } as Portal;
  // The repeated name must be stored once.
  for (const name of ['completed', 'maxtroops', 'completed']) page.submitAchievement(name);
  assert.deepEqual(cashOf(page), [1000, 9000, 1000]);
  page.saveCampaign();
  // `unlockLevel` reads the record again before it changes the list. The list is saved as a whole,
  // so an outdated copy would drop the extra level that the page has just saved.
  unlockLevel(2);
  // An empty change still writes what `unlockLevel` has left unsaved.
  saveChange({});
  const next = await load();
  assert.deepEqual(cashOf(next), [5, 9000, 1000]);
  const { levelsUnlocked, soundOn, musicOn, kongAchievements } = record(next);
  assert.deepEqual(
    [levelsUnlocked.length, levelsUnlocked[1], soundOn, musicOn],
    [Config.NUMBEROFLEVELS + 1, true, true, false],
  );
  assert.equal(String(kongAchievements), 'completed,maxtroops');
});

test('saved games of other versions can be continued', async () => {
  const page = await load();
  // Leaves out `mechanics` here and `bestCombo` in each unit, and shortens the lists. They must
  // come back as 0, and `levelResults` must grow from 2 entries to 58 while its second entry stays
  // 2.
  const { mechanics: _, ...older } = page.campaignIn(0);
  const army = older.currentArmy.map(({ bestCombo: _, ...unit }) => ({ ...unit, name: 'Otto' }));
  const campaign = { ...older, cash: 7000, levelResults: [3, 2], currentArmy: army };
  page.saveChange(inPage({ levelsUnlocked: [true, true], gameState0: campaign, ofNewerGames: 5 }));
  const next = await load();
  const { currentArmy, levelResults, mechanics } = next.GameState.campaign;
  assert.deepEqual([cashOf(next), shown], [[7000, 1000, 1000], []]);
  assert.deepEqual([levelResults.length, levelResults[1], mechanics], [58, 2, 0]);
  assert.deepEqual([currentArmy[0]?.name, currentArmy[0]?.bestCombo], ['Otto', 0]);
  // `ofNewerGames` is unknown to this code. Saving once more shows that such a member is carried
  // along and not dropped.
  next.saveCampaign();
  assert.deepEqual(
    [record(next).levelsUnlocked.length, Reflect.get(record(await load()), 'ofNewerGames')],
    [Config.NUMBEROFLEVELS, 5],
  );
});

test('a full storage keeps the old save, and the player is told; the next save includes the change', async () => {
  const page = await load();
  setFields(page.GameState.campaign, { cash: 3000 });
  page.saveCampaign();
  const entry = localStorage.getItem(KEY)!;
  // Leaves fewer than 200 characters beside the present entry, so a record that grows by more no
  // longer fits.
  localStorage.setItem('other', 'x'.repeat(5_242_880 - entry.length - 200));
  setFields(page.GameState.campaign, { cash: 4000 });
  // Changing 3000 to 4000 hardly alters the size of the record. Twenty more units make it outgrow
  // the space that is left.
  setFields(page.GameState.campaign, {
    deadUnits: Array.from({ length: 20 }, () => page.GameState.campaign.currentArmy[0]) as never,
  });
  page.saveCampaign();
  while (!failures().length) await new Promise((done) => setTimeout(done, 5));
  assert.deepEqual([localStorage.getItem(KEY), failures().length], [entry, 1]);
  localStorage.removeItem('other');
  // Changes a setting, not the campaign. The 4000 still reaches the storage, because the failed
  // change has stayed in `unsaved`.
  page.SoundController.toggleMusic();
  assert.deepEqual(cashOf(await load()), [4000, 1000, 1000]);
});

test('if a database fails after the game was saved, the player is told, and the next save includes the change', () =>
  withoutLocalStorage(async () => {
    const page = await load();
    assert.deepEqual(await save(page), ['saved']);
    const { commit } = view.IDBTransaction.prototype;
    setFields(page.GameState.campaign, { cash: 3000 });
    // Replaces the method in the iframe's own class, so the page's transactions fail at their very
    // end.
    view.IDBTransaction.prototype.commit = function () {
      this.abort(); // as if the disk were full
    };
    // The label comes first, followed by the reason, so the first entry is enough.
    assert.equal((await save(page))[0], 'unsaved');
    view.IDBTransaction.prototype.commit = commit;
    // Saves a different campaign on purpose: the 3000 of campaign 0 can then only get into the
    // database if the next save carries the failed change along.
    page.playSlot(1);
    assert.deepEqual(await save(page), ['saved']);
    assert.deepEqual(cashOf(await load()), [3000, 1000, 1000]);
  }));

/**
 * Gives a campaign the same number as score and as cash. Merging compares the scores, and `cashOf`
 * then shows which version was kept. The campaign stays selected, so the last call decides which
 * one is being played.
 */
function win(page: Game, slot: number, score: number): void {
  page.playSlot(slot);
  page.GameState.keepBest(1, score, 1);
  setFields(page.GameState.campaign, { cash: score });
  page.saveCampaign();
}
/**
 * Saves three campaigns, which only the database keeps. Then starts the game while the database is busy. Returns the
 * page, and the function that lets the database answer.
 */
async function startWithoutSaves(): Promise<[Game, () => void]> {
  const first = await load();
  for (const [slot, score] of [5000, 3000, 0].entries()) win(first, slot, score);
  // Becomes `levelsUnlocked[4]`. It is stored by the save that follows.
  first.unlockLevel(5);
  await save(first);
  // Removes the copy in `localStorage`, so the three campaigns have to come from the database.
  localStorage.clear();
  const release = await keepBusy('__localStoragePolyfill', 'pairs');
  // Doesn't wait for the storage, which can't finish reading while the database is held. The game
  // therefore starts with three new campaigns.
  const page = await load(false);
  assert.deepEqual(cashOf(page), [1000, 1000, 1000]);
  return [page, release];
}

test('if saved games arrive after the start, the better version of each campaign is kept', async () => {
  /** Plays before the database answers. Returns whether its answer replaces the campaign that is being played. */
  const play = async (act: (page: Game) => void): Promise<[Game, boolean]> => {
    const [page, release] = await startWithoutSaves();
    act(page);
    // Listens before the database is released, so that the event can't be missed.
    const isReplaced = new Promise<boolean>((done) => {
      view.addEventListener(RESTORED, () => done(page.takeRestored()));
    });
    release();
    return [page, await isReplaced];
  };
  // Campaign 0 is played last and has 2000 points against the stored 5000, so it is replaced.
  // Campaign 1 wins with 4000 against 3000. Campaign 2 has 0 points in both versions, so the
  // restored one is kept, with 0 cash instead of 1000. Unlocked levels of both records are
  // combined.
  const restoresBetter = async (): Promise<void> => {
    const [page, isReplaced] = await play((early) => {
      win(early, 1, 4000);
      early.unlockLevel(2);
      win(early, 0, 2000);
    });
    assert.deepEqual([isReplaced, page.GameState.campaign.cash, cashOf(page)], [true, 5000, [5000, 4000, 0]]);
    await save(page);
    const next = await load();
    const { levelsUnlocked } = record(next);
    assert.deepEqual([cashOf(next), levelsUnlocked[1], levelsUnlocked[4]], [[5000, 4000, 0], true, true]);
  };
  // Campaign 1 is being played and has the better score, so `GameState` isn't reloaded and keeps
  // the unsaved 3500. The record shows 4000 until the next save.
  const restoresWorse = async (): Promise<void> => {
    const [page, isReplaced] = await play((early) => {
      win(early, 1, 4000);
      setFields(early.GameState.campaign, { cash: 3500 }); // spent since the last save
    });
    assert.deepEqual([isReplaced, page.GameState.campaign.cash, cashOf(page)], [false, 3500, [5000, 4000, 0]]);
    await save(page);
    assert.deepEqual(cashOf(await load()), [5000, 3500, 0]);
  };
  // Each case runs with and without `localStorage`. `beforeEach` doesn't run between them, so the
  // storage is emptied here.
  for (const act of [restoresBetter, restoresWorse]) {
    await act();
    await emptyStorage();
    await withoutLocalStorage(act);
    await emptyStorage();
  }
});

test('if the game is closed before its saved games have arrived, the better version of each campaign is kept', async () => {
  const [page, release] = await startWithoutSaves();
  win(page, 1, 4000);
  page.unlockLevel(2);
  win(page, 0, 2000);
  // Closes the page while the database is still held, so the merge can't happen before the next
  // start.
  await reload();
  release();
  const next = await load();
  const { levelsUnlocked } = record(next);
  assert.deepEqual([cashOf(next), levelsUnlocked[1], levelsUnlocked[4]], [[5000, 4000, 0], true, true]);
  // Merging clears the early record. If it stayed, its 4000 points would beat the erased campaign
  // at the next start and bring it back.
  next.resetSlot(1);
  assert.deepEqual(cashOf(await load()), [5000, 1000, 0], 'an erased campaign stays erased');
});

test('a damaged campaign is reset and the others are kept; an unreadable record is copied to another key', async () => {
  const page = await load();
  setFields(page.GameState.campaign, { cash: 3000 });
  page.saveCampaign();
  // `saveChange` completes the record before writing it, so these values are already replaced in
  // the storage. That is why the next start reports no damage.
  page.saveChange(inPage({ gameState1: null, gameState2: { cash: -1 }, levelsUnlocked: 5 }));
  const next = await load();
  assert.deepEqual([cashOf(next), record(next).levelsUnlocked[0], failures()], [[3000, 1000, 1000], true, []]);

  localStorage.setItem(KEY, 'unreadable');
  const last = await load();
  assert.deepEqual([cashOf(last), failures().length], [[1000, 1000, 1000], 1]);
  assert.equal(localStorage.getItem(KEY), 'unreadable', 'loading alone writes nothing');
  last.saveCampaign();
  assert.equal(localStorage.getItem(`${KEY}.damaged`), 'unreadable');

  // A record without content counts as new, not as damaged: nothing is reported, and `loadRecord`
  // saves a fresh record at once.
  const nothing = new last.ByteArray();
  nothing.writeObject(inPage({ gameData: null }));
  const entry = btoa(String.fromCharCode(...nothing.__bytes));
  localStorage.setItem(KEY, entry);
  assert.deepEqual([cashOf(await load()), failures()], [[1000, 1000, 1000], []]);
  assert.notEqual(localStorage.getItem(KEY), entry, 'a new record is saved at once');
});

test('a record is copied before its damaged parts are replaced, and the player is told', async () => {
  const page = await load();
  const { gameState0, gameState1: _, ...others } = record(page);
  const unit = { ...gameState0.currentArmy[0], name: 'Otto' };
  // In turn: a missing campaign, a score that is null, a null in the army, and a unit with an
  // invalid rank. The 3000 cash must survive each of them, and the army must end up with one unit.
  const damaged = [
    { ...others, gameState0: { ...gameState0, cash: 3000 } },
    { ...record(page), gameState0: { ...gameState0, cash: 3000, levelScores: [null] } },
    { ...record(page), gameState0: { ...gameState0, cash: 3000, currentArmy: [unit, null] } },
    { ...record(page), gameState0: { ...gameState0, cash: 3000, currentArmy: [{ ...unit, unitRank: 9 }] } },
  ];
  // Builds the stored entries by hand, because `saveChange` would repair the damage before
  // writing.
  const entries = damaged.map((gameData) => {
    const bytes = new page.ByteArray();
    bytes.writeObject(inPage({ gameData }));
    return btoa(String.fromCharCode(...bytes.__bytes));
  });
  for (const entry of entries) {
    await emptyStorage();
    localStorage.setItem(KEY, entry);
    const next = await load();
    assert.deepEqual(
      [cashOf(next), next.GameState.campaign.currentArmy.length, failures().length],
      [[3000, 1000, 1000], 1, 1],
    );
    // Any save will do: the damaged entry is copied before it is overwritten. Afterwards the
    // stored record is complete, so the next start reports nothing.
    next.SoundController.toggleMusic();
    assert.equal(localStorage.getItem(`${KEY}.damaged`), entry);
    await load();
    assert.deepEqual(failures(), [], 'the player is told only once');
  }
});

test('the player is warned if another tab has saved the same campaign, and only then', async () => {
  const page = await load();
  await game.started;
  loadRecord(); // the test's own page acts as another tab
  // Runs a save and returns how many warnings the page has shown for it. Browsers send `storage`
  // events to other documents than the one that writes, so the page hears the test's saves but not
  // its own.
  const toldOf = async (save: () => void): Promise<number> => {
    shown.length = 0;
    save();
    // events arrive in order: once the page has received this one, it has also received that of the save
    const last = String(Math.random());
    const heard = new Promise<void>((done) => {
      view.addEventListener('storage', ({ newValue }) => newValue === last && done());
    });
    localStorage.setItem('last', last);
    await heard;
    return failures().length;
  };
  // Earning 1 makes the campaign differ from its last save. Warnings depend on that difference, so
  // an identical save would go unnoticed.
  const saveAs = (slot: number) => () => {
    playSlot(slot);
    GameState.earn(1);
    saveCampaign();
  };
  page.warnOfOtherTabs(page.warnOfLaterSave);
  assert.equal(await toldOf(() => page.saveCampaign()), 0, 'no warning about its own save');
  assert.equal(await toldOf(saveAs(1)), 0, 'no warning about another campaign');
  // The record changes, but the campaign in it doesn't, so no warning is due.
  assert.equal(await toldOf(() => SoundController.toggleMusic()), 0);
  assert.equal(await toldOf(saveAs(0)), 1);
  setFields(page.GameState.campaign, { cash: 5 });
  page.saveCampaign();
  assert.deepEqual(cashOf(page), [5, 1001, 1000], 'the later save overwrites the earlier one');
  // Campaign 0 does change in the next save, from 5 to 6, so the missing warning is due to the
  // menu.
  Object.assign(page.screen.root as object, { currentLabel: 'menu' });
  assert.equal(await toldOf(saveAs(0)), 0, 'no warning in the menu');
});

/** Replaces the player: receives the page's download, and chooses a file for its upload. */
function files(page: Game): { saved: Promise<Blob>; choose(file: Blob): Promise<void> } {
  let input: HTMLInputElement;
  // Keeps the input that the page clicks, and opens no file dialog.
  view.HTMLInputElement.prototype.click = function (): void {
    input = this;
  };
  const saved = new Promise<Blob>((done) => {
    view.HTMLAnchorElement.prototype.click = function (): void {
      fetch(this.href).then((answer) => answer.blob().then(done));
    };
  });
  return {
    saved,
    async choose(file) {
      page.importSaveFile();
      // A `FileList` has no constructor, so a `DataTransfer` supplies one.
      const chosen = new DataTransfer();
      chosen.items.add(new File([file], 'skarnhold.sav'));
      input.files = chosen.files;
      // Setting `files` from a script fires no event, so the page has to be told.
      input.dispatchEvent(new view.Event('change'));
      while (page.screen.root?.popup?.currentLabel !== 'chooseSlot') await new Promise((done) => setTimeout(done, 5));
    },
  };
}
/**
 * Builds a file from a header and a record, compressed like an export. The codec must have started
 * before.
 */
const pack = (page: Game, header: string, value: object): Blob => {
  const bytes = new page.ByteArray();
  bytes.writeUTF(header);
  bytes.writeObject(value);
  bytes.compress();
  return new Blob([bytes.__bytes.slice()]);
};

test('a file moves all campaigns to another device; other files change nothing', async () => {
  const page = await load();
  setFields(page.GameState.campaign, { cash: 3000 });
  page.saveCampaign();
  const { saved } = files(page);
  await page.startCodec();
  page.exportSaveFile();
  const file = await saved;

  // The empty storage stands for the other device.
  await emptyStorage();
  const other = await load();
  const { choose } = files(other);
  await other.startCodec();
  const before = record(other);
  const now = JSON.stringify(before);
  const entry = localStorage.getItem(KEY);
  // Refused for different reasons: not a packed file, a header with a capital S, and a record
  // without its third campaign.
  const foreign = [
    new Blob(['no save']),
    pack(other, 'Skarnholdsave', before),
    pack(other, 'skarnholdsave', inPage({ ...before, gameState2: null })),
  ];
  for (const [i, blob] of foreign.entries()) {
    await choose(blob);
    // `shown` isn't emptied between the files, so the failures add up to 3. The valid file must
    // leave that number as it is.
    assert.deepEqual([JSON.stringify(record(other)), failures().length], [now, i + 1]);
  }
  await choose(file);
  assert.deepEqual([other.GameState.campaign.cash, failures().length], [3000, 3]);
  assert.equal(localStorage.getItem(KEY), entry, 'the import is not stored before the next save');
  other.saveCampaign();
  assert.deepEqual(cashOf(await load()), [3000, 1000, 1000]);
});
