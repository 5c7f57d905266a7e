/*
 * Compares whole dump lines, so that the column widths are checked too, and then the limits of the
 * range.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ByteArray } from '../../utils/ByteArray';
import { HexUtils } from './HexUtils';

const dump = HexUtils.dumpByteArray;

test('a dump shows offsets, bytes and characters', () => {
  const bytes = new ByteArray().__fromArrayBuffer(Uint8Array.of(0x41, 0, 0x7f));
  // The offset takes 10 characters and three bytes take 9; 43 spaces fill the line up to column
  // 62.
  assert.equal(dump(bytes), `00000000  41 00 7f ${' '.repeat(43)}A..\n`);
  bytes.length = 20;
  const lines = dump(bytes, 1, -1, '> ').split('\n');
  assert.equal(lines[0], `> 00000001  00 7f 00 00  ${'00 00 00 00  '.repeat(3)}................`);
  assert.equal(lines[1], `> 00000011  00 00 00 ${' '.repeat(43)}...`);
  // The flag is static and applies to later dumps as well, so it is set back below.
  HexUtils.useUpperCase = true;
  assert.match(dump(bytes, 2, 3), /7F/);
  HexUtils.useUpperCase = false;
});

test('a range outside the data throws an error', () => {
  const bytes = new ByteArray();
  bytes.length = 4;
  // A start equal to the length is allowed and gives no lines.
  assert.equal(dump(bytes, 4, 4), '');
  assert.throws(() => dump(bytes, 5), { name: 'RangeError', message: 'Start Index Is Out of Bounds' });
  for (const end of [1, 5]) assert.throws(() => dump(bytes, 2, end), { message: 'End Index Is Out of Bounds' });
});
