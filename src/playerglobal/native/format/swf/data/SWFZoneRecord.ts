/*
 * Reads and writes one glyph's list of zones together with two flags. The list comes first, after
 * a one-byte count, and a byte with the flags ends the record. Each zone handles its own bytes.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { newLine } from '../text';
import { copyFields } from './records';
import { SWFZoneData } from './SWFZoneData';

/** Hints for a glyph: the zones in which its stems should align with whole pixels. */
export class SWFZoneRecord {
  zoneData: SWFZoneData[] = [];
  maskX: boolean = false;
  maskY: boolean = false;
  constructor(data: SWFData | null = null) {
    if (data) this.parse(data);
  }
  parse(data: SWFData): void {
    // Appends to `zoneData`, so the list should be empty beforehand. A count of 0 leaves it as it
    // is.
    for (let n = data.readUI8(); n > 0; n--) this.zoneData.push(new SWFZoneData(data));
    const masks = data.readUI8();
    // Bit 0 is X and bit 1 is Y: a byte of 2 gives `maskX` false and `maskY` true. Higher bits are
    // dropped and written as 0.
    this.maskX = (masks & 1) !== 0;
    this.maskY = (masks & 2) !== 0;
  }
  publish(data: SWFData): void {
    data.writeNumber(1, this.zoneData.length);
    for (const zone of this.zoneData) zone.publish(data);
    data.writeUI8((this.maskX ? 1 : 0) | (this.maskY ? 2 : 0));
  }
  clone(): SWFZoneRecord {
    return copyFields(this, new SWFZoneRecord());
  }
  toString(indent: uint = 0): string {
    const zones = this.zoneData.map((zone, i) => `${newLine(indent + 2)}[${i}] ${zone}`);
    return `MaskY: ${this.maskY}, MaskX: ${this.maskX}${zones.join('')}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFZoneRecord', { plain: true });
  }
}
