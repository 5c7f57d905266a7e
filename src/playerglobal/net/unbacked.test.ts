/*
 * Tests how the network classes behave when no native service stands behind them: some report that
 * they are unsupported, some throw, and others still convert and check their values. Time and the
 * scheduler are driven by hand, and the lookup of the DNS resolver is replaced by a recorder, so
 * no test needs a network. Several tests change static settings or globals that the whole process
 * shares. The settings are put back at the end of their test, while the replaced clock and
 * `location` stay.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { back } from '../../../tools/testing/fakes/back';
import { clock, scheduler } from '../../kernel/asc';
import { NativeApplication } from '../desktop/NativeApplication';
import { Event } from '../events/Event';
import { vectorOf } from '../vec/Vector';
import { DNSResolver } from './dns/DNSResolver';
import { AAAARecord, ARecord, MXRecord, PTRRecord } from './dns/records';
import { NetConnection } from './NetConnection';
import { NetStream } from './NetStream';
import { NetworkInfo } from './NetworkInfo';
import { NetGroup } from './netGroups';
import { NetGroupInfo, NetStreamInfo } from './netStatistics';
import { InterfaceAddress, NetworkInterface } from './networkInterfaces';
import { DatagramSocket, LocalConnection, ServerSocket } from './otherSockets';
import { URLRequestDefaults } from './URLRequestDefaults';

test('each connection to a media server fails, and dispatches its error later', () => {
  let time = 0;
  // The replaced clock makes the scheduler depend only on `time`, which the loop below advances.
  clock.now = () => time;
  const connection = new NetConnection();
  connection.connect('a');
  connection.connect('b');
  let failures = 0;
  // The listener is added after both calls of `connect` and still counts two failures, which
  // proves that the errors aren't dispatched during the calls.
  connection.addEventListener('ioError', () => failures++);
  // Runs two rounds, at the times 0 and 20.
  for (; time < 40; time += 20) {
    scheduler.frame();
    scheduler.resolve();
  }
  assert.deepEqual([failures, connection.connected, connection.client], [2, false, connection]);
  // The default is read when an object is created. The existing connection keeps 3, the new one
  // gets 0, and the stream also gets 0, although its connection has 3.
  NetConnection.defaultObjectEncoding = 0;
  const encodings = [connection, new NetConnection(), new NetStream(connection)].map((c) => c.objectEncoding);
  // The default is static, so it must be restored for the code that runs later.
  NetConnection.defaultObjectEncoding = 3;
  assert.deepEqual(encodings, [3, 0, 0]);
  // The cast gets past the type checker, so that the check at run time is tested.
  assert.throws(() => new NetStream(new DatagramSocket() as NetConnection), { id: 1034 });
});

test('unsupported network classes say that they are unsupported, or throw', () => {
  // Node has no `location`, which `LocalConnection` reads when it is created.
  Object.assign(globalThis, { location: { href: 'file:///a/index.html' } });
  assert.equal(new LocalConnection().domain, 'localhost');
  for (const type of [ServerSocket, DatagramSocket, LocalConnection, NetworkInfo, DNSResolver])
    assert.equal((type as unknown as { isSupported: boolean }).isSupported, false);
  const server = new ServerSocket();
  for (const use of [() => server.bind(8080), () => server.listening, () => NetworkInfo.networkInfo])
    assert.throws(use, TypeError);
  // The added record type allows calls of methods that the type of `NetGroup` doesn't declare.
  const group = new NetGroup(new NetConnection(), 'G:') as NetGroup &
    Record<string, (from: number, to: number) => void>;
  // 2 ** 53 - 2 is the highest index that is accepted. One more is rejected below, as is -1, while
  // NaN passes.
  group.addHaveObjects?.(0, 2 ** 53 - 2);
  group.removeWantObjects?.(Number.NaN, Number.NaN);
  for (const [from, to] of [
    [-1, 5],
    [0, 2 ** 53 - 1],
  ] as const)
    assert.throws(() => group.addWantObjects?.(from, to), { id: 2006 });
});

test('records of networks, DNS and statistics convert their values', () => {
  const network = new NetworkInterface();
  network.mtu = 1500.7;
  network.addresses = vectorOf<InterfaceAddress>('flash.net::InterfaceAddress').create(new InterfaceAddress());
  assert.deepEqual([network.mtu, network.addresses[0]?.ipVersion, network.parent], [1500, 'IPv4', null]);
  // `Object.assign` performs a normal assignment, so it runs the setter, but the type checker
  // doesn't object to the wrong class.
  assert.throws(() => Object.assign(network, { parent: new InterfaceAddress() }), { id: 1034 });
  const record = new MXRecord();
  record.ttl = 7.9;
  assert.deepEqual([record.ttl, record.exchange, record.name], [7, '', '']);
  assert.match(
    `${new NetGroupInfo(1, 2)}`,
    /^postingSendDataBytesPerSecond=1 postingSendControlBytesPerSecond=2 .*=NaN$/,
  );
  // The 20 arguments fill exactly the numeric properties, so each value equals its position. The
  // last five properties keep their defaults, which the second pattern checks.
  const text = `${new NetStreamInfo(...(Array.from({ length: 20 }, (_, i) => i) as number[]))}`;
  assert.match(text, /droppedFrames=10 audioBufferLength=14 .*dataBufferByteLength=13 srtt=17 /);
  assert.match(text, / metaData=null xmpData=null uri=null resourceName=null isLive=true$/);
});

test('NetworkInfo forwards changes of the network', () => {
  const info = new NetworkInfo();
  let target: unknown;
  info.addEventListener(Event.NETWORK_CHANGE, (event) => {
    target = event.target;
  });
  // The event is dispatched to the application, but the listener sees `info` as its target, so
  // `NetworkInfo` must dispatch an event of its own.
  NativeApplication.nativeApplication.dispatchEvent(new Event(Event.NETWORK_CHANGE));
  assert.equal(target, info);
});

test('a query for the name of an IP address uses its reverse domain name', () => {
  const asked: unknown[] = [];
  // Records each query as one text instead of sending it.
  const resolver = back(new DNSResolver(), { doLookup: (...query: unknown[]) => void asked.push(query.join(' ')) });
  resolver.lookup('relay', AAAARecord);
  assert.deepEqual(asked, ['relay relay 28']);
  // IPv4 parts are reversed as text, without a check of their range. IPv6 addresses are first
  // expanded to 32 hexadecimal digits and then reversed digit by digit: `::1` gives a 1 followed
  // by 31 zeros. The case of the digits is kept, and `::` may stand for a single group, but may
  // occur only once. Null means that the text is neither an address nor a finished reverse name.
  const cases: [address: string, name: string | null][] = [
    ['192.0.2.1', '1.2.0.192.in-addr.arpa'],
    ['999.1.1.01', '01.1.1.999.in-addr.arpa'],
    ['::1', `1.${'0.'.repeat(31)}ip6.arpa`],
    ['2001:db8::1', `1.${'0.'.repeat(23)}8.b.d.0.1.0.0.2.ip6.arpa`],
    ['FE80::', `${'0.'.repeat(28)}0.8.E.F.ip6.arpa`],
    ['1:2:3::5:6:7:8', `${[8, 7, 6, 5, 0, 3, 2, 1].map((n) => `${n}.0.0.0.`).join('')}ip6.arpa`],
    ['1:2:3:4:5:6:7::', `${[0, 7, 6, 5, 4, 3, 2, 1].map((n) => `${n}.0.0.0.`).join('')}ip6.arpa`],
    ['1.2.0.192.in-addr.arpa', '1.2.0.192.in-addr.arpa'],
    ['1.2.0.192.IN-ADDR.ARPA', null],
    ['1::2::3', null],
    ['1:2:3:4:5:6:7', null],
    ['abc', null],
    ['1.2.3', null],
    ['relay.net', null],
  ];
  for (const [address, name] of cases) {
    assert.equal(resolver.getPtrHost(address), name, address);
    if (!name) assert.throws(() => resolver.lookup(address, PTRRecord), { id: 2004 });
  }
  // Both arguments are invalid here. Error 2007 shows that the missing name is reported before the
  // wrong record class.
  assert.throws(() => resolver.lookup(null as unknown as string, Event), { id: 2007 });
  assert.throws(() => resolver.lookup('relay', Event), { id: 2004 });
  // This resolver has no recorder, so a valid query gets as far as the native lookup and fails
  // there.
  assert.throws(() => new DNSResolver().lookup('relay', ARecord), TypeError);
});

test('the default settings of requests are converted to booleans', () => {
  assert.equal(URLRequestDefaults.useCache, true);
  // `Object.assign` lets the test store a number in a boolean setting; 0 must be read back as
  // false.
  Object.assign(URLRequestDefaults, { useCache: 0 });
  assert.deepEqual([URLRequestDefaults.useCache, URLRequestDefaults.cacheResponse], [false, true]);
  URLRequestDefaults.useCache = true;
});
