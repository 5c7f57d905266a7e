// Bitmaps don't notify the objects that show them when their pixels change. So this file lists these objects, and
// checks them before a predraw if any pixels have changed.

import { pixels } from '../bitmap/BitmapStore';
import { Dirty } from './changes';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { isAtStage } from './masks';

const showing = new Set<DisplayObjectInternal>();
let seenChanges = 0;

/** Lists an object that draws bitmaps, so that `markChangedBitmaps` notices when their pixels change. */
export function watchBitmaps(object: DisplayObjectInternal): void {
  showing.add(object);
}

/** Marks the objects whose bitmaps have changed. Called before each predraw of the stage. */
export function markChangedBitmaps(): void {
  if (pixels.changes === seenChanges) return;
  seenChanges = pixels.changes;
  forgetGoneObjects();
  for (const object of showing) if (object.__hasChangedBitmaps()) object.__setDirty(Dirty.CONTENT);
}
/**
 * Removes objects from the list that have left the stage. Also called regularly while no pixels change, so that such
 * objects can be garbage collected.
 */
export function forgetGoneObjects(): void {
  for (const object of showing) if (!isAtStage(object)) showing.delete(object);
}
