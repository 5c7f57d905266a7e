import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { colorToString, copyFields, readColor, writeColor } from './records';
import { Stroke } from './Stroke';
import type { SWFFillStyle } from './SWFFillStyle';

/** A line style of a shape. Films store only its width and colour; `SWFLineStyle2` also stores the other properties. */
export class SWFLineStyle extends Stroke {
  width: uint = 0; // in twips
  color: uint = 0;
  fillType: SWFFillStyle | null = null; // replaces the colour if set
  _level: uint = 0;
  constructor(data: SWFData | null = null, level: uint = 1) {
    super();
    if (data) this.parse(data, level);
  }
  parse(data: SWFData, level: uint = 1): void {
    this._level = level;
    this.width = data.readUI16();
    this.color = readColor(data, level);
  }
  publish(data: SWFData, level: uint = 1): void {
    data.writeNumber(2, this.width);
    writeColor(data, this.color, level);
  }
  clone(): SWFLineStyle {
    return copyFields(this, new SWFLineStyle());
  }
  override toString(): string {
    return `[SWFLineStyle] Width: ${this.width} Color: ${colorToString(this.color, this._level)}`;
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFLineStyle', { plain: true });
  }
}
