/*
 * Tests the path functions, `File`, `FileStream` and the storage volumes, first with the default
 * back end, which has no files, and then with one in memory. Tests choose a back end by assigning
 * `files.backEnd`, which is shared by the whole module, so it is restored after each test.
 * Failures are compared by their `errorID`.
 */
import assert from 'node:assert/strict';
import path from 'node:path';
import { afterEach, test } from 'node:test';
import { memoryFiles } from '../../../tools/testing/fakes/files';
import { files } from './backEnd';
import { File } from './File';
import { FileMode, FileStream } from './FileStream';
import { hasPrefix, isRelative, normalize, relativePath } from './paths';
import { StorageVolume, StorageVolumeInfo } from './volumes';

/**
 * Saved before any test replaces it; `afterEach` needs the original object.
 */
const { backEnd } = files;
File.separator = '/';
afterEach(() => {
  files.backEnd = backEnd;
  File.separator = '/';
});
/**
 * Returns the `errorID` of what `call` throws, or null if it throws nothing.
 */
const idOf = (call: () => unknown): number | null => {
  try {
    call();
    return null;
  } catch (e) {
    return (e as { errorID: number }).errorID;
  }
};

test('paths are normalised, compared, and made relative to others', () => {
  // The fixed seed gives the same 2000 paths in each run, so a failure can be repeated. The
  // products stay far below 2^53 and are therefore exact.
  let seed = 1;
  const random = (range: number): number => {
    seed = (seed * 48271) % 2147483647;
    return seed % range;
  };
  for (let i = 0; i < 2000; i++) {
    const parts = Array.from({ length: random(8) }, () => ['', '.', '..', 'a', 'b.c'][random(5)]);
    const given = `/${parts.join('/')}`;
    // Node keeps a separator at the end, `normalize` doesn't. The pattern needs a character before
    // the slash, so "/a/" becomes "/a" but "/" stays.
    assert.equal(normalize(given, '/'), path.posix.normalize(given).replace(/(.)\/$/, '$1'), given);
  }
  const up = ['..', '..', '..', 'c'];
  // Unconfined, the first two ".." remove "b" and "a", and the third has nothing left to remove.
  // Confined, both names are below the floor and stay.
  assert.deepEqual([normalize('/a/b', '/', up), normalize('/a/b', '/', up, true)], ['/c', '/a/b/c']);
  // The server name is part of the root, so ".." can't remove it. A drive alone gets a separator
  // at its end.
  const windows = { 'C:': 'C:\\', 'C:/a/../b': 'C:\\b', '\\\\server\\..\\x': '\\\\server\\x', a: '\\a', '': '\\' };
  for (const [given, plain] of Object.entries(windows)) assert.equal(normalize(given, '\\'), plain);
  assert.deepEqual([isRelative('a:b', '/'), isRelative('a:b', '\\'), isRelative('/a', '\\')], [true, false, false]);
  // "/a/bc" starts with the same characters as "/a/b", but the next one isn't a separator.
  assert.deepEqual([hasPrefix('/a/bc', '/a/b', '/'), hasPrefix('/a/b/c', '/a/b/', '/')], [false, true]);
  const ways: [from: string, to: string, climbs: boolean, way: string | null][] = [
    ['/a', '/a/b/c', false, 'b/c'],
    ['/a/x', '/a/b', false, null],
    ['/a/x', '/a/b', true, '../b'],
    ['/mnt/a/x', '/mnt/b/y', true, null],
    ['/x', '/y', true, '../y'],
  ];
  // Two paths below "/mnt" that share only that directory count as different volumes and give
  // null, whereas "/x" and "/y" are connected by "../y".
  for (const [from, to, climbs, way] of ways) assert.equal(relativePath(from, to, '/', climbs), way);
});

test('without a file system, files have no path and nothing exists', () => {
  const file = new File('/a/b');
  assert.deepEqual([file.nativePath, file.url, file.parent, file.exists], [null, null, null, false]);
  assert.deepEqual([file.resolvePath('c').nativePath, file.getRelativePath(new File())], [null, '']);
  const ids = ['a/b', '', 'file:///x', 'app:/x', 'app:', 'http://x/y'].map((given) => idOf(() => new File(given)));
  assert.deepEqual(ids, [2004, 2004, 2007, null, 2004, 2004]);
  assert.equal(
    idOf(() => file.openWithDefaultApplication()),
    3003,
  );
  const stream = new FileStream();
  assert.equal(
    idOf(() => stream.open(file, FileMode.WRITE)),
    3003,
  );
  // Opening failed, so the write is dropped and the reads below return their neutral values.
  stream.writeUTF('lost');
  assert.deepEqual([stream.readInt(), stream.readUTF(), stream.position], [0, null, 0]);
  assert.equal(new StorageVolumeInfo().getStorageVolumes().length, 0);
  assert.deepEqual(new StorageVolume(null, 'card', 1 as never).isWritable, true);
});

test("paths and URLs are resolved, but never lead out of the application's directories", () => {
  files.backEnd = memoryFiles();
  const storage = File.applicationStorageDirectory;
  assert.equal(storage.nativePath, '/data/game/Local Store');
  const save = storage.resolvePath('saves/1 of 3');
  assert.deepEqual([save.url, save.parent?.url], ['app-storage:/saves/1%20of%203', 'app-storage:/saves']);
  // A relative path that climbs too far yields the directory itself, without "etc". The URLs below
  // lose only their ".." parts and keep "x", even if the separators are percent-encoded.
  assert.equal(storage.resolvePath('../../../etc').nativePath, storage.nativePath);
  for (const url of ['app-storage:/../../x', 'app-storage:/..%2F..%2Fx', 'app-storage:/..%5C..%5Cx'])
    assert.equal(new File(url).nativePath, '/data/game/Local Store/x', url);
  assert.equal(new File('file://localhost/a%20b').url, 'file:///a%20b');
  assert.equal(
    idOf(() => new File('/a.exe').openWithDefaultApplication()),
    3001,
  );
  // A file made from a plain path has no such limit, and ".." leads to its parent.
  assert.equal(new File('/a/b').clone().resolvePath('../c').nativePath, '/a/c');
});

test('a file stream reads, writes, extends and truncates a file', () => {
  files.backEnd = memoryFiles();
  const file = new File('/save');
  const stream = new FileStream();
  assert.equal(
    idOf(() => stream.open(file, FileMode.READ)),
    3003,
  );
  stream.open(file, FileMode.WRITE);
  stream.writeUTF('one');
  stream.close();
  stream.open(file, FileMode.APPEND);
  // Has no effect on the next write, which appends: the number is read after "one" below.
  stream.position = 0;
  stream.writeInt(7);
  stream.close();
  stream.open(file, FileMode.READ);
  // Ignored in `READ` mode. Otherwise it would overwrite the start of the content that is read
  // next.
  stream.writeInt(9);
  assert.deepEqual([stream.readUTF(), stream.readInt(), stream.bytesAvailable], ['one', 7, 0]);
  stream.open(file, FileMode.UPDATE);
  // The position is still 0 after opening, so this removes the whole content.
  stream.truncate();
  // Must precede the deletion, because closing writes the content to the path again.
  stream.close();
  file.deleteFile();
  assert.equal(file.exists, false);
});
