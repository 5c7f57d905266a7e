// Queries about the pixels of bitmaps, and reading and writing rectangles of pixels as lists of colours.
import type { int, uint } from '../../../kernel/asc';
import { readPixel, type SizedPixels, writePixel } from './bitmapPixels';

/** A rectangle in pixels. It may reach beyond the bitmap. */
export interface Area {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

/**
 * Calls `visit` with the offset of each pixel in the bitmap and its index within the area. Pixels outside the bitmap
 * are skipped. Stops and returns true as soon as `visit` returns true.
 */
function somePixel({ width, height }: SizedPixels, area: Area, visit: (at: int, index: int) => boolean): boolean {
  const left = Math.max(area.x, 0);
  const right = Math.min(area.x + area.width, width);
  const bottom = Math.min(area.y + area.height, height);
  for (let y = Math.max(area.y, 0); y < bottom; y++) {
    let index = (y - area.y) * area.width + left - area.x;
    for (let x = left; x < right; x++) if (visit(4 * (y * width + x), index++)) return true;
  }
  return false;
}
function forEachPixel(bitmap: SizedPixels, area: Area, visit: (at: int, index: int) => void): void {
  somePixel(bitmap, area, (at, index) => {
    visit(at, index);
    return false;
  });
}

/** Returns the colours row by row, in ARGB and not premultiplied. They are 0 outside the bitmap. */
export function readArea(bitmap: SizedPixels, area: Area): Uint32Array {
  const values = new Uint32Array(area.width * area.height);
  forEachPixel(bitmap, area, (at, index) => {
    values[index] = readPixel(bitmap.pixels, at);
  });
  return values;
}
/**
 * Writes a rectangle of pixels. `next` returns the colour of the next pixel, row by row. It is called for pixels
 * outside the bitmap, too, but they are skipped.
 */
export function writeArea({ pixels, width, height }: SizedPixels, area: Area, next: () => uint): void {
  for (let y = area.y; y < area.y + area.height; y++)
    for (let x = area.x; x < area.x + area.width; x++) {
      const value = next();
      if (x >= 0 && x < width && y >= 0 && y < height) writePixel(pixels, 4 * (y * width + x), value);
    }
}

export const hasAlpha = (bitmap: SizedPixels, area: Area, threshold: uint): boolean =>
  somePixel(bitmap, area, (at) => bitmap.pixels[at + 3]! >= threshold);

/**
 * Returns true if there is a point at which the alpha of both bitmaps reaches their thresholds. `x`, `y`: the position
 * of the second bitmap in the first.
 */
export function overlap(
  first: SizedPixels,
  threshold: uint,
  second: SizedPixels,
  x: int,
  y: int,
  secondThreshold: uint,
): boolean {
  return somePixel(
    first,
    { x, y, width: second.width, height: second.height },
    (at, index) => first.pixels[at + 3]! >= threshold && second.pixels[4 * index + 3]! >= secondThreshold,
  );
}

/**
 * Returns the bounds of all pixels that have the given colour after masking, or, if `findColor` is false, of all pixels
 * that don't have it.
 */
export function colorBounds(bitmap: SizedPixels, mask: uint, color: uint, findColor: boolean): Area {
  const { pixels, width, height } = bitmap;
  let left = width;
  let top = height;
  let right = -1;
  let bottom = -1;
  somePixel(bitmap, { x: 0, y: 0, width, height }, (at, index) => {
    if (((readPixel(pixels, at) & mask) >>> 0 === color) !== findColor) return false;
    const x = index % width;
    const y = (index - x) / width;
    left = Math.min(left, x);
    top = Math.min(top, y);
    right = Math.max(right, x);
    bottom = y;
    return left === 0 && top === 0 && right === width - 1 && bottom === height - 1;
  });
  return right < 0
    ? { x: 0, y: 0, width: 0, height: 0 }
    : { x: left, y: top, width: right - left + 1, height: bottom - top + 1 };
}

/** Returns how often each value occurs in the red, green, blue and alpha channels. */
export function countValues(bitmap: SizedPixels, area: Area): number[][] {
  const counts = Array.from({ length: 4 }, () => new Uint32Array(256));
  const [red, green, blue, alpha] = counts as [Uint32Array, Uint32Array, Uint32Array, Uint32Array];
  const add = (list: Uint32Array, value: int) => {
    list[value] = list[value]! + 1;
  };
  forEachPixel(bitmap, area, (at) => {
    const pixel = readPixel(bitmap.pixels, at);
    add(red, (pixel >>> 16) & 255);
    add(green, (pixel >>> 8) & 255);
    add(blue, pixel & 255);
    add(alpha, pixel >>> 24);
  });
  return counts.map((list) => Array.from(list));
}

/**
 * Writes the difference between two bitmaps to `result`, pixel by pixel. Where only alpha differs, the result is white.
 * Returns false if all pixels are equal.
 */
export function difference(first: SizedPixels, second: SizedPixels, result: SizedPixels): boolean {
  let differs = false;
  for (let at = 0; at < first.pixels.length; at += 4) {
    const a = readPixel(first.pixels, at);
    const b = readPixel(second.pixels, at);
    if (a === b) continue;
    differs = true;
    const byte = (shift: int) => (((a >>> shift) - (b >>> shift)) & 255) << shift;
    const color = byte(16) | byte(8) | byte(0);
    writePixel(result.pixels, at, color ? (0xff000000 | color) >>> 0 : (byte(24) | 0xffffff) >>> 0);
  }
  return differs;
}
