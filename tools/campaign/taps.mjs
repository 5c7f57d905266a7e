// A random player in the real game. For some minutes, it taps through all screens, mostly on buttons.
// Reports which screens it saw, errors, screens without a way out and, every minute, the resources that the page uses.
import fs from 'node:fs';
import path from 'node:path';
import { openBrowser } from './browser.mjs';
import { makeCounter } from './counts.mjs';
import { makeHands, wait } from './fingers.mjs';

/**
 * The pages that are played, each with its share of the time. Pages on the same device find what the previous one has
 * saved. If `end` is given, the scripted player first plays a battle to this end, which random taps seldom reach.
 */
const LIVES = [
  { device: 'phone', share: 0.05, end: 'won' },
  { device: 'phone', share: 0.4 },
  { device: 'phone', share: 0.05, end: 'lost' },
  { device: 'phone', share: 0.2, end: 'ending' },
  { device: 'desktop', share: 0.05 },
  { device: 'desktop', share: 0.25 },
];
/** The screens that a run must have seen, as `screenOf` names them. */
const SCREENS = [
  'loader',
  'menu',
  'menu options',
  'menu chooseSlot',
  'levelSelect',
  'levelSetUp briefing',
  'levelSetUp',
  'levelSetUp buy',
  'theGame introduction',
  'theGame',
  'theGame paused',
  'theGame deploy',
  'theGame gameover',
  'theGame levelcomplete',
  'complete',
];
const MINUTE = 60_000;
/** After this time on one screen, in ms, the player tries everything to leave it. */
const LONGEST = 2 * MINUTE;

/** Returns a function that returns random numbers from 0 to 1, by the algorithm "mulberry32". */
function randomGenerator(seed) {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let t = Math.imul(state ^ (state >>> 15), 1 | state);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 2 ** 32;
  };
}

