/*
 * Checks type tests, conversions, error conversion and loose equality, partly through tables of a
 * value, a type and the expected result. `Thing` and `IThing` serve as a registered class and
 * interface, `plain` as a function that isn't registered. The test of `strict` switches
 * `settings.release`, which is shared state, and sets it back as its last step.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  ASDate,
  ASError,
  ASTypeError,
  as,
  Class,
  define,
  defineInterface,
  e2e,
  equality__V,
  int,
  is,
  settings,
  strict,
  to,
  uint,
} from './asc';

class Thing {
  static {
    define(this, 'test.coercions::Thing');
  }
}
const IThing = defineInterface<object>('test.coercions::IThing');
const plain = () => {};

test('`is` tests types by ActionScript’s rules', () => {
  // A number is an `int` if `| 0` leaves it equal: 2147483648 turns negative and fails, while `>>>
  // 0` keeps it, so it is a `uint`. A boxed `int` is an object and no `Number`. `Function` itself
  // counts as a class, not as a function.
  const rows: [value: unknown, type: Parameters<typeof is>[1], expected: boolean][] = [
    [-0, int, true],
    [-0, uint, true],
    [2147483648, int, false],
    [2147483648, uint, true],
    [3.5, int, false],
    [Number.NaN, Number, true],
    [new int(5), int, true],
    [new int(5), Number, false],
    [null, Object, false],
    [undefined, Object, false],
    [5, Object, true],
    ['', String, true],
    [Thing, Class, true],
    [Thing, Function, false],
    [plain, Function, true],
    [plain, Class, false],
    [Function, Class, true],
    [Function, Function, false],
    [new Thing(), Thing, true],
    [{}, Thing, false],
  ];
  for (const [value, type, expected] of rows)
    assert.equal(is(value, type), expected, `${String(value)} is ${(type as { name: string }).name}`);
});

test('`as` and `to` convert by ActionScript’s rules', () => {
  // Text that isn't a number gives NaN, which `| 0` turns into 0. 4294967297 is 2^32 + 1, and only
  // the low 32 bits remain: 1.
  const numbers: [unknown, typeof int, number][] = [
    ['12abc', int, 0],
    ['0x1F', int, 31],
    [' 42 ', int, 42],
    ['0b11', int, 0],
    [4294967297, int, 1],
    [-1, uint, 4294967295],
    [Number.POSITIVE_INFINITY, int, 0],
    [{ valueOf: () => 7.9 }, int, 7],
  ];
  for (const [value, type, expected] of numbers) assert.equal(as(value, type), expected);
  assert.ok(Number.isNaN(as(undefined, Number)) && as(null, Number) === 0);
  // For `String`, `as` keeps a missing value as null, while `to` writes it out as text.
  assert.deepEqual(
    [as(undefined, String), as(null, String), to(null, String), to(undefined, String)],
    [null, null, 'null', 'undefined'],
  );
  assert.deepEqual([as(0, Boolean), as('false', Boolean), as(new Boolean(false), Boolean)], [false, true, true]);
  assert.equal(as({}, Thing), null);
  assert.equal(String(new int(255).toString(16)), 'ff');
  assert.throws(() => Class(5), { message: 'Class$ is not a constructor' });
  assert.deepEqual([int, uint, Class, ASDate].map(String), [
    '[class int]',
    '[class uint]',
    '[class Class]',
    '[class Date]',
  ]);
});

test('`strict` throws an error for values of a wrong type, but not in release builds', () => {
  const { release } = settings;
  settings.release = false;
  assert.equal(strict(undefined, Thing), null);
  // A type that isn't registered is reported by its JavaScript `name`.
  for (const [type, name] of [
    [Thing, 'test.coercions::Thing'],
    [IThing, 'test.coercions::IThing'],
    [Date, 'Date'], // JavaScript's own class
  ] as const)
    assert.throws(
      () => strict(5, type),
      (e: ASError) => e instanceof ASTypeError && e.errorID === 1034 && e.message.endsWith(` 5 to ${name}`),
    );
  settings.release = true;
  assert.equal(strict(5, Thing), 5);
  settings.release = release;
});

test('`e2e` converts any thrown value to an `ASError`', () => {
  const own = new ASError('x', 7);
  assert.equal(e2e(own), own);
  assert.equal(e2e('gone').message, 'gone');
  assert.equal(e2e(null).message, '');
  let host: ASError | undefined;
  try {
    (null as unknown as { x: number }).x;
  } catch (e) {
    // `e2e` looks up the engine error's `name` among the registered classes and passes on only the
    // message, so `errorID` stays 0.
    host = e2e(e);
  }
  assert.ok(host instanceof ASTypeError && host.errorID === 0 && /null/.test(host.message));
  // An unregistered name falls back to `ASError`.
  assert.equal(e2e({ name: 'no such class', message: 'm' }).constructor, ASError);
});

test('`equality__V` compares loosely', () => {
  assert.ok(
    equality__V(null, undefined) &&
      equality__V('1', 1) &&
      !equality__V(null, 0) &&
      !equality__V(Number.NaN, Number.NaN),
  );
});
