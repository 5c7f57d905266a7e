import { define, type uint } from '../../kernel/asc';
import type { BitArray } from './BitArray';

const double = new DataView(new ArrayBuffer(8));

/** Writes floating-point numbers with 16 bits, rounded to the nearest number that this format can store. */
export class HalfPrecisionWriter {
  static write(value: number, buffer: BitArray): void {
    buffer.resetBitsPending();
    buffer.writeShort(encode(value));
  }
  static {
    define(this, 'flash.__native.utils::HalfPrecisionWriter', { plain: true });
  }
}

/** Converts a number to its 16 bits. Ignores the lower 32 bits of the number's fraction. */
function encode(value: number): uint {
  double.setFloat64(0, value);
  const high = double.getUint32(0);
  const sign = (high >>> 16) & 0x8000;
  const exponent = (high >>> 20) & 0x7ff;
  const fraction = high & 0xfffff;
  if (exponent === 0x7ff) return fraction || Number.isNaN(value) ? 0xfe00 : sign | 0x7c00;
  const half = exponent - 1023 + 15;
  if (half >= 31) return sign | 0x7c00;
  if (half > 0) return sign | (((half << 10) | (fraction >> 10)) + ((fraction >> 9) & 1));
  if (half < -11) return sign;
  const significand = fraction | 0x100000;
  return sign | ((significand >> (11 - half)) + ((significand >> (10 - half)) & 1));
}
