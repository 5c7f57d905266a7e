import { define, type int, type uint } from '../../../../../kernel/asc';
import type { ITag } from '../tags/ITag';
import { PlaceFlag, PlaceFlag2 } from '../tags/PlaceFlag';
import type { TagPlaceObject } from '../tags/TagPlaceObject';
import { newLine } from '../text';

/**
 * A character at a depth. The fields from `nameTag` to `blendTag` hold the tags that give its settings in this frame.
 * null: no tag gives this setting.
 */
export class FrameObject {
  depth: uint;
  /** If this isn't 0, the object masks all objects above it up to this depth. */
  clipDepth: uint;
  characterId: uint;
  className: string | null;
  nameTag: TagPlaceObject | null = null;
  matrixTag: TagPlaceObject | null = null;
  colorTag: TagPlaceObject | null = null;
  filterTag: TagPlaceObject | null = null;
  /** Gives the progress of a morph shape, or the frame number of a video. */
  ratioTag: TagPlaceObject | null = null;
  visibleTag: TagPlaceObject | null = null;
  blendTag: TagPlaceObject | null = null;
  /** True if the character was removed and placed again in this frame. Its display object then starts anew. */
  replaced = false;
  /** The index of the object's layer. -1 until `buildLayers` has run. */
  declare layer: int;

  /**
   * `placingTag`: the tag that placed the character. As long as it stays the same, the same display object is used.
   * `keyframe`: the number of the last frame in which a tag placed a character here, even if it was the same character.
   */
  constructor(
    public placingTag: TagPlaceObject,
    public keyframe: uint,
  ) {
    const { depth, flags1, flags2, clipDepth, characterId, className } = placingTag;
    this.depth = depth;
    this.clipDepth = flags1 & PlaceFlag.CLIP_DEPTH ? clipDepth : 0;
    this.characterId = flags1 & PlaceFlag.CHARACTER ? characterId : 0;
    this.className = flags2 & PlaceFlag2.CLASS_NAME ? className : null;
    this.update(placingTag);
  }
  /** Applies a tag. Settings that it doesn't give stay. */
  update(tag: TagPlaceObject): void {
    const { flags1, flags2 } = tag;
    if (flags1 & PlaceFlag.NAME) this.nameTag = tag;
    if (flags1 & PlaceFlag.MATRIX) this.matrixTag = tag;
    if (flags1 & PlaceFlag.COLOR_TRANSFORM) this.colorTag = tag;
    if (flags1 & PlaceFlag.RATIO) this.ratioTag = tag;
    if (!flags2) return;
    if (flags2 & PlaceFlag2.FILTER_LIST) this.filterTag = tag;
    if (flags2 & PlaceFlag2.VISIBLE) this.visibleTag = tag;
    if (flags2 & PlaceFlag2.BLEND_MODE) this.blendTag = tag;
  }
  /** Resets all settings to those that the placing tag gives. */
  reset(): void {
    this.nameTag = this.matrixTag = this.colorTag = this.filterTag = null;
    this.ratioTag = this.visibleTag = this.blendTag = null;
    this.update(this.placingTag);
  }
  clone(): FrameObject {
    const copy = new FrameObject(this.placingTag, this.keyframe);
    copy.clipDepth = this.clipDepth;
    copy.characterId = this.characterId;
    copy.className = this.className;
    copy.nameTag = this.nameTag;
    copy.matrixTag = this.matrixTag;
    copy.colorTag = this.colorTag;
    copy.filterTag = this.filterTag;
    copy.ratioTag = this.ratioTag;
    copy.visibleTag = this.visibleTag;
    copy.blendTag = this.blendTag;
    return copy;
  }
  /** `tags`: those of the timeline, in which the text gives the index of each tag. */
  toString(indent: uint = 0, tags: readonly ITag[] = []): string {
    const changes = Object.entries({
      Name: this.nameTag,
      Matrix: this.matrixTag,
      ColorTransform: this.colorTag,
      FilterList: this.filterTag,
      Ratio: this.ratioTag,
      Visible: this.visibleTag,
      BlendMode: this.blendTag,
    });
    return [
      `${newLine(indent)}Depth: ${this.depth}`,
      this.layer < 0 ? '' : ` (Layer ${this.layer})`,
      `, CharacterId: ${this.characterId}, `,
      this.className ? `ClassName: ${this.className}, ` : '',
      `PlacedAt: ${tags.indexOf(this.placingTag)}`,
      ...changes.map(([what, tag]) => (tag ? `, LastModified${what}At: ${tags.indexOf(tag)}` : '')),
    ].join('');
  }
  static {
    define(this, 'flash.__native.format.swf.timeline::FrameObject', { plain: true, defaults: { layer: -1 } });
  }
}
