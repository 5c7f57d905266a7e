/*
 * Draws a bevel by shifting a picture's silhouette both ways along the light's direction,
 * colouring the two copies and blurring what remains after their overlap is removed. `__apply`
 * hands the filter to `drawSides`, and `__drawSide` renders one side, inner or outer. The offsets
 * inherited from `DropShadowFilter` are used both for the bounds and for drawing, so the two must
 * change together, or edges could be cut off.
 */
import { as, define, type int, toNumber, type uint } from '../../kernel/asc';
import type { Rectangle } from '../geom/Rectangle';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import { BlendMode } from '../native/renderer/BlendMode';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { emptyLike } from './BitmapFilter';
import { addShadow, blur, drawSilhouette } from './blurPasses';
import { DropShadowFilter } from './DropShadowFilter';
import { BitmapFilterType } from './enumerations';
import { drawSides, type Sided } from './sides';

/** Makes a picture look raised: edges that face the light are bright, the opposite ones are dark. */
export class BevelFilter extends DropShadowFilter implements Sided {
  highlightColor: uint;
  highlightAlpha: number;
  shadowColor: uint;
  shadowAlpha: number;
  /** Whether the edges are drawn inside of the picture, outside of it, or both. A value of `BitmapFilterType`. */
  type: string | null;
  constructor(
    distance = 4,
    angle = 45,
    highlightColor: uint = 0xffffff,
    highlightAlpha = 1,
    shadowColor: uint = 0,
    shadowAlpha = 1,
    blurX = 4,
    blurY = 4,
    strength = 1,
    quality: int = 1,
    type: string | null = BitmapFilterType.INNER,
    knockout = false,
    hideObject = false,
  ) {
    // The base class knows only inner or not, so the other types count as not inner there. The
    // full choice is kept in `type`.
    const inner = type === BitmapFilterType.INNER;
    super(
      distance,
      angle,
      highlightColor,
      highlightAlpha,
      blurX,
      blurY,
      strength,
      quality,
      inner,
      knockout,
      hideObject,
    );
    // `>>> 0` turns the colour into an unsigned 32-bit number: -1 becomes 4294967295.
    this.highlightColor = toNumber(highlightColor) >>> 0;
    this.highlightAlpha = toNumber(highlightAlpha);
    this.shadowColor = toNumber(shadowColor) >>> 0;
    this.shadowAlpha = toNumber(shadowAlpha);
    this.type = as(type, String);
  }
  override __settings(): readonly unknown[] {
    const { distance, angle, highlightColor, highlightAlpha, shadowColor, shadowAlpha } = this;
    const { blurX, blurY, strength, quality, type, knockout, hideObject } = this;
    // The order matters: the hash lists the settings in this order, beginning with
    // "4,45,16777215,1,0,1" for the defaults. A setting left out here would not change the hash.
    return [
      ...[distance, angle, highlightColor, highlightAlpha, shadowColor, shadowAlpha],
      ...[blurX, blurY, strength, quality, type, knockout, hideObject],
    ];
  }
  override __bounds(rect: Rectangle): Rectangle {
    // An inner bevel stays within the picture, so the rectangle is returned as it is, not as a
    // copy.
    return this.type === BitmapFilterType.INNER ? rect : this.__boundsDraw(rect);
  }
  override __boundsDraw(rect: Rectangle): Rectangle {
    const { __offsetX: x, __offsetY: y } = this;
    // Extended once for each direction, because the bright and the dark copy move to opposite
    // sides.
    return addShadow(addShadow(rect, this, x, y), this, -x, -y);
  }
  override __apply(ctx: WebGLContext2D, source: BitmapStore): BitmapStore {
    return drawSides(ctx, source, this);
  }
  /**
   * Draws the picture's silhouette twice, moved in opposite directions. The parts that only one of them covers become
   * the bright and the dark edges.
   */
  __drawSide(ctx: WebGLContext2D, source: BitmapStore, inner: boolean): BitmapStore {
    const { __offsetX: x, __offsetY: y, strength } = this;
    const lit = emptyLike(source);
    const overlap = emptyLike(source);
    drawSilhouette(ctx, lit, source, -x, -y, 0);
    drawSilhouette(ctx, overlap, source, x, y, 0);
    // Leaves in `overlap` only the area that both moved copies cover. `lit` isn't needed after
    // that.
    drawSilhouette(ctx, overlap, lit, 0, 0, 0, 1, BlendMode.INTERSECT);
    lit.dispose();
    const bands = emptyLike(source);
    // For a picture from 0 to 10 and an offset of 3, the dark copy covers 3 to 13 and the bright
    // one -3 to 7.
    drawSilhouette(ctx, bands, source, x, y, this.shadowColor, this.shadowAlpha);
    drawSilhouette(ctx, bands, source, -x, -y, this.highlightColor, this.highlightAlpha);
    // Must follow both drawings. In the example it erases 3 to 7, which leaves a bright band from
    // -3 to 3 and a dark one from 7 to 13.
    drawSilhouette(ctx, bands, overlap, 0, 0, 0, 1, BlendMode.ERASE);
    overlap.dispose();
    // The bands already contain their offsets, colours and alphas, so the offsets are 0 and the
    // alpha is 1 here. Only the strength is still to be applied.
    const shadow = { __offsetX: 0, __offsetY: 0, color: null, strength, alpha: 1, inner: false };
    const result = blur(ctx, bands, this, { shadow, picture: source, inner, knockout: this.knockout });
    // The temporary bitmaps are released here, but `source` still belongs to the caller.
    bands.dispose();
    return result;
  }
  static {
    define(this, 'flash.filters::BevelFilter');
  }
}
