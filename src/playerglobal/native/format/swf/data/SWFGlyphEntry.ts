import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { copyFields } from './records';

export class SWFGlyphEntry {
  index: uint = 0; // the index of the glyph in the tables of the font's tag
  advance: number = Number.NaN; // distance to the next glyph in pixels; NaN until it is set, written as 0
  constructor(data: SWFData | null = null, glyphBits: uint = 0, advanceBits: uint = 0) {
    if (data) this.parse(data, glyphBits, advanceBits);
  }
  parse(data: SWFData, glyphBits: uint, advanceBits: uint): void {
    this.index = data.readUB(glyphBits);
    this.advance = data.readSB(advanceBits) / 20;
  }
  publish(data: SWFData, glyphBits: uint, advanceBits: uint): void {
    data.writeUB(glyphBits, this.index);
    data.writeSB(advanceBits, this.__advanceInTwips());
  }
  __advanceInTwips(): number {
    return Math.round(this.advance * 20) || 0;
  }
  clone(): SWFGlyphEntry {
    return copyFields(this, new SWFGlyphEntry());
  }
  toString(): string {
    return `[SWFGlyphEntry] Index: ${this.index}, Advance: ${this.advance}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFGlyphEntry', { plain: true });
  }
}
