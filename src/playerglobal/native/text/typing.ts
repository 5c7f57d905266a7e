// Handles the player's input to a text field: caret, selection, typing, clipboard and links.

import type { int } from '../../../kernel/asc';
import { clipboard } from '../../../kernel/clipboard';
import { Event } from '../../events/Event';
import { type KeyboardEvent, MouseEvent, TextEvent } from '../../events/inputEvents';
import { Rectangle } from '../../geom/Rectangle';
import { navigateToURL } from '../../net/navigate';
import { URLRequest } from '../../net/URLRequest';
import type { TextField } from '../../text/TextField';
import { Keyboard } from '../../ui/Keyboard';
import { clearInterval, setInterval } from '../../utils/functions';
import { current } from '../now';
import { keyboard } from '../stage/keyboard';
import { FontManager } from './FontManager';
import { readRestriction } from './restriction';
import { TextFormatManager, widthWithMargins } from './TextFormatManager';
import type { TextLine } from './TextLine';
import { getCharBoundaries, getCharIndexAtPoint } from './textQueries';

const GUTTER = TextFormatManager._GUTTER;
/** The blinking caret is visible for this time, then hidden for the same time, in milliseconds. */
const BLINK_TIME = 400;
/** When a field scrolls to the right to show the caret, the caret is placed at this fraction of the field's width. */
const SCROLLED_CARET_X = 3 / 4;
const LINE_FEED = '\n';
/** Matches links that dispatch an event in place of opening a page. */
const EVENT_LINK = /^event:/;

const isInput = (field: TextField): boolean => field._type === 'input';

// caret and selection

/** Moves the caret before the character at `index`, and clears the selection. */
function moveCaret(field: TextField, index: int): void {
  const place = Math.max(0, Math.min(index, field._text.length));
  field._caretIndex = field._selectionBeginIndex = field._selectionEndIndex = place;
  if (isInput(field)) scrollToCaret(field);
  if (field._isTextInput) startBlinking(field);
  field.__contentIsUpdated();
}
/** Selects the characters between two indexes, in either order. If they are equal, only moves the caret. */
export function select(field: TextField, from: int, to: int): void {
  const begin = Math.max(Math.min(from, to), 0);
  const end = Math.min(Math.max(from, to), field._text.length);
  if (begin >= end) {
    moveCaret(field, begin);
    return;
  }
  field._selectionBeginIndex = begin;
  field._selectionEndIndex = end;
  field.__contentIsUpdated();
}
/**
 * Moves one end of the selection by `step` characters, as Shift and an arrow key do. The other end, where the selection
 * began, is the one at `_caretIndex`.
 */
function extendSelection(field: TextField, step: int): void {
  const { _caretIndex: caret, _selectionBeginIndex: begin, _selectionEndIndex: end } = field;
  if (step < 0 ? end > caret : begin >= caret) select(field, begin, end + step);
  else select(field, begin + step, end);
}

/**
 * Returns the index of the line that shows the caret. If the caret is between two lines of a paragraph, this is the
 * upper one.
 */
function getCaretLine(field: TextField): int {
  const { _lines: lines, _caretIndex } = field.__format();
  let index = lines.length - 1;
  while (index > 0 && (lines[index] as TextLine)._start > _caretIndex) index--;
  const { _start, _paragraph } = lines[index] as TextLine;
  return _start === _caretIndex && !_paragraph ? index - 1 : index;
}
/** Returns the caret's box in pixels of the field, with scrolling applied. */
export function getCaretBox(field: TextField): Rectangle {
  const { _start, _posX, _posY, _ascent, _descent } = field._lines[getCaretLine(field)] as TextLine;
  const before = field._caretIndex > _start ? getCharBoundaries(field, field._caretIndex - 1) : null;
  const x = before?.right ?? _posX - field.__textFieldX();
  return new Rectangle(
    x,
    _posY - _ascent - field.__textFieldY(),
    1,
    Math.min(_ascent + _descent, field._height - GUTTER),
  );
}
/** Scrolls the field until the caret is visible. */
function scrollToCaret(field: TextField): void {
  const line = getCaretLine(field) + 1; // counted from 1, like `_scrollV`
  if (line < field._scrollV) field.__scrollV(line);
  const last = Math.min(line, field._maxScrollV);
  // `first` ends the loop even if a listener scrolls the field back
  for (let first = field._scrollV + 1; first <= last && field.bottomScrollV < line; first++) field.__scrollV(first);
  const { x } = getCaretBox(field);
  if (widthWithMargins(field) <= field._width) field.__scrollH(0);
  else if (x > field._width - GUTTER) field.__scrollH(field._scrollH + Math.ceil(x - field._width * SCROLLED_CARET_X));
  else if (x < 0) field.__scrollH(field._scrollH + Math.floor(x) - GUTTER);
}
/** Returns the caret index that is nearest to a point of the field. */
function getCaretIndexAtPoint(field: TextField, x: number, y: number): int {
  const lines = field.__format()._lines;
  const below = lines.findIndex((line) => y + field.__textFieldY() < line._posY + line._descent + line._leading);
  const line = lines[below < 0 ? lines.length - 1 : below] as TextLine;
  for (let i = line._start; i < line._end; i++) {
    const box = getCharBoundaries(field, i);
    if (box && x < box.x + box.width / 2) return i;
  }
  return line._end;
}

