import { define, type int } from '../../../../kernel/asc';
import { ColorTransform } from '../../../geom/ColorTransform';
import { Matrix } from '../../../geom/Matrix';
import { Point } from '../../../geom/Point';
import { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { CanvasRenderer } from '../canvas/CanvasRenderer';
import type { Drawing } from '../Drawing';
import type { PicturePlace } from '../QuadStore';
import type { WebGLContext2D } from '../WebGLContext2D';
import { RasterPart, type Sliceable } from './RasterPart';

const point = new Point();
const tile = new Matrix();
const area = new Matrix();
const toWorld = new Matrix();
/**
 * The first hit tests render the tested pixel again. After this number of tests, the bitmap's pixels are read back from
 * the GPU instead.
 */
const HITS_BEFORE_READING = 4;

const faint = new ColorTransform();
/**
 * Makes a quad that is thinner than a pixel one pixel thick, and more transparent instead. In bitmaps, edges aren't
 * anti-aliased, so the quad could lie between two pixel centres and vanish. Returns false if it is thick enough.
 */
function thicken(ctx: WebGLContext2D): boolean {
  const m = ctx.getTransform();
  const width = Math.sqrt(m.a * m.a + m.b * m.b);
  const height = Math.sqrt(m.c * m.c + m.d * m.d);
  if ((width >= 1 && height >= 1) || !width || !height) return false;
  const [x, y] = [Math.max(1, 1 / width), Math.max(1, 1 / height)];
  m.__translateTransformed((1 - x) / 2, (1 - y) / 2);
  m.__setTo(m.a * x, m.b * x, m.c * y, m.d * y, m.tx, m.ty);
  faint.alphaMultiplier = 1 / (x * y);
  ctx.colorTransform(faint);
  return true;
}

/** A bitmap, or a region of one, in a raster. */
export class BitmapPart extends RasterPart implements PicturePlace {
  /** True if the part owns the bitmap and disposes of it. */
  systemTexture = true;
  /** The matrix with which the drawing was rendered into the bitmap. */
  readonly drawMatrix = new Matrix();
  /** Maps pixels of the bitmap to the space of the raster. It can be changed until the part is first drawn. */
  readonly toRaster = new Matrix();
  /** The area of a plain rectangle, in the space of the object. It isn't set for rasterised drawings. */
  readonly bounds = new Rectangle();
  /** The region of the bitmap to draw. Null: all of it. */
  region: Rectangle | null = null;
  /**
   * Whether to smooth the bitmap. Null: it is smoothed if the object requests that, or if the object's scale or
   * rotation differ from those of its raster.
   */
  smoothing: boolean | null = null;
  repeat = false;
  /**
   * True if `thicken` may make the part more transparent when it is thinner than a pixel. This applies to rectangles of
   * a single colour, but not to rows of them, such as the steps of a gradient: the background would shine through.
   */
  mayFade = false;
  /** True for a rectangle with a gradient that is fully transparent in some places. A point there isn't a hit. */
  fadesAway = false;
  private objectMatrix: Matrix | null = null;
  private hitTests: int = 0;

  override __releaseBitmap(): BitmapStore | null {
    const bitmap = this.systemTexture ? this.bitmap : null;
    this.bitmap = null;
    return bitmap;
  }
  get toObject(): Matrix {
    this.objectMatrix ??= this.raster.__toObject(this.toRaster.clone());
    return this.objectMatrix;
  }
  isSmooth(world: Matrix, smoothing: boolean): boolean {
    return this.smoothing ?? (smoothing || this.raster.__differs(world));
  }
  get canBeShifted(): boolean {
    return !this.raster.__end;
  }

  override draw(_object: Sliceable, ctx: WebGLContext2D, world: Matrix, smoothing: boolean): void {
    const bitmap = this.bitmap;
    if (!bitmap) return;
    const smooth = this.isSmooth(world, smoothing);
    if (!this.repeat) {
      ctx.setTransformFromMatrix(this.toObject).transform(world);
      const isThicker = this.mayFade && ctx.__target !== null && thicken(ctx);
      const place = isThicker ? null : this; // null: can't be moved later, as `branches.move` would make it thin again
      ctx.drawImage(bitmap, smooth, this.region, place);
      return;
    }
    const { x, y, width, height } = this.bounds;
    const { a, b, c, d, tx, ty } = this.toRaster;
    const { _width: w, _height: h } = bitmap;
    ctx.setTransformFromMatrix(world);
    ctx.drawRepeat(
      bitmap,
      smooth,
      tile.__setTo(a * w, b * w, c * h, d * h, tx, ty),
      area.__setTo(width, 0, 0, height, x, y),
    );
  }
  /**
   * A plain rectangle is hit anywhere inside, except where its gradient is transparent. A rasterised drawing is hit
   * where it isn't transparent, and where it has an invisible fill: such fills serve as hit areas.
   */
  override hitTest(x: number, y: number, world: Matrix, drawing: Drawing | null): boolean {
    point.__setTo(x, y);
    const { _simplified, isMask } = this.raster;
    if (_simplified) {
      const { x: left, y: top, width, height } = this.bounds;
      world.__transformInversePointInPlace(point);
      const isInside = point.x >= left && point.x <= left + width && point.y >= top && point.y <= top + height;
      if (!isInside || !this.fadesAway || !drawing) return isInside;
      return CanvasRenderer.covers(drawing, this.drawMatrix, Math.floor(point.x), Math.floor(point.y), isMask);
    }
    if (!this.bitmap || !this.hasAlpha) return false;
    toWorld.__copyFrom(this.toObject).__concat(world).__transformInversePointInPlace(point);
    point.__setTo(Math.floor(point.x), Math.floor(point.y));
    const { _width: width, _height: height } = this.bitmap;
    if (point.x < 0 || point.y < 0 || point.x >= width || point.y >= height) return false;
    const isSeen =
      drawing && !this.hasPixels(this.bitmap)
        ? CanvasRenderer.covers(drawing, this.drawMatrix, point.x, point.y, isMask)
        : this.bitmap.__getPixels()[4 * (point.y * width + point.x) + 3]! > 0;
    if (isSeen || !drawing || !drawing.hasClearFill) return isSeen;
    return CanvasRenderer.covers(drawing, this.drawMatrix, point.x, point.y, true);
  }
  /**
   * Returns true if the bitmap's pixels are available. After several hit tests, as when the mouse moves, starts to read
   * them back from the GPU.
   */
  private hasPixels(bitmap: BitmapStore): boolean {
    return ++this.hitTests > HITS_BEFORE_READING ? bitmap.__fetchPixels() : !bitmap.__isOnGPU();
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPartFill', { plain: true });
  }
}
