import { BitmapStore } from '../../../src/playerglobal/native/bitmap/BitmapStore';

/** The bitmaps into which drawings were rasterised. Node has no canvas, so they stay empty. */
export const rasterised = new Set<BitmapStore>();

BitmapStore.prototype.__fromGraphics = function () {
  rasterised.add(this);
  return this.__replaced();
};
BitmapStore.prototype.__fromGraphicsInPieces = function* () {
  yield;
  rasterised.add(this);
};
