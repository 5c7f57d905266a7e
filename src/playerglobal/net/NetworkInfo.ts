/*
 * Passes network changes from the application object on to the listeners of this object. The
 * constructor subscribes, and onNetworkChange dispatches what arrives. Finding an instance or
 * listing interfaces has no implementation here.
 */
import { define, strict } from '../../kernel/asc';
import { NativeApplication } from '../desktop/NativeApplication';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked } from '../native/utils/surface';
import type { Vector$any } from '../vec/Vector';
import type { NetworkInterface } from './networkInterfaces';

/** Dispatches an event if the network has changed. Web views provide no list of networks. */
export class NetworkInfo extends EventDispatcher {
  static readonly isSupported = false;
  /**
   * Only declared, like findInterfaces; the static block registers both as failing.
   */
  declare static readonly getInstance: () => NetworkInfo;
  declare readonly findInterfaces: () => Vector$any<NetworkInterface | null>;
  static get networkInfo(): NetworkInfo {
    // Depends on getInstance, so reading this property has the same outcome as calling that
    // method.
    return NetworkInfo.getInstance();
  }
  constructor() {
    super();
    // Each new instance adds its own listener to the shared application object.
    NativeApplication.nativeApplication.addEventListener(Event.NETWORK_CHANGE, this.onNetworkChange);
  }
  onNetworkChange(event: Event): void {
    this.dispatchEvent(strict(event, Event)!);
  }
  static {
    addUnbacked(NetworkInfo, { failing: ['getInstance'] });
    addUnbacked(NetworkInfo.prototype, { failing: ['findInterfaces'] });
    define(this, 'flash.net::NetworkInfo', { unlisted: ['onNetworkChange'] });
  }
}
