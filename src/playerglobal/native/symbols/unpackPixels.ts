import type { int, uint } from '../../../kernel/asc';
import { ByteArray } from '../../utils/ByteArray';
import { BitmapFormat } from '../format/swf/data/consts/enumerations';
import type { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';

/** Rows begin at whole words. */
const toWord = (size: int): int => (size + 3) & ~3;
const FIVE_BITS = 31;

/** Red, green, blue and alpha of each pixel, colours premultiplied. Data that ends too early reads as 0. */
export function unpackPixels(tag: TagDefineBitsLossless): Uint8Array {
  const { bitmapWidth: width, bitmapHeight: height, zlibBitmapData } = tag;
  const packed = new ByteArray();
  packed.writeBytes(zlibBitmapData);
  packed.uncompress('zlib', 4 * width * height);
  const data = packed.__bytes;
  const withAlpha = tag.level > 1;
  const pixels = new Uint8Array(4 * width * height);
  if (tag.bitmapFormat === BitmapFormat.BIT_8) {
    const entry = withAlpha ? 4 : 3;
    const table = entry * (tag.bitmapColorTableSize + 1);
    eachPixel(width, height, table, toWord(width), 1, (from, to) => {
      const color = entry * (data[from] as uint);
      if (color >= table) return;
      copy(pixels, to, data, color);
      pixels[to + 3] = withAlpha ? (data[color + 3] as uint) : 255;
    });
  } else if (tag.bitmapFormat === BitmapFormat.BIT_15)
    eachPixel(width, height, 0, toWord(2 * width), 2, (from, to) => {
      const bits = ((data[from] as uint) << 8) | (data[from + 1] as uint);
      for (let i = 0; i < 3; i++) pixels[to + i] = (((bits >> (10 - 5 * i)) & FIVE_BITS) * 255) / FIVE_BITS;
      pixels[to + 3] = 255;
    });
  else
    eachPixel(width, height, 0, 4 * width, 4, (from, to) => {
      copy(pixels, to, data, from + 1);
      pixels[to + 3] = withAlpha ? (data[from] as uint) : 255;
    });
  return pixels;
}
function eachPixel(
  width: int,
  height: int,
  start: int,
  rowSize: int,
  pixelSize: int,
  write: (from: int, to: int) => void,
): void {
  for (let y = 0, to = 0; y < height; y++)
    for (let x = 0; x < width; x++, to += 4) write(start + y * rowSize + x * pixelSize, to);
}
function copy(to: Uint8Array, at: int, from: Uint8Array, start: int): void {
  for (let i = 0; i < 3; i++) to[at + i] = from[start + i] as uint;
}
