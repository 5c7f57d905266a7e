import { define, type int, logFailure, strict, toNumber, type uint } from '../../kernel/asc';
import type { Matrix } from '../geom/Matrix';
import { Point } from '../geom/Point';
import { Rectangle } from '../geom/Rectangle';
import type { DisplayObjectInternal } from '../native/display/DisplayObjectInternal';
import { Dirty } from '../native/display/flags';
import { AS3GraphicsDataShapeExporter } from '../native/format/swf/exporters/AS3GraphicsDataShapeExporter';
import type { ShapeTag } from '../native/format/swf/tags/ITag';
import { current } from '../native/now';
import type { CacheDisplayObject } from '../native/renderer/cache/CacheDisplayObject';
import { FAINTEST } from '../native/renderer/canvas/gluing';
import { ARGUMENTS_LENGTH, type BitmapPaint, Command, type Gradient } from '../native/renderer/commands';
import { Bounds } from '../native/utils/Bounds';
import { cubicExtreme, quadraticExtreme } from '../native/utils/curves';
import type { Vector$any, Vector$int, Vector$Number } from '../vec/Vector';
import type { BitmapData } from './BitmapData';
import type { DisplayObject } from './DisplayObject';
import { CapsStyle, JointStyle } from './enumerations';
import { GraphicsGradientFill, type IGraphicsData } from './GraphicsData';
import { disposeGraphicsCache, getGraphicsCache, keepRaster } from './graphicsCache';
import {
  bitmapPaint,
  gradientPaint,
  readGraphicsData,
  writeGraphicsData,
  writePath,
  writeTriangles,
} from './graphicsReplay';

/** Length of a cubic curve's handles for a quarter of a circle of radius 1. */
const QUARTER = (4 / 3) * Math.tan(Math.PI / 8);

/** Corners that reach further, in half widths of their line, may lose their tips: room for all would cost too much memory. */
const LONGEST_POINT = 4;
/** Half of the smallest size. Lines of thickness 0 are seen, a pixel wide: so a drawing that has only a straight one isn't flat. */
const HAIR = 1 / 40;

const shapeExporter = new AS3GraphicsDataShapeExporter();

const between = (value: number, max: number): number => Math.max(0, Math.min(max, value)) || 0; // NaN is 0
/** The radii of a box: bottom right, bottom left, top left, top right. */
type Corners = [number, number, number, number];

const clamp = (list: number[] | null, max: number): void => {
  if (list) for (let i = 0; i < list.length; i++) list[i] = between(toNumber(list[i]), max);
};
/** A copy to keep. The caller's own arrays are clamped, too. */
function ownGradient(...paint: ConstructorParameters<typeof GraphicsGradientFill>): Gradient {
  const fill = new GraphicsGradientFill(...paint);
  clamp(fill.alphas, 1);
  clamp(fill.ratios, 255);
  return gradientPaint(fill);
}
const text = (value: unknown): string | null => (typeof value === 'string' ? value : null);

/**
 * A drawing: one flat list of commands, each an opcode with a fixed number of arguments behind it.
 * It may stand for a film's shape that nobody read yet, or show another drawing until it is written to.
 */
export class Graphics {
  static readonly ARGUMENTS_LENGTH = ARGUMENTS_LENGTH;
  /** What lies behind `_commandsLength` means nothing. */
  _commands: unknown[] = [];
  _commandsLength: int = 0;
  /** The bitmaps of fills and lines, and the version of each that was drawn last. */
  _bitmaps: BitmapData[] = [];
  _bitmapsVersion: (number | undefined)[] = [];
  _bitmapsLength: int = 0;

