import { define } from '../../kernel/asc';

export class CompressionAlgorithm {
  static readonly DEFLATE = 'deflate';
  static readonly LZMA = 'lzma';
  static readonly ZLIB = 'zlib';
  static {
    define(this, 'flash.utils::CompressionAlgorithm', { final: true });
  }
}
