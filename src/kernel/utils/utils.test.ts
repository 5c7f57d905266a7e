/*
 * Checks the small helpers of this folder with fixed inputs and their expected results, mostly
 * edge cases such as padding, empty matches and keys of different types.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Base64, Base64ASM } from './base64';
import { EReg } from './EReg';
import { MapSimple } from './MapSimple';
import { getDomain, getHostName } from './urls';

test('Base64, `MapSimple`, `EReg` and the functions for URLs return the expected values', () => {
  // One case for each length of padding. 255 gives the bit groups 63 and 48, hence '/w' and two
  // padding signs.
  for (const [bytes, text] of [
    [[], ''],
    [[255], '/w=='],
    [[1, 2], 'AQI='],
    [[1, 2, 3], 'AQID'],
  ] as const) {
    assert.equal(Base64.encode(bytes), text);
    assert.deepEqual([...Base64.decode(text)], [...bytes]);
  }
  const heap = new Uint8Array(8);
  // Four characters count as 3 bytes, padding included, so a capacity of 2 leaves the heap
  // untouched.
  Base64ASM.decode('AQI=', heap, 1, 2);
  assert.deepEqual([...heap], [0, 0, 0, 0, 0, 0, 0, 0]);
  Base64ASM.decode('AQI=', heap, 1, 3);
  assert.deepEqual([...heap], [0, 1, 2, 0, 0, 0, 0, 0]);

  const map = new MapSimple<unknown, string>();
  map.set(1, 'a');
  // Equals the key 1, so the value is replaced and the first key stays.
  map.set('1', 'b');
  assert.deepEqual([map.get(1), map.keys, map.delete(2), map.delete('1'), map.has(1)], ['b', [1], false, true, false]);

  assert.deepEqual(new EReg('a', 'g').split('banana'), ['b', 'n', 'n', '']);
  assert.equal(
    new EReg('a', 'g').map('banana', () => 'o'),
    'bonono',
  );
  assert.equal(
    new EReg('a', '').map('banana', () => 'o'),
    'bonana',
  );
  // Each empty match copies one character and moves on. The loop stops at the end of the text, so
  // no '-' follows 'b'.
  assert.equal(
    new EReg('x*', 'g').map('ab', () => '-'),
    '-a-b',
  );
  const e = new EReg('n(.)', '');
  // The search in 'ana' finds 'na' at 1, which is 4 in the whole text.
  assert.ok(e.matchSub('banana', 3) && e.matched(1) === 'a' && e.matchedLeft() === 'bana');
  assert.throws(() => e.matched(2), { message: 'EReg::matched' });

  const hosts: [string, string | null, string | null][] = [
    ['https://www.a.b.co.uk:80/x', 'a.b.co.uk', 'b.co.uk'],
    ['http://a.b.c/', 'a.b.c', 'b.c'],
    ['file:///x', 'localhost', 'localhost'],
    ['nothing', null, null],
  ];
  for (const [url, host, domain] of hosts) assert.deepEqual([getHostName(url), getDomain(url)], [host, domain]);
});
