/*
 * Holds the colour records of a morphing gradient and computes the plain gradient for a given
 * ratio. Each record contains its own start and end, while the spread and interpolation modes are
 * the same for the whole morph.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { checkLimit } from './records';
import { SWFGradient } from './SWFGradient';
import { SWFMorphGradientRecord } from './SWFMorphGradientRecord';

export class SWFMorphGradient {
  spreadMode: uint = 0;
  interpolationMode: uint = 0;
  records: SWFMorphGradientRecord[] = [];
  startFocalPoint: number = 0;
  endFocalPoint: number = 0;
  constructor(data: SWFData | null = null, level: uint = 1) {
    if (data) this.parse(data, level);
  }
  /**
   * The level is accepted because `SWFMorphFillStyle` passes it to either gradient class; the
   * records do not need it.
   */
  parse(data: SWFData, _level: uint = 1): void {
    // Aligns to a byte, which then holds two modes of 2 bits and a count of 4 bits.
    data.bitsPending = 0;
    this.spreadMode = data.readUB(2);
    this.interpolationMode = data.readUB(2);
    for (let n = data.readUB(4); n > 0; n--) this.records.push(new SWFMorphGradientRecord(data));
  }
  publish(data: SWFData, _level: uint = 1): void {
    checkLimit(this.records.length, 15, 'colours of a gradient');
    data.bitsPending = 0;
    data.writeUB(2, this.spreadMode);
    data.writeUB(2, this.interpolationMode);
    data.writeUB(4, this.records.length);
    for (const record of this.records) record.publish(data);
  }
  getMorphedGradient(ratio: number = 0): SWFGradient {
    const gradient = new SWFGradient();
    gradient.spreadMode = this.spreadMode;
    gradient.interpolationMode = this.interpolationMode;
    gradient.records = this.records.map((record) => record.getMorphedGradientRecord(ratio));
    // From -0.5 to 0.5, a ratio of 0.25 gives -0.5 + 1 * 0.25 = -0.25. In a gradient without focal
    // points both are 0, and so is the result.
    gradient.focalPoint = this.startFocalPoint + (this.endFocalPoint - this.startFocalPoint) * ratio;
    return gradient;
  }
  toString(): string {
    return `(${this.records.join(',')}), SpreadMode: ${this.spreadMode}, InterpolationMode: ${this.interpolationMode}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMorphGradient', { plain: true });
  }
}
