/*
 * Runs whole interruptions of the game through the ads manager while networks stay silent or fail,
 * and checks that the game gets control back. `breakWith` writes a configuration to the storage,
 * lets a new manager read it and shows a midroll. The tests depend on their order: the first
 * shortens the shared limits, the second still uses them, and the third restores them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { velmora } from '../core/page';
import { fire } from '../core/SdkEventBus';
import * as SdkRoot from '../core/SdkRoot';
import * as Storage from '../core/Storage';
import { limits, settings } from '../core/settings';
import { countdown } from '../core/within';
import { AdsManager } from './AdsManager';
import './networks/all';

const { ads } = settings;
const { networks } = ads;
/**
 * A copy, because the tests change `limits` in place. `breakWith` measures against these original
 * values even while the shortened ones are in force.
 */
const usual = { ...limits };
SdkRoot.ensureParent();
fire('sdk.game.started');

/**
 * Runs an interruption of the game with this network, and the publisher's promotion as a fallback. Returns whether it
 * ended within the usual time for an advertisement to appear.
 */
async function breakWith(name: string, config: object = {}): Promise<boolean> {
  const channels = [{ name, prob: 1 }];
  Storage.setAdConfig(
    JSON.stringify({
      providers: [name, 'Quillmarsh'].map((name) => ({ name, active: 1, ...config })),
      placements: [
        { name: 'midroll', channels },
        { name: 'interstitial', channels },
        { name: 'qlm_interstitial', channels: [{ name: 'Quillmarsh', prob: 1, plname: 'card' }] },
      ],
    }),
  );
  const manager = new AdsManager();
  await manager.initializeAsync();
  let isShort = true;
  const stop = countdown(usual.adToAppear, () => {
    isShort = false;
  });
  await new Promise<void>((resolve) => manager.showMidroll(resolve));
  stop();
  // The root element is hit only if nothing covers the middle of the window, so no remains of an
  // advertisement may be left there.
  assert.equal(document.elementFromPoint(innerWidth / 2, innerHeight / 2), document.documentElement);
  assert.ok(!velmora.isMuted);
  return isShort;
}

test('the game resumes if the network’s host never answers', async () => {
  Object.assign(limits, { adToAppear: 50, laterAd: 100 });
  const silent = `${location.origin}/silence?`;
  Object.assign(ads, { imaScript: silent, moreGames: silent });
  for (const account of Object.values(networks))
    for (const key of Object.keys(account)) Reflect.set(account, key, /server|script/i.test(key) ? silent : '1');
  // One network after the other, because they share the page and the storage. The name is the
  // assertion's message and tells which network has failed.
  for (const name of Object.keys(networks))
    assert.ok(await breakWith(name, { sign: '1', appid: '1', unitid: '1' }), name);
});

test('the game resumes if the page in an advertisement never loads', async () => {
  // Stands in for the network's own script: it does deliver an advertisement, but the frame inside
  // stays without content.
  const preroll = (id: string): void => {
    const ad = document.createElement('div');
    ad.innerHTML = '<iframe src="/silence" style="position:absolute;width:100%;height:100%">';
    document.getElementById(id)?.append(ad);
  };
  Object.assign(globalThis, { YMPB: { preroll } });
  assert.ok(await breakWith('yolla'));
});

test('the phone app shows the publisher’s card if its network fails', async () => {
  const picture = {
    img: 'ad/card/background.svg',
    img_btn_url: 'ad/card/play.svg',
    img_btn_cancel: 'ad/card/close.svg',
  };
  const place = { pos_btn_url_x: 0, pos_btn_url_y: 222, pos_btn_cancel_x: 362, pos_btn_cancel_y: -262 };
  const generic = { url: 'https://games.test/', ...picture, ...place };
  Storage.setCrossPromoConfig(JSON.stringify({ date: '1', pl: { card: { interstitial: { generic } } } }));
  class InterstitialAd {
    load(): void {
      // Reports the failure while `load` is still running, so the listener must have been added
      // before that call.
      document.dispatchEvent(new Event('admob.interstitial.loadfail'));
    }
  }
  Object.assign(globalThis, { cordova: {}, admob: { start() {}, InterstitialAd } });
  document.dispatchEvent(new Event('deviceready'));
  // With the shortened limits, the time could run out before the card's pictures have loaded.
  Object.assign(limits, usual);
  // Not awaited yet, because the interruption ends only when the card is closed below.
  const end = breakWith('admob', { appId: 'app' });
  const isSeen = (): boolean => document.elementFromPoint(innerWidth / 2, innerHeight / 2) instanceof HTMLImageElement;
  while (!isSeen()) await new Promise((done) => setTimeout(done, 10));
  // The third picture is the card's close button.
  document.querySelectorAll('img')[2]?.click();
  await end;
});
