import { Matrix } from '../../geom/Matrix';

/** Returns the thickness with which to draw a line under this matrix, so that it is at least one canvas pixel thick. */
export function lineWidth(thickness: number, matrix: Matrix): number {
  const scaleX = matrix.__getAbsoluteScaleX();
  if (thickness * scaleX < 1) return 1 / (scaleX || 1);
  const scaleY = matrix.__getAbsoluteScaleY();
  return thickness * scaleY < 1 ? 1 / (scaleY || 1) : thickness;
}

const pen = new Matrix();
/**
 * A matrix counts as squeezing if it turns a circle into an ellipse whose width is less than this fraction of its
 * length.
 */
const EVEN = 0.99;

/**
 * For thin lines in a squeezed drawing, such as a card that turns over: with a single thickness, some of them would
 * vanish or others would look too thick. Returns the matrix under which to stroke these lines with a thickness of 1,
 * after their points were transformed by the drawing's own matrix. The next call overwrites the result. Returns null if
 * `lineWidth` is sufficient.
 */
export function squeezedPen(thickness: number, { a, b, c, d }: Matrix): Matrix | null {
  // the matrix turns a circle into an ellipse; these two values give its proportions and its direction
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
