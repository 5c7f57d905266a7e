/*
 * Loads this script itself through `loadFile` and `requestFile` to check caching, the second
 * attempt and the time limits. The last test replaces methods of `XMLHttpRequest` and uses a
 * `Clock`, so it can play through long stalls.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Clock } from '../../tools/testing/clock';
import { loadFile, requestFile } from './files';

const read = async (bytes: Uint8Array): Promise<string> => new TextDecoder().decode(bytes);

test('a file is loaded from beside the script, or from the bytes in the script itself', async () => {
  assert.equal(await loadFile(Uint8Array.of(65), read), 'A');
  const own = new URL(import.meta.url).pathname;
  assert.match(await loadFile(own, read), /beside the script, or from/);
  // Strict equality of the promises shows that the second call gets the stored result.
  assert.equal(loadFile(own, read), loadFile(own, read));
  await assert.rejects(loadFile('/nowhere.swf', read), /nowhere.swf could not be loaded/);
});

test('if the content of a file is wrong, it is requested once more', async () => {
  // The query makes this a different key in the table of results, so a result stored for the plain
  // address isn't reused.
  const own = `${new URL(import.meta.url).pathname}?again`;
  let calls = 0;
  const make = async (): Promise<number> => {
    if (++calls < 2) throw new Error('A login page');
    return calls;
  };
  assert.equal(await loadFile(own, make), 2);
});

test('a download that stalls is requested again after 15 s, and the second request survives longer stalls', async () => {
  const { send, abort } = XMLHttpRequest.prototype;
  const sent: XMLHttpRequest[] = [];
  let aborted = 0;
  XMLHttpRequest.prototype.send = function () {
    sent.push(this);
  };
  XMLHttpRequest.prototype.abort = function () {
    aborted++;
    // `requestBytes` settles in its `loadend` handler, so the replaced `abort` must send that
    // event.
    this.dispatchEvent(new ProgressEvent('loadend'));
  };
  try {
    const clock = new Clock();
    const file = requestFile(new URL(import.meta.url).pathname, read);
    // Progress at 14 s restarts the timer, so the limit of 15 s is reached at 29 s.
    clock.pass(14_000);
    sent[0]?.dispatchEvent(new ProgressEvent('progress'));
    clock.pass(14_000);
    assert.equal(aborted, 0, 'only the time without data counts');
    clock.pass(1000);
    assert.equal(aborted, 1);
    while (!clock.waiting) await null;
    clock.pass(1000);
    while (sent.length < 2) await null;
    // 50 s would exceed the first limit, but stays below the 60 s of the second attempt.
    clock.pass(50_000);
    assert.equal(aborted, 1);
    send.call(sent[1]!);
    assert.match(await file, /survives longer stalls/);
  } finally {
    // Restored even if an assertion fails, because the prototype is shared by all requests.
    Object.assign(XMLHttpRequest.prototype, { send, abort });
  }
});
