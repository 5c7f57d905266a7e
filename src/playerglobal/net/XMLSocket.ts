import { ASError, as, define, type int, toNumber, type uint } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { DataEvent, IOErrorEvent, ProgressEvent, SecurityErrorEvent } from '../events/statusEvents';
import type { ByteArray } from '../utils/ByteArray';
import { Socket } from './Socket';

const PASSED_ON = [Event.CLOSE, Event.CONNECT, IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR];

/** Returns the number of unread bytes up to the last complete UTF-8 character. */
function countWhole({ __bytes, _position, _length }: ByteArray): int {
  for (let back = 1; back <= 3 && _length - back >= _position; back++) {
    const byte = __bytes[_length - back]!;
    if ((byte & 0xc0) === 0x80) continue; // a continuation byte
    const size = byte < 0xc2 || byte > 0xf4 ? 1 : byte < 0xe0 ? 2 : byte < 0xf0 ? 3 : 4;
    return _length - _position - (size > back ? back : 0);
  }
  return _length - _position;
}

/**
 * Exchanges texts with a server. A zero byte is sent after each text. Received texts aren't separated: an event may
 * contain several, with zero characters between them.
 */
export class XMLSocket extends EventDispatcher {
  _timeout: uint = 20000;
  _socket: Socket | null = null;
  constructor(host: string | null = null, port: int = 80) {
    super();
    const name = as(host, String);
    const number = toNumber(port) | 0;
    if (name && number > 0) this.connect(name, number);
  }
  connect(host: string, port: int): void {
    if (this._socket) this.close();
    const socket = new Socket();
    this._socket = socket;
    socket.timeout = this._timeout;
    for (const type of PASSED_ON) socket.addEventListener(type, (event) => this.dispatchEvent(event));
    socket.addEventListener(ProgressEvent.SOCKET_DATA, () => this.__onSocketData(socket));
    socket.connect(host, port);
  }
  send(object: unknown): void {
    const socket = this.__getSocket();
    socket.writeUTFBytes(`${as(object, String)}`);
    socket.writeByte(0);
    socket.flush();
  }
  close(): void {
    const socket = this.__getSocket();
    this._socket = null;
    socket.removeEventListeners();
    if (socket.__link) socket.close(); // `__link` is null if the socket has timed out, or never started to connect
  }
  __getSocket(): Socket {
    if (!this._socket) throw new ASError('Operation attempted on invalid socket.', 2002);
    return this._socket;
  }
  get connected(): boolean {
    return this._socket?.connected ?? false;
  }
  get timeout(): uint {
    return this._timeout;
  }
  set timeout(value: uint) {
    this._timeout = toNumber(value) >>> 0;
    if (this._socket) this._socket.timeout = this._timeout;
  }
  /** Dispatches the received text. An incomplete last character is kept until more data arrives. */
  __onSocketData(socket: Socket): void {
    const text = socket.readUTFBytes(countWhole(socket._input));
    if (text) this.dispatchEvent(new DataEvent(DataEvent.DATA, false, false, text));
  }
  static {
    define(this, 'flash.net::XMLSocket');
  }
}
