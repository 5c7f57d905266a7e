/*
 * Tests the adapters of the advertising networks against mocks of their vendors, placed on the
 * global object where the adapters look for them. The mocks store the callbacks they are given in
 * `hooks` and record what is called on them in `calls`; a test then plays the vendor by running
 * those callbacks and compares the results that the channel reports. Most vendors are covered by
 * one table, and the later tests deal with scripts, timeouts, iframes and closing. The tests share
 * globals and settings, so their order matters: some delete or replace what an earlier one has
 * left behind.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Clock } from '../../../../tools/testing/clock';
import { fire } from '../../core/SdkEventBus';
import * as SdkRoot from '../../core/SdkRoot';
import { settings } from '../../core/settings';
import { type AdChannel, channelFactories, type PlacementEntry } from '../AdChannel';
import * as adContainer from '../adContainer';
import { AdResult, PlacementType } from '../codes';
import './all';

const { SHOWN, ERROR, SHOW_FAILED, LOAD_FAILED } = AdResult;
const { networks } = settings.ads;
/**
 * Untyped access to the globals, for adding and deleting the vendors' objects.
 */
const page = globalThis as unknown as Record<string, unknown>;
/**
 * The fixed values reappear in expected calls: `plname` in "load unit" and `zoneId` in "request
 * zone".
 */
const entryOf = (name: string, type: PlacementType = PlacementType.REWARDED): PlacementEntry => ({
  gamePlacementChannelID: 1,
  gamePlacementName: name,
  gamePlacementType: type,
  plname: 'unit',
  zoneId: 'zone',
});
/**
 * Creates a new channel through the registered factory, so nothing carries over from an earlier
 * channel of the same name except globals and settings. The entries are set before `configure`,
 * which may already need them.
 */
function make(name: string, config: object = {}): AdChannel {
  const channel = channelFactories.get(name)?.();
  assert.ok(channel, name);
  channel.setPlacementEntries([entryOf('midroll')]);
  channel.configure(config);
  return channel;
}
/**
 * Lets chains of resolved promises run on, up to six turns of the microtask queue. It doesn't wait
 * for timers or the loading of scripts; tests that need those poll with `setTimeout`.
 */
const settled = async (): Promise<void> => {
  for (let i = 0; i < 6; i++) await null;
};

/** Callbacks by name. */
type Hooks = Record<string, (...values: unknown[]) => void>;
/** The callbacks that the adapter has passed to the mock of its vendor. */
let hooks: Hooks = {};
/** The calls that the mock of the vendor has received, with their arguments. */
let calls: string[] = [];
/**
 * Makes a function that records its name and its arguments as one string, so
 * `preloadRewardedVideoAd('unit')` becomes "load unit". Objects and null are left out, which keeps
 * the expected strings short.
 */
const call =
  (name: string) =>
  (...values: unknown[]): void =>
    void calls.push([name, ...values.filter((value) => typeof value !== 'object')].join(' '));
/**
 * Keeps one listener for each event; a second one for the same name replaces the first.
 */
const source = {
  addEventListener: (name: string, hook: Hooks[string]) => {
    hooks[name] = hook;
  },
};
/**
 * Copies everything from the options, not just functions. The `arkadium` play relies on this when
 * it checks `hooks.type`.
 */
const keep = (options: object): void => void Object.assign(hooks, options);
/**
 * Like `keep`, for vendors whose function also has to return an object.
 */
const keepFor =
  <T>(answer: T) =>
  (options: object): T => {
    keep(options);
    return answer;
  };
const on = (name: string, hook: Hooks[string]): void => {
  hooks[name] = hook;
};
const tellDocument = (name: string, event = new Event(name)) => document.dispatchEvent(event);
/**
 * Adds `values` to the event itself, as with `available` in the supersonic event.
 */
const tellWindow = (name: string, values = {}) => dispatchEvent(Object.assign(new Event(name), values));

interface Vendor {
  readonly globals: Readonly<Record<string, unknown>>;
  readonly config?: object;
  /** The shows to test: the expected result, and the steps that lead to it, such as calls of the vendor's callbacks. */
  readonly plays: readonly (readonly [result: AdResult, ...steps: (() => unknown)[]])[];
}
/**
 * The members are fields, not methods on the prototype, so that `{ ...new Player() }` in the
 * StreamRail test copies them.
 */
