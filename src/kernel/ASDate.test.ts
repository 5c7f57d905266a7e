/*
 * Checks that a date's properties read and write through the methods of `Date`.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ASDate } from './ASDate';

test('the parts of a date are properties', () => {
  const d = new ASDate(2026, 0, 31);
  d.fullYear = 2030;
  // This can move the local weekday, hence `getDay()` below.
  d.hoursUTC = 5;
  assert.deepEqual([d.getFullYear(), d.month, d.getUTCHours(), d.day], [2030, 0, 5, d.getDay()]);
  assert.equal(d.time, d.getTime());
});
