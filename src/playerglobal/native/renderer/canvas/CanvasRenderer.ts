import { define, type int, type uint } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import type { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { CSSColor } from '../../utils/CSSColor';
import {
  type BitmapPaint,
  beginsFill,
  Command,
  type CommandArguments,
  type Drawing,
  type Gradient,
  isPath,
  nextCommand,
} from '../commands';
import { lineWidth, squeezedPen } from '../lineWidth';
import { FAINTEST, glue, opacityOf, PixelGluing, type Stretch } from './gluing';
import { BORDER, createGradient, gradientMatrix, patternOf } from './paints';
import { type Edge, sharedEdges } from './sharedEdges';

/** The length with which a line of length 0 is drawn, because browsers would omit it. */
const DOT = 0.01;
/** A canvas of one pixel, which `covers` draws into. */
let pixel: CanvasRenderingContext2D | null = null;

/** Renders vector drawings on 2D canvases, on top of the existing content. */
export class CanvasRenderer {
  /** Renders a drawing. `pixelGluing`: true to keep the background from shining through between fills that touch. */
  static renderGraphics(
    context: CanvasRenderingContext2D,
    graphics: Drawing,
    matrix: Matrix,
    asMask: boolean,
    pixelGluing: boolean,
  ): void {
    context.save();
    new Painting(context, graphics, matrix, asMask, pixelGluing ? seamsOf(graphics, matrix, asMask) : null).play();
    context.restore();
  }
  /**
   * Prepares a drawing that is rendered in pieces of a few rows. The returned function renders the piece whose first
   * row is `y`.
   */
  static beginPieces(context: CanvasRenderingContext2D, graphics: Drawing, matrix: Matrix): (y: int) => void {
    const seams = seamsOf(graphics, matrix, false);
    return (y) => {
      context.save();
      matrix.__translate(0, -y);
      new Painting(context, graphics, matrix, false, seams).play();
      matrix.__translate(0, y);
      context.restore();
    };
  }
  /**
   * Draws into one rectangle of a canvas that many drawings share, and clips to it if the drawing may overflow.
   * Unlike the other methods, this one may leave the context's state changed.
   */
  static renderGraphicsAt(
    context: CanvasRenderingContext2D,
    graphics: Drawing,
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
  /**
   * Returns true if the drawing paints the pixel at `x`, `y`. This renders the pixel again, because reading it back
   * from the GPU would have to wait for all pending work.
   */
  static covers(graphics: Drawing, matrix: Matrix, x: int, y: int, asMask: boolean): boolean {
    pixel ??= document
      .createElement('canvas')
      .getContext('2d', { willReadFrequently: true }) as CanvasRenderingContext2D;
    pixel.canvas.width = pixel.canvas.height = 1; // setting the size also clears the canvas
    matrix.__translate(-x, -y);
    new Painting(pixel, graphics._source ?? graphics, matrix, asMask, null).play();
    matrix.__translate(x, y);
    return (pixel.getImageData(0, 0, 1, 1).data[3] as int) > 0;
  }
  static renderImage(context: CanvasRenderingContext2D, element: CanvasImageSource, smoothing = false): void {
    context.save();
    context.imageSmoothingEnabled = smoothing;
    context.drawImage(element, 0, 0);
    context.restore();
  }
  /** Returns a new canvas filled with a gradient. `matrix` maps the drawing's space to the canvas. */
  static gradientCanvas(gradient: Gradient, matrix: Matrix, width: int, height: int): HTMLCanvasElement {
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const context = canvas.getContext('2d') as CanvasRenderingContext2D;
    context.fillStyle = createGradient(context, gradient, (gradient[4] as Matrix).clone().__concat(matrix));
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

/** A bitmap that paints lines. Its matrix is set only while a line is stroked, because fills share the pattern. */
interface StrokePattern {
  readonly pattern: CanvasPattern;
  readonly matrix: DOMMatrix;
  readonly smooth: boolean;
}
/**
 * Renders one drawing. Each command that begins or ends a fill starts a new section of the command list. The fill of a
 * section is painted first, then its lines, so that lines lie above their own fill and below the next one.
 */
class Painting {
  private readonly list: readonly unknown[];
  /** The position of the pen, in pixels of the drawing. */
  private x = 0;
  private y = 0;
  /** The index of the command that began the open fill. -1 if there is none, or if it is too faint to be seen. */
  private fillAt: int = -1;
  /** True if the open fill has at least one line or curve. */
  private hasPath = false;
  /** The index of the command that began the current section (a fill with its lines), and the pen's position there. */
  private sectionAt: int = 0;
  private sectionX = 0;
  private sectionY = 0;
  /** True after the first visible line style. Until then, `drawLines` isn't called. */
  private hasLines = false;
  /** False if there is no line style, or if the current one ends the line: its thickness is NaN. */
  private isLineVisible = false;
  /** The bitmap that paints the current line. Null: a colour or gradient does. */
  private linePattern: StrokePattern | null = null;
  /**
   * The current line's thickness. Infinite if a gradient or bitmap paints the line: `squeezedPen` then returns null, as
   * its matrix would distort the gradient or bitmap.
   */
  private thickness = 0;

  constructor(
    private readonly ctx: CanvasRenderingContext2D,
    private readonly graphics: Drawing,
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
    for (let i = 0, next = 0; i < length; i = next) {
      next = nextCommand(list, i);
      const opcode = list[i] as int;
      if (beginsFill(opcode)) {
        this.endSection(i);
        this.beginFill(i);
      } else if (opcode === Command.END_FILL) this.endSection(i);
      else if (opcode === Command.LINE_STYLE) this.hasLines ||= !Number.isNaN(list[i + 1]);
      else if (isPath(opcode)) {
        if (this.fillAt >= 0) {
          addToPath(this.ctx, list, i);
          this.hasPath ||= opcode !== Command.MOVE_TO;
        }
        this.x = list[next - 2] as number;
        this.y = list[next - 1] as number;
      }
    }
    this.endSection(length);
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
  private endSection(end: int): void {
    if (this.seams?.stretches.has(this.fillAt)) this.resetTransform();
    if (this.hasPath) {
      this.fill(this.fillAt);
      this.closeSeams(this.fillAt);
    }
    this.fillAt = -1;
    this.hasPath = false;
    if (this.hasLines && !this.asMask) this.drawLines(end);
    this.sectionAt = end;
    this.sectionX = this.x;
    this.sectionY = this.y;
  }
  private fill(i: int): void {
    const { ctx, list } = this;
    if (this.asMask) ctx.fillStyle = 'black';
    else if (list[i] === Command.BEGIN_FILL) {
      ctx.fillStyle = CSSColor.hexToString(list[i + 1] as uint);
      ctx.globalAlpha = list[i + 2] as number;
    } else if (list[i] === Command.BEGIN_GRADIENT_FILL) {
      // the path is already defined, so the transform now affects only the gradient
      const gradient = list.slice(i + 1, i + 9) as Gradient;
      transform(ctx, gradientMatrix(gradient, this.graphics));
      ctx.fillStyle = createGradient(ctx, gradient, null);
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

  /**
   * Extends the fill a little under later fills that share an edge with it: strokes these edges in the colour of the
   * fill.
   */
  private closeSeams(i: int): void {
    const { ctx, list, matrix, isLineVisible } = this;
    const edges = this.seams?.edges.get(i);
    if (!edges) return;
    if (isLineVisible) ctx.save(); // the current line style is still needed
    let paint: StrokePattern | null = null;
    if (this.asMask) ctx.strokeStyle = 'black';
    else if (list[i] === Command.BEGIN_GRADIENT_FILL) {
      const gradient = list.slice(i + 1, i + 9) as Gradient;
      ctx.strokeStyle = createGradient(ctx, gradient, gradientMatrix(gradient, this.graphics));
    } else if (list[i] === Command.BEGIN_BITMAP_FILL) {
      paint = this.strokePattern(i);
      paint.pattern.setTransform(paint.matrix);
      ctx.strokeStyle = paint.pattern;
    } else ctx.strokeStyle = CSSColor.hexToString(list[i + 1] as uint);
    ctx.lineCap = 'butt';
    const widest = (2 * PixelGluing.seam) / Math.max(matrix.__getAbsoluteScaleX(), matrix.__getAbsoluteScaleY());
    let width = 0;
    for (const { x, y, at, thickness } of edges) {
      const ownWidth = Math.min(thickness, widest); // a wider stroke would be visible beyond a thin fill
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
    if (isLineVisible) ctx.restore();
  }

  /** Strokes the lines of the section, which extends from `sectionAt` to `end` in the command list. */
  private drawLines(end: int): void {
    const { ctx, list } = this;
    const hasFill = beginsFill(list[this.sectionAt] as int);
    let x = this.sectionX;
    let y = this.sectionY;
    let hasPath = false;
    // Joined segments are one subpath of the canvas. It is closed when it returns to its start.
    let subpathX = x;
    let subpathY = y;
    let segments = 0;
    const beginSubpath = () => {
      ctx.moveTo(x, y);
      subpathX = x;
      subpathY = y;
      segments = 0;
    };
    // The outline of a fill extends from one MOVE_TO to the next, even if changes of the line style divide it into
    // several subpaths. An open outline is closed with a straight edge, which gets a line, too.
    let outlineX = x;
    let outlineY = y;
    let sides = 0;
    const closeOutline = () => {
      if (!hasFill || !this.isLineVisible || sides < 2 || (x === outlineX && y === outlineY)) return;
      if (subpathX === outlineX && subpathY === outlineY) ctx.closePath();
      else ctx.lineTo(outlineX, outlineY);
      hasPath = true;
    };
    ctx.beginPath();
    beginSubpath();
    for (let i = this.sectionAt, next = i; i < end; i = next) {
      next = nextCommand(list, i);
      const opcode = list[i] as int;
      if (opcode === Command.LINE_STYLE) {
        if (hasPath) this.stroke();
        hasPath = false;
        ctx.beginPath();
        beginSubpath();
        this.setLineStyle(i);
      } else if (opcode === Command.LINE_GRADIENT_STYLE || opcode === Command.LINE_BITMAP_STYLE) this.setLinePaint(i);
      else if (opcode === Command.MOVE_TO) {
        closeOutline();
        outlineX = x = list[i + 1] as number;
        outlineY = y = list[i + 2] as number;
        sides = 0;
        beginSubpath();
      } else if (isPath(opcode)) {
        x = list[next - 2] as number;
        y = list[next - 1] as number;
        sides += opcode === Command.LINE_TO ? 1 : 2; // a single curve has an area to close, a single line has none
        if (!this.isLineVisible) {
          beginSubpath();
          continue;
        }
        addToPath(ctx, list, i);
        hasPath = true;
        segments++;
        if (x !== subpathX || y !== subpathY) continue;
        const isLast = next === end || (list[next] as int) <= Command.MOVE_TO;
        if (segments > 1) {
          ctx.closePath();
          beginSubpath();
        } else if (isLast && opcode === Command.LINE_TO) ctx.lineTo(x + DOT, y); // shows a line of length 0 as a dot
      }
    }
    // without a command that ends the fill, its outline stays open
    if (end < this.graphics._commandsLength) closeOutline();
    if (hasPath) this.stroke();
  }
  private setLineStyle(i: int): void {
    const { ctx } = this;
    const [thickness, color, alpha, , , caps, joints, miterLimit] = this.list.slice(
      i + 1,
      i + 9,
    ) as CommandArguments['LINE_STYLE'];
    this.linePattern = null;
    this.isLineVisible = !Number.isNaN(thickness);
    if (!this.isLineVisible) return;
    this.thickness = thickness;
    ctx.lineWidth = lineWidth(thickness, this.matrix);
    ctx.lineCap = caps === 'none' ? 'butt' : ((caps?.toLowerCase() ?? 'round') as CanvasLineCap);
    ctx.lineJoin = (joints?.toLowerCase() ?? 'round') as CanvasLineJoin;
    ctx.miterLimit = miterLimit;
    ctx.strokeStyle = CSSColor.hexToString(color, alpha);
  }
  private setLinePaint(i: int): void {
    const { ctx, list } = this;
    this.thickness = Number.POSITIVE_INFINITY;
    if (list[i] === Command.LINE_GRADIENT_STYLE) {
      const gradient = list.slice(i + 1, i + 9) as Gradient;
      ctx.strokeStyle = createGradient(ctx, gradient, gradientMatrix(gradient, this.graphics));
      this.linePattern = null;
      return;
    }
    this.linePattern = this.strokePattern(i);
    ctx.strokeStyle = this.linePattern.pattern;
  }
  private strokePattern(i: int): StrokePattern {
    const [bitmap, matrix, repeat, smooth] = this.list.slice(i + 1, i + 5) as BitmapPaint;
    const place = matrix
      ? new DOMMatrix([matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty])
      : new DOMMatrix();
    return {
      pattern: this.pattern(bitmap, repeat),
      matrix: repeat ? place : place.translate(-BORDER, -BORDER),
      smooth,
    };
  }
  private stroke(): void {
    const { ctx, linePattern } = this;
    const pen = squeezedPen(this.thickness, this.matrix);
    if (pen) {
      ctx.save();
      ctx.setTransform(pen.a, pen.b, pen.c, pen.d, 0, 0);
      ctx.lineWidth = 1;
    }
    if (linePattern) {
      linePattern.pattern.setTransform(linePattern.matrix);
      ctx.imageSmoothingEnabled = linePattern.smooth;
    }
    ctx.stroke();
    linePattern?.pattern.setTransform();
    if (pen) ctx.restore();
  }

  private pattern(bitmap: BitmapStore, repeat: boolean): CanvasPattern {
    const pattern = patternOf(this.ctx, bitmap, repeat);
    this.graphics.__updateBitmapVersion(bitmap);
    return pattern;
  }
  private resetTransform(): void {
    const { a, b, c, d, tx, ty } = this.matrix;
    this.ctx.setTransform(a, b, c, d, tx, ty);
  }
}

/**
 * Corrections that keep the background from shining through between fills that touch. The keys are the indices of the
 * commands that begin the fills.
 */
interface Seams {
  readonly stretches: ReadonlyMap<int, Stretch>;
  readonly edges: ReadonlyMap<int, readonly Edge[]>;
}
const seamsOf = (graphics: Drawing, matrix: Matrix, asMask: boolean): Seams | null =>
  hasTwoFills(graphics) ? { stretches: glue(graphics, matrix, asMask), edges: sharedEdges(graphics, asMask) } : null;
function hasTwoFills({ _commands: list, _commandsLength: length }: Drawing): boolean {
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
