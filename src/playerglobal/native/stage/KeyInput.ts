import type { InteractiveObject } from '../../display/InteractiveObject';
import type { Stage } from '../../display/Stage';
import { Event } from '../../events/Event';
import { KeyboardEvent, TextEvent } from '../../events/inputEvents';
import { Keyboard } from '../../ui/Keyboard';
import { hooks } from '../hooks';
import { debugFlags } from '../now';
import { onDebugKey } from '../renderer/debugViews';
import { moveFocus } from './focus';
import type { PointerInput } from './PointerInput';
import { isTextInput, preventScroll } from './pageInput';
import type { StagePage } from './StagePage';

type PageKeyEvent = globalThis.KeyboardEvent;
/** Keys with which browsers scroll the page. The stage prevents that, except while the player is typing text. */
const SCROLL_KEYS: readonly number[] = [Keyboard.LEFT, Keyboard.RIGHT, Keyboard.UP, Keyboard.DOWN, Keyboard.SPACE];
/**
 * The events that are dispatched for keys that are pressed with Ctrl or Command. This happens on "keydown", because
 * macOS sends no "keyup" while Command is held. Pasting is missing because the browser has an event for it.
 */
const COMMANDS: Readonly<Record<number, string>> = {
  [Keyboard.C]: Event.COPY,
  [Keyboard.X]: Event.CUT,
  [Keyboard.A]: Event.SELECT_ALL,
};

function fill(type: string, page: PageKeyEvent): KeyboardEvent {
  const event = KeyboardEvent.__pool.get().__init(type);
  event.charCode = Keyboard.__getCharCode(page);
  event.keyCode = Keyboard.__getKeyCode(page);
  event.keyLocation = page.location;
  event.ctrlKey = page.ctrlKey;
  event.altKey = page.altKey;
  event.shiftKey = page.shiftKey;
  event._base = page;
  return event;
}

/** Dispatches key events to the object that has the focus, else to the stage. */
export class KeyInput {
  /** False if the last click was outside of the stage. */
  private isStageClicked = true;
  constructor(
    private readonly stage: Stage,
    private readonly stagePage: StagePage,
    private readonly pointer: PointerInput,
  ) {
    const key = (e: PageKeyEvent) => this.onKeyEvent(e);
    document.addEventListener('keydown', key);
    document.addEventListener('keyup', key);
    document.addEventListener('keydown', (e) => this.onKeyCommandEvent(e));
    document.body.addEventListener('paste', (e) => this.onPaste(e)); // after the kernel has stored the text
    window.addEventListener('mousedown', (e) => this.onWindowMouseDown(e));
    if (hooks.keyboard) {
      hooks.keyboard.onKey = (e) => this.onNativeKey(e);
      hooks.keyboard.onText = (text, e) => this.onNativeText(text, e);
    }
  }
  /** True if the stage reacts to keys: while it reacts to the mouse, or if the last click was on the stage. */
  private get isActive(): boolean {
    return this.isStageClicked || this.pointer.__isActive;
  }
  private onWindowMouseDown({ target }: MouseEvent): void {
    this.isStageClicked = this.stagePage.__contains(target);
    if (!this.isActive) moveFocus(this.stage, null, false);
  }
  /** Returns true if keys are meant for the stage, not for an input element of the page around it. */
  private hasPageFocus(): boolean {
    const { activeElement } = document;
    return (
      document.hasFocus() && this.isActive && (!isTextInput(activeElement) || this.stagePage.__contains(activeElement))
    );
  }
  private get target(): InteractiveObject {
    return this.stage.__focus ?? this.stage;
  }

  private onKeyEvent(page: PageKeyEvent): void {
    if (!this.isActive) return;
    const isDown = page.type === 'keydown';
    // while the page's hidden input element has the focus, its keys arrive through `onNativeKey` instead
    if (isDown && hooks.keyboard?.isFocused()) return;
    const event = fill(isDown ? KeyboardEvent.KEY_DOWN : KeyboardEvent.KEY_UP, page);
    if (debugFlags.renderDebug) {
      if (isDown) onDebugKey(event.keyCode);
    } else {
      if (SCROLL_KEYS.includes(page.keyCode) && !this.isTyping()) preventScroll(page);
      this.target.__dispatch(event);
    }
    KeyboardEvent.__pool.release(event);
  }
  private onKeyCommandEvent(page: PageKeyEvent): void {
    const isCommand = (page.ctrlKey || page.metaKey) && !page.altKey; // Ctrl+Alt types a character on some keyboards
    const type = isCommand ? COMMANDS[page.keyCode] : undefined;
    if (type && this.hasPageFocus()) this.command(type, page);
  }
  private onPaste(page: ClipboardEvent): void {
    if (!this.hasPageFocus()) return;
    page.preventDefault();
    page.stopPropagation();
    this.command(Event.PASTE, page);
  }
  private command(type: string, page: globalThis.Event): void {
    if (debugFlags.renderDebug) return;
    const event = new Event(type, true);
    event._base = page;
    this.target.__dispatchInteractive(event);
  }
  /** Handles a key that is pressed in the page's hidden input element. */
  private onNativeKey(page: PageKeyEvent): void {
    if (!this.isActive) return;
    const event = fill(KeyboardEvent.KEY_DOWN, page);
    this.target.__dispatchInteractive(event);
    KeyboardEvent.__pool.release(event);
  }
  /** Handles text that was typed into the page's hidden input element. */
  private onNativeText(text: string, page: globalThis.Event): void {
    if (!this.isActive) return;
    const event = TextEvent.__pool.get().__init(TextEvent.TEXT_INPUT);
    event.text = text;
    event._base = page;
    this.target.__dispatchInteractive(event);
    TextEvent.__pool.release(event);
  }
  /** Returns true if the player is typing into a text field of the stage or an input element of the page. */
  private isTyping(): boolean {
    return this.stage.__focus?.__isTextInput() || isTextInput(document.activeElement);
  }
  /** Shows the phone's keyboard if the object that has the focus needs it, else hides it. */
  __updateNativeKeyboardFocus(): void {
    const { keyboard } = hooks;
    const isNeeded = this.stage.__focus?.__isKeyboardRequired() ?? false;
    if (!keyboard || isNeeded === keyboard.isFocused() || !this.hasPageFocus()) return;
    if (isNeeded) keyboard.show();
    else keyboard.hide();
  }
}
