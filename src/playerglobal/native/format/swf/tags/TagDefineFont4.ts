/*
 * Reads and writes a tag that stores an id, a flag byte, a name and then a font file as raw bytes.
 * `parse` and `__publishBody` use the same field order and share the `FLAGS` table, whose keys are
 * names of boolean fields of the tag. The font file is not interpreted here.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { ByteArray } from '../../../../utils/ByteArray';
import { copyFields, flagsOf, setFlags } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

const FLAGS = {
  hasFontData: 0x04,
  italic: 0x02,
  bold: 0x01,
};

/** A font that contains a complete font file. */
export class TagDefineFont4 extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 91;
  characterId: uint = 0;
  hasFontData: boolean = false;
  italic: boolean = false;
  bold: boolean = false;
  fontName: string | null = null;
  fontData: ByteArray = new ByteArray();

  parse(data: SWFData, length: uint, _version: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    setFlags(this, FLAGS, data.readUI8());
    this.fontName = data.readString();
    // The font file has no length of its own and runs to the end of the tag. In a tag of 20 bytes
    // whose name takes 5, it gets 20 - 2 - 1 - 5 = 12 bytes.
    if (this.hasFontData && data.position < end) this.fontData = data.readView(end - data.position);
  }
  __publishBody(data: SWFData): void {
    // Has to happen before the flag byte is written. Font data that was assigned in code sets the
    // flag, while a flag that is already set stays set.
    this.hasFontData ||= this.fontData.length > 0;
    data.writeNumber(2, this.characterId);
    data.writeUI8(flagsOf(this, FLAGS));
    data.writeString(this.fontName);
    data.writeBytes(this.fontData);
  }
  clone(): TagDefineFont4 {
    return copyFields(this, new TagDefineFont4());
  }
  override __text(): string {
    const { characterId, fontName, hasFontData, italic, bold } = this;
    return `ID: ${characterId}, FontName: ${fontName}, HasFontData: ${hasFontData}, Italic: ${italic}, Bold: ${bold}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFont4', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineFont4', 10);
  }
}