  /** The pen; a point that it only moved to isn't in the bounds. */
  _lastX = 0;
  _lastY = 0;
  _boundsIncludeLastCoordinates = false;
  /** How far the current line widens the points that follow. */
  __strokeMargin = 0;
  readonly _combinedBounds = new Bounds();
  /** How far the picture may reach beyond its bounds: they round the turns of cubic curves, and know no pointed corners. */
  __boundsTolerance = 0;
  /** It has one that isn't drawn, as hit areas have. */
  __hasClearFill = false;
  readonly _combinedRect = new Rectangle();
  _dirtyRect = false;

  /** The picture changed; its object clears it after drawing. */
  _dirty = false;
  /** Whose drawing it is. */
  __object: DisplayObjectInternal | null = null;
  _renderingMode: string | null = null;
  _maskMode = false;
  /** Its own raster, or one borrowed from another drawing of the same shape. */
  _cache: CacheDisplayObject | null = null;
  _suitableCache: CacheDisplayObject | null = null;
  /** The picture changed since; the raster's textures wait for the next one. */
  __cacheIsOld = false;
  /** Other parts of it came into view, so rasters hold all of it. */
  __hasTravelled = false;

  /** A film's shape that isn't read yet, and the shape that the commands came from. */
  _pendingTag: ShapeTag | null = null;
  _sourceTag: ShapeTag | null = null;
  _sourceTagRatio = 0;
  /** The drawing that this one shows; it shows no other itself. */
  _source: Graphics | null = null;

  get renderingMode(): string | null {
    return this._renderingMode;
  }
  set renderingMode(value: string | null) {
    this._renderingMode = text(value);
  }

