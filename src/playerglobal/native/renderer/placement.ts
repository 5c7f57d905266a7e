// Computes where the next picture is drawn. The returned objects are reused, so that drawing allocates no memory.

import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import type { DrawingState } from './DrawingState';

export const NO_CLIP = new Rectangle();
const area = new Rectangle();
const quad = new Matrix();

/** Returns the area of the bitmap to draw, in bitmap pixels: the region, limited to the bitmap, or the whole bitmap. */
export function areaOf({ _width: width, _height: height }: BitmapStore, region: Rectangle | null): Rectangle {
  if (!region) return area.__setTo(0, 0, width, height);
  const x = Math.max(0, Math.min(region.x, width));
  const y = Math.max(0, Math.min(region.y, height));
  const right = Math.max(x, Math.min(region.x + region.width, width));
  const bottom = Math.max(y, Math.min(region.y + region.height, height));
  return area.__setTo(x, y, right - x, bottom - y);
}
/**
 * Returns the clip rectangle for a picture of this size, or `NO_CLIP` if it has no effect, so that the picture can
 * share a batch with unclipped ones.
 */
export function clipOf({ __clipRect: clip, __matrix: m }: DrawingState, { width, height }: Rectangle): Rectangle {
  if (clip.isEmpty()) return NO_CLIP;
  if (m.a !== 1 || m.b !== 0 || m.c !== 0 || m.d !== 1) return clip;
  const x = Math.max(m.tx, 0);
  const y = Math.max(m.ty, 0);
  // These edges aren't limited to the size of the target, because a picture that extends beyond it must stay clipped:
  // the target's texture may be larger, and filters would read what is drawn there.
  const right = m.tx + width;
  const bottom = m.ty + height;
  const isWhole = clip.x === x && clip.y === y && clip.width === right - x && clip.height === bottom - y;
  return isWhole ? NO_CLIP : clip;
}
/**
 * Returns the matrix that maps the unit square to pixels of the target. `width`, `height`: the size of the picture, in
 * the units of the current matrix.
 */
export const quadOf = ({ __matrix: { a, b, c, d, tx, ty } }: DrawingState, width: number, height: number): Matrix =>
  quad.__setTo(a * width, b * width, c * height, d * height, tx, ty);
