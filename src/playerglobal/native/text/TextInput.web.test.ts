/*
 * Drives a text field in a real browser page with mouse, key and input-method commands of the
 * DevTools protocol, then compares its text, caret, selection, scrolling and dispatched events
 * with the expected ones. The tests run one after another on a shared stage with a button that can
 * take the focus, while the field is replaced before each test. Listeners append to a shared list
 * of events, which has to be emptied before a check that covers a single step. The clipboard is
 * shared too, and keeps its content from one step to the next.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import barlow from '@expo-google-fonts/barlow/500Medium/Barlow_500Medium.ttf';
import { cdp, colorAt } from '../../../../tools/testing/driver';
import { box, pageFrames, showStage, stageFrames } from '../../../../tools/testing/stage';
import { clipboard } from '../../../kernel/clipboard';
import { Event } from '../../events/Event';
import type { TextEvent } from '../../events/inputEvents';
import { TextField } from '../../text/TextField';
import { TextFormat } from '../../text/TextFormat';
import { Mouse } from '../../ui/Mouse';
import { startCodec } from '../codec/startCodec';
import { addFont } from './loadFonts';
import './NativeKeyboard';

await startCodec();
addFont('device|regular::Segoe UI Regular', barlow);
clipboard.start();
const stage = await showStage();
// Without scaling and with the stage at the top left, stage coordinates equal page coordinates.
// The field stays at the origin, so its own coordinates can be passed to the mouse as they are.
stage.scaleMode = 'noScale';
stage.align = 'TL';
/**
 * Stands to the right of the field, which is 200 wide, so a click at x = 310 takes the focus from
 * the field.
 */
const button = box('button', 300, 0);
stage.addChild(button);

let field: TextField;
const heard: string[] = [];
beforeEach(async () => {
  if (field) stage.removeChild(field);
  field = new TextField();
  field.defaultTextFormat = new TextFormat(null, 20);
  field.type = 'input';
  field.width = 200;
  stage.addChild(field);
  // An event without text is recorded by its type alone, for example "change", and one with text
  // as "textInput W".
  for (const type of ['textInput', 'change', 'keyDown'])
    field.addEventListener(type, (e: Event) => heard.push([type, (e as TextEvent).text].filter(Boolean).join(' ')));
  // Gives the field the focus, so that the keys reach it. What is heard until then isn't part of
  // the test.
  await click(5, 10);
  heard.length = 0;
});

/**
 * The left button counts as held during movements as well, so a "mouseMoved" between press and
 * release drags.
 */
const mouse = (type: string, x: number, y: number) =>
  cdp('Input.dispatchMouseEvent', { type, x, y, button: 'left', buttons: 1, clickCount: 1 });
async function click(x: number, y: number): Promise<void> {
  await Promise.all([mouse('mousePressed', x, y), mouse('mouseReleased', x, y)]);
}
/** For each special key, its code and the text that it types. */
const KEYS: Record<string, [code: number, text?: string]> = {
  Enter: [13, '\r'],
  Backspace: [8],
  Delete: [46],
  ArrowLeft: [37],
  ArrowRight: [39],
  Home: [36],
  End: [35],
};
/**
 * Modifiers are bits of one number in the protocol, which is why `press` tests them with `&`.
 */
const SHIFT = 8;
const CONTROL = 2;
/**
 * Presses and releases a key. A key outside `KEYS` gets the code of its capital letter or digit:
 * "x" has 88. While Control is held it carries no text, so that it acts as a command and types
 * nothing.
 */
async function press(key: string, modifiers = 0): Promise<void> {
  const [windowsVirtualKeyCode, text] = KEYS[key] ?? [
    key.toUpperCase().charCodeAt(0),
    modifiers & CONTROL ? undefined : key,
  ];
  const send = (type: string) =>
    cdp('Input.dispatchKeyEvent', {
      type,
      key,
      windowsVirtualKeyCode,
      modifiers,
      text: type === 'keyDown' ? text : '',
    });
  await Promise.all([send('keyDown'), send('keyUp')]);
}
/**
 * Enters text without any key, so no "keyDown" is heard for it.
 */
