// Bitmaps don't notify the objects that show them when their pixels change. So this file lists these objects, and
// checks them before a predraw if any pixels have changed.

import { pixels } from '../bitmap/BitmapStore';
import { Dirty } from './changes';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { isAtStage } from './masks';

const showing = new Set<DisplayObjectInternal>();
let seenChanges = 0;

/**
 * Called when an object joins the stage, gets other bitmaps, or is drawn into a bitmap. If it draws bitmaps,
 * `markChangedBitmaps` notices from then on when their pixels change.
 */
export function watchBitmaps(object: DisplayObjectInternal): void {
  if (!object.__drawsBitmaps()) return;
  showing.add(object);
  markIfChanged(object);
}
function markIfChanged(object: DisplayObjectInternal): void {
  if (object.__hasChangedBitmaps()) object.__setDirty(Dirty.CONTENT);
}

/** Marks the objects whose bitmaps have changed. Called before each predraw of the stage. */
export function markChangedBitmaps(): void {
  if (pixels.changes === seenChanges) return;
  seenChanges = pixels.changes;
  forgetGoneObjects();
  showing.forEach(markIfChanged);
}
/**
 * Removes objects from the list that have left the stage. Also called regularly while no pixels change, so that such
 * objects can be garbage collected.
 */
export function forgetGoneObjects(): void {
  for (const object of showing) if (!isAtStage(object)) showing.delete(object);
}
