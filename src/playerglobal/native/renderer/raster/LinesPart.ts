/*
 * Draws and hit-tests a polyline of one colour as a part of a raster. Drawing uses the object's
 * own matrix unless `squeezedPen` returns a pen matrix; then the points are converted to the space
 * of that matrix, where the line has width 1. Hit tests go the other way and bring the tested
 * point into the space of the object. The module's matrices, point and array are scratch values
 * that all parts share.
 */
import { define, type uint } from '../../../../kernel/asc';
import { Matrix } from '../../../geom/Matrix';
import { Point } from '../../../geom/Point';
import { lineWidth, squeezedPen } from '../lineWidth';
import type { WebGLContext2D } from '../WebGLContext2D';
import { RasterPart, type Sliceable } from './RasterPart';

const converted: number[] = [];
const inverse = new Matrix();
const conversion = new Matrix();
const point = new Point();
/** Converts points from the space of one matrix to that of another. The result is only valid until the next call. */
function convertPoints(points: readonly number[], from: Matrix, to: Matrix): readonly number[] {
  // A point goes through `from` to the canvas and then back through the inverse of `to`, so
  // drawing the result with `to` puts it where it was.
  inverse.__copyFrom(to).invert();
  const { a, b, c, d, tx, ty } = conversion.__copyFrom(from).__concat(inverse);
  converted.length = points.length;
  for (let i = 0; i < points.length; i += 2) {
    const [x, y] = [points[i]!, points[i + 1]!];
    converted[i] = a * x + c * y + tx;
    converted[i + 1] = b * x + d * y + ty;
  }
  return converted;
}

/** Straight lines from point to point (x, y, x, y and so on), with round ends. */
export class LinesPart extends RasterPart {
  thickness = 0;
  color: uint = 0;
  points: number[] = [];
  override draw(_object: Sliceable, ctx: WebGLContext2D, world: Matrix): void {
    const pen = squeezedPen(this.thickness, world);
    ctx.setTransformFromMatrix(pen ?? world);
    if (pen) ctx.shapes.drawLines(convertPoints(this.points, world, pen), 1, this.color);
    else ctx.shapes.drawLines(this.points, lineWidth(this.thickness, world), this.color);
  }
  override hitTest(x: number, y: number, world: Matrix): boolean {
    world.__transformInversePointInPlace(point.__setTo(x, y));
    const { points } = this;
    const radius = lineWidth(this.thickness, world) / 2;
    for (let i = 2; i < points.length; i += 2) {
      const [fromX, fromY] = [points[i - 2]!, points[i - 1]!];
      const dx = points[i]! - fromX;
      const dy = points[i + 1]! - fromY;
      // For a line from (0, 0) to (20, 0), the point (5, 2) gives 100 / 400 = 0.25. A segment of
      // no length gives 0 / 0, and `|| 0` turns that NaN into its start.
      const along = ((point.x - fromX) * dx + (point.y - fromY) * dy) / (dx * dx + dy * dy) || 0;
      // The limits 0 and 1 make the ends round, as points beyond an end are measured from that
      // end.
      const nearest = Math.max(0, Math.min(1, along));
      if (Math.hypot(fromX + nearest * dx - point.x, fromY + nearest * dy - point.y) <= radius) return true;
    }
    return false;
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPartStroke', { plain: true });
  }
}
