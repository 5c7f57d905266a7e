/*
 * Tests the video networks with a mock of the vendor's player. The mock is installed as the global
 * `google.ima` object, where `getIma` finds it, and the latest loader and manager are kept in
 * variables so that tests can raise their events by hand. The tests cover the results of shows, a
 * missing address, the log and the addresses of advertisements. They change the shared settings in
 * place, and those changes remain for later tests.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Clock } from '../../../../tools/testing/clock';
import * as SdkLog from '../../core/SdkLog';
import * as SdkRoot from '../../core/SdkRoot';
import * as Storage from '../../core/Storage';
import { settings } from '../../core/settings';
import { provider } from '../../portals/ProviderSelector';
import { channelFactories, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdResult, PlacementType } from '../codes';
import { NetworkConfig } from './AdNetworkAdapter';
import './vast';
import { makeTags } from './vastTags';

// a mock of the vendor's video player, with the members that `ImaVideoPlayer` uses

type Listener = (event: unknown) => void;
/**
 * Keeps one listener for each event type, so a second one for the same type replaces the first.
 */
class Source {
  private readonly listeners = new Map<string, Listener>();
  addEventListener(type: string, listener: Listener): void {
    this.listeners.set(type, listener);
  }
  tell(type: string, event: object = {}): void {
    // `isLinear` is read only when `getAd().isLinear()` is called, so a test can change it between
    // shows. Members of `event` replace the defaults, and a type without a listener is ignored.
    this.listeners.get(type)?.({ type, getAd: () => ({ isLinear: () => isLinear }), ...event });
  }
}
let isLinear = true;
let hasManager = true;
/**
 * Records its calls in order, so that a test can compare the whole sequence.
 */
class Manager extends Source {
  calls: string[] = [];
  init = (): void => void this.calls.push('init');
  start = (): void => void this.calls.push('start');
  setVolume = (volume: number): void => void this.calls.push(`volume ${volume}`);
  resize = (width: number, height: number): void => void this.calls.push(`${width}x${height}`);
  destroy = (): void => void this.calls.push('destroy');
  resume(): void {}
  getRemainingTime = (): number => -1;
}
let loader: Loader;
let manager: Manager;
let requests: Record<string, string>[] = [];
class Loader extends Source {
  constructor() {
    super();
    // The code under test creates the loader itself, so the constructor passes it on to the tests.
    loader = this;
  }
  requestAds(request: Record<string, string>): void {
    requests.push(request);
  }
  contentComplete(): void {}
  /**
   * Each answer creates a new manager, so `calls` covers a single show. With `hasManager` set to
   * false, the loader delivers null, as the real type allows.
   */
  answer(): void {
    manager = new Manager();
    this.tell('loaded', { getAdsManager: () => (hasManager ? manager : null) });
  }
}
/**
 * Each name is also used as the value of its event type, so `tell('STARTED')` reaches the listener
 * for `AdEvent.Type.STARTED`.
 */
const names = ['LOADED', 'STARTED', 'COMPLETE', 'CLICK', 'SKIPPED', 'USER_CLOSE', 'CONTENT_RESUME_REQUESTED'];
Object.assign(globalThis, {
  google: {
    ima: {
      AdDisplayContainer: class {
        constructor(layer: HTMLElement) {
          // Leaves an element in the layer, so that the node count below would reveal a container
          // that isn't removed.
          layer.append(document.createElement('div'));
        }
        initialize(): void {}
      },
      AdsLoader: Loader,
      AdsRequest: class {},
      AdsRenderingSettings: class {},
      AdsManagerLoadedEvent: { Type: { ADS_MANAGER_LOADED: 'loaded' } },
      AdErrorEvent: { Type: { AD_ERROR: 'error' } },
      AdEvent: { Type: Object.fromEntries(names.map((name) => [name, name])) },
      ViewMode: {},
    },
  },
});

const entry = (name = 'preroll', type: PlacementType = PlacementType.REWARDED): PlacementEntry => ({
  gamePlacementChannelID: 1,
  gamePlacementName: name,
  gamePlacementType: type,
});
const { networks } = settings.ads;
Object.assign(networks.netlink, { server: 'https://netlink.test', unit: '/1,2/games/unit' });
Object.assign(networks.cpmstar_ima, { server: 'https://cpmstar.test', pool: '12345' });
beforeEach(() => {
  isLinear = true;
  hasManager = true;
  requests = [];
});

