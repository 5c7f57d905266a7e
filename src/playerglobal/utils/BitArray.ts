import { define, type int, type uint } from '../../kernel/asc';
import { SubByteArray } from './SubByteArray';

/** Returns the number of binary digits. */
const digits = (value: uint): uint => 32 - Math.clz32(value);

/** A buffer of bit fields. They have no gaps between them, and their most significant bit comes first. */
export class BitArray extends SubByteArray {
  /** How many low bits of the byte before the position are still unread, or still unwritten. */
  bitsPending: uint = 0;

  /** Reads the next bits. They are appended to those of `start`. */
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
  /** Writes the low bits of a value. Only works at the end of the data. */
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
  /** Skips the rest of the current byte. */
  resetBitsPending(): void {
    this.bitsPending = 0;
  }
  /** Returns how many bits a field needs to store each of these values. Fractions are cut off. */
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
