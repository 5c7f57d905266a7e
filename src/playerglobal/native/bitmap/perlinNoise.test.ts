/*
 * Checks `BitmapData.perlinNoise` on a small opaque bitmap, partly against a slow second
 * calculation and partly against its own output. `noise` draws each picture with fixed cells of 10
 * by 7 pixels, and `valueAt` works out one pixel without the row sums of the real implementation.
 * The remaining tests compare two calls whose arguments must lead to equal channels, rows or
 * pictures.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { BitmapData } from '../../display/BitmapData';
import { Point } from '../../geom/Point';

const W = 40;
const H = 12;
function noise(seed: number, octaves = 1, channels = 7, isGray = false, offsets: Point[] | null = null): Uint8Array {
  const bitmap = new BitmapData(W, H, true, 0);
  bitmap.perlinNoise(10, 7, octaves, seed, false, true, channels, isGray, offsets);
  return bitmap.__getPixels();
}
const channel = (pixels: Uint8Array, index: number) => pixels.filter((_, i) => i % 4 === index);

/** Computes the value of a single pixel from the four corners of its lattice cell. */
function valueAt(x: number, y: number, seed: number, octaves: number): number {
  const fract = (v: number) => v - Math.floor(v);
  const corner = (cx: number, cy: number) =>
    fract(Math.sin((12.9898 * cx + 78.233 * cy) * Math.sin(seed)) * 43758.5453123);
  const mix = (a: number, b: number, t: number) => a + (b - a) * t;
  let [sum, total] = [0, 0];
  for (let i = 0; i < octaves; i++) {
    // Samples lie at pixel centres, and cells halve in each octave. For x = 0, u is 0.5 / 10 =
    // 0.05 in the first octave and 0.5 / 5 = 0.1 in the second.
    const [u, v] = [(x + 0.5) / (10 / 2 ** i), (y + 0.5) / (7 / 2 ** i)];
    const [cx, cy, fx, fy] = [Math.floor(u), Math.floor(v), fract(u), fract(v)];
    const [wx, wy] = [fx * fx * (3 - 2 * fx), fy * fy * (3 - 2 * fy)];
    const [top, bottom] = [
      mix(corner(cx, cy), corner(cx + 1, cy), wx),
      mix(corner(cx, cy + 1), corner(cx + 1, cy + 1), wx),
    ];
    sum += 0.6 ** i * mix(top, bottom, wy);
    total += 0.6 ** i;
  }
  // Dividing by the sum of the weights keeps the result within 0 to 255. For three octaves the sum
  // is 1 + 0.6 + 0.36 = 1.96.
  return (sum / total) * 255;
}

test('each channel has smooth noise of its own, which depends only on the seed', () => {
  for (const octaves of [1, 3]) {
    const pixels = noise(5, octaves);
    for (let i = 0; i < W * H; i++)
      for (let c = 0; c < 3; c++) {
        // The seed grows by one for each channel drawn, so red, green and blue use 5, 6 and 7.
        const wanted = valueAt(i % W, Math.floor(i / W), 5 + c, octaves);
        // Rounding to a whole byte shifts a value by up to 0.5. The rest allows for floating-point
        // error.
        assert.ok(Math.abs(pixels[4 * i + c]! - wanted) < 0.51);
      }
    assert.ok(channel(pixels, 3).every((alpha) => alpha === 255));
    assert.deepEqual(noise(5, octaves), pixels);
  }
  // Octaves beyond 50 are ignored.
  assert.deepEqual(noise(5, 70), noise(5, 50));
  // Only red is drawn here, because the next channel would differ: it would get seed 1 after 0,
  // but 0 after -1.
  assert.deepEqual(noise(0, 1, 1), noise(-1, 1, 1), 'a seed of 0, which would give a flat picture, is replaced by -1');
  // Seeds repeat after a million: 1000005 % 1000000 is 5.
  assert.deepEqual(noise(1000005), noise(5));
});

test('gray noise is the same in all channels, and channels that are not selected stay 0', () => {
  const all = noise(5);
  // Mask 8 selects none of the three colours, yet gray noise is still drawn, because it ignores
  // the mask.
  const gray = noise(5, 1, 8, true);
  for (const c of [0, 1, 2]) assert.deepEqual(channel(gray, c), channel(all, 0));
  // Mask 6 is binary 110, green and blue. The skipped red doesn't use up a seed, so green gets
  // seed 5, as red does in `all`.
  const last = noise(5, 1, 6);
  assert.deepEqual([channel(last, 1), channel(last, 2)], [channel(all, 0), channel(all, 1)]);
  assert.ok(channel(last, 0).every((red) => red === 0));
});

test('each offset moves the pattern of one octave', () => {
  const rowOf = (pixels: Uint8Array, y: number, from: number, to: number) =>
    pixels.subarray(4 * (y * W + from), 4 * (y * W + to));
  const moved = noise(5, 1, 7, true, [new Point(3, 2), new Point(9, 9)]);
  const still = noise(5, 1, 7, true);
  // With an offset of (3, 2), pixel (0, 0) shows what was at (3, 2). The last three columns and
  // two rows have no counterpart to compare.
  for (let y = 0; y < H - 2; y++) assert.deepEqual(rowOf(moved, y, 0, W - 3), rowOf(still, y + 2, 3, W));
  // An octave without a point in the list isn't moved.
  assert.deepEqual(noise(5, 2, 7, true, [new Point()]), noise(5, 2, 7, true));
});
