/*
 * Loads a whole HTTP response into a byte array and reports progress through events. `load` first
 * turns the request into a plain message, cancels the current transfer, and starts a timer that
 * hands the message to `__send`. From there, callbacks of the XMLHttpRequest drive everything, and
 * each carries its own request object. Comparing that object with `_request` is what keeps late
 * callbacks of a replaced or closed request from having an effect. The reading members work on the
 * shared `_data`.
 */
import { ASTypeError, define, scheduler, strict, type uint } from '../../kernel/asc';
import { Event } from '../events/Event';
import { HTTPStatusEvent, IOErrorEvent, ProgressEvent, SecurityErrorEvent } from '../events/statusEvents';
import { ByteArray } from '../utils/ByteArray';
import { IDataInput } from '../utils/IDataInput';
import { DataReceiver } from './DataReceiver';
import { URLRequest } from './URLRequest';
import { URLRequestHeader } from './URLRequestHeader';
import { URLRequestMethod } from './URLRequestMethod';
import { URLVariables } from './URLVariables';

const CONTENT_TYPE = 'content-type';
const OVERRIDE = 'x-http-method-override';
const FORM = 'application/x-www-form-urlencoded';

interface Message {
  method: string;
  address: string;
  headers: [name: string, value: string][];
  body: string | Uint8Array<ArrayBuffer> | null;
}

function toMessage(request: URLRequest): Message {
  if (request._url === null)
    throw new ASTypeError('Cannot access a property or method of a null object reference.', 1009);
  const method = request._method || URLRequestMethod.GET;
  // Headers without a name are dropped, because `setRequestHeader` throws on an empty name. The
  // override header is dropped whatever its case.
  const headers = (request._requestHeaders ?? [])
    .map(({ name, value }): [string, string] => [name ?? '', value ?? ''])
    .filter(([name]) => name && name.toLowerCase() !== OVERRIDE);
  const message = { method, address: URLRequest.__absoluteURL(request._url), headers, body: null as Message['body'] };
  const { data } = request;
  let type = request._contentType;
  // The bytes are copied, because the message is sent later and the program may change its array
  // until then.
  if (data instanceof ByteArray) message.body = data.__bytes.slice();
  else if (data instanceof URLVariables) {
    const variables = URLVariables.__encode(data);
    if (method === URLRequestMethod.POST) {
      message.body = variables;
      type ??= FORM;
    } else message.address += `${message.address.includes('?') ? '&' : '?'}${variables}`;
  } else if (data) message.body = typeof data === 'string' ? data : toJSON(data);
  // A content type among the headers wins over the one of the request, but only if it has a value.
  // Adding both would make the browser join them into one header.
  const isTyped = headers.some(([name, value]) => name.toLowerCase() === CONTENT_TYPE && value);
  if (type && !isTyped) headers.push(['Content-Type', type]);
  return message;
}
/** Converts data to JSON. Returns null if that is impossible, for example because an object contains itself. */
function toJSON(data: unknown): string | null {
  try {
    return JSON.stringify(data);
  } catch {
    return null;
  }
}
/**
 * Splits at the first ": " only, so "location: a: b" gives the name "location" and the value "a:
 * b". Lines without this separator, such as the empty one at the end, are skipped.
 */
const readHeaders = (text: string): URLRequestHeader[] =>
  text
    .split('\n')
    .map((line) => line.replace('\r', ''))
    .filter((line) => line.includes(': '))
    .map((line) => new URLRequestHeader(line.slice(0, line.indexOf(': ')), line.slice(line.indexOf(': ') + 2)));

/** Loads data from a URL. The data can only be read when it is complete. A new request cancels the previous one. */
export class URLStream extends DataReceiver implements IDataInput {
  readonly _data = new ByteArray();
  /** The current request, or null after `close`. Events of all others are ignored. */
  _request: XMLHttpRequest | null = null;
  /** The id of the timer that sends the request. 0: none. */
  _timeout: uint = 0;

