/*
 * Tests how films are hashed, registered, looked up by class name and reused. The registry and
 * `leavingFilms` are shared by all tests in the module, so entries left by one test are still
 * there in the next.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { TwoFrameFilm } from '../../../../../tools/testing/fakes/timelines';
import { ByteArray } from '../../../utils/ByteArray';
import { leavingFilms, swf } from './registry';
import { SWF } from './SWF';

const bytes = (...values: number[]): ByteArray => new ByteArray().__fromArrayBuffer(Uint8Array.from(values));

test('the hash of a film is that of its content, unless its URL is a hash', () => {
  // the MD5 hash of "312332": the length 3, the bytes from the start (1, 2, 3), and those from the end (3, 2)
  assert.equal(swf.hash(bytes(1, 2, 3)), '__790ca90c70b923ce1dbd8fc4932d0987');
  // Has the form of a hash, so it is returned as it stands and the bytes aren't looked at.
  const hash = `__${'0'.repeat(32)}`;
  assert.equal(swf.hash(bytes(1), hash), hash);
  // Of 1000 bytes, the hash covers 0 to 255 and 745 to 999. Index 500 lies between them.
  const long = (middle: number) => bytes(...Array.from({ length: 1000 }, (_, i) => (i === 500 ? middle : i & 255)));
  assert.equal(swf.hash(long(1)), swf.hash(long(2)), 'the middle of a long file does not count');
});

test('a registered film is found by its hash until it is unregistered', () => {
  const film = new TwoFrameFilm();
  const hash = film.getHash()!;
  assert.equal(film.uid, -1);
  assert.ok(film.register());
  assert.deepEqual([swf.__instancesUids.includes(film.uid), swf.isRegistered(hash)], [true, true]);
  assert.equal(swf.tag(hash, 'film::Box'), film.box);
  // The name of the main timeline's class leads to the film itself, not to a tag.
  assert.equal(swf.tag(hash, 'film.Root'), film);
  assert.equal(swf.tag(hash, 'film.Other'), null);
  const uid = film.uid;
  film.unregister();
  // The elements are evaluated in order, so `uid` is read after the second `register`, which is
  // refused and leaves the old number in place.
  assert.deepEqual([swf.tag(hash, 'film::Box'), film.register(), film.uid], [null, false, uid]);
  assert.ok(swf.register() > uid, 'no uid is used twice');
});

test('if one of two identical films is unregistered, the other is still found', () => {
  const [first, second] = [new TwoFrameFilm(), new TwoFrameFilm()];
  for (const film of [first, second]) film.register();
  // Lookup takes the first registered film with a matching hash, so the second is reached only
  // after this.
  first.unregister();
  assert.equal(swf.tag(second.getHash()!, 'film::Box'), second.box);
  second.unregister();
});

test('a film that waits to be unregistered is reused only for an identical file', () => {
  const source = new ByteArray();
  const made = new TwoFrameFilm();
  // Without compression, the byte changed below is a byte of the content itself.
  made.compressed = false;
  made.publish(source);
  const waiting = new SWF(source);
  leavingFilms.add(waiting);
  assert.equal(SWF.createInstance(source, null), waiting);
  assert.equal(leavingFilms.size, 0);
  // The call above took the film out of the set, so it has to be added again.
  leavingFilms.add(waiting);
  const other = new ByteArray().__fromByteArray(source, true);
  // The 20th byte from the end is among those that `swf.hash` reads. A change in the middle of a
  // long file wouldn't alter the hash.
  other.__set(other.length - 20, 1);
  assert.notEqual(SWF.createInstance(other, null), waiting);
});
