import type { WebGLContext2D } from '../../../../contracts/context2d';
import type { DisplayObject } from '../../../../contracts/display';
import { define, type uint } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import { CacheDisplayObjectPart } from './CacheDisplayObjectPart';

/** A straight line with round ends. It is never hit. */
export class CacheDisplayObjectPartStroke extends CacheDisplayObjectPart {
  thickness = 0;
  color: uint = 0;
  ends: [x1: number, y1: number, x2: number, y2: number] = [0, 0, 0, 0];
  override draw(_object: DisplayObject, ctx: WebGLContext2D, world: Matrix): void {
    ctx.setTransformFromMatrix(world);
    ctx.drawLine(...this.ends, this.thickness, this.color, true, true);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPartStroke', { plain: true });
  }
}
