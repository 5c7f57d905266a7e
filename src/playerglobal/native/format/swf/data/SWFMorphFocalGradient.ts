/*
 * Adds a start and an end focal point to a morph gradient, both stored after all colour records.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { SWFMorphGradient } from './SWFMorphGradient';

export class SWFMorphFocalGradient extends SWFMorphGradient {
  /**
   * The inherited constructor calls this override, so passing data to `new` reads the focal points
   * too. They are declared in the base class, whose `getMorphedGradient` interpolates them.
   */
  override parse(data: SWFData, level: uint = 1): void {
    super.parse(data, level);
    this.startFocalPoint = data.readFIXED8();
    this.endFocalPoint = data.readFIXED8();
  }
  override publish(data: SWFData, level: uint = 1): void {
    super.publish(data, level);
    data.writeFIXED8(this.startFocalPoint);
    data.writeFIXED8(this.endFocalPoint);
  }
  override toString(): string {
    return `${super.toString()}, FocalPoint: ${this.startFocalPoint},${this.endFocalPoint}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMorphFocalGradient', { plain: true });
  }
}
