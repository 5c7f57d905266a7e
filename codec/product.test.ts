import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { test } from 'node:test';

test('the committed module belongs to its sources: codec/build.sh makes both', () => {
  const listed = new Map(
    readFileSync('codec/dist/BUILT-FROM.txt', 'utf8')
      .trim()
      .split('\n')
      .map((line) => [line.slice(66), line.slice(0, 64)] as const),
  );
  for (const [file, sum] of listed)
    assert.equal(
      createHash('sha256')
        .update(readFileSync(`codec/${file}`))
        .digest('hex'),
      sum,
      file,
    );
  for (const source of readdirSync('codec/src')) assert.ok(listed.has(`src/${source}`), source);
});
