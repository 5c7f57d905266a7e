// System menus. Web views have none, so derived classes draw their own.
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
