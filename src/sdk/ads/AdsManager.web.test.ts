/*
 * Runs `AdsManager` against scripted networks and checks which ones are asked, in what order, and
 * when the game goes on. `makeManager` stores a configuration and creates new channels from the
 * registered factories. A channel looks up its entry in `scripts` only when it has to show
 * something, adds its name to `asked`, and reports the script's events at once or by timers. Tests
 * that depend on delays create a `Clock` and move the time on with `pass`.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { Clock } from '../../../tools/testing/clock';
import { velmora } from '../core/page';
import { fire, on } from '../core/SdkEventBus';
import * as SdkRoot from '../core/SdkRoot';
import * as Storage from '../core/Storage';
import { limits } from '../core/settings';
import { AdChannel, channelFactories, type PlacementEntry } from './AdChannel';
import { AdsManager } from './AdsManager';
import { AdapterEvent } from './codes';

type Script = 'shown' | 'closed' | 'none' | 'error' | 'late' | 'twice' | 'never' | 'endless';
const scripts = new Map<string, Script>();
const asked: string[] = [];

/** What AdMob answers to `queryConsentStatus`, and what the networks are told then. */
let consent: string | null = null;
const told: string[] = [];

class ScriptedChannel extends AdChannel {
  constructor(readonly name: string) {
    super();
  }
  configure(): void {
    this.handle(AdapterEvent.LOADED);
  }
  override async queryConsentStatus(): Promise<string | null> {
    return consent;
  }
  override setPersonalizedAds(isAllowed: boolean): void {
    told.push(`${this.name} ${isAllowed}`);
  }
  protected proceed(_entry: PlacementEntry): void {
    // Runs once for each `show`, since no script reports AD_READY, so `asked` lists the shows in
    // their order.
    asked.push(this.name);
    const tell = (...events: AdapterEvent[]): void => {
      for (const event of events) this.handle(event);
    };
    const { AD_STARTED, AD_COMPLETED, AD_CLOSED, NO_AD, AD_FAILED } = AdapterEvent;
    // 'never', like a network without a script, matches no case: nothing is reported, and only the
    // manager's time limits end the show.
    switch (scripts.get(this.name)) {
      case 'shown':
        setTimeout(() => tell(AD_STARTED), 500);
        setTimeout(() => tell(AD_COMPLETED), 30_000);
        break;
      case 'closed':
        tell(AD_STARTED, AD_CLOSED);
        break;
      case 'none':
        tell(NO_AD);
        break;
      case 'error':
        setTimeout(() => tell(AD_FAILED), 100);
        break;
      case 'late':
        setTimeout(() => tell(AD_STARTED, AD_COMPLETED), 20_000);
        break;
      case 'twice':
        // The second completion finds `pending` null, so `done` isn't called again.
        tell(AD_STARTED, AD_COMPLETED, AD_COMPLETED);
        break;
      case 'endless':
        tell(AD_STARTED);
    }
  }
}
const NETWORKS = ['A', 'B', 'C', 'Quillmarsh', 'admob'];
for (const name of NETWORKS) channelFactories.set(name, () => new ScriptedChannel(name));

let sounds = '';
on('mute', () => {
  sounds += '0';
});
on('unmute', () => {
  sounds += '1';
});
beforeEach(() => {
  sounds = '';
  asked.length = 0;
  scripts.clear();
});

/**
 * The weights add up to 100: random numbers below 0.5 select A, those between 0.5 and 0.8 B, and
 * higher ones C.
 */
const MIDROLL = { A: 50, B: 30, C: 20 };
/**
 * `rules` apply to the midroll only. The last resort has Quillmarsh alone, whatever `networks`
 * contains.
 */
async function makeManager(rules: object, networks: Readonly<Record<string, number>> = MIDROLL): Promise<AdsManager> {
  const list = Object.entries(networks).map(([name, prob]) => ({ name, prob }));
  Storage.setAdConfig(
    JSON.stringify({
      providers: NETWORKS.map((name) => ({ name, active: '1' })),
      placements: [
        { name: 'preroll', type: 'rewarded', channels: list },
        { name: 'midroll', type: 'rewarded', ...rules, channels: list },
        { name: 'more_apps', channels: list },
        { name: 'qlm_interstitial', channels: [{ name: 'Quillmarsh', prob: 1 }] },
      ],
    }),
  );
  const manager = new AdsManager();
  await manager.initializeAsync();
  return manager;
}
const isCovered = (): boolean => [...SdkRoot.root.children].some((child) => child.getBoundingClientRect().width > 0);

test('if a network fails, the others are tried, and finally the publisher’s promotion', async () => {
  SdkRoot.ensureParent();
  const manager = await makeManager({});
  const { random } = Math;
  Math.random = () => 0.6;
  for (const name of ['A', 'B', 'C']) scripts.set(name, 'none');
  scripts.set('Quillmarsh', 'closed');
  let ends = 0;
  manager.showMidroll(() => ends++);
  // These scripts answer at once, so the whole chain has ended when `showMidroll` returns, and no
  // clock is needed.
  Math.random = random;
  // 0.6 falls into B's share, so B comes first, then the other two, then two more rounds of all
  // three.
  assert.equal(asked.join(' '), 'B A C A B C A B C Quillmarsh');
  assert.equal(ends, 1);
});

