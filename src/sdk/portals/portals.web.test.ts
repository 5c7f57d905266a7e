/*
 * Runs the portals' classes in a page, with simple objects on `portalPage` that play the portals.
 * The tests share `heard`, `Storage`, `settings` and `limits`, so their order matters: the short
 * time limits of the test with advertisements also serve the tests after it, and the last test
 * submits a score that the one before it has stored.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { readConfiguration } from '../ads/placements';
import { LeaderboardEntry, setLeaderboard } from '../core/leaderboard';
import { velmora } from '../core/page';
import { on } from '../core/SdkEventBus';
import * as SdkRoot from '../core/SdkRoot';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { portalPage } from './ConsoleProvider';
import { FbInstantProvider } from './FbInstantProvider';
import { GameDistributionProvider } from './GameDistributionProvider';
import { IWinProvider } from './IWinProvider';
import { MsnProvider } from './MsnProvider';
import { PortalProvider } from './PortalProvider';
import { ShockwaveProvider } from './ShockwaveProvider';
import { YandexProvider } from './YandexProvider';

/**
 * Collects the game's events in their order. A check empties the list with `splice(0)`, so that
 * the next one sees only newer events.
 */
const heard: string[] = [];
for (const name of ['pause', 'unmute', 'resume', 'quit'] as const) on(name, () => heard.push(name));
const wait = (ms: number): Promise<void> => new Promise((done) => setTimeout(done, ms));
/** Returns whether the promise has already resolved. */
const isOver = async (promise: Promise<unknown>): Promise<boolean> =>
  Promise.race([promise.then(() => true), wait(0).then(() => false)]);

// answers the requests for the portals' settings files, which are usually stored beside the page
const { open } = XMLHttpRequest.prototype;
// Other requests keep their address. The 'key' in this answer comes back as `gameId` in the test
// with advertisements.
XMLHttpRequest.prototype.open = function (method: string, url: string | URL): void {
  open.call(this, method, /Config\.json$/.test(String(url)) ? 'data:text/plain,{"api_key":"key"}' : url, true);
};

test('without a portal, leaderboards are off; if they are turned on, the next round waits for the player', async () => {
  SdkRoot.ensureParent();
  const part = (id: string): HTMLElement | null => document.getElementById(id);
  const isVisible = (id: string): boolean => part(id)?.checkVisibility({ visibilityProperty: true }) ?? false;
  const provider = new PortalProvider();
  await provider.initializeAsync();
  await provider.endAsync('');
  provider.showLeaderboards();
  // The mode is 1 at first, so `endAsync` and `showLeaderboards` skip the panel, and its button
  // isn't in the page yet.
  assert.deepEqual([provider.hasLeaderboards(), part('sdkFBIGPlay')], [false, null]);

  assert.ok(provider.setLeaderboardMode(0));
  const photo = 'http://127.0.0.1:9/photo.png';
  // The id is the one that `initializeAsync` has stored. The entry therefore counts as the
  // player's own, and the panel shows the current score, 20 and then 30, instead of these 10
  // points.
  setLeaderboard([new LeaderboardEntry(1, 10, { id: 'default', name: 'Ada', photo })]);
  // The second round proves that the panel opens again, with the new score, after it was closed.
  for (const score of [20, 30]) {
    Storage.setScore(score);
    const end = provider.endAsync('');
    assert.equal(part('sdkFBIGLeaderboard')?.textContent, `Ada\n${score} Points1`);
    assert.deepEqual(['sdkFBIGLeaderboardTab', 'sdkFBIGInviteFriendsTab', 'sdkFBIGInviteMoreFriends'].map(isVisible), [
      true,
      false,
      false,
    ]);
    // The round's promise is held by the open panel and resolves after the click.
    assert.ok(!(await isOver(end)));
    part('sdkFBIGPlay')?.click();
    await end;
  }
  // Outside a round nothing waits for the panel, and the same button then reads 'Close'.
  provider.showLeaderboards();
  assert.equal(part('sdkFBIGPlay')?.textContent, 'Close');
  part('sdkFBIGPlay')?.click();
  assert.ok(!isVisible('sdkFBIGPlay'));
});

test('each portal has a valid configuration of the advertisements', () => {
  const portals = [PortalProvider, YandexProvider, FbInstantProvider, IWinProvider, MsnProvider, ShockwaveProvider];
  // If `readConfiguration` returned nothing, the count would be undefined. The zeros below thus
  // stand for configurations that are readable but have no placements.
  const placements = portals.map((Portal) => readConfiguration(new Portal().builtInAds)?.placements.length);
  assert.deepEqual(placements, [3, 3, 0, 0, 0, 0]);
});

