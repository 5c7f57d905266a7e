// Operations on the pixels of bitmaps that run on the CPU. Results needn't be masked before they are written, because
// byte arrays keep only the lowest eight bits.
import { type int, toNumber, type uint } from '../../../kernel/asc';
import { Random } from '../utils/Random';
import { copyPixel, type Pixels, readPixel, type SizedPixels, unpremultiply, writePixel } from './bitmapPixels';
import type { Region } from './bitmapRegions';

export const Channel = { RED: 1, GREEN: 2, BLUE: 4, ALPHA: 8 } as const;
const ALPHA = 3;
/** Returns the offset of a channel's byte within a pixel. `channel`: 1, 2, 4 or 8 for red, green, blue or alpha. */
const byteOf = (channel: uint): int => Math.max([1, 2, 4, 8].indexOf(channel), 0);

/**
 * Calls `visit` with the byte offset of each pixel in the source and in the target. If both are the same bitmap, it is
 * copied first, so that no pixel is read after it was changed.
 */
function forEachPixel(
  region: Region,
  to: SizedPixels,
  from: SizedPixels,
  visit: (source: Pixels, at: int, target: Pixels, to: int) => void,
): void {
  const { x, y, width, height, dx, dy } = region;
  const target = to.pixels;
  const source = from.pixels === target && (dx || dy) ? target.slice() : from.pixels;
  for (let row = y; row < y + height; row++) {
    let at = 4 * (row * from.width + x);
    let place = 4 * ((row + dy) * to.width + x + dx);
    for (let i = 0; i < width; i++, at += 4, place += 4) visit(source, at, target, place);
  }
}

export function copyChannel(
  to: SizedPixels,
  from: SizedPixels,
  region: Region,
  sourceChannel: uint,
  targetChannel: uint,
): void {
  const read = byteOf(sourceChannel);
  const write = byteOf(targetChannel);
  forEachPixel(region, to, from, (source, at, target, place) => {
    const stored = source[at + read]!;
    const sourceAlpha = source[at + ALPHA]!;
    const value = read === ALPHA ? stored : sourceAlpha ? (stored * 255) / sourceAlpha : 0;
    const alpha = target[place + ALPHA]!;
    if (write === ALPHA) {
      for (let i = place; i < place + ALPHA; i++) target[i] = (unpremultiply(target[i]!, alpha) * value) / 255;
      target[place + ALPHA] = value;
    } else target[place + write] = (value * alpha) / 255;
  });
}

/**
 * Mixes each channel of the source into the target. A multiplier of 0 keeps the target's value, 256 replaces it with
 * the source's. Results above 255 wrap around.
 */
export function merge(
  to: SizedPixels,
  from: SizedPixels,
  region: Region,
  [red, green, blue, alpha]: readonly [uint, uint, uint, uint],
): void {
  forEachPixel(region, to, from, (source, at, target, place) => {
    const sourceAlpha = source[at + ALPHA]!;
    const targetAlpha = target[place + ALPHA]!;
    const mixedAlpha = mix(sourceAlpha, targetAlpha, alpha);
    for (let i = 0; i < ALPHA; i++) {
      const before = unpremultiply(target[place + i]!, targetAlpha);
      const share = i === 0 ? red : i === 1 ? green : blue;
      const mixed = mix(unpremultiply(source[at + i]!, sourceAlpha), before, share);
      target[place + i] = (Math.trunc(mixed) * mixedAlpha) / 255;
    }
    target[place + ALPHA] = mixedAlpha;
  });
}
const mix = (source: int, target: int, share: uint): number => (source * share + target * (256 - share)) / 256;

export type Palette = ArrayLike<unknown> | null;
const SHIFTS = [16, 8, 0, 24];
/**
 * Looks up each channel's value in the palette for that channel, and adds the four resulting colours byte by byte. A
 * channel without a palette keeps its value.
 */
