// The pixel format of bitmaps: bytes in the order R, G, B, A, with colours premultiplied by alpha. Functions take and
// return ARGB values that aren't premultiplied.
import type { int, uint } from '../../../kernel/asc';

export type Pixels = Uint8Array;

/** Pixels with their size. */
export interface SizedPixels {
  readonly pixels: Pixels;
  readonly width: int;
  readonly height: int;
}

const premultiply = (color: int, alpha: int): int => ((color * alpha) / 255) | 0;
/** Returns the original value of a colour channel that was stored multiplied by alpha. Returns 0 if alpha is 0. */
export const unpremultiply = (stored: int, alpha: int): int =>
  alpha === 255 ? stored : alpha ? ((stored * 255) / alpha) & 255 : 0;

export function readPixel(pixels: Pixels, at: int): uint {
  const alpha = pixels[at + 3]!;
  const red = unpremultiply(pixels[at]!, alpha);
  const green = unpremultiply(pixels[at + 1]!, alpha);
  const blue = unpremultiply(pixels[at + 2]!, alpha);
  return ((alpha << 24) | (red << 16) | (green << 8) | blue) >>> 0;
}
export function writePixel(pixels: Pixels, at: int, argb: uint): void {
  writeColor(pixels, at, argb, argb >>> 24);
}
/** Writes a pixel whose alpha is given separately. The alpha of `rgb` is ignored. */
export function writeColor(pixels: Pixels, at: int, rgb: uint, alpha: int): void {
  pixels[at] = premultiply((rgb >>> 16) & 255, alpha);
  pixels[at + 1] = premultiply((rgb >>> 8) & 255, alpha);
  pixels[at + 2] = premultiply(rgb & 255, alpha);
  pixels[at + 3] = alpha;
}
export function copyPixel(from: Pixels, at: int, to: Pixels, target: int): void {
  to[target] = from[at]!;
  to[target + 1] = from[at + 1]!;
  to[target + 2] = from[at + 2]!;
  to[target + 3] = from[at + 3]!;
}
/** Gives all pixels one colour. Rounds its premultiplied channels to the nearest integer, as the GPU does. */
export function fillPixels(pixels: Pixels, argb: uint): void {
  const alpha = argb >>> 24;
  for (let i = 0; i < 3; i++) pixels[i] = Math.round((((argb >>> (16 - 8 * i)) & 255) * alpha) / 255);
  pixels[3] = alpha;
  for (let filled = 4; filled < pixels.length; filled *= 2) pixels.copyWithin(filled, 0, filled);
}

/**
 * Copies the part of `from` that fits. The rest of the target becomes transparent. `flip`: turns the picture upside
 * down.
 */
export function copyRows(to: SizedPixels, from: SizedPixels, flip = false): void {
  if (!flip && to.width === from.width && to.height <= from.height) {
    if (to.pixels !== from.pixels) to.pixels.set(from.pixels.subarray(0, to.pixels.length));
    return;
  }
  const source = from.pixels === to.pixels ? from.pixels.slice() : from.pixels;
  const rowBytes = 4 * Math.min(to.width, from.width);
  to.pixels.fill(0);
  for (let y = 0; y < Math.min(to.height, from.height); y++) {
    const start = 4 * from.width * (flip ? from.height - 1 - y : y);
    to.pixels.set(source.subarray(start, start + rowBytes), 4 * to.width * y);
  }
}
