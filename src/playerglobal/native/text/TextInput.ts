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
import { hooks } from '../hooks';
import { current } from '../now';
import { GUTTER } from './LineBreaker';
import { readRestriction } from './restriction';
import type { TextContent } from './TextContent';
import { getBottomLine, getCharBoundaries, getCharIndexAtPoint } from './textQueries';
import { getFormatOfChar } from './textRuns';

/** The blinking caret is visible for this time, then hidden for the same time, in milliseconds. */
const BLINK_TIME = 400;
/** When a field scrolls to the right to show the caret, the caret is placed at this fraction of the field's width. */
const SCROLLED_CARET_X = 3 / 4;
const LINE_FEED = '\n';
/** Matches links that dispatch an event in place of opening a page. */
const EVENT_LINK = /^event:/;

interface Link {
  readonly url: string;
  readonly target: string | null;
}

/** Handles the player's input to a text field: caret, selection, typing, clipboard and links. */
export class TextInput {
  caretIndex: int = 0;
  selectionBegin: int = 0;
  selectionEnd: int = 0;
  /** True while the field has the focus and the player can type. */
  isActive = false;
  /** True while the blinking caret is visible. */
  isCaretVisible = false;
  /** The unfinished word of an input method, which the field shows before the caret. Empty: there is none. */
  composed = '';
  /** True while the pointer is over a link. */
  isOverLink = false;
  private blinking = 0;
  /** True while the player selects text with the pointer. */
  private isSelecting = false;
  constructor(private readonly content: TextContent) {}
  private get field(): TextField {
    return this.content.owner.__external;
  }
  private get canType(): boolean {
    return this.content.type === 'input';
  }

  // caret and selection

  get selectedText(): string {
    return this.content.text.slice(this.selectionBegin, this.selectionEnd);
  }
  /** Moves the caret before the character at `index`, and clears the selection. */
  private moveCaret(index: int): void {
    const place = Math.max(0, Math.min(index, this.content.text.length));
    this.caretIndex = this.selectionBegin = this.selectionEnd = place;
    if (this.canType) this.scrollToCaret();
    if (this.isActive) this.startBlinking();
    this.content.invalidateDrawing();
  }
  /** Selects the characters between two indexes, in either order. If they are equal, only moves the caret. */
  select(from: int, to: int): void {
    const begin = Math.max(Math.min(from, to), 0);
    const end = Math.min(Math.max(from, to), this.content.text.length);
    if (begin >= end) {
      this.moveCaret(begin);
      return;
    }
    this.selectionBegin = begin;
    this.selectionEnd = end;
    this.content.invalidateDrawing();
  }
  /**
   * Moves one end of the selection by `step` characters, as Shift and an arrow key do. The other end, where the
   * selection began, is the one at `caretIndex`.
   */
  private extendSelection(step: int): void {
    const { caretIndex: caret, selectionBegin: begin, selectionEnd: end } = this;
    if (step < 0 ? end > caret : begin >= caret) this.select(begin, end + step);
    else this.select(begin + step, end);
  }
  /** Called when the text changes. Moves the caret and the selection if they are behind its end. */
  limitTo(length: int): void {
    this.caretIndex = Math.min(this.caretIndex, length);
    this.selectionBegin = Math.min(this.selectionBegin, length);
    this.selectionEnd = Math.min(this.selectionEnd, length);
  }

  /**
   * Returns the index of the line that shows the caret. If the caret is between two lines of a paragraph, this is the
   * upper one.
   */
  private getCaretLine(): int {
    const { lines } = this.content.getLayout();
    let index = lines.length - 1;
    while (index > 0 && lines[index]!._start > this.caretIndex) index--;
    const { _start, _paragraph } = lines[index]!;
    return _start === this.caretIndex && !_paragraph ? index - 1 : index;
  }
  /** Returns the caret's box in pixels of the field, with scrolling applied. */
  getCaretBox(): Rectangle {
    const { content } = this;
    const { _start, _posX, _posY, _ascent, _descent } = content.getLayout().lines[this.getCaretLine()]!;
    const before = this.caretIndex > _start ? getCharBoundaries(content, this.caretIndex - 1) : null;
    const x = before?.right ?? _posX - content.scrollH;
    return new Rectangle(
      x,
      _posY - _ascent - content.getScrollTop(),
      1,
      Math.min(_ascent + _descent, content.height - GUTTER),
    );
  }
  /** Scrolls the field until the caret is visible. */
  private scrollToCaret(): void {
    const { content } = this;
    const line = this.getCaretLine() + 1; // counted from 1, like `scrollV`
    if (line < content.scrollV) content.scrollToLine(line);
    const last = Math.min(line, content.getLayout().maxScrollV);
    // `first` ends the loop even if a listener scrolls the field back
    for (let first = content.scrollV + 1; first <= last && getBottomLine(content) < line; first++)
      content.scrollToLine(first);
    const { x } = this.getCaretBox();
    if (content.getLayout().getFullWidth() <= content.width) content.scrollToX(0);
    else if (x > content.width - GUTTER)
      content.scrollToX(content.scrollH + Math.ceil(x - content.width * SCROLLED_CARET_X));
    else if (x < 0) content.scrollToX(content.scrollH + Math.floor(x) - GUTTER);
  }
  /** Returns the caret index that is nearest to a point of the field. */
  private getCaretIndexAtPoint(x: number, y: number): int {
    const { content } = this;
    const { lines } = content.getLayout();
    const below = lines.findIndex((line) => y + content.getScrollTop() < line._posY + line._descent + line._leading);
    const line = lines[below < 0 ? lines.length - 1 : below]!;
    for (let i = line._start; i < line._end; i++) {
      const box = getCharBoundaries(content, i);
      if (box && x < box.x + box.width / 2) return i;
    }
    return line._end;
  }