  // fills and lines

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
      ...ownGradient(type, colors, alphas, ratios, matrix, spreadMethod, interpolationMethod, focalPointRatio),
    );
  }
  beginBitmapFill(bitmap: BitmapData, matrix: Matrix | null = null, repeat = true, smooth = false): void {
    const paint = bitmapPaint(bitmap, matrix, repeat, smooth);
    this.__consumeSources();
    this.__beginBitmapFill(...paint);
  }
  /** Shaders paint nothing. */
  beginShaderFill(_shader: object, _matrix: Matrix | null = null): void {}
  endFill(): void {
    this.__consumeSources();
    this.__endFill();
    this.__modified(0);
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
      text(scaleMode),
      text(caps),
      text(joints),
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
      ...ownGradient(type, colors, alphas, ratios, matrix, spreadMethod, interpolationMethod, focalPointRatio),
    );
  }
  lineBitmapStyle(bitmap: BitmapData, matrix: Matrix | null = null, repeat = true, smooth = false): void {
    const paint = bitmapPaint(bitmap, matrix, repeat, smooth);
    this.__consumeSources();
    this.__lineBitmapStyle(...paint);
  }
  lineShaderStyle(_shader: object, _matrix: Matrix | null = null): void {}

  // paths

  moveTo(x: number, y: number): void {
    this.__consumeSources();
    this.__moveTo(toNumber(x), toNumber(y));
  }
  lineTo(x: number, y: number): void {
    this.__consumeSources();
    this.__lineTo(toNumber(x), toNumber(y));
    this.__modified(0);
  }
  curveTo(controlX: number, controlY: number, anchorX: number, anchorY: number): void {
    this.__consumeSources();
    this.__curveTo(toNumber(controlX), toNumber(controlY), toNumber(anchorX), toNumber(anchorY));
    this.__modified(0);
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
    this.__modified(0);
  }

  // shapes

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
    this.__boxDrawn(left, top, right, bottom);
  }
  /** The corners are quarters of an ellipse; their sizes count in whole pixels. */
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
  /** Its radii count in whole pixels. */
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
    this.__modified(0);
  }
  drawPath(commands: Vector$int, data: Vector$Number, _winding = 'evenOdd'): void {
    this.__consumeSources();
    writePath(this, commands, data);
    this.__modified(0);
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
    this.__modified(0);
  }
  drawGraphicsData(graphicsData: Vector$any<IGraphicsData | null>): void {
    this.__consumeSources();
    writeGraphicsData(this, graphicsData);
    this.__modified(0);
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
    this.__modified(0);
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

  // Unchecked writers for whole batches: `__modified(0)` comes last.

  /** Forgets what was drawn; the memory for it is used again. */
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
    this.__modified(0);
  }
  __beginFill(color: uint, alpha: number): void {
    const opacity = between(alpha, 1);
    this.__hasClearFill ||= opacity < FAINTEST;
    this.__cmd(Command.BEGIN_FILL, color, opacity);
  }
  /** Keeps the arrays and clamps them in place, as `__lineGradientStyle` does. */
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
  /** Without thickness: no line from here on. */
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
      between(alpha, 1),
      pixelHinting,
      scaleMode,
      caps,
      joints,
      miterLimit,
    );
    // an endless one, as from a division by 0, takes no room
    const margin = thickness === 1 ? 1 : thickness === 3 ? 2 : Number.isFinite(thickness) ? thickness / 2 : 0;
    const point =
      joints === JointStyle.MITER ? Math.min(miterLimit, LONGEST_POINT) : caps === CapsStyle.SQUARE ? Math.SQRT2 : 1;
    this.__reachOut(thickness === 0 ? HAIR : (point - 1) * margin);
    if (this._boundsIncludeLastCoordinates) this.__reachOut(margin - this.__strokeMargin); // it may go on from here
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
    this.__segmentDrawn(x, y);
  }
  __curveTo(controlX: number, controlY: number, x: number, y: number): void {
    this.__cmd(Command.CURVE_TO, controlX, controlY, x, y);
    this.__inflateBounds(quadraticExtreme(this._lastX, controlX, x), quadraticExtreme(this._lastY, controlY, y));
    this.__segmentDrawn(x, y);
  }
  __cubicCurveTo(x1: number, y1: number, x2: number, y2: number, x: number, y: number): void {
    this.__cmd(Command.CUBIC_CURVE_TO, x1, y1, x2, y2, x, y);
    this.__reachOut(0.5);
    for (const sign of [1, -1] as const)
      this.__inflateBounds(cubicExtreme(this._lastX, x1, x2, x, sign), cubicExtreme(this._lastY, y1, y2, y, sign));
    this.__segmentDrawn(x, y);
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
    this.__boxDrawn(left, top, right, bottom);
  }
  __cmd(...entries: unknown[]): void {
    for (let i = 0; i < entries.length; i++) this._commands[this._commandsLength++] = entries[i];
  }

  // bounds

  __segmentDrawn(x: number, y: number): void {
    if (!this._boundsIncludeLastCoordinates) this.__inflateBounds(this._lastX, this._lastY);
    this.__penInside(x, y);
  }
  __boxDrawn(left: number, top: number, right: number, bottom: number): void {
    this.__penInside(left, top);
    this.__inflateBounds(right, bottom);
    this.__modified(0);
  }
  __penInside(x: number, y: number): void {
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
  __reachOut(distance: number): void {
    this.__boundsTolerance = Math.max(this.__boundsTolerance, distance || 0); // NaN is 0
  }
  __getCombinedRect(): Rectangle {
    const rect = this._combinedRect;
    if (this._dirtyRect) {
      const b = this._combinedBounds;
      const isLine = this.__boundsTolerance > 0 && b.width >= 0;
      if (b.isEmpty() && !isLine) rect.__identity();
      else rect.__setTo(b.xMin, b.yMin, b.width, b.height).__inflate(b.width ? 0 : HAIR, b.height ? 0 : HAIR);
      this._dirtyRect = false;
    }
    return rect;
  }
  /** Grows and returns `rect`; an empty drawing adds nothing. */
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

  // a film's shapes

  /** Its bounds are known at once; the shape is read at the first need. */
  __fromTag(tag: ShapeTag, ratio: number): this {
    this._pendingTag = tag;
    this._sourceTagRatio = ratio;
    this._commandsLength = 1; // so that it doesn't pass for an empty drawing
    this._bitmapsLength = 0;
    const rect = tag.exportBounds(this._combinedRect, ratio);
    const { width, height } = rect;
    if (width || height) rect.__inflate(width ? 0 : HAIR, height ? 0 : HAIR); // else a single thin line is never seen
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
      this.__clear(); // a damaged shape is missing in the picture, and costs nothing else of it
    }
    this._pendingTag = null;
    this._sourceTag = tag;
    this._sourceTagRatio = ratio;
  }
  /** Before a write: the drawing gets a list of its own. */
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
  /** The target shows the source until one writes to it. */
  static __clone__lazy(source: Graphics, target: Graphics): Graphics {
    const root = source._source ?? source;
    if (target._source !== root) target.__disposeCache(0);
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

  // bitmaps in fills and lines

  __addBitmap(bitmap: BitmapData): void {
    this._bitmaps[this._bitmapsLength] = bitmap;
    this._bitmapsVersion[this._bitmapsLength++] = undefined;
  }
  /** Whoever draws a bitmap tells which state of it was drawn. */
  __updateBitmapVersion(bitmap: BitmapData): BitmapData {
    const at = this._bitmaps.indexOf(bitmap);
    if (at >= 0 && at < this._bitmapsLength) this._bitmapsVersion[at] = bitmap._version;
    return bitmap;
  }
  /** True: a bitmap changed since it was drawn. */
  __validateBitmaps(): boolean {
    if (this._source) return false;
    this.__consumePendingTag();
    for (let i = 0; i < this._bitmapsLength; i++) {
      const version = this._bitmapsVersion[i];
      if (version === undefined || version === this._bitmaps[i]?._version) continue;
      this.__modified(0);
      return true;
    }
    return false;
  }

  // rasters

  /** Ends every change of the picture. With mode 1 the old raster's bitmap is handed out for reuse. */
  __modified(mode: int): BitmapData | null {
    this._dirty = true;
    this.__object?.__setDirty(Dirty.CONTENT);
    let old: BitmapData | null = null;
    if (mode || this._sourceTag) old = this.__disposeCache(mode);
    else this.__cacheIsOld = true;
    this.__forgetSources();
    return old;
  }
  __disposeCache(mode: int): BitmapData | null {
    return this._cache || this._suitableCache ? disposeGraphicsCache(this, mode) : null;
  }
  /** The raster for this object under this matrix; null when it is too small to be seen. */
  __getCache(object: DisplayObjectInternal, worldMatrix: Matrix, asMask?: boolean): CacheDisplayObject | null {
    return getGraphicsCache(this, object, worldMatrix, asMask);
  }
  /** For film shapes that come up in a hurry: none of their instances is drawn any more. Give the largest scale at which they show. */
  __drawForGood(scale: number): void {
    const root = this._source ?? this;
    keepRaster(root, Graphics.__clone__lazy(root, new Graphics()), scale);
  }
  /** x, y in canvas pixels. Without the shape flag the bounds decide. */
  __hitTest(object: DisplayObject, x: number, y: number, shapeFlag: boolean, matrix: Matrix): boolean {
    if (matrix.__isSingular()) return false;
    const point = Point.__pool.get().__setTo(x, y);
    object.__globalToLocal__world(point, point);
    const inside = (this._source ?? this).__getCombinedRect().__containsPoint(point);
    Point.__pool.release(point);
    if (!inside || !shapeFlag) return inside;
    const { ctx } = current;
    const isSeen = !ctx || ctx.contextScope.__contains(x, y);
    if (!isSeen) ctx.disableScope(); // there a raster may have ended
    const isHit = this.__getCache(object.__internal, matrix)?.hitTest(x, y, matrix, this) ?? false;
    if (!isSeen) ctx.restoreScope();
    return isHit;
  }
  static {
    define(this, 'flash.display::Graphics', { plain: true, final: true });
  }
}