class Player {
  on = on;
  play = call('play');
  setAdVolume = call('volume');
  pause = call('pause');
  close = call('close');
  resize = call('resize');
}
const slot = { state: 'ready', show: call('show'), destroy: call('destroy') };
/**
 * `init` reports `initialized` at once, so this mock works only if the listener was added before.
 */
const sdk = { ...source, init: () => hooks.initialized?.(), requestAd: call('requestAd') };
const ad = { showAd: call('showAd') };
/**
 * Leaves the outcome to the test: calling the hook `name` resolves the promise, and calling `no`
 * rejects it.
 */
const promise = (name: string): Promise<void> =>
  new Promise((resolve, reject) => keep({ [name]: resolve, no: reject }));
const fbAd = { loadAsync: async () => {}, showAsync: () => promise('yes') };

/**
 * The plays of a vendor run in order on one channel, so a play can depend on the one before: after
 * "ad-blocker", `applixir` fails without any step. For `lifestreet_html5`, the fourth resize ends
 * the show by itself, while three still leave it to `_onhide`. For `chartboost`, a loaded
 * interstitial must not start the rewarded video.
 */
const vendors: Readonly<Record<string, Vendor>> = {
  adsbygoogle: {
    globals: { adsbygoogle: { push: keep } },
    plays: [[SHOWN, () => hooks.adBreakDone?.()]],
  },
  yolla: {
    globals: { YMPB: { preroll: (_box: string, done: Hooks[string]) => on('done', done) } },
    plays: [
      [SHOWN, () => hooks.done?.({})],
      [ERROR, () => hooks.done?.({ error: 1 })],
    ],
  },
  mintegral: {
    globals: { Vijs: { setAD: keepFor({ show: call('show') }) } },
    config: { unitid: 'unit' },
    plays: [
      [SHOWN, () => hooks.onReady?.(), () => assert.deepEqual(calls, ['show']), () => hooks.onComplete?.()],
      [ERROR, () => hooks.onError?.({ msg: 'none' })],
    ],
  },
  lifestreet_html5: {
    globals: { LSM_Slot: keepFor(slot) },
    plays: [
      [SHOWN, () => hooks._onload?.(slot), () => hooks._onhide?.()],
      [ERROR, () => hooks._onnobid?.()],
      [SHOWN, ...[1, 2, 3, 4].map(() => () => dispatchEvent(new Event('resize')))],
      [SHOWN, ...[1, 2, 3].map(() => () => dispatchEvent(new Event('resize'))), () => hooks._onhide?.()],
    ],
  },
  aniview: {
    globals: { avPlayer: Player },
    plays: [
      [SHOWN, () => hooks.AdImpression?.(), () => hooks.AdVideoComplete?.()],
      [SHOW_FAILED, () => hooks.AdError?.()],
    ],
  },
  cpmstar: {
    globals: { cpmstar_instreamAd: { ...source, initAd: call('initAd') } },
    plays: [
      [SHOWN, () => hooks.ready?.(ad), () => hooks.closed?.()],
      [SHOWN, () => hooks.ready?.(ad), () => hooks.closed?.()],
      [SHOW_FAILED, () => hooks.ready?.()],
      [SHOW_FAILED, () => hooks.closed?.()],
      [SHOW_FAILED, () => hooks.error?.()],
    ],
  },
  applixir: {
    globals: { invokeApplixirVideoUnit: keep },
    config: { zoneId: 1234 },
    plays: [
      [SHOWN, () => hooks.adStatusCb?.('sys-closing'), () => hooks.adStatusCb?.('ad-watched')],
      [ERROR, () => hooks.adStatusCb?.('ads-unavailable')],
      [LOAD_FAILED, () => hooks.adStatusCb?.('ad-blocker')],
      [LOAD_FAILED],
    ],
  },
  crazygames: {
    globals: { CrazyGames: { CrazySDK: { getInstance: () => sdk } } },
    plays: [
      [SHOWN, () => hooks.adStarted?.(), () => hooks.adFinished?.()],
      [SHOW_FAILED, () => hooks.adError?.({ error: 'none' })],
    ],
  },
  yandexgames: {
    globals: {
      YaGames: {
        // Asynchronous, so the adapter isn't ready until some microtasks have run; the test awaits
        // `settled` before the first show.
        init: async () => ({
          adv: { showFullscreenAdv: ({ callbacks }: Record<string, object>) => keep(callbacks!) },
        }),
      },
    },
    plays: [
      [SHOWN, () => hooks.onOpen?.(), () => hooks.onClose?.(true)],
      [SHOWN, () => hooks.onOpen?.(), () => hooks.onClose?.(false)],
      [SHOW_FAILED, () => hooks.onError?.('no')],
      [SHOW_FAILED, () => hooks.onOffline?.()],
    ],
  },
  arkadium: {
    globals: {
      __ark_ads__: {
        AdVideo: class {
          /**
           * Stores the options of the advertisement, including its `type` and `finalCallback`.
           */
          render = keep;
        },
      },
    },
    plays: [[SHOWN, () => assert.equal(hooks.type, 'mid-roll'), () => hooks.finalCallback?.()]],
  },
  fbinstant: {
    globals: {
      FBInstant: {
        // Names only the rewarded kind, which matches the default type of `entryOf`.
        getSupportedAPIs: () => ['getRewardedVideoAsync'],
        getRewardedVideoAsync: async () => fbAd,
      },
    },
    config: { placementIdRewarded: '7' },
    plays: [
      [SHOWN, () => hooks.yes?.()],
      [SHOW_FAILED, () => hooks.no?.()],
    ],
  },
  admob: {
    globals: {
      admob: {
        start: call('start'),
        RewardedAd: class {
          load = call('load');
          show = call('show');
        },
      },
    },
    config: { appId: 'app' },
    plays: [
      [
        SHOWN,
        () => tellDocument('admob.rewarded.load'),
        () => tellDocument('admob.rewarded.load'),
        () => assert.deepEqual(calls, ['load', 'show']),
        () => tellDocument('admob.rewarded.dismiss'),
      ],
      [SHOW_FAILED, () => tellDocument('admob.rewarded.loadfail')],
    ],
  },
  chartboost: {
    globals: {
      chartboost: { setUp: call('setUp'), preloadRewardedVideoAd: call('load'), showRewardedVideoAd: call('show') },
    },
    config: { appId: 'app', appSecret: 'secret' },
    plays: [
      [
        SHOWN,
        () => (page.chartboost as Hooks).onInterstitialAdLoaded?.(),
        () => assert.deepEqual(calls, ['load unit']),
        () => (page.chartboost as Hooks).onRewardedVideoAdLoaded?.(),
        () => assert.deepEqual(calls, ['load unit', 'show unit']),
        () => (page.chartboost as Hooks).onRewardedVideoAdHidden?.(),
      ],
      [SHOW_FAILED, () => (page.chartboost as Hooks).didFailToLoadRewardedVideo?.()],
    ],
  },
  supersonic: {
    globals: {
      IronSourceAds: {
        // Answers at once, before `init` returns.
        init: ({ onSuccess }: Hooks) => onSuccess?.(),
        validateIntegration() {},
        hasRewardedVideo: ({ onSuccess }: Hooks) => onSuccess?.(true),
        showRewardedVideo: call('show'),
      },
    },
    config: { appId: 'app' },
    plays: [
      [ERROR],
      [
        SHOWN,
        () => tellWindow('rewardedVideoStarted'),
        () => assert.deepEqual(calls, ['show']),
        () => tellWindow('rewardedVideoClosed'),
      ],
      [SHOW_FAILED, () => tellWindow('rewardedVideoFailed')],
    ],
  },
  adcolony: {
    globals: {
      AdColony: {
        configureWithAppID: (_app: string, zones: unknown) => {
          // The zone must come from the placement entry, not from the configuration, which has
          // just `appId`.
          assert.equal(zones, 'zone');
          tellDocument('ConfigureSuccess');
        },
        requestInterstitialInZone: call('request'),
        showWithPresentingViewController: call('show'),
      },
    },
    config: { appId: 'app' },
    plays: [
      [
        SHOWN,
        () => tellDocument('AdColonyRequestFilled'),
        () => tellDocument('AdColonyRequestOpened'),
        () => assert.deepEqual(calls, ['request zone', 'show']),
        () => tellDocument('AdColonyRequestClosed'),
      ],
      [SHOW_FAILED, () => tellDocument('AdColonyRequestNotFilled')],
    ],
  },
};

