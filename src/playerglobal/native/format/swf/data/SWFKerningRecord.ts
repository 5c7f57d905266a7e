/*
 * Reads and writes the spacing correction for a pair of character codes. The record does not store
 * the width of its codes, so the caller must pass the same `wideCodes` for reading as for writing.
 */
import { define, type int, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { copyFields } from './records';

export class SWFKerningRecord {
  code1: uint = 0;
  code2: uint = 0;
  adjustment: int = 0; // in twips
  constructor(data: SWFData | null = null, wideCodes: boolean = false) {
    if (data) this.parse(data, wideCodes);
  }
  /**
   * Takes 4 bytes with narrow codes and 6 with wide ones; the adjustment is a signed 16-bit number
   * in both cases.
   */
  parse(data: SWFData, wideCodes: boolean): void {
    this.code1 = wideCodes ? data.readUI16() : data.readUI8();
    this.code2 = wideCodes ? data.readUI16() : data.readUI8();
    this.adjustment = data.readSI16();
  }
  publish(data: SWFData, wideCodes: boolean): void {
    for (const code of [this.code1, this.code2]) data.writeNumber(wideCodes ? 2 : 1, code);
    data.writeSI16(this.adjustment);
  }
  clone(): SWFKerningRecord {
    return copyFields(this, new SWFKerningRecord());
  }
  toString(): string {
    return `[SWFKerningRecord] Code1: ${this.code1}, Code2: ${this.code2}, Adjustment: ${this.adjustment}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFKerningRecord', { plain: true });
  }
}
