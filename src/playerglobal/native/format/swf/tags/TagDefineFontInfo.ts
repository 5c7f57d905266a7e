/*
 * Reads and writes the font id, name, style flags and character codes of a font. The codes fill
 * the rest of the tag with one or two bytes each, as `wideCodes` tells. A language code is handled
 * just when `langCodeLength` is not 0, which lets a subclass turn it on without overriding a
 * method.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { flagsOf, setFlags } from '../data/records';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';
import { Tag } from './Tag';

const FLAGS = {
  smallText: 0x20,
  shiftJIS: 0x10,
  ansi: 0x08,
  italic: 0x04,
  bold: 0x02,
  wideCodes: 0x01,
};

/** The name and character codes of a font of the first generation. */
export class TagDefineFontInfo extends Tag {
  static readonly TYPE: uint = 13;
  fontId: uint = 0;
  fontName: string = '';
  smallText: boolean = false;
  shiftJIS: boolean = false;
  ansi: boolean = false;
  italic: boolean = false;
  bold: boolean = false;
  wideCodes: boolean = false;
  langCode: uint = 0;
  codeTable: uint[] = [];
  /**
   * `declare` creates no instance field, which would hide the default that is passed to `define`.
   */
  declare readonly langCodeLength: uint;

  parse(data: SWFData, length: uint, _version: uint): void {
    const end = data.position + length;
    this.fontId = data.readUI16();
    const nameLength = data.readUI8();
    this.fontName = nameLength ? data.readUTFBytes(nameLength) : '';
    setFlags(this, FLAGS, data.readUI8());
    if (this.langCodeLength) this.langCode = data.readLANGCODE();
    const codeLength = this.wideCodes ? 2 : 1;
    // With 7 bytes left and wide codes, 7 / 2 = 3.5 is floored to 3 codes. A position past the end
    // counts as 0 codes.
    const codes = Math.max(end - data.position, 0) / codeLength;
    this.codeTable = data.readList(Math.floor(codes), () => (this.wideCodes ? data.readUI16() : data.readUI8()));
  }
  __publishBody(data: SWFData): void {
    // Encoded in its own buffer because the length in bytes precedes the name, and can be greater
    // than the number of characters.
    const name = new SWFData();
    name.writeUTFBytes(this.fontName);
    // One code above 255 makes the whole table wide, as the flag applies to all codes. This must
    // come before the flag byte is written.
    this.wideCodes ||= this.codeTable.some((code) => code > 255);
    data.writeNumber(2, this.fontId);
    data.writeNumber(1, name.length);
    data.writeBytes(name);
    data.writeUI8(flagsOf(this, FLAGS));
    if (this.langCodeLength) data.writeLANGCODE(this.langCode);
    for (const code of this.codeTable) data.writeNumber(this.wideCodes ? 2 : 1, code);
  }
  override __text(): string {
    const { fontId, fontName, italic, bold, langCodeLength, langCode, codeTable } = this;
    const language = langCodeLength ? `, LanguageCode: ${langCode}` : '';
    return `FontID: ${fontId}, FontName: ${fontName}, Italic: ${italic}, Bold: ${bold}${language}, Codes: ${codeTable.length}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFontInfo', { plain: true, defaults: { langCodeLength: 0 } });
    SWFTagFactory.register(this, 'DefineFontInfo', 1);
  }
}
