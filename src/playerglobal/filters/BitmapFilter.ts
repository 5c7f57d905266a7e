import { define } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import type { Matrix } from '../geom/Matrix';
import type { Rectangle } from '../geom/Rectangle';
import { BitmapKind, bitmaps } from '../native/renderer/bitmaps';
import type { Context2D } from '../native/renderer/Context2D';

const LENGTHS = ['blurX', 'blurY', 'distance'] as const;

/**
 * The base class of filters, which redraw a picture with a shader. Each drawing reads the current settings.
 * Most filters only override `__settings` and `__setup`.
 */
export class BitmapFilter {
  __fixedHash: string | null = null;

  /** Returns `null` if the filter can't be used on display objects, which store clones. */
  clone(): this | null {
    const settings = this.__settings();
    return settings && Reflect.construct(makerOf(this), settings, this.constructor);
  }
  /**
   * Returns the copy that a display object draws with. Changes to the original must not show until `filters` is set again. Distances are converted
   * from points to pixels; `pixels` is the number of pixels in a point.
   */
  __forDrawing(pixels: number): this {
    const copy = this.clone();
    if (!copy) return this;
    const lengths = copy as { [key in (typeof LENGTHS)[number]]?: number };
    for (const key of LENGTHS) if (lengths[key]) lengths[key] *= pixels;
    return copy;
  }
  /** Returns the constructor's arguments. */
  __settings(): readonly unknown[] | null {
    return null;
  }
  /** Two filters of one class with equal hashes draw the same. */
  __getHash(): string | null {
    return this.__fixedHash || this.__describe();
  }
  __describe(): string | null {
    return this.__settings()?.join() ?? null;
  }
  /** Caches the hash. The filter must not change afterwards. */
  __setFixedHash(): this {
    this.__fixedHash = this.__getHash();
    return this;
  }

  /** Returns true if the filter changes nothing. */
  __isIdentical(): boolean {
    return false;
  }
  /** Enlarges `rect` to the bounds of the result, and returns it. */
  __bounds(rect: Rectangle): Rectangle {
    return rect;
  }
  /** Enlarges `rect` to the bounds of all intermediate drawings, and returns it. */
  __boundsDraw(rect: Rectangle): Rectangle {
    return this.__bounds(rect);
  }

  /** Returns a new bitmap. The caller still has to dispose of `source`. */
  __apply(
    ctx: Context2D,
    source: BitmapData,
    pooled: boolean, // true: the result is needed only briefly, so it comes from a pool
    matrix: Matrix | null = null, // the stage's scale
    rect: Rectangle | null = null, // bounds of the content within the source, in pixels; null: all of it
  ): BitmapData {
    ctx.saveAndReset();
    try {
      this.__setup(ctx, source, matrix, rect);
      const result = emptyLike(source, pooled); // created after the setup: if that throws, no bitmap is lost
      ctx.setRenderToBitmapData(result).drawImage(source, false, this.__isSmooth(), true);
      return result;
    } finally {
      ctx.restore(); // also after an error, since the caller may go on drawing
    }
  }
  /** Sets the shader that draws the source, and its constants. By default the source is drawn unchanged. */
  __setup(_ctx: Context2D, _source: BitmapData, _matrix?: Matrix | null, _rect?: Rectangle | null): void {}
  /** Returns true if the shader samples between pixels. */
  __isSmooth(): boolean {
    return false;
  }
  static {
    define(this, 'flash.filters::BitmapFilter');
  }
}

/** Returns the class that defines `__settings`, since its constructor takes them. Subclasses in games may have other constructors. */
function makerOf(filter: BitmapFilter): typeof BitmapFilter {
  let maker = filter.constructor as typeof BitmapFilter;
  while (!Object.getOwnPropertyDescriptor(maker.prototype, '__settings')) maker = Object.getPrototypeOf(maker);
  return maker;
}

/** Returns a bitmap of the source's size: transparent, or black if the source is opaque. */
export function emptyLike(source: BitmapData, pooled = true): BitmapData {
  const { __usedWidth: width, __usedHeight: height } = source;
  return pooled
    ? bitmaps.popBuffer(width, height, source._transparent)
    : bitmaps.create(BitmapKind.FILTERS, width, height);
}
