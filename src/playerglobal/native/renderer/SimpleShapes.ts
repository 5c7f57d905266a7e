import type { uint } from '../../../kernel/asc';
import { ColorTransform } from '../../geom/ColorTransform';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { BitmapStore } from '../bitmap/BitmapStore';
import { drawPolyline, type LinePen } from './polyline';
import { CENTRE_OFFSET } from './snapping';
import type { WebGLContext2D } from './WebGLContext2D';

/** A region of a bitmap, in bitmap pixels. */
export interface BitmapRegion {
  readonly bitmap: BitmapStore;
  readonly region: Rectangle;
}

const WHITE = 0xffffffff;
const WHITE_SIDE = 16;
const CIRCLE_SIDE = 32;
const CIRCLE_RADIUS = 14;
const sColor = new ColorTransform();
const sWorld = new Matrix();
const sHalf = new Rectangle();
/** Lines narrower than this, in pixels of the target, get round corners only at sharp turns. */
const THIN_LINE = 1.5;

/** Draws shapes of a single colour, which consist of pictures of a white pixel and a white disc. */
export class SimpleShapes {
  private whitePixel: BitmapRegion | null = null;
  private whiteDisc: BitmapRegion | null = null;
  constructor(private readonly ctx: WebGLContext2D) {}

  drawRect(x: number, y: number, width: number, height: number, color: uint = 0, smoothing: boolean = false): void {
    const m = Matrix.__pool.get().__setTo(width, 0, 0, height, x, y);
    this.drawColored(this.white, m, color, smoothing);
  }
  drawFrame(
    x: number,
    y: number,
    width: number,
    height: number,
    color: uint = 0,
    verticalEdgeWidth: number = 1,
    horizontalEdgeHeight: number = 1,
    smoothing: boolean = false,
  ): void {
    this.drawRect(x, y, width, horizontalEdgeHeight, color, smoothing);
    this.drawRect(x + width - verticalEdgeWidth, y, verticalEdgeWidth, height, color, smoothing);
    this.drawRect(x, y + height - horizontalEdgeHeight, width, horizontalEdgeHeight, color, smoothing);
    this.drawRect(x, y, verticalEdgeWidth, height, color, smoothing);
  }
  /** Draws a straight line. A `thickness` below 1 counts as 1. `startCap` and `endCap` add round ends. */
  drawLine(
    x1: number,
    y1: number,
    x2: number,
    y2: number,
    thickness: number,
    color: uint = 0,
    startCap: boolean = false,
    endCap: boolean = false,
  ): void {
    const width = Math.max(thickness, 1);
    const m = Matrix.__pool.get().__setTo(Math.hypot(x2 - x1, y2 - y1), 0, 0, width, 0, -width / 2);
    m.__rotate(Math.atan2(y2 - y1, x2 - x1)).__translate(x1, y1);
    this.drawColored(this.white, m, color, true);
    if (startCap) this.drawCircle(x1, y1, width / 2, color);
    if (endCap) this.drawCircle(x2, y2, width / 2, color);
  }
  drawCircle(x: number, y: number, radius: number, color: uint = 0): void {
    const scale = radius / CIRCLE_RADIUS;
    const m = Matrix.__pool.get().__setTo(scale, 0, 0, scale, x - radius, y - radius);
    this.drawColored(this.disc, m, color, true);
  }
  /**
   * Draws lines from point to point, with round ends and corners. `points`: x, y, x, y and so on.
   *
   * The edges of a line that is one pixel wide often lie exactly on pixel centres. Therefore all lines are shifted a
   * little to the right and down: a thin line along y = 0 then fills the first row of pixels, not the one above.
   */
  drawLines(points: readonly number[], width: number, color: uint = 0): void {
    const { ctx } = this;
    sColor.color = color;
    ctx.save().colorTransform(sColor);
    sWorld.__copyFrom(ctx.__matrix).__translate(CENTRE_OFFSET, CENTRE_OFFSET);
    ctx.__startBatching(); // until `restore`, because only batched quads can have any shape
    const isBatched = ctx.__isBatching && !ctx.__readsTarget();
    const isThin = isBatched && width * sWorld.__getAbsoluteScaleX() < THIN_LINE;
    const mayOverlap = ctx.__colorTransform.alphaMultiplier === 1 || !isBatched;
    drawPolyline(points, width, isThin, mayOverlap, this.pen);
    ctx.restore();
  }
  /** Draws the quads and caps of a line. `sWorld` maps their coordinates to pixels of the target. */
  private readonly pen: LinePen = {
    quad: (ax, ay, bx, by, cx, cy, dx, dy) => {
      const { ctx } = this;
      const { a, b, c, d, tx, ty } = sWorld;
      ctx.__matrix.__setTo(bx - ax, by - ay, dx - ax, dy - ay, ax, ay).__concat(sWorld);
      const { bitmap, region } = this.white;
      const isBatched = ctx.drawImage(bitmap, true, region);
      const { store, count } = ctx.batch;
      if (isBatched) store.moveBottomRight(count, a * cx + c * cy + tx, b * cx + d * cy + ty);
    },
    cap: (x, y, dx, dy, radius) => {
      const { ctx } = this;
      const { bitmap, region } = this.disc;
      const scale = radius / CIRCLE_RADIUS;
      ctx.__matrix.__setTo(dx * scale, dy * scale, -dy * scale, dx * scale, x + dy * radius, y - dx * radius);
      ctx.__matrix.__concat(sWorld);
      sHalf.__setTo(region.x + CIRCLE_RADIUS, region.y, CIRCLE_RADIUS, 2 * CIRCLE_RADIUS);
      ctx.drawImage(bitmap, true, sHalf);
    },
  };
  /** Draws a white region in the given colour, placed by `m`. Releases `m` to its pool. */
  private drawColored({ bitmap, region }: BitmapRegion, m: Matrix, color: uint, smoothing: boolean): void {
    sColor.color = color;
    this.ctx.save().modelTransform(m).colorTransform(sColor);
    this.ctx.drawImage(bitmap, smoothing, region);
    this.ctx.restore();
    Matrix.__pool.release(m);
  }
  /** One white pixel, for rectangles. */
  get white(): BitmapRegion {
    this.whitePixel ??= this.makeWhite();
    return this.whitePixel;
  }
  private makeWhite(): BitmapRegion {
    const bitmap = new BitmapStore(WHITE_SIDE, WHITE_SIDE);
    bitmap.__fill(WHITE);
    this.ctx.atlas.add(bitmap, true);
    return { bitmap, region: new Rectangle(WHITE_SIDE / 2, WHITE_SIDE / 2, 1, 1) };
  }
  /** A white disc, for circles and the round ends of lines. */
  private get disc(): BitmapRegion {
    this.whiteDisc ??= this.makeDisc();
    return this.whiteDisc;
  }
  private makeDisc(): BitmapRegion {
    const canvas = document.createElement('canvas');
    canvas.width = canvas.height = CIRCLE_SIDE;
    const pen = canvas.getContext('2d')!;
    pen.fillStyle = 'white';
    pen.arc(CIRCLE_SIDE / 2, CIRCLE_SIDE / 2, CIRCLE_RADIUS, 0, 2 * Math.PI);
    pen.fill();
    const bitmap = new BitmapStore(CIRCLE_SIDE, CIRCLE_SIDE).__fromElement(canvas);
    this.ctx.atlas.add(bitmap, true);
    const edge = CIRCLE_SIDE / 2 - CIRCLE_RADIUS;
    return { bitmap, region: new Rectangle(edge, edge, 2 * CIRCLE_RADIUS, 2 * CIRCLE_RADIUS) };
  }
}
