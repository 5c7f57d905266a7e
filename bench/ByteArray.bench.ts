import { unzlibSync, zlibSync } from 'fflate';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { ByteArray } from '../src/playerglobal/utils/ByteArray';
import { bench } from '../tools/testing/bench';

const COUNT = 10_000;
const view = new DataView(new ArrayBuffer(COUNT * 8));
const bytes = new ByteArray();
bytes.length = COUNT * 8;
/** A position that lives as long as the data costs more than the counter of one loop: both are peers. */
const cursor = { at: 0 };

function compare(
  name: string,
  ours: () => unknown,
  withCursor: (i: number) => unknown,
  inOneLoop: () => unknown,
): void {
  bench(
    `${name} ${COUNT} numbers`,
    {
      ByteArray() {
        bytes.position = 0;
        return ours();
      },
      'DataView and a kept position'() {
        cursor.at = 0;
        return withCursor(COUNT);
      },
      'DataView in one loop': inOneLoop,
    },
    2,
  );
}

compare(
  'read',
  () => {
    let sum = 0;
    for (let i = 0; i < COUNT; i++) sum += bytes.readInt();
    return sum;
  },
  (count) => {
    let sum = 0;
    for (let i = 0; i < count; i++) {
      sum += view.getInt32(cursor.at);
      cursor.at += 4;
    }
    return sum;
  },
  () => {
    let sum = 0;
    for (let at = 0; at < COUNT * 4; at += 4) sum += view.getInt32(at);
    return sum;
  },
);
compare(
  'write',
  () => {
    for (let i = 0; i < COUNT; i++) bytes.writeDouble(i);
  },
  (count) => {
    for (let i = 0; i < count; i++) {
      view.setFloat64(cursor.at, i);
      cursor.at += 8;
    }
  },
  () => {
    for (let i = 0; i < COUNT; i++) view.setFloat64(i * 8, i);
  },
);

await startCodec();
/** Half text, half numbers: what films and saves are made of. */
const content = new ByteArray();
for (let i = 0; content.length < 1_000_000; i++) {
  content.writeUTFBytes(`<item id="${i}" name="piece ${(i * 7919) % 1000}"/>`);
  for (let j = 0; j < 8; j++) content.writeShort((Math.sin(i * j) * 3000) | 0);
}
const plain = content.__bytes;
const packed = zlibSync(plain);
const work = new ByteArray();
bench(
  'compress 1 MB',
  {
    ByteArray() {
      work.__fromArrayBuffer(plain).compress();
      return work.length;
    },
    fflate: () => zlibSync(plain).length,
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