  load(request: URLRequest): void {
    // Built before `close`, so that an invalid request throws while the current transfer goes on
    // undisturbed.
    const message = toMessage(strict(request, URLRequest)!);
    this.close();
    // Even with a delay of 0 the request starts only after the calling code has finished, so
    // listeners added right after `load` still get its events.
    this._timeout = scheduler.setTimeout(() => this.__send(message), 0);
  }
  /** Cancels the request. No events are dispatched afterwards. */
  close(): void {
    scheduler.clearTimeout(this._timeout);
    this._timeout = 0;
    const request = this._request;
    // Must be cleared before `abort`, which can call `onreadystatechange` at once. The handler
    // then finds another current request and dispatches nothing.
    this._request = null;
    request?.abort();
  }
  __send({ method, address, headers, body }: Message): void {
    this._timeout = 0;
    const request = new XMLHttpRequest();
    // Set before `open`, because `__fail` in the catch block dispatches only for the current
    // request.
    this._request = request;
    try {
      request.open(method, address);
      request.responseType = 'arraybuffer';
      for (const [name, value] of headers) request.setRequestHeader(name, value);
      // Assigned after `open`, whose own state change would otherwise cause a status event.
      request.onreadystatechange = () => this.__onReadyStateChange(request);
      request.onprogress = ({ loaded, total }) => this.__notifyProgress(request, loaded, total);
      request.send(body);
    } catch (e) {
      this.__fail(request, (e as Error).message);
    }
  }
  /**
   * Runs at each state change and reports the status each time, but adds the response headers only
   * at the end. The outcome follows from the final status: 200 to 299 completes, another number
   * such as 404 is an I/O error, and 0 is a security error.
   */
  __onReadyStateChange(request: XMLHttpRequest): void {
    const { status, readyState } = request;
    const isDone = readyState === XMLHttpRequest.DONE;
    const event = new HTTPStatusEvent(HTTPStatusEvent.HTTP_STATUS, false, false, status);
    if (isDone) event.responseHeaders = readHeaders(request.getAllResponseHeaders());
    this.__notify(request, event);
    // A listener of the status event may have called `close` or `load`. The old response must not
    // overwrite `_data` then.
    if (!isDone || this._request !== request) return;
    // The bytes are stored before the status is examined, so the body of a 404 response can be
    // read as well. A missing response leaves the array empty.
    this._data.__fromArrayBuffer((request.response as ArrayBuffer | null) ?? new ArrayBuffer(0));
    if (status >= 200 && status < 300) {
      this.__notifyProgress(request, this._data.length, this._data.length);
      this.__notify(request, new Event(Event.COMPLETE));
    } else if (status) this.__fail(request, '');
    else this.__notify(request, new SecurityErrorEvent(SecurityErrorEvent.SECURITY_ERROR));
  }
  /** Dispatches an event, or queues it while the page is hidden. */
  __notify(request: XMLHttpRequest, event: Event): void {
    scheduler.handler(() => {
      // Compared when the event is dispatched, not when it is queued, because the request may have
      // been replaced in between.
      if (this._request === request) this.dispatchEvent(event);
    })();
  }
  __notifyProgress(request: XMLHttpRequest, loaded: number, total: number): void {
    this.__notify(request, new ProgressEvent(ProgressEvent.PROGRESS, false, false, loaded, total));
  }
  __fail(request: XMLHttpRequest, reason: string): void {
    this.__notify(request, new IOErrorEvent(IOErrorEvent.IO_ERROR, false, false, reason));
  }

  override get __received(): ByteArray {
    return this._data;
  }
  get connected(): boolean {
    return false;
  }
  get bytesAvailable(): uint {
    return this._data.bytesAvailable;
  }
  get objectEncoding(): uint {
    return this._data.objectEncoding;
  }
  set objectEncoding(value: uint) {
    this._data.objectEncoding = value;
  }
  get endian(): string {
    return this._data.endian;
  }
  set endian(value: string) {
    this._data.endian = value;
  }
  static {
    define(this, 'flash.net::URLStream', { implements: [IDataInput] });
  }
}
