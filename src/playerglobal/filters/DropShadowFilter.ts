import { define, type int, toNumber, type uint } from '../../kernel/asc';
import { Rectangle } from '../geom/Rectangle';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { finite } from '../native/utils/finite';
import { BlurFilter } from './BlurFilter';
import { addBlur, addShadow, blur } from './blurPasses';

const around = new Rectangle();

/**
 * Draws a shadow: a blurred copy of the picture in one colour. It is behind the picture or, if `inner` is true, on top
 * of it along its edges.
 */
export class DropShadowFilter extends BlurFilter {
  distance: number;
  /** The direction of the shadow in degrees. 0 is to the right, 90 is down. */
  angle: number;
  color: uint;
  alpha: number;
  strength: number;
  inner: boolean;
  /** True: only the part of the shadow outside of the picture is drawn, and the picture itself isn't. */
  knockout: boolean;
  /** True: the whole shadow is drawn, and the picture isn't. */
  hideObject: boolean;
  constructor(
    distance = 4,
    angle = 45,
    color: uint = 0,
    alpha = 1,
    blurX = 4,
    blurY = 4,
    strength = 1,
    quality: int = 1,
    inner = false,
    knockout = false,
    hideObject = false,
  ) {
    super(blurX, blurY, quality);
    this.distance = toNumber(distance);
    this.angle = toNumber(angle);
    this.color = toNumber(color) >>> 0;
    this.alpha = toNumber(alpha);
    this.strength = toNumber(strength);
    this.inner = Boolean(inner);
    this.knockout = Boolean(knockout);
    this.hideObject = Boolean(hideObject);
  }
  override __settings(): readonly unknown[] {
    const { distance, angle, color, alpha, blurX, blurY, strength, quality, inner, knockout, hideObject } = this;
    return [distance, angle, color, alpha, blurX, blurY, strength, quality, inner, knockout, hideObject];
  }
  override __describe(): string {
    return this.__settings().join();
  }
  override __scaleLengths(factor: number): void {
    super.__scaleLengths(factor);
    this.distance *= factor;
  }
  get __offsetX(): number {
    return finite(Math.cos((this.angle * Math.PI) / 180) * this.distance);
  }
  get __offsetY(): number {
    return finite(Math.sin((this.angle * Math.PI) / 180) * this.distance);
  }

  override __bounds(rect: Rectangle): Rectangle {
    return this.inner ? rect : addShadow(rect, this, this.__offsetX, this.__offsetY);
  }
  /** Enlarges `rect` to include the result and the surroundings of the picture, which are read to compute the blur. */
  override __boundsDraw(rect: Rectangle): Rectangle {
    around.__copyFrom(rect);
    if (this.inner) rect.__offset(-this.__offsetX, -this.__offsetY);
    return this.__bounds(rect).__unionInPlace(addBlur(around, this));
  }
  override __apply(ctx: WebGLContext2D, source: BitmapStore): BitmapStore {
    const { inner, knockout, hideObject } = this;
    const picture = hideObject && !inner && !knockout ? null : source;
    return blur(ctx, source, this, { shadow: this, picture, inner, knockout: knockout || hideObject });
  }
  static {
    define(this, 'flash.filters::DropShadowFilter');
  }
}
