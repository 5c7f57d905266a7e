/*
 * Checks the number, bit field, text and tag header methods of SWFData, and the colour helpers,
 * against bytes written out as hex text. One helper turns such text into data to read, and the
 * other runs a writer on empty data and returns the result as hex, so one expected string can
 * serve both directions. Each test builds its own data, so their order doesn't matter.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { EOFError } from '../../../errors/errors';
import { SWFData } from './SWFData';
import { ColorUtils } from './utils/ColorUtils';

/**
 * Characters that aren't hex digits, such as spaces, are skipped, and empty text gives empty data.
 * Writing moves the position to the end, so it is set back to 0 for the reader.
 */
const data = (text: string): SWFData => {
  const bytes = new SWFData();
  for (const byte of text.match(/[0-9a-f]{2}/gi) ?? []) bytes.writeByte(Number.parseInt(byte, 16));
  bytes.position = 0;
  return bytes;
};
const written = (write: (d: SWFData) => void): string => {
  const bytes = new SWFData();
  write(bytes);
  return bytes.fromArray(bytes);
};

test('each type of number is read and written in the bytes that the format prescribes', () => {
  type Case = [bytes: string, read: (d: SWFData) => unknown, value: number, write: (d: SWFData, v: number) => void];
  // The lowest byte comes first: `0080feff` is 0xfffe8000, or -98304, and divided by 65536 gives
  // -1.5. The bytes `8001` appear twice: as FIXED8 they are 0x0180 / 256 = 1.5, as an encoded
  // number 0 + (1 << 7) = 128.
  const cases: Case[] = [
    ['ff', (d) => d.readSI8(), -1, (d, v) => d.writeSI8(v)],
    ['0080', (d) => d.readSI16(), -32768, (d, v) => d.writeSI16(v)],
    ['feffffff', (d) => d.readSI32(), -2, (d, v) => d.writeSI32(v)],
    ['feffffff', (d) => d.readUI32(), 4294967294, (d, v) => d.writeUI32(v)],
    ['0102ff', (d) => d.readUI24(), 0xff0201, (d, v) => d.writeUI24(v)],
    ['0080feff', (d) => d.readFIXED(), -1.5, (d, v) => d.writeFIXED(v)],
    ['8001', (d) => d.readFIXED8(), 1.5, (d, v) => d.writeFIXED8(v)],
    ['0080', (d) => d.readFIXED8(), -128, (d, v) => d.writeFIXED8(v)],
    ['0000c03f', (d) => d.readFLOAT(), 1.5, (d, v) => d.writeFLOAT(v)],
    ['000000000000f83f', (d) => d.readDOUBLE(), 1.5, (d, v) => d.writeDOUBLE(v)],
    ['7f', (d) => d.readEncodedU32(), 127, (d, v) => d.writeEncodedU32(v)],
    ['8001', (d) => d.readEncodedU32(), 128, (d, v) => d.writeEncodedU32(v)],
    ['8080808008', (d) => d.readEncodedU32(), 2 ** 31, (d, v) => d.writeEncodedU32(v)],
    ['ffffffff0f', (d) => d.readEncodedU32(), 4294967295, (d, v) => d.writeEncodedU32(v)],
    ['112233', (d) => d.readRGB(), 0xff112233, (d, v) => d.writeRGB(v)],
    ['11223344', (d) => d.readRGBA(), 0x44112233, (d, v) => d.writeRGBA(v)],
    ['84112233', (d) => d.readARGB(), 0x84112233, (d, v) => d.writeARGB(v)],
  ];
  for (const [bytes, read, value, write] of cases) {
    const d = data(bytes);
    assert.equal(read(d), value, bytes);
    // Two hex digits make a byte, so this proves that the read consumed exactly its own bytes.
    assert.equal(d.position, bytes.length / 2);
    assert.equal(
      written((to) => write(to, value)),
      bytes,
    );
  }
  // The fifth byte is shifted by 28, which pushes its upper bits out of the 32. The loop also ends
  // there, though the top bit of that byte announces another.
  assert.equal(data('ffffffffff').readEncodedU32(), 4294967295, 'only four bits of the fifth byte count');
});

test('half floats round ties away from zero', () => {
  // Value, bytes, value read back. From 2048 on, half floats are 2 apart, so 2049 is a tie and
  // becomes 2050. 65520 is the tie above the largest finite value, 65504, and becomes infinity. -0
  // keeps its sign in the bytes, but is read back as 0.
  const cases: [number, string, number][] = [
    [1, '003c', 1],
    [-2, '00c0', -2],
    [2049, '0168', 2050],
    [65504, 'ff7b', 65504],
    [65520, '007c', Number.POSITIVE_INFINITY],
    [-70000, '00fc', Number.NEGATIVE_INFINITY],
    [Number.NaN, '00fe', Number.NaN],
    [2 ** -25, '0100', 2 ** -24],
    [1e-8, '0000', 0],
    [-0, '0080', 0],
  ];
  for (const [value, bytes, back] of cases) {
    assert.equal(
      written((d) => d.writeFLOAT16(value)),
      bytes,
      String(value),
    );
    assert.equal(data(bytes).readFLOAT16(), back);
  }
});

