/*
 * Reads and writes a rectangle as four twips values and mirrors them in the pixel properties of
 * `Rectangle`. `__setTwips` is the step that keeps both in agreement; `parse`, `clone` and
 * `__empty` go through it. `publish` looks at the twips alone, so a change of an inherited
 * property is not stored.
 */
import { define, type int } from '../../../../../kernel/asc';
import { Rectangle } from '../../../../geom/Rectangle';
import type { SWFData } from '../SWFData';
import { NumberUtils } from '../utils/NumberUtils';

/** A rectangle of a film. `xmin` to `ymax` are in twips, the inherited properties in pixels. */
export class SWFRectangle extends Rectangle {
  // The initial values are the frame of a new film: 11000 x 8000 twips, or 550 x 400 pixels.
  xmin: int = 0;
  xmax: int = 11000;
  ymin: int = 0;
  ymax: int = 8000;
  constructor(data: SWFData | null = null) {
    super();
    if (data) this.parse(data);
  }
  parse(data: SWFData): void {
    data.bitsPending = 0;
    const bits = data.readUB(5);
    // Arguments are evaluated from left to right, which matches the stored order: both x values,
    // then both y values.
    this.__setTwips(data.readSB(bits), data.readSB(bits), data.readSB(bits), data.readSB(bits));
  }
  publish(data: SWFData): void {
    const { xmin, xmax, ymin, ymax } = this;
    data.bitsPending = 0;
    // One bit count serves all four sides, so the widest value decides it.
    const bits = data.writeBitCount(5, [xmin, xmax, ymin, ymax]);
    for (const side of [xmin, xmax, ymin, ymax]) data.writeSB(bits, side);
  }
  __setTwips(xmin: int, xmax: int, ymin: int, ymax: int): this {
    this.xmin = xmin;
    this.xmax = xmax;
    this.ymin = ymin;
    this.ymax = ymax;
    const x = NumberUtils.roundPixels20(xmin / 20);
    const y = NumberUtils.roundPixels20(ymin / 20);
    const right = NumberUtils.roundPixels20(xmax / 20);
    const bottom = NumberUtils.roundPixels20(ymax / 20);
    // The size is the difference of the rounded edges: 100 to 11100 twips is 5 to 555 pixels, a
    // width of 550.
    return this.__setTo(x, y, right - x, bottom - y);
  }
  static __empty(): SWFRectangle {
    // A new rectangle starts with the size of a frame, so the zeros must be set explicitly.
    return new SWFRectangle().__setTwips(0, 0, 0, 0);
  }
  override clone(): SWFRectangle {
    return new SWFRectangle().__setTwips(this.xmin, this.xmax, this.ymin, this.ymax);
  }
  static {
    define(this, 'flash.__native.format.swf.data::SWFRectangle', { plain: true });
  }
}
