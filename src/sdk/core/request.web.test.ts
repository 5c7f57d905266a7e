/*
 * Runs `request` in a browser against paths such as `/status/404`, `/silence` and `/slow/1000`,
 * which the test server must answer. The tests check how a request ends, what it sends, what type
 * it returns and how its timeout moves. They change `limits` and the prototype of
 * `XMLHttpRequest`, which all of them share, so a change has to be undone before the next test
 * starts.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { request } from './request';
import { limits } from './settings';

test('every request ends, and a failure tells its status', async () => {
  const { request: usual } = limits;
  for (const [url, status] of [
    ['/status/200', undefined],
    ['/status/201', undefined],
    ['/status/204', undefined],
    ['/status/400', 400],
    ['/status/403', 403],
    ['/status/404', 404],
    ['/status/500', 500],
    ['/silence', 0],
    ['http://127.0.0.1:9/', 0],
    ['', 0],
  ] as const) {
    // Set anew in each round: the 50 ms apply only to the address that never answers, and the next
    // round restores the usual limit.
    limits.request = url === '/silence' ? 50 : usual;
    const failure = await request({ url }).then(
      () => undefined,
      (reason) => reason,
    );
    assert.equal(failure, status, url);
  }
  // This address can't be parsed, so `xhr.open` throws. Inside the promise's executor that becomes
  // a rejection, whose reason is an exception instead of a status.
  await assert.rejects(request({ url: 'http://[' }));
  const controller = new AbortController();
  const cancelled = request({ url: '/silence', signal: controller.signal });
  // The request has been sent by now, so this tests the abort listener and not the early check of
  // `signal.aborted`.
  controller.abort();
  await assert.rejects(cancelled, (reason) => reason === 0);
});

test('strings and bytes are sent unchanged, other objects as JSON', async () => {
  const { prototype } = XMLHttpRequest;
  const { send } = prototype;
  const sent: unknown[] = [];
  prototype.send = function (body) {
    sent.push(body);
    send.call(this, body);
  };
  const bytes = new Uint8Array([1, 2]);
  for (const data of ['a=1', bytes, bytes.buffer, { a: 1 }, undefined])
    await request({ url: '/status/200', method: 'PUT', data });
  prototype.send = send;
  assert.deepEqual(sent, ['a=1', bytes, bytes.buffer, '{"a":1}', undefined]);
});

test('the response is a string if the content type is text, otherwise bytes', async () => {
  const url = '/status/200';
  assert.equal(await request({ url, contentType: 'text/plain' }), 'answer');
  const bytes = await request({ url, method: 'POST', contentType: 'application/json', data: { a: 1 } });
  assert.equal(bytes.byteLength, 6);
});

test('a slow download has no time limit as long as data arrive', async () => {
  const { prototype } = XMLHttpRequest;
  const real = Object.getOwnPropertyDescriptor(prototype, 'timeout')!;
  let patience = 0; // only recorded, not passed to the browser, because a busy machine could exceed it
  Object.defineProperty(prototype, 'timeout', {
    ...real,
    set(ms: number) {
      patience = ms;
    },
  });
  await request({ url: '/slow/1000' });
  Object.defineProperty(prototype, 'timeout', real);
  // Each progress event sets the timeout to the elapsed time plus the limit. Data that arrive
  // after 900 ms give 20,900, which exceeds 20,500; without the extension, it would stay at
  // 20,000.
  assert.ok(patience > limits.request + 500, 'the timeout is extended when data arrive');
});
