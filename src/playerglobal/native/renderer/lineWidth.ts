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
  // it makes an ellipse of a disc: how much wider than high that is, and how slanted
  const uneven = (a * a + c * c - b * b - d * d) / 2;
  const slant = a * b + c * d;
  const rest = Math.sqrt(uneven * uneven + slant * slant);
  const long = Math.sqrt((a * a + b * b + c * c + d * d) / 2 + rest);
  const short = Math.abs(a * d - b * c) / long;
  if (thickness * short >= 1 || short >= EVEN * long) return null;
  const size = Math.max(1, thickness * long);
  const cos = Math.sqrt((1 + uneven / rest) / 2);
  const sin = Math.sqrt((1 - uneven / rest) / 2) * (slant < 0 ? -1 : 1);
  return pen.__setTo(cos * size, sin * size, -sin, cos, 0, 0);
}
