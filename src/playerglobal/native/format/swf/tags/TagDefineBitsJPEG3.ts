/*
 * Reads and writes an image file that is followed by alpha data up to the end of the tag. Only the
 * size of the image is stored, so the size of the alpha data is whatever remains. Both directions
 * call a hook between the size and the image, which lets a subclass add a field there.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { BitmapType } from '../data/consts/enumerations';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { TagDefineBitsJPEG2 } from './TagDefineBitsJPEG2';

/** An image file with a separate alpha channel. */
export class TagDefineBitsJPEG3 extends TagDefineBitsJPEG2 {
  static override readonly TYPE: uint = 35;

  override parse(data: SWFData, length: uint, _version: uint): void {
    // Has to be computed before the first read, which moves `position`.
    const end = data.position + length;
    this.characterId = data.readUI16();
    const size = data.readUI32();
    this.__parseDetails(data);
    this.bitmapData = data.readView(size);
    // Needs `bitmapData`, because it compares the first bytes of the image.
    this.__checkType();
    // With a length of 100 and an image of 80 bytes, the id and size take 6 bytes and 14 are left
    // for alpha. If nothing is left, the field stays null.
    if (data.position < end) this.bitmapAlphaData = data.readView(end - data.position);
  }
  override __publishBody(data: SWFData): void {
    data.writeNumber(2, this.characterId);
    data.writeUI32(this.bitmapData.length);
    this.__publishDetails(data);
    data.writeBytes(this.bitmapData);
    if (this.bitmapAlphaData) data.writeBytes(this.bitmapAlphaData);
  }
  /** Overridden by `TagDefineBitsJPEG4`, which has another field between the size and the image data. */
  __parseDetails(_data: SWFData): void {}
  __publishDetails(_data: SWFData): void {}

  override __text(): string {
    const { characterId, bitmapType, bitmapData, bitmapAlphaData: alpha } = this;
    return (
      `ID: ${characterId}, Type: ${BitmapType.toString(bitmapType)}${this.__details()}, HasAlphaData: ${alpha !== null}, ` +
      `${alpha ? `BitmapAlphaLength: ${alpha.length}, ` : ''}BitmapLength: ${bitmapData.length}`
    );
  }
  __details(): string {
    return '';
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineBitsJPEG3', { plain: true });
    SWFTagFactory.register(this, 'DefineBitsJPEG3', 3, 3);
  }
}
