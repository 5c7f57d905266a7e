// Objects in motion are drawn with smoothing, so that they don't tremble between whole pixels. An object is in motion from
// the second frame in a row before which it has moved.

import type { int } from '../../../kernel/asc';
import { Dirty } from './changes';
import type { Writable } from './DisplayObjectInternal';

type MovingObject = Writable<'__isInMotion' | '__movedBefore'>;

const inMotion: MovingObject[] = [];
/** The number of the next frame. */
let frame: int = 2;

/** Called when the matrix of an object changes. */
export function noteMotion(o: MovingObject): void {
  const last = o.__movedBefore;
  o.__movedBefore = frame;
  if (last !== frame - 1 || o.__isInMotion) return;
  o.__isInMotion = true;
  inMotion.push(o);
}
/** Finds out which objects have stopped. Called before each predraw. */
export function updateMotion(): void {
  let count = 0;
  for (const o of inMotion) {
    if (o.__movedBefore === frame) inMotion[count++] = o;
    else {
      o.__isInMotion = false;
      o.__setDirty(Dirty.MATRIX); // to draw it without smoothing
    }
  }
  inMotion.length = count;
  frame++;
}
