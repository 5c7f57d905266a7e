import { as, define, strict, type uint } from '../../kernel/asc';
import { settings } from '../../kernel/settings';
import { Loader } from '../display/Loader';
import { Event } from '../events/Event';
import type { EventDispatcher } from '../events/EventDispatcher';
import { HTTPStatusEvent, IOErrorEvent, ProgressEvent, SecurityErrorEvent } from '../events/statusEvents';
import { addUnbacked } from '../native/utils/surface';
import { navigateToURL } from '../net/navigate';
import { URLRequest } from '../net/URLRequest';
import { URLRequestHeader } from '../net/URLRequestHeader';
import { URLRequestMethod } from '../net/URLRequestMethod';
import { URLStream } from '../net/URLStream';
import { Capabilities } from '../system/Capabilities';
import { LoaderContext } from '../system/LoaderContext';
import { ByteArray } from '../utils/ByteArray';
import { copyDefined } from './copyDefined';
import { HTMLLoader } from './HTMLLoader';

type Headers = readonly URLRequestHeader[];
type Handlers = readonly (readonly [type: string, handler: (event: never) => void])[];

const NATIVE = [
  'nativeInit',
  'nativeReceivedRedirect',
  'nativeReceivedResponse',
  'nativeReceivedData',
  'nativeCanLoadDataURL',
  'nativeIsSynchronous',
  'nativeReceivedRawDataURLBuffer',
  'nativeReceivedAllData',
  'nativeDidFail',
  'nativeReleaseClient',
  'nativeCopySynchronousAttribute',
  'nativeIsPlatformAIR20',
  'makeURLAbsolute',
] as const;
const BLANK = 'about:blank';
const LOCAL = ['file:', 'app:', 'app-storage:'];
const FETCHED = ['http:', 'https:', 'app:', 'app-storage:', 'about:', 'ftp:'];
const LANGUAGE = 'Accept-Language';
const LENGTH = 'Content-Length';
const REDIRECTS = [301, 302, 303, 306];
/** Settings that are copied to the new request after a redirect. */
const INHERITED = ['userAgent', 'manageCookies', 'useCache', 'cacheResponse', 'idleTimeout', 'authenticate'];

export interface ResourceLoader extends Readonly<Record<(typeof NATIVE)[number], (...values: unknown[]) => unknown>> {}
/**
 * Loads a resource of a page, such as an image, and reports its headers, its data and the end of loading to the browser
 * engine. The constructor throws an error if there is no engine.
 */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the interface declares members that are added to the prototype
export class ResourceLoader {
  static readonly s_LocationHeaderName = 'location';
  static readonly s_LoadSwfHeaderName = 'x-adobe-load-swf';
  static readonly s_HTTP_STATUS_OK = 200;
  m_URLRequest: URLRequest;
  readonly m_htmlControl: HTMLLoader | null;
  readonly m_isStageWebViewRequest: boolean;
  m_URLStream: URLStream | null = null;
  m_loader: Loader | null = null;
  m_receivedResponse = false;
  /** True if loading has ended, with or without success. */
  m_receivedAllData = false;
  m_clientReleased = false;
  /** The object that loads the data. `__handlers` are the listeners that were added to it. */
  __source: EventDispatcher | null = null;
  __handlers: Handlers = [];

