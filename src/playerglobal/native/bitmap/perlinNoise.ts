import type { int, uint } from '../../../kernel/asc';
import type { Point } from '../../geom/Point';
import { fillPixels, type SizedPixels } from './bitmapPixels';

const MAX_OCTAVES = 50;
/** The weight of each octave relative to the previous one. */
const PERSISTENCE = 0.6;
const SEEDS = 1_000_000;

/** Returns a pseudo-random value from 0 to 1 for a point of the lattice. It depends only on the arguments. */
function valueAt(x: int, y: int, seedFactor: number): number {
  const value = Math.sin((12.9898 * x + 78.233 * y) * seedFactor) * 43758.5453123;
  return value - Math.floor(value);
}
/** Smoothstep: rises from 0 to 1 and is flat at both ends. */
const smoothstep = (t: number): number => t * t * (3 - 2 * t);

let sums = new Float64Array(256);
/**
 * Adds one row of pixels of an octave, multiplied by `weight`, to `sums`. `x` and `y` are the position of its first
 * pixel in the noise, in pixels.
 */
function addRow(
  width: int,
  x: number,
  y: number,
  cellWidth: number,
  cellHeight: number,
  seedFactor: number,
  weight: number,
): void {
  const row = y / cellHeight;
  const top = Math.floor(row);
  const down = smoothstep(row - top);
  const edgeAt = (column: int): number => {
    const above = valueAt(column, top, seedFactor);
    return above + (valueAt(column, top + 1, seedFactor) - above) * down;
  };
  let cell = Number.NaN;
  let left = 0;
  let right = 0;
  for (let i = 0; i < width; i++) {
    const column = (x + i) / cellWidth;
    const whole = Math.floor(column);
    if (whole !== cell) {
      left = whole === cell + 1 ? right : edgeAt(whole);
      right = edgeAt(whole + 1);
      cell = whole;
    }
    sums[i]! += weight * (left + (right - left) * smoothstep(column - whole));
  }
}

/**
 * Fills the bitmap with Perlin noise: random values on a lattice, interpolated in between. The cells of the lattice are
 * half as large in each octave. Each channel has its own noise, unless `isGray` is true. A base size of 0 counts as one
 * pixel.
 */
export function perlinNoise(
  { pixels, width, height }: SizedPixels,
  baseX: number,
  baseY: number,
  octaves: uint,
  randomSeed: int,
  channels: uint,
  isGray: boolean,
  offsets: readonly (Point | undefined)[] | null,
): void {
  if (sums.length < width) sums = new Float64Array(width);
  fillPixels(pixels, 0xff000000);
  const count = Math.min(Math.max(octaves, 1), MAX_OCTAVES);
  let seed = randomSeed % SEEDS;
  for (let channel = 0; channel < (isGray ? 1 : 3); channel++) {
    if (!isGray && !((channels >> channel) & 1)) continue;
    const seedFactor = Math.sin(seed || -1);
    seed++;
    for (let y = 0; y < height; y++) {
      sums.fill(0, 0, width);
      let [cellWidth, cellHeight, weight, total] = [baseX || 1, baseY || 1, 1, 0];
      for (let octave = 0; octave < count; octave++) {
        const offset = offsets?.[octave];
        const [x, top] = [0.5 + (offset?.x ?? 0), y + 0.5 + (offset?.y ?? 0)];
        addRow(width, x, top, cellWidth, cellHeight, seedFactor, weight);
        total += weight;
        weight *= PERSISTENCE;
        cellWidth /= 2;
        cellHeight /= 2;
      }
      for (let x = 0, at = 4 * y * width + channel; x < width; x++, at += 4) {
        const value = Math.round((sums[x]! / total) * 255);
        pixels[at] = value;
        if (isGray) pixels[at + 1] = pixels[at + 2] = value;
      }
    }
  }
}
