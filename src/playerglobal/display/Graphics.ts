import { define, type int, logFailure, strict, toNumber, type uint } from '../../kernel/asc';
import type { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { Dirty } from '../native/display/flags';
import { getRaster, rasterisePermanently } from '../native/display/graphicsRaster';
import { RasterHolder } from '../native/display/RasterHolder';
import { AS3GraphicsDataShapeExporter } from '../native/format/swf/exporters/AS3GraphicsDataShapeExporter';
import type { ShapeTag } from '../native/format/swf/tags/ITag';
import { current } from '../native/now';
import { FAINTEST } from '../native/renderer/canvas/gluing';
import { ARGUMENTS_LENGTH, type BitmapPaint, Command, type Gradient } from '../native/renderer/commands';
import { Bounds } from '../native/utils/Bounds';
import { cubicExtreme, quadraticExtreme } from '../native/utils/curves';
import type { Vector$any, Vector$int, Vector$Number } from '../vec/Vector';
import type { BitmapData } from './BitmapData';
import type { DisplayObject } from './DisplayObject';
import { CapsStyle, JointStyle } from './enumerations';
import { GraphicsGradientFill, type IGraphicsData } from './GraphicsData';
import {
  bitmapPaint,
  gradientPaint,
  readGraphicsData,
  writeGraphicsData,
  writePath,
  writeTriangles,
} from './graphicsReplay';

/** The length of the handles with which a cubic curve approximates a quarter of a circle of radius 1. */
const QUARTER = (4 / 3) * Math.tan(Math.PI / 8);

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

const shapeExporter = new AS3GraphicsDataShapeExporter();

const clampTo = (value: number, max: number): number => Math.max(0, Math.min(max, value)) || 0; // NaN becomes 0
/** The radii of a rectangle's corners: bottom right, bottom left, top left, top right. */
type Corners = [number, number, number, number];

const clamp = (list: number[] | null, max: number): void => {
  if (list) for (let i = 0; i < list.length; i++) list[i] = clampTo(toNumber(list[i]), max);
};
/**
 * Returns the arguments of a gradient command, with copies of the given arrays. Alphas and ratios are clamped to their
 * valid ranges, in the given arrays, too.
 */
function copyGradient(...paint: ConstructorParameters<typeof GraphicsGradientFill>): Gradient {
  const fill = new GraphicsGradientFill(...paint);
  clamp(fill.alphas, 1);
  clamp(fill.ratios, 255);
  return gradientPaint(fill);
}
const stringOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);
/**
 * Returns how far a line extends beyond the points of its path, in pixels: half its thickness, rounded up to whole
 * pixels for the thicknesses 1 and 3. Returns 0 for NaN (no line) and for infinity, which results from divisions by 0.
 */
function strokeMargin(thickness: number): number {
  if (thickness === 1 || thickness === 3) return (thickness + 1) / 2;
  return Number.isFinite(thickness) ? thickness / 2 : 0;
}

/**
 * A vector drawing, stored as a flat list of commands: each is an opcode, followed by its arguments. The list is
 * created on demand if the drawing shows a film's shape (`_pendingTag`) or the same picture as another drawing
 * (`_source`).
 */
export class Graphics {
  static readonly ARGUMENTS_LENGTH = ARGUMENTS_LENGTH;
  /** Opcodes, each followed by its arguments. Only the first `_commandsLength` entries are valid. */
  _commands: unknown[] = [];
  _commandsLength: int = 0;
  /**
   * The bitmaps that fills and lines use. `_bitmapsVersion` holds the version of each bitmap when it was last drawn, or
   * undefined if it wasn't drawn yet.
   */
  _bitmaps: BitmapStore[] = [];
  _bitmapsVersion: (number | undefined)[] = [];
  _bitmapsLength: int = 0;

