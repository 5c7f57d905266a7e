// Records what game code has set on a display object, so that the timeline no longer changes it.

import type { TagPlaceObject } from '../format/swf/tags/TagPlaceObject';
import type { Writable } from './DisplayObjectInternal';

/** Flags of `__edited`. */
export enum Edited {
  NONE = 0,
  VISIBLE = 1, // `visible`, until the film sets it again
  LOOK = 2, // matrix, colours, blend mode or filters. The timeline then changes none of them, and not `visible` either
  MASKING = 4, // the object was a masking layer, but has got a mask or another object to mask
}
type EditedObject = Writable<'__edited' | '__visibleTag'>;

/** Called when game code has set what the flags name. */
export function noteEdit(o: EditedObject, bits: Edited): void {
  o.__edited |= bits;
}
/** Lets the timeline control everything again. */
export function forgetEdits(o: EditedObject): void {
  o.__edited = Edited.NONE;
  o.__visibleTag = null;
}
/**
 * Called when a tag of the film gives the visibility. Returns false if game code has set it since that same tag was
 * last applied.
 */
export function maySetVisible(o: EditedObject, tag: TagPlaceObject | null): boolean {
  const isByCode = o.__edited & Edited.VISIBLE && tag === o.__visibleTag;
  o.__visibleTag = tag;
  return !isByCode;
}