export async function tapAround(minutes, seed) {
  const random = randomGenerator(seed);
  const between = (least, most) => least + random() * (most - least);
  const pick = (list) => list[Math.floor(random() * list.length)];
  const folder = path.resolve('.cache/campaign/taps');
  fs.rmSync(folder, { recursive: true, force: true });
  fs.mkdirSync(folder, { recursive: true });
  const begin = Date.now();
  const clock = () => new Date(Date.now() - begin).toISOString().slice(11, 19);
  const say = (text) => console.log(`${clock()} ${text}`);
  const seen = new Map();
  const faults = new Map();
  const touched = new Map();
  const game = await openBrowser('tools/campaign/tapsPage.ts', ['--js-flags=--expose-gc']);
  const browserCdp = await game.browser.newBrowserCDPSession();

  /** Opens a browser page with its own saved data. Returns `live`, a function that plays the game there for a while. */
  async function openDevice(device) {
    const { page, cdp } = await game.openPage(device);
    /** The player's last actions, to find the cause of a fault. */
    const lastActions = [];
    async function report(fault) {
      const count = faults.get(fault) ?? 0;
      faults.set(fault, count + 1);
      if (count) return;
      const picture = `${folder}/fault-${faults.size}.png`;
      say(`FAULT ${fault}\n  after ${lastActions.slice(-12).join(', ')}\n  ${picture}`);
      await page.screenshot({ path: picture }).catch(() => {});
    }
    page.on('pageerror', (e) => report(`error: ${e.stack}`));
    page.on('crash', () => report('the page crashed'));
    page.on('console', (message) => {
      const text = message.text();
      if (message.type() === 'error' || text.includes('color: red')) report(`console: ${text}`);
    });
    page.on('dialog', (dialog) => dialog.dismiss());
    page.on('popup', (popup) => popup.close());
    let savedFile = '';
    page.on('download', async (download) => {
      savedFile = `${folder}/saved`;
      await download.saveAs(savedFile);
    });
    page.on('filechooser', (chooser) => savedFile && random() < 0.7 && chooser.setFiles(savedFile).catch(() => {}));

    const dice = { random, between, pick };
    const { tap, actions } = makeHands({ page, cdp, isPhone: device === 'phone', dice });
    const { count, forget } = await makeCounter({ page, cdp, browserCdp, address: game.address, say });
    async function turn() {
      const { width, height } = /** @type {{ width: number, height: number }} */ (page.viewportSize());
      await page.setViewportSize({ width: height, height: width });
      for (let i = 0; i < 5; i++) await act(await look());
      await page.setViewportSize({ width, height });
    }
    actions.push([1, 'turns', turn]);
    const habits = actions.flatMap(([often, ...deed]) => Array(often).fill(deed));

    const look = async () => {
      const sight = await page.evaluate(() => globalThis.__look?.() ?? { screen: 'start', targets: [] });
      if (!seen.has(sight.screen)) {
        seen.set(sight.screen, 0);
        await page.screenshot({ path: `${folder}/${sight.screen.replace(/\W+/g, '-')}.png` });
      }
      seen.set(sight.screen, seen.get(sight.screen) + 1);
      return sight;
    };
    /** Selects the least touched one of a few random targets. Targets on top are preferred. */
    function choose(screen, targets) {
      const few = Array.from({ length: 4 }, () => targets[Math.floor(Math.max(random(), random()) * targets.length)]);
      const known = few.map((target) => [target, `${screen}: ${target.name}`]);
      const [chosen] = known.sort(([, one], [, other]) => (touched.get(one) ?? 0) - (touched.get(other) ?? 0));
      touched.set(chosen[1], (touched.get(chosen[1]) ?? 0) + 1);
      return chosen;
    }
    async function act({ screen, targets }) {
      if (targets.length && random() < (screen === 'theGame' ? 0.3 : 0.7)) {
        const [target, name] = choose(screen, targets);
        lastActions.push(name);
        await tap(target);
        return;
      }
      const [name, action] = pick(habits);
      lastActions.push(`${screen}: ${name}`);
      await action();
    }

    /** Taps on all targets, those in front first, until the screen changes. Returns false if it never changes. */
    async function findWayOut({ screen, targets }) {
      for (const target of targets.reverse()) {
        await tap(target);
        await wait(500);
        if ((await look()).screen !== screen) return true;
      }
      return false;
    }

    async function start() {
      forget();
      await page.goto(game.address);
    }
    /**
     * Loads the page and taps at random for `time` ms. If `battle` is given, the scripted player first plays the battle
     * of this name in `ENDS` (tapsPage.ts).
     */
    return async function live(time, battle) {
      const end = Date.now() + time;
      const before = await page.evaluate(() => globalThis.__slots?.() ?? null);
      await start();
      await page.evaluate((seed) => globalThis.__seed(seed), seed);
      let { screen } = await look();
      let since = Date.now();
      let counted = Date.now();
      let isPlaying = false;
      if (battle) {
        isPlaying = true;
        page
          .evaluate((name) => globalThis.__bring(name), battle)
          .then(
            ({ level, end, seconds }) => say(`level ${level} ${end} after ${seconds} s`),
            (e) => report(`playing: ${e.message}`),
          )
          .finally(() => {
            isPlaying = false;
            since = Date.now();
          });
      }
      let isChecked = !before;
      while (Date.now() < end || isPlaying) {
        const sight = await look();
        if (!isChecked && sight.screen === 'menu') {
          isChecked = true;
          const now = await page.evaluate(() => globalThis.__slots());
          if (JSON.stringify(now) !== JSON.stringify(before))
            await report(`saved ${JSON.stringify(before)}, but found ${JSON.stringify(now)}`);
        }
        if (sight.screen !== screen) {
          ({ screen } = sight);
          since = Date.now();
        }
        if (screen === 'error page') {
          await report('the error page');
          await start();
        }
        const age = Date.now() - counted;
        if (age > 2 * MINUTE || (age > MINUTE && screen === 'menu')) {
          counted = Date.now();
          await count(screen);
        }
        if (isPlaying) {
          await wait(500);
          continue;
        }
        if (Date.now() - since > LONGEST) {
          if (!(await findWayOut(sight))) {
            await report(`no tap leads out of ${screen}`);
            await start();
          }
          since = Date.now();
          continue;
        }
        await act(sight).catch((e) => report(`acting: ${e.message}`));
        await wait(between(0, 300));
      }
    };
  }

  try {
    const devices = new Map();
    for (const { device, share, end } of LIVES) {
      say(`on a ${device}`);
      if (!devices.has(device)) devices.set(device, await openDevice(device));
      await devices.get(device)(share * minutes * MINUTE, end);
    }
  } finally {
    await game.close();
  }
  say(`Seen: ${[...seen].map(([screen, times]) => `${screen} (${times})`).join(', ')}`);
  const missing = SCREENS.filter((screen) => !seen.has(screen));
  if (missing.length) say(`Never seen: ${missing.join(', ')}`);
  for (const [fault, times] of faults) say(`${times} x ${fault}`);
  return !missing.length && !faults.size;
}
