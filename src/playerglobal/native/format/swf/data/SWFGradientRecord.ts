/*
 * Reads and writes one colour stop of a gradient: a position byte followed by a colour whose
 * stored form depends on `level`.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { colorToString, copyFields, readColor, writeColor } from './records';

export class SWFGradientRecord {
  ratio: uint = 0; // position in the gradient, 0 to 255
  color: uint = 0;
  /**
   * Remembered by `parse` so that `toString` prints the colour for the level it was read with.
   * `publish` uses its argument, so a record can be written at another level.
   */
  level: uint = 1;
  constructor(data: SWFData | null = null, level: uint = 1) {
    if (data) this.parse(data, level);
  }
  parse(data: SWFData, level: uint = 1): void {
    this.level = level;
    this.ratio = data.readUI8();
    this.color = readColor(data, level);
  }
  publish(data: SWFData, level: uint = 1): void {
    data.writeNumber(1, this.ratio);
    writeColor(data, this.color, level);
  }
  clone(): SWFGradientRecord {
    return copyFields(this, new SWFGradientRecord());
  }
  toString(): string {
    return `[${this.ratio},${colorToString(this.color, this.level)}]`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFGradientRecord', { plain: true });
  }
}
