/*
 * Runs the Facebook provider and its advertisements in a real page against a small portal object.
 * Both tests share that object, which must be in place before a provider is created, because the
 * provider reads it only then. The first follows a score from the storage to the visible list, the
 * second an advertisement from its loading to its display.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cdp } from '../../../tools/testing/driver';
import { pageFrames, startStage } from '../../../tools/testing/stage';
import { AdsManager } from '../ads/AdsManager';
import { fire } from '../core/SdkEventBus';
import * as SdkRoot from '../core/SdkRoot';
import * as Storage from '../core/Storage';
import '../ads/networks/all';
import { portalPage } from './ConsoleProvider';
import { FbInstantProvider } from './FbInstantProvider';

const photo = 'http://127.0.0.1:9/photo.png';
/**
 * The photo is needed because the provider drops entries without one.
 */
const playerOf = (id: string): object => ({ getID: () => id, getName: () => id, getPhoto: () => photo });
/**
 * Ranks 1 to 25 with scores from 100 down to 76. 'player 20', the current player, has rank 21 and
 * 80 points.
 */
const entries = Array.from({ length: 25 }, (_, i) => ({
  getRank: () => i + 1,
  getScore: () => 100 - i,
  getFormattedScore: () => String(100 - i),
  getPlayer: () => playerOf(`player ${i}`),
}));
const shown: string[] = [];
/**
 * Holds the pending loads, so the test decides when an advertisement has loaded.
 */
const loads: (() => void)[] = [];
portalPage.FBInstant = {
  getSupportedAPIs: () => ['getInterstitialAdAsync'],
  startGameAsync: async () => {},
  getLeaderboardAsync: async () => ({ setScoreAsync: async () => {}, getEntriesAsync: async () => entries }),
  getInterstitialAdAsync: async (id: string) => ({
    loadAsync: () => new Promise<void>((done) => loads.push(done)),
    showAsync: async () => shown.push(id),
  }),
  player: {
    ...playerOf('player 20'),
    getDataAsync: async () => ({}),
    setDataAsync: async () => {},
    getConnectedPlayersAsync: async () => [],
  },
};

test('the leaderboard shows the player’s new score, and can be scrolled over the game', async () => {
  const stage = startStage();
  SdkRoot.setParent(stage.__page.__bodyInternal);
  const provider = new FbInstantProvider();
  await provider.initializeAsync();
  await provider.startGameAsync();
  Storage.setScore(99);
  // Not awaited. The loop below waits until the list has been filled.
  provider.endAsync('');
  const list = document.getElementById('sdkFBIGLeaderboard')!;
  while (!list.children.length) await pageFrames(1);
  // The portal's entries still say 80, so the panel itself must place the new score. With 99
  // points the player comes after 100 and the equal 99 of 'player 1', at rank 3.
  assert.equal(list.children[2]?.textContent, 'player 20\n99 Points3');
  const { x, y } = list.getBoundingClientRect();
  await cdp('Input.dispatchMouseEvent', { type: 'mouseMoved', x: x + 50, y: y + 50 });
  await cdp('Input.dispatchMouseEvent', { type: 'mouseWheel', x: x + 50, y: y + 50, deltaX: 0, deltaY: 120 });
  // Ends only when the wheel has really moved the list.
  while (!list.scrollTop) await pageFrames(1);
});

test('the advertisement that is already loading at the start is used for the first interruption', async () => {
  Storage.setAdConfig(
    JSON.stringify({
      providers: [{ name: 'fbinstant', active: 1, placementId: '7' }],
      placements: [{ name: 'midroll', channels: [{ name: 'fbinstant', prob: 1 }] }],
    }),
  );
  const ads = new AdsManager();
  await ads.initializeAsync();
  fire('sdk.game.started');
  let isOver = false;
  ads.showMidroll(() => {
    isOver = true;
  });
  while (!isOver) {
    await pageFrames(1);
    for (const done of loads.splice(0)) done();
  }
  // The placement's ID must appear exactly once.
  assert.deepEqual(shown, ['7']);
});
