/*
 * Tests `URLVariables`, the requests that a `URLLoader` makes, and the events and data that it
 * returns, without a network. `Request` replaces `XMLHttpRequest` and joins method, address,
 * headers and body into one string, so that a whole request can be compared at once. `sentBy`
 * starts a load and runs a frame, after which the test can let `Request.last` answer.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { clock, scheduler } from '../../kernel/asc';
import type { ProgressEvent } from '../events/statusEvents';
import { ByteArray } from '../utils/ByteArray';
import { URLLoader } from './URLLoader';
import { URLLoaderDataFormat } from './URLLoaderDataFormat';
import { URLRequest } from './URLRequest';
import { URLRequestHeader } from './URLRequestHeader';
import { URLVariables } from './URLVariables';

test('URL variables are read from texts and URLs, and converted back to text', () => {
  // Repeated names give an array, empty parts are skipped, and the text before the first "?" is
  // dropped only if it is not part of a value. Decoding happens once: "%2541" becomes "%41", not
  // "A".
  const cases: [source: string, variables: object][] = [
    ['a=1&a=2&b=3', { a: ['1', '2'], b: '3' }],
    ['page?x=1&y=', { x: '1', y: '' }],
    ['x=a?b', { x: 'a?b' }],
    ['a+b=c%20d&&p=100%25&q=%2541', { 'a b': 'c d', p: '100%', q: '%41' }],
    ['http://x.y/z?x=1#a=2', { x: '1' }],
    ['a:b=1&c=2', { 'a:b': '1', c: '2' }],
    ['', {}],
  ];
  // The copy is a plain object, because a strict `deepEqual` also compares prototypes.
  for (const [source, variables] of cases) assert.deepEqual({ ...new URLVariables(source) }, variables, source);
  // `__proto__` and `toString` exist on ordinary objects. Here they must become plain variables,
  // without changing the prototype or being taken for earlier values.
  const v = new URLVariables('b=x&10=y&__proto__=1&toString=z') as URLVariables & Record<string, unknown>;
  const list: unknown[] = ['a b&c', null];
  v.list = list;
  v.decode('list=d');
  assert.equal(v.list, list, 'further values are added to the existing array');
  v.none = [];
  // "10" comes first because JavaScript lists integer keys before others. The empty array `none`
  // adds nothing, and null is written as "null".
  assert.equal(URLVariables.__encode(v), '10=y&b=x&__proto__=1&toString=z&list=a%20b%26c&list=null&list=d');
  assert.throws(() => new URLVariables().decode(null as unknown as string), { id: 1009 });
});

/** Replaces `XMLHttpRequest`. Tests call `answer` to simulate the server. */
class Request {
  static readonly DONE = 4;
  static last: Request;
  sent = '';
  readyState = 1;
  status = 0;
  response: ArrayBuffer | null = null;
  onreadystatechange: (() => void) | null = null;
  constructor() {
    Request.last = this;
  }
  open(method: string, address: string) {
    this.sent = `${method} ${address}`;
  }
  setRequestHeader(name: string, value: string) {
    this.sent += ` | ${name}: ${value}`;
  }
  send(body: string | Uint8Array | null) {
    // A byte array is joined as numbers, so a single byte 7 shows up as "7".
    if (body !== null) this.sent += ` > ${body}`;
  }
  abort() {
    this.sent = 'aborted';
  }
  getAllResponseHeaders = () => 'Content-Type: text/plain\r\n\r\n';
  answer(status: number, text: string) {
    this.status = status;
    this.response = new TextEncoder().encode(text).buffer as ArrayBuffer;
    // Status and response are set before the handler is called, so that it finds the complete
    // answer.
    this.readyState = 4;
    this.onreadystatechange?.();
  }
}
Object.assign(globalThis, { XMLHttpRequest: Request });
let time = 0;
clock.now = () => time;
const frame = (): void => {
  time += 20;
  scheduler.frame();
  scheduler.resolve();
};
const address = 'http://x.y/z';
const sentBy = (values: Partial<URLRequest>, loader = new URLLoader()): string => {
  // Assigning runs the setters of `URLRequest`, as a program would.
  loader.load(Object.assign(new URLRequest(address), values));
  frame();
  return Request.last.sent;
};