test('every network in the settings has a channel', () => {
  // These have a channel but no entry in the settings, so they are added to the expected names.
  const withoutAccount = ['ok', 'iwin', 'fbinstant', 'Quillmarsh'];
  // Sorting makes the order of registration irrelevant. The test fails both for a network without
  // a channel and for a channel that is in neither list.
  assert.deepEqual([...channelFactories.keys()].sort(), [...Object.keys(networks), ...withoutAccount].sort());
});

test('the vendor’s callbacks end the show once, with the right result', async () => {
  SdkRoot.ensureParent();
  // Imitates the phone app, without which its networks fail to load, as the last test shows.
  page.cordova = {};
  tellDocument('deviceready');
  fire('sdk.game.started');
  // An empty script that loads without a server; the mock supplies the object that the real one
  // would create.
  networks.crazygames.script = 'data:text/javascript,';
  for (const [name, { globals, config, plays }] of Object.entries(vendors)) {
    // Has to happen before `make`, because `configure` may already look for the vendor's object.
    Object.assign(page, globals);
    hooks = {};
    const channel = make(name, config);
    // Its script really is loaded, which takes longer than `settled` waits. The listener for
    // `adStarted` shows that the adapter has got through its setup.
    while (name === 'crazygames' && !hooks.adStarted) await new Promise((done) => setTimeout(done, 10));
    await settled();
    for (const [index, [result, ...steps]] of plays.entries()) {
      // The first supersonic play expects an error because no video has been announced yet. The
      // announcement comes before each later play.
      if (name === 'supersonic' && index) tellWindow('rewardedVideoAvailabilityChanged', { available: true });
      adContainer.show();
      // Cleared right before the show, so calls made during configuration or an earlier play don't
      // count.
      calls = [];
      const results: AdResult[] = [];
      channel.show(entryOf('midroll'), (end) => results.push(end));
      await settled();
      for (const step of steps) {
        // Checked before each step, so a show that ends too early fails here, with the vendor's
        // name and the number of the play.
        assert.deepEqual(results, [], `${name} ${index}`);
        step();
        await settled();
      }
      // Repeats the last step: a vendor that reports the end twice must not produce a second
      // result. A play without steps has nothing to repeat.
      steps[steps.length - 1]?.();
      assert.deepEqual(results, [result], `${name} ${index}`);
      adContainer.hide();
    }
  }
  // The last test needs a page without the phone app, although the mocks of its networks are still
  // there.
  delete page.cordova;
});

