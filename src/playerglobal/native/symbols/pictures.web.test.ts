/*
 * Checks that a JPEG picture stored in a film gives the same pixels in each supported layout. The
 * tests wrap the bytes of one photo in tags of different kinds, and `open` puts such a tag into a
 * film, prepares the film and returns the picture as a bitmap. The page's own decoder supplies the
 * expected pixels. The codec and the drawing context are started at the top level, ahead of the
 * tests.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { film } from '../../../../tools/testing/fakes/timelines';
import { startContext } from '../../../../tools/testing/renderer';
import { BitmapData } from '../../display/BitmapData';
import { ByteArray } from '../../utils/ByteArray';
import photo from '../codec/fixtures/rgb444.jpg';
import { startCodec } from '../codec/startCodec';
import { TagJPEGTables } from '../format/swf/tags/media';
import { TagDefineBits } from '../format/swf/tags/TagDefineBits';
import { TagDefineBitsJPEG2 } from '../format/swf/tags/TagDefineBitsJPEG2';
import { TagDefineBitsJPEG3 } from '../format/swf/tags/TagDefineBitsJPEG3';
import { pictureOf } from './pictures';
import { prepareFilm } from './prepareFilm';

await startCodec();
startContext();
const bytesOf = (...parts: (Uint8Array | number[])[]): ByteArray =>
  new ByteArray().__fromArrayBuffer(new Uint8Array(parts.flatMap((part) => [...part])));
/**
 * The two-byte markers that begin and end a JPEG file.
 */
const [START, END] = [
  [0xff, 0xd8],
  [0xff, 0xd9],
];

/** Splits a JPEG file into its tables and the remaining segments, without the start marker. */
function split(file: Uint8Array): [tables: number[], rest: number[]] {
  const tables: number[] = [];
  const rest: number[] = [];
  let at = 2;
  // Stops at the scan (0xda), because the compressed data after its header has no length to step
  // over. The other segments store a big-endian length that counts its own two bytes but not the
  // marker: with 0x00 0x43 the length is 67, so `end` is `at` + 69.
  while (file[at + 1] !== 0xda) {
    const end = at + 2 + 256 * file[at + 2]! + file[at + 3]!;
    // 0xdb marks quantisation tables, 0xc4 Huffman tables.
    (file[at + 1] === 0xdb || file[at + 1] === 0xc4 ? tables : rest).push(...file.subarray(at, end));
    at = end;
  }
  return [tables, [...rest, ...file.subarray(at)]];
}
async function open(tag: TagDefineBits, ...others: Parameters<typeof film>[0][number][]): Promise<BitmapData> {
  const swf = film([...others, Object.assign(tag, { characterId: 1 })], [[]]);
  const read = swf.getDefinitionTag(1) as TagDefineBits;
  // The real size is known only after preparation; until then the width is 1. The bitmap is
  // therefore made after the wait below.
  assert.equal(pictureOf(read)?._width, 1);
  await new Promise<void>((resolve, reject) => prepareFilm(swf, resolve, (reason) => reject(new Error(reason))));
  return BitmapData.__showing(pictureOf(read));
}
function drawn(bitmap: BitmapData): Uint8Array {
  const copy = new BitmapData(bitmap.width, bitmap.height, true, 0);
  copy.draw(bitmap);
  return copy.__getPixels();
}
async function pixelsByPage(): Promise<Uint8ClampedArray> {
  const image = await createImageBitmap(new Blob([photo as Uint8Array<ArrayBuffer>]));
  const canvas = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
  canvas.drawImage(image, 0, 0);
  return canvas.getImageData(0, 0, image.width, image.height).data;
}

test('JPEG pictures are decoded from all forms in which films store them', async () => {
  const expected = await pixelsByPage();
  const [tables, rest] = split(photo);
  const jpegTables = Object.assign(new TagJPEGTables(), { jpegTables: bytesOf(START, tables, END) });
  // In order: the whole file, a stray end and start marker in front, no end marker, the tables as
  // a stream of their own before the picture, and the tables in a separate tag of the film.
  const bitmaps = [
    await open(Object.assign(new TagDefineBitsJPEG2(), { bitmapData: bytesOf(photo) })),
    await open(Object.assign(new TagDefineBitsJPEG2(), { bitmapData: bytesOf(END, START, photo) })),
    await open(Object.assign(new TagDefineBitsJPEG2(), { bitmapData: bytesOf(photo.subarray(0, -END.length)) })),
    await open(Object.assign(new TagDefineBitsJPEG2(), { bitmapData: bytesOf(START, tables, END, START, rest) })),
    await open(Object.assign(new TagDefineBits(), { bitmapData: bytesOf(START, rest) }), jpegTables),
  ];
  for (const bitmap of bitmaps) {
    const pixels = bitmap.__getPixels();
    // `every` would also accept an array that is too short, so the length is compared first.
    assert.equal(pixels.length, expected.length);
    // JPEG decoders may round differently, so a difference of up to 3 per value is allowed.
    assert.ok(pixels.every((value, i) => Math.abs(value - expected[i]!) <= 3));
  }
});

test('a JPEG picture with separate alpha values has the same pixels, whether it is read or drawn first', async () => {
  const { width, height } = await createImageBitmap(new Blob([photo as Uint8Array<ArrayBuffer>]));
  const bitmapAlphaData = new ByteArray().__fromArrayBuffer(new Uint8Array(width * height).fill(64));
  bitmapAlphaData.compress();
  // Each call makes a new tag, so the second bitmap is still undrawn and unread when the first has
  // been used.
  const tag = () => Object.assign(new TagDefineBitsJPEG3(), { bitmapData: bytesOf(photo), bitmapAlphaData });
  const [bitmap, other] = [await open(tag()), await open(tag())];
  assert.equal(bitmap.getPixel32(3, 3) >>> 24, 64);
  const pixels = bitmap.__getPixels();
  assert.ok(pixels.every((value) => value <= 64)); // colours are premultiplied, so none exceeds the alpha of 64
  // The order matters: `bitmap` was read above and is drawn now, while `other` is drawn before it
  // is read.
  for (const same of [drawn(bitmap), drawn(other), other.__getPixels()]) assert.deepEqual(same, pixels);
});

test('a film with a damaged JPEG picture fails to load', async () => {
  // Nine bytes hold the start marker and seven more, too few for a frame header and a scan.
  const damaged = Object.assign(new TagDefineBitsJPEG2(), { bitmapData: bytesOf(photo.subarray(0, 9)) });
  await assert.rejects(open(damaged), { message: "Can't decompress image (tagId = 1)." });
});
