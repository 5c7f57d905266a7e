/*
 * Builds 64-bit arithmetic from two `Int32` halves. The high half carries the sign; the low half
 * counts as unsigned wherever its size matters, so a number is high * 2 ** 32 + (low >>> 0).
 * Signed division and `toString` work on magnitudes through the unsigned `divMod` and add the sign
 * afterwards.
 */
import { ASRangeError, define, type int } from '../../../kernel/asc';
import { Int32 } from './Int32';

/** Returns true if `a` is less than `b`. Both are treated as unsigned. */
const isBelow = (a: Int32, b: Int32): boolean => Int32.ucompare(a, b) < 0;
/** Returns the upper 32 bits of the unsigned product. */
function highProduct(a: Int32, b: Int32): int {
  const [a1, a0, b1, b0] = [a.x >>> 16, a.x & 0xffff, b.x >>> 16, b.x & 0xffff];
  const middle = a1 * b0 + ((a0 * b0) >>> 16);
  return a1 * b1 + Math.floor(middle / 65536) + Math.floor((a0 * b1 + (middle % 65536)) / 65536);
}
/**
 * The lowest number stays negative here, but its bits read as unsigned are 2 ** 63, the right
 * magnitude for `divMod`.
 */
const magnitude = (value: Int64): Int64 => (Int64.isNeg(value) ? Int64.neg(value) : value);

