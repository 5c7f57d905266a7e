/*
 * Reads and writes a placement whose first byte, `flags1`, tells which of the optional fields
 * follow. The fields have no markers of their own, so parsing and publishing must test the same
 * flags in the same order. The part that `TagPlaceObject3` shares is in `__parsePlacement` and
 * `__publishPlacement`; clip actions are kept out of it, since that tag stores more fields before
 * them.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { convertTo } from '../data/records';
import { SWFClipActions } from '../data/SWFClipActions';
import { SWFColorTransformWithAlpha } from '../data/SWFColorTransformWithAlpha';
import { SWFMatrix } from '../data/SWFMatrix';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { PlaceFlag } from './PlaceFlag';
import { TagPlaceObject } from './TagPlaceObject';

export class TagPlaceObject2 extends TagPlaceObject {
  static override readonly TYPE: uint = 26;

  override parse(data: SWFData, _length: uint, version: uint): void {
    this.flags1 = data.readUI8();
    this.depth = data.readUI16();
    this.__parsePlacement(data);
    if (this.flags1 & PlaceFlag.CLIP_ACTIONS) this.clipActions = new SWFClipActions(data, version);
  }
  /**
   * Needs `flags1` to be set already. Fields without a flag use no bytes and keep their defaults.
   */
  __parsePlacement(data: SWFData): void {
    const { flags1 } = this;
    if (flags1 & PlaceFlag.CHARACTER) this.characterId = data.readUI16();
    if (flags1 & PlaceFlag.MATRIX) this.matrix = new SWFMatrix(data);
    if (flags1 & PlaceFlag.COLOR_TRANSFORM) this.colorTransform = new SWFColorTransformWithAlpha(data);
    if (flags1 & PlaceFlag.RATIO) this.ratio = data.readUI16();
    if (flags1 & PlaceFlag.NAME) this.instanceName = data.readString();
    if (flags1 & PlaceFlag.CLIP_DEPTH) this.clipDepth = data.readUI16();
  }

  override __publishBody(data: SWFData, version: uint): void {
    // The flags are worked out once and passed on, so that the byte written and the fields after
    // it agree. The tag's own `flags1` is not changed.
    const flags1 = this.__flags1();
    data.writeUI8(flags1);
    data.writeNumber(2, this.depth);
    this.__publishPlacement(data, flags1);
    this.clipActions?.publish(data, version);
  }
  __publishPlacement(data: SWFData, flags1: uint): void {
    if (flags1 & PlaceFlag.CHARACTER) data.writeNumber(2, this.characterId);
    // A flag can be set while its value is null. A default matrix is then written, because a
    // reader that sees the flag expects one.
    if (flags1 & PlaceFlag.MATRIX) (this.matrix ?? new SWFMatrix()).publish(data);
    // The field may hold a transform of the class without alpha, so it is converted to the layout
    // that `__parsePlacement` reads.
    if (flags1 & PlaceFlag.COLOR_TRANSFORM)
      convertTo(SWFColorTransformWithAlpha, this.colorTransform ?? new SWFColorTransformWithAlpha()).publish(data);
    if (flags1 & PlaceFlag.RATIO) data.writeNumber(2, this.ratio);
    if (flags1 & PlaceFlag.NAME) data.writeString(this.instanceName);
    if (flags1 & PlaceFlag.CLIP_DEPTH) data.writeNumber(2, this.clipDepth);
  }
  /** Returns `flags1` plus the flags of all values that are set. */
  __flags1(): uint {
    // Flags that were read stay set, so a flagged zero survives: a tag read with a `ratio` of 0
    // still writes it. The clip actions' flag is the exception. It must follow the value alone,
    // because `__publishBody` writes nothing for null.
    let flags = this.flags1 & ~PlaceFlag.CLIP_ACTIONS;
    if (this.characterId) flags |= PlaceFlag.CHARACTER;
    if (this.matrix) flags |= PlaceFlag.MATRIX;
    if (this.colorTransform) flags |= PlaceFlag.COLOR_TRANSFORM;
    if (this.ratio) flags |= PlaceFlag.RATIO;
    if (this.instanceName) flags |= PlaceFlag.NAME;
    if (this.clipDepth) flags |= PlaceFlag.CLIP_DEPTH;
    if (this.clipActions) flags |= PlaceFlag.CLIP_ACTIONS;
    return flags;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagPlaceObject2', { plain: true });
    SWFTagFactory.register(this, 'PlaceObject2', 3, 2);
  }
}
