/*
 * Builds a list of one group label and three options, shows it in an iframe of the test page, and
 * checks its position, its class names and the reported click. The object given to `back` supplies
 * the loader and the `native…` methods, and the last two of these write to `said`, so the order of
 * the reports can be checked too. The rows are added before `show`, and the document is read only
 * after the frame's "complete" event, because it doesn't exist earlier.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { define } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import type { HTMLLoader } from './HTMLLoader';
import { HTMLPopupWindow } from './HTMLPopupWindow';

/** Shows the list in an iframe, instead of the browser engine that an `HTMLLoader` needs. */
class Frame extends EventDispatcher {
  readonly element = document.createElement('iframe');
  /**
   * The asserted position depends on this size: half of 500 is the expected centre of 250.
   */
  readonly stage = { stageWidth: 300, stageHeight: 500, addEventListener() {}, removeEventListener() {} };
  get window(): Window | null {
    return this.element.contentWindow;
  }
  set width(value: number) {
    this.element.width = String(value);
  }
  set height(value: number) {
    this.element.height = String(value);
  }
  loadString(content: string): void {
    this.element.srcdoc = content;
    // Set before the element is attached, because an iframe starts to load only once it is in the
    // document.
    this.element.onload = () => this.dispatchEvent(new Event('complete'));
    document.body.append(this.element);
  }
  static {
    define(this, 'HTMLPopupWindow.test::Frame');
  }
}

test('a list of options opens in the middle of the stage and reports the clicked option', async () => {
  const frame = new Frame();
  const said: unknown[] = [];
  const owner = { stage: frame.stage } as unknown as HTMLLoader;
  const popup = back(
    new HTMLPopupWindow(
      owner,
      () => popup.close(),
      () => {},
      20,
    ),
    {
      createHTMLLoader: () => frame,
      nativeShowPopupControl() {},
      nativeUpdatePopupControlMatrix() {},
      nativeHidePopupControl: () => frame.element.remove(),
      nativeOnPopupClosed: () => said.push('closed'),
      nativeOnItemClicked: (index: number) => said.push(index),
    },
  );
  // The label looks like a tag, so finding the same text in the first row proves that it was shown
  // as text and not parsed as markup.
  popup.addGroupLabel('<b>', 0, false);
  popup.addOption('', 0, false, false, true);
  popup.addOption('one', 1, true, false, true);
  popup.addOption('two', 2, false, true, false);
  const isComplete = new Promise<void>((resolve) => frame.addEventListener('complete', () => resolve()));
  popup.show(0, 0, 100);
  await isComplete;

  const { body } = frame.window!.document;
  const list = body.firstElementChild as HTMLElement;
  const rows = [...list.children] as HTMLElement[];
  assert.deepEqual([rows.length, rows[0]?.textContent], [4, '<b>']);
  const { top, bottom, width } = list.getBoundingClientRect();
  // The width is that of the stage, 300, and not the 100 passed to `show`.
  assert.deepEqual([(top + bottom) / 2, width, body.style.background], [250, 300, 'rgba(0, 0, 0, 0.3)']);
  const classes = () => rows.slice(1).map((row) => row.className);
  assert.deepEqual(classes(), ['GroupPopupItem', 'SelectedGroupPopupItem', 'DisabledPopupItem']);
  popup.updateSelectedItem(2);
  // Selecting option 0 takes the selection from the others, while option 2 keeps its disabled
  // class even though it was selected just before.
  popup.updateSelectedItem(0);
  assert.deepEqual(classes(), ['SelectedGroupPopupItem', 'GroupPopupItem', 'DisabledPopupItem']);
  // Row 0 is the label, so row 2 holds option 1.
  rows[2]?.click();
  assert.deepEqual(said, [1, 'closed']);
});
