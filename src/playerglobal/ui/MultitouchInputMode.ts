import { define } from '../../kernel/asc';

export class MultitouchInputMode {
  static readonly NONE = 'none';
  static readonly GESTURE = 'gesture';
  static readonly TOUCH_POINT = 'touchPoint';
  static {
    define(this, 'flash.ui::MultitouchInputMode', { final: true });
  }
}