  private startBlinking(): void {
    clearInterval(this.blinking);
    this.isCaretVisible = true;
    this.blinking = setInterval(() => {
      this.isCaretVisible = !this.isCaretVisible;
      this.content.invalidateDrawing();
    }, BLINK_TIME);
  }
  /**
   * Turns typing into the field on or off. While it is on, the caret blinks. When it is turned off, the unfinished word
   * of an input method is inserted as it is. Called when the focus, the type or the stage of the field changes.
   */
  setActive(isOn: boolean): void {
    if (isOn === this.isActive) return;
    if (!isOn) this.acceptComposed();
    this.isActive = isOn;
    if (isOn) this.startBlinking();
    else {
      clearInterval(this.blinking);
      this.isCaretVisible = false;
    }
    this.content.invalidateDrawing();
  }
  onFocus(isFocused: boolean): void {
    if (!isFocused && this.content.selectable) {
      this.acceptComposed();
      this.isSelecting = false;
      this.caretIndex = this.selectionBegin = this.selectionEnd = 0;
      // the vertical position is kept, because the field may have lost the focus to a scroll bar
      if (this.canType) this.content.scrollToX(0);
      this.content.invalidateDrawing();
    }
    this.setActive(isFocused && this.canType);
  }

  // changes of the text

  /**
   * Replaces the whole text and moves the caret. If `announce` is true, then dispatches a "change" event, whose
   * listeners can move the caret again.
   */
  private edit(text: string, caret: int, announce: boolean): void {
    const isChange = text !== this.content.text;
    this.content.edit(text);
    this.moveCaret(caret);
    if (announce && isChange) this.field.dispatchEvent(new Event(Event.CHANGE, true));
  }
  /**
   * Replaces the selection, or the word that an input method is composing. Inserts only what the field accepts, and
   * returns that.
   */
  private insert(typed: string, announce: boolean): string {
    const { text: old, maxChars } = this.content;
    const { composed, selectionBegin: begin, selectionEnd: end } = this;
    const isComposed = begin === end && old.slice(0, begin).endsWith(composed);
    const before = old.slice(0, isComposed ? begin - composed.length : begin);
    const after = old.slice(end);
    let text = this.filter(typed, before.length);
    if (maxChars > 0) text = text.slice(0, Math.max(maxChars - before.length - after.length, 0));
    this.composed = '';
    this.edit(before + text + after, before.length + text.length, announce);
    return text;
  }
  /**
   * Removes characters that `restrict` excludes or that the font at `index` lacks, and the line breaks if the field has
   * only a single line. A letter that is allowed only in the other case changes its case.
   */
  private filter(typed: string, index: int): string {
    const { content } = this;
    const isAllowed = readRestriction(content.restrict ?? '');
    const font = getFormatOfChar(content, index).__getInstance();
    let text = '';
    for (const letter of content.multiline ? typed : typed.replace(/[\r\n]/g, '')) {
      const allowed = [letter, letter.toUpperCase(), letter.toLowerCase()].find(isAllowed) ?? '';
      if (letter === LINE_FEED) text += letter;
      else if (font?.getGlyph(allowed.charCodeAt(0))._found) text += allowed;
    }
    return text;
  }
  /** Shows the unfinished word of an input method in the field. Listeners are notified only when it is complete. */
  compose(word: string): void {
    this.composed = this.insert(word, false);
  }
  /** Accepts an unfinished word as if the player had typed it. */
  private acceptComposed(): void {
    if (this.composed) this.type(this.composed);
  }
  /** Inserts text that the player has typed, unless a listener of "textInput" prevents it. */
  private type(text: string): void {
    if (this.composed) this.insert('', false);
    if (this.field.dispatchEvent(new TextEvent(TextEvent.TEXT_INPUT, false, false, text))) this.insert(text, true);
  }
  /** Replaces the selection. Dispatches no "change" event, not even if the player deletes the selection with a key. */
  replaceSelection(text: string): void {
    const { text: old } = this.content;
    const before = old.slice(0, this.selectionBegin) + text;
    this.edit(before + old.slice(this.selectionEnd), before.length, false);
  }
  private removeAt(index: int): void {
    const { text } = this.content;
    if (index < 0 || index >= text.length) return;
    this.edit(text.slice(0, index) + text.slice(index + 1), index, true);
  }