  constructor(request: URLRequest, htmlControl: HTMLLoader | null, isStageWebViewRequest = false) {
    this.m_URLRequest = strict(request, URLRequest)!;
    this.m_htmlControl = strict(htmlControl, HTMLLoader);
    this.m_isStageWebViewRequest = Boolean(isStageWebViewRequest);
    this.nativeInit(this.cancel, this.__prepare());
  }
  get __url(): string {
    return this.m_URLRequest.url ?? '';
  }
  /** Returns a function that starts loading. It depends on the scheme of the address. */
  __prepare(): () => void {
    const { isScheme } = ResourceLoader;
    const url = this.__url;
    if (isScheme(url, 'mailto:')) return this.startMailTo;
    if (isScheme(url, 'data:')) return this.startData;
    if (isScheme(url, 'file:')) {
      this.__listen(this.__createStream(), [[Event.COMPLETE, this.onFileComplete]]);
      return this.startFile;
    }
    if (
      !this.m_isStageWebViewRequest &&
      isScheme(url, 'app:') &&
      this.__findRequestHeader(ResourceLoader.s_LoadSwfHeaderName)
    ) {
      this.m_loader = new Loader();
      this.__listen(this.m_loader.contentLoaderInfo, [[Event.COMPLETE, this.onLoadSWFComplete]]);
      return this.startLoadSWF;
    }
    const isForbidden = this.m_isStageWebViewRequest && ['app:', 'app-storage:'].some((s) => isScheme(url, s));
    if (isForbidden || !FETCHED.some((scheme) => isScheme(url, scheme))) this.m_URLRequest.url = BLANK;
    else if (this.nativeIsPlatformAIR20()) this.__addLanguages();
    this.__listen(this.__createStream(), [
      [Event.COMPLETE, this.onComplete],
      [HTTPStatusEvent.HTTP_RESPONSE_STATUS, this.onHTTPStatus],
      [ProgressEvent.PROGRESS, this.onProgress],
    ]);
    return this.start;
  }
  __createStream(): URLStream {
    this.m_URLStream = new URLStream();
    return this.m_URLStream;
  }
  __listen(source: EventDispatcher, handlers: Handlers): void {
    this.__source = source;
    this.__handlers = [
      ...handlers,
      [IOErrorEvent.IO_ERROR, this.onError],
      [SecurityErrorEvent.SECURITY_ERROR, this.onError],
    ];
    for (const [type, handler] of this.__handlers) source.addEventListener(type, handler);
  }
  /** Adds a header with the user's languages, unless the request has one. */
  __addLanguages(): void {
    const { language, languages } = Capabilities;
    const value = [languages[0], language === 'xu' ? '' : language].filter(Boolean).join(',');
    const headers = this.m_URLRequest.requestHeaders ?? [];
    const header = headers.find(({ name }) => name?.toLowerCase() === LANGUAGE.toLowerCase());
    if (!header) this.m_URLRequest.requestHeaders = [...headers, new URLRequestHeader(LANGUAGE, value)];
    else if (!header.value) header.value = value;
  }

  static isScheme(url: string, scheme: string): boolean {
    return as(url, String)!.slice(0, scheme.length).toLowerCase() === scheme;
  }
  static isLocalURL(url: string): boolean {
    return LOCAL.some((scheme) => ResourceLoader.isScheme(url, scheme));
  }
  /** Creates the request that follows a redirect. It has the same settings, but neither data nor headers. */
  static makeRequestForRedirect(request: URLRequest, url: string): URLRequest {
    const redirected = new URLRequest(url);
    redirected.contentType = request.contentType;
    redirected.method = URLRequestMethod.GET;
    redirected.requestHeaders = [new URLRequestHeader('Referer', settings.redirectReferer)];
    copyDefined(redirected, request, INHERITED);
    return redirected;
  }
  findHeader(name: string, headers: Headers | null): URLRequestHeader | null {
    return headers?.find((header) => header?.name?.toLowerCase() === name) ?? null;
  }
  __findRequestHeader(name: string): URLRequestHeader | null {
    return this.findHeader(name, this.m_URLRequest.requestHeaders);
  }

  // starting the request

  startMailTo(): void {
    navigateToURL(this.m_URLRequest);
    this.releaseClient(true);
  }
  /** Loads a "data:" address, whose content the browser engine decodes. */
  startData(): void {
    const url = this.__url;
    const fail = (): void => {
      this.nativeDidFail(url);
      this.releaseClient(true);
    };
    if (this.nativeIsSynchronous()) {
      fail();
      return;
    }
    const comma = url.indexOf(',');
    if (comma < 0 || !this.nativeCanLoadDataURL()) {
      setTimeout(fail, 1);
      return;
    }
    const isBase64 = url.slice('data:'.length, comma).toLowerCase().endsWith(';base64');
    const bytes = new ByteArray();
    bytes.writeUTFBytes(url.slice(comma + 1));
    setTimeout(() => {
      this.nativeReceivedRawDataURLBuffer(bytes, isBase64);
      this.nativeReceivedAllData();
      this.releaseClient(true);
    }, 1);
  }
  startFile(): void {
    const request = this.m_URLRequest;
    const [path, query] = this.__url.split('?');
    if (query === undefined) {
      this.m_URLStream?.load(request);
      return;
    }
    const file = new URLRequest(path);
    this.nativeCopySynchronousAttribute(file, request);
    const { contentType, data, method, requestHeaders } = request;
    this.m_URLStream?.load(Object.assign(file, { contentType, data, method, requestHeaders }));
  }
  start(): void {
    try {
      this.m_URLStream?.load(this.m_URLRequest);
    } catch {
      setTimeout(() => this.__fail(), 1);
    }
  }
  startLoadSWF(): void {
    this.m_loader?.load(this.m_URLRequest, new LoaderContext(false, this.m_htmlControl?.pageApplicationDomain));
  }

