// Compares how the codec module and the browser decode pictures of all formats.
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { zlibSync } from 'fflate';
import { ASM } from './ASM';
import animated from './fixtures/animated.gif';
import cmyk from './fixtures/cmyk.jpg';
import gray from './fixtures/gray.jpg';
import interlaced from './fixtures/interlaced.gif';
import opaque from './fixtures/opaque.gif';
import progressive from './fixtures/progressive.jpg';
import restart from './fixtures/restart.jpg';
import rgb420 from './fixtures/rgb420.jpg';
import rgb422 from './fixtures/rgb422.jpg';
import rgb444 from './fixtures/rgb444.jpg';
import smaller from './fixtures/smaller.gif';
import transparent from './fixtures/transparent.gif';
import { ModuleCPP } from './ModuleCPP';
import { startCodec } from './startCodec';

interface Picture {
  width: number;
  height: number;
  pixels: Uint8Array;
}

/**
 * Pixels are read from a texture and never from the canvas, so its size doesn't matter. The
 * framebuffer and the texture stay bound and are reused for each picture.
 */
const gl = new OffscreenCanvas(1, 1).getContext('webgl')!;
gl.bindFramebuffer(gl.FRAMEBUFFER, gl.createFramebuffer());
gl.bindTexture(gl.TEXTURE_2D, gl.createTexture());
/** Decodes a picture with the browser. Reads the pixels from a texture, because a canvas would premultiply them. */
async function inBrowser(file: Uint8Array): Promise<Picture> {
  // The module returns colours that aren't premultiplied, so the browser must neither multiply
  // them by alpha nor adapt them to a colour profile.
  const options = { premultiplyAlpha: 'none', colorSpaceConversion: 'none' } as const;
  const bitmap = await createImageBitmap(new Blob([file as Uint8Array<ArrayBuffer>]), options);
  const { width, height } = bitmap;
  gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, bitmap);
  // `readPixels` reads from the bound framebuffer, so the texture has to be attached to it first.
  gl.framebufferTexture2D(
    gl.FRAMEBUFFER,
    gl.COLOR_ATTACHMENT0,
    gl.TEXTURE_2D,
    gl.getParameter(gl.TEXTURE_BINDING_2D),
    0,
  );
  const pixels = new Uint8Array(width * height * 4);
  gl.readPixels(0, 0, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
  return { width, height, pixels };
}
function here(file: Uint8Array): Picture {
  const block = ASM.getBuffer(file.length, 5);
  ModuleCPP.HEAPU8.set(file, block);
  const { decodedResult, decodedData, decodedDataSize, width, height } = ModuleCPP.decode(block, file.length);
  // A rejected picture throws here, which the check with the damaged PNG relies on.
  assert.ok(decodedResult);
  // `slice` copies the pixels, so they outlive the block that is freed next.
  const pixels = ModuleCPP.HEAPU8.slice(decodedData, decodedData + decodedDataSize);
  ASM.freeBuffer(decodedData);
  ASM.freeBuffer(block);
  return { width, height, pixels };
}
async function compare(file: Uint8Array, tolerance: number, name: string): Promise<void> {
  const [ours, theirs] = [here(file), await inBrowser(file)];
  assert.deepEqual([ours.width, ours.height], [theirs.width, theirs.height], name);
  let worst = 0;
  for (let i = 0; i < ours.pixels.length; i++) {
    if (!theirs.pixels[i | 3]) continue; // the colours of transparent pixels may differ
    worst = Math.max(worst, Math.abs(ours.pixels[i]! - theirs.pixels[i]!));
  }

  assert.ok(worst <= tolerance, `${name}: ${worst}`);
}

const ascii = (text: string) => [...text].map((c) => c.charCodeAt(0));
/**
 * Splits a number into four bytes, highest first, as PNG stores them: 13 becomes 0, 0, 0, 13. It
 * also accepts the negative numbers that `~` produces.
 */
const word = (n: number) => [n >>> 24, (n >> 16) & 255, (n >> 8) & 255, n & 255];
/**
 * The CRC-32 remainder of each byte value, for the bit-reversed polynomial. The typed array turns
 * the signed results of `^` into unsigned ones.
 */
