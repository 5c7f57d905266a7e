// Requests for media that a server offers as many short files. They are never sent, because such media isn't supported.
import { as, define, strict } from '../../kernel/asc';
import type { Event } from '../events/Event';
import { AVHTTPStatusEvent } from '../events/mediaEvents';
import { HTTPStatusEvent } from '../events/statusEvents';
import { URLLoader } from '../net/URLLoader';
import { URLRequest } from '../net/URLRequest';
import { URLStream } from '../net/URLStream';

export class AVURLStream extends URLStream {
  override load(request: URLRequest): void {
    strict(request, URLRequest);
  }
  set cookieHeader(value: string) {
    as(value, String);
  }
  static {
    define(this, 'flash.media::AVURLStream');
  }
}

const RESPONSES: readonly string[] = [HTTPStatusEvent.HTTP_RESPONSE_STATUS, AVHTTPStatusEvent.AV_HTTP_RESPONSE_STATUS];

export class AVURLLoader extends URLLoader {
  private readonly onResponse = (event: Event): void => this.__forward(event);
  override __createStream(): AVURLStream {
    return new AVURLStream();
  }
  get stream(): AVURLStream {
    return this._stream as AVURLStream;
  }
  set cookieHeader(value: string) {
    this.stream.cookieHeader = value;
  }
  /** Events of the HTTP response are only forwarded after a listener for them was added. */
  override addEventListener(...given: Parameters<URLLoader['addEventListener']>): void {
    super.addEventListener(...given);
    if (RESPONSES.includes(given[0])) this._stream.addEventListener(given[0], this.onResponse);
  }
  static {
    define(this, 'flash.media::AVURLLoader');
  }
}