  // These methods report the state of loading to the browser engine, which displays the page.

  receivedResponse(status: number, headers: Headers, url: string | null): void {
    if (this.m_receivedResponse) return;
    this.nativeReceivedResponse(status, headers, url);
    this.m_receivedResponse = true;
  }
  receivedAllData(): void {
    if (this.m_receivedAllData) return;
    this.nativeReceivedAllData();
    this.m_receivedAllData = true;
  }
  didFail(): void {
    if (this.m_receivedAllData) return;
    this.nativeDidFail(this.__url);
    this.m_receivedAllData = true;
    this.m_receivedResponse = true;
  }
  releaseClient(isDone: boolean): void {
    if (this.m_clientReleased) return;
    this.nativeReleaseClient(isDone);
    this.m_clientReleased = true;
  }
  __fail(): void {
    this.didFail();
    this.releaseClient(true);
  }
  __end(): void {
    this.receivedAllData();
    this.releaseClient(true);
  }
  __forwardData(): void {
    const stream = this.m_URLStream;
    if (this.m_receivedAllData || !stream?.connected || !stream.bytesAvailable) return;
    const bytes = new ByteArray();
    stream.readBytes(bytes);
    this.nativeReceivedData(bytes);
  }

  // events of `__source`, the object that loads the data

  /** Follows a redirect if the browser engine allows it and the new address isn't that of a local file. */
  onHTTPStatus(event: HTTPStatusEvent): void {
    const headers = event.responseHeaders as URLRequestHeader[];
    if (!REDIRECTS.includes(event.status)) {
      this.receivedResponse(event.status, headers, event.responseURL);
      return;
    }
    const url = this.getRedirectLocation(headers);
    const redirected = url && !ResourceLoader.isLocalURL(url) && this.__createRedirect(url, headers);
    if (!redirected) {
      this.__fail();
      return;
    }
    this.m_URLStream?.load(redirected);
    this.m_URLRequest = redirected;
  }
  __createRedirect(url: string, headers: Headers): URLRequest | null {
    const request = ResourceLoader.makeRequestForRedirect(this.m_URLRequest, url);
    return this.nativeReceivedRedirect(request, 300, headers, url) as URLRequest | null;
  }
  getRedirectLocation(headers: Headers): string | null {
    const header = this.findHeader(ResourceLoader.s_LocationHeaderName, headers);
    return header && as(this.makeURLAbsolute(this.__url, header.value), String);
  }
  onProgress(_event: Event): void {
    if (this.m_receivedAllData || !this.m_URLStream?.bytesAvailable) return;
    this.receivedResponse(ResourceLoader.s_HTTP_STATUS_OK, [], this.__url);
    this.__forwardData();
  }
  onComplete(_event: Event): void {
    this.receivedResponse(ResourceLoader.s_HTTP_STATUS_OK, [], this.__url);
    this.__forwardData();
    this.__end();
  }
  onFileComplete(_event: Event): void {
    this.__reportLength(this.m_URLStream?.bytesAvailable ?? 0);
    this.__forwardData();
    this.__end();
  }
  /** Reports an empty response to the browser engine, because the film is displayed by `m_loader`. */
  onLoadSWFComplete(_event: Event): void {
    this.__reportLength(0);
    this.__end();
  }
  __reportLength(length: uint): void {
    this.receivedResponse(0, [new URLRequestHeader(LENGTH, String(length))], this.__url);
  }
  onError(_event: Event): void {
    this.__fail();
  }

  /** Stops loading. Errors are ignored, because nothing needs the result. */
  cancel(): void {
    try {
      if (!this.m_receivedAllData) this.m_URLStream?.close();
      this.releaseClient(true);
    } catch {}
  }
  detachURLStream(): void {
    this.m_receivedAllData = true;
    this.releaseClient(false);
    for (const [type, handler] of this.__handlers) this.__source?.removeEventListener(type, handler);
  }
  static {
    addUnbacked(ResourceLoader.prototype, { failing: NATIVE });
    define(this, 'flash.html::ResourceLoader');
  }
}
