import type { int, uint } from '../../../../kernel/asc';
import { GradientType } from '../../../display/enumerations';
import type { Graphics } from '../../../display/Graphics';
import { ColorTransform } from '../../../geom/ColorTransform';
import { Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import { current, debugFlags } from '../../now';
import { BitmapKind, bitmaps } from '../bitmaps';
import { CanvasRenderer } from '../canvas/CanvasRenderer';
import { type BitmapPaint, Command, type Gradient, nextCommand } from '../commands';
import { CacheDisplayObject } from './CacheDisplayObject';
import type { CacheDisplayObjectPart } from './CacheDisplayObjectPart';
import { CacheDisplayObjectPartFill } from './CacheDisplayObjectPartFill';
import { CacheDisplayObjectPartStroke } from './CacheDisplayObjectPartStroke';

/** Longer lists aren't worth the walk. */
const LONGEST_LIST = 2048;
/** How far a bitmap may miss its rectangle and still count as filling it, or a rectangle its neighbour. */
const TOLERANCE = 0.05;
/** Of gradients: the area from which a strip is worth its draw call, the strip's pixels, and the least between two colours. */
const LARGE = 256 * 256;
const STRIP = 254;
const SOFT = 4;
/** The share of slant that nobody sees. */
const STRAIGHT = 1e-4;

/**
 * Drawings of nothing but upright rectangles and straight lines need no raster: a few quads show them at any scale.
 * Null: quads would look different, or there is nothing to show.
 */
export function simplify(graphics: Graphics, qualityScale: number, asMask: boolean): CacheDisplayObject | null {
  const { _commands: list, _commandsLength: length } = graphics;
  if (length > LONGEST_LIST) return null;
  const record = new CacheDisplayObject(null, qualityScale);
  record._simplified = true;
  let last: CacheDisplayObjectPartFill | null = null;
  let quads: CacheDisplayObjectPartFill[] = []; // of the open fill,
  let lines: CacheDisplayObjectPartStroke[] = []; // and what was drawn meanwhile, which lies above all of them
  const closeFill = () => {
    record._parts.push(...quads, ...lines);
    quads = [];
    lines = [];
  };
  let fillAt = -1;
  let lineAt = -1;
  let openLineAt = -1; // the style of the line that the next piece goes on with
  let edges = 0; // of the rectangle being walked along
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
      const quad = bounds && paint(record, graphics, fillAt, asMask, bounds);
      if (!quad) return null;
      // where rectangles of one fill overlap, it has a hole
      if (quads.some((other) => other.hasAlpha && other.cacheBounds.__intersects(bounds))) return null;
      if (!bounds.isEmpty()) quads.push(quad);
      if (last && isNextStep(last.cacheBounds, bounds)) last.mayFade = quad.mayFade = false;
      last = quad;
      edges = 3;
    }
    if (opcode === Command.LINE_TO && lineAt >= 0) {
      if (openLineAt !== lineAt || !lines.length) lines.push(stroke(record, list, lineAt, x, y));
      lines[lines.length - 1]?.points.push(toX, toY);
      openLineAt = lineAt;
    } else openLineAt = -1;
    x = toX;
    y = toY;
  }
  closeFill();
  return record._parts.length ? record : null;
}

/** Whether a rectangle goes on beside another one that is as thick, as the steps of a gradient do. */
function isNextStep(from: Rectangle, { x, y, width, height }: Rectangle): boolean {
  const isSame = (a: number, b: number) => Math.abs(a - b) < TOLERANCE;
  const across = Math.abs(x - from.x);
  const down = Math.abs(y - from.y);
  return (
    (isSame(across, width) && isSame(width, from.width) && down < height) ||
    (isSame(down, height) && isSame(height, from.height) && across < width)
  );
}

/** What the four lines from here on go round, if it is an upright rectangle that begins and ends at x, y. */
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

/** Quads have round ends; where they meet, a transparent line would be darker. */
function isPlain(list: readonly unknown[], lineAt: int): boolean {
  const [alpha, , , caps, joints] = list.slice(lineAt + 3, lineAt + 8);
  return alpha === 1 && (caps ?? 'round') === 'round' && (joints ?? 'round') === 'round';
}

function stroke(
  record: CacheDisplayObject,
  list: readonly unknown[],
  lineAt: int,
  x: number,
  y: number,
): CacheDisplayObjectPartStroke {
  const part = new CacheDisplayObjectPartStroke(record);
  part.thickness = list[lineAt + 1] as number;
  part.color = list[lineAt + 2] as uint;
  part.points = [x, y];
  return marked(part);
}

