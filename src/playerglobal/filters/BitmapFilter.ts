import { define } from '../../kernel/asc';
import type { Rectangle } from '../geom/Rectangle';
import { type BitmapStore, createBuffer } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';

/**
 * The base class of filters. A filter draws a picture with a shader, using the current values of its properties. Most
 * subclasses only override `__settings` and `__setup`, and `__scaleLengths` if they have lengths.
 */
export class BitmapFilter {
  /** The cached result of `__getHash`, for filters that are never changed again. Null: not cached. */
  __fixedHash: string | null = null;

  /** Returns a copy, or null if the class doesn't override `__settings`. */
  clone(): this | null {
    const settings = this.__settings();
    return settings && Reflect.construct(makerOf(this), settings, this.constructor);
  }
  /**
   * Returns the copy that a display object uses, so that later changes to this filter have no effect on it. Lengths are
   * converted from points to pixels. `pixels`: the number of pixels per point.
   */
  __forDrawing(pixels: number): this {
    const copy = this.clone();
    copy?.__scaleLengths(pixels);
    return copy ?? this;
  }
  /** Multiplies all settings that are lengths, such as radii and distances. */
  __scaleLengths(_factor: number): void {}
  /** Returns the arguments with which the constructor creates a copy, or null if the filter can't be copied. */
  __settings(): readonly unknown[] | null {
    return null;
  }
  /** Returns a text that is equal for all filters of this class that have the same effect. */
  __getHash(): string | null {
    return this.__fixedHash || this.__describe();
  }
  __describe(): string | null {
    return this.__settings()?.join() ?? null;
  }
  /** Stores the hash, so that it isn't computed again. The filter must not be changed afterwards. */
  __setFixedHash(): this {
    this.__fixedHash = this.__getHash();
    return this;
  }

  /** Returns true if the filter has no visible effect. */
  __isIdentical(): boolean {
    return false;
  }
  /** Enlarges `rect`, the bounds of a picture, to those of the filtered picture. Returns `rect`. */
  __bounds(rect: Rectangle): Rectangle {
    return rect;
  }
  /** Enlarges `rect` to the area that is needed while the filter draws, which may exceed the result. Returns `rect`. */
  __boundsDraw(rect: Rectangle): Rectangle {
    return this.__bounds(rect);
  }

  /** Returns the filtered picture as a new bitmap. `source` remains unchanged. */
  __apply(
    ctx: WebGLContext2D,
    source: BitmapStore,
    rect: Rectangle | null = null, // the part of the source that contains the picture, in pixels; null: all of it
  ): BitmapStore {
    ctx.saveAndReset();
    try {
      this.__setup(ctx, source, rect);
      // not created earlier: if `__setup` threw an error, the bitmap would never be freed
      const result = emptyLike(source);
      ctx.setRenderToBitmapData(result).drawImage(source, this.__isSmooth());
      return result;
    } finally {
      ctx.restore(); // needed even after an error, because the caller may continue to draw
    }
  }
  /** Selects the shader and sets its constants. This default implementation draws the source unchanged. */
  __setup(_ctx: WebGLContext2D, _source: BitmapStore, _rect?: Rectangle | null): void {}
  /** Returns true if the shader needs interpolated pixels. */
  __isSmooth(): boolean {
    return false;
  }
  static {
    define(this, 'flash.filters::BitmapFilter');
  }
}

/**
 * Returns the class whose constructor takes the values of `__settings`. Subclasses of games may have constructors with
 * other parameters.
 */
function makerOf(filter: BitmapFilter): typeof BitmapFilter {
  let maker = filter.constructor as typeof BitmapFilter;
  while (!Object.getOwnPropertyDescriptor(maker.prototype, '__settings')) maker = Object.getPrototypeOf(maker);
  return maker;
}

/** Returns an empty bitmap with the size of the source: transparent, or black if the source has no transparency. */
export const emptyLike = ({ _width, _height, _transparent }: BitmapStore): BitmapStore =>
  createBuffer(_width, _height, _transparent);
