import assert from 'node:assert/strict';
import { test } from 'node:test';
import { made } from './files';

const read = async (bytes: Uint8Array): Promise<string> => new TextDecoder().decode(bytes);

test('a file comes from beside the script, or from the script itself', async () => {
  assert.equal(await made(Uint8Array.of(65), read), 'A');
  const own = new URL(import.meta.url).pathname;
  assert.match(await made(own, read), /beside the script, or from/);
  assert.equal(made(own, read), made(own, read));
  await assert.rejects(made('/nowhere.swf', read), /nowhere.swf could not be loaded/);
});

test('a file that comes as something else is asked for once more', async () => {
  const own = `${new URL(import.meta.url).pathname}?again`;
  let calls = 0;
  const make = async (): Promise<number> => {
    if (++calls < 2) throw new Error('A login page');
    return calls;
  };
  assert.equal(await made(own, make), 2);
});
