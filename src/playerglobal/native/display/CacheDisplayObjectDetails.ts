import { define, type int } from '../../../kernel/asc';
import { Matrix } from '../../geom/Matrix';
import { Rectangle } from '../../geom/Rectangle';
import type { Context2D } from '../renderer/Context2D';
import { isSeen } from '../renderer/cache/CacheDisplayObject';
import { ObjectPool } from '../utils/ObjectPool';
import type { DisplayObjectInternal } from './DisplayObjectInternal';

const content = new Rectangle();
const opening = new Rectangle();
const drawn = new Rectangle();
const clip = new Rectangle();
const near = new Rectangle();
const overlap = new Rectangle();
const maskPlace = new Matrix();

// The pixels of the canvas from `at` on, and up to `at`: whole ones, or with room for those that are covered in part.
const firstPixel = (at: number, isSharp: boolean): int => (isSharp ? Math.round(at) : Math.floor(at) - 1);
const lastPixel = (at: number, isSharp: boolean): int => (isSharp ? Math.round(at) : Math.ceil(at) + 1);
/** The most that this adds. */
const EDGES = 4;

/**
 * The layout of a bitmap cache: which part of an object it shows, how the object is drawn into it, and where it goes on the canvas.
 * The bitmap has the object's scale and rotation and is drawn without them, on whole pixels.
 */
export class CacheDisplayObjectDetails {
  static readonly __pool = new ObjectPool(() => new CacheDisplayObjectDetails());
  /** How far around the canvas the cut of a large object reaches, as a part of the canvas. */
  static readonly SCOPE_SAFE_AREA = 0.5;
  /** An object is cut when that saves this part of the canvas. */
  static readonly DIFF_MIN_SIZE = 0.75;
  /** A bitmap of so many canvases is too large, and is made anew when it was found so a few times. */
  static readonly DIFF_MAX_SIZE = 2;
  static readonly BIG_TEXTURE_MIN_ENTRIES = 3;

  /** Pixels of the bitmap. */
  w: int = 1;
  h: int = 1;
  /** From the mask's pixels to those of world matrices: scroll offsets, and a bitmap that only one of both is drawn into. */
  px = 0;
  py = 0;
  /** The object to the bitmap. */
  readonly drawMatrix = new Matrix();
  /** The bitmap to the canvas, from the object's translation on. */
  readonly cacheTransform = new Matrix();
  /** The object's world matrix then. */
  readonly cacheWorldTransform = new Matrix();
  /** What filters add around the content: field by field. */
  readonly margins = new Rectangle();
  /** The part that the bitmap has of the content, and the part of that on the canvas. Both from the object's translation on. */
  readonly visibleRect = new Rectangle();
  readonly necessaryRect = new Rectangle();
  readonly contextScope = new Rectangle();

  /** There is something to see. */
  withDraw = false;
  withMask = false;
  /** The scroll rectangle ends the bitmap, */
  endsSharply = false;
  /** or has to be cut out, since the bitmap shows more than that. */
  withCrop = false;
  withFilters = false;
  /** Only the part near the canvas is there. */
  withScopeCrop = false;
  /** Something in it was moving. */
  withAnim = false;

  /** How often it was found too large. */
  bigTextureEntries: int = 0;
  /** The last canvas and place that it was compared under. */
  readonly comparedScope = new Rectangle();
  readonly comparedWorld = new Matrix();

  __copyFrom(other: CacheDisplayObjectDetails): this {
    this.w = other.w;
    this.h = other.h;
    this.px = other.px;
    this.py = other.py;
    this.drawMatrix.__copyFrom(other.drawMatrix);
    this.cacheTransform.__copyFrom(other.cacheTransform);
    this.cacheWorldTransform.__copyFrom(other.cacheWorldTransform);
    this.margins.__copyFrom(other.margins);
    this.visibleRect.__copyFrom(other.visibleRect);
    this.necessaryRect.__copyFrom(other.necessaryRect);
    this.contextScope.__copyFrom(other.contextScope);
    this.withDraw = other.withDraw;
    this.withMask = other.withMask;
    this.endsSharply = other.endsSharply;
    this.withCrop = other.withCrop;
    this.withFilters = other.withFilters;
    this.withScopeCrop = other.withScopeCrop;
    this.withAnim = other.withAnim;
    this.bigTextureEntries = other.bigTextureEntries;
    this.comparedScope.__copyFrom(other.comparedScope);
    this.comparedWorld.__copyFrom(other.comparedWorld);
    return this;
  }

