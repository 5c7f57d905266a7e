/*
 * Reads and writes a font id, a two-bit hint and a run of zone records. The number of records is
 * not stored, so `parse` relies on the tag's length and `__publishBody` simply writes the records
 * one after the other.
 */
import { define, type uint } from '../../../../../kernel/asc';
import { CSMTableHint } from '../data/consts/enumerations';
import { SWFZoneRecord } from '../data/SWFZoneRecord';
import { SWFTagFactory } from '../factories/SWFTagFactory';
import type { SWFData } from '../SWFData';
import { newLine } from '../text';
import { Tag } from './Tag';

/** Hints that align the glyphs of a font with whole pixels. */
export class TagDefineFontAlignZones extends Tag {
  static readonly TYPE: uint = 73;
  fontId: uint = 0;
  csmTableHint: uint = 0;
  /** One record per glyph. */
  zoneTable: SWFZoneRecord[] = [];

  parse(data: SWFData, length: uint, _version: uint): void {
    const end = data.position + length;
    this.fontId = data.readUI16();
    // The hint is in the two highest bits: a byte of 0x80 gives 2. The six lower bits are dropped
    // here and written as zeros.
    this.csmTableHint = data.readUI8() >> 6;
    // Without a stored count, the end of the tag is what stops the loop.
    while (data.position < end) this.zoneTable.push(new SWFZoneRecord(data));
  }
  __publishBody(data: SWFData): void {
    data.writeNumber(2, this.fontId);
    data.writeUI8(this.csmTableHint << 6);
    for (const zone of this.zoneTable) zone.publish(data);
  }
  override __text(indent: uint): string {
    const { fontId, csmTableHint, zoneTable } = this;
    const zones = zoneTable.map((zone, i) => `${newLine(indent + 2)}[${i}] ${zone.toString(indent + 2)}`);
    return `FontID: ${fontId}, CSMTableHint: ${CSMTableHint.toString(csmTableHint)}, Records: ${zones.length}${zones.join('')}`;
  }
  static {
    define(this, 'flash.__native.format.swf.tags::TagDefineFontAlignZones', { plain: true });
    SWFTagFactory.register(this, 'DefineFontAlignZones', 8);
  }
}
