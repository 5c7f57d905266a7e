/*
 * Stands in for a server connection without opening one. connect answers with an error event,
 * while the other methods at most check their arguments and return. Writable settings are plain
 * fields that only keep their values; the state of the connection is read-only and fixed in the
 * static block.
 */
import { as, define, scheduler, strict, type uint } from '../../kernel/asc';
import { EventDispatcher } from '../events/EventDispatcher';
import { IOErrorEvent } from '../events/statusEvents';
import { addUnbacked } from '../native/utils/surface';
import { ObjectEncoding } from './ObjectEncoding';
import { Responder } from './Responder';

/** A connection to a media server. This isn't supported, so every attempt fails. */
export class NetConnection extends EventDispatcher {
  static defaultObjectEncoding: uint = ObjectEncoding.DEFAULT;
  client: object = this;
  /**
   * Copies the static default when the object is created. A later change of the default affects
   * only new connections.
   */
  objectEncoding: uint = NetConnection.defaultObjectEncoding;
  httpIdleTimeout = 0;
  maxPeerConnections: uint = 8;
  proxyType = 'none';
  /**
   * These properties are only declared, since their fixed values are registered on the prototype
   * in the static block. Real fields would hide them.
   */
  declare readonly connected: boolean;
  declare readonly usingTLS: boolean;
  declare readonly connectedProxyType: string | null;
  declare readonly farID: string | null;
  declare readonly farNonce: string | null;
  declare readonly nearID: string | null;
  declare readonly nearNonce: string | null;
  declare readonly protocol: string | null;
  declare readonly uri: string | null;
  declare readonly unconnectedPeerStreams: unknown[] | null;
  connect(command: string, ..._rest: unknown[]): void {
    as(command, String);
    // The event is sent from a timer, after connect has returned, so that listeners added right
    // after the call still receive it.
    scheduler.setTimeout(() => this.dispatchEvent(new IOErrorEvent(IOErrorEvent.IO_ERROR)), 0);
  }
  call(command: string, responder: Responder, ..._rest: unknown[]): void {
    as(command, String);
    // The responder is checked but not kept, so neither of its functions is called.
    strict(responder, Responder);
  }
  addHeader(operation: string, _mustUnderstand = false, _param: object | null = null): void {
    as(operation, String);
  }
  close(): void {}
  static {
    define(this, 'flash.net::NetConnection');
    addUnbacked(NetConnection.prototype, {
      fixed: {
        connected: false,
        usingTLS: false,
        connectedProxyType: null,
        farID: null,
        farNonce: null,
        nearID: null,
        nearNonce: null,
        protocol: null,
        uri: null,
        unconnectedPeerStreams: null,
      },
    });
  }
}
