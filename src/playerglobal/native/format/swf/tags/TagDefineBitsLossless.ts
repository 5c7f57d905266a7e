/*
 * Reads and writes a picture as a short header and a block of compressed pixels. The block is
 * neither unpacked nor checked here, so the format and the dimensions in the header are needed to
 * interpret it. The palette size is present only in the 8-bit format, and both `parse` and
 * `__publishBody` test for that.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { ByteArray } from '../../../../utils/ByteArray';
import { BitmapFormat } from '../data/consts/enumerations';
import { copyFields } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionBitsTag } from './ITag';
import { Tag } from './Tag';

/** A losslessly compressed picture. `pictureOf` returns the decoded bitmap. */
export class TagDefineBitsLossless extends Tag implements IDefinitionBitsTag {
  static readonly TYPE: uint = 20;
  characterId: uint = 0;
  bitmapFormat: uint = BitmapFormat.BIT_24;
  bitmapWidth: uint = 0;
  bitmapHeight: uint = 0;
  /** The number of palette colours minus one. Only the 8-bit format has a palette. */
  bitmapColorTableSize: uint = 0;
  zlibBitmapData: ByteArray = new ByteArray();

  parse(data: SWFData, length: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    this.bitmapFormat = data.readUI8();
    this.bitmapWidth = data.readUI16();
    this.bitmapHeight = data.readUI16();
    if (this.bitmapFormat === BitmapFormat.BIT_8) this.bitmapColorTableSize = data.readUI8();
    // Takes the rest of the tag. With a length of 1000, the header has 8 bytes in the 8-bit format
    // and leaves 992, and it has 7 bytes in the others and leaves 993. A tag that is too short
    // gives an empty block instead of a negative length.
    this.zlibBitmapData = data.readView(Math.max(end - data.position, 0));
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.characterId);
    data.writeNumber(1, this.bitmapFormat);
    data.writeNumber(2, this.bitmapWidth);
    data.writeNumber(2, this.bitmapHeight);
    // Depends on the format that was just written, because a reader uses that byte to decide
    // whether this one follows.
    if (this.bitmapFormat === BitmapFormat.BIT_8) data.writeNumber(1, this.bitmapColorTableSize);
    data.writeBytes(this.zlibBitmapData);
  }
  clone(): TagDefineBitsLossless {
    // Uses the constructor of the instance, so that a subclass is cloned as its own type.
    return copyFields(this, new (this.constructor as typeof TagDefineBitsLossless)());
  }
  override __text(): string {
    const { characterId, bitmapFormat, bitmapWidth, bitmapHeight } = this;
    return `ID: ${characterId}, Format: ${BitmapFormat.toString(bitmapFormat)}, Size: (${bitmapWidth},${bitmapHeight})`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineBitsLossless', {
      plain: true,
      implements: [IDefinitionBitsTag],
      defaults: { __hasLongHeader: true },
    });
    SWFTagFactory.register(this, 'DefineBitsLossless', 2);
  }
}
