/*
 * Checks byte buffers, parts of them and Base64 by comparing exact bytes, positions and errors
 * after each operation. The tests also look at the allocated memory, because growing, clearing and
 * sharing decide whether two buffers see each other's changes. Most tests build their own buffers,
 * but the release setting, the buffer pool and the codec module are shared. The codec module has
 * to be started before anything is compressed or decompressed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { ArgumentError, ASRangeError, is, settings, type uint } from '../../kernel/asc';
import { kernelHooks } from '../../kernel/hooks';
import { EOFError } from '../errors/errors';
import { ASM } from '../native/codec/ASM';
import { startCodec } from '../native/codec/startCodec';
import { Base64 } from './Base64';
import { ByteArray } from './ByteArray';
import { IDataInput, IDataInput2 } from './IDataInput';
import { SubByteArray } from './SubByteArray';

const from = (...bytes: number[]): ByteArray => new ByteArray().__fromArrayBuffer(Uint8Array.from(bytes));
/**
 * Reading `__bytes` marks the memory as shared, so a buffer inspected with this helper gets new
 * memory the next time it is cleared.
 */
const content = (b: ByteArray): number[] => [...b.__bytes];
/**
 * The size of the allocated memory, which can be far larger than `length`.
 */
const capacity = (b: ByteArray): number => b.__storage.bytes.length;

type Width = 1 | 2 | 4 | 8;
/**
 * `readBack` is left out if the same number comes back. Otherwise the row shows how extra bits are
 * dropped: 0x18001 is written as the two bytes 0x80 0x01, which `readShort` returns as -32767.
 */
const primitives: [write: string, read: string, width: Width, written: number, big: number[], readBack?: number][] = [
  ['writeByte', 'readByte', 1, 0x1ff, [0xff], -1],
  ['writeByte', 'readUnsignedByte', 1, -2, [0xfe], 254],
  ['writeShort', 'readShort', 2, 0x18001, [0x80, 0x01], -32767],
  ['writeShort', 'readUnsignedShort', 2, -2, [0xff, 0xfe], 65534],
  ['writeInt', 'readInt', 4, 0xfffffffe, [0xff, 0xff, 0xff, 0xfe], -2],
  ['writeUnsignedInt', 'readUnsignedInt', 4, -2, [0xff, 0xff, 0xff, 0xfe], 0xfffffffe],
  ['writeFloat', 'readFloat', 4, 0.1, [0x3d, 0xcc, 0xcc, 0xcd], Math.fround(0.1)],
  ['writeDouble', 'readDouble', 8, -Math.PI, [0xc0, 0x09, 0x21, 0xfb, 0x54, 0x44, 0x2d, 0x18]],
];
test('writing and reading numbers in both byte orders, in buffers and in parts of them', () => {
  for (const [write, read, width, written, big, readBack = written] of primitives)
    for (const endian of ['bigEndian', 'littleEndian'])
      for (const target of [new ByteArray(), new SubByteArray(), null]) {
        // For the target null, `b` is a part in the middle of this parent. The sevens around it
        // reveal any write outside the part. The part takes its byte order from the parent.
        const parent = from(...new Array(16).fill(7));
        parent.endian = endian;
        const b = (target ?? new SubByteArray(parent, 3, 3 + width)) as unknown as Record<
          string,
          (v?: number) => number
        > &
          ByteArray;
        if (target) b.endian = endian;
        b[write]?.(written);
        assert.equal(b.position, width);
        assert.deepEqual(content(b), endian === 'bigEndian' ? big : [...big].reverse(), `${write} ${endian}`);
        b.position = 0;
        assert.equal(b[read]?.(), readBack, `${read} ${endian}`);
        if (!target) assert.deepEqual([parent.position, parent.__get(2), parent.__get(3 + width)], [0, 7, 7]);
        else assert.throws(() => b[read]?.(), EOFError);
        // The failed second read must leave `position` alone: `__beforeRead` checks the length
        // before it moves.
        assert.equal(b.position, width);
      }
});

