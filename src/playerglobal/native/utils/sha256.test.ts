/*
 * Checks the digests of `sha256` against those of Node's own implementation.
 */
import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import { test } from 'node:test';
import { sha256 } from './sha256';

test('digests are the same as those of Node, for all lengths of the last block', () => {
  // A message of 55 bytes just fits into one block with its 0x80 byte and 8 bytes of length. With
  // 56 bytes, a second block is needed; 119 and 120 are the same edge one block later.
  for (const length of [0, 3, 55, 56, 63, 64, 119, 120, 1000]) {
    const message = Uint8Array.from({ length }, (_, i) => i * 37);
    assert.deepEqual([...sha256(message)], [...createHash('sha256').update(message).digest()], `${length} bytes`);
  }
});
