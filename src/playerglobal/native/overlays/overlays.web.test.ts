/*
 * Tests the context menu, the panel and the statistics on one shared stage, with mouse and key
 * input sent through the browser rather than by calling handlers. Lists such as `told` and
 * `pressed` record which events arrived, and the assertions compare their whole content. The
 * stage, the mute setting and `pressed` outlive a single test, so the tests depend on their order
 * and clean up after themselves.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cdp } from '../../../../tools/testing/driver';
import { box, pageFrames, showStage } from '../../../../tools/testing/stage';
import { clock } from '../../../kernel/asc';
import { startLocalStorage } from '../../../kernel/storage';
import type { Sprite } from '../../display/Sprite';
import { ContextMenuEvent, KeyboardEvent, MouseEvent } from '../../events/inputEvents';
import { SoundMixer } from '../../media/SoundMixer';
import { Capabilities } from '../../system/Capabilities';
import { ContextMenu, ContextMenuItem } from '../../ui/ContextMenu';
import { ASCPanel } from './ASCPanel';
import { ASCStats } from './ASCStats';
import { MenuOverlay } from './MenuOverlay';

type Button = 'left' | 'right';
async function click(x: number, y: number, button: Button = 'left'): Promise<void> {
  // A bit mask of the buttons held down: 1 is the left one and 2 the right one. On release it is
  // 0.
  const buttons = button === 'left' ? 1 : 2;
  await cdp('Input.dispatchMouseEvent', { type: 'mousePressed', x, y, button, buttons, clickCount: 1 });
  await cdp('Input.dispatchMouseEvent', { type: 'mouseReleased', x, y, button, buttons: 0, clickCount: 1 });
}
const centreOf = (element: Element): [x: number, y: number] => {
  const { left, top, width, height } = element.getBoundingClientRect();
  return [left + width / 2, top + height / 2];
};
const labelled = (label: string): HTMLElement => document.querySelector<HTMLElement>(`[aria-label="${label}"]`)!;
await startLocalStorage();
const stage = await showStage({
  panel: new ASCPanel({ align: 'right', buttons: ['sound'], config: { time: { panelShow: 0, buttonsShow: 0 } } }),
});
/**
 * Collects the input that gets through to the stage, for both the menu test and the panel test.
 */
const pressed: string[] = [];
stage.addEventListener(MouseEvent.MOUSE_DOWN, () => pressed.push('stage'));

test('the context menu shows the items of the object under the pointer, and no clicks reach the stage', async () => {
  const menu = new ContextMenu();
  const told: string[] = [];
  // The second item has a separator before it, and the third is disabled. The caption "<b>" shows
  // whether captions are inserted as text or parsed as HTML.
  menu.customItems = ['Build\tB', '<b>', 'Never'].map((caption, i) => new ContextMenuItem(caption, i === 1, i < 2));
  for (const item of menu.customItems)
    item.addEventListener(ContextMenuEvent.MENU_ITEM_SELECT, () => told.push(item.caption!));
  menu.addEventListener(ContextMenuEvent.MENU_SELECT, () => told.push('open'));
  const field = stage.addChild(box('field', 0, 0, 2000)) as Sprite;
  field.contextMenu = menu;

  /** Opens the menu with a right click. The browser reports "contextmenu" some time after the click. */
  const open = async (x: number, y: number): Promise<void> => {
    // Read before the click, because opening adds "open" to the list and the loop waits for the
    // list to grow.
    const { length } = told;
    await click(x, y, 'right');
    while (told.length === length) await pageFrames(1);
  };
  await open(innerWidth - 2, innerHeight - 2);
  const menuBox = () => document.querySelector('[role=menu]')!;
  const items = () => Array.from(document.querySelectorAll('[role=menuitem]'));
  assert.deepEqual([told, menu.clone().customItems], [['open'], menu.customItems]);
  await open(innerWidth - 2, innerHeight - 2); // opened again, because creating the clone has closed the menu
  const { right, bottom } = menuBox().getBoundingClientRect();
  // The click is 2 pixels from the corner, where the menu doesn't fit, so it is moved back until
  // 12 pixels remain at the right and the bottom. The tolerance allows for fractions of a pixel.
  assert.ok(Math.abs(right - innerWidth + 12) < 1 && Math.abs(bottom - innerHeight + 12) < 1);
  assert.equal(items()[1]?.textContent, '<b>');
  // The third item is disabled: clicking it selects nothing, and because the release is inside the
  // menu, that doesn't close it either.
  await click(...centreOf(items()[2]!));
  assert.ok(ContextMenu.isOpened);
  await click(...centreOf(items()[1]!));
  assert.deepEqual([told, ContextMenu.isOpened], [['open', 'open', '<b>'], false]);

  await open(40, 40);
  // Opening focuses the first enabled item, so Enter selects it without any arrow key. The event's
  // item still has its full caption, including the tab.
  await cdp('Input.dispatchKeyEvent', { type: 'keyDown', key: 'Enter', code: 'Enter', text: '\r' });
  assert.equal(told.at(-1), 'Build\tB');
  await open(40, 40);
  // So far there were right clicks on the field and left clicks inside the menu, and none of them
  // may count as a press on the stage.
  assert.deepEqual(pressed, []);
  await click(400, 300);
  assert.ok(!ContextMenu.isOpened);
  await open(40, 40);
  menu.customItems = [];
  // Clicks directly instead of calling `open`, which would wait for another entry in `told`.
  await click(400, 300, 'right');
  while (ContextMenu.isOpened) await pageFrames(1); // a menu without items doesn't open
  field.contextMenu = null;
  // Drops the presses made outside the menu, since the next test compares the complete list.
  pressed.length = 0;
});

