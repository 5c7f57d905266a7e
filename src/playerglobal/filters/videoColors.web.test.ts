/*
 * Sends rows of raw video pixels through the two conversion filters and compares the colours that
 * arrive in a target bitmap. Every call of `colored` starts its own context and creates its own
 * bitmaps, so the cases don't share pixels.
 */
import assert from 'node:assert/strict';
import { testOnBothVersions } from '../../../tools/testing/gl';
import { startContext } from '../../../tools/testing/renderer';
import { BitmapData } from '../display/BitmapData';
import { ColorTransform } from '../geom/ColorTransform';
import type { BitmapFilter } from './BitmapFilter';
import { YUVToRGBFilter, YUVYToRGBAFilter } from './videoColors';

type Pixel = readonly number[];
/**
 * Draws a frame. `bytes`: brightness, blue difference, red difference and alpha of each pixel. Returns the drawn
 * colours.
 */
function colored(filter: BitmapFilter, bytes: readonly Pixel[]): Pixel[] {
  const ctx = startContext();
  const frame = new BitmapData(bytes.length, 1, true, 0);
  frame.__fromPixels(Uint8Array.from(bytes.flat()), bytes.length, 1);
  const target = new BitmapData(bytes.length, 1, true, 0);
  // This transform would make everything transparent black, so the wanted colours can only appear
  // if the filter's shader ignores it.
  ctx
    .save()
    .setRenderToBitmapData(target)
    .colorTransform(new ColorTransform(0, 0, 0, 0));
  // The setup selects the shader, so it must come before the frame is drawn.
  filter.__setup(ctx, frame);
  ctx.drawImage(frame, false);
  ctx.restore();
  const pixels = target.__getPixels();
  return bytes.map((_, i) => [...pixels.subarray(4 * i, 4 * i + 4)]);
}
function areNear(actual: readonly Pixel[], wanted: readonly Pixel[]): void {
  const far = actual.flat().findIndex((value, i) => Math.abs(value - wanted.flat()[i]!) > 2);
  assert.equal(far, -1, `${JSON.stringify(actual)} is not ${JSON.stringify(wanted)}`);
}

testOnBothVersions('video frames are converted to RGB, without the colour transform of the context', () => {
  // Brightness runs from 16 (black) to 235 (white): 1.164 · (235/255 - 0.0625) is about 1. The
  // alpha values 0 and 9 must have no effect.
  const opaque = [
    [16, 128, 128, 0],
    [235, 128, 128, 9],
    [81, 90, 240, 255],
    [145, 54, 34, 255],
    [41, 240, 110, 255],
  ];
  areNear(colored(new YUVToRGBFilter(), opaque), [
    [0, 0, 0, 255],
    [255, 255, 255, 255],
    [255, 0, 0, 255],
    [0, 255, 0, 255],
    [0, 0, 255, 255],
  ]);
  // Colours are limited to the frame's alpha: white disappears with alpha 0 and becomes 128 in
  // each channel with alpha 128.
  const withAlpha = [
    [235, 128, 128, 0],
    [235, 128, 128, 128],
    [81, 90, 240, 128],
  ];
  areNear(colored(new YUVYToRGBAFilter(), withAlpha), [
    [0, 0, 0, 0],
    [128, 128, 128, 128],
    [128, 0, 0, 128],
  ]);
});
