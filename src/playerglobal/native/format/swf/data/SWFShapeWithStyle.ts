/*
 * Adds the initial fill and line styles to a shape, which come before its records in the data.
 */
import { define, type uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { listing } from '../text';
import { SWFShape } from './SWFShape';
import { readStyles, writeStyles } from './styles';

export class SWFShapeWithStyle extends SWFShape {
  override parse(data: SWFData, level: uint = 1): void {
    // The lists must be read first, to bring the position to the index widths that the inherited
    // `parse` starts with. `publish` keeps the same order.
    readStyles(data, this, level);
    super.parse(data, level);
  }
  override publish(data: SWFData, level: uint = 1): void {
    writeStyles(data, this, level);
    super.publish(data, level);
  }
  override toString(indent: uint = 0): string {
    return (
      listing('FillStyles', this.fillStyles, indent, 0, 1) +
      listing('LineStyles', this.lineStyles, indent, 0, 1) +
      super.toString(indent)
    );
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFShapeWithStyle', { plain: true });
  }
}
