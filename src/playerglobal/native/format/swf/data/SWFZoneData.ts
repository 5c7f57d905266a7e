/*
 * Holds two 16-bit floating-point numbers and converts them from and to the film's bytes. Reading
 * and writing use the same order, so a parsed value can be published again.
 */
import { define } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { copyFields } from './records';

export class SWFZoneData {
  /**
   * NaN until `parse` or a caller sets it.
   */
  alignmentCoordinate: number = Number.NaN;
  range: number = Number.NaN;
  constructor(data: SWFData | null = null) {
    if (data) this.parse(data);
  }
  parse(data: SWFData): void {
    this.alignmentCoordinate = data.readFLOAT16();
    this.range = data.readFLOAT16();
  }
  publish(data: SWFData): void {
    data.writeFLOAT16(this.alignmentCoordinate);
    data.writeFLOAT16(this.range);
  }
  clone(): SWFZoneData {
    return copyFields(this, new SWFZoneData());
  }
  toString(): string {
    return `AlignmentCoordinate: ${this.alignmentCoordinate}, Range: ${this.range}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFZoneData', { plain: true });
  }
}
