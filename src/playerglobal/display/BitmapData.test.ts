/*
 * Tests the pixel operations of `BitmapData` on images small enough to write down. Colours are
 * numbers with alpha in the highest byte, then red, green and blue. `bitmap` and `row` build an
 * image from such numbers, and `rowsOf` and `colorsOf` read it back, so most checks compare plain
 * arrays. Two internal fields are looked at as well: `_version`, which tells whether an operation
 * counted as a change, and `_pixels`, which stays null while an image of one colour needs no
 * memory for pixels.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { ByteArray } from '../utils/ByteArray';
import { Vector$uint } from '../vec/Vector';
import { BitmapData } from './BitmapData';

const RED = 0xffff0000;
const GREEN = 0xff00ff00;
const BLUE = 0xff0000ff;
/**
 * White with alpha 128. White survives the premultiplied storage without loss, so it can be
 * compared exactly.
 */
const HALF = 0x80ffffff;
const ORIGIN = new Point();

/** Creates a bitmap from rows of colours. */
function bitmap(rows: number[][], transparent = true): BitmapData {
  // The first row sets the width, so all rows need the same length.
  const b = new BitmapData(rows[0]?.length ?? 0, rows.length, transparent, 0);
  b.setVector(b.rect, Vector$uint.from(rows.flat()) as Vector$uint);
  return b;
}
const rowsOf = (b: BitmapData): number[][] =>
  Array.from({ length: b.height }, (_, y) => Array.from(b.getVector(new Rectangle(0, y, b.width, 1))));
const row = (...colors: number[]) => bitmap([colors]);
/**
 * Reads the first row only, which is enough for images made by `row`.
 */
const colorsOf = (b: BitmapData) => rowsOf(b)[0];
/**
 * Compares message and id exactly, since programs may depend on both.
 */
const fails = (work: () => unknown, message: string, id: number) =>
  assert.throws(work, (e: Error & { id: number }) => e.message === message && e.id === id);

test('setting and reading single pixels: stored colours are premultiplied, so translucent ones lose precision', () => {
  fails(() => new BitmapData(0, 5), 'Invalid BitmapData', 2015);
  const b = new BitmapData(2, 1, true, 0);
  assert.equal(b._pixels, null);
  // In the second pair, red 100 at alpha 128 is stored as 50 and comes back as 99 (0x63). In the
  // third, alpha 0 leaves nothing of the colour.
  const stored: [written: number, read: number][] = [
    [0x80ff0000, 0x80ff0000],
    [0x80640000, 0x80630000],
    [0x00123456, 0],
    [0xff123456, 0xff123456],
  ];
  for (const [written, read] of stored) {
    b.setPixel32(1, 0, written);
    assert.equal(b.getPixel32(1, 0), read);
  }
  // Pixel 1 has alpha 255 from the last round and takes the new colour. Pixel 0 has alpha 0, so it
  // still reads as 0, and x = 2 lies outside and is ignored.
  b.setPixel(1, 0, 0x654321);
  b.setPixel(0, 0, 0x654321);
  b.setPixel(2, 0, 0x654321);
  assert.deepEqual(colorsOf(b), [0, 0xff654321], "setPixel doesn't change alpha");
  // Coordinates are cut to whole numbers, so (1.9, 0.9) means pixel (1, 0). Reading outside the
  // image gives 0.
  assert.deepEqual([b.getPixel(1.9, 0.9), b.getPixel32(2, 0), b.getPixel32(0, -1)], [0x654321, 0, 0]);
  const opaque = new BitmapData(2, 1, false, 0x00ff0000);
  assert.equal(opaque.getPixel32(0, 0), RED);
  opaque.setPixel32(0, 0, HALF);
  // A translucent colour keeps its alpha of 128 even in an opaque bitmap; only alpha 0 is
  // replaced, as the next step shows.
  assert.deepEqual(colorsOf(opaque), [HALF, RED]);
  opaque.setPixel32(0, 0, 0x0000ff);
  assert.deepEqual(colorsOf(opaque), [0xff0000ff, RED], 'an opaque bitmap makes a colour without alpha opaque');
  opaque.setVector(opaque.rect, Vector$uint.from([0xff0000, HALF]) as Vector$uint);
  assert.deepEqual(colorsOf(opaque), [RED, HALF]);
});

