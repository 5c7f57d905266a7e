import { type int, toNumber, type uint } from '../../../kernel/asc';
import { CapsStyle, JointStyle } from '../../display/enumerations';
import type { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { BitmapStore } from '../bitmap/BitmapStore';
import { Bounds } from '../utils/Bounds';
import { type BitmapPaint, type Command, type Gradient, Opcode, type PathCommand, type Segment } from './commands';
import { extendBySegment } from './segmentBounds';

/** Fills with a lower alpha than this aren't drawn. */
export const FAINTEST = 0.005;
/**
 * The maximum length of a miter tip, in half line widths. Rasters have room for tips of this length. Longer ones
 * may be cut off, because room for them would take too much memory.
 */
const MAX_MITER_REACH = 4;
/**
 * Half of the minimum width and height of a drawing's bounds, in pixels. Without a minimum, a straight line of
 * thickness 0 would have empty bounds and wouldn't be drawn.
 */
const HALF_MINIMUM_SIZE = 1 / 40;

const clampTo = (value: number, max: number): number => Math.max(0, Math.min(max, value)) || 0; // NaN becomes 0
const clamp = (list: number[] | null, max: number): void => {
  if (list) for (let i = 0; i < list.length; i++) list[i] = clampTo(toNumber(list[i]), max);
};
/** Clamps the alphas and ratios of a gradient to their valid ranges, in place. */
export function clampGradient({ alphas, ratios }: { alphas: number[] | null; ratios: number[] | null }): void {
  clamp(alphas, 1);
  clamp(ratios, 255);
}
/**
 * Returns how far a line extends beyond the points of its path, in pixels: half its thickness, rounded up to whole
 * pixels for the thicknesses 1 and 3. Returns 0 for NaN (no line) and for infinity, which results from divisions by 0.
 */
function strokeMargin(thickness: number): number {
  if (thickness === 1 || thickness === 3) return (thickness + 1) / 2;
  return Number.isFinite(thickness) ? thickness / 2 : 0;
}

/** Gives a rectangle without width or height the minimum size in that direction. Returns the rectangle. */
const widen = (rect: Rectangle): Rectangle =>
  rect.__inflate(rect.width ? 0 : HALF_MINIMUM_SIZE, rect.height ? 0 : HALF_MINIMUM_SIZE);

/** A bitmap that fills or lines use. `version`: its version when it was last drawn, or -1 if it wasn't drawn yet. */
interface UsedBitmap {
  readonly bitmap: BitmapStore;
  version: int;
}

/** The position of the pen in a new drawing. */
const ORIGIN: PathCommand = { opcode: Opcode.MOVE_TO, x: 0, y: 0 };

/** The commands of a vector drawing, and its bounds. The methods expect arguments of the right types. */
export class Drawing {
  /** True for the drawing of a film's shape, which all instances of the shape use. It must not be changed. */
  readonly isShared: boolean = false;
  commands: Command[] = [];
  private bitmaps: UsedBitmap[] = [];

  /** The last path command, which has moved the pen to its current position. */
  private pen = ORIGIN;
  /** How far lines of the current style extend beyond the points of their path, in pixels. */
  private strokeMargin = 0;
  private readonly bounds = new Bounds();
  /** The same bounds, and at least `HALF_MINIMUM_SIZE` wide and high. Out of date while `isRectStale` is true. */
  private readonly rect = new Rectangle();
  private isRectStale = false;
  /**
   * The distance in pixels by which the picture may exceed its bounds, because these ignore miter tips and only
   * approximate cubic curves.
   */
  boundsTolerance = 0;
  /** True if the drawing has an invisible fill. Programs use such fills as clickable areas. */
  hasClearFill = false;

  get hasCommands(): boolean {
    return this.commands.length > 0;
  }
  get hasBitmaps(): boolean {
    return this.bitmaps.length > 0;
  }
  /** Must be called before the commands are read. The drawings of films are parsed then. */
  parse(): void {}
  clear(): void {
    this.commands.length = 0;
    this.bitmaps.length = 0;
    this.pen = ORIGIN;
    this.strokeMargin = this.boundsTolerance = 0;
    this.hasClearFill = false;
    this.bounds.setToSentinels();
    this.isRectStale = true;
  }
  /** Returns a copy that can be changed. */
  copy(): Drawing {
    this.parse();
    const copy = new Drawing();
    copy.commands = this.commands.slice();
    copy.bitmaps = this.bitmaps.map((used) => ({ ...used }));
    copy.pen = this.pen;
    copy.strokeMargin = this.strokeMargin;
    copy.bounds.__copyFrom(this.bounds);
    copy.isRectStale = true;
    copy.boundsTolerance = this.boundsTolerance;
    copy.hasClearFill = this.hasClearFill;
    return copy;
  }

  // adding commands

  beginFill(color: uint, alpha: number): void {
    const opacity = clampTo(alpha, 1);
    this.hasClearFill ||= opacity < FAINTEST;
    this.commands.push({ opcode: Opcode.BEGIN_FILL, color, alpha: opacity });
  }
  /** Stores the given arrays without copying them, and clamps alphas and ratios in place. */
  beginGradientFill(gradient: Gradient): void {
    clampGradient(gradient);
    this.commands.push({ opcode: Opcode.BEGIN_GRADIENT_FILL, ...gradient });
  }
  beginBitmapFill(paint: BitmapPaint): void {
    this.bitmaps.push({ bitmap: paint.bitmap, version: -1 });
    this.commands.push({ opcode: Opcode.BEGIN_BITMAP_FILL, ...paint });
  }
  endFill(): void {
    this.commands.push({ opcode: Opcode.END_FILL });
  }
  /** Sets the style of the lines that follow. If `thickness` is NaN, no lines are drawn. */
  lineStyle(
    thickness: number,
    color: uint = 0,
    alpha = 1,
    pixelHinting = false,
    scaleMode: string | null = null,
    caps: string | null = null,
    joints: string | null = null,
    miterLimit = 3,
  ): void {
    this.commands.push({
      opcode: Opcode.LINE_STYLE,
      thickness,
      color,
      alpha: clampTo(alpha, 1),
      pixelHinting,
      scaleMode,
      caps,
      joints,
      miterLimit,
    });
    const margin = strokeMargin(thickness);
    // how far corners and ends of lines reach from their points, in half line widths
    const reach =
      joints === JointStyle.MITER ? Math.min(miterLimit, MAX_MITER_REACH) : caps === CapsStyle.SQUARE ? Math.SQRT2 : 1;
    this.growTolerance(thickness === 0 ? HALF_MINIMUM_SIZE : (reach - 1) * margin);
    // The next line may start at the current point. If a line or curve ends there, the bounds include the point only with
    // the margin of the previous line style, which may be smaller.
    if (this.pen.opcode !== Opcode.MOVE_TO) this.growTolerance(margin - this.strokeMargin);
    this.strokeMargin = margin;
  }
  lineGradientStyle(gradient: Gradient): void {
    clampGradient(gradient);
    this.commands.push({ opcode: Opcode.LINE_GRADIENT_STYLE, ...gradient });
  }
  lineBitmapStyle(paint: BitmapPaint): void {
    this.bitmaps.push({ bitmap: paint.bitmap, version: -1 });
    this.commands.push({ opcode: Opcode.LINE_BITMAP_STYLE, ...paint });
  }
  moveTo(x: number, y: number): void {
    this.pen = { opcode: Opcode.MOVE_TO, x, y };
    this.commands.push(this.pen);
  }
  lineTo(x: number, y: number): void {
    this.addSegment({ opcode: Opcode.LINE_TO, x, y, from: this.pen });
  }
  curveTo(x1: number, y1: number, x: number, y: number): void {
    this.addSegment({ opcode: Opcode.CURVE_TO, x1, y1, x, y, from: this.pen });
  }
  cubicCurveTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    this.growTolerance(0.5);
    this.addSegment({ opcode: Opcode.CUBIC_CURVE_TO, x1, y1, x2, y2, x, y, from: this.pen });
  }
  private addSegment(segment: Segment): void {
    const { bounds, strokeMargin } = this;
    const { from } = segment;
    if (from.opcode === Opcode.MOVE_TO) bounds.extendByPoint(from.x, from.y, strokeMargin);
    extendBySegment(bounds, segment, strokeMargin);
    this.isRectStale = true;
    this.commands.push(segment);
    this.pen = segment;
  }

  // the bounds

  private growTolerance(distance: number): void {
    this.boundsTolerance = Math.max(this.boundsTolerance, distance || 0); // NaN counts as 0
  }
  /** Sets the bounds until the first command is added. */
  protected setBounds(rect: Rectangle): void {
    this.rect.__copyFrom(rect);
    if (rect.width || rect.height) widen(this.rect); // the bounds of an empty shape stay empty
  }
  /** Returns the bounds. The object must not be changed. */
  getRect(): Rectangle {
    const { rect, bounds } = this;
    if (!this.isRectStale) return rect;
    this.isRectStale = false;
    const { xMin, yMin, width, height } = bounds;
    const isLine = this.boundsTolerance > 0 && width >= 0;
    if (bounds.isEmpty() && !isLine) return rect.__identity();
    return widen(rect.__setTo(xMin, yMin, width, height));
  }
  /** Extends `rect` by the drawing's bounds and returns it. An empty drawing doesn't extend it. */
  getBounds(rect: Rectangle, matrix: Matrix | null = null): Rectangle {
    return rect.__expandByBox(this.getRect(), matrix);
  }

  // tracking changes of the bitmaps

  /** Must be called when a bitmap is drawn, so that `hasChangedBitmap` notices when its pixels change. */
  noteDrawn(bitmap: BitmapStore): void {
    const used = this.bitmaps.find((used) => used.bitmap === bitmap);
    if (used) used.version = bitmap._version;
  }
  /** Returns true if one of the bitmaps has changed since it was drawn. */
  hasChangedBitmap(): boolean {
    return this.bitmaps.some(({ bitmap, version }) => version >= 0 && version !== bitmap._version);
  }
}
