/*
 * Checks that each committed module was built from the sources next to it. The build leaves a list
 * of SHA-256 hashes, which are compared with the files as they are now.
 */
import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { test } from 'node:test';

const hash = (file: string) => createHash('sha256').update(readFileSync(file)).digest('hex');

for (const [folder, sources, build] of [
  ['codec', 'src', 'codec/build.sh'],
  ['physics', 'native', 'physics/native/build.sh'],
] as const)
  test(`the committed module belongs to its sources: ${build} makes both`, () => {
    // A line has 64 hex digits, two more characters and then the path, which becomes the key.
    const listed = new Map(
      readFileSync(`${folder}/dist/BUILT-FROM.txt`, 'utf8')
        .trim()
        .split('\n')
        .map((line) => [line.slice(66), line.slice(0, 64)] as const),
    );
    for (const [file, sum] of listed) assert.equal(hash(`${folder}/${file}`), sum, file);
    // The other direction: a source that was added after the build isn't in the list and fails
    // here.
    for (const source of readdirSync(`${folder}/${sources}`))
      assert.ok(listed.has(`${sources}/${source}`) || source === 'sources.sh', source);
  });