test('bit fields follow each other without gaps, and whole numbers start at the next byte', () => {
  const d = data('a5 f0 7f');
  // The highest bits come first: a5 is 1010 0101, giving 10 and 5, and a field of no bits consumes
  // nothing. The next three bits, 111, are -1 when signed. `readUI8` then drops the other five
  // bits of f0.
  assert.deepEqual([d.readUB(4), d.readUB(0), d.readUB(4)], [10, 0, 5]);
  assert.equal(d.readSB(3), -1);
  assert.equal(d.readUI8(), 0x7f);

  // random fields of all widths are written and read again
  const fields: [bits: number, signed: boolean, value: number][] = [];
  // The seed is fixed, so a failure can be repeated. Widths run from 0 to 32.
  for (let i = 0, seed = 1; i < 500; i++) {
    seed = (seed * 1103515245 + 12345) | 0;
    const bits = (seed >>> 8) % 33;
    const signed = seed < 0;
    // Width 0 needs the guard: a shift by 32 counts as a shift by 0 and would return the whole
    // seed.
    const value = bits && (signed ? seed >> (32 - bits) : seed >>> (32 - bits));
    fields.push([bits, signed, value]);
  }
  const out = new SWFData();
  for (const [bits, signed, value] of fields) signed ? out.writeSB(bits, value) : out.writeUB(bits, value);
  assert.equal(out.length, Math.ceil(fields.reduce((sum, [bits]) => sum + bits, 0) / 8));
  out.position = 0;
  // The last field may end inside a byte. Its leftover bits must not be taken for the start of the
  // first field.
  out.resetBitsPending();
  for (const [bits, signed, value] of fields) assert.equal(signed ? out.readSB(bits) : out.readUB(bits), value);

  // Signed counts include the sign bit: 1 needs 01, -4 needs 100, and 3.9 counts as 3. An empty
  // list needs no bits.
  assert.equal(out.calculateMaxBits(true, [0, 1]), 2);
  assert.equal(out.calculateMaxBits(true, [-4, 3.9]), 3);
  assert.equal(out.calculateMaxBits(true, [-1]), 1);
  assert.equal(out.calculateMaxBits(false, [5, 0]), 3);
  assert.equal(out.calculateMaxBits(true, []), 0);
});

test('texts end with a zero byte', () => {
  assert.equal(data('41 42 00 43').readString(), 'AB');
  assert.equal(data('ef bb bf 41 00').readString(), 'A');
  assert.equal(data('00').readString(), '');
  assert.throws(() => data('41 42').readString(), EOFError);
  assert.equal(
    written((d) => d.writeString('é')),
    'c3a900',
  );
  assert.equal(
    written((d) => d.writeString(null)),
    '00',
  );
  assert.throws(() => new SWFData().writeString('a\0b'));
});

test('the header of a tag has a short form and, for long tags, a long one', () => {
  // The spread makes a plain object, because the strict comparison also compares prototypes. In
  // 0x0040 the low six bits are the length, 0, and the rest is the type, 1.
  assert.deepEqual({ ...data('40 00').readTagHeader() }, { type: 1, contentLength: 0, headerLength: 2 });
  assert.deepEqual({ ...data('3f 00 64 00 00 00').readTagHeader() }, { type: 0, contentLength: 100, headerLength: 6 });
  assert.equal(
    written((d) => d.writeTagHeader(1, 62)),
    '7e00',
  );
  // A length field of 63 announces the long form, so 62 is the largest length that fits the short
  // one.
  assert.equal(
    written((d) => d.writeTagHeader(1, 63)),
    '7f003f000000',
  );
});

test('reading past the end throws an EOFError', () => {
  // 0x80 is truthy, so `&&` goes on to the read from empty data, which has to throw.
  for (const read of ['readUI8', 'readUI16', 'readUI32', 'readDOUBLE', 'readEncodedU32'] as const)
    assert.throws(() => data('80').readUI8() && data('')[read](), EOFError);
  assert.throws(() => data('00').readUB(9), EOFError);
  assert.throws(() => data('00 00').readView(3), EOFError);
  const window = data('00 01 02').readView(2);
  assert.deepEqual([window.length, window.__get(1)], [2, 1]);
});

test('colours are interpolated and printed', () => {
  // The factor repeats one byte in all four channels. At ratio 0 the first colour must come back
  // unchanged for every byte value.
  for (let c = 0; c < 256; c++) assert.equal(ColorUtils.interpolate(c * 0x1010101, 0, 0), c * 0x1010101);
  assert.equal(ColorUtils.interpolate(0xff000000, 0xffffffff, 0.5), 0xff7f7f7f);
  assert.equal(ColorUtils.rgbaToString(0x80123456), '#123456(80)');
  assert.equal(ColorUtils.argbToString(0x80123456), '#(80)123456');
  assert.equal(ColorUtils.alpha(0xff000000), 1);
});
