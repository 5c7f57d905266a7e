import assert from 'node:assert/strict';
import { test } from 'node:test';
import { loadFile } from './files';

const read = async (bytes: Uint8Array): Promise<string> => new TextDecoder().decode(bytes);

test('a file is loaded from beside the script, or from the bytes in the script itself', async () => {
  assert.equal(await loadFile(Uint8Array.of(65), read), 'A');
  const own = new URL(import.meta.url).pathname;
  assert.match(await loadFile(own, read), /beside the script, or from/);
  assert.equal(loadFile(own, read), loadFile(own, read));
  await assert.rejects(loadFile('/nowhere.swf', read), /nowhere.swf could not be loaded/);
});

test('if the content of a file is wrong, it is requested once more', async () => {
  const own = `${new URL(import.meta.url).pathname}?again`;
  let calls = 0;
  const make = async (): Promise<number> => {
    if (++calls < 2) throw new Error('A login page');
    return calls;
  };
  assert.equal(await loadFile(own, make), 2);
});
