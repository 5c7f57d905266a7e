// How far objects reach from their origin, at most: what can't be on the canvas is known without a look at what moves inside.

import type { int } from '../../../kernel/asc';
import type { Matrix } from '../../geom/Matrix';
import type { Rectangle } from '../../geom/Rectangle';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

/** It may be anywhere. */
export const ENDLESS = 1 << 29;

/** Along either axis, as all reaches. */
export const reachOf = ({ x, y, width, height }: Rectangle): int =>
  Math.ceil(Math.max(-x, -y, x + width, y + height, 0));
/** Of an object in the space of its parent. */
export function reachInParent(o: DisplayObjectInternal): int {
  const reach = o.__measureReach();
  const matrix = o.__transform?._matrix;
  if (!matrix) return reach;
  const { a, b, c, d, tx, ty } = matrix;
  const own = Math.max(Math.abs(a) + Math.abs(c), Math.abs(b) + Math.abs(d)) * reach;
  return Math.min(Math.ceil(own + Math.max(Math.abs(tx), Math.abs(ty))), ENDLESS);
}
/** Pixels between the canvas and what reaches so far under a matrix; 0: it may be there. What has no extent is nowhere. */
export function distanceTo(canvas: Rectangle, { a, b, c, d, tx, ty }: Matrix, reach: int): int {
  if (!reach) return ENDLESS;
  const x = (Math.abs(a) + Math.abs(c)) * reach;
  const y = (Math.abs(b) + Math.abs(d)) * reach;
  const distance = Math.max(-tx - x, tx - x - canvas.width, -ty - y, ty - y - canvas.height);
  return Math.max(Math.floor(Math.min(distance, ENDLESS)), 0);
}
