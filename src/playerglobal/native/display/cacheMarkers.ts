// Marks cached bitmaps in the debug view, with a tint and with squares in two corners.

import type { uint } from '../../../kernel/asc';
import type { BitmapData } from '../../display/BitmapData';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { BitmapKind, bitmaps } from '../renderer/bitmaps';

const SQUARE = 5;
interface Marks {
  readonly tint: ColorTransform;
  readonly corner: uint;
}
export const MARKS_OF_CACHE: Marks = { tint: new ColorTransform(1, 1, 1, 0.25, 0, 0, 255), corner: 0xffff0000 };
export const MARKS_OF_DRAWING: Marks = { tint: new ColorTransform(1, 1, 1, 0.3, 0, 255), corner: 0xffffff00 };
let black: BitmapData | null = null;

export function addDebugMarkers({ tint, corner }: Marks, bitmap: BitmapData): void {
  const { _width: width, _height: height } = bitmap;
  if (!black) {
    black = bitmaps.create(BitmapKind.DISPLAY, 1, 1);
    black.fillRect(black.rect, 0xff000000);
  }
  bitmap.__drawWithQuality(black, new Matrix(width, 0, 0, height), tint);
  bitmap.fillRect(new Rectangle(0, 0, SQUARE, SQUARE), corner);
  bitmap.fillRect(new Rectangle(width - SQUARE, height - SQUARE, SQUARE, SQUARE), corner);
}
