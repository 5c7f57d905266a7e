import { define, type int, type uint } from '../../../../../kernel/asc';
import { PlaceFlag, PlaceFlag2 } from '../tags/PlaceFlag';
import type { TagPlaceObject } from '../tags/TagPlaceObject';
import { newLine } from '../text';

/** One character at one depth. The letters are indexes into the timeline's tags, not values; -1: none. */
export class FrameObject {
  depth: uint = 0;
  /** It masks the depths above it up to this one; 0: no mask. */
  clipDepth: uint = 0;
  characterId: uint = 0;
  className: string | null = null;
  /** The placement that put this character here: the same `p`, the same object. */
  p: int = -1;
  /** The last placement that set the name, */
  n: int = -1;
  /** the matrix, */
  m: int = -1;
  /** the colour transform, */
  c: int = -1;
  /** the filters, */
  f: int = -1;
  /** the ratio, */
  r: int = -1;
  /** the visibility, */
  v: int = -1;
  /** the blend mode. */
  b: int = -1;
  /** Removed and placed again within this frame: it starts anew. */
  replaced = false;
  /** The last placement that named a character: its frame is a keyframe. */
  k: int = -1;
  /** Index of its depth among the layers, once they are built. */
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
  /** What the placement doesn't tell stays. */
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
  /** What the placement doesn't tell is gone. */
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
