/*
 * Checks which events a request ends with, what type its response has, and how its time limit
 * behaves. Most checks use `load`, which turns one request into its event names, in order, and its
 * data. The tests change shared state, `limits` and the prototype of `XMLHttpRequest`, so each
 * change must be undone before other requests run.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { type HttpEvents, HttpLoader, type HttpRequest, request } from './HttpLoader';
import { limits } from './settings';

/** Sends a request. Returns the names of its events, except "progress", and the response body. */
async function load(what: HttpRequest): Promise<[events: string, data: unknown]> {
  const loader = new HttpLoader();
  const events: string[] = [];
  await new Promise<void>((done) => {
    for (const name of ['complete', 'error', 'error.404', 'error.security'] satisfies (keyof HttpEvents)[])
      loader.on(name, () => {
        events.push(name);
        // "error.404" doesn't end the wait, because "error" follows it: status 403 must give
        // "error.404,error".
        if (name !== 'error.404') done();
      });
    loader.load(what);
  });
  return [events.join(), loader.data];
}

test('every request ends with the event for its status', async () => {
  const { request: usual } = limits;
  for (const [url, events] of [
    ['/status/200', 'complete'],
    ['/status/201', 'complete'],
    ['/status/204', 'complete'],
    ['/status/400', 'error'],
    ['/status/403', 'error.404,error'],
    ['/status/404', 'error.404,error'],
    ['/status/500', 'error'],
    ['/silence', 'error.security'],
    ['http://127.0.0.1:9/', 'error.security'],
    ['http://[', 'error'],
  ] as const) {
    // Set in each pass, so that the 50 ms for the silent address don't apply to the next one.
    limits.request = url === '/silence' ? 50 : usual;
    assert.equal((await load({ url }))[0], events, url);
  }
});

test('the response is a string if the content type is text, otherwise bytes', async () => {
  const url = '/status/200';
  assert.equal((await load({ url, contentType: 'text/plain' }))[1], 'answer');
  const bytes = await request({ url, method: 'POST', contentType: 'application/json', data: { a: 1 } });
  // The same answer as above, "answer", has 6 bytes.
  assert.equal(bytes.byteLength, 6);
  await assert.rejects(request({ url: '' }));
});

test('a slow download has no time limit as long as data arrive', async () => {
  const { prototype } = XMLHttpRequest;
  const real = Object.getOwnPropertyDescriptor(prototype, 'timeout') as PropertyDescriptor;
  let patience = 0; // only recorded, not passed to the browser, because a busy machine could exceed it
  Object.defineProperty(prototype, 'timeout', {
    ...real,
    set(ms: number) {
      patience = ms;
    },
  });
  const [end] = await load({ url: '/slow/1000' });
  Object.defineProperty(prototype, 'timeout', real);
  assert.equal(end, 'complete');
  // `timeout` counts from the start of the request, so extending it means setting a larger total.
  // `patience` holds the last one set.
  assert.ok(patience > limits.request + 500, 'the timeout is extended when data arrive');
});
