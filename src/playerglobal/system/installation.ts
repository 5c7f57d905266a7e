// Classes that would install applications or update the system. Web views don't allow that.
import { as, define, strict } from '../../kernel/asc';
import { ProductManager } from '../adobe/utils';
import type { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { IOErrorEvent } from '../events/statusEvents';
import { constants, surfaceClass } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import { XML } from '../xml/XML';

export const ApplicationInstallerMode = constants('flash.system::ApplicationInstallerMode', {
  INSTALL_ONLY: 'install_only',
  SHORTCUTS_ONLY: 'shortcuts_only',
  INSTALL_WITH_SHORTCUTS: 'install_with_shortcuts',
});
/**
 * Reports that nothing is installed, and `install` only has its argument converted.
 */
export const ApplicationInstaller = surfaceClass('flash.system::ApplicationInstaller', {
  base: EventDispatcher,
  fixed: { isInstalled: false },
  idle: { install: [(mode) => as(mode, String)] },
  statics: {
    idle: {
      stringsDigest: [[(strings) => strict(strings, XML)], null],
      iconDigest: [[(icon) => strict(icon, ByteArray)], null],
    },
  },
  final: true,
});

export const SystemUpdaterType = constants('flash.system::SystemUpdaterType', { SYSTEM: 'system' });
/**
 * Types that `SystemUpdater` reports as an I/O error. The constructor also listens for each entry,
 * so a type added here is both received and translated.
 */
const FAILURES = ['networkError', 'diskError', 'verifyError', 'error'];
/** Updates nothing. Only forwards the events of its `ProductManager`. */
export class SystemUpdater extends EventDispatcher {
  readonly _pm = new ProductManager();
  constructor() {
    super();
    // The arrow function keeps `this` and looks up the handler at each event, so an override in a
    // subclass is used.
    for (const type of [...FAILURES, 'cancel', 'complete'])
      this._pm.addEventListener(type, (event: Event) => this.onProductManagerEvent(event));
  }
  update(type: string): void {
    as(type, String);
  }
  cancel(): void {}
  onProductManagerEvent(event: Event): void {
    const isFailure = FAILURES.includes(event.type);
    // "diskError" and "verifyError" both become `IO_ERROR`, so listeners can't tell them apart.
    // "cancel" and "complete" keep their type. They are cloned because the original event is
    // already being dispatched by the `ProductManager`.
    this.dispatchEvent(isFailure ? new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false) : event.clone());
  }
  static {
    define(this, 'flash.system::SystemUpdater');
  }
}
