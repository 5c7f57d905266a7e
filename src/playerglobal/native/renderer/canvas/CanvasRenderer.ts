import { define, type int, type uint } from '../../../../kernel/asc';
import type { BitmapData } from '../../../display/BitmapData';
import { GradientType } from '../../../display/enumerations';
import type { Graphics } from '../../../display/Graphics';
import { GRADIENT_SIZE, Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import { CSSColor } from '../../utils/CSSColor';
import {
  type BitmapPaint,
  beginsFill,
  Command,
  type CommandArguments,
  type Gradient,
  isPath,
  nextCommand,
} from '../commands';
import { lineWidth, squeezedPen } from '../lineWidth';
import { FAINTEST, glue, opacityOf, PixelGluing, type Stretch } from './gluing';
import { type Edge, sharedEdges } from './sharedEdges';

const GRADIENT = GRADIENT_SIZE / 2;
/** The length of a line that goes nowhere: browsers leave out a path that is a single point. */
const DOT = 0.01;
const IDENTITY = new Matrix();
let pixel: CanvasRenderingContext2D | null = null;

/** Draws with the page's own canvas. What was in it stays; so does the context's state. */
export class CanvasRenderer {
  /** With `pixelGluing`, no background shows between fills that touch. */
  static renderGraphics(
    context: CanvasRenderingContext2D,
    graphics: Graphics,
    matrix: Matrix,
    asMask: boolean,
    pixelGluing: boolean,
  ): void {
    context.save();
    new Painting(context, graphics, matrix, asMask, pixelGluing ? seamsOf(graphics, matrix, asMask) : null).play();
    context.restore();
  }
  /** For a canvas that takes a drawing piece by piece. The answer draws what lies below row `y`. */
  static beginPieces(context: CanvasRenderingContext2D, graphics: Graphics, matrix: Matrix): (y: int) => void {
    const seams = seamsOf(graphics, matrix, false);
    return (y) => {
      context.save();
      matrix.__translate(0, -y);
      new Painting(context, graphics, matrix, false, seams).play();
      matrix.__translate(0, y);
      context.restore();
    };
  }
  /** For a canvas that many drawings share: it keeps to its place there, but leaves the context's state as it comes. */
  static renderGraphicsAt(
    context: CanvasRenderingContext2D,
    graphics: Graphics,
    matrix: Matrix,
    asMask: boolean,
    x: int,
    y: int,
    width: int,
    height: int,
  ): void {
    const mayOverflow = graphics.__boundsTolerance > 0;
    if (mayOverflow) {
      context.save();
      context.setTransform(1, 0, 0, 1, 0, 0);
      context.beginPath();
      context.rect(x, y, width, height);
      context.clip();
    }
    matrix.__translate(x, y);
    new Painting(context, graphics, matrix, asMask, seamsOf(graphics, matrix, asMask)).play();
    matrix.__translate(-x, -y);
    if (mayOverflow) context.restore();
  }
  /** Whether it paints this pixel: sooner told than read back from the GPU, which has to finish all that it was given. */
  static covers(graphics: Graphics, matrix: Matrix, x: int, y: int, asMask = graphics._maskMode): boolean {
    pixel ??= document
      .createElement('canvas')
      .getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D;
    pixel.canvas.width = pixel.canvas.height = 1; // which clears it
    matrix.__translate(-x, -y);
    new Painting(pixel, graphics._source ?? graphics, matrix, asMask, null).play();
    matrix.__translate(x, y);
    return (pixel.getImageData(0, 0, 1, 1).data[3] as int) > 0;
  }
  /** At the origin. */
  static renderImage(context: CanvasRenderingContext2D, element: CanvasImageSource, smoothing = false): void {
    context.save();
    context.imageSmoothingEnabled = smoothing;
    context.drawImage(element, 0, 0);
    context.restore();
  }
  /** All of it in the paint, which has its place by the matrix. */
  static gradientCanvas(gradient: Gradient, place: Matrix, width: int, height: int): HTMLCanvasElement {
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    const matrix = (gradient[4] as Matrix).clone().__concat(place);
    context.fillStyle = gradientPaint(context, gradient, matrix);
    context.fillRect(0, 0, width, height);
    return canvas;
  }
  static renderRect(context: CanvasRenderingContext2D, cssColor: string, { x, y, width, height }: Rectangle): void {
    context.save();
    context.fillStyle = cssColor;
    context.fillRect(x, y, width, height);
    context.restore();
  }
  static {
    define(this, 'flash.__native.renderer.canvas::CanvasRenderer', { plain: true });
  }
}

/** A bitmap that paints lines. It has its place only while one is drawn: fills move the canvas instead. */
interface StrokePattern {
  readonly pattern: CanvasPattern;
  readonly place: DOMMatrix;
  readonly smooth: boolean;
}
/**
 * One drawing being drawn. A fill's path is built as its commands come, and filled when the fill ends. Then the same commands
 * are walked again for their lines, which so lie above their own fill and below the next one.
 */
class Painting {
  private readonly list: readonly unknown[];
  /** Where the command of the open fill stands; -1: none, or one that nobody sees. */
  private fillAt: int = -1;
  private hasPath = false;
  private x = 0;
  private y = 0;
  /** How far the lines are drawn, and where the pen was there. */
  private linesTo: int = 0;
  private linesX = 0;
  private linesY = 0;
  /** A line style that shows was met; it is in force; the pattern that paints its lines. */
  private hasLines = false;
  private lineIsOn = false;
  private linePattern: StrokePattern | null = null;
  /** Of plain lines. */
  private thickness = 0;

  constructor(
    private readonly ctx: CanvasRenderingContext2D,
    private readonly graphics: Graphics,
    private readonly matrix: Matrix,
    private readonly asMask: boolean,
    private readonly seams: Seams | null,
  ) {
    this.list = graphics._commands;
  }

  play(): void {
    const { list } = this;
    const length = this.graphics._commandsLength;
    this.resetTransform();
    for (let i = 0; i < length; i = nextCommand(list, i)) {
      const opcode = list[i] as int;
      if (beginsFill(opcode)) {
        this.endFill(i);
        this.beginFill(i);
      } else if (opcode === Command.END_FILL) this.endFill(i);
      else if (opcode === Command.LINE_STYLE) this.hasLines ||= !Number.isNaN(list[i + 1]);
      else if (isPath(opcode)) {
        const end = nextCommand(list, i);
        if (this.fillAt >= 0) {
          addToPath(this.ctx, list, i);
          this.hasPath ||= opcode !== Command.MOVE_TO;
        }
        this.x = list[end - 2] as number;
        this.y = list[end - 1] as number;
      }
    }
    this.endFill(length);
  }

  private beginFill(i: int): void {
    if (!this.asMask && opacityOf(this.list, i) < FAINTEST) return;
    const { ctx } = this;
    const stretch = this.seams?.stretches.get(i);
    if (stretch) ctx.transform(stretch.a, 0, 0, stretch.d, stretch.tx, stretch.ty);
    ctx.beginPath();
    ctx.moveTo(this.x, this.y);
    this.fillAt = i;
  }
  private endFill(at: int): void {
    if (this.seams?.stretches.has(this.fillAt)) this.resetTransform();
    if (this.hasPath) {
      this.fill(this.fillAt);
      this.closeSeams(this.fillAt);
    }
    this.fillAt = -1;
    this.hasPath = false;
    if (this.hasLines && !this.asMask) this.drawLines(at);
    this.linesTo = at;
    this.linesX = this.x;
    this.linesY = this.y;
  }
  /** The matrix of a paint moves the paint alone: the path has its place already. */
  private fill(i: int): void {
    const { ctx, list } = this;
    if (this.asMask) ctx.fillStyle = 'black';
    else if (list[i] === Command.BEGIN_FILL) {
      ctx.fillStyle = CSSColor.hexToString(list[i + 1] as uint);
      ctx.globalAlpha = list[i + 2] as number;
    } else if (list[i] === Command.BEGIN_GRADIENT_FILL) {
      const gradient = list.slice(i + 1, i + 9) as Gradient;
      transform(ctx, this.gradientMatrix(gradient));
      ctx.fillStyle = gradientPaint(ctx, gradient, null);
    } else {
      const [bitmap, matrix, repeat, smooth] = list.slice(i + 1, i + 5) as BitmapPaint;
      if (matrix) transform(ctx, matrix);
      if (!repeat) ctx.translate(-BORDER, -BORDER);
      ctx.imageSmoothingEnabled = smooth;
      ctx.fillStyle = this.pattern(bitmap, repeat);
    }
    ctx.fill('evenodd');
    ctx.globalAlpha = 1;
    if (list[i] !== Command.BEGIN_FILL) this.resetTransform();
  }

  /** Goes on under the later fills that share an edge with this one. */
  private closeSeams(i: int): void {
    const { ctx, list, matrix, lineIsOn } = this;
    const edges = this.seams?.edges.get(i);
    if (!edges) return;
    if (lineIsOn) ctx.save(); // the line style stays in force
    let paint: StrokePattern | null = null;
    if (this.asMask) ctx.strokeStyle = 'black';
    else if (list[i] === Command.BEGIN_GRADIENT_FILL) {
      const gradient = list.slice(i + 1, i + 9) as Gradient;
      ctx.strokeStyle = gradientPaint(ctx, gradient, this.gradientMatrix(gradient));
    } else if (list[i] === Command.BEGIN_BITMAP_FILL) {
      paint = this.strokePattern(i);
      paint.pattern.setTransform(paint.place);
      ctx.strokeStyle = paint.pattern;
    } else ctx.strokeStyle = CSSColor.hexToString(list[i + 1] as uint);
    ctx.lineCap = 'butt';
    const widest = (2 * PixelGluing.seam) / Math.max(matrix.__getAbsoluteScaleX(), matrix.__getAbsoluteScaleY());
    let width = 0;
    for (const { x, y, at, thickness } of edges) {
      const ownWidth = Math.min(thickness, widest); // more would show on the other side of a thin fill
      if (ownWidth !== width) {
        if (width) ctx.stroke();
        ctx.beginPath();
        ctx.lineWidth = width = ownWidth;
      }
      ctx.moveTo(x, y);
      addToPath(ctx, list, at);
    }
    ctx.stroke();
    paint?.pattern.setTransform();
    if (lineIsOn) ctx.restore();
  }

  /** Segments that follow each other are joined; a line that comes back to its start is closed, and so is one around a fill. */
  private drawLines(to: int): void {
    const { ctx, list } = this;
    const isFill = beginsFill(list[this.linesTo] as int);
    let x = this.linesX;
    let y = this.linesY;
    let startX = x;
    let startY = y;
    let segments = 0;
    let hasPath = false;
    // of the fill's outline, on which the line may change
    let outlineX = x;
    let outlineY = y;
    let sides = 0;
    const begin = () => {
      ctx.moveTo(x, y);
      startX = x;
      startY = y;
      segments = 0;
    };
    const closeOutline = () => {
      if (!isFill || !this.lineIsOn || sides < 2 || (x === outlineX && y === outlineY)) return;
      if (startX === outlineX && startY === outlineY) ctx.closePath();
      else ctx.lineTo(outlineX, outlineY);
      hasPath = true;
    };
    ctx.beginPath();
    begin();
    for (let i = this.linesTo; i < to; i = nextCommand(list, i)) {
      const opcode = list[i] as int;
      if (opcode === Command.LINE_STYLE) {
        if (hasPath) this.stroke();
        hasPath = false;
        ctx.beginPath();
        begin();
        this.setLineStyle(i);
      } else if (opcode === Command.LINE_GRADIENT_STYLE || opcode === Command.LINE_BITMAP_STYLE) this.setLinePaint(i);
      else if (isPath(opcode)) {
        const isMove = opcode === Command.MOVE_TO;
        if (isMove) closeOutline();
        const end = nextCommand(list, i);
        x = list[end - 2] as number;
        y = list[end - 1] as number;
        if (isMove) {
          outlineX = x;
          outlineY = y;
          sides = 0;
        } else sides += opcode === Command.LINE_TO ? 1 : 2; // a curve and the line back go round something, too
        if (isMove || !this.lineIsOn) begin();
        else {
          addToPath(ctx, list, i);
          hasPath = true;
          const isBack = x === startX && y === startY;
          const isLast = end === to || (list[end] as int) <= Command.MOVE_TO;
          if (++segments > 1 && isBack) {
            ctx.closePath();
            begin();
          } else if (isBack && isLast && opcode === Command.LINE_TO) ctx.lineTo(x + DOT, y);
        }
      }
    }
    if (to < this.graphics._commandsLength) closeOutline(); // else it may go on
    if (hasPath) this.stroke();
  }
  private setLineStyle(i: int): void {
    const { ctx } = this;
    const [thickness, color, alpha, , , caps, joints, miterLimit] = this.list.slice(
      i + 1,
      i + 9,
    ) as CommandArguments['LINE_STYLE'];
    this.linePattern = null;
    this.lineIsOn = !Number.isNaN(thickness);
    if (!this.lineIsOn) return;
    this.thickness = thickness;
    ctx.lineWidth = lineWidth(thickness, this.matrix);
    ctx.lineCap = caps === 'none' ? 'butt' : ((caps?.toLowerCase() ?? 'round') as CanvasLineCap);
    ctx.lineJoin = (joints?.toLowerCase() ?? 'round') as CanvasLineJoin;
    ctx.miterLimit = miterLimit;
    ctx.strokeStyle = CSSColor.hexToString(color, alpha);
  }
  private setLinePaint(i: int): void {
    const { ctx, list } = this;
    this.thickness = Number.POSITIVE_INFINITY; // another pen would move the paint
    if (list[i] === Command.LINE_GRADIENT_STYLE) {
      const gradient = list.slice(i + 1, i + 9) as Gradient;
      ctx.strokeStyle = gradientPaint(ctx, gradient, this.gradientMatrix(gradient));
      this.linePattern = null;
      return;
    }
    this.linePattern = this.strokePattern(i);
    ctx.strokeStyle = this.linePattern.pattern;
  }
  private strokePattern(i: int): StrokePattern {
    const [bitmap, matrix, repeat, smooth] = this.list.slice(i + 1, i + 5) as BitmapPaint;
    const { a, b, c, d, tx, ty } = matrix ?? IDENTITY;
    const place = new DOMMatrix([a, b, c, d, tx, ty]);
    return { pattern: this.pattern(bitmap, repeat), place: repeat ? place : place.translate(-BORDER, -BORDER), smooth };
  }
  private stroke(): void {
    const { ctx } = this;
    const pen = squeezedPen(this.thickness, this.matrix);
    if (pen) {
      ctx.save();
      ctx.setTransform(pen.a, pen.b, pen.c, pen.d, 0, 0);
      ctx.lineWidth = 1;
    }
    const { linePattern } = this;
    if (linePattern) {
      linePattern.pattern.setTransform(linePattern.place);
      ctx.imageSmoothingEnabled = linePattern.smooth; // fills have changed it since
    }
    ctx.stroke();
    linePattern?.pattern.setTransform();
    if (pen) ctx.restore();
  }

  private pattern(bitmap: BitmapData, repeat: boolean): CanvasPattern {
    const pattern = patternOf(this.ctx, bitmap, repeat);
    this.graphics.__updateBitmapVersion(bitmap);
    return pattern;
  }
  private resetTransform(): void {
    const { a, b, c, d, tx, ty } = this.matrix;
    this.ctx.setTransform(a, b, c, d, tx, ty);
  }
  /** Where the gradient lies; without a matrix around the origin. */
  private gradientMatrix([type, , , , matrix]: Gradient): Matrix {
    if (matrix) return withoutCollapse(matrix, type);
    const box = new Matrix();
    const { width, height } = this.graphics.__getBounds(new Rectangle());
    if (type === GradientType.RADIAL) box.createGradientBox(200, 200, 0, -100, -100);
    else box.createGradientBox(2 * width, 2 * height, 0, -width, -height);
    return box;
  }
}

/** What keeps the background from showing between fills that touch, by the places of the fills' commands. */
interface Seams {
  readonly stretches: ReadonlyMap<int, Stretch>;
  readonly edges: ReadonlyMap<int, readonly Edge[]>;
}
const seamsOf = (graphics: Graphics, matrix: Matrix, asMask: boolean): Seams | null =>
  hasTwoFills(graphics) ? { stretches: glue(graphics, matrix, asMask), edges: sharedEdges(graphics, asMask) } : null;
/** Whether a drawing has several fills: only then can edges of two meet. */
function hasTwoFills({ _commands: list, _commandsLength: length }: Graphics): boolean {
  let fills = 0;
  for (let i = 0; i < length && fills < 2; i = nextCommand(list, i)) if (beginsFill(list[i] as int)) fills++;
  return fills === 2;
}

function addToPath(ctx: CanvasRenderingContext2D, list: readonly unknown[], i: int): void {
  const x1 = list[i + 1] as number;
  const y1 = list[i + 2] as number;
  const x2 = list[i + 3] as number;
  const y2 = list[i + 4] as number;
  switch (list[i]) {
    case Command.MOVE_TO:
      ctx.moveTo(x1, y1);
      break;
    case Command.LINE_TO:
      ctx.lineTo(x1, y1);
      break;
    case Command.CURVE_TO:
      ctx.quadraticCurveTo(x1, y1, x2, y2);
      break;
    case Command.CUBIC_CURVE_TO:
      ctx.bezierCurveTo(x1, y1, x2, y2, list[i + 5] as number, list[i + 6] as number);
  }
}

const transform = (ctx: CanvasRenderingContext2D, { a, b, c, d, tx, ty }: Matrix): void =>
  ctx.transform(a, b, c, d, tx, ty);

/** A gradient that a matrix would squeeze into a line still paints. A linear one along x needs no height. */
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

/** A focus on the edge of its gradient, or outside, would leave a part of the drawing clear. */
const FARTHEST = 0.99;
/**
 * Fills are painted in the gradient's own space; for lines, whose width a matrix would change, its ends are moved. There an ellipse
 * becomes a circle of its size.
 */
function gradientPaint(ctx: CanvasRenderingContext2D, gradient: Gradient, matrix: Matrix | null): CanvasGradient {
  const [type, colors, alphas, ratios, , , , focalPointRatio] = gradient;
  const isSound = matrix && Number.isFinite(matrix.a + matrix.b + matrix.c + matrix.d + matrix.tx + matrix.ty);
  const { a, b, c, d, tx, ty } = isSound ? matrix : IDENTITY; // the canvas refuses what isn't a number
  const isRadial = type === GradientType.RADIAL;
  const size = Math.sqrt(Math.abs(a * d - b * c));
  const farthest = FARTHEST * Math.min(1, size / Math.sqrt(a * a + b * b));
  const from = GRADIENT * (isRadial ? Math.max(-farthest, Math.min(farthest, focalPointRatio || 0)) : -1);
  const [x, y] = [a * from + tx, b * from + ty];
  const paint = isRadial
    ? ctx.createRadialGradient(x, y, 0, tx, ty, GRADIENT * size)
    : ctx.createLinearGradient(x, y, a * GRADIENT + tx, b * GRADIENT + ty);
  const stops = Math.min(colors.length, alphas.length, ratios.length);
  for (let i = 0; i < stops; i++) {
    const ratio = ratios[i] as number;
    paint.addColorStop(ratio / 255, CSSColor.hexToString(colors[i] as uint, alphas[i]));
    if (ratio >= 255) break;
  }
  return paint;
}

interface Patterns {
  version: number;
  repeated?: CanvasPattern;
  single?: CanvasPattern;
}
/** Of the latest version of each bitmap. */
const patterns = new WeakMap<BitmapData, Patterns>();
function patternOf(ctx: CanvasRenderingContext2D, bitmap: BitmapData, repeat: boolean): CanvasPattern {
  const key = repeat ? 'repeated' : 'single';
  const known = patterns.get(bitmap);
  const current = known?.version === bitmap._version ? known : null;
  const pattern = current?.[key] ?? bitmap.__createPattern(ctx, repeat, repeat ? 0 : BORDER);
  patterns.set(bitmap, { ...current, [key]: pattern, version: bitmap._version });
  return pattern;
}
/** Of a picture that isn't repeated, clear: Firefox goes on with the outermost pixels. */
const BORDER = 1;