test('if the objects of a portal are missing from the page, the game starts without them', async () => {
  settings.gameDistributionScript = '';
  for (const Provider of [IWinProvider, MsnProvider, GameDistributionProvider, ShockwaveProvider]) {
    const provider = new Provider();
    await provider.initializeAsync();
    await provider.startGameAsync();
    await provider.endAsync();
    assert.equal(await provider.loadUserDataAsync(), undefined);
  }
  // This portal is the exception: without its object on the page, the initialization fails.
  await assert.rejects(new FbInstantProvider().initializeAsync());
});

test("while the portal shows an advertisement, the game's start and the end of a round wait", async () => {
  // The waits of 200 and 150 ms below are longer than these limits. A promise that is still
  // pending after them is therefore held by the advertisement and not by a time limit.
  Object.assign(limits, { portal: 100, adToAppear: 100 });
  settings.gameDistributionScript = 'data:text/javascript,';
  const provider = new GameDistributionProvider();
  const start = provider.initializeAsync();
  // `initializeAsync` publishes its options some time after the call, so the test polls for them.
  // Their `onEvent` is how the test speaks as the portal.
  while (!portalPage.GD_OPTIONS) await wait(1);
  const { gameId, onEvent } = portalPage.GD_OPTIONS as { gameId: string; onEvent(event: { name: string }): void };
  const tell = (name: string): void => onEvent({ name });
  assert.equal(gameId, 'key');
  let shown = 0;
  // `showAd` merely counts. The test itself sends the events that an advertisement would cause.
  portalPage.gdsdk = { AdType: { Interstitial: 'interstitial' }, showAd: () => shown++ };
  tell('SDK_READY');
  tell('SDK_GAME_PAUSE');
  await wait(200);
  assert.ok(!(await isOver(start)));
  tell('SDK_GAME_START');
  await start;
  const end = provider.endAsync();
  tell('SDK_GAME_PAUSE');
  await wait(150);
  assert.ok(!(await isOver(end)));
  tell('SDK_GAME_START');
  await end;
  // One advertisement belongs to the start and one to the end of the round. Each gives 'pause',
  // 'unmute' and 'resume', which makes six events.
  assert.equal(shown, 2);
  assert.equal(heard.splice(0).join(), 'pause,unmute,resume,pause,unmute,resume');
  await provider.endAsync(); // this time, no advertisement appears
  // Set this late so that the advertisements above, whose end is reported, don't run into it.
  limits.ad = 400;
  const last = provider.endAsync();
  velmora.isMuted = true; // the services show an advertisement of their own, so the game stays muted
  tell('SDK_GAME_PAUSE');
  await last; // ends by its time limit, because the portal doesn't report the end
  // 'unmute' is missing because the page is muted, but the game must still get its 'resume'.
  assert.equal(heard.splice(0).join(), 'pause,resume');
  velmora.isMuted = false;
});

test('a refusal of the portal is an error, but a missing answer doesn’t stop the game', async () => {
  // `startGame` refuses and `endGame` never settles, which are the two cases that `inTime` treats
  // differently.
  const session = {
    startSession: async () => {},
    getCurrentEntity: () => null,
    startGame: () => Promise.reject(new Error('not now')),
    endGame: () => new Promise(() => {}),
    postScore() {},
    showDialog() {},
  };
  portalPage.SWAGAPI = { getInstance: () => session };
  const provider = new ShockwaveProvider();
  await provider.initializeAsync();
  await assert.rejects(provider.startAsync());
  // Resolves after `limits.portal`, which an earlier test has set to 100 ms.
  await provider.endAsync();
});

