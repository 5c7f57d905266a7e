import { define, type uint } from '../../../../../kernel/asc';
import { ByteArray } from '../../../../utils/ByteArray';
import { BitmapType } from '../data/consts/enumerations';
import { copyFields } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionBitsTag } from './ITag';
import type { TagJPEGTables } from './media';
import { Tag } from './Tag';

/** A picture as an encoded image file. `pictureOf` returns the decoded bitmap. */
export class TagDefineBits extends Tag implements IDefinitionBitsTag {
  static readonly TYPE: uint = 6;
  characterId: uint = 0;
  bitmapType: uint = BitmapType.JPEG;
  bitmapData: ByteArray = new ByteArray();
  bitmapAlphaData: ByteArray | null = null; // zlib-compressed, one byte per pixel
  /** JPEG tables that the pictures of this oldest type share. A decoder needs them before the image data. */
  jpegTablesTag: TagJPEGTables | null = null;

  parse(data: SWFData, length: uint, _version: uint): void {
    this.characterId = data.readUI16();
    this.bitmapData = data.readView(Math.max(length - 2, 0));
  }
  __publishBody(data: SWFData, _version: uint): void {
    data.writeNumber(2, this.characterId);
    data.writeBytes(this.bitmapData);
  }
  clone(): TagDefineBits {
    return copyFields(this, new (this.constructor as typeof TagDefineBits)());
  }
  override __text(): string {
    return `ID: ${this.characterId}, BitmapLength: ${this.bitmapData.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineBits', {
      plain: true,
      implements: [IDefinitionBitsTag],
      defaults: { __hasLongHeader: true },
    });
    SWFTagFactory.register(this, 'DefineBits', 1);
  }
}
