/*
 * Runs the services' screens and animations in a browser page and checks what a player would see:
 * the element on top, box sizes, texts and margins. The tests share one document and the state of
 * the imported modules, so their order matters, and elements or globals that a test changes can
 * reach the next ones. Calls to the portal go to a stub. Fake icons, a fake runtime panel and a
 * clock let the tests choose when something loads, opens or moves.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Clock } from '../../../tools/testing/clock';
import * as adContainer from '../ads/adContainer';
import { getLeaderboard, LeaderboardEntry, setLeaderboard } from '../core/leaderboard';
import * as SdkRoot from '../core/SdkRoot';
import * as Storage from '../core/Storage';
import * as AppearAnimation from './AppearAnimation';
import { LeaderboardPanel } from './LeaderboardPanel';
import * as Preloader from './Preloader';
import { StoreButtonsPanel } from './StoreButtonsPanel';
import { ExitWindow } from './windows';

const portal = { updateScores() {}, inviteFriends() {}, inviteFriend() {}, switchGame() {} };

test('each screen of the services covers the earlier ones, and advertisements cover them all', () => {
  const host = document.body.appendChild(Object.assign(document.createElement('div'), { id: 'host' }));
  // Only the first parent is usable. The unknown id, the plain object and null follow it, so the
  // next check fails if one of them replaces it.
  for (const parent of ['host', 'nobody', {} as HTMLElement, null]) SdkRoot.setParent(parent);
  assert.equal(SdkRoot.root.parentNode, host);
  const addScreen = (): HTMLElement => {
    const screen = document.createElement('div');
    // `elementFromPoint` skips elements whose `pointer-events` is none, a value that is inherited.
    // With `auto`, the screen is found whatever its ancestors set.
    screen.style.cssText = 'width:100%;height:100%;pointer-events:auto';
    SdkRoot.add(screen);
    return screen;
  };
  const top = (): Element | null => document.elementFromPoint(innerWidth / 2, innerHeight / 2);
  const loader = addScreen();
  adContainer.attach();
  const scores = new LeaderboardPanel(portal);
  scores.showLeaderboardForm();
  scores.hide();
  const message = addScreen();
  assert.equal(top(), message);
  message.remove();
  assert.equal(top(), loader);
  loader.remove();
  scores.show();
  assert.ok(top()?.closest('#sdkFBIGLeaderbordParentNode'));
  // The layer was attached before the leaderboard was made, yet must lie above it, so the order of
  // insertion can't decide this.
  adContainer.show();
  assert.equal(top(), adContainer.layer);
  adContainer.hide();
  document.getElementById('sdkFBIGLeaderbordParentNode')?.remove();
});

test('the exit window fits wide, tall and rotated pages', () => {
  const parent = document.body.appendChild(document.createElement('div'));
  SdkRoot.setParent(parent);
  const window = new ExitWindow();
  const size = { innerWidth, innerHeight };
  // Returns left, top, width and height of the panel and its two buttons. `isTurned` swaps the
  // sides of the parent only, not those of the page. Assigning `innerWidth` resizes nothing, so
  // the event is dispatched by hand.
  const boxes = (width: number, height: number, isTurned = false): number[][] => {
    Object.assign(parent.style, { width: `${isTurned ? height : width}px`, height: `${isTurned ? width : height}px` });
    Object.assign(globalThis, { innerWidth: width, innerHeight: height });
    dispatchEvent(new Event('resize'));
    const panel = document.querySelector<HTMLElement>('#screen > div')!;
    const [, , , yes, no] = panel.children as unknown as HTMLElement[];
    return [panel, yes, no].map((box) =>
      ['left', 'top', 'width', 'height'].map((side) => Math.round(Number.parseFloat(Reflect.get(box!.style, side)))),
    );
  };
  window.show();
  // The panel is centred: (1280 - 512) / 2 = 384 and (720 - 320) / 2 = 200. The buttons keep equal
  // margins: 75 on the left, and 512 - 293 - 144 = 75 on the right.
  assert.deepEqual(boxes(1280, 720), [
    [384, 200, 512, 320],
    [75, 192, 144, 58],
    [293, 192, 144, 58],
  ]);
  assert.deepEqual(boxes(720, 1280)[0], [184, 464, 352, 352]);
  assert.deepEqual(boxes(720, 1280)[2]?.[1], 256);
  // The page is 720 x 1280, but the parent is 1280 x 720. The result equals the first one, so the
  // parent's sides count.
  assert.deepEqual(boxes(720, 1280, true)[0], [384, 200, 512, 320]);
  window.close();
  assert.equal(document.getElementById('screen'), null);
  Object.assign(globalThis, size);
});

test('the leaderboard shows the player’s better score, but doesn’t store it', async () => {
  Reflect.deleteProperty(Element.prototype, 'replaceChildren'); // as in old web views
  const photo = 'http://127.0.0.1:9/photo.png';
  const entries = [10, 30, 20].map(
    (score, i) => new LeaderboardEntry(i + 1, score, { id: i ? `p${i}` : 'default', name: `<b>${i}</b>`, photo }),
  );
  // Has the highest score but no name. The rows expected below leave it out.
  const unknown = new LeaderboardEntry(4, 99, { id: 'x', name: '', photo });
  assert.deepEqual(getLeaderboard(), []);
  setLeaderboard([...entries, unknown]);
  Storage.setPlayerId('default');
  // `panel` is used in its own initializer. This works only if `updateScores` is called after the
  // constructor has returned; before that, reading `panel` throws.
  const panel = new LeaderboardPanel({ ...portal, updateScores: () => panel.fillLeaderboard(25) });
  const nextRound = panel.show();
  const rows = [...document.querySelectorAll('.sdkRow')] as HTMLElement[];
  // The player's 25 replaces the stored 10, which gives 30, 25, 20. Places are counted anew: the
  // entry made with place 2 comes first. The tags show up as text, so names aren't parsed as HTML.
  assert.deepEqual(
    rows.map(({ textContent }) => textContent),
    ['<b>1</b>\n30 Points1', '<b>0</b>\n25 Points2', '<b>2</b>\n20 Points3'],
  );
  assert.deepEqual(
    getLeaderboard(2).map(({ score }) => score),
    [10, 30],
  );
  panel.showLeaderboardForm(); // the game opens the panel while it is shown already
  document.getElementById('sdkFBIGPlay')?.click();
  await nextRound;
  // With this option, `visibility: hidden` counts as invisible, too. A missing element gives
  // undefined and fails the check.
  assert.equal(document.getElementById('sdkFBIGLeaderboard')?.checkVisibility({ visibilityProperty: true }), false);
});

test('if the leaderboard opens twice, icons of other games that load late don’t add up', () => {
  const games = [1, 2, 3, 4].map((i) => ({ link: `http://127.0.0.1:9/${i}`, image: `http://127.0.0.1:9/${i}.png` }));
  const icons: HTMLImageElement[] = [];
  const { Image } = globalThis;
  // An arrow function can't be called with `new`. As this function returns an object, `new
  // Image()` yields that element.
  globalThis.Image = function makeIcon() {
    const icon = document.createElement('img');
    icons.push(icon);
    return icon;
  } as unknown as typeof Image;
  document.getElementById('sdkFBIGLeaderbordParentNode')?.remove();
  const panel = new LeaderboardPanel(portal);
  panel.games = games;
  panel.showLeaderboardForm();
  panel.showLeaderboardForm();
  globalThis.Image = Image;
  // Two openings with 4 games make 8 icons. All of them load after the second opening, but only 4
  // may end up in the panel.
  for (const icon of icons) icon.onload?.(new Event('load'));
  assert.deepEqual([icons.length, document.querySelectorAll('#cross-promo img').length], [8, 4]);
});

test('the strip with store links opens by its tab, and stays closed while it is disabled', () => {
  const panel = StoreButtonsPanel.getInstance();
  const store = { image: 'http://127.0.0.1:9/badge.png', url: 'http://127.0.0.1:9/' };
  let openRuntimePanel = (): void => {};
  // Keeps the listener so that the test can fire the event itself. If none were registered, the
  // empty function would stay, and the third step below would find the strip still open.
  const on = (_event: string, listener: () => void): void => {
    openRuntimePanel = listener;
  };
  Object.assign(globalThis, { innerWidth: 1280, innerHeight: 720, asc: { panel: { ASCPanel: { instance: { on } } } } });
  panel.configure({ name: 'Skarnhold', icon: store.image, stores: [store, store] });
  const strip = document.getElementById('btn_panel')!;
  const tab = document.getElementById('drop_btn')!;
  const top = (): string => strip.style.marginTop;
  const { width, height } = strip.style;
  assert.deepEqual([width, height, top()], ['703px', '163px', '-169px']);
  const clock = new Clock();
  /** Returns the strip's top margin `ms` after an action. */
  const after = (act: () => void, ms: number): string => {
    act();
    clock.pass(ms);
    return top();
  };
  const press = (): void => tab.click();
  // Each step starts from the state that the one before left. The second press comes 100 ms into
  // the opening and doesn't reverse it: the strip is open 500 ms later.
  assert.deepEqual(
    [
      after(press, 100), // the tab rises first
      after(press, 500),
      after(openRuntimePanel, 600),
      after(() => panel.show(), 600),
      after(() => panel.disable(), 600),
      after(press, 600),
    ],
    ['-169px', '0px', '-169px', '0px', '-169px', '-169px'],
  );
});

