import { Matrix } from '../../geom/Matrix';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

const IDENTITY = new Matrix();

/** Writes to `out` the matrix that applies `local` first, then `parent`. */
export function concatenate(local: Matrix | undefined, parent: Matrix | null | undefined, out: Matrix): Matrix {
  out.__copyFrom(local ?? IDENTITY);
  return parent ? out.__concat(parent) : out;
}

/** Where an object is drawn into a bitmap. */
export interface BitmapPlace {
  /** Replaces the object's own matrix and those of its parents. */
  readonly matrix: Matrix;
  /** What counts as the object's place on the stage meanwhile. */
  readonly stage: Matrix;
  /** True if both matrices contain the offset of the object's scroll rectangle. */
  readonly hasScroll: boolean;
}

/**
 * The matrices of an object with a scroll rectangle around it, or that is being drawn into a bitmap. For all other
 * objects, they equal the world matrix.
 */
export class OtherMatrices {
  /**
   * With the offsets of scroll rectangles. Used for hit tests, for drawing masks, to convert points, and to find out
   * whether the object is on the canvas or bitmap.
   */
  readonly render = new Matrix();
  /** Like `render`, but always for the object's place on the stage, even while it is drawn into a bitmap. */
  readonly stage = new Matrix();

  /** `above`: the object whose matrices apply to `o`, too. */
  update(o: DisplayObjectInternal, above: DisplayObjectInternal | null): void {
    const { render, stage } = this;
    const { __bitmapPlace: place, _scrollRect: scroll } = o;
    const own = o.__transform?._matrix;
    concatenate(place?.matrix ?? own, above?.__getRenderTransform(), render);
    concatenate(place?.stage ?? own, above?.__getStageTransform(), stage);
    if (!scroll || place?.hasScroll) return;
    render.__translateTransformed(-scroll.x, -scroll.y);
    stage.__translateTransformed(-scroll.x, -scroll.y);
  }
}
