import { define, type int } from '../../../kernel/asc';
import { Int32 } from './Int32';

const toBigInt = ({ high, low }: Int64): bigint => (BigInt(high.x) << 32n) | BigInt(low.x >>> 0);
const ofBigInt = (value: bigint): Int64 =>
  Int64.make(Number(BigInt.asIntN(32, value >> 32n)), Number(BigInt.asIntN(32, value)));
const unsigned = (value: Int64): bigint => BigInt.asUintN(64, toBigInt(value));
const order = (a: bigint, b: bigint): int => Number(a > b) - Number(a < b);

/** A whole number of 64 bits in two halves. No operation changes its operands. */
export class Int64 {
  constructor(
    readonly high: Int32,
    readonly low: Int32,
  ) {}
  toString(): string {
    return String(toBigInt(this));
  }
  static make(high: int, low: int): Int64 {
    return new Int64(new Int32(high), new Int32(low));
  }
  static ofInt(value: int): Int64 {
    return Int64.ofInt32(new Int32(value));
  }
  static ofInt32(value: Int32): Int64 {
    return new Int64(value.shr(31), value);
  }
  /** The low half, for numbers whose magnitude fits into 32 bits. */
  static toInt(value: Int64): int {
    const number = toBigInt(value);
    if (number >= 1n << 32n || number <= -1n << 32n) throw 'Overflow';
    return value.low.x;
  }
  static getLow(value: Int64): Int32 {
    return value.low;
  }
  static getHigh(value: Int64): Int32 {
    return value.high;
  }
  static add(a: Int64, b: Int64): Int64 {
    return ofBigInt(toBigInt(a) + toBigInt(b));
  }
  static sub(a: Int64, b: Int64): Int64 {
    return ofBigInt(toBigInt(a) - toBigInt(b));
  }
  static mul(a: Int64, b: Int64): Int64 {
    return ofBigInt(toBigInt(a) * toBigInt(b));
  }
  static div(a: Int64, b: Int64): Int64 {
    return ofBigInt(toBigInt(a) / toBigInt(b));
  }
  static mod(a: Int64, b: Int64): Int64 {
    return ofBigInt(toBigInt(a) % toBigInt(b));
  }
  /** Both taken as unsigned. */
  static divMod(dividend: Int64, divisor: Int64): { quotient: Int64; modulus: Int64 } {
    const [a, b] = [unsigned(dividend), unsigned(divisor)];
    return { quotient: ofBigInt(a / b), modulus: ofBigInt(a % b) };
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
    return ofBigInt(toBigInt(a) << BigInt(count & 63));
  }
  static shr(a: Int64, count: int): Int64 {
    return ofBigInt(toBigInt(a) >> BigInt(count & 63));
  }
  static ushr(a: Int64, count: int): Int64 {
    return ofBigInt(unsigned(a) >> BigInt(count & 63));
  }
  static neg(value: Int64): Int64 {
    return ofBigInt(-toBigInt(value));
  }
  static isNeg(value: Int64): boolean {
    return value.high.isNeg();
  }
  static isZero(value: Int64): boolean {
    return value.high.isZero() && value.low.isZero();
  }
  static compare(a: Int64, b: Int64): int {
    return order(toBigInt(a), toBigInt(b));
  }
  static ucompare(a: Int64, b: Int64): int {
    return order(unsigned(a), unsigned(b));
  }
  static {
    define(this, 'flash.__native.types.haxe::Int64', { plain: true });
  }
}
