import { define } from '../../kernel/asc';
import type { BitmapData } from '../display/BitmapData';
import type { Matrix } from '../geom/Matrix';
import type { Rectangle } from '../geom/Rectangle';
import { BitmapKind, bitmaps } from '../native/renderer/bitmaps';
import type { Context2D } from '../native/renderer/Context2D';

const LENGTHS = ['blurX', 'blurY', 'distance'] as const;

/**
 * What is drawn anew through a program of the GPU. The settings are plain fields; each drawing takes them as they are.
 * A new filter is one file in this folder: most only say what they are made of and set up their program.
 */
export class BitmapFilter {
  __fixedHash: string | null = null;

  /** Null: it can't be used on display objects, which keep copies. */
  clone(): this | null {
    const settings = this.__settings();
    return settings && Reflect.construct(makerOf(this), settings, this.constructor);
  }
  /**
   * What a display object draws with: a copy, since the object hands out the filters that it holds, and a change of those counts when they are
   * set again. Distances are given in points, of so many pixels.
   */
  __forDrawing(pixels: number): this {
    const copy = this.clone();
    if (!copy) return this;
    const lengths = copy as { [key in (typeof LENGTHS)[number]]?: number };
    for (const key of LENGTHS) if (lengths[key]) lengths[key] *= pixels;
    return copy;
  }
  /** As the constructor takes them. */
  __settings(): readonly unknown[] | null {
    return null;
  }
  /** Filters of one class with equal texts do the same. */
  __getHash(): string | null {
    return this.__fixedHash || this.__describe();
  }
  __describe(): string | null {
    return this.__settings()?.join() ?? null;
  }
  /** Nobody changes the filter after this. */
  __setFixedHash(): this {
    this.__fixedHash = this.__getHash();
    return this;
  }

  /** It changes nothing. */
  __isIdentical(): boolean {
    return false;
  }
  /** Grows and returns `rect` to what the result covers, */
  __bounds(rect: Rectangle): Rectangle {
    return rect;
  }
  /** or to what is drawn on the way. */
  __boundsDraw(rect: Rectangle): Rectangle {
    return this.__bounds(rect);
  }

  /** Returns a new bitmap; the source stays the caller's to dispose of. */
  __apply(
    ctx: Context2D,
    source: BitmapData,
    pooled: boolean, // the result is used once
    matrix: Matrix | null = null, // the stage's scale
    rect: Rectangle | null = null, // where the source has content, in its pixels; null: everywhere
  ): BitmapData {
    ctx.saveAndReset();
    try {
      this.__setup(ctx, source, matrix, rect);
      const result = emptyLike(source, pooled); // not before: a setup that fails would lose it
      ctx.setRenderToBitmapData(result).drawImage(source, false, this.__isSmooth(), true);
      return result;
    } finally {
      ctx.restore(); // whoever catches the error goes on drawing
    }
  }
  /** Sets the program for a draw of the source, and its constants. Without one the source is drawn as it is. */
  __setup(_ctx: Context2D, _source: BitmapData, _matrix?: Matrix | null, _rect?: Rectangle | null): void {}
  /** Its program reads between the pixels. */
  __isSmooth(): boolean {
    return false;
  }
  static {
    define(this, 'flash.filters::BitmapFilter');
  }
}

/** The class that tells the settings: its constructor takes them. That of a class which a game made of it may take something else. */
function makerOf(filter: BitmapFilter): typeof BitmapFilter {
  let maker = filter.constructor as typeof BitmapFilter;
  while (!Object.getOwnPropertyDescriptor(maker.prototype, '__settings')) maker = Object.getPrototypeOf(maker);
  return maker;
}

/** Transparent, or black where the source is opaque. */
export function emptyLike(source: BitmapData, pooled = true): BitmapData {
  const { __usedWidth: width, __usedHeight: height } = source;
  return pooled
    ? bitmaps.popBuffer(width, height, source._transparent)
    : bitmaps.create(BitmapKind.FILTERS, width, height);
}
