import assert from 'node:assert/strict';
import { test } from 'node:test';
import { contentOf } from './files';

test('a file comes from beside the script, or from the script itself', async () => {
  const own = Uint8Array.of(1, 2);
  assert.equal(await contentOf(own), own);
  const text = new TextDecoder().decode(await contentOf(new URL(import.meta.url).pathname));
  assert.match(text, /beside the script, or from/);
  await assert.rejects(contentOf('/nowhere.swf'), /nowhere.swf could not be loaded/);
});