test('arguments are converted to numbers', () => {
  const b = new ByteArray();
  b.writeByte('0x10' as unknown as number);
  b.writeInt(undefined as unknown as number);
  // '0b1' becomes NaN, unlike with JavaScript's own `Number`, which returns 1. The last eight
  // bytes below are the NaN.
  b.writeDouble('0b1' as unknown as number);
  assert.deepEqual(content(b), [16, 0, 0, 0, 0, 0x7f, 0xf8, 0, 0, 0, 0, 0, 0]);
  // Any text is kept as the name of the byte order, but only 'littleEndian' switches the order.
  // All others write the highest byte first.
  b.endian = 'middle';
  assert.equal(b.endian, 'middle');
  assert.ok(!b._isLittleEndian);
  assert.ok(is(b, IDataInput) && !is(b, IDataInput2));
});

test('a buffer allocates 4096 bytes, then always doubles them; a fixed buffer allocates only what it needs', () => {
  const b = new ByteArray();
  assert.equal(capacity(b), 0);
  for (let i = 0; i < 10; i++) b.writeByte(i);
  assert.deepEqual([capacity(b), b.length], [4096, 10]);
  // 4096 bytes are too few for 5000, so the size doubles once to 8192 and the old content is
  // copied.
  b.length = 5000;
  assert.deepEqual([capacity(b), b.__get(9)], [8192, 9]);
  b.position = 4000;
  b.length = 5;
  assert.equal(b.position, 5);
  b.length = 10;
  assert.equal(b.__get(9), 9, 'a shorter length leaves the bytes in place');
  // Memory that doesn't have the default size isn't kept for reuse, so the 8192 bytes are given
  // up.
  b.length = 0;
  assert.equal(capacity(b), 0);

  // Doubling starts from the size of the wrapped memory, so 1000 becomes 2000 and not 4096.
  const wrapped = new ByteArray().__fromArrayBuffer(new ArrayBuffer(1000));
  wrapped.length = 1001;
  assert.equal(capacity(wrapped), 2000);
  const fixed = new ByteArray().__fixed(true);
  for (const length of [10, 11]) {
    fixed.length = length;
    assert.equal(capacity(fixed), length);
  }
  // As an `int`, 2 ** 31 is negative. Allocating then fails before the new length is stored, so
  // the length stays 0.
  assert.throws(() => (b.length = 2 ** 31), RangeError);
  assert.equal(b.length, 0);
});

test('a cleared buffer reuses its memory, except if others may still read it', () => {
  const b = new ByteArray();
  b.writeInt(-1);
  const block = b.__storage.bytes;
  b.clear();
  b.length = 2;
  // The zeros show that clearing wiped the old -1. `__setLength` itself doesn't clear bytes, so
  // without the wipe they would reappear here.
  assert.deepEqual([content(b), b.__storage.bytes === block], [[0, 0], true]);
  // Three ways to hand out the memory. In the last one, creating the `SubByteArray` is what must
  // mark it as shared, since `__storage.bytes` itself marks nothing.
  const others = [
    (): Uint8Array => b.__bytes,
    (): Uint8Array => new ByteArray().__fromByteArray(b).__bytes,
    (): Uint8Array => b.__storage.bytes.subarray(new SubByteArray(b, 0, 1)._start, 1),
  ];
  for (const other of others) {
    b.__set(0, 7);
    const held = other();
    // As the memory is shared, this drops it instead of wiping it. Otherwise `held` would see the
    // 9 that is written next.
    b.length = 0;
    b.writeByte(9);
    assert.equal(held[0], 7);
  }
});

test('reading beyond the length fails, although there is more memory', () => {
  const b = new ByteArray();
  b.writeUTFBytes('abc');
  // Only two bytes remain from here, so each of these reads asks for too much.
  b.position = 1;
  for (const read of [
    () => b.readInt(),
    () => b.readUTFBytes(3),
    () => b.readBytes(new ByteArray(), 0, 3),
    () => b.readDouble(),
  ])
    assert.throws(read, EOFError);
  assert.equal(b.position, 1);
  assert.equal(b.__get(3), undefined);
  assert.throws(() => new ByteArray().writeBytes(b, 1, 3), /out of bounds/);
  // A negative position is accepted and fails only when it is used: reading throws an `EOFError`,
  // while writing fails in the `DataView`.
  b.position = -1 as uint;
  assert.throws(() => b.readByte(), EOFError);
  assert.throws(() => b.writeByte(1), RangeError);
});

