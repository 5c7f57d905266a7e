// Checks both builds of the codec module against Node's zlib, a file of the xz program, and known pixels.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import zlib from 'node:zlib';
import asm from '../../../../codec/dist/codec.asm.js';
import wasm from '../../../../codec/dist/codec.wasm';
import { type Planes, vp6Frame, withAlpha } from '../../../../tools/testing/vp6';
import { ASM } from './ASM';
import dejaVu from './fixtures/DejaVu.ttf';
import type { Build, SecondBuild } from './Instance';
import { sandbox } from './instances';
import { ModuleCPP as M, type Packed } from './ModuleCPP';
import { startModule } from './startCodec';

/**
 * Evaluates the script text as a function body, so its declarations stay out of the global scope.
 * The added `return` hands out the builder, which `startInstance` recognises because it is a
 * function and not a `WebAssembly.Module`.
 */
const secondBuild = (): SecondBuild => new Function(`${asm};return codecSecondBuild`)();
const builds: [name: string, build: () => Build][] = [
  ['WebAssembly', () => new WebAssembly.Module(wasm as BufferSource)],
  ['asm.js', secondBuild],
];

/**
 * A fixed start makes each run of the tests repeat the same planes. The state carries on between
 * the two builds, so they get different planes.
 */
let seed = 7;
const random = (): number => {
  // `Math.imul` keeps the low 32 bits exact, where an ordinary product could exceed 2^53 and lose
  // them.
  seed = (Math.imul(seed, 1103515245) + 12345) >>> 0;
  // Uses bits 16 to 23, because the lowest bits of such a generator repeat after very few steps.
  return (seed >>> 16) & 255;
};
/**
 * Copies bytes into a new heap block that the caller must free. `HEAPU8` is read after the
 * allocation, since growing the memory replaces the view.
 */
const put = (bytes: Uint8Array): number => {
  const block = ASM.getBuffer(bytes.length, 5);
  M.HEAPU8.set(bytes, block);
  return block;
};
/**
 * Copies the bytes out before it frees the block, so the address is invalid afterwards and each
 * block can be taken just once.
 */
const take = (block: number, size: number): Buffer => {
  const bytes = Buffer.from(M.HEAPU8.slice(block, block + size));
  ASM.freeBuffer(block);
  return bytes;
};
/**
 * Lends `work` a temporary block. The result must not point into that block, and any block that
 * `work` receives from the module still has to be freed separately.
 */
const given = <T>(bytes: Uint8Array, work: (address: number, size: number) => T): T => {
  const block = put(bytes);
  const result = work(block, bytes.length);
  ASM.freeBuffer(block);
  return result;
};
/**
 * The data starts at an offset in its block, but only the block's own address can be freed. With
 * offset 16 and size 100, it would take 116 bytes from the start and cut off the first 16.
 */
const unpacked = (r: Packed): Buffer => {
  assert.equal(r.errorCode, 0);
  return take(r.resultBuffer, r.resultBufferDataOffset + r.resultBufferDataSize).subarray(r.resultBufferDataOffset);
};
/**
 * Rows have 6 to 8 bytes, so the text exceeds 54,000 bytes, more than the 32 KB window of deflate.
 * The numbers repeat every 977 rows, which gives the compressors matches to find.
 */
const text = Buffer.from(Array.from({ length: 9000 }, (_, i) => `row ${(i * i) % 977}\n`).join(''));

