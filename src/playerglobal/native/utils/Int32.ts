/*
 * Wraps a number in an immutable object whose constructor cuts each result to 32 bits, so the
 * operations can compute with plain numbers first.
 */
import { define, type int } from '../../../kernel/asc';

/** A 32-bit integer. Operations never change their operands. */
export class Int32 {
  readonly x: int;
  constructor(x: int = 0) {
    // Drops fractions and wraps around: 2147483648 becomes -2147483648. NaN and infinite values
    // become 0.
    this.x = x | 0;
  }
  /**
   * Joins two 16-bit halves: `make(1, 2)` is 65538. Bits of `low` above the 16th would mix with
   * `high`.
   */
  static make(high: int, low: int): Int32 {
    return new Int32((high << 16) | low);
  }
  ofInt(): this {
    return this;
  }
  toInt(): int {
    return this.x;
  }
  add(b: Int32): Int32 {
    return new Int32(this.x + b.x);
  }
  sub(b: Int32): Int32 {
    return new Int32(this.x - b.x);
  }
  mul(b: Int32): Int32 {
    // An ordinary product can exceed 2 ** 53 and lose its low bits.
    return new Int32(Math.imul(this.x, b.x));
  }
  /** Divides the number by `b`. Returns 0 if `b` is 0. */
  div(b: Int32): Int32 {
    return new Int32(this.x / b.x);
  }
  /**
   * The result has the sign of the dividend: -7 mod 2 is -1. A divisor of 0 gives 0.
   */
  mod(b: Int32): Int32 {
    return new Int32(this.x % b.x);
  }
  and(b: Int32): Int32 {
    return new Int32(this.x & b.x);
  }
  or(b: Int32): Int32 {
    return new Int32(this.x | b.x);
  }
  xor(b: Int32): Int32 {
    return new Int32(this.x ^ b.x);
  }
  shl(count: int): Int32 {
    return new Int32(this.x << count);
  }
  shr(count: int): Int32 {
    return new Int32(this.x >> count);
  }
  ushr(count: int): Int32 {
    return new Int32(this.x >>> count);
  }
  isNeg(): boolean {
    return this.x < 0;
  }
  isZero(): boolean {
    return this.x === 0;
  }
  static neg(a: Int32): Int32 {
    return new Int32(-a.x);
  }
  static complement(a: Int32): Int32 {
    return new Int32(~a.x);
  }
  static compare(a: Int32, b: Int32): number {
    // The difference isn't wrapped, so its sign is right even for the two extremes.
    return a.x - b.x;
  }
  /** Compares two numbers, which are treated as unsigned. */
  static ucompare(a: Int32, b: Int32): number {
    return (a.x >>> 0) - (b.x >>> 0);
  }
  static {
    define(this, 'flash.__native.types.haxe::Int32', { plain: true });
  }
}