test('the panel mutes the sound, and does so again at the next start', async () => {
  const panel = ASCPanel.instance!;
  const told: string[] = [];
  for (const name of ['open', 'close', 'click'] as const) panel.on(name, () => told.push(name));
  const mute = labelled('Mute');
  await click(...centreOf(labelled('Settings')));
  await new Promise((done) => setTimeout(done)); // lets the panel's timer run first: until then, it ignores clicks
  await click(...centreOf(mute));
  assert.deepEqual([SoundMixer.__muted, mute.getAttribute('aria-pressed'), panel.showed], [true, 'true', true]);
  stage.addEventListener(KeyboardEvent.KEY_DOWN, () => pressed.push('key'));
  const space = { key: ' ', code: 'Space', windowsVirtualKeyCode: 32 };
  await cdp('Input.dispatchKeyEvent', { type: 'keyDown', text: ' ', ...space });
  await cdp('Input.dispatchKeyEvent', { type: 'keyUp', ...space });
  // `splice(0)` returns the entries and empties the list at once, so the last assertion of this
  // test starts from nothing. Had the mute button kept the focus, the space bar would have pressed
  // it and turned the sound on again.
  assert.deepEqual(
    [pressed.splice(0), SoundMixer.__muted],
    [['key'], true],
    'the game gets the keys, not the button that was clicked',
  );
  // Unmutes the mixer directly, which leaves the panel's saved state at 1. The new panel has to
  // mute the sound from that state.
  SoundMixer.__setMute(false);
  assert.equal(panel.getSavedState('sound'), 1);
  new ASCPanel({ buttons: ['none', 'sound'] });
  assert.ok(SoundMixer.__muted);
  // A click beside the panel closes it and also reaches the stage.
  await click(300, 300);
  assert.deepEqual([told, pressed], [['open', 'click', 'close'], ['stage']]);
  // The mixer is shared, so the mute must not last beyond this test.
  SoundMixer.__setMute(false);
});

test('the statistics show frame rates and the times of the last frame', () => {
  let now = 10_000;
  const { now: realNow } = clock;
  // With a clock that moves only when `now` is changed, the frame rates come out the same on every
  // run.
  clock.now = () => now;
  try {
    const stats = new ASCStats({ align: 'right' });
    stats.setViewport(10, 0, 960, 200);
    stats.setFrameRate(24);
    now += 3000;
    stats.draw(7, 2, 1);
    for (let i = 0; i < 30; i++) stats.frame(2, 20, 10, 30);
    const texts = Array.from(stats.body.querySelectorAll('span'), (cell) => cell.textContent);
    // The arguments of `draw` appear as "7" and, on two lines of one cell, "2" and "1". The last
    // three cells are the last three arguments of `frame`.
    assert.deepEqual(texts, ['', '24', '0', '0', '7', '2\n1', '', '42', '60', '20', '10', '30']);
    // Aligned to the right, the overlay starts at the right edge, 10 + 960 = 970, and is mirrored
    // by the negative horizontal scale. The factor 0.5 is 960 / 1920.
    assert.equal(stats.body.style.transform, 'translate(970px, 0px) scale(-0.5, 0.5)');
  } finally {
    // Restored even if an assertion fails, because other code uses the same clock.
    clock.now = realNow;
  }
});

test('the context menu has items for the debug views', () => {
  const items: ContextMenuItem[] = [];
  // The items are appended to the array that is passed in, so they can be checked without opening
  // a menu.
  new ContextMenu().__renderDebugItems(items);
  assert.equal(items.length, 9);
  assert.deepEqual([items[0]?.caption, items[0]?.enabled], ['Show  fps monitor.', false]);
  assert.equal(new MenuOverlay().opened, false);
  assert.equal(Capabilities.isDebugger, false);
});