function startBlinking(field: TextField): void {
  clearInterval(field._caretInterval);
  field._caretDraw = true;
  field._caretInterval = setInterval(() => {
    field._caretDraw = !field._caretDraw;
    field.__contentIsUpdated();
  }, BLINK_TIME);
}
/**
 * Turns typing into the field on or off. While it is on, the caret blinks. When it is turned off, the unfinished word
 * of an input method is inserted as it is. Called when the focus, the type or the stage of the field changes.
 */
export function setInput(field: TextField, isOn: boolean): void {
  if (isOn === field._isTextInput) return;
  if (!isOn) acceptComposed(field);
  field._isTextInput = isOn;
  if (isOn) startBlinking(field);
  else {
    clearInterval(field._caretInterval);
    field._caretDraw = false;
  }
  field.__contentIsUpdated();
}
export function changeFocus(field: TextField, isFocused: boolean): void {
  if (!isFocused && field._selectable) {
    acceptComposed(field);
    field._isSelection = false;
    field._caretIndex = field._selectionBeginIndex = field._selectionEndIndex = 0;
    // the vertical position is kept, because the field may have lost the focus to a scroll bar
    if (isInput(field)) field.__scrollH(0);
    field.__contentIsUpdated();
  }
  setInput(field, isFocused && isInput(field));
}

// changes of the text

/**
 * Replaces the whole text and moves the caret. If `announce` is true, then dispatches a "change" event, whose listeners
 * can move the caret again.
 */
function edit(field: TextField, text: string, caret: int, announce: boolean): void {
  const isChange = text !== field._text;
  field.__setText(text);
  moveCaret(field, caret);
  if (announce && isChange) field.dispatchEvent(new Event(Event.CHANGE, true));
}
/**
 * Replaces the selection, or the word that an input method is composing. Inserts only what the field accepts, and
 * returns that.
 */
function insert(field: TextField, typed: string, announce: boolean): string {
  const { _text: old, _composed, _selectionBeginIndex: begin, _selectionEndIndex: end } = field;
  const isComposed = begin === end && old.slice(0, begin).endsWith(_composed);
  const before = old.slice(0, isComposed ? begin - _composed.length : begin);
  const after = old.slice(end);
  let text = filter(field, typed, before.length);
  if (field._maxChars > 0) text = text.slice(0, Math.max(field._maxChars - before.length - after.length, 0));
  field._composed = '';
  edit(field, before + text + after, before.length + text.length, announce);
  return text;
}
/**
 * Removes characters that `restrict` excludes or that the font at `index` lacks, and the line breaks if the field has
 * only a single line. A letter that is allowed only in the other case changes its case.
 */
function filter(field: TextField, typed: string, index: int): string {
  const isAllowed = readRestriction(field._restrict ?? '');
  const format = field.__getTextFormatOfChar(index);
  let text = '';
  for (const letter of field._multiline ? typed : typed.replace(/[\r\n]/g, '')) {
    const allowed = [letter, letter.toUpperCase(), letter.toLowerCase()].find(isAllowed) ?? '';
    if (letter === LINE_FEED) text += letter;
    else if (FontManager.isGlyphForCharCode(format, allowed.charCodeAt(0))) text += allowed;
  }
  return text;
}
/** Shows the unfinished word of an input method in the field. Listeners are notified only when it is complete. */
export function compose(field: TextField, word: string): void {
  field._composed = insert(field, word, false);
}
/** Accepts an unfinished word as if the player had typed it. */
function acceptComposed(field: TextField): void {
  if (field._composed) type(field, field._composed);
}
/** Inserts text that the player has typed, unless a listener of "textInput" prevents it. */
export function type(field: TextField, text: string): void {
  if (field._composed) insert(field, '', false);
  if (field.dispatchEvent(new TextEvent(TextEvent.TEXT_INPUT, false, false, text))) insert(field, text, true);
}
export function replaceSelection(field: TextField, text: string): void {
  const before = field._text.slice(0, field._selectionBeginIndex) + text;
  edit(field, before + field._text.slice(field._selectionEndIndex), before.length, false);
}
function removeAt(field: TextField, index: int): void {
  const { _text } = field;
  if (index < 0 || index >= _text.length) return;
  edit(field, _text.slice(0, index) + _text.slice(index + 1), index, true);
}

