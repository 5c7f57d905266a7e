// A random player without a screen: hours of taps in seconds. campaign.mjs explains the arguments.
import { Battle } from '../../src/game/battlefield/battleState';
import { unlockLevel } from '../../src/game/campaign/savedRecord';
import { Controller } from '../../src/game/game/Controller';
import { Config } from '../../src/game/general/Config';
import { Chance, chance } from '../../src/game/general/chance';
import { Key } from '../../src/game/general/Key';
import type { InteractiveObject } from '../../src/playerglobal/display/InteractiveObject';
import { MouseEvent } from '../../src/playerglobal/flash';
import { current } from '../../src/playerglobal/native/now';
import { FRAME_RATE } from './hands';
import { startHeadless } from './headless';
import { nameOf, screenOf, touchables } from './sight';

/** A screen that lasts for this number of frames is reported as a dead end. */
const LONGEST = 5 * 60 * FRAME_RATE;
/** A battle that still exists after this number of actions on other screens is reported as a fault. */
const SOON = 12;
const KEYS = [Key.A, Key.D, Key.W, Key.G, Key.T, Key.P, Key.EQUAL, Key.SPACE];
const [taps = 20_000, seed = 1] = process.argv.slice(2).map(Number);

/**
 * Keeps the real output function, because `console.log` is replaced below by one that only
 * collects errors.
 */
const say = console.log.bind(console);
const faults = new Map<string, number>();
const lastActions: string[] = [];
/**
 * Counts a fault by its text. Only the first occurrence is printed, with the last twelve actions
 * that led to it; repeats show up in the totals at the end.
 */
function report(fault: string): void {
  const times = faults.get(fault) ?? 0;
  faults.set(fault, times + 1);
  if (!times) say(`${fault}\n  after ${lastActions.slice(-12).join(', ')}`);
}
console.log = (...values: unknown[]): void => {
  const text = values.join(' ');
  if (/error/i.test(text)) report(text);
};
console.error = console.warn = console.info = console.log;

const element = { style: {}, click() {}, remove() {}, addEventListener() {} };
Object.assign(globalThis, { document: { createElement: () => element, body: { append() {} } } });

chance.seed(seed);
/**
 * The player draws from a generator of its own, so its choices don't use up numbers from the
 * game's `chance`.
 */
const dice = new Chance(seed);
const pick = <T>(list: readonly T[]): T => list[dice.below(list.length)] as T;
const hands = await startHeadless();
const root = hands.root();
const stage = current.stage as unknown as InteractiveObject;

/**
 * Sends the events straight to the topmost object found at the point, or to the stage if there is
 * none. The target is looked up once, so the release and the click reach it even if the screen
 * changes in between.
 */
async function tap(x: number, y: number): Promise<void> {
  hands.point(x, y);
  const target = (stage.__internal.__findTarget(x, y)?.__external ?? stage) as InteractiveObject;
  lastActions.push(`${screenOf(root)}: ${nameOf(target)}`);
  const send = (kind: string) => target.dispatchEvent(new MouseEvent(kind, true, false, target.mouseX, target.mouseY));
  send(MouseEvent.MOUSE_OVER);
  send(MouseEvent.MOUSE_DOWN);
  await hands.frames(1 + dice.below(2));
  for (const kind of [MouseEvent.MOUSE_UP, MouseEvent.CLICK, MouseEvent.MOUSE_OUT]) send(kind);
}
/**
 * Each test draws a new number, so the shares apply to what is left: 3% are interruptions, 10% of
 * the other 97% are keys, 20% of the remaining 87.3% are taps anywhere, and about 70% aim at a
 * touchable object.
 */
async function act(): Promise<void> {
  if (dice.random() < 0.03) {
    lastActions.push('is called away');
    Controller.focusLost(); // the game services may call this at any time
  } else if (dice.random() < 0.1) {
    const key = pick(KEYS);
    lastActions.push(`key ${key}`);
    hands.key(key, true);
    await hands.frames(1 + dice.below(2 * FRAME_RATE));
    hands.key(key, false);
  } else if (dice.random() < 0.2) await tap(dice.below(640), dice.below(480));
  else {
    // The larger of two draws favours the end of the list: of 4 objects, the last is picked in 7
    // of 16 cases, the first in 1 of 16.
    const targets = touchables(root);
    // prefers objects that are on top
    const target = targets[Math.max(dice.below(targets.length), dice.below(targets.length))];
    if (!target) return;
    const { x, y, width, height } = target.getBounds(stage);
    await tap(x + width / 2, y + height / 2);
  }
}

const seen = new Map<string, number>();
let screen = '';
let since = 0;
let left = 0;
for (let i = 0; i < taps; i++) {
  await act();
  await hands.frames(pick([1, 2, 4, 8, 12, FRAME_RATE]));
  const now = screenOf(root);
  seen.set(now, (seen.get(now) ?? 0) + 1);
  if (now !== screen) {
    screen = now;
    since = current.frame;
  } else if (current.frame - since > LONGEST) {
    // Starting the count again means that a lasting dead end is reported once per `LONGEST`
    // frames, not after every action.
    report(`Nothing leads out of ${screen}`);
    since = current.frame;
  }
  left = root.currentLabel !== 'theGame' && Battle.world ? left + 1 : 0;
  // Tests for equality, so that each unbroken stretch is reported once.
  if (left === SOON) report(`A battle goes on behind ${screen}`);
  if (root.currentLabel === 'levelSelect') unlockLevel(1 + dice.below(Config.NUMBEROFLEVELS));
}
say([...seen].map(([name, times]) => `${name} (${times})`).join(', '));
for (const [fault, times] of faults) say(`${times} x ${fault}`);
process.exit(faults.size ? 1 : 0);
