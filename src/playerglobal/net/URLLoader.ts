/*
 * Runs each load through one `URLStream` and passes the stream's events on as its own. Progress
 * events first update the byte counts. Events that end a load, whether it succeeded or failed,
 * first convert the stream's bytes into `data`. Listeners therefore find the loader up to date
 * when they are called.
 */
import { as, define, type uint } from '../../kernel/asc';
import { Event } from '../events/Event';
import { EventDispatcher } from '../events/EventDispatcher';
import { HTTPStatusEvent, IOErrorEvent, ProgressEvent, SecurityErrorEvent } from '../events/statusEvents';
import { ByteArray } from '../utils/ByteArray';
import { URLLoaderDataFormat } from './URLLoaderDataFormat';
import type { URLRequest } from './URLRequest';
import { URLStream } from './URLStream';
import { URLVariables } from './URLVariables';

/** Loads a text, bytes or URL variables. Dispatches the same events as the `URLStream` that it uses. */
export class URLLoader extends EventDispatcher {
  data: unknown = null;
  bytesLoaded: uint = 0;
  bytesTotal: uint = 0;
  _dataFormat: string | null = URLLoaderDataFormat.TEXT;
  /**
   * Created while the fields are initialized. If a subclass overrides `__createStream`, the
   * override runs before the subclass's own fields are set.
   */
  readonly _stream = this.__createStream();
  constructor(request: URLRequest | null = null) {
    super();
    for (const type of [Event.OPEN, HTTPStatusEvent.HTTP_STATUS])
      this._stream.addEventListenerFirst(type, (event) => this.__forward(event));
    this._stream.addEventListenerFirst(ProgressEvent.PROGRESS, (event) => this.__onProgress(event as ProgressEvent));
    for (const type of [Event.COMPLETE, IOErrorEvent.IO_ERROR, SecurityErrorEvent.SECURITY_ERROR])
      this._stream.addEventListenerFirst(type, (event) => this.__onEnd(event));
    if (request) this.load(request);
  }
  __createStream(): URLStream {
    return new URLStream();
  }
  get dataFormat(): string | null {
    return this._dataFormat;
  }
  set dataFormat(value: string | null) {
    // Read only when a load ends, so a change during loading still affects its result.
    this._dataFormat = as(value, String);
  }
  load(request: URLRequest): void {
    this._stream.load(request);
  }
  close(): void {
    this._stream.close();
  }
  __forward(event: Event): void {
    // Clears the target that the stream has set, so that the second dispatch can report this
    // loader.
    event.__setTarget(null, null);
    this.dispatchEvent(event);
  }
  __onProgress(event: ProgressEvent): void {
    // Converts to an unsigned 32-bit integer, which wraps: 4294967297 would become 1.
    this.bytesLoaded = event.bytesLoaded >>> 0;
    this.bytesTotal = event.bytesTotal >>> 0;
    this.__forward(event);
  }
  __onEnd(event: Event): void {
    this.__convert();
    this.__forward(event);
  }
  /**
   * Values other than "text" and "variables", including null, give bytes. In the variables format,
   * an empty response leaves `data` as it was.
   */
  __convert(): void {
    const bytes = this._stream._data;
    if (this._dataFormat === URLLoaderDataFormat.TEXT) this.data = bytes.toString();
    else if (this._dataFormat !== URLLoaderDataFormat.VARIABLES)
      this.data = new ByteArray().__fromArrayBuffer(bytes.__bytes); // the stream reuses its own object for the next load
    else if (bytes.length) this.data = new URLVariables(bytes.toString());
  }
  static {
    define(this, 'flash.net::URLLoader');
  }
}
