/*
 * Names the formats that decide how `URLLoader` converts a response; the constructor throws.
 */
import { ASError, define } from '../../kernel/asc';

export class URLLoaderDataFormat {
  static readonly TEXT = 'text';
  static readonly BINARY = 'binary';
  static readonly VARIABLES = 'variables';
  constructor() {
    throw new ASError('Abstract class error');
  }
  static {
    define(this, 'flash.net::URLLoaderDataFormat');
  }
}
