/*
 * Tests `Socket` and `XMLSocket` without a network. `Page` takes the place of the global
 * `WebSocket` and records each instance and each message sent, and a manual clock lets `wait` run
 * into timeouts. A test calls a socket, plays the server through `Page.last`, and compares the
 * events that `logOf` has collected. `Page.made` is emptied before each test, but `time` runs on
 * across them, so only time differences matter.
 */
import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';
import { clock, scheduler } from '../../kernel/asc';
import type { DataEvent } from '../events/statusEvents';
import { SecureSocket, Socket } from './Socket';
import { XMLSocket } from './XMLSocket';

/** Replaces `WebSocket`. Tests call `open`, `bring` and `end` to simulate the server. */
class Page {
  static readonly CONNECTING = 0;
  static readonly OPEN = 1;
  static made: Page[] = [];
  readyState = 0;
  readonly sent: number[][] = [];
  declare onopen: () => void;
  declare onmessage: (event: { data: string | ArrayBuffer }) => void;
  declare onerror: () => void;
  declare onclose: (event: { code: number }) => void;
  constructor(readonly url: string) {
    Page.made.push(this);
  }
  send(bytes: Uint8Array) {
    // Copies the bytes, because `flush` clears its output buffer right after sending.
    this.sent.push([...bytes]);
  }
  close() {
    // Stays at "closing" and calls no handler. The test decides with `end` when the close is
    // complete, so it can check the state in between.
    this.readyState = 2;
  }
  open() {
    this.readyState = 1;
    this.onopen();
  }
  bring(...bytes: number[]) {
    this.onmessage({ data: Uint8Array.from(bytes).buffer });
  }
  end(code: number) {
    this.readyState = 3;
    // Code 1000 is a normal close. For other codes the error comes first, since `Socket` only
    // notes it there and chooses the event to report in `onclose`.
    if (code !== 1000) this.onerror();
    this.onclose({ code });
  }
  static get last(): Page {
    return Page.made[Page.made.length - 1]!;
  }
}
const page = { protocol: 'http:' };
let time = 0;
// `Socket` looks up both globals only when it connects, so replacing them after the imports is
// early enough.
Object.assign(globalThis, { WebSocket: Page, location: page });
clock.now = () => time;
const wait = (ms: number): void => {
  // The clock moves first, so that the frame already sees the new time.
  time += ms;
  scheduler.frame();
  scheduler.resolve();
};
const logOf = (socket: Socket | XMLSocket): string[] => {
  const log: string[] = [];
  for (const type of ['connect', 'socketData', 'data', 'ioError', 'securityError', 'close'])
    socket.addEventListener(type, (e) => log.push(type === 'data' ? `${(e as DataEvent).data}` : type));
  return log;
};
beforeEach(() => {
  Page.made.length = 0;
});

test('host and port become the URL of a WebSocket, and invalid ones throw', () => {
  // The port goes between host and path, and a scheme in the host is dropped. Ports wrap to 32
  // bits: 4294967376 is 2^32 + 80, so it becomes 80.
  const cases: [host: string, port: number, url: string][] = [
    ['relay', 65534, 'ws://relay:65534/'],
    ['ws://relay/room/a?b', 9000, 'ws://relay:9000/room/a?b'],
    ['relay', 4294967376, 'ws://relay:80/'],
    ['[::1]/room', 80, 'ws://[::1]:80/room'],
  ];
  for (const [host, port, url] of cases) {
    new Socket().connect(host, port);
    assert.equal(Page.last.url, url);
  }
  page.protocol = 'https:';
  new XMLSocket('relay');
  assert.equal(Page.last.url, 'wss://relay:80/');
  page.protocol = 'http:';
  // Counted before the next lines, to prove that neither a host without a port nor a refused
  // `connect` creates a WebSocket.
  const { length } = Page.made;
  const socket = new Socket('relay');
  for (const port of [65535, 0, -1]) assert.throws(() => socket.connect('relay', port), { id: 2003 });
  for (const host of ['', null, 'ws://', '?x']) assert.throws(() => socket.connect(host!, 80), { id: 2004 });
  assert.deepEqual([Page.made.length, socket.endian, new SecureSocket().isSupported], [length, null, false]);
});