  /** For the object as it is now. */
  __layOut(o: DisplayObjectInternal, ctx: Context2D): this {
    const world = o.__getWorldTransform();
    const above = o.__renderParentInternal;
    this.px = above ? above._worldTransform.tx - above._stageTransform.tx : 0;
    this.py = above ? above._worldTransform.ty - above._stageTransform.ty : 0;
    const mask = o.__mask?.__internal;
    if (mask) {
      const [drawn, onStage] = [mask.__getRenderTransform(), mask.__getStageTransform()];
      this.px -= drawn.tx - onStage.tx;
      this.py -= drawn.ty - onStage.ty;
    }
    this.cacheWorldTransform.__copyFrom(world);
    this.contextScope.__copyFrom(ctx.contextScope);
    this.withAnim = o.__matrixAnimChildren > 1;
    this.bigTextureEntries = 0;
    this.comparedScope.__copyFrom(ctx.contextScope);
    this.comparedWorld.__copyFrom(world);

    this.measure(o, world);
    this.cut(o, ctx, world);
    this.snap(o);
    return this;
  }
  /** All of it: `drawn` is its box with the margins of filters, from the object's translation on, `content` without them. */
  private measure(o: DisplayObjectInternal, world: Matrix): void {
    const scroll = o._scrollRect;
    this.drawMatrix.__copyFrom(world, false);
    if (scroll) this.drawMatrix.__translateTransformed(-scroll.x, -scroll.y);
    o.__getBounds__visible(content.__identity(), null);
    o.__unionFilterBounds(this.margins.__identity(), 2);
    const isCut = scroll !== null && !(this.margins.__isIdentical() && scroll.__containsRect(content));
    content.__transform(content, this.drawMatrix);
    if (isCut) {
      // soft edges and glows of what the object holds go on up to the edges of the window
      content.__appendRect(this.margins).__inflate(1, 1);
      content.__intersectInPlace(scroll.__transform(opening, this.drawMatrix));
      this.margins.__identity();
    }

    for (const filter of o.__filtersPure ?? []) filter.__boundsDraw(this.margins);
    drawn.__copyFrom(content).__appendRect(this.margins);
    this.withDraw = isSeen(content);
    this.withFilters = !!o.__filtersPure?.length;
    this.withMask = o.__mask !== null;
    const isPlain = this.margins.__isIdentical() && !world.__hasSkew();
    this.withCrop = isCut && !isPlain;
    this.endsSharply = isCut && isPlain;
  }
  /** To what the mask leaves of it, and to the surroundings of the canvas where the object is much larger. */
  private cut(o: DisplayObjectInternal, ctx: Context2D, { tx, ty }: Matrix): void {
    const mask = o.__mask?.__internal;
    clip.__copyFrom(content);
    if (mask) {
      maskPlace.__copyFrom(mask.__getRenderTransform()).__translate(this.px - tx, this.py - ty);
      mask.__getBounds__visible(overlap.__identity(), maskPlace);
      clip.__intersectInPlace(overlap);
    }
    near.__copyFrom(ctx.contextScope).__offset(-tx, -ty);
    this.necessaryRect.__copyFrom(near);
    near.__inflate(
      CacheDisplayObjectDetails.SCOPE_SAFE_AREA * near.width,
      CacheDisplayObjectDetails.SCOPE_SAFE_AREA * near.height,
    );
    this.withScopeCrop = ctx.contextScopeEnabled && this.isWorthCutting(clip, near);
    if (this.withScopeCrop) clip.__intersectInPlace(near);
    this.visibleRect.__copyFrom(clip);
    this.necessaryRect.__intersectInPlace(clip);

    if (mask || this.withScopeCrop) {
      this.withDraw = isSeen(clip);
      drawn.__copyFrom(clip).__appendRect(this.margins);
    }
    this.drawMatrix.__translate(-drawn.x, -drawn.y);
    this.cacheTransform.__setTo(1, 0, 0, 1, drawn.x, drawn.y);
  }
  private isWorthCutting(whole: Rectangle, part: Rectangle): boolean {
    const { width, height } = this.contextScope;
    const fullWidth = whole.width + this.margins.width;
    const fullHeight = whole.height + this.margins.height;
    if (fullWidth < width / 2 && fullHeight < height / 2) return false;
    overlap.__copyFrom(whole).__intersectInPlace(part);
    const least = CacheDisplayObjectDetails.DIFF_MIN_SIZE;
    return whole.width - overlap.width >= least * width || whole.height - overlap.height >= least * height;
  }
  /** The bitmap's pixels fall on those of the canvas. */
  private snap(o: DisplayObjectInternal): void {
    const stage = o.__getStageTransform();
    const x = stage.tx - this.drawMatrix.tx;
    const y = stage.ty - this.drawMatrix.ty;
    const left = firstPixel(x, this.endsSharply);
    const top = firstPixel(y, this.endsSharply);
    this.drawMatrix.tx = stage.tx - left;
    this.drawMatrix.ty = stage.ty - top;
    this.cacheTransform.__translate(left - x, top - y);
    this.w = this.withDraw ? Math.max(1, lastPixel(x + drawn.width, this.endsSharply) - left) : 1;
    this.h = this.withDraw ? Math.max(1, lastPixel(y + drawn.height, this.endsSharply) - top) : 1;
  }

  /** False: the bitmap is still good, without a look at a fresh layout. */
  __isConditionsChanged(scope: Rectangle, world: Matrix): boolean {
    if (!this.withScopeCrop && !this.isTooLarge(scope)) return false;
    return !this.comparedScope.__equals(scope) || !this.comparedWorld.__equals(world);
  }
  private isTooLarge({ width, height }: Rectangle): boolean {
    const most = CacheDisplayObjectDetails.DIFF_MAX_SIZE;
    return this.w - this.margins.width - EDGES > most * width || this.h - this.margins.height - EDGES > most * height;
  }
  /** The bitmap has all that the fresh layout needs of it. */
  __equals(fresh: CacheDisplayObjectDetails): boolean {
    const isTooLarge = this.isTooLarge(fresh.contextScope) && (this.withScopeCrop || fresh.withScopeCrop);
    if (isTooLarge) {
      if (++this.bigTextureEntries >= CacheDisplayObjectDetails.BIG_TEXTURE_MIN_ENTRIES) return false;
    } else {
      if (this.bigTextureEntries) this.bigTextureEntries--;
      this.comparedScope.__copyFrom(fresh.comparedScope);
      this.comparedWorld.__copyFrom(fresh.comparedWorld);
    }
    if (!this.withScopeCrop) return true;
    if (!fresh.withScopeCrop) return false;
    return fresh.necessaryRect.isEmpty() || this.visibleRect.__containsRect(fresh.necessaryRect);
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObjectDetails', { plain: true });
  }
}
