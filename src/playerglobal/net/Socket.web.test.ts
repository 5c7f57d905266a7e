/*
 * Runs both socket classes against an echo server at the host and port of the page, over real
 * connections. Each test connects, writes, and waits with `heard` for the event that shows the
 * answer has come. The order of these waits matters, because an event that has already passed is
 * not noticed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { startStage } from '../../../tools/testing/stage';
import { generateRandomBytes } from '../crypto/generateRandomBytes';
import type { DataEvent } from '../events/statusEvents';
import { ByteArray } from '../utils/ByteArray';
import { Socket } from './Socket';
import { XMLSocket } from './XMLSocket';

const port = Number(location.port);
const { hostname } = location;
const heard = (socket: Socket | XMLSocket, type: string): Promise<unknown> =>
  new Promise((done) => socket.addEventListener(type, done));
startStage();

test('an echo server returns all bytes, although it closes the first connection half way', async () => {
  const sent = generateRandomBytes(70000).__bytes;
  const socket = new Socket();
  const log: string[] = [];
  const received = new ByteArray();
  socket.addEventListener('socketData', () => {
    log.push(`${socket.bytesAvailable}`);
    // Appends at the end, so that the bytes of both connections add up to the whole data.
    socket.readBytes(received, received.length);
  });
  socket.addEventListener('close', () => log.push('close'));
  const write = (from: number, to: number): void =>
    socket.writeBytes(new ByteArray().__fromArrayBuffer(sent.subarray(from, to)));

  // `connect` puts the port between the host name and the path, so a path can be passed as part of
  // the host.
  socket.connect(`${hostname}/echo/30000`, port);
  // Both writes are kept until the connection opens and then leave together, so the log has a
  // single entry of 30000.
  write(0, 10000); // before the connection is open
  write(10000, 30000);
  await heard(socket, 'socketData');
  assert.ok(socket.connected);
  // The server closes without returning these bytes: `received` stays at 30000. That is why the
  // same range is written again on the second connection.
  write(30000, 40000);
  await heard(socket, 'close');
  assert.ok(!socket.connected);
  assert.throws(() => write(30000, 40000), { name: 'Error', message: /not open/ });
  assert.equal(received.length, 30000);

  socket.connect(`${hostname}/echo`, port);
  await heard(socket, 'connect');
  // 1 + 29999 + 10000 bytes are 40000 pending bytes, which the end of the frame sends as one
  // message.
  for (const [from, to] of [
    [30000, 30001],
    [30001, 60000],
    [60000, 70000],
  ] as const)
    write(from, to);
  assert.equal(socket.bytesPending, 40000);
  await heard(socket, 'socketData');
  assert.equal(socket.bytesPending, 0);
  assert.deepEqual(log, ['30000', 'close', '40000']);
  assert.ok(received.__bytes.every((byte, i) => byte === sent[i]) && received.length === sent.length);
  socket.close();
  await heard(socket, 'close');
});

test('each text is sent with a zero byte at its end', async () => {
  const socket = new XMLSocket(`${hostname}/echo`, port);
  await heard(socket, 'connect');
  socket.send('é');
  // The zero byte comes back as part of the text, since received texts are not cut at it.
  assert.equal(((await heard(socket, 'data')) as DataEvent).data, 'é\0');
  socket.close();
});
