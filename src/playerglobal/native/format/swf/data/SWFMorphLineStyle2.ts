/*
 * Reads and writes a morphing line with its stroke settings, which stand between the widths and
 * the paint. Morphing itself is inherited.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { SWFMorphFillStyle } from './SWFMorphFillStyle';
import { SWFMorphLineStyle } from './SWFMorphLineStyle';

export class SWFMorphLineStyle2 extends SWFMorphLineStyle {
  override parse(data: SWFData, level: uint = 1): void {
    this.startWidth = data.readUI16();
    this.endWidth = data.readUI16();
    this.__parseStroke(data);
    // The flag comes from the stroke settings just read, so `__parseStroke` has to run first.
    if (this.hasFillFlag) this.fillType = new SWFMorphFillStyle(data, level);
    else {
      this.startColor = data.readRGBA();
      this.endColor = data.readRGBA();
    }
  }
  override publish(data: SWFData, level: uint = 1): void {
    data.writeNumber(2, this.startWidth);
    data.writeNumber(2, this.endWidth);
    // Derived from `fillType` before the stroke is written, so flag and paint agree. With a fill,
    // the two colours are not stored.
    this.hasFillFlag = this.fillType !== null;
    this.__publishStroke(data);
    if (this.fillType) this.fillType.publish(data, level);
    else {
      data.writeRGBA(this.startColor);
      data.writeRGBA(this.endColor);
    }
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMorphLineStyle2', { plain: true });
  }
}
