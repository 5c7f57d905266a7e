// Implements `Sprite.startDrag`: one sprite at a time can follow the mouse pointer.

import type { Sprite } from '../../display/Sprite';
import { Point } from '../../geom/Point';
import { Rectangle } from '../../geom/Rectangle';
import { current } from '../now';

let dragged: Sprite | null = null;
let bounds: Rectangle | null = null;
/** True if the sprite's origin is moved to the pointer. False: they keep the distance that they had at the start. */
let isCentred = false;
/** The last position of the pointer, in the coordinates of the sprite's parent. */
const last = new Point();
/**
 * The positions of the pointer and of the sprite at the start of the drag. Each new position of the sprite is computed
 * from them, even if a program has moved the sprite meanwhile.
 */
const pointerStart = new Point();
const spriteStart = new Point();
const pointer = new Point();

export function startDrag(sprite: Sprite, lockCenter: boolean, within: Rectangle | null): void {
  stopDrag();
  if (!sprite.__internal.__parent) return;
  dragged = sprite;
  isCentred = lockCenter;
  bounds = within && normalised(within);
  const { tx, ty } = sprite.__internal.transform._matrix;
  spriteStart.__setTo(tx, ty);
  last.__copyFrom(locate(sprite));
  pointerStart.__copyFrom(last);
  updateDrag(true);
}
export function stopDrag(): void {
  dragged = null;
}

/**
 * Moves the dragged sprite to the pointer, within the bounds of the drag. Does nothing if the pointer hasn't moved
 * since the last call, unless `force` is true.
 */
export function updateDrag(force: boolean): void {
  if (!dragged?.__internal.__parent) {
    stopDrag();
    return;
  }
  const { x, y } = locate(dragged);
  if (!force && x === last.x && y === last.y) return;
  last.__setTo(x, y);
  let left = isCentred ? x : spriteStart.x + (x - pointerStart.x);
  let top = isCentred ? y : spriteStart.y + (y - pointerStart.y);
  if (bounds) {
    left = clamp(left, bounds.x, bounds.x + bounds.width);
    top = clamp(top, bounds.y, bounds.y + bounds.height);
  }
  dragged.__internal.transform.__moveTo(left, top);
}

const clamp = (v: number, min: number, max: number): number => Math.max(min, Math.min(max, v));

/**
 * Returns the position of the pointer in the coordinates of the sprite's parent. The returned point is reused by the
 * next call.
 */
function locate(sprite: Sprite): Point {
  pointer.__identity();
  if (current.stage) pointer.__copyFrom(current.stage.__canvasMouse);
  return sprite.__internal.__parent?.__globalToLocal__world(pointer, pointer) ?? pointer;
}

function normalised({ x, y, width, height }: Rectangle): Rectangle {
  return new Rectangle(Math.min(x, x + width), Math.min(y, y + height), Math.abs(width), Math.abs(height));
}