test('written data waits until the connection is open; without a connection, writing throws', () => {
  const socket = new Socket();
  const refused = { id: 0, message: /not open/ };
  assert.throws(() => socket.writeInt(1), refused);
  assert.throws(() => socket.close(), { id: 0, message: /invalid socket/ });
  // Has no lasting effect: `connect` replaces both buffers and restores big endian, so the 1 is
  // sent as 0, 0, 0, 1.
  socket.endian = 'littleEndian';
  socket.connect('relay', 80);
  socket.writeInt(1);
  // While connecting, the flush after a frame silently keeps the data, but an explicit `flush`
  // with pending data throws.
  socket.__flush();
  assert.throws(() => socket.flush(), { id: 0, message: /invalid socket/ });
  // "€" takes 3 bytes in UTF-8, so 30000 of them make 90000 bytes, although the text has fewer
  // than 65535 characters. The check runs before writing, so 4 bytes stay pending.
  assert.throws(() => socket.writeUTF('€'.repeat(30000)), { id: 0, message: 'The length is larger than 65535.' });
  assert.deepEqual([socket.bytesPending, socket.endian], [4, 'bigEndian']);
  Page.last.open();
  socket.__flush();
  // The output is empty by now, so no second message is sent.
  socket.__flush();
  assert.deepEqual(Page.last.sent, [[0, 0, 0, 1]]);

  const log = logOf(socket);
  Page.last.bring(1, 2, 3);
  assert.equal(socket.readByte(), 1);
  // A text message is added as UTF-8: 2 unread bytes plus 2 new ones make 4.
  Page.last.onmessage({ data: 'ab' });
  assert.equal(socket.bytesAvailable, 4);
  Page.last.end(1000);
  // After the server has closed, the received bytes 2 and 3 can still be read, as 0x203. Only
  // writing is refused.
  assert.deepEqual([socket.connected, socket.readShort(), log], [false, 0x203, ['socketData', 'socketData', 'close']]);
  assert.throws(() => socket.writeByte(1), refused);
  assert.throws(() => socket.flush(), refused);
  socket.close();
  // `close` drops the connection, so reading throws too, but `bytesAvailable` still counts the 2
  // bytes left in the buffer.
  assert.throws(() => socket.readByte(), refused);
  assert.equal(socket.bytesAvailable, 2);
});

test('events of earlier connections are ignored', () => {
  const socket = new Socket();
  const log = logOf(socket);
  socket.timeout = 100;
  socket.connect('slow', 80);
  const slow = Page.last;
  wait(60);
  socket.connect('relay', 80);
  // This link is neither the current nor the latest one, so not even its end is reported.
  slow.end(1006);
  wait(60); // the first connection would have timed out by now
  assert.equal(Page.last.readyState, 0);
  Page.last.open();
  // Longer than the timeout of 100, but opening the connection has stopped the timer.
  wait(200);
  assert.deepEqual([socket.connected, log], [true, ['connect']]);
  Page.last.end(1000);
  assert.deepEqual(log, ['connect', 'close']);

  socket.connect('silent', 80);
  wait(200);
  // The timeout has already closed the socket, so there is nothing left to close.
  assert.throws(() => socket.close());
  // The end is still reported after the timeout, because the link remains the latest one. A
  // failure with 1006 gives "securityError", one with another code, such as 1011, gives "ioError".
  Page.last.end(1006);
  socket.connect('relay', 80);
  Page.last.end(1011);
  // `splice` empties the log for the next part, and `slice` skips the two entries checked above.
  assert.deepEqual(log.splice(0).slice(2), ['securityError', 'close', 'ioError', 'close']);

  socket.connect('relay', 80);
  Page.last.open();
  scheduler.pause(); // the page is hidden
  Page.last.bring(1);
  // The event for the received byte is still waiting. It is dropped because the link is no longer
  // current, whereas "close" is delivered.
  socket.close();
  Page.last.end(1000);
  wait(0);
  assert.deepEqual(log, ['connect', 'close']);
});

test('received texts are never split within a character', () => {
  const socket = new XMLSocket('relay', 80);
  const log = logOf(socket);
  Page.last.open();
  // Zero bytes don't split a message: it arrives as one text that contains them.
  Page.last.bring(97, 0, 98, 0);
  // The characters take 2, 3 and 4 bytes. Each is reported once, when its last byte has arrived.
  for (const byte of new TextEncoder().encode('é€😀')) Page.last.bring(byte);
  // 0xff can't occur in UTF-8 and is replaced at once. 0xc3 starts a character of 2 bytes, so it
  // is held back until 0xa9 completes "é".
  Page.last.bring(0xff, 0xc3);
  Page.last.bring(0xa9);
  scheduler.pause();
  // Texts that arrive during the pause are joined, so "c" and "d" give one event.
  Page.last.bring(99);
  Page.last.bring(100);
  scheduler.frame();
  scheduler.resolve();
  assert.deepEqual(log, ['connect', 'a\0b\0', 'é', '€', '😀', '\ufffd', 'é', 'cd']);
  socket.send(null);
  assert.deepEqual(Page.last.sent, [[...'null\0'].map((c) => c.charCodeAt(0))]);
  socket.close();
  assert.throws(() => socket.close(), { id: 2002 });
  assert.throws(() => socket.send(''), { id: 2002 });

  socket.timeout = 10;
  socket.connect('silent', 80);
  wait(20); // the connection has timed out
  socket.connect('relay', 80);
  Page.last.open();
  assert.ok(socket.connected);
});
