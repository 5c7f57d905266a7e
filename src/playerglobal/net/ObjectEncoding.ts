/*
 * Names the two AMF formats by number and the default one, which is AMF3, for classes that encode
 * objects.
 */
import { define } from '../../kernel/asc';
import type { IDynamicPropertyWriter } from './IDynamicPropertyWriter';

export class ObjectEncoding {
  static readonly AMF0 = 0;
  static readonly AMF3 = 3;
  static readonly DEFAULT = 3;
  /** Stored, but has no effect. */
  static dynamicPropertyWriter: IDynamicPropertyWriter | null = null;
  static {
    define(this, 'flash.net::ObjectEncoding', { final: true });
  }
}
