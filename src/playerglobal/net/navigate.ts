// Functions that send a request without returning its response.
import { as, defineFunctions, strict } from '../../kernel/asc';
import { URLLoader } from './URLLoader';
import { URLRequest } from './URLRequest';
import { URLRequestMethod } from './URLRequestMethod';
import { URLVariables } from './URLVariables';

const METHODS: ReadonlySet<string> = new Set(Object.values(URLRequestMethod));

/** Opens a URL in a browser window. By default, opens a new one. The data of the request is sent as an HTML form. */
export function navigateToURL(request: URLRequest | null, window: string | null = null): void {
  const checked = strict(request, URLRequest);
  if (!checked) return;
  const { url, method, data } = checked;
  const form = document.createElement('form');
  const known = method !== null && METHODS.has(method.toUpperCase()) ? method : URLRequestMethod.GET;
  form.setAttribute('method', known);
  form.action = url ?? '';
  form.target = as(window, String) || '_blank';
  const fields = typeof data === 'string' ? new URLVariables(data) : ((data || {}) as object);
  // the browser removes the query of the form's URL, so its variables are added as fields
  const query = /\?[^#]*/.exec(url ?? '')?.[0];
  if (query && known.toUpperCase() === URLRequestMethod.GET)
    for (const [name, value] of Object.entries(new URLVariables(query)))
      Object.defineProperty(fields, name, { value, enumerable: true, writable: true, configurable: true });
  for (const [name, value] of Object.entries(fields)) {
    const field = document.createElement('input');
    Object.assign(field, { type: 'hidden', name, value: value ?? '' });
    form.append(field);
  }
  document.body.append(form);
  HTMLFormElement.prototype.submit.call(form); // a field named "submit" would hide `form.submit`
  form.remove();
}

/** Sends a request. Its response is ignored. */
export function sendToURL(request: URLRequest | null): void {
  const checked = strict(request, URLRequest);
  if (checked?.url) new URLLoader(checked);
}

defineFunctions('flash.net', { navigateToURL, sendToURL });
