import { define, type uint } from '../../../../kernel/asc';
import type { DisplayObject } from '../../../display/DisplayObject';
import type { Matrix } from '../../../geom/Matrix';
import type { Context2D } from '../Context2D';
import { lineWidth } from '../lineWidth';
import { CacheDisplayObjectPart } from './CacheDisplayObjectPart';

/** A straight line with round ends. It is never hit. */
export class CacheDisplayObjectPartStroke extends CacheDisplayObjectPart {
  thickness = 0;
  color: uint = 0;
  ends: [x1: number, y1: number, x2: number, y2: number] = [0, 0, 0, 0];
  override draw(_object: DisplayObject, ctx: Context2D, world: Matrix): void {
    // in units of its own width, because no line is drawn with less than one unit
    const { a, b, c, d, tx, ty } = world;
    const unit = lineWidth(this.thickness, world);
    const [x1, y1, x2, y2] = this.ends;
    ctx.setTransform(a * unit, b * unit, c * unit, d * unit, tx, ty);
    ctx.drawLine(x1 / unit, y1 / unit, x2 / unit, y2 / unit, 1, this.color, true, true);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPartStroke', { plain: true });
  }
}
