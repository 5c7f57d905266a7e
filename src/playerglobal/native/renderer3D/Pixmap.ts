import type { int } from '../../../kernel/asc';

/** A bitmap, as the GPU device and its textures use it. `BitmapStore` implements this. */
export interface Pixmap {
  readonly _width: int;
  readonly _height: int;
  /** Returns the up-to-date pixels, for reading only. */
  __getPixels(): Uint8Array;
  /** Returns the pixels for writing. They may be stale. */
  __allocPixels(): Uint8Array;
  __fromPixels(pixels: Uint8Array, width: int, height: int, flip: boolean): void;
  __storePixels(pixels: Uint8Array, width: int, height: int, flip: boolean): void;
}

/** Returns the pixels of a bitmap, cropped or padded at the right and bottom to the given size. */
export function fitPixels(bitmap: Pixmap, width: int, height: int): Uint8Array {
  const source = bitmap.__getPixels();
  if (bitmap._width === width && bitmap._height === height) return source;
  const fitted = new Uint8Array(4 * width * height);
  const rowBytes = 4 * Math.min(bitmap._width, width);
  for (let y = 0; y < Math.min(bitmap._height, height); y++) {
    const start = 4 * y * bitmap._width;
    fitted.set(source.subarray(start, start + rowBytes), 4 * y * width);
  }
  return fitted;
}