/** The rectangle in the paint of the command at `fillAt`; null: it takes a raster. */
function paint(
  record: CacheDisplayObject,
  graphics: Graphics,
  fillAt: int,
  asMask: boolean,
  bounds: Rectangle,
): CacheDisplayObjectPartFill | null {
  const part = new CacheDisplayObjectPartFill(record);
  part.systemTexture = false;
  part.cacheBounds.__copyFrom(bounds);
  const list = graphics._commands;
  const isBitmap = list[fillAt] === Command.BEGIN_BITMAP_FILL;
  if (isBitmap && !asMask) {
    const bitmapPaint = list.slice(fillAt + 1, fillAt + 5) as BitmapPaint;
    graphics.__updateBitmapVersion(bitmapPaint[0]);
    return paintBitmap(part, ...bitmapPaint) ? marked(part) : null;
  }
  if (list[fillAt] === Command.BEGIN_GRADIENT_FILL && !asMask)
    return paintGradient(part, list.slice(fillAt + 1, fillAt + 9) as Gradient) ? marked(part) : null;
  const white = current.ctx?.simpleWhiteBitmapDrawRegion();
  if (!white) return null;
  const color = new ColorTransform();
  color.color = asMask ? 0 : (list[fillAt + 1] as uint);
  color.alphaMultiplier = asMask ? 1 : (list[fillAt + 2] as number);
  part.colorTransform = color;
  part.hasAlpha = color.alphaMultiplier > 0;
  part.cache = white._bitmapData;
  part.region = white._region;
  part.cacheTransform.__setTo(bounds.width, 0, 0, bounds.height, bounds.x, bounds.y);
  part.smoothing = false;
  part.mayFade = true;
  return marked(part);
}

/** Large ones that change in one direction alone, as skies do, are a strip that is stretched. */
function paintGradient(part: CacheDisplayObjectPartFill, gradient: Gradient): boolean {
  const { x, y, width, height } = part.cacheBounds;
  const [type, , alphas, ratios, matrix] = gradient;
  if (type !== GradientType.LINEAR || !matrix || width * height < LARGE) return false;
  if (ratios.some((ratio, i) => i > 0 && ratio - (ratios[i - 1] as number) < SOFT)) return false;
  const across = Math.abs(matrix.a) + Math.abs(matrix.d);
  const down = Math.abs(matrix.b) + Math.abs(matrix.c);
  if (Math.min(across, down) > STRAIGHT * Math.max(across, down)) return false;
  const [w, h] = down > across ? [1, STRIP] : [STRIP, 1];
  // with a border of its own on each side, where it is interpolated
  const place = new Matrix(w / width, 0, 0, h / height, 1 - (x * w) / width, 1 - (y * h) / height);
  part.cache = bitmaps
    .create(BitmapKind.VECTOR, w + 2, h + 2)
    .__fromElement(CanvasRenderer.gradientCanvas(gradient, place, w + 2, h + 2));
  part.systemTexture = true;
  part.region = new Rectangle(1, 1, w, h);
  part.cacheTransform.__setTo(width / w, 0, 0, height / h, x, y);
  part.smoothing = true;
  part.fadesAway = alphas.includes(0);
  return true;
}

function paintBitmap(part: CacheDisplayObjectPartFill, ...[bitmap, matrix, repeat, smooth]: BitmapPaint): boolean {
  const { cacheBounds: bounds, cacheTransform: m } = part;
  const image = new Rectangle(0, 0, bitmap._width, bitmap._height);
  if (matrix) m.__copyFrom(matrix);
  part.cache = bitmap;
  part.smoothing = smooth;
  const upright = m.b === 0 && m.c === 0;
  const fills = image.__transform(new Rectangle(), m).__equalsWithRange(bounds, TOLERANCE);
  if (fills && (upright || (m.a === 0 && m.d === 0))) return true;
  part.repeat = repeat;
  if (repeat) return true;
  if (!upright) return false;
  // only the piece inside the rectangle shows
  const inverse = m.clone();
  inverse.invert();
  const region = bounds.__transform(new Rectangle(), inverse).__intersectInPlace(image);
  m.__translateTransformed(region.x, region.y);
  part.region = region;
  part.hasAlpha = !region.isEmpty();
  return true;
}

/** The diagnostics tint what is drawn without a raster. */
function marked<T extends CacheDisplayObjectPart>(part: T): T {
  if (!debugFlags.simpleGraphicsDebug) return part;
  part.colorTransform ??= new ColorTransform();
  part.colorTransform.redOffset += 122;
  part.colorTransform.greenOffset += 122;
  return part;
}
