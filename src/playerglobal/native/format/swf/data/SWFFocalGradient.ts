/*
 * Adds the focal point to a gradient, stored directly after the colour records that the base class
 * reads and writes.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { SWFGradient } from './SWFGradient';

export class SWFFocalGradient extends SWFGradient {
  override parse(data: SWFData, level: uint = 1): void {
    super.parse(data, level);
    this.focalPoint = data.readFIXED8();
  }
  override publish(data: SWFData, level: uint = 1): void {
    super.publish(data, level);
    data.writeFIXED8(this.focalPoint);
  }
  /**
   * The focal point is left to `SWFFillStyle.toString`, which appends it for this type.
   */
  override toString(): string {
    return `(${this.records.join(',')})`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFFocalGradient', { plain: true });
  }
}
