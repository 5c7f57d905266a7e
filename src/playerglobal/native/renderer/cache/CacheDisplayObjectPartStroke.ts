/*
 * Holds a run of connected line points in the record's space and works out the width from the
 * world matrix at each draw.
 */
import { define, type uint } from '../../../../kernel/asc';
import type { DisplayObject } from '../../../display/DisplayObject';
import type { Matrix } from '../../../geom/Matrix';
import type { Context2D } from '../Context2D';
import { lineWidth } from '../lineWidth';
import { CacheDisplayObjectPart } from './CacheDisplayObjectPart';

/** Straight lines from point to point, with round ends. They are never hit. */
export class CacheDisplayObjectPartStroke extends CacheDisplayObjectPart {
  thickness = 0;
  color: uint = 0;
  /**
   * Flat x, y pairs, start point first: a line from 0, 0 to 10, 5 is [0, 0, 10, 5].
   */
  points: number[] = [];
  override draw(_object: DisplayObject, ctx: Context2D, world: Matrix): void {
    ctx.setTransformFromMatrix(world);
    ctx.drawLines(this.points, lineWidth(this.thickness, world), this.color);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPartStroke', { plain: true });
  }
}