  /** The current drawing position. `_boundsIncludeLastCoordinates` is true if the bounds include it already. */
  _lastX = 0;
  _lastY = 0;
  _boundsIncludeLastCoordinates = false;
  /** How far lines of the current style extend beyond the points of their path, in pixels. */
  __strokeMargin = 0;
  readonly _combinedBounds = new Bounds();
  /**
   * The distance in pixels by which the picture may exceed its bounds, because these ignore miter tips and only
   * approximate cubic curves.
   */
  __boundsTolerance = 0;
  /** True if the drawing has an invisible fill. Programs use such fills as clickable areas. */
  __hasClearFill = false;
  readonly _combinedRect = new Rectangle();
  _dirtyRect = false;

  /** True if the picture has changed since it was drawn. */
  _dirty = false;
  /** The object that shows this drawing. */
  __object: DisplayObjectInternal | null = null;
  _renderingMode: string | null = null;
  /** Holds the raster of this drawing. */
  readonly __holder = new RasterHolder(this);

  /** A film's shape whose commands aren't parsed yet. `_sourceTag` is the shape that the commands were parsed from. */
  _pendingTag: ShapeTag | null = null;
  _sourceTag: ShapeTag | null = null;
  _sourceTagRatio = 0;
  /**
   * The drawing whose commands this one uses, or null if it has its own. They are copied before this drawing is
   * changed.
   */
  _source: Graphics | null = null;

  get renderingMode(): string | null {
    return this._renderingMode;
  }
  set renderingMode(value: string | null) {
    this._renderingMode = stringOrNull(value);
  }

  // setting fills and line styles

  beginFill(color: uint, alpha = 1): void {
    this.__consumeSources();
    this.__beginFill(toNumber(color) >>> 0, toNumber(alpha));
  }
  beginGradientFill(
    type: string,
    colors: uint[] | null,
    alphas: number[] | null,
    ratios: number[] | null,
    matrix: Matrix | null = null,
    spreadMethod = 'pad',
    interpolationMethod = 'rgb',
    focalPointRatio = 0,
  ): void {
    this.__consumeSources();
    this.__beginGradientFill(
      ...copyGradient(type, colors, alphas, ratios, matrix, spreadMethod, interpolationMethod, focalPointRatio),
    );
  }
  beginBitmapFill(bitmap: BitmapData, matrix: Matrix | null = null, repeat = true, smooth = false): void {
    const paint = bitmapPaint(bitmap, matrix, repeat, smooth);
    this.__consumeSources();
    this.__beginBitmapFill(...paint);
  }
  /** Does nothing: fills and lines can't use shaders. */
  beginShaderFill(_shader: object, _matrix: Matrix | null = null): void {}
  endFill(): void {
    this.__consumeSources();
    this.__endFill();
    this.__modified();
  }
  lineStyle(
    thickness: number = Number.NaN,
    color: uint = 0,
    alpha = 1,
    pixelHinting = false,
    scaleMode = 'normal',
    caps: string | null = null,
    joints: string | null = null,
    miterLimit = 3,
  ): void {
    this.__consumeSources();
    this.__lineStyle(
      toNumber(thickness),
      toNumber(color) >>> 0,
      toNumber(alpha),
      Boolean(pixelHinting),
      stringOrNull(scaleMode),
      stringOrNull(caps),
      stringOrNull(joints),
      toNumber(miterLimit),
    );
  }
  lineGradientStyle(
    type: string,
    colors: uint[] | null,
    alphas: number[] | null,
    ratios: number[] | null,
    matrix: Matrix | null = null,
    spreadMethod = 'pad',
    interpolationMethod = 'rgb',
    focalPointRatio = 0,
  ): void {
    this.__consumeSources();
    this.__lineGradientStyle(
      ...copyGradient(type, colors, alphas, ratios, matrix, spreadMethod, interpolationMethod, focalPointRatio),
    );
  }
  lineBitmapStyle(bitmap: BitmapData, matrix: Matrix | null = null, repeat = true, smooth = false): void {
    const paint = bitmapPaint(bitmap, matrix, repeat, smooth);
    this.__consumeSources();
    this.__lineBitmapStyle(...paint);
  }
  lineShaderStyle(_shader: object, _matrix: Matrix | null = null): void {}

