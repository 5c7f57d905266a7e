/*
 * Connects the events of a sprite with a `StageText`. At first, the constructor's listeners hand
 * focus and soft keyboard events to the `onNative...` methods, which have no implementation here.
 * `addListenersForASImpl` instead relays the events of a dispatcher: it sends a copy to the
 * `StageText`, stops the original, and carries a prevented default action back where `RELAYED`
 * says so.
 */
import { define, int } from '../../kernel/asc';
import { Sprite } from '../display/Sprite';
import { SoftKeyboardEvent } from '../events/deviceEvents';
import { Event } from '../events/Event';
import type { EventDispatcher } from '../events/EventDispatcher';
import { FocusEvent, KeyboardEvent } from '../events/inputEvents';
import { FullScreenEvent } from '../events/statusEvents';
import { passPhoneKey } from '../native/stage/phoneKeys';
import { addUnbacked } from '../native/utils/surface';
import { Keyboard } from '../ui/Keyboard';
import type { StageText } from './StageText';

const CLIPBOARD_KEYS: readonly number[] = [Keyboard.A, Keyboard.X, Keyboard.C, Keyboard.V];
/**
 * Event types that are forwarded to the `StageText`. `true`: if a listener prevents the default action there, it is
 * prevented here, too.
 */
const RELAYED = {
  [FocusEvent.FOCUS_OUT]: false,
  [FocusEvent.FOCUS_IN]: false,
  [FocusEvent.KEY_FOCUS_CHANGE]: false,
  [FocusEvent.MOUSE_FOCUS_CHANGE]: true,
  [Event.CHANGE]: false,
  [KeyboardEvent.KEY_DOWN]: true,
  [KeyboardEvent.KEY_UP]: false,
  [SoftKeyboardEvent.SOFT_KEYBOARD_ACTIVATE]: false,
  [SoftKeyboardEvent.SOFT_KEYBOARD_ACTIVATING]: true,
  [SoftKeyboardEvent.SOFT_KEYBOARD_DEACTIVATE]: false,
};

/** Represents a `StageText` in the display list, and forwards events to it. */
export class StageTextImpl extends Sprite {
  /**
   * These methods are only declared, so that no field hides the failing versions that the static
   * block puts on the prototype.
   */
  declare readonly onNativeFocusOut: () => void;
  declare readonly onNativeSoftKeyboardActivate: () => void;
  declare readonly onNativeSoftKeyboardActivating: () => boolean;
  declare readonly onNativeSoftKeyboardDeactivate: (triggerType: string | null) => void;
  declare readonly onNativeDisplayStateChangeForStage: () => void;
  constructor() {
    super();
    this.focusRect = false;
    this.tabIndex = -1;
    this.tabEnabled = true;
    this.addEventListener(FocusEvent.KEY_FOCUS_CHANGE, this.onKeyFocusChange);
    // With the highest priority, phone keys are handled before listeners of lower priority can
    // stop the event.
    this.addEventListener(KeyboardEvent.KEY_DOWN, this.onKeyDown, false, int.MAX_VALUE);
    this.addEventListener(KeyboardEvent.KEY_UP, this.onKeyUp, false, int.MAX_VALUE);
    this.addMyListeners();
  }
  /**
   * The default action would move the focus to another object when the player presses Tab.
   */
  onKeyFocusChange(event: FocusEvent): void {
    event.preventDefault();
  }
  onKeyDown(event: KeyboardEvent): void {
    passPhoneKey(this, event);
  }
  onKeyUp(event: KeyboardEvent): void {
    passPhoneKey(this, event);
  }
  /**
   * Each listener stops the event first, so later listeners on this object don't hear it even if
   * the native method fails.
   */
  addMyListeners(): void {
    this.addEventListener(FocusEvent.FOCUS_OUT, this.focusOutHandler);
    this.addEventListener(SoftKeyboardEvent.SOFT_KEYBOARD_ACTIVATE, (event: Event) => {
      event.stopImmediatePropagation();
      this.onNativeSoftKeyboardActivate();
    });
    this.addEventListener(SoftKeyboardEvent.SOFT_KEYBOARD_ACTIVATING, (event: Event) => {
      event.stopImmediatePropagation();
      // The native method decides: if it returns true, the keyboard's activation is prevented.
      if (this.onNativeSoftKeyboardActivating()) event.preventDefault();
    });
    this.addEventListener(SoftKeyboardEvent.SOFT_KEYBOARD_DEACTIVATE, (event: SoftKeyboardEvent) => {
      event.stopImmediatePropagation();
      this.onNativeSoftKeyboardDeactivate(event.triggerType);
    });
  }
  addListenersForASImpl(stageText: StageText, dispatcher: EventDispatcher): void {
    // The focus event is to reach the `StageText` and not `onNativeFocusOut`. This is why
    // `focusOutHandler` is a method and not an inline function: removing it needs the same
    // reference.
    this.removeEventListener(FocusEvent.FOCUS_OUT, this.focusOutHandler);
    for (const [type, isCancelable] of Object.entries(RELAYED))
      dispatcher.addEventListener(type, (event: Event) => {
        // The event goes on to the other listeners and its default action remains, so commands
        // such as Ctrl+C still work.
        if (isClipboardKey(event)) return;
        const copy = event.clone();
        // The clone takes over `bubbles` from the original, so it is reset before the copy is
        // dispatched.
        copy._bubbles = false;
        const isAllowed = stageText.dispatchEvent(copy);
        event.stopImmediatePropagation();
        // Preventing a copy has no effect on its original. For example, a prevented "keyDown" is
        // prevented here too, but a prevented "change" is not.
        if (isCancelable && !isAllowed) event.preventDefault();
      });
  }
  addFullScreenListeners(): void {
    this.stage?.addEventListener(FullScreenEvent.FULL_SCREEN, this.onFullScreenEvent);
  }
  /**
   * Must be called while the object is still on the stage, because without a stage there is
   * nothing to remove the listener from.
   */
  removeFullScreenListeners(): void {
    this.stage?.removeEventListener(FullScreenEvent.FULL_SCREEN, this.onFullScreenEvent);
  }
  onFullScreenEvent(_event: FullScreenEvent): void {
    this.onNativeDisplayStateChangeForStage();
  }
  focusOutHandler(event: FocusEvent): void {
    event.stopImmediatePropagation();
    this.onNativeFocusOut();
  }
  static {
    addUnbacked(this.prototype, {
      failing: [
        ...['onNativeFocusOut', 'onNativeSoftKeyboardActivate', 'onNativeSoftKeyboardActivating'],
        ...['onNativeSoftKeyboardDeactivate', 'onNativeDisplayStateChangeForStage'],
      ],
    });
    define(this, 'flash.text::StageTextImpl');
  }
}

/**
 * Only pressing the key counts: the "keyUp" event of Ctrl+C is relayed like that of other keys.
 */
const isClipboardKey = (event: Event): boolean =>
  event instanceof KeyboardEvent &&
  event.type === KeyboardEvent.KEY_DOWN &&
  event.ctrlKey &&
  CLIPBOARD_KEYS.includes(event.keyCode);
