import type { int, uint } from '../../../../kernel/asc';
import { GradientType } from '../../../display/enumerations';
import { ColorTransform } from '../../../geom/ColorTransform';
import { Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import { hooks } from '../../hooks';
import { current, debugFlags } from '../../now';
import { BitmapKind } from '../bitmaps';
import { CanvasRenderer } from '../canvas/CanvasRenderer';
import { type BitmapPaint, Command, type Drawing, type Gradient, nextCommand } from '../commands';
import { BitmapPart } from './BitmapPart';
import { LinesPart } from './LinesPart';
import { Raster } from './Raster';
import type { RasterPart } from './RasterPart';

/** Drawings whose command list has more entries than this are always rasterised. Checking them would take too long. */
const LONGEST_LIST = 2048;
/** Edges that are less than this far apart, in pixels of the drawing, count as equal. */
const TOLERANCE = 0.05;
/**
 * The smallest area, in pixels of the drawing, for which `paintGradient` is used. Smaller gradients aren't worth a draw
 * call of their own.
 */
const LARGE = 256 * 256;
/** The length in pixels of the narrow bitmap that `paintGradient` stretches over the area of a gradient. */
const STRIP = 254;
/**
 * Two ratios of a gradient (0 to 255) that differ by less than this are a sharp change of colour. The stretched bitmap
 * of `paintGradient` would blur it, so such gradients are rasterised at full size.
 */
const SOFT = 4;
/** A gradient counts as horizontal or vertical if its direction deviates from the axis by at most this slope. */
const STRAIGHT = 1e-4;

/**
 * Converts a drawing of upright rectangles and straight lines to a few quads, which need no bitmap and stay sharp at
 * any scale. Returns null if quads would look different, or if there is nothing to show.
 */
export function simplify(graphics: Drawing, qualityScale: number, asMask: boolean): Raster | null {
  const { _commands: list, _commandsLength: length } = graphics;
  if (length > LONGEST_LIST) return null;
  const raster = new Raster(null, qualityScale);
  raster._simplified = true;
  let last: BitmapPart | null = null;
  let quads: BitmapPart[] = []; // the rectangles of the open fill
  let lines: LinesPart[] = []; // the lines drawn since the fill began; they lie above its rectangles
  const closeFill = () => {
    raster._parts.push(...quads, ...lines);
    quads = [];
    lines = [];
  };
  let fillAt = -1;
  let lineAt = -1;
  let openLineAt = -1; // the index of the style of the line that the next segment can extend; -1: none
  let edges = 0; // how many of the next lines belong to the last rectangle, which is complete already
  let x = 0;
  let y = 0;
  for (let i = 0, next = 0; i < length; i = next) {
    next = nextCommand(list, i);
    const opcode = list[i] as int;
    switch (opcode) {
      case Command.BEGIN_FILL:
      case Command.BEGIN_GRADIENT_FILL:
      case Command.BEGIN_BITMAP_FILL:
      case Command.END_FILL:
        closeFill();
        fillAt = opcode === Command.END_FILL ? -1 : i;
        continue;
      case Command.LINE_GRADIENT_STYLE:
      case Command.LINE_BITMAP_STYLE:
        if (!asMask) return null;
        continue;
      case Command.LINE_STYLE:
        lineAt = asMask || Number.isNaN(list[i + 1]) || list[i + 3] === 0 ? -1 : i;
        if (lineAt >= 0 && !isPlain(list, i)) return null;
        continue;
      case Command.CURVE_TO:
      case Command.CUBIC_CURVE_TO:
        if (fillAt >= 0 || lineAt >= 0) return null;
    }
    const toX = list[next - 2] as number;
    const toY = list[next - 1] as number;
    if (opcode === Command.LINE_TO && fillAt >= 0 && edges-- === 0) {
      const bounds = rectangleAt(list, i, length, x, y);
      const quad = bounds && paint(raster, graphics, fillAt, asMask, bounds);
      if (!quad) return null;
      // where rectangles of one visible fill overlap, there is a hole, which quads can't show
      if (quads.some((other) => other.hasAlpha && other.bounds.__intersects(bounds))) return null;
      if (!bounds.isEmpty()) quads.push(quad);
      if (last && isNextStep(last.bounds, bounds)) last.mayFade = quad.mayFade = false;
      last = quad;
      edges = 3;
    }
    if (opcode === Command.LINE_TO && lineAt >= 0) {
      if (openLineAt !== lineAt || !lines.length) lines.push(stroke(raster, list, lineAt, x, y));
      lines[lines.length - 1]?.points.push(toX, toY);
      openLineAt = lineAt;
    } else openLineAt = -1;
    x = toX;
    y = toY;
  }
  closeFill();
  return raster._parts.length ? raster : null;
}

/**
 * Returns true if two rectangles lie side by side with equal widths, or one above the other with equal heights, like
 * the steps of a gradient.
 */
function isNextStep(from: Rectangle, { x, y, width, height }: Rectangle): boolean {
  const isSame = (a: number, b: number) => Math.abs(a - b) < TOLERANCE;
  const across = Math.abs(x - from.x);
  const down = Math.abs(y - from.y);
  return (
    (isSame(across, width) && isSame(width, from.width) && down < height) ||
    (isSame(down, height) && isSame(height, from.height) && across < width)
  );
}

/**
 * Returns the upright rectangle that the four lines from index `i` on draw, starting and ending at `x`, `y`. Returns
 * null if they form another shape.
 */
function rectangleAt(list: readonly unknown[], i: int, length: int, x: number, y: number): Rectangle | null {
  if (i + 12 > length) return null;
  for (let k = i; k < i + 12; k += 3) if (list[k] !== Command.LINE_TO) return null;
  const isCorner = (line: int, cx: number, cy: number) => list[line + 1] === cx && list[line + 2] === cy;
  const x2 = list[i + 4] as number;
  const y2 = list[i + 5] as number;
  const acrossFirst = isCorner(i, x2, y) && isCorner(i + 6, x, y2);
  const downFirst = isCorner(i, x, y2) && isCorner(i + 6, x2, y);
  if (!(acrossFirst || downFirst) || !isCorner(i + 9, x, y)) return null;
  return new Rectangle(Math.min(x, x2), Math.min(y, y2), Math.abs(x2 - x), Math.abs(y2 - y));
}

/**
 * Returns true if a line is opaque and has round caps and joints. Only such lines can be drawn as quads: each segment
 * gets round ends, which overlap and would make a transparent line darker there.
 */
function isPlain(list: readonly unknown[], lineAt: int): boolean {
  const [alpha, , , caps, joints] = list.slice(lineAt + 3, lineAt + 8);
  return alpha === 1 && (caps ?? 'round') === 'round' && (joints ?? 'round') === 'round';
}

function stroke(raster: Raster, list: readonly unknown[], lineAt: int, x: number, y: number): LinesPart {
  const part = new LinesPart(raster);
  part.thickness = list[lineAt + 1] as number;
  part.color = list[lineAt + 2] as uint;
  part.points = [x, y];
  return marked(part);
}

/**
 * Returns a part of the raster: the rectangle `bounds`, filled as the command at index `fillAt` says. Returns
 * null if a quad can't show that fill, such as a small gradient, so that the drawing has to be rasterised.
 */
function paint(raster: Raster, graphics: Drawing, fillAt: int, asMask: boolean, bounds: Rectangle): BitmapPart | null {
  const part = new BitmapPart(raster);
  part.systemTexture = false;
  part.bounds.__copyFrom(bounds);
  const list = graphics._commands;
  const isBitmap = list[fillAt] === Command.BEGIN_BITMAP_FILL;
  if (isBitmap && !asMask) {
    const bitmapPaint = list.slice(fillAt + 1, fillAt + 5) as BitmapPaint;
    graphics.__updateBitmapVersion(bitmapPaint[0]);
    return paintBitmap(part, ...bitmapPaint) ? marked(part) : null;
  }
  if (list[fillAt] === Command.BEGIN_GRADIENT_FILL && !asMask)
    return paintGradient(part, list.slice(fillAt + 1, fillAt + 9) as Gradient) ? marked(part) : null;
  const white = current.ctx?.shapes.white;
  if (!white) return null;
  const color = new ColorTransform();
  color.color = asMask ? 0 : (list[fillAt + 1] as uint);
  color.alphaMultiplier = asMask ? 1 : (list[fillAt + 2] as number);
  part.colorTransform = color;
  part.hasAlpha = color.alphaMultiplier > 0;
  part.bitmap = white._bitmapData;
  part.region = white._region;
  part.toRaster.__setTo(bounds.width, 0, 0, bounds.height, bounds.x, bounds.y);
  part.smoothing = false;
  part.mayFade = true;
  return marked(part);
}

/**
 * Draws a large horizontal or vertical gradient, such as a sky: renders a bitmap that is one pixel wide or high, and
 * stretches it over the area. Returns false for other gradients.
 */
function paintGradient(part: BitmapPart, gradient: Gradient): boolean {
  const { x, y, width, height } = part.bounds;
  const [type, , alphas, ratios, matrix] = gradient;
  if (type !== GradientType.LINEAR || !matrix || width * height < LARGE) return false;
  if (ratios.some((ratio, i) => i > 0 && ratio - (ratios[i - 1] as number) < SOFT)) return false;
  const across = Math.abs(matrix.a) + Math.abs(matrix.d);
  const down = Math.abs(matrix.b) + Math.abs(matrix.c);
  if (Math.min(across, down) > STRAIGHT * Math.max(across, down)) return false;
  const [w, h] = down > across ? [1, STRIP] : [STRIP, 1];
  // the bitmap gets a border of one pixel, so that smoothing finds the right colours at the edges of the gradient
  const place = new Matrix(w / width, 0, 0, h / height, 1 - (x * w) / width, 1 - (y * h) / height);
  part.bitmap = hooks
    .createBitmap(BitmapKind.VECTOR, w + 2, h + 2)
    .__fromElement(CanvasRenderer.gradientCanvas(gradient, place, w + 2, h + 2));
  part.systemTexture = true;
  part.region = new Rectangle(1, 1, w, h);
  part.toRaster.__setTo(width / w, 0, 0, height / h, x, y);
  part.smoothing = true;
  part.fadesAway = alphas.includes(0);
  return true;
}

function paintBitmap(part: BitmapPart, ...[bitmap, matrix, repeat, smooth]: BitmapPaint): boolean {
  const { bounds, toRaster: m } = part;
  const image = new Rectangle(0, 0, bitmap._width, bitmap._height);
  if (matrix) m.__copyFrom(matrix);
  part.bitmap = bitmap;
  part.smoothing = smooth;
  const upright = m.b === 0 && m.c === 0;
  const fills = image.__transform(new Rectangle(), m).__equalsWithRange(bounds, TOLERANCE);
  if (fills && (upright || (m.a === 0 && m.d === 0))) return true;
  part.repeat = repeat;
  if (repeat) return true;
  if (!upright) return false;
  // draws only the region of the bitmap that lies inside the rectangle
  const inverse = m.clone();
  inverse.invert();
  const region = bounds.__transform(new Rectangle(), inverse).__intersectInPlace(image);
  m.__translateTransformed(region.x, region.y);
  part.region = region;
  part.hasAlpha = !region.isEmpty();
  return true;
}

/** Tints the part if `simpleGraphicsDebug` is on. */
function marked<T extends RasterPart>(part: T): T {
  if (!debugFlags.simpleGraphicsDebug) return part;
  part.colorTransform ??= new ColorTransform();
  part.colorTransform.redOffset += 122;
  part.colorTransform.greenOffset += 122;
  return part;
}
