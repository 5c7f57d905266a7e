import { define, type int } from '../../../../kernel/asc';
import { Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { current, debugFlags } from '../../now';
import type { Drawing } from '../Drawing';
import type { WebGLContext2D } from '../WebGLContext2D';
import { BitmapPart } from './BitmapPart';
import type { RasterPart, Sliceable } from './RasterPart';

const inverse = new Matrix();
const toDrawing = new Matrix();
const shown = new Rectangle();

/** Returns the ratio of the larger number to the smaller one. */
export const proportion = (a: number, b: number): number => Math.max(a / b, b / a);
/** Returns true if a picture of this size, in pixels, is large enough to be visible. */
export const isSeen = ({ width, height }: Rectangle): boolean => width > 0 && height > 0 && (width >= 1 || height >= 1);

/**
 * The bitmaps and lines with which a display object or drawing is shown. They are made for a certain scale and
 * rotation, and reused for others as long as the scale is similar. A raster of a rotated object isn't reused
 * once the object is upright, because the edges would look ragged.
 *
 * "The space of the raster" is that of the object, scaled and rotated by `worldTransform`.
 */
export class Raster {
  /** If the scale of the object differs from that of its raster by more than this factor, the raster is made anew. */
  static readonly INTERMEDIATE_MATRIX_RATIO = 1.25;
  /**
   * The ratio between high and medium quality. A raster stays valid if the quality changes by one such step, so that
   * the stage needn't be rendered again.
   */
  static readonly QUALITY_STEP = 4 / 3;
  /**
   * Drawings whose width or height exceeds this number of pixels are rasterised at a lower resolution. The larger they
   * are, the lower it is. From twice this size on, it is reduced by the factor `QUALITY_SCALE`.
   */
  static QUALITY_SIZE_FROM = Number.POSITIVE_INFINITY;
  static QUALITY_SCALE = 1;

  readonly worldTransform = new Matrix();
  /** True if the raster suits objects of any scale and rotation. */
  __general: boolean;
  readonly _parts: RasterPart[] = [];
  /** True if the bitmap is drawn in nine slices. */
  readonly isSliced: boolean = false;
  /** True if the raster is used as a mask. It then shows all fills of the drawing as opaque, also invisible ones. */
  isMask = false;
  /** The number of objects that are drawn from the raster. */
  users: int = 0;
  /** True if all parts are plain rectangles and lines. Hit tests then use these shapes instead of pixels. */
  _simplified = false;
  /** If the raster contains only a part of the drawing: the area of that part, in the space of the raster. */
  __end: Rectangle | null = null;
  /** The debug highlighting that was on when the raster was made. If it changes, the raster is invalid. */
  private readonly marks = debugFlags.marks;
  constructor(
    world: Matrix | null,
    readonly _qualityScale: number,
  ) {
    this.__general = !world;
    if (world) this.worldTransform.__copyFrom(world, false);
  }
  /** The bitmap of the first part. Null: there is none, or it is a line. */
  get bitmap(): BitmapStore | null {
    return this._parts[0]?.bitmap ?? null;
  }
  /** Adds a part that shows a bitmap and owns it. `matrix`: see `BitmapPart.drawMatrix`. */
  addBitmap(bitmap: BitmapStore, matrix: Matrix): BitmapPart {
    const part = this.createPart();
    part.bitmap = bitmap;
    part.drawMatrix.__copyFrom(matrix);
    this._parts.push(part);
    return part;
  }
  protected createPart(): BitmapPart {
    return new BitmapPart(this);
  }

  /**
   * Returns the factor between the scale that is needed and that of the raster. It doesn't matter which of them is
   * larger: the result is 2 for both half and twice the scale.
   */
  getScaleRatio(world: Matrix, qualityScale: number): number {
    const own = this.worldTransform;
    const quality = qualityScale / this._qualityScale;
    return Math.max(
      proportion(world.__getAbsoluteScaleX() * quality, own.__getAbsoluteScaleX()),
      proportion(world.__getAbsoluteScaleY() * quality, own.__getAbsoluteScaleY()),
    );
  }
  suits(world: Matrix, qualityScale: number): boolean {
    if (this.__general && this.marks === debugFlags.marks) return true;
    if (this.__isNear(world, qualityScale)) return true;
    const isStep = proportion(qualityScale, this._qualityScale) <= Raster.QUALITY_STEP;
    return isStep && this.__isNear(world, this._qualityScale);
  }
  /** Returns true if the raster suits this scale, rotation and quality. */
  __isNear(world: Matrix, qualityScale: number): boolean {
    if (this.marks !== debugFlags.marks || !this._parts.length) return false;
    // the object is upright now, and the edges of a picture made while it was rotated would look ragged
    if (this.worldTransform.__hasSkew() && !world.__hasSkew()) return false;
    return this.getScaleRatio(world, qualityScale) <= Raster.INTERMEDIATE_MATRIX_RATIO;
  }
  /**
   * Returns true if the raster contains the part of the drawing that lies in `view`, in canvas pixels. Null: the whole
   * drawing.
   */
  contains(view: Rectangle | null, world: Matrix): boolean {
    if (!this.__end) return true;
    if (!view) return false;
    this.__toObject(toDrawing.__identity()).__concat(world).invert();
    return this.__end.__containsRect(view.__transform(shown, toDrawing));
  }

  draw(object: Sliceable, ctx: WebGLContext2D, world: Matrix, smoothing: boolean): void {
    for (const part of this._parts) {
      if (!part.hasAlpha) continue;
      if (part.colorTransform) {
        ctx.save().colorTransform(part.colorTransform);
        part.draw(object, ctx, world, smoothing);
        ctx.restore();
      } else {
        ctx.saveTransform();
        part.draw(object, ctx, world, smoothing);
        ctx.restoreTransform();
      }
    }
  }
  /**
   * Returns true if the raster covers the point `x`, `y` when it is drawn with the matrix `world`. `drawing`: the
   * drawing from which the raster was made, if any.
   */
  hitTest(x: number, y: number, world: Matrix, drawing: Drawing | null = null): boolean {
    return this._parts.some((part) => part.hitTest(x, y, world, drawing));
  }
  /** Returns true if the scale or rotation isn't exactly that for which the raster was made. */
  __differs(world: Matrix): boolean {
    return !this.worldTransform.__equals(world, false);
  }
  /** Appends to `matrix` the conversion from the space of the raster to that of the object. Returns `matrix`. */
  __toObject(matrix: Matrix): Matrix {
    inverse.__copyFrom(this.worldTransform).invert();
    return matrix.__concat(inverse);
  }

  /** Marks the bitmaps of the raster as used in this frame, so that they aren't released. */
  __use(): this {
    for (const part of this._parts) part.bitmap?.__use();
    return this;
  }
  /** Removes all parts. `keep`: returns the bitmap of the raster for reuse, instead of disposing of it. */
  dispose(keep: boolean): BitmapStore | null {
    let own: BitmapStore | null = null;
    for (const part of this._parts) own = part.__releaseBitmap() ?? own;
    this._parts.length = 0;
    if (keep) return own;
    own?.dispose();
    return null;
  }

  /** Sets the resolution of drawings. The size of the viewport is in device pixels, `quality` is that of the stage. */
  static setup(viewportWidth: number, viewportHeight: number, quality: string): void {
    const size = Math.max(viewportWidth, viewportHeight, 1);
    const low = quality === 'low';
    const full = !low && quality !== 'medium';
    Raster.QUALITY_SCALE = full ? 1 : low ? 0.5 : 0.75;
    Raster.QUALITY_SIZE_FROM = full ? Number.POSITIVE_INFINITY : size / (low ? 16 : 8);
  }
  /**
   * Returns the resolution at which to rasterise a drawing of this size, in canvas pixels. 1 is the full resolution. It
   * is lower for drawings that are too large for a texture, or large while the quality of the stage is reduced.
   */
  static calcQualityScale(width: number, height: number): number {
    const { QUALITY_SCALE: lowest, QUALITY_SIZE_FROM: from } = Raster;
    const size = Math.max(width, height, 1);
    const largest = (current.ctx?.device.maxTextureWidth ?? 4096) / 2;
    const loss = size > from ? Math.min(1, (size - from) / from) : 0;
    const scale = (1 - loss * (1 - lowest)) * Math.min(1, largest / size);
    return Math.floor(20 * scale) / 20 || scale;
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObject', { plain: true });
  }
}