const crcTable = Uint32Array.from({ length: 256 }, (_, n) => {
  for (let k = 0; k < 8; k++) n = n & 1 ? (n >>> 1) ^ 0xedb88320 : n >>> 1;
  return n;
});
function chunk(type: string, data: ArrayLike<number>): number[] {
  const body = [...ascii(type), ...Array.from(data)];
  // The checksum covers the type and the data but not the length. It starts with all bits set and
  // is inverted when it is written.
  const crc = body.reduce((c, byte) => (c >>> 8) ^ crcTable[(c ^ byte) & 255]!, 0xffffffff);
  return [...word(data.length), ...body, ...word(~crc)];
}
let seed = 1;
const noise = (length: number) =>
  Array.from({ length }, () => {
    seed = (Math.imul(seed, 1103515245) + 12345) >>> 0;
    return seed >>> 24;
  });
/**
 * The passes of an interlaced PNG picture: x and y of the first pixel, and the horizontal and vertical step to the
 * next.
 */
const PASSES = [
  [0, 0, 8, 8],
  [4, 0, 8, 8],
  [0, 4, 4, 8],
  [2, 0, 4, 4],
  [0, 2, 2, 4],
  [1, 0, 2, 2],
  [0, 1, 1, 2],
];
/** Creates a PNG picture with random pixels. `color`: the number of its colour type. `depth`: bits per channel. */
function png(color: number, depth: number, isInterlaced: boolean, extra: number[] = []): Uint8Array {
  // Neither side is a multiple of 8, so the interlaced passes end in incomplete steps.
  const [width, height] = [13, 11];
  // Channels for each colour type. PNG has no types 1 and 5, so their entries are never used.
  const channels = [1, 0, 3, 1, 2, 0, 4][color]!;
  const rows: number[] = [];
  for (const [x, y, dx, dy] of (isInterlaced ? PASSES : [[0, 0, 1, 1]]) as [number, number, number, number][]) {
    // The number of this pass's pixels in a row. For the second pass it is (13 - 4) / 8, rounded
    // up to 2.
    const across = Math.ceil((width - x) / dx);
    // Each row starts with its filter type, and `row % 5` goes through all five. Pixels are packed
    // into whole bytes: 13 pixels of one bit take 2 bytes. Any random bytes are valid row data.
    for (let row = y; row < height; row += dy)
      if (across) rows.push(row % 5, ...noise(Math.ceil((across * channels * depth) / 8)));
  }
  const head = [...word(width), ...word(height), depth, color, 0, 0, Number(isInterlaced)];
  // The palette has a colour for every index that `depth` bits can express, so random pixels can't
  // point past its end.
  const palette = color === 3 ? chunk('PLTE', noise(3 * 2 ** depth)) : [];
  // The order matters: a tRNS chunk in `extra` must follow the palette and precede the pixel data.
  return Uint8Array.from([
    ...word(0x89504e47),
    ...word(0x0d0a1a0a),
    ...chunk('IHDR', head),
    ...palette,
    ...extra,
    ...chunk('IDAT', zlibSync(Uint8Array.from(rows))),
    ...chunk('IEND', []),
  ]);
}

test('PNG pictures of all colour types and depths look as in the browser', async () => {
  await startCodec();
  // Samples of 16 bits are reduced to 8, where rounding may differ by 1. All other depths must
  // match exactly.
  for (const isInterlaced of [false, true])
    for (const [color, ...depths] of [
      [0, 1, 2, 4, 8, 16],
      [2, 8, 16],
      [3, 1, 2, 4, 8],
      [4, 8, 16],
      [6, 8, 16],
    ] as [number, ...number[]][])
      for (const depth of depths)
        await compare(png(color, depth, isInterlaced), depth === 16 ? 1 : 0, `${color} ${depth}`);
  // The palette has 256 colours but only 200 alpha values. PNG treats the remaining 56 as opaque.
  await compare(png(3, 8, false, chunk('tRNS', noise(200))), 0, 'palette with alpha');
  // For grey pictures, tRNS holds one 16-bit sample value, here 7, whose pixels become
  // transparent.
  await compare(png(0, 4, false, chunk('tRNS', [0, 7])), 0, 'one grey transparent');
  const damaged = png(6, 8, false);
  // The pixel data starts at byte 41, after the signature, the header chunk, and the length and
  // type of IDAT. Flipping a bit at 80 makes that chunk's checksum wrong.
  damaged[80] = damaged[80]! ^ 1;
  assert.throws(() => here(damaged));
});

test('GIF and JPEG pictures look as in the browser', async () => {
  await startCodec();
  for (const [name, file] of Object.entries({ animated, interlaced, opaque, smaller, transparent }))
    await compare(file, 0, name);
  // JPEG decoders may round differently when they rebuild the pixels, so small deviations are
  // accepted. GIF colours come straight from a palette and must be equal.
  for (const [name, file] of Object.entries({ cmyk, gray, progressive, restart, rgb420, rgb422, rgb444 }))
    await compare(file, 3, name);
});
