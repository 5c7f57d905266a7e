import { define } from '../../kernel/asc';
import type { Rectangle } from '../geom/Rectangle';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import { BlendMode } from '../native/renderer/BlendMode';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { emptyLike } from './BitmapFilter';
import { addShadow, composite, drawSilhouette } from './blurPasses';
import { GradientGlowFilter, type Range } from './GradientGlowFilter';

/**
 * For the bright edges: converts the positions 128 to 255 in the gradient to alpha values from 0 to 1. Lower positions
 * become negative values, which no pixel has.
 */
const UPPER_HALF: Range = (ratio) => (ratio - (ratio < 128 ? 127 : 128)) / 127;
/** For the dark edges: converts the positions 127 to 0 in the gradient to alpha values from 0 to 1. */
const LOWER_HALF: Range = (ratio) => -UPPER_HALF(ratio);

/**
 * Makes a picture look raised, like `BevelFilter`, but with the colours of a gradient. The bright edges have the
 * colours at the positions 128 to 255, the dark edges those at 127 to 0.
 */
export class GradientBevelFilter extends GradientGlowFilter {
  override __bounds(rect: Rectangle): Rectangle {
    const { __offsetX: x, __offsetY: y } = this;
    return addShadow(addShadow(rect, this, x, y), this, -x, -y);
  }
  override __boundsDraw(rect: Rectangle): Rectangle {
    return this.__bounds(rect);
  }
  override __drawSide(ctx: WebGLContext2D, source: BitmapStore, inner: boolean): BitmapStore {
    const { __offsetX: x, __offsetY: y } = this;
    const bands = this.__drawBand(ctx, source, x, y, LOWER_HALF);
    const lit = this.__drawBand(ctx, source, -x, -y, UPPER_HALF);
    ctx.saveAndReset().blendMode(BlendMode.XOR).setRenderToBitmapData(bands).drawImage(lit, false);
    ctx.restore();
    lit.dispose();
    return composite(ctx, bands, { picture: source, inner, knockout: this.knockout });
  }
  /** Draws the picture's silhouette moved by (x, y), without the part that it also covers when moved by (-x, -y). */
  __drawBand(ctx: WebGLContext2D, source: BitmapStore, x: number, y: number, range: Range): BitmapStore {
    const band = emptyLike(source);
    drawSilhouette(ctx, band, source, x, y, 0xffffff);
    drawSilhouette(ctx, band, source, -x, -y, 0xffffff, 1, BlendMode.ERASE);
    const result = this.__drawGradient(ctx, band, null, range);
    band.dispose();
    return result;
  }
  static {
    define(this, 'flash.filters::GradientBevelFilter');
  }
}
