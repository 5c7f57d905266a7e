/*
 * Adds a mouse switch to display objects: with `_mouseEnabled` false, an object still counts as
 * interactive but no longer accepts the mouse.
 */
import { define } from '../../../kernel/asc';
import { hooks } from '../hooks';
import { DisplayObjectInternal } from './DisplayObjectInternal';

export class InteractiveObjectInternal extends DisplayObjectInternal {
  _mouseEnabled = true;
  override __renew(): void {
    super.__renew();
    // The field initializer runs only at construction, so without this a renewed object could keep
    // false.
    this._mouseEnabled = true;
  }
  override __isInteractive(): boolean {
    return true;
  }
  override __acceptsMouse(): boolean {
    return this._mouseEnabled;
  }
  /** Returns true while the page's hidden text input has the keyboard focus. */
  __isKeyboardFocused(): boolean {
    return hooks.keyboard?.isFocused() ?? false;
  }
  static {
    define(this, 'flash.__native.display::InteractiveObjectInternal', { plain: true });
  }
}