test('if a portal never reports the end of its advertisement, a spinner turns until the show ends after a fixed time', () => {
  const clock = new Clock();
  const spinner = SdkRoot.root.querySelector('svg')?.parentElement;
  fire('sdk.game.started');
  adContainer.reset();
  // Both portals accept the call but never report back, so only the time limit or the close button
  // can end these shows.
  page.iConsole = { ads: { show: call('show') } };
  page.FAPI = { initialized: true, invokeUIMethod: call('invoke') };
  for (const name of ['iwin', 'ok']) {
    const results: AdResult[] = [];
    make(name).show(entryOf('midroll'), (end) => results.push(end));
    // The limit is 15,000 ms: after 14,999 there is no result and the spinner is visible, and one
    // more millisecond ends the show as SHOWN.
    clock.pass(14_999);
    assert.deepEqual([results, spinner?.style.display], [[], 'block']);
    clock.pass(1);
    assert.deepEqual(results, [SHOWN]);
    let isClosed = false;
    make(name).show(entryOf('midroll'), () => {
      isClosed = true;
    });
    clock.pass(4000); // no advertisement has appeared, which would cover the button
    document.getElementById('sdkHTML5AdsCloseButton')?.click();
    assert.ok(isClosed);
  }
  // With a portal that isn't initialized, the show fails at once, without any time passing.
  page.FAPI = { initialized: false };
  const results: AdResult[] = [];
  make('ok').show(entryOf('midroll'), (end) => results.push(end));
  assert.deepEqual(results, [SHOW_FAILED]);
});

