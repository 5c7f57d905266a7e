import { unzlibSync, zlibSync } from 'fflate';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { ByteArray } from '../src/playerglobal/utils/ByteArray';
import { bench } from '../tools/testing/bench';

const COUNT = 10_000;

/** The class that `ByteArray` is compared with. It only has a view, a position and a buffer that grows. */
class Plain {
  view = new DataView(new ArrayBuffer(4096));
  position = 0;
  readByte(): number {
    const at = this.position;
    this.position = at + 1;
    return this.view.getInt8(at);
  }
  readInt(): number {
    const at = this.position;
    this.position = at + 4;
    return this.view.getInt32(at);
  }
  readDouble(): number {
    const at = this.position;
    this.position = at + 8;
    return this.view.getFloat64(at);
  }
  writeByte(value: number): void {
    const at = this.advance(1);
    this.view.setInt8(at, value);
  }
  writeInt(value: number): void {
    const at = this.advance(4);
    this.view.setInt32(at, value);
  }
  writeDouble(value: number): void {
    const at = this.advance(8);
    this.view.setFloat64(at, value);
  }
  /** Moves the position behind a value of `width` bytes, grows the buffer if needed, and returns the old position. */
  advance(width: number): number {
    const at = this.position;
    this.position = at + width;
    if (this.position > this.view.byteLength) this.grow();
    return at;
  }
  grow(): void {
    const old = new Uint8Array(this.view.buffer);
    const block = new Uint8Array(old.length * 2);
    block.set(old);
    this.view = new DataView(block.buffer);
  }
}
/**
 * The benchmarks alternate between two buffers of each kind. The browser would treat a single buffer as a constant,
 * which is faster than in a real page with many buffers.
 */
const buffers = [new ByteArray(), new ByteArray()];
const plains = [new Plain(), new Plain()];
for (const buffer of [...buffers, ...plains]) for (let i = 0; i < 2 * COUNT; i++) buffer.writeDouble(i);
let turn = 0;
function next<T extends { position: number }>(pair: T[]): T {
  const buffer = pair[turn++ & 1]!;
  buffer.position = 0;
  return buffer;
}
/** Returns a byte array with a length of 1. Writing must then extend it for each value, but needs no new memory. */
function emptied(): ByteArray {
  const bytes = next(buffers);
  bytes.length = 1;
  return bytes;
}
/** A view that never grows. Writing to it directly shows the time that the browser's own functions take. */
const fixed = { view: new DataView(new ArrayBuffer(COUNT * 13)), position: 0 };

bench(
  `write ${COUNT} numbers`,
  {
    ByteArray() {
      const bytes = emptied();
      for (let i = 0; i < COUNT; i++) bytes.writeDouble(i);
    },
    'DataView that grows'() {
      const plain = next(plains);
      for (let i = 0; i < COUNT; i++) plain.writeDouble(i);
    },
    'DataView that is large enough'() {
      fixed.position = 0;
      for (let i = 0; i < COUNT; i++) {
        fixed.view.setFloat64(fixed.position, i);
        fixed.position += 8;
      }
    },
  },
  1.5,
);
bench(
  `read ${COUNT} numbers`,
  {
    ByteArray() {
      const bytes = next(buffers);
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += bytes.readDouble();
      return sum;
    },
    'DataView and a kept position'() {
      const plain = next(plains);
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += plain.readDouble();
      return sum;
    },
  },
  2,
);
bench(
  `write ${COUNT} records`,
  {
    ByteArray() {
      const bytes = emptied();
      for (let i = 0; i < COUNT; i++) {
        bytes.writeByte(i & 7);
        bytes.writeInt(i);
        bytes.writeDouble(i / 2);
      }
    },
    'DataView that grows'() {
      const plain = next(plains);
      for (let i = 0; i < COUNT; i++) {
        plain.writeByte(i & 7);
        plain.writeInt(i);
        plain.writeDouble(i / 2);
      }
    },
    'DataView that is large enough'() {
      fixed.position = 0;
      for (let i = 0; i < COUNT; i++) {
        fixed.view.setInt8(fixed.position, i & 7);
        fixed.position += 1;
        fixed.view.setInt32(fixed.position, i);
        fixed.position += 4;
        fixed.view.setFloat64(fixed.position, i / 2);
        fixed.position += 8;
      }
    },
  },
  1.5,
);
bench(
  `read ${COUNT} records`,
  {
    ByteArray() {
      const bytes = next(buffers);
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += bytes.readByte() + bytes.readInt() + bytes.readDouble();
      return sum;
    },
    'DataView and a kept position'() {
      const plain = next(plains);
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += plain.readByte() + plain.readInt() + plain.readDouble();
      return sum;
    },
  },
  2,
);

await startCodec();
/** A mixture of text and numbers, as in films and saved games. */
const content = new ByteArray();
for (let i = 0; content.length < 1_000_000; i++) {
  content.writeUTFBytes(`<item id="${i}" name="piece ${(i * 7919) % 1000}"/>`);
  for (let j = 0; j < 8; j++) content.writeShort((Math.sin(i * j) * 3000) | 0);
}
const unpacked = content.__bytes;
const packed = zlibSync(unpacked);
const work = new ByteArray();
bench(
  'compress 1 MB',
  {
    ByteArray() {
      work.__fromArrayBuffer(unpacked).compress();
      return work.length;
    },
    fflate: () => zlibSync(unpacked).length,
  },
  1,
);
bench(
  'uncompress 1 MB',
  {
    ByteArray() {
      work.__fromArrayBuffer(packed).uncompress();
      return work.length;
    },
    fflate: () => unzlibSync(packed).length,
  },
  1,
);
