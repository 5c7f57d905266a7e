// The options of `BitmapData.encode`. Their class selects the file format.
import { as, define, toNumber, type uint } from '../../kernel/asc';

/**
 * Without an argument, or with undefined, the field is false. Any other value is reduced to its
 * truthiness, so 0 also gives false.
 */
export class PNGEncoderOptions {
  fastCompression: boolean;
  constructor(fastCompression = false) {
    this.fastCompression = Boolean(fastCompression);
  }
  static {
    define(this, 'flash.display::PNGEncoderOptions');
  }
}

export class JPEGEncoderOptions {
  quality: uint;
  constructor(quality: uint = 80) {
    // The shift wraps the number to an unsigned 32-bit integer: 80.9 becomes 80, -1 becomes
    // 4294967295 and NaN becomes 0.
    this.quality = toNumber(quality) >>> 0;
  }
  static {
    define(this, 'flash.display::JPEGEncoderOptions');
  }
}

export class JPEGXREncoderOptions {
  quantization: uint;
  colorSpace: string | null;
  trimFlexBits: uint;
  constructor(quantization: uint = 20, colorSpace = 'auto', trimFlexBits: uint = 0) {
    this.quantization = toNumber(quantization) >>> 0;
    // The cast can give null, so users of this field have to expect it despite the default.
    this.colorSpace = as(colorSpace, String);
    this.trimFlexBits = toNumber(trimFlexBits) >>> 0;
  }
  static {
    define(this, 'flash.display::JPEGXREncoderOptions');
  }
}
