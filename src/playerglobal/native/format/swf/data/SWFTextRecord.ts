import { ASError, define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { listing } from '../text';
import { colorToString, copyFields, readColor, writeColor } from './records';
import { SWFGlyphEntry } from './SWFGlyphEntry';

/**
 * Flags of a text record. The first four tell which values the record changes; the others stay as in the previous
 * record. TEXT_RECORD is always set, because a zero byte instead of the flags ends the list of records.
 */
export const TextStyle = { X_OFFSET: 0x01, Y_OFFSET: 0x02, COLOR: 0x04, FONT: 0x08, TEXT_RECORD: 0x80 } as const;

/**
 * Converts the generation of a text tag to the `level` for `readColor`: colours of texts have alpha from the second
 * generation on, colours of drawings only from the third.
 */
const colorLevel = (level: uint): uint => level + 1;

/** A run of glyphs with the same font, size and colour, on one line. */
export class SWFTextRecord {
  styles: uint = 0; // flags of `TextStyle`
  fontId: uint = 0;
  textColor: uint = 0xff000000;
  xOffset: number = 0; // in pixels
  yOffset: number = 0;
  textHeight: uint = 0; // in whole pixels
  glyphEntries: SWFGlyphEntry[] = [];
  level: uint = 1;
  constructor(
    data: SWFData | null = null,
    glyphBits: uint = 0,
    advanceBits: uint = 0,
    previousRecord: SWFTextRecord | null = null,
    level: uint = 1,
  ) {
    if (data) this.parse(data, glyphBits, advanceBits, previousRecord, level);
  }
  /** Reads the next record of a text. Returns null at the end of the list. */
  static readNext(
    data: SWFData,
    glyphBits: uint,
    advanceBits: uint,
    previousRecord: SWFTextRecord | null,
    level: uint,
  ): SWFTextRecord | null {
    if (!data.readUI8()) return null;
    data.position--;
    return new SWFTextRecord(data, glyphBits, advanceBits, previousRecord, level);
  }
  get type(): uint {
    return this.styles >> 7;
  }
  parse(
    data: SWFData,
    glyphBits: uint,
    advanceBits: uint,
    previousRecord: SWFTextRecord | null = null,
    level: uint = 1,
  ): void {
    const styles = data.readUI8();
    if (previousRecord) this.continueFrom(previousRecord);
    this.styles = styles;
    this.level = level;
    if (styles & TextStyle.FONT) this.fontId = data.readUI16();
    if (styles & TextStyle.COLOR) this.textColor = readColor(data, colorLevel(level));
    if (styles & TextStyle.X_OFFSET) this.xOffset = data.readSI16() / 20;
    if (styles & TextStyle.Y_OFFSET) this.yOffset = data.readSI16() / 20;
    if (styles & TextStyle.FONT) this.textHeight = Math.trunc(data.readUI16() / 20);
    const count = data.readUI8();
    if (count > 1 && !glyphBits && !advanceBits) throw new ASError('A text has glyphs without a size in the file');
    for (let i = 0; i < count; i++) this.glyphEntries.push(new SWFGlyphEntry(data, glyphBits, advanceBits));
  }
  private continueFrom({ fontId, textColor, xOffset, yOffset, textHeight }: SWFTextRecord): void {
    Object.assign(this, { fontId, textColor, xOffset, yOffset, textHeight });
  }
  /** Returns `styles` plus the flags of all values that differ from the previous record. */
  private stylesToWrite(previous: SWFTextRecord): uint {
    let styles = this.styles | TextStyle.TEXT_RECORD;
    if (this.fontId !== previous.fontId || this.textHeight !== previous.textHeight) styles |= TextStyle.FONT;
    if (this.textColor !== previous.textColor) styles |= TextStyle.COLOR;
    if (this.xOffset !== previous.xOffset) styles |= TextStyle.X_OFFSET;
    if (this.yOffset !== previous.yOffset) styles |= TextStyle.Y_OFFSET;
    return styles;
  }
  publish(
    data: SWFData,
    glyphBits: uint,
    advanceBits: uint,
    previousRecord: SWFTextRecord | null = null,
    level: uint = 1,
  ): void {
    const styles = this.stylesToWrite(previousRecord ?? new SWFTextRecord());
    this.styles = styles;
    this.level = level;
    data.writeUI8(styles);
    if (styles & TextStyle.FONT) data.writeNumber(2, this.fontId);
    if (styles & TextStyle.COLOR) writeColor(data, this.textColor, colorLevel(level));
    if (styles & TextStyle.X_OFFSET) data.writeSI16(Math.round(this.xOffset * 20));
    if (styles & TextStyle.Y_OFFSET) data.writeSI16(Math.round(this.yOffset * 20));
    if (styles & TextStyle.FONT) data.writeNumber(2, this.textHeight * 20);
    data.writeNumber(1, this.glyphEntries.length);
    for (const entry of this.glyphEntries) entry.publish(data, glyphBits, advanceBits);
  }
  clone(): SWFTextRecord {
    return copyFields(this, new SWFTextRecord());
  }
  toString(indent: uint = 0): string {
    const { styles } = this;
    const parts: string[] = [];
    if (styles & TextStyle.FONT) parts.push(`FontID: ${this.fontId}`, `TextHeight: ${this.textHeight}`);
    if (styles & TextStyle.COLOR) parts.push(`TextColor: ${colorToString(this.textColor, colorLevel(this.level))}`);
    if (styles & TextStyle.X_OFFSET) parts.push(`XOffset: ${this.xOffset}`);
    if (styles & TextStyle.Y_OFFSET) parts.push(`YOffset: ${this.yOffset}`);
    return `[SWFTextRecord] ${parts.join(', ')}${listing('GlyphEntries', this.glyphEntries, indent + 2)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFTextRecord', { plain: true });
  }
}
