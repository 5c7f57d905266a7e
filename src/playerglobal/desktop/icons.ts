// Icons of docks, system trays and windows. Web views have none: these classes only exist so that code can name them.
import { ASError, define, strict } from '../../kernel/asc';
import { IllegalOperationError } from '../errors/errors';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked, constants } from '../native/utils/surface';

export const NotificationType = constants('flash.desktop::NotificationType', {
  INFORMATIONAL: 'informational',
  CRITICAL: 'critical',
});
export const SystemIdleMode = constants('flash.desktop::SystemIdleMode', {
  NORMAL: 'normal',
  KEEP_AWAKE: 'keepAwake',
});

export class Icon extends EventDispatcher {
  _bitmaps: unknown[] | null = null;
  get bitmaps(): unknown[] | null {
    return this._bitmaps;
  }
  /**
   * Keeps the caller's own array instead of a copy, so later changes to that array are visible
   * through the getter.
   */
  set bitmaps(value: unknown[] | null) {
    this._bitmaps = strict(value, Array) as unknown[] | null;
  }
  static {
    define(this, 'flash.desktop::Icon');
  }
}
/**
 * The return type `never` lets the getters below return its result whatever type they promise.
 */
const refuse = (): never => ASError.throwError(IllegalOperationError, 2071);
/** The base class of icons. Its properties throw; subclasses replace them. */
export class InteractiveIcon extends Icon {
  override get bitmaps(): unknown[] | null {
    return refuse();
  }
  /**
   * The type is checked first, so a value that is no array is reported as such and not as 2071.
   * Getter and setter must be overridden together: an accessor with only one of them would hide
   * the other one of `Icon`.
   */
  override set bitmaps(value: unknown[] | null) {
    strict(value, Array);
    refuse();
  }
  get width(): number {
    return refuse();
  }
  get height(): number {
    return refuse();
  }
  static {
    define(this, 'flash.desktop::InteractiveIcon');
  }
}
/**
 * These names hide the throwing accessors of `InteractiveIcon` on the prototypes of the concrete
 * icons. Without them, reading `new DockIcon().width` would throw 2071 instead of giving
 * undefined.
 */
const MEMBERS = ['bitmaps', 'width', 'height'];
export class DockIcon extends InteractiveIcon {
  static {
    addUnbacked(DockIcon.prototype, { absent: [...MEMBERS, 'menu'], failing: ['bounce'] });
    define(this, 'flash.desktop::DockIcon');
  }
}
export class SystemTrayIcon extends InteractiveIcon {
  static readonly MAX_TIP_LENGTH = 63;
  static {
    addUnbacked(SystemTrayIcon.prototype, { absent: [...MEMBERS, 'menu', 'tooltip'] });
    define(this, 'flash.desktop::SystemTrayIcon');
  }
}
export class NativeWindowIcon extends InteractiveIcon {
  static {
    // A window icon has neither a menu nor a tooltip, so the shared names are enough.
    addUnbacked(NativeWindowIcon.prototype, { absent: MEMBERS });
    define(this, 'flash.desktop::NativeWindowIcon');
  }
}