export function paletteMap(to: SizedPixels, from: SizedPixels, region: Region, palettes: readonly Palette[]): void {
  const [red, green, blue, alpha] = SHIFTS.map((shift, i) => {
    const palette = palettes[i];
    return Int32Array.from({ length: 256 }, (_, value) => (palette ? toNumber(palette[value]) : value << shift));
  }) as [Int32Array, Int32Array, Int32Array, Int32Array];
  forEachPixel(region, to, from, (source, at, target, place) => {
    const pixel = readPixel(source, at);
    const r = red[(pixel >>> 16) & 255]!;
    const g = green[(pixel >>> 8) & 255]!;
    const b = blue[pixel & 255]!;
    const a = alpha[pixel >>> 24]!;
    const color = (addBytes(r >>> 8, g >>> 8, b >>> 8, a >>> 8) << 8) | addBytes(r, g, b, a);
    writePixel(target, place, color >>> 0);
  });
}
const EVERY_OTHER_BYTE = 0xff00ff;
const addBytes = (r: uint, g: uint, b: uint, a: uint): uint =>
  ((r & EVERY_OTHER_BYTE) + (g & EVERY_OTHER_BYTE) + (b & EVERY_OTHER_BYTE) + (a & EVERY_OTHER_BYTE)) &
  EVERY_OTHER_BYTE;

type Comparison = (value: uint, reference: uint) => boolean;
export const comparisons: ReadonlyMap<string, Comparison> = new Map([
  ['!=', (value, reference) => value !== reference],
  ['==', (value, reference) => value === reference],
  ['<', (value, reference) => value < reference],
  ['<=', (value, reference) => value <= reference],
  ['>', (value, reference) => value > reference],
  ['>=', (value, reference) => value >= reference],
] as [string, Comparison][]);
/**
 * Gives `color` to the pixels whose masked value passes the comparison with `limit`. If `copySource` is true, copies
 * the other pixels from the source. Returns the number of pixels that were written.
 */
export function applyThreshold(
  to: SizedPixels,
  from: SizedPixels,
  region: Region,
  passes: Comparison,
  limit: uint,
  color: uint,
  mask: uint,
  copySource: boolean,
): uint {
  const reference = (limit & mask) >>> 0;
  let written = 0;
  forEachPixel(region, to, from, (source, at, target, place) => {
    const passed = passes((readPixel(source, at) & mask) >>> 0, reference);
    if (passed) writePixel(target, place, color);
    else if (copySource) copyPixel(source, at, target, place);
    else return;
    written++;
  });
  return written;
}

/**
 * Copies randomly chosen pixels, or fills them with `color` if there is no source. Returns the seed for the next call.
 */
export function dissolve(
  to: SizedPixels,
  from: SizedPixels | null,
  { x, y, width, height, dx, dy }: Region,
  seed: int,
  count: int,
  color: uint,
): int {
  Random.seed(seed);
  for (let i = 0; i < count; i++) {
    const column = x + (Random.short() % width);
    const row = y + (Random.short() % height);
    const place = 4 * ((row + dy) * to.width + column + dx);
    if (from) copyPixel(from.pixels, 4 * (row * from.width + column), to.pixels, place);
    else writePixel(to.pixels, place, color);
  }
  return Random.short();
}

/**
 * Fills the connected area of equal colour around a pixel. `place`: the index of the pixel. Returns false if it already
 * has the new colour.
 */
export function floodFill({ pixels, width }: SizedPixels, place: int, color: uint): boolean {
  const words = new Uint32Array(pixels.buffer);
  const old = words[place]!;
  writePixel(pixels, 4 * place, color);
  const filling = words[place]!;
  words[place] = old;
  const wasClear = old >>> 24 === 0; // transparent pixels count as equal, even if their colours differ
  if (filling === old || (wasClear && color >>> 24 === 0)) return false;
  const matches = (at: int) => words[at] === old || (wasClear && words[at]! >>> 24 === 0);

  const seeds = [place];
  for (let seed = seeds.pop(); seed !== undefined; seed = seeds.pop()) {
    if (!matches(seed)) continue;
    const row = seed - (seed % width);
    let left = seed;
    let right = seed + 1;
    while (left > row && matches(left - 1)) left--;
    while (right < row + width && matches(right)) right++;
    words.fill(filling, left, right);
    for (const shift of [width, -width]) {
      if (row + shift < 0 || row + shift >= words.length) continue;
      for (let i = left + shift; i < right + shift; i++)
        if (matches(i) && (i === right + shift - 1 || !matches(i + 1))) seeds.push(i);
    }
  }
  return true;
}
