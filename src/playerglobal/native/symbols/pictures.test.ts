/*
 * Checks how the pictures and binary data of films become pixels and bytes. `picture` builds a tag
 * from uncompressed bytes, and `colors` sends it through `pictureOf` and lists its pixels, so the
 * first test can compare short lists for each format. The second test plays a film whose
 * characters are linked to classes and changes one object to see that others keep their content.
 * The third gives `joinJPEG` different orders of the same few segments, most of which must give
 * the same file.
 */
import assert from 'node:assert/strict';
import { before, test } from 'node:test';
import { film, place, startFrames } from '../../../../tools/testing/fakes/timelines';
import { define } from '../../../kernel/asc';
import { BitmapData } from '../../display/BitmapData';
import { ByteArray } from '../../utils/ByteArray';
import { startCodec } from '../codec/startCodec';
import { TagDefineBinaryData } from '../format/swf/tags/media';
import { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';
import { TagDefineBitsLossless2 } from '../format/swf/tags/TagDefineBitsLossless2';
import { BitmapAsset } from './assets';
import { FilmBitmap } from './FilmBitmap';
import { FilmBitmapData } from './FilmBitmapData';
import { FilmByteArray } from './FilmByteArray';
import { FilmMovieClip } from './FilmMovieClip';
import { joinJPEG } from './joinJPEG';
import { pictureOf } from './pictures';

// The test runner waits for this hook, also if it returns a promise, before it starts the first
// test.
before(startCodec);

/**
 * Makes a tag from a colour table, if the format has one, followed by the rows of pixels.
 * `bitmapColorTableSize` is the highest index of the table, not its length: 1 stands for two
 * colours. The tag is put into a film with one empty frame and fetched from it by its id, 1.
 */
function picture(
  type: new () => TagDefineBitsLossless,
  bitmapFormat: number,
  [bitmapWidth, bitmapHeight]: [number, number],
  data: number[],
  bitmapColorTableSize = 0,
): TagDefineBitsLossless {
  const zlibBitmapData = new ByteArray().__fromArrayBuffer(new Uint8Array(data).buffer);
  zlibBitmapData.compress();
  const about = { characterId: 1, bitmapFormat, bitmapWidth, bitmapHeight, bitmapColorTableSize, zlibBitmapData };
  return film([Object.assign(new type(), about)], [[]]).getDefinitionTag(1) as TagDefineBitsLossless;
}
/**
 * Lists the pixels row by row as hexadecimal ARGB without leading zeros, so transparent black is
 * '0'. `pictureOf` keeps its result for each tag, so a tag must have its final data before it is
 * passed here.
 */
const colors = (tag: TagDefineBitsLossless): string[] => {
  const bitmap = BitmapData.__showing(pictureOf(tag));
  const list = [];
  for (let y = 0; y < tag.bitmapHeight; y++)
    for (let x = 0; x < tag.bitmapWidth; x++) list.push(bitmap.getPixel32(x, y).toString(16));
  return list;
};

test('losslessly compressed pictures are unpacked from every pixel format', () => {
  const table = [255, 0, 0, 0, 0, 255];
  // Two rows of three indexes. Rows are padded to a multiple of four bytes, so 99 must be skipped;
  // the padding of the last row is absent. Index 7 is outside the table and gives '0'.
  const rows = [0, 1, 0, 99, 1, 7, 1];
  const red = 'ffff0000';
  const blue = 'ff0000ff';
  assert.deepEqual(colors(picture(TagDefineBitsLossless, 3, [3, 2], [...table, ...rows], 1)), [
    red,
    blue,
    red,
    blue,
    '0',
    blue,
  ]);
  // Here the table has four bytes for each colour, with alpha last, and colours are multiplied by
  // alpha: red 128 at alpha 128 becomes 128 * 255 / 128 = 255, hence 80ff0000.
  assert.deepEqual(colors(picture(TagDefineBitsLossless2, 3, [2, 1], [128, 0, 0, 128, 0, 0, 0, 0, 0, 1], 1)), [
    '80ff0000',
    '0',
  ]);
  // Pixels of 15 bits, high byte first: 0x7c00 has all five red bits set, 0x001f all five blue
  // bits. The bytes 9, 9 pad the first row to four.
  assert.deepEqual(colors(picture(TagDefineBitsLossless, 4, [1, 2], [0x7c, 0, 9, 9, 0, 0x1f])), [red, blue]);
  // The first of the four bytes is ignored in this type and the pixel is opaque; in the next case
  // it is alpha.
  assert.deepEqual(colors(picture(TagDefineBitsLossless, 5, [2, 1], [0, 255, 0, 0, 0, 0, 0, 255])), [red, blue]);
  assert.deepEqual(colors(picture(TagDefineBitsLossless2, 5, [2, 1], [128, 128, 0, 0])), ['80ff0000', '0']);
  // Pixels without data become opaque black in the type without alpha, and transparent in the
  // other.
  const empty = { zlibBitmapData: new ByteArray() };
  assert.deepEqual(colors(Object.assign(picture(TagDefineBitsLossless, 5, [1, 1], []), empty)), ['ff000000']);
  assert.deepEqual(colors(Object.assign(picture(TagDefineBitsLossless2, 5, [1, 1], []), empty)), ['0']);
  // The width needs no padding, so reading the last pixel shows that all 4,000,000 indexes were
  // unpacked from a very small compressed input.
  const flat = picture(TagDefineBitsLossless, 3, [4000, 1000], [0, 0, 255, ...new Array(4000 * 1000).fill(0)]);
  assert.equal(BitmapData.__showing(pictureOf(flat)).getPixel(3999, 999), 0xff);
  // Has data for one of 1,600,000,000 pixels. Unlike the small empty pictures above, it must be
  // refused rather than filled up.
  const damaged = picture(TagDefineBitsLossless, 5, [40000, 40000], [0, 255, 0, 0]);
  assert.throws(() => pictureOf(damaged), /damaged/, 'unpacking so many missing pixels would take minutes');
});

test('objects of one picture or of one binary file start with the same content, but changes stay in one object', () => {
  const stage = startFrames();
  const { zlibBitmapData, ...about } = picture(TagDefineBitsLossless, 5, [1, 1], [0, 255, 0, 0]);
  // `characterId` comes after `about`, which has an id of 1 too. Both tags share one compressed
  // array, so unpacking one tag must leave it usable for the other.
  const tags = [1, 2].map((characterId) =>
    Object.assign(new TagDefineBitsLossless(), about, { characterId, zlibBitmapData }),
  );
  const data = new ByteArray().__fromArrayBuffer(new Uint8Array([1, 2, 3]).buffer);
  const binary = Object.assign(new TagDefineBinaryData(), { characterId: 3, binaryData: data });
  class Sky extends FilmBitmapData {
    constructor(width = 70, height = 50) {
      super(width, height);
    }
    static {
      define(this, 'symbols.pictures::Sky');
    }
  }
  // Has no link of its own, so `findTag` goes on to the base class `Sky` and finds character 2.
  class Missing extends Sky {
    static {
      define(this, 'symbols.none::Missing');
    }
  }
  class Bytes extends FilmByteArray {
    static {
      define(this, 'symbols.pictures::Bytes');
    }
  }
  const root = new FilmMovieClip();
  root.constructFromTag(
    film([...tags, binary], [[place(1, 1), place(2, 2)]], { 2: 'symbols.pictures.Sky', 3: 'symbols.pictures.Bytes' }),
  );
  stage.addChild(root);
  // Character 2 is linked to a class of bitmap data, which can't be displayed itself, so
  // `findClass` falls back to the default class for both children.
  const [a, b] = [root.getChildAt(0), root.getChildAt(1)] as [FilmBitmap, FilmBitmap];
  assert.ok(a instanceof FilmBitmap && b instanceof FilmBitmap && a.bitmapData !== b.bitmapData);
  const [first, second] = [new Sky(), new Missing()];
  first.setPixel32(0, 0, 0xff00ff00);
  assert.deepEqual(
    [first, second, b.bitmapData].map((bitmap) => bitmap?.getPixel(0, 0)),
    [0xff00, 0xff0000, 0xff0000],
  );
  // Neither this class nor a base class is linked, so the bitmap keeps the requested size and is
  // filled with opaque white.
  class Alone extends FilmBitmapData {
    static {
      define(this, 'symbols.none::Alone');
    }
  }
  assert.deepEqual([new Alone(73, 50).width, new Alone(73, 50).getPixel32(1, 1)], [73, 0xffffffff]);

  const [bytes, others] = [new Bytes(), new Bytes()];
  bytes.writeByte(9);
  // The 9 replaces the first byte, so the length stays 3. `position` must be read before
  // `readByte` moves it.
  assert.deepEqual([bytes.length, others.position, others.readByte()], [3, 0, 1]);
  // The width of 1 also shows that `Sky` took the size of its picture instead of its default of
  // 70.
  assert.deepEqual([new BitmapAsset().measuredWidth, new BitmapAsset(first).measuredWidth], [0, 1]);
});

test('the JPEG tables and the picture of a film are joined to one valid file', () => {
  // The length 4 of the table includes its own two bytes. The frame contains bytes that look like
  // end and start markers; they must survive, because `joinJPEG` stops looking at the start of the
  // scan.
  const [start, end, table, frame] = [
    [0xff, 0xd8],
    [0xff, 0xd9],
    [0xff, 0xdb, 0, 4, 1, 2],
    [0xff, 0xda, 0xff, 0xd9, 0xff, 0xd8],
  ];
  const join = (tables: number[][] | null, picture: number[][]) => [
    ...joinJPEG(tables && new Uint8Array(tables.flat()), new Uint8Array(picture.flat())),
  ];
  const whole = [start, table, frame, end].flat();
  assert.deepEqual(join([start, table, end], [start, frame, end] as number[][]), whole);
  // The end marker before the first start and the second start are both cut out, which leaves one
  // start in front of the table.
  assert.deepEqual(join(null, [end, start, start, table, frame, end] as number[][]), whole);
  assert.deepEqual(join(null, [start, table, end, start, frame, end] as number[][]), whole);
  // Neither part has an end marker, so one is added. The last bytes of the frame are a start
  // marker and don't count as an end.
  assert.deepEqual(join([start, table], [start, frame] as number[][]), whole);
  // Data without a start marker is returned as it is, without an added end marker.
  assert.deepEqual(join(null, [[0xff, 0xdb, 0, 0]]), [0xff, 0xdb, 0, 0]);
});
