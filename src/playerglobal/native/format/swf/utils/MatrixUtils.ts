/*
 * Blends two matrices linearly, component by component, into a new `SWFMatrix`; neither input is
 * changed.
 */
import { define } from '../../../../../kernel/asc';
import type { Matrix } from '../../../../geom/Matrix';
import { SWFMatrix } from '../data/SWFMatrix';

export class MatrixUtils {
  static interpolate(from: Matrix, to: Matrix, ratio: number): SWFMatrix {
    // The ratio isn't clamped: 0 gives `start`, 0.25 between 10 and 30 gives 15, and a ratio
    // outside 0 to 1 extrapolates.
    const between = (start: number, end: number) => start + (end - start) * ratio;
    return new SWFMatrix().__setTo(
      between(from.a, to.a),
      between(from.b, to.b),
      between(from.c, to.c),
      between(from.d, to.d),
      between(from.tx, to.tx),
      between(from.ty, to.ty),
    );
  }
  static {
    define(this, 'flash.__native.format.swf.utils::MatrixUtils', { plain: true });
  }
}
