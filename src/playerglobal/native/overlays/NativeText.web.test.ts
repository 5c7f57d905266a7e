/*
 * Checks in a real browser page how the HTML text elements limit typed text and how they place,
 * scale and scroll their content.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { cdp } from '../../../../tools/testing/driver';
import { NativeInput } from './NativeInput';
import { NativeText } from './NativeText';

/**
 * Inserts text through the browser, so that "input" events are dispatched, which setting the value
 * from a script doesn't do.
 */
const type = (text: string) => cdp('Input.insertText', { text });

test('typed text is limited in length and to the allowed characters', async () => {
  const input = new NativeInput();
  document.body.appendChild(input.body);
  const seen: string[] = [];
  input.setChangeHandler(() => seen.push(input.getText()));
  input.setTransform(0, 0, 0, 0, 50, 50); // even an element without size can have the focus
  input.setFocus(true);
  assert.ok(input.isFocused());
  input.setText('12345');
  input.setMaxChars(3);
  assert.equal(input.getText(), '123');
  input.setText(null);
  input.setRestrict('A-Z^Q');
  await type('aQA^BCD');
  // The restriction drops "a", "Q" and "^", which leaves "ABCD", and the limit cuts that to three.
  // The handler sees the result because it is called after the text has been limited.
  assert.deepEqual(seen, ['ABC']);
  input.setSelection(1, 2);
  assert.deepEqual([input.getSelectionBegin(), input.getSelectionEnd()], [1, 2]);
  input.setSelectable(false);
  await type('X');
  assert.equal(input.getText(), 'ABC');
  input.body.remove();
});

test('text is moved and scaled, scrolls by lines, and may contain angle brackets', () => {
  const text = new NativeText();
  document.body.appendChild(text.body);
  const element = text.body.firstElementChild as HTMLElement;
  text.setMultiline(true);
  text.setTextFormat('Times', 20, 0xff0102, true, false, false, 'right', 4, 0, 0, 3);
  text.setSize(200, 60);
  text.setTransform(2, 0, 0, 2, 30, 40);
  text.setText('<b>1</b>\r\n2\n3\n4\n5\n6');
  assert.equal(element.textContent?.startsWith('<b>1</b>'), true);
  // A line is ceil(1.185 × 20) + 3 = 27 high, so six take 162. Leaving scroll bars aside, 102 of
  // that don't fit into 60, and 102 / 27 rounded up, plus 1, is 5.
  assert.deepEqual([text.getScrollV(), text.getMaxScrollV()], [1, 5]);
  text.setScrollV(3);
  assert.equal(text.getScrollV(), 3);
  const { x, y, width } = element.getBoundingClientRect();
  const ratio = devicePixelRatio;
  // The space for scroll bars is scaled by 2 as well, so it is subtracted twice from the width.
  // The position needs no such correction, because `setTransform` has already made it.
  assert.deepEqual([x, y, width - 2 * text.SCROLL_SHIFT], [30 / ratio, 40 / ratio, 400 / ratio]);
  assert.equal(getComputedStyle(element).color, 'rgb(255, 1, 2)');
  text.body.remove();
});
