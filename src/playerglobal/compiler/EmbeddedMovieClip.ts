import { define, strict, toNumber } from '../../kernel/asc';
import { ByteArray } from '../utils/ByteArray';

/** The base of classes that compilers generate for embedded clips. It checks its arguments but stores none of them. */
export class EmbeddedMovieClip {
  constructor(bytes: ByteArray, width: number, height: number) {
    strict(bytes, ByteArray);
    toNumber(width);
    toNumber(height);
  }
  static {
    define(this, 'flash.compiler.embed::EmbeddedMovieClip');
  }
}
