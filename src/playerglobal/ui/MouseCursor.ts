import { define } from '../../kernel/asc';
import { Capabilities } from '../system/Capabilities';

export class MouseCursor {
  static readonly AUTO = 'auto';
  static readonly ARROW = 'arrow';
  static readonly BUTTON = 'button';
  static readonly HAND = 'hand';
  static readonly IBEAM = 'ibeam';

  static isValid(name: string | null): boolean {
    return name !== null && ['auto', 'arrow', 'button', 'hand', 'ibeam'].includes(name);
  }
  /** Converts the name of a cursor to its name in CSS. Names that aren't listed are the same in both. */
  static toCSS(name: string): string {
    switch (name) {
      case MouseCursor.ARROW:
        return 'default';
      case MouseCursor.BUTTON:
        return 'pointer';
      case MouseCursor.HAND:
        return Capabilities.CONSTS.browser === 'Firefox' ? 'grab' : 'pointer';
      case MouseCursor.IBEAM:
        return 'text';
      default:
        return name;
    }
  }
  static {
    define(this, 'flash.ui::MouseCursor', { final: true, plain: true });
  }
}