test('each way in which an advertisement ends has its result, and later events are ignored', async () => {
  SdkRoot.ensureParent();
  adContainer.attach();
  adContainer.show();
  const clock = new Clock();
  // The two networks differ in their options: `netlink` is eager, while `cpmstar_ima` is shown
  // early on black.
  for (const name of ['netlink', 'cpmstar_ima']) {
    const isEager = name === 'netlink';
    const channel = channelFactories.get(name)?.();
    assert.ok(channel);
    channel.configure({});
    // Runs one show and returns its results, joined by commas. A second result would lengthen the
    // text, so comparing it with a single code also proves that the show reported only once. A
    // step is a function, an event's name or, as with `answer`, a sign for the loader to respond.
    const show = (...steps: (string | (() => void))[]): string => {
      const results: number[] = [];
      channel.show(entry(), (result) => results.push(result));
      for (const step of steps) {
        if (typeof step === 'function') step();
        else if (step === 'error') manager.tell('error', { getError: () => new Error('303') });
        else if (names.includes(step)) manager.tell(step);
        else loader.answer();
      }
      return results.join();
    };
    // Only the timeout below depends on the network: the eager one reports an error, the other one
    // a failed show.
    const noAd = isEager ? AdResult.ERROR : AdResult.SHOW_FAILED;
    // The second `COMPLETE` and the error come after the end and must not add a result.
    assert.equal(show('answer', 'LOADED', 'STARTED', 'COMPLETE', 'COMPLETE', 'error'), `${AdResult.SHOWN}`);
    // The exact list also proves that the volume is set before the start and that the manager is
    // destroyed just once.
    assert.deepEqual(manager.calls, ['init', 'volume 0', 'start', 'destroy']);
    assert.equal(show('answer', 'LOADED', 'STARTED', 'SKIPPED'), `${AdResult.SHOWN}`);
    assert.equal(show('answer', 'error', 'LOADED', 'STARTED'), `${AdResult.SHOW_FAILED}`);
    // The manager exists but reports nothing for 10 seconds, so the show is given up. The events
    // after that come too late.
    assert.equal(
      show('answer', () => clock.pass(10_000), 'LOADED', 'STARTED'),
      `${noAd}`,
    );
    assert.ok(manager.calls.includes('destroy'));
    // Neither network has `takesAnyAd`, so an advertisement that isn't linear is refused.
    isLinear = false;
    assert.equal(show('answer', 'LOADED'), `${AdResult.ERROR}`);
    isLinear = true;
    hasManager = false;
    assert.equal(show('answer'), `${AdResult.SHOW_FAILED}`);
    hasManager = true;
    assert.equal(
      show('answer', 'LOADED', 'STARTED', () => channel.close()),
      `${AdResult.SHOWN}`,
    );
    // A cancelled show reports nothing, even if the loader answers afterwards, so the joined text
    // is empty.
    assert.equal(
      show(() => channel.cancel(), 'answer', 'LOADED', 'STARTED'),
      '',
    );
    // Proves that the cancelled show doesn't block the next one.
    assert.equal(show('answer', 'LOADED', 'STARTED', 'COMPLETE'), `${AdResult.SHOWN}`);
    // Counted after several shows, so that elements which are created once and kept are already
    // included. The 50 further shows, half of them ending with an error, must not add any.
    const nodes = document.querySelectorAll('*').length;
    for (let round = 0; round < 50; round++) show('answer', 'LOADED', 'STARTED', round % 2 ? 'COMPLETE' : 'error');
    // Gives delayed work time to finish before nodes and timers are counted.
    clock.pass(1000);
    assert.equal(document.querySelectorAll('*').length, nodes);
    assert.equal(clock.waiting, 0);
    const banner: number[] = [];
    channel.show(entry('banner', PlacementType.BANNER_TOP), (result) => banner.push(result));
    // The result is there without any step, so banners are refused before a video is requested.
    assert.deepEqual(banner, [AdResult.ERROR]);
  }
  adContainer.hide();
});

test('a network without an address fails without sending a request', () => {
  const results: number[] = [];
  const channel = channelFactories.get('exoclick')?.();
  channel?.configure({});
  channel?.show(entry(), (result) => results.push(result));
  // The failure is reported during the call of `show`, without waiting for a script or a timer.
  assert.deepEqual(results, [AdResult.LOAD_FAILED]);
  assert.deepEqual(requests, []);
});