test('changing a clone leaves the original unchanged, also if the clone shares its pixels until then', () => {
  const source = row(RED, GREEN);
  // `clone` and `__share` have to behave alike: the first write separates the copy from its
  // source.
  for (const copy of [source.clone(), new BitmapData(2, 1, true, 0).__share(source)]) {
    assert.deepEqual(colorsOf(copy), [RED, GREEN]);
    copy.setPixel32(0, 0, BLUE);
    assert.deepEqual(
      [colorsOf(copy), colorsOf(source)],
      [
        [BLUE, GREEN],
        [RED, GREEN],
      ],
    );
  }
  const white = new BitmapData(3, 3, false).clone();
  // An image of one colour has no pixel memory, and its clone doesn't create any. The default
  // colour is opaque white.
  assert.deepEqual([white._pixels, white.getPixel32(2, 2)], [null, 0xffffffff]);
  white.dispose();
  // A second `dispose` must do nothing, and the writes after it are ignored without an error.
  white.dispose();
  white.fillRect(new Rectangle(0, 0, 5, 5), RED);
  white.setPixel(0, 0, 1);
  assert.deepEqual([white.width, white.height, white.getPixel32(0, 0)], [0, 0, 0]);
});

test('operations between two bitmaps report the first argument that is missing', () => {
  const b = row(RED);
  // Null with its type removed, to pass a missing argument where the compiler wouldn't allow one.
  const none = null!;
  for (const work of [
    b.copyPixels,
    b.copyChannel,
    b.merge,
    b.paletteMap,
    b.threshold,
    b.pixelDissolve,
    b.applyFilter,
  ]) {
    // The methods were taken off the object, so each has to be applied to `b` again.
    const call = (...args: unknown[]) => Reflect.apply(work, b, args);
    // With everything missing, the source is reported first, then the rectangle, then the point.
    // Further arguments, such as the tables or the filter, aren't reached.
    fails(() => call(none, none, none), 'Parameter sourceBitmapData must be non-null.', 2007);
    fails(() => call(b, none, none), 'Parameter sourceRect must be non-null.', 2007);
    fails(() => call(b, b.rect, none), 'Parameter destPoint must be non-null.', 2007);
  }
});

test('copyChannel copies one channel of the source to another channel', () => {
  const source = row(0x80402010, 0xff0000c0);
  // Channels are 1 for red, 2 for green, 4 for blue and 8 for alpha. In the first case, red of the
  // two source pixels (0x40 and 0) goes to blue. The last case passes 3, red and green together,
  // and red is the one used.
  const cases: [from: number, to: number, result: number[]][] = [
    [1, 4, [0xffffff3f, 0x80ffff00]], // the stored byte can't hold 0x40 at alpha 0x80
    [8, 1, [0xff80ffff, 0x80ffffff]],
    [4, 8, [0x0fffffff, 0xc0ffffff]],
    [3, 2, [0xffff3fff, 0x80ff00ff]],
  ];
  for (const [from, to, result] of cases) {
    const b = row(0xffffffff, HALF);
    b.copyChannel(source, source.rect, ORIGIN, from, to);
    assert.deepEqual(colorsOf(b), result, `${from} to ${to}`);
  }
  const opaque = bitmap([[RED]], false);
  // Copying red to alpha would make the pixel translucent, but an opaque bitmap keeps alpha 255.
  opaque.copyChannel(source, source.rect, ORIGIN, 1, 8);
  assert.equal(opaque.getPixel32(0, 0), RED);
});

test('copied regions are clipped to both bitmaps; a bitmap copied onto itself is read before it changes', () => {
  const b = row(RED, GREEN, BLUE, HALF);
  // Without tables, `paletteMap` is a plain copy. Reading and writing pixel by pixel from the left
  // would spread the first red over the whole row.
  b.paletteMap(b, new Rectangle(0, 0, 3, 1), new Point(1, 0));
  assert.deepEqual(colorsOf(b), [RED, RED, GREEN, BLUE]);
  const source = row(RED, GREEN, BLUE);
  // Cutting the rectangle on its left also moves the target: with x = -1, the first source pixel
  // lands in column 1. With a target of -1 it is the first source pixel that is lost.
  const cases: [x: number, width: number, to: number, result: number[]][] = [
    [-1, 3, 0, [0, RED, GREEN]], // the first column of the rectangle is outside the source, so nothing is copied for it
    [1, 9, 0, [GREEN, BLUE, 0]],
    [0, 3, -1, [GREEN, BLUE, 0]],
    [0, 3, 2, [0, 0, RED]],
    [3, 1, 0, [0, 0, 0]],
    [0, 3, 3, [0, 0, 0]],
  ];
  for (const [x, width, to, result] of cases) {
    const target = new BitmapData(3, 1, true, 0);
    // A factor of 256 takes the channel wholly from the source, so this merge is a copy.
    target.merge(source, new Rectangle(x, 0, width, 1), new Point(to, 0), 256, 256, 256, 256);
    assert.deepEqual(colorsOf(target), result, `${x} ${width} ${to}`);
  }
});

