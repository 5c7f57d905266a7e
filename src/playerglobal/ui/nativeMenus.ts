// Menus of the operating system. Web views don't have any, so subclasses display menus themselves.
import { as, define } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';

export class NativeMenu extends EventDispatcher {
  static {
    define(this, 'flash.display::NativeMenu');
  }
}
export class NativeMenuItem extends EventDispatcher {
  constructor(label = '', _isSeparator = false) {
    super();
    as(label, String);
  }
  static {
    define(this, 'flash.display::NativeMenuItem');
  }
}