test('a show waits for the vendor’s script, and a network whose script can’t be loaded isn’t tried again', async () => {
  // The mock left by the table test would make loading the script unnecessary.
  delete page.YMPB;
  const showOnce = (channel: AdChannel): Promise<AdResult> =>
    new Promise((resolve) => channel.show(entryOf('preroll'), resolve));
  networks.yolla.script = 'data:text/javascript,YMPB={preroll:(box,done)=>done()}';
  assert.equal(await showOnce(make('yolla')), SHOWN);
  delete page.YMPB;
  networks.yolla.script = '/missing.js';
  const failed = make('yolla');
  assert.equal(await showOnce(failed), LOAD_FAILED);
  // The vendor's object exists now, but the channel remembers that its script failed and doesn't
  // look again.
  page.YMPB = {};
  assert.equal(await showOnce(failed), LOAD_FAILED);

  // CPMStar creates its object some time after its script has loaded
  delete page.cpmstar_instreamAd;
  // Kept under another name until the script's timer assigns it 20 ms later, so the adapter has to
  // wait for `cpmstar_instreamAd` even after the script has loaded.
  page.instreamAd = { ...source, initAd: () => hooks.error?.() };
  networks.cpmstar = {
    server: 'data:text/javascript,setTimeout(()=>{cpmstar_instreamAd=instreamAd},20);//',
    pool: '1',
  };
  hooks = {};
  const star = make('cpmstar');
  const shown = showOnce(star);
  // Waits until the adapter has found the object and added its listener for errors.
  while (!hooks.error) await new Promise((done) => setTimeout(done, 5));
  hooks.error();
  assert.equal(await shown, SHOW_FAILED);

  // StreamRail's script is loaded anew for each show
  hooks = {};
  page.railPlayer = { ...new Player(), hasAds: true, skipAd: call('skip') };
  // The loaded script calls the page's callback with `answer`: null and a player for success, or
  // just an error text.
  const script = (answer: string): string => `data:text/javascript,streamMidrollCallback(${answer});//`;
  Object.assign(networks.streamrail, { server: script('null,railPlayer'), player: 'p', key: 'k' });
  const rail = make('streamrail');
  const end = new Promise((resolve) => rail.show(entryOf('midroll'), resolve));
  while (!hooks.AdVideoComplete) await new Promise((done) => setTimeout(done, 5));
  assert.ok(document.getElementById('player-midroll'));
  hooks.AdVideoComplete();
  assert.equal(await end, SHOWN);
  assert.equal(document.getElementById('player-midroll'), null);
  // Takes effect on the same channel because the script's address is read again for the next show.
  networks.streamrail.server = script('"none"');
  assert.equal(await new Promise((resolve) => rail.show(entryOf('midroll'), resolve)), ERROR);
});

test('only a message from the vendor’s own iframe ends its video', async () => {
  // Everything after the # belongs to the fragment, so what is appended to the address doesn't
  // change the answer.
  const answer = `data:text/plain,videosAvailable(1);#`;
  Object.assign(networks.hyprmx, { server: answer, site: 'site', distributor: '1' });
  const channel = make('hyprmx');
  const results: AdResult[] = [];
  channel.show(entryOf('midroll'), (end) => results.push(end));
  const frame = (): HTMLIFrameElement | null => adContainer.layer.querySelector('iframe[src*=embedded_videos]');
  while (!frame()) await new Promise((done) => setTimeout(done, 5));
  // Sets the origin and the sending window separately, so each can be wrong on its own.
  const say = (origin: string, from: Window | null | undefined): void => {
    dispatchEvent(new MessageEvent('message', { origin, source: from! }));
  };
  // First the right origin with the wrong window, then the right window with the wrong origin.
  // Neither may end the show; only both together do.
  say(location.origin, window);
  say('https://elsewhere.test', frame()?.contentWindow);
  assert.deepEqual(results, []);
  say(location.origin, frame()?.contentWindow);
  assert.deepEqual(results, [SHOWN]);
  assert.equal(frame(), null);
});

test('networks of the phone app fail on the web, and a show that never ends can be closed', () => {
  const results: AdResult[] = [];
  for (const name of ['admob', 'chartboost', 'supersonic', 'adcolony'])
    make(name, { appId: 'a', appSecret: 's' }).show(entryOf('midroll'), (end) => results.push(end));
  assert.deepEqual(results, Array(4).fill(LOAD_FAILED));
  // Accepts the request but never calls back, so the show stays open until `close`.
  page.adsbygoogle = { push() {} };
  const channel = make('adsbygoogle');
  channel.show(entryOf('midroll'), (end) => results.push(end));
  channel.show(entryOf('midroll'), (end) => results.push(end));
  channel.show(entryOf('midroll'), (end) => results.push(end));
  channel.close();
  // Skips the four results of the phone networks. Three overlapping shows and one `close` have led
  // to two results here: a refused show, then the one that was closed.
  assert.deepEqual(results.slice(4), [SHOW_FAILED, SHOWN]);
});
