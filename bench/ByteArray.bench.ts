import { unzlibSync, zlibSync } from 'fflate';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { ByteArray } from '../src/playerglobal/utils/ByteArray';
import { bench } from '../tools/testing/bench';

const COUNT = 10_000;

/** The least that does the same work: a view, a position that lives as long as the data, and room for what is written. */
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
  /** Makes room; what is read needs none, and the view itself knows where it ends. */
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
const bytes = new ByteArray();
const plain = new Plain();
for (const buffer of [bytes, plain]) for (let i = 0; i < 2 * COUNT; i++) buffer.writeDouble(i);
/** No position and no growth: nothing but the host's part of the work. */
const view = new DataView(new ArrayBuffer(COUNT * 8));

bench(
  `write ${COUNT} numbers`,
  {
    ByteArray() {
      bytes.length = 1; // keeps the block: each number goes to the end
      bytes.position = 0;
      for (let i = 0; i < COUNT; i++) bytes.writeDouble(i);
    },
    'DataView that grows'() {
      plain.position = 0;
      for (let i = 0; i < COUNT; i++) plain.writeDouble(i);
    },
    'DataView in one loop'() {
      for (let i = 0; i < COUNT; i++) view.setFloat64(i * 8, i);
    },
  },
  1.5,
);
bench(
  `read ${COUNT} numbers`,
  {
    ByteArray() {
      bytes.position = 0;
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += bytes.readDouble();
      return sum;
    },
    'DataView and a kept position'() {
      plain.position = 0;
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += plain.readDouble();
      return sum;
    },
    'DataView in one loop'() {
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += view.getFloat64(i * 8);
      return sum;
    },
  },
  2,
);
bench(
  `write ${COUNT} records`,
  {
    ByteArray() {
      bytes.length = 1;
      bytes.position = 0;
      for (let i = 0; i < COUNT; i++) {
        bytes.writeByte(i & 7);
        bytes.writeInt(i);
        bytes.writeDouble(i / 2);
      }
    },
    'DataView that grows'() {
      plain.position = 0;
      for (let i = 0; i < COUNT; i++) {
        plain.writeByte(i & 7);
        plain.writeInt(i);
        plain.writeDouble(i / 2);
      }
    },
  },
  1.5,
);
bench(
  `read ${COUNT} records`,
  {
    ByteArray() {
      bytes.position = 0;
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += bytes.readByte() + bytes.readInt() + bytes.readDouble();
      return sum;
    },
    'DataView and a kept position'() {
      plain.position = 0;
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += plain.readByte() + plain.readInt() + plain.readDouble();
      return sum;
    },
  },
  2,
);

await startCodec();
/** Half text, half numbers: what films and saves are made of. */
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
