import type { Matrix } from '../../geom/Matrix';

/** The thickness to draw a line with under this matrix: at least one canvas pixel. */
export function lineWidth(thickness: number, matrix: Matrix): number {
  const scaleX = matrix.__getAbsoluteScaleX();
  if (thickness * scaleX < 1) return 1 / (scaleX || 1);
  const scaleY = matrix.__getAbsoluteScaleY();
  return thickness * scaleY < 1 ? 1 / (scaleY || 1) : thickness;
}
