import { define, type int } from '../../../../kernel/asc';
import type { Matrix } from '../../../geom/Matrix';
import type { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { CSSColor } from '../../utils/CSSColor';
import {
  type BeginFill,
  type BitmapPaint,
  beginsFill,
  type Gradient,
  isSegment,
  type LinePaint,
  type LineStyle,
  Opcode,
  type PathCommand,
  type Segment,
} from '../commands';
import { type Drawing, FAINTEST } from '../Drawing';
import { lineWidth, squeezedPen } from '../lineWidth';
import { glue, opacityOf, PixelGluing, type Stretch } from './gluing';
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
    drawing: Drawing,
    matrix: Matrix,
    asMask: boolean,
    pixelGluing: boolean,
  ): void {
    context.save();
    new Painting(context, drawing, matrix, asMask, pixelGluing ? seamsOf(drawing, matrix, asMask) : null).play();
    context.restore();
  }
  /**
   * Prepares a drawing that is rendered in pieces of a few rows. The returned function renders the piece whose first
   * row is `y`.
   */
  static beginPieces(context: CanvasRenderingContext2D, drawing: Drawing, matrix: Matrix): (y: int) => void {
    const seams = seamsOf(drawing, matrix, false);
    return (y) => {
      context.save();
      matrix.__translate(0, -y);
      new Painting(context, drawing, matrix, false, seams).play();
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
    drawing: Drawing,
    matrix: Matrix,
    asMask: boolean,
    x: int,
    y: int,
    width: int,
    height: int,
  ): void {
    const mayOverflow = drawing.boundsTolerance > 0;
    if (mayOverflow) {
      context.save();
      context.setTransform(1, 0, 0, 1, 0, 0);
      context.beginPath();
      context.rect(x, y, width, height);
      context.clip();
    }
    matrix.__translate(x, y);
    new Painting(context, drawing, matrix, asMask, seamsOf(drawing, matrix, asMask)).play();
    matrix.__translate(-x, -y);
    if (mayOverflow) context.restore();
  }
  /**
   * Returns true if the drawing paints the pixel at `x`, `y`. This renders the pixel again, because reading it back
   * from the GPU would have to wait for all pending work.
   */
  static covers(drawing: Drawing, matrix: Matrix, x: int, y: int, asMask: boolean): boolean {
    pixel ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    pixel.canvas.width = pixel.canvas.height = 1; // setting the size also clears the canvas
    matrix.__translate(-x, -y);
    new Painting(pixel, drawing, matrix, asMask, null).play();
    matrix.__translate(x, y);
    return pixel.getImageData(0, 0, 1, 1).data[3]! > 0;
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
    const context = canvas.getContext('2d')!;
    context.fillStyle = createGradient(context, gradient, gradient.matrix!.clone().__concat(matrix));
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
  /** The command that began the open fill. Null if there is none, or if it is too faint to be seen. */
  private openFill: BeginFill | null = null;
  /** True if the open fill has at least one line or curve. */
  private hasPath = false;
  /** The index of the command that began the current section (a fill with its lines). */
  private sectionAt: int = 0;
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
    private readonly drawing: Drawing,
    private readonly matrix: Matrix,
    private readonly asMask: boolean,
    private readonly seams: Seams | null,
  ) {}

  play(): void {
    const { ctx } = this;
    const { commands } = this.drawing;
    this.resetTransform();
    for (let i = 0; i < commands.length; i++) {
      const command = commands[i]!;
      switch (command.opcode) {
        case Opcode.BEGIN_FILL:
        case Opcode.BEGIN_GRADIENT_FILL:
        case Opcode.BEGIN_BITMAP_FILL:
          this.endSection(i);
          this.beginFill(command);
          break;
        case Opcode.END_FILL:
          this.endSection(i);
          break;
        case Opcode.LINE_STYLE:
          this.hasLines ||= !Number.isNaN(command.thickness);
          break;
        case Opcode.LINE_TO:
        case Opcode.CURVE_TO:
        case Opcode.CUBIC_CURVE_TO:
          if (!this.openFill) break;
          addToPath(ctx, command, !this.hasPath || command.from.opcode === Opcode.MOVE_TO);
          this.hasPath = true;
      }
    }
    this.endSection(commands.length);
  }

  private beginFill(fill: BeginFill): void {
    if (!this.asMask && opacityOf(fill) < FAINTEST) return;
    const { ctx } = this;
    const stretch = this.seams?.stretches.get(fill);
    if (stretch) ctx.transform(stretch.a, 0, 0, stretch.d, stretch.tx, stretch.ty);
    ctx.beginPath();
    this.openFill = fill;
  }
  private endSection(end: int): void {
    const { openFill } = this;
    if (openFill) {
      if (this.seams?.stretches.has(openFill)) this.resetTransform();
      if (this.hasPath) {
        this.fill(openFill);
        this.closeSeams(openFill);
      }
    }
    this.openFill = null;
    this.hasPath = false;
    if (this.hasLines && !this.asMask) this.drawLines(end);
    this.sectionAt = end;
  }
  private fill(fill: BeginFill): void {
    const { ctx } = this;
    if (this.asMask) ctx.fillStyle = 'black';
    else if (fill.opcode === Opcode.BEGIN_FILL) {
      ctx.fillStyle = CSSColor.hexToString(fill.color);
      ctx.globalAlpha = fill.alpha;
    } else if (fill.opcode === Opcode.BEGIN_GRADIENT_FILL) {
      // the path is already defined, so the transform now affects only the gradient
      transform(ctx, gradientMatrix(fill, this.drawing));
      ctx.fillStyle = createGradient(ctx, fill, null);
    } else {
      const { bitmap, matrix, repeat, smooth } = fill;
      if (matrix) transform(ctx, matrix);
      if (!repeat) ctx.translate(-BORDER, -BORDER);
      ctx.imageSmoothingEnabled = smooth;
      ctx.fillStyle = this.pattern(bitmap, repeat);
    }
    ctx.fill('evenodd');
    ctx.globalAlpha = 1;
    if (fill.opcode !== Opcode.BEGIN_FILL) this.resetTransform();
  }

  /**
   * Extends the fill a little under later fills that share an edge with it: strokes these edges in the colour of the
   * fill.
   */
  private closeSeams(fill: BeginFill): void {
    const { ctx, matrix, isLineVisible } = this;
    const edges = this.seams?.edges.get(fill);
    if (!edges) return;
    if (isLineVisible) ctx.save(); // the current line style is still needed
    let paint: StrokePattern | null = null;
    if (this.asMask) ctx.strokeStyle = 'black';
    else if (fill.opcode === Opcode.BEGIN_FILL) ctx.strokeStyle = CSSColor.hexToString(fill.color);
    else if (fill.opcode === Opcode.BEGIN_GRADIENT_FILL) ctx.strokeStyle = this.strokeGradient(fill);
    else {
      paint = this.strokePattern(fill);
      paint.pattern.setTransform(paint.matrix);
      ctx.strokeStyle = paint.pattern;
    }
    ctx.lineCap = 'butt';
    const widest = (2 * PixelGluing.seam) / Math.max(matrix.__getAbsoluteScaleX(), matrix.__getAbsoluteScaleY());
    let width = 0;
    for (const { segment, thickness } of edges) {
      const ownWidth = Math.min(thickness, widest); // a wider stroke would be visible beyond a thin fill
      if (ownWidth !== width) {
        if (width) ctx.stroke();
        ctx.beginPath();
        ctx.lineWidth = width = ownWidth;
      }
      addToPath(ctx, segment, true);
    }
    ctx.stroke();
    paint?.pattern.setTransform();
    if (isLineVisible) ctx.restore();
  }

  /** Strokes the lines of the section, which extends from `sectionAt` to `end` in the command list. */
  private drawLines(end: int): void {
    const { commands } = this.drawing;
    const opening = commands[this.sectionAt];
    const hasFill = opening !== undefined && beginsFill(opening);
    this.ctx.beginPath();
    let start = this.sectionAt;
    for (let i = start; i <= end; i++) {
      if (i < end && commands[i]!.opcode !== Opcode.MOVE_TO) continue;
      // without a command that ends the fill, its last outline stays open
      this.addOutline(start, i, hasFill && i < commands.length);
      start = i + 1;
    }
    this.stroke();
  }
  /**
   * Adds the lines from index `start` up to `end` to the canvas's path. No MOVE_TO lies between them, but changes of the
   * line style may divide them into several subpaths. `isClosed`: true if they surround a fill. The straight edge that
   * closes the fill then gets a line, too.
   */
  private addOutline(start: int, end: int, isClosed: boolean): void {
    const { ctx } = this;
    const { commands } = this.drawing;
    let first: Segment | null = null;
    let last: Segment | null = null;
    // The first segment of the canvas's current subpath. The subpath is closed when it returns to its start.
    let subpath: Segment | null = null;
    for (let i = start; i < end; i++) {
      const command = commands[i]!;
      switch (command.opcode) {
        case Opcode.LINE_STYLE:
          this.stroke();
          ctx.beginPath();
          subpath = null;
          this.setLineStyle(command);
          break;
        case Opcode.LINE_GRADIENT_STYLE:
        case Opcode.LINE_BITMAP_STYLE:
          this.setLinePaint(command);
          break;
        case Opcode.LINE_TO:
        case Opcode.CURVE_TO:
        case Opcode.CUBIC_CURVE_TO: {
          first ??= command;
          last = command;
          if (!this.isLineVisible) break;
          addToPath(ctx, command, !subpath);
          subpath ??= command;
          if (!isSamePoint(command, subpath.from)) break;
          const isLast = i + 1 === end || !isSegment(commands[i + 1]!);
          if (subpath !== command) {
            ctx.closePath();
            subpath = null;
          } else if (isLast && command.opcode === Opcode.LINE_TO) ctx.lineTo(command.x + DOT, command.y); // shows a dot
        }
      }
    }
    if (!isClosed || !this.isLineVisible || !first || !last || isSamePoint(last, first.from)) return;
    if (first === last && first.opcode === Opcode.LINE_TO) return; // a single line has no area to close
    if (subpath && isSamePoint(subpath.from, first.from)) ctx.closePath();
    else {
      if (!subpath) ctx.moveTo(last.x, last.y);
      ctx.lineTo(first.from.x, first.from.y);
    }
  }
  private setLineStyle({ thickness, color, alpha, caps, joints, miterLimit }: LineStyle): void {
    const { ctx } = this;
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
  private setLinePaint(command: LinePaint): void {
    this.thickness = Number.POSITIVE_INFINITY;
    if (command.opcode === Opcode.LINE_GRADIENT_STYLE) {
      this.linePattern = null;
      this.ctx.strokeStyle = this.strokeGradient(command);
    } else {
      this.linePattern = this.strokePattern(command);
      this.ctx.strokeStyle = this.linePattern.pattern;
    }
  }
  private strokeGradient(gradient: Gradient): CanvasGradient {
    return createGradient(this.ctx, gradient, gradientMatrix(gradient, this.drawing));
  }
  private strokePattern({ bitmap, matrix, repeat, smooth }: BitmapPaint): StrokePattern {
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
    this.drawing.noteDrawn(bitmap);
    return pattern;
  }
  private resetTransform(): void {
    const { a, b, c, d, tx, ty } = this.matrix;
    this.ctx.setTransform(a, b, c, d, tx, ty);
  }
}

/**
 * Corrections that keep the background from shining through between fills that touch. The keys are the commands that
 * begin the fills.
 */
interface Seams {
  readonly stretches: ReadonlyMap<BeginFill, Stretch>;
  readonly edges: ReadonlyMap<BeginFill, readonly Edge[]>;
}
function seamsOf({ commands }: Drawing, matrix: Matrix, asMask: boolean): Seams | null {
  let fills = 0;
  for (let i = 0; i < commands.length && fills < 2; i++) if (beginsFill(commands[i]!)) fills++;
  return fills === 2 ? { stretches: glue(commands, matrix, asMask), edges: sharedEdges(commands, asMask) } : null;
}

const isSamePoint = (a: PathCommand, b: PathCommand): boolean => a.x === b.x && a.y === b.y;

/** Adds a line or curve to the path of a canvas. `isNew`: begins a new subpath at the start of the line or curve. */
function addToPath(ctx: CanvasRenderingContext2D, c: Segment, isNew: boolean): void {
  if (isNew) ctx.moveTo(c.from.x, c.from.y);
  switch (c.opcode) {
    case Opcode.LINE_TO:
      ctx.lineTo(c.x, c.y);
      break;
    case Opcode.CURVE_TO:
      ctx.quadraticCurveTo(c.x1, c.y1, c.x, c.y);
      break;
    case Opcode.CUBIC_CURVE_TO:
      ctx.bezierCurveTo(c.x1, c.y1, c.x2, c.y2, c.x, c.y);
  }
}

const transform = (ctx: CanvasRenderingContext2D, { a, b, c, d, tx, ty }: Matrix): void =>
  ctx.transform(a, b, c, d, tx, ty);
