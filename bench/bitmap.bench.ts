/*
 * Times pixel work on `BitmapData` against the same kind of work on a canvas or on plain arrays:
 * single pixels, a palette, a flood fill and many small copies. The benchmarks share `bitmap` and
 * `image`, so each starts with the pixels that the previous one left.
 */
import { BitmapData } from '../src/playerglobal/display/BitmapData';
import { Point } from '../src/playerglobal/geom/Point';
import { Rectangle } from '../src/playerglobal/geom/Rectangle';
import { bench } from '../tools/testing/bench';
import { canvas } from '../tools/testing/canvas';
import { nextFrame, startContext } from '../tools/testing/renderer';

const SIZE = 256;
const ctx = startContext();
const page = canvas(SIZE, SIZE);
const image = page.getImageData(0, 0, SIZE, SIZE);
const bitmap = new BitmapData(SIZE, SIZE, true, 0);

bench('write and read 65,536 pixels one by one', {
  'setPixel32, getPixel32'() {
    let sum = 0;
    for (let y = 0; y < SIZE; y++)
      for (let x = 0; x < SIZE; x++) {
        // `x * y` is at most 65,025 (0xfe01), so it never reaches the alpha byte. A bitwise OR
        // would give a negative number here.
        bitmap.setPixel32(x, y, 0xff000000 + x * y);
        sum += bitmap.getPixel32(x, y);
      }
    return sum;
  },
  'the bytes of a page image'() {
    const { data } = image;
    let sum = 0;
    for (let y = 0; y < SIZE; y++)
      for (let x = 0; x < SIZE; x++) {
        const at = 4 * (y * SIZE + x);
        const color = x * y;
        data[at] = color >> 16;
        data[at + 1] = color >> 8;
        data[at + 2] = color;
        data[at + 3] = 255;
        sum += (data[at]! << 16) + (data[at + 1]! << 8) + data[at + 2]!;
      }
    return sum;
  },
});

const inverted = Array.from({ length: 256 }, (_, i) => 255 - i);
/**
 * Each table holds its results at the channel's place in the colour: red 16 becomes 239 << 16, or
 * 0xef0000. Blue needs no shift.
 */
const reds = inverted.map((v) => v << 16);
const greens = inverted.map((v) => v << 8);
bench('invert 65,536 pixels', {
  paletteMap: () => bitmap.paletteMap(bitmap, bitmap.rect, new Point(), reds, greens, inverted),
  'a loop over the bytes of a page image'() {
    const { data } = image;
    // The inner loop stops before the fourth byte, so alpha stays as it is.
    for (let i = 0; i < data.length; i += 4) for (let c = i; c < i + 3; c++) data[c] = inverted[data[c]!]!;
  },
});

const fill = [0xff112233, 0xff445566];
let turn = 0;
bench('flood-fill 65,536 pixels', {
  // `??` goes on to `floodFill` because `fillRect` returns nothing. The fill leaves a single
  // colour, so the area around (9, 9) is the whole bitmap.
  floodFill: () => bitmap.fillRect(bitmap.rect, fill[0]!) ?? bitmap.floodFill(9, 9, fill[++turn & 1]!),
  'fill the words of an array': () => new Uint32Array(image.data.buffer).fill(fill[++turn & 1]!),
});

const COPIES = 1000;
const sheet = new BitmapData(128, 128, true, 0xff336699);
const scene = new BitmapData(SIZE, SIZE, true, 0);
const picture = canvas(128, 128);
const part = new Rectangle(32, 32, 32, 32);
const place = new Point();
bench(`copy ${COPIES} pictures of 32 × 32 pixels`, {
  copyPixels() {
    nextFrame();
    ctx.batchStart();
    for (let i = 0; i < COPIES; i++) {
      // 224 is 256 - 32, so each copy fits without clipping. Copy 40 goes to (40, 56), as 280 %
      // 224 is 56.
      place.setTo(i % 224, (i * 7) % 224);
      scene.copyPixels(sheet, part, place, null, null, true);
    }
    ctx.batchStop();
  },
  "the page's canvas"() {
    for (let i = 0; i < COPIES; i++) page.drawImage(picture.canvas, 32, 32, 32, 32, i % 224, (i * 7) % 224, 32, 32);
  },
});
