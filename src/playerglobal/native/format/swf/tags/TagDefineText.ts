/*
 * Reads and writes a block of static text as a list of records with glyphs. The records share two
 * bit widths, one for glyph indexes and one for advances, which `parse` reads ahead of them and
 * `__publishBody` computes from all glyphs. Both pass the previous record along, because a record
 * is read and written in relation to the one before it.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';
import { copyFields } from '../data/records';
import { publishMatrix, SWFMatrix } from '../data/SWFMatrix';
import { SWFRectangle } from '../data/SWFRectangle';
import { SWFTextRecord } from '../data/SWFTextRecord';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { newLine } from '../text';
import { IDefinitionTag } from './ITag';
import { Tag } from './Tag';

/** A text that never changes: glyphs and their positions. */
export class TagDefineText extends Tag implements IDefinitionTag {
  static readonly TYPE: uint = 11;
  characterId: uint = 0;
  textBounds: SWFRectangle = SWFRectangle.__empty();
  textMatrix: Matrix = new SWFMatrix();
  records: SWFTextRecord[] = [];

  parse(data: SWFData): void {
    this.characterId = data.readUI16();
    this.textBounds.parse(data);
    this.textMatrix = new SWFMatrix(data);
    // These two widths apply to all records below and are not stored in the tag object; publishing
    // computes them again.
    const glyphBits = data.readUI8();
    const advanceBits = data.readUI8();
    // There is no stored count. The loop ends when `readNext` returns null.
    for (let previous: SWFTextRecord | null = null; ; ) {
      previous = SWFTextRecord.readNext(data, glyphBits, advanceBits, previous, this.level);
      if (!previous) return;
      this.records.push(previous);
    }
  }
  __publishBody(data: SWFData): void {
    // The widths must fit the glyphs of all records, so they are collected before anything is
    // written.
    const glyphs = this.records.flatMap((record) => record.glyphEntries);
    const indexes = glyphs.map((glyph) => glyph.index);
    // The largest index decides: 5 needs 3 bits. If every index is 0, the width is still raised to
    // 1.
    const glyphBits = Math.max(data.calculateMaxBits(false, indexes), 1); // readers reject glyphs of 0 bits
    const advances = glyphs.map((glyph) => glyph.__advanceInTwips());
    // Advances can be negative, so the width includes a sign bit: 300 needs 9 + 1 = 10 bits.
    const advanceBits = data.calculateMaxBits(true, advances);
    data.writeNumber(2, this.characterId);
    this.textBounds.publish(data);
    publishMatrix(data, this.textMatrix);
    data.writeUI8(glyphBits);
    data.writeUI8(advanceBits);
    let previous: SWFTextRecord | null = null;
    for (const record of this.records) {
      // Must get the same widths that were written above, or the records could not be read back.
      record.publish(data, glyphBits, advanceBits, previous, this.level);
      previous = record;
    }
    // A zero byte in place of another record ends the list.
    data.writeUI8(0);
  }
  clone(): TagDefineText {
    const { characterId, textBounds, textMatrix, records } = this;
    // Uses the class of this object, so that cloning an instance of a subclass gives that subclass
    // again.
    const copy = new (this.constructor as typeof TagDefineText)();
    return copyFields({ characterId, textBounds, textMatrix, records }, copy);
  }
  override __text(indent: uint): string {
    const { characterId, textBounds, textMatrix, records } = this;
    const glyphIndent = this.level > 1 ? 0 : indent + 4;
    const lines = records.map((record, i) => `${newLine(indent + 4)}[${i}] ${record.toString(glyphIndent)}`);
    if (lines.length) lines.unshift(`${newLine(indent + 2)}TextRecords:`);
    return `ID: ${characterId}, Bounds: ${textBounds}, Matrix: ${textMatrix}${lines.join('')}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineText', { plain: true, implements: [IDefinitionTag] });
    SWFTagFactory.register(this, 'DefineText', 1);
  }
}
