import { define, type int } from '../../../../kernel/asc';
import type { BitmapData } from '../../../display/BitmapData';
import type { DisplayObject } from '../../../display/DisplayObject';
import type { Graphics } from '../../../display/Graphics';
import { ColorTransform } from '../../../geom/ColorTransform';
import { Matrix } from '../../../geom/Matrix';
import { Point } from '../../../geom/Point';
import { Rectangle } from '../../../geom/Rectangle';
import type { Context2D } from '../Context2D';
import { CanvasRenderer } from '../canvas/CanvasRenderer';
import type { PicturePlace } from '../QuadBatch';
import { CacheDisplayObjectPart } from './CacheDisplayObjectPart';

const ORIGIN = new Point();
const point = new Point();
const tile = new Matrix();
const area = new Matrix();
const toWorld = new Matrix();
/** Hits that are told without the bitmap's pixels. */
const FEW = 4;

const faint = new ColorTransform();
/**
 * The edges of quads aren't soft in bitmaps: one thinner than a pixel would vanish between two, so it is a fainter one of a pixel.
 * False: it is thick enough.
 */
function thicken(ctx: Context2D): boolean {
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

/** A bitmap, placed in the record's space. */
export class CacheDisplayObjectPartFill extends CacheDisplayObjectPart implements PicturePlace {
  cache: BitmapData | null = null;
  /** False: the bitmap belongs to someone else, who disposes of it. */
  systemTexture = true;
  /** What the content was drawn with. */
  readonly cacheMatrix = new Matrix();
  /** Bitmap pixels to the record's space. */
  readonly cacheTransform = new Matrix();
  /** The area covered, for repeated fills and for hits on plain rectangles. */
  readonly cacheBounds = new Rectangle();
  /** The piece of the bitmap to draw. */
  region: Rectangle | null = null;
  /** Unset: smooth where the picture isn't drawn as it was made. */
  smoothing: boolean | null = null;
  repeat = false;
  /** A rectangle of one colour that stands alone: a row of fainter ones would let through what is behind it. */
  mayFade = false;
  /** Of a rectangle: it is clear somewhere, and isn't hit there. */
  fadesAway = false;
  private place: Matrix | null = null;
  private questions: int = 0;

  /** The part owns the bitmap from now on. */
  setCache(bitmap: BitmapData, matrix: Matrix): void {
    this.cache = bitmap;
    this.cacheMatrix.__copyFrom(matrix);
    this.cacheTransform.__identity();
  }
  override getCache(): BitmapData | null {
    return this.cache;
  }
  override __giveUp(): BitmapData | null {
    const bitmap = this.systemTexture ? this.cache : null;
    this.cache = null;
    return bitmap;
  }
  /** Its own object, to be written before the first draw. */
  getCacheTransform(): Matrix {
    return this.cacheTransform;
  }

  get toObject(): Matrix {
    this.place ??= this.record.__toObject(this.cacheTransform.clone());
    return this.place;
  }
  isSmooth(world: Matrix, smoothing: boolean): boolean {
    return this.smoothing ?? (smoothing || this.record.__differs(world));
  }
  get canBeShifted(): boolean {
    return !this.record.__end;
  }

  override draw(_object: DisplayObject, ctx: Context2D, world: Matrix, smoothing: boolean): void {
    const bitmap = this.cache;
    if (!bitmap) return;
    const smooth = this.isSmooth(world, smoothing);
    if (!this.repeat) {
      ctx.setTransformFromMatrix(this.toObject).transform(world);
      const isThicker = this.mayFade && !ctx.canMovePictures() && thicken(ctx);
      const place = isThicker ? null : this; // `movePictures` would make it thin again
      ctx.drawImage(bitmap, false, smooth, false, this.region, place);
      return;
    }
    const { x, y, width, height } = this.cacheBounds;
    const { a, b, c, d, tx, ty } = this.cacheTransform;
    const { __usedWidth: w, __usedHeight: h } = bitmap;
    ctx.setTransformFromMatrix(world);
    ctx.drawRepeat(
      bitmap,
      false,
      smooth,
      tile.__setTo(a * w, b * w, c * h, d * h, tx, ty),
      area.__setTo(width, 0, 0, height, x, y),
    );
  }
  /** A plain rectangle is hit anywhere inside, a raster where it isn't transparent, and where a fill is that nobody sees: it is there for that. */
  override hitTest(x: number, y: number, world: Matrix, drawing: Graphics | null): boolean {
    point.__setTo(x, y);
    if (this.record._simplified) {
      const { x: left, y: top, width, height } = this.cacheBounds;
      world.__transformInversePointInPlace(point);
      const isInside = point.x >= left && point.x <= left + width && point.y >= top && point.y <= top + height;
      if (!isInside || !this.fadesAway || !drawing) return isInside;
      return CanvasRenderer.covers(drawing, this.cacheMatrix, Math.floor(point.x), Math.floor(point.y));
    }
    if (!this.cache || !this.hasAlpha) return false;
    toWorld.__copyFrom(this.toObject).__concat(world).__transformInversePointInPlace(point);
    point.__setTo(Math.floor(point.x), Math.floor(point.y));
    const { _width: width, _height: height } = this.cache;
    if (point.x < 0 || point.y < 0 || point.x >= width || point.y >= height) return false;
    const isSeen =
      drawing && !this.hasPixels(this.cache)
        ? CanvasRenderer.covers(drawing, this.cacheMatrix, point.x, point.y)
        : this.cache.hitTest(ORIGIN, 1, point);
    if (isSeen || !drawing || !(drawing._source ?? drawing).__hasClearFill) return isSeen;
    return CanvasRenderer.covers(drawing, this.cacheMatrix, point.x, point.y, true);
  }
  /** Whoever asks again and again, as a mouse that moves does, gets them from the GPU. */
  private hasPixels(bitmap: BitmapData): boolean {
    return ++this.questions > FEW ? bitmap.__fetchPixels() : !bitmap.__isOnGPU();
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectPartFill', { plain: true });
  }
}
