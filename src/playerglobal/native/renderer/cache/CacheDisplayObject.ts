import { define, type int } from '../../../../kernel/asc';
import type { BitmapData } from '../../../display/BitmapData';
import type { DisplayObject } from '../../../display/DisplayObject';
import type { Graphics } from '../../../display/Graphics';
import { Matrix } from '../../../geom/Matrix';
import { Rectangle } from '../../../geom/Rectangle';
import { current, debugFlags } from '../../now';
import type { Context2D } from '../Context2D';
import type { CacheDisplayObjectPart } from './CacheDisplayObjectPart';
import { CacheDisplayObjectPartFill } from './CacheDisplayObjectPartFill';
import { CacheDisplayObjectPartStroke } from './CacheDisplayObjectPartStroke';

const inverse = new Matrix();
const toRecord = new Matrix();
const shown = new Rectangle();

/** How a raster is given up, besides 0 and 1: it is good, and its shape may soon be drawn like that again. */
export const SET_ASIDE = 2;

/** How many times larger one is than the other, whichever it is. */
export const proportion = (a: number, b: number): number => Math.max(a / b, b / a);
/** Whether there is anything to see of a picture of this size. */
export const isSeen = ({ width, height }: Rectangle): boolean => width > 0 && height > 0 && (width >= 1 || height >= 1);

/**
 * What an object looks like, as bitmaps and lines, and the linear part of the matrix that it was made for.
 * It is drawn under other matrices too, until their scale differs too much, or one that was made aslant comes to stand upright.
 * Where the object lies doesn't count.
 */
export class CacheDisplayObject {
  /** The largest difference in scale. */
  static readonly INTERMEDIATE_MATRIX_RATIO = 1.25;
  /** A raster outlasts the step between medium and high quality: nothing on the stage is drawn anew when that changes. */
  static readonly QUALITY_STEP = 4 / 3;
  /** Drawings above this size lose resolution, down to `QUALITY_SCALE` at twice the size. */
  static QUALITY_SIZE_FROM = Number.POSITIVE_INFINITY;
  static QUALITY_SCALE = 1;

  readonly _cacheWorldTransform = new Matrix();
  /** Good for every matrix, whichever it was made for. */
  __general: boolean;
  readonly _parts: CacheDisplayObjectPart[] = [];
  /** What it was made for: a morph's ratio, or a clip's frame. */
  _tagRatio = 0;
  /** Its parts are plain rectangles and lines, and hit as such. */
  _simplified = false;
  /** Where its bitmaps end before the drawing does, in the record's space. Null: they hold all of it. */
  __end: Rectangle | null = null;
  /** The diagnostics' marks that it was made with: it is good as long as they are the same. */
  private readonly marks = debugFlags.marks;
  constructor(
    world: Matrix | null,
    readonly _qualityScale: number,
  ) {
    this.__general = !world;
    if (world) this._cacheWorldTransform.__copyFrom(world, false);
  }
  createFill(): CacheDisplayObjectPartFill {
    return this.__add(new CacheDisplayObjectPartFill(this));
  }
  createStroke(): CacheDisplayObjectPartStroke {
    return this.__add(new CacheDisplayObjectPartStroke(this));
  }
  __add<T extends CacheDisplayObjectPart>(part: T): T {
    this._parts.push(part);
    return part;
  }
  /** 0 plain, 1 nine-slice. */
  getType(): int {
    return 0;
  }
  getSize(): int {
    return this._parts.length;
  }
  getPartAt(index: int): CacheDisplayObjectPart {
    return this._parts[index] as CacheDisplayObjectPart;
  }
  getCacheWorldTransform(): Matrix {
    return this._cacheWorldTransform;
  }
  getQualityScale(): number {
    return this._qualityScale;
  }
  getTagRatio(): number {
    return this._tagRatio;
  }
  setTagRatio(value: number): void {
    this._tagRatio = value;
  }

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
  __isNear(world: Matrix, qualityScale: number): boolean {
    if (this.marks !== debugFlags.marks || !this._parts.length) return false;
    if (this._cacheWorldTransform.__hasSkew() && !world.__hasSkew()) return false; // straight edges would stay ragged
    const isNear = this.getCacheRatio(world, qualityScale) <= CacheDisplayObject.INTERMEDIATE_MATRIX_RATIO;
    return isNear && this.__holdsWhatShows(world);
  }
  /** On the target, under this matrix. */
  __holdsWhatShows(world: Matrix): boolean {
    if (!this.__end) return true;
    const { ctx } = current;
    if (!ctx?.contextScopeEnabled) return false;
    this.__toObject(toRecord.__identity()).__concat(world).invert();
    return this.__end.__containsRect(ctx.contextScope.__transform(shown, toRecord));
  }

  draw(object: DisplayObject, ctx: Context2D, world: Matrix, smoothing: boolean): void {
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
  /** `x`, `y` in the space that `world` leads to. Give the drawing that it was made from, if there is one. */
  hitTest(x: number, y: number, world: Matrix, drawing: Graphics | null = null): boolean {
    return this._parts.some((part) => part.hitTest(x, y, world, drawing));
  }
  __differs(world: Matrix): boolean {
    return !this._cacheWorldTransform.__equals(world, false);
  }
  /** Leads a matrix on, from the record's space to that of the object. */
  __toObject(matrix: Matrix): Matrix {
    inverse.__copyFrom(this._cacheWorldTransform).invert();
    return matrix.__concat(inverse);
  }

  __isInAtlas(): boolean {
    return this._parts.every((part) => part.getCache()?.__isInAtlas());
  }
  /** Marks its bitmaps used in this frame. */
  __use(): this {
    for (const part of this._parts) part.getCache()?.__use();
    return this;
  }
  /** With `keep` it hands out its own bitmap, if it has one, in place of disposing of it. */
  dispose(keep: boolean): BitmapData | null {
    let own: BitmapData | null = null;
    for (const part of this._parts) own = part.__giveUp() ?? own;
    this._parts.length = 0;
    if (keep) return own;
    own?.dispose();
    return null;
  }

  /** The viewport in device pixels, and the stage's quality. */
  static setup(viewportWidth: number, viewportHeight: number, quality: string): void {
    const size = Math.max(viewportWidth, viewportHeight, 1);
    const low = quality === 'low';
    const full = !low && quality !== 'medium';
    CacheDisplayObject.QUALITY_SCALE = full ? 1 : low ? 0.5 : 0.75;
    CacheDisplayObject.QUALITY_SIZE_FROM = full ? Number.POSITIVE_INFINITY : size / (low ? 16 : 8);
  }
  /** The resolution for a drawing of this size on the canvas, in steps of 0.05. */
  static calcQualityScale(width: number, height: number): number {
    const { QUALITY_SCALE: lowest, QUALITY_SIZE_FROM: from } = CacheDisplayObject;
    const size = Math.max(width, height, 1);
    const largest = (current.ctx?.maxTextureWidth() ?? 4096) / 2;
    const loss = size > from ? Math.min(1, (size - from) / from) : 0;
    const scale = (1 - loss * (1 - lowest)) * Math.min(1, largest / size);
    return Math.floor(20 * scale) / 20 || scale;
  }
  static {
    define(this, 'flash.__native.display::CacheDisplayObject', { plain: true });
  }
}