test('merge mixes two bitmaps; paletteMap looks up each channel in a table and adds the results', () => {
  const b = row(0xff0000ff, 0);
  b.merge(row(RED, RED), new Rectangle(0, 0, 2, 1), ORIGIN, 128, 0, 64, 128);
  // First pixel: red is 255 * 128 / 256 = 127 (0x7f), blue is 255 * 192 / 256 = 191 (0xbf). Second
  // pixel: alpha and red both come to 127, but red at that alpha is stored as 63 and read back as
  // 126 (0x7e).
  assert.deepEqual(colorsOf(b), [0xff7f00bf, 0x7f7e0000]);

  // A table entry is a whole colour, not a single byte, so the inverted value must be shifted to
  // the place of red.
  const inverted = Array.from({ length: 256 }, (_, i) => (255 - i) << 16);
  const red = row(0xff102030);
  red.paletteMap(red, red.rect, ORIGIN, inverted);
  // Red 0x10 becomes 255 - 16 = 239 (0xef). The channels without a table keep their values.
  assert.equal(red.getPixel32(0, 0), 0xffef2030);
  red.paletteMap(red, red.rect, ORIGIN, [], null, Array(256).fill(0x01010101), null);
  assert.equal(red.getPixel32(0, 0), 0, 'the sum for alpha, 255 + 1, overflows to 0');
});

test('threshold writes a colour where the comparison is true, and changes nothing if it never is', () => {
  const source = row(0, 0x40ff0000, GREEN);
  const run = (operation: string, copySource = false, rect = source.rect) => {
    const b = row(BLUE, BLUE, BLUE);
    const version = b._version;
    // The mask leaves only alpha, so 0, 0x40 and 0xff are compared with 0x40, and the lower digits
    // of the threshold don't matter.
    const written = b.threshold(source, rect, ORIGIN, operation, 0x40123456, RED, 0xff000000, copySource);
    // An equal `_version` means that the bitmap wasn't marked as changed, which the colours alone
    // couldn't show.
    return [written, ...(b._version === version ? ['unchanged'] : (colorsOf(b) as unknown[]))];
  };
  assert.deepEqual(run('<'), [1, RED, BLUE, BLUE]);
  assert.deepEqual(run('<='), [2, RED, RED, BLUE]);
  assert.deepEqual(run('=='), [1, BLUE, RED, BLUE]);
  // With `copySource`, the pixel that fails the comparison is copied from the source instead of
  // being left blue, and it is included in the returned count.
  assert.deepEqual(run('!=', true), [3, RED, 0x40ff0000, RED]);
  assert.deepEqual(run('>'), [1, BLUE, BLUE, RED]);
  assert.deepEqual(run('>=', false, new Rectangle(0, 0, 1, 1)), [0, 'unchanged']);
  // The rectangle lies outside the source, so no pixel is compared and the unknown operation goes
  // unnoticed. With real pixels it is an error, as the next line shows.
  assert.deepEqual(run('like', false, new Rectangle(5, 0, 1, 1)), [0, 'unchanged']);
  fails(() => run('like'), 'Parameter 0 is of the incorrect type. Should be type Operation', 2005);
});

test('pixelDissolve copies other pixels if it is called again with the returned seed', () => {
  const source = new BitmapData(30, 30, false, RED);
  // Counts the pixels that came from the red source, since the targets start out black.
  const count = (b: BitmapData) => b.getVector(b.rect).filter((c) => c === RED).length;
  const b = new BitmapData(40, 40, false, 0);
  const seed = b.pixelDissolve(source, source.rect, new Point(5, 5), 7);
  // Without a number of pixels, one call covers at most 30 of the 900. The returned seed lies
  // between 0 and 32767.
  assert.ok(seed >= 0 && seed <= 32767 && count(b) > 20 && count(b) <= 30);
  const again = new BitmapData(40, 40, false, 0);
  // The same seed picks the same pixels, so both targets are equal. Going on with the returned
  // seed then adds new ones.
  assert.equal(again.pixelDissolve(source, source.rect, new Point(5, 5), 7), seed);
  assert.equal(again.compare(b), 0);
  again.pixelDissolve(source, source.rect, new Point(5, 5), seed);
  assert.ok(count(again) > count(b));
  // A bitmap dissolved into itself is filled with the given colour inside the rectangle, and the
  // target point (9, 9) isn't used. Asking for 100 pixels where there are 2 fills both, and the
  // missing alpha becomes 255.
  b.pixelDissolve(b, new Rectangle(0, 0, 2, 1), new Point(9, 9), 1, 100, 0x00ff0000);
  assert.deepEqual([b.getPixel32(0, 0), b.getPixel32(1, 0)], [RED, RED]);
  fails(() => b.pixelDissolve(b, b.rect, ORIGIN, 1, -1), 'Parameter numPixels must be a non-negative number.', 2027);
});

