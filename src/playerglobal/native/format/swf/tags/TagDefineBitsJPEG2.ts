import { define, type uint } from '../../../../../kernel/asc';
import { BitmapType } from '../data/consts/enumerations';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { TagDefineBits } from './TagDefineBits';

/** File types by their first bytes. In films before version 8, a JPEG may start with an end marker (0xff, 0xd9). */
const SIGNATURES: readonly (readonly [uint, readonly uint[]])[] = [
  [BitmapType.JPEG, [0xff, 0xd8]],
  [BitmapType.JPEG, [0xff, 0xd9]],
  [BitmapType.PNG, [0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]],
  [BitmapType.GIF89A, [0x47, 0x49, 0x46, 0x38, 0x39, 0x61]],
];

/** A complete image file: a JPEG or, from version 8 on, a PNG or GIF. */
export class TagDefineBitsJPEG2 extends TagDefineBits {
  static override readonly TYPE: uint = 21;

  override parse(data: SWFData, length: uint, version: uint): void {
    super.parse(data, length, version);
    this.__checkType();
  }
  __checkType(): void {
    const { bitmapData } = this;
    const found = SIGNATURES.find(([, bytes]) => bytes.every((byte, i) => bitmapData.__get(i) === byte));
    if (found) this.bitmapType = found[0];
    if (this.bitmapType !== BitmapType.JPEG) this.version = 8;
  }
  override __text(): string {
    return `ID: ${this.characterId}, Type: ${BitmapType.toString(this.bitmapType)}, BitmapLength: ${this.bitmapData.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineBitsJPEG2', { plain: true });
    SWFTagFactory.register(this, 'DefineBitsJPEG2', 2, 2);
  }
}
