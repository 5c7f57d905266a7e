import { define, type int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import { cutToTwips } from '../../geom/twips';
import { isSeen } from '../renderer/raster/Raster';
import type { DisplayObjectInternal } from './DisplayObjectInternal';
import { placeMask } from './maskDrawing';
import type { Purpose } from './painting';

const content = new Rectangle();
const scrollArea = new Rectangle();
const drawn = new Rectangle();
const clip = new Rectangle();
const near = new Rectangle();
const overlap = new Rectangle();
const maskPlace = new Matrix();

/** Added before rounding, in pixels. Edges at half a pixel are then always rounded up, despite tiny errors. */
const ROUNDING = 1 / 1024;
// The first and the last canvas pixel of a bitmap that begins or ends at `at`. Unless the edge is sharp, there is
// room for partly covered pixels.
const firstPixel = (at: number, isSharp: boolean): int => (isSharp ? Math.round(at + ROUNDING) : Math.floor(at) - 1);
const lastPixel = (at: number, isSharp: boolean): int => (isSharp ? Math.round(at + ROUNDING) : Math.ceil(at) + 1);
/** The most pixels that `firstPixel` and `lastPixel` together add to a width or height. */
const EDGES = 4;

/**
 * The layout of a bitmap cache: which part of an object it shows, how the object is drawn into it, and where it goes
 * on the canvas. The bitmap contains the object already scaled and rotated, so on the canvas it is only moved, by
 * whole pixels.
 */
export class CacheLayout {
  /** The bitmap of a cropped object extends beyond each side of the canvas by this fraction of the canvas size. */
  static readonly SCOPE_SAFE_AREA = 0.5;
  /** An object is cropped if that saves at least this fraction of the canvas width or height. */
  static readonly DIFF_MIN_SIZE = 0.75;
  /** A bitmap wider or higher than this many canvases is soon replaced by a cropped one, if cropping saves enough. */
  static readonly DIFF_MAX_SIZE = 2;
  /** A bitmap is made again when its `bigTextureEntries` reach this number. */
  static readonly BIG_TEXTURE_MIN_ENTRIES = 3;

  /** The size of the bitmap in pixels. */
  w: int = 1;
  h: int = 1;
  /** The mask's matrix on the canvas, relative to the object's translation. */
  private readonly maskPlace = new Matrix();
  /** Converts coordinates of the object to pixels of the bitmap. */
  readonly drawMatrix = new Matrix();
  /** Converts coordinates of the mask to pixels of the bitmap. */
  readonly maskMatrix = new Matrix();
  /** Converts pixels of the bitmap to pixels of the canvas, relative to the object's translation. */
  readonly toCanvas = new Matrix();
  /** The world matrix of the object when the bitmap was made. */
  readonly worldTransform = new Matrix();
  /** The space that filters need around the content. Each field is added to that of the content's rectangle. */
  readonly margins = new Rectangle();
  /**
   * The part of the content that the bitmap holds, relative to the object's translation. `necessaryRect` is the part
   * of it on the canvas.
   */
  readonly visibleRect = new Rectangle();
  readonly necessaryRect = new Rectangle();
  readonly contextScope = new Rectangle();

  /** False if there is nothing to draw. */
  withDraw = false;
  withMask = false;
  /** True if the bitmap ends exactly at the edges of the scroll rectangle. */
  endsSharply = false;
  /** True if the bitmap is larger than the scroll rectangle, so that the rest must be erased. */
  withCrop = false;
  withFilters = false;
  /** True if the bitmap holds only the part of the object near the canvas. */
  withScopeCrop = false;

  /**
   * Increases each time a check finds the bitmap too large, and decreases each time a check doesn't. At
   * `BIG_TEXTURE_MIN_ENTRIES`, the bitmap is made again.
   */
  private bigTextureEntries: int = 0;
  /**
   * The canvas and the world matrix at the last check that didn't find the bitmap too large. While they stay the same,
   * no new check is needed.
   */
  private readonly comparedScope = new Rectangle();
  private readonly comparedWorld = new Matrix();

  /**
   * Computes the size of the bitmap, the part of the object that it holds, and the matrices for drawing it. `world`: the
   * matrix with which the object is drawn onto the canvas. `scope`: the area of the canvas. `isWhole`: the bitmap must
   * also hold what is outside of it.
   */
  __layOut(
    o: DisplayObjectInternal,
    world: Matrix,
    mask: DisplayObjectInternal | null,
    scope: Rectangle,
    isWhole: boolean,
    { filterPixels }: Purpose,
  ): this {
    if (mask) {
      placeMask(mask, o, world, this.maskMatrix);
      const { tx, ty } = o.__getRenderTransform();
      this.maskPlace.__copyFrom(mask.__getRenderTransform()).__translate(-tx, -ty);
    }
    this.worldTransform.__copyFrom(world);
    this.contextScope.__copyFrom(scope);
    this.bigTextureEntries = 0;
    this.comparedScope.__copyFrom(scope);
    this.comparedWorld.__copyFrom(world);

    this.measure(o, world, filterPixels);
    this.crop(mask, isWhole, world);
    this.snap(world);
    this.maskMatrix.__translate(-world.tx - this.toCanvas.tx, -world.ty - this.toCanvas.ty);
    return this;
  }
  /**
   * Measures the whole object, relative to its translation. Sets `content` to its area without the margins of filters,
   * and `drawn` to its area with these margins.
   */
  private measure(o: DisplayObjectInternal, world: Matrix, filterPixels: number | null): void {
    const scroll = o._scrollRect;
    this.drawMatrix.__copyFrom(world, false);
    if (scroll) this.drawMatrix.__translateTransformed(-scroll.x, -scroll.y);
    o.__getBounds__visible(content.__identity(), null);
    o.__addInnerMargins(this.margins.__identity(), filterPixels);
    const isClipped = scroll !== null && !(this.margins.__isIdentical() && scroll.__containsRect(content));
    content.__transform(content, this.drawMatrix);
    if (isClipped) {
      // Adds the glows (`margins`) and soft edges (one pixel) of the descendants before the content is clipped, because
      // they may extend into the scroll rectangle from outside.
      content.__appendRect(this.margins).__inflate(1, 1);
      content.__intersectInPlace(scroll.__transform(scrollArea, this.drawMatrix));
      this.margins.__identity();
    }

    o.__filters?.extend(this.margins, filterPixels);
    drawn.__copyFrom(content).__appendRect(this.margins);
    this.withDraw = isSeen(content);
    this.withFilters = o.__filters?.hasEffect === true;
    const isPlain = this.margins.__isIdentical() && !world.__hasSkew();
    this.withCrop = isClipped && !isPlain;
    this.endsSharply = isClipped && isPlain;
  }
  /**
   * Reduces the layout to the part inside the mask and, for objects much larger than the canvas, to the part near the
   * canvas.
   */
  private crop(mask: DisplayObjectInternal | null, isWhole: boolean, { tx, ty }: Matrix): void {
    this.withMask = mask !== null;
    clip.__copyFrom(content);
    if (mask) {
      const scroll = mask._scrollRect;
      maskPlace.__copyFrom(this.maskMatrix).__translate(-tx, -ty);
      if (scroll) maskPlace.__translateTransformed(-scroll.x, -scroll.y);
      mask.__getBounds__visible(overlap.__identity(), maskPlace);
      clip.__intersectInPlace(overlap);
    }
    near.__copyFrom(this.contextScope).__offset(-tx, -ty);
    this.necessaryRect.__copyFrom(near);
    near.__inflate(CacheLayout.SCOPE_SAFE_AREA * near.width, CacheLayout.SCOPE_SAFE_AREA * near.height);
    this.withScopeCrop = !isWhole && this.isWorthCropping(clip, near);
    if (this.withScopeCrop) clip.__intersectInPlace(near);
    this.visibleRect.__copyFrom(clip);
    this.necessaryRect.__intersectInPlace(clip);

    if (mask || this.withScopeCrop) {
      this.withDraw = isSeen(clip);
      drawn.__copyFrom(clip).__appendRect(this.margins);
    }
    this.drawMatrix.__translate(-drawn.x, -drawn.y);
    this.toCanvas.__setTo(1, 0, 0, 1, drawn.x, drawn.y);
  }
  private isWorthCropping(whole: Rectangle, part: Rectangle): boolean {
    const { width, height } = this.contextScope;
    const fullWidth = whole.width + this.margins.width;
    const fullHeight = whole.height + this.margins.height;
    if (fullWidth < width / 2 && fullHeight < height / 2) return false;
    overlap.__copyFrom(whole).__intersectInPlace(part);
    const least = CacheLayout.DIFF_MIN_SIZE;
    return whole.width - overlap.width >= least * width || whole.height - overlap.height >= least * height;
  }
  /** Aligns the pixels of the bitmap with those of the canvas. */
  private snap(world: Matrix): void {
    const x = world.tx + drawn.x;
    const y = world.ty + drawn.y;
    const left = firstPixel(x, this.endsSharply);
    const top = firstPixel(y, this.endsSharply);
    this.drawMatrix.__translate(x - left, y - top);
    this.toCanvas.__translate(left - x, top - y);
    this.w = this.withDraw ? Math.max(1, lastPixel(x + drawn.width, this.endsSharply) - left) : 1;
    this.h = this.withDraw ? Math.max(1, lastPixel(y + drawn.height, this.endsSharply) - top) : 1;
  }

  /**
   * Returns true if the mask has another place in the object than when the bitmap was made. If the object itself was
   * scaled or turned, returns false, because its bitmap is out of date in any case.
   */
  __hasMovedAgainstMask(o: DisplayObjectInternal, mask: DisplayObjectInternal): boolean {
    if (!this.worldTransform.__equals(o.__getWorldTransform(), false)) return false;
    const { tx, ty } = o.__getRenderTransform();
    const place = mask.__getRenderTransform();
    const old = this.maskPlace;
    return (
      !place.__equals(old, false) ||
      cutToTwips(place.tx - tx) !== cutToTwips(old.tx) ||
      cutToTwips(place.ty - ty) !== cutToTwips(old.ty)
    );
  }
  /**
   * Returns true if the bitmap may no longer hold what is visible, or may be too large. Then a new layout must be computed
   * to check it.
   */
  __needsCheck(scope: Rectangle, world: Matrix): boolean {
    if (!this.withScopeCrop && !this.isTooLarge(scope)) return false;
    return !this.comparedScope.__equals(scope) || !this.comparedWorld.__equals(world);
  }
  private isTooLarge({ width, height }: Rectangle): boolean {
    const most = CacheLayout.DIFF_MAX_SIZE;
    return this.w - this.margins.width - EDGES > most * width || this.h - this.margins.height - EDGES > most * height;
  }
  /** Records that the bitmap was checked against a new layout. */
  __noteCheck(fresh: CacheLayout): void {
    if (this.isTooLarge(fresh.contextScope) && (this.withScopeCrop || fresh.withScopeCrop)) {
      this.bigTextureEntries++;
      return;
    }
    if (this.bigTextureEntries) this.bigTextureEntries--;
    this.comparedScope.__copyFrom(fresh.comparedScope);
    this.comparedWorld.__copyFrom(fresh.comparedWorld);
  }
  /** Returns true if the bitmap holds everything that the new layout needs, and wasn't too large in several checks. */
  __stillServes(fresh: CacheLayout): boolean {
    if (this.bigTextureEntries >= CacheLayout.BIG_TEXTURE_MIN_ENTRIES) return false;
    if (!this.withScopeCrop) return true;
    if (!fresh.withScopeCrop) return false;
    return fresh.necessaryRect.isEmpty() || this.visibleRect.__containsRect(fresh.necessaryRect);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectDetails', { plain: true });
  }
}
