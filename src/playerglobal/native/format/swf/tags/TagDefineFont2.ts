/*
 * Reads and writes a font with its character codes and optional metrics. `parse` keeps the glyphs
 * and the tables behind the metrics as undecoded bytes, and `__publishBody` writes these bytes
 * back if they exist. For a font built in code, both parts are encoded from the public tables
 * instead. The flags byte comes early but depends on the glyphs and codes, so everything that can
 * change a flag has to happen before it is written.
 */
import { ASError, define, type int, type uint } from '../../../../../kernel/asc';
import type { ByteArray } from '../../../../utils/ByteArray';
import { hooks } from '../../../hooks';
import { flagsOf, setFlags } from '../data/records';
import type { SWFKerningRecord } from '../data/SWFKerningRecord';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFShape } from '../data/SWFShape';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import { SWFData } from '../SWFData';
import { newLine } from '../text';
import { TagDefineFont } from './TagDefineFont';

/**
 * The keys are the names of the boolean fields below. `setFlags` and `flagsOf` use them to convert
 * between the fields and the flags byte, so a field and its key have to be renamed together.
 */
const FLAGS = {
  hasLayout: 0x80,
  shiftJIS: 0x40,
  smallText: 0x20,
  ansi: 0x10,
  wideOffsets: 0x08,
  wideCodes: 0x04,
  italic: 0x02,
  bold: 0x01,
};
const CODES_PER_LINE = 16;

/** A font with its name, style, character codes and metrics. */
export class TagDefineFont2 extends TagDefineFont {
  static override readonly TYPE: uint = 48;
  hasLayout: boolean = false;
  shiftJIS: boolean = false;
  smallText: boolean = false;
  ansi: boolean = false;
  wideOffsets: boolean = false;
  wideCodes: boolean = false;
  italic: boolean = false;
  bold: boolean = false;
  languageCode: uint = 0;
  fontName: string = '';
  /** The character code of each glyph. */
  codeTable: uint[] = [];
  ascent: uint = 0; // in twentieths of a unit of the font file, like `descent` and `leading`
  descent: uint = 0;
  leading: int = 0;
  fontAdvanceTable: int[] | null = null;
  fontBoundsTable: SWFRectangle[] | null = null;
  fontKerningTable: SWFKerningRecord[] | null = null;
  /** The advances, bounds and kerning as stored in the film. They are never decoded, because nothing needs them. */
  private layoutData: ByteArray | null = null;

  override parse(data: SWFData, length: uint, _version: uint): void {
    const end = data.position + length;
    this.characterId = data.readUI16();
    // Has to come before the glyphs and codes, because `wideOffsets` and `wideCodes` give the
    // widths of their entries.
    setFlags(this, FLAGS, data.readUI8());
    this.languageCode = data.readLANGCODE();
    const nameLength = data.readUI8();
    if (nameLength) {
      // The stored length includes the terminating zero. "Arial" has the length 6, so 5 bytes are
      // read and one is skipped. A length of 0 has no terminator either.
      this.fontName = data.readUTFBytes(nameLength - 1);
      data.skipBytes(1); // terminating zero
    }
    const glyphs = data.readUI16();
    // A font without glyphs has neither offsets nor codes, so the layout follows directly.
    if (glyphs) {
      this.__glyphData = this.readGlyphs(data, glyphs);
      this.codeTable = data.readList(glyphs, () => (this.wideCodes ? data.readUI16() : data.readUI8()));
    }
    // Fonts without a layout end here and aren't passed to `storeFont`.
    if (!this.hasLayout) return;
    this.ascent = data.readUI16();
    this.descent = data.readUI16();
    this.leading = data.readSI16();
    this.layoutData = data.readView(Math.max(end - data.position, 0));
    hooks.storeFont?.(this);
  }
  /**
   * Returns the stored offsets and shapes of all glyphs. Reads through the shapes to find their end, because the
   * offsets may be wrong.
   */
  private readGlyphs(data: SWFData, glyphs: uint): ByteArray {
    const start = data.position;
    // There is one more offset than glyphs, for the position of the character codes. For 10 glyphs
    // the offsets take 22 bytes, or 44 if they are wide.
    data.skipBytes((glyphs + 1) * (this.wideOffsets ? 4 : 2));
    for (let i = 0; i < glyphs; i++) SWFShape.skip(data);
    const length = data.position - start;
    // Goes back so that the view covers the offsets as well as the shapes. They have to stay
    // together, because the offsets count from their own start.
    data.position = start;
    return data.readView(length);
  }

