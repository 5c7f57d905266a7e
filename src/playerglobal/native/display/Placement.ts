import type { TagPlaceObject } from '../format/swf/tags/TagPlaceObject';
import type { FrameObject } from '../format/swf/timeline/FrameObject';

/** What game code has set on a display object, so that the film no longer changes it. */
export enum Edited {
  NONE = 0,
  VISIBLE = 1, // `visible`, until the film sets it again
  LOOK = 2, // matrix, colours, blend mode or filters. The film then changes none of them, and not `visible` either
  MASKING = 4, // the object was a masking layer, but has got a mask or another object to mask
}

/** How a film has placed a display object in a clip or a button, and what game code has changed since. */
export class Placement {
  edited = Edited.NONE;
  /** The film's tag that last set the object's visibility. */
  visibleTag: TagPlaceObject | null = null;
  /** True after the object was stopped for good. The timeline must renew it before it places the object again. */
  isUnloaded = false;
  /** `frameObject`: the timeline record that last placed the object. Null in a button. */
  constructor(public frameObject: FrameObject | null) {}

  /** Called when game code has set what the flags name. */
  noteEdit(bits: Edited): void {
    this.edited |= bits;
  }
  isEdited(bits: Edited): boolean {
    return (this.edited & bits) !== 0;
  }
  /** Called when the timeline reuses the object. */
  renew(): void {
    this.isUnloaded = false;
    this.forgetEdits();
  }
  /** Lets the film control everything again. */
  forgetEdits(): void {
    this.edited = Edited.NONE;
    this.visibleTag = null;
  }
  /**
   * Called when a tag of the film gives the visibility. Returns false if game code has set it since that same tag was
   * last applied.
   */
  maySetVisible(tag: TagPlaceObject | null): boolean {
    const isByCode = this.edited & Edited.VISIBLE && tag === this.visibleTag;
    this.visibleTag = tag;
    return !isByCode;
  }
}
