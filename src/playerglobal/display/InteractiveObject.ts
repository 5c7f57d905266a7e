import { define, type int, strict, toNumber } from '../../kernel/asc';
import { type Named, strictNamed } from '../../kernel/named';
import type { Event } from '../events/Event';
import { Rectangle } from '../geom/Rectangle';
import { InteractiveObjectInternal } from '../native/display/InteractiveObjectInternal';
import { Keyboard } from '../ui/Keyboard';
import { DisplayObject } from './DisplayObject';

const menuClass: Named<object> = { name: 'flash.ui::ContextMenu' };
const accessibilityClass: Named<object> = { name: 'flash.accessibility::AccessibilityImplementation' };

/**
 * The base class of objects that receive mouse and keyboard input. The settings for the tab order and for the frame
 * around the focused object are stored, but have no effect.
 */
export class InteractiveObject extends DisplayObject {
  declare readonly __internal: InteractiveObjectInternal;
  declare __tabEnabled: boolean | null;
  declare __tabIndex: int;
  declare __focusRect: unknown;
  declare _doubleClickEnabled: boolean;
  declare _contextMenu: object | null;
  override __createInternal(): InteractiveObjectInternal {
    return new InteractiveObjectInternal(this);
  }

  get mouseEnabled(): boolean {
    return this.__internal._mouseEnabled;
  }
  set mouseEnabled(value: boolean) {
    this.__internal._mouseEnabled = Boolean(value);
  }
  get doubleClickEnabled(): boolean {
    return this._doubleClickEnabled;
  }
  set doubleClickEnabled(value: boolean) {
    this._doubleClickEnabled = Boolean(value);
  }
  get contextMenu(): object | null {
    return this._contextMenu;
  }
  set contextMenu(value: object | null) {
    this._contextMenu = strictNamed(value, menuClass);
  }
  get tabEnabled(): boolean {
    return this.__tabEnabled ?? false;
  }
  set tabEnabled(value: boolean) {
    this.__tabEnabled = Boolean(value);
  }
  get tabIndex(): int {
    return this.__tabIndex;
  }
  set tabIndex(value: int) {
    this.__tabIndex = toNumber(value) | 0;
  }
  get focusRect(): unknown {
    return this.__focusRect;
  }
  set focusRect(value: unknown) {
    this.__focusRect = value;
  }
  get needsSoftKeyboard(): boolean {
    return false;
  }
  set needsSoftKeyboard(_value: boolean) {}
  get softKeyboardInputAreaOfInterest(): Rectangle | null {
    return null;
  }
  set softKeyboardInputAreaOfInterest(value: Rectangle | null) {
    strict(value, Rectangle);
  }
  requestSoftKeyboard(): boolean {
    return false;
  }
  get accessibilityImplementation(): object | null {
    return null;
  }
  set accessibilityImplementation(value: object | null) {
    strictNamed(value, accessibilityClass);
  }

  override toString(): string {
    return '[object InteractiveObject]';
  }

  /**
   * Dispatches events of keys, typed text and the clipboard. Text fields override this method to react before their
   * listeners are called.
   */
  __dispatchInteractive(event: Event): boolean {
    return this.__dispatch(event);
  }
  /** Returns true if the phone has to show its on-screen keyboard while this object has the focus. */
  __isKeyboardRequired(): boolean {
    if (!this.__hasEventListener('keyDown')) return this.__hasEventListener('textInput');
    return !Keyboard.hasVirtualKeyboard;
  }
  /** Returns true if the player can type text into this object. */
  __isTextInput(): boolean {
    return false;
  }
  /** Returns the mouse cursor to show while the pointer is over this object. Null: its parent decides. */
  __getCursor(): string | null {
    return null;
  }
  static {
    define(this, 'flash.display::InteractiveObject', {
      defaults: {
        __tabEnabled: null,
        __tabIndex: -1,
        __focusRect: null,
        _doubleClickEnabled: false,
        _contextMenu: null,
      },
    });
  }
}
