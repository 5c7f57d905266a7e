import {
  ArgumentError,
  ASRangeError,
  as,
  define,
  type int,
  SecurityError,
  scheduler,
  strict,
  toNumber,
  type uint,
} from '../../kernel/asc';
import { IOError } from '../errors/errors';
import { Event } from '../events/Event';
import { IOErrorEvent, ProgressEvent, SecurityErrorEvent } from '../events/statusEvents';
import { networkObjects } from '../native/stage/frameLists';
import { encodeText } from '../native/utils/codePages';
import { addUnbacked } from '../native/utils/surface';
import { ByteArray } from '../utils/ByteArray';
import { Endian } from '../utils/Endian';
import { IDataInput } from '../utils/IDataInput';
import { IDataOutput } from '../utils/IDataOutput';
import { DataReceiver } from './DataReceiver';

const LAST_PORT = 65534;
const MAX_TEXT_LENGTH = 65535;
/** The code that a WebSocket reports if the connection was lost. */
const ABNORMAL = 1006;

const invalid = () => new IOError('Operation attempted on invalid socket.');
const notOpen = () => new IOError('An I/O error occurred on the socket, or the socket is not open.');

/**
 * Returns the URL of a WebSocket. `host` can end with a path. If it starts with a scheme, such as "https://", the
 * scheme is replaced.
 */
function toAddress(host: string | null, port: int): string {
  const parts = host?.match(/^(?:.*:\/\/)?(?!.*:\/\/)(\[?)([-.:a-z\d]+)\]?\/?(.*)$/i);
  if (!parts) throw new ArgumentError('One of the parameters is invalid.', 2004);
  const [, bracket, name, path] = parts;
  return `${location.protocol === 'https:' ? 'wss' : 'ws'}://${bracket ? `[${name}]` : name}:${port}/${path}`;
}

/** A WebSocket that is connected, or is trying to connect. */
interface Link {
  readonly webSocket: WebSocket;
  /** The id of the timer that reports a failure if connecting takes too long. 0: none. */
  timeout: uint;
  hasFailed: boolean;
}

/** Exchanges data with a WebSocket server. All data that a program writes during a frame is sent as one message. */
export class Socket extends DataReceiver implements IDataInput, IDataOutput {
  timeout: uint = 20000;
  /** Stored, but has no effect. */
  objectEncoding: uint = 0;
  _endian: string | null = null;
  _input = new ByteArray();
  _output = new ByteArray();
  /**
   * The current connection. Null before `connect` and after `close`. If the server has closed the connection, it isn't
   * null, so that received data can still be read.
   */
  __link: Link | null = null;
  /** The last connection, even after `close`. Needed to report when it has ended. */
  __latest: Link | null = null;

  constructor(host: string | null = null, port: int = 0) {
    super();
    const name = as(host, String);
    const number = toNumber(port) | 0;
    if (name && number > 0) this.connect(name, number);
  }
  connect(host: string, port: int): void {
    const number = toNumber(port) | 0;
    if (number <= 0 || number > LAST_PORT) throw new SecurityError('Invalid socket port number specified.', 2003);
    const address = toAddress(as(host, String), number);
    if (this.__link) this.close();
    this._input = new ByteArray();
    this._output = new ByteArray();
    this._endian = Endian.BIG_ENDIAN;
    this.__open(new WebSocket(address));
  }
  __open(webSocket: WebSocket): void {
    const link: Link = { webSocket, timeout: 0, hasFailed: false };
    this.__link = this.__latest = link;
    if (this.timeout > 0) link.timeout = scheduler.setTimeout(() => this.__cleanSocket(), this.timeout);
    webSocket.binaryType = 'arraybuffer';
    webSocket.onopen = () => this.__onOpen(link);
    webSocket.onmessage = ({ data }) => this.__onMessage(link, data);
    webSocket.onerror = () => {
      link.hasFailed = true;
    };
    webSocket.onclose = ({ code }) => this.__onClose(link, code);
    networkObjects.__add(this);
  }
  close(): void {
    if (!this.__link) throw invalid();
    this.__cleanSocket();
  }
  /** Starts to close the connection. "close" is dispatched when that is done. */
  __cleanSocket(): void {
    const link = this.__link!;
    this.__link = null;
    this.__release(link);
    link.webSocket.close();
  }
  /** Stops the timer for connecting, and no longer sends data after each frame. */
  __release(link: Link): void {
    scheduler.clearTimeout(link.timeout);
    networkObjects.__remove(this);
  }