test('floodFill spreads across the sides of pixels, but not across their corners', () => {
  // The cells in the middle touch the outside only at corners, near the top.
  const picture = ['..#..', '.#.#.', '.#.#.', '.###.', '.....'];
  const read = (b: BitmapData) =>
    rowsOf(b).map((colors) => colors.map((c) => (c === RED ? '#' : c === BLUE ? 'o' : '.')).join(''));
  const b = bitmap(picture.map((line) => [...line].map((c) => (c === '#' ? RED : 0))));
  b.floodFill(2, 1, BLUE);
  assert.deepEqual(read(b), ['..#..', '.#o#.', '.#o#.', '.###.', '.....']);
  b.floodFill(4, 4, BLUE);
  // The fill runs under the shape and up both sides, and reaches the top corners without entering
  // the middle, which was filled before.
  assert.deepEqual(read(b), ['oo#oo', 'o#o#o', 'o#o#o', 'o###o', 'ooooo']);
  const version = b._version;
  // Filling with the colour that is already there, or starting outside the image, must not count
  // as a change.
  b.floodFill(0, 0, BLUE);
  b.floodFill(5, 0, RED);
  assert.equal(b._version, version);
});

test('compare returns a code for different sizes, else a bitmap with the differences', () => {
  const b = bitmap([[0xffc80000, GREEN, RED]]);
  // The size is compared before the pixels: -3 stands for a different width, -4 for a different
  // height, and 0 for equal images.
  assert.deepEqual(
    [
      b.compare(b.clone()),
      b.compare(row(RED)),
      b.compare(
        bitmap([
          [0, 0, 0],
          [0, 0, 0],
        ]),
      ),
    ],
    [0, -3, -4],
  );
  const difference = b.compare(row(0xff640000, 0x8000ff00, RED)) as BitmapData;
  // Red differs by 200 - 100 = 100 (0x64), shown as an opaque colour. Where only alpha differs,
  // the result is white with the difference 255 - 128 = 127 as its alpha. Equal pixels give 0.
  assert.deepEqual(colorsOf(difference), [0xff640000, 0x7fffffff, 0]);
});

test('getColorBoundsRect finds the box around a colour; histogram counts the values of each channel', () => {
  const b = new BitmapData(6, 6, true, 0);
  // With false as the third argument, the box surrounds the pixels that don't match the colour
  // under the mask.
  const bounds = (...args: [number, number, boolean?]) => String(b.getColorBoundsRect(...args));
  assert.equal(bounds(0xff000000, 0, false), '(x=0, y=0, w=0, h=0)');
  b.setPixel32(3, 4, RED);
  assert.equal(bounds(0xff000000, 0, false), '(x=3, y=4, w=1, h=1)');
  b.setPixel32(1, 5, GREEN);
  // The box spans columns 1 to 3 and rows 4 to 5, the smallest one that holds both pixels.
  assert.equal(bounds(0xff000000, 0, false), '(x=1, y=4, w=3, h=2)');
  assert.equal(bounds(0xffffffff, 0), '(x=0, y=0, w=6, h=6)');
  // The rectangle is clipped to 4 by 2 pixels. Of these 8, one is red, and the green pixel lies
  // outside. The lists are in the order red, green, blue, alpha.
  const counts = b.histogram(new Rectangle(2, 3, 100, 2));
  assert.deepEqual(
    Array.from(counts, (list) => [list?.[0], list?.[255]]),
    [
      [7, 1],
      [8, 0],
      [8, 0],
      [7, 1],
    ],
  );
});

