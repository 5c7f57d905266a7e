// The style lists of a shape. They are stored before its records and in style changes.
import type { uint } from '../../../../../kernel/asc';
import type { SWFData } from '../SWFData';
import { convertTo, readCount, writeCount } from './records';
import { SWFFillStyle } from './SWFFillStyle';
import { SWFLineStyle } from './SWFLineStyle';
import { SWFLineStyle2 } from './SWFLineStyle2';

interface StyleLists {
  fillStyles: SWFFillStyle[];
  lineStyles: SWFLineStyle[];
}
/**
 * Levels 1 to 3 share one line style class, and level 4 and above use the other. Reading and
 * writing both choose here, so they agree on the layout.
 */
const lineStyleClass = (level: uint) => (level < 4 ? SWFLineStyle : SWFLineStyle2);

/**
 * Appends to the caller's arrays without emptying them. The fills have to be read first, because
 * the count of the lines follows the last fill.
 */
export function readStyles(data: SWFData, { fillStyles, lineStyles }: StyleLists, level: uint): void {
  // The lists start on a whole byte, so bits left over from bit-packed records are dropped.
  data.bitsPending = 0;
  for (let n = readCount(data, level); n > 0; n--) fillStyles.push(new SWFFillStyle(data, level));
  const LineStyle = lineStyleClass(level);
  for (let n = readCount(data, level); n > 0; n--) lineStyles.push(new LineStyle(data, level));
}

export function writeStyles(data: SWFData, { fillStyles, lineStyles }: StyleLists, level: uint): void {
  data.bitsPending = 0;
  writeCount(data, fillStyles.length, level);
  for (const style of fillStyles) style.publish(data, level);
  writeCount(data, lineStyles.length, level);
  // The class follows from the level being written, not from the one that the style was made with.
  for (const style of lineStyles) convertTo(lineStyleClass(level), style).publish(data, level);
}