  // events of the keyboard, the clipboard and the mouse

  private onKey({ keyCode, shiftKey }: KeyboardEvent): void {
    if (this.composed) return; // the input method handles the key
    const { text, selectable, multiline } = this.content;
    switch (keyCode) {
      case Keyboard.LEFT:
      case Keyboard.RIGHT: {
        const step = keyCode === Keyboard.LEFT ? -1 : 1;
        if (shiftKey && selectable) this.extendSelection(step);
        else this.moveCaret(this.caretIndex + step);
        return;
      }
      case Keyboard.HOME:
        this.moveCaret(0);
        return;
      case Keyboard.END:
        this.moveCaret(text.length);
        return;
    }
    if (!this.canType) return;
    if (keyCode === Keyboard.ENTER && multiline) this.insert(LINE_FEED, true);
    if (keyCode !== Keyboard.BACKSPACE && keyCode !== Keyboard.DELETE) return;
    if (this.selectionEnd > this.selectionBegin) this.replaceSelection('');
    else this.removeAt(keyCode === Keyboard.DELETE ? this.caretIndex : this.caretIndex - 1);
  }
  /** Copies the selected text to the clipboard. Returns false if there is none or it is a password. */
  private copy(): boolean {
    const { selectedText } = this;
    if (!selectedText || this.content.displayAsPassword) return false;
    clipboard.setDataSync(clipboard.TEXT_FORMAT, selectedText);
    return true;
  }
  /**
   * Handles a key, typed text or a clipboard command, which the stage sends to the field with the focus. Returns false
   * if listeners must not receive the event.
   */
  onInteractive(event: Event): boolean {
    switch (event.type) {
      case Event.COPY:
        this.copy();
        return false;
      case Event.CUT:
        if (this.canType && this.copy()) this.replaceSelection('');
        return false;
      case Event.PASTE: {
        const text = String(clipboard.getDataSync(clipboard.TEXT_FORMAT) ?? '');
        if (text && this.canType) this.type(text);
        return false;
      }
      case Event.SELECT_ALL:
        this.select(0, this.content.text.length);
        return false;
      case Event.CLEAR:
        return false;
      case 'keyDown':
        this.onKey(event as KeyboardEvent);
        return true;
      case TextEvent.TEXT_INPUT:
        if (this.canType) this.type((event as TextEvent).text);
        return true;
    }
    return true;
  }
  onMouse(event: MouseEvent): void {
    const { content } = this;
    const { _localX: x, _localY: y } = event;
    switch (event.type) {
      case MouseEvent.MOUSE_WHEEL:
        if (!content.mouseWheelEnabled || event.isDefaultPrevented()) return;
        content.scrollToLine(content.scrollV - event.delta);
        if (current.stage?.__browserScroll !== 'normal') event.preventDefault();
        return;
      case MouseEvent.MOUSE_DOWN:
        if (this.isActive || content.selectable) this.moveCaret(this.getCaretIndexAtPoint(x, y));
        this.isSelecting = content.selectable;
        return;
      case MouseEvent.MOUSE_MOVE:
        this.isOverLink = this.findLink(x, y) !== null;
        if (this.isSelecting) this.select(this.caretIndex, this.getCaretIndexAtPoint(x, y));
        return;
      case MouseEvent.MOUSE_UP:
      case MouseEvent.RELEASE_OUTSIDE:
        this.isSelecting = false;
        // must be called here, because phones open their keyboard only while a touch event is handled
        if (this.isActive) hooks.keyboard?.show();
        return;
      case MouseEvent.CLICK:
        this.followLink(this.findLink(x, y));
    }
  }

  private findLink(x: number, y: number): Link | null {
    const index = getCharIndexAtPoint(this.content, x, y);
    const { _url, _target } = getFormatOfChar(this.content, index);
    return index >= 0 && _url ? { url: _url, target: _target } : null;
  }
  private followLink(link: Link | null): void {
    if (!link) return;
    const { url, target } = link;
    if (EVENT_LINK.test(url))
      this.field.dispatchEvent(new TextEvent(TextEvent.LINK, true, false, url.replace(EVENT_LINK, '')));
    else navigateToURL(new URLRequest(url), target || '_blank');
  }
}
