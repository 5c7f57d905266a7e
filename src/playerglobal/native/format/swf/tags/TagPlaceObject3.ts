/*
 * Extends the placement with a second flag byte and the fields it controls: class name, filters,
 * blend mode, bitmap cache, visibility and background colour. `parse` and `__publishBody` repeat
 * the parent's steps instead of calling it, because the new fields stand both before and after the
 * shared placement part. Their order is the file layout and must be the same in both. When
 * publishing, `__flags1` and `__flags2` first add the flags of values that were set in code.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { BlendMode } from '../../../renderer/BlendMode';
import type { Filter } from '../data/filters/Filter';
import { SWFClipActions } from '../data/SWFClipActions';
import { SWFFilterFactory } from '../factories/SWFFilterFactory';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { listing } from '../text';
import { ColorUtils } from '../utils/ColorUtils';
import { PlaceFlag, PlaceFlag2 } from './PlaceFlag';
import { TagPlaceObject2 } from './TagPlaceObject2';

export class TagPlaceObject3 extends TagPlaceObject2 {
  static override readonly TYPE: uint = 70;
  /**
   * The base class only declares these fields and keeps their defaults on the prototype. Here each
   * tag gets its own.
   */
  override className: string | null = null;
  override filterList: Filter[] | null = null;
  override blendMode: uint = 0;
  override bitmapCache: uint = 0;
  override visible: uint = 0;
  override bitmapBackgroundColor: uint = 0;

  override parse(data: SWFData, _length: uint, version: uint): void {
    this.flags1 = data.readUI8();
    const flags2 = data.readUI8();
    this.flags2 = flags2;
    this.depth = data.readUI16();
    // The class name comes right after the depth, before the character id and the rest of the
    // shared part.
    if (flags2 & PlaceFlag2.CLASS_NAME) this.className = data.readString();
    this.__parsePlacement(data);
    if (flags2 & PlaceFlag2.FILTER_LIST) this.filterList = SWFFilterFactory.readList(data);
    if (flags2 & PlaceFlag2.BLEND_MODE) this.blendMode = data.readUI8();
    if (flags2 & PlaceFlag2.BITMAP_CACHE) this.bitmapCache = data.readUI8();
    if (flags2 & PlaceFlag2.VISIBLE) this.visible = data.readUI8();
    if (flags2 & PlaceFlag2.BACKGROUND) this.bitmapBackgroundColor = data.readRGBA();
    // Clip actions are flagged in the first byte but stored last, after all fields of the second
    // byte.
    if (this.flags1 & PlaceFlag.CLIP_ACTIONS) this.clipActions = new SWFClipActions(data, version);
  }

  override __publishBody(data: SWFData, version: uint): void {
    const flags1 = this.__flags1();
    const flags2 = this.__flags2();
    data.writeUI8(flags1);
    data.writeUI8(flags2);
    data.writeNumber(2, this.depth);
    if (flags2 & PlaceFlag2.CLASS_NAME) data.writeString(this.className);
    this.__publishPlacement(data, flags1);
    // With the flag set but no list, an empty list is written, so that the content still matches
    // the flags.
    if (flags2 & PlaceFlag2.FILTER_LIST) SWFFilterFactory.writeList(data, this.filterList ?? []);
    if (flags2 & PlaceFlag2.BLEND_MODE) data.writeUI8(this.blendMode);
    if (flags2 & PlaceFlag2.BITMAP_CACHE) data.writeUI8(this.bitmapCache);
    if (flags2 & PlaceFlag2.VISIBLE) data.writeUI8(this.visible);
    if (flags2 & PlaceFlag2.BACKGROUND) data.writeRGBA(this.bitmapBackgroundColor);
    this.clipActions?.publish(data, version);
  }
  __flags2(): uint {
    // Starting from the stored flags keeps values of 0 that were read. For example, a tag read
    // with the `VISIBLE` flag and the value 0 writes both again. On a new tag a 0 adds no flag, so
    // it is written only if the caller sets the flag in `flags2`.
    let flags = this.flags2;
    if (this.className) flags |= PlaceFlag2.CLASS_NAME;
    if (this.filterList) flags |= PlaceFlag2.FILTER_LIST;
    if (this.blendMode) flags |= PlaceFlag2.BLEND_MODE;
    if (this.bitmapCache) flags |= PlaceFlag2.BITMAP_CACHE;
    if (this.visible) flags |= PlaceFlag2.VISIBLE;
    if (this.bitmapBackgroundColor) flags |= PlaceFlag2.BACKGROUND;
    return flags;
  }

  override __text(indent: uint, flags: uint): string {
    // Uses the stored flags, not those from `__flags2`, so a value set in code without its flag is
    // not printed here. Filters and clip actions are printed by value instead.
    const { flags2 } = this;
    let text = `Depth: ${this.depth}`;
    if (flags2 & PlaceFlag2.CLASS_NAME) text += `, ClassName: ${this.className}`;
    text += this.__placement();
    if (flags2 & PlaceFlag2.BLEND_MODE) text += `, BlendMode: ${BlendMode.toString(this.blendMode)}`;
    if (flags2 & PlaceFlag2.BITMAP_CACHE) text += `, CacheAsBitmap: ${this.bitmapCache}`;
    if (flags2 & PlaceFlag2.VISIBLE) text += `, Visible: ${this.visible}`;
    if (flags2 & PlaceFlag2.BACKGROUND)
      text += `, BackgroundColor: ${ColorUtils.rgbaToString(this.bitmapBackgroundColor)}`;
    return text + listing('Filters', this.filterList, indent + 2) + this.__actions(indent, flags);
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagPlaceObject3', { plain: true });
    SWFTagFactory.register(this, 'PlaceObject3', 8, 3);
  }
}
