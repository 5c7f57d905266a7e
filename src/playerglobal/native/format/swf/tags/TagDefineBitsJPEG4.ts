/*
 * Adds one number between the size of the image and its data by overriding the hooks of the base
 * class. The number is kept, printed and written back, but doesn't affect the image.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { TagDefineBitsJPEG3 } from './TagDefineBitsJPEG3';

export class TagDefineBitsJPEG4 extends TagDefineBitsJPEG3 {
  static override readonly TYPE: uint = 90;
  /** The strength of a deblocking filter, which isn't applied. */
  deblockParam = 0;

  /**
   * Has to consume exactly what `__publishDetails` writes, or the image data would start at the
   * wrong byte.
   */
  override __parseDetails(data: SWFData): void {
    this.deblockParam = data.readFIXED8();
  }
  override __publishDetails(data: SWFData): void {
    data.writeFIXED8(this.deblockParam);
  }
  override __details(): string {
    return `, DeblockParam: ${this.deblockParam}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineBitsJPEG4', { plain: true });
    SWFTagFactory.register(this, 'DefineBitsJPEG4', 10, 4);
  }
}
