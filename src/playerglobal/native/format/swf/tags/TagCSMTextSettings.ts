/*
 * Reads and writes the rendering settings of the text whose id is in `textId`. `parse` and
 * `__publishBody` go through the same fields in the same order and widths, so a change to one
 * needs the same change in the other. Thickness and sharpness are NaN until a tag is read or a
 * caller sets them.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { Tag } from './Tag';

/** Anti-aliasing settings for a text. */
export class TagCSMTextSettings extends Tag {
  static readonly TYPE: uint = 74;
  textId: uint = 0;
  useFlashType: uint = 0;
  gridFit: uint = 0;
  thickness: number = Number.NaN;
  sharpness: number = Number.NaN;

  parse(data: SWFData): void {
    this.textId = data.readUI16();
    this.useFlashType = data.readUB(2);
    this.gridFit = data.readUB(3);
    this.thickness = data.readFLOAT();
    this.sharpness = data.readFLOAT();
    // The last byte is read only to get past it. Its value isn't kept, and `__publishBody` writes
    // 0 in its place.
    data.readUI8();
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.textId);
    data.writeUB(2, this.useFlashType);
    data.writeUB(3, this.gridFit);
    data.writeFLOAT(this.thickness);
    data.writeFLOAT(this.sharpness);
    data.writeUI8(0);
  }
  override __text(): string {
    const { textId, useFlashType, gridFit, thickness, sharpness } = this;
    return `TextID: ${textId}, UseFlashType: ${useFlashType}, GridFit: ${gridFit}, Thickness: ${thickness}, Sharpness: ${sharpness}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagCSMTextSettings', { plain: true });
    SWFTagFactory.register(this, 'CSMTextSettings', 8);
  }
}
