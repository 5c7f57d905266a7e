// Objects in motion are drawn with smoothing, so that they don't tremble between whole pixels. An object is in motion from
// the second frame in a row before which it has moved.

import { Dirty } from './changes';
import type { DisplayObjectInternal, Writable } from './DisplayObjectInternal';

type MovingObject = Writable<'__isInMotion'>;

/** The objects that have moved since the last frame, and those that had moved before it. */
let moved = new Set<MovingObject>();
let movedBefore = new Set<MovingObject>();

/** Called when the matrix of an object changes. */
export function noteMotion(o: DisplayObjectInternal): void {
  moved.add(o);
}
/** Finds out which objects are in motion. Called before each predraw. */
export function updateMotion(): void {
  for (const o of moved) if (!o.__isInMotion && movedBefore.has(o)) o.__isInMotion = true;
  for (const o of movedBefore) {
    if (!o.__isInMotion || moved.has(o)) continue;
    o.__isInMotion = false;
    o.__setDirty(Dirty.MATRIX); // to draw it without smoothing
  }
  movedBefore.clear();
  [moved, movedBefore] = [movedBefore, moved];
}
