import type { int, uint } from '../../../kernel/asc';
import { IOError } from '../../errors/errors';
import { ByteArray } from '../../utils/ByteArray';
import { BitmapFormat } from '../format/swf/data/consts/enumerations';
import type { TagDefineBitsLossless } from '../format/swf/tags/TagDefineBitsLossless';

/** Rounds up the length of a row to a multiple of 4 bytes, because rows start at 32-bit boundaries. */
const toWord = (size: int): int => (size + 3) & ~3;
const FIVE_BITS = 31;
const widen = (bits: int): int => Math.trunc(((bits & FIVE_BITS) * 255) / FIVE_BITS);
const OPAQUE = 255;
/**
 * How many pixels may be missing in the data. If there are more, the stored size must be wrong, and unpacking could
 * take gigabytes.
 */
const MOST_MISSING = 4096 * 4096;

/**
 * Returns the red, green, blue and alpha bytes of all pixels, with premultiplied colours. Missing data is read as 0.
 */
export function unpackPixels(tag: TagDefineBitsLossless): Uint8Array {
  const { bitmapWidth: width, bitmapHeight: height, zlibBitmapData } = tag;
  const packed = new ByteArray();
  packed.writeBytes(zlibBitmapData);
  packed.uncompress('zlib', 4 * width * height);
  const data = packed.__bytes;
  if (width * height > data.length + MOST_MISSING) throw new IOError('The size of a picture is damaged.');
  const read = (at: int): uint => data[at] ?? 0;
  const withAlpha = tag.level > 1;
  // Writing one number per pixel is faster than four bytes, and pictures can have millions of pixels.
  const pixels = new Uint32Array(width * height);
  const eachRow = (start: int, rowSize: int, unpack: (from: int, to: int) => void): void => {
    for (let y = 0; y < height; y++) unpack(start + y * rowSize, y * width);
  };
  if (tag.bitmapFormat === BitmapFormat.BIT_8) {
    const entry = withAlpha ? 4 : 3;
    const count = tag.bitmapColorTableSize + 1;
    const colors = new Uint32Array(256);
    for (let i = 0, at = 0; i < count; i++, at += entry)
      colors[i] = toPixel(read(at), read(at + 1), read(at + 2), withAlpha ? read(at + 3) : OPAQUE);
    eachRow(entry * count, toWord(width), (from, to) => {
      for (let x = 0; x < width; x++) pixels[to + x] = colors[read(from + x)]!;
    });
  } else if (tag.bitmapFormat === BitmapFormat.BIT_15)
    eachRow(0, toWord(2 * width), (from, to) => {
      for (let x = 0; x < width; x++) {
        const bits = (read(from + 2 * x) << 8) | read(from + 2 * x + 1);
        pixels[to + x] = toPixel(widen(bits >> 10), widen(bits >> 5), widen(bits), OPAQUE);
      }
    });
  else {
    // The film stores alpha, red, green and blue. The bytes are copied in this order, then alpha is moved to the end.
    new Uint8Array(pixels.buffer).set(data.subarray(0, 4 * pixels.length));
    const alpha = withAlpha ? 0 : OPAQUE << 24;
    for (let i = 0; i < pixels.length; i++) {
      const color = pixels[i]!;
      pixels[i] = (color >>> 8) | (color << 24) | alpha;
    }
  }
  return new Uint8Array(pixels.buffer);
}
const toPixel = (red: int, green: int, blue: int, alpha: int): int => red | (green << 8) | (blue << 16) | (alpha << 24);