test('without a call of `animateTo`, the game appears without an animation', async () => {
  // No test above calls `animateTo`. Keep this one before the two below, which do, because they
  // share the module.
  Preloader.start();
  // the on-screen gamepad calls this even if the game wants no animation
  AppearAnimation.updateAnimationRect({ x: 0, y: 0, width: 320, height: 480 });
  await AppearAnimation.start();
  assert.equal(document.getElementById('sdk_loader_div')?.style.opacity, '');
  Preloader.remove();
});

test('a second call of `start` waits for the running animation', async () => {
  AppearAnimation.animateTo({ x: 0, y: 0, width: 320, height: 480 }, null);
  await Promise.all([AppearAnimation.start(), AppearAnimation.start()]);
});

test('an error in the callback is logged once, and the animation continues to its end', async () => {
  const steps: unknown[][] = [];
  const lines: unknown[] = [];
  const { log } = console;
  console.log = (line) => lines.push(line);
  AppearAnimation.animateTo({ x: 0, y: 0, width: 320, height: 480 }, (...step: unknown[]) => {
    steps.push(step);
    throw new Error('no room');
  });
  await AppearAnimation.start();
  console.log = log;
  // `steps.length` is read before `pop` removes the last step. The callback throws at every step,
  // but only one line may be logged.
  assert.deepEqual([steps.length > 2, steps.pop(), lines.length], [true, [1, true], 1]);
});
