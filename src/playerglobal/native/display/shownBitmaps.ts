// Pixels change without a word to the objects that show them. Before a walk, these are asked, and only after some pixels did change.

import { pixels } from '../bitmap/BitmapStore';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { Dirty } from './flags';

const showing = new Set<DisplayObjectInternal>();
let seen = 0;

/** Called by the predraw of whatever draws a bitmap that others can write to. */
export function showsBitmaps(object: DisplayObjectInternal): void {
  if (object.__isAsked) return;
  object.__isAsked = true;
  showing.add(object);
}

/** Marks those whose bitmaps changed. Once before each predraw of the stage. */
export function markChangedBitmaps(): void {
  if (pixels.changes === seen) return;
  seen = pixels.changes;
  forgetGoneObjects();
  for (const object of showing) if (object.__hasChangedBitmaps()) object.__setDirty(Dirty.CONTENT);
}
/** Also called now and then where no pixels change: else whatever once showed a bitmap would stay in memory. */
export function forgetGoneObjects(): void {
  for (const object of showing) {
    if (object.__isObjectAtStage()) continue;
    object.__isAsked = false;
    showing.delete(object);
  }
}
