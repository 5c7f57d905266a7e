/*
 * Drives the channel registered as "Quillmarsh" directly, without the ads manager, in a real page
 * with frames, browser history and requests. The tests build placement entries, hand them to a new
 * channel, show one and compare the result that its callback delivers. They share the settings
 * object, the storage and a single advertisement container, so a value that one test sets stays in
 * force until it is put back. Data addresses and local paths stand in for the servers.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import * as Storage from '../../core/Storage';
import { settings } from '../../core/settings';
import '../../portals/ProviderSelector';
import * as SdkRoot from '../../core/SdkRoot';
import { type AdChannel, channelFactories, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdResult, PlacementType } from '../codes';
import './PublisherChannel';

const page = globalThis as { cordova?: object };
const { ads } = settings;
const host = document.createElement('div');
// The fixed size makes the position of the centred card predictable in the test of the promotion
// card.
host.style.cssText = 'position:relative;width:1000px;height:500px';
document.body.append(host);
SdkRoot.setParent(host);

let id = 0;
const entryOf = (type: PlacementType, plname = ''): PlacementEntry => ({
  gamePlacementChannelID: ++id,
  gamePlacementName: 'name',
  gamePlacementType: type,
  plname,
});
/**
 * Repeats the order that the channel needs: entries first, then the configuration. The tests have
 * no manager to show the container, so that happens here as well.
 */
function make(...entries: PlacementEntry[]): AdChannel {
  const channel = channelFactories.get('Quillmarsh')?.();
  assert.ok(channel);
  channel.setPlacementEntries(entries);
  channel.configure({});
  adContainer.show();
  return channel;
}
/**
 * The promise keeps the first result only; if the channel called back twice, the second call would
 * go unnoticed.
 */
const show = (channel: AdChannel, entry: PlacementEntry): Promise<AdResult> =>
  new Promise((resolve) => channel.show(entry, resolve));
/**
 * Polls every 5 ms and has no limit of its own, so a condition that never becomes true leaves the
 * test waiting instead of failing an assertion.
 */
async function until(isSo: () => unknown): Promise<void> {
  while (!isSo()) await new Promise((done) => setTimeout(done, 5));
}
const frame = (): HTMLIFrameElement | null => adContainer.layer.querySelector('iframe');
const closeButton = (): HTMLElement | null => document.getElementById('sdkHTML5AdsCloseButton');

test('the page with more games removes its entry from the browser’s history, however it is closed', async () => {
  // The channel appends parameters to this address. The final "#" turns them into a fragment,
  // which leaves the content of the data address intact.
  ads.moreGames = 'data:text/html,games#';
  const entry = entryOf(PlacementType.MORE_APPS, 'more_apps');
  const channel = make(entry);
  assert.ok(channel.hasTarget(entry));
  // Marks the game's own history entry. The entry that the page adds has the state null, so the
  // state tells which of the two is current.
  history.replaceState('game', '');
  const closings: (() => unknown)[] = [
    () => history.back(),
    () => channel.close(),
    () => document.dispatchEvent(new KeyboardEvent('keyup', { key: 'BACK' })),
    () => closeButton()?.click(),
  ];
  for (const close of closings) {
    const end = show(channel, entry);
    await until(() => frame()?.style.visibility === 'visible');
    assert.equal(history.state, null);
    close();
    // Only `channel.close()`, at index 1, ends with CLOSED; the three ways in which the player
    // leaves a loaded page count as SHOWN.
    assert.equal(await end, close === closings[1] ? AdResult.CLOSED : AdResult.SHOWN);
    // Going back is asynchronous, so the game's entry may become current only after the result has
    // arrived.
    await until(() => history.state === 'game');
    assert.equal(frame(), null);
  }
  ads.moreGames = '/silence?';
  const end = show(channel, entry);
  // This page doesn't load, so the test can't wait for a visible frame as above. The close button
  // has to appear nevertheless, and now a click on it gives CLOSED instead of SHOWN.
  await until(() => closeButton()?.style.display === 'block');
  closeButton()?.click();
  assert.equal(await end, AdResult.CLOSED);
  ads.moreGames = '';
  assert.ok(!channel.hasTarget(entry));
  assert.equal(await show(channel, entry), AdResult.ERROR);
});

test('on iPads that claim to be Macs, closing a page doesn’t go back, because that would reload the game', async () => {
  // The touch points give the iPad away: a Mac reports the same platform, but none of these.
  const iPad = { userAgent: 'Macintosh; Intel Mac OS X 10_15_7', platform: 'MacIntel', maxTouchPoints: 5 };
  // These own properties hide the getters of the prototype. They must be configurable, or else
  // they couldn't be deleted at the end of the test.
  for (const [name, value] of Object.entries(iPad))
    Object.defineProperty(navigator, name, { value, configurable: true });
  let steps = 0;
  history.back = () => void steps++;
  ads.moreGames = 'data:text/html,games#';
  const entry = entryOf(PlacementType.MORE_APPS, 'more_apps');
  const channel = make(entry);
  const end = show(channel, entry);
  await until(() => frame()?.style.visibility === 'visible');
  channel.close();
  await end;
  assert.equal(steps, 0);
  Reflect.deleteProperty(history, 'back');
  for (const name of Object.keys(iPad)) Reflect.deleteProperty(navigator, name);
  ads.moreGames = '';
});

