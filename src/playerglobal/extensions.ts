// What games use of the engine beyond the public API, for speed and for saved games. A replacement of the
// engine must provide this file and `flash.ts`. Games also import `asc.ts` and `storage.ts` of the kernel, which don't
// belong to the engine.
import { EARLY } from '../kernel/storage';
import type { BitmapData } from './display/BitmapData';
import type { DisplayObject } from './display/DisplayObject';
import type { Shape } from './display/Shape';
import type { ColorTransform } from './geom/ColorTransform';
import { Point } from './geom/Point';
import type { SizedPixels } from './native/bitmap/bitmapPixels';
import type { DisplayObjectInternal } from './native/display/DisplayObjectInternal';
import type { WebGLContext2D } from './native/renderer/WebGLContext2D';
import { SharedObject } from './net/SharedObject';

export { giveUpEarly as discardPrepared } from './native/display/RasterHolder';
export { prepareFrame } from './native/symbols/prepareFrame';

/**
 * Returns the position of an object in the coordinates of an ancestor. Unlike `localToGlobal`, this doesn't depend on where
 * the ancestor is on the screen, not even by rounding.
 */
export function positionIn(ancestor: DisplayObject, object: DisplayObject): Point {
  const position = new Point();
  for (let o: DisplayObjectInternal | null = object.__internal; o && o !== ancestor.__internal; o = o.__parentInternal)
    o.__transform?.__getMatrix().__transformPointInPlace(position);
  return position;
}
/** Tells that an object is a large area that scrolls through the view, so that its drawings are rasterised whole. */
export const markScrolling = (object: DisplayObject): void => {
  object.__internal.__scrolls = true;
};
/**
 * Rasterises a film's shape in advance, for all its instances, and never releases the raster. `scale`: the largest
 * scale at which they are shown.
 */
export const rasteriseForGood = (shape: Shape, scale: number): void => shape.graphics.__drawForGood(scale);
/** Frees the raster of a shape that won't be drawn for a while. */
export const releaseRaster = (shape: Shape): void => shape.graphics.__holder.release();

/** Returns the pixels of a bitmap for reading: 4 bytes each, red, green, blue, alpha, with premultiplied colours. */
export const readPixels = (bitmap: BitmapData): SizedPixels => bitmap.__sizedPixels();
/** Like `readPixels`, but for writing. Call `endChange` after the last change. */
export const changePixels = (bitmap: BitmapData): SizedPixels => bitmap.__modify();
export const endChange = (bitmap: BitmapData): void => bitmap.__endModifyPixels();
/** Starts to read the pixels back from the GPU, so that a later `readPixels` needn't wait for them. */
export const fetchPixels = (bitmap: BitmapData): void => void bitmap.__fetchPixels();

// The arguments of `drawPicture`. Stored here, because a closure for each of hundreds of calls a frame would be slow.
let canvas: BitmapData;
let picture: BitmapData;
let left = 0;
let top = 0;
let color: ColorTransform | null = null;
const draw = (ctx: WebGLContext2D): void => {
  ctx.clipRectSeparate(0, 0, canvas._width, canvas._height).setTransform(1, 0, 0, 1, left, top);
  if (color) ctx.colorTransform(color);
  ctx.drawImage(picture, false);
};
/** Draws a picture into a bitmap at the pixel (x, y), like `BitmapData.draw`, but without allocating any objects. */
export function drawPicture(
  target: BitmapData,
  source: BitmapData,
  x: number,
  y: number,
  colorTransform: ColorTransform | null = null,
): void {
  canvas = target;
  picture = source;
  left = x;
  top = y;
  color = colorTransform;
  target.__paint(draw);
}

/** Returns true if the stored data can't be read, or if `markDamaged` was called. */
export const isDamaged = (object: SharedObject): boolean => object.__isDamaged;
/** Makes the next save copy the stored data to another key before it overwrites them. */
export const markDamaged = (object: SharedObject): void => {
  object.__isDamaged = true;
};
/**
 * Returns what the game had saved under the same name before the device restored the stored data and replaced it (see
 * `RESTORED`). It has no data if nothing was replaced. `clear` removes it.
 */
export const loadReplaced = (object: SharedObject): SharedObject => SharedObject.__load(`${object.__keyName}${EARLY}`);
/** Calls `listener` each time that another tab has saved or removed the stored data. */
export const listenToOtherTabs = (object: SharedObject, listener: () => void): void =>
  addEventListener('storage', ({ key }) => {
    if (key === object.__keyName) listener();
  });
