// Compares the decoding of pictures with the browser's own decoder, which is asynchronous and uses other threads.
import { ASM } from '../src/playerglobal/native/codec/ASM';
import { ModuleCPP } from '../src/playerglobal/native/codec/ModuleCPP';
import { startCodec } from '../src/playerglobal/native/codec/startCodec';
import { bench } from '../tools/testing/bench';

/**
 * The outer half of a line's index gives y and the remainder gives x. Both are halved, which maps
 * 0 to 511 onto the byte range. Pixels outside a circle of radius 200 are fully transparent, and
 * the blue inside varies from 200 to 215, so the encoders don't get a flat area.
 */
const SIZE = 512;
await startCodec();
const pixels = ASM.getBuffer(SIZE * SIZE * 4, 5);
for (let i = 0; i < SIZE * SIZE; i++) {
  const [x, y] = [i % SIZE, Math.floor(i / SIZE)];
  const inside = Math.hypot(x - 256, y - 256) < 200;
  ModuleCPP.HEAPU8.set([x / 2, y / 2, inside ? 200 + ((x * y) & 15) : 0, inside ? 255 : 0], pixels + i * 4);
}
for (const [name, encode, type] of [
  ['PNG', ModuleCPP.encodePNG, 'image/png'],
  ['JPEG', ModuleCPP.encodeJPEG, 'image/jpeg'],
] as const) {
  // `encodedData` is an offset into the module's heap. The blob therefore gets a copy, while
  // `codec` decodes straight from the heap.
  const { encodedData, encodedDataSize } = encode(pixels, SIZE * SIZE * 4, SIZE, SIZE, 85);
  const file = new Blob(
    [ModuleCPP.HEAPU8.slice(encodedData, encodedData + encodedDataSize) as Uint8Array<ArrayBuffer>],
    { type },
  );
  bench(`${name} of ${SIZE} × ${SIZE}, ${encodedDataSize >> 10} KB`, {
    codec() {
      const { decodedData } = ModuleCPP.decode(encodedData, encodedDataSize);
      // Without this, each round would leave one decoded picture in the module's memory.
      ASM.freeBuffer(decodedData);
    },
    async browser() {
      (await createImageBitmap(file)).close();
    },
  });
}
