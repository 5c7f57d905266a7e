/*
 * Blurs a picture by handing its blur sizes and quality to the shared blur passes, which also
 * compute the enlarged bounds. `DropShadowFilter` builds on the same fields and their scaling, but
 * supplies its own settings, hash text and drawing.
 */
import { define, type int, toNumber } from '../../kernel/asc';
import type { Rectangle } from '../geom/Rectangle';
import type { BitmapStore } from '../native/bitmap/BitmapStore';
import type { WebGLContext2D } from '../native/renderer/WebGLContext2D';
import { BitmapFilter } from './BitmapFilter';
import { addBlur, blur } from './blurPasses';

export class BlurFilter extends BitmapFilter {
  blurX: number;
  blurY: number;
  quality: int;
  constructor(blurX = 4, blurY = 4, quality: int = 1) {
    super();
    this.blurX = toNumber(blurX);
    this.blurY = toNumber(blurY);
    this.quality = toNumber(quality) | 0;
  }
  override __settings(): readonly unknown[] {
    return [this.blurX, this.blurY, this.quality];
  }
  /**
   * Rounds the blur sizes, so filters with 3.6 and 4.4 both give 4 here and share a hash if their
   * quality is equal.
   */
  override __describe(): string {
    return [Math.round(this.blurX), Math.round(this.blurY), this.quality].join();
  }
  override __scaleLengths(factor: number): void {
    this.blurX *= factor;
    this.blurY *= factor;
  }
  override __bounds(rect: Rectangle): Rectangle {
    return addBlur(rect, this);
  }
  override __apply(ctx: WebGLContext2D, source: BitmapStore): BitmapStore {
    return blur(ctx, source, this);
  }
  static {
    define(this, 'flash.filters::BlurFilter');
  }
}