  override __publishBody(data: SWFData, _version: uint): void {
    const { codeTable } = this;
    // The number of codes is written as the number of glyphs, so further shapes would be lost.
    // Codes without a shape are allowed and get an empty one.
    if (this.glyphShapeTable.length > codeTable.length)
      throw new ASError(`Font ${this.fontName} has glyphs without a character code`);
    const glyphs = new SWFData();
    // Stored glyphs keep their offsets, so `wideOffsets` must keep the value that was read. For
    // new glyphs, the encoder decides the width, which is why this runs before the flags are
    // written.
    if (this.__glyphData) glyphs.writeBytes(this.__glyphData);
    else if (codeTable.length) this.wideOffsets = this.__publishGlyphs(glyphs, codeTable.length, true).wideOffsets;
    // One code above 255, such as 8364 for the euro sign, makes all codes two bytes wide. A font
    // that already has wide codes keeps them.
    this.wideCodes ||= codeTable.some((code) => code > 255);
    this.hasLayout ||= Boolean(this.ascent || this.descent || this.leading || this.fontAdvanceTable);
    const name = new SWFData();
    name.writeUTFBytes(this.fontName);
    name.writeUI8(0); // terminating zero

    data.writeNumber(2, this.characterId);
    data.writeUI8(flagsOf(this, FLAGS));
    data.writeLANGCODE(this.languageCode);
    // Counts the terminating zero, so an empty name has the length 1.
    data.writeNumber(1, name.length);
    data.writeBytes(name);
    data.writeNumber(2, codeTable.length);
    data.writeBytes(glyphs);
    for (const code of codeTable) data.writeNumber(this.wideCodes ? 2 : 1, code);
    if (this.hasLayout) this.publishLayout(data);
  }
  private publishLayout(data: SWFData): void {
    data.writeNumber(2, this.ascent);
    data.writeNumber(2, this.descent);
    data.writeSI16(this.leading);
    // Stored tables take precedence over `fontAdvanceTable`, `fontBoundsTable` and
    // `fontKerningTable`. Only the three values above can be changed in a font that was read with
    // a layout.
    if (this.layoutData) {
      data.writeBytes(this.layoutData);
      return;
    }
    const noBounds = SWFRectangle.__empty();
    // Writes one entry per character code, because the tables have no length of their own. Missing
    // advances become 0 and missing bounds an empty rectangle.
    this.codeTable.forEach((_, i) => void data.writeSI16(this.fontAdvanceTable?.[i] ?? 0));
    this.codeTable.forEach((_, i) => void (this.fontBoundsTable?.[i] ?? noBounds).publish(data));
    const kerning = this.fontKerningTable ?? [];
    // The count is needed even if there is no kerning.
    data.writeNumber(2, kerning.length);
    // The records contain character codes, which have to be as wide as those in the code table.
    for (const record of kerning) record.publish(data, this.wideCodes);
  }

  override __text(indent: uint): string {
    const { characterId, fontName, italic, bold, glyphShapeTable, codeTable } = this;
    let text = `ID: ${characterId}, FontName: ${fontName}, Italic: ${italic}, Bold: ${bold}, Glyphs: ${glyphShapeTable.length}`;
    if (this.hasLayout)
      for (const [name, value] of [
        ['Ascent', this.ascent],
        ['Descent', this.descent],
        ['Leading', this.leading],
      ])
        text += `${newLine(indent + 2)}${name}: ${value}`;
    if (codeTable.length) text += `${newLine(indent + 2)}CodeTable:`;
    // 40 codes give two lines of 16 and one of 8.
    for (let i = 0; i < codeTable.length; i += CODES_PER_LINE)
      text += newLine(indent + 4) + codeTable.slice(i, i + CODES_PER_LINE).join(', ');
    return text;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFont2', { plain: true });
    SWFTagFactory.register(this, 'DefineFont2', 3, 2);
  }
}
