// How the engine notices what must be drawn again. Code that changes an object calls one of two methods of it:
// `__moved` if its matrix has changed, `__setDirty` otherwise. What is kept from earlier frames finds out by itself
// whether it is still valid:
//
// | kept                                     | valid until                                                           |
// | ---------------------------------------- | --------------------------------------------------------------------- |
// | quads (`LastPicture`)                    | `_dirty` has flags; after MATRIX and COLOR, the quads can be changed  |
// | bitmap of an object with filters or      | its `changedAt` is later than the bitmap, its scale or rotation       |
// | masks (`BitmapCache`)                    | changes, or the mask changes or moves against it                      |
// | raster of a film symbol (`ContentCache`) | `__staticContent` ends, or the scale changes                          |
// | raster of a drawing (`RasterHolder`)     | the drawing gets new commands, or its scale changes                   |

import type { int } from '../../../kernel/asc';

/** What has changed of an object since it was last drawn. */
export enum Dirty {
  NONE = 0,
  MATRIX = 1, // position, scale, rotation or skew, also those of an ancestor
  COLOR = 2, // colours, alpha, visibility, mask or parent
  CONTENT = 4, // what it draws, also its filters and blend mode
  QUADS = 8, // not the object, but its quads and those of its descendants are missing or out of date
}

/**
 * The present moment, a number that increases. A new moment begins each time the engine has reacted to changes, so two
 * changes at the same moment have the same effect on caches as one.
 */
export let moment: int = 1;
/** Begins a new moment. Returns the one that has ended: later changes have a higher number. */
export const endMoment = (): int => moment++;