test('a portal that answers late is still told that the game has loaded, and provides the player’s data', async () => {
  const calls: string[] = [];
  // Replaced by the provider's callback as soon as it requests the login, so that the test decides
  // when the portal answers.
  let answer = (_isSignedIn: boolean): void => {};
  // Makes a function that records its name, followed by its argument if that is a string:
  // `call('set ')` would record 'set new' for the data saved below.
  const call =
    (name: string) =>
    (value: unknown = ''): void =>
      void calls.push(`${name}${typeof value === 'string' ? value : ''}`);
  portalPage.iConsole = {
    game: {
      ready: () => {},
      onEvent: () => {},
      loaded: call('loaded'),
      setGameData: call('set '),
      getGameData: () => ({ result: (done: (text: string) => void) => done('saved') }),
    },
    social: {
      facebook: {
        requestLogin: () => ({
          result: (done: typeof answer) => {
            answer = done;
          },
        }),
      },
    },
  };
  const provider = new IWinProvider();
  await provider.initializeAsync();
  const data = provider.loadUserDataAsync();
  await provider.startGameAsync();
  provider.saveUserData('new');
  // Before the answer, the portal has heard neither of the loaded game nor of the saved data, and
  // the request for the player's data is still waiting.
  assert.deepEqual([calls, await isOver(data)], [[], false]);
  answer(true);
  assert.equal(await data, 'saved');
  // The message about the loaded game is sent later, but the early `saveUserData('new')` is
  // dropped and doesn't replace what the portal has stored.
  assert.deepEqual(calls, ['loaded']);
});

test('the portal can pause the game, and the score is submitted only once', async () => {
  const calls: unknown[] = [];
  // The loop adds the functions that the game calls. The provider adds those that the portal
  // calls, such as `onQuitGame`, to the same object.
  const wrapper: Record<string, (...values: unknown[]) => void> = {};
  for (const name of [
    'readyForComm',
    'startAdPlayback',
    'gamePaused',
    'gameStarted',
    'gameEnded',
    'completedLevel',
    'submitScore',
  ])
    wrapper[name] = (...values) => calls.push([name, ...values].join(' ').trim());
  Object.assign(portalPage, { ZoneAdWrapper() {}, InitMsnAdWrapper() {}, msnAdWrapper: wrapper });
  const provider = new MsnProvider();
  await provider.initializeAsync();
  await provider.startGameAsync();
  Storage.setScore(70);
  Storage.setLevel(3);
  await provider.endAsync();
  Storage.setScore(0); // a round without points doesn't change the score that is submitted
  // Level 0 isn't reported, so 'completedLevel 3' remains the single message of its kind.
  Storage.setLevel(0);
  await provider.endAsync();
  // No round ends after this. The value stays in `Storage`, where the next test finds it.
  Storage.setScore(70);
  // The same call pauses and resumes by turns, so two of them give 'gamePaused 1' and 'gamePaused
  // 0'. The second `onQuitGame` has no effect, which keeps the score from being submitted twice.
  for (const name of ['onReceivingPauseGame', 'onReceivingPauseGame', 'onQuitGame', 'onQuitGame']) wrapper[name]?.();
  assert.deepEqual(calls, [
    'readyForComm',
    'gameStarted',
    'completedLevel 3',
    'gamePaused 1',
    'gamePaused 0',
    'gameEnded',
    'submitScore 70',
  ]);
  assert.equal(heard.splice(0).join(), 'pause,resume,quit');
});

test('the portal of Facebook gets only increasing progress, and data only after the game’s start', async () => {
  const sent: unknown[] = [];
  portalPage.FBInstant = {
    getSupportedAPIs: () => [],
    getLocale: () => 'de_DE',
    setLoadingProgress: (percent: number) => sent.push(percent),
    startGameAsync: async () => {},
    getLeaderboardAsync: async () => ({ setScoreAsync: async (score: number) => sent.push(`score ${score}`) }),
    player: {
      getID: () => '1',
      getName: () => 'Ada',
      getDataAsync: async () => ({ options: '{"a":1}' }),
      setDataAsync: async ({ options }: { options: string }) => sent.push(options),
    },
  };
  const provider = new FbInstantProvider();
  await provider.initializeAsync();
  // 5 is dropped because 10 has already been sent, and 12 passes.
  for (const percent of [10, 5, 12]) provider.setLoadingProgress(percent);
  assert.equal(await provider.loadUserDataAsync(), '{"a":1}');
  // Loading works before the start, but this save is dropped: it is missing from `sent` even after
  // the game has started.
  provider.saveUserData('too early');
  await provider.startGameAsync();
  provider.saveUserData('{"a":2}');
  await provider.endAsync('abandon');
  // Gives promises that `endAsync` may not have waited for a chance to finish before the check.
  await wait(0);
  assert.deepEqual(sent, [10, 12, '{"a":2}', 'score 70']);
  assert.deepEqual([provider.getLocale(), Storage.getUserName()], ['de_DE', 'Ada']);
});
