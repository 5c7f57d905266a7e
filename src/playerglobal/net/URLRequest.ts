/*
 * Describes what to load: address, method, content type, headers and data, with setters that
 * convert or check the assigned values. The static methods translate addresses and share `__base`,
 * which `__setBaseURL` sets for all requests. Without a base, or for an address that doesn't fit
 * it, they leave the work to the URL helpers of the kernel.
 */
import { ASError, as, define, strict } from '../../kernel/asc';
import { getAbsoluteURL, getRelativeURL } from '../../kernel/utils/urls';
import type { URLRequestHeader } from './URLRequestHeader';

/** Matches addresses that start with "www." or a scheme, such as "https:". */
const ABSOLUTE = /^(w+\.|[a-z]+:)/i;
const LEADING_SLASHES = /^\/+/;
const BACKSLASHES = /\\/g;

/** The address and the data of a request. Static methods convert between absolute and relative addresses. */
export class URLRequest {
  /** The base address of relative URLs. Null: the address of the page. */
  static __base: string | null = null;

  data: unknown;
  _url: string | null;
  _method: string | null = null;
  _contentType: string | null = null;
  _requestHeaders: URLRequestHeader[] | null = [];
  constructor(url: string | null = null) {
    this._url = as(url, String);
  }
  get url(): string | null {
    return this._url;
  }
  set url(value: string | null) {
    this._url = as(value, String);
  }
  /** Null means "GET". */
  get method(): string | null {
    return this._method;
  }
  set method(value: string | null) {
    this._method = as(value, String);
  }
  get contentType(): string | null {
    return this._contentType;
  }
  set contentType(value: string | null) {
    this._contentType = as(value, String);
  }
  get requestHeaders(): URLRequestHeader[] | null {
    return this._requestHeaders;
  }
  set requestHeaders(value: URLRequestHeader[] | null) {
    this._requestHeaders = strict(value, Array) as URLRequestHeader[] | null;
  }
  get digest(): string | null {
    return null;
  }
  set digest(_value: string | null) {}
  useRedirectedURL(
    sourceRequest: URLRequest | null,
    _wholeURL = false,
    _pattern: unknown = null,
    _replace: string | null = null,
  ): void {
    strict(sourceRequest, URLRequest);
  }

  static __setBaseURL(address: string | null): void {
    // Null and an empty text keep the current base.
    if (!address) return;
    // A relative address is resolved against the previous base: with "app:/a", "b" gives
    // "app:/a/b".
    URLRequest.__base = URLRequest.__absoluteURL(address);
    if (URLRequest.__base.startsWith(location.href))
      throw new ASError('Base address cannot be part of the current location');
  }
  /**
   * Turns backslashes into slashes and returns absolute addresses otherwise unchanged. With the
   * base "app:/a", "img\b.png" becomes "app:/a/img/b.png". An address that already contains the
   * base doesn't get it a second time.
   */
  static __absoluteURL(address: string): string {
    const url = address.replace(BACKSLASHES, '/');
    if (ABSOLUTE.test(url)) return url;
    const base = URLRequest.__base;
    return base && !url.includes(base) ? `${base}/${url}` : getAbsoluteURL(url);
  }
  /**
   * The reverse of `__absoluteURL`: with the base "app:/a", cutting it from "app:/a/img/b.png"
   * leaves "/img/b.png". The slash at the front must go too, or joining it with the base again
   * would double it. Relative addresses only get their backslashes replaced.
   */
  static __relativeURL(address: string): string {
    const url = address.replace(BACKSLASHES, '/');
    if (!ABSOLUTE.test(url)) return url;
    const base = URLRequest.__base;
    return base && url.startsWith(base) ? url.slice(base.length).replace(LEADING_SLASHES, '') : getRelativeURL(url);
  }
  static {
    define(this, 'flash.net::URLRequest', { final: true });
  }
}