test('writing and reading text in UTF-8', () => {
  const b = new ByteArray();
  b.writeUTF('Gruß 🎈');
  b.writeUTF('');
  b.writeUTF(null as unknown as string);
  // The length in front counts bytes, not characters: 3 for 'Gru', 2 for 'ß', 1 for the space and
  // 4 for the balloon.
  assert.deepEqual(content(b).slice(0, 2), [0, 10]);
  assert.deepEqual(content(b).slice(-8), [0, 0, 0, 4, 110, 117, 108, 108]);
  b.position = 0;
  assert.deepEqual([b.readUTF(), b.readUTF(), b.readUTF()], ['Gruß 🎈', '', 'null']);

  const length = b.length;
  // The length must fit into two bytes. It is checked before the buffer grows, so nothing is
  // written.
  assert.throws(() => b.writeUTF('x'.repeat(65536)), /out of bounds/);
  assert.equal(b.length, length);

  const marked = from(0xef, 0xbb, 0xbf, 0xef, 0xbb, 0xbf, 0x41);
  assert.throws(() => marked.readUTFBytes(8), EOFError);
  // A byte-order mark is skipped whole, even if only two bytes are requested, so `position`
  // becomes 3. `toString` reads from the start, drops both marks and restores `position`.
  assert.deepEqual([marked.readUTFBytes(2), marked.position, marked.toString(), marked.position], ['', 3, 'A', 3]);
});

test('writing and reading text in other encodings', () => {
  const cases: [page: string, text: string, bytes: number[]][] = [
    ['windows-1251', 'Да?', [0xc4, 0xe0, 0x3f]],
    ['shift_jis', 'aあ', [0x61, 0x82, 0xa0]],
    ['gb18030', 'é中ĳ😀', [0xa8, 0xa6, 0xd6, 0xd0, 0x81, 0x30, 0x90, 0x35, 0x94, 0x39, 0xfc, 0x36]],
    ['iso-2022-jp', 'aあ!', [0x61, 0x1b, 0x24, 0x42, 0x24, 0x22, 0x1b, 0x28, 0x42, 0x21]],
    ['unicode', 'a🎈', [0x61, 0, 0x3c, 0xd8, 0x88, 0xdf]],
    ['UTF-8', 'é', [0xc3, 0xa9]],
  ];
  // In 'iso-2022-jp', escape sequences switch to two-byte characters and back before the '!'.
  // 'unicode' is UTF-16 with the lowest byte first and without a byte-order mark.
  for (const [page, text, bytes] of cases) {
    const b = new ByteArray();
    b.writeMultiByte(text, page);
    assert.deepEqual(content(b), bytes, page);
    b.position = 0;
    assert.equal(b.readMultiByte(b.length, page), text);
  }
  const b = new ByteArray();
  b.writeMultiByte('€é', 'iso-8859-2');
  assert.deepEqual(content(b), [0x3f, 0xe9], 'a character that the encoding lacks becomes a question mark');
  assert.throws(() => b.writeMultiByte('a', 'no such page'), RangeError);
});

test('copying bytes between buffers', () => {
  const b = from(1, 2, 3, 4);
  b.position = 4;
  // The buffer is full, so writing replaces its memory during the copy. The source bytes must be
  // taken from the new memory, and their number from the old length.
  b.writeBytes(b);
  assert.deepEqual(content(b), [1, 2, 3, 4, 1, 2, 3, 4]);
  b.position = 1;
  b.writeBytes(b, 0, 3);
  assert.deepEqual(content(b).slice(0, 5), [1, 1, 2, 3, 1], 'the copied bytes and their target overlap');
  const target = from(9);
  b.position = 6;
  // Two bytes remain, and they go to the indexes 2 and 3 of the target. The gap at index 1 is
  // filled with 0, and the target's own `position` doesn't move.
  b.readBytes(target, 2);
  assert.deepEqual([content(target), target.position, b.position], [[9, 0, 3, 4], 0, 8]);
  // With nothing left to copy, both calls do nothing. Here a count of 0 isn't an error.
  b.readBytes(target);
  b.writeBytes(new ByteArray());
  assert.deepEqual([target.length, b.length], [4, 8]);
  settings.release = true; // release builds don't check the classes of arguments
  for (const none of [null, 'text']) assert.throws(() => b.writeBytes(none as unknown as ByteArray), TypeError);
  // The setting is global, so it must be reset for the tests that follow.
  settings.release = false;

  const shared = new ByteArray().__fromByteArray(target);
  shared.__set(0, 5);
  assert.equal(target.__get(0), 5);
  // The shared memory has room for exactly four bytes, so a fifth forces a new allocation.
  shared.length = 5;
  shared.__set(0, 6);
  assert.equal(target.__get(0), 5, 'the buffer that has grown no longer shares its memory');
  assert.equal(new ByteArray().__fromByteArray(target, true).__set(0, 7), 7);
  assert.equal(target.__get(0), 5);
});

