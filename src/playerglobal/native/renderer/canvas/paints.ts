// Creates the gradients and bitmap patterns with which canvases paint.

import type { int } from '../../../../kernel/asc';
import { GradientType } from '../../../display/enumerations';
import { GRADIENT_SIZE, Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { CSSColor } from '../../utils/CSSColor';
import type { Gradient } from '../commands';
import type { Drawing } from '../Drawing';

/** Half the side of the square that a gradient fills before its matrix is applied. */
const GRADIENT_RADIUS = GRADIENT_SIZE / 2;
/**
 * The largest distance of a radial gradient's focus from the centre, as a fraction of the radius. With a focus on the
 * edge or outside, canvases leave a part unpainted.
 */
const FARTHEST_FOCUS = 0.99;
const IDENTITY = new Matrix();

/** Returns the matrix that places a gradient in the drawing. By default, the gradient is centred on the origin. */
export function gradientMatrix({ type, matrix }: Gradient, drawing: Drawing): Matrix {
  if (matrix) return withoutCollapse(matrix, type);
  const box = new Matrix();
  const { width, height } = drawing.getBounds(new Rectangle());
  if (type === GradientType.RADIAL) box.createGradientBox(200, 200, 0, -100, -100);
  else box.createGradientBox(2 * width, 2 * height, 0, -width, -height);
  return box;
}
/** Corrects a matrix that would squeeze the gradient into a line, because canvases would paint nothing. */
function withoutCollapse(matrix: Matrix, type: string): Matrix {
  const { a, b, c, d } = matrix;
  if ((a !== 0 && d !== 0) || (b !== 0 && c !== 0)) return matrix;
  const open = matrix.clone();
  if (type === GradientType.LINEAR && a && !b && !c) open.d = a;
  else {
    open.b ||= -2 * Math.PI;
    open.c ||= -2 * Math.PI;
  }
  return open;
}

/**
 * Returns a canvas gradient. For lines, `matrix` places it. A canvas can't show an elliptical gradient this way: if the
 * matrix stretches a radial gradient, a circle of the same area replaces it. For fills, `matrix` is null, and the
 * caller transforms the context instead, which also stretches the gradient. Lines can't do that, because their width
 * would change, too.
 */
export function createGradient(
  ctx: CanvasRenderingContext2D,
  { type, colors, alphas, ratios, focalPointRatio }: Gradient,
  matrix: Matrix | null,
): CanvasGradient {
  const isUsable = matrix && Number.isFinite(matrix.a + matrix.b + matrix.c + matrix.d + matrix.tx + matrix.ty);
  const { a, b, c, d, tx, ty } = isUsable ? matrix : IDENTITY; // canvases throw an error if a coordinate isn't finite
  const isRadial = type === GradientType.RADIAL;
  const scale = Math.sqrt(Math.abs(a * d - b * c));
  const farthest = FARTHEST_FOCUS * Math.min(1, scale / Math.sqrt(a * a + b * b));
  const start = GRADIENT_RADIUS * (isRadial ? Math.max(-farthest, Math.min(farthest, focalPointRatio || 0)) : -1);
  const [x, y] = [a * start + tx, b * start + ty];
  const paint = isRadial
    ? ctx.createRadialGradient(x, y, 0, tx, ty, GRADIENT_RADIUS * scale)
    : ctx.createLinearGradient(x, y, a * GRADIENT_RADIUS + tx, b * GRADIENT_RADIUS + ty);
  const stops = Math.min(colors.length, alphas.length, ratios.length);
  for (let i = 0; i < stops; i++) {
    const ratio = ratios[i]!;
    paint.addColorStop(ratio / 255, CSSColor.hexToString(colors[i]!, alphas[i]));
    if (ratio >= 255) break;
  }
  return paint;
}

/**
 * The width in pixels of the transparent border around a pattern that isn't repeated. Without it, Firefox would repeat
 * the outermost pixels.
 */
export const BORDER: int = 1;
interface Patterns {
  version: number;
  repeated?: CanvasPattern;
  single?: CanvasPattern;
}
/** Cached patterns by bitmap. They become invalid when the bitmap changes. */
const patterns = new WeakMap<BitmapStore, Patterns>();
export function patternOf(ctx: CanvasRenderingContext2D, bitmap: BitmapStore, repeat: boolean): CanvasPattern {
  const key = repeat ? 'repeated' : 'single';
  const cached = patterns.get(bitmap);
  const current = cached?.version === bitmap._version ? cached : null;
  const pattern = current?.[key] ?? bitmap.__createPattern(ctx, repeat, repeat ? 0 : BORDER);
  patterns.set(bitmap, { ...current, [key]: pattern, version: bitmap._version });
  return pattern;
}
