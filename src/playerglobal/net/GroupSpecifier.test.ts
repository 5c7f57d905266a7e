/*
 * Compares the text that a group specifier creates with exact expected digits. The helper
 * groupWith creates a group named abc, applies a change and returns the complete text,
 * authorizations included; other tests build a group step by step or call the static encoders
 * directly. In the expected texts, an option is written as a length, a number and its content, and
 * the length counts the bytes of the number and the content.
 */
import assert from 'node:assert/strict';
import { createHash } from 'node:crypto';
import { test } from 'node:test';
import { GroupSpecifier } from './GroupSpecifier';

/**
 * 04 is the length, 0e is option number 14, and 61 62 63 are the three bytes of the name abc.
 */
const TAG = '040e616263';
const groupWith = (change: (group: GroupSpecifier) => void): string => {
  const group = new GroupSpecifier('abc');
  change(group);
  return `${group}`;
};

test('the options of a group are written in a fixed order', () => {
  // Options come out by ascending number, whatever the order of assignment: setting 3, 1 and 0
  // gives 0100, 0101, 0103. The version stands in front of them. 300 becomes 82 2c, which is 2 *
  // 128 + 44, and -3 is raised to 1, which writes no option.
  const cases: [Partial<GroupSpecifier>, string][] = [
    [{}, `G:${TAG}00`],
    [{ postingEnabled: true, multicastEnabled: true, routingEnabled: true }, `G:010001010103${TAG}00`],
    [{ ipMulticastMemberUpdatesEnabled: true, serverChannelEnabled: true }, `G:010c${TAG}011b00`],
    [{ objectReplicationEnabled: true, peerToPeerDisabled: true }, `G:0102010d${TAG}00`],
    [{ minGroupspecVersion: 2 }, `G:027f02${TAG}00`],
    [{ minGroupspecVersion: 300 }, `G:037f822c${TAG}00`],
    [{ minGroupspecVersion: -3 }, `G:${TAG}00`],
  ];
  for (const [values, text] of cases)
    assert.equal(
      groupWith((group) => Object.assign(group, values)),
      text,
    );
  const group = new GroupSpecifier('abc');
  assert.equal(group.routingEnabled, false);
  // An option that was switched on and off again must leave nothing in the text.
  group.routingEnabled = true;
  group.routingEnabled = false;
  // The peer is added first but written last, behind the end mark 00 and the multicast address.
  // Its digits are copied as they are.
  group.addBootstrapPeer('abc');
  group.addIPMulticastAddress('224.0.0.255:30000');
  assert.equal(`${group}`, `G:${TAG}00070ae00000ff7530020babc`);
  for (const name of ['', null]) assert.throws(() => new GroupSpecifier(name!), /Name can not be empty/);
});

test('a group contains the digests of its passwords, and only the authorizations contain the passwords', () => {
  const digest = (text: string): string => createHash('sha256').update(text).digest('hex');
  const group = new GroupSpecifier('abc');
  group.setPublishPassword('é');
  group.setPostingPassword('pw', 's');
  // 21 is 33 bytes: the number 05 and a digest of 32 bytes. With the salt s, the length is 22,
  // because the byte 73 stands before the digest.
  assert.equal(group.groupspecWithoutAuthorizations(), `G:2105${digest('é')}220773${digest('spw')}${TAG}00`);
  assert.equal(group.authorizations(), '0315c3a903177077');
  assert.equal(
    group.authorizations(),
    GroupSpecifier.encodePublishAuthorization('é') + GroupSpecifier.encodePostingAuthorization('pw'),
  );
  // An empty password and an omitted one both remove the digest and the authorization.
  group.setPublishPassword('');
  group.setPostingPassword();
  assert.equal(`${group}`, `G:${TAG}00`);
});

test('makeUnique adds a random number to the group', () => {
  const make = (): string => groupWith((group) => group.makeUnique());
  // The name stays in front; the random number follows as a second option 0e with 32 bytes.
  assert.match(make(), /^G:040e616263210e[\da-f]{64}00$/);
  assert.notEqual(make(), make());
});

test('multicast addresses are encoded, and invalid ones throw', () => {
  // The method can be called without its class because it doesn't use `this`.
  const encode = GroupSpecifier.encodeIPMulticastAddressSpec;
  const mapped = '130a00000000000000000000ffff010203040050';
  // The length 07 covers the number, 4 address bytes and 2 port bytes; 7530 is port 30000. A
  // source address is appended after the port. Missing groups of an IPv6 address without :: are
  // filled with zeros at the end.
  const cases: [address: string, port: unknown, source: string | null, option: string][] = [
    ['224.0.0.255', 30000, null, '070ae00000ff7530'],
    ['[224.0.0.255]:30000', null, '', '070ae00000ff7530'],
    ['[FF0E::1]:1935', null, null, '130aff0e0000000000000000000000000001078f'],
    ['ff0e::1', 1935, null, '130aff0e0000000000000000000000000001078f'],
    ['232.1.2.3:5000', null, '10.0.0.1', '0b0ae801020313880a000001'],
    ['ff0e::1', 1935, '::2', `230aff0e0000000000000000000000000001078f${'2'.padStart(32, '0')}`],
    ['::ffff:1.2.3.4', 80, null, mapped],
    ['0:0:0:0:0:ffff:1.2.3.4', 80, null, mapped],
    ['1:2:3', 80, null, `130a000100020003${'0'.repeat(20)}0050`],
  ];
  for (const [address, port, source, option] of cases) assert.equal(encode(address, port, source), option, address);
  for (const address of ['ff0e::1', '1::2::3', '', 'relay:80', '1.2.3.4'])
    assert.throws(() => encode(address), { name: 'ArgumentError', message: 'Invalid address' }, address);
  assert.throws(() => encode('1.2.3.256:80'), { name: 'RangeError' });
  for (const port of [65536, -1]) assert.throws(() => encode('1.2.3.4', port), { name: 'RangeError' });
  // The source must be of the same address family as the group address.
  assert.throws(() => encode('1.2.3.4:80', null, '::1'), { name: 'ArgumentError' });
});
