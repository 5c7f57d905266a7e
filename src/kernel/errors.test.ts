/*
 * Checks the error classes from outside: how ids and messages are converted, how subclasses
 * relate, what `throwError` throws and how stack traces are rewritten. The stacks are assigned by
 * hand, so the results don't depend on the engine that runs the tests.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { EOFError, IOError, MemoryError, PermissionError, SQLError } from '../playerglobal/errors/errors';
import { ArgumentError, ASError, ASTypeError, className } from './asc';

test('error ids are converted to integers, and errors to text', () => {
  // `errorID` ends with `| 0`, which cuts off fractions, turns NaN into 0 and wraps at 32 bits:
  // 4294967295 becomes -1.
  const ids: [unknown, number][] = [
    [undefined, 0],
    [1034, 1034],
    ['1034', 1034],
    [3.9, 3],
    [4294967295, -1],
    ['x', 0],
  ];
  for (const [id, expected] of ids) assert.equal(new ASError('', id).errorID, expected);
  // A missing message leaves just the name, whereas null is converted to the text "null".
  const texts: [ASError, string][] = [
    [new ASError(), 'Error'],
    [new ASError(null), 'Error: null'],
    [new ASTypeError('x'), 'TypeError: x'],
    [new IOError('x', 2058), 'Error: x'],
    [new PermissionError('x'), "PermissionError: 'x'"],
    [new SQLError('open'), "SQLError: '', details:'', operation:'open'"],
    [new SQLError('open', 'd', 'm', 1, 5), "SQLError: 'm', details:'d', operation:'open', detailID:'5'"],
  ];
  for (const [e, expected] of texts) assert.equal(String(e), expected);
  assert.equal(new MemoryError('x', 5).errorID, 0);
  assert.ok(!(new EOFError() instanceof IOError) && new EOFError() instanceof ASError);
  assert.equal(className(new ArgumentError()), 'ArgumentError');
});

test('`throwError` throws an error with the given id', () => {
  assert.throws(
    () => ASError.throwError(ASTypeError, 2007, 'listener'),
    (e: ASError) => e instanceof ASTypeError && e.errorID === 2007 && e.message === 'Unknown error',
  );
});

test('stack traces of all browsers are formatted alike, and only once', () => {
  const e = new ASError('m');
  e.stack = 'Error: m\n    at new Error (x.js:1)\n    at frame (y.js:2)';
  assert.equal(e.getStackTrace(), 'Error: m\n\tat frame (y.js:2)');
  // The first call stored its text in `as3stack`, so a later message no longer shows.
  e.message = 'later';
  assert.match(e.getStackTrace(), /^Error: m/);
  const other = new ASTypeError('m');
  // This style lacks the message, so the name and message are put in front. The constructor's own
  // frame is dropped.
  other.stack = 'TypeError@x.js:1\nrun@y.js:2\n@z.js:3\n';
  assert.equal(other.getStackTrace(), 'TypeError: m\n\tat run (y.js:2)\n\tat (z.js:3)');
});
