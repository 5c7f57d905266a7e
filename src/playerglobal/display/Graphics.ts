import { define, strict, toNumber, type uint } from '../../kernel/asc';
import type { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import type { Rectangle } from '../geom/Rectangle';
import { Dirty } from '../native/display/changes';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { getRaster, rasterisePermanently } from '../native/display/graphicsRaster';
import { RasterHolder } from '../native/display/RasterHolder';
import { current } from '../native/now';
import type { Gradient } from '../native/renderer/commands';
import { clampGradient, Drawing } from '../native/renderer/Drawing';
import type { Vector$any, Vector$int, Vector$Number } from '../vec/Vector';
import type { BitmapData } from './BitmapData';
import type { DisplayObject } from './DisplayObject';
import { GraphicsGradientFill, type IGraphicsData } from './GraphicsData';
import {
  bitmapPaint,
  checkTriangles,
  gradientPaint,
  readGraphicsData,
  writeGraphicsData,
  writePath,
  writeTriangles,
} from './graphicsReplay';

/** The radii of a rectangle's corners: bottom right, bottom left, top left, top right. */
type Corners = readonly [number, number, number, number];
/** The length of the handles with which a cubic curve approximates a quarter of a circle of radius 1. */
const QUARTER = (4 / 3) * Math.tan(Math.PI / 8);

/**
 * Returns the arguments of a gradient command, with copies of the given arrays. Alphas and ratios are clamped to their
 * valid ranges, in the given arrays, too.
 */
function copyGradient(...paint: ConstructorParameters<typeof GraphicsGradientFill>): Gradient {
  const fill = new GraphicsGradientFill(...paint);
  clampGradient(fill);
  return gradientPaint(fill);
}
const stringOrNull = (value: unknown): string | null => (typeof value === 'string' ? value : null);

/** The public interface to a `Drawing`, and the raster of the object that shows it. */
export class Graphics {
  /** The commands and their bounds. Instances of a film's shape share theirs until they are changed. */
  __drawing = new Drawing();
  /** The object that shows this drawing. */
  __object: DisplayObjectInternal | null = null;
  _renderingMode: string | null = null;
  /** Holds the raster of this drawing. */
  readonly __holder = new RasterHolder(this);

  get renderingMode(): string | null {
    return this._renderingMode;
  }
  set renderingMode(value: string | null) {
    this._renderingMode = stringOrNull(value);
  }

  // access to the drawing

  get __hasCommands(): boolean {
    return this.__drawing.hasCommands;
  }
  /** Shows another drawing. */
  __show(drawing: Drawing): this {
    if (this.__drawing !== drawing) this.__holder.release();
    this.__drawing = drawing;
    return this;
  }
  /**
   * Returns the drawing for a command that changes the picture, and marks it as changed. A shared drawing is replaced by
   * a copy.
   */
  private change(): Drawing {
    if (this.__drawing.isShared) this.__show(this.__drawing.copy());
    return this.markChanged();
  }
  /** Returns the drawing for a command that isn't visible by itself, such as a line style. */
  private prepare(): Drawing {
    return this.__drawing.isShared ? this.change() : this.__drawing;
  }
  private markChanged(): Drawing {
    this.__holder.isStale = true;
    this.__object?.__setDirty(Dirty.CONTENT);
    return this.__drawing;
  }

  // setting fills and line styles

  beginFill(color: uint, alpha = 1): void {
    this.prepare().beginFill(toNumber(color) >>> 0, toNumber(alpha));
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
    this.prepare().beginGradientFill(
      copyGradient(type, colors, alphas, ratios, matrix, spreadMethod, interpolationMethod, focalPointRatio),
    );
  }
  beginBitmapFill(bitmap: BitmapData, matrix: Matrix | null = null, repeat = true, smooth = false): void {
    const paint = bitmapPaint(bitmap, matrix, repeat, smooth); // may throw an error
    this.prepare().beginBitmapFill(paint);
  }
  /** Does nothing: fills and lines can't use shaders. */
  beginShaderFill(_shader: object, _matrix: Matrix | null = null): void {}
  endFill(): void {
    this.change().endFill();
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
    this.prepare().lineStyle(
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
    this.prepare().lineGradientStyle(
      copyGradient(type, colors, alphas, ratios, matrix, spreadMethod, interpolationMethod, focalPointRatio),
    );
  }
  lineBitmapStyle(bitmap: BitmapData, matrix: Matrix | null = null, repeat = true, smooth = false): void {
    const paint = bitmapPaint(bitmap, matrix, repeat, smooth); // may throw an error
    this.prepare().lineBitmapStyle(paint);
  }
  lineShaderStyle(_shader: object, _matrix: Matrix | null = null): void {}

  // drawing lines and curves

  moveTo(x: number, y: number): void {
    this.prepare().moveTo(toNumber(x), toNumber(y));
  }
  lineTo(x: number, y: number): void {
    this.change().lineTo(toNumber(x), toNumber(y));
  }
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this.change().curveTo(toNumber(controlX), toNumber(controlY), toNumber(anchorX), toNumber(anchorY));
  }
  cubicCurveTo(
    controlX1: number,
    controlY1: number,
    controlX2: number,
    controlY2: number,
    anchorX: number,
    anchorY: number,
  ): void {
    this.change().cubicCurveTo(
      toNumber(controlX1),
      toNumber(controlY1),
      toNumber(controlX2),
      toNumber(controlY2),
      toNumber(anchorX),
      toNumber(anchorY),
    );
  }

  // drawing whole shapes and paths

  drawRect(x: number, y: number, width: number, height: number): void {
    const left = toNumber(x);
    const top = toNumber(y);
    const right = left + toNumber(width);
    const bottom = top + toNumber(height);
    const drawing = this.change();
    drawing.moveTo(left, top);
    drawing.lineTo(right, top);
    drawing.lineTo(right, bottom);
    drawing.lineTo(left, bottom);
    drawing.lineTo(left, top);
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
    else this.drawRounded(x, y, width, height, [rx, rx, rx, rx], [ry, ry, ry, ry]);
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
    const radii: Corners = [
      toNumber(bottomRightRadius),
      toNumber(bottomLeftRadius),
      toNumber(topLeftRadius),
      toNumber(topRightRadius),
    ];
    if (radii.every((r) => (r | 0) === 0)) this.drawRect(x, y, width, height);
    else this.drawRounded(x, y, width, height, radii, radii);
  }
  private drawRounded(x: number, y: number, width: number, height: number, rx: Corners, ry: Corners): void {
    const left = toNumber(x);
    const top = toNumber(y);
    const right = left + toNumber(width);
    const bottom = top + toNumber(height);
    const drawing = this.change();
    drawing.moveTo(right, bottom - ry[0]);
    drawing.curveTo(right, bottom, right - rx[0], bottom);
    drawing.lineTo(left + rx[1], bottom);
    drawing.curveTo(left, bottom, left, bottom - ry[1]);
    drawing.lineTo(left, top + ry[2]);
    drawing.curveTo(left, top, left + rx[2], top);
    drawing.lineTo(right - rx[3], top);
    drawing.curveTo(right, top, right, top + ry[3]);
    drawing.lineTo(right, bottom - ry[0]);
  }
  drawCircle(x: number, y: number, radius: number): void {
    const r = toNumber(radius);
    this.drawEllipse(toNumber(x) - r, toNumber(y) - r, 2 * r, 2 * r);
  }
  /** The radii are rounded down to whole pixels. */
  drawEllipse(x: number, y: number, width: number, height: number): void {
    const rx = toNumber(width) >> 1;
    const ry = toNumber(height) >> 1;
    const cx = toNumber(x) + rx;
    const cy = toNumber(y) + ry;
    const hx = rx * QUARTER;
    const hy = ry * QUARTER;
    const drawing = this.change();
    drawing.moveTo(cx + rx, cy);
    drawing.cubicCurveTo(cx + rx, cy + hy, cx + hx, cy + ry, cx, cy + ry);
    drawing.cubicCurveTo(cx - hx, cy + ry, cx - rx, cy + hy, cx - rx, cy);
    drawing.cubicCurveTo(cx - rx, cy - hy, cx - hx, cy - ry, cx, cy - ry);
    drawing.cubicCurveTo(cx + hx, cy - ry, cx + rx, cy - hy, cx + rx, cy);
  }
  drawPath(commands: Vector$int, data: Vector$Number, _winding = 'evenOdd'): void {
    writePath(this.change(), commands, data);
  }
  drawTriangles(
    vertices: Vector$Number,
    indices: Vector$int | null = null,
    _uvtData: Vector$Number | null = null,
    _culling = 'none',
  ): void {
    if (!vertices?.length) return;
    checkTriangles(vertices, indices);
    writeTriangles(this.change(), vertices, indices);
  }
  drawGraphicsData(graphicsData: Vector$any<IGraphicsData | null>): void {
    writeGraphicsData(this.change(), graphicsData);
  }
  readGraphicsData(_recurse = true): Vector$any<IGraphicsData | null> {
    return readGraphicsData(this.__drawing);
  }

  clear(): void {
    if (this.__drawing.isShared) this.__show(new Drawing());
    else this.__drawing.clear();
    this.markChanged();
  }
  copyFrom(sourceGraphics: Graphics | null): void {
    const source = strict(sourceGraphics, Graphics);
    if (source === this) return;
    this.__show(source ? source.__drawing.copy() : new Drawing());
    this.markChanged();
  }
  toString(): string {
    return '[object Graphics]';
  }

  // drawing and hit tests

  /** Extends `rect` by the drawing's bounds and returns it. An empty drawing doesn't extend it. */
  __getBounds(rect: Rectangle, matrix?: Matrix | null): Rectangle {
    return this.__drawing.getBounds(rect, matrix);
  }
  /** Marks the drawing as changed if one of its bitmaps has changed since it was drawn. Returns true in that case. */
  __validateBitmaps(): boolean {
    if (this.__drawing.isShared || !this.__drawing.hasChangedBitmap()) return false;
    this.markChanged();
    return true;
  }
  /**
   * Rasterises a film's shape in advance, so that effects such as explosions appear without a delay.
   * All instances of the shape then use this raster, which is never released. `scale`: the largest scale at which they
   * are shown.
   */
  __drawForGood(scale: number): void {
    rasterisePermanently(new Graphics().__show(this.__drawing), scale);
  }
  /**
   * Returns true if the drawing covers the point (x, y), in canvas pixels. If `shapeFlag` is false, all points within
   * its bounds count as covered.
   */
  __hitTest(object: DisplayObject, x: number, y: number, shapeFlag: boolean, matrix: Matrix): boolean {
    if (matrix.__isSingular()) return false;
    const point = Point.__pool.get().__setTo(x, y);
    object.__globalToLocal__world(point, point);
    const inside = this.__drawing.getRect().__containsPoint(point);
    Point.__pool.release(point);
    if (!inside || !shapeFlag) return inside;
    const canvas = current.ctx?.contextScope;
    const view = canvas?.__contains(x, y) ? canvas : null; // a point outside needs the whole drawing
    return getRaster(this, object.__internal, matrix, view)?.hitTest(x, y, matrix, this.__drawing) ?? false;
  }
  static {
    define(this, 'flash.display::Graphics', { plain: true, final: true });
  }
}
