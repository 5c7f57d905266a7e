/*
 * Checks `BitmapData.encode` by decoding its files again and comparing sizes and colours. The
 * helper copies a file into a block of the codec's heap, decodes it there, and frees both blocks
 * once the colours are copied out. The test ends by checking that the heap is empty, so a block
 * left by either side fails it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BitmapData } from '../../display/BitmapData';
import { JPEGEncoderOptions, JPEGXREncoderOptions, PNGEncoderOptions } from '../../display/encoderOptions';
import { Rectangle } from '../../geom/Rectangle';
import { ByteArray } from '../../utils/ByteArray';
import { ASM } from '../codec/ASM';
import { ModuleCPP } from '../codec/ModuleCPP';
import { startCodec } from '../codec/startCodec';

/** Decodes an image file. Returns its size and the colours of its pixels as RRGGBBAA, not premultiplied. */
function read(file: ByteArray | null) {
  assert.ok(file && file.position === 0);
  const block = ASM.getBuffer(file.length, 5);
  ModuleCPP.HEAPU8.set(file.__bytes, block);
  const { decodedData, width, height } = ModuleCPP.decode(block, file.length);
  const colors = Array.from({ length: width * height }, (_, i) =>
    Buffer.from(ModuleCPP.HEAPU8.buffer).toString('hex', decodedData + 4 * i, decodedData + 4 * i + 4),
  );
  ASM.freeBuffer(block);
  ASM.freeBuffer(decodedData);
  return { width, height, colors };
}

test('encode writes the given part of a bitmap, with colours that are not premultiplied', async () => {
  await startCodec();
  const b = new BitmapData(4, 4, true, 0);
  b.setPixel32(1, 2, 0x80ff4000);
  b.setPixel32(2, 3, 0xff0000ff);
  const given = new ByteArray();
  given.writeUTFBytes('old content, longer than the file'.repeat(99));
  const png = b.encode(new Rectangle(1, 2, 2, 2), new PNGEncoderOptions(), given);
  assert.equal(png, given);
  // The rectangle starts at (1, 2), so the two pixels set above come first and last. ARGB
  // 0x80ff4000 reads as ff400080, with its red still at full value despite the alpha of 0x80.
  assert.deepEqual(read(png), { width: 2, height: 2, colors: ['ff400080', '00000000', '00000000', '0000ffff'] });
  // Columns 3 to 11 are asked for, but the bitmap ends after column 3, so one is left.
  assert.deepEqual(read(b.encode(new Rectangle(3, -1, 9, 2), new JPEGXREncoderOptions(1))).width, 1);

  // a better quality gives a larger file, and 80 is the default
  for (let i = 0; i < 16; i++) b.setPixel32(i & 3, i >> 2, 0xff000000 + i * 0x0f3a55);
  const [poor, plain, eighty] = [new JPEGEncoderOptions(5), new JPEGEncoderOptions(), new JPEGEncoderOptions(80)].map(
    (options) => b.encode(b.rect, options)!,
  ) as [ByteArray, ByteArray, ByteArray];
  assert.ok(poor.length < plain.length);
  assert.deepEqual(plain.__bytes, eighty.__bytes);

  assert.equal(b.encode(b.rect, {}), null);
  // x = 4 is just past the last column, so nothing is left to encode.
  assert.equal(b.encode(new Rectangle(4, 0, 2, 2), new PNGEncoderOptions()), null);
  b.dispose();
  assert.throws(() => b.encode(b.rect, new PNGEncoderOptions()), { message: 'Invalid BitmapData.', id: 2015 });
  assert.equal(ASM.heapUsageSize(), 0, 'all blocks of the heap are freed');
});
