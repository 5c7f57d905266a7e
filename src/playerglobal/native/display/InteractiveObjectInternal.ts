import { define, type int } from '../../../kernel/asc';
import type { DisplayObject } from '../../display/DisplayObject';
import { keyboard } from '../stage/keyboard';
import { DisplayObjectInternal } from './DisplayObjectInternal';

export class InteractiveObjectInternal extends DisplayObjectInternal {
  /** How many objects that take the mouse in their children's place are being searched: whatever lies in them is part of them. */
  static __wholes: int = 0;
  _mouseEnabled = true;
  override __isInteractive(): boolean {
    return true;
  }
  override __hitTest(
    x: number,
    y: number,
    shape: boolean,
    list: DisplayObject[] | null,
    mouse: boolean,
    owner: DisplayObjectInternal,
  ): boolean {
    if (mouse && !this._mouseEnabled && !InteractiveObjectInternal.__wholes) return false;
    return super.__hitTest(x, y, shape, list, mouse, owner);
  }
  /** The page's hidden input has the keys. */
  __isKeyboardFocused(): boolean {
    return keyboard.instance?.isFocused() ?? false;
  }
  static {
    define(this, 'flash.__native.display::InteractiveObjectInternal', { plain: true });
  }
}
