import { define } from '../../../../kernel/asc';
import { Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import type { BitmapStore } from '../../bitmap/BitmapStore';
import { current, debugFlags } from '../../now';
import type { Context2D } from '../Context2D';
import type { Drawing } from '../commands';
import type { CacheDisplayObjectPart, Sliceable } from './CacheDisplayObjectPart';
import { CacheDisplayObjectPartFill } from './CacheDisplayObjectPartFill';

const inverse = new Matrix();
const toRecord = new Matrix();
const shown = new Rectangle();

/**
 * A mode of `Graphics.__disposeCache`: keeps the raster for a while, because the same shape may soon be drawn again.
 * The other modes: 0 disposes of the raster, 1 returns its bitmap for reuse.
 */
export const SET_ASIDE = 2;

/** Returns the ratio of the larger number to the smaller one. */
export const proportion = (a: number, b: number): number => Math.max(a / b, b / a);
/** Returns true if a picture of this size, in pixels, is large enough to be visible. */
export const isSeen = ({ width, height }: Rectangle): boolean => width > 0 && height > 0 && (width >= 1 || height >= 1);

/**
 * The cached picture of a display object or drawing, which consists of bitmaps and lines. It is made for a certain
 * scale and rotation, and reused for others as long as the scale is similar. A picture of a rotated object isn't reused
 * once the object is upright, because the edges would look ragged.
 *
 * "The space of the cache" is that of the object, scaled and rotated by `_cacheWorldTransform`.
 */
export class CacheDisplayObject {
  /** If the scale of the object differs from that of its cache by more than this factor, the cache is made anew. */
  static readonly INTERMEDIATE_MATRIX_RATIO = 1.25;
  /**
   * The ratio between high and medium quality. A cache stays valid if the quality changes by one such step, so that the
   * stage needn't be rendered again.
   */
  static readonly QUALITY_STEP = 4 / 3;
  /**
   * Drawings whose width or height exceeds this number of pixels are cached at a lower resolution. The larger they are,
   * the lower it is. From twice this size on, it is reduced by the factor `QUALITY_SCALE`.
   */
  static QUALITY_SIZE_FROM = Number.POSITIVE_INFINITY;
  static QUALITY_SCALE = 1;

  readonly _cacheWorldTransform = new Matrix();
  /** True if the cache suits objects of any scale and rotation. */
  __general: boolean;
  readonly _parts: CacheDisplayObjectPart[] = [];
  /** True if the bitmap is drawn in nine slices. */
  readonly isSliced: boolean = false;
  /** The state of the object that the cache shows: the ratio of a morph shape, or the frame of a movie clip. */
  _tagRatio = 0;
  /** True if all parts are plain rectangles and lines. Hit tests then use these shapes instead of pixels. */
  _simplified = false;
  /** If the cache contains only a part of the drawing: the area of that part, in the space of the cache. */
  __end: Rectangle | null = null;
  /** The debug highlighting that was on when the cache was made. If it changes, the cache is invalid. */
  private readonly marks = debugFlags.marks;
  constructor(
    world: Matrix | null,
    readonly _qualityScale: number,
  ) {
    this.__general = !world;
    if (world) this._cacheWorldTransform.__copyFrom(world, false);
  }
  /** Adds a part that shows a bitmap and owns it. `matrix`: see `CacheDisplayObjectPartFill.cacheMatrix`. */
  addBitmap(bitmap: BitmapStore, matrix: Matrix): CacheDisplayObjectPartFill {
    const part = this.createFill();
    part.cache = bitmap;
    part.cacheMatrix.__copyFrom(matrix);
    this._parts.push(part);
    return part;
  }
  protected createFill(): CacheDisplayObjectPartFill {
    return new CacheDisplayObjectPartFill(this);
  }

  /**
   * Returns the factor between the scale that is needed and that of the cache. It doesn't matter which of them is
   * larger: the result is 2 for both half and twice the scale.
   */
  getCacheRatio(world: Matrix, qualityScale: number): number {
    const own = this._cacheWorldTransform;
    const quality = qualityScale / this._qualityScale;
    return Math.max(
      proportion(world.__getAbsoluteScaleX() * quality, own.__getAbsoluteScaleX()),
      proportion(world.__getAbsoluteScaleY() * quality, own.__getAbsoluteScaleY()),
    );
  }
  isCacheValid(world: Matrix, qualityScale: number): boolean {
    if (this.__general && this.marks === debugFlags.marks) return true;
    if (this.__isNear(world, qualityScale)) return true;
    const isStep = proportion(qualityScale, this._qualityScale) <= CacheDisplayObject.QUALITY_STEP;
    return isStep && this.__isNear(world, this._qualityScale);
  }
  /** Returns true if the cache suits this scale, rotation and quality, and contains everything that is visible. */
  __isNear(world: Matrix, qualityScale: number): boolean {
    if (this.marks !== debugFlags.marks || !this._parts.length) return false;
    // the object is upright now, and the edges of a picture made while it was rotated would look ragged
    if (this._cacheWorldTransform.__hasSkew() && !world.__hasSkew()) return false;
    const isNear = this.getCacheRatio(world, qualityScale) <= CacheDisplayObject.INTERMEDIATE_MATRIX_RATIO;
    return isNear && this.__holdsWhatShows(world);
  }
  /** Returns true if the cache contains everything that is visible on the target with this world matrix. */
  __holdsWhatShows(world: Matrix): boolean {
    if (!this.__end) return true;
    const { ctx } = current;
    if (!ctx?.contextScopeEnabled) return false;
    this.__toObject(toRecord.__identity()).__concat(world).invert();
    return this.__end.__containsRect(ctx.contextScope.__transform(shown, toRecord));
  }

  draw(object: Sliceable, ctx: Context2D, world: Matrix, smoothing: boolean): void {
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
   * Returns true if the picture covers the point `x`, `y` when it is drawn with the matrix `world`. `drawing`: the
   * drawing from which the cache was made, if any.
   */
  hitTest(x: number, y: number, world: Matrix, drawing: Drawing | null = null): boolean {
    return this._parts.some((part) => part.hitTest(x, y, world, drawing));
  }
  /** Returns true if the scale or rotation isn't exactly that for which the cache was made. */
  __differs(world: Matrix): boolean {
    return !this._cacheWorldTransform.__equals(world, false);
  }
  /** Appends to `matrix` the conversion from the space of the cache to that of the object. Returns `matrix`. */
  __toObject(matrix: Matrix): Matrix {
    inverse.__copyFrom(this._cacheWorldTransform).invert();
    return matrix.__concat(inverse);
  }

  __isInAtlas(): boolean {
    return this._parts.every((part) => part.cache?.__isInAtlas());
  }
  /** Marks the bitmaps of the cache as used in this frame, so that they aren't released. */
  __use(): this {
    for (const part of this._parts) part.cache?.__use();
    return this;
  }
  /** Removes all parts. `keep`: returns the bitmap of the cache for reuse, instead of disposing of it. */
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
    CacheDisplayObject.QUALITY_SCALE = full ? 1 : low ? 0.5 : 0.75;
    CacheDisplayObject.QUALITY_SIZE_FROM = full ? Number.POSITIVE_INFINITY : size / (low ? 16 : 8);
  }
  /**
   * Returns the resolution at which to cache a drawing of this size, in canvas pixels. 1 is the full resolution. It is
   * lower for drawings that are too large for a texture, or large while the quality of the stage is reduced.
   */
  static calcQualityScale(width: number, height: number): number {
    const { QUALITY_SCALE: lowest, QUALITY_SIZE_FROM: from } = CacheDisplayObject;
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