  // drawing lines and curves

  moveTo(x: number, y: number): void {
    this.__consumeSources();
    this.__moveTo(toNumber(x), toNumber(y));
  }
  lineTo(x: number, y: number): void {
    this.__consumeSources();
    this.__lineTo(toNumber(x), toNumber(y));
    this.__modified();
  }
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this.__consumeSources();
    this.__curveTo(toNumber(controlX), toNumber(controlY), toNumber(anchorX), toNumber(anchorY));
    this.__modified();
  }
  cubicCurveTo(
    controlX1: number,
    controlY1: number,
    controlX2: number,
    controlY2: number,
    anchorX: number,
    anchorY: number,
  ): void {
    this.__consumeSources();
    this.__cubicCurveTo(
      toNumber(controlX1),
      toNumber(controlY1),
      toNumber(controlX2),
      toNumber(controlY2),
      toNumber(anchorX),
      toNumber(anchorY),
    );
    this.__modified();
  }

  // drawing whole shapes and paths

  drawRect(x: number, y: number, width: number, height: number): void {
    this.__consumeSources();
    const left = toNumber(x);
    const top = toNumber(y);
    const right = left + toNumber(width);
    const bottom = top + toNumber(height);
    this.__cmd(Command.MOVE_TO, left, top);
    this.__cmd(Command.LINE_TO, right, top);
    this.__cmd(Command.LINE_TO, right, bottom);
    this.__cmd(Command.LINE_TO, left, bottom);
    this.__cmd(Command.LINE_TO, left, top);
    this.__addBoxToBounds(left, top, right, bottom);
  }
  /** The corners are quarters of an ellipse. Their radii are rounded down to whole pixels. */
  drawRoundRect(
    x: number,
    y: number,
    width: number,
    height: number,
    ellipseWidth: number,
    ellipseHeight: number = Number.NaN,
  ): void {
    const ellipseX = toNumber(ellipseWidth);
    const ellipseY = Number.isNaN(toNumber(ellipseHeight)) ? ellipseX : toNumber(ellipseHeight);
    const halfWidth = toNumber(width) >> 1;
    const halfHeight = toNumber(height) >> 1;
    const rx = Math.min(ellipseX >> 1, halfWidth);
    const ry = Math.min(ellipseY >> 1, halfHeight);
    if (!ellipseX || !ellipseY) this.drawRect(x, y, width, height);
    else if (rx === halfWidth && ry === halfHeight) this.drawEllipse(x, y, 2 * rx, 2 * ry);
    else this.__roundRect(x, y, width, height, [rx, rx, rx, rx], [ry, ry, ry, ry]);
  }
  drawRoundRectComplex(
    x: number,
    y: number,
    width: number,
    height: number,
    topLeftRadius: number,
    topRightRadius: number,
    bottomLeftRadius: number,
    bottomRightRadius: number,
  ): void {
    const radii = [bottomRightRadius, bottomLeftRadius, topLeftRadius, topRightRadius].map(toNumber) as Corners;
    if (radii.every((r) => (r | 0) === 0)) this.drawRect(x, y, width, height);
    else this.__roundRect(x, y, width, height, radii, radii);
  }
  drawCircle(x: number, y: number, radius: number): void {
    const r = toNumber(radius);
    this.drawEllipse(toNumber(x) - r, toNumber(y) - r, 2 * r, 2 * r);
  }
  /** The radii are rounded down to whole pixels. */
  drawEllipse(x: number, y: number, width: number, height: number): void {
    this.__consumeSources();
    const rx = toNumber(width) >> 1;
    const ry = toNumber(height) >> 1;
    const cx = toNumber(x) + rx;
    const cy = toNumber(y) + ry;
    const hx = rx * QUARTER;
    const hy = ry * QUARTER;
    this.__moveTo(cx + rx, cy);
    this.__cubicCurveTo(cx + rx, cy + hy, cx + hx, cy + ry, cx, cy + ry);
    this.__cubicCurveTo(cx - hx, cy + ry, cx - rx, cy + hy, cx - rx, cy);
    this.__cubicCurveTo(cx - rx, cy - hy, cx - hx, cy - ry, cx, cy - ry);
    this.__cubicCurveTo(cx + hx, cy - ry, cx + rx, cy - hy, cx + rx, cy);
    this.__modified();
  }
  drawPath(commands: Vector$int, data: Vector$Number, _winding = 'evenOdd'): void {
    this.__consumeSources();
    writePath(this, commands, data);
    this.__modified();
  }
  drawTriangles(
    vertices: Vector$Number,
    indices: Vector$int | null = null,
    _uvtData: Vector$Number | null = null,
    _culling = 'none',
  ): void {
    if (!vertices?.length) return;
    this.__consumeSources();
    writeTriangles(this, vertices, indices);
    this.__modified();
  }
  drawGraphicsData(graphicsData: Vector$any<IGraphicsData | null>): void {
    this.__consumeSources();
    writeGraphicsData(this, graphicsData);
    this.__modified();
  }
  readGraphicsData(_recurse = true): Vector$any<IGraphicsData | null> {
    this.__consumePendingTag();
    return readGraphicsData(this._source ?? this);
  }

  clear(): void {
    this._commands.length = 0;
    this._bitmaps.length = 0;
    this._bitmapsVersion.length = 0;
    this.__clear();
  }
  copyFrom(sourceGraphics: Graphics | null): void {
    const source = strict(sourceGraphics, Graphics);
    if (source === this) return;
    if (!source) {
      this.clear();
      return;
    }
    const from = source._source ?? source;
    from.__consumeSources();
    this.__modified();
    this._commands = from._commands.slice(0, from._commandsLength);
    this._commandsLength = from._commandsLength;
    this._bitmaps = from._bitmaps.slice(0, from._bitmapsLength);
    this._bitmapsVersion = from._bitmapsVersion.slice(0, from._bitmapsLength);
    this._bitmapsLength = from._bitmapsLength;
    this._combinedBounds.__copyFrom(from._combinedBounds);
    this.__boundsTolerance = from.__boundsTolerance;
    this.__hasClearFill = from.__hasClearFill;
    this._dirtyRect = true;
    this._lastX = from._lastX;
    this._lastY = from._lastY;
    this._boundsIncludeLastCoordinates = from._boundsIncludeLastCoordinates;
    this.__strokeMargin = from.__strokeMargin;
  }
  toString(): string {
    return '[object Graphics]';
  }

  // Drawing methods for the engine, which don't check their arguments. Most of them don't mark the drawing as changed,
  // so the caller has to call `__modified()` after the last one.

  /** Empties the drawing, but keeps its arrays for reuse. */
  __clear(): void {
    this._commandsLength = 0;
    this._bitmapsLength = 0;
    this._combinedBounds.setToSentinels();
    this.__boundsTolerance = 0;
    this.__hasClearFill = false;
    this._dirtyRect = true;
    this._lastX = 0;
    this._lastY = 0;
    this._boundsIncludeLastCoordinates = false;
    this.__strokeMargin = 0;
    this.__modified();
  }
  __beginFill(color: uint, alpha: number): void {
    const opacity = clampTo(alpha, 1);
    this.__hasClearFill ||= opacity < FAINTEST;
    this.__cmd(Command.BEGIN_FILL, color, opacity);
  }
  /** Stores the given arrays without copying them, and clamps alphas and ratios in place. */
  __beginGradientFill(...paint: Gradient): void {
    clamp(paint[2], 1);
    clamp(paint[3], 255);
    this.__cmd(Command.BEGIN_GRADIENT_FILL, ...paint);
  }
  __beginBitmapFill(...paint: BitmapPaint): void {
    this.__addBitmap(paint[0]);
    this.__cmd(Command.BEGIN_BITMAP_FILL, ...paint);
  }
  __endFill(): void {
    this.__cmd(Command.END_FILL);
  }
  /** Sets the style of the lines that follow. If `thickness` is NaN, no lines are drawn. */
  __lineStyle(
    thickness: number,
    color: uint = 0,
    alpha = 1,
    pixelHinting = false,
    scaleMode: string | null = null,
    caps: string | null = null,
    joints: string | null = null,
    miterLimit = 3,
  ): void {
    this.__cmd(
      Command.LINE_STYLE,
      thickness,
      color,
      clampTo(alpha, 1),
      pixelHinting,
      scaleMode,
      caps,
      joints,
      miterLimit,
    );
    const margin = strokeMargin(thickness);
    // how far corners and ends of lines reach from their points, in half line widths
    const reach =
      joints === JointStyle.MITER ? Math.min(miterLimit, MAX_MITER_REACH) : caps === CapsStyle.SQUARE ? Math.SQRT2 : 1;
    this.__growTolerance(thickness === 0 ? HALF_MINIMUM_SIZE : (reach - 1) * margin);
    // The next line may start at the current point. If the bounds include this point already, they include it with the
    // margin of the previous line style, which may be smaller.
    if (this._boundsIncludeLastCoordinates) this.__growTolerance(margin - this.__strokeMargin);
    this.__strokeMargin = margin;
  }
  __lineGradientStyle(...paint: Gradient): void {
    clamp(paint[2], 1);
    clamp(paint[3], 255);
    this.__cmd(Command.LINE_GRADIENT_STYLE, ...paint);
  }
  __lineBitmapStyle(...paint: BitmapPaint): void {
    this.__addBitmap(paint[0]);
    this.__cmd(Command.LINE_BITMAP_STYLE, ...paint);
  }
  __moveTo(x: number, y: number): void {
    this.__cmd(Command.MOVE_TO, x, y);
    this._lastX = x;
    this._lastY = y;
    this._boundsIncludeLastCoordinates = false;
  }
  __lineTo(x: number, y: number): void {
    this.__cmd(Command.LINE_TO, x, y);
    this.__addSegmentToBounds(x, y);
  }
  __curveTo(controlX: number, controlY: number, x: number, y: number): void {
    this.__cmd(Command.CURVE_TO, controlX, controlY, x, y);
    this.__inflateBounds(quadraticExtreme(this._lastX, controlX, x), quadraticExtreme(this._lastY, controlY, y));
    this.__addSegmentToBounds(x, y);
  }
  __cubicCurveTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    this.__cmd(Command.CUBIC_CURVE_TO, x1, y1, x2, y2, x, y);
    this.__growTolerance(0.5);
    for (const sign of [1, -1] as const)
      this.__inflateBounds(cubicExtreme(this._lastX, x1, x2, x, sign), cubicExtreme(this._lastY, y1, y2, y, sign));
    this.__addSegmentToBounds(x, y);
  }
  __roundRect(x: number, y: number, width: number, height: number, rx: Corners, ry: Corners): void {
    this.__consumeSources();
    const left = toNumber(x);
    const top = toNumber(y);
    const right = left + toNumber(width);
    const bottom = top + toNumber(height);
    this.__cmd(Command.MOVE_TO, right, bottom - ry[0]);
    this.__cmd(Command.CURVE_TO, right, bottom, right - rx[0], bottom);
    this.__cmd(Command.LINE_TO, left + rx[1], bottom);
    this.__cmd(Command.CURVE_TO, left, bottom, left, bottom - ry[1]);
    this.__cmd(Command.LINE_TO, left, top + ry[2]);
    this.__cmd(Command.CURVE_TO, left, top, left + rx[2], top);
    this.__cmd(Command.LINE_TO, right - rx[3], top);
    this.__cmd(Command.CURVE_TO, right, top, right, top + ry[3]);
    this.__cmd(Command.LINE_TO, right, bottom - ry[0]);
    this.__addBoxToBounds(left, top, right, bottom);
  }
  __cmd(...entries: unknown[]): void {
    for (let i = 0; i < entries.length; i++) this._commands[this._commandsLength++] = entries[i];
  }

  // computing the bounds of the drawing

  __addSegmentToBounds(x: number, y: number): void {
    if (!this._boundsIncludeLastCoordinates) this.__inflateBounds(this._lastX, this._lastY);
    this.__movePenInBounds(x, y);
  }
  __addBoxToBounds(left: number, top: number, right: number, bottom: number): void {
    this.__movePenInBounds(left, top);
    this.__inflateBounds(right, bottom);
    this.__modified();
  }
  __movePenInBounds(x: number, y: number): void {
    this._boundsIncludeLastCoordinates = true;
    this._lastX = x;
    this._lastY = y;
    this.__inflateBounds(x, y);
  }
  __inflateBounds(x: number, y: number): void {
    const margin = this.__strokeMargin;
    this._combinedBounds.extendByPoint(x - margin, y - margin);
    if (margin) this._combinedBounds.extendByPoint(x + margin, y + margin);
    this._dirtyRect = true;
  }
  __growTolerance(distance: number): void {
    this.__boundsTolerance = Math.max(this.__boundsTolerance, distance || 0); // NaN counts as 0
  }
  __getCombinedRect(): Rectangle {
    const rect = this._combinedRect;
    if (this._dirtyRect) {
      const b = this._combinedBounds;
      const isLine = this.__boundsTolerance > 0 && b.width >= 0;
      if (b.isEmpty() && !isLine) rect.__identity();
      else
        rect
          .__setTo(b.xMin, b.yMin, b.width, b.height)
          .__inflate(b.width ? 0 : HALF_MINIMUM_SIZE, b.height ? 0 : HALF_MINIMUM_SIZE);
      this._dirtyRect = false;
    }
    return rect;
  }
  /** Extends `rect` by the drawing's bounds and returns it. An empty drawing doesn't extend it. */
  __getBounds(rect: Rectangle, matrix: Matrix | null = null): Rectangle {
    const own = (this._source ?? this).__getCombinedRect();
    if (!matrix) {
      rect.__expand(own.x, own.y, own.width, own.height);
      return rect;
    }
    const box = own.__transform(Rectangle.__pool.get(), matrix);
    rect.__expand(box.x, box.y, box.width, box.height);
    Rectangle.__pool.release(box);
    return rect;
  }

  // showing a film's shape or the content of another `Graphics` object

  /**
   * Makes this drawing show a film's shape. The bounds are set at once; the commands are parsed when they are first
   * needed. `ratio`: selects a state of a shape tween, from 0 at its start to 1 at its end. Other shapes ignore it.
   */
  __fromTag(tag: ShapeTag, ratio: number): this {
    this._pendingTag = tag;
    this._sourceTagRatio = ratio;
    this._commandsLength = 1; // not 0, which would mean an empty drawing
    this._bitmapsLength = 0;
    const rect = tag.exportBounds(this._combinedRect, ratio);
    const { width, height } = rect;
    // a single thin line must not have empty bounds
    if (width || height) rect.__inflate(width ? 0 : HALF_MINIMUM_SIZE, height ? 0 : HALF_MINIMUM_SIZE);
    this._combinedBounds.copyFromRect(rect);
    this._dirtyRect = false;
    return this;
  }
  __consumePendingTag(): void {
    if (this._source) {
      this._source.__consumePendingTag();
      return;
    }
    const tag = this._pendingTag;
    if (!tag) return;
    const ratio = this._sourceTagRatio;
    shapeExporter.init(tag.root, this);
    try {
      tag.exportShape(shapeExporter, ratio);
    } catch (e) {
      logFailure(e);
      this.__clear(); // a damaged shape becomes an empty drawing, so that the rest of the film can be shown
    }
    this._pendingTag = null;
    this._sourceTag = tag;
    this._sourceTagRatio = ratio;
  }
  /** Must be called before the commands are changed. Copies them from `_source`, or parses them from `_pendingTag`. */
  __consumeSources(): void {
    if (this._source) this.copyFrom(this._source);
    else if (this._pendingTag) this.__consumePendingTag();
  }
  __forgetSources(): void {
    this._pendingTag = null;
    this._source = null;
    this._sourceTag = null;
    this._sourceTagRatio = 0;
  }
  /** Makes `target` show the same picture as `source`. The commands are only copied when `target` is changed. */
  static __clone__lazy(source: Graphics, target: Graphics): Graphics {
    const root = source._source ?? source;
    if (target._source !== root) target.__holder.release();
    target._source = root;
    target._sourceTag = root.__getSourceTag();
    target._sourceTagRatio = root._sourceTagRatio;
    target._commandsLength = root._commandsLength;
    target._bitmapsLength = root._bitmapsLength;
    return target;
  }
  __getSourceTag(): ShapeTag | null {
    return this._sourceTag ?? this._pendingTag;
  }
  __getSourceTagRatio(): number {
    return this._sourceTagRatio;
  }

  // tracking the bitmaps that fills and lines use

  __addBitmap(bitmap: BitmapStore): void {
    this._bitmaps[this._bitmapsLength] = bitmap;
    this._bitmapsVersion[this._bitmapsLength++] = undefined;
  }
  /** Stores the bitmap's current version as the one that was drawn. */
  __updateBitmapVersion(bitmap: BitmapStore): void {
    const at = this._bitmaps.indexOf(bitmap);
    if (at >= 0 && at < this._bitmapsLength) this._bitmapsVersion[at] = bitmap._version;
  }
  /** Marks the drawing as modified if one of its bitmaps has changed since it was drawn. Returns true in that case. */
  __validateBitmaps(): boolean {
    if (this._source) return false;
    this.__consumePendingTag();
    for (let i = 0; i < this._bitmapsLength; i++) {
      const version = this._bitmapsVersion[i];
      if (version === undefined || version === this._bitmaps[i]?._version) continue;
      this.__modified();
      return true;
    }
    return false;
  }

  // rasterising the drawing

  /** Must be called after the drawing was changed, so that it is drawn again. */
  __modified(): void {
    this._dirty = true;
    this.__object?.__setDirty(Dirty.CONTENT);
    if (this._sourceTag) this.__holder.release();
    else this.__holder.isStale = true;
    this.__forgetSources();
  }
  /**
   * Rasterises a film's shape in advance, so that effects such as explosions appear without a delay.
   * All instances of the shape then use this raster, which is never released. `scale`: the largest scale at which they
   * are shown.
   */
  __drawForGood(scale: number): void {
    const root = this._source ?? this;
    rasterisePermanently(root, Graphics.__clone__lazy(root, new Graphics()), scale);
  }
  /**
   * Returns true if the drawing covers the point (x, y), in canvas pixels. If `shapeFlag` is false, all points within
   * its bounds count as covered.
   */
  __hitTest(object: DisplayObject, x: number, y: number, shapeFlag: boolean, matrix: Matrix): boolean {
    if (matrix.__isSingular()) return false;
    const point = Point.__pool.get().__setTo(x, y);
    object.__globalToLocal__world(point, point);
    const inside = (this._source ?? this).__getCombinedRect().__containsPoint(point);
    Point.__pool.release(point);
    if (!inside || !shapeFlag) return inside;
    const { ctx } = current;
    const isSeen = !ctx || ctx.contextScope.__contains(x, y);
    // Rasters may be clipped to the canvas. For a point outside of it, `disableScope` turns this clipping off.
    if (!isSeen) ctx.disableScope();
    const isHit = getRaster(this, object.__internal, matrix)?.hitTest(x, y, matrix, this) ?? false;
    if (!isSeen) ctx.restoreScope();
    return isHit;
  }
  static {
    define(this, 'flash.display::Graphics', { plain: true, final: true });
  }
}
