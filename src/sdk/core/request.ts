import { limits } from './settings';

interface HttpRequest {
  readonly url: string;
  readonly method?: 'POST' | 'GET' | 'PUT' | 'DELETE' | 'HEAD' | 'OPTIONS';
  /**
   * If this begins with "text", the response is a string instead of bytes. In requests to other hosts, most types
   * cause a CORS preflight.
   */
  readonly contentType?: string;
  /** Can have another "content-type" than `contentType`, which then only determines the type of the response. */
  readonly headers?: Readonly<Record<string, string>>;
  /** Strings and bytes are sent unchanged, other objects as JSON. */
  readonly data?: string | object;
  /** Sends cookies to other hosts, too. */
  readonly withCredentials?: boolean;
  /** Called with the number of bytes that have arrived, and that of all bytes; 0: unknown. */
  readonly onProgress?: (loaded: number, total: number) => void;
  /** Cancels the request when it is aborted. */
  readonly signal?: AbortSignal;
}

/**
 * Sends a request and resolves with the response body. Rejects with the status if that is an error, or with 0 if there
 * is no response: the address is empty, the network failed, the request timed out or was cancelled, or the browser
 * blocked it.
 */
export function request(what: HttpRequest & { readonly contentType: `text/${string}` }): Promise<string>;
export function request(what: HttpRequest): Promise<ArrayBuffer>;
export function request(what: HttpRequest): Promise<unknown> {
  const { url, method = 'GET', contentType, headers = {}, data, withCredentials = false, onProgress, signal } = what;
  return new Promise((resolve, reject) => {
    if (!url || signal?.aborted) return reject(0);
    const xhr = new XMLHttpRequest();
    xhr.open(method, url, true);
    xhr.withCredentials = withCredentials;
    for (const [name, value] of Object.entries({ ...(contentType && { 'content-type': contentType }), ...headers }))
      xhr.setRequestHeader(name, value);
    xhr.responseType = contentType?.startsWith('text') ? 'text' : 'arraybuffer';
    xhr.timeout = limits.request;
    const start = performance.now();
    xhr.onprogress = ({ loaded, total }) => {
      // extends the timeout, which limits the time without new data, not the whole download
      xhr.timeout = performance.now() - start + limits.request;
      onProgress?.(loaded, total);
    };
    const abort = (): void => xhr.abort();
    signal?.addEventListener('abort', abort);
    xhr.onloadend = () => {
      signal?.removeEventListener('abort', abort);
      if (xhr.status >= 200 && xhr.status < 300) resolve(xhr.response);
      else reject(xhr.status);
    };
    const isJson = typeof data === 'object' && !(data instanceof ArrayBuffer || ArrayBuffer.isView(data));
    xhr.send(isJson ? JSON.stringify(data) : (data as XMLHttpRequestBodyInit));
  });
}
