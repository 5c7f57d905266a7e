import { define, type int, type uint } from '../../kernel/asc';
import { SubByteArray } from './SubByteArray';

/** Returns the number of bits that are needed to store a number. */
const digits = (value: uint): uint => 32 - Math.clz32(value);

/** A buffer that can also read and write single bits, starting with the highest bit of each byte. */
export class BitArray extends SubByteArray {
  /** How many bits of the byte before `position` haven't been read or written yet. */
  bitsPending: uint = 0;

  /**
   * Reads `count` bits, and returns them as a number. `start`: the result of an earlier read, to which the new bits are
   * appended.
   */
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
      return ((start << count) | ((bytes[at - 1]! >> -left) & ((1 << count) - 1))) >>> 0;
    }
    let value = pending ? (start << pending) | (bytes[at - 1]! & ((1 << pending) - 1)) : start;
    for (; left >= 8; left -= 8) value = (value << 8) | bytes[at++]!;
    if (left) value = (value << left) | (bytes[at++]! >> (8 - left));
    this.bitsPending = left && 8 - left;
    this._position = at - this.__start;
    return value >>> 0;
  }
  /** Writes the lowest `count` bits of a number. Only works at the end of the buffer. */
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
      bytes[at] = bytes[at]! | (((value >>> left) & ((1 << taken) - 1)) << this.bitsPending);
    }
  }
  /** Skips the remaining bits of the current byte. */
  resetBitsPending(): void {
    this.bitsPending = 0;
  }
  /** Returns the number of bits with which each of the values can be stored. Ignores fractions. */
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
