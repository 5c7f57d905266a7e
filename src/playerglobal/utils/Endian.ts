import { define } from '../../kernel/asc';

export class Endian {
  static readonly BIG_ENDIAN = 'bigEndian';
  static readonly LITTLE_ENDIAN = 'littleEndian';
  static {
    define(this, 'flash.utils::Endian', { final: true });
  }
}
