// The one sprite that follows the pointer.

import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import { current } from '../native/now';
import type { Sprite } from './Sprite';

let dragged: Sprite | null = null;
let bounds: Rectangle | null = null;
/** The sprite's own origin goes to the pointer. */
let isCentred = false;
/** The pointer at the last update, in the parent's space. */
const last = new Point();
/** How far the pointer went beyond the bounds and hasn't come back. */
const beyond = new Point();
const pointer = new Point();

export function startDrag(sprite: Sprite, lockCenter: boolean, within: Rectangle | null): void {
  stopDrag();
  if (!sprite.__internal.__parent) return;
  dragged = sprite;
  isCentred = lockCenter;
  bounds = within && normalised(within);
  beyond.__identity();
  last.__copyFrom(locate(sprite));
  updateDrag(true);
}
export function stopDrag(): void {
  dragged = null;
}

/** Called after each move of the pointer, and with `force` also when it rests. */
export function updateDrag(force: boolean): void {
  if (!dragged?.__internal.__parent) {
    stopDrag();
    return;
  }
  const { x, y } = locate(dragged);
  const dx = x - last.x;
  const dy = y - last.y;
  if (!force && !dx && !dy) return;
  last.__setTo(x, y);
  const { _matrix } = dragged.__internal.transform;
  const left = isCentred ? x : _matrix.tx + beyond.x + dx;
  const top = isCentred ? y : _matrix.ty + beyond.y + dy;
  _matrix.tx = bounds ? keepWithin('x', left, bounds.x, bounds.x + bounds.width) : left;
  _matrix.ty = bounds ? keepWithin('y', top, bounds.y, bounds.y + bounds.height) : top;
  dragged.__internal.__moved(0);
}

/** The sprite leaves an edge where the pointer comes back over it. */
function keepWithin(axis: 'x' | 'y', wanted: number, min: number, max: number): number {
  const place = Math.max(min, Math.min(max, wanted));
  beyond[axis] = wanted - place;
  return place;
}

/** The pointer in the parent's space; valid until the next call. */
function locate(sprite: Sprite): Point {
  pointer.__identity();
  if (current.stage) pointer.__copyFrom(current.stage.__canvasMouse);
  return sprite.__internal.__parent?.__globalToLocal__world(pointer, pointer) ?? pointer;
}

function normalised({ x, y, width, height }: Rectangle): Rectangle {
  return new Rectangle(Math.min(x, x + width), Math.min(y, y + height), Math.abs(width), Math.abs(height));
}
