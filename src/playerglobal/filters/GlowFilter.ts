/*
 * Draws a glow by fixing the offset of the inherited shadow at zero; bounds, blur and drawing come
 * from the base class.
 */
import { define, type int, type uint } from '../../kernel/asc';
import { DropShadowFilter } from './DropShadowFilter';

/** A shadow that isn't moved: `distance` and `angle` have no effect. */
export class GlowFilter extends DropShadowFilter {
  constructor(
    color: uint = 0xff0000,
    alpha = 1,
    blurX = 6,
    blurY = 6,
    strength = 2,
    quality: int = 1,
    inner = false,
    knockout = false,
    hideObject = false,
  ) {
    super(0, 0, color, alpha, blurX, blurY, strength, quality, inner, knockout, hideObject);
  }
  /**
   * Drops the distance and angle that the base class lists first, because this constructor starts
   * with `color`; otherwise `clone` would pass the distance as colour.
   */
  override __settings(): readonly unknown[] {
    return super.__settings().slice(2);
  }
  override get __offsetX(): number {
    return 0;
  }
  override get __offsetY(): number {
    return 0;
  }
  static {
    define(this, 'flash.filters::GlowFilter');
  }
}
