import { define, strict, toNumber } from '../../kernel/asc';
import { ByteArray } from '../utils/ByteArray';

/** What compilers make of embedded clips. It keeps nothing of what it is given. */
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
