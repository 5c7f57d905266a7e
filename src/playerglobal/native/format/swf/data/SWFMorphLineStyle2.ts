import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { SWFMorphFillStyle } from './SWFMorphFillStyle';
import { SWFMorphLineStyle } from './SWFMorphLineStyle';
import { readStroke, writeStroke } from './strokes';

export class SWFMorphLineStyle2 extends SWFMorphLineStyle {
  override parse(data: SWFData, level: uint = 1): void {
    this.startWidth = data.readUI16();
    this.endWidth = data.readUI16();
    readStroke(data, this);
    if (this.hasFillFlag) this.fillType = new SWFMorphFillStyle(data, level);
    else {
      this.startColor = data.readRGBA();
      this.endColor = data.readRGBA();
    }
  }
  override publish(data: SWFData, level: uint = 1): void {
    data.writeNumber(2, this.startWidth);
    data.writeNumber(2, this.endWidth);
    writeStroke(data, this);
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
