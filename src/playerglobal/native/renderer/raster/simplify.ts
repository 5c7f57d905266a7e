import type { int } from '../../../../kernel/asc';
import { GradientType } from '../../../display/enumerations';
import { ColorTransform } from '../../../geom/ColorTransform';
import { Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import { BitmapStore } from '../../bitmap/BitmapStore';
import { current, debugFlags } from '../../now';
import { CanvasRenderer } from '../canvas/CanvasRenderer';
import {
  type BeginFill,
  type BitmapPaint,
  beginsFill,
  type Command,
  type Gradient,
  isSegment,
  type LineStyle,
  Opcode,
  type PathCommand,
} from '../commands';
import type { Drawing } from '../Drawing';
import { BitmapPart } from './BitmapPart';
import { LinesPart } from './LinesPart';
import { Raster } from './Raster';
import type { RasterPart } from './RasterPart';

/** Drawings with more commands than this are always rasterised. Checking them would take too long. */
const MOST_COMMANDS = 700;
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
export function simplify(drawing: Drawing, qualityScale: number, asMask: boolean): Raster | null {
  if (drawing.commands.length > MOST_COMMANDS) return null;
  const raster = new Raster(null, qualityScale);
  raster._simplified = true;
  return new Simplification(drawing, raster, asMask).run() && raster._parts.length ? raster : null;
}

/**
 * Adds the quads of a drawing to a raster. Each command that begins or ends a fill starts a new section of the command
 * list. The rectangles of a section are added first, then its lines, which lie above them. `run`, `addRectangles` and
 * `addLines` return false if quads would look different.
 */
class Simplification {
  private line: LineStyle | null = null;
  private lastRectangle: BitmapPart | null = null;
  constructor(
    private readonly drawing: Drawing,
    private readonly raster: Raster,
    private readonly asMask: boolean,
  ) {}

  run(): boolean {
    const { commands } = this.drawing;
    let start = 0;
    for (let end = 1; end <= commands.length; end++) {
      const next = commands[end];
      if (next && !beginsFill(next) && next.opcode !== Opcode.END_FILL) continue;
      if (!this.addRectangles(start, end) || !(this.asMask || this.addLines(start, end))) return false;
      start = end;
    }
    return true;
  }

  private addRectangles(start: int, end: int): boolean {
    const { commands } = this.drawing;
    const fill = commands[start]!;
    if (!beginsFill(fill)) return true;
    const parts: BitmapPart[] = [];
    for (let i = start + 1; i < end; i++) {
      if (!isSegment(commands[i]!)) continue;
      const bounds = rectangleAt(commands, i);
      const part = bounds && this.paint(fill, bounds);
      if (!part) return false;
      // where rectangles of one visible fill overlap, there is a hole, which quads can't show
      if (parts.some((other) => other.hasAlpha && other.bounds.__intersects(bounds))) return false;
      if (!bounds.isEmpty()) parts.push(part);
      const last = this.lastRectangle;
      if (last && isNextStep(last.bounds, bounds)) last.mayFade = part.mayFade = false;
      this.lastRectangle = part;
      i += 3; // skips the other sides of the rectangle
    }
    this.raster._parts.push(...parts);
    return true;
  }
  /** Returns a part that shows a rectangle, or null if a quad can't show its fill, such as a small gradient. */
  private paint(fill: BeginFill, bounds: Rectangle): BitmapPart | null {
    const part = new BitmapPart(this.raster);
    part.systemTexture = false;
    part.bounds.__copyFrom(bounds);
    const color = new ColorTransform();
    if (this.asMask) color.color = 0;
    else if (fill.opcode === Opcode.BEGIN_FILL) {
      color.color = fill.color;
      color.alphaMultiplier = fill.alpha;
    } else if (fill.opcode === Opcode.BEGIN_GRADIENT_FILL) return paintGradient(part, fill) ? marked(part) : null;
    else {
      this.drawing.noteDrawn(fill.bitmap);
      return paintBitmap(part, fill) ? marked(part) : null;
    }
    const white = current.ctx?.shapes.white;
    if (!white) return null;
    part.colorTransform = color;
    part.hasAlpha = color.alphaMultiplier > 0;
    part.bitmap = white.bitmap;
    part.region = white.region;
    part.toRaster.__setTo(bounds.width, 0, 0, bounds.height, bounds.x, bounds.y);
    part.smoothing = false;
    part.mayFade = true;
    return marked(part);
  }

  private addLines(start: int, end: int): boolean {
    let part: LinesPart | null = null; // the part that the next line extends
    for (let i = start; i < end; i++) {
      const command = this.drawing.commands[i]!;
      switch (command.opcode) {
        case Opcode.LINE_STYLE:
          this.line = Number.isNaN(command.thickness) || command.alpha === 0 ? null : command;
          if (this.line && !isPlain(this.line)) return false;
          part = null;
          break;
        case Opcode.LINE_GRADIENT_STYLE:
        case Opcode.LINE_BITMAP_STYLE:
          return false;
        case Opcode.MOVE_TO:
          part = null;
          break;
        case Opcode.CURVE_TO:
        case Opcode.CUBIC_CURVE_TO:
          if (this.line) return false;
          break;
        case Opcode.LINE_TO:
          if (!this.line) break;
          part ??= this.beginLines(this.line, command.from);
          part.points.push(command.x, command.y);
      }
    }
    return true;
  }
  private beginLines({ thickness, color }: LineStyle, { x, y }: PathCommand): LinesPart {
    const part = new LinesPart(this.raster);
    part.thickness = thickness;
    part.color = color;
    part.points = [x, y];
    this.raster._parts.push(part);
    return marked(part);
  }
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

/** Returns the upright rectangle that the four lines from index `i` on draw. Returns null if they form another shape. */
function rectangleAt(commands: readonly Command[], i: int): Rectangle | null {
  const corners = commands.slice(i, i + 4).filter((command) => command.opcode === Opcode.LINE_TO);
  const [first, opposite, third, last] = corners;
  if (!first || !opposite || !third || !last) return null;
  const { x, y } = first.from;
  const { x: x2, y: y2 } = opposite;
  const isAt = (corner: typeof last, cx: number, cy: number) => corner.x === cx && corner.y === cy;
  const acrossFirst = isAt(first, x2, y) && isAt(third, x, y2);
  const downFirst = isAt(first, x, y2) && isAt(third, x2, y);
  if (!(acrossFirst || downFirst) || !isAt(last, x, y)) return null;
  return new Rectangle(Math.min(x, x2), Math.min(y, y2), Math.abs(x2 - x), Math.abs(y2 - y));
}

/**
 * Returns true if a line is opaque and has round caps and joints. Only such lines can be drawn as quads: each segment
 * gets round ends, which overlap and would make a transparent line darker there.
 */
const isPlain = ({ alpha, caps, joints }: LineStyle): boolean =>
  alpha === 1 && (caps ?? 'round') === 'round' && (joints ?? 'round') === 'round';

/**
 * Draws a large horizontal or vertical gradient, such as a sky: renders a bitmap that is one pixel wide or high, and
 * stretches it over the area. Returns false for other gradients.
 */
function paintGradient(part: BitmapPart, gradient: Gradient): boolean {
  const { x, y, width, height } = part.bounds;
  const { type, alphas, ratios, matrix } = gradient;
  if (type !== GradientType.LINEAR || !matrix || width * height < LARGE) return false;
  if (ratios.some((ratio, i) => i > 0 && ratio - ratios[i - 1]! < SOFT)) return false;
  const across = Math.abs(matrix.a) + Math.abs(matrix.d);
  const down = Math.abs(matrix.b) + Math.abs(matrix.c);
  if (Math.min(across, down) > STRAIGHT * Math.max(across, down)) return false;
  const [w, h] = down > across ? [1, STRIP] : [STRIP, 1];
  // the bitmap gets a border of one pixel, so that smoothing finds the right colours at the edges of the gradient
  const place = new Matrix(w / width, 0, 0, h / height, 1 - (x * w) / width, 1 - (y * h) / height);
  const canvas = CanvasRenderer.gradientCanvas(gradient, place, w + 2, h + 2);
  part.bitmap = new BitmapStore(w + 2, h + 2).__fromElement(canvas);
  part.systemTexture = true;
  part.region = new Rectangle(1, 1, w, h);
  part.toRaster.__setTo(width / w, 0, 0, height / h, x, y);
  part.smoothing = true;
  part.fadesAway = alphas.includes(0);
  return true;
}

function paintBitmap(part: BitmapPart, { bitmap, matrix, repeat, smooth }: BitmapPaint): boolean {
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
