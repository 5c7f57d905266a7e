import { define, type int, type uint } from '../../../../../kernel/asc';
import { PlaceFlag, PlaceFlag2 } from '../tags/PlaceFlag';
import type { TagPlaceObject } from '../tags/TagPlaceObject';
import { newLine } from '../text';

/** A character at a depth. The properties with one letter are indexes into the timeline's tags. -1: none. */
export class FrameObject {
  depth: uint = 0;
  /** If this isn't 0, the object masks all objects above it up to this depth. */
  clipDepth: uint = 0;
  characterId: uint = 0;
  className: string | null = null;
  /**
   * Index of the tag that placed this character. As long as this index stays the same, the same display object is used.
   */
  p: int = -1;
  /** Index of the last tag that set the name. */
  n: int = -1;
  /** Index of the last tag that set the matrix. */
  m: int = -1;
  /** Index of the last tag that set the colour transform. */
  c: int = -1;
  /** Index of the last tag that set the filters. */
  f: int = -1;
  /** Index of the last tag that set the ratio: the progress of a morph shape, or the frame number of a video. */
  r: int = -1;
  /** Index of the last tag that set the visibility. */
  v: int = -1;
  /** Index of the last tag that set the blend mode. */
  b: int = -1;
  /** True if the character was removed and placed again in this frame. Its display object then starts anew. */
  replaced = false;
  /**
   * Index of the last tag that placed a character here, even if it was the same character again. The frame of this tag
   * is a keyframe. (`p` changes only with the character.)
   */
  k: int = -1;
  /** The index of the object's layer. -1 until `buildLayers` has run. */
  declare layer: int;

  constructor(tagIndex: int = -1, tag: TagPlaceObject | null = null) {
    if (tagIndex < 0 || !tag) return;
    this.depth = tag.depth;
    if (tag.flags1 & PlaceFlag.CLIP_DEPTH) this.clipDepth = tag.clipDepth;
    if (tag.flags1 & PlaceFlag.CHARACTER) this.characterId = tag.characterId;
    if (tag.flags2 & PlaceFlag2.CLASS_NAME) this.className = tag.className;
    this.p = this.k = tagIndex;
    this.update(tagIndex, tag);
  }
  /** Applies a tag. Properties that it doesn't set keep their values. */
  update(tagIndex: int, { flags1, flags2 }: TagPlaceObject): void {
    if (flags1 & PlaceFlag.NAME) this.n = tagIndex;
    if (flags1 & PlaceFlag.MATRIX) this.m = tagIndex;
    if (flags1 & PlaceFlag.COLOR_TRANSFORM) this.c = tagIndex;
    if (flags1 & PlaceFlag.RATIO) this.r = tagIndex;
    if (!flags2) return;
    if (flags2 & PlaceFlag2.FILTER_LIST) this.f = tagIndex;
    if (flags2 & PlaceFlag2.VISIBLE) this.v = tagIndex;
    if (flags2 & PlaceFlag2.BLEND_MODE) this.b = tagIndex;
  }
  /** Applies a tag. Properties that it doesn't set are reset. */
  set(tagIndex: int, tag: TagPlaceObject): void {
    this.n = this.m = this.c = this.f = this.r = this.v = this.b = -1;
    this.update(tagIndex, tag);
  }
  clone(): FrameObject {
    const copy = new FrameObject();
    copy.depth = this.depth;
    copy.clipDepth = this.clipDepth;
    copy.characterId = this.characterId;
    copy.className = this.className;
    copy.p = this.p;
    copy.n = this.n;
    copy.m = this.m;
    copy.c = this.c;
    copy.f = this.f;
    copy.r = this.r;
    copy.v = this.v;
    copy.b = this.b;
    copy.k = this.k;
    return copy;
  }
  toString(indent: uint = 0): string {
    const changes = Object.entries({
      Name: this.n,
      Matrix: this.m,
      ColorTransform: this.c,
      FilterList: this.f,
      Ratio: this.r,
      Visible: this.v,
      BlendMode: this.b,
    })
      .filter(([, index]) => index >= 0)
      .map(([what, index]) => `, LastModified${what}At: ${index}`);
    return [
      `${newLine(indent)}Depth: ${this.depth}`,
      this.layer < 0 ? '' : ` (Layer ${this.layer})`,
      `, CharacterId: ${this.characterId}, `,
      this.className ? `ClassName: ${this.className}, ` : '',
      `PlacedAt: ${this.p}`,
      ...changes,
    ].join('');
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::FrameObject', { plain: true, defaults: { layer: -1 } });
  }
}
