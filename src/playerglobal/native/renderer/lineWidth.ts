import { Matrix } from '../../geom/Matrix';

/** The thickness to draw a line with under this matrix: at least one canvas pixel. */
export function lineWidth(thickness: number, matrix: Matrix): number {
  const scaleX = matrix.__getAbsoluteScaleX();
  if (thickness * scaleX < 1) return 1 / (scaleX || 1);
  const scaleY = matrix.__getAbsoluteScaleY();
  return thickness * scaleY < 1 ? 1 / (scaleY || 1) : thickness;
}

const pen = new Matrix();
/** A matrix squeezes if what it makes of a square is less than this share of its length wide. */
const EVEN = 0.99;

/**
 * In a squeezed drawing, as a card that turns over, no thickness is right for thin lines: some would vanish, or others swell.
 * Answers the matrix under which they are drawn 1 thick, with their points where the drawing's own takes them; it is good until the next call.
 * Null: `lineWidth` is right.
 */
export function squeezedPen(thickness: number, { a, b, c, d }: Matrix): Matrix | null {
  const half = Math.sqrt((a + d) ** 2 + (b - c) ** 2) / 2;
  const rest = Math.sqrt((a - d) ** 2 + (b + c) ** 2) / 2;
  const long = half + rest;
  const short = Math.abs(half - rest);
  if (thickness * short >= 1 || short >= EVEN * long) return null;
  const angle = (Math.atan2(b - c, a + d) + Math.atan2(b + c, a - d)) / 2; // of the long side
  const [cos, sin, size] = [Math.cos(angle), Math.sin(angle), Math.max(1, thickness * long)];
  return pen.__setTo(cos * size, sin * size, -sin, cos, 0, 0);
}
