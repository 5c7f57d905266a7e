import { define, type int, type uint } from '../../kernel/asc';
import { SubByteArray } from './SubByteArray';

/** Binary digits of a whole number of 32 bits. */
const digits = (value: uint): uint => 32 - Math.clz32(value);

/** A buffer with bit fields, the most significant bit first, packed without gaps across its bytes. */
export class BitArray extends SubByteArray {
  /** Low bits of the byte before the position that are not yet read, or still free. */
  bitsPending: uint = 0;

  /** The next bits, behind those of `start`. */
  readBits(count: uint, start: uint = 0): uint {
    const pending = this.bitsPending;
    let at = this._position;
    let left = count - pending;
    if (left > 0 && at + ((left + 7) >> 3) > this._length) {
      this.__pastEnd();
      return 0;
    }
    const { bytes } = this.__storage;
    at += this.__start;
    if (left <= 0) {
      if (!count) return start;
      this.bitsPending = pending - count;
      return ((start << count) | (((bytes[at - 1] as uint) >> -left) & ((1 << count) - 1))) >>> 0;
    }
    let value = pending ? (start << pending) | ((bytes[at - 1] as uint) & ((1 << pending) - 1)) : start;
    for (; left >= 8; left -= 8) value = (value << 8) | (bytes[at++] as uint);
    if (left) value = (value << left) | ((bytes[at++] as uint) >> (8 - left));
    this.bitsPending = left && 8 - left;
    this._position = at - this.__start;
    return value >>> 0;
  }
  /** The low bits of a value. Fields are written at the end of the data, never in its middle. */
  writeBits(count: uint, value: uint): void {
    for (let left = count; left > 0; ) {
      if (!this.bitsPending) {
        this.writeByte(0);
        this.bitsPending = 8;
      }
      const taken = Math.min(this.bitsPending, left);
      left -= taken;
      this.bitsPending -= taken;
      const { bytes } = this.__storage;
      const at = this.__start + this._position - 1;
      bytes[at] = (bytes[at] as uint) | (((value >>> left) & ((1 << taken) - 1)) << this.bitsPending);
    }
  }
  /** What follows begins with a new byte. */
  resetBitsPending(): void {
    this.bitsPending = 0;
  }
  /** Bits of a field that holds every value; fractions are cut off. */
  calculateMaxBits(signed: boolean, values: readonly number[]): uint {
    let bits = 0;
    for (const number of values) {
      const value: int = number | 0;
      const needed = signed && value ? digits(value < 0 ? ~value : value) + 1 : digits(value);
      if (needed > bits) bits = needed;
    }
    return bits;
  }
  static {
    define(this, 'flash.__native.utils::BitArray', { plain: true });
  }
}
