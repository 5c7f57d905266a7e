// Marks cached bitmaps in the debug view, with a tint and with squares in two corners.

import type { uint } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import type { BitmapStore } from '../bitmap/BitmapStore';

const SQUARE = 5;
interface Marks {
  readonly tint: ColorTransform;
  readonly corner: uint;
}
/**
 * White under this tint keeps 0.75 × 255 = 191 in red and green, while blue stays at 255, so it
 * turns bfbfff.
 */
export const MARKS_OF_CACHE: Marks = { tint: new ColorTransform(1, 1, 1, 0.25, 0, 0, 255), corner: 0xffff0000 };
export const MARKS_OF_DRAWING: Marks = { tint: new ColorTransform(1, 1, 1, 0.3, 0, 255), corner: 0xffffff00 };

export function addDebugMarkers({ tint, corner }: Marks, bitmap: BitmapStore): void {
  const { _width: width, _height: height } = bitmap;
  bitmap.__paint((ctx) => {
    ctx.setColorTransform(tint).shapes.drawRect(0, 0, width, height);
    ctx.fillRectSeparate(0, 0, SQUARE, SQUARE, corner);
    // The square ends exactly at the lower right edge: in a bitmap 30 pixels wide it covers the
    // columns 25 to 29.
    ctx.fillRectSeparate(width - SQUARE, height - SQUARE, SQUARE, SQUARE, corner);
  });
}
