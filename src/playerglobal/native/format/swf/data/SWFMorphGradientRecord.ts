/*
 * Stores one colour stop at both ends of a morph and computes the `SWFGradientRecord` in between.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { ColorUtils } from '../utils/ColorUtils';
import { SWFGradientRecord } from './SWFGradientRecord';

export class SWFMorphGradientRecord {
  startRatio: uint = 0;
  startColor: uint = 0;
  endRatio: uint = 0;
  endColor: uint = 0;
  constructor(data: SWFData | null = null) {
    if (data) this.parse(data);
  }
  /**
   * Ten bytes: position and RGBA colour of the start, then the same for the end.
   */
  parse(data: SWFData): void {
    this.startRatio = data.readUI8();
    this.startColor = data.readRGBA();
    this.endRatio = data.readUI8();
    this.endColor = data.readRGBA();
  }
  publish(data: SWFData): void {
    data.writeNumber(1, this.startRatio);
    data.writeRGBA(this.startColor);
    data.writeNumber(1, this.endRatio);
    data.writeRGBA(this.endColor);
  }
  getMorphedGradientRecord(ratio: number = 0): SWFGradientRecord {
    const record = new SWFGradientRecord();
    record.color = ColorUtils.interpolate(this.startColor, this.endColor, ratio);
    // Positions are whole numbers and are written as one byte, so the fraction is dropped: from 10
    // to 20, a ratio of 0.25 gives 12.5 and then 12. Ratios from 0 to 1 keep the result between
    // the two positions.
    record.ratio = Math.trunc(this.startRatio + (this.endRatio - this.startRatio) * ratio);
    return record;
  }
  toString(): string {
    const { startRatio, startColor, endRatio, endColor } = this;
    return `[${startRatio},${ColorUtils.rgbaToString(startColor)},${endRatio},${ColorUtils.rgbaToString(endColor)}]`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMorphGradientRecord', { plain: true });
  }
}