for (const [name, build] of builds)
  test(name, async (t) => {
    // Must finish before the first subtest: all operations go through the shared instances, which
    // throw until the module has started.
    await startModule(build());

    await t.test('compresses and decompresses data', () => {
      const room = (b: Buffer) => Buffer.concat([Buffer.alloc(2), b, Buffer.alloc(4)]);
      assert.deepEqual(zlib.inflateSync(given(text, (p, n) => unpacked(M.compressZLIB(p, n)))), text);
      assert.deepEqual(zlib.inflateRawSync(given(text, (p, n) => unpacked(M.compressDeflate(p, n)))), text);
      assert.deepEqual(
        given(zlib.deflateSync(text), (p, n) => unpacked(M.decompressZLIB(p, n, 0, true))),
        text,
      );
      // The address and size passed here include the reserved bytes, so the size is 6 more than
      // that of the stream itself.
      assert.deepEqual(
        given(room(zlib.deflateRawSync(text)), (p, n) => unpacked(M.decompressInflate(p, n))),
        text,
      );
      // An LZMA file starts with one byte of properties and four bytes of dictionary size. The
      // unpacked size follows at offset 5, in little-endian order, and its low 32 bits are enough
      // here.
      const lzma = given(text, (p, n) => unpacked(M.compressLZMA(p, n)));
      assert.equal(lzma.readUInt32LE(5), text.length);
      assert.deepEqual(
        given(lzma, (p, n) => unpacked(M.decompressLZMA(p, n))),
        text,
      );
      // the output of `printf 'hello hello hello\n' | xz --format=lzma`, which has an end marker instead of a size
      const xz = Buffer.from('XQAAgAD//////////wA0GUnujelPfiG2ILf//7o0AAA=', 'base64');
      assert.equal(String(given(xz, (p, n) => unpacked(M.decompressLZMA(p, n)))), 'hello hello hello\n');
      // The text is no valid stream in any of the three formats. Sizes 1 and 0 are even shorter
      // than the room that `decompressInflate` expects. A failure leaves no result block, so there
      // is nothing to take.
      for (const operation of [M.decompressZLIB, M.decompressInflate, M.decompressLZMA])
        for (const size of [text.length, 10, 1, 0])
          assert.notEqual(
            given(text.subarray(0, size), (p, n) => operation(p, n).errorCode),
            0,
          );
    });

    await t.test('encodes and decodes pictures', () => {
      const w = 75;
      const h = 50;
      // `i & 3` selects the channel. Red rises with the column up to 222, green with the row up to
      // 249, blue is constant, and alpha falls from 255 to 197. `Buffer.from` drops the fractions
      // of green.
      const pixels = Buffer.from(
        Array.from({ length: w * h * 4 }, (_, i) => [((i / 4) % w) * 3, (i / 4 / w) * 5, 128, 255 - (i >> 8)][i & 3]!),
      );
      // Returns the largest difference in the first `channels` channels of each pixel. A value of
      // 3 leaves out alpha, which JPEG can't store.
      const worst = (b: Buffer, channels: number) =>
        b.reduce((most, v, i) => ((i & 3) < channels ? Math.max(most, Math.abs(v - pixels[i]!)) : most), 0);
      // Each entry holds the encoder, its quality or quantization, the channels to compare and the
      // largest error allowed. `encodePNG` ignores the option. An error of 0 demands a lossless
      // round trip.
      for (const [encode, option, channels, error] of [
        [M.encodePNG, 0, 4, 0],
        [M.encodeJPEG, 95, 3, 6],
        [M.encodeJXR, 1, 4, 0],
        [M.encodeJXR, 20, 3, 8],
      ] as const) {
        const e = given(pixels, (p, n) => encode(p, n, w, h, option));
        const file = take(e.encodedData, e.encodedDataSize);
        // films put such pairs of markers (end and start of an image) in front of a JPEG picture, or after its tables
        const forms = encode === M.encodeJPEG ? ['', 'ffd9ffd8', 'ffd8ffd9'] : [''];
        for (const form of forms) {
          const picture = Buffer.concat([Buffer.from(form, 'hex'), file]);
          assert.deepEqual(given(picture, M.decodeHead), { decodedHeadResult: true, width: w, height: h });
          const d = given(picture, M.decode);
          assert.deepEqual(
            [d.decodedResult, d.width, d.height, d.decodedDataSize],
            [true, w, h, pixels.length],
            `${option} ${form}`,
          );
          assert.ok(worst(take(d.decodedData, pixels.length), channels) <= error, `${option}`);
        }
        // Without its last 20 bytes, a PNG loses the 12-byte IEND chunk and 8 bytes before it. A
        // rejected picture has 0 as its data address, so no block is left to free.
        for (const size of [10, file.length >> 1, file.length - 20])
          assert.equal(given(file.subarray(0, size), M.decode).decodedResult, false, `${option} cut to ${size}`);
      }
      assert.equal(given(text, M.decode).decodedResult, false);
    });

    await t.test('decodeHead rejects a picture whose header claims more pixels than its file can hold', () => {
      const { encodedData, encodedDataSize } = given(Buffer.alloc(4), (p, n) => M.encodePNG(p, n, 1, 1));
      const file = take(encodedData, encodedDataSize);
      assert.equal(given(file, M.decodeHead).decodedHeadResult, true);
      // The signature, the chunk length and the chunk type take 16 bytes, so the width is at 16
      // and the height at 20. The new size would need 14.4 billion bytes of RGBA pixels.
      file.writeUInt32BE(60_000, 16);
      file.writeUInt32BE(60_000, 20);
      assert.equal(given(file, M.decodeHead).decodedHeadResult, false);
    });

    await t.test('premultiplied pixels are the same after they were saved as PNG and loaded', () => {
      const multiplied: number[] = [];
      // Covers each pair of alpha and a colour value no greater than it: 32,896 pixels, saved as a
      // single row.
      for (let alpha = 0; alpha < 256; alpha++)
        for (let color = 0; color <= alpha; color++) multiplied.push(color, alpha - color, alpha >> 1, alpha);
      const pixels = put(Uint8Array.from(multiplied));
      M.imageAlphaDivide(pixels, multiplied.length);
      const { encodedData, encodedDataSize } = M.encodePNG(pixels, multiplied.length, multiplied.length / 4, 1);
      const { decodedData } = M.decode(encodedData, encodedDataSize);
      // Multiplying again with truncation must restore each value, and `i | 3` finds the pixel's
      // alpha. Colour 1 with alpha 2 needs 128: 128 * 2 / 255 truncates to 1, but 127 would give
      // 0.
      const straight = take(decodedData, multiplied.length);
      assert.deepEqual(
        Array.from(straight, (value, i) => (i % 4 === 3 ? value : Math.trunc((value * straight[i | 3]!) / 255))),
        multiplied,
      );
      for (const block of [pixels, encodedData]) ASM.freeBuffer(block);
    });

    await t.test('decodes VP6 frames, with and without alpha', () => {
      const W = 64;
      const H = 48;
      const list = (n: number) => Array.from({ length: n }, random);
      // One value fills 8 by 8 pixels of y, or 16 by 16 pixels of u and v. A frame of 64 by 48
      // therefore has 48, 12 and 12 values.
      const planes = (): Planes => ({ y: list((W * H) / 64), u: list((W * H) / 256), v: list((W * H) / 256) });
      const [a, b, c, d] = [planes(), planes(), planes(), planes()];
      const frame = (now: Planes, before?: Planes) => vp6Frame(W, H, now, before);
      // The second frame of each stream builds on the first, so their order matters. Codec 5
      // carries a further frame whose y plane serves as alpha.
      const streams: [codec: number, frames: [data: Uint8Array, color: Planes, alpha?: Planes][]][] = [
        [
          4,
          [
            [frame(a), a],
            [frame(b, a), b],
          ],
        ],
        [
          5,
          [
            [withAlpha(frame(a), frame(c)), a, c],
            [withAlpha(frame(b, a), frame(d, c)), b, d],
          ],
        ],
      ];
      for (const [codec, frames] of streams) {
        const video = new M.CPPVideoDecoderFFmpeg();
        assert.equal(video.initWithData(codec), 0);
        frames.forEach(([data, color, alpha], n) => {
          given(data, (p, size) => {
            assert.equal(video.pushFrameFromData(p, size), 0);
            assert.equal(video.decodeFrame(), 0);
            video.popFrame();
          });
          assert.deepEqual([video.width, video.height, video.keyFrame], [W, H, n ? 0 : 1]);
          // The buffer has room for 64 rows, but the frame fills only the first 48, and only those
          // are compared.
          const stride = 4 * 64;
          const picture = ASM.getBuffer(stride * 64, 3);
          assert.equal(video.receiveFrame(picture, stride * 64, stride), 0);
          const got = take(picture, stride * H);
          const want = Buffer.alloc(stride * H);
          for (let y = 0; y < H; y++)
            for (let x = 0; x < W; x++) {
              // Finds the flat block that covers the pixel. For x = 20 and y = 10, `i` is 8 + 2 =
              // 10 and `j` is 0 + 1 = 1.
              const i = ((y >> 3) * W) / 8 + (x >> 3);
              const j = ((y >> 4) * W) / 16 + (x >> 4);
              // The decoder delivers y, u and v unconverted in the first three channels, and 255
              // as alpha if the stream has none.
              want.set([color.y[i], color.u[j], color.v[j], alpha ? alpha.y[i] : 255] as number[], y * stride + x * 4);
            }
          assert.deepEqual(got, want);
        });
        video.delete();
      }
    });

    await t.test('a font and a video still work after damaged pictures have crashed the module', () => {
      const file = put(dejaVu);
      const font = new M.CPPFont();
      font.load(file);
      const before = font.getGlyph(0x41);
      const video = new M.CPPVideoDecoderFFmpeg();
      video.initWithData(4);
      // A single frame without a predecessor, so it can be decoded again after a restart has wiped
      // the sandbox.
      const flat: Planes = { y: new Array(4).fill(200), u: [100], v: [50] };
      const play = () =>
        given(vp6Frame(16, 16, flat), (p, size) => [
          video.pushFrameFromData(p, size),
          video.decodeFrame(),
          video.width,
        ]);
      assert.deepEqual(play(), [0, 0, 16]);

      const pixels = text.subarray(0, 32 * 32 * 4);
      const e = given(pixels, (p, n) => M.encodeJXR(p, n, 32, 32, 1));
      const sound = take(e.encodedData, e.encodedDataSize);
      const { generation } = sandbox();
      for (const at of [32, 56, 176]) {
        const damaged = Buffer.from(sound);
        // Inverts all bits of the byte, so it surely differs from the original.
        damaged[at] = 255 - sound[at]!;
        const { decodedResult, decodedData } = given(damaged, M.decode);
        // Some damaged files may still decode. Their pixels must be freed, or the heap check at
        // the end would fail.
        if (decodedResult) ASM.freeBuffer(decodedData);
      }
      // Without a restart, the checks below would say nothing about recovery.
      assert.ok(sandbox().generation > generation, 'none of them stopped the module');
      assert.deepEqual(font.getGlyph(0x41), before);
      assert.deepEqual(play(), [0, 0, 16]);
      video.delete();
      font.delete();
      ASM.freeBuffer(file);
      assert.equal(sandbox().run.heapUsageSize(), 0);
    });

    // Fails if any subtest has left a block in the heap.
    assert.equal(ASM.heapUsageSize(), 0);
  });