test('whatever a network does, the game resumes and is unmuted', async () => {
  fire('sdk.game.started');
  const manager = await makeManager({}, { A: 99, B: 0 });
  const clock = new Clock();
  const { skipTime } = limits;
  // With 0, a network that showed nothing in time can be used again in the next run. Otherwise the
  // run after 'late' would skip A.
  limits.skipTime = 0;
  const { random } = Math;
  Math.random = () => 0;
  const run = (script: Script, last: Script = 'shown'): string => {
    asked.length = 0;
    sounds = '';
    scripts.set('A', script);
    scripts.set('Quillmarsh', last);
    let ends = 0;
    const start = Date.now();
    let end = 0;
    manager.showMidroll(() => {
      ends++;
      end = Date.now();
    });
    if (!ends) assert.ok(isCovered() && velmora.isMuted);
    clock.pass(59_000);
    // The close button is armed only after `limits.ad`. The click at 59 s must have no effect and
    // the one at 61 s must end the show, hence 'A 61'.
    if (script === 'endless') document.getElementById('sdkHTML5AdsCloseButton')?.click();
    clock.pass(2000);
    if (script === 'endless') document.getElementById('sdkHTML5AdsCloseButton')?.click();
    assert.equal(ends, 1, script);
    assert.equal(sounds, '01', script);
    assert.ok(!isCovered() && !velmora.isMuted, script);
    return `${asked.join(' ')} ${Math.round((end - start) / 1000)}`;
  };
  const report = (['shown', 'closed', 'none', 'error', 'late', 'twice', 'never', 'endless'] as const).map((s) =>
    run(s),
  );
  Math.random = random;
  // For 'late' and 'never', 4 s of waiting for A plus 30 s of Quillmarsh give 34. For 'error', 0.1
  // s plus 30 s is rounded to 30.
  assert.deepEqual(report, [
    'A 30',
    'A 0',
    'A Quillmarsh 30',
    'A Quillmarsh 30',
    'A Quillmarsh 34',
    'A 0',
    'A Quillmarsh 34',
    'A 61',
  ]);
  limits.skipTime = skipTime;
  // A is given up after 4 s. Quillmarsh then gets only the last second before the limit for the
  // whole pause, so the result is 5, not 8. That limit doesn't set `skippedUntil`, so Quillmarsh
  // remains usable in the next run.
  assert.equal(run('never', 'never'), 'A Quillmarsh 5');
  assert.equal(run('shown'), 'Quillmarsh 30', 'A is skipped after it showed nothing in time');
});

test('the game resumes if the page with more games never appears', async () => {
  const manager = await makeManager({}, { A: 1 });
  const clock = new Clock();
  manager.showMoreGames();
  assert.ok(isCovered() && velmora.isMuted);
  clock.pass(limits.adToAppear);
  assert.ok(!isCovered() && !velmora.isMuted);
});

test('over a thousand rounds, networks are used by their weights, and leave neither timers nor elements', async () => {
  const manager = await makeManager({});
  for (const name of ['A', 'B', 'C']) scripts.set(name, 'shown');
  const clock = new Clock();
  const nodes = document.querySelectorAll('*').length;
  const counts: Record<string, number> = { A: 0, B: 0, C: 0 };
  const { random } = Math;
  for (let round = 0; round < 1000; round++) {
    // Runs through 0.005, 0.015 and so on to 0.995, ten times. No value lies on the border of a
    // share, so 50 of each 100 select A, which makes 500.
    Math.random = () => (round % 100) / 100 + 0.005;
    asked.length = 0;
    manager.showMidroll();
    clock.pass(31_000);
    for (const name of asked) counts[name] = (counts[name] ?? 0) + 1;
  }
  Math.random = random;
  assert.equal(clock.waiting, 0);
  assert.equal(document.querySelectorAll('*').length, nodes);
  assert.deepEqual(counts, { A: 500, B: 300, C: 200 });
});

test('the opening advertisement is skipped if it doesn’t appear in time', async () => {
  const manager = await makeManager({});
  const clock = new Clock();
  let end = 0;
  const start = Date.now();
  manager.showPreroll(() => {
    end = Date.now() - start;
  });
  clock.pass(10_000);
  // The limit for the whole opening pause ends it. After that, neither another network nor the
  // promotion is tried, so only one network was asked.
  assert.equal(end, 3000);
  assert.equal(asked.length, 1);
});

test('the limit of shows per day applies to each day anew', async () => {
  const manager = await makeManager({ showNumsPerDay: 2 }, { A: 1 });
  scripts.set('A', 'closed');
  const { now } = Date;
  const noon = (Math.ceil(now() / 86_400_000) + 7.5) * 86_400_000; // a day for which no other test has counted shows
  // The two times used here lie 1 s before and 1 s after 12:00 UTC, between which the count is
  // expected to start anew.
  Date.now = () => noon - 1000;
  for (let i = 0; i < 4; i++) manager.showMidroll();
  // The third and fourth calls end with NOT_ELIGIBLE, which leads to no promotion, so Quillmarsh
  // doesn't add to `asked`.
  assert.equal(asked.length, 2);
  Date.now = () => noon + 1000;
  assert.ok(manager.isMidrollDue());
  manager.showMidroll();
  Date.now = now;
  assert.equal(asked.length, 3);
});

test('all networks are told whether the player has agreed to personalised advertisements', async () => {
  const manager = await makeManager({}, { A: 1, admob: 1 });
  // The loop assigns the module's `consent`, which admob's channel returns. For null, no network
  // is told anything.
  for (consent of [null, 'PERSONALIZED', 'NON_PERSONALIZED']) await manager.updateConsent();
  const withoutAdMob = await makeManager({});
  await withoutAdMob.updateConsent();
  // B and C are missing because no placement of the first manager uses them, while Quillmarsh has
  // a channel through the last resort.
  assert.deepEqual(told, ['A true', 'Quillmarsh true', 'admob true', 'A false', 'Quillmarsh false', 'admob false']);
});
