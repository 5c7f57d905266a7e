import { define } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { hooks } from '../hooks';
import { DisplayObjectInternal } from './DisplayObjectInternal';
import { Search } from './flags';

export class InteractiveObjectInternal extends DisplayObjectInternal {
  _mouseEnabled = true;
  override __isInteractive(): boolean {
    return true;
  }
  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    search: Search,
    owner: DisplayObjectInternal,
  ): boolean {
    return (search !== Search.MOUSE || this._mouseEnabled) && super.__hitTest(x, y, shape, list, search, owner);
  }
  /** Returns true while the page's hidden text input has the keyboard focus. */
  __isKeyboardFocused(): boolean {
    return hooks.keyboard?.isFocused() ?? false;
  }
  static {
    define(this, 'flash.__native.display::InteractiveObjectInternal', { plain: true });
  }
}
