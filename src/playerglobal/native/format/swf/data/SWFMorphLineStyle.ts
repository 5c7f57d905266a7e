import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { ColorUtils } from '../utils/ColorUtils';
import { LineCapsStyle, LineJointStyle } from './consts/enumerations';
import { SWFLineStyle } from './SWFLineStyle';
import type { SWFMorphFillStyle } from './SWFMorphFillStyle';

/** Files hold widths and colours; only the second kind holds the rest. */
export class SWFMorphLineStyle {
  startWidth: uint = 0; // twips
  endWidth: uint = 0;
  startColor: uint = 0;
  endColor: uint = 0;
  startCapsStyle: uint = LineCapsStyle.ROUND;
  endCapsStyle: uint = LineCapsStyle.ROUND;
  jointStyle: uint = LineJointStyle.ROUND;
  hasFillFlag: boolean = false;
  noHScaleFlag: boolean = false;
  noVScaleFlag: boolean = false;
  pixelHintingFlag: boolean = false;
  noClose: boolean = false;
  miterLimitFactor: number = 3;
  fillType: SWFMorphFillStyle | null = null; // in place of the colours
  constructor(data: SWFData | null = null, level: uint = 1) {
    if (data) this.parse(data, level);
  }
  parse(data: SWFData, _level: uint = 1): void {
    this.startWidth = data.readUI16();
    this.endWidth = data.readUI16();
    this.startColor = data.readRGBA();
    this.endColor = data.readRGBA();
  }
  publish(data: SWFData, _level: uint = 1): void {
    data.writeNumber(2, this.startWidth);
    data.writeNumber(2, this.endWidth);
    data.writeRGBA(this.startColor);
    data.writeRGBA(this.endColor);
  }
  getMorphedLineStyle(ratio: number = 0): SWFLineStyle {
    const style = new SWFLineStyle();
    style.width = Math.trunc(this.startWidth + (this.endWidth - this.startWidth) * ratio);
    if (this.fillType) style.fillType = this.fillType.getMorphedFillStyle(ratio);
    else style.color = ColorUtils.interpolate(this.startColor, this.endColor, ratio);
    style.startCapsStyle = this.startCapsStyle;
    style.endCapsStyle = this.endCapsStyle;
    style.jointStyle = this.jointStyle;
    style.hasFillFlag = this.hasFillFlag;
    style.noHScaleFlag = this.noHScaleFlag;
    style.noVScaleFlag = this.noVScaleFlag;
    style.pixelHintingFlag = this.pixelHintingFlag;
    style.noClose = this.noClose;
    style.miterLimitFactor = this.miterLimitFactor;
    return style;
  }
  toString(): string {
    const { startWidth, endWidth, startColor, endColor, fillType } = this;
    const colors = `StartColor: ${ColorUtils.rgbaToString(startColor)}, EndColor: ${ColorUtils.rgbaToString(endColor)}`;
    return `[SWFMorphLineStyle] StartWidth: ${startWidth}, EndWidth: ${endWidth}, ${fillType ? `Fill: ${fillType}` : colors}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMorphLineStyle', { plain: true });
  }
}