const write = (text: string) => cdp('Input.insertText', { text });
const compose = (text: string) =>
  cdp('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
/** Returns the x position on the page of the middle of a character. */
const middleOf = (index: number): number => {
  const { x = 0, width = 0 } = field.getCharBoundaries(index) ?? {};
  return x + width / 2;
};

test('typed text is inserted at the caret, which the player moves by clicks and keys', async () => {
  await press('W');
  await write('ilm');
  // "textInput" is heard twice: `type` dispatches one before it inserts the text, and the event
  // that brought the text then goes on to the listeners, because `onInteractive` returns true for
  // it.
  assert.deepEqual(heard.slice(0, 4), ['keyDown', 'textInput W', 'change', 'textInput W']);
  // One pixel left of a character's middle, the nearest caret index is the one before that
  // character, here 3.
  await click(middleOf(3) - 1, 10);
  await write('he');
  assert.deepEqual([field.text, field.caretIndex], ['Wilhem', 5]);
  // From "Wilhem" with the caret at 5: Delete removes the "e", "l" and "m" make "Wilhlmm",
  // Backspace at the start does nothing, and at the end it removes the last "m". Enter adds
  // nothing to a single line.
  for (const key of ['ArrowLeft', 'Delete', 'l', 'ArrowRight', 'm', 'Home', 'Backspace', 'End', 'Backspace', 'Enter'])
    await press(key);
  assert.equal(field.text, 'Wilhlm');
  field.multiline = true;
  await press('Enter');
  assert.deepEqual([field.text, field.numLines], ['Wilhlm\n', 2]);
  field.text = 'Wim'; // shorter than the old text, so the caret moves to its end
  await press('Backspace');
  assert.equal(field.text, 'Wi');

  // This listener puts a hyphen after the second character. It must also move the caret: after
  // "Wi1" the caret is at 3, so in "Wi-1" the next digit would land before the "1".
  field.addEventListener('change', () => {
    field.text = field.text.replace(/^(..)(?=.)/, '$1-').replace('--', '-');
    field.setSelection(field.length, field.length);
  });
  for (const digit of '123') await press(digit);
  assert.equal(field.text, 'Wi-123');
});

test("selected text can be copied, cut and replaced, but passwords can't be copied", async () => {
  await write('one two');
  // The selection grows to the left from the caret, which stays at 7.
  for (const _ of '123') await press('ArrowLeft', SHIFT);
  assert.deepEqual([field.selectedText, field.caretIndex], ['two', 7]);
  await press('x', CONTROL);
  assert.deepEqual([field.text, clipboard.getDataSync(clipboard.TEXT_FORMAT)], ['one ', 'two']);
  await press('Home');
  await press('v', CONTROL);
  assert.deepEqual([field.text, field.caretIndex], ['twoone ', 3]);
  // selects by dragging the pointer, to the left and to the right of the start
  await mouse('mousePressed', middleOf(3) - 1, 10);
  // Dragging leaves `caretIndex` at 3, where the button was pressed. In "twoone " the pointer at 1
  // therefore selects characters 1 to 3, and later at 5 characters 3 to 5.
  for (const at of [4, 1]) await mouse('mouseMoved', middleOf(at) - 1, 10);
  assert.equal(field.selectedText, 'wo');
  await mouse('mouseMoved', middleOf(5) - 1, 10);
  assert.equal(field.selectedText, 'on');
  await mouse('mouseReleased', middleOf(5) - 1, 10);
  await write('!');
  assert.equal(field.text, 'two!e ');
  await press('a', CONTROL); // selects all text; the caret stays in the middle
  await press('ArrowLeft', SHIFT);
  assert.equal(field.selectedText, 'two!e');

  field.displayAsPassword = true;
  await press('a', CONTROL);
  await press('c', CONTROL);
  // The clipboard still holds "two" from the cut above, because a password isn't copied.
  assert.deepEqual([field.selectedText, clipboard.getDataSync(clipboard.TEXT_FORMAT)], ['two!e ', 'two']);
  field.type = 'dynamic';
  for (const key of ['v', 'x']) await press(key, CONTROL);
  await press('Delete');
  assert.equal(field.text, 'two!e ');

  field.type = 'input';
  // It is converted to a string before the check for empty content, so 0 isn't taken for nothing.
  // The whole text is still selected and gets replaced.
  clipboard.setDataSync(clipboard.TEXT_FORMAT, 0); // a program may store a number
  field.__dispatchInteractive(new Event('paste', true));
  assert.equal(field.text, '0');
  clipboard.setDataSync(clipboard.TEXT_FORMAT, '1\r\n2\n3');
  field.__dispatchInteractive(new Event('paste', true));
  assert.equal(field.text, '0123', 'a field with a single line accepts no line breaks');
  // The line breaks are filtered out before the text is cut to the 2 characters that still fit, so
  // "12" is added.
  field.maxChars = 6;
  field.__dispatchInteractive(new Event('paste', true));
  assert.equal(field.text, '012312', "removed line breaks don't count as characters");
});

test("clipboard commands in an element of the page around the game don't change the text field", async () => {
  await write('of the game');
  // With everything selected, a cut or paste that reached the field by mistake would change its
  // text.
  await press('a', CONTROL);
  for (const kind of ['textarea', 'div']) {
    const around = document.body.appendChild(document.createElement(kind));
    around.setAttribute('contenteditable', ''); // makes the `div` editable
    around.focus(); // by code, so the pointer stays over the game
    clipboard.setDataSync(clipboard.TEXT_FORMAT, 'of the page');
    // Pastes, selects and cuts that text, then pastes it twice, so the element ends up with two
    // copies.
    for (const key of ['v', 'a', 'x', 'v', 'v']) await press(key, CONTROL);
    const text = (around as HTMLTextAreaElement).value ?? around.textContent;
    around.remove();
    assert.deepEqual([text, field.text], ['of the pageof the page', 'of the game'], kind);
  }
});

test('a word of an input method shows while it is composed, and is announced once it is complete', async () => {
  const area = document.querySelector('textarea')!;
  const swallow = (event: globalThis.Event) => event.stopImmediatePropagation();
  const told = Object.getOwnPropertyDescriptor(InputEvent.prototype, 'isComposing')!;
  // Empties the list, so each call returns just the events since the previous one.
  const words = () => heard.splice(0).filter((event) => event !== 'keyDown');
  const arrived = (word: string) => [`textInput ${word}`, 'change', `textInput ${word}`];
  for (const isTold of [true, false]) {
    if (!isTold) Reflect.deleteProperty(InputEvent.prototype, 'isComposing'); // as on iPhones before iOS 16.4
    field.text = 'A B';
    field.setSelection(2, 2);
    heard.length = 0;
    // Each word replaces the one before it, between the space and the "B".
    for (const word of ['n', 'ne', 'n\u00e9']) await compose(word);
    assert.deepEqual([field.text, field.caretIndex, words()], ['A n\u00e9B', 4, []]);
    await write('n\u00e9e');
    assert.deepEqual([field.text, words()], ['A n\u00e9eB', arrived('n\u00e9e')]);

    await compose('xy');
    await press('Backspace'); // edits the composed word, so the field ignores the key
    await press('ArrowLeft');
    assert.deepEqual([field.text, words()], ['A n\u00e9exB', []]);
    await compose('xz');
    // "change" is heard even though the field already shows "xz", because `type` first takes out
    // the composed word and then inserts it anew.
    await write('xz');
    assert.deepEqual([field.text, words()], ['A n\u00e9exzB', arrived('xz')]);

    await compose('u');
    await compose('');
    await compose('u');
    area.value = ''; // the player discards the word, without an "input" event
    area.dispatchEvent(new CompositionEvent('compositionend'));
    assert.deepEqual([field.text, words()], ['A n\u00e9exzB', []]);

    addEventListener('compositionend', swallow, true); // WebKit doesn't end the composition when the focus is lost
    await compose('v');
    area.blur();
    removeEventListener('compositionend', swallow, true);
    await stageFrames(2);
    assert.deepEqual([field.text, words()], ['A n\u00e9exzvB', arrived('v')]);

    await compose('w');
    stage.focus = button; // by code, while the input element still composes the word
    // The composed word is accepted some time after the focus is set, so this waits for both of
    // its events.
    while (heard.length < 2) await pageFrames(1);
    await stageFrames(2);
    // Here "textInput" is heard once: the field accepts the word itself when it loses the focus,
    // so no event from outside follows.
    assert.deepEqual([field.text, words()], ['A n\u00e9exzvwB', ['textInput w', 'change']]);
    stage.focus = field;
    await stageFrames(2);
  }
  // Puts the deleted property back for the tests that follow.
  Object.defineProperty(InputEvent.prototype, 'isComposing', told);
});

test('a field accepts only characters that `restrict` allows and its font contains, up to `maxChars`', async () => {
  // In the first case "a" becomes "A", because only the capital is allowed, while "q" is dropped
  // in both cases. The third escapes the special characters and gives its range backwards. The
  // last has no restriction, so the font decides.
  for (const [restrict, typed, text] of [
    ['A-Z^Q', 'aqB1', 'AB'],
    ['^0-9', 'a1]b', 'a]b'],
    ['\\-\\^\\]z-x', 'a-^]yZ', '-^]yz'],
    [null, 'a\u6c34\u0141', 'a\u0141'],
  ] as const) {
    field.text = '';
    field.restrict = restrict;
    await write(typed);
    assert.equal(field.text, text);
  }
  field.maxChars = 3;
  await write('bcd');
  field.setSelection(0, 0);
  // Nothing is inserted, because the field already holds 3 characters.
  await write('c');
  assert.equal(field.text, 'a\u0141b');
});

test('a click on a link dispatches its event, and the mouse wheel scrolls the text', async () => {
  field.type = 'dynamic';
  field.multiline = true;
  field.height = 50;
  field.htmlText = '<a href="event:next">on</a> and off<br>2<br>3<br>4';
  const links: string[] = [];
  stage.addEventListener('link', (event: TextEvent) => links.push(event.text));
  // Character 4 lies outside the link, so this click must add nothing to `links`.
  await click(middleOf(4), 10);
  await mouse('mouseMoved', middleOf(1), 10);
  assert.equal(field._cursorType, 2);
  await mouse('mouseMoved', middleOf(1), 11); // the cursor changes with the next movement
  assert.equal(Mouse.sSystemCursor, 'button');
  await click(middleOf(1), 10);
  assert.deepEqual(links, ['next']);
  await cdp('Input.dispatchMouseEvent', { type: 'mouseWheel', x: 10, y: 10, deltaX: 0, deltaY: 120 });
  assert.ok(field.scrollV > 1);
});

test('the caret blinks behind the typed text, and disappears when the field loses the focus', async () => {
  await write('as many words as are too long for the field');
  assert.ok(field.scrollH > 0);
  const at = () => {
    // The box already includes scrolling, so the caret's colour can be read at that place on the
    // page.
    const { x, y, height } = field.__internal.__content.input.getCaretBox();
    return colorAt(Math.round(x), y + height / 2);
  };
  while (String(await at()) !== '0,0,0') await pageFrames(1); // waits until the blinking caret is visible
  await click(310, 10);
  await stageFrames(1);
  assert.deepEqual([stage.focus, field.scrollH, await at()], [button, 0, [255, 255, 255]]);
  // An input field scrolls to its caret even without the focus, although the caret isn't drawn
  // then.
  field.setSelection(field.length, field.length); // by code, while the field doesn't have the focus
  assert.ok(field.__internal.__content.input.getCaretBox().x < field.width);

  field.multiline = true;
  field.height = 50;
  field.text = '1\n2\n3\n4\n5';
  await click(5, 10);
  field.scrollV = 3;
  await click(310, 10); // takes the focus from the field, as a scroll bar would
  assert.deepEqual([field.scrollV, field.caretIndex], [3, 0]);
});
