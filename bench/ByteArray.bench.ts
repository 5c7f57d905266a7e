import { unzlibSync, zlibSync } from 'fflate';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { ByteArray } from '../src/playerglobal/utils/ByteArray';
import { bench } from '../tools/testing/bench';

const COUNT = 10_000;
const bytes = new ByteArray();
bytes.length = COUNT * 8;

/** The least that does the same work: a view, a position that lives as long as the data, and room for what is written. */
class Plain {
  view = new DataView(new ArrayBuffer(8));
  at = 0;
  readInt(): number {
    const value = this.view.getInt32(this.at);
    this.at += 4;
    return value;
  }
  writeDouble(value: number): void {
    if (this.at + 8 > this.view.byteLength) this.grow();
    this.view.setFloat64(this.at, value);
    this.at += 8;
  }
  grow(): void {
    const old = new Uint8Array(this.view.buffer);
    const block = new Uint8Array(old.length * 2);
    block.set(old);
    this.view = new DataView(block.buffer);
  }
}
const plain = new Plain();
while (plain.view.byteLength < COUNT * 8) plain.grow();
/** No position and no growth: nothing but the host's part of the work. */
const view = new DataView(new ArrayBuffer(COUNT * 8));

bench(
  `read ${COUNT} numbers`,
  {
    ByteArray() {
      bytes.position = 0;
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += bytes.readInt();
      return sum;
    },
    'DataView and a kept position'() {
      plain.at = 0;
      let sum = 0;
      for (let i = 0; i < COUNT; i++) sum += plain.readInt();
      return sum;
    },
    'DataView in one loop'() {
      let sum = 0;
      for (let at = 0; at < COUNT * 4; at += 4) sum += view.getInt32(at);
      return sum;
    },
  },
  2,
);
const writeOurs = (): void => {
  bytes.position = 0;
  for (let i = 0; i < COUNT; i++) bytes.writeDouble(i);
};
const peers = {
  'DataView that grows'(): void {
    plain.at = 0;
    for (let i = 0; i < COUNT; i++) plain.writeDouble(i);
  },
  'DataView in one loop'(): void {
    for (let i = 0; i < COUNT; i++) view.setFloat64(i * 8, i);
  },
};
bench(`write ${COUNT} numbers over others`, { ByteArray: writeOurs, ...peers }, 1.5);
bench(
  `write ${COUNT} numbers at the end`,
  {
    ByteArray() {
      bytes.length = 1; // keeps the block
      writeOurs();
    },
    ...peers,
  },
  1.5,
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
