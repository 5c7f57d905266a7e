// A random player in the real game. For some minutes, it taps through all screens, mostly on buttons.
// Reports which screens it saw, errors, screens without a way out and, every minute, the resources that the page uses.
import fs from 'node:fs';
import path from 'node:path';
import { openBrowser } from './browser.mjs';
import { Counter } from './counts.mjs';
import { dice, RandomHands, wait } from './RandomHands.mjs';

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
const FOLDER = path.resolve('.cache/campaign/taps');

const start = Date.now();
const say = (text) => console.log(`${new Date(Date.now() - start).toISOString().slice(11, 19)} ${text}`);
/** How often each screen was seen, each target was touched, and each fault occurred. */
const [seen, touched, faults] = [new Map(), new Map(), new Map()];
const add = (counts, key) => counts.set(key, (counts.get(key) ?? 0) + 1);

/** Plays the game on one device, whose saved data it keeps. */
class RandomPlayer {
  /** The player's last actions, to find the cause of a fault. */
  #lastActions = [];
  #screen = '';
  /** The time at which the current screen appeared. */
  #since = 0;
  /** The time at which the page's resources were last counted. */
  #counted = 0;
  /** The saved campaigns when the page was left. They are compared with those that the menu finds, and are null then. */
  #saved = null;

  constructor({ page, cdp }, isPhone, browserCdp, address) {
    this.page = page;
    this.address = address;
    this.hands = new RandomHands(page, cdp, isPhone);
    this.counter = new Counter(page, cdp, browserCdp);
    this.actions = [...this.hands.actions, ['turns', () => this.#turn()]];
    page.on('pageerror', (e) => this.#report(`error: ${e.stack}`));
    page.on('crash', () => this.#report('the page crashed'));
    page.on('console', (message) => {
      const text = message.text();
      if (message.type() === 'error' || text.includes('color: red')) this.#report(`console: ${text}`);
    });
    page.on('dialog', (dialog) => dialog.dismiss());
    page.on('popup', (popup) => popup.close());
    const savedFile = `${FOLDER}/saved`;
    page.on('download', (download) => download.saveAs(savedFile));
    page.on('filechooser', (chooser) => {
      if (fs.existsSync(savedFile) && dice.random() < 0.7) chooser.setFiles(savedFile).catch(() => {});
    });
  }

  /**
   * Loads the page and plays for `time` ms. If `battle` is given, the scripted player first plays the battle of this name
   * in `ENDS` (tapsPage.ts).
   */
  async play(time, battle) {
    const end = Date.now() + time;
    await this.#load();
    if (battle) await this.#playBattle(battle);
    while (Date.now() < end) {
      const sight = await this.#look();
      if (Date.now() - this.#since > LONGEST) await this.#findWayOut(sight);
      else await this.#act(sight).catch((e) => this.#report(`acting: ${e.message}`));
      await wait(dice.between(0, 300));
    }
  }
  async #load() {
    this.#saved = await this.page.evaluate(() => globalThis.__slots?.() ?? null);
    await this.page.goto(this.address);
    await this.page.evaluate((seed) => globalThis.__seed(seed), dice.state);
    this.#since = this.#counted = Date.now();
  }
  async #playBattle(name) {
    let isOver = false;
    this.page
      .evaluate((battle) => globalThis.__bring(battle), name)
      .then(
        ({ level, end, seconds }) => say(`level ${level} ${end} after ${seconds} s`),
        (e) => this.#report(`playing: ${e.message}`),
      )
      .finally(() => {
        isOver = true;
      });
    while (!isOver) {
      await this.#look();
      await wait(500);
    }
    this.#since = Date.now();
  }

  /** Returns the current screen and its targets, and checks the state of the game. */
  async #look() {
    const sight = await this.page.evaluate(() => globalThis.__look?.() ?? { screen: 'start', targets: [] });
    const { screen } = sight;
    if (!seen.has(screen)) await this.page.screenshot({ path: `${FOLDER}/${screen.replace(/\W+/g, '-')}.png` });
    add(seen, screen);
    if (screen !== this.#screen) this.#since = Date.now();
    this.#screen = screen;
    if (screen === 'menu' && this.#saved) await this.#checkSaved();
    if (screen === 'error page') {
      await this.#report('the error page');
      await this.#load();
    }
    const age = Date.now() - this.#counted;
    if (age > 2 * MINUTE || (age > MINUTE && screen === 'menu')) {
      say(await this.counter.count(screen));
      this.#counted = Date.now();
    }
    return sight;
  }
  async #checkSaved() {
    const [before, now] = [this.#saved, await this.page.evaluate(() => globalThis.__slots())].map((o) =>
      JSON.stringify(o),
    );
    this.#saved = null;
    if (now !== before) await this.#report(`saved ${before}, but found ${now}`);
  }
  async #report(fault) {
    add(faults, fault);
    if (faults.get(fault) > 1) return;
    const picture = `${FOLDER}/fault-${faults.size}.png`;
    say(`FAULT ${fault}\n  after ${this.#lastActions.slice(-12).join(', ')}\n  ${picture}`);
    await this.page.screenshot({ path: picture }).catch(() => {});
  }

  async #act({ screen, targets }) {
    if (targets.length && dice.random() < (screen === 'theGame' ? 0.3 : 0.7)) {
      await this.hands.tap(this.#choose(screen, targets));
      return;
    }
    const [name, action] = dice.pick(this.actions);
    this.#lastActions.push(`${screen}: ${name}`);
    await action();
  }
  /** Selects the least touched one of a few random targets. Targets on top are preferred. */
  #choose(screen, targets) {
    const keyOf = ({ name }) => `${screen}: ${name}`;
    const few = Array.from(
      { length: 4 },
      () => targets[Math.floor(Math.max(dice.random(), dice.random()) * targets.length)],
    );
    const [chosen] = few.sort((a, b) => (touched.get(keyOf(a)) ?? 0) - (touched.get(keyOf(b)) ?? 0));
    add(touched, keyOf(chosen));
    this.#lastActions.push(keyOf(chosen));
    return chosen;
  }
  /** Turns the screen, and turns it back after a few actions. */
  async #turn() {
    const { width, height } = this.page.viewportSize();
    await this.page.setViewportSize({ width: height, height: width });
    for (let i = 0; i < 5; i++) await this.#act(await this.#look());
    await this.page.setViewportSize({ width, height });
  }
  /** Taps on all targets, those in front first, until the screen changes. If it never changes, reports a dead end. */
  async #findWayOut({ screen, targets }) {
    for (const target of targets.reverse()) {
      await this.hands.tap(target);
      await wait(500);
      if ((await this.#look()).screen !== screen) return;
    }
    await this.#report(`no tap leads out of ${screen}`);
    await this.#load();
  }
}

/** Plays for some minutes and prints what happens. Returns true if there are no faults and no screen is missing. */
export async function tapAround(minutes = 3, seed = 1) {
  fs.rmSync(FOLDER, { recursive: true, force: true });
  fs.mkdirSync(FOLDER, { recursive: true });
  dice.state = seed;
  const game = await openBrowser('tools/campaign/tapsPage.ts', ['--js-flags=--expose-gc']);
  try {
    const browserCdp = await game.browser.newBrowserCDPSession();
    const players = new Map();
    for (const { device, share, end } of LIVES) {
      say(`on a ${device}`);
      if (!players.has(device)) {
        const page = await game.openPage(device);
        players.set(device, new RandomPlayer(page, device === 'phone', browserCdp, game.address));
      }
      await players.get(device).play(share * minutes * MINUTE, end);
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
