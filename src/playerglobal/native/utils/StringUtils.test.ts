/*
 * Checks the text helpers and `printf` against tables of expected results. Valid formats are
 * compared by their output alone. For invalid ones, the last logged message is compared too, since
 * `printf` reports such errors in the log and still returns the text before the bad placeholder.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ASURIError } from '../../../kernel/asc';
import { StringUtils } from './StringUtils';

const { printf } = StringUtils;

test('trimming and escaping', () => {
  // Only codes up to 32 count as blank, so the control character with code 127 stays.
  assert.deepEqual(
    [StringUtils.trim('\t a b\u007f\n'), StringUtils.trim(null), StringUtils.trim(' \t')],
    ['a b\u007f', '', ''],
  );
  assert.deepEqual([StringUtils.ltrim(' a '), StringUtils.rtrim(' a ')], ['a ', ' a']);
  assert.equal(StringUtils.simpleEscape('\t\n\\"'), '\\t\\n\\"');
  // `encodeURIComponent` leaves characters such as `.`, `_` and `~` alone, so a second pass
  // encodes them. The letter é becomes its two UTF-8 bytes.
  assert.equal(StringUtils.strictEscape(" a.b_c-d!~*'()é%/ "), 'a%2Eb%5Fc%2Dd%21%7E%2A%27%28%29%C3%A9%25%2F');
  assert.equal(StringUtils.strictEscape(' a ', false), '%20a%20');
  // Half of a surrogate pair has no UTF-8 form, so the conversion throws.
  assert.throws(() => StringUtils.strictEscape('\ud800'), ASURIError);
  assert.equal(StringUtils.repeat(3), '   ');
});

test('printf formats all types', () => {
  // `%d` wraps numbers to 32 bits, so 2147483648 becomes -2147483648, but it keeps the digits of a
  // string. 1.005 gives 1.00, because the nearest double is slightly smaller.
  const cases: [result: string, format: string, ...values: unknown[]][] = [
    ['07', '%02d', 7],
    ['#0000ff(0a)', '#%06x(%02x)', 255, 10],
    ['  -42|-0042|-42  |', '%5d|%05d|%-5d|', -42, -42, -42],
    ['+5 5 text', '%+d% d %+s', 5, 5, 'text'],
    ['-2147483648 2147483648', '%d %d', 2147483648, '2147483648'],
    ['12 31 NaN', '%d %i %d', '12px', ' 0x1f', 'x'],
    ['4294967295 0', '%u %u', -1, 'x'],
    ['ffffffff FF -ff 17', '%x %X %p %o', -1, 255, '-255', 15],
    ['1.00 2.000000 3 -0.5 1e-7', '%.2f %f %.0f %.1e %.7g', 1.005, 2, 2.5, -0.5, 1e-7],
    ['te|t||', '%.2s|%c|%n|', 'text', 'text', 0],
    ['b a', '%2$s %1$s', 'a', 'b'],
    ['   7|7   |1.50', '%*d|%-*d|%.*f', 4, 7, 4, 7, 2, 1.5],
    ['  a', '%2$*1$s', 3, 'a'],
    ['100% of 5 %', '100%% of %hhd %', 5],
  ];
  for (const [result, format, ...values] of cases) assert.equal(printf(format, ...values), result, format);
});

test('printf stops at an invalid placeholder and logs the reason', (t) => {
  const log = t.mock.method(console, 'log', () => {});
  // A null message means that nothing is logged, as when the format ends right after a flag, a dot
  // or a star.
  const cases: [result: string, message: string | null, format: string, ...values: unknown[]][] = [
    ['a ', 'ERR: indexed placeholder expected', '%1$s %s!', 'a'],
    ['a ', 'ERR: non-indexed placeholder expected', '%s %1$s!', 'a'],
    ['', 'ERR: non-indexed placeholder expected for width', '%*1$s!', 'a'],
    ['x', 'ERR value index out of bounds (1)', 'x%d'],
    ['', 'ERR parsing index', '%0$d', 1],
    ['', 'ERR parsing index', '%12', 1],
    ['', 'ERR parsing index for precision', '%1$.*2', 1],
    ['', 'ERR eof while parsing width', '%-12', 1],
    ['', 'ERR eof while parsing precision', '%.1', 1],
    ['', 'ERR NaN while parsing width', '%*d', 'x', 1],
    ['', 'ERR index out of bounds while parsing precision', '%.*d'],
    ['a', 'ERR unknown type: y', 'a%y', 1],
    ['a', 'ERR unknown type: l', 'a%l', 1],
    ['a', null, 'a%-', 1],
    ['a', null, 'a%.', 1],
    ['a', null, 'a%*', 1],
  ];
  for (const [result, message, format, ...values] of cases) {
    // Without this, a case that logs nothing would see the message of the case before it.
    log.mock.resetCalls();
    assert.equal(printf(format, ...values), result, format);
    assert.equal(log.mock.calls.at(-1)?.arguments[0] ?? null, message, format);
  }
});
