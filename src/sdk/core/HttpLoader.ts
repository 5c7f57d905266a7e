import { Listeners } from './Listeners';
import { limits } from './settings';

export interface HttpRequest {
  readonly url: string;
  readonly method?: 'POST' | 'GET' | 'PUT' | 'DELETE' | 'HEAD' | 'OPTIONS';
  /**
   * If this begins with "text", the response is a string instead of bytes. In requests to other hosts, most types
   * cause a CORS preflight.
   */
  readonly contentType?: string;
  readonly headers?: readonly { readonly name: string; readonly value: string }[];
  /** Strings and bytes are sent unchanged, other values as JSON. */
  readonly data?: unknown;
  readonly sync?: boolean;
  /** Sends cookies to other hosts, too. */
  readonly withCredentials?: boolean;
}
export interface HttpEvents {
  progress: [loaded?: number, total?: number];
  complete: [];
  /** Fired if the request has failed. Has a message if it could not even be sent. */
  error: [message?: string];
  /** Fired before "error" if the status is 403 or 404. */
  'error.404': [];
  /** Fired if there is no response: the network failed, the request timed out, or the browser blocked it. */
  'error.security': [];
}

/** A single HTTP request. Unless it is closed before, it always ends with "complete", "error" or "error.security". */
export class HttpLoader {
  /** The response body. Null until the request has ended. */
  data: string | ArrayBuffer | null = null;
  private readonly listeners = new Listeners();
  private xhr: XMLHttpRequest | null = null;

  on<K extends keyof HttpEvents>(name: K, listener: (...values: HttpEvents[K]) => void): void {
    this.listeners.add(name, listener as (...values: never[]) => void);
  }
  load({
    url,
    method = 'GET',
    contentType,
    headers = [],
    data,
    sync = false,
    withCredentials = false,
  }: HttpRequest): void {
    try {
      const xhr = new XMLHttpRequest();
      this.xhr = xhr;
      xhr.open(method, url, !sync);
      xhr.withCredentials = withCredentials;
      for (const { name, value } of headers) xhr.setRequestHeader(name, value);
      if (contentType && !headers.some(({ name }) => name === 'content-type'))
        xhr.setRequestHeader('Content-Type', contentType);
      if (!sync) {
        xhr.responseType = contentType?.startsWith('text') ? 'text' : 'arraybuffer';
        xhr.timeout = limits.request;
      }
      const start = performance.now();
      xhr.onprogress = ({ loaded, total }) => {
        // extends the timeout, which limits the time without new data, not the whole download
        if (!sync) xhr.timeout = performance.now() - start + limits.request;
        this.fire('progress', loaded, total);
      };
      xhr.onreadystatechange = () => {
        if (xhr.readyState === 4) this.finish(xhr);
      };
      xhr.send(bodyOf(data));
    } catch (e) {
      this.fire('error', e instanceof Error ? e.message : String(e));
    }
  }
  close(): void {
    if (!this.xhr) return;
    this.xhr.onreadystatechange = null;
    this.xhr.onprogress = null;
    this.xhr.abort();
  }
  dispose(): void {
    this.listeners.clear();
    this.xhr = null;
    this.data = null;
  }

  private finish({ status, response }: XMLHttpRequest): void {
    this.data = response;
    if (status === 0) this.fire('error.security');
    else if (status >= 200 && status < 300) {
      const size = response instanceof ArrayBuffer ? response.byteLength : undefined;
      this.fire('progress', size, size);
      this.fire('complete');
    } else {
      if (status === 403 || status === 404) this.fire('error.404');
      this.fire('error');
    }
  }
  private fire<K extends keyof HttpEvents>(name: K, ...values: HttpEvents[K]): void {
    this.listeners.call(name, ...values);
  }
}

function bodyOf(data: unknown): string | ArrayBuffer | null {
  if (!data) return null;
  if (typeof data === 'string' || data instanceof ArrayBuffer) return data;
  if (data instanceof Uint8Array) return data.buffer as ArrayBuffer;
  try {
    return JSON.stringify(data) ?? null;
  } catch {
    return null;
  }
}

/** Resolves with the response body. Rejects if the address is empty or the request fails. */
export function request(what: HttpRequest & { readonly contentType: `text/${string}` }): Promise<string>;
export function request(what: HttpRequest): Promise<ArrayBuffer>;
export function request(what: HttpRequest): Promise<unknown> {
  return new Promise((resolve, reject) => {
    if (!what.url) return reject();
    const loader = new HttpLoader();
    const end = (settle: (data?: unknown) => void) => (): void => {
      const { data } = loader;
      loader.dispose();
      settle(data);
    };
    loader.on('complete', end(resolve));
    const fail = end(() => reject());
    loader.on('error', fail);
    loader.on('error.security', fail);
    loader.load(what);
  });
}