test('ASM reports the size of the heap and who has allocated its blocks', async () => {
  await startModule(new WebAssembly.Module(wasm as BufferSource));
  // This is 65 pages of 64 KB, the size before any growth, so the test needs a freshly started
  // module.
  assert.equal(ASM.heapSize(), 4259840);
  const blocks = [ASM.getBuffer(1572864, 2), ASM.getBuffer(131072, 5), ASM.getBuffer(2 ** 23, 5)];
  assert.ok(ASM.heapSize() > 2 ** 23);
  assert.equal(ASM._heapSize, ASM.heapSize());
  assert.equal(
    String(ASM),
    `ASM memory state:
\t size: \t9.625MB
\t max: \t8MB
\t cnt: \t3
\t heap: \t${Math.trunc((ASM.heapSize() / 1048576) * 1000) / 1000}MB
\towners:
\t\tIMAGE: size: \t8.125MB, max: \t8MB, cnt: 2
\t\tFONT: size: \t1.5MB, max: \t1.5MB, cnt: 1
\tlast allocations:
\t\t8 MB - IMAGE
\t\t0.125 MB - IMAGE
\t\t1.5 MB - FONT
`,
  );
  assert.throws(() => ASM.getBuffer(2 ** 31, 1), /Not enough c\+\+ memory to allocate 2147483648 bytes/);
  // The address counts bytes and `HEAPU32` counts words, hence the division. This overwrites the
  // newest block's header, so no heap operation may follow except the report that must detect it.
  M.HEAPU32[M.heapLastFragment() / 4] = 0;
  assert.throws(() => ASM.toString(), /memory corruption/);
  assert.equal(blocks.length, 3);
});