test('a request has the method, URL, headers and body that its properties define', () => {
  const form = 'Content-Type: application/x-www-form-urlencoded';
  const data = new URLVariables('a=1');
  // The first header must not appear in the expected request, while "A" must.
  const headers = [new URLRequestHeader('x-http-method-override', 'PUT'), new URLRequestHeader('A', 'b')];
  const bytes = new ByteArray();
  bytes.writeByte(7);
  // With GET, variables join the URL, after "?" or, if it has a query, after "&". With POST they
  // become the body and add the content type for forms. Other objects are sent as JSON, and an
  // empty text as no body.
  const cases: [Partial<URLRequest>, string][] = [
    [{}, `GET ${address}`],
    [{ data }, `GET ${address}?a=1`],
    [{ data, url: `${address}?b=2` }, `GET ${address}?b=2&a=1`],
    [{ data, method: 'POST', requestHeaders: headers }, `POST ${address} | A: b | ${form} > a=1`],
    [{ data: bytes, method: 'PUT', contentType: 'x/y' }, `PUT ${address} | Content-Type: x/y > 7`],
    [{ data: { b: [1] }, method: 'POST' }, `POST ${address} > {"b":[1]}`],
    [{ data: '', method: 'POST' }, `POST ${address}`],
  ];
  for (const [values, sent] of cases) assert.equal(sentBy(values), sent);
  assert.throws(() => new URLLoader().load(new URLRequest()), { id: 1009 });
});

test('a response is converted and reported by events', () => {
  const log: string[] = [];
  const loader = new URLLoader();
  for (const type of ['httpStatus', 'progress', 'complete', 'ioError', 'securityError'])
    loader.addEventListener(type, (event) => {
      // The events come from an inner stream, but listeners must see the loader as the target.
      assert.equal(event.target, loader);
      log.push(type === 'progress' ? `${(event as ProgressEvent).bytesLoaded}` : type);
    });
  const answer = (status: number, text: string): string[] => {
    log.length = 0;
    sentBy({}, loader);
    Request.last.answer(status, text);
    return [...log];
  };
  // "a=é" has 3 characters but 4 bytes, and progress counts bytes.
  assert.deepEqual(answer(200, 'a=é'), ['httpStatus', '4', 'complete']);
  assert.equal(loader.data, 'a=é');
  // The body of a failed response is still converted, so a program can read the reason from
  // `data`.
  assert.deepEqual(answer(500, 'why'), ['httpStatus', 'ioError']);
  assert.equal(loader.data, 'why');
  // Status 0 stands for a request that got no HTTP answer.
  assert.deepEqual(answer(0, ''), ['httpStatus', 'securityError']);
  loader.dataFormat = URLLoaderDataFormat.VARIABLES;
  answer(200, 'a=1');
  assert.deepEqual({ ...(loader.data as object) }, { a: '1' });
  loader.dataFormat = URLLoaderDataFormat.BINARY;
  answer(200, 'abc');
  // Kept during the next load, to show that "other" doesn't overwrite "abc" in it.
  const first = loader.data as ByteArray;
  answer(200, 'other');
  assert.deepEqual([String(first), String(loader.data)], ['abc', 'other'], 'each load returns an object of its own');
  log.length = 0;
  sentBy({}, loader);
  loader.close();
  assert.deepEqual([Request.last.sent, log], ['aborted', []]);
  sentBy({}, loader);
  scheduler.pause(); // the page is hidden
  Request.last.answer(200, 'abc');
  // The answer has arrived, but its events are still waiting. Closing must discard them, so the
  // next frame logs nothing.
  loader.close();
  frame();
  assert.deepEqual(log, []);
  // Closing from within a listener ends the load after the progress event, so "complete" doesn't
  // follow.
  loader.addEventListener('progress', () => loader.close());
  assert.deepEqual(answer(200, 'abc'), ['httpStatus', '3']);
});