// events of the keyboard, the clipboard and the mouse

function onKey(field: TextField, { keyCode, shiftKey }: KeyboardEvent): void {
  if (field._composed) return; // the input method handles the key
  const { _caretIndex: caret, selectedText } = field;
  switch (keyCode) {
    case Keyboard.LEFT:
    case Keyboard.RIGHT: {
      const step = keyCode === Keyboard.LEFT ? -1 : 1;
      if (shiftKey && field._selectable) extendSelection(field, step);
      else moveCaret(field, caret + step);
      return;
    }
    case Keyboard.HOME:
      moveCaret(field, 0);
      return;
    case Keyboard.END:
      moveCaret(field, field._text.length);
      return;
  }
  if (!isInput(field)) return;
  if (keyCode === Keyboard.ENTER && field._multiline) insert(field, LINE_FEED, true);
  if (keyCode !== Keyboard.BACKSPACE && keyCode !== Keyboard.DELETE) return;
  if (selectedText) replaceSelection(field, '');
  else removeAt(field, keyCode === Keyboard.DELETE ? caret : caret - 1);
}
/** Copies the selected text to the clipboard. Returns false if there is none or it is a password. */
function copy({ selectedText, _displayAsPassword }: TextField): boolean {
  if (!selectedText || _displayAsPassword) return false;
  clipboard.setDataSync(clipboard.TEXT_FORMAT, selectedText);
  return true;
}
/**
 * Handles a key, typed text or a clipboard command, which the stage sends to the field with the focus. Returns false if
 * listeners must not receive the event.
 */
export function onInteractive(field: TextField, event: Event): boolean {
  switch (event.type) {
    case Event.COPY:
      copy(field);
      return false;
    case Event.CUT:
      if (isInput(field) && copy(field)) replaceSelection(field, '');
      return false;
    case Event.PASTE: {
      const text = String(clipboard.getDataSync(clipboard.TEXT_FORMAT) ?? '');
      if (text && isInput(field)) type(field, text);
      return false;
    }
    case Event.SELECT_ALL:
      select(field, 0, field._text.length);
      return false;
    case Event.CLEAR:
      return false;
    case 'keyDown':
      onKey(field, event as KeyboardEvent);
      return true;
    case TextEvent.TEXT_INPUT:
      if (isInput(field)) type(field, (event as TextEvent)._text);
      return true;
  }
  return true;
}

const linkAt = (field: TextField, x: number, y: number) => {
  const index = getCharIndexAtPoint(field, x, y);
  const { _url, _target } = field.__getTextFormatOfChar(index);
  return index >= 0 && _url ? { url: _url, target: _target } : null;
};
export function onMouse(field: TextField, event: MouseEvent): void {
  const { _localX: x, _localY: y } = event;
  switch (event.type) {
    case MouseEvent.MOUSE_WHEEL:
      if (!field._mouseWheelEnabled || event.isDefaultPrevented()) return;
      field.__scrollV(field._scrollV - event.delta);
      if (current.stage?.__browserScroll !== 'normal') event.preventDefault();
      return;
    case MouseEvent.MOUSE_DOWN:
      if (field._isTextInput || field._selectable) moveCaret(field, getCaretIndexAtPoint(field, x, y));
      field._isSelection = field._selectable;
      return;
    case MouseEvent.MOUSE_MOVE:
      field._cursorType = linkAt(field, x, y) ? 2 : field._selectable ? 1 : 0;
      if (field._isSelection) select(field, field._caretIndex, getCaretIndexAtPoint(field, x, y));
      return;
    case MouseEvent.MOUSE_UP:
    case MouseEvent.RELEASE_OUTSIDE:
      field._isSelection = false;
      // must be called here, because phones open their keyboard only while a touch event is handled
      if (field._isTextInput) keyboard.instance?.show();
      return;
    case MouseEvent.CLICK:
      followLink(field, linkAt(field, x, y));
  }
}
function followLink(field: TextField, link: ReturnType<typeof linkAt>): void {
  if (!link) return;
  const { url, target } = link;
  if (EVENT_LINK.test(url))
    field.dispatchEvent(new TextEvent(TextEvent.LINK, true, false, url.replace(EVENT_LINK, '')));
  else navigateToURL(new URLRequest(url), target || '_blank');
}
