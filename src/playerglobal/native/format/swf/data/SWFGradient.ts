/*
 * Reads and writes the colours of a gradient along with its spread and interpolation modes.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { checkLimit, copyFields } from './records';
import { SWFGradientRecord } from './SWFGradientRecord';

export class SWFGradient {
  spreadMode: uint = 0; // a value of `GradientSpreadMode`
  interpolationMode: uint = 0; // a value of `GradientInterpolationMode`
  records: SWFGradientRecord[] = [];
  /**
   * Declared here, though `SWFFocalGradient` stores it, so that a morph can set it on a plain
   * gradient.
   */
  focalPoint: number = 0; // -1 to 1, 0: centre
  constructor(data: SWFData | null = null, level: uint = 1) {
    if (data) this.parse(data, level);
  }
  parse(data: SWFData, level: uint = 1): void {
    // The header starts on a byte boundary and fills one byte: 0x52 is 01 01 0010, spread mode 1,
    // interpolation mode 1 and two records.
    data.bitsPending = 0;
    this.spreadMode = data.readUB(2);
    this.interpolationMode = data.readUB(2);
    // Records are appended, so `parse` expects an object whose list is empty.
    for (let n = data.readUB(4); n > 0; n--) this.records.push(new SWFGradientRecord(data, level));
  }
  publish(data: SWFData, level: uint = 1): void {
    // The count has four bits, hence the limit of 15.
    checkLimit(this.records.length, 15, 'colours of a gradient');
    data.bitsPending = 0;
    data.writeUB(2, this.spreadMode);
    data.writeUB(2, this.interpolationMode);
    data.writeUB(4, this.records.length);
    for (const record of this.records) record.publish(data, level);
  }
  clone(): SWFGradient {
    return copyFields(this, new SWFGradient());
  }
  toString(): string {
    return `(${this.records.join(',')}), SpreadMode: ${this.spreadMode}, InterpolationMode: ${this.interpolationMode}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFGradient', { plain: true });
  }
}