  __onOpen(link: Link): void {
    scheduler.clearTimeout(link.timeout);
    this.__notify(link, new Event(Event.CONNECT));
  }
  __onMessage(link: Link, data: string | ArrayBuffer): void {
    if (this.__link !== link) return;
    const input = this._input;
    if (!input.bytesAvailable) input.clear();
    const position = input._position;
    input._position = input._length;
    input.__writeRaw(typeof data === 'string' ? encodeText(data, 'utf-8') : new Uint8Array(data));
    input._position = position;
    const count = input.bytesAvailable;
    if (count) this.__notify(link, new ProgressEvent(ProgressEvent.SOCKET_DATA, false, false, count, 0));
  }
  __onClose(link: Link, code: int): void {
    if (this.__link === link) this.__release(link);
    if (link.hasFailed)
      this.__notify(
        link,
        code === ABNORMAL
          ? new SecurityErrorEvent(SecurityErrorEvent.SECURITY_ERROR)
          : new IOErrorEvent(IOErrorEvent.IO_ERROR),
        true,
      );
    this.__notify(link, new Event(Event.CLOSE), true);
  }
  /**
   * Dispatches an event, or waits until the page is visible. Events of old connections are ignored, but after `close`
   * the end is still reported (`isEnd`).
   */
  __notify(link: Link, event: Event, isEnd = false): void {
    scheduler.handler(() => {
      if ((isEnd ? this.__latest : this.__link) === link) this.dispatchEvent(event);
    })();
  }

  flush(): void {
    const { webSocket } = this.__requireConnection();
    const output = this._output;
    if (!output._length) return;
    if (webSocket.readyState === WebSocket.CONNECTING) throw invalid();
    webSocket.send(output.__bytes);
    output.clear();
  }
  /** Called after each frame: sends the data that was written during the frame. */
  __flush(): void {
    if (this.connected) this.flush();
  }
  /** Returns the connection. Throws an error if it is closed or being closed. */
  __requireConnection(): Link {
    const link = this.__link;
    if (!link || link.webSocket.readyState > WebSocket.OPEN) throw notOpen();
    return link;
  }
  get connected(): boolean {
    return this.__link?.webSocket.readyState === WebSocket.OPEN;
  }
  get bytesAvailable(): uint {
    return this._input.bytesAvailable;
  }
  get bytesPending(): uint {
    return this._output._length;
  }
  /** Each `connect` resets the byte order to its default. */
  get endian(): string {
    return this._endian!;
  }
  set endian(value: string) {
    this._endian = as(value, String);
    this._input.endian = this._output.endian = this._endian!;
  }

  override get __received(): ByteArray {
    if (!this.__link) throw notOpen();
    return this._input;
  }

  /** The data that isn't sent yet. Throws an error if the connection is closed. */
  get __written(): ByteArray {
    this.__requireConnection();
    return this._output;
  }
  writeBytes(bytes: ByteArray, offset: uint = 0, count: uint = 0): void {
    this.__written.writeBytes(bytes, offset, count);
  }
  writeBoolean(value: boolean): void {
    this.__written.writeBoolean(value);
  }
  writeByte(value: int): void {
    this.__written.writeByte(value);
  }
  writeShort(value: int): void {
    this.__written.writeShort(value);
  }
  writeInt(value: int): void {
    this.__written.writeInt(value);
  }
  writeUnsignedInt(value: uint): void {
    this.__written.writeUnsignedInt(value);
  }
  writeFloat(value: number): void {
    this.__written.writeFloat(value);
  }
  writeDouble(value: number): void {
    this.__written.writeDouble(value);
  }
  writeMultiByte(text: string, codePage: string): void {
    this.__written.writeMultiByte(text, codePage);
  }
  writeUTF(text: string): void {
    const output = this.__written;
    if (encodeText(`${as(text, String)}`, 'utf-8').length > MAX_TEXT_LENGTH)
      throw new ASRangeError('The length is larger than 65535.', 0);
    output.writeUTF(text);
  }
  writeUTFBytes(text: string): void {
    this.__written.writeUTFBytes(text);
  }
  writeObject(value: unknown): void {
    this.__written.writeObject(value);
  }
  static {
    define(this, 'flash.net::Socket', { implements: [IDataInput, IDataOutput] });
  }
}

/** A socket with encryption. All sockets are encrypted if the page is, so this class only exists for compatibility. */
export class SecureSocket extends Socket {
  static readonly isSupported = false;
  declare readonly isSupported: boolean;
  declare readonly serverCertificate: object | null;
  declare readonly serverCertificateStatus: string | null;
  declare readonly addBinaryChainBuildingCertificate: (certificate: ByteArray, trusted: boolean) => void;
  // biome-ignore lint/complexity/noUselessConstructor: unlike that of `Socket`, it has no parameters
  constructor() {
    super();
  }
  static {
    addUnbacked(SecureSocket.prototype, {
      fixed: { isSupported: false, serverCertificate: null, serverCertificateStatus: null },
      idle: { addBinaryChainBuildingCertificate: [(certificate) => strict(certificate, ByteArray), Boolean] },
    });
    define(this, 'flash.net::SecureSocket');
  }
}
