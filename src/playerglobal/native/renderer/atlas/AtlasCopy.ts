import type { int } from '../../../../kernel/asc';
import type { DynamicAtlasEntry } from './DynamicAtlasEntry';

/** The copy of a bitmap in the texture atlas. Only `PictureAtlas` changes it. */
export class AtlasCopy {
  /** The place of the copy. Null: there is none, or the atlas has no room. */
  entry: DynamicAtlasEntry | null = null;
  /** The version of the picture that the copy shows. -1: none. */
  version: int = -1;
  /** The version that was drawn once without the atlas. -1: none since the picture was last copied. */
  drawnVersion: int = -1;
  /** The frame in which the picture was last copied. */
  frame: int = 0;
}
