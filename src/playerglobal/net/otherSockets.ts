// Sockets that web views don't support: servers, UDP, and connections between programs on the same device.
import { as, define, type int, toNumber } from '../../kernel/asc';
import { getHostName } from '../../kernel/utils/urls';
import { EventDispatcher } from '../events/EventDispatcher';
import { addUnbacked, surfaceClass } from '../native/utils/surface';

const toText = (value: unknown) => as(value, String);

export class ServerSocket extends EventDispatcher {
  static readonly isSupported = false;
  /**
   * `declare` prevents these members from becoming fields of each instance, which would hide the
   * properties that `addUnbacked` puts on the prototype.
   */
  declare readonly localAddress: string | undefined;
  declare readonly localPort: int | undefined;
  declare readonly internalBind: (port: int, address: string | null) => void;
  declare readonly internalListen: (backlog: int) => void;
  declare readonly internalClose: () => void;
  declare readonly internalListening: () => boolean;
  declare readonly internalBound: () => boolean;
  /**
   * The arguments are converted before the internal method is reached, so errors of the conversion
   * come first. `| 0` makes the port a 32-bit integer: 8080.9 becomes 8080, and NaN becomes 0.
   */
  bind(localPort: int = 0, localAddress = '0.0.0.0'): void {
    const port = toNumber(localPort) | 0;
    const address = toText(localAddress);
    this.internalBind(port, address);
  }
  listen(backlog: int = 0): void {
    const count = toNumber(backlog) | 0;
    this.internalListen(count);
  }
  close(): void {
    this.internalClose();
  }
  /**
   * Reading this throws a TypeError instead of returning false, because `internalListening` is one
   * of the failing members.
   */
  get listening(): boolean {
    return this.internalListening();
  }
  get bound(): boolean {
    return this.internalBound();
  }
  static {
    addUnbacked(ServerSocket.prototype, {
      absent: ['localAddress', 'localPort'],
      failing: ['internalBind', 'internalListen', 'internalClose', 'internalListening', 'internalBound'],
    });
    define(this, 'flash.net::ServerSocket', {
      unlisted: ['internalBind', 'internalListen', 'internalClose', 'internalListening', 'internalBound'],
    });
  }
}

/**
 * Programs are expected to read `isSupported` first, since the methods listed as failing throw an
 * error.
 */
export const DatagramSocket = surfaceClass('flash.net::DatagramSocket', {
  base: EventDispatcher,
  absent: ['connected', 'bound', 'localAddress', 'remoteAddress', 'localPort', 'remotePort'],
  failing: ['bind', 'connect', 'receive', 'send', 'close'],
  statics: { fixed: { isSupported: false } },
});

export class LocalConnection extends EventDispatcher {
  static readonly isSupported = false;
  /**
   * This is determined for each new instance, so `location` must exist by then. A page with a
   * `file:` address gets `localhost`.
   */
  readonly domain: string | null = getHostName(location.href);
  client: object | null = null;
  isPerUser = false;
  static {
    // Unlike the sockets above, these methods can be called without an error: they convert the
    // listed arguments and do nothing else.
    addUnbacked(LocalConnection.prototype, {
      idle: { connect: [toText], send: [toText, toText], allowDomain: [], allowInsecureDomain: [], close: [] },
    });
    define(this, 'flash.net::LocalConnection');
  }
}

/**
 * The pair contains the converters of the arguments, here none, and the result, which is null.
 */
export const NetMonitor = surfaceClass('flash.net::NetMonitor', {
  base: EventDispatcher,
  idle: { listStreams: [[], null] },
});
