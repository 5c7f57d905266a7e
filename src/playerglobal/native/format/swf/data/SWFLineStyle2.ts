/*
 * Extends the line style with caps, joints, scaling flags and an optional fill. The width comes
 * first, then the stroke settings, then either a fill or a colour, as `hasFillFlag` says.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { ColorUtils } from '../utils/ColorUtils';
import { LineCapsStyle, LineJointStyle } from './consts/enumerations';
import { SWFFillStyle } from './SWFFillStyle';
import { SWFLineStyle } from './SWFLineStyle';

export class SWFLineStyle2 extends SWFLineStyle {
  /**
   * Called from the inherited constructor. A field with an initial value declared in this class
   * would be reset after parsing.
   */
  override parse(data: SWFData, level: uint = 1): void {
    this._level = level;
    this.width = data.readUI16();
    this.__parseStroke(data);
    if (this.hasFillFlag) this.fillType = new SWFFillStyle(data, level);
    else this.color = data.readRGBA();
  }
  override publish(data: SWFData, level: uint = 1): void {
    data.writeNumber(2, this.width);
    // Must be set before the stroke is written, because the flag tells the reader whether a fill
    // or a colour follows.
    this.hasFillFlag = this.fillType !== null;
    this.__publishStroke(data);
    if (this.fillType) this.fillType.publish(data, level);
    else data.writeRGBA(this.color);
  }
  override toString(): string {
    const { width, startCapsStyle, endCapsStyle, jointStyle, fillType } = this;
    const parts = [
      `[SWFLineStyle2] Width: ${width}`,
      `StartCaps: ${LineCapsStyle.toString(startCapsStyle)}`,
      `EndCaps: ${LineCapsStyle.toString(endCapsStyle)}`,
      `Joint: ${LineJointStyle.toString(jointStyle)}`,
    ];
    if (this.noClose) parts.push('NoClose');
    if (this.noHScaleFlag) parts.push('NoHScale');
    if (this.noVScaleFlag) parts.push('NoVScale');
    if (this.pixelHintingFlag) parts.push('PixelHinting');
    parts.push(fillType ? `Fill: ${fillType}` : `Color: ${ColorUtils.rgbaToString(this.color)}`);
    return parts.join(', ');
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFLineStyle2', { plain: true });
  }
}