test('compressing and decompressing, also data from other programs', async () => {
  // The codec module must be ready before the first call, because compressing itself is
  // synchronous.
  await startCodec();
  const text = 'a row of text\n'.repeat(1000);
  // "hello hello hello\n", compressed by Python's zlib, with and without the zlib header, and by `xz --format=lzma`
  const foreign: [algorithm: string, base64: string][] = [
    ['zlib', 'eJzLSM3JyVfIQJBcAEC1Boc='],
    ['deflate', 'y0jNyclXyECQXAA='],
    ['lzma', 'XQAAgAD//////////wA0GUnujelPfiG2ILf//7o0AAA='],
  ];
  for (const [algorithm, packed] of foreign) {
    const b = Base64.decode(packed);
    b.uncompress(algorithm);
    assert.deepEqual([b.toString(), b.position], ['hello hello hello\n', 0]);

    const own = new ByteArray();
    own.writeUTFBytes(text);
    own.compress(algorithm);
    assert.equal(own.position, own.length);
    assert.ok(own.length < 200);
    // The hint says 5 bytes, but the result has 14000.
    own.uncompress(algorithm, 5); // the size is only a hint
    assert.equal(own.toString(), text);
    const length = own.length;
    // The content is plain text now, so decompressing must fail and keep it. Only `position` goes
    // back to 0.
    assert.throws(() => own.uncompress(algorithm), /error decompressing/);
    assert.deepEqual([own.length, own.position], [length, 0]);

    const empty = new ByteArray();
    // Decompressing an empty buffer returns at once. Compressing it and decompressing the result
    // must give an empty buffer again.
    empty.uncompress(algorithm);
    empty.compress(algorithm);
    empty.uncompress(algorithm);
    assert.equal(empty.length, 0);
  }
  assert.throws(() => from(1).compress('zip'), ArgumentError);
  assert.throws(() => from(1).uncompress('zip'), /error decompressing/);
  assert.throws(() => new SubByteArray(from(1), 0, 1).compress(), /Not supported/);
  // No memory of the codec module may remain in use, not even after the failed attempts above.
  assert.equal(ASM.heapUsageSize(), 0);
  assert.equal(kernelHooks.unpackRecord('eJzLSM3JyVfIQJBcAEC1Boc='), 'hello hello hello\n');
});

test('decoding Base64 stops at the first invalid character', () => {
  const cases: [text: string, bytes: number[]][] = [
    ['TWFu', [0x4d, 0x61, 0x6e]],
    ['TWE=', [0x4d, 0x61]],
    ['TWE', [0x4d, 0x61]],
    ['TQ', [0x4d]],
    ['T', []],
    ['', []],
    ['TWFu\nTWFu', [0x4d, 0x61, 0x6e]],
  ];
  // A single character such as 'T' holds only 6 bits, so it yields no byte. The padding at the end
  // is optional.
  for (const [text, bytes] of cases) assert.deepEqual(content(Base64.decode(text)), bytes, text);
  const b = from(0x4d, 0x61);
  b.position = 2;
  // Encoding takes the whole buffer regardless of `position`, and doesn't move it.
  assert.deepEqual(
    [Base64.encode(b), Base64.encode(from(0x4d)), Base64.encode(from()), b.position],
    ['TWE=', 'TQ==', '', 2],
  );
});

