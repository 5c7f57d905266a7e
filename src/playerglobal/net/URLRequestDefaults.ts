/*
 * Holds static request settings that the whole program shares, so a change in one place is seen by
 * every later reader. The five boolean flags are only declared as types, and the static block at
 * the end installs their accessors and turns them on. The other settings have hand-written members
 * that convert their input before it is stored.
 */
import { ASError, ASRangeError, as, define, toNumber } from '../../kernel/asc';
import { addAccessors, flag } from '../native/utils/values';

/** Default settings for all requests. They have no effect, because the browser uses its own settings. */
export class URLRequestDefaults {
  static readonly __credentials = new Map<string | null, { user: string | null; pw: string | null }>();
  static __idleTimeout = 0;
  static __userAgent: string | null = null;
  declare static followRedirects: boolean;
  declare static manageCookies: boolean;
  declare static authenticate: boolean;
  declare static useCache: boolean;
  declare static cacheResponse: boolean;
  static get idleTimeout(): number {
    return URLRequestDefaults.__idleTimeout;
  }
  static set idleTimeout(value: number) {
    const time = toNumber(value);
    // Zero is accepted. A negative time throws before the assignment, so the old value stays.
    if (time < 0) ASError.throwError(ASRangeError, 2006);
    URLRequestDefaults.__idleTimeout = time;
  }
  static get userAgent(): string | null {
    // An empty text counts as unset too, because `||` skips it.
    return URLRequestDefaults.__userAgent || navigator.userAgent;
  }
  static set userAgent(value: string | null) {
    URLRequestDefaults.__userAgent = as(value, String);
  }
  static setLoginCredentialsForHost(hostname: string | null, user: string | null, password: string | null): void {
    URLRequestDefaults.__credentials.set(as(hostname, String), { user: as(user, String), pw: as(password, String) });
  }
  static {
    const on = flag(true);
    const flags = { followRedirects: on, manageCookies: on, authenticate: on, useCache: on, cacheResponse: on };
    addAccessors(this, flags);
    for (const name in flags) this[name as keyof typeof flags] = true;
    define(this, 'flash.net::URLRequestDefaults');
  }
}