test('the promotion card is centred, and its button closes it', async () => {
  page.cordova = {};
  const generic = {
    img: 'ad/card/background.svg',
    url: 'https://games.test/',
    img_btn_url: 'ad/card/play.svg',
    pos_btn_url_x: 0,
    pos_btn_url_y: 222,
    img_btn_cancel: 'ad/card/close.svg',
    pos_btn_cancel_x: 362,
    pos_btn_cancel_y: -262,
  };
  // The card is found by the entry's `plname`, here "card". The rewarded entry below uses it too,
  // although it is stored under "interstitial".
  Storage.setCrossPromoConfig(JSON.stringify({ date: '1', pl: { card: { interstitial: { generic } } } }));
  const [entry, other] = [entryOf(PlacementType.REWARDED, 'card'), entryOf(PlacementType.INTERSTITIAL, 'none')];
  const channel = make(entry, other);
  // The second round proves that closing leaves nothing behind that would prevent the same card
  // from being shown again.
  for (let round = 0; round < 2; round++) {
    const end = show(channel, entry);
    const images = (): HTMLImageElement[] => [...adContainer.layer.querySelectorAll('img')];
    await until(() => images()[0]?.style.width);
    const { left, top, width, height } = images()[0]?.style ?? {};
    // Half of the space that is left in the host: (1000 - 450) / 2 = 275, and (500 - 337) / 2 =
    // 81.5, which becomes 81.
    assert.deepEqual([left, top, width, height], ['275px', '81px', '450px', '337px']);
    // The images are in the order background, play button, close button.
    images()[2]?.click();
    assert.equal(await end, AdResult.SHOWN);
    assert.equal(images().length, 0);
  }
  assert.equal(await show(channel, other), AdResult.ERROR);
  // All three are valid JSON without any cards. That gives LOAD_FAILED, whereas a card missing
  // from a usable configuration gives ERROR, as above.
  for (const document of ['{}', 'null', '5']) {
    Storage.setCrossPromoConfig(document);
    assert.equal(await show(make(entry), entry), AdResult.LOAD_FAILED);
  }
  delete page.cordova;
  Storage.setCrossPromoConfig('');
});

test('on the web, a promotion page is shown only if the server offers one', async () => {
  const entry = entryOf(PlacementType.INTERSTITIAL);
  const channel = make(entry);
  ads.moreGames = 'data:application/json,{"available":0}#';
  // Having nothing to offer isn't an error: the placement ends with SHOWN, although no page
  // appears.
  assert.equal(await show(channel, entry), AdResult.SHOWN);
  ads.moreGames = 'data:application/json,{"available":1}#';
  const end = show(channel, entry);
  await until(() => frame()?.style.visibility === 'visible');
  channel.cancel();
  assert.equal(frame(), null);
  // `race` prefers the first promise that is already settled, so "nothing" wins only if `end` is
  // still pending: `cancel` removes the page without calling back.
  assert.equal(await Promise.race([end, 'nothing']), 'nothing');
  ads.moreGames = '';
});

test('a logo without an address can’t be opened, and all store buttons share one request', async () => {
  const { open } = XMLHttpRequest.prototype;
  const requests: string[] = [];
  // Records the address of each request and then passes the call on unchanged, so the requests
  // still take place.
  XMLHttpRequest.prototype.open = function (this: XMLHttpRequest, ...values: unknown[]) {
    requests.push(String(values[1]));
    Reflect.apply(open, this, values);
  };
  page.cordova = {}; // the phone app also sends the name of the web version
  ads.moreGames = 'data:application/json,{}#';
  const stores = [entryOf(PlacementType.STORE_BUTTONS), entryOf(PlacementType.STORE_BUTTONS)] as const;
  const logo = entryOf(PlacementType.LOGO_URL);
  const channel = make(...stores, logo);
  // Both entries are shown before any answer can arrive, so the second one has to join the request
  // of the first.
  const ends = stores.map((entry) => show(channel, entry));
  assert.equal(await show(channel, logo), AdResult.ERROR);
  assert.deepEqual(await Promise.all(ends), [AdResult.SHOWN, AdResult.SHOWN]);
  // Covers the logo as well: without an address, it fails without sending a request.
  assert.equal(requests.length, 1);
  assert.match(requests[0] ?? '', /&bundle=\.desktop\.zq&/);
  XMLHttpRequest.prototype.open = open;
  delete page.cordova;
});

test('the logo counts as a link while its address is being requested', async () => {
  const opened: unknown[] = [];
  const { open } = globalThis;
  // Records the address instead of opening a window, and returns null as a browser does when it
  // blocks one.
  globalThis.open = (address) => {
    opened.push(address);
    return null;
  };
  const logo = entryOf(PlacementType.LOGO_URL);
  ads.logoLink = 'data:application/json,{"logourl":"https://maker.test/"}#';
  const channel = make(logo);
  // Nothing has been awaited since the channel was configured, so the answer can't have arrived
  // yet.
  assert.ok(channel.hasTarget(logo));
  assert.equal(await show(channel, logo), AdResult.SHOWN);
  ads.logoLink = '/status/404?';
  // A new channel, so that the answer given to the first one plays no part.
  assert.equal(await show(make(logo), logo), AdResult.ERROR);
  // Still a single address: the failed request has opened nothing.
  assert.deepEqual(opened, ['https://maker.test/']);
  ads.logoLink = '';
  globalThis.open = open;
});