test('reading and writing bytes by index', () => {
  const b = new ByteArray();
  // `__set` returns the number it was given, but the byte keeps only the lowest 8 bits: 300 - 256
  // = 44. Writing at index 5 extends the buffer to 6 bytes.
  assert.equal(b.__set(5, 300), 300);
  assert.deepEqual([b.length, b.__get(5), b.__preinc(5), b.__postdec__F(5), b.__get(5)], [6, 44, 45, 45, 44]);
  b.__set(0, 255);
  // The result is the number before it is cut to a byte: 256 is returned, but 0 is stored.
  assert.deepEqual([b.__preinc(0), b.__get(0)], [256, 0]);
  const { hasOwnProperty: has } = b;
  // Keys are converted to an index, so 'length' counts as index 0, which exists.
  assert.deepEqual(
    [5, 6, 'length'].map((key) => has.call(b, key)),
    [true, false, true],
  );
  assert.throws(() => b.__set(-1, 1), /out of bounds/);
  assert.equal(JSON.stringify({ b }), '{"b":"ByteArray"}');
  const pooled = ByteArray.__pool.get();
  pooled.writeInt(1);
  ByteArray.__pool.release(pooled);
  // The pool hands out the same object again, cleared when it was released.
  assert.equal(ByteArray.__pool.get(), pooled);
  assert.equal(pooled.length, 0);
});

test('a `SubByteArray` reads and writes only its part of the parent', () => {
  // Each byte equals its index, so a value shows at once where it was read.
  const parent = from(...Array.from({ length: 100 }, (_, i) => i));
  const w = new SubByteArray(parent, 10, 20);
  w.endian = 'littleEndian';
  // The bytes 10 to 13 are still read with the highest first: setting `endian` on a part doesn't
  // change the byte order that it has from its parent.
  assert.deepEqual([w.length, w.readInt(), w.position, parent.position], [10, 0x0a0b0c0d, 4, 0]);
  // Two bytes remain. An access that starts inside the part but crosses its end throws an error.
  w.position = 8;
  assert.throws(() => w.readInt(), EOFError);
  assert.throws(() => w.writeInt(1), ASRangeError);
  assert.throws(() => w.writeUTFBytes('abc'), ASRangeError);
  assert.throws(() => w.__set(10, 1), ASRangeError);
  w.position = -4 as uint;
  assert.throws(() => w.readInt(), EOFError);
  assert.throws(() => w.writeInt(1), ASRangeError);
  // Exactly at the end, the rules differ: writes are ignored without an error, reads return 0,
  // false or null, and `position` stays.
  w.position = 10;
  w.writeInt(1);
  w.writeUTF('abc');
  assert.deepEqual([w.readInt(), w.readBoolean(), w.readMultiByte(1, 'utf-8'), w.position], [0, false, null, 10]);

  w.position = 4;
  const copy = new ByteArray();
  w.readBytes(copy);
  assert.deepEqual([content(copy), w.position], [[14, 15, 16, 17, 18, 19], 10]);
  assert.equal(w.__preinc(0), 11);
  assert.equal(parent.__get(10), 11);
  // The part must follow its parent to the new memory. Its view of numbers must too, which
  // `readShort` checks with the bytes 11 and 50, or 0x0b32.
  parent.length = 1000; // makes the parent allocate new memory
  parent.__set(11, 50);
  w.position = 0;
  assert.deepEqual([w.__get(1), w.readShort()], [50, 0x0b32]);
  w.position = 0;
  w.writeShort(0x0b0b);
  assert.equal(parent.__get(11), 11);

  // The bounds of a nested part count from the outer part, so its first byte is index 12 of the
  // parent.
  const inner = new SubByteArray(w, 2, 4);
  assert.deepEqual([inner._start, inner._end, inner.__get(0), inner.buffer.byteLength], [2, 4, 12, 2]);
  // Clearing a part sets its bytes to 0 but keeps its length, as it can't remove bytes from the
  // parent. The neighbors 9 and 20 stay.
  w.clear();
  assert.deepEqual([content(parent).slice(9, 21), w.length], [[9, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 20], 10]);
  // A part can be shortened, but then not extended again, not even within its first bounds.
  w.length = 5;
  assert.throws(() => (w.length = 6), ASRangeError);
  assert.equal(w.toString(), '\0\0\0\0\0');
  assert.equal(String(new SubByteArray(parent, 5, 5)), '');
  for (const refused of [() => w.readObject(), () => w.writeObject(1), () => w.__fromByteArray(parent)])
    assert.throws(refused, /Not supported/);
  // Without a parent, a `SubByteArray` may take over the content of another buffer, which `w` has
  // just refused.
  assert.ok(new SubByteArray().__fromByteArray(parent, true).length);
});
