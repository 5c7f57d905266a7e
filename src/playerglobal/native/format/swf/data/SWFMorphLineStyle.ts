/*
 * Keeps the start and end of a line's width and colour and derives the line style for a moment of
 * the morph. The stroke settings inherited from `Stroke` have a single value for the whole morph.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { ColorUtils } from '../utils/ColorUtils';
import { Stroke } from './Stroke';
import { SWFLineStyle } from './SWFLineStyle';
import type { SWFMorphFillStyle } from './SWFMorphFillStyle';

/**
 * A line style that changes during a morph. Films store only widths and colours; `SWFMorphLineStyle2` also stores the
 * other properties.
 */
export class SWFMorphLineStyle extends Stroke {
  startWidth: uint = 0; // in twips
  endWidth: uint = 0;
  startColor: uint = 0;
  endColor: uint = 0;
  fillType: SWFMorphFillStyle | null = null; // replaces the colours if set
  constructor(data: SWFData | null = null, level: uint = 1) {
    super();
    if (data) this.parse(data, level);
  }
  /**
   * Two widths followed by two colours, 12 bytes in all. The colours always have alpha, so the
   * level is not used.
   */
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
  /**
   * Also serves `SWFMorphLineStyle2`. The result is a plain `SWFLineStyle` in both cases, whose
   * `publish` writes just width and colour.
   */
  getMorphedLineStyle(ratio: number = 0): SWFLineStyle {
    const style = new SWFLineStyle();
    // Whole twips: from 20 to 41, a ratio of 0.5 gives 30.5 and then 30.
    style.width = Math.trunc(this.startWidth + (this.endWidth - this.startWidth) * ratio);
    // A fill takes precedence, and `color` then keeps its initial 0.
    if (this.fillType) style.fillType = this.fillType.getMorphedFillStyle(ratio);
    else style.color = ColorUtils.interpolate(this.startColor, this.endColor, ratio);
    style.__copyStroke(this);
    return style;
  }
  override toString(): string {
    const { startWidth, endWidth, startColor, endColor, fillType } = this;
    const colors = `StartColor: ${ColorUtils.rgbaToString(startColor)}, EndColor: ${ColorUtils.rgbaToString(endColor)}`;
    return `[SWFMorphLineStyle] StartWidth: ${startWidth}, EndWidth: ${endWidth}, ${fillType ? `Fill: ${fillType}` : colors}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFMorphLineStyle', { plain: true });
  }
}