test('the networks’ events and errors are logged if developers want that', () => {
  const lines: unknown[] = [];
  const { log } = console;
  // Keeps only the first argument, so the style that belongs to `%c` isn't compared.
  console.log = (line) => lines.push(line);
  // The round without logging must add no lines, so the expected list contains those of the second
  // round only.
  for (const isWanted of [false, true]) {
    SdkLog.setDevelop(isWanted, false, false);
    const channel = channelFactories.get('cpmstar_ima')?.();
    channel?.configure({});
    channel?.show(entry(), () => {});
    loader.answer();
    manager.tell('error', { getError: () => new Error('303') });
  }
  SdkLog.setDevelop(false, false, false);
  // Restored before the comparison, so that a failure can be printed normally.
  console.log = log;
  const told = ['LOADED', 'request_ad', 'AD_READY', 'complete_ad, Error: 303', 'AD_FAILED'];
  assert.deepEqual(
    lines,
    told.map((line) => `%ccpmstar_ima: ${line}`),
  );
});

test('the addresses of advertisements contain values from the page and the configuration', async () => {
  await Storage.initializeAsync('part.site.game', provider);
  const { random } = Math;
  // Makes the addresses predictable. A thousand times this number is 123.9, and the expected
  // `correlator` is 123, so the fraction is cut off and not rounded.
  Math.random = () => 0.1239;
  const old = location.href;
  const tagsOf = (name: string, query: string, config: object = {}) => {
    // The consent values are read from the page's address, so it has to change before the tags are
    // made.
    history.replaceState(null, '', `${location.pathname}${query}`);
    return makeTags(name, new NetworkConfig(config));
  };
  const page = encodeURIComponent(`http://${location.hostname}`);
  const netlink = (end: string): string =>
    `https://netlink.test/gampad/ads?iu=/1,2/games/unit&description_url=${page}&tfcd=0&url=${page}` +
    '&sz=300x250%7C400x1086%7C480x640%7C400x300%7C480x360%7C640x480%7C1024x768&gdfp_req=1&output=vast' +
    `&unviewed_position_start=1&env=vp&impl=s&correlator=123&cust_params=game%3Dgame${end}`;
  // An empty consent text is passed on, while a missing one is left out. In both cases `gdpr=1`
  // adds `ltd=1`.
  for (const [query, end] of [
    ['', '&npa=0'],
    ['?gdpr=1&gdpr_consent=', '&npa=0&gdpr_consent=&gdpr=1&ltd=1'],
    ['?gdpr=1', '&npa=0&gdpr=1&ltd=1'],
    ['?gdpr_consent=a%26b&npa=1', '&npa=1&gdpr_consent=a%26b'],
  ] as const)
    assert.equal(tagsOf('netlink', query).midroll, netlink(end));

  // A value for the placement takes precedence: midroll gets the pool 8, preroll the general 7.
  // The 0 for `midroll_subpoolid` doesn't replace the default of 1.
  const cpmstar = tagsOf('cpmstar_ima', '?gdpr=1', { poolid: 7, midroll_poolid: '8', midroll_subpoolid: 0 });
  assert.equal(cpmstar.preroll, 'https://cpmstar.test/view.aspx?vast=2&vpaid=1&poolid=7&subpoolid=1&gdpr=1');
  assert.equal(cpmstar.midroll, 'https://cpmstar.test/view.aspx?vast=2&vpaid=1&poolid=8&subpoolid=1&gdpr=1');

  Object.assign(networks.aol, { server: 'https://aol.test', key: 'K' });
  // `[CACHE_BREAKER]` is expected unchanged, unlike the page's address, which is filled in.
  const aol = (type: string): string =>
    `https://aol.test/a/h/K?cb=[CACHE_BREAKER]&pet=${type}&pageUrl=${location.hostname}&eov=eov`;
  const { adTagUrl, interstitial } = tagsOf('aol', '');
  assert.deepEqual([adTagUrl, interstitial], [aol('preroll'), aol('interstitial')]);

  // The nested address is encoded twice and must be decoded once, from `%253A` to `%3A`.
  // `[PAGE_URL]` becomes the host name.
  const vzId = 'https://pubnx.test/?u=https%253A%252F%252Fa&p=[PAGE_URL]';
  assert.equal(tagsOf('pubnx', '', { vzId }).adTagUrl, `https://pubnx.test/?u=https%3A%2F%2Fa&p=${location.hostname}`);
  // A configured address that begins with `http:` yields no tag.
  assert.equal(tagsOf('pubnx', '', { vzId: 'http://pubnx.test/' }).adTagUrl, '');
  // The page's address and `Math.random` are shared by the whole page, so both are put back.
  history.replaceState(null, '', old);
  Math.random = random;
});
