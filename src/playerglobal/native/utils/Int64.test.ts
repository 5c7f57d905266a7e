/*
 * Checks 32-bit and 64-bit arithmetic, first with chosen edge cases and then by comparison with
 * BigInt. The chosen cases cover wrapping, signs, carries between the halves and shift counts. The
 * comparison runs each operation on all pairs from a grid of values, which reaches combinations
 * that the lists leave out.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Int32 } from './Int32';
import { Int64 } from './Int64';

const { make, ofInt } = Int64;
/**
 * The lowest 64-bit number. It has no positive counterpart, so negating it gives the same number
 * again.
 */
const MINIMUM = make(-2147483648, 0);

test('32-bit results wrap around', () => {
  const i = (x: number): Int32 => new Int32(x);
  const results = [
    i(2147483647).add(i(1)),
    i(65536).mul(i(65536)),
    i(-7).div(i(2)),
    i(-7).mod(i(2)),
    i(7).mod(i(-2)),
    i(5).div(i(0)),
    i(5).mod(i(0)),
    i(-2147483648).div(i(-1)),
    i(-1).ushr(0),
    Int32.neg(i(-2147483648)),
    Int32.make(1, 2),
  ];
  assert.deepEqual(
    results.map((r) => r.toInt()),
    [-2147483648, 0, -3, -1, 1, 0, 0, -2147483648, -1, -2147483648, 65538],
  );
  assert.ok(Int32.ucompare(i(-1), i(1)) > 0 && Int32.compare(i(-2147483648), i(2147483647)) < 0);
});

test('64-bit results', () => {
  // A low half of -1 stands for 4294967295, because only the high half carries the sign. `divMod`
  // reads -1 as 2 ** 64 - 1, hence the large quotient. A shift by 64 acts like a shift by 0.
  const cases: [Int64, string][] = [
    [make(0, -1), '4294967295'],
    [ofInt(-123), '-123'],
    [MINIMUM, '-9223372036854775808'],
    [Int64.add(make(0, -1), ofInt(1)), '4294967296'],
    [Int64.sub(make(1, 0), ofInt(1)), '4294967295'],
    [Int64.mul(make(0, -1), make(0, -1)), String(BigInt.asIntN(64, 0xffffffffn ** 2n))],
    [Int64.div(ofInt(-7), ofInt(2)), '-3'],
    [Int64.div(MINIMUM, ofInt(-1)), String(MINIMUM)],
    [Int64.mod(ofInt(-7), ofInt(2)), '-1'],
    [Int64.mod(ofInt(7), ofInt(-2)), '1'],
    [Int64.divMod(ofInt(-1), ofInt(2)).quotient, '9223372036854775807'],
    [Int64.shl(ofInt(1), 32), '4294967296'],
    [Int64.shl(ofInt(1), 64), '1'],
    [Int64.shr(ofInt(-8), 1), '-4'],
    [Int64.ushr(ofInt(-1), 60), '15'],
    [Int64.neg(MINIMUM), String(MINIMUM)],
    [Int64.xor(ofInt(-1), ofInt(1)), '-2'],
  ];
  for (const [value, text] of cases) assert.equal(String(value), text);
  assert.ok(Int64.compare(ofInt(-1), ofInt(1)) < 0 && Int64.ucompare(ofInt(-1), ofInt(1)) > 0);
});

test('64-bit arithmetic gives the same results as BigInt', () => {
  const sides = [0, 1, -1, 2, 10, 65535, 65536, -65537, 123456789, -2147483648, 2147483647];
  // Zero is left out because each number also serves as a divisor.
  const numbers = sides.flatMap((high) => sides.map((low) => make(high, low))).filter((n) => !Int64.isZero(n));
  // The low half must be made unsigned first, or its sign bits would overwrite the high half.
  const big = ({ high, low }: Int64): bigint => (BigInt(high.x) << 32n) | BigInt(low.x >>> 0);
  const operations = {
    add: (a: bigint, b: bigint) => a + b,
    sub: (a: bigint, b: bigint) => a - b,
    mul: (a: bigint, b: bigint) => a * b,
    div: (a: bigint, b: bigint) => a / b,
    mod: (a: bigint, b: bigint) => a % b,
  };
  for (const a of numbers)
    for (const b of numbers) {
      for (const [name, expected] of Object.entries(operations))
        assert.equal(
          big(Int64[name as keyof typeof operations](a, b)),
          BigInt.asIntN(64, expected(big(a), big(b))),
          name,
        );
      assert.equal(Math.sign(Int64.compare(a, b)), Number(big(a) > big(b)) - Number(big(a) < big(b)));
    }
});

test('toInt throws an error if the number needs more than 32 bits', () => {
  // The first two numbers differ but have the same low half, so both give -1.
  assert.deepEqual([make(0, -1), ofInt(-1), ofInt(-2147483648)].map(Int64.toInt), [-1, -1, -2147483648]);
  for (const value of [make(1, 0), MINIMUM])
    assert.throws(
      () => Int64.toInt(value),
      (e) => e === 'Overflow',
    );
});