/** A 64-bit integer, stored as two halves. Operations never change their operands. */
export class Int64 {
  constructor(
    readonly high: Int32,
    readonly low: Int32,
  ) {}
  toString(): string {
    const TEN = Int64.ofInt(10);
    let digits = '';
    let rest = magnitude(this);
    // Collects the digits from the right. The body runs at least once, so zero gives "0".
    do {
      const { quotient, modulus } = Int64.divMod(rest, TEN);
      digits = modulus.low.x + digits;
      rest = quotient;
    } while (!Int64.isZero(rest));
    return Int64.isNeg(this) ? `-${digits}` : digits;
  }
  static make(high: int, low: int): Int64 {
    return new Int64(new Int32(high), new Int32(low));
  }
  static ofInt(value: int): Int64 {
    return Int64.ofInt32(new Int32(value));
  }
  static ofInt32(value: Int32): Int64 {
    // Fills the high half with copies of the sign bit: 0 or -1.
    return new Int64(value.shr(31), value);
  }
  /** Returns the low half. Throws if the magnitude needs more than 32 bits. */
  static toInt(value: Int64): int {
    if (magnitude(value).high.x) throw 'Overflow';
    return value.low.x;
  }
  static getLow(value: Int64): Int32 {
    return value.low;
  }
  static getHigh(value: Int64): Int32 {
    return value.high;
  }
  static add(a: Int64, b: Int64): Int64 {
    const low = a.low.add(b.low);
    // The low sum has wrapped exactly if it is below an operand; then 1 is carried. 0xffffffff + 1
    // gives low 0 and high 1.
    return Int64.make(a.high.x + b.high.x + Number(isBelow(low, a.low)), low.x);
  }
  static sub(a: Int64, b: Int64): Int64 {
    return Int64.make(a.high.x - b.high.x - Number(isBelow(a.low, b.low)), a.low.x - b.low.x);
  }
  static mul(a: Int64, b: Int64): Int64 {
    // The product of the two high halves is left out, since it only affects bits above the 64th.
    const high = a.high.mul(b.low).x + a.low.mul(b.high).x + highProduct(a.low, b.low);
    return Int64.make(high, a.low.mul(b.low).x);
  }
  static div(a: Int64, b: Int64): Int64 {
    const { quotient } = Int64.divMod(magnitude(a), magnitude(b));
    return Int64.isNeg(a) === Int64.isNeg(b) ? quotient : Int64.neg(quotient);
  }
  static mod(a: Int64, b: Int64): Int64 {
    const { modulus } = Int64.divMod(magnitude(a), magnitude(b));
    return Int64.isNeg(a) ? Int64.neg(modulus) : modulus;
  }
  /** Divides one number by the other. Both are treated as unsigned. */
  static divMod(dividend: Int64, divisor: Int64): { quotient: Int64; modulus: Int64 } {
    // Doubling 0 never reaches the dividend, so the first loop wouldn't end.
    if (Int64.isZero(divisor)) throw new ASRangeError('Division by zero');
    let part = divisor;
    let bit = Int64.ofInt(1);
    // Doubles `part` and `bit` together, so that `part` stays `divisor` * `bit`. Stopping at the
    // top bit keeps it from being shifted out.
    while (!Int64.isNeg(part) && Int64.ucompare(part, dividend) < 0) {
      part = Int64.shl(part, 1);
      bit = Int64.shl(bit, 1);
    }
    let quotient = Int64.ofInt(0);
    let modulus = dividend;
    // Long division in binary. For 7 / 2 it starts with part 8 and bit 4: 8 doesn't fit, 4 leaves
    // 3, 2 leaves 1, so the quotient is 2 + 1 = 3 and the modulus 1.
    for (; !Int64.isZero(bit); bit = Int64.ushr(bit, 1), part = Int64.ushr(part, 1)) {
      if (Int64.ucompare(modulus, part) < 0) continue;
      quotient = Int64.or(quotient, bit);
      modulus = Int64.sub(modulus, part);
    }
    return { quotient, modulus };
  }
  static and(a: Int64, b: Int64): Int64 {
    return new Int64(a.high.and(b.high), a.low.and(b.low));
  }
  static or(a: Int64, b: Int64): Int64 {
    return new Int64(a.high.or(b.high), a.low.or(b.low));
  }
  static xor(a: Int64, b: Int64): Int64 {
    return new Int64(a.high.xor(b.high), a.low.xor(b.low));
  }
  static shl(a: Int64, count: int): Int64 {
    const k = count & 63;
    // `Int32` shifts use only the lowest five bits of the count. With k = 0, `32 - k` would act as
    // 0 and mix one half into the other.
    if (!k) return a;
    if (k >= 32) return new Int64(a.low.shl(k - 32), new Int32());
    return new Int64(a.high.shl(k).or(a.low.ushr(32 - k)), a.low.shl(k));
  }
  static shr(a: Int64, count: int): Int64 {
    const k = count & 63;
    if (!k) return a;
    if (k >= 32) return new Int64(a.high.shr(31), a.high.shr(k - 32));
    // The low half is shifted unsigned, because its top bit isn't a sign, and takes in the bits
    // that leave the high half.
    return new Int64(a.high.shr(k), a.low.ushr(k).or(a.high.shl(32 - k)));
  }
  static ushr(a: Int64, count: int): Int64 {
    const k = count & 63;
    if (!k) return a;
    if (k >= 32) return new Int64(new Int32(), a.high.ushr(k - 32));
    return new Int64(a.high.ushr(k), a.low.ushr(k).or(a.high.shl(32 - k)));
  }
  static neg(value: Int64): Int64 {
    return Int64.sub(Int64.ofInt(0), value);
  }
  static isNeg(value: Int64): boolean {
    return value.high.isNeg();
  }
  static isZero(value: Int64): boolean {
    return value.high.isZero() && value.low.isZero();
  }
  static compare(a: Int64, b: Int64): int {
    // The low halves count only if the high ones are equal, and are unsigned even for negative
    // numbers.
    return Int32.compare(a.high, b.high) || Int32.ucompare(a.low, b.low);
  }
  static ucompare(a: Int64, b: Int64): int {
    return Int32.ucompare(a.high, b.high) || Int32.ucompare(a.low, b.low);
  }
  static {
    define(this, 'flash.__native.types.haxe::Int64', { plain: true });
  }
}