test('hitTest compares a bitmap with a point, a rectangle or another bitmap, above thresholds of alpha', () => {
  const b = bitmap([
    [0, HALF],
    [0, 0],
  ]);
  const other = bitmap([
    [0, RED],
    [RED, 0],
  ]);
  const at = (x: number, y: number) => new Point(x, y);
  const first = at(10, 20);
  // With its corner at (10, 20), `b` has its one visible pixel at (11, 20). Its alpha of 128
  // reaches the threshold 128 but not 129. A rectangle that ends at x = 11 doesn't contain that
  // pixel, one that ends at 12 does. Outside the image, even threshold 0 gives no hit. Alpha can't
  // reach a second threshold of 256.
  const cases: [hit: boolean, threshold: number, second: object, point?: Point, secondThreshold?: number][] = [
    [true, 128, at(11.9, 20.9)],
    [false, 129, at(11, 20)],
    [false, 0, at(12, 20)],
    [false, 0, at(10, 19)],
    [true, 1, new Rectangle(0, 0, 12, 21)],
    [false, 1, new Rectangle(0, 0, 11, 50)],
    [false, 0, new Rectangle(12, 20, 5, 5)],
    [true, 1, other, at(10, 20)],
    [false, 1, other, at(10, 20), 256],
    [false, 1, other, at(11, 20)],
    [true, 1, other, at(11, 19)],
    [true, 1, { bitmapData: other }, at(10, 20)],
    [false, 0, other, at(12, 20)],
  ];
  for (const [hit, threshold, second, point, secondThreshold] of cases)
    assert.equal(b.hitTest(first, threshold, second, point, secondThreshold), hit, `${threshold} ${second} ${point}`);
  const plain = new BitmapData(5, 5, true, HALF);
  // In the last case the images share only the point (4, 5), where `other` is transparent.
  assert.deepEqual(
    [
      plain.hitTest(ORIGIN, 128, at(4, 4)),
      plain.hitTest(ORIGIN, 129, other, ORIGIN),
      plain.hitTest(at(4, 5), 1, other, at(3, 4)),
    ],
    [true, false, false],
  );
  assert.equal(plain._pixels, null, 'the hit test of a bitmap with a single colour allocates no pixels');
  fails(() => b.hitTest(null!, 1, ORIGIN), 'Parameter firstPoint must be non-null', 2007);
  // Null, an object of another kind and a `Bitmap`-like object without pixels all count as an
  // argument of the wrong type.
  for (const nothing of [null, {}, { bitmapData: null }])
    assert.throws(() => b.hitTest(ORIGIN, 1, nothing as object), { id: 2005 });
});

test('pixels are read and written as bytes or vectors, row by row', () => {
  const b = bitmap([
    [RED, GREEN, BLUE],
    [BLUE, RED, GREEN],
  ]);
  const bytes = b.getPixels(new Rectangle(0, 0, 1, 2));
  // The two pixels of the first column follow each other as alpha, red, green, blue, and the
  // position is left at the end.
  assert.deepEqual([Buffer.from(bytes.__bytes).toString('hex'), bytes.position], ['ffff0000ff0000ff', 8]);
  const area = new Rectangle(1.9, 0, 3, 2.9); // truncated to whole pixels; its last column is outside the bitmap
  const little = new ByteArray();
  little.endian = 'littleEndian';
  // This byte shows that the pixels are added at the current position and don't overwrite what is
  // there.
  little.writeByte(7);
  b.copyPixelsToByteArray(area, little);
  // One byte plus 3 * 2 pixels of 4 bytes each: the column outside the bitmap is written too, so
  // that rows keep their length.
  assert.equal(little.length, 25);
  const copy = new BitmapData(3, 2, true, 0);
  little.position = 1;
  // Reading uses the same area and byte order. The bytes of the outside column are consumed but
  // stored nowhere.
  copy.setPixels(area, little);
  assert.deepEqual(rowsOf(copy), [
    [0, GREEN, BLUE],
    [0, RED, GREEN],
  ]);
  // The vector has fewer colours than the rectangle has pixels, and the missing ones count as 0.
  copy.setVector(new Rectangle(1, 1, 2, 2), Vector$uint.from([BLUE]) as Vector$uint);
  assert.deepEqual(rowsOf(copy), [
    [0, GREEN, BLUE],
    [0, BLUE, 0],
  ]);
  assert.equal(b.getPixels(new Rectangle(0, 0, 0, 5)).length, 0);
  // the pixels that were read before the bytes ended are kept, and count as a change
  const version = copy._version;
  // From position 17 there are 8 bytes left, enough for two of the three pixels. These are green
  // and the 0 of an outside column; the third pixel keeps its blue.
  little.position = 17;
  assert.throws(() => copy.setPixels(new Rectangle(0, 0, 3, 1), little), { name: 'Error' });
  assert.deepEqual([rowsOf(copy)[0], copy._version > version], [[GREEN, 0, BLUE], true]);
});
