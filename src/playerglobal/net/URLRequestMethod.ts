import { define } from '../../kernel/asc';

export class URLRequestMethod {
  static readonly POST = 'POST';
  static readonly GET = 'GET';
  static readonly PUT = 'PUT';
  static readonly DELETE = 'DELETE';
  static readonly HEAD = 'HEAD';
  static readonly OPTIONS = 'OPTIONS';
  static {
    define(this, 'flash.net::URLRequestMethod', { final: true });
  }
}
